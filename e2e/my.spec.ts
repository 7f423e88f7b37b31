import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from '@playwright/test';
import { back, expect, loseAnswer, sessionOf, test } from './phone.ts';

const api = '/assistant/api/v1';
const menus = (store: string) => `${api}/person/dealer/${store}/menus`;
const stored = (page: Page, ...keys: string[]) => page.evaluate(names => names.map(name => localStorage.getItem(name)), keys);
const calls = (page: Page, name: string) => page.evaluate(wanted => window.demoPhone!.calls.filter(call => call.name === wanted), name);
const entry = (page: Page, name: string) => page.locator('page-my').getByRole('button', { name });
const floatButton = (page: Page) => page.getByRole('button', { name: '我要“吐槽”' });
/** At its start the app checks the feedback day and may hide the button, so tests wait for that. */
const startChecked = (page: Page) => page.waitForTimeout(1600);
const store = (page: Page, name: string) => page.getByRole('radio', { name });

async function openMine(page: Page) {
  await page.getByRole('button', { name: '我的' }).last().click();
  await expect(page.getByRole('heading', { name: '我的' })).toBeVisible();
}

test('another store brings its tabs, office and settings, and leaves none of the old ones', async ({ page, signIn }) => {
  await signIn('manager');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('switch', { name: '经理视角' }).click();
  await openMine(page);
  const kind = ['role', 'directStore', 'deliveryRange', 'enableNationalClueClean', 'franchiseStore'];
  for (const [name, expected] of Object.entries({
    云汀店: ['sales_manager', 'true', '2', 'true', 'false'],
    北屿店: [null, 'false', '0', 'false', 'true'],
    松汀店: ['passenger_entertain', 'false', '0', 'false', 'false'],
  })) {
    await entry(page, '切换门店').click();
    await store(page, name).click();
    await expect(page.getByText('已切换')).toBeVisible();
    await expect(entry(page, '切换门店')).toHaveText(name);
    expect(await stored(page, ...kind)).toEqual(expected);
  }
  await page.getByRole('button', { name: '办公' }).click();
  await expect(page.getByRole('switch', { name: '经理视角' })).not.toBeChecked();
});

test('only the store that was tapped last counts, and nobody leaves before it answers', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openMine(page);
  await entry(page, '切换门店').click();
  await failNext(menus('S02'), { delay: 1500 });
  await failNext(menus('S03'), { delay: 800, body: { code: 403, msg: '暂时不能进入该门店' } });
  await store(page, '云汀店').click();
  await store(page, '北屿店').click();
  await back(page);
  await expect(page.getByText('暂时不能进入该门店')).toBeVisible();
  await expect(store(page, '青禾店')).toBeChecked();

  // If one of the requests about the new store fails, the old store stays.
  for (const [fault, told] of [[{ body: { code: 409, msg: '门店设置有误' } }, '门店设置有误'], [{ status: 502 }, '切换门店失败']] as const) {
    await failNext(`${api}/getAllocation`, fault);
    await store(page, '云汀店').click();
    await expect(page.getByText(told)).toBeVisible();
    await expect(store(page, '青禾店')).toBeChecked();
  }
  await page.waitForTimeout(1000);
  expect((await stored(page, 'storeSelectInfo', 'directStore')).join()).toMatch(/S01.*false$/);

  // a notification's page would load from the old store and save in the new one
  await failNext(menus('S03'), { delay: 1500, body: { code: 403, msg: '暂时不能进入该门店' } });
  const entered = page.waitForResponse(`**${menus('S03')}*`);
  const asked = page.waitForRequest(/queryCustomerDetailNew/);
  await store(page, '北屿店').click();
  await page.evaluate(() => window.demoPhone!.notify({ text: '跟进100006', url: 'CustomerDetails', custId: '100006' }));
  await page.getByText('跟进100006').click();
  expect(await Promise.race([entered.then(() => 'store'), asked.then(() => 'customer')])).toBe('store');
  await expect(page.locator('page-customerDetails')).toBeVisible();
  await back(page);
  await back(page);
  await expect(entry(page, '切换门店')).toHaveText('青禾店');
});

