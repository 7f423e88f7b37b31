/*
 * Drives the form for follow-up records through a real page, and checks what the screen shows as
 * well as the JSON that is posted. The usual path runs from the customer list over the customer's
 * page to the form, which closes after a successful save and uncovers the customer's page with its
 * history. Expected dates come from the demo's own clock, counted in days from today, so they hold
 * on whichever day the tests run. Answers are delayed, refused or broken on purpose to show that
 * the form posts what was chosen last. A request must be awaited before the click that sends it.
 */
import type { Page } from '@playwright/test';
import { day } from '../demo/clock.ts';
import { back, expect, test } from './phone.ts';

const api = '/assistant/api/v1';
const saving = `${api}/modifyFollowInfo`;
const form = (page: Page) => page.locator('page-addRecord').last();
const hub = (page: Page) => page.locator('page-customerDetails');
const list = (page: Page) => page.locator('page-potential-customer-follow');
/**
 * A name given as a string matches a part of the button's name, so a row is found by its label
 * even after a value has been added to it.
 */
const row = (page: Page, name: string) => form(page).getByRole('button', { name });
/**
 * Sees only requests sent after the call. The tests therefore call it first, keep the promise,
 * click save and await the promise last.
 */
const body = async (page: Page) => (await page.waitForRequest(`**${saving}`)).postDataJSON();

/**
 * Presses one option in each named group, in the order in which the object lists them. Put the
 * result before the level where the level's date depends on the result.
 */
async function choose(page: Page, choices: Record<string, string>) {
  for (const [name, option] of Object.entries(choices)) {
    // Without `exact`, a level such as A would match any option with that letter in its name, in
    // either case, and the click would fail on several matches.
    await form(page).getByRole('group', { name }).getByRole('button', { name: option, exact: true }).click();
  }
}

/** Opens the form for the first customer in the list, and fills in what every record needs. */
async function openForm(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: '潜客跟进' }).click();
  await list(page).locator('customer-row button').first().click();
  await hub(page).getByRole('button', { name: '添加跟进记录' }).click();
  await choose(page, { 沟通方式: '电话', 集团车客户: '否' });
  await form(page).getByPlaceholder('输入内容').fill('周末带家人来看车');
}

test.beforeEach(({ signIn }) => signIn('consultant'));

// `result` is the option to press, `fill` answers what the form asks for that result, and
// `history` is the text that the newest entry must show afterwards.
for (const { result, fill, history } of [
  {
    result: '待定',
    history: '没时间/在外地',
    // Level A proposes a date four days from today by itself. The reason is picked by hand, and it
    // is the reason, not the result, that the history shows.
    async fill(page: Page) {
      await choose(page, { 意向级别: 'A' });
      await expect(row(page, '下次跟进日期')).toContainText(day(4));
      await row(page, '未到店原因').click();
      await page.locator('ion-picker-column-option', { hasText: '没时间/在外地' }).click();
      await page.getByRole('button', { name: '确认' }).click();
    },
  },
  {
    result: '邀约到店',
    history: '邀约到店',
    // Confirming the picker untouched must give today as the day of the visit.
    async fill(page: Page) {
      await choose(page, { 意向级别: 'H' });
      await row(page, '预约到店时间').click();
      await page.getByRole('button', { name: '确定' }).click();
      await expect(row(page, '预约到店时间')).toContainText(day());
    },
  },
  {
    result: '战败',
    history: '选择购买其他品牌(品牌喜爱)',
    // Both pickers are confirmed as they open, so this relies on a reason and a vehicle being
    // preselected. No level is chosen for a lost customer.
    async fill(page: Page) {
      await row(page, '战败原因').click();
      await page.getByRole('button', { name: '确认' }).click();
      await row(page, '战败车型').click();
      await page.locator('page-defeatModel').getByRole('button', { name: '确定' }).click();
      await expect(row(page, '战败车型')).toContainText('-');
    },
  },
]) {
  test(`the result ${result} is recorded and shows on the customer's page`, async ({ page }) => {
    await openForm(page);
    await choose(page, { 跟进结果: result });
    // Runs after the result has been chosen, since the rows that it fills in differ from result to
    // result.
    await fill(page);
    await row(page, '保存').click();
    await expect(page.getByText('保存成功！')).toBeVisible();
    // Waits until the form has gone, so that the history is read from the customer's page after
    // the save.
    await expect(form(page)).toHaveCount(0);
    const newest = hub(page).locator('customer-records li').first();
    await expect(newest).toContainText('周末带家人来看车');
    await expect(newest).toContainText(history);
    await back(page);
    await expect(list(page).locator('customer-row').first()).toBeVisible();
  });
}

