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

test('a direct store: payment codes, and extras with their total', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.evaluate(() => {
    const stores = JSON.parse(localStorage.getItem('storeList')!);
    localStorage.setItem('storeSelectInfo', JSON.stringify(stores.find((s: { code: string }) => s.code === 'S02')));
    localStorage.setItem('directStore', 'true');
    localStorage.setItem('deliveryRange', '2');
  });
  await page.reload();
  await page.waitForFunction(() => window.demoPhone);
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /订单任务/ }).click();
  const list = page.locator('page-order');
  await list.getByRole('button', { name: '支付' }).first().waitFor();
  await list.locator('order-row').filter({ hasText: '总计' }).getByRole('button', { name: '支付' }).first().click();
  await page.getByRole('button', { name: '付款码' }).click();
  await expect(page.getByAltText('付款码')).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click();
  await list.locator('order-row').filter({ hasText: '总计' }).locator('.name').nth(1).click();
  const form = page.locator('page-order-details');
  await form.getByRole('button', { name: '全款' }).click();
  await form.getByRole('button', { name: '添加选装件' }).click();
  await page.locator('extra-box').getByRole('button', { name: /名称/ }).click();
  await page.waitForTimeout(800);
  await page.getByRole('button', { name: '确认' }).last().click();
  await page.waitForTimeout(500);
  await page.locator('extra-box').getByRole('button', { name: '确定' }).click();
  await page.waitForTimeout(500);
  await expect(form.locator('order-extras')).toContainText('12019.7');
});
