import type { Page } from '@playwright/test';
import { back, expect, loseAnswer, test } from './phone.ts';

const api = '/assistant/api/vexa';

async function open(page: Page, entry: string) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.locator('page-s-office .entries button', { hasText: entry }).click();
}

const sure = (page: Page) => page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
const choose = (page: Page) => page.locator('ion-modal.show-modal:not([inert])').getByRole('button', { name: '确认' }).click();
const headerBack = (at: ReturnType<Page['locator']>) => at.getByRole('button', { name: '返回' }).click();

test('an allocation is applied for, audited, sent off and, once cancelled, gone', async ({ page, signIn, request }) => {
  await signIn('manager');
  await open(page, '调拨管理');
  const list = page.locator('page-allocation-search');
  const form = page.locator('page-allocation-apply');
  const cars = page.locator('page-select-car');
  await list.getByRole('button', { name: '新增' }).click();
  await expect(form).toContainText('青禾店');
  await form.getByRole('button', { name: '确认调拨' }).click();
  await sure(page);
  await expect(page.getByText('请选择调入方')).toBeVisible();

  await form.locator('pick-row', { hasText: '调入方' }).click();
  const dealers = page.locator('page-select-dealer');
  await dealers.getByText('S03').click();
  await dealers.getByText('S02').click();
  await dealers.getByRole('button', { name: '确认' }).click();
  await expect(form).toContainText('云汀店');

  // ticked cars stay if the filter doesn't match them, and move to the top
  await form.locator('pick-row', { hasText: '选择调拨车辆' }).click();
  const ticked = cars.locator('tick-box', { hasText: '恒川' }).first();
  const vin = (await ticked.textContent())!.match(/DEM\w+/)![0];
  await ticked.click();
  await cars.getByRole('button', { name: '分类' }).click();
  await cars.getByRole('button', { name: '青岚' }).click();
  await cars.getByRole('button', { name: '平台' }).click();
  await cars.getByRole('button', { name: 'QL2' }).click();
  await cars.getByRole('button', { name: '确定' }).click();
  await expect(cars.locator('tick-box').nth(1)).toContainText('岚影');
  await expect(cars.locator('tick-box').first()).toContainText(vin);
  await expect(cars.locator('tick-box')).toHaveCount(11);
  await cars.locator('tick-box').nth(1).click();
  await cars.getByRole('button', { name: '确认' }).click();
  await expect(form.locator('pick-row', { hasText: '选择调拨车辆' })).toContainText('2');
  await form.getByRole('button', { name: '确认调拨' }).click();
  await sure(page);

  const row = list.locator('.card').first();
  await expect(row).toContainText('S02云汀店');
  await expect(row).toContainText('待审核');
  const id = (await row.locator('strong').textContent())!;
  expect((await (await request.post('/demo/event', { data: { name: 'auditAllocation', id, value: 30051004 } })).json()).code).toBe(200);

  // after a step the selected tab reloads, too, even if the step's answer was lost
  await list.getByRole('tab', { name: '已审核' }).click();
  const approved = list.locator('.card', { hasText: id });
  await approved.click();
  await loseAnswer(page, 'allocation/outStock');
  await form.getByRole('button', { name: '调拨发车' }).click();
  await sure(page);
  await expect(page.getByText('网络异常')).toBeVisible();
  await headerBack(form);
  await expect(approved).toHaveCount(0);
  await list.getByRole('tab', { name: '已发运' }).click();
  await approved.click();
  await form.getByRole('button', { name: '调拨取消' }).click();
  await sure(page);
  await expect(approved).toHaveCount(0);
});

test('the side menu filters by what its boxes hold, and keeps that while it is closed', async ({ page, signIn }) => {
  await signIn('manager');
  await open(page, '移库管理');
  const list = page.locator('page-moveLib-search');
  const menu = page.locator('menu-layer');
  await list.getByRole('button', { name: '筛选' }).click();
  await menu.getByRole('button', { name: '请输入移入方' }).click();
  await menu.getByPlaceholder('请输入移入方').fill('S02');
  await menu.getByRole('button', { name: '确认' }).click(); // at once, before the search box has reported its text
  await expect(menu).toHaveCount(0);
  await expect(list.locator('.card')).toHaveCount(10);
  await expect(list.locator('.card', { hasNotText: '移入方代码: S02' })).toHaveCount(0);

  await list.getByRole('button', { name: '筛选' }).click();
  await expect(menu.getByPlaceholder('请输入移入方')).toHaveValue('S02');
  await menu.getByRole('button', { name: '取消' }).click();
  await menu.getByRole('button', { name: '确认' }).click();
  await expect(list.locator('.card', { hasNotText: '移入方代码: S02' })).not.toHaveCount(0);
});

