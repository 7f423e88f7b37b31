import { globSync, readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { expect, sessionOf, test } from './phone.ts';

// As on an iPhone: places in device pixels differ from those on the page.
test.use({ deviceScaleFactor: 3 });

const headerOf = (name: string, ...methods: string[]) => (
  { name, methods: [...methods, 'addListener', 'removeListener'].map(method => ({ name: method, rtype: method.endsWith('Listener') ? 'none' : 'promise' })) });

/** Where the sources of the published plugins name them, and what the app can call. */
const sources = {
  android: {
    files: 'android/src/main/{java,kotlin}/**/*.{java,kt}',
    name: /@CapacitorPlugin\(\s*(?:name = )?"(\w+)"/,
    method: /@PluginMethod\b[^{]*?\b(?:void|fun) (\w+)\(/g,
  },
  ios: {
    files: 'ios/**/*.{swift,m}',
    name: /(?:jsName = |CAP_PLUGIN\(\w+, )"(\w+)"/,
    method: /(?:CAPPluginMethod\(name: "|CAP_PLUGIN_METHOD\()(\w+)/g,
  },
};

type System = keyof typeof sources;

/** The published plugins, in the form in which the shell lists them. */
function pluginsOf(system: System) {
  const { files, name, method } = sources[system];
  return globSync(`node_modules/@cap*/*/${files}`).flatMap(file => {
    const code = readFileSync(file, 'utf8');
    const plugin = code.match(name)?.[1];
    return plugin ? [headerOf(plugin, ...[...code.matchAll(method)].map(([, called]) => called))] : [];
  });
}

/** Those of our own that the tests need. */
const own = [headerOf('Position', 'checkPermissions', 'getCurrent', 'start', 'stop'), headerOf('PageWindow', 'open', 'run', 'close')];

/** What they answer where the app needs more than that they are done. An answer with a `message` is a failure. */
const answers: Record<string, object> = {
  'App.getInfo': { version: '1.39.0' },
  'Device.getId': { identifier: 'device-1' },
  'Device.getInfo': { model: 'Phone' },
  'Network.getStatus': { connectionType: 'wifi' },
  'AppLauncher.canOpenUrl': { value: true },
  'Position.getCurrent': { code: 200, latitude: 30.6, longitude: 104.1 },
  'PageWindow.open': { id: 'page-1' },
  'CapacitorAudioRecorder.stopRecording': { uri: 'file:///cache/recording-1.m4a' },
  'Filesystem.getUri': { uri: 'file:///data/recording.m4a' },
};

/** What they answer when they are to stop what doesn't run. */
const idle: Record<string, object> = {
  CapacitorAudioRecorder: { message: 'No active recording to stop.' },
  CameraPreview: { message: 'camera already stopped' },
};

interface Call {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: Record<string, unknown>;
}

interface Shell {
  answerTo(call: Call): Promise<object>;
  Capacitor: { fromNative(answer: object): void; PluginHeaders: object };
}

/**
 * Plays the app's shell. What the app has started there runs on when its page is loaded anew. An event of the window that is
 * called like "App.backButton" goes to those who listen to the plugin.
 */
async function playShell(page: Page, { system = 'android' as System, ownPlugins = own, refusals = {} as typeof answers } = {}) {
  /** The names of all calls. */
  const asked: string[] = [];
  /** The plugins that were started, and with what. */
  const running = new Map<string, Call['options']>();
  await page.exposeFunction('answerTo', ({ pluginId, methodName, options }: Call) => {
    const name = `${pluginId}.${methodName}`;
    asked.push(name);
    const isIdle = methodName.startsWith('stop') && !running.delete(pluginId);
    const answer = (isIdle && idle[pluginId]) || refusals[name] || answers[name] || {};
    const success = !('message' in answer);
    if (success && methodName.startsWith('start')) {
      running.set(pluginId, options);
    }
    return { success, [success ? 'data' : 'error']: answer };
  });
  await page.addInitScript(system => {
    const shell = window as unknown as Shell;
    const postMessage = async (message: string | Call) => {
      const call: Call = typeof message === 'string' ? JSON.parse(message) : message;
      const { callbackId, pluginId, methodName, options } = call;
      if (methodName === 'addListener') {
        addEventListener(`${pluginId}.${options['eventName']}`, event => {
          shell.Capacitor.fromNative({ callbackId, success: true, data: (event as CustomEvent).detail ?? {} });
        });
        return;
      }
      const answer = await shell.answerTo(call);
      const delay = /^(start|open)/.test(methodName) ? 300 : 50; // long enough for a session to end while something is only starting
      setTimeout(() => shell.Capacitor.fromNative({ callbackId, ...answer }), delay);
    };
    if (system === 'android') {
      Object.assign(window, { androidBridge: { postMessage } });
      return;
    }
    Object.assign(window, { webkit: { messageHandlers: { bridge: { postMessage } } } });
    const { fetch } = window;
    window.fetch = async (...request) => { // this shell serves sounds without a status
      const answer = await fetch(...request);
      return answer.url.endsWith('.m4a') ? Object.defineProperties(answer, { status: { value: 0 }, ok: { value: false } }) : answer;
    };
  }, system);
  await page.addInitScript({ path: 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js' }); // iOS has the same
  await page.addInitScript(plugins => void ((window as unknown as Shell).Capacitor.PluginHeaders = plugins), [...pluginsOf(system), ...ownPlugins]);
  return { asked, running };
}

type PlayedShell = Awaited<ReturnType<typeof playShell>>;

async function openTestDrives(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: '试乘试驾', exact: true }).click();
}

/** Opens the app in their list, as a consultant who has signed on before. */
async function startInTestDrives(page: Page, server: { url: string }) {
  await page.context().setStorageState(await sessionOf(server.url, 'consultant'));
  await page.goto('/');
  await openTestDrives(page);
}

const yes = (page: Page) => page.getByRole('button', { name: '是', exact: true }).click();

/** Starts the first test drive in the open list. Returns its row. */
async function startDrive(page: Page) {
  const ready = page.locator('drive-row', { has: page.getByRole('button', { name: '开始' }) }).first();
  const customer = (await ready.locator('.who p').textContent())!;
  await ready.getByRole('button', { name: '开始' }).click();
  await yes(page);
  return page.locator('drive-row', { hasText: customer });
}

test('in a native shell without the plugins of our own the app works, and says what it lacks', async ({ page, context }) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 30.6, longitude: 104.1 });
  await playShell(page, { ownPlugins: [] });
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

/** Signs a user on, starts something on the phone, and then lets an answer end the session. Returns the page's later calls to the shell. */
async function forceSignIn(
  page: Page, session: Awaited<ReturnType<typeof sessionOf>>, start: (shell: PlayedShell) => Promise<unknown>, started: string, system?: System,
): Promise<string[]> {
  let refuse = () => {};
  const refused = new Promise<void>(resolve => (refuse = resolve));
  await page.route('**/searchData/unRead/**', async route => {
    await refused;
    await route.fulfill({ json: { code: 401, msg: '' } });
  });
  const shell = await playShell(page, { system });
  await page.context().setStorageState(session);
  await page.goto('/');
  await start(shell);
  await expect.poll(() => shell.asked).toContain(started);
  const left = page.waitForRequest(request => request.isNavigationRequest());
  refuse();
  await left;
  const calls = shell.asked.slice(shell.asked.indexOf(started)); // each start of the app ends what an earlier page may have left running
  await expect(page.locator('page-s-login')).toBeVisible();
  return calls;
}

/** Uploads the only recording that waits in the list of test drives. */
async function uploadRecording(page: Page) {
  const sent = page.waitForRequest('**/files/type/potential');
  await page.getByRole('button', { name: '上传' }).click();
  expect((await sent).postData()).toContain('name="file"; filename="recording.m4a"');
  await expect(page.getByText('上传成功')).toBeVisible();
}

test('a forced sign-in ends a test drive, whose recording waits in the list and is uploaded from there', async ({ page, server }) => {
  test.setTimeout(60_000);
  const session = await sessionOf(server.url, 'consultant');
  const asked = await forceSignIn(page, session, async () => {
    await openTestDrives(page);
    await startDrive(page);
  }, 'Position.start');
  expect(asked).toEqual(expect.arrayContaining(['Position.stop', 'KeepAwake.allowSleep', 'ForegroundService.stopForegroundService']));
  expect(await page.evaluate(() => Object.keys(localStorage).filter(key => key.startsWith('testDriveAudio')))).toHaveLength(1);

  await page.unrouteAll();
  await page.route('**/_capacitor_file_/data/recording.m4a', route => route.fulfill({ body: 'voice' }));
  await page.route('**/_capacitor_file_/data/recording.m4a', route => route.fulfill({ status: 403, body: 'Forbidden' }), { times: 1 });
  await page.evaluate(records => records.forEach(({ name, value }) => localStorage.setItem(name, value)), session.origins[0].localStorage);
  await page.reload();
  await openTestDrives(page);
  await page.getByRole('button', { name: '上传' }).click();
  await expect(page.getByText('上传录音失败')).toBeVisible();
  await uploadRecording(page);
});

/** On an iPhone a call interrupts a test drive. Once it is over, the recording goes on. */
async function driveWithCall(page: Page, server: { url: string }) {
  const { asked, running } = await playShell(page, { system: 'ios' });
  await page.route('**/_capacitor_file_/cache/recording-1.m4a', route => route.fulfill({ path: 'src/assets/demo/recording.m4a' }));
  await page.route('**/_capacitor_file_/data/recording.m4a', route => route.fulfill({ body: 'voice' }));
  await startInTestDrives(page, server);
  const drive = await startDrive(page);
  await expect.poll(() => running.has('CapacitorAudioRecorder')).toBe(true);
  await page.evaluate(() => dispatchEvent(new Event('CapacitorAudioRecorder.recordingInterruptionBegan')));
  await expect.poll(() => running.has('CapacitorAudioRecorder')).toBe(false);
  await expect.poll(() => running.has('CapacitorAudioRecorder')).toBe(true);
  return { asked, drive };
}

test('the parts of a recording that a call has interrupted are joined', async ({ page, server }) => {
  const { asked, drive } = await driveWithCall(page, server);
  await page.getByRole('button', { name: '结束试乘试驾' }).click();
  await yes(page);
  await expect(drive).toContainText('已结束');
  expect(asked).toContain('Filesystem.writeFile');
  expect(asked).not.toContain('Filesystem.rename');
});

test('an iPhone keeps what it has recorded when it loads the page anew during a test drive', async ({ page, server }) => {
  const { asked, drive } = await driveWithCall(page, server);
  await page.reload();
  await openTestDrives(page);
  await expect(drive.getByRole('button', { name: '上传' })).toBeVisible();
  expect(asked).toContain('Filesystem.writeFile'); // both parts
  await uploadRecording(page);
});

for (const [what, method, message, noticed] of [
  ['whose microphone the user refuses', 'startRecording', 'Microphone permission not granted.', false],
  ['whose recording fails at its end', 'stopRecording', 'Failed to stop recording cleanly.', true],
] as const) {
  test(`a test drive ${what} ends well, without a notice of a recording`, async ({ page, server }) => {
    const { asked, running } = await playShell(page, { refusals: { [`CapacitorAudioRecorder.${method}`]: { message } } });
    await startInTestDrives(page, server);
    const drive = await startDrive(page);
    await expect.poll(() => running.has('ForegroundService')).toBe(noticed);
    await page.getByRole('button', { name: '结束试乘试驾' }).click();
    await yes(page);
    await expect(drive).toContainText('已结束');
    await expect(drive.getByRole('button', { name: '上传' })).toHaveCount(0);
    expect(asked.includes('ForegroundService.startForegroundService')).toBe(noticed);
    expect(running.has('ForegroundService')).toBe(false);
  });
}

test('a forced sign-in closes an outside page, which bears the token', async ({ page, server }) => {
  const asked = await forceSignIn(page, await sessionOf(server.url, 'consultant'), async () => {
    await page.getByRole('button', { name: '我的' }).click();
    await page.getByRole('button', { name: '操作指南' }).click();
  }, 'PageWindow.open');
  expect(asked).toContain('PageWindow.close');
});

// The iPhone's plugin divides the position by the screen's scale, and then moves the picture by it twice.
for (const [system, moved] of [['android', 1], ['ios', 2 / 3]] as const) {
  test(`the camera's picture lies in its window, and a forced sign-in stops it, also while it is only starting (${system})`, async ({ page, server }) => {
    const asked = await forceSignIn(page, await sessionOf(server.url, 'facecheck'), async ({ running }) => {
      await expect.poll(() => running.get('CameraPreview')).toBeDefined();
      const { x, y } = running.get('CameraPreview')!;
      const place = (await page.locator('camera-preview').boundingBox())!;
      expect(Number(x) * moved).toBeCloseTo(Math.floor(place.x), 0);
      expect(Number(y) * moved).toBeCloseTo(Math.floor(place.y), 0);
    }, 'CameraPreview.start', system);
    expect(asked).toContain('CameraPreview.stop');
  });
}

test('a camera that the user has forbidden is named, each time', async ({ page, server }) => {
  const message = "Couldn't access camera. Check your camera permissions and try again.";
  await playShell(page, { refusals: { 'Camera.takePhoto': { code: 'OS-PLUG-CAMR-0003', message } } });
  await startInTestDrives(page, server);
  await page.getByRole('button', { name: '添加试驾' }).click();
  await yes(page);
  await page.getByRole('button', { name: '上传正面图片' }).click();
  await page.getByRole('button', { name: '拍照' }).click();
  await expect(page.getByText('请先允许桐桐助手使用相机')).toBeVisible();
});

test('the back button works on after the keyboard has closed unnoticed, behind another app', async ({ page, server }) => {
  await playShell(page);
  await startInTestDrives(page, server);
  const list = page.getByRole('button', { name: '添加试驾' });
  await expect(list).toBeVisible();
  await page.evaluate(() => ['Keyboard.keyboardWillShow', 'App.backButton', 'App.backButton'].forEach(event => dispatchEvent(new Event(event))));
  await expect(list).toBeHidden();
});

test('a web view that is too old for the app says so', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'structuredClone'));
  await page.goto('/', { waitUntil: 'commit' }); // loading it stops there
  await expect(page.getByText('手机的系统组件版本过低')).toBeVisible();
});
