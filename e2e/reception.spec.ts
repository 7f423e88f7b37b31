import type { Page } from '@playwright/test';
import { back, expect, test } from './phone.ts';

const api = '/assistant/api/v1';
const list = (page: Page) => page.locator('page-passenger-flow-reception');
const rows = (page: Page) => list(page).locator('reception-row');
const form = (page: Page) => page.locator('page-FlowDetails');
const press = (page: Page, name: string) => form(page).getByRole('button', { name, exact: true }).click();
const shot = async (page: Page, name: string) => {
  if (process.env['SHOTS']) {
    await page.waitForTimeout(700);
    await page.screenshot({ path: `${process.env['SHOTS']}/${name}.png` });
  }
};

async function openList(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: '客流接待' }).click();
  await expect(list(page)).toBeVisible();
}

const choose = (page: Page, group: string, option: string) =>
  form(page).getByRole('group', { name: group }).getByRole('button', { name: option, exact: true }).click();

test('the front desk makes a visit of faces and gives it to a consultant', async ({ page, signIn, failNext }) => {
  await signIn('frontdesk');
  await openList(page);
  const faces = list(page).getByRole('button', { name: '选择人脸' });
  const chosen = { position: { x: 10, y: 10 } };
  await expect(faces.first()).toBeVisible();
  const count = await faces.count();
  await failNext(`${api}/faceRecord`, { method: 'DELETE', body: { code: 409, msg: '所选人脸已被处理，请刷新' } });
  for (const [told, left] of [['所选人脸已被处理，请刷新', count], ['清除成功', count - 1]] as const) {
    await faces.first().click(chosen);
    await list(page).getByRole('button', { name: '清除' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: /确/ }).click();
    await expect(page.getByText(told)).toBeVisible();
    await expect(faces).toHaveCount(left);
  }
  await faces.nth(0).click(chosen);
  await faces.nth(1).click(chosen);
  await shot(page, '1faces');

  // a tap on a face's marks selects it, too; while faces are selected, there is no button for a visit without any
  const known = list(page).locator('.faces > div', { hasText: '潜客' }).first().getByRole('button');
  await known.click({ position: { x: 5, y: 5 } });
  await expect(known).toHaveAttribute('aria-pressed', 'true');
  await known.click({ position: { x: 5, y: 5 } });
  await list(page).getByRole('tab', { name: '客流列表' }).click();
  await expect(rows(page).first()).toBeVisible();
  await expect(list(page).getByRole('button', { name: '新增客流' })).toHaveCount(0);
  await list(page).getByRole('tab', { name: '人脸列表' }).click();
  await list(page).getByRole('button', { name: '创建' }).click();
  await expect(form(page).getByRole('spinbutton')).toHaveValue('2');
  await form(page).getByRole('spinbutton').fill('3');
  await shot(page, '2form');

  await form(page).getByRole('button', { name: '头像' }).click();
  const update = page.locator('page-FaceUpdate');
  await update.getByRole('button', { name: '标记' }).first().click();
  await expect(update.getByRole('button', { name: '随行' })).toHaveCount(1);
  await shot(page, '3update');
  await update.getByRole('button', { name: '完成' }).click();
  await expect(form(page).locator('.face em')).toBeVisible();
  await expect(form(page).getByRole('spinbutton')).toHaveValue('3');

  await choose(page, '进店目的', '看车');
  await form(page).getByRole('textbox').first().fill('新客人');
  const created = page.waitForRequest(request => request.url().endsWith(`${api}/reception`) && request.method() === 'POST');
  await press(page, '客流分配');
  expect((await created).postDataJSON()).toMatchObject({ purpose: 1, accompanyingNumber: 3, passengerName: '新客人', originalReceptionRecord: {} });
  await shot(page, '4assign');
  await page.locator('page-addressList').getByRole('button', { name: '叶汀' }).click();
  await shot(page, '5card');
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.locator('page-addressList')).toHaveCount(0);
  await list(page).getByRole('tab', { name: '客流列表' }).click();
  const visit = rows(page).filter({ hasText: '新客人' });
  await expect(visit).toContainText('接待顾问：叶汀');
  await shot(page, '6list');
  await visit.getByRole('button', { name: '重新分配' }).click();
  await page.locator('page-addressList').getByRole('button', { name: '林禾' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.locator('page-addressList')).toHaveCount(0);
  await expect(visit).toContainText('接待顾问：林禾');

  // some stores assign the consultant automatically; the list reloads however the card is closed
  await rows(page).getByRole('button', { name: '分配', exact: true }).first().click();
  await failNext(`${api}/reception/update`, { body: { code: 200, data: { followerId: 7001, followerName: '林禾' } } });
  await press(page, '客流分配');
  await expect(page.getByRole('alertdialog', { name: '已自动分配给' })).toContainText('林禾');
  await back(page);
  await expect(form(page)).toHaveCount(0);
});

