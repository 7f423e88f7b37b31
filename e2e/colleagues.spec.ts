import type { Page } from '@playwright/test';
import type { ActualSalesRecord } from '#api/audits';
import type { ContractDict } from '#api/contracts';
import type { DeliverySheet, VehicleInfo } from '#api/delivery';
import type { OrderListItem, OrderRecord } from '#api/orders';
import type { FaceRecord, ReceptionRecord } from '#api/reception';
import { day, now } from '../demo/clock.ts';
import { models } from '../demo/seed/vehicles.ts';
import { expect, loseAnswer, pick, sessionOf, test } from './phone.ts';

/** Returns a function that sends a colleague's requests: with a `body` to save, without one to load. */
async function colleague(url: string, account: string) {
  const { origins: [{ localStorage }] } = await sessionOf(url, account);
  const Authorization = localStorage.find(({ name }) => name === 'access_token')!.value;
  return async <T>(path: string, body?: object): Promise<T> => {
    const headers = { Authorization, dealerCode: 'S01', 'Content-Type': 'application/json' };
    const answer = await fetch(`${url}assistant/api/v1/${path}`, { headers, ...(body && { method: 'POST', body: JSON.stringify(body) }) });
    const { code, msg, data } = await answer.json();
    expect(code, `${path}: ${msg}`).toBe(200);
    return data;
  };
}

type Colleague = Awaited<ReturnType<typeof colleague>>;

/** Opens the orders that have a car, and returns those without a delivery sheet. */
async function openMatched(page: Page): Promise<OrderListItem[]> {
  await page.getByRole('button', { name: '办公' }).click();
  const loaded = page.waitForResponse(/getOrders.*orderStatus=1/);
  await page.getByRole('button', { name: /订单任务/ }).click();
  await page.getByRole('tab', { name: /已配车/ }).click();
  const { list } = (await (await loaded).json()).data as { list: OrderListItem[] };
  await expect(rowOf(page, list[0].vin!)).toBeVisible();
  return list.filter(({ isDeliveryFinish }) => isDeliveryFinish === 0);
}

const rowOf = (page: Page, vin: string) => page.locator('order-row:visible').filter({ hasText: vin });

/** The first car of a model that the store can give to a buyer. */
async function freeCar(manager: Colleague, promotionNaming?: string) {
  const [{ vin }] = await manager<{ vin: string }[]>('vehicle/getStorageInfo', { dealerCode: 'S01', promotionNaming });
  return manager<VehicleInfo & { vin: string }>(`vehicle/getVehicleInfo?vin=${vin}`);
}

/** Puts a car on an order, by default another one, in another colour. */
async function changeCar(manager: Colleague, order: OrderListItem | OrderRecord, color: string, request = 'combine/changeCarByOrder') {
  const { orderNo, modelName, cusName, phone } = order;
  const car = await freeCar(manager, modelName);
  await manager(request, { ...car, orderNo, cusName, phone, color });
  return { vin: car.vin, color };
}

