import type { MiddlewareHandler } from 'hono';
import { envelopedRoutes, ok, readBody, refuse, textsOf, type Step } from './api.ts';

/** How many records of each kind the frame offers. */
const OFFERED = 3;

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

/** Lets tests and the frame try failures, and do what nobody does in the app. */
export function createControl(steps: Map<string, Step>) {
  const routes = envelopedRoutes();
  let faults: Fault[] = [];

  /** The steps that can happen now: a few of each kind, or the one that is named. */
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
    return Response.json(fault.body ?? null, { status: fault.status ?? 200 });
  };

  return { routes, intercept };
}
