import type { Page } from '@playwright/test';
import { expect, test } from './phone.ts';

const openOffice = (page: Page) => page.getByRole('button', { name: '办公' }).click();
const viewSwitch = (page: Page) => page.getByRole('switch', { name: '经理视角' });
const entry = (page: Page, label: string) => page.locator('page-s-office .entries button', { hasText: label });
const badge = (page: Page, label: string) => entry(page, label).locator('.badge');
const tile = (page: Page, label: string) => page.locator('vehicle-figures .tiles p', { hasText: label }).locator('strong');

/** Each floor's title with its entries, without their badges. */
const floors = (page: Page) =>
  page.locator('page-s-office section:has(h2)').evaluateAll(sections => sections.map(section =>
    [...section.querySelectorAll('h2, .entries button')].map(node => node.textContent!.replace(/[\d\s]/g, '')).join(' ')));

const leads = '潜客管理 线索认领 线索转化 潜客跟进 客流接待 邀约到店 试乘试驾';
const vehicles = '车辆管理 调拨管理 移库管理 库存管理 厂发收车 调拨收车 移库收车 网点备案 仓库备案';

for (const [account, expected] of Object.entries({
  manager: [
    `${leads} 战败审核 撞单审核 线上订单`,
    '销售管理 订单任务 实销 实销审核 客户关怀 车型介绍 交车照片 保险出单 现场检核 分期订单 交车任务 目标管理 用户响应',
    '能力评估', vehicles, '学习记录',
  ],
  consultant: [
    `${leads} 线上订单`, '销售管理 订单任务 实销 客户关怀 车型介绍 交车照片 保险出单 现场检核 分期订单 交车任务 用户响应',
    '能力评估', vehicles, '学习记录',
  ],
  limited: [
    '潜客管理 线索认领 线索转化 潜客跟进 邀约到店 试乘试驾 线上订单',
    '销售管理 客户关怀 车型介绍 交车照片 保险出单 现场检核 分期订单 交车任务 用户响应', '能力评估', vehicles, '学习记录',
  ],
  frontdesk: ['潜客管理 客流接待'],
  insurer: ['销售管理 保险出单'],
})) {
  test(`the office of ${account}`, async ({ page, signIn }) => {
    await signIn(account);
    await openOffice(page);
    await expect.poll(() => floors(page)).toEqual(expected);
  });
}

test('each entry opens the page that it names, with something in it, and asks for no page of a list twice', async ({ page, signIn }) => {
  test.setTimeout(60_000);
  const titles: Record<string, string> = { 订单任务: '订单列表', 库存管理: '库存查询' };
  let sent: string[] = [];
  page.on('request', request => sent.push(`${request.url()} ${request.postData()}`));
  await page.setViewportSize({ width: 375, height: 20_000 }); // lists load to their end while there is room
  await signIn('consultant');
  await openOffice(page);
  await expect.poll(() => floors(page)).toHaveLength(5);
  const labels = (await floors(page)).flatMap(floor => floor.split(' ').slice(1)).filter(label => !['车型介绍', '现场检核'].includes(label));
  for (const label of labels) {
    sent = [];
    await page.locator('page-s-office .entries').getByRole('button', { name: new RegExp(`^${label}[\\d\\s]*$`) }).click();
    const opened = page.locator('page-s-tabs .tab-stack:not([hidden]) > .ion-page').nth(1);
    await expect(opened.getByRole('heading', { level: 1 })).toHaveText(titles[label] ?? label);
    await expect(opened.getByText(/没有更多|确认入库|备案状态|申请状态/).first()).toBeVisible();
    expect(sent).toEqual([...new Set(sent)]);
    await opened.getByRole('button', { name: '返回' }).click();
    await expect(opened).toHaveCount(0);
  }
});

test('the manager view shows the team, and the switch rests for 1.5 s', async ({ page, signIn }) => {
  await signIn('manager');
  await openOffice(page);
  await expect(badge(page, '潜客跟进')).toHaveText('14');

  await viewSwitch(page).dblclick();
  await expect(page.getByText('切换经理视角不可进行业务操作噢')).toBeVisible();
  await expect.poll(() => floors(page)).toEqual([
    '潜客管理 线索转化 潜客跟进 客流接待 邀约到店 试乘试驾', '销售管理 订单任务 实销 客户关怀 保险出单 目标管理 用户响应',
    vehicles, '人员管理 KPI',
  ]);
  await expect(badge(page, '潜客跟进')).toHaveText('82');

  await entry(page, '潜客跟进').click();
  await expect(page.locator('page-manage-view').getByRole('heading', { name: '潜客跟进' })).toBeVisible();
  await page.locator('page-manage-view').getByRole('button', { name: '返回' }).click();
  await expect(viewSwitch(page)).toBeChecked();

  await expect(async () => {
    await viewSwitch(page).click();
    await expect(viewSwitch(page)).not.toBeChecked({ timeout: 100 });
  }).toPass();
  await expect(badge(page, '潜客跟进')).toHaveText('14');
  expect(await page.evaluate(() => localStorage.getItem('role'))).toBe('sales_vehicle');
});

