import { TestBed } from '@angular/core/testing';
import { CommonService } from './commonService';

const requests: { url: string; token?: string }[] = [];
let answer: { status?: number; value?: unknown[] };

const common = () => TestBed.inject(CommonService);
const settled = () => new Promise(resolve => setTimeout(resolve));

beforeEach(() => {
  localStorage.clear();
  requests.length = 0;
  answer = { value: [{ Code: 'A' }] };
  vi.stubGlobal('fetch', (url: string, { headers }: { headers: Record<string, string> }) => {
    requests.push({ url: decodeURIComponent(url), token: headers['Authorization'] });
    return Promise.resolve(new Response(JSON.stringify({ value: answer.value }), { status: answer.status ?? 200 }));
  });
});
afterEach(() => vi.unstubAllGlobals());

it('asks the report service once and again only when forced', async () => {
  localStorage.setItem('Token', 'report');
  const codes: unknown[] = [];
  const callback = (rows?: Record<string, unknown>[]) => codes.push(rows?.[0]['Code']);
  common().getMdmDealer("O'1", false, callback);
  await settled();
  answer = { value: [{ Code: 'B' }] };
  common().getMdmDealer("O'1", false, callback);
  common().getMdmDealer("O'1", true, callback);
  await settled();
  common().getMdmDealer("O'1", false, callback);
  expect(requests).toHaveLength(2);
  expect(requests[0].url).toMatch(/odata\/db\/MdmDealerView\?\$filter=SystemCode eq 'O''1'$/);
  expect(requests[0].token).toBe('Bearer report');
  expect(codes).toEqual(['A', 'A', 'B', 'B']);
});

it('keeps the stored rows when the report service fails', async () => {
  const callback = vi.fn();
  common().getSystem(false, callback);
  await settled();
  answer = { status: 401 };
  common().getSystem(true, callback);
  await settled();
  expect(callback).toHaveBeenCalledTimes(1);
  expect(localStorage.getItem('MdmSystemView')).toBe('[{"Code":"A"}]');
});

it('turns a choice into report filters, or else takes the user', () => {
  const dealer = { systemSelectedData: { Code: 'S', selectedSystemDealerData: { Code: 'K' } }, regionalSelectedData: { Code: '86' } };
  expect(common().getqueryBodyParms(dealer)).toBe('belongDealerCode:K');
  expect(common().getFilterSearchParams({ regionalSelectedData: { Code: '86' } })).toEqual({
    level: 'China', referCode: '86', brand: '-1', SeriesPCode: '-1', SeriesCode: '-1',
  });
  localStorage.setItem('CurrentUser', JSON.stringify({ Level: 'Consultant', ReferCode: 'R', RealName: '张三' }));
  expect(common().getFilterParams({})).toEqual(["Level eq 'Consultant'", "ReferCode eq 'R'", "ReferName eq '张三'"]);
  expect(common().getqueryBodyParms({})).toBe('areaCode:R');
});

it.each([
  ['1.40.0', '1.39.5', { hasNewVersion: true, level: 1, diff: 1, updateForce: true }],
  ['1.39.6', '1.39.5', { hasNewVersion: true, level: 2, diff: 1, updateForce: false }],
  ['1.39', '1.39.5', { hasNewVersion: false }],
  ['1.38.9', '1.39.5', { hasNewVersion: false }],
])('compares version %s with %s', (a, b, result) => {
  expect(common().CompareVersion(a, b)).toEqual(result);
});

it('removes the keys that the report service names', async () => {
  ['a', 'b', 'c'].forEach(key => localStorage.setItem(key, '1'));
  answer = { value: [{ Value: 'a,b,c' }] };
  await common().getClearSessionName();
  expect(Object.keys(localStorage)).toEqual(['c']);
});

it('groups the digits of a number', () => {
  expect([0.5, 999, 1000, 1234567.891].map(common().numberToString)).toEqual(['0.50', '999.00', '1,000.00', '1,234,567.89']);
});

it('takes from markup what could run', () => {
  expect(common().assembleHTML('<b>x</b><img src="x" onerror="alert(1)"><script>alert(1)</script>')).toBe('<b>x</b><img src="x">');
});
