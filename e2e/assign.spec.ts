/*
 * Follows a customer or a test drive from the customer's page to another employee, and checks the
 * posted request and which pages remain open. A hand-over passes through a box that asks how, a
 * picker of employees and a card that asks for a last confirmation; the request leaves from the
 * card. Some answers are delayed or refused to show that the last choice counts and that a failure
 * loses nothing. The final test covers a neighbouring list, where a customer is chosen for a
 * visitor.
 */
import type { Locator, Page } from '@playwright/test';
import { day } from '../demo/clock.ts';
import { expect, pick, test } from './phone.ts';

const api = '/assistant/api/v1';
const customers = (page: Page) => page.locator('page-potential-customer-follow');
const hub = (page: Page) => page.locator('page-customerDetails');
const picker = (page: Page) => page.locator('page-clueAddressList');
const card = (page: Page) => page.getByRole('alertdialog', { name: '分配给' });
/**
 * Takes the part to search in, because box, picker and card have a button of the same name and can
 * be in the document together.
 */
const confirm = (part: Locator) => part.getByRole('button', { name: '确定' }).click();

async function openCustomer(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: '潜客跟进' }).click();
  await customers(page).locator('customer-row button').first().click();
  // The heading shows that the customer's data has arrived, so the tests can go on to use it.
  await expect(hub(page).locator('customer-profile h2')).toBeVisible();
}

/**
 * Hands nothing over yet. It ends with the card open, which the test must confirm itself.
 */
async function choose(page: Page, employee: string) {
  await picker(page).getByRole('radio', { name: employee }).click();
  await confirm(picker(page));
}

test('an invitation that the customer has by now fixes the date, also when it is known late', async ({ page, signIn }) => {
  await signIn('manager');
  let invited = day(1);
  // The first request is answered with tomorrow, later ones with the day in three days, each after
  // 1.5 seconds. The card is confirmed without waiting for them, so the expected `day(3)` proves
  // that the hand-over asks again and waits for the answer.
  await page.route(/getPotentialCustReceptionTask/, async route => {
    const json = { code: 200, data: [{ INVITATIONS_RESULT: `${invited} 00:00:00` }] };
    invited = day(3);
    await page.waitForTimeout(1500);
    await route.fulfill({ json });
  });
  await openCustomer(page);
  await hub(page).getByRole('button', { name: '调拨' }).click();
  await page.getByRole('button', { name: '邀约调拨' }).click();
  await confirm(page.locator('transfer-box'));
  await choose(page, '林禾');
  const request = page.waitForRequest(/potentialCustomerAssign/);
  await confirm(card(page));
  // The answer has a time, `00:00:00`, but the date is posted without it.
  expect((await request).postDataJSON()).toMatchObject({ invitationTime: day(3) });
});

// `sent` holds the fields that differ between the two ways. By invitation, the date left untouched
// in the box must be today's.
for (const { how, byInvitation, sent } of [
  { how: 'at once', byInvitation: false, sent: { transferInvitation: 10041001 } },
  { how: 'by invitation', byInvitation: true, sent: { transferInvitation: 10041002, invitationTime: day() } },
]) {
  test(`a customer is handed over ${how}`, async ({ page, signIn }) => {
    await signIn('manager');
    await openCustomer(page);
    // Read now, since the customer's page closes after the hand-over and the list is searched for
    // this name at the end.
    const name = (await hub(page).locator('customer-profile h2').textContent())!.trim();
    await hub(page).getByRole('button', { name: '调拨' }).click();
    if (byInvitation) {
      await page.getByRole('button', { name: '邀约调拨' }).click();
    }
    await confirm(page.locator('transfer-box'));

    // Confirming without an employee must give a hint and leave the picker open.
    await confirm(picker(page));
    await expect(page.getByText('请选择顾问')).toBeVisible();
    await choose(page, '林禾');
    await expect(card(page)).toContainText('林禾');
    const request = page.waitForRequest(/potentialCustomerAssign/);
    await confirm(card(page));
    expect((await request).postDataJSON()).toMatchObject({ consultantId: 7001, consultantName: '林禾', ...sent });
    await expect(page.getByText('操作成功')).toBeVisible();
    await expect(hub(page)).toHaveCount(0);

    // Leaves the list and opens it again, so the check is made on a list that has been opened
    // anew.
    await customers(page).getByRole('button', { name: '返回' }).click();
    await page.getByRole('button', { name: '潜客跟进' }).click();
    // Waits for a row first. On a list that is still empty, the count of zero below would pass
    // without proving anything.
    await expect(customers(page).locator('customer-row').first()).toBeVisible();
    await expect(customers(page).getByRole('button', { name, exact: true })).toHaveCount(0);
  });
}

