import { request as send } from 'node:http';
import { day } from '../demo/clock.ts';
import { policies } from '../demo/seed/insurance.ts';
import { orders } from '../demo/seed/sales.ts';
import { expect, sessionOf, test } from './phone.ts';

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

test('nobody can fill the memory with one request', async ({ baseURL }) => {
  const status = await new Promise(resolve => {
    const request = send(`${baseURL}sso/user/api/login/register`, { method: 'POST', headers: { 'Content-Length': 2 ** 40 } });
    request.on('response', answer => {
      resolve(answer.statusCode);
      request.destroy();
    });
    request.flushHeaders();
  });
  expect(status).toBe(413);
});

test('a follow-up is recorded once, and by nobody but the consultant', async ({ baseURL }) => {
  const consultant = await apiOf(baseURL!, 'consultant');
  const due = async () => (await consultant('iconRedDot?codeList=potentialFollow')).data.potentialFollow;
  const before = await due();
  const { ACTION_ID, INTENT_PACKAGE_ID } = (await consultant('potential/follow/100001/queryCustomerDetailNew')).data;
  const { nextFollowupDate } =
    (await consultant('nextFollowupDate?potentialCustomerId=100001&intentLevel=15191001&isArrivalStore=false')).data;
  const record = {
    id: ACTION_ID, potentialCustomersId: '100001', contact: '15161001', groupCarCustomers: 2, followResult: '待定', remarks: '周末到店',
    intentionLevel: '15191001', intentionModel: INTENT_PACKAGE_ID, followDate: nextFollowupDate,
  };

  expect((await (await apiOf(baseURL!, 'leads'))('modifyFollowInfo', record)).code).toBe(403);
  expect((await consultant('modifyFollowInfo', { ...record, remarks: ' ' })).code).toBe(400);
  expect((await consultant('modifyFollowInfo', record)).code).toBe(200);
  expect((await consultant('modifyFollowInfo', record)).code).toBe(409);
  expect(await due()).toBe(before - 1);
});

test('invitations and the care of buyers are changed by their consultant, and only while they are open', async ({ baseURL }) => {
  const [consultant, manager] = await Promise.all([apiOf(baseURL!, 'consultant'), apiOf(baseURL!, 'manager')]);
  const invitation = { taskId: '700001', invateTime: '', status: '70041004' };
  expect((await manager('updateReceptionTask', invitation)).code).toBe(403);
  expect((await consultant('updateReceptionTask', { ...invitation, invateTime: '2020-01-01', status: '' })).code).toBe(400);
  expect((await consultant('updateReceptionTask', invitation)).code).toBe(200);
  expect((await consultant('updateReceptionTask', invitation)).code).toBe(409);

  const record = { custmTaskId: '600011', communicationWay: '15161001', careResult: '1', custmEvaluate: '4' };
  expect((await manager('customer-cares', record)).code).toBe(403);
  expect((await consultant('customer-cares', { ...record, communicationWay: '15161004' })).code).toBe(400);
  expect((await consultant('customer-cares', record)).code).toBe(200);
  expect((await consultant('customer-cares', record)).code).toBe(200);
  expect((await consultant('customer-cares', record)).code).toBe(409);
});

test('a customer handed over by invitation goes back when the day has passed without a visit', async ({ baseURL }) => {
  const manager = await apiOf(baseURL!, 'manager');
  const consultant = async () => (await manager('potential/follow/100001/queryCustomerDetailNew')).data.CONSULTANT;
  const invitationTime = new Date(Date.now() + 8 * 3600_000).toISOString().slice(0, 10);
  await manager('potentialCustomerAssign', {
    potentialCustomersId: '100001', consultantId: 7010, transferInvitation: 10041002, invitationTime,
  });
  expect(await consultant()).toBe(7010);

  const clock = Date.now;
  Date.now = () => clock() + 24 * 3600_000;
  try {
    expect(await consultant()).toBe(7001);
  } finally {
    Date.now = clock;
  }
});

test('a car is insured once, for its own store and with all that a policy needs', async ({ baseURL }) => {
  const [insurer, manager] = await Promise.all([apiOf(baseURL!, 'insurer'), apiOf(baseURL!, 'manager')]);
  const waitingIn = (code: string) => policies.find(({ store, state }) => store === code && state === 'waiting')!.id;
  const policy = {
    id: waitingIn('S01'), vin: 'DEM1', renewFlag: 15071001, insainCompany: 15301001, issueTime: '2027-05-01 09:00:00', totalPremium: 0,
  };
  expect((await manager('getUnfinishedList', {})).data).toEqual((await insurer('getUnfinishedList', {})).data);
  for (const [change, code] of [[{ vin: ' ' }, 400], [{ insainCompany: 1 }, 400], [{ id: waitingIn('S02') }, 403], [{}, 200], [{}, 409]] as const) {
    expect((await insurer('saveInsurance', { ...policy, ...change })).code).toBe(code);
  }
  expect((await insurer('getInsuranceList', {})).data.list[0]).toMatchObject({ id: policy.id, vin: 'DEM1', totalPremium: 0 });
});

test('a delivery that is accepted after the buyer has signed is over', async ({ baseURL }) => {
  const [consultant, delivery] = await Promise.all([apiOf(baseURL!, 'consultant'), apiOf(baseURL!, 'delivery')]);
  for (const [sheet, state] of [[1, '1'], [2, '0']] as const) {
    const order = orders.find(({ store, consultant, tab, assigned, ...row }) =>
      store === 'S01' && consultant === 7001 && tab === '2' && !assigned && row.sheet === sheet)!;
    const tasksIn = async (code: string) => (await delivery(`getDeliveryMissionList?consignorCode=${code}&keyword=${order.orderNo}`)).data.list;
    expect((await consultant('saveDeliveryMission', { soNo: order.orderNo, consignorId: 7006, consignorTime: day(1) })).code).toBe(200);
    const [{ id }] = await tasksIn('3');
    expect((await delivery('receiveDeliveryMission', { id, consignorCode: '3' })).code).toBe(200);
    expect(await tasksIn(state)).toHaveLength(1);
  }
});

/** Returns a function that sends requests for a signed-in account. With a body it is a POST. */
async function apiOf(url: string, account: string) {
  const { origins } = await sessionOf(url, account);
  const token = origins[0].localStorage.find(({ name }) => name === 'access_token')!.value;
  return async (path: string, body?: object) =>
    (await fetch(`${url}assistant/api/v1/${path}`, {
      method: body ? 'POST' : 'GET', headers: { Authorization: token, dealerCode: 'S01' }, body: body && JSON.stringify(body),
    })).json();
}
