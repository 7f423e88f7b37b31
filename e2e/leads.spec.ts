/*
 * Follows sales leads through the office pages: washing, handing over, claiming, creating by hand,
 * settling collisions and reading as a manager. Shared helpers open an entry of the office page,
 * turn a picker, press choices in named groups and search a list, while the tests hold the order
 * of steps. A lead is remembered by the name or phone number read from the page, then looked up
 * again in the tab or list where it should have arrived. Answers are replaced through failNext to
 * test refusals, slow dates and missing fields.
 */
import type { Locator, Page } from '@playwright/test';
import { day } from '../demo/clock.ts';
import { back, expect, test } from './phone.ts';

const api = '/assistant/api/v1';
const lists = (page: Page) => page.locator('page-clues-into');
const wash = (page: Page) => page.locator('page-clue-wash');
const claims = (page: Page) => page.locator('page-clueClaim');
const tab = (page: Page, name: string) => page.getByRole('tab', { name });
/** By the name or the phone number. */
const row = (list: Locator, name: string) => list.locator('customer-row', { has: list.page().getByText(name, { exact: true }) });

async function open(page: Page, entry: string) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.locator('page-s-office').getByRole('button', { name: entry }).click();
}

async function turnTo(page: Page, name: string) {
  // The option is matched by part of its text, and a click needs exactly one match, so the name
  // passed must be unique among the options shown.
  await page.locator('ion-picker-column-option', { hasText: name }).click();
  await page.getByRole('button', { name: '确认' }).click();
}

async function choose(page: Page, choices: Record<string, string>) {
  for (const [name, option] of Object.entries(choices)) {
    // Entries are pressed in the order written. The exact match matters for levels such as A,
    // which would otherwise fit any button with that letter in its name.
    await page.getByRole('group', { name }).getByRole('button', { name: option, exact: true }).click();
  }
}

/** Opens the first lead of the selected tab and returns its name. */
async function washFirst(page: Page) {
  const first = lists(page).locator('customer-row').first();
  const name = (await first.locator('strong').textContent())!;
  await first.getByRole('button', { name: '清洗' }).click();
  // The name is read before the click and awaited in the form, so callers start typing only after
  // the lead has been loaded into it.
  await expect(wash(page).getByRole('textbox', { name: '姓名' })).toHaveValue(name);
  return name;
}

async function search(list: Locator, text: string) {
  await list.locator('sales-search .box').click();
  await list.getByPlaceholder('搜索').fill(text);
}