test('a hand-over from a notification closes the customer, and leaves the form below as it was', async ({ page, signIn }) => {
  await signIn('manager');
  await openCustomer(page);
  await hub(page).locator('sales-toolbar .right button').click();
  // Text that isn't saved marks the lower form. If that page were closed or loaded again, the text
  // would be gone at the end.
  await page.getByRole('textbox', { name: '姓名' }).fill('还没有保存');
  await page.evaluate(() => window.demoPhone!.notify({ text: '客户有新的跟进', url: 'CustomerDetails', custId: '100006' }));
  await page.getByText('客户有新的跟进').click();
  // The notification opens a second customer page above the first. From here on, `last()` means
  // the upper one.
  await expect(hub(page)).toHaveCount(2);
  await hub(page).last().getByRole('button', { name: '调拨' }).click();
  await confirm(page.locator('transfer-box'));
  await choose(page, '孟舟');
  await confirm(card(page));
  await expect(picker(page)).toHaveCount(0);
  await expect(hub(page)).toHaveCount(1);
  await expect(page.getByRole('textbox', { name: '姓名' })).toHaveValue('还没有保存');
});

test('a refused hand-over says why, and one without an answer can be confirmed again', async ({ page, signIn, failNext }) => {
  await signIn('manager');
  await openCustomer(page);
  await hub(page).getByRole('button', { name: '调拨' }).click();
  await confirm(page.locator('transfer-box'));
  // A refusal with a message closes the card but keeps the employee checked in the picker, so
  // another one can be chosen.
  await failNext(`${api}/potentialCustomerAssign`, { body: { code: 409, msg: '该顾问已满额' } });
  await choose(page, '林禾');
  await confirm(card(page));
  await expect(page.getByText('该顾问已满额')).toBeVisible();
  await expect(card(page)).toBeHidden();
  await expect(picker(page).getByRole('radio', { name: '林禾' })).toBeChecked();

  // Without a usable answer the card stays open instead, and confirming it again is enough. That
  // second request gets the normal answer.
  await failNext(`${api}/potentialCustomerAssign`, { status: 502 });
  const failed = page.waitForResponse(/potentialCustomerAssign/);
  await confirm(picker(page));
  await confirm(card(page));
  await failed;
  await expect(page.getByText('网络异常')).toBeVisible();
  await expect(card(page)).toContainText('林禾');
  await confirm(card(page));
  await expect(hub(page)).toHaveCount(0);
});

test('a test drive is given to a specialist of the region that was chosen last', async ({ page, signIn, failNext }) => {
  async function chooseCity(name: string) {
    await page.locator('ion-picker-column-option', { hasText: name }).click();
    await page.getByRole('button', { name: '确认' }).click();
  }
  await signIn('testdrive');
  // Switches the setting on in the menu stored by the sign-in, so it has to run after `signIn` and
  // before the customer is opened.
  await page.evaluate(() => {
    const menu = JSON.parse(localStorage.getItem('menu')!);
    menu.dealerConfigs.find(({ configName }: { configName: string }) => configName === 'testDriveAllocationAll').configValue = 'true';
    localStorage.setItem('menu', JSON.stringify(menu));
  });
  await openCustomer(page);
  await hub(page).getByRole('button', { name: '试驾' }).click();
  await page.getByRole('button', { name: '否' }).click();
  // The stores of the first region take two seconds, and the second region is chosen meanwhile.
  // The picker must show 云汀店 and keep it.
  await failNext(`${api}/getStoreInformation`, { delay: 2000 });
  const late = page.waitForResponse(/getStoreInformation/);
  await chooseCity('北屿市');
  await picker(page).getByRole('button', { name: '省市' }).click();
  await chooseCity('云汀市');
  await expect(picker(page).locator('nav')).toHaveText('云汀店');
  await (await late).finished();
  await page.waitForTimeout(100);
  await expect(picker(page).locator('nav')).toHaveText('云汀店');

  await choose(page, '戴萱');
  await page.getByRole('button', { name: '试驾时间' }).click();
  // A year other than the current one proves that the picked date is sent, not a default. If this
  // year were 2030, `taskDate` would have to start with 2031.
  const nextYear = String(Number(day().slice(0, 4)) + 1);
  await pick(page, nextYear);
  await confirm(page.locator('drive-day'));
  const request = page.waitForRequest(/task\/allocation/);
  await expect(card(page)).toContainText('戴萱');
  await confirm(card(page));
  expect((await request).postDataJSON()).toMatchObject({ driveAttachName: '戴萱', taskDate: expect.stringMatching(`^${nextYear}/../.. 00:00$`) });
  await expect(customers(page)).toBeVisible();
  await expect(hub(page)).toHaveCount(0);
});