test('a second record can follow at once', async ({ page }) => {
  const save = async () => {
    await choose(page, { 跟进结果: '待定', 意向级别: 'A' });
    await expect(row(page, '下次跟进日期')).toContainText(day(4));
    await row(page, '保存').click();
    await expect(form(page)).toHaveCount(0);
  };
  await openForm(page);
  // Holds each request for the customer's details for a second, so that the second form is opened
  // and filled in while such a request may still be under way. It is set after `openForm`, which
  // would otherwise be slowed down, too.
  await page.route(/queryCustomerDetailNew/, async route => {
    await page.waitForTimeout(1000);
    await route.continue();
  });
  await save();
  await hub(page).getByRole('button', { name: '添加跟进记录' }).click();
  await choose(page, { 沟通方式: '电话', 集团车客户: '否' });
  await form(page).getByPlaceholder('输入内容').fill('又来电话了');
  await save();
  await expect(hub(page).locator('customer-records li').first()).toContainText('又来电话了');
  // Waits for handlers that are still holding a request. One that went on after the end of the
  // test would act on a closed page.
  await page.unrouteAll({ behavior: 'wait' });
});

test('a record never brings back the vehicle that the profile has changed', async ({ page, failNext }) => {
  await openForm(page);
  await row(page, '返回').click();
  await hub(page).getByRole('button', { name: '编辑资料' }).click();
  await page.getByRole('button', { name: '意向车型' }).click();
  await page.locator('page-modelSelection nav button').last().click();
  await page.locator('page-modelSelection .columns > div button').last().click();
  await page.locator('page-modelSelection').getByRole('button', { name: '保存' }).click();
  await expect(page.locator('page-modelSelection')).toHaveCount(0);
  // Read from the profile before it is saved, so the test needn't know the name of the last
  // vehicle in the list.
  const chosen = (await page.getByRole('button', { name: '意向车型' }).locator('output').textContent())!;
  // The details come back after three seconds, and then as an error. The form opened meanwhile
  // can't learn the new vehicle from them, and must show it all the same.
  await failNext(`${api}/potential/follow/100001/queryCustomerDetailNew`, { delay: 3000, status: 502 });
  await page.locator('page-editPotential').getByRole('button', { name: '保存' }).click();
  await expect(page.locator('page-editPotential')).toHaveCount(0);
  await hub(page).getByRole('button', { name: '添加跟进记录' }).click();
  await expect(row(page, '意向车型')).toContainText(chosen);
});

test('a save waits for what the form still asks, and the date goes with the result', async ({ page, failNext }) => {
  // The answer about group cars takes three seconds and is empty. The test never answers that
  // question, yet the record must carry `groupCarCustomers: 2`.
  await failNext(`${api}/dealer/configs/key/enableGroupCarCustomers`, { delay: 3000, body: { code: 200, data: [] } });
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: '潜客跟进' }).click();
  await list(page).locator('customer-row button').first().click();
  await hub(page).getByRole('button', { name: '添加跟进记录' }).click();
  await choose(page, { 沟通方式: '电话', 跟进结果: '邀约到店', 意向级别: 'C' });
  await form(page).getByPlaceholder('输入内容').fill('周末带家人来看车');
  // Changing the result must renew the date as well: level C was chosen for an invitation, and now
  // has to propose 15 days.
  await choose(page, { 跟进结果: '待定' });
  await expect(row(page, '下次跟进日期')).toContainText(day(15)); // half as long for somebody who is coming to the store
  // Save is pressed while the date for level A is still on its way. Posting at once would send the
  // 15 days of level C instead of the 4 of level A.
  await failNext(`${api}/nextFollowupDate`, { delay: 1000 });
  await choose(page, { 意向级别: 'A' });
  const saved = body(page);
  await row(page, '保存').click();
  expect(await saved).toMatchObject({ followDate: day(4), groupCarCustomers: 2 });
});

