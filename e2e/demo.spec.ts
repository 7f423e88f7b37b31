import { expect, test } from './phone.ts';

const password = { client_id: 'quorvel', client_secret: '00000000-0000-4000-8000-000000000001' };
const tokens = '/sso/auth/realms/vexa/protocol/openid-connect/token';

test('a refresh token works once, and only with the client that it was made for', async ({ request }) => {
  const signOn = await request.post(tokens, { form: { grant_type: 'password', username: 'consultant', password: 'demo', ...password } });
  const { refresh_token } = await signOn.json();
  const Authorization = `Basic ${btoa(`${password.client_id}:${password.client_secret}`)}`;
  const refresh = (headers = {}) => request.post(tokens, { headers, form: { grant_type: 'refresh_token', refresh_token } });

  expect((await refresh()).status()).toBe(401);
  expect((await refresh({ Authorization })).status()).toBe(200);
  expect((await refresh({ Authorization })).status()).toBe(400);
});

test('the API believes its own tokens only, and shows a store to those who work there', async ({ request }) => {
  const signOn = await request.post(tokens, { form: { grant_type: 'password', username: 'delivery', password: 'demo', ...password } });
  const { access_token } = await signOn.json();
  const [head, payload, signature] = access_token.split('.');
  const claims = { ...JSON.parse(atob(payload)), unionId: 7002 };
  const ask = async (path: string, Authorization: string, method = 'POST') =>
    (await request.fetch(`/assistant/api/v1/${path}`, { method, headers: { Authorization, dealerCode: 'S01' } })).json();

  expect((await ask('user', `${head}.${btoa(JSON.stringify(claims))}.${signature}`, 'GET')).code).toBe(401);
  expect((await ask('person/dealer/S02/menus', access_token)).data.roles).toEqual(['sales_delivery']);
  expect((await ask('person/dealer/S03/menus', access_token)).code).toBe(403);
  expect((await ask('iconRedDot?codeList=order&roleType=10061001', access_token, 'GET')).code).toBe(403);
});
