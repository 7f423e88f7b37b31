import { type Phone, usePhone } from '#platform/phone';
import { RequestFailure } from '#services/http';
import { apiClient, warehouseClient } from './client';
import { requestLogout } from './signOut';
import { requestSmsCode } from './smsCode';
import { getVinInfo } from './stock';
import { uploadTestDriveRecording } from './testDrives';

const requests = vi.fn<typeof fetch>();
const answer = (body: object) => async () => new Response(JSON.stringify(body));
const headersOf = (call: number) => Object.fromEntries(Object.entries(requests.mock.calls[call][1]?.headers ?? {}));

beforeEach(() => {
  vi.stubGlobal('fetch', requests.mockReset().mockImplementation(answer({ code: 200 })));
  localStorage.setItem('storeSelectInfo', '{"code":"S01","level":"1"}');
  localStorage.setItem('access_token', 'token');
  localStorage.setItem('version', '1.39.0');
  localStorage.setItem('backendTestTag', 'tag');
});

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
  document.body.replaceChildren();
});

it('sends the session headers of each client and drops the caller\'s own', async () => {
  const request = { url: '/api/x', method: 'get', headers: { Authorization: 'mine', other: '1', 'Content-Type': 'text/plain' } };
  await apiClient(request);
  await warehouseClient(request);
  const common = { Authorization: 'token', level: '1', 'Access-Control-Allow-Origin': '*', version: '1.39.0', 'Content-Type': 'text/plain' };
  expect(headersOf(0)).toEqual({ ...common, dealerCode: 'S01', 'backend-test-tag': '' });
  expect(headersOf(1)).toEqual({ ...common, code: 'S01', delearCode: 'S01' });
});

it('sends nothing without a selected store', async () => {
  localStorage.removeItem('storeSelectInfo');
  await expect(apiClient({ url: 'api/x', method: 'get' })).rejects.toThrow();
  expect(requests).not.toHaveBeenCalled();
});

it.each([
  { code: 500, msg: 'ignored', banner: '服务器开小差' },
  { code: 201, msg: '<b>请稍候</b>', banner: '<b>请稍候</b>' },
  { code: 409, msg: 'for the page', banner: undefined },
])('shows $banner for the code $code', async ({ code, msg, banner }) => {
  requests.mockImplementation(answer({ code: String(code), msg }));
  expect(await apiClient({ url: 'api/x', method: 'get' })).toEqual({ code, msg });
  expect(document.getElementById('alertMask')?.textContent).toBe(banner);
});

it.each(['<html>请登录网络</html>', '', '"ok"', 'null'])('takes %j for no answer, even with a status of success', async body => {
  requests.mockImplementation(async () => new Response(body));
  await expect(apiClient({ url: 'api/x', method: 'post' })).rejects.toBeInstanceOf(RequestFailure);
  await expect(requestLogout()).resolves.toBeUndefined(); // there any status of success will do
});

it('leaves the next user alone when an answer of the one before ends a session', async () => {
  requests.mockImplementation(answer({ code: 401 }));
  const late = apiClient({ url: 'api/x', method: 'get' });
  localStorage.setItem('access_token', 'of the next user');
  await late;
  expect(localStorage.getItem('access_token')).toBe('of the next user');
});

it.each([
  { since: 'somebody else has signed on', change: () => localStorage.setItem('unionId', '7002') },
  { since: 'the user has signed out', change: () => localStorage.removeItem('access_token') },
])('lets nothing go on that a user began, since $since', async ({ change }) => {
  localStorage.setItem('unionId', '7001');
  const goesOn = vi.fn();
  requests.mockImplementation(answer({ code: 500 }));
  void apiClient({ url: 'api/x', method: 'post' }).then(goesOn, goesOn);
  requests.mockRejectedValue(new Error());
  void apiClient({ url: 'api/x', method: 'post' }).then(goesOn, goesOn);
  usePhone({ files: { upload: async () => '{"data":{"objectUrl":"/1.m4a"}}' } } as unknown as Phone);
  void uploadTestDriveRecording('/1.m4a').then(goesOn, goesOn);
  change();
  await new Promise(resolve => setTimeout(resolve, 20));
  expect(goesOn).not.toHaveBeenCalled();
  expect(document.getElementById('alertMask')).toBeNull();
});

it('names no phone number in a failure, which may be reported', async () => {
  requests.mockRejectedValue(new Error());
  await expect(requestSmsCode('13800007001')).rejects.toMatchObject({ path: '/sso/user/api/smsCode/***' });
  expect(requests.mock.calls[0][0]).toContain('/smsCode/13800007001');
});

it('ends after 30 s what the user waits for behind the indicator, while stock requests wait for their answer', async () => {
  vi.useFakeTimers();
  requests.mockImplementation((_url, options) => new Promise((_, reject) => options?.signal?.addEventListener('abort', () => reject(new Error()))));
  const failed: string[] = [];
  const asked = {
    orders: apiClient({ url: 'api/x', method: 'get' }), vehicle: getVinInfo('1', 'S01'), signOut: requestLogout(),
    stock: warehouseClient({ url: 'api/x', method: 'get' }),
  };
  Object.entries(asked).forEach(([name, request]) => void request.catch(() => failed.push(name)));
  await vi.advanceTimersByTimeAsync(29_000);
  expect(failed).toEqual([]);
  await vi.advanceTimersByTimeAsync(2000);
  vi.useRealTimers();
  expect(failed).toEqual(['orders', 'vehicle', 'signOut']);
});

it('covers the app once when its version is no longer served', async () => {
  requests.mockImplementation(answer({ code: 402 }));
  await apiClient({ url: 'api/x', method: 'get' });
  await warehouseClient({ url: 'api/x', method: 'get' });
  expect(document.querySelectorAll('#alertFrame')).toHaveLength(1);
});

it('cancels a search that a newer one of the same list replaces, and nothing else', async () => {
  requests.mockImplementation((_url, options) => new Promise((resolve, reject) => {
    options?.signal?.addEventListener('abort', () => reject(new Error()));
    setTimeout(() => resolve(new Response('{"code":200}')), 20);
  }));
  const list = (query: string, searchType: boolean) => apiClient({ url: `api/list?q=${query}`, method: 'get', headers: { searchType } });
  const answers = await Promise.allSettled([list('a', false), list('b', true), list('c', false), list('d', true)]);
  expect(answers.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled', 'fulfilled']);
  expect(answers[1]).toMatchObject({ reason: { message: '取消了', path: '/assistant/api/list' } });
});