test('a delivery sheet that a colleague has begun is gone on with, and holds what both enter at the same time', async ({ page, server, request, signIn, failNext }) => {
  await signIn('consultant');
  const manager = await colleague(server.url, 'manager');
  const [{ orderNo, vin }] = await openMatched(page);
  const saved = { orderNo, vehiclePictures: '/assets/demo/invoice.jpg', boutique: [{ name: '脚垫', number: 1 }], remark: '周末交车', registryMaterials: '15101,15102,15103' };
  await manager('saveDelivery', saved);

  await rowOf(page, vin!).getByRole('button', { name: '电子交车单' }).click();
  const sheet = page.locator('page-delivery-confirmation');
  await expect(sheet).toContainText('脚垫');
  await sheet.getByRole('button', { name: '添加精品' }).click();
  await page.locator('accessory-box').getByLabel('名称').fill('贴膜');
  await page.locator('accessory-box').getByRole('button', { name: '确定' }).click();
  await sheet.getByRole('checkbox', { name: '购车发票' }).uncheck();
  await sheet.locator('textarea').fill('周日交车');
  await sheet.getByRole('button', { name: '上传图片' }).click();
  await page.getByRole('button', { name: '相册' }).click();
  await page.getByRole('dialog', { name: '相册' }).getByRole('button', { name: '驾驶证' }).click();
  await expect(sheet.getByRole('button', { name: '查看图片' })).toHaveCount(2);
  await manager('saveDelivery', {
    ...saved, vehiclePictures: `${saved.vehiclePictures},/assets/demo/car.jpg,/assets/demo/face.jpg`, boutique: [...saved.boutique, { name: '香薰', number: 2 }],
    registryMaterials: '15101,15102',
  });
  await failNext('/assistant/api/v1/getDeliveryByOrderNo', { body: { code: 409, msg: '暂时无法查询交车单' } });
  await sheet.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('暂时无法查询交车单')).toBeVisible(); // and no new sheet replaces the one that is there
  await loseAnswer(page, 'saveDelivery');
  await sheet.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('网络异常')).toBeVisible();
  await sheet.locator('textarea').fill(saved.remark);
  await sheet.getByRole('button', { name: '保存' }).click();
  await page.getByText('扫码打开小程序签字').click();

  const { boutique, vehiclePictures, remark, registryMaterials } = await manager<DeliverySheet>(`getDeliveryByOrderNo?orderNo=${orderNo}`);
  expect({
    remark, accessories: boutique!.map(({ name }) => name), pictures: vehiclePictures!.split(','),
    ticked: registryMaterials!.filter(({ select }) => select).map(({ codeId }) => codeId),
  }).toEqual({
    remark: '周末交车', accessories: ['脚垫', '香薰', '贴膜'], ticked: ['15102'],
    pictures: ['/assets/demo/invoice.jpg', '/assets/demo/car.jpg', expect.stringContaining('/pictures/')],
  });

  // the customer signs while it is open
  await rowOf(page, vin!).getByRole('button', { name: '电子交车单' }).click();
  await sheet.locator('textarea').fill('周日交车');
  await request.post('/demo/event', { data: { name: 'signDelivery', id: orderNo } });
  const saves: string[] = [];
  page.on('request', sent => sent.url().endsWith('saveDelivery') && saves.push(sent.url()));
  await sheet.getByRole('button', { name: '保存' }).click();
  await expect(sheet).toContainText('电子交车单签名');
  await expect(sheet.locator('textarea')).toHaveValue('周末交车'); // what was signed, not what was typed since
  await expect(page.locator('ion-loading')).toHaveCount(0);
  expect(saves).toEqual([]);
});

test('what is signed names the car that the order has by now', async ({ page, server, signIn, failNext }) => {
  await signIn('consultant');
  const manager = await colleague(server.url, 'manager');
  const [order] = await openMatched(page);
  const row = rowOf(page, order.vin!);
  const sheet = page.locator('page-delivery-confirmation');
  const first = await changeCar(manager, order, '晨雾灰');
  await row.getByRole('button', { name: '电子交车单' }).click();
  await expect(sheet).toContainText(first.vin);
  await expect(sheet).toContainText(first.color);
  await sheet.getByRole('button', { name: '返回' }).click();
  await expect(sheet).toHaveCount(0);

  const form = page.locator('page-order-details');
  await rowOf(page, first.vin).locator('.name').click();
  const agreed = await changeCar(manager, order, '云母白');
  await form.getByRole('button', { name: '订单协议签署' }).click();
  const agreement = page.locator('page-order-agreement');
  await expect(agreement).toContainText(agreed.color);
  await agreement.getByRole('button', { name: '返回' }).click();
  await expect(agreement).toHaveCount(0);
  await manager('saveOrderAgreement', await manager<OrderRecord>(`getOrderInfo?orderNo=${order.orderNo}`));
  const second = await changeCar(manager, order, '松林绿');
  await form.getByRole('button', { name: '订单协议签署' }).click();
  await expect(agreement).toContainText(second.color);
  await agreement.getByRole('button', { name: '返回' }).click();
  await expect(agreement).toHaveCount(0);
  await form.getByRole('button', { name: '购车合同签署' }).click();
  const contract = page.locator('page-purchase-contract');
  await expect(contract).toContainText(second.vin);
  await contract.getByRole('button', { name: '返回' }).click();
  await expect(contract).toHaveCount(0);

  // while it waits for its signature, and again while it is open, the car is exchanged
  const choices = Object.entries(await manager<ContractDict>('getContractDict')).map(([name, [{ codeId }]]) => [name, codeId]);
  const drawnUp = {
    ...Object.fromEntries(choices), ...second, orderNo: order.orderNo, phone: '13800000001', numberVehicle: '1', totalAmountPayable: 98000,
    paytype: '20121001', total: 98000, receivedDate: day(), cashier: '苏芮',
  };
  await manager('saveVehicleContract', drawnUp);
  const waiting = await changeCar(manager, order, '云母白');
  await form.getByRole('button', { name: '购车合同签署' }).click();
  await expect(contract).toContainText(waiting.vin);
  await contract.getByLabel('上牌服务费').fill('500');
  const exchanged = await changeCar(manager, order, '曜石黑');
  await manager('saveVehicleContract', { ...drawnUp, cashier: '乔黎' });
  await contract.getByRole('button', { name: '确认' }).click();
  await page.getByText('扫码打开小程序签字').click();
  await expect(contract).toHaveCount(0);
  expect(await manager(`getContractByOrderNo?orderNo=${order.orderNo}`)).toMatchObject({ ...exchanged, servieFee: 500, cashier: '乔黎' });
  const third = await changeCar(manager, order, '落日橙');
  await form.getByRole('button', { name: '保存' }).click();
  await page.getByRole('button', { name: '否' }).click();
  await expect(form).toHaveCount(0);
  expect(await manager<OrderRecord>(`getOrderInfo?orderNo=${order.orderNo}`)).toMatchObject(third);

  await expect(rowOf(page, third.vin)).toBeVisible();
  const fourth = await changeCar(manager, order, '晨雾灰');
  const exchange = page.locator('page-car-info');
  await rowOf(page, third.vin).getByRole('button', { name: '换车' }).click();
  await expect(exchange).toContainText(fourth.vin);
  await exchange.getByRole('button', { name: '返回' }).click();
  await failNext('/assistant/api/v1/getOrderInfo', { body: { code: 409, msg: '暂时无法查询订单' } });
  await rowOf(page, fourth.vin).getByRole('button', { name: '换车' }).click();
  await expect(exchange).toContainText(fourth.vin); // another car can be chosen all the same
});

