import type { Page } from '@playwright/test';
import { day } from '../demo/clock.ts';
import { back, expect, loseAnswer, sessionOf, test } from './phone.ts';

const api = '/assistant/api/v1';
const drawer = (page: Page) => page.locator('page-screen-view');

async function open(page: Page, tile: string) {
  await page.locator('page-home .tiles button', { hasText: tile }).click();
}

async function managerView(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('switch', { name: '经理视角' }).click();
  await page.getByRole('button', { name: '首页' }).click();
}

async function search(page: Page, list: string, text: string) {
  await page.locator(list).locator('sales-search .box').click();
  await page.locator(list).getByPlaceholder('搜索').fill(text);
}

/** Filters a list by the dates since last year, since early in a month it would be almost empty. */
async function sinceLastYear(page: Page, list: string, option?: string) {
  await page.locator(list).getByRole('button', { name: '筛选' }).click();
  const year = Number(day().slice(0, 4));
  await drawer(page).getByRole('button', { name: new RegExp(`^${year}-..-01$`) }).first().click();
  await page.locator('ion-picker-column-option', { hasText: String(year - 1) }).click();
  await page.getByRole('button', { name: '确定' }).click();
  if (option) {
    await drawer(page).getByRole('button', { name: option, exact: true }).click();
  }
  await drawer(page).getByRole('button', { name: '确认' }).click();
  await expect(drawer(page)).toHaveCount(0);
}

test('a manager gives customers to another consultant, where the whole country is served by region', async ({ page, signIn }) => {
  const list = 'page-mp-potential-customer';
  await signIn('manager');
  await page.evaluate(() => localStorage.setItem('enableNationalClueClean', 'true'));
  await managerView(page);
  const first = page.waitForRequest(/getManageQueryCustInfo/);
  await open(page, '潜客');
  expect(Object.fromEntries(new URL((await first).url()).searchParams)).toMatchObject({ beginTime: '', endTime: '', consultant: '' });
  await sinceLastYear(page, list);
  await search(page, list, '沈知夏');
  const rows = page.locator(list).locator('customer-row');
  await expect(rows).toHaveCount(2);
  await expect(page.locator(list)).toContainText('数量(2)');
  await expect(rows.first()).toContainText('顾问:林禾');

  await page.locator(list).getByRole('button', { name: '管理' }).click();
  const transfer = page.locator(list).getByRole('button', { name: '调拨' });
  const confirmRegion = async () => {
    await page.getByRole('button', { name: '确认' }).click();
    await expect(page.locator('ion-picker')).toHaveCount(0);
  };
  await transfer.click();
  await confirmRegion();
  await expect(page.getByText('请选择潜客')).toBeVisible();
  await page.locator(list).getByText('全选').click();
  await transfer.click();
  await confirmRegion();
  const picker = page.locator('page-clueAddressList');
  const card = page.getByRole('alertdialog', { name: '分配给' });
  const giveTo = async (name: string) => {
    await picker.getByRole('radio', { name }).click();
    await picker.getByRole('button', { name: '确定' }).click();
    await card.getByRole('button', { name: '确定' }).click();
  };
  await loseAnswer(page, 'potentialCustomerAssign');
  await giveTo('孟舟');
  await expect(rows.filter({ hasText: '顾问:孟舟' })).toHaveCount(2);
  await card.getByRole('button', { name: '取消' }).click();
  await giveTo('叶汀');
  await expect(picker).toHaveCount(0);
  await expect(rows.filter({ hasText: '顾问:叶汀' })).toHaveCount(2);
  await expect(rows.getByRole('checkbox', { checked: true })).toHaveCount(0);
});

test('a status chosen in the filter shows its tab; an order leads to its details and its delivery sheet', async ({ page, signIn }) => {
  const list = 'page-mp-order';
  await signIn('consultant');
  await open(page, '订单');
  const rows = page.locator(list).locator('order-row');
  const asked = page.waitForRequest(request => /getMothOrders/.test(request.url()) && request.url().includes('startCreateTime'));
  await sinceLastYear(page, list, '已实销');
  expect(Object.fromEntries(new URL((await asked).url()).searchParams))
    .toMatchObject({ orderStatus: '2', endCreateTime: expect.stringMatching(/^\d{4}-\d\d-\d\d 23:59:59$/) });
  await expect(page.getByRole('tab', { name: '已实销' })).toHaveAttribute('aria-selected', 'true');
  await expect(rows).not.toHaveCount(0);
  await rows.first().locator('.name').click();
  await expect(page.locator('page-order-details')).toBeVisible();
  await expect(page.locator('page-order-details').getByRole('button', { name: '保存' })).toHaveCount(0);
  await back(page);
  await rows.first().getByRole('button', { name: /电子交车单/ }).click();
  await expect(page.locator('page-delivery-confirmation')).toBeVisible();
});

test('a deal leads to its record and to what the buyer thought of it; a search loads the other tabs only once they are shown', async ({ page, signIn }) => {
  const list = 'page-mp-sales-audit';
  await signIn('manager');
  await open(page, '成交');
  await sinceLastYear(page, list);
  const rows = page.locator(list).locator('order-row');
  await rows.filter({ hasText: '审核时间：' }).first().locator('.name').click();
  await expect(page.locator('page-auditing-detail')).toContainText('姓名');
  await expect(page.locator('page-auditing-detail').getByRole('button', { name: '保存' })).toHaveCount(0);
  await back(page);
  await rows.getByRole('button', { name: '已评价' }).first().click();
  await expect(page.locator('page-buy-car-opinon')).toContainText(/VIN: DEM.*评价内容：/);
  await back(page);

  const asked: string[] = [];
  page.on('request', request => request.url().includes('getDealActual') && asked.push(new URL(request.url()).searchParams.get('type')!));
  await search(page, list, '没有这个人');
  await expect(rows).toHaveCount(0);
  expect(asked).toEqual(['0']);
  await page.getByRole('tab', { name: '已退车' }).click();
  await expect(rows).toHaveCount(0);
  expect(asked).toEqual(['0', '2']);
});

