/*
 * Takes a car from the stock through sale, exchange and assignment to a person, and in a second
 * test through delivery, signature and push. Orders are first found by position, then by VIN,
 * because a row changes tabs as its state changes. Nearly every saving step is tried once with a
 * refused or failed answer and then repeated, which checks that the form keeps its contents.
 * Requests are awaited from before the click that sends them, and their bodies are compared with
 * what was entered.
 */
import { day } from '../demo/clock.ts';
import { back, expect, pick, test } from './phone.ts';

/**
 * If today is in 2030, this is "2031", so a time picked with it differs visibly from one in the
 * current year.
 */
const nextYear = String(Number(day().slice(0, 4)) + 1);

test('a car of the stock is put on an order, which becomes a sale, exchanged and given to somebody to deliver', async ({ page, signIn, failNext }) => {
  test.setTimeout(90_000);
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /订单任务/ }).click();
  const list = page.locator('page-order');
  const order = list.locator('order-row').filter({ has: page.getByRole('button', { name: '配车' }) }).first();
  // Read before the click, since the locator stands for the first order that still offers 配车 and
  // will mean another one after the sale.
  const buyer = (await order.locator('.name').textContent())!;
  await order.getByRole('button', { name: '配车' }).click();

  const sale = page.locator('page-actual-sales-info');
  await expect(sale.getByLabel('姓名')).toHaveValue(buyer);
  await sale.getByLabel('微信号').fill('wx-100');
  await sale.getByRole('tab', { name: '车辆信息' }).click();
  const vin = sale.getByRole('button', { name: /^VIN/ });
  const engine = sale.locator('form-row').filter({ hasText: '发动机号' });
  await failNext('/assistant/api/v1/vehicle/getVehicleInfo', { body: { code: 200, data: { modelName: '别的车型', engineNumber: 'F0' } } });
  await vin.click();
  const picker = page.locator('page-vin');
  await picker.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('选择VIN与订单车型不符，确认是否继续配车？')).toBeVisible();
  // Declining a car of another model leaves the field as it was, without a VIN.
  await page.getByRole('button', { name: '否' }).click();
  await expect(vin).toContainText('选择');

  await vin.click();
  const second = picker.locator('.vehicle').nth(1);
  const wanted = (await second.locator('b').textContent())!;
  await picker.getByPlaceholder('搜索VIN后六位').click();
  // Either kind of input is accepted, and first() settles it when both locators match. Only the
  // last six characters are typed, as the field asks for.
  await picker.getByRole('searchbox').or(picker.locator('input')).first().fill(wanted.slice(-6));
  await expect(picker.locator('.vehicle')).toHaveCount(1);
  await picker.locator('.vehicle').click();
  // Cancelling ends the search and brings the full list back, but the vehicle chosen among the
  // results stays chosen, so saving takes it.
  await picker.getByRole('button', { name: '取消' }).click();
  await expect(picker.locator('.vehicle')).not.toHaveCount(1);
  await picker.getByRole('button', { name: '保存' }).click();
  await expect(vin).toContainText(wanted);
  await expect(engine).toContainText(`F${wanted.slice(-6)}`);

  await vin.click();
  await failNext('/assistant/api/v1/vehicle/getVehicleInfo', { status: 503, delay: 500 });
  await picker.getByRole('button', { name: '保存' }).click();
  // Turned into true or false at once, so that the expected timeout does not fail the test. The
  // full second outlasts the delayed answer of half a second, which also catches a sale sent just
  // after the failure.
  const sold = page.waitForRequest(/newInputActual/, { timeout: 1000 }).then(() => true, () => false);
  // A dispatched event reaches the button without Playwright's checks, even while something covers
  // it.
  await sale.locator('.save').dispatchEvent('click'); // the form still holds the old vehicle
  await expect(page.getByText('网络异常')).toBeVisible();
  expect(await sold).toBe(false);
  await expect(vin).toContainText(wanted);
  await sale.getByRole('tab', { name: '客户信息' }).click();
  await expect(sale.getByLabel('微信号')).toHaveValue('wx-100');
  await failNext('/assistant/api/v1/actualSales/combine/newInputActual', { body: { code: 409, msg: '该车已售出' } });
  await sale.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('该车已售出')).toBeVisible();
  await sale.getByRole('button', { name: '保存' }).click();
  await expect(sale).toHaveCount(0);

  await list.getByRole('tab', { name: /已配车/ }).click();
  const matched = list.locator('order-row').filter({ hasText: wanted });
  await matched.getByRole('button', { name: '换车' }).click();
  const exchange = page.locator('page-car-info');
  await exchange.getByRole('button', { name: /^VIN/ }).click();
  // The first vehicle is what the picker saves when nothing is tapped, so its VIN is noted as the
  // one to expect.
  const other = (await picker.locator('.vehicle b').first().textContent())!;
  await failNext('/assistant/api/v1/vehicle/getVehicleInfo', { status: 503 });
  await picker.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('网络异常')).toBeVisible();
  await exchange.getByRole('button', { name: '更改' }).click(); // sends nothing without the vehicle's data
  await exchange.getByRole('button', { name: /^VIN/ }).click();
  await expect(picker.locator('.vehicle').first()).toBeVisible();
  // Leaving the picker without saving is enough here: the engine number missing after the failure
  // is filled in for the vehicle already chosen.
  await back(page);
  await expect(exchange).toContainText(`F${other.slice(-6)}`);
  await failNext('/assistant/api/v1/combine/changeCarByOrder', { body: { code: 409, msg: '该车已售出' } });
  await exchange.getByRole('button', { name: '更改' }).click();
  await expect(page.getByText('该车已售出')).toBeVisible();
  await expect(page.getByText('更换车辆成功')).toHaveCount(0);
  await exchange.getByRole('button', { name: '更改' }).click();
  await expect(exchange).toHaveCount(0);
  const exchanged = list.locator('order-row').filter({ hasText: other });
  await expect(exchanged).toBeVisible();
  // The order now carries the other VIN, so no row with the first one may remain.
  await expect(matched).toHaveCount(0);

  // The delay keeps the loading indicator up long enough to be seen.
  await failNext('/assistant/api/v1/storeLogicAdjustment', { delay: 500 });
  await exchanged.getByRole('button', { name: '分配交车' }).click();
  await expect(page.locator('ion-loading')).toBeVisible();
  const persons = page.locator('page-delivery-person');
  await persons.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('请选择交车员')).toBeVisible();
  await persons.getByRole('button', { name: '唐桉' }).click();
  await persons.getByRole('button', { name: '确定' }).click();
  const time = page.locator('delivery-day');
  // Returns only after the button shows the new year, so a confirmation that follows does not run
  // ahead of the picked time.
  const pickTime = async () => {
    await time.getByRole('button', { name: /交车时间/ }).click();
    await pick(page, nextYear);
    await expect(time.getByRole('button', { name: /交车时间/ })).toContainText(nextYear);
  };
  // Confirming without a time must not close the dialog, since pickTime goes on working in it.
  await time.getByRole('button', { name: '确定' }).click();
  await pickTime();
  await failNext('/assistant/api/v1/saveDeliveryMission', { status: 503 });
  await time.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('网络异常')).toBeVisible();
  // Only the beginning of the time is fixed, as its remaining parts depend on when the test runs.
  const task = { consignorId: 7104, consignorName: '唐桉', consignorTime: expect.stringMatching(`^${nextYear}`) };
  const given = page.waitForRequest(/saveDeliveryMission$/);
  await time.getByRole('button', { name: '确定' }).click();
  expect((await given).postDataJSON()).toMatchObject(task);
  await expect(persons).toHaveCount(0);

  await exchanged.getByRole('button', { name: '重新分配' }).click();
  await persons.getByRole('button', { name: '唐桉' }).click();
  await persons.getByRole('button', { name: '确定' }).click();
  await pickTime();
  // Assigning a second time goes to the update address with the same fields, whereas the first
  // went to the save address.
  const givenAgain = page.waitForRequest(/updateDeliveryMission$/);
  await time.getByRole('button', { name: '确定' }).click();
  expect((await givenAgain).postDataJSON()).toMatchObject(task);
});