test('vehicles of an allocation are received into the warehouses chosen for them', async ({ page, signIn, failNext }) => {
  await signIn('manager');
  await open(page, '调拨收车');
  const list = page.locator('page-allocation-complete');
  const receipt = page.locator('page-complete-detail');
  const order = list.locator('.card', { hasText: '3台' });
  const id = (await order.locator('strong').textContent())!;
  await order.click();
  const cars = receipt.locator('.card');
  await expect(cars).toHaveCount(3);
  const receive = async () => {
    await receipt.getByRole('button', { name: '收车' }).click();
    await sure(page);
  };
  await receive();
  await expect(page.getByText('请选择收车数据')).toBeVisible();
  await cars.nth(0).getByRole('checkbox').check();
  await receive();
  await expect(page.getByText('没有指定仓库')).toBeVisible();
  await cars.nth(0).getByRole('button', { name: '指定仓库' }).click();
  await choose(page);
  await expect(cars.nth(0)).toContainText('所在仓库: 主仓库');
  await failNext(`${api}/allocation/allocationComplete`, { delay: 2000 });
  await receive();
  await back(page); // the page can't be left during a save
  await page.evaluate(() => window.demoPhone!.notify({ text: '客户有新的跟进', url: 'CustomerDetails', custId: '100006' }));
  await page.getByText('客户有新的跟进').dispatchEvent('click');
  await expect(page.locator('page-customerDetails')).toContainText('郑梓涵');
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await page.waitForTimeout(500);
  await expect(page.getByText('操作成功')).toHaveCount(0); // it isn't about that customer
  await back(page);
  await expect(page.getByText('操作成功')).toBeVisible();
  await expect(receipt).toHaveCount(0);

  await list.locator('.card', { hasText: id }).click();
  await expect(cars.filter({ hasText: '已收车' })).toHaveCount(1);
  await expect(receipt.getByRole('checkbox')).toHaveCount(2);
});

test('a move is audited by its receiver, and a receipt goes on where it was refused', async ({ page, signIn, failNext }) => {
  await signIn('manager');
  await open(page, '移库收车');
  const list = page.locator('page-move-lib-complete');
  const detail = page.locator('page-move-complete-detail');
  const order = list.locator('.card', { hasText: '3台' });
  const id = (await order.locator('strong').textContent())!;
  await order.click();
  await detail.getByRole('button', { name: '审核通过' }).click();
  await sure(page);
  await expect(detail).toHaveCount(0);
  await expect(list.locator('.card', { hasText: id })).toHaveCount(0);
  await list.locator('.card').first().click();
  const rejected = page.waitForRequest(/moveLib\/audit$/);
  await detail.getByRole('button', { name: '审核驳回' }).click();
  await sure(page);
  expect((await rejected).postDataJSON().auditResult).toBe(12021002);
  await expect(detail).toHaveCount(0);

  await list.getByRole('tab', { name: '待收车' }).click();
  await list.locator('.card', { hasText: id }).click();
  await expect(detail.locator('.card')).toHaveCount(3);
  const sent: string[] = [];
  page.on('request', request => request.url().includes('inStock') && sent.push(request.postDataJSON().vin));
  await failNext(`${api}/moveLib/inStock`, { body: { code: 409, msg: '仓库已满' } });
  await detail.getByRole('button', { name: '收车' }).click();
  await sure(page);
  await expect(page.getByText('仓库已满')).toBeVisible();
  expect(sent).toHaveLength(3);
  await detail.getByRole('button', { name: '收车' }).click();
  await sure(page);
  await expect(detail).toHaveCount(0);
  expect(sent.slice(3)).toEqual([sent[0]]);
  await expect(list.locator('.card', { hasText: id })).toHaveCount(0);
});