test('the date that a level proposes goes with that level only', async ({ page, failNext }) => {
  await openForm(page);
  await choose(page, { 跟进结果: '待定', 意向级别: 'C' });
  await expect(row(page, '下次跟进日期')).toContainText(day(15));

  // Delays the answer for level B alone. The loading text shows that B is being asked for before A
  // is chosen, so two answers compete and the one for B comes last.
  await failNext(`${api}/nextFollowupDate`, { delay: 1000 });
  await choose(page, { 意向级别: 'B' });
  await expect(row(page, '下次跟进日期')).toContainText('加载中');
  await choose(page, { 意向级别: 'A' });
  await expect(row(page, '下次跟进日期')).toContainText(day(4));
  // Outlasts the delay of 1000 ms. By then the date for B has arrived, and it must not replace the
  // four days of A.
  await page.waitForTimeout(1200);
  await expect(row(page, '下次跟进日期')).toContainText(day(4));

  // No date is proposed this time, so it is picked by hand. Pressing H a second time must not
  // clear the level: the record still goes out with the code of H and tomorrow's date.
  await failNext(`${api}/nextFollowupDate`, { status: 502 });
  await choose(page, { 意向级别: 'H' });
  await row(page, '下次跟进日期').click();
  await page.getByRole('button', { name: '确定' }).click();
  await choose(page, { 意向级别: 'H' });
  const saved = body(page);
  await row(page, '保存').click();
  expect(await saved).toMatchObject({ intentionLevel: '15191010', followDate: day(1) });
});

test('a refused record keeps what was typed, and is saved once', async ({ page, failNext }) => {
  await openForm(page);
  // Nothing may be saved yet, as the result is missing. The form has to stay open for the steps
  // that follow.
  await row(page, '保存').click();
  await choose(page, { 跟进结果: '战败' });
  await row(page, '战败原因').click();
  await page.getByRole('button', { name: '确认' }).click();
  await failNext(saving, { body: { code: 500, msg: '该客户正在审核' } });
  await row(page, '保存').click();
  await expect(page.getByText('该客户正在审核')).toBeVisible();

  await choose(page, { 跟进结果: '待定', 意向级别: 'A' });
  await expect(row(page, '下次跟进日期')).toContainText(day(4));
  // Answers once with a web page and status 200, as a network with a login page does. The form
  // must take this for a network error, not for a success.
  await page.route(`**${saving}`, route => route.fulfill({ contentType: 'text/html', body: '<p>请登录网络</p>' }), { times: 1 });
  await row(page, '保存').click();
  await expect(page.getByText('网络异常')).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);
  const saves: unknown[] = [];
  // Listens from here on, so the two failed attempts above aren't counted.
  page.on('request', request => request.url().includes(saving) && saves.push(request.postDataJSON()));
  // Both clicks happen in one go inside the page, before it can redraw or disable the button. The
  // form itself has to ignore the second one.
  await row(page, '保存').evaluate((button: HTMLElement) => [1, 2].forEach(() => button.click()));
  await expect(form(page)).toHaveCount(0);
  // The array must match in length, too, so this also proves that one record was sent. It still
  // has the remark typed at the start and a `defeatReasonId`, though the result is no longer 战败.
  expect(saves).toMatchObject([{ remarks: '周末带家人来看车', contact: '15161001', contactCode: '15161001', defeatReasonId: '1001' }]);
});

