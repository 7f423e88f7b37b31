import { test as base, expect, type Page } from '@playwright/test';
import type { Fault } from '../demo/control.ts';
import { startServer, type ServerOptions } from '../demo/server.ts';

export { expect };

/**
 * Errors that are allowed: failed requests, which tests cause on purpose, and a harmless warning of browsers.
 * All other uncaught errors fail the test.
 */
const expected = /^Failed to load resource|RequestFailure|ResizeObserver loop completed/;

interface Fixtures {
  mode: ServerOptions['mode'];
  /** Each test has its own demo back end, so that it doesn't see the changes of others. */
  server: { url: string };
  /** Opens the app with a signed-in demo account, without using the sign-in page. */
  signIn(account: string): Promise<void>;
  /** The same on a second phone. */
  openPhone(account: string): Promise<Page>;
  /** Replaces the next answer to a path, such as "/assistant/api/v1/user", or the next `times` ones. */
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
    await Promise.all(phones.map(({ page }) => page.close())); // the same browser runs other tests, too
    expect(errors, 'uncaught errors').toEqual([]);
  },

  failNext: ({ request }, use) =>
    use(async (path, fault) => {
      await request.post('/demo/answer', { data: { path, times: 1, ...fault } });
    }),
});

/** Turns off animations, which take most of a test's time. Returns a list to which uncaught errors will be added. */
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

/** Presses the phone's back button, after all animations have ended. */
export async function back(page: Page) {
  await page.waitForFunction(() => document.getAnimations().every(({ effect, playState }) =>
    playState !== 'running' || effect?.getComputedTiming().endTime === Infinity));
  await page.evaluate(() => window.demoPhone!.back());
}

/** Confirms a picker. With `text` it first selects that entry; `position` counts entries with the same text. */
export async function pick(page: Page, text?: string, position = 0) {
  const sheet = page.locator('ion-modal', { has: page.locator('ion-picker') });
  if (text) {
    await sheet.locator('ion-picker-column-option', { hasText: text }).nth(position).click();
  }
  await sheet.getByRole('button', { name: /确/ }).click();
  await expect(sheet).toHaveCount(0);
}

/** The next request to a path reaches the server, but its answer gets lost. */
export const loseAnswer = (page: Page, path: string) => page.route(`**/${path}`, async route => {
  await route.fetch();
  await route.abort();
}, { times: 1 });

/** The content of the browser's storage after a sign-in. */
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
    tucaoDay: '1', // else the invitation of the feedback day would cover the app each second Tuesday of a month
  };
  const localStorage = Object.entries(records).map(([name, value]) => ({ name, value: typeof value === 'string' ? value : JSON.stringify(value) }));
  return { cookies: [], origins: [{ origin: new URL(url).origin, localStorage }] };
}
