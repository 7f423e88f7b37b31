import type { Page } from '@playwright/test';
import type { DemoSettings } from '#platform/demoSettings';
import { expect, test as base } from './phone.ts';

const tokenPath = '/sso/auth/realms/vexa/protocol/openid-connect/token';

const test = base.extend<{ start(settings?: Partial<DemoSettings>): Promise<void> }>({
  /** Starts the app for the first time, without a phone number, so that the one-tap sheet doesn't cover the page. */
  start: ({ page }, use) =>
    use(async (settings = {}) => {
      await page.addInitScript(own => (localStorage['demoPhone'] ??= JSON.stringify(own)), { number: '', ...settings });
      await page.goto('/?phone');
      await expect(page.locator('page-s-login')).toBeVisible();
    }),
});

const signOnButton = (page: Page) => page.getByRole('button', { name: '登录', exact: true });
const stored = (page: Page, ...keys: string[]) => page.evaluate(names => names.map(name => localStorage.getItem(name)), keys);

async function signOn(page: Page, account = 'consultant', password = 'demo') {
  await page.getByPlaceholder('请输入账号').fill(account);
  await page.getByPlaceholder('请输入密码').fill(password);
  await signOnButton(page).click();
}

async function askForCode(page: Page, number: string): Promise<string> {
  await page.getByPlaceholder('请输入手机号').fill(number);
  await page.getByRole('button', { name: '验证码' }).click();
  const sms = await page.getByText(/验证码\d{6}/).textContent();
  return /验证码(\d{6})/.exec(sms!)![1];
}

test('a new user comes from the first start to the tabs', async ({ page, start }) => {
  await start();
  await page.getByPlaceholder('请输入账号').fill('consultant');
  await page.keyboard.press('Tab');
  await page.keyboard.type('demo');
  await page.keyboard.press('Enter');
  const begin = page.getByRole('button', { name: '开启' });
  await expect(page.locator('slide-show')).toBeVisible();
  await expect(begin).toHaveCount(0);
  await expect(begin).toBeVisible({ timeout: 10_000 });
  await begin.click();
  await expect(page.locator('page-s-tabs')).toBeVisible();
  expect(await stored(page, 'unionId', 'directStore', 'franchiseStore', 'enableNationalClueClean', 'deliveryRange')).toEqual(
    ['7001', 'false', 'false', 'false', '1']);

  const calls = await page.evaluate(() => window.demoPhone!.calls.map(call => call.name));
  expect(calls).toEqual(expect.arrayContaining(['push.setAlias', 'messaging.connect', 'calls.softphone.setAccount']));
});

test('an SMS code signs on', async ({ page, start }) => {
  await start();
  await page.getByRole('tab', { name: '手机号快捷登录' }).click();
  await page.getByPlaceholder('请输入验证码').fill(await askForCode(page, '13800007002'));
  await signOnButton(page).click();
  await expect(page.locator('page-start')).toBeVisible();
  expect(await stored(page, 'unionId')).toEqual(['7002']);
});

test('the one-tap sign-on starts by itself', async ({ page, start }) => {
  await start({ number: '13800007004', kind: 'ios' });
  await page.getByRole('button', { name: '一键登录' }).click();
  await expect(page.locator('page-start')).toBeVisible();
  expect(await stored(page, 'unionId')).toEqual(['7004']);
});

test('the one-tap sheet counts neither during nor after another sign-on', async ({ page, start, failNext }) => {
  const tokens: string[] = [];
  page.on('request', request => request.url().endsWith(tokenPath) && tokens.push(request.postData()!));
  const agree = () => page.getByRole('button', { name: '一键登录' }).click();
  await start({ number: '13800007004' });
  await expect(page.getByRole('dialog', { name: '本机号码登录' })).toBeVisible();
  await failNext(tokenPath, { delay: 1500, status: 401 });
  await page.getByPlaceholder('请输入账号').fill('consultant');
  await page.getByPlaceholder('请输入密码').fill('demo');
  await signOnButton(page).dispatchEvent('click');
  await agree();
  await page.getByRole('button', { name: '确定' }).click();
  expect(tokens).toHaveLength(1);

  await page.reload();
  await page.getByPlaceholder('请输入账号').fill('consultant');
  await page.getByPlaceholder('请输入密码').fill('demo');
  await signOnButton(page).dispatchEvent('click');
  await expect(page.locator('page-start')).toBeVisible();
  await agree();
  await page.waitForTimeout(1000);
  expect(tokens).toHaveLength(2);
});

