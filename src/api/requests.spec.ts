import { appConfig } from '#settings/config';
import * as allocationApi from './allocation';
import { decisionCount } from './client';
import * as filingsApi from './filings';
import * as movesApi from './moves';
import * as salesApi from './salesApi';
import * as stockApi from './stock';

const now = new Date(2024, 2, 5, 9, 7, 3);
const requests = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.setSystemTime(now);
  requests.mockReset().mockImplementation(async () => new Response('{"code":200}'));
  vi.stubGlobal('fetch', requests);
  localStorage.setItem('storeSelectInfo', '{"code":"S01","level":"1"}');
  localStorage.setItem('storeList', '[{"code":"A"},{"code":"B"}]');
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  localStorage.clear();
});

const face = (image: string, image_type: string, position: number) => ({
  face_type: 'LIVE', height: 300, image, image_type, liveness_control: 'NONE', quality_control: 'NONE',
  recommendedNameSuffix: `${now.getTime()}${position}.jpg`, width: 300,
});

const careQuery = { pageNum: 1 } as salesApi.CustomerCareTasksQuery;

it.each<[request: string, call: () => Promise<unknown>, body?: unknown]>([
  // arguments in the path are encoded once
  ['GET api/v1/region/%E9%9D%92%E7%A6%BE%E5%B8%82%2F1%3F%20%25', () => salesApi.getRegionByAddress('青禾市/1? %')],
  ['POST api/v1/person/dealer/S%262/menus?parentId=0&resource=a%26b', () => salesApi.getMenuResource('S&2', '0', 'a&b')],
  ['GET api/v1/7/getRepeatClueRecord', () => salesApi.getRepeatClueRecord(7)],
  [
    "GET api/vexa/storeCarExplain/vehiclePlatformCode/bySort/'a%2F1','b''c'",
    () => stockApi.getVehiclePlatformCodes(stockApi.quotedList(['a/1', "b'c"])),
  ],
  ['GET api/v1/customer-cares/task/V%2F1?vin=V%2F1', () => salesApi.getCustomerCareTask('V/1')],

  // queries written into the path
  [
    'POST api/v1/person/dealer/S01/menus?latitude=1.5&longitude=0&udid=u%261',
    () => salesApi.getDealerMenus('S01', 1.5, 0, 'u&1', ''),
    { dealerCode: 'S01' },
  ],
  [
    'POST api/v1/person/dealer/S01/menus?latitude=1&longitude=2&udid=u&roleCode=r%2B',
    () => salesApi.getDealerMenus('S01', 1, 2, 'u', 'r+'),
    { dealerCode: 'S01' },
  ],
  ['GET api/v1/testDriving/selectcar', () => salesApi.getTestDriveCars('')],
  ['POST api/v1/testDriving/setcarstatus?vin=V%261&&carstatus=0&&consultant=', () => salesApi.setTestDriveCarStatus('V&1', 0)],

  // values that the functions work out
  [
    'POST api/v1/files/type/base64/upload',
    () => salesApi.uploadBase64File('a%2Bb'),
    { content: 'a%2Bb', recommendedNameSuffix: `${now.getTime()}.jpg` },
  ],
  [
    'POST api/v1/face/match',
    () => salesApi.matchFace('url', 'live'),
    { faceMatchDtoList: [face('url', 'URL', 1), face('live', 'BASE64', 2)] },
  ],
  ['GET api/v1/dealer/config/S01?configName=enableNationalClueClean', () => salesApi.getNationalClueCleanConfig()],
  [
    'GET api/v1/getToFollowClue?mark=0&offset=0&limit=10&contentQry=&unionId=&manageStores=A%2CB',
    () => salesApi.getCluesToWash(0, 10, '', ''),
  ],
  [
    'POST api/v1/kpi/core/closeDealRate',
    () => salesApi.getKpiCoreRank('closeDealRate'),
    { timeBegin: '2024-03-01 00:00:00', timeEnd: '2024-03-05 09:07:03' },
  ],

  // defaults and optional parts
  [
    'GET api/v1/dealer/employeesNew?roles=sales_vehicle&dealerCodes=A%2CB&isContainMe=false&clientId=',
    () => salesApi.getDealerEmployeesNew('A,B', 'sales_vehicle'),
  ],
  [
    'GET api/v1/dealer/groupEmployeesNew/driveAttach?roles=r&dealerCodes=A&isContainMe=false&clientId=ZT',
    () => salesApi.getDealerEmployeesNew('A', 'r', false, true, 'ZT'),
  ],
  ['GET api/v1/potential/getLabel', () => salesApi.getPotentialLabel()],
  ['GET api/v1/getCityStore?city=c', () => salesApi.getCityStores('c', '')],

  // one function, several paths
  ['GET api/v1/customer-cares/task/unionId/7001?pageNum=1', () => salesApi.getCustomerCareTasks(careQuery, 7001, 3)],
  ['GET api/v1/customer-cares/task/unionId/7001/withoutTaskType?pageNum=1', () => salesApi.getCustomerCareTasks(careQuery, 7001, 4)],

  // a body where one may not expect it
  ['DELETE api/v1/faceRecord', () => salesApi.deleteFaceRecords({ faceRecordIds: [1, 2] }), { faceRecordIds: [1, 2] }],
])('sends %s', async (request, call, body) => {
  await call();
  const [url, { method, body: sent } = {}] = requests.mock.lastCall!;
  expect(`${method} ${String(url).replace(appConfig.baseUrl, '')}`).toBe(request);
  expect(sent && JSON.parse(String(sent))).toEqual(body);
});