test('the phone number tells whose customer a visitor is', async ({ page, signIn }) => {
  await signIn('consultant');
  await openList(page);
  await rows(page).getByRole('button', { name: '接待', exact: true }).first().click();
  const phone = form(page).locator('[type=tel]');
  const answer = async (text: string) => {
    await page.getByRole('alertdialog').getByRole('button', { name: text, exact: true }).click();
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
  };

  // a customer chosen by hand can be taken away again
  const link = form(page).getByRole('button', { name: '关联客户' });
  await link.click();
  const customers = page.locator('page-relevance-customer');
  await customers.getByRole('radio').nth(1).click();
  const chosen = (await customers.locator('.who').nth(1).textContent())!.match(/\d{11}/)![0];
  await customers.getByRole('button', { name: '关联', exact: true }).click();
  await answer('是');
  await expect(phone).toHaveValue(chosen);
  await press(page, '取消关联');
  await expect(link).toHaveText('关联客户');

  await phone.fill('13800000026');
  await choose(page, '转化目标', '潜客');
  await press(page, '下一步');
  await expect(page.getByText(/该客户已由.+顾问创潜，是否继续创潜？/)).toBeVisible();
  await answer('否');

  await phone.fill('13800000006');
  await expect(page.getByText('该客户手机号已被创潜，是否关联已有潜客')).toBeVisible();
  await back(page);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await expect(phone).toHaveValue('13800000006');
  await phone.fill('13800000006');
  await answer('否');
  await expect(phone).toHaveValue('');
  await press(page, '返回');
  await expect(page.getByText('是否放弃此次编辑？')).toBeVisible();
  await answer('否');
  await phone.fill('13800000006');
  await answer('是');
  await expect(form(page).getByRole('button', { name: '关联客户' })).toContainText('郑梓涵');
  await choose(page, '转化目标', '继续跟进');
  await form(page).getByRole('button', { name: '头像' }).click();
  const update = page.locator('page-FaceUpdate');
  await update.getByRole('button', { name: '添加' }).first().dblclick();
  await expect(update.getByRole('button', { name: '移除' })).toHaveCount(1);
  await update.getByRole('button', { name: '完成' }).click();
  await expect(update).toHaveCount(0);
  await press(page, '下一步');
  await expect(page.getByText('请先确认客户人脸信息!')).toBeVisible();
  await form(page).getByRole('button', { name: '头像' }).click();
  await update.getByRole('button', { name: '标记' }).click();
  await update.getByRole('button', { name: '完成' }).click();
  await expect(form(page).locator('.face em')).toBeVisible();
  await press(page, '下一步');

  const record = page.locator('page-addRecord');
  for (const option of ['待定', 'A']) {
    await record.getByRole('button', { name: option, exact: true }).click();
  }
  await record.getByPlaceholder('输入内容').fill('再来看车');
  await record.getByRole('button', { name: '保存' }).click();
  await expect(form(page)).toHaveCount(0);
  await expect(rows(page).filter({ hasText: '13800000006' }).filter({ hasText: '已跟进' }).first()).toBeVisible();
});

