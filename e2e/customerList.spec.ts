import type { Page } from '@playwright/test';
import { expect, sessionOf, test } from './phone.ts';

const SEARCH = '/assistant/api/v1/potential/follow/search';

const list = (page: Page) => page.locator('page-potential-customer-follow');
const rows = (page: Page) => list(page).locator('customer-row');
const tab = (page: Page, name: string) => list(page).getByRole('tab', { name });
const countOn = async (page: Page, name: string) => Number((await tab(page, name).textContent())!.replace(/\D/g, ''));
const drawer = (page: Page) => page.locator('page-screen-view');

async function openList(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.locator('page-s-office .entries button', { hasText: '潜客跟进' }).click();
  await expect(rows(page)).toHaveCount(10);
}

async function openFilter(page: Page) {
  await list(page).getByRole('button', { name: '筛选' }).click();
  await expect(drawer(page)).toBeVisible();
}

const toEnd = (page: Page) => list(page).locator('ion-content').evaluate(async (content: HTMLIonContentElement) => {
  await content.scrollToTop();
  await content.scrollToBottom();
});

const pull = async (page: Page) => {
  await list(page).locator('ion-content').hover({ position: { x: 180, y: 30 } });
  await page.mouse.down();
  await page.mouse.move(180, 600, { steps: 20 });
  await page.mouse.up();
};

test('a list goes on to its end, also after a page that failed or a customer who was given away', async ({ page, server, request, signIn, failNext }) => {
  await signIn('consultant');
  await openList(page);
  await tab(page, '逾期').click();
  await expect(rows(page).filter({ hasText: '未及时跟进' })).toHaveCount(10);
  const total = await countOn(page, '逾期');
  expect(total).toBeGreaterThan(20);

  await failNext(SEARCH, { status: 500 });
  const failed = page.waitForResponse(response => response.status() === 500);
  await toEnd(page);
  await failed;
  await expect(rows(page)).toHaveCount(10);
  const phone = await rows(page).first().locator('.who > span').textContent();
  const { origins: [{ localStorage }] } = await sessionOf(server.url, 'manager');
  const given = await request.post('/assistant/api/v1/potentialCustomerAssign', {
    headers: { Authorization: localStorage.find(({ name }) => name === 'access_token')!.value, dealerCode: 'S01' },
    data: { potentialCustomersId: `100${phone!.slice(-3)}`, consultantId: 7010, transferInvitation: 10041001 },
  });
  expect((await given.json()).code).toBe(200);
  while (await rows(page).count() < total) {
    const held = await rows(page).count();
    await toEnd(page);
    await expect.poll(() => rows(page).count()).toBeGreaterThan(held);
  }
  await expect(page.getByText('没有更多了')).toBeVisible();
  const phones = await rows(page).locator('.who > span').allTextContents();
  expect(new Set(phones).size).toBe(total);
});

test('rows that don\'t fill the screen go on after a page that failed', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openList(page);
  await page.setViewportSize({ width: 375, height: 2400 });
  await failNext(SEARCH, { status: 500, times: 2 });
  await tab(page, '逾期').click();
  await list(page).getByRole('button', { name: '搜索' }).click();
  await list(page).getByPlaceholder('搜索').fill('1380');
  const again = list(page).getByRole('button', { name: '加载失败，点击重试' });
  await expect(again).toBeVisible();
  await again.click();
  await expect.poll(() => rows(page).count()).toBeGreaterThan(10);
  await expect(again).toHaveCount(0);
});

test('a customer of whom hardly anything is served costs no row', async ({ page, signIn, failNext }) => {
  const day = '2026-03-10 00:00:00';
  const rowsServed = [
    { POTENTIAL_CUSTOMERS_ID: '100006', CUSTOMER_NAME: null, MOBILE_PHONE: null, ORDER_SOURCE: null, CONSULTANT_NAME: '林禾', PLAN_ACTION_DATE: day },
    { POTENTIAL_CUSTOMERS_ID: '100007', CUSTOMER_NAME: '周岚', CONSULTANT_NAME: '林禾', PLAN_ACTION_DATE: null },
  ];
  await signIn('consultant');
  await failNext(SEARCH, { body: { code: '200', msg: null, data: { rows: rowsServed, total: 2 } }, times: 3 });
  await page.getByRole('button', { name: '办公' }).click();
  await page.locator('page-s-office .entries button', { hasText: '潜客跟进' }).click();
  await expect(rows(page).locator('footer')).toHaveText(['顾问:林禾 2026-03-10', '顾问:林禾']);
  await rows(page).first().getByRole('button').click();
  await expect(page.locator('customer-profile h2')).toContainText('郑梓涵');
});

test('a slow tab holds up no other, and a search shows its results from the start', async ({ page, signIn, failNext }) => {
  const scroll = () => list(page).locator('ion-content').evaluate(async (content: HTMLIonContentElement) =>
    (await content.getScrollElement()).scrollTop);
  await signIn('consultant');
  await openList(page);
  await tab(page, '逾期').click();
  await expect(rows(page).filter({ hasText: '未及时跟进' })).toHaveCount(10);
  await failNext(SEARCH, { delay: 4000 });
  await toEnd(page);
  await tab(page, '全部').click();
  await expect(async () => {
    await toEnd(page);
    expect(await rows(page).count()).toBeGreaterThan(10);
  }).toPass({ timeout: 3000 });

  expect(await scroll()).toBeGreaterThan(200);
  await list(page).getByRole('button', { name: '搜索' }).click();
  await list(page).getByPlaceholder('搜索').fill('1380');
  await expect.poll(scroll).toBe(0);
});