test('a lead is put off, found invalid, activated again and then a customer', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await open(page, '线索转化');
  const name = await washFirst(page);
  const phone = (await wash(page).locator('h2 small').textContent())!;
  await wash(page).getByPlaceholder('输入内容').fill('下周再联系');
  // The date answer is held back for half a second, so the save that follows can come before it.
  // The request must carry tomorrow all the same.
  await failNext(`${api}/getCurDateTime`, { delay: 500 });
  await choose(page, { 清洗结果: '待定' });
  // The request is recognised by a field of its body and not by its address. Requests without a
  // body yield null, which the optional access lets pass as no match.
  const putOff = page.waitForRequest(request => !!request.postDataJSON()?.inviteResult);
  await wash(page).getByRole('button', { name: '保存' }).click();
  expect((await putOff).postDataJSON()).toMatchObject({ inviteInDate: day(1) });
  await expect(wash(page)).toHaveCount(0);
  await expect(row(lists(page), phone)).toHaveCount(0);

  await search(lists(page), phone);
  // The search text stays in force when the tab changes, which is why a single row is expected
  // here.
  await tab(page, '待定').click();
  await expect(lists(page).locator('customer-row')).toHaveCount(1);
  await failNext(`${api}/getCurDateTime`, { delay: 20_000 }); // the form doesn't wait for it
  expect(await washFirst(page)).toBe(name);
  await expect(wash(page).locator('follow-ups')).toContainText('下周再联系');
  await choose(page, { 清洗结果: '无效' });
  await wash(page).getByRole('button', { name: '保存' }).click();
  // An invalid lead needs a reason and a region as well. The first save is stopped with this
  // message, and the next one goes through after both pickers were used.
  await expect(page.getByText('请填写必填项！')).toBeVisible();
  await wash(page).getByRole('button', { name: '无效原因' }).click();
  await turnTo(page, '不在可售区域');
  await wash(page).getByRole('button', { name: '实际意向省市' }).click();
  await turnTo(page, '无意向省市区');
  await wash(page).getByRole('button', { name: '保存' }).click();
  await expect(wash(page)).toHaveCount(0);

  await tab(page, '完成').click();
  await search(lists(page), phone);
  await expect(row(lists(page), name)).toContainText('无效');
  await row(lists(page), name).getByRole('button', { name: '激活' }).click();
  // An array demands exactly as many buttons as it has entries, so an activated lead offers this
  // one outcome and no other.
  await expect(page.getByRole('group', { name: '清洗结果' }).getByRole('button')).toHaveText(['有效']);
  await choose(page, { 清洗结果: '有效', 清洗后级别: 'A' });
  await wash(page).getByPlaceholder('输入内容').fill('客户想周末看车');
  await wash(page).getByRole('button', { name: '预计到店日期' }).click();
  // The date is confirmed as offered, hence today in the request below, unlike the tomorrow given
  // to a lead that is put off.
  await page.getByRole('button', { name: '确定' }).click();
  const request = page.waitForRequest(/clueActive/);
  await wash(page).getByRole('button', { name: '保存给我' }).click();
  expect((await request).postDataJSON()).toMatchObject({ consultantId: 7001, inviteInDate: day() });
  await expect(wash(page)).toHaveCount(0);

  await lists(page).getByRole('button', { name: '返回' }).click();
  await page.getByRole('button', { name: '潜客跟进' }).click();
  // The activated lead is now a customer, found here by the phone number noted at the start.
  await page.getByRole('tab', { name: '明日' }).click();
  await expect(page.locator('page-potential-customer-follow customer-row').first()).toContainText(phone);
});

test('where leads are washed for the whole country, one is handed to a colleague of another region', async ({ page, signIn }) => {
  await signIn('leads');
  // The setting is stored after signing in but before the list and the form are opened. It is the
  // string "true", as localStorage holds only strings.
  await page.evaluate(() => localStorage.setItem('enableNationalClueClean', 'true'));
  await open(page, '线索转化');
  const name = await washFirst(page);
  await choose(page, { 清洗结果: '有效' });
  // With the level and the note still missing, this press must not open the picker of regions. The
  // same button opens it once both are filled in.
  await wash(page).getByRole('button', { name: '分配他人' }).click();
  await expect(page.locator('ion-picker')).toHaveCount(0);
  await choose(page, { 清洗后级别: 'H' });
  await wash(page).getByPlaceholder('输入内容').fill('客户住在云汀');
  await wash(page).getByRole('button', { name: '分配他人' }).click();
  await turnTo(page, '云汀市');
  const picker = page.locator('page-clueAddressList');
  await expect(picker.locator('nav')).toHaveText('云汀店');
  await picker.getByRole('radio', { name: '苏槿' }).click();
  await picker.getByRole('button', { name: '确定' }).click();
  await page.getByRole('alertdialog', { name: '分配给' }).getByRole('button', { name: '确定' }).click();
  await expect(wash(page)).toHaveCount(0);
  await tab(page, '完成').click();
  await search(lists(page), name);
  // The bracket is left open on purpose of the match: only the beginning of the text is compared,
  // and whatever follows the name is ignored. The first row is taken because a name may occur more
  // than once.
  await expect(row(lists(page), name).first()).toContainText('已分配(顾问:苏槿');
});

