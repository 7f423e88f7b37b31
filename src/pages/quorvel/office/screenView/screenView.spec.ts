import { TestBed } from '@angular/core/testing';
import type { FilterResult } from '#services/navigation/filter';
import { PageStack, type ParamsOf } from '#services/navigation/pageStack';
import { rangeToSend } from './range';
import { ScreenViewPage } from './screenView';

const dismiss = vi.fn<(result: FilterResult) => void>();
const push = vi.fn();
const employees = [{ unionId: 7001, userName: '林禾' }, { unionId: 7002, userName: '周岚' }];

beforeEach(() => {
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 200, data: employees })));
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  localStorage.setItem('unionId', '7001');
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.clearAllMocks();
  localStorage.clear();
});

async function openDrawer(params: ParamsOf<'ScreenViewPage'>) {
  TestBed.resetTestingModule().configureTestingModule({ providers: [{ provide: PageStack, useValue: { dismiss, params, push } }] });
  const fixture = TestBed.createComponent(ScreenViewPage);
  fixture.componentInstance.ionViewWillEnter();
  await fixture.whenStable();
  const buttons = () => [...fixture.nativeElement.querySelectorAll('button')] as HTMLButtonElement[];
  return {
    fixture,
    page: fixture.componentInstance,
    async tap(name: string) {
      const button = await vi.waitUntil(() => buttons().find(({ textContent }) => textContent?.trim() === name));
      button.click();
      await fixture.whenStable();
    },
    chosen: () => buttons().filter(button => button.matches('.checked')).map(button => button.textContent?.trim()),
    confirm() {
      buttons().at(-1)!.click();
      return dismiss.mock.lastCall![0];
    },
  };
}

it.each([
  ['2024-03-01', '', '', '开始日期或结束日期不能为空'],
  ['', '2024-03-01', '试驾', '开始日期或结束日期不能为空'],
  ['2024-03-02', '2024-03-01', '', '开始日期不能大于结束日期'],
  ['2024-03-01', '2024-04-01', '试驾', '跟进记录模糊查询只支持一个月内'],
  ['2024-03-01', '2024-03-31', ' ', '2024-03-01 2024-03-31'],
  ['2020-03-01', '2024-03-01', '', '2020-03-01 2024-03-01'],
  ['', '', '', ' '],
  ['', '', '试驾', '2024-02-04 2024-03-05'],
])('filters %s to %s with the keyword "%s": %s', (startTime, endTime, followQry, expected) => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 9) });
  const range = rangeToSend({ startTime, endTime, followQry });
  expect(typeof range === 'string' ? range : `${range.startTime} ${range.endTime}`).toBe(expected);
  vi.useRealTimers();
});

it('keeps the marks for the next drawer until a reset', async () => {
  const first = await openDrawer({ paramData: { brandList: true, orderStatusList: true } });
  for (const name of ['青岚', '新能源', '待配车', '已实销']) {
    await first.tap(name);
  }
  expect(first.chosen()).toEqual(['已实销', '青岚', '新能源']);

  const second = await openDrawer({ paramData: { dateName: '日期' }, screenData: { startTime: '2024-01-01', endTime: '2024-01-02' } });
  expect(second.confirm().screenData).toMatchObject({
    startTime: '2024-01-01', brandArr: [2000000013, 2000000016], orderStatusArr: ['2'], arrivalCheckArr: [],
  });
  await second.tap('重置');
  second.page.ionViewWillEnter(); // a page above has closed
  expect(second.confirm()).toMatchObject({ screenData: { startTime: '', endTime: '', brandArr: [], orderStatusArr: [] }, carInfo: '' });
});

it('shows nothing of what another user has chosen', async () => {
  const paramData = { brandList: true };
  await (await openDrawer({ paramData })).tap('青岚');
  localStorage.setItem('unionId', '7002');
  const drawer = await openDrawer({ paramData });
  expect([drawer.chosen(), drawer.confirm().screenData.brandArr]).toEqual([[], []]);
});

it.each([
  ['their own', null, {}, [7001]],
  ['nobody in the manager view', 'sales_manager', {}, [7002]],
  ['nobody where all may choose', null, { consultantCheckboxFlg: true }, [7002]],
])('chooses %s entry in advance', async (_who, role, fields, expected) => {
  if (role) {
    localStorage.setItem('role', role);
  }
  const drawer = await openDrawer({ paramData: { consultant: true, ...fields } });
  await drawer.tap('周岚');
  expect(drawer.confirm().screenData.consultantArr).toEqual(expected);
});

it('takes the search text that is shown, however lately it was typed', async () => {
  const drawer = await openDrawer({ paramData: { serchContent: true } });
  await drawer.tap('请输入平台/品牌');
  const field: HTMLInputElement = drawer.fixture.nativeElement.querySelector('input');
  field.value = ' 恒川 ';
  field.dispatchEvent(new InputEvent('input'));
  expect(drawer.confirm().screenData.serchContent).toBe('恒川');
  await drawer.fixture.whenStable();
  drawer.fixture.nativeElement.querySelector('.clear').click();
  expect(drawer.confirm().screenData.serchContent).toBe('');
});

it('takes the vehicle that the vehicle picker leaves in the parameters', async () => {
  const params: Parameters<typeof openDrawer>[0] = { paramData: { carModel: true }, carInfo: { modelName: '海岳 1.5T' } };
  const drawer = await openDrawer(params);
  await drawer.tap('车型海岳 1.5T');
  expect(push).toHaveBeenCalledWith('ModelSelectionPage', { isNotInitModel: true });
  params.carInfo = { modelName: '', seriesName: '海岳', varietyName: '恒川' };
  drawer.page.ionViewWillEnter();
  await drawer.fixture.whenStable();
  expect(drawer.fixture.nativeElement.textContent).toContain('海岳');
  expect(drawer.confirm().carInfo).toBe(params.carInfo);
});