test('employees without a name or an id are listed, and a region without stores changes nothing', async ({ page, signIn, failNext }) => {
  await signIn('testdrive');
  await page.evaluate(() => {
    const menu = JSON.parse(localStorage.getItem('menu')!);
    menu.dealerConfigs.find(({ configName }: { configName: string }) => configName === 'testDriveAllocation').configValue = 'true';
    menu.dealerConfigs.find(({ configName }: { configName: string }) => configName === 'testDriveAllocationAll').configValue = 'true';
    localStorage.setItem('menu', JSON.stringify(menu));
  });
  await openCustomer(page);
  await hub(page).getByRole('button', { name: '试驾' }).click();
  await page.getByRole('button', { name: '否' }).click();
  // One employee has no id, one has no name and one has both. All three must be listed.
  const info = [{ userName: '没有编号' }, { unionId: 7008, userName: null }, { unionId: 7009, userName: '戴萱' }];
  await failNext(`${api}/dealer/employeesNew/driveAttach`, { body: { code: 200, data: [{ dealerCode: 'S02', info }] } });
  await page.getByRole('button', { name: '确认' }).click();
  const choices = picker(page).getByRole('radio');
  await expect(choices).toHaveCount(3);
  // With nothing chosen yet, the employee without an id must not count as the chosen one.
  await expect(picker(page).getByRole('radio', { checked: true })).toHaveCount(0);
  await choices.last().click();

  // An empty list gets the app's own message, and a refusal shows the message of the answer. In
  // both cases the employee checked before must stay checked.
  for (const [answer, told] of [[{ code: 200, data: [] }, '该地区没有可选的门店'], [{ code: 409, msg: '地区已停用' }, '地区已停用']] as const) {
    await failNext(`${api}/getStoreInformation`, { body: answer });
    await picker(page).getByRole('button', { name: '省市' }).click();
    await page.getByRole('button', { name: '确认' }).last().click();
    await expect(page.getByText(told)).toBeVisible();
    await expect(choices.last()).toBeChecked();
  }
});

test('a new list of customers clears the one chosen for a visitor', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.goto('/?phone#/relevanceCustomer');
  // An address that differs only after the `#` doesn't load the document again. Reloading makes
  // the app start on this page.
  await page.reload();
  const choices = page.getByRole('radio');
  await expect(choices).toHaveCount(20); // ten rows don't fill the screen, so the next page loads at once
  // Choosing the second row and then the first must leave one checked, not two.
  await choices.nth(1).click();
  await choices.first().click();
  await expect(page.getByRole('radio', { checked: true })).toHaveCount(1);
  await expect(choices.first()).toBeChecked();

  const box = page.getByPlaceholder('搜索');
  await page.getByRole('button', { name: '搜索' }).click();
  await box.fill('13800000006');
  await expect(choices).toHaveCount(1);
  // Clearing the search brings back all 20 rows, among them the one that was checked. It must not
  // be checked again.
  await page.getByRole('button', { name: '清除' }).click();
  await expect(choices).toHaveCount(20);
  await expect(page.getByRole('radio', { checked: true })).toHaveCount(0);
});