test('a face signs on', async ({ page, start, failNext }) => {
  await start();
  await page.getByRole('tab', { name: '人脸认证登录' }).click();
  await failNext(tokenPath, { status: 401 });
  await page.getByRole('button', { name: '拍摄' }).click();
  await expect(page.getByText('人脸验证失败，请使用其他登录方式并更新人脸！')).toBeVisible();
  expect(await stored(page, 'access_token')).toEqual([null]);

  await page.getByRole('button', { name: '确定' }).click();
  await page.getByRole('button', { name: '拍摄' }).click();
  await expect(page.locator('page-start')).toBeVisible();
  expect(await stored(page, 'unionId', 'directStore', 'deliveryRange')).toEqual(['7001', 'false', null]);
});

const refused = { code: 400, msg: '请稍后再试' };
const failures: [name: string, path: string, answer: object, message: string][] = [
  ['a wrong password', tokenPath, { status: 401 }, '用户名或密码输入错误'],
  ['an answer without a token', tokenPath, { body: {} }, '用户名或密码输入错误'],
  ['a store list that fails', '/assistant/api/v1/user/stores', { status: 500 }, '出错了'],
  ['a refused store list', '/assistant/api/v1/user/stores', { body: refused }, '请稍后再试'],
  ['no selected store', '/assistant/api/v1/user/stores', { body: { code: 200, data: [{ code: 'S01' }] } }, '出错了'],
  ['no user record', '/assistant/api/v1/user', { body: { code: 200, data: null } }, '出错了'],
  ['no menu', '/assistant/api/v1/person/dealer/', { body: { code: 200, data: null } }, '出错了'],
  ['refused permissions', '/assistant/api/v1/user/permission', { body: refused }, '请稍后再试'],
  ['a messaging token that fails', '/assistant/api/v1/rongyun/token', { status: 500 }, '出错了'],
  ['a refused menu', '/assistant/api/v1/person/dealer/', { body: { code: 500, msg: '' } }, '服务器开小差'],
  ['a refused delivery range', '/assistant/api/v1/getAllocation', { body: refused }, '出错了'],
];
for (const [name, path, answer, message] of failures) {
  test(`after ${name} the user reads why and can sign on at once`, async ({ page, start, failNext }) => {
    await start();
    await failNext(path, answer);
    await signOn(page);
    await expect(page.getByText(message)).toBeVisible();
    await expect(page.getByText('登录中...')).toHaveCount(0);
    await expect(page.locator('page-start')).toHaveCount(0);
    expect(await stored(page, 'permission'), 'what the next start takes for a whole session').toEqual([null]);

    if (path === tokenPath) {
      await page.getByRole('button', { name: '确定' }).click();
    }
    await signOnButton(page).click();
    await expect(page.locator('page-start')).toBeVisible();
  });
}

test('without a network, or without any answer, the user is told so', async ({ page, start }) => {
  await start();
  const told = page.getByText('请确认网络是否连接');
  await page.evaluate(() => window.demoPhone!.set({ network: false }));
  await signOn(page);
  await expect(told).toBeVisible();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(told).toHaveCount(0);

  await page.evaluate(() => window.demoPhone!.set({ network: true }));
  await page.route(`**${tokenPath}`, route => route.abort());
  await signOnButton(page).click();
  await expect(told).toBeVisible();
});

test('the national lead-washing switch may fail, and permissions may be missing, also at the next start', async ({ page, start, failNext }) => {
  await page.route(/configName=enableNationalClueClean/, route => route.fulfill({ status: 500 }));
  await start();
  await failNext('/assistant/api/v1/user/permission', { body: { code: 200, data: null } });
  await signOn(page);
  await expect(page.locator('page-start')).toBeVisible();
  await page.reload();
  await expect(page.locator('page-s-tabs')).toBeVisible();
});

