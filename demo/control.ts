import type { MiddlewareHandler } from 'hono';
import { envelopedRoutes, ok, readBody, refuse, textsOf, type Step } from './api.ts';

/** How many records the frame lists for each step. */
const OFFERED = 3;

/** An answer that replaces the real one for requests to a path. */
export interface Fault {
  /** If it ends in "/", it includes all paths below it. */
  path: string;
  method?: string;
  status?: number;
  body?: unknown;
  /** Milliseconds. */
  delay?: number;
  never?: boolean;
  /** For how many requests. Without it, until the answers are cleared. */
  times?: number;
}

/** Lets tests and the frame cause failures, and trigger steps that happen outside the app. */
export function createControl(steps: Map<string, Step>) {
  const routes = envelopedRoutes();
  let faults: Fault[] = [];

  /** Lists the steps that are possible now: a few of each kind, or a certain one. */
  routes.get('/event', c => {
    const asked = c.req.query();
    const kinds = [...steps].filter(([name]) => !asked.name || name === asked.name);
    return c.json(kinds.flatMap(([name, { label, open, values }]) =>
      open().filter(({ id }) => !asked.id || id === asked.id).slice(0, OFFERED).map(row => ({ name, label, values, ...row }))));
  });

  routes.post('/event', async c => {
    const { name, id, value } = textsOf(await readBody(c.req.raw));
    const step = steps.get(name ?? '') ?? refuse(404, `没有这个事件：${name}`);
    if (!step.open().some(row => row.id === id)) {
      return refuse(409, `现在不能${step.label}`);
    }
    if (step.values && !Object.hasOwn(step.values, value ?? '')) {
      return refuse(400, `请选择结果：${Object.values(step.values).join('、')}`);
    }
    step.happen(id!, value);
    return c.json(ok());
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
    await c.req.raw.arrayBuffer(); // the server cuts a connection whose request was answered unread, even while it carries the next one
    return Response.json(fault.body ?? null, { status: fault.status ?? 200 });
  };

  return { routes, intercept };
}
