import { createHmac, randomBytes, randomInt, randomUUID, timingSafeEqual } from 'node:crypto';
import { Hono } from 'hono';
import { envelopedRoutes, ok, readBody, refuse } from './api.ts';
import type { createPhones } from './phone.ts';
import { readPicture } from './pictures.ts';
import type { Person } from './records.ts';
import type { World } from './world.ts';

/** The app's sign-on clients, with the secrets that the demo's settings (`src/settings/deployment.ts`) give it. */
const clients: Record<string, string> = {
  quorvel: '00000000-0000-4000-8000-000000000001',
  quorvel_phone: '00000000-0000-4000-8000-000000000002',
  quorvel_face: '00000000-0000-4000-8000-000000000003',
  quorvel_flash: '00000000-0000-4000-8000-000000000004',
};
const oneTapApps: Record<string, string> = { demoand1: 'demokeya', demoios1: 'demokeyi' };

const codeLife = 5 * 60_000;

interface SmsCode {
  phone: string;
  code: string;
  until: number;
  /** The user has entered the right code, and may now set a new password. */
  verified: boolean;
}

export interface SignOn {
  routes: Hono;
  /** Returns the user of an access token, if it is valid and hasn't expired. */
  userOf(token: string | undefined): Person | undefined;
  /** For how many seconds new tokens are valid. */
  tokenLife: number;
}

/** The sign-on server. */
export function createSignOn(world: World, phones: Pick<ReturnType<typeof createPhones>, 'push' | 'pushToNumber'>): SignOn {
  const key = randomBytes(32);
  const refreshTokens = new Map<string, Person>();
  const smsCodes = new Map<string, SmsCode>();
  let lastUser: Person | undefined;

  const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url');
  const signature = (content: string) => createHmac('sha256', key).update(content).digest('base64url');

  function tokensFor(person: Person) {
    const seconds = Math.floor(Date.now() / 1000);
    const claims = { unionId: person.unionId, iat: seconds, exp: seconds + signOn.tokenLife, jti: randomUUID() };
    const content = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`;
    const refresh_token = randomUUID();
    refreshTokens.set(refresh_token, person);
    lastUser = person;
    return { access_token: `${content}.${signature(content)}`, refresh_token };
  }

  function userOf(token = ''): Person | undefined {
    const [head, payload, signed = ''] = token.split('.');
    const [given, right] = [signed, signature(`${head}.${payload}`)].map(text => Buffer.from(text));
    if (given.length !== right.length || !timingSafeEqual(given, right)) {
      return undefined;
    }
    const { unionId, exp } = JSON.parse(Buffer.from(payload, 'base64url').toString()) as { unionId: number; exp: number };
    return exp > Date.now() / 1000 ? world.people.find(person => person.unionId === unionId) : undefined;
  }

  const byPhone = (phone: string | null) => world.people.find(person => person.account && person.phone === phone);

  /** Finds the SMS code by its id, if it is for this phone and hasn't expired. */
  function openCode(uuid: unknown, phone: unknown): SmsCode | undefined {
    const sent = smsCodes.get(String(uuid));
    return sent && sent.phone === phone && sent.until > Date.now() ? sent : undefined;
  }

  /** For each client a function that checks the form of a sign-on and returns the user. */
  const kinds: Record<string, (form: URLSearchParams) => Person | undefined> = {
    quorvel: form =>
      world.people.find(person => person.account && person.account === form.get('username')?.trim() && person.password === form.get('password')),

    quorvel_phone: form => {
      const sent = openCode(form.get('smsUUID'), form.get('phone'));
      if (sent?.code !== form.get('smsCode')) {
        return undefined;
      }
      smsCodes.delete(String(form.get('smsUUID')));
      return byPhone(form.get('phone'));
    },

    quorvel_flash: form =>
      oneTapApps[form.get('appId') ?? ''] === form.get('appKey') ? byPhone(form.get('token')) : undefined,

    // All sample faces are the same, so this signs in the last user or, the first time, the consultant.
    quorvel_face: form =>
      readPicture(form.get('image')) && (lastUser ?? world.people.find(person => person.account === 'consultant')),
  };

  const routes = new Hono();

  routes.post('/auth/realms/vexa/protocol/openid-connect/token', async c => {
    const form = new URLSearchParams(await c.req.text());
    if (form.get('grant_type') === 'refresh_token') {
      const credentials = Buffer.from(`quorvel:${clients.quorvel}`).toString('base64');
      if (c.req.header('Authorization') !== `Basic ${credentials}`) {
        return c.json({ error: 'invalid_client' }, 401);
      }
      const token = form.get('refresh_token') ?? '';
      const person = refreshTokens.get(token);
      refreshTokens.delete(token);
      return person ? c.json(tokensFor(person)) : c.json({ error: 'invalid_grant' }, 400);
    }
    const client = form.get('client_id') ?? '';
    if (form.get('grant_type') !== 'password' || !clients[client] || clients[client] !== form.get('client_secret')) {
      return c.json({ error: 'invalid_client' }, 401);
    }
    const person = kinds[client](form);
    return person ? c.json(tokensFor(person)) : c.json({ error: 'invalid_grant' }, 401);
  });

  routes.get('/auth/realms/vexa/protocol/openid-connect/logout', c => {
    const person = userOf(c.req.header('Authorization'));
    if (!person) {
      return c.json({ error: 'invalid_token' }, 401);
    }
    refreshTokens.forEach((owner, token) => owner === person && refreshTokens.delete(token));
    return c.body(null, 204);
  });

  const user = envelopedRoutes();

  user.get('/smsCode/:phone', c => {
    const phone = c.req.param('phone');
    if (c.req.header('client_id') !== 'quorvel_phone') {
      refuse(403, '客户端无权限');
    }
    if (!byPhone(phone)) {
      refuse(404, '该手机号未注册');
    }
    const smsUUID = randomUUID();
    const code = String(randomInt(100_000, 1_000_000));
    smsCodes.set(smsUUID, { phone, code, until: Date.now() + codeLife, verified: false });
    phones.pushToNumber(phone, `验证码${code}，5分钟内有效`);
    return c.json(ok({ smsUUID }));
  });

  user.post('/smsCode/:phone/verify', async c => {
    const { smsUUID, smsCode } = await readBody(c.req.raw);
    const sent = openCode(smsUUID, c.req.param('phone'));
    if (!sent || sent.code !== smsCode) {
      return refuse(400, '验证码不正确或已过期');
    }
    sent.verified = true;
    return c.json(ok());
  });

  user.put('/smsCode/updatePassword/:phone', async c => {
    const { smsUUID, password, againPassword } = await readBody(c.req.raw);
    const person = byPhone(c.req.param('phone'));
    if (!person || !openCode(smsUUID, person.phone)?.verified) {
      return refuse(403, '验证已过期，请重新获取验证码');
    }
    if (typeof password !== 'string' || !/^\S{6,20}$/.test(password) || password !== againPassword) {
      return refuse(400, '密码须为6至20位，不含空格，且两次一致');
    }
    smsCodes.delete(String(smsUUID));
    person.password = password;
    return c.json(ok());
  });

  // An account is signed in on one phone at a time.
  user.post('/login/register', async c => {
    const { registrationId, unionId } = await readBody(c.req.raw);
    phones.push(String(unionId), { message: 'logout' }, String(registrationId));
    return c.json(ok());
  });

  routes.route('/user/api', user);
  const signOn: SignOn = { routes, userOf, tokenLife: 40 * 24 * 3600 };
  return signOn;
}
