import { globSync, readFileSync } from 'node:fs';
import { expect, test } from './phone.ts';

/** The published plugins as Android's shell announces them to the page; our own are missing. */
const plugins = globSync('node_modules/@cap*/*/android/src/main/java/**/*.{java,kt}').flatMap(file => {
  const code = readFileSync(file, 'utf8');
  const name = code.match(/@CapacitorPlugin\(\s*(?:name = )?"(\w+)"/)?.[1];
  const methods = [...code.matchAll(/@PluginMethod\b[^{]*?\b(?:void|fun) (\w+)\(/g)].map(([, method]) => ({ name: method, rtype: 'promise' }));
  return name ? [{ name, methods: [...methods, { name: 'addListener' }, { name: 'removeListener' }] }] : [];
});

/** What they answer where the app needs more than that they are done. */
const answers: Record<string, object> = {
  'App.getInfo': { version: '1.39.0' },
  'Device.getId': { identifier: 'device-1' },
  'Device.getInfo': { model: 'Phone' },
  'Network.getStatus': { connectionType: 'wifi' },
  'AppLauncher.canOpenUrl': { value: true },
};

interface Shell {
  androidBridge: { postMessage(call: string): void };
  Capacitor: { fromNative(answer: object): void; PluginHeaders: object };
}

test('in a native shell without the plugins of our own the app works, and says what it lacks', async ({ page, context }) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 30.6, longitude: 104.1 });
  await page.addInitScript(answers => {
    const shell = window as unknown as Shell;
    shell.androidBridge = {
      postMessage(call) {
        const { callbackId, pluginId, methodName } = JSON.parse(call);
        if (methodName !== 'addListener') {
          setTimeout(() => shell.Capacitor.fromNative({ callbackId, success: true, data: answers[`${pluginId}.${methodName}`] ?? {} }));
        }
      },
    };
  }, answers);
  await page.addInitScript({ path: 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js' });
  await page.addInitScript(plugins => void ((window as unknown as Shell).Capacitor.PluginHeaders = plugins), plugins);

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
