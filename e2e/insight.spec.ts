import { back, expect, test } from './phone.ts';

test('a ring of the office leads to its ranking, where one\'s own row agrees with it', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  const ranks = page.locator('page-kpi-rank');
  await page.locator('kpi-rings').getByRole('button', { name: '新增线索有效率' }).click();
  await expect(ranks.locator('.kpis').getByRole('tab', { selected: true })).toBeInViewport({ ratio: 1 });
  await back(page);
  const core = page.waitForRequest(/kpi\/core\/close-deal-rate-rank/);
  await page.locator('kpi-rings').getByRole('button', { name: '新增到店成交率' }).click();
  await core;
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
  await expect(page.locator('sales-figures chart-box').last()).toContainText('1月');
  await page.locator('page-discern ion-content').evaluate((content: HTMLIonContentElement) => content.scrollToBottom());
  await page.getByRole('tab', { name: '库存分析' }).click();
  const stock = page.locator('stock-figures');
  await expect(stock.getByText('库存概览')).toBeInViewport();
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

  // the selection still counts if its list can't be loaded after a change of store
  await page.getByRole('button', { name: '办公' }).click();
  await page.evaluate(() => localStorage.setItem('storeSelectInfo', JSON.stringify(JSON.parse(localStorage.getItem('storeList')!)[1])));
  await failNext('/assistant/api/v1/store-operation-kpi/getWarehouseInfo', { status: 500 });
  await page.getByRole('button', { name: '洞察' }).click();
  await page.getByRole('button', { name: '车系', exact: true }).click();
  await page.getByRole('button', { name: '青岚', exact: true }).click();
  const kept = page.waitForRequest(/stockDataInfo/);
  await page.getByRole('button', { name: '确定' }).click();
  expect((await kept).postDataJSON()).toMatchObject({ warehouse: [{}, {}], series: '岚风,岚影' });

  await page.clock.setFixedTime(Date.now() + 24 * 3600_000);
  const tomorrow = await page.evaluate(() => new Date().getDate()); // in the phone's time zone
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: '洞察' }).click();
  await expect(page.locator('page-discern .progress strong')).toHaveText(String(tomorrow));
});

test('the funnel filter hands back what was saved, and nothing when it is left otherwise', async ({ page, signIn }) => {
  await signIn('manager');
  await page.goto('/?phone#/salesFunnel');
  await page.reload();
  const funnel = page.locator('page-sales-funnel');
  const filter = page.locator('page-funnel-filter');
  const asked = () => page.waitForRequest(/v2\/market-funnel/).then(request => request.postDataJSON());
  const open = () => funnel.getByRole('button', { name: '筛选' }).click();
  await expect(funnel.locator('funnel-figure .bar').first()).toContainText(/\d/);

  await open();
  await filter.getByRole('button', { name: '管辖门店' }).click();
  await expect(filter.getByRole('button', { name: 'S01' })).toHaveAttribute('aria-pressed', 'true');
  await filter.getByRole('button', { name: 'S02' }).click();
  await filter.getByRole('tab', { name: '渠道' }).click();
  await filter.getByRole('button', { name: '自然到店' }).click();
  const narrowed = asked();
  const answered = new Promise<() => void>(held =>
    page.route('**/v2/market-funnel', route => held(() => void route.continue()), { times: 1 }));
  await filter.getByText('保存').click();
  expect(await narrowed).toEqual({ dealerCode: 'S02', aggregationPlatform: '自然到店', timeType: 'currentMonth' });
  await expect(funnel.locator('.labels')).toContainText('管辖门店/云汀店');
  await expect(funnel.locator('h3').first()).toHaveText('客流');
  const rate = funnel.locator('funnel-figure b').first();
  await expect(rate).toBeEmpty(); // not the rate of the whole store
  (await answered)();
  await expect(rate).not.toBeEmpty();

  for (const [last, ...days] of [['15', '3', '15'], ['03', '3']]) {
    await funnel.locator('.range').click();
    await expect(page.locator('calendar-range')).toContainText(/^\D*\d{4} 年 \d\d 月/);
    await page.getByRole('button', { name: '上个月' }).click();
    for (const day of days) {
      await page.locator('calendar-month').getByRole('button', { name: new RegExp(`月${day}日`) }).click();
    }
    const ranged = asked();
    await page.getByRole('button', { name: '确定' }).click();
    expect(await ranged).toMatchObject({
      timeType: 'normal', timeBegin: expect.stringMatching(/-03 00:00:00$/), timeEnd: expect.stringMatching(`-${last} 23:59:59$`),
    });
  }

  await open();
  await filter.getByRole('button', { name: '管理体系' }).click();
  const whole = asked();
  await back(page);
  expect(await whole).toMatchObject({ dealerCode: 'S01' });
  await expect(funnel.locator('.labels span')).toHaveCount(0);
});
