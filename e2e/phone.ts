import { test as base, expect, type Page } from '@playwright/test';
import type { Fault } from '../demo/control.ts';
import { startServer, type ServerOptions } from '../demo/server.ts';

export { expect };

/**
 * Tests make requests fail, and a browser tells of sizes that changed while it was drawing; every other uncaught error fails
 * the test.
 */
const expected = /^Failed to load resource|RequestFailure|ResizeObserver loop completed/;

interface Fixtures {
  mode: ServerOptions['mode'];
  /** A demo back end with a world of its own, so that no test sees what another one did. */
  server: { url: string };
  /** Opens the app signed in with a demo account, without the way through the sign-in page. */
  signIn(account: string): Promise<void>;
  /** The same on a phone of its own, next to the test's first one. */
  openPhone(account: string): Promise<Page>;
  /** Spoils the next answer to a path, such as "/assistant/api/v1/user", or as many as `times` says. */
  failNext(path: string, fault: Omit<Fault, 'path'>): Promise<void>;
}

export const test = base.extend<Fixtures>({
  mode: ['uat', { option: true }],

  server: async ({ mode }, use) => {
    const server = await startServer({ mode });
    await use(server);
    await server.close();
  },

  baseURL: ({ server }, use) => use(server.url),

  page: async ({ page }, use) => {
    const errors = await prepare(page);
    await use(page);
    expect(errors, 'uncaught errors').toEqual([]);
  },

  signIn: ({ server, page }, use) => use(account => start(page, server.url, account)),

  openPhone: async ({ server, browser }, use) => {
    const phones: { page: Page; errors: string[] }[] = [];
    await use(async account => {
      const page = await browser.newPage();
      phones.push({ page, errors: await prepare(page) });
      await start(page, server.url, account);
      return page;
    });
    const errors = phones.flatMap(phone => phone.errors);
    await Promise.all(phones.map(({ page }) => page.close())); // the browser goes on to other tests
    expect(errors, 'uncaught errors').toEqual([]);
  },

  failNext: ({ request }, use) =>
    use(async (path, fault) => {
      await request.post('/demo/answer', { data: { path, times: 1, ...fault } });
    }),
});

/** Spares a page the animations, which take most of a test's time, and answers the list that its uncaught errors will fill. */
async function prepare(page: Page): Promise<string[]> {
  await page.addInitScript(() => Object.assign(window, { Ionic: { config: { animated: false } } }));
  const errors: string[] = [];
  const add = (text: string) => !expected.test(text) && errors.push(text);
  page.on('pageerror', error => add(String(error)));
  page.on('console', message => message.type() === 'error' && add(message.text()));
  page.on('response', response => response.status() === 404 && add(`missing: ${response.url()}`));
  return errors;
}

async function start(page: Page, url: string, account: string) {
  await page.context().setStorageState(await sessionOf(url, account));
  await page.goto('/?phone');
  await page.waitForFunction(() => window.demoPhone);
}

/** Presses the phone's back button, once nothing is on its way in or out. */
export async function back(page: Page) {
  await page.waitForFunction(() => document.getAnimations().every(({ effect, playState }) =>
    playState !== 'running' || effect?.getComputedTiming().endTime === Infinity));
  await page.evaluate(() => window.demoPhone!.back());
}

/** Confirms a wheel, at the place given by text and, among equals, position, or where it stands. */
export async function pick(page: Page, text?: string, position = 0) {
  const sheet = page.locator('ion-modal', { has: page.locator('ion-picker') });
  if (text) {
    await sheet.locator('ion-picker-column-option', { hasText: text }).nth(position).click();
  }
  await sheet.getByRole('button', { name: /确/ }).click();
  await expect(sheet).toHaveCount(0);
}

/** The browser's storage as the app leaves it after a sign-in. */
export async function sessionOf(url: string, account: string) {
  const answer = await fetch(`${url}sso/auth/realms/vexa/protocol/openid-connect/token`, {
    method: 'POST',
    body: new URLSearchParams({
      grant_type: 'password',
      client_id: 'quorvel',
      client_secret: '00000000-0000-4000-8000-000000000001',
      username: account,
      password: 'demo',
    }),
  });
  expect(answer.ok, `sign-on of ${account}`).toBe(true);
  const { access_token, refresh_token } = await answer.json();

  async function read(path: string, method = 'GET') {
    const response = await fetch(`${url}assistant/api/v1/${path}`, { method, headers: { Authorization: access_token } });
    const { code, msg, data } = await response.json();
    expect(code, `${path}: ${msg}`).toBe(200);
    return data;
  }
  const storeList: { code: string; select: boolean }[] = await read('user/stores');
  const storeSelectInfo = storeList.find(store => store.select);
  const code = storeSelectInfo?.code;
  const [userInfo, menu, RYToken, permission, directStore, enableNationalClueClean, deliveryRange] = await Promise.all([
    read('user'),
    read(`person/dealer/${code}/menus`, 'POST'),
    read('rongyun/token'),
    read('user/permission'),
    read(`dealer/config/${code}?configName=directStore`),
    read(`dealer/config/${code}?configName=enableNationalClueClean`),
    read(`getAllocation?dealerCode=${code}`),
  ]);
  const franchise = menu.dealerConfigs.find((config: { configName: string }) => config.configName === 'franchiseStore');
  const records = {
    access_token, refresh_token, unionId: userInfo.unionId, storeList, storeSelectInfo, userInfo, menu, RYToken, permission,
    directStore, enableNationalClueClean, deliveryRange, franchiseStore: franchise?.configValue ?? 'false',
  };
  const localStorage = Object.entries(records).map(([name, value]) => ({ name, value: typeof value === 'string' ? value : JSON.stringify(value) }));
  return { cookies: [], origins: [{ origin: new URL(url).origin, localStorage }] };
}
