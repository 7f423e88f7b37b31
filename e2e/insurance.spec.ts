/*
 * Drives the issuing of a car's insurance and the quotation form in a browser, asserting on what
 * the page shows and on one request body. Each test signs in by role, works through a form and
 * reads its fields back. failNext is called shortly before the step whose request it targets, so
 * its place in the order matters. The first test follows one VIN from the list into the form and
 * back, the second checks which entries survive leaving a page.
 */
import { back, expect, pick, test } from './phone.ts';

test('a sold car is handed to the partner, or gets a policy issued elsewhere, which can be looked at', async ({ page, signIn, failNext }) => {
  test.setTimeout(90_000);
  await signIn('insurer');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /保险出单/ }).click();
  const list = page.locator('page-insurance');
  const quickQuote = page.locator('insurance-float-button .handle');
  const row = list.locator('order-row').first();
  // Dropping the four characters of the label leaves the bare number, so "VIN:AB12" gives "AB12".
  // It is read now because row means whichever order stands first at that moment, and this car
  // leaves the list later.
  const vin = (await row.getByText('VIN:').textContent())!.slice(4);
  await expect(quickQuote).toBeVisible();

  await row.getByRole('button', { name: 'VEXA出保' }).click();
  await page.getByRole('button', { name: '是', exact: true }).click();
  await expect(page.frameLocator('iframe[title="网页"]').getByText(vin)).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click();

  await failNext('/assistant/api/v1/getCompany', { status: 503 });
  await row.getByRole('button', { name: '线下出保' }).click();
  const form = page.locator('page-offline-guarantee');
  await expect(form.getByLabel('VIN码')).toHaveValue(vin);
  await expect(quickQuote).toHaveCount(0);
  // Zero is a premium like any other and must not count as an empty field: the finished row has to
  // show "¥ 0" further down.
  await form.getByLabel('总保费').fill('0');
  await form.getByRole('button', { name: '续保' }).click();
  await form.getByRole('button', { name: '保险公司' }).click();
  await pick(page, '云岭财险');
  await form.getByRole('button', { name: '签约时间' }).click();
  await expect(form.locator('.save')).not.toHaveClass(/ready/);
  await pick(page);
  await failNext('/assistant/api/v1/saveInsurance', { body: { code: 409, msg: '保单号重复' } });
  await form.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保单号重复')).toBeVisible();
  // The refusal leaves the form open with its entries, so pressing the same button again is
  // enough.
  await form.getByRole('button', { name: '保存' }).click();
  await expect(form).toHaveCount(0);

  await expect(list.getByText(vin)).toHaveCount(0);
  await list.getByRole('tab', { name: '已完成' }).click();
  const issued = list.locator('order-row').filter({ hasText: vin });
  await expect(issued).toContainText('总保费：¥ 0');
  await failNext('/assistant/api/v1/getDetails', { status: 503 });
  await issued.getByRole('button', { name: '查看详情' }).click();
  await form.getByRole('button', { name: '重新加载' }).click();
  await expect(form.getByRole('button', { name: '保险公司' })).toContainText('云岭财险');
  await expect(form.getByRole('button', { name: '续保' })).toHaveAttribute('aria-pressed', 'true');
  // A count of zero would also hold for a form that is still empty, so this comes after the
  // insurer and the renewal are seen to be loaded.
  await expect(form.locator('ion-content :is(input, button):enabled')).toHaveCount(0);
});

test('a quotation keeps what is entered beside the car, and ends with the code to sign', async ({ page, signIn, failNext }) => {
  test.setTimeout(90_000);
  await signIn('consultant');
  await page.goto('/?phone#/quoted');
  await page.reload();
  const quote = page.locator('page-quoted');
  await quote.getByLabel('客户姓名').fill('安然');
  await quote.getByLabel('其他').last().fill('300');
  await expect(quote.getByLabel('其他').first()).toHaveValue('');
  // The third box is ticked before the first, yet the request below lists 15101 before 15103: the
  // order of ticking must not show in the body.
  await quote.getByRole('checkbox').nth(2).check();
  await quote.getByRole('checkbox').first().check();

  const [model, color] = [quote.getByRole('button', { name: '车型' }), quote.getByRole('button', { name: '车辆颜色' })];
  const picker = page.locator('page-modelSelection');
  const pickModel = async () => {
    await model.click();
    await picker.getByRole('button', { name: '保存' }).click();
    await expect(picker).toHaveCount(0);
    await expect(model).not.toContainText('选择');
  };
  // Waiting starts before the click that causes the request, or a quick answer could be missed.
  const colors = page.waitForResponse(/vehicle\/colors/);
  await pickModel();
  await colors;
  await failNext('/assistant/api/v1/vehicle/colors', { status: 503 });
  await pickModel(); // the colours are kept, since it is the same car
  await color.click();
  await pick(page);
  await expect(color).not.toContainText('选择');
  await model.click();
  await expect(picker).toBeVisible();
  // Leaving the picker without saving clears the model and, with it, the colour. That is why both
  // are empty strings in the request below.
  await back(page);
  await expect(picker).toHaveCount(0);
  await expect(model).toContainText('选择');
  await expect(color).toContainText('选择');

  const saved = page.waitForRequest(/saveDelivery$/);
  await quote.getByRole('button', { name: '确认' }).click();
  expect((await saved).postDataJSON()).toEqual({
    color: '', custName: '安然', model: '', registryMaterials: '15101,15103', vehicleAccessories: '', vehicleAppearance: '',
    vehicleFunction: '', vehicleInteriors: '', vehicleWarranty: '',
  });
  const code = page.getByText('扫码打开小程序签字');
  await expect(code).toBeVisible();
  await back(page);
  await expect(code).toHaveCount(0);
  await expect(quote.getByLabel('其他').last()).toHaveValue('300');
  // Click and check are retried as a pair, so a click that opens nothing is repeated. The 700 ms
  // limit keeps one failed try short.
  await expect(async () => {
    await quote.getByRole('button', { name: '确认' }).click();
    await expect(code).toBeVisible({ timeout: 700 });
  }).toPass();
  await code.click();
  await expect(quote).toHaveCount(0);
});