test('a move goes into a warehouse of its receiver, chosen last', async ({ page, signIn, request }) => {
  await signIn('manager');
  await open(page, '移库管理');
  const list = page.locator('page-moveLib-search');
  const form = page.locator('page-moveLib-apply');
  await list.getByRole('button', { name: '新增' }).click();
  await form.locator('pick-row', { hasText: '移入方' }).click();
  const dealers = page.locator('page-move-select-dealer');
  await dealers.getByText('D101').click();
  await dealers.getByRole('button', { name: '确认' }).click();
  const warehouse = form.locator('pick-row', { hasText: '移入仓库' });
  await warehouse.click();
  await choose(page);
  await expect(warehouse).toContainText('主仓库');
  await form.locator('pick-row', { hasText: '移库车辆' }).click();
  const cars = page.locator('page-move-select-car');
  await cars.locator('tick-box').first().click();
  await cars.getByRole('button', { name: '确认' }).click();
  await expect(warehouse).toContainText('请选择');
  await warehouse.click();
  await choose(page);
  await form.getByRole('button', { name: '确认申请' }).click();
  await sure(page);
  const row = list.locator('.card').first();
  const asked = new Promise<() => Promise<void>>(held => page.route('**/searchVinInfoByNo/*',
    route => held(() => route.fulfill({ json: { code: 409, msg: '单据处理中' } })), { times: 1 }));
  await row.click();
  const refuse = await asked;
  await headerBack(form);
  await expect(form).toHaveCount(0);
  await refuse();
  await page.waitForTimeout(300);
  expect(await page.getByText('单据处理中').count()).toBe(0); // it isn't about the list
  await row.click();
  await form.getByRole('button', { name: '审核通过' }).click();
  await sure(page);
  await expect(row).toContainText('移出审核通过');
  const id = (await row.locator('strong').textContent())!;
  await row.click();
  await form.locator('pick-row', { hasText: '移库车辆' }).click();
  await expect(cars.locator('.card')).toContainText('移入仓库: 主仓库');
  await request.post('/demo/event', { data: { name: 'auditMove', id, value: 12021001 } });
  await request.post('/demo/event', { data: { name: 'receiveTransfer', id } });
  await headerBack(cars);
  await headerBack(form);
  await expect(row).toContainText('已收车');
});

test('stock is narrowed down to a car whose lock changes', async ({ page, signIn, failNext }) => {
  await signIn('manager');
  await open(page, '库存管理');
  const summary = page.locator('page-stock-view');
  const cars = page.locator('page-stock-view-detail');
  const rows = summary.locator('button.row');
  const sum = async () => Number(await rows.first().locator('span').last().textContent());
  await expect(rows).toHaveCount(6);
  const own = await sum();
  await summary.getByRole('button', { name: '筛选' }).click();
  await page.locator('menu-layer').getByRole('button', { name: '云汀店' }).click();
  await page.locator('menu-layer').getByRole('button', { name: '确认' }).click();
  await expect.poll(sum).toBeGreaterThan(own);

  await summary.getByRole('button', { name: '分类' }).click();
  await summary.getByRole('button', { name: '新能源' }).click();
  await failNext(`${api}/storeCarExplain/inventoryCollect`, { body: { code: 200, data: { resultCode: 500, errMsg: '暂时无法查询库存' } } });
  await summary.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('暂时无法查询库存')).toBeVisible();
  await expect(rows).toHaveCount(0); // the old rows disappear at once, so that nobody takes them for those of the new filter
  await summary.getByRole('button', { name: '加载失败，点击重试' }).click();
  await expect(rows).toHaveCount(1);
  await summary.getByRole('button', { name: '平台' }).click();
  await expect(summary.getByRole('button', { name: '确定' })).toBeVisible();
  await back(page); // this closes only the panel
  await expect(summary.getByRole('button', { name: '确定' })).toHaveCount(0);

  await rows.click();
  await expect(cars.locator('h1')).toHaveText('岚电_库存明细');
  await cars.locator('sales-search button').click();
  const searched = page.waitForResponse(/vin=none/);
  await cars.getByPlaceholder('搜索').fill('none');
  await searched;
  await failNext(`${api}/storeCarExplain/inventoryCollect/detail`, { delay: 1000 });
  await cars.getByRole('button', { name: '清除' }).click();
  await page.waitForTimeout(500); // by then an indicator would have taken the focus
  const next = page.waitForRequest(/inventoryCollect\/detail.*vin=\w/);
  await page.keyboard.type('DEM001');
  expect((await next).url()).toMatch(/vin=DEM001$/);
  await cars.getByRole('button', { name: '取消' }).click();

  const car = cars.locator('.card', { hasText: '库龄' }).first();
  await car.locator('.car').click();
  await expect(car).toContainText('车辆状况：正常锁定');
  await car.getByRole('button', { name: '修改车辆状况' }).click();
  await page.locator('ion-picker-column-option', { hasText: '展车锁定' }).click();
  await choose(page);
  await expect(page.getByText('操作成功')).toBeVisible();
  await car.locator('.car').click();
  await expect(car).toContainText('车辆状况：展车锁定');
  await headerBack(cars);
  await expect(rows).toHaveCount(1);
});

