import { back, expect, test } from './phone.ts';

test('a ring of the office leads to its ranking, where one\'s own row agrees with it', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  const core = page.waitForRequest(/kpi\/core\/close-deal-rate-rank/);
  await page.locator('kpi-rings').getByRole('button', { name: '新增到店成交率' }).click();
  await core;
  const ranks = page.locator('page-kpi-rank');
  await expect(ranks.locator('.row.own')).toContainText('林禾');
  await expect(ranks.locator('rank-podium span').first()).not.toBeEmpty();
  const own = await ranks.locator('.row.own > span').allTextContents();
  const ring = await page.evaluate(async () => {
    const headers = { Authorization: localStorage.getItem('access_token')!, dealerCode: 'S01' };
    const { data } = await (await fetch('/assistant/api/v1/kpi/core', { headers })).json();
    return [data.closeDealRateM, data.closeDealRateD].map(String);
  });
  expect(own.slice(-2)).toEqual(ring);

  await ranks.getByRole('tab', { name: '二级KPI' }).click();
  await ranks.getByRole('tab', { name: '平均试驾里程' }).click();
  await expect(ranks.locator('.head')).toContainText('平均里程(km)');
  await ranks.getByRole('button', { name: '了解这些指标' }).click();
  await expect(page.getByRole('heading', { name: '指标说明' })).toBeVisible();
});

test('the share of online sales moves the goals, and the back button keeps the tab bar', async ({ page, signIn, failNext }) => {
  await signIn('manager');
  await page.getByRole('button', { name: '办公' }).click();
  await expect(page.locator('page-s-office .badge').first()).toBeVisible();
  await page.locator('page-s-office .entries button', { hasText: '目标管理' }).click();
  const goals = page.locator('page-target-manage');
  await expect(goals.locator('.share')).toContainText('30%');
  await goals.getByRole('tab', { name: '线上' }).click();
  const deals = goals.getByRole('button', { name: '成交', exact: true });
  const goal = () => goals.getByRole('tooltip').locator('b').first();
  await deals.click();
  await expect(goal()).not.toBeEmpty();
  const before = await goal().textContent();

  const change = async (share: string) => {
    await goals.getByRole('button', { name: '修改占比' }).click();
    await page.locator('ion-alert input').fill(share);
    await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  };
  await change('101');
  await expect(page.getByText('数值不能大于100！')).toBeVisible();
  await failNext('/assistant/api/v1/dealer/S01/sale-goal-configs', { body: { code: 400, msg: '占比已锁定', data: null } });
  await change('60');
  await expect(page.getByText('占比已锁定')).toBeVisible();
  await expect(goals.locator('.share')).toContainText('30%');
  await change('60');
  await expect(goals.locator('.share')).toContainText('60%');
  await deals.click();
  await expect(goal()).not.toHaveText(before!);

  await goals.getByRole('button', { name: '修改占比' }).click();
  await expect(page.locator('ion-alert')).toBeVisible();
  await back(page);
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await back(page);
  await expect(page.getByRole('button', { name: '洞察' })).toBeInViewport();
});

test('one filter changes all sections, and a failure never leaves the earlier figures', async ({ page, signIn, failNext }) => {
  await signIn('manager');
  await page.getByRole('button', { name: '洞察' }).click();
  await page.getByRole('tab', { name: '库存分析' }).click();
  const stock = page.locator('stock-figures');
  const total = stock.locator('.line b').first();
  await expect(total).not.toHaveText(/^0/);
  const all = await total.textContent();

  await page.getByRole('button', { name: '仓库', exact: true }).click();
  for (const store of ['青禾店', '云汀店']) {
    await page.getByRole('button', { name: `主仓库 ${store}` }).click();
  }
  const asked = page.waitForRequest(/stockDataInfo/);
  await page.getByRole('button', { name: '确定' }).click();
  expect((await asked).postDataJSON().warehouse.map(({ dealerCode }: { dealerCode: string }) => dealerCode)).toEqual(['S01', 'S02']);
  await expect(total).not.toHaveText(all!);

  await expect(stock.locator('chart-box').last()).toContainText('超过365天');
  await failNext('/assistant/api/v1/store-operation-kpi/stockDataOverageNnalysis', { status: 500 });
  await stock.getByRole('switch').click();
  await expect(page.getByText('查询超龄分析数据失败!')).toBeVisible();
  await expect(stock.locator('chart-box').last()).toHaveText('暂无数据');
  await stock.getByRole('switch').click();
  await expect(stock.locator('chart-box').last()).toContainText('超过365天');
});