test('figures that failed load again on the way back', async ({ page, signIn, failNext }) => {
  const courses = '/assistant/api/v1/exam/GetCourseSeriesListByUser';
  await signIn('consultant');
  for (const path of [courses, '/assistant/api/vexa/storeCarExplain/carManagement']) {
    await failNext(path, { status: 502 });
  }
  await openOffice(page);
  await expect(page.locator('study-record')).toContainText('参加了0门');
  await page.getByRole('button', { name: '首页' }).click();
  await openOffice(page);
  await expect(page.locator('study-record')).toContainText(/参加了[1-9]\d*门/);
  await expect(tile(page, '本店在库')).not.toHaveText('0');
});

test('a late answer never puts the figures of one view or scope under another', async ({ page, signIn, failNext }) => {
  const late = (query: string) => page.waitForResponse(response => response.url().includes(query), { timeout: 5000 });
  await signIn('manager');
  await openOffice(page);
  await expect(tile(page, '本店在库')).not.toHaveText('0');

  await failNext('/assistant/api/vexa/storeCarExplain/carManagement', { delay: 1000 });
  const managed = late('carManagement?dealerCode=S01%2CS02%2CS03%2CS04&type=1');
  await page.getByRole('radio', { name: '管辖' }).click();
  await expect(tile(page, '管辖在库')).toHaveText('0');
  await page.getByRole('radio', { name: '体系' }).click();
  await expect(tile(page, '体系在库')).not.toHaveText('0');
  const all = await tile(page, '体系在库').textContent();
  await (await managed).finished();
  await page.waitForTimeout(100);
  await expect(tile(page, '体系在库')).toHaveText(all!);

  await failNext('/assistant/api/v1/iconRedDot', { delay: 2500 });
  const team = late('roleType=10061001');
  await viewSwitch(page).click();
  await expect(badge(page, '潜客跟进')).toBeHidden();
  await page.waitForTimeout(1500);
  await viewSwitch(page).click();
  await expect(badge(page, '潜客跟进')).toHaveText('14');
  await (await team).finished();
  await page.waitForTimeout(100);
  await expect(badge(page, '潜客跟进')).toHaveText('14');
});

test('another store brings its own menu, figures and view', async ({ page, signIn, failNext }) => {
  await signIn('manager');
  await failNext('/assistant/api/vexa/storeCarExplain/carManagement', { status: 500 });
  await openOffice(page);
  await viewSwitch(page).click();
  await expect(badge(page, '潜客跟进')).toHaveText('82');

  await page.getByRole('button', { name: '首页' }).click();
  await page.evaluate(async () => {
    const stores = JSON.parse(localStorage.getItem('storeList')!);
    const answer = await fetch('/assistant/api/v1/person/dealer/S03/menus', {
      method: 'POST', headers: { Authorization: localStorage.getItem('access_token')! },
    });
    localStorage.setItem('menu', JSON.stringify((await answer.json()).data));
    localStorage.setItem('storeSelectInfo', JSON.stringify(stores.find((store: { code: string }) => store.code === 'S03')));
    localStorage.removeItem('role');
  });
  await failNext('/assistant/api/vexa/storeCarExplain/carManagement', { status: 500 });
  const asked: (string | null)[] = [];
  page.on('request', request => request.url().includes('carManagement') && asked.push(new URL(request.url()).searchParams.get('dealerCode')));
  const workOrders = page.waitForRequest(/workerOderTabulationCount/);
  await openOffice(page);
  await expect(viewSwitch(page)).toBeHidden();
  await expect(entry(page, '线索认领')).toBeVisible();
  await expect(badge(page, '潜客跟进')).not.toHaveText('82');
  await expect(tile(page, '本店在库')).toHaveText('0');
  expect((await workOrders).postDataJSON()).toMatchObject({ sale_code: 'S03' });
  expect(asked).toEqual(['S03']);
});