test('whoever signs out stays until the server agrees, and keeps the settings of the phone', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openMine(page);
  await entry(page, '通用').click();
  await startChecked(page);
  await page.getByRole('switch', { name: '提示音' }).click();
  await page.getByRole('button', { name: '大', exact: true }).click();
  await expect(page.locator('html')).toHaveCSS('font-size', '16px');
  await page.getByRole('switch', { name: '悬浮按钮' }).click();
  await expect(floatButton(page)).toBeVisible();
  await page.getByRole('switch', { name: '悬浮按钮' }).click();
  await expect(floatButton(page)).toHaveCount(0);
  await back(page);

  const leave = async () => {
    await entry(page, '退出登录').click();
    await page.getByRole('button', { name: '确认' }).click();
  };
  const closings = (await calls(page, 'messaging.disconnect')).length;
  await failNext('/sso/auth/realms/vexa/protocol/openid-connect/logout', { status: 503 });
  await leave();
  await expect(page.getByText('网络异常')).toBeVisible();
  expect((await calls(page, 'messaging.disconnect')).length).toBe(closings);
  await leave();
  await expect(page.locator('page-s-login')).toBeVisible();
  expect(await calls(page, 'push.deleteAlias')).toHaveLength(1);
  expect(await stored(page, 'access_token', 'menu', 'soundFlag', 'fontSize')).toEqual([null, null, 'open', '16']);
});

test('a card is shared with the code that stands on it, whichever was asked for before', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openMine(page);
  await page.getByRole('button', { name: '个人码' }).click();
  await failNext(`${api}/person/weChatCode`, { delay: 1500, body: { code: 200, data: { qrCode: '/pictures/course/1.svg' } } });
  await page.getByRole('button', { name: '企微个人码' }).click();
  await page.getByRole('button', { name: '切换个人码' }).click();
  await page.getByRole('button', { name: '新恒川企微个人码' }).click();
  await expect(page.getByRole('heading', { name: '新恒川企微个人码' })).toBeVisible();
  const code = page.getByRole('img', { name: '个人码', exact: true });
  await expect(code).toBeVisible();
  const picture = await code.getAttribute('src');
  await page.waitForTimeout(2000);
  expect(await code.getAttribute('src')).toBe(picture);

  await page.getByRole('button', { name: '分享' }).click();
  await page.getByRole('button', { name: '微信朋友圈' }).click();
  await expect(page.getByText('图片已发到朋友圈')).toBeVisible();
  const [shared] = await calls(page, 'camera.share');
  expect(String(shared.with[0]).length).toBeGreaterThan(10_000);
});

