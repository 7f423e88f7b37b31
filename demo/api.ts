import { Hono, type Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import type { Person, Role, Store } from './records.ts';
import { returnCustomers } from './steps.ts';
import type { World } from './world.ts';

/** A request of a signed-in user. */
export interface Ask {
  person: Person;
  /** The store that the path names, else the one that the headers name, else the person's first. */
  store: Store;
  /** The user's roles in that store. */
  roles: Role[];
  path: Record<string, string>;
  query: Record<string, string>;
  body: Record<string, unknown>;
  /** The address under which the app reaches this server. */
  origin: string;
}

/** Handles a request. What it returns becomes the `data` of the answer; a call of `refuse` sets `code` and `msg`. */
export type Answer = (ask: Ask) => unknown;

/** An answer with another `code`, or with more fields beside `data`. */
export class Reply {
  readonly envelope: object;

  constructor(envelope: object) {
    this.envelope = { ...ok(), ...envelope };
  }
}

/** Registers routes below `/assistant`. If a path contains `:store`, the user must work in that store. */
export interface Api extends Record<'get' | 'post' | 'put' | 'delete', (path: string, answer: Answer) => void> {
  /** Adds something that other people do. */
  step(name: string, step: Step): void;
}

/** Something that happens outside the app, such as a customer's signature or the maker's audit. Tests and the frame can trigger it. */
export interface Step {
  /** What it is called in the frame. */
  label: string;
  /** The records for which it can happen now, with their names. */
  open(): { id: string; text: string }[];
  /** The possible results, if there are several. */
  values?: Record<string, string>;
  happen(id: string, value?: string): void;
}

export const refuse = (code: 400 | 401 | 403 | 404 | 409, message: string): never => {
  throw new HTTPException(code, { message });
};

export const ok = (data: unknown = null) => ({ code: 200, msg: '操作成功', data });

/** The fields of a record as trimmed texts, since codes come as numbers or texts. */
export const textsOf = (record: unknown): Record<string, string | undefined> =>
  Object.fromEntries(Object.entries(Object(record)).map(([name, value]) => [name, String(value ?? '').trim()]));

/** Whether a value passes a filter. Its choices are joined by ","; an empty filter lets everything pass. */
export const isIn = (choices: string | undefined, value: unknown) => !choices || choices.split(',').includes(String(value));

/** Routes that answer refusals and errors with the normal `code` and `msg`. */
export function envelopedRoutes(): Hono {
  return new Hono().onError((error, c) => {
    if (error instanceof HTTPException) {
      return c.json({ code: error.status, msg: error.message, data: null });
    }
    console.error(error);
    return c.json({ code: 500, msg: '服务器内部错误', data: null });
  });
}

/** The API. `userOf` returns the user of an access token, if it is valid. */
export function createApi(
  world: World,
  userOf: (token?: string) => Person | undefined,
  areas: ((api: Api, world: World) => void)[],
  steps: Map<string, Step>,
): Hono {
  const app = envelopedRoutes();
  const signedIn = (c: Context) => userOf(c.req.header('Authorization')) ?? refuse(401, '登录已失效，请重新登录');

  app.get('/api/app/version/:own', c => c.json(ok({ latest: c.req.param('own'), ...world.appVersion })));

  const register = (method: string) => (path: string, answer: Answer) =>
    void app.on(method.toUpperCase(), path, async c => {
      const person = signedIn(c);
      const named = c.req.param('store') || c.req.header('dealerCode') || c.req.header('delearCode') || Object.keys(person.roles)[0];
      const store = world.stores.find(entry => entry.code === named);
      if (!store || !person.roles[store.code]) {
        return refuse(403, '您不在该门店任职');
      }
      const body = await readBody(c.req.raw);
      returnCustomers(world);
      const { origin } = new URL(c.req.url);
      const ask = { person, store, roles: person.roles[store.code], path: c.req.param(), query: c.req.query(), body, origin };
      const answered = await answer(ask);
      return c.json(answered instanceof Reply ? answered.envelope : ok(answered));
    });
  const api: Api = {
    get: register('get'), post: register('post'), put: register('put'), delete: register('delete'),
    step: (name, step) => steps.set(name, step),
  };
  areas.forEach(area => area(api, world));

  app.all('*', c => {
    signedIn(c);
    return refuse(404, `没有这个接口：${c.req.method} ${c.req.path}`);
  });
  return app;
}

export async function readBody(request: Request): Promise<Record<string, unknown>> {
  if (request.headers.get('Content-Type')?.startsWith('multipart/')) {
    return Object.fromEntries(await request.formData());
  }
  const text = await request.text();
  if (!text) {
    return {};
  }
  try {
    return Object(JSON.parse(text));
  } catch {
    return refuse(400, '请求内容不是有效的 JSON');
  }
}
