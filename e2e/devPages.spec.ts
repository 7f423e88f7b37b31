import type { Page } from '@playwright/test';
import { back, expect, sessionOf, test } from './phone.ts';

test.use({ mode: 'sit' });

const demo = (page: Page) => page.locator('page-demo');
const run = (page: Page, name: string) => demo(page).getByRole('button', { name }).click();

test('developers try the phone, and nothing goes on once they leave', async ({ page, signIn }) => {
  const logged: string[] = [];
  page.on('console', message => logged.push(message.text()));
  await signIn('consultant');
  await page.locator('page-home slide-show').click();
  await expect(demo(page).locator('#screenshots_content button')).toHaveCount(37);

  for (let picture = 0; picture < 2; picture++) {
    const uploaded = page.waitForResponse('**/pages/uploads');
    await run(page, '文件上传');
    await page.getByRole('dialog', { name: '相机' }).getByRole('button', { name: '车辆' }).click();
    expect((await uploaded).status()).toBe(200);
    await expect(page.locator('ion-loading')).toHaveCount(0);
  }
  await run(page, '文件上传');
  await expect(page.getByText('抱歉,最多上传2张图片.')).toBeVisible();

  await run(page, '开始录音');
  await run(page, '停止录音');
  const uploaded = page.waitForResponse('**/files/type/potential');
  await run(page, '播放录音');
  expect((await (await uploaded).json()).code).toBe(200);
  await expect(page.locator('ion-loading')).toHaveCount(0);

  await run(page, '图片压缩');
  await expect.poll(() => logged.find(text => text.startsWith('compressed')), { timeout: 15_000 }).toBeTruthy();
  const [before, after] = logged.find(text => text.startsWith('compressed'))!.split(' ').slice(1).map(Number);
  expect(before).toBeGreaterThan(3_700_000);
  expect(after).toBeLessThan(1_992_295);

  await run(page, '生成图片');
  await page.getByRole('button', { name: '关闭海报' }).click();
  await run(page, 'TransitionDemoPage');
  await page.locator('page-transition-demo').getByRole('button', { name: '取消' }).click();
  await expect.poll(() => logged.find(text => text.startsWith('handed back'))).toContain('foo: bar');

  await run(page, '扫码核销');
  const coupon = page.locator('page-scan-write-off');
  await coupon.getByLabel('核销码').fill('Q1');
  await coupon.getByRole('button', { name: '扫码' }).click();
  await page.getByRole('dialog', { name: '扫一扫' }).getByRole('button', { name: '取消' }).click();
  await expect(coupon.getByLabel('核销码')).toHaveValue('Q1');
  await back(page);

  await run(page, '音频播放器');
  await back(page);
  await run(page, 'camera.startPreview');
  const preview = page.locator('body > img');
  await expect(preview).toHaveCount(1);
  await demo(page).getByRole('button', { name: '返回' }).click();
  await expect(demo(page)).toHaveCount(0);
  await expect(preview).toHaveCount(0);
});

test('a plain browser says what it lacks', async ({ page, context, server }) => {
  const logged: string[] = [];
  page.on('console', message => logged.push(message.text()));
  await context.setStorageState(await sessionOf(server.url, 'consultant'));
  await page.goto('/');
  await page.locator('page-home slide-show').click();
  await run(page, '拍照');
  await expect.poll(() => logged.join()).toContain('浏览器中没有这项服务');
  await expect(page.locator('ion-toast')).toHaveCount(0);
  await run(page, 'camera.startPreview');
  await expect(page.getByText('浏览器中没有这项服务')).toBeVisible();
});

test('a test call goes to the number as it was typed', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.goto('/?phone#/call');
  await page.reload();
  await page.getByLabel('号码').fill('0');
  await page.getByRole('button', { name: '呼叫' }).click();
  await expect(page.getByText('请输入呼叫号码')).toBeVisible();
  await page.getByLabel('号码').fill('02812345678');
  await page.getByRole('button', { name: '呼叫' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await expect(page.getByText('正在呼叫 02812345678')).toBeVisible();
});