test('a sign-on ends when the account signs on with another phone, and the next one works', async ({ page, start, failNext }) => {
  await start();
  await failNext('/assistant/api/v1/person/dealer/', { never: true });
  const asked = page.waitForRequest(/menus/);
  await signOn(page);
  await asked;
  await page.evaluate(() => window.demoPhone!.message('logout'));
  await expect(page.getByText('登录中...')).toHaveCount(0);
  await signOnButton(page).click();
  await expect(page.locator('page-start')).toBeVisible();
});

test("after a half-failed sign-on no restart opens the tabs with an earlier user's records", async ({ page, signIn }) => {
  await signIn('manager');
  await page.evaluate(() => {
    localStorage.setItem('demoPhone', '{"number":""}');
    localStorage.setItem('role', 'sales_manager');
    localStorage.removeItem('storeList');
  });
  await page.route('**/api/v1/user', route => route.fulfill({ status: 500 }));
  await page.reload();
  await signOn(page);
  await expect(page.getByText('出错了')).toBeVisible();
  expect(await stored(page, 'unionId', 'userInfo', 'role')).toEqual(['7001', null, null]);
  expect(await stored(page, 'location')).not.toEqual([null]);

  await page.reload();
  await expect(page.locator('page-s-login')).toBeVisible();
});

test('a second tap on 登录 does nothing', async ({ page, start }) => {
  await start();
  let requests = 0;
  page.on('request', request => (requests += Number(request.url().endsWith(tokenPath))));
  await page.getByPlaceholder('请输入账号').fill('consultant');
  await signOnButton(page).click();
  await page.getByPlaceholder('请输入密码').fill('demo');
  await signOnButton(page).evaluate((button: HTMLElement) => (button.click(), button.click()));
  await expect(page.locator('page-start')).toBeVisible();
  expect(requests).toBe(1);
});

test('without a position nobody signs on; one of zero is let through at the third attempt', async ({ page, start }) => {
  await page.clock.install();
  await start({ position: 'none' });
  await signOn(page);
  await expect(page.getByText('登录中...')).toBeVisible();
  await page.clock.runFor(10_500);
  await expect(page.getByText('请先允许桐桐助手获取定位权限')).toBeVisible();

  await page.evaluate(() => window.demoPhone!.set({ position: 'zero' }));
  for (let attempt = 1; attempt <= 3; attempt++) {
    await expect(page.getByText('登录中...')).toHaveCount(0);
    await signOnButton(page).click();
    await expect(page.getByText('登录中...')).toBeVisible();
    await page.clock.runFor(10_500);
    await expect(attempt < 3 ? page.getByText('请先开启手机定位服务').last() : page.locator('page-start')).toBeVisible();
    await page.clock.runFor(2000);
  }
});

test('nobody is photographed who left while the page waited for the position', async ({ page, start }) => {
  await page.clock.install();
  await start({ position: 'zero' });
  await page.getByRole('tab', { name: '人脸认证登录' }).click();
  const shoot = page.getByRole('button', { name: '拍摄' });
  for (let attempt = 1; attempt < 3; attempt++) {
    await shoot.click();
    await page.clock.runFor(10_500);
    await expect(shoot).toHaveText('拍摄');
  }
  await shoot.click();
  await page.getByText('切换账号').click();
  await expect(page.locator('page-face-login')).toHaveCount(0);
  await page.clock.runFor(10_500);
  expect(await page.evaluate(() => window.demoPhone!.calls.filter(call => call.name === 'camera.takePreview'))).toEqual([]);
});

