import type { Page } from '@playwright/test';
import { back, expect, test } from './phone.ts';

const menus = '/assistant/api/v1/person/dealer/S01/menus';
const refused = { body: { code: 400, msg: '暂时无法处理' } };

/** Opens a page by its address; it has none below it. */
async function open(page: Page, segment: string) {
  await page.goto(`/?phone#/${segment}`);
  await page.reload();
}

const stored = (page: Page, key: string) => page.evaluate(name => localStorage.getItem(name), key);
const menu = async (page: Page) => JSON.parse((await stored(page, 'menu')) ?? '{}');
const titleIs = (page: Page, title: string) =>
  expect(page.locator('.ion-page:not(.ion-page-hidden) > ion-header').getByRole('heading', { name: title })).toBeVisible();

/** Goes from the personal information to the camera for the ID card. */
async function toPhotograph(page: Page) {
  await page.getByRole('button', { name: '身份认证' }).click();
  await page.getByRole('button', { name: '证件照片' }).click();
  await page.getByRole('button', { name: '开始拍摄' }).click();
  await expect(page.locator('body > img')).toBeVisible();
}

test('a new user verifies ID card and face, and the records follow without a restart', async ({ page, signIn }) => {
  await signIn('newcomer');
  await page.getByRole('button', { name: '去认证' }).click();
  await page.getByRole('button', { name: '证件照片' }).click();
  await page.getByRole('button', { name: '开始拍摄' }).click();
  await page.getByRole('button', { name: '确认拍摄' }).click();

  await titleIs(page, '身份管理中心');
  await expect(page.getByRole('button', { name: '证件照片' })).toContainText('已上传');
  expect(await stored(page, 'idNUm')).toBe('910101199205162028');
  expect(await menu(page)).toMatchObject({ idCardAuth: true, faceCollect: false, personInfoComplete: false });

  await page.getByRole('button', { name: '人像照片' }).click();
  await page.getByRole('button', { name: '拍摄' }).click();
  await titleIs(page, '身份管理中心');
  await expect(page.getByRole('button', { name: '人像照片' })).toContainText('已上传');
  await expect(page.locator('page-id-management-center .avatar')).toHaveAttribute('src', /\/pictures\/.+\.jpg/);
  expect(await menu(page)).toMatchObject({ idCardAuth: true, faceCollect: true, personInfoComplete: true });
  await expect(page.locator('body > img')).toHaveCount(0);

  await back(page);
  await expect(page.locator('page-home')).toBeVisible();
  await expect(page.getByRole('button', { name: '去认证' })).toHaveCount(0);
});

test('a tab asks for the face once, however late the menu record comes', async ({ page, signIn, failNext }) => {
  await signIn('facecheck');
  await titleIs(page, '身份验证');
  await failNext('/assistant/api/v1/face/match', { body: { code: 400, msg: '不是同一个人' } });
  await page.getByRole('button', { name: '拍摄' }).click();
  await expect(page.getByText('不是同一个人')).toBeVisible();
  await failNext(menus, { delay: 3000 });
  await page.getByRole('button', { name: '拍摄' }).click();
  await page.waitForTimeout(1500);
  await back(page);
  await expect(page.getByText('人脸比对完成')).toBeVisible();
  await expect(page.locator('page-portrait-scan')).toHaveCount(0);
  await page.waitForTimeout(1000);
  await expect(page.locator('page-portrait-scan')).toHaveCount(0);
  expect(await menu(page)).toMatchObject({ needFaceMatch: false });
});

test('back within the 1.5 s after a success closes no other page', async ({ page, signIn }) => {
  await signIn('newcomer');
  await open(page, 'personal-info');
  await toPhotograph(page);
  await page.getByRole('button', { name: '确认拍摄' }).click();
  await expect(page.getByText('身份认证成功')).toBeVisible();
  await back(page);
  await page.waitForTimeout(2500);
  await expect(page.getByRole('button', { name: '开始拍摄' })).toBeVisible();

  await back(page);
  await page.getByRole('button', { name: '人像照片' }).click();
  await page.getByRole('button', { name: '拍摄' }).click();
  await expect(page.getByText('人脸采集完成')).toBeVisible();
  await back(page);
  await page.waitForTimeout(2500);
  await titleIs(page, '身份管理中心');
});