test('pickers and the album come back to the form as it was', async ({ page }) => {
  const pick = async (place: number, picture: string) => {
    await form(page).getByRole('button', { name: '上传图片' }).nth(place).click();
    await page.getByRole('button', { name: picture }).click();
  };
  const stored = form(page).locator('picture-slot img');
  await openForm(page);
  await choose(page, { 跟进结果: '待定', 意向级别: 'A' });
  await pick(0, '车辆');
  await expect(stored).toHaveCount(1);
  // Leaving the album without a picture adds none: one is stored before, and two after the next
  // pick.
  await pick(0, '取消');
  await pick(1, '人脸');
  await expect(stored).toHaveCount(2);

  const vehicle = await row(page, '意向车型').textContent();
  await row(page, '意向车型').click();
  await expect(page.locator('page-modelSelection')).toBeVisible();
  await back(page);
  // Going back from the vehicle page must change nothing, whereas saving there, as below, must
  // change the row.
  await expect(row(page, '意向车型')).toHaveText(vehicle!);
  await row(page, '意向车型').click();
  await page.locator('page-modelSelection nav button').last().click();
  await page.locator('page-modelSelection .columns > div button').last().click();
  await page.getByRole('button', { name: '保存' }).last().click();
  await expect(row(page, '意向车型')).not.toHaveText(vehicle!);

  const saved = body(page);
  await row(page, '保存').click();
  const { dmsFileUrls, intentionModel, defeatModel, followResult, remarks } = await saved;
  expect({ followResult, remarks }).toEqual({ followResult: '待定', remarks: '周末带家人来看车' });
  expect(dmsFileUrls).toEqual([expect.stringContaining('/pictures/'), expect.stringContaining('/pictures/')]);
  expect(defeatModel).toBe(intentionModel);
  // The click is a check as well: it fails unless the history offers the photos of a record.
  await hub(page).getByRole('button', { name: '查看照片' }).first().click();
});

test('a group-car customer is handed to their consultant', async ({ page }) => {
  await openForm(page);
  await choose(page, { 集团车客户: '是' });
  // A list of patterns must match in number and order, so these two rows are all that remains of
  // the form.
  await expect(form(page).locator('form-row, pick-row')).toHaveText([/集团车客户/, /意向车型/]);
  await row(page, '分配').click();
  await page.getByRole('radio').first().click();
  await page.locator('page-clueAddressList sales-toolbar').getByRole('button', { name: '确定' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click();
  await expect(hub(page)).toHaveCount(0);
  await expect(list(page)).toBeVisible();
});

test('a record of a reception is about the visit, and its ways out lead past the reception', async ({ page }) => {
  async function save() {
    await choose(page, { 跟进结果: '待定', 意向级别: 'A' });
    await expect(row(page, '下次跟进日期')).toContainText(day(4));
    await expect(row(page, '未到店原因')).toHaveCount(0);
    await form(page).getByPlaceholder('输入内容').fill('到店看了车');
    const saved = body(page);
    await row(page, '保存').click();
    expect(await saved).toMatchObject({ id: expect.any(String), receptionRecordId: '800001', contact: '15161008', groupCarCustomers: 2 });
    await expect(page.getByText('保存成功！')).toBeVisible();
  }
  await openForm(page);
  // Keeps the form's page class from the running app, because the reception part below pushes that
  // page itself. The handle stays usable after the form has been closed.
  const component = await page.evaluateHandle(async () => (await document.querySelector('page-addRecord')!.closest('ion-nav')!.getActive())!.component);
  for (const opened of [form(page), hub(page), list(page)]) {
    await opened.getByRole('button', { name: '返回' }).click();
  }
  const visits = page.locator('page-passenger-flow-reception');
  const reception = page.locator('page-FlowDetails');
  // Tries both ways out, returning and saving. Each must close the reception along with the form
  // and end at the list of visits.
  for (const leave of [() => row(page, '返回').click(), save]) {
    await page.getByRole('button', { name: '客流接待' }).click();
    await visits.locator('reception-row').getByRole('button', { name: '接待', exact: true }).first().click();
    await expect(reception.getByRole('group', { name: '进店目的' })).toBeVisible();
    // the reception form opens it in the same way, once it has saved the visit
    await component.evaluate(async record => {
      const customer = { potentialCustomersId: '100006', userId: '100006', carInfo: { model: '3011', modelName: '岚风 1.5T 舒适型' } };
      const params = { ...customer, receptionRecordId: '800001', addRecordBack: true };
      await document.querySelector('page-FlowDetails')!.closest('ion-nav')!.push(record, { params });
    });
    // These are all the choices for a visit: one way of contact, two results without 战败, and the
    // five levels.
    await expect(form(page).locator('choice-chips button')).toHaveText(['到店接待', '待定', '邀约到店', 'N', 'H', 'A', 'B', 'C']);
    await leave();
    await expect(reception).toHaveCount(0);
    await expect(visits).toBeVisible();
    // Leaves the list of visits, so that the next round can open it from the same place.
    await back(page);
  }
});