test('closing the feedback wall leads back to the personal view', async ({ page, signIn }) => {
  await signIn('manager');
  await page.evaluate(() => window.demoPhone!.set({ date: '2026-03-10' }));
  await page.reload();
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click();
  await openOffice(page);
  await viewSwitch(page).click();
  await expect(badge(page, '潜客跟进')).toHaveText('82');

  await page.getByRole('button', { name: '我要“吐槽”' }).click();
  await page.getByRole('button', { name: '我要“吐槽”' }).click();
  await page.getByRole('button', { name: '返回' }).click();
  await expect(viewSwitch(page)).not.toBeChecked();
  await expect(badge(page, '潜客跟进')).not.toHaveText('82');
  await expect(page.getByRole('heading', { name: '能力评估' })).toBeVisible();
});

test('the study record goes on after a failed page', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openOffice(page);
  const rows = page.locator('study-record list-body .course');
  const toEnd = () => page.locator('page-s-office ion-content').evaluate(async (content: HTMLIonContentElement) => {
    await content.scrollToTop();
    await content.scrollToBottom();
  });
  await expect(page.getByText('你本月参加了12门课程')).toBeAttached();
  await expect(rows).toHaveCount(5);

  await failNext('/assistant/api/v1/exam/GetCourseSeriesListByUser', { status: 500 });
  await toEnd();
  await expect(page.getByText('加载失败')).toHaveText('加载失败！');
  await expect(page.getByText('加载失败！')).toBeHidden();
  await toEnd();
  await expect(rows).toHaveCount(10);
  await toEnd();
  await expect(rows).toHaveCount(12);
  await expect(page.getByText('没有更多了')).toBeVisible();

  await page.getByRole('button', { name: '收起课程' }).click();
  await expect(rows).toHaveCount(0);
  await expect(page.getByText('没有更多了')).toBeHidden();
});

test('courses show also without their number and pictures', async ({ page, signIn, failNext }) => {
  await failNext('/assistant/api/v1/exam/GetCourseSeriesListByUser', { body: { code: 200, data: { list: [{ id: '1', title: '试驾礼仪', coverUrl: null }] } } });
  await signIn('consultant');
  await openOffice(page);
  const course = page.locator('study-record list-body .course');
  await expect(course).toHaveText(/试驾礼仪/);
  await expect(course.getByRole('presentation')).toHaveCount(0);
});

test('the site inspection is lent the camera, and its count follows', async ({ page, signIn }) => {
  await signIn('consultant');
  await openOffice(page);
  await expect(badge(page, '现场检核')).toHaveText('3');
  await entry(page, '现场检核').click();
  const inspection = page.frameLocator('iframe[title="网页"]');
  await expect(inspection.getByText('林禾，有3项待检核')).toBeVisible();
  await inspection.getByRole('button', { name: '拍照' }).first().click();
  await page.getByRole('dialog', { name: '相机' }).getByRole('button', { name: '车辆' }).click();
  await expect(inspection.getByAltText('现场照片')).toBeVisible();
  await page.getByRole('dialog', { name: '网页' }).getByRole('button', { name: '关闭' }).click();
  await expect(badge(page, '现场检核')).toHaveText('2');
});

test('the model introduction is in the community app', async ({ page, signIn }) => {
  await signIn('consultant');
  await openOffice(page);
  await entry(page, '车型介绍').click();
  await page.getByRole('button', { name: '确认' }).click();
  await expect(page.getByText('ttb://store.StoreHome')).toBeVisible();
  await page.getByRole('button', { name: '返回' }).last().click();

  await page.evaluate(() => window.demoPhone!.set({ partnerApps: false }));
  await entry(page, '车型介绍').click();
  await expect(page.getByText('请先下载桐桐邦!')).toBeVisible();
});

test('opening the online orders clears their badge', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openOffice(page);
  await expect(badge(page, '线上订单')).toBeVisible();
  await failNext('/assistant/api/v1/iconRedDot', { never: true });
  await entry(page, '线上订单').click();
  await expect(badge(page, '线上订单')).toHaveCount(0);
});

test('entries stay closed until the identity is verified', async ({ page, signIn }) => {
  const prompt = page.getByText('需要完成身份认证才能使用全部功能哟～');
  await signIn('newcomer');
  await page.getByRole('button', { name: '取消' }).click();
  await expect(prompt).toBeHidden();
  await openOffice(page);
  await page.getByRole('button', { name: '取消' }).click();
  await expect(prompt).toBeHidden();
  await expect(badge(page, '潜客跟进')).toHaveCount(0);

  await entry(page, '订单任务').click();
  await page.getByRole('button', { name: '去认证' }).click();
  await expect(page.locator('page-id-management-center')).toBeVisible();
});