test('a card bears the portrait, though the browser holds a copy that it may not draw', async ({ page, signIn }) => {
  const pictures = createServer(({ headers }, answer) => {
    const permission = headers.origin && { 'Access-Control-Allow-Origin': headers.origin };
    answer.writeHead(200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=600', ...permission });
    answer.end('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>');
  }).listen(0);
  const icon = `http://localhost:${(pictures.address() as AddressInfo).port}/portrait`;
  await signIn('consultant');
  await page.evaluate(address => {
    localStorage.setItem('userInfo', JSON.stringify({ ...JSON.parse(localStorage.getItem('userInfo')!), icon: address }));
  }, icon);
  await page.reload();
  await openMine(page);
  await expect(page.locator(`page-my img[src="${icon}"]`)).toBeVisible();
  await page.getByRole('button', { name: '个人码' }).click();
  await page.getByRole('button', { name: '桐桐邦个人码' }).click();
  await expect(page.locator('page-bussiness-card .avatar img')).toHaveAttribute('src', /^data:image\/png/);
  pictures.close();
});

test('without a code the user learns whom to ask, and nothing fails before the sign-in', async ({ page, signIn }) => {
  await signIn('newcomer');
  await page.getByRole('button', { name: '取消' }).click();
  await openMine(page);
  await page.getByRole('button', { name: '个人码' }).click();
  await page.getByRole('button', { name: '桐桐邦个人码' }).click();
  await expect(page.getByText('请联系管理员配置个人码')).toBeVisible();
  await page.evaluate(() => {
    localStorage.removeItem('access_token');
    return window.demoPhone!.set({ kind: 'ios' });
  });
  await page.reload();
  await expect(page.locator('page-s-login')).toBeVisible();
  await expect.poll(() => page.evaluate(() => window.demoPhone?.quickActions.length)).toBe(3);
  await page.evaluate(() => window.demoPhone!.press('qrcode2'));
  await expect(page.getByText('请先登录')).toBeVisible();
});

test('feedback is sent with a picture, thanked for and answered', async ({ page, signIn, request }) => {
  await signIn('manager');
  await openMine(page);
  await startChecked(page);
  await entry(page, '通用').click();
  await page.getByRole('switch', { name: '悬浮按钮' }).click();
  await expect(floatButton(page)).toBeVisible();
  await back(page);
  await entry(page, '意见反馈').click();
  await page.getByRole('button', { name: '查看全部经销商' }).first().click();
  await expect(page.locator('page-fb-store-list p')).toHaveCount(4);
  await page.getByRole('button', { name: '关闭' }).click();
  await page.getByRole('button', { name: '我要吐槽' }).click();
  await expect(page.getByRole('heading', { name: '我要吐槽' })).toBeVisible();
  await page.waitForTimeout(800);
  await expect(floatButton(page)).toHaveCount(0);

  await page.getByRole('button', { name: '忘记密码怎么办？' }).click();
  await expect(page.getByText('设置新密码后重新登录')).toBeVisible();
  await page.getByRole('button', { name: '确定' }).click();
  await page.getByRole('button', { name: '操作咨询' }).click();
  await page.getByPlaceholder('输入内容').fill('怎样导出名单？');
  await page.getByRole('button', { name: '上传图片' }).click();
  await page.getByRole('button', { name: '车辆' }).click();
  await expect(page.getByRole('button', { name: '上传图片' })).toHaveCount(2);
  await page.getByRole('button', { name: '提交' }).click();
  await expect(page.getByText('您是今天第1位吐槽的呢～')).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click();
  await expect(page.getByPlaceholder('输入内容')).toHaveValue('');

  const toMine = () => page.locator('page-feedback').getByRole('button', { name: '我的反馈' }).click();
  const mine = page.locator('page-my-feedback article', { hasText: '怎样导出名单？' });
  await toMine();
  await expect(mine).toContainText('操作咨询');
  await mine.getByRole('button', { name: '查看图片' }).click();
  await expect(page.getByRole('button', { name: '分享' })).toBeVisible();
  await expect(page.getByRole('button', { name: '关闭' })).toBeFocused();
  await page.getByRole('button', { name: '关闭' }).click();
  const [{ id }] = await (await request.get('/demo/event?name=reply')).json();
  await request.post('/demo/event', { data: { name: 'reply', id } });
  await back(page);
  await toMine();
  await page.getByRole('tab', { name: '已回复' }).click();
  await expect(mine).toContainText('感谢反馈，我们会尽快处理。');
  await expect(async () => {
    await back(page);
    await expect(floatButton(page)).toBeVisible({ timeout: 1500 });
  }).toPass();
});

test('chat friends are bound to their customers, or lead to a new lead', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openMine(page);
  await failNext(`${api}/weChat/synchroWechat`, { status: 504 });
  await entry(page, '企微好友').click();
  const friend = (name: string) => page.locator('page-enterpriseWechat article', { hasText: name });
  await friend('吴思远').getByRole('button', { name: '绑定' }).dblclick();
  await expect(page.getByText('绑定成功')).toBeVisible();
  await expect(friend('吴思远')).toHaveCount(0);
  const next = friend('赵一诺');
  await loseAnswer(page, 'weChat/bindingCusWechat');
  await next.getByRole('button', { name: '绑定' }).click();
  await expect(page.getByText('网络异常')).toBeVisible();
  await expect(next).toHaveCount(0);
  await page.getByRole('tab', { name: '已绑定' }).click();
  await expect(friend('吴思远')).toBeVisible();
  await page.getByRole('tab', { name: '待绑定' }).click();
  await friend('闻笛').getByRole('button', { name: '绑定' }).click();
  await page.getByRole('button', { name: '去自建' }).click();
  await expect(page.locator('page-create-clue, page-createClue')).toBeVisible();
});

test('a coupon is redeemed with the token of now, and the guide is new only once', async ({ page, server, signIn }) => {
  await signIn('consultant');
  await openMine(page);
  const renewed = (await sessionOf(server.url, 'consultant')).origins[0].localStorage.find(({ name }) => name === 'access_token')!.value;
  await page.evaluate(token => localStorage.setItem('access_token', token), renewed);
  await entry(page, '扫码核销').click();
  const outside = page.frameLocator('iframe[title="网页"]');
  await expect(outside.owner()).toHaveAttribute('src', new RegExp(`wtoken=${renewed}$`));
  await outside.getByRole('button', { name: '扫描优惠券' }).click();
  await page.getByRole('button', { name: 'QH20260002' }).click();
  await expect(outside.getByText('核销成功')).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click();

  const unread = page.getByRole('img', { name: '未读' });
  await expect(unread).toBeVisible();
  await entry(page, '操作指南').click();
  await expect(outside.getByRole('heading', { name: '操作指南' })).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click();
  await expect(unread).toHaveCount(0);
  await page.reload();
  await openMine(page);
  await page.waitForTimeout(500);
  await expect(unread).toHaveCount(0);
});