test('without a fresh menu record the camera leads to the sign-in, the album stays', async ({ page, signIn, failNext }) => {
  const fromAlbum = async () => {
    await page.getByRole('button', { name: '从相册上传' }).click();
    await page.getByRole('button', { name: '身份证' }).click();
  };
  await signIn('newcomer');
  await open(page, 'id-card-center');
  await failNext('/assistant/api/v1/person/idcard/_auth', { body: { code: 400, msg: '照片不清晰' } });
  await fromAlbum();
  await expect(page.getByText('照片不清晰')).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await failNext(menus, { status: 502 });
  await fromAlbum();
  await expect(page.getByText('网络超时')).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await failNext(menus, refused);
  await fromAlbum();
  await expect(page.getByText(refused.body.msg)).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await titleIs(page, '身份验证');

  await page.getByRole('button', { name: '开始拍摄' }).click();
  await failNext(menus, { ...refused, delay: 500 });
  const asked = page.waitForRequest(request => request.url().includes(menus));
  await page.getByRole('button', { name: '确认拍摄' }).click();
  await asked;
  await expect(page.locator('ion-loading')).toBeVisible(); // so that nobody begins a form that the sign-in page would replace
  await expect(page.locator('page-s-login')).toBeVisible();
  expect(await stored(page, 'idNUm')).toBe('910101199205162028');
  expect(await stored(page, 'access_token')).toBeTruthy();
});

test('a card without a readable number, and a phone without a position, still get through', async ({ page, signIn, failNext }) => {
  await signIn('newcomer');
  await open(page, 'personal-info');
  await page.evaluate(() => window.demoPhone!.set({ position: 'none' }));
  await toPhotograph(page);
  await failNext('/assistant/api/v1/person/idcard/_auth', { body: { code: 200, data: { words_result: {} } } });
  const asked = page.waitForRequest(request => request.url().includes(menus));
  await page.getByRole('button', { name: '确认拍摄' }).click();
  expect((await asked).url()).toContain('latitude=0&longitude=0');
  await titleIs(page, '个人信息');
  expect(await stored(page, 'idNUm')).toBeNull();
});

test('cancelling leaves everything as it was', async ({ page, signIn }) => {
  await signIn('newcomer');
  await open(page, 'id-card-center');
  await page.getByRole('button', { name: '从相册上传' }).click();
  await page.getByRole('button', { name: '取消' }).click();
  await page.getByRole('button', { name: '开始拍摄' }).click();
  await expect(page.locator('body > img')).toBeVisible();
  await back(page);
  await page.getByRole('button', { name: '暂不退出' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await back(page);
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByRole('button', { name: '从相册上传' })).toBeVisible();
  await expect(page.locator('body > img')).toHaveCount(0);
  expect(await menu(page)).toMatchObject({ idCardAuth: false });
});

test('whoever is not the signed-in user can sign out on the face page, also from a session that has ended on the server', async ({ page, signIn, failNext }) => {
  await signIn('facecheck');
  await failNext('/sso/auth/realms/vexa/protocol/openid-connect/logout', { status: 401 });
  await page.getByRole('button', { name: '切换账号' }).click();
  await expect(page.getByText('即将退出登录')).toBeVisible();
  await expect(page.locator('page-s-login')).toBeVisible();
  expect(await stored(page, 'access_token')).toBeNull();
  await expect(page.locator('body > img')).toHaveCount(0);
});

test('the registration form never claims a success', async ({ page, signIn }) => {
  await signIn('consultant');
  await open(page, 'register');
  await page.getByRole('button', { name: '注册' }).click();
  await expect(page.getByText('暂不支持注册，请联系管理员')).toBeVisible();
});
