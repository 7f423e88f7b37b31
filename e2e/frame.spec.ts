import { back, expect, test } from './phone.ts';

test.describe('on a computer', () => {
  test.use({ viewport: { width: 1280, height: 900 }, hasTouch: false });

  test('a wide window shows the app in a phone, where a chosen account signs on with one tap', async ({ page }) => {
    await page.goto('/');
    const phone = page.frameLocator('#phone iframe');
    await expect(phone.getByText('138****7001')).toBeVisible();

    await page.getByRole('button', { name: 'manager' }).click();
    await expect(phone.getByText('138****7002')).toBeVisible();
    await phone.getByRole('button', { name: '一键登录' }).click();
    await expect(phone.locator('page-start')).toBeVisible();
    expect(await page.evaluate(() => localStorage.getItem('unionId'))).toBe('7002');
  });

  test('each account has an address with a session and a phone of its own', async ({ page, context }) => {
    await page.goto('/');
    const opened = context.waitForEvent('page');
    await page.getByRole('row', { name: 'frontdesk' }).getByRole('link', { name: '另开' }).click();
    const other = await opened;
    await expect(other.frameLocator('#phone iframe').getByText('138****7004')).toBeVisible();
    await expect(page.frameLocator('#phone iframe').getByText('138****7001')).toBeVisible();
  });
});

test('a narrow window shows just the app, as a plain browser runs it', async ({ page }) => {
  await page.goto('/');
  await expect(page.locator('page-s-login')).toBeVisible();
  expect(await page.evaluate(() => window.demoPhone)).toBeUndefined();
});

test('the back button leaves a list at once after a row was ticked', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: '线索认领' }).click();
  await page.getByRole('checkbox').first().check();
  await back(page);
  await expect(page.getByRole('heading', { name: '线索认领' })).toHaveCount(0);
});

test('an account that signs on at another phone is signed out on the first', async ({ browser, page, baseURL, signIn }) => {
  await signIn('consultant');
  await expect.poll(() => page.evaluate(() => localStorage.getItem('jAlias'))).toBe('7001');

  const other = await browser.newPage({ baseURL });
  await other.goto('/?phone');
  await other.getByRole('button', { name: '一键登录' }).click();

  await expect(page.getByText('您的账户已在另一台设备登录')).toBeVisible();
  await expect(page.locator('page-s-login')).toBeVisible();
  await expect(other.locator('page-start')).toBeVisible();
});

test('a customer signs on a phone of their own, once, or by a click in the frame', async ({ page, baseURL, request }) => {
  const steps = async () => (await (await request.get('/demo/event?name=signDrive')).json()) as { id: string; text: string }[];
  const [first, second] = await steps();
  await page.goto(`/pages/step.html?name=signDrive&id=${first.id}`);
  await expect(page.getByText(first.text)).toBeVisible();
  await page.getByRole('button', { name: '确认' }).click();
  await expect(page.getByRole('heading', { name: '已完成' })).toBeVisible();
  await page.reload();
  await expect(page.getByText('已经完成，或现在还不能办理')).toBeVisible();

  await page.goto(`${baseURL}frame/`);
  const offer = page.locator('#steps li', { hasText: `签署试驾承诺书：${second.text}` });
  await offer.getByRole('button').click();
  await expect(offer).toHaveCount(0);
  expect((await steps()).map(({ id }) => id)).not.toContain(second.id);
});