test('a shipped car is received once, and never with what was looked up for another one', async ({ page, signIn, failNext }) => {
  await signIn('manager');
  await failNext(api, { body: { data: [{ warehouseCode: 'S01-1', warehouseName: '主仓库' }] } }); // an answer without a code
  await open(page, '厂发收车');
  const form = page.locator('page-waybill-order');
  const vin = form.getByPlaceholder('请输入或扫描条形二维码');
  const model = form.locator('form-row', { hasText: '车型' }).locator('input');
  await form.getByRole('button', { name: '扫码' }).click();
  await page.getByRole('button', { name: '在途车辆' }).first().click();
  await expect(model).toHaveValue(/岚风/);
  const first = await vin.inputValue();
  await vin.fill('DEM00000000009999');
  await expect(page.getByText('没有此vin码数据')).toBeVisible();
  await expect(model).toHaveValue('');

  await failNext(`${api}/vinInfo`, { delay: 500 });
  const late = page.waitForResponse(/vinInfo/);
  await vin.fill(first);
  await vin.fill(`${first} `);
  await form.locator('pick-row', { hasText: '状态' }).click();
  await choose(page);
  await form.locator('pick-row', { hasText: '仓库' }).click();
  await expect(page.locator('ion-picker-column-option:visible')).toHaveText(['主仓库']);
  await choose(page);
  await late;
  await expect(model).toHaveValue('');
  await failNext(`${api}/vinInfo`, { status: 500, times: 2 });
  await form.getByRole('button', { name: '确认入库' }).click(); // the blank is removed, and the VIN is looked up
  await expect(page.getByText('网络异常')).toBeVisible();
  await failNext(`${api}/vinInfo`, { body: { code: 500 } });
  await form.getByRole('button', { name: '确认入库' }).click();
  await expect(page.getByText('没有此vin码数据，请检查vin码正确性')).toBeVisible();
  await failNext(`${api}/vinInfo`, { delay: 500 });
  await form.getByRole('button', { name: '确认入库' }).click();
  await expect(page.locator('ion-loading')).toBeVisible();
  await vin.fill('DEM00000000009999');
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await expect(page.getByText('签收成功')).toHaveCount(0);
  await vin.fill(first);
  await form.getByRole('button', { name: '确认入库' }).click();
  await expect(page.getByText('签收成功')).toBeVisible();
  await form.getByRole('button', { name: '确认入库' }).click();
  await expect(page.getByText('没有发往本店的这辆车')).toBeVisible();
});

test('outlet and warehouses are filed from where the phone is', async ({ page, signIn, request, failNext }) => {
  await signIn('manager');
  await page.evaluate(() => window.demoPhone!.set({ position: 'zero' }));
  await open(page, '网点备案');
  const outlet = page.locator('page-branches-record');
  const box = page.locator('filing-box');
  const file = async () => box.getByRole('button', { name: '确定' }).click();
  /** Files it and returns what was sent. */
  const filed = async () => {
    const request = page.waitForRequest(/branchesRecord\/confirm/);
    await file();
    return Object.fromEntries(new URL((await request).url()).searchParams);
  };
  await outlet.getByRole('button', { name: '申请' }).click();
  await box.getByPlaceholder('输入内容').fill('扩建展厅');
  await file();
  await expect(page.getByText('经度：0,值不正确，请重新加载')).toBeVisible();
  await box.getByRole('button', { name: '取消' }).click();
  await headerBack(outlet);

  await page.evaluate(() => window.demoPhone!.set({ position: 'store' }));
  await open(page, '网点备案');
  await outlet.getByRole('button', { name: '申请' }).click();
  await box.getByPlaceholder('输入内容').fill('扩建展厅');
  await loseAnswer(page, 'confirmBranchesRecordService*');
  expect(await filed()).toMatchObject({ precision: '104.1', latitude: '30.6' });
  await expect(outlet).toContainText('备案状态： 待审核');
  await expect(outlet).toContainText('扩建展厅');
  await failNext(`${api}/branchesRecord`, { body: { code: 200, msg: '', data: null } });
  await file();
  await expect(page.getByText('操作失败！还有数据未审核！')).toBeVisible();
  await box.getByRole('button', { name: '取消' }).click();
  await expect(outlet).toContainText('备案状态： 待审核');
  await headerBack(outlet);

  await open(page, '仓库备案');
  const row = page.locator('page-warehouse_records .card', { hasText: '展厅仓库' });
  await expect(row).toContainText('未申请');
  await row.getByRole('button', { name: '申请' }).click();
  expect(await filed()).toMatchObject({ longitude: '104.1', latitude: '30.6' });
  await expect(row).toContainText('未审核');
  await row.getByRole('button', { name: '申请' }).click();
  await file();
  await expect(page.getByText('该仓库还有申请未审核')).toBeVisible();
  await box.getByRole('button', { name: '取消' }).click();
  await request.post('/demo/event', { data: { name: 'auditFiling', id: 'S01展厅仓库', value: 11031002 } });
  await headerBack(page.locator('page-warehouse_records'));
  await open(page, '仓库备案');
  await expect(row).toContainText('驳回');
});
