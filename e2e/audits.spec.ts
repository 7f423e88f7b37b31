import { back, expect, test } from './phone.ts';

test('a consultant completes a sale, which the manager passes; another one is sent back', async ({ page, signIn, failNext }) => {
  test.setTimeout(90_000);
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /^实销/ }).click();
  const own = page.locator('page-actual-sales');
  const unfinished = own.locator('order-row').filter({ has: page.getByRole('button', { name: '完善' }) }).first();
  const vin = (await unfinished.getByText('VIN：').textContent())!.slice(4);
  await unfinished.getByRole('button', { name: '完善' }).click();

  const record = page.locator('page-auditing-detail');
  await record.getByLabel('微信号').fill('wx-200');
  await expect(record.getByLabel(/^手机号/)).toBeDisabled();
  await record.getByRole('tab', { name: '其他信息' }).click();
  await record.getByRole('button', { name: /^交强险/ }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await expect(record.getByRole('button', { name: '保存' })).toBeVisible();
  await record.getByRole('button', { name: /^开票日期/ }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await failNext('/assistant/api/v1/actualSales/updateActualSales', { body: { code: 409, msg: '请稍后再试' } });
  await record.getByRole('button', { name: '提交' }).click();
  await expect(page.getByText('请稍后再试')).toBeVisible();
  await record.getByRole('tab', { name: '客户信息' }).click();
  await expect(record.getByLabel('微信号')).toHaveValue('wx-200');
  await record.getByRole('button', { name: '提交' }).click();
  await expect(record).toHaveCount(0);
  const done = own.locator('order-row').filter({ hasText: vin });
  await expect(done.getByRole('button', { name: '修改' })).toBeVisible();
  await own.getByText('未评价').first().click(); // opens nothing, not even the sale

  await own.getByRole('tab', { name: '已审核' }).click();
  await own.getByRole('button', { name: '查看驳回原因' }).first().click();
  await expect(page.getByText('开票日期与发票不符，请核对后重新申请')).toBeVisible();
  await page.getByRole('button', { name: '确定' }).click();
  await own.locator('order-row .name').first().click();
  await expect(record.getByLabel('姓名')).toBeDisabled();
  await expect(record.getByRole('button', { name: '提交' })).toHaveCount(0);

  await signIn('manager');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /实销审核/ }).click();
  const store = page.locator('page-sales-audit');
  const waiting = store.locator('order-row');
  const total = Number(await store.getByRole('tab', { name: /待审核/ }).locator('small').textContent());
  const decisions: string[] = [];
  page.on('request', request => request.url().endsWith('/auditActual') && decisions.push(request.postDataJSON().checkResult));
  await waiting.filter({ hasText: vin }).getByRole('button', { name: '通过' }).click();
  await expect(page.getByText('确定通过该条实销审核？')).toBeVisible();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('审核通过')).toBeVisible();
  await expect(waiting.filter({ hasText: vin })).toHaveCount(0);
  await waiting.first().getByRole('button', { name: '驳回' }).click();
  await page.getByRole('button', { name: '是', exact: true }).click();
  await expect(store.getByRole('tab', { name: `待审核 ${total - 2}` })).toBeVisible();
  expect(decisions).toEqual(['1', '0']);
  await store.getByRole('tab', { name: '已通过' }).click();
  await expect(waiting.filter({ hasText: vin })).toBeVisible();
});

test('a checked identity stays as it is; what was typed outlives a broken connection', async ({ page, context, signIn }) => {
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  const answer = page.waitForResponse(/getActualSales\?/);
  await page.getByRole('button', { name: /^实销/ }).click();
  const { list } = (await (await answer).json()).data;
  const { vin } = list.find((sale: { actStatus: unknown }) => sale.actStatus === '14041033');
  const row = page.locator('page-actual-sales order-row').filter({ hasText: vin });
  await row.locator('.name').click();

  const record = page.locator('page-auditing-detail');
  for (const name of ['姓名', '证件号码', '证件类型', '证件省市县区']) {
    await expect(record.getByLabel(name).or(record.getByRole('button', { name })).first()).toBeDisabled();
  }
  await expect(record.getByLabel('证件详细地址')).toBeEnabled();
  await record.getByLabel('微信号').fill('wx-300');
  await context.setOffline(true);
  await record.getByRole('button', { name: /提交|保存/ }).click();
  await expect(page.getByText('网络异常')).toBeVisible();
  await context.setOffline(false);
  await expect(record.getByLabel('微信号')).toHaveValue('wx-300');
  await record.getByRole('button', { name: /提交|保存/ }).click();
  await expect(record).toHaveCount(0);
  await row.locator('.name').click();
  await expect(record.getByLabel('微信号')).toHaveValue('wx-300');
});