test('visits show without their total; a lost customer is taken up again, one not yet audited is not', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await failNext(`${api}/receptionOfCurrentMonthCount`, { status: 500 });
  await open(page, '客流');
  const visits = page.locator('mp_passenger_flow_reception');
  await sinceLastYear(page, 'mp_passenger_flow_reception');
  await expect(visits.locator('reception-row')).not.toHaveCount(0);
  await expect(visits).toContainText('进店目的：看车');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await back(page);

  const list = 'page-mp-fail-audit';
  await open(page, '战败');
  await sinceLastYear(page, list);
  const activate = async (name: string) => {
    await search(page, list, name);
    const row = page.locator(list).locator('customer-row');
    await expect(row).toHaveCount(1);
    await row.filter({ hasText: name }).getByRole('button', { name: '激活' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click();
  };
  await activate('郑梓涵');
  await expect(page.getByText('该客户的战败尚未审核')).toBeVisible();
  await activate('沈书瑶');
  await expect(page.getByText('操作成功')).toBeVisible();
  await expect(page.locator(list).locator('customer-row')).toHaveCount(0);
});

test('all figures of the month count what the lists hold, and others see no more than their own', async ({ baseURL }) => {
  const ask = async (account: string, path: string, body?: object) => {
    const { origins } = await sessionOf(baseURL!, account);
    const Authorization = origins[0].localStorage.find(({ name }) => name === 'access_token')!.value;
    const post = body && { method: 'POST', body: JSON.stringify(body) };
    return (await fetch(`${baseURL}assistant/api/v1/${path}`, { headers: { Authorization, dealerCode: 'S01' }, ...post })).json();
  };
  const total = async (account: string, ...paths: string[]) => {
    const answers = await Promise.all(paths.map(path => ask(account, path)));
    return answers.reduce((sum, { data }) => sum + data.total, 0);
  };
  const codes = 'monthlyclue,monthlypotential,monthlyPassenger,monthlyOrder,monthlySales,monthlydefeatCheck';
  for (const { account, id, roleType } of [{ account: 'manager', id: '', roleType: 10061001 }, { account: 'consultant', id: '7001', roleType: 10061002 }]) {
    const { data } = await ask(account, `progressOfCurrentMonth?codeList=${codes}&roleType=${roleType}`);
    expect({
      monthlyclue: await total(account, `getManageQueryClueInfo?consultant=${id}`),
      monthlypotential: await total(account, `getManageQueryCustInfo?consultant=${id}`),
      monthlyPassenger: await total(account, `receptionOfCurrentMonthCount?consultantIds=${id}`),
      monthlyOrder: await total(account, ...[0, 1, 2, 3].map(tab => `getMothOrders?orderStatus=${tab}&unionId=${id}&roleType=${roleType}`)),
      monthlySales: await total(account, ...[0, 1, 2].map(type => `actualSales/getDealActual?type=${type}&unionId=${id}&roleType=${roleType}`)),
      monthlydefeatCheck: await total(account, `getManageFailListInfo?consultant=${id}`),
    }, account).toEqual(Object.fromEntries(codes.split(',').map(code => [code, data[code].currentMonth])));
  }

  const scope = { dealerCodes: 'S01', sellingType: 2, timeType: 1 };
  const [month, goals, index, funnel, trend, ranking] = (await Promise.all([
    ask('manager', `progressOfCurrentMonth?codeList=${codes}&roleType=10061001`),
    ask('manager', 'sale-goals/total/S01/dlr'),
    ask('manager', 'store-operation-kpi/getMonthlyIndex', scope),
    ask('manager', 'store-operation-kpi/mkInfo', scope),
    ask('manager', 'store-operation-kpi/getMarketTrend', { ...scope, modularType: 3, dateType: 'month' }),
    ask('manager', 'kpi/core/potential-close-deal-rate-rank', { timeBegin: day(), timeEnd: day() }),
  ])).map(({ data }) => data);
  const [leads, customers, , orders, sales] = codes.split(',').map(code => month[code].currentMonth);
  expect(goals).toMatchObject({ closeDealNum: { goal: index.data.monthTarget, achieve: sales }, orderNum: { achieve: orders }, potentialNum: { achieve: customers } });
  expect(index.data.month).toBe(sales);
  expect(funnel).toMatchObject({ cluesNum1: leads, orderNum: orders, tradingNum: sales });
  expect(trend.filter(({ index1: visits, index2: first }: Record<string, number>) => first > visits)).toEqual([]);
  expect(ranking[0].molecule).toBeGreaterThan(0); // also on the first of a month
  expect(ranking.reduce((sum: number, { denominator }: { denominator: number }) => sum + denominator, 0)).toBe(customers);
  expect(await total('frontdesk', 'receptionOfCurrentMonthCount?consultantIds=7004')).toBe(await total('manager', 'receptionOfCurrentMonthCount'));
  expect((await ask('consultant', 'getManageQueryCustInfo?consultant=')).code).toBe(403);
  expect((await ask('consultant', 'getMothOrders?orderStatus=0&roleType=10061001')).code).toBe(403);
});
