import type { Page } from '@playwright/test';
import { back, expect, pick, test } from './phone.ts';

async function openOrders(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /订单任务/ }).click();
}

async function openCustomer(page: Page, custId: string) {
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible();
  await page.evaluate(id => window.demoPhone!.notify({ text: '客户有新的跟进', url: 'CustomerDetails', custId: id }), custId);
  await page.getByText('客户有新的跟进').click();
}

test('orders: from the list to the agreement, its signature and the saved form', async ({ page, signIn, request, failNext }) => {
  await signIn('consultant');
  await openOrders(page);
  const list = page.locator('page-order');
  await expect(list.getByRole('tab', { name: /待配车/ })).toContainText('40');
  const offered = page.waitForResponse(/vehicle\/colors/);
  await list.locator('order-row').filter({ has: page.getByRole('button', { name: '配车' }) }).first().locator('.name').click();

  const form = page.locator('page-order-details');
  await form.locator('textarea').fill('周末交车');
  await form.getByRole('button', { name: '订单协议签署' }).click();
  const agreement = page.locator('page-order-agreement');
  await expect(agreement.locator('textarea')).toHaveValue('周末交车');
  await agreement.locator('textarea').fill('周日交车');
  const colour = agreement.getByRole('button', { name: /车辆颜色/ });
  const held = await colour.textContent();
  const chosen = (await (await offered).json()).data.find(({ color }: { color: string }) => !held!.includes(color));
  await colour.click();
  await pick(page, chosen.color);
  await agreement.getByRole('button', { name: '确认' }).click();
  await page.getByText('扫码打开小程序签字').click();
  await expect(agreement).toHaveCount(0);
  await expect(form.locator('textarea')).toHaveValue('周日交车');

  const [step] = await (await request.get('/demo/event?name=signAgreement')).json();
  await request.post('/demo/event', { data: step });
  await form.getByRole('button', { name: '订单协议签署' }).click();
  await expect(agreement).toContainText('销售代表：林禾');
  await back(page);

  await failNext('/assistant/api/v1/updateOrder', { body: { code: 409, msg: '该订单正在审核' } });
  await form.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('该订单正在审核')).toBeVisible();
  await expect(form.locator('textarea')).toHaveValue('周日交车');
  await form.locator('textarea').fill('周一交车');
  const saved = page.waitForRequest(/updateOrder$/);
  await form.getByRole('button', { name: '保存' }).click();
  expect((await saved).postDataJSON()).toMatchObject({ remark: '周一交车', ...chosen });
  await expect(page.getByText('保存订单成功！')).toBeVisible();
  await page.evaluate(() => window.demoPhone!.notify({ text: '另一位客户', url: 'CustomerDetails', custId: '100006' }));
  await page.getByText('另一位客户').click();
  await page.waitForTimeout(1500);
  await back(page);
  await page.getByRole('alertdialog').filter({ hasText: '是否配车？' }).getByRole('button', { name: '否' }).click();
  await expect(form).toHaveCount(0);

  await list.locator('order-row').first().getByRole('button', { name: '取消' }).click();
  await page.getByRole('alertdialog').filter({ hasText: '是否取消该订单？' }).getByRole('button', { name: '是' }).click();
  await expect(list.getByRole('tab', { name: /待配车/ })).toContainText('39');
});

test('an order that has its car goes out as it was loaded, whatever an agreement that was left says', async ({ page, signIn }) => {
  await signIn('consultant');
  await openOrders(page);
  await page.getByRole('tab', { name: /已配车/ }).click();
  const loaded = page.waitForResponse(/getOrderInfo/);
  await page.locator('order-row:visible .name').first().click();
  const { data: order } = await (await loaded).json();
  expect(order.isSignOrderDeal).toBe('0');
  await page.getByRole('button', { name: '订单协议签署' }).click();
  const agreement = page.locator('page-order-agreement');
  await agreement.getByLabel('购车金额').fill('1');
  await agreement.getByRole('button', { name: '返回' }).click();
  await expect(agreement).toHaveCount(0);
  const sent = page.waitForRequest(/updateOrder/);
  await page.locator('page-order-details').getByRole('button', { name: '保存' }).click();
  expect((await sent).postDataJSON()).toMatchObject(order);
});

