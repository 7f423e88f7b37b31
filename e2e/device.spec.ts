import { globSync, readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { expect, sessionOf, test } from './phone.ts';

const headerOf = (name: string, ...methods: string[]) => (
  { name, methods: [...methods, 'addListener', 'removeListener'].map(method => ({ name: method, rtype: method.endsWith('Listener') ? 'none' : 'promise' })) });

/** The published plugins, in the form in which Android's shell lists them. */
const plugins = globSync('node_modules/@cap*/*/android/src/main/{java,kotlin}/**/*.{java,kt}').flatMap(file => {
  const code = readFileSync(file, 'utf8');
  const name = code.match(/@CapacitorPlugin\(\s*(?:name = )?"(\w+)"/)?.[1];
  return name ? [headerOf(name, ...[...code.matchAll(/@PluginMethod\b[^{]*?\b(?:void|fun) (\w+)\(/g)].map(([, method]) => method))] : [];
});

/** What they answer where the app needs more than that they are done. */
const answers: Record<string, object> = {
  'App.getInfo': { version: '1.39.0' },
  'Device.getId': { identifier: 'device-1' },
  'Device.getInfo': { model: 'Phone' },
  'Network.getStatus': { connectionType: 'wifi' },
  'AppLauncher.canOpenUrl': { value: true },
  'Position.getCurrent': { code: 200, latitude: 30.6, longitude: 104.1 },
  'PageWindow.open': { id: 'page-1' },
  'Filesystem.getUri': { uri: 'file:///data/recording.m4a' },
};

/** What the user has forbidden the app, with the plugins' codes. */
const failures: Record<string, object> = {
  'Camera.takePhoto': { code: 'OS-PLUG-CAMR-0003', message: "Couldn't access camera. Check your camera permissions and try again." },
};

interface Shell {
  androidBridge: { postMessage(call: string): void };
  Capacitor: { fromNative(answer: object): void; PluginHeaders: object };
}

/** Plays the app's shell with the given plugins of our own. The names of all calls go to `localStorage`. */
async function playShell(page: Page, ...own: typeof plugins) {
  await page.addInitScript(([answers, failures]) => {
    const shell = window as unknown as Shell;
    shell.androidBridge = {
      postMessage(call) {
        const { callbackId, pluginId, methodName } = JSON.parse(call);
        const name = `${pluginId}.${methodName}`;
        localStorage['asked'] = `${localStorage['asked'] ?? ''} ${name}`;
        if (methodName !== 'addListener') {
          const answer = failures[name] ? { success: false, error: failures[name] } : { success: true, data: answers[name] ?? {} };
          setTimeout(() => shell.Capacitor.fromNative({ callbackId, ...answer }), 300);
        }
      },
    };
  }, [answers, failures] as const);
  await page.addInitScript({ path: 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js' });
  await page.addInitScript(plugins => void ((window as unknown as Shell).Capacitor.PluginHeaders = plugins), [...plugins, ...own]);
}

async function openTestDrives(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: '试乘试驾', exact: true }).click();
}

test('in a native shell without the plugins of our own the app works, and says what it lacks', async ({ page, context }) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 30.6, longitude: 104.1 });
  await playShell(page);
  await page.goto('/');
  await page.getByPlaceholder('请输入账号').fill('consultant');
  await page.getByPlaceholder('请输入密码').fill('demo');
  await page.getByRole('button', { name: '登录', exact: true }).click();
  await expect(page.locator('page-start')).toBeVisible();
  await page.reload();

  const lacks = (feature: string) => expect(page.getByText(`当前安装包不支持${feature}`)).toBeVisible();
  await page.locator('page-home .course').first().click();
  await page.getByRole('button', { name: '确认' }).click();
  await lacks('打开其他应用');
  await page.getByRole('button', { name: '聊天' }).click();
  await lacks('聊天');
  await page.getByRole('button', { name: '我的' }).click();
  await page.getByRole('button', { name: '操作指南' }).click();
  await lacks('打开外部页面');
  await page.getByRole('button', { name: '个人码' }).click();
  await page.getByRole('button', { name: '企微个人码' }).click();
  await page.getByRole('button', { name: '分享' }).click();
  await page.getByRole('button', { name: '微信朋友圈' }).click();
  await lacks('分享');
});

/** Signs a user on, starts something on the phone, and then lets an answer end the session. Returns the later calls to the shell. */
async function forceSignIn(page: Page, session: Awaited<ReturnType<typeof sessionOf>>, start: () => Promise<void>, started: string): Promise<string[]> {
  const asked = () => page.evaluate(() => (localStorage['asked'] ?? '').split(' '));
  let refuse = () => {};
  const refused = new Promise<void>(resolve => (refuse = resolve));
  await page.route('**/searchData/unRead/**', async route => {
    await refused;
    await route.fulfill({ json: { code: 401, msg: '' } });
  });
  await playShell(page, headerOf('Position', 'checkPermissions', 'getCurrent', 'start', 'stop'), headerOf('PageWindow', 'open', 'run', 'close'));
  await page.context().setStorageState(session);
  await page.goto('/');
  await start();
  await expect.poll(asked).toContain(started);
  refuse();
  await expect(page.locator('page-s-login')).toBeVisible();
  const calls = await asked();
  return calls.slice(calls.indexOf(started)); // the app's own start ends what an earlier page may have left running
}

test('a forced sign-in ends a test drive, whose recording waits in the list and is uploaded from there', async ({ page, server }) => {
  test.setTimeout(60_000);
  const session = await sessionOf(server.url, 'consultant');
  const asked = await forceSignIn(page, session, async () => {
    await openTestDrives(page);
    await page.getByRole('button', { name: '开始' }).first().click();
    await page.getByRole('button', { name: '是', exact: true }).click();
  }, 'Position.start');
  expect(asked).toEqual(expect.arrayContaining(['Position.stop', 'KeepAwake.allowSleep']));
  expect(await page.evaluate(() => Object.keys(localStorage).filter(key => key.startsWith('testDriveAudio')))).toHaveLength(1);

  await page.unrouteAll();
  await page.route('**/_capacitor_file_/data/recording.m4a', route => route.fulfill({ body: 'voice' }));
  await page.evaluate(records => records.forEach(({ name, value }) => localStorage.setItem(name, value)), session.origins[0].localStorage);
  await page.reload();
  await openTestDrives(page);
  const sent = page.waitForRequest('**/files/type/potential');
  await page.getByRole('button', { name: '上传' }).click();
  expect((await sent).postData()).toContain('name="file"; filename="recording.m4a"');
  await expect(page.getByText('上传成功')).toBeVisible();
});

test('a forced sign-in closes an outside page, which bears the token', async ({ page, server }) => {
  const asked = await forceSignIn(page, await sessionOf(server.url, 'consultant'), async () => {
    await page.getByRole('button', { name: '我的' }).click();
    await page.getByRole('button', { name: '操作指南' }).click();
  }, 'PageWindow.open');
  expect(asked).toContain('PageWindow.close');
});

test('a forced sign-in stops the camera, also one that is only starting', async ({ page, server }) => {
  const asked = await forceSignIn(page, await sessionOf(server.url, 'facecheck'), async () => {}, 'CameraPreview.start');
  expect(asked).toContain('CameraPreview.stop');
});

test('a camera that the user has forbidden is named, each time', async ({ page, server }) => {
  await playShell(page);
  await page.context().setStorageState(await sessionOf(server.url, 'consultant'));
  await page.goto('/');
  await openTestDrives(page);
  await page.getByRole('button', { name: '添加试驾' }).click();
  await page.getByRole('button', { name: '是', exact: true }).click();
  await page.getByRole('button', { name: '上传正面图片' }).click();
  await page.getByRole('button', { name: '拍照' }).click();
  await expect(page.getByText('请先允许桐桐助手使用相机')).toBeVisible();
});

test('the back button works on after the keyboard has closed unnoticed, behind another app', async ({ page, server }) => {
  await playShell(page);
  await page.addInitScript(() => {
    const { androidBridge } = window as unknown as Shell;
    const { postMessage } = androidBridge;
    androidBridge.postMessage = call => {
      const { callbackId, methodName, options } = JSON.parse(call);
      if (methodName === 'addListener') {
        addEventListener(options.eventName, () => (window as unknown as Shell).Capacitor.fromNative({ callbackId, success: true, data: {} }));
      }
      postMessage(call);
    };
  });
  await page.context().setStorageState(await sessionOf(server.url, 'consultant'));
  await page.goto('/');
  await openTestDrives(page);
  const list = page.getByRole('button', { name: '添加试驾' });
  await expect(list).toBeVisible();
  await page.evaluate(() => ['keyboardWillShow', 'backButton', 'backButton'].forEach(event => dispatchEvent(new Event(event))));
  await expect(list).toBeHidden();
});

test('a web view that is too old for the app says so', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'structuredClone'));
  await page.goto('/', { waitUntil: 'commit' }); // loading it stops there
  await expect(page.getByText('手机的系统组件版本过低')).toBeVisible();
});