test('a forgotten password is replaced', async ({ page, start }) => {
  await start();
  await page.getByRole('button', { name: '忘记密码?' }).click();
  const code = await askForCode(page, '13800007001');
  const confirm = page.getByRole('button', { name: '确认' });
  await page.getByPlaceholder('请输入验证码').fill(code === '111111' ? '222222' : '111111');
  await confirm.click();
  await expect(page.getByText('验证码不正确或已过期')).toBeVisible();
  await page.getByPlaceholder('请输入验证码').fill(code);
  await confirm.click();

  await page.getByPlaceholder('请输入新密码').fill('secret1');
  await page.getByPlaceholder('请重复新密码').fill('secret2');
  await confirm.click();
  await expect(page.getByText('两次输入密码不一致')).toBeVisible();
  await page.getByPlaceholder('请重复新密码').fill('secret1');
  await confirm.click();
  await expect(page.getByText('修改密码成功')).toBeVisible();
  await signOn(page, 'consultant', 'secret1');
  await expect(page.locator('page-start')).toBeVisible();
});

test('an SMS code can be had once a minute', async ({ page, start, failNext }) => {
  await page.clock.install();
  await start();
  await page.getByRole('tab', { name: '手机号快捷登录' }).click();
  const button = page.locator('sms-code button').last();
  for (const [number, warning] of [[' ', '请输入手机号码'], ['12345678901', '请输入正确的手机号码']]) {
    await page.getByPlaceholder('请输入手机号').fill(number);
    await button.click();
    await expect(page.getByText(warning)).toBeVisible();
  }
  await failNext('/sso/user/api/smsCode/', { body: { code: 200, data: null } });
  await page.getByPlaceholder('请输入手机号').fill('13800007001');
  await button.click();
  await expect(button).toHaveText(/\b(60|59)s/);
  await page.clock.runFor(62_000);
  await askForCode(page, '13800007001');
  await expect(button).toHaveText(/\b(60|59)s/);
  await page.clock.runFor(58_000);
  await expect(button).toHaveText(/\b[0-2]s/);
  await page.clock.runFor(4000);
  await expect(button).toHaveText('验证码');
});

const [byPassword, bySms, byFace] = ['账号密码登录', '手机号快捷登录', '人脸认证登录'];
const iPhone = { kind: 'ios', model: 'iPhone14,5' } as const;
const tabSets: [mode: 'uat' | 'prod', phone: Partial<DemoSettings>, tabs: string[]][] = [
  ['prod', {}, [bySms, byFace]],
  ['uat', {}, [byPassword, bySms, byFace]],
  ['prod', iPhone, [bySms, byFace]],
  ['prod', { ...iPhone, version: 'newer' }, [bySms, byFace]],
  ['prod', { ...iPhone, version: 'older' }, [byPassword, bySms]],
  ['uat', { ...iPhone, version: 'older' }, [byPassword, bySms]],
  ['prod', { ...iPhone, network: false }, [bySms]],
];
for (const [mode, phone, tabs] of tabSets) {
  test.describe(() => {
    test.use({ mode });
    test(`${JSON.stringify(phone)} in mode ${mode} shows ${tabs.length} tabs`, async ({ page, start }) => {
      await start(phone);
      await expect(page.getByRole('tab')).toHaveText(tabs);
      await expect(page.getByRole('tab', { selected: true })).toHaveText(tabs[0]);
    });
  });
}

test.describe('the released app', () => {
  test.use({ mode: 'prod' });

  test('shows the password tab after a long press', async ({ page, start }) => {
    await start();
    await page.getByPlaceholder('请输入手机号').fill('13800007001');
    for (const chosen of [byPassword, bySms]) {
      await page.getByText('VEXA', { exact: true }).hover();
      await page.mouse.down();
      await expect(page.getByRole('tab').first()).toHaveText(chosen);
      await expect(page.getByRole('tab', { selected: true })).toHaveText(chosen);
      await page.mouse.up();
    }
  });

  test('shows a form again after the way back from the face sign-on', async ({ page, start }) => {
    await start();
    await page.getByPlaceholder('请输入手机号').fill('13800007001');
    await page.getByRole('tab', { name: byFace }).click();
    await page.getByText('切换账号').click();
    await expect(page.getByRole('tab', { selected: true })).toHaveText(bySms);
    await expect(page.getByPlaceholder('请输入手机号')).toHaveValue('13800007001');
  });

  test('signs on without a position while the app store reviews it', async ({ page, start }) => {
    await start({ ...iPhone, version: 'older', position: 'none' });
    await signOn(page);
    await expect(page.locator('page-start')).toBeVisible();
  });
});
