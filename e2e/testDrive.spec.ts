import type { Page } from '@playwright/test';
import { back, expect, test } from './phone.ts';

const api = '/assistant/api/v1/testDriving';
const register = (page: Page) => page.locator('page-test-drive-record');
const form = (page: Page) => page.locator('page-add-test-drive-record');
const route = (page: Page) => page.locator('page-gaodelocation');
const row = (page: Page, text: string) => register(page).locator('drive-row', { hasText: text });
const yes = (page: Page) => page.getByRole('button', { name: '是', exact: true }).click();
const shot = async (page: Page, name: string) => {
  if (process.env['SHOTS']) {
    await page.waitForTimeout(700);
    await page.screenshot({ path: `${process.env['SHOTS']}-${name}.png` });
  }
};

async function openRegister(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: '试乘试驾', exact: true }).click();
  await expect(register(page).locator('drive-row').first()).toBeVisible({ timeout: 30_000 }); // a new server still packs the app's files
}

async function photograph(page: Page, slot: string) {
  await form(page).getByRole('button', { name: slot }).click();
  await page.getByRole('button', { name: '拍照' }).click();
  await page.getByRole('dialog', { name: '相机' }).getByRole('button', { name: '驾驶证' }).click();
  await expect(form(page).getByRole('button', { name: slot }).locator('img')).toHaveAttribute('src', /pictures/);
}

test('a test drive is registered, signed for, driven, ended and rated', async ({ page, signIn, request, failNext }) => {
  test.setTimeout(90_000);
  await signIn('consultant');
  await openRegister(page);
  await shot(page, 'register');
  await register(page).getByRole('button', { name: '添加试驾' }).click();
  await yes(page);
  await form(page).getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('请输入姓名')).toBeVisible();
  await photograph(page, '上传正面图片');
  await expect(form(page).getByRole('textbox', { name: '姓名' })).toHaveValue('宁溪');
  await photograph(page, '上传反面照片');
  await form(page).getByRole('textbox', { name: '手机号' }).fill('13800009998');

  await failNext(`${api}/selectcar`, { status: 502 });
  await form(page).getByRole('button', { name: /试驾车辆/ }).click();
  const cars = page.locator('page-testDriveSearchCar');
  await cars.getByRole('button', { name: '加载失败，点击重试' }).click();
  await cars.getByText('试驾中').first().click();
  await expect(page.getByText('此车辆不可选择')).toBeVisible();
  await cars.getByText('空闲').first().click();
  await shot(page, 'cars');
  await cars.getByRole('button', { name: '保存' }).click();
  await expect(cars).toHaveCount(0);
  await expect(form(page).getByRole('textbox', { name: '手机号' })).toHaveValue('13800009998');
  await shot(page, 'form');

  // although the request for the code fails, the test drive is created, and a correction doesn't create another one
  await failNext('/assistant/api/third/weChat/getwxAcode', { status: 502 });
  const created = page.waitForResponse(answer => answer.url().endsWith('/testDriving'));
  await form(page).getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('是否保存？')).toBeVisible();
  await yes(page);
  const { data: id } = await (await created).json();
  await expect(page.getByText('服务器内部错误')).toBeVisible();
  await form(page).getByRole('textbox', { name: '手机号' }).fill('13800009999');
  await failNext('/assistant/api/third/weChat/getwxAcode', { body: { code: 200, data: null } });
  await form(page).getByRole('button', { name: '保存' }).click();
  await yes(page);
  await expect(page.getByText('没有收到二维码，请重试')).toBeVisible();
  await form(page).getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('是否签署？')).toBeVisible();
  await yes(page);
  await expect(page.getByText('扫码打开小程序签字')).toBeVisible();
  await shot(page, 'code');
  const code = new URL((await page.getByAltText('二维码').getAttribute('src'))!, page.url()).searchParams.get('text')!;
  const customer = await page.context().newPage();
  await customer.goto(code);
  await customer.getByRole('button', { name: '确认' }).click();
  await expect(customer.getByText('已完成')).toBeVisible();
  await customer.close();
  await page.getByText('扫码打开小程序签字').click();
  await expect(form(page)).toHaveCount(0);

  await expect(row(page, '宁溪')).toHaveCount(1);
  const mine = row(page, '13800009999');
  await expect(mine).toContainText('已签协议');
  await mine.getByRole('button', { name: '开始' }).click();
  await yes(page);
  await expect(route(page).locator('.leaflet-marker-icon')).toBeVisible();
  await page.waitForTimeout(4500);
  await shot(page, 'route');

  // while the test drive is running, neither back button closes the page
  await back(page);
  await expect(page.getByText('是否结束试驾?')).toBeVisible();
  await page.getByRole('button', { name: '否', exact: true }).click();
  await failNext('/assistant/api/v1/files/type/potential', { status: 502 });
  const freed = page.waitForRequest(/setcarstatus.*carstatus=0/);
  await route(page).getByRole('button', { name: '结束试乘试驾' }).click();
  await yes(page);
  await freed;
  await expect(page.getByText('上传录音失败，请稍后在试驾列表上传')).toBeVisible();
  await expect(page.getByText('完成试驾')).toBeVisible();
  await expect(route(page)).toHaveCount(0);

  await expect(mine).toContainText('已结束');
  await expect(mine).toContainText(/0\.0[1-9]km/);
  await expect(register(page).getByRole('button', { name: '上传' })).toHaveCount(1);
  await shot(page, 'ended');
  await failNext(`${api}/saveDriverMsg`, { body: { code: 409 } });
  await mine.getByRole('button', { name: '上传' }).click();
  await expect(page.getByText('上传失败')).toBeVisible();
  await mine.getByRole('button', { name: '上传' }).click();
  await expect(page.getByText('上传成功')).toBeVisible();
  await expect(mine.getByRole('button', { name: '上传' })).toHaveCount(0);

  await request.post('/demo/event', { data: { name: 'survey', id } });
  await mine.getByRole('button', { name: '查看评价' }).click();
  const survey = page.locator('page-testDriveComment');
  await expect(survey.getByRole('img', { name: '4星' })).toBeVisible();
  await shot(page, 'survey');
  await survey.getByRole('button', { name: '返回' }).click();
  await expect(mine).toContainText('已评价');
  await mine.getByRole('button', { name: '播放录音' }).click();
  await expect(page.getByRole('dialog', { name: '播放录音' })).toBeVisible();
  await back(page);
  await failNext(`${api}/${id}`, { status: 502 });
  await mine.getByRole('button', { name: '宁溪' }).click();
  const detail = page.locator('page-test-drive-detail');
  await detail.getByRole('button', { name: '重新加载' }).click();
  await expect(detail.getByText('经销商名称：青禾店')).toBeVisible();
  await shot(page, 'detail');
});

