import type { Page } from '@playwright/test';
import { back, expect, test } from './phone.ts';

const api = '/assistant/api/v1';
const refused = { body: { code: 400, msg: '暂时无法保存' } };

const headerBack = (page: Page) => page.getByRole('button', { name: '返回' }).last().click();
const hub = (page: Page) => page.locator('page-customerDetails');
const profileForm = (page: Page) => page.locator('page-editPotential');
const demandForm = (page: Page) => page.locator('page-demandAnalysiis');

async function openCustomer(page: Page, custId: number) {
  await page.evaluate(notice => window.demoPhone!.notify(notice), { text: '客户有新的跟进', url: 'CustomerDetails', custId });
  await page.getByText('客户有新的跟进').click();
  await expect(hub(page)).toContainText('1380000'); // the forms open only once the customer is loaded
}

async function openProfile(page: Page, custId: number) {
  await openCustomer(page, custId);
  await hub(page).getByRole('button', { name: '编辑资料' }).click();
}

async function openDemand(page: Page, custId: number) {
  await openCustomer(page, custId);
  await hub(page).getByRole('button', { name: '修改' }).click();
}

/** Saves the form and returns the body of the request. */
async function save(page: Page, path: string) {
  const request = page.waitForRequest(sent => sent.url().includes(path));
  await page.getByRole('button', { name: '保存' }).click();
  return (await request).postDataJSON();
}

test.beforeEach(({ signIn }) => signIn('consultant'));

test('a saved profile shows on the customer\'s page, and what the form has no label for is kept', async ({ page }) => {
  await openProfile(page, 100248); // a company that has ordered: the form offers neither its gender nor its level
  for (const row of ['性别', '意向级别']) {
    await expect(page.getByRole('button', { name: row })).toContainText('选择');
  }
  await page.getByRole('textbox', { name: '姓名' }).fill('季远');
  await page.getByRole('textbox', { name: '微信号' }).fill('jiyuan');
  await page.getByRole('button', { name: '意向车型' }).click();
  await page.getByRole('button', { name: '岚影' }).click();
  await page.getByRole('button', { name: /岚影 / }).first().click();
  await page.locator('page-modelSelection').getByRole('button', { name: '保存' }).click();
  await expect(page.getByRole('button', { name: '意向车型' })).toContainText('岚影');
  await expect(page.locator('page-modelSelection')).toHaveCount(0);
  expect(await save(page, 'updatePotentialCustomer')).toMatchObject({ customerName: '季远', openId: 'jiyuan', gender: '10021003', intentLevel: '15191008' });
  await expect(page.getByText('保存成功')).toBeVisible();
  await expect(profileForm(page)).toHaveCount(0);
  await expect(hub(page)).toContainText('季远');
  await expect(hub(page)).toContainText('岚影');
});

test('a profile is left without a question only when nothing is lost', async ({ page, failNext }) => {
  const question = page.getByText('是否放弃此次编辑？');
  await openProfile(page, 100001);
  await page.getByRole('textbox', { name: '姓名' }).fill('赵二');
  await page.getByRole('button', { name: '返回' }).last().evaluate((button: HTMLElement) => [1, 2].forEach(() => button.click()));
  await expect(question).toBeVisible();
  await page.getByRole('button', { name: '否' }).click();
  await expect(question).toHaveCount(0);
  await page.waitForTimeout(500);
  await expect(question).toHaveCount(0);

  await failNext(`${api}/potential/follow/100001/updatePotentialCustomer`, refused);
  await save(page, 'updatePotentialCustomer');
  await expect(page.getByText(refused.body.msg)).toBeVisible();
  await back(page);
  await expect(question).toBeVisible();
  await back(page);
  await expect(question).toHaveCount(0);

  await page.getByRole('textbox', { name: '姓名' }).fill('赵一诺');
  await headerBack(page);
  await expect(profileForm(page)).toHaveCount(0);
  await expect(question).toHaveCount(0);
  await expect(hub(page)).toBeVisible();
});

test('back right after saving closes only the form', async ({ page }) => {
  await openProfile(page, 100001);
  await save(page, 'updatePotentialCustomer');
  await expect(page.getByText('保存成功')).toBeVisible();
  await back(page);
  await page.waitForTimeout(1500);
  await expect(profileForm(page)).toHaveCount(0);
  await expect(hub(page)).toBeVisible();
});

