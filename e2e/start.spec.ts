import { back, expect, test } from './phone.ts';

test('the first start leads to the sign-in page', async ({ page }) => {
  await page.goto('/?phone');
  await expect(page.locator('page-s-login')).toBeVisible();
});

test('a stored session opens the tabs, again after a restart', async ({ page, signIn }) => {
  await signIn('manager');
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible();
});

for (const [spoilt, value] of [['storeList', null], ['permission', '{"half'], ['access_token', 'unreadable']] as const) {
  test(`a session with a spoilt ${spoilt} leads to the sign-in page`, async ({ page, signIn }) => {
    await signIn('manager');
    await page.evaluate(([key, text]) => (text === null ? localStorage.removeItem(key) : localStorage.setItem(key, text)), [spoilt, value] as const);
    await page.reload();
    await expect(page.locator('page-s-login')).toBeVisible();
  });
}

test('a token that soon ends is renewed', async ({ page, request, signIn }) => {
  await request.put('/demo/tokenLife', { data: { seconds: 3600 } });
  const renewed = page.waitForResponse('**/openid-connect/token');
  await signIn('manager');
  const { access_token: first } = await (await renewed).json();
  const token = () => page.evaluate(() => localStorage.getItem('access_token'));
  await expect.poll(token).toBe(first); // else the reload would cut the renewal off
  await request.put('/demo/tokenLife', { data: { seconds: 40 * 24 * 3600 } });
  await page.reload();
  await expect.poll(token).not.toBe(first);
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible();
});

test('nothing of the user before stands above the sign-in page when the renewal is refused', async ({ page, request, signIn, failNext }) => {
  await request.put('/demo/tokenLife', { data: { seconds: 3600 } });
  await signIn('newcomer');
  const question = page.getByRole('button', { name: '去认证' });
  for (const delay of [80, 200, 300]) {
    await expect(question).toBeVisible();
    await failNext('/sso/auth/realms/vexa/protocol/openid-connect/token', { status: 400, delay });
    await page.reload();
    await expect(page.locator('page-s-login')).toBeVisible();
    await page.waitForTimeout(1000);
    await expect(page.locator('ion-alert')).toHaveCount(0, { timeout: 1 });
    await page.reload();
  }
});

test('left open overnight, the app loads the new day\'s rows and figures when it is looked at, and still searches', async ({ page, signIn }) => {
  const look = async (hour: number, path: RegExp) => {
    const loaded = page.waitForRequest(path);
    await page.clock.setFixedTime(Date.now() + hour * 3600_000);
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await loaded;
  };
  await signIn('consultant');
  await expect(page.locator('page-home')).toBeVisible();
  await look(24, /progressOfCurrentMonth/);
  await page.getByRole('button', { name: '办公' }).click();
  await expect(page.locator('kpi-rings chart-box').first()).toBeVisible();
  await look(48, /kpi\/core$/);
  await page.getByRole('button', { name: /潜客跟进/ }).click();
  await expect(page.locator('page-potential-customer-follow customer-row').first()).toBeVisible();
  await look(72, /potential\/follow\/search/);
  await back(page);
  await page.getByRole('button', { name: /订单任务/ }).click();
  const others = page.locator('page-order order-row:visible').filter({ hasNotText: '王' });
  await expect(others.first()).toBeVisible();
  await page.locator('page-order').getByRole('button', { name: '搜索' }).click();
  await page.getByPlaceholder('搜索').fill('王');
  await expect(others).toHaveCount(0);
  await look(96, /getOrders\?.*keyword=/);
});

test('an expired token ends the session', async ({ page, signIn }) => {
  await signIn('manager');
  await page.clock.install({ time: Date.now() + 41 * 24 * 3600_000 });
  await page.reload();
  await expect(page.locator('page-s-login')).toBeVisible();
  expect(await page.evaluate(() => ['access_token', 'userInfo', 'unionId'].filter(key => localStorage.getItem(key)))).toEqual([]);
});

test('the back button leaves the app when pressed twice on the home page', async ({ page, signIn }) => {
  await signIn('manager');
  await expect(page.locator('page-home')).toBeVisible();
  await page.getByRole('button', { name: '办公' }).click();
  const exits = () => page.evaluate(() => window.demoPhone!.calls.filter(call => call.name === 'shell.exit').length);

  await back(page);
  await expect(page.locator('page-home')).toBeVisible();
  await back(page);
  await expect(page.getByText('再按一次退出应用')).toBeVisible();
  expect(await exits()).toBe(0);
  await back(page);
  expect(await exits()).toBe(1);
});

test('a page that failed to load opens once the network is back, and the form below it stays', async ({ page, signIn }) => {
  await page.route('**/chunk-*.js', async route => {
    const response = await route.fetch();
    await ((await response.text()).includes('page-modelSelection') ? route.abort() : route.fulfill({ response }));
  });
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /线索转化/ }).click();
  await page.getByRole('button', { name: '自建' }).click();
  const form = page.locator('page-create-clue');
  await form.getByLabel('姓名').fill('王小明');
  await form.getByRole('button', { name: '意向车型' }).click();
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('网络异常');
  await page.unrouteAll({ behavior: 'ignoreErrors' });
  await question.getByRole('button', { name: '确定' }).click();
  await expect(page.locator('page-modelSelection')).toBeInViewport();
  await back(page);
  await expect(form.getByLabel('姓名')).toHaveValue('王小明');
});