test('a search waits for a pause, and an earlier one that is answered late changes nothing', async ({ page, signIn, failNext }) => {
  const asked: string[] = [];
  page.on('request', request => request.url().endsWith(SEARCH) && asked.push(request.postDataJSON().contentQry));
  await signIn('consultant');
  await openList(page);
  const total = await countOn(page, '今日');
  asked.length = 0;

  await list(page).getByRole('button', { name: '搜索' }).click();
  const field = list(page).getByPlaceholder('搜索');
  await failNext(SEARCH, { delay: 2500, times: 3 });
  await field.pressSequentially('1380', { delay: 150 });
  const late = page.waitForResponse(response => response.request().postDataJSON()?.contentQry === '1380');
  await expect.poll(() => asked).toEqual(['1380', '1380', '1380']);
  await field.fill(' 赵 ');
  await expect(rows(page).filter({ hasNotText: '赵' })).toHaveCount(0);
  const found = await rows(page).count();
  expect(found).toBeGreaterThan(0);
  await (await late).finished();
  await page.waitForTimeout(200);
  await expect(rows(page)).toHaveCount(found);
  await expect(tab(page, '今日')).toHaveText(`今日 ${found}`);

  await page.getByRole('button', { name: '清除' }).click();
  await expect(tab(page, '今日')).toHaveText(`今日 ${total}`);
  await field.fill('没有这个人');
  await expect(list(page).getByText('暂无记录~')).toBeVisible();
  await page.getByRole('button', { name: '取消' }).click();
  await expect(rows(page)).toHaveCount(10);
});

test('a filter narrows the tab that is shown, and stays for the next time', async ({ page, signIn }) => {
  await signIn('consultant');
  await openList(page);
  const today = await countOn(page, '今日');
  await tab(page, '明日').click();

  await openFilter(page);
  await expect(drawer(page).locator('.menu-labl')).toHaveText(['建潜时间', '线上订单', '车型', '潜客等级', '跟进记录关键字']);
  await drawer(page).getByRole('button', { name: 'A', exact: true }).click();
  await drawer(page).getByRole('button', { name: 'B', exact: true }).click();
  await drawer(page).getByRole('button', { name: '确认' }).click();
  await expect(rows(page).locator('level-badge').filter({ hasNotText: /^[AB]$/ })).toHaveCount(0);
  const narrowed = await countOn(page, '明日');
  expect(narrowed).toBeGreaterThan(0);

  await openFilter(page);
  await expect(drawer(page).locator('[aria-pressed=true]')).toHaveText(['A', 'B']);
  await drawer(page).getByRole('button', { name: '重置' }).click();
  await drawer(page).getByRole('button', { name: '车型' }).click();
  const picker = page.locator('page-modelSelection');
  await picker.getByRole('tab', { name: '恒川', exact: true }).click();
  await expect(picker.getByRole('tab', { selected: true })).toHaveText('恒川');
  const series = picker.locator('nav button').last();
  const name = await series.textContent();
  await series.click();
  await picker.getByRole('button', { name: '保存' }).click();
  await expect(drawer(page).getByRole('button', { name: '车型' })).toContainText(name!);
  await drawer(page).getByRole('button', { name: '确认' }).click();
  await expect(rows(page).filter({ hasNotText: name! })).toHaveCount(0);
  expect(await countOn(page, '明日')).toBeGreaterThan(0);
  expect(await countOn(page, '今日')).toBe(today);

  await tab(page, '全部').click();
  await expect(rows(page).first()).toContainText(name!);
  await expect(rows(page).filter({ hasNotText: name! })).toHaveCount(0);
  await openFilter(page);
  await drawer(page).getByRole('button', { name: '重置' }).click();
  await drawer(page).getByRole('button', { name: '确认' }).click();
  await expect(rows(page).filter({ hasNotText: name! })).not.toHaveCount(0);
});

test('a manager looks at the list of one consultant', async ({ page, signIn }) => {
  await signIn('manager');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('switch', { name: '经理视角' }).click();
  await page.locator('page-s-office .entries button', { hasText: '潜客跟进' }).click();
  await page.locator('page-manage-view').getByRole('button', { name: '林禾' }).click();
  await expect(list(page).getByRole('heading', { name: '林禾' })).toBeVisible();
  await expect(rows(page).filter({ hasText: '顾问:林禾' })).toHaveCount(10);
});

test('the list stays where it was while a customer is looked at', async ({ page, signIn }) => {
  await signIn('consultant');
  await openList(page);
  await toEnd(page);
  await expect(rows(page)).toHaveCount(20);
  const twelfth = rows(page).nth(12);
  await twelfth.scrollIntoViewIfNeeded();
  const place = await twelfth.boundingBox();
  await twelfth.dblclick();
  await expect(list(page)).toBeHidden();
  await page.getByRole('button', { name: '返回' }).last().click();
  await expect(list(page)).toBeVisible();
  await expect.poll(() => twelfth.boundingBox()).toEqual(place);
  await expect(rows(page)).toHaveCount(20);
});

test('a pull says how it ended', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openList(page);
  await failNext(SEARCH, { status: 500 });
  await pull(page);
  await expect(page.getByText('刷新失败')).toBeVisible();
  await expect(rows(page)).toHaveCount(10);
  await expect(page.getByText('刷新失败')).toBeHidden();
  await pull(page);
  await expect(page.getByText('刷新完成')).toBeVisible();
});
