import type { Locator, Page } from '@playwright/test';
import { expect, pick, test } from './phone.ts';

const press = (where: Page | Locator, name: string | RegExp) => where.getByRole('button', { name, exact: true }).click();
const entry = (page: Page, name: string) => page.locator('page-s-office .entries button', { hasText: name });
const tile = (page: Page, name: string) => page.locator('page-home .tiles button', { hasText: name });

/** Does something and returns the answer to the request that it causes. */
async function answerTo(page: Page, request: RegExp, doing: () => Promise<unknown>) {
  const answer = page.waitForResponse(request);
  await doing();
  return (await (await answer).json()).data;
}

/** Takes a picture and chooses what the demo phone's camera sees. */
async function photograph(page: Page, thing: string) {
  await press(page, '拍照');
  await press(page.getByRole('dialog', { name: '相机' }), thing);
}

/** Goes back from several pages by the arrows in their headers. */
async function leave(page: Page, ...titles: string[]) {
  for (const title of titles) {
    const header = page.locator('sales-toolbar').filter({ hasText: title });
    await press(header, '返回');
    await expect(header).toHaveCount(0);
  }
}

/** Plays the customer, who scans the code and signs on her own phone. Then closes the code by a tap. */
async function sign(page: Page) {
  const code = page.getByAltText('二维码');
  const link = new URL((await code.getAttribute('src'))!, page.url()).searchParams.get('text')!;
  const signed = await page.request.post('/demo/event', { data: Object.fromEntries(new URL(link).searchParams) });
  expect(await signed.json()).toMatchObject({ code: 200 });
  await code.click();
  await expect(code).toHaveCount(0);
}