test('a car is delivered with a sheet, signed for and pushed to the buyer', async ({ page, signIn, request }) => {
  test.setTimeout(90_000);
  await signIn('delivery');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /交车任务/ }).click();
  const tasks = page.locator('page-delivery-task');
  const first = tasks.locator('order-row').first();
  const vin = (await first.getByText('VIN：').textContent())!.slice(4);
  // Found by VIN and not by position, the task stays the same one while it passes through the
  // three tabs.
  const task = tasks.locator('order-row').filter({ hasText: vin });
  await task.getByRole('button', { name: '确认' }).click();
  await page.getByRole('button', { name: '是', exact: true }).click();
  await expect(page.getByText('已接受交车任务')).toBeVisible();
  await tasks.getByRole('tab', { name: /待交车/ }).click();
  await task.getByRole('button', { name: '修改时间' }).click();
  await pick(page, nextYear);
  await expect(task.locator('footer')).toContainText(nextYear);
  await task.getByRole('button', { name: '交车' }).click();

  const sheet = page.locator('page-delivery-confirmation');
  await sheet.getByRole('button', { name: '推送' }).click();
  await expect(page.getByText('请先保存电子交车单')).toBeVisible();
  await sheet.getByRole('button', { name: '添加精品' }).click();
  const box = page.locator('accessory-box');
  await box.getByLabel('名称').fill('脚垫');
  await box.getByLabel('价格').fill('19.9');
  await box.getByRole('button', { name: '增加' }).click();
  await box.getByRole('button', { name: '增加' }).click();
  await box.getByRole('button', { name: '确定' }).click();
  // Two presses after the first piece make three, and 3 × 19.9 must read 59.7. Plain
  // floating-point multiplication would give 59.699999999999996.
  await expect(sheet.getByText('59.7元')).toBeVisible();
  await sheet.getByRole('checkbox').first().uncheck();
  // count is the number of pictures expected after adding one. The picture has to be visible
  // before saving, and the body of the save request is returned for comparison.
  const saveWithAnotherPicture = async (count: number) => {
    await sheet.getByRole('button', { name: '上传图片' }).click();
    await page.getByRole('button', { name: '相册' }).click();
    await page.getByRole('dialog', { name: '相册' }).getByRole('button', { name: '驾驶证' }).click();
    await expect(sheet.getByRole('button', { name: '查看图片' })).toHaveCount(count);
    const saved = page.waitForRequest(/saveDelivery$/);
    await sheet.getByRole('button', { name: '保存' }).click();
    await expect(page.getByText('扫码打开小程序签字')).toBeVisible();
    return (await saved).postDataJSON();
  };
  const { orderNo } = await saveWithAnotherPicture(1);
  await back(page);
  await expect(page.getByText('扫码打开小程序签字')).toHaveCount(0);
  // The first step back closes the code and the second the sheet. Each is awaited, so that the
  // next does not hit the wrong page.
  await back(page);
  await expect(sheet).toHaveCount(0);

  await task.getByRole('button', { name: '交车' }).click();
  await expect(sheet.getByRole('checkbox').first()).not.toBeChecked();
  await expect(sheet.getByText('59.7元')).toBeVisible();
  // The comma shows two pictures in one string: the earlier one was kept and the new one added,
  // under the same order number.
  expect(await saveWithAnotherPicture(2)).toMatchObject({ orderNo, vehiclePictures: expect.stringContaining(',') });
  // The signature is reported to the server directly, outside the page, by the order number taken
  // from the first save.
  await request.post('/demo/event', { data: { name: 'signDelivery', id: orderNo } });
  await page.getByText('扫码打开小程序签字').click();
  await tasks.getByRole('tab', { name: /已交车/ }).click();
  // Waits for the signature before pushing and leaves the sheet open, so the caller has to go back
  // before opening it again.
  const push = async (told: string) => {
    await task.getByRole('button', { name: '查看电子交车单' }).click();
    await expect(sheet).toContainText('电子交车单签名');
    await sheet.getByRole('button', { name: '推送' }).click();
    await expect(page.getByText(told)).toBeVisible();
  };
  await push('操作成功');
  await back(page);
  await expect(sheet).toHaveCount(0);
  await push('推送电子交车单成功');
  await expect(sheet.getByRole('button', { name: '已推送' })).toBeVisible();
});