test('managers look at the visits of a consultant and change nothing, also if they never receive any', async ({ page, signIn }) => {
  await signIn('director');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('switch', { name: '经理视角' }).click();
  await page.getByRole('button', { name: '客流接待' }).click();
  await page.locator('page-manage-view').getByRole('button', { name: /林禾/ }).click();
  await expect(rows(page).first()).toContainText('未离店');
  await expect(rows(page).locator('footer button')).toHaveCount(0);
  const looksOnly = async () => {
    await rows(page).first().getByRole('button').click();
    await expect(form(page).getByRole('textbox').first()).toBeDisabled();
    await expect(form(page).locator('.main-button')).toHaveCount(0);
  };
  await looksOnly();
  // its consultant can still edit a visit whose visitor left no data
  await page.route(/v1\/reception\W/, async route => {
    const text = await (await route.fetch()).text();
    await route.fulfill({ body: text.replace(/"receptionResult":\w+/g, '"receptionResult":6') });
  });
  await back(page);
  await expect(rows(page).first()).toContainText('未留档');
  await looksOnly();
});

test('a consultant makes a visitor a customer, and records when they left', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openList(page);
  const open = rows(page).filter({ has: page.getByRole('button', { name: '接待', exact: true }) }).filter({ hasNotText: '客户来源' }).first();
  const phone = (await open.locator('.who > span').textContent())!;
  await open.getByRole('button', { name: '接待', exact: true }).click();
  await choose(page, '转化目标', '潜客');
  await press(page, '下一步');

  const customer = page.locator('page-CreatePotential');
  await customer.getByRole('button', { name: '意向级别' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await customer.getByRole('button', { name: '意向车型' }).click();
  await page.locator('page-modelSelection .columns > div button').last().click();
  await page.getByRole('button', { name: '保存' }).last().click();
  await customer.getByPlaceholder('输入内容').fill('喜欢蓝色');
  await shot(page, '7customer');
  await failNext(`${api}/potential/follow/addPotentialCustomer`, { body: { code: 409, msg: '该手机号已建潜' } });
  await customer.getByRole('button', { name: '完成' }).click();
  await expect(page.getByText('该手机号已建潜')).toBeVisible();
  await customer.getByRole('button', { name: '完成' }).click();
  await expect(form(page)).toHaveCount(0);
  const visit = rows(page).filter({ hasText: phone });
  await expect(visit).toContainText('已建潜');

  await visit.getByRole('button', { name: '离店' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(visit).toContainText('滞店时长：');
  await expect(visit.getByRole('button', { name: '离店' })).toHaveCount(0);
  await list(page).getByRole('button', { name: '历史客流' }).click();
  await expect(page.locator('page-history-passenger reception-row')).toHaveCount(10);
  await shot(page, '8history');
});

test('a form that failed to load saves nothing, and a refused save keeps it guarded', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openList(page);
  const receive = rows(page).getByRole('button', { name: '接待', exact: true }).first();
  await failNext(`${api}/reception/`, { status: 502 });
  await receive.click();
  await expect(form(page).getByRole('button')).toHaveText([/.*/, /.*/, '重新加载']);
  await press(page, '重新加载');
  await choose(page, '转化目标', '潜客');
  await failNext(`${api}/reception/update`, { body: { code: 409, msg: '该客流已有接待结果' } });
  await press(page, '下一步');
  await expect(page.getByText('该客流已有接待结果')).toBeVisible();
  await back(page);
  await expect(page.getByText('是否放弃此次编辑？')).toBeVisible();
  await page.getByRole('button', { name: '是', exact: true }).click();
  await expect(form(page)).toHaveCount(0);
});
