import { Hono, type MiddlewareHandler } from 'hono';
import { readBody, refuse } from './api.ts';

/** How requests to a path are to be answered in place of the real answer. */
export interface Fault {
  /** One that ends in "/" stands for all paths below it. */
  path: string;
  method?: string;
  status?: number;
  body?: unknown;
  /** Milliseconds. */
  delay?: number;
  never?: boolean;
  /** How many requests it holds for; all until cleared when absent. */
  times?: number;
}

/** Lets tests and the frame try failures and do what nobody does in the app. */
export function createControl(events: Record<string, (id: string, value: unknown) => void>) {
  const routes = new Hono();
  let faults: Fault[] = [];

  routes.post('/event', async c => {
    const { name, id, value } = await readBody(c.req.raw);
    if (!Object.hasOwn(events, String(name))) {
      return c.json({ code: 404, msg: `没有这个事件：${name}` }, 404);
    }
    events[String(name)](String(id ?? ''), value);
    return c.json({ code: 200 });
  });

  routes.post('/answer', async c => {
    const { path = refuse(400, '没有路径'), ...fault } = await readBody(c.req.raw);
    faults.push({ ...fault, path: String(path) });
    return c.json({ code: 200 });
  });

  routes.delete('/answer', c => {
    faults = [];
    return c.json({ code: 200 });
  });

  const intercept: MiddlewareHandler = async (c, next) => {
    const isMeant = (path: string) => (path.endsWith('/') ? c.req.path.startsWith(path) : c.req.path === path);
    const fault = faults.find(({ path, method, times = 1 }) =>
      times > 0 && isMeant(path) && (!method || method.toUpperCase() === c.req.method));
    if (!fault) {
      return next();
    }
    if (fault.times) {
      fault.times--;
    }
    if (fault.never) {
      return new Promise<never>(() => {});
    }
    await new Promise(resolve => setTimeout(resolve, fault.delay ?? 0));
    if (fault.status === undefined && fault.body === undefined) {
      return next();
    }
    return Response.json(fault.body ?? null, { status: fault.status ?? 200 });
  };

  return { routes, intercept };
}