test('an order and a sale hold what both have changed', async ({ page, server, signIn }) => {
  await signIn('consultant');
  const manager = await colleague(server.url, 'manager');
  await page.getByRole('button', { name: '办公' }).click();
  const load = async <T>(opening: () => Promise<void>, request: RegExp) => {
    const loaded = page.waitForResponse(request);
    await opening();
    return (await (await loaded).json()).data as T;
  };

  await page.getByRole('button', { name: /订单任务/ }).click();
  const complete = page.locator('order-row').filter({ has: page.getByRole('button', { name: '配车' }) }).first();
  const order = await load<OrderRecord>(() => complete.locator('.name').click(), /getOrderInfo/);
  const form = page.locator('page-order-details');
  await form.locator('textarea').fill('周末交车');
  await form.getByRole('button', { name: '车辆颜色' }).click();
  await pick(page, '岩石灰');
  await manager('updateOrder', { ...order, buyTotal: 87654 });
  const car = await changeCar(manager, order, '晨雾灰', 'actualSales/combine/newInputActual');
  await form.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保存订单成功！')).toBeVisible();
  expect(await manager(`getOrderInfo?orderNo=${order.orderNo}`)).toMatchObject({ buyTotal: 87654, remark: '周末交车', ...car });

  await page.reload();
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /^实销/ }).click();
  const sale = await load<ActualSalesRecord>(() => page.locator('order-row .name').first().click(), /getActualSalesInfo/);
  const record = page.locator('page-auditing-detail');
  await record.getByLabel('微信号').fill('wx-100');
  const codes = Object.entries(sale).map(([name, value]) => [name, (value as { code?: string } | null)?.code ?? value]);
  await manager('actualSales/updateActualSales', { ...Object.fromEntries(codes), vehiclePrice: 87654 });
  await record.getByRole('button', { name: /提交|保存/ }).click();
  await expect(record).toHaveCount(0);
  expect(await manager(`actualSales/getActualSalesInfo?actualNo=${sale.actualNo}`)).toMatchObject({ vehiclePrice: 87654, wechat: 'wx-100' });
});