test('a new order, read off an ID card, leads on to its car and is not created twice', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openCustomer(page, '100006');
  await page.getByRole('button', { name: '订单 新建订单' }).click();
  const form = page.locator('page-create-order');
  await form.getByRole('button', { name: '上传图片' }).click();
  await page.getByRole('button', { name: '拍照' }).click();
  await failNext('/assistant/api/v1/files/type/base64/upload', { delay: 800 });
  await page.getByRole('button', { name: '身份证' }).last().click();
  await expect(page.getByRole('button', { name: '替换' })).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0, { timeout: 1 }); // it would cover the question
  await page.getByRole('button', { name: '替换' }).click();
  await expect(form.getByLabel('姓名')).toHaveValue('宁溪');
  await expect(form.getByLabel('详细地址')).toHaveValue('溪桥路8号');
  await expect(form.getByRole('button', { name: /居住省市县区/ })).toContainText('东屿省 青禾市 溪桥区');

  await form.getByRole('button', { name: '分期' }).click();
  await form.getByRole('button', { name: /购买用途/ }).click();
  await pick(page, '家用');
  await form.getByRole('button', { name: '线上支付' }).click();
  await form.getByLabel('购车金额').pressSequentially('98000.5');
  await form.getByRole('button', { name: /预计交车日期/ }).click();
  await pick(page);
  await form.getByRole('button', { name: '创建订单' }).dblclick();
  await page.getByRole('alertdialog').filter({ hasText: '是否配车？' }).getByRole('button', { name: '是' }).click();
  await expect(page.locator('page-actual-sales-info').getByLabel('姓名')).toHaveValue('宁溪');
  await back(page);
  await expect(form).toHaveCount(0);
  await back(page);
  await openOrders(page);
  await expect(page.locator('order-row').filter({ hasText: '宁溪' })).toContainText('98000.5');
  await expect(page.locator('page-order').getByRole('tab', { name: /待配车/ })).toContainText('41');
});

test('a direct store: payment codes, and extras for an online order', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.evaluate(() => {
    const stores: { code: string }[] = JSON.parse(localStorage.getItem('storeList')!);
    localStorage.setItem('storeSelectInfo', JSON.stringify(stores.find(({ code }) => code === 'S02')));
    localStorage.setItem('directStore', 'true');
  });
  await page.reload();
  await openOrders(page);
  await page.getByRole('button', { name: '支付' }).first().click();
  await page.getByRole('button', { name: '付款码' }).click();
  await expect(page.getByAltText('付款码')).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click();
  await back(page);

  await openCustomer(page, '100042');
  await page.getByRole('button', { name: '订单 新建订单' }).click();
  const online = page.locator('page-online-order article').first();
  const oldSoNo = (await online.textContent())!.match(/订单号：(\w+)/)![1];
  await online.getByRole('button', { name: '选择' }).click();
  const form = page.locator('page-create-order');
  await form.getByRole('button', { name: '全款' }).click();
  for (const [name, position] of [['脚垫', 1], ['行车记录仪', 0]] as const) {
    await form.getByRole('button', { name: '添加选装件' }).click();
    const box = page.locator('extra-box');
    await box.getByRole('button', { name: /名称/ }).click();
    await pick(page, name, position);
    await box.getByRole('button', { name: '确定' }).click();
    await expect(box).toHaveCount(0);
  }
  await expect(form.locator('order-extras')).toContainText('脚垫(全包围)');
  await expect(form.locator('order-extras')).toContainText('选装价格合计718.7');
  await form.locator('order-extras').getByRole('button', { name: '删除' }).last().click();
  await expect(form.locator('order-extras')).toContainText('选装价格合计698.8');
  const sent = page.waitForRequest(/createOrderApp$/);
  await form.getByRole('button', { name: '创建订单' }).click();
  expect((await sent).postDataJSON()).toMatchObject({ oldSoNo });
});
