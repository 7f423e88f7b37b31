import type { Page } from '@playwright/test';
import { back, expect, test } from './phone.ts';

const api = '/assistant/api/v1/workOrder';
const list = (page: Page) => page.locator('page-respond');
const details = (page: Page) => page.locator('page-question-details').last();

async function openList(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.locator('page-s-office .entries button', { hasText: '用户响应' }).click();
  await expect(list(page).locator('work-order-row').first()).toBeVisible();
}

async function search(page: Page, code: string) {
  await list(page).getByRole('button', { name: '搜索' }).click();
  await list(page).getByPlaceholder('搜索').fill(code);
  await expect(list(page).getByRole('tab', { name: /\d/ })).toHaveCount(1);
}

test('a complaint is responded to, followed up and supplied with what it lacked', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openList(page);
  await search(page, 'GD000001');
  await failNext(`${api}/multilevel`, { body: { code: 400, msg: '系统繁忙', data: '系统繁忙' } });
  await list(page).getByRole('button', { name: '响应' }).click();
  await page.getByRole('button', { name: '是', exact: true }).click();

  const form = details(page);
  const send = form.getByRole('button', { name: '提交' });
  await expect(form.getByText('工单模版')).toBeVisible();
  await form.getByRole('button', { name: '问题类型' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await expect(form.getByText('车辆质量 动力系统 发动机 异响')).toBeVisible();
  for (const row of ['维修状态', '处理状态']) {
    await form.getByRole('button', { name: row }).click();
    await page.getByRole('button', { name: '确认' }).last().click();
    await expect(form.getByRole('button', { name: row })).not.toContainText('选择');
  }
  await form.getByLabel('负责人').fill('林禾');
  await form.getByLabel('联系电话').fill('12800000000');
  await form.getByLabel('处理结果').fill('已约客户到店');
  await form.getByRole('button', { name: '上传图片' }).click();
  await page.getByRole('button', { name: '相册' }).click();
  await page.getByRole('button', { name: '车辆' }).click();
  await expect(form.locator('picture-slot img')).toBeVisible();
  await send.click();
  await expect(page.getByText('请输入正确的手机号码')).toBeVisible();
  await form.getByLabel('联系电话').fill('13800000000');

  const sent: string[] = [];
  page.on('request', request => /workProcess|Replenish/.test(request.url()) && sent.push(request.url().split('/').at(-1)!));
  await failNext(`${api}/workerOderReplenish`, { delay: 1500, body: { code: 400, msg: '系统繁忙' } });
  await send.click();
  await expect(form.getByLabel('负责人')).toBeDisabled();
  await expect(form.locator('text-row', { hasText: '负责人' }).getByText('林禾')).toBeVisible();
  await expect(page.locator('ion-loading')).toBeVisible();
  await expect(page.getByText('系统繁忙')).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await send.click();
  await expect(page.getByText('提交成功')).toBeVisible();
  await expect(details(page)).toHaveCount(0);
  expect(sent.sort()).toEqual(['workProcess', 'workerOderReplenish', 'workerOderReplenish'].sort());

  await list(page).getByRole('tab', { name: '跟进中' }).click();
  await list(page).getByPlaceholder('搜索').fill('GD000001 ');
  await expect(list(page).locator('work-order-row')).toHaveCount(1);
  await expect(list(page).locator('work-order-row')).toContainText('车辆质量-动力系统-发动机-异响');
});

test('a work order shows its files and records, and leads to the earlier ones', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openList(page);
  await search(page, 'GD000007');
  await failNext(`${api}/workLoad`, { body: { code: 400, msg: '系统繁忙' } });
  await failNext(`${api}/workerOrderReplyRecord`, { status: 500 });
  await list(page).getByRole('button', { name: '详情' }).click();
  await details(page).getByRole('button', { name: '重新加载' }).click();

  const order = details(page);
  await expect(order.locator('media-rows img')).toHaveCount(2);
  await expect(order.locator('media-rows audio')).toHaveCount(1);
  await expect.poll(() => order.locator('video').evaluate((film: HTMLVideoElement) => film.muted && film.currentTime > 0)).toBe(true);
  await expect(order.getByRole('button', { name: '提交' })).toHaveCount(0);
  await order.getByRole('link', { name: '处理规范' }).click();
  const opened = () => page.evaluate(() => window.demoPhone!.calls.filter(({ name }) => /outside.open|camera.view/.test(name)).map(call => call.with[0]));
  await expect.poll(async () => String(await opened())).toContain('/pages/guide.html');
  await back(page);

  await order.getByRole('button', { name: '回复记录' }).click();
  await order.getByRole('button', { name: '重新加载' }).click();
  await expect(order.locator('article')).toHaveCount(3);
  await order.getByRole('link', { name: '附件' }).click();
  await expect.poll(async () => String(await opened())).toContain('/assets/demo/licence.jpg');
  await back(page);

  await order.getByRole('button', { name: '历史问题' }).click();
  const history = page.locator('page-question-history');
  await history.getByRole('button', { name: /^GD/ }).first().click();
  await expect(page.locator('page-question-details')).toHaveCount(2);
  await expect(order.getByText('工单标题')).toBeVisible();
});

test('served markup shows as text and pictures in its own place, and never runs', async ({ page, signIn }) => {
  const content = '<b>有异响</b><img src="/assets/demo/car.jpg" onerror="ran = 1" onload="ran = 1"><a href="javascript:ran = 1">规范</a><a class="splash" href="/pages/guide.html"></a><script>ran = 1</script>';
  await page.route(/workLoad|workerOrderReplyRecord/, async route => {
    const response = await route.fetch();
    const { data, ...answer } = await response.json();
    const json = { ...answer, data: data.list ? { list: [{ content }] } : { ...data, content } };
    await route.fulfill({ response, json });
  });
  await signIn('consultant');
  await openList(page);
  await list(page).getByRole('button', { name: '详情' }).first().click();
  await details(page).getByRole('button', { name: '回复记录' }).click();
  await expect(details(page).getByText('有异响', { exact: true })).toHaveCount(2);
  for (const link of await details(page).getByText('规范', { exact: true }).all()) {
    await link.dispatchEvent('click');
  }
  expect(await page.evaluate(() => 'ran' in window)).toBe(false);
  await details(page).getByRole('button', { name: '返回' }).click();
  await expect(details(page)).toHaveCount(0);
});