test('one sale, from the door of the showroom to the care for the buyer', async ({ page: consultant, signIn, openPhone, request }) => {
  test.setTimeout(90_000);
  const [month, frontDesk, delivery, manager] = await Promise.all([
    answerTo(consultant, /progressOfCurrentMonth/, () => signIn('testdrive')),
    openPhone('frontdesk'), openPhone('delivery'), openPhone('manager'),
  ]);
  const toDo = await answerTo(consultant, /iconRedDot/, () => press(consultant, '办公'));
  const order = consultant.locator('order-row').filter({ hasText: '宁溪' });
  const waits = (name: string, count: number) => expect(entry(consultant, name)).toHaveText(count ? `${name} ${count}` : name);

  await test.step('two people come in; the front desk gives them to a consultant', async () => {
    await request.post('/demo/event', { data: { name: 'arrive', id: 'S01' } });
    await press(frontDesk, '办公');
    await entry(frontDesk, '客流接待').click();
    const faces = frontDesk.getByRole('button', { name: '选择人脸' });
    await faces.nth(0).click({ position: { x: 10, y: 10 } });
    await faces.nth(1).click({ position: { x: 10, y: 10 } });
    await press(frontDesk, '创建');
    const visit = frontDesk.locator('page-FlowDetails');
    await press(visit, '看车');
    await press(visit, '女');
    await visit.getByRole('textbox').first().fill('宁溪');
    await visit.locator('[type=tel]').fill('13800009999');
    await press(visit, '客流分配');
    await press(frontDesk, '江苇');
    await press(frontDesk, '确定');
    await expect(frontDesk.getByText('分配成功')).toBeVisible();
  });

  await test.step('the consultant makes her a customer', async () => {
    await entry(consultant, '客流接待').click();
    const visit = consultant.locator('page-passenger-flow-reception reception-row').filter({ hasText: '宁溪' });
    await press(visit, '接待');
    const form = consultant.locator('page-FlowDetails');
    await press(form, /头像/);
    await consultant.getByRole('button', { name: '标记' }).last().click();
    await press(consultant, '完成');
    await press(form, '潜客');
    await press(form, '下一步');
    const customer = consultant.locator('page-CreatePotential');
    await press(customer, /意向级别/);
    await pick(consultant, 'H');
    await press(customer, /意向车型/);
    await press(consultant, '岚风 1.5T 豪华型');
    await press(consultant, '保存');
    await customer.getByPlaceholder('输入内容').fill('想换一辆家用车');
    await press(customer, '完成');
    await expect(visit).toContainText('已建潜');
    await leave(consultant, '客流接待');
    await waits('客流接待', toDo.passengerFlow);
  });

  await test.step('she drives a car, having signed for it', async () => {
    await entry(consultant, '潜客跟进').click();
    await consultant.getByRole('tab', { name: '明日' }).click();
    await press(consultant, '宁溪');
    await press(consultant, '试驾');
    await press(consultant, '是');
    const form = consultant.locator('page-add-test-drive-record');
    for (const side of ['上传正面图片', '上传反面照片']) {
      await press(form, new RegExp(side));
      await photograph(consultant, '驾驶证');
      await expect(form.getByRole('button', { name: side }).locator('img')).toHaveAttribute('src', /pictures/);
    }
    await press(form, /试驾车辆/);
    await consultant.getByText('空闲').first().click();
    await press(consultant.locator('page-testDriveSearchCar'), '保存');
    await press(form, '保存');
    await press(consultant, '是');
    await sign(consultant);
    await leave(consultant, '客户信息', '潜客跟进');
    await entry(consultant, '试乘试驾').click();
    const drive = consultant.locator('drive-row').filter({ hasText: '宁溪' });
    await press(drive, '开始');
    await press(consultant, '是');
    await press(consultant, '结束试乘试驾');
    await press(consultant, '是');
    await expect(drive).toContainText('已结束');
    await leave(consultant, '试乘试驾');
  });

  await test.step('she orders, and signs the agreement', async () => {
    await entry(consultant, '潜客跟进').click();
    await consultant.getByRole('tab', { name: '明日' }).click();
    await press(consultant, '宁溪');
    await expect(consultant.locator('customer-stages')).toContainText('试驾 (1)');
    await press(consultant, /新建订单/);
    const form = consultant.locator('page-create-order');
    await press(form, '上传图片');
    await photograph(consultant, '身份证');
    await expect(form.getByLabel('详细地址')).toHaveValue('溪桥路8号');
    await press(form, '全款');
    await press(form, /购买用途/);
    await pick(consultant, '家用');
    await press(form, '线上支付');
    await form.getByLabel('订金金额').fill('5000');
    await form.getByLabel('购车金额').fill('98000');
    await press(form, /预计交车日期/);
    await pick(consultant);
    await press(form, '创建订单');
    await press(consultant, '否');
    await expect(form).toHaveCount(0);
    await leave(consultant, '客户信息', '潜客跟进');
    await waits('订单任务', toDo.order + 1);
    await entry(consultant, '订单任务').click();
    await press(consultant, '宁溪');
    await press(consultant, '订单协议签署');
    await press(consultant.locator('page-order-agreement'), '确认');
    await sign(consultant);
    await leave(consultant, '订单详情');
  });

  await test.step('she gets a car of the stock and signs the contract', async () => {
    await press(order, '配车');
    const sale = consultant.locator('page-actual-sales-info');
    await sale.getByRole('tab', { name: '车辆信息' }).click();
    await press(sale, /^VIN/);
    await press(consultant.locator('page-vin'), '保存');
    await press(sale, '保存');
    await consultant.getByRole('tab', { name: /已配车/ }).click();
    await press(order, '宁溪');
    await press(consultant, '购车合同签署');
    const contract = consultant.locator('page-purchase-contract');
    for (const choice of [/职业/, /购买类型/, /支付渠道/, /全款方式/, /到账日期/]) {
      await press(contract, choice);
      await pick(consultant);
    }
    await contract.getByLabel(/^应付款合计/).fill('98000');
    await contract.getByLabel('全款合计').fill('98000');
    await contract.getByLabel('收银员').fill('苏芮');
    await press(contract, '确认');
    await sign(consultant);
    await leave(consultant, '订单详情');
  });

  await test.step('the car is handed over, and she signs for it', async () => {
    await press(order, '分配交车');
    await press(consultant, '高屿');
    await press(consultant, '确定');
    await press(consultant, /交车时间/);
    await pick(consultant);
    await press(consultant.locator('delivery-day'), '确定');
    await expect(order).toContainText('重新分配');

    await entry(delivery, '交车任务').click();
    const task = delivery.locator('order-row').filter({ hasText: '宁溪' });
    await press(task, '确认');
    await press(delivery, '是');
    await delivery.getByRole('tab', { name: /待交车/ }).click();
    await press(task, '交车');
    const sheet = delivery.locator('page-delivery-confirmation');
    await press(sheet, '上传图片');
    await photograph(delivery, '发票');
    await expect(sheet.getByRole('button', { name: '查看图片' })).toBeVisible();
    await press(sheet, '保存');
    await sign(delivery);
    await delivery.getByRole('tab', { name: /已交车/ }).click();
    await expect(task).toContainText('已签收电子交车单');
  });

  await test.step('the consultant completes the sale, and the manager passes it', async () => {
    await leave(consultant, '订单列表');
    await entry(consultant, '实销').click();
    await press(order, '完善');
    const sale = consultant.locator('page-auditing-detail');
    await sale.getByRole('tab', { name: '其他信息' }).click();
    await expect(sale.getByLabel('车辆价格')).toHaveValue('98000');
    for (const choice of [/车辆用途明细/, /使用性质/, /购买类型/, /交强险/, /开票日期/]) {
      await press(sale, choice);
      await pick(consultant);
    }
    await sale.getByLabel('费用合计').fill('103200');
    await press(sale, '提交');
    await expect(order).toContainText('已开票');
    await leave(consultant, '实销');

    await press(manager, '办公');
    await entry(manager, '实销审核').click();
    await press(manager.locator('order-row').filter({ hasText: '宁溪' }), '通过');
    await press(manager, '确定');
    await expect(manager.getByText('审核通过')).toBeVisible();
  });

  await test.step('the month has one of everything more, and the buyer is to be looked after', async () => {
    await press(consultant, '首页');
    const codes = { 潜客: 'monthlypotential', 客流: 'monthlyPassenger', 试驾: 'monthlytestDrive', 订单: 'monthlyOrder', 成交: 'monthlySales' };
    for (const [name, code] of Object.entries(codes)) {
      await expect(tile(consultant, name)).toContainText(`${month[code].currentMonth + 1} ${name}`);
    }
    await press(consultant, '办公');
    await waits('订单任务', toDo.order);
    await entry(consultant, '客户关怀').click();
    await consultant.getByRole('tab', { name: /明日/ }).click();
    await press(consultant, '宁溪');
    await expect(consultant.locator('page-customerCareDetails')).toContainText('购车后1天回访');
  });
});