test('a washed lead that a manager gives away, come from a notification, closes with its form', async ({ page, signIn }) => {
  await signIn('leads');
  await page.evaluate(() => localStorage.setItem('role', 'sales_manager'));
  // Tapping the notification, and not the office page, brings up the list, so the form is closed
  // here on a different path than in the other tests.
  await page.evaluate(() => window.demoPhone!.notify({ text: '您有新的线索', url: 'CluesIntoPage' }));
  await page.getByText('您有新的线索').click();
  await washFirst(page);
  await choose(page, { 清洗结果: '有效', 清洗后级别: 'H' });
  await wash(page).getByPlaceholder('输入内容').fill('请同事跟进');
  await wash(page).getByRole('button', { name: '分配他人' }).click();
  // Without the nationwide setting there is no region to turn to, and the colleagues are listed at
  // once.
  const picker = page.locator('page-clueAddressList');
  await picker.getByRole('radio', { name: '林禾' }).click();
  await picker.getByRole('button', { name: '确定' }).click();
  await page.getByRole('alertdialog', { name: '分配给' }).getByRole('button', { name: '确定' }).click();
  await expect(wash(page)).toHaveCount(0);
  await expect(lists(page)).toBeVisible();
});

test('leads that nobody owns are filtered, claimed and washed, and each way leads back to the lists', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await open(page, '线索认领');
  await expect(claims(page).locator('customer-row')).toHaveCount(20);
  await claims(page).getByRole('button', { name: '认领' }).click();
  await expect(page.getByText('请选择线索')).toBeVisible();
  await claims(page).getByRole('button', { name: '筛选' }).click();
  const drawer = page.locator('page-screen-view');
  await drawer.getByRole('button', { name: '电商平台' }).click();
  await drawer.getByRole('button', { name: '确认' }).click();
  await expect(claims(page).locator('customer-row', { hasNotText: '电商平台' })).toHaveCount(0);
  const boxes = claims(page).locator('customer-row').getByRole('checkbox');
  // Counted after the filter has taken effect, because the end of the test compares against this
  // number.
  const count = await boxes.count();
  await boxes.first().click();
  const name = (await claims(page).locator('customer-row strong').first().textContent())!;
  await failNext(`${api}/clueAssign`, { status: 502 });
  await claims(page).getByRole('button', { name: '认领' }).click();
  await expect(page.getByText('网络异常')).toBeVisible();
  await expect(boxes.first()).not.toBeChecked(); // the rows are new: the claim may have succeeded
  // The same lead is still first, since the claim did not go through, so the name read above
  // remains valid for the search below.
  await boxes.first().click();
  await claims(page).getByRole('button', { name: '认领' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click();

  await search(lists(page), name);
  await row(lists(page), name).first().getByRole('button', { name: '清洗' }).click();
  await choose(page, { 清洗结果: '待定' });
  // Waiting for tomorrow's date to appear makes sure the save has a day to send.
  await expect(wash(page)).toContainText(day(1));
  await wash(page).getByRole('button', { name: '保存' }).click();
  await expect(wash(page)).toHaveCount(0);
  await expect(lists(page)).toBeVisible();
  await back(page);
  // Going back returns to the claims with the filter still applied, now short of the one lead that
  // was claimed.
  await expect(boxes).toHaveCount(count - 1);
  await claims(page).getByText('全选').click();
  // If six rows were counted at first, five remain, and ticking all checks those five and one box
  // outside the rows, which makes six again.
  await expect(claims(page).getByRole('checkbox', { checked: true })).toHaveCount(count);
});

test('leads made by hand go to this store or to another city', async ({ page, signIn }) => {
  await signIn('consultant');
  await open(page, '线索转化');
  await lists(page).getByRole('button', { name: '自建' }).click();
  const form = page.locator('page-create-clue');
  const picked = page.locator('page-modelSelection');
  const finish = form.getByRole('button', { name: '完成' });
  await finish.click();
  await expect(page.getByText('手机号格式不正确请重新输入!')).toBeVisible();
  // Fills whichever tab is selected. The model is the last one of the last group, and the function
  // returns only when the picker has closed, so the next tap reaches the form.
  async function fill(name: string, phone: string) {
    await form.getByRole('textbox', { name: '姓名' }).fill(name);
    await form.getByRole('textbox', { name: '手机号' }).fill(phone);
    await form.getByRole('button', { name: '意向车型' }).click();
    await picked.locator('nav button').last().click();
    await picked.locator('.columns > div button').last().click();
    await picked.getByRole('button', { name: '保存' }).click();
    await expect(picked).toHaveCount(0);
  }
  await fill('许诺', '13800000001');
  await choose(page, { 性别: '女', 意向级别: 'B' });
  await form.getByRole('button', { name: '客户来源' }).click();
  await turnTo(page, '车展');
  await tab(page, '异地线索').click();
  // Each tab keeps its own entries: the name typed for this store must not appear under the other
  // city.
  await expect(form.getByRole('textbox', { name: '姓名' })).toHaveValue('');
  await fill('周远', '13811112222');
  await form.getByRole('button', { name: '意向购车省市' }).click();
  await turnTo(page, '云汀市');
  await tab(page, '本店线索').click();
  // Back on the first tab, finishing submits 许诺 and not 周远, which the refusal and the later search
  // by the new number confirm.
  await finish.click();
  await expect(page.getByText('该手机号已有潜客档案')).toBeVisible();
  // The loading overlay must be gone before the form is touched again.
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await form.getByRole('textbox', { name: '手机号' }).fill('13811113333');
  await finish.click();
  await expect(form).toHaveCount(0);
  await search(lists(page), '13811113333');
  await expect(row(lists(page), '许诺')).toContainText('自建');

  await lists(page).getByRole('button', { name: '自建' }).click();
  // This time the other city's tab stays selected while finishing, and the lead is then looked for
  // among those to be claimed, with the code of the store it was sent to.
  await tab(page, '异地线索').click();
  await fill('周远', '13811112222');
  await form.getByRole('button', { name: '意向购车省市' }).click();
  await turnTo(page, '云汀市');
  await finish.click();
  await expect(form).toHaveCount(0);
  await back(page);
  await page.locator('page-s-office').getByRole('button', { name: '线索认领' }).click();
  await search(claims(page), '周远');
  await expect(row(claims(page), '周远')).toContainText('下发代码：S02');
});

test('a customer whom two consultants claim goes to the one who is ticked', async ({ page, signIn }) => {
  await signIn('manager');
  await open(page, '撞单审核');
  const collisions = page.locator('page-repeat-consultant');
  const first = collisions.locator('customer-row').first();
  const phone = (await first.locator('.who > span').textContent())!;
  // Stripping everything but digits turns a label such as "待审核 7" into 7, and after the decision
  // the tab must show 6.
  const total = Number((await tab(page, '待审核').textContent())!.replace(/\D/g, ''));
  // all() does not wait for elements to appear. The phone number read above already proves that
  // the row is there.
  const [old, rival] = await first.getByRole('checkbox').all();
  await old.click();
  await rival.click();
  // Ticking the second consultant unticks the first, so a customer can go to only one of them.
  await expect(old).not.toBeChecked();
  await first.getByRole('button', { name: '分配' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click();
  await expect(tab(page, '待审核')).toContainText(String(total - 1));
  await tab(page, '已审核').click();
  // The customer is found by phone number here, because the first row of the other tab is a
  // different one by now.
  await expect(row(collisions, phone).getByRole('checkbox').last()).toBeChecked();
  await row(collisions, phone).getByText('已分配').click({ force: true }); // a tap on the label opens the customer, like one on the row
  await expect(page.locator('page-customerDetails')).toContainText(phone);
});

test('online orders are filtered, and lead to the customer', async ({ page, signIn }) => {
  await signIn('consultant');
  await open(page, '线上订单');
  const orders = page.locator('online-order-list');
  await expect(orders.locator('customer-row').first()).toBeVisible();
  await orders.getByRole('button', { name: '筛选' }).click();
  const drawer = page.locator('page-screen-view');
  await drawer.getByRole('button', { name: '跟进中' }).click();
  await drawer.getByRole('button', { name: '确认' }).click();
  // No row may lack the chosen state. Opening the first row afterwards shows that the filter left
  // something over.
  await expect(orders.locator('customer-row', { hasNotText: '跟进中' })).toHaveCount(0);
  await orders.locator('customer-row button').first().click();
  await expect(page.locator('page-customerDetails h2').first()).toBeVisible();
});

test('a manager reads a consultant\'s leads and changes nothing', async ({ page, signIn }) => {
  await signIn('manager');
  await page.getByRole('button', { name: '办公' }).click();
  await page.locator('page-s-office').getByRole('switch', { name: '经理视角' }).click();
  await page.locator('page-s-office').getByRole('button', { name: '线索转化' }).click();
  await page.getByRole('button', { name: '林禾' }).click();
  await expect(lists(page).locator('sales-toolbar')).toContainText('林禾');
  await expect(lists(page).getByRole('button', { name: /清洗|自建/ })).toHaveCount(0);
  await tab(page, '完成').click();
  await lists(page).locator('customer-row button').first().click();
  // The disabled field shows that the form is open, without which the missing save button would
  // prove nothing.
  await expect(wash(page).getByRole('textbox', { name: '姓名' })).toBeDisabled();
  await expect(wash(page).getByRole('button', { name: '保存' })).toHaveCount(0);
});

test('what the back end leaves out of a lead costs only its own place', async ({ page, signIn, failNext }) => {
  const bare = { customerName: null, gender: null, clueStatusStr: null, ORDER_SOURCE: null, seriesName: null, tel: null };
  // The later entries override the nulls of bare. The second id is a string here and a number in
  // the detail, and both must be taken for the same lead.
  const rows = [{ ...bare, id: 1, clueType: null }, { ...bare, id: '500592', customerName: '许诺', clueType: 1 }];
  // The second EXT_INFO is no valid JSON: it uses single quotes, and the reason contains some
  // itself. The page still has to show 客户说'改天' with the inner quotes kept.
  const listRecord = [{ ID: 1, FOLLOW_TYPE: null, EXT_INFO: null }, { ID: 2, FOLLOW_TYPE: '15161017', EXT_INFO: `{'reason':'客户说'改天''}` }];
  await signIn('consultant');
  await failNext(`${api}/getToFollowClue`, { body: { code: '200', msg: null, data: { rows, total: 2 } }, times: 4 });
  await failNext(`${api}/getToFollowClue`, { body: { code: 200, data: { rows: [], total: 2 } }, times: 4 }); // for more rows
  await failNext(`${api}/getCurDateTime`, { body: { code: 200, data: null } });
  await failNext(`${api}/getClueDetail`, { body: { code: '200', data: { ...bare, id: 500592, cleanResult: '待定', issuedDate: null, listRecord } } });
  await open(page, '线索转化');
  await expect(lists(page).locator('customer-row')).toHaveCount(2);
  await lists(page).getByRole('button', { name: '清洗' }).last().click();
  await expect(wash(page).locator('follow-ups li')).toHaveCount(2);
  await expect(wash(page).locator('follow-ups')).toContainText('客户说\'改天\'');
  await wash(page).getByRole('textbox', { name: '姓名' }).fill('许诺');
  await choose(page, { 性别: '女', 清洗结果: '待定' });
  // The date request was answered with null, yet tomorrow is offered as the next day to follow up.
  await expect(wash(page)).toContainText(`下次跟进日期* ${day(1)}`);
  // A refusal without a message must still tell the user something, here 出错了, and leave what was
  // typed in place.
  await failNext(`${api}/clueFollow`, { body: { code: 409, msg: null } });
  await wash(page).getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('出错了')).toBeVisible();
  await expect(wash(page).getByRole('textbox', { name: '姓名' })).toHaveValue('许诺');
});
