import type { Page } from '@playwright/test';
import { back, expect, test } from './phone.ts';

const record = (customer: string) => `/assistant/api/v1/potential/follow/${customer}/queryCustomerDetailNew`;
const hub = (page: Page) => page.locator('page-customerDetails');
const button = (page: Page, name: string) => hub(page).getByRole('button', { name, exact: true });
const calls = (page: Page) => page.evaluate(() =>
  window.demoPhone!.calls.filter(({ name }) => /^calls\.|^softphone\./.test(name)).map(call => [call.name, call.with[0]]));

/** Opens a customer's page from a notification. */
async function openCustomer(page: Page, custId: string, name: string) {
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible();
  await page.evaluate(id => window.demoPhone!.notify({ text: '客户有新的跟进', url: 'CustomerDetails', custId: id }), custId);
  await page.getByText('客户有新的跟进').click();
  await expect(hub(page).locator('customer-profile h2')).toContainText(name);
}

const controls = ['企业微信', '短信', '电话', '星标', '调拨', '试驾', '修改', '订单 新建订单', '添加跟进记录', '发消息'];
const offered = async (page: Page) => {
  const shown = await Promise.all(controls.map(name => button(page, name).isVisible()));
  return controls.filter((_, i) => shown[i]).join(' ');
};

for (const { who, account, managerView, customer, name, expected } of [
  { who: 'a consultant', account: 'consultant', customer: '100006', name: '郑梓涵', expected: '企业微信 短信 电话 星标 修改 订单 新建订单 添加跟进记录 发消息' },
  { who: 'a consultant, of a locked customer', account: 'consultant', customer: '100012', name: '龚柏', expected: '星标 修改' },
  {
    who: 'a manager', account: 'manager', customer: '100006', name: '郑梓涵',
    expected: '企业微信 短信 电话 星标 调拨 试驾 修改 订单 新建订单 添加跟进记录 发消息',
  },
  { who: 'a manager in the manager view', account: 'manager', managerView: true, customer: '100006', name: '郑梓涵', expected: '星标 调拨 修改' },
  { who: 'a manager, of a group-car customer', account: 'manager', managerView: true, customer: '100008', name: '季遥', expected: '星标 修改' },
]) {
  test(`what ${who} can do`, async ({ page, signIn }) => {
    await signIn(account);
    if (managerView) {
      await page.getByRole('button', { name: '办公' }).click();
      await page.getByRole('switch', { name: '经理视角' }).click();
    }
    await openCustomer(page, customer, name);
    await expect.poll(() => offered(page)).toBe(expected);
    await expect(hub(page).locator('sales-toolbar .right button')).toHaveCount(expected.includes('电话') ? 1 : 0);
  });
}

test('the page tells who the customer is, how far the sale is and what was said', async ({ page, signIn }) => {
  await signIn('consultant');
  await openCustomer(page, '100009', '邱棠');
  await expect(hub(page).locator('customer-stages')).toContainText('跟进 (3)');
  const records = hub(page).locator('customer-records li');
  await expect(records).toHaveCount(3);

  await page.getByRole('button', { name: /通话时长/ }).click();
  await expect(page.locator('#audioBox audio')).toBeVisible();
  await back(page);
  await expect(page.locator('#audioBox')).toHaveCount(0);

  await page.getByRole('button', { name: /通话时长/ }).click();
  await page.waitForTimeout(2000); // until then the app takes the same notification for a second tap
  await page.evaluate(() => window.demoPhone!.notify({ text: '郑梓涵有新的跟进', url: 'CustomerDetails', custId: '100006' }));
  await page.getByText('郑梓涵有新的跟进').dispatchEvent('click'); // the notification lies above the player
  await expect(hub(page).last().locator('customer-profile h2')).toContainText('郑梓涵');
  await expect(page.locator('#audioBox')).toHaveCount(0);
  await back(page);
  await expect(hub(page)).toHaveCount(1);

  await button(page, '微信记录').click();
  await expect(records.first()).toContainText('邱棠和林禾的聊天记录');
  await records.first().getByRole('button').click();
  await expect(page.locator('page-wechatRecord')).toContainText('邱棠和林禾');
  await back(page);
  await back(page);
  await expect(hub(page)).toHaveCount(0);
});

test('a customer who could not be reached can be asked for again', async ({ page, signIn }) => {
  await signIn('consultant');
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible();
  await page.route(/queryCustomerDetailNew/, route => route.abort(), { times: 1 });
  await page.evaluate(() => window.demoPhone!.notify({ text: '客户有新的跟进', url: 'CustomerDetails', custId: '100006' }));
  await page.getByText('客户有新的跟进').click();
  await button(page, '加载失败，重新加载').click();
  await expect(hub(page).locator('customer-profile h2')).toContainText('郑梓涵');
  await expect(button(page, '加载失败，重新加载')).toHaveCount(0);
});

test('a star is set, and a refusal tells why it is not', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openCustomer(page, '100006', '郑梓涵');
  const star = button(page, '星标');
  const before = await star.getAttribute('aria-pressed');
  await star.click();
  await expect(page.getByText('操作成功')).toBeVisible();
  await expect(star).toHaveAttribute('aria-pressed', String(before !== 'true'));

  await failNext('/assistant/api/v1/potential/updateStarLevel', { body: { code: 409, msg: '请稍后再试' } });
  await star.click();
  await expect(page.getByText('请稍后再试')).toBeVisible();
  await expect(star).toHaveAttribute('aria-pressed', String(before !== 'true'));
});

