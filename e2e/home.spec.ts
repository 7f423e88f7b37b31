import type { Page } from '@playwright/test';
import type { DemoSettings } from '#platform/demoSettings';
import { back, expect, test } from './phone.ts';

const progress = '/assistant/api/v1/progressOfCurrentMonth';
const hotCourses = '/EProduct/GetProductListHot';
/** An answer with this number of leads. */
const clues = (currentMonth: number) => ({ body: { code: 200, data: { monthlyclue: { currentMonth, today: 0 } } } });

const tab = (page: Page, name: string) => page.locator('page-s-tabs > nav').getByRole('button', { name });
const tiles = (page: Page) => page.locator('page-home .tiles button');
/** The app's calls to one of the phone's services. */
const calls = (page: Page, service: string) =>
  page.evaluate(name => window.demoPhone!.calls.filter(call => call.name === name).map(call => call.with), service);

/** Changes the phone's settings and restarts the app. */
async function restart(page: Page, change: Partial<DemoSettings>) {
  await expect(tab(page, '首页')).toBeVisible();
  await page.evaluate(settings => window.demoPhone!.set(settings), change);
  await page.reload();
  await expect(tab(page, '首页')).toBeVisible();
}

test('the menu decides on the tiles, which count what the answer holds', async ({ page, signIn, failNext }) => {
  await failNext(progress, { body: { code: 200, data: { monthlyclue: { currentMonth: 5, today: 2 }, monthlyOrder: {}, monthlytestDrive: {} } } });
  await signIn('manager');
  await expect(tiles(page)).toHaveCount(7);
  await expect(tiles(page)).toHaveText([
    /5\s*线索\s*较昨日\+2/, /0\s*潜客\s*较昨日\+0/, /0\s*客流\s*较昨日\+0/, /0\s*试驾\s*较昨日\+0/,
    /^\s*订单\s*较昨日\+$/, /0\s*成交\s*较昨日\+0/, /0\s*战败\s*较昨日\+0/,
  ]);

  const asked = page.waitForRequest(request => request.url().includes(progress));
  await signIn('frontdesk');
  await expect(tiles(page)).toHaveText([/客流/]);
  expect((await asked).url()).toContain('codeList=monthlyPassenger&roleType=10061002');
});

test('what the page shows is asked for once, before anything else', async ({ page, signIn }) => {
  const asked: string[] = [];
  page.on('request', request => {
    if (request.url().includes('/assistant/')) {
      asked.push(new URL(request.url()).pathname);
    }
  });
  await signIn('consultant');
  await expect.poll(() => asked.filter(path => path.includes('/unRead/'))).toHaveLength(4);
  expect(asked.slice(0, 2)).toEqual([progress, `/assistant/api/v1${hotCourses}`]);
  expect(asked.filter(path => path === progress)).toHaveLength(1);
});

test('a new user is led to the identity centre by the page and by its entries', async ({ page, signIn }) => {
  const prompt = page.getByText('需要完成身份认证才能使用全部功能哟～');
  await signIn('newcomer');
  await expect(prompt).toBeVisible();
  await page.getByRole('button', { name: '取消' }).click();
  await expect(prompt).toHaveCount(0);
  await expect(page.getByRole('heading', { name: '当月进展' })).toBeVisible();
  await expect(tiles(page)).toHaveCount(0);

  await page.getByRole('button', { name: '川桐学社' }).click();
  await expect(prompt).toBeVisible();
  await page.getByRole('button', { name: '去认证' }).click();
  await expect(page.getByRole('heading', { name: '身份管理中心' })).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  await expect(prompt).toBeVisible();
});

test('the face is asked for at each return until it matches', async ({ page, signIn }) => {
  await signIn('facecheck');
  const face = page.locator('page-portrait-scan');
  const previews = async () => (await calls(page, 'camera.startPreview')).length;
  await expect(face).toBeVisible();
  await expect.poll(previews).toBe(1);
  await back(page);
  await expect.poll(previews).toBe(2);
  await page.getByRole('button', { name: '拍摄' }).click();
  await expect(face).toHaveCount(0);
  await expect(tiles(page).first()).toBeVisible();
  await page.waitForTimeout(1000);
  await expect(face).toHaveCount(0);
});

test('a switch of the store reloads the courses and leaves no figure of the old one', async ({ page, signIn, failNext }) => {
  const asked: string[] = [];
  page.on('request', request => asked.push(request.url()));
  const coursesAsked = () => asked.filter(url => url.includes(hotCourses)).length;
  await signIn('consultant');
  await expect(tiles(page).first()).toBeVisible();
  await tab(page, '聊天').click();
  await failNext(progress, clues(111));
  await tab(page, '首页').click();
  await expect(tiles(page).first()).toContainText('111');
  expect(coursesAsked()).toBe(1);

  await tab(page, '聊天').click();
  await page.evaluate(() => {
    const store = JSON.parse(localStorage.getItem('storeList')!)[1];
    localStorage.setItem('storeSelectInfo', JSON.stringify(store));
  });
  await failNext(progress, { status: 502 });
  await tab(page, '首页').click();
  await expect.poll(coursesAsked).toBe(2);
  await expect(tiles(page).first()).toHaveText(/^0/);
});