const decision = new RegExp(`^(${[
  'add', 'allocate', 'appeal', 'apply', 'assign', 'audit', 'bind', 'cancel', 'change', 'claim', 'complete', 'confirm', 'create', 'delete', 'insert',
  'modify', 'process', 'receive', 'replenish', 'respond', 'save', 'sign', 'unbind', 'update',
].join('|')})[A-Z]`);

it('counts whatever changes a record as a decision, since lists load again by that', async () => {
  const changes = Object.entries({ ...salesApi, ...allocationApi, ...stockApi, ...filingsApi, ...movesApi })
    .filter(([name]) => decision.test(name) && name !== 'saveTestDriveCoordinates'); // the phone reports those by itself
  const uncounted = changes.filter(([, send]) => {
    const before = decisionCount();
    void (send as (...data: object[]) => Promise<unknown>)({}, {}, {});
    return decisionCount() === before;
  });
  expect(uncounted.map(([name]) => name)).toEqual([]);
  expect(changes.length).toBeGreaterThan(60);
});

it('hands a multipart form on as it is', async () => {
  const form = new FormData();
  await salesApi.uploadFileOfType('potential', form);
  expect(requests.mock.lastCall![1]!.body).toBe(form);
});

it('sends the allocation requests as the stock client', async () => {
  await allocationApi.getAllocationOrderVehicles('1');
  const { headers } = requests.mock.lastCall![1]!;
  expect(headers).toMatchObject({ code: 'S01', delearCode: 'S01' });
  expect(headers).not.toHaveProperty('dealerCode');
});

it.each([
  ['{"err":""}', 200, undefined],
  ['{"code":200,"msg":"操作成功","err":"还有申请未审核"}', 400, '还有申请未审核'],
  ['{"code":403,"msg":"无权限"}', 400, '无权限'],
  ['{"code":200,"msg":"稍后再试"}', 400, '稍后再试'],
])('a warehouse is filed where `err` says so: %s', async (answer, code, msg) => {
  requests.mockResolvedValue(new Response(answer));
  expect(await filingsApi.confirmWarehouseRecord('S01', 'W1', '', 1, 2)).toMatchObject({ code, ...(msg && { msg }) });
});

it.each([
  'getOnlineOrderList', 'getManageQueryCustInfo', 'getManageQueryClueInfo', 'getReceptionOfCurrentMonth',
  'getReceptionOfCurrentMonthCount',
] as const)('%s lets a search cancel the search before it, and nothing else', async name => {
  const list = salesApi[name] as (query: object, searchType: boolean) => Promise<unknown>;
  await Promise.all([list({}, false), list({}, true), list({}, true), list({}, false)]);
  expect(requests.mock.calls.map(([, request]) => request!.signal!.aborted)).toEqual([false, true, false, false]);
});