test('lost customers are sent back with a reason, or given up many at once', async ({ page, signIn, failNext }) => {
  await signIn('manager');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /战败审核/ }).click();
  const audit = page.locator('page-fail-audit');
  const rows = audit.locator('customer-row');
  await audit.locator('ion-footer').getByRole('button', { name: '通过' }).click();
  await expect(page.getByText('请选择潜客')).toBeVisible();
  const pending = audit.getByRole('tab', { name: /待审核/ });
  const total = Number(await pending.locator('small').textContent());
  const audited = audit.getByRole('tab', { name: /已审核/ });
  const before = Number(await audited.locator('small').textContent());

  await rows.first().locator('.who button').click({ trial: true, position: { x: 2, y: 8 } }); // the tick beside it leaves the name alone
  await rows.first().getByRole('button', { name: '驳回' }).click();
  await page.getByPlaceholder('请输入驳回原因').fill('再联系一次');
  await failNext('/assistant/api/v1/plLostFollowAudit', { status: 502 });
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('网络异常')).toBeVisible();
  await rows.first().getByRole('button', { name: '驳回' }).click();
  await expect(page.getByPlaceholder('请输入驳回原因')).toHaveValue('再联系一次');
  const sent = page.waitForRequest(/plLostFollowAudit$/);
  await page.getByRole('button', { name: '确定' }).click();
  expect((await sent).postDataJSON()).toMatchObject({ operationMark: '0', reviewResult: '再联系一次' });
  await expect(pending).toHaveText(new RegExp(`${total - 1}`));
  await expect(audited).toHaveText(new RegExp(`${before + 1}`));

  // after a failed search the old rows stay, but can't be decided
  await rows.first().getByRole('checkbox').check();
  await failNext('/assistant/api/v1/plLostFollowList', { body: { code: 400, msg: '请输入完整的手机号' }, times: 2 });
  await audit.getByRole('button', { name: '搜索' }).click();
  await audit.getByPlaceholder('搜索').fill('139');
  await expect(page.getByText('请输入完整的手机号')).toHaveCount(1);
  await expect(rows.first().getByRole('button', { name: '通过' })).toBeDisabled();
  await audit.locator('ion-footer').getByRole('button', { name: '通过' }).click();
  await expect(page.getByText('请选择潜客')).toBeVisible();
  await audit.getByRole('button', { name: '取消' }).click();

  await audit.getByText('全选').click();
  await rows.first().getByRole('checkbox').uncheck();
  await audit.locator('ion-footer').getByRole('button', { name: '通过' }).click();
  const batch = page.waitForRequest(/plLostFollowAudit$/);
  await page.getByRole('button', { name: '确定' }).click();
  const { ids, operationMark } = (await batch).postDataJSON();
  const { length } = ids.split(',');
  expect(operationMark).toBe('2');
  expect(length).toBeGreaterThan(5);
  await expect(pending).toHaveText(new RegExp(`${total - 1 - length}`));
});

test('a photo of a hand-over is uploaded with its place, bound to a sale and let go again', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /交车照片/ }).click();
  const photos = page.locator('page-delivery-picture');
  const rows = photos.locator('article');
  await photos.getByRole('button', { name: '上传照片' }).click();
  const form = page.locator('page-picture-info');
  await form.getByRole('button', { name: '上传图片' }).click();
  await page.getByRole('button', { name: '相册' }).click();
  await page.getByRole('dialog', { name: '相册' }).getByRole('button', { name: '驾驶证' }).click();
  await expect(form.locator('picture-slot img')).toBeVisible();
  await form.getByRole('button', { name: '上传', exact: true }).click();
  await expect(form).toHaveCount(0);

  const picture = (await rows.first().locator('img').getAttribute('src'))!;
  const photo = rows.filter({ has: page.locator(`img[src="${picture}"]`) });
  await photo.getByRole('button', { name: '绑定' }).click();
  const sales = page.locator('page-bind-customer');
  const vin = (await sales.locator('order-row').nth(2).getByText('VIN：').textContent())!.slice(4);
  await sales.getByText('请输入VIN后六位/客户姓名/客户手机').or(sales.getByPlaceholder('请输入VIN后六位/客户姓名/客户手机')).first().click();
  await sales.getByRole('searchbox').or(sales.locator('input')).first().fill(vin.slice(-6));
  await expect(sales.locator('order-row').nth(2)).toHaveCount(0);
  await sales.locator('order-row').filter({ hasText: vin }).getByRole('button', { name: '确定' }).click();
  await page.getByRole('button', { name: '是', exact: true }).click();
  await expect(sales).toHaveCount(0);
  await expect(photo).toHaveCount(0);
  await photos.getByRole('tab', { name: '已绑定' }).click();
  await expect(photo).toContainText(vin);
  await photo.getByRole('button', { name: '解绑' }).click();
  await page.getByRole('button', { name: '是', exact: true }).click();
  await expect(photo).toHaveCount(0);

  await photos.getByRole('tab', { name: /未绑定/ }).click();
  await photo.getByRole('button', { name: '删除' }).click();
  await page.getByRole('button', { name: '是', exact: true }).click();
  await expect(page.getByText('删除成功')).toBeVisible();
  await expect(photo).toHaveCount(0);
  await back(page);
  await expect(photos).toHaveCount(0);
});