test('a saved form waits for the user to be back, and never takes along what was typed since', async ({ page }) => {
  const name = page.getByRole('textbox', { name: '姓名' });
  await openProfile(page, 100001);
  await save(page, 'updatePotentialCustomer');
  await expect(page.getByText('保存成功')).toBeVisible();
  await name.fill('赵二');
  await page.getByRole('alertdialog').getByRole('button', { name: '否' }).click();
  await expect(name).toHaveValue('赵二');

  await save(page, 'updatePotentialCustomer');
  await page.evaluate(notice => window.demoPhone!.notify(notice), { text: '另一位客户', url: 'CustomerDetails', custId: 100006 });
  await page.getByText('另一位客户').click();
  await expect(hub(page)).toHaveCount(2);
  await page.waitForTimeout(1500);
  await expect(profileForm(page)).toHaveCount(1);
  await back(page);
  await expect(profileForm(page)).toHaveCount(0);
  await expect(hub(page)).toContainText('赵二');
});

test('the further details come back to the form, which saves them', async ({ page }) => {
  await openProfile(page, 100002);
  await page.getByRole('button', { name: '详细信息' }).click();
  const details = page.locator('page-potentialDetails');
  await expect(details.getByRole('button', { name: '家庭地址' })).toContainText('选择');
  await details.getByRole('textbox', { name: '职业' }).fill('厨师');
  await details.getByRole('button', { name: '动力' }).click();
  await details.getByRole('button', { name: '价格' }).click();
  await details.getByRole('button', { name: '家庭地址' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await expect(details.getByRole('button', { name: '家庭地址' })).toContainText('江西 赣州 安远');
  await headerBack(page);
  await expect(details).toHaveCount(0);
  await page.getByRole('button', { name: '意向级别' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  const region = { province: '1', city: '1-1', district: '1-1-1' };
  await page.route('**/potential/follow/info?*', async route => { // a colleague has added the WeChat account
    const { data } = await (await route.fetch()).json();
    await route.fulfill({ json: { code: 200, data: { ...data, OPEN_ID: 'wx-100002' } } });
  }, { times: 1 });
  expect(await save(page, 'updatePotentialCustomer')).toMatchObject({
    postName: '厨师', showPoint: '价格,动力', isUsedCar: '0', intentLevel: '15191005', openId: 'wx-100002', ...region,
  });
});

for (const { name, open, path, field } of [
  { name: 'profile', open: openProfile, path: `${api}/potential/follow/info`, field: '姓名' },
  { name: 'demand analysis', open: openDemand, path: `${api}/100001/getRequirementAnalysis`, field: '现有车型' },
]) {
  test(`a ${name} can be neither typed nor saved until it is loaded, and loaded again after a failure`, async ({ page, failNext }) => {
    const form = page.getByRole('textbox', { name: field });
    const saveButton = page.getByRole('button', { name: '保存' });
    await failNext(path, { status: 503 });
    await open(page, 100001);
    await expect(page.getByText('加载失败')).toBeVisible();
    await expect(form.or(saveButton)).toHaveCount(0);

    await failNext(path, { delay: 1500 });
    await page.getByRole('button', { name: '重新加载' }).click();
    await expect(page.getByText('加载中...')).toBeVisible();
    await expect(form.or(saveButton)).toHaveCount(0);
    await expect(form).toHaveValue(/./);
    await expect(saveButton).toBeVisible();
  });
}

test('the demand analysis compares whole codes and keeps those that are no longer offered', async ({ page, failNext }) => {
  await openDemand(page, 100001);
  const concerns = demandForm(page).getByRole('group', { name: '重要关注点' });
  const chosen = concerns.locator('[aria-pressed=true]');
  await expect(chosen).toHaveText(['售后服务']); // "10", not "1"
  await failNext(`${api}/saveRequirementAnalysis`, refused);
  expect((await save(page, 'saveRequirementAnalysis')).importantConcerns.split(',').sort()).toEqual(['10', '99']);
  await expect(page.getByText(refused.body.msg)).toBeVisible();

  await concerns.getByRole('button', { name: '价格' }).click();
  await demandForm(page).getByRole('group', { name: '购车决策人' }).getByRole('button', { name: '本人' }).click();
  await page.waitForTimeout(1500);
  const saved = { importantConcerns: '1,10', purchaseDecisionMarker: '', vehicleUse: '1,4' };
  expect(await save(page, 'saveRequirementAnalysis')).toMatchObject(saved);
  await expect(demandForm(page)).toHaveCount(0);
  await expect(hub(page)).toBeVisible();
});

test('a customer without a demand analysis gets one', async ({ page, failNext }) => {
  await openDemand(page, 100002);
  await demandForm(page).getByRole('group', { name: '购车决策人' }).getByRole('button', { name: '本人' }).click();
  await failNext(`${api}/100002/getRequirementAnalysis`, { body: { code: 200, data: { vehicleUse: '4' } } }); // a colleague has begun one
  expect(await save(page, 'saveRequirementAnalysis')).toMatchObject({ purchaseDecisionMarker: '1', vehicleUse: '4' });
  await expect(demandForm(page)).toHaveCount(0);
  await expect(hub(page)).toContainText('本人');
});
