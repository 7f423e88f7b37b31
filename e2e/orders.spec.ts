import { back, expect, test } from './phone.ts';

test('orders: from the list to the saved form, the agreement and its signature', async ({ page, signIn, request }) => {
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /订单任务/ }).click();
  const list = page.locator('page-order');
  await expect(list.getByRole('tab', { name: /待配车/ })).toContainText('45');
  await list.locator('order-row').filter({ hasText: '配车' }).filter({ has: page.getByRole('button', { name: '配车' }) }).first().locator('.name').click();

  const form = page.locator('page-order-details');
  await form.locator('textarea').fill('周末交车');
  await form.getByRole('button', { name: '订单协议签署' }).click();
  const agreement = page.locator('page-order-agreement');
  await expect(agreement.locator('textarea')).toHaveValue('周末交车');
  await agreement.locator('textarea').fill('周日交车');
  await agreement.getByRole('button', { name: '确认' }).click();
  await page.getByText('扫码打开小程序签字').click();
  await expect(agreement).toHaveCount(0);
  await expect(form.locator('textarea')).toHaveValue('周日交车');

  const [step] = await (await request.get('/demo/event?name=signAgreement')).json();
  await request.post('/demo/event', { data: step });
  await form.getByRole('button', { name: '订单协议签署' }).click();
  await expect(agreement).toContainText('销售代表：林禾');
  await back(page);

  await form.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('是否配车？')).toBeVisible();
  await page.getByRole('button', { name: '否' }).click();
  await expect(form).toHaveCount(0);
});