test('tasks are given to specialists of another region, dated and cancelled; a sign-out ends a drive', async ({ page, signIn, failNext }) => {
  test.setTimeout(90_000);
  await signIn('consultant');
  await openRegister(page);
  await register(page).getByRole('button', { name: '添加试驾' }).click();
  await page.getByRole('button', { name: '否', exact: true }).click();
  await form(page).getByRole('textbox', { name: '姓名' }).fill('宁溪');
  await form(page).getByRole('textbox', { name: '手机号' }).fill('13800009999');
  await form(page).getByRole('button', { name: '分配' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  const picker = page.locator('page-clueAddressList');
  await picker.getByRole('radio', { name: '江苇' }).click();
  await picker.getByRole('button', { name: '确定' }).click();
  await page.getByRole('alertdialog', { name: '分配给' }).getByRole('button', { name: '确定' }).click();
  await expect(form(page)).toHaveCount(0);

  const task = row(page, '13800009999');
  await task.getByRole('button', { name: '重新分配' }).click();
  const other = picker.getByRole('radio').filter({ hasNotText: '江苇' }).first();
  const name = await other.textContent();
  await other.click();
  await picker.getByRole('button', { name: '确定' }).click();
  const reassigned = page.waitForRequest(/task\/update$/);
  await page.getByRole('alertdialog', { name: '分配给' }).getByRole('button', { name: '确定' }).click();
  expect((await reassigned).postDataJSON().driveAttachName).toBe(name!.trim());
  await expect(picker).toHaveCount(0);

  await task.getByRole('button', { name: '试驾时间' }).click();
  await page.locator('drive-day').getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('操作成功').last()).toBeVisible();
  await task.getByRole('button', { name: '取消' }).click();
  await page.getByRole('button', { name: '提交' }).click();
  await expect(page.getByText('请填写取消原因')).toBeVisible();
  await page.getByPlaceholder('请输入取消原因').fill('客户改期');
  await page.getByRole('button', { name: '提交' }).click();
  await expect(task).toContainText('已取消');
  await expect(task.getByRole('button', { name: '取消' })).toHaveCount(0);

  const ready = register(page).locator('drive-row', { has: page.getByRole('button', { name: '开始' }) }).first();
  await failNext(`${api}/setcarstatus`, { status: 502 });
  await ready.getByRole('button', { name: '开始' }).click();
  await yes(page);
  await expect(page.getByText('服务器内部错误')).toBeVisible();
  await ready.getByRole('button', { name: '开始' }).click();
  await yes(page);
  await expect(route(page)).toBeVisible();
  const kept = () => page.evaluate(() => Object.keys(localStorage).filter(key => key.startsWith('testDriveAudio')).length);
  expect(await kept()).toBe(0);
  await page.evaluate(() => window.demoPhone!.message('logout'));
  await expect(page.locator('page-s-login')).toBeVisible();
  await expect.poll(kept).toBe(1);
});

test('a position of zero is let through at the third start; a recording that gets stuck is kept until its file is gone', async ({ page, signIn }) => {
  test.setTimeout(60_000);
  await page.clock.install();
  await signIn('consultant');
  await page.evaluate(() => window.demoPhone!.set({ position: 'zero' }));
  await openRegister(page);
  const ready = register(page).locator('drive-row', { has: page.getByRole('button', { name: '开始' }) }).first();
  const driven = row(page, (await ready.locator('.who p').textContent())!);
  for (let attempt = 1; attempt <= 3; attempt++) {
    await ready.getByRole('button', { name: '开始' }).click();
    await expect(page.getByText('加载中...').last()).toBeVisible();
    await page.clock.runFor(10_500);
    await expect(page.getByText(attempt < 3 ? '请先开启手机定位服务' : '是否开始试乘试驾？').last()).toBeVisible();
    await page.clock.runFor(2000);
  }
  await yes(page);
  const upload = '**/files/type/potential';
  await page.route(upload, () => {}); // nothing ever comes back
  const stuck = page.waitForRequest(upload);
  await route(page).getByRole('button', { name: '结束试乘试驾' }).click();
  await yes(page);
  await stuck;
  await page.clock.runFor(60_500);
  await expect(page.getByText('上传录音失败，请稍后在试驾列表上传')).toBeVisible();
  await expect(route(page)).toHaveCount(0);

  await page.evaluate(() => {
    const kept = Object.keys(localStorage).find(key => key.startsWith('testDriveAudio'))!;
    localStorage.setItem(kept, JSON.stringify({ uri: '/recordings/lost.m4a', name: 'lost.m4a' }));
  });
  await driven.getByRole('button', { name: '上传' }).click();
  await expect(page.getByText('录音文件已经不存在')).toBeVisible();
  await expect(driven).toContainText('已结束');
  await expect(driven.getByRole('button', { name: '上传' })).toHaveCount(0);
});

test('a drive that follows from a reception bears its visitor and leads back past its form', async ({ page, signIn }) => {
  test.setTimeout(60_000);
  await signIn('manager');
  // the list of visits isn't the first page above the tab here
  await page.evaluate(() => window.demoPhone!.notify({ text: '客流接待方式', url: 'ReceptionWaysPage' }));
  await page.getByText('客流接待方式').click();
  await page.getByRole('button', { name: '有人脸识别，无前台接待' }).click();
  const visits = page.locator('page-passenger-flow-reception');
  const visit = visits.locator('reception-row', { has: page.getByRole('button', { name: '接待', exact: true }) }).first();
  const phone = (await visit.locator('.who > span').textContent())!.trim();
  await visit.getByRole('button', { name: '接待', exact: true }).click();
  const reception = page.locator('page-FlowDetails');
  await reception.getByRole('group', { name: '转化目标' }).getByRole('button', { name: '试乘试驾', exact: true }).click();
  await reception.getByRole('button', { name: '下一步' }).click();
  await expect(form(page).getByRole('textbox', { name: '手机号' })).toHaveValue(phone);
  await shot(page, 'reception');
  await form(page).getByRole('button', { name: '返回' }).click();
  await expect(form(page)).toHaveCount(0);
  await expect(reception).toHaveCount(0);
  await expect(visits).toBeVisible();
});

test('a drive that a second phone has ended leaves its car alone, and its row loads again', async ({ page, signIn, openPhone }) => {
  await signIn('consultant');
  const other = await openPhone('consultant');
  await openRegister(page);
  await openRegister(other);
  const driving = (phone: Page) => register(phone).locator('drive-row', { has: phone.getByRole('button', { name: '结束' }) });
  const count = await driving(page).count();
  await driving(other).first().getByRole('button', { name: '结束' }).click();
  await yes(other);
  await expect(driving(other)).toHaveCount(count - 1);

  const marked: string[] = [];
  page.on('request', request => request.url().includes('setcarstatus') && marked.push(request.url()));
  await driving(page).first().getByRole('button', { name: '结束' }).click();
  await yes(page);
  await expect(page.getByText('该试驾未开始或已结束')).toBeVisible();
  await expect(driving(page)).toHaveCount(count - 1);
  expect(marked).toEqual([]);
});

test('what is on its way when a notification opens another customer waits for the return', async ({ page, signIn }) => {
  test.setTimeout(60_000);
  await signIn('consultant');
  await openRegister(page);
  const other = page.locator('page-customerDetails');
  /** Decides, and sees another customer before the answer comes. */
  const leaveAndReturn = async (custId: string, path: string) => {
    let leave = () => {};
    const left = new Promise<void>(resolve => (leave = resolve));
    await page.route(`**/${path}`, async route => {
      await left;
      await route.continue();
    });
    const answered = page.waitForResponse(`**/${path}`);
    await yes(page);
    await page.evaluate(id => window.demoPhone!.notify({ text: `跟进${id}`, url: 'CustomerDetails', custId: id }), custId);
    await page.getByText(`跟进${custId}`).click();
    await expect(other).toBeVisible();
    leave();
    await answered;
    await page.waitForTimeout(1000);
    await expect(page.getByText('扫码打开小程序签字')).toHaveCount(0);
    await back(page);
  };

  const unsigned = register(page).locator('drive-row', { hasText: '待签字' }).first();
  await expect(async () => {
    await register(page).locator('drive-row').last().scrollIntoViewIfNeeded();
    await expect(unsigned).toBeVisible({ timeout: 1000 });
  }).toPass();
  await unsigned.locator('.open').click();
  await form(page).getByRole('button', { name: '保存' }).click();
  await leaveAndReturn('100006', 'getwxAcode');
  await page.getByText('扫码打开小程序签字').click();
  await expect(form(page)).toHaveCount(0);

  await register(page).getByRole('button', { name: '开始' }).first().click();
  await leaveAndReturn('100009', 'updateStatus');
  await expect(route(page)).toBeVisible();
});

test("managers look at the store's test drives", async ({ page, signIn }) => {
  await signIn('manager');
  await page.evaluate(() => localStorage.setItem('role', 'sales_manager'));
  await page.goto('/?phone#/managerTestDriveRecord');
  await page.reload();
  const list = page.locator('page-manager-test-drive-record');
  await expect(list.locator('drive-row').first()).toBeVisible();
  await expect(list.locator('drive-row footer button')).toHaveCount(0);
  await list.getByRole('button', { name: '历史记录' }).click();
  await expect(list.getByText(/\d+\.\dkm/).first()).toBeVisible();
  await expect(list.getByRole('button', { name: '今日试驾' })).toBeInViewport();
  await shot(page, 'manager');
});

test('a signature is drawn, cleared and drawn again', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.goto('/?phone#/signature');
  await page.reload();
  const pad = page.getByLabel('签字', { exact: true });
  const blank = () => pad.evaluate((canvas: HTMLCanvasElement) =>
    !canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height).data.some(value => value));
  await expect(pad).toBeVisible();
  await page.waitForTimeout(600);
  await page.mouse.move(80, 200);
  await page.mouse.down();
  await page.mouse.move(250, 300, { steps: 8 });
  await page.mouse.up();
  expect(await blank()).toBe(false);
  await shot(page, 'signature');
  await page.getByRole('button', { name: '重签' }).click();
  expect(await blank()).toBe(true);
});