test('an answer that a newer one has overtaken is dropped', async ({ page, signIn, failNext }) => {
  let answer = () => {};
  const overtaken = new Promise<void>(resolve => (answer = resolve));
  await page.route(`**${progress}*`, async route => {
    await overtaken;
    await route.fulfill({ json: clues(111).body });
  }, { times: 1 });
  await signIn('consultant');
  await expect(tiles(page).first()).toBeVisible();
  await failNext(progress, clues(222));
  const late = page.waitForResponse(async response => response.url().includes(progress) && (await response.text()).includes('111'));
  await tab(page, '聊天').click();
  await tab(page, '首页').click();
  await expect(tiles(page).first()).toContainText('222');
  answer();
  await late;
  await page.waitForTimeout(100);
  await expect(tiles(page).first()).toContainText('222');
});

test('the pictures turn in a ring', async ({ page, signIn }) => {
  await signIn('consultant');
  const pictures = page.locator('page-home img[src*="banner"]');
  const shown = () =>
    pictures.evaluateAll(all => all.map(img => (img as HTMLImageElement).src.at(-5)).find((_, i) => Math.abs(all[i].getBoundingClientRect().x) < 5));
  await expect.poll(shown).toBe('1');
  await pictures.first().evaluate(({ parentElement: strip }) => strip!.scrollBy({ left: -strip!.clientWidth, behavior: 'smooth' }));
  await expect.poll(shown).toBe('6');
  await expect.poll(shown).toBe('1');
  await expect.poll(shown).toBe('2');
});

for (const kind of ['android', 'ios'] as const) {
  test(`the academy's app opens at a course, or shows where to get it (${kind})`, async ({ page, signIn }) => {
    await signIn('consultant');
    await restart(page, { kind });
    const { name, unionId, token } = await page.evaluate(() => {
      const user = JSON.parse(localStorage.getItem('userInfo')!);
      localStorage.setItem('userInfo', JSON.stringify({ ...user, idCard: '910101199205162028' }));
      return { name: user.name, unionId: localStorage.getItem('unionId'), token: localStorage.getItem('access_token') };
    });
    const who = `CardNo=910101199205162028&unionId=${unionId}`;
    const confirm = () => page.getByRole('button', { name: '确认' }).click();

    await page.locator('page-home .course').first().click();
    await page.getByRole('button', { name: '取消' }).click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
    await page.locator('page-home .course').first().click();
    await confirm();
    await page.getByRole('button', { name: '返回' }).click();
    await page.getByRole('button', { name: '川桐学社' }).click();
    await confirm();
    await page.getByRole('button', { name: '返回' }).click();
    const [course, home, ...others] = (await calls(page, 'outside.launch')).map(([, link]) => link as string);
    const id = course.match(/^vexa:\/\/CourseId=([^&]+)/)?.[1];
    expect(others).toEqual([]);
    if (kind === 'android') {
      expect(course).toBe(`vexa://CourseId=${id}&Source=kpmzt&${who}&Name=${name}&JumpURL=course&accessToken=${token}`);
      expect(home).toBe(`vexa://${who}&JumpURL=course`);
    } else {
      expect(course).toBe(`vexa://CourseId=${id}&${who}&JumpURL=course`);
      expect(home).toMatch(/^vexa:\/\/CourseId=[0-9a-f-]{36}&/);
    }

    await page.evaluate(() => window.demoPhone!.set({ partnerApps: false }));
    await page.getByRole('button', { name: '川桐学社' }).click();
    await confirm();
    await expect(page.getByText('请先下载川桐学社!')).toBeVisible();
    await expect(tab(page, '首页')).not.toBeInViewport();
    await page.getByRole('img', { name: '二维码' }).click();
    await expect(tab(page, '首页')).toBeInViewport();
    expect(await calls(page, 'outside.launch')).toHaveLength(2);
  });
}

test('the feedback day brings its prompt and the float button once', async ({ page, signIn }) => {
  await signIn('consultant');
  const dialog = page.getByRole('dialog').filter({ hasText: '期吐槽日' });
  await restart(page, { date: '2026-03-09' }); // today may be a feedback day
  await restart(page, { date: '2026-03-10' });
  await expect(dialog).toContainText('欢迎参加第59期吐槽日');
  await dialog.getByRole('button', { name: '关闭' }).click();
  const floatButton = page.getByRole('button', { name: '我要“吐槽”' });
  await expect(floatButton).toBeVisible();
  await page.reload();
  await expect(floatButton).toBeVisible();
  await page.waitForTimeout(1800);
  await expect(dialog).toHaveCount(0);

  await restart(page, { date: '2026-03-11' });
  await expect(floatButton).toHaveCount(0);
});

test('a manager sees how much each consultant has, and opens the list of one', async ({ page, signIn }) => {
  let asked = 0;
  page.on('request', request => (asked += Number(request.url().includes('getConsultantList?contentQry=&menuType=POTENTIAL_CUSTOMER'))));
  await signIn('manager');
  await tab(page, '办公').click();
  await page.getByRole('switch').click();
  await page.getByRole('button', { name: '潜客跟进' }).click();
  const team = page.locator('page-manage-view');
  const consultant = team.getByRole('button', { name: /林禾\s*销售顾问\s*[1-9]/ });
  await expect(team.getByRole('heading', { name: '潜客跟进' })).toBeVisible();
  await consultant.click();
  await expect(team).toBeHidden();
  await back(page);
  await expect(consultant).toBeVisible();
  expect(asked).toBe(1);

  // each list asks for the rows of that consultant
  for (const list of ['潜客跟进', '线索转化', '邀约到店', '试乘试驾', '实销', '订单任务', '客流接待', '客户关怀']) {
    await back(page);
    await page.getByRole('button', { name: list }).click();
    const asks = page.waitForRequest(request => /\b7001\b/.test(`${request.url()} ${request.postData()}`), { timeout: 5000 });
    await consultant.click();
    await asks;
    await back(page);
  }
});