test('a call goes over the softphone once that is set up, else through the dialer with the call card', async ({ page, signIn }) => {
  await signIn('consultant');
  await openCustomer(page, '100006', '郑梓涵');
  await expect.poll(() => page.evaluate(() => localStorage.getItem('SIP'))).toBe('成功');
  await button(page, '电话').click();
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await button(page, '电话').click();
  await expect(page.getByText('开始呼叫13800000006?')).toBeVisible();
  await page.getByRole('alertdialog').getByRole('button', { name: '确认' }).click();
  await expect(page.getByText('正在呼叫 13800000006…')).toBeVisible();
  await page.getByRole('button', { name: '挂断' }).click();
  expect((await calls(page)).filter(([name]) => name === 'calls.showCard')).toEqual([]);

  await page.evaluate(() => localStorage.removeItem('SIP'));
  await button(page, '电话').click();
  await expect(page.getByText('正在呼叫 13800000006…')).toBeVisible();
  const card = { customerName: '郑梓涵', gender: '女', source: '外拓' };
  expect((await calls(page)).at(-2)).toEqual(['calls.showCard', expect.objectContaining(card)]);
});

test('where leads are shared nationwide, the region comes first', async ({ page, signIn }) => {
  await signIn('manager');
  await page.evaluate(() => localStorage.setItem('enableNationalClueClean', 'true'));
  await openCustomer(page, '100006', '郑梓涵');
  await button(page, '调拨').click();
  await page.getByRole('button', { name: '确认' }).click();
  const stores = page.waitForRequest(/getStoreInformation\?city=\d+&county=$/);
  await page.getByRole('button', { name: '确定' }).click();
  await stores;
});

test('a test drive of a store that allocates them', async ({ page, signIn }) => {
  await signIn('testdrive');
  await openCustomer(page, '100006', '郑梓涵');
  const question = page.getByText('该试驾类型是否为本店试驾？');
  await button(page, '试驾').click();
  await expect(question).toBeVisible();
  await back(page);
  await expect(question).toBeHidden();
  await expect(hub(page).locator('customer-profile')).toBeVisible();

  await button(page, '试驾').click();
  await page.getByRole('button', { name: '否' }).click();
  await expect(page.getByRole('heading', { name: '选择试驾专员' })).toBeVisible();
  await back(page);
  await button(page, '试驾').click();
  await page.getByRole('button', { name: '是' }).click();
  await expect(page.locator('page-add-test-drive-record')).toBeVisible();
});

test('a late answer does not bring back what has changed since', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openCustomer(page, '100006', '郑梓涵');
  const old = { code: 200, data: { POTENTIAL_CUSTOMERS_ID: '100006', CUSTOMER_NAME: '旧名字', STAR_LEVEL: 10041002 } };
  await failNext(record('100006'), { delay: 4000, body: old });
  const late = page.waitForResponse(async response => response.url().endsWith(record('100006')) && (await response.text()).includes('旧名字'));
  await button(page, '修改').click();
  await back(page);
  await expect(button(page, '修改')).toBeVisible();
  await button(page, '星标').click();
  await expect(page.getByText('操作成功')).toBeVisible();
  await late;
  await page.waitForTimeout(100);
  await expect(hub(page).locator('customer-profile h2')).toContainText('郑梓涵');
});

test('a form begins with what the profile has just changed', async ({ page, signIn }) => {
  await signIn('manager');
  await page.evaluate(() => ['directStore', 'franchiseStore'].forEach(kind => localStorage.setItem(kind, 'false')));
  await openCustomer(page, '100006', '郑梓涵');
  await page.route(/queryCustomerDetailNew/, async route => {
    await page.waitForTimeout(1000);
    await route.continue();
  });
  for (const { taps, form, phone } of [
    { taps: ['试驾', '是'], form: 'page-add-test-drive-record', phone: '13900000001' },
    { taps: ['订单 新建订单'], form: 'page-create-order', phone: '13900000002' },
  ]) {
    await button(page, '编辑资料').click();
    await page.getByRole('textbox', { name: '手机号' }).fill(phone);
    await page.getByRole('button', { name: '保存' }).click();
    await expect(page.locator('page-editPotential')).toHaveCount(0);
    for (const name of taps) {
      await page.getByRole('button', { name, exact: true }).click();
    }
    await expect(page.locator(form).getByRole('textbox', { name: /手机号|电话/ }).first()).toHaveValue(phone);
    await back(page);
  }
  await page.unrouteAll({ behavior: 'wait' });
});

test('a name is text', async ({ page, signIn }) => {
  await signIn('consultant');
  await openCustomer(page, '100023', '<b>周</b>');
  await expect(hub(page).locator('b')).toHaveCount(0);
});

test('only a web page opens as the portrait', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await failNext('/assistant/api/v1/getPotentialCustomerPhoneEncry', { body: { code: 200, data: 'javascript:document.body.remove()' } });
  await openCustomer(page, '100003', '孙雨桐');
  await button(page, '用户画像').click();
  await button(page, '修改').click();
  await expect(page.locator('iframe')).toHaveCount(0);
  const renewed = page.waitForResponse(/getPotentialCustomerPhoneEncry/);
  await back(page);
  await renewed;

  await button(page, '用户画像').click();
  await expect(page.frameLocator('iframe[title="网页"]').locator('body')).toContainText('用户画像');
});
