import type { Page } from '@playwright/test';
import { back, expect, loseAnswer, test } from './phone.ts';

const api = '/assistant/api/v1';
const list = (page: Page) => page.locator('page-customer-care');
const hub = (page: Page) => page.locator('page-customerCareDetails');
const form = (page: Page) => page.locator('page-addCustomerCareRecord');
const history = (page: Page) => hub(page).locator('history-entries li');
const stage = (page: Page) => hub(page).locator('[aria-current=step]');

async function openBuyer(page: Page, name: string) {
  await list(page).getByRole('button', { name }).click();
  await expect(hub(page).locator('h2').first()).toContainText(name);
}

async function choosePicture(page: Page) {
  await form(page).getByRole('button', { name: '上传图片' }).click();
  await page.getByRole('button', { name: '车辆' }).click();
}

test('a buyer is called, listened to again and looked after', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  await page.locator('page-s-office .entries button', { hasText: '客户关怀' }).click();
  await openBuyer(page, '王书瑶');
  await expect(stage(page)).toContainText('购车后1天回访');
  await expect(hub(page)).toContainText('关怀技巧小提示：感谢客户选择我们');

  await hub(page).getByRole('button', { name: '播放录音' }).click();
  await expect(page.locator('#audioBox audio')).toBeVisible();
  await back(page);
  await expect(page.locator('#audioBox')).toHaveCount(0);
  await expect.poll(() => page.evaluate(() => localStorage.getItem('SIP'))).toBe('成功');
  await page.evaluate(() => localStorage.removeItem('SIP'));
  await hub(page).getByRole('button', { name: '电话', exact: true }).click();
  await page.getByRole('button', { name: '挂断' }).click();
  const card = await page.evaluate(() => window.demoPhone!.calls.find(({ name }) => name === 'calls.showCard')?.with[0]);
  expect(card).toMatchObject({ customerName: '王书瑶', mobilePhone: '13800000347', consultantName: '林禾' });
  await hub(page).getByRole('button', { name: '聊天' }).click();
  await expect(hub(page)).toBeHidden();
  await back(page);

  await hub(page).getByRole('button', { name: '添加关怀记录' }).click();
  await form(page).getByRole('button', { name: '微信' }).click();
  await form(page).getByRole('button', { name: '完成' }).click();
  await form(page).getByRole('button', { name: '客户评价' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await form(page).getByPlaceholder('输入内容').fill(' 消息未回复 ');
  await form(page).getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('请选择/输入带*号的必填项')).toBeVisible();
  await failNext(`${api}/files/type/base64/upload`, { body: { code: 400, msg: '图片过大' } });
  await choosePicture(page);
  await expect(page.getByText('上传图片失败，请重试！')).toBeVisible();
  await choosePicture(page);
  await expect(form(page).locator('picture-slot img')).toBeVisible();

  await failNext(`${api}/customer-cares`, { body: { code: 201, msg: '该任务已关闭' } });
  await form(page).getByRole('button', { name: '保存' }).click();
  await expect(page.locator('ion-toast.warn', { hasText: '该任务已关闭' })).toBeVisible();
  await failNext(`${api}/customer-cares/task/`, { body: { code: 409, msg: '记录正在更新' } });
  await loseAnswer(page, 'customer-cares');
  const saving = page.waitForRequest(`**${api}/customer-cares`);
  await form(page).getByRole('button', { name: '保存' }).click();
  expect((await saving).postDataJSON()).toMatchObject({
    communicationWay: '15161007', careResult: '1', custmEvaluate: '0', comment: '消息未回复', custmTaskId: '600001', creator: '林禾',
  });
  await expect(page.getByText('网络异常')).toBeVisible();
  await back(page);
  await expect(form(page)).toHaveCount(0);
  await expect(page.getByText('记录正在更新')).toBeVisible();
  await expect(history(page)).toHaveCount(1);
  await hub(page).getByRole('button', { name: '添加关怀记录' }).click();
  await expect(form(page)).toBeVisible();
  await back(page);
  await expect(history(page)).toHaveCount(2);
  await expect(history(page).first().locator('p')).toHaveText(['购车1天后关怀', '无法联系', '消息未回复']);
  await expect(history(page).first().getByRole('button', { name: '查看照片' })).toBeVisible();
  await expect(stage(page)).toContainText('购车后7天回访');

  await hub(page).getByRole('button', { name: '添加关怀记录' }).click();
  await form(page).getByRole('button', { name: '电话' }).click();
  await form(page).getByRole('button', { name: '完成' }).click();
  await form(page).getByRole('button', { name: '客户评价' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await form(page).getByPlaceholder('输入内容').fill('很满意');
  await form(page).getByRole('button', { name: '保存' }).click();
  await expect(form(page)).toHaveCount(0);
  await expect(history(page)).toHaveCount(3);
});

test('a manager finds the buyers of a consultant, and only looks at them', async ({ page, signIn }) => {
  await signIn('manager');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('switch', { name: '经理视角' }).click();
  await page.locator('page-s-office .entries button', { hasText: '客户关怀' }).click();
  await page.locator('page-manage-view').getByRole('button', { name: '林禾' }).click();
  await expect(list(page).getByRole('heading', { name: '林禾' })).toBeVisible();
  await expect(list(page).getByRole('tab', { name: '今日' })).toHaveText('今日 15');
  await expect(list(page).locator('.kind').first()).toHaveText('购车1天后关怀');

  await list(page).getByRole('button', { name: '搜索' }).click();
  for (const text of ['冯景行', '13800000348', '川越 1.5T 精英型']) {
    await list(page).getByPlaceholder('搜索').fill(text);
    await expect(list(page).locator('customer-row').filter({ hasNotText: text })).toHaveCount(0);
    await expect(list(page).locator('customer-row').first()).toContainText('冯景行');
  }
  await openBuyer(page, '冯景行');
  await expect(history(page)).toHaveCount(1);
  await expect(hub(page).getByRole('button', { name: /^(聊天|短信|电话|添加关怀记录)$/ })).toHaveCount(0);
});