test('a colleague\'s new model keeps its colour and price, whatever colour was chosen for the old one', async ({ page, server, signIn }) => {
  await signIn('consultant');
  const manager = await colleague(server.url, 'manager');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /订单任务/ }).click();
  const loaded = page.waitForResponse(/getOrderInfo/);
  await page.locator('order-row').filter({ has: page.getByRole('button', { name: '配车' }) }).first().locator('.name').click();
  const order: OrderRecord = (await (await loaded).json()).data;
  const form = page.locator('page-order-details');
  await form.getByRole('button', { name: '车辆颜色' }).click();
  await pick(page, '岩石灰');
  const { id: model, name: modelName } = models.find(({ id }) => id !== order.model)!;
  const changed = { model, modelName, color: '云母白', buyTotal: 87654 };
  await manager('updateOrder', { ...order, ...changed });
  await form.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保存订单成功！')).toBeVisible();
  expect(await manager(`getOrderInfo?orderNo=${order.orderNo}`)).toMatchObject(changed);
});

test('a car of the order\'s colour keeps it when the order gets another one before the car is matched', async ({ page, server, signIn }) => {
  await signIn('consultant');
  const manager = await colleague(server.url, 'manager');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /订单任务/ }).click();
  const loaded = page.waitForResponse(/getOrderInfo/);
  const row = page.locator('order-row').filter({ has: page.getByRole('button', { name: '配车' }) }).first();
  await row.locator('.name').click();
  const order: OrderRecord = (await (await loaded).json()).data;
  const { vin, color } = await freeCar(manager, order.modelName);
  await manager('updateOrder', { ...order, color });
  await page.locator('page-order-details').getByRole('button', { name: '返回' }).click();

  await row.getByRole('button', { name: '配车' }).click();
  const sale = page.locator('page-actual-sales-info');
  await sale.getByRole('tab', { name: '车辆信息' }).click();
  await sale.getByRole('button', { name: /^VIN/ }).click();
  await page.locator('page-vin').getByRole('button', { name: '保存' }).click();
  await expect(sale).toContainText(vin);
  await manager('updateOrder', { ...order, color: '云母白', address: '春禾路9号' });
  await sale.getByRole('button', { name: '保存' }).click();
  await expect(sale).toHaveCount(0);
  expect(await manager(`actualSales/getActualSalesInfo?actualNo=${order.orderNo}`)).toMatchObject({ vin, color, address: '春禾路9号' });
});

test('a visitor whom the front desk has written down meanwhile keeps name, number and face', async ({ page, server, signIn }) => {
  await signIn('consultant');
  const consultant = await colleague(server.url, 'consultant');
  const frontDesk = await colleague(server.url, 'frontdesk');
  const visit = { storeId: 'S01', arrivalTime: now(), purpose: 1, accompanyingNumber: 1, passengerName: '一位客人' };
  const { id: recordId } = await consultant<ReceptionRecord>('reception', visit);
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /客流接待/ }).click();
  await page.locator('reception-row').filter({ hasText: visit.passengerName }).getByRole('button', { name: '接待', exact: true }).click();
  const form = page.locator('page-FlowDetails');
  await form.getByPlaceholder('输入内容').fill('只是看看');
  const written = { passengerName: '宁溪', mobileNo: '13800009999' };
  const { list: [{ id: face }] } = await frontDesk<{ list: FaceRecord[] }>('faceRecord?status=0&pageNo=1&pageSize=1');
  await frontDesk('reception/update', { ...visit, ...written, recordId, faceRecordIds: [face] });
  await form.getByRole('button', { name: '未留档' }).click();
  await expect(form).toHaveCount(0);
  expect(await consultant(`reception/${recordId}`)).toMatchObject({
    remark: '只是看看', receptionResult: 6, passenger: { name: written.passengerName, mobileNo: written.mobileNo },
    faceGroup: { id: expect.any(String) },
  });
});

test('a work order that a colleague has closed can only be looked at', async ({ page, server, signIn }) => {
  await signIn('consultant');
  const manager = await colleague(server.url, 'manager');
  await page.getByRole('button', { name: '办公' }).click();
  const loaded = page.waitForResponse(async answer => answer.url().endsWith('workerOderTabulation') && answer.request().postDataJSON().response_state === 2);
  await page.getByRole('button', { name: /用户响应/ }).click();
  await page.getByRole('tab', { name: /跟进中/ }).click();
  const { list: [{ id }] } = (await (await loaded).json()).data;
  const follow = page.getByRole('button', { name: '跟进', exact: true }).first();
  await expect(follow).toBeVisible();
  await manager('workOrder/workProcess', { work_id: id, state: '2', link_man: '苏芮', link_tel: '13800000000', content: '已解决' });
  await follow.click();
  const order = page.locator('page-question-details');
  await expect(order).toContainText('已关闭');
  await expect(order.getByRole('button', { name: '提交' })).toHaveCount(0);
});
