import { execSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, type BrowserContextOptions, chromium, type Page } from '@playwright/test';
import { startServer } from '../demo/server.ts';
import { findBrowser } from './browser.ts';

/** What is measured: the app, and a bare page of the same UI kit to compare it with. */
interface Subject {
  url: string;
  storageState?: BrowserContextOptions['storageState'];
  /** Shown once the first page can be used. */
  usable: string;
  /** Tapped to open a page, shown while it is open, tapped to close it. */
  open: string;
  opened: string;
  close: string;
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

/** Starts the subject in a browser that has never seen it. */
async function start(browser: Browser, { url, storageState, usable }: Subject) {
  const context = await browser.newContext({ viewport: { width: 375, height: 812 }, hasTouch: true, storageState });
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  let bytes = 0;
  devtools.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
  await devtools.send('Network.enable');
  await devtools.send('Performance.enable');
  const begin = performance.now();
  await page.goto(url, { waitUntil: 'commit' });
  await page.locator(usable).waitFor();
  const time = performance.now() - begin;
  const metric = async (name: string) => (await devtools.send('Performance.getMetrics')).metrics.find(entry => entry.name === name)!.value;
  return { page, devtools, metric, bytes, time, close: () => context.close() };
}

type Running = Awaited<ReturnType<typeof start>>;

async function open({ page }: Running, subject: Subject) {
  await page.click(subject.open);
  await page.locator(subject.opened).waitFor();
  await settled(page);
}

async function close({ page }: Running, subject: Subject) {
  await page.click(subject.close);
  await page.locator(subject.opened).waitFor({ state: 'detached' });
  await settled(page);
}

/** The transition between two pages is over. */
const settled = (page: Page) => page.waitForTimeout(50);

async function measure(browser: Browser, subject: Subject) {
  const starts = [];
  for (let run = 0; run < 5; run++) {
    const started = await start(browser, subject);
    starts.push(started);
    await started.close();
  }
  const app = await start(browser, subject);
  await app.page.waitForTimeout(3000);
  await app.devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const works = [];
  for (let i = 0; i < 8; i++) {
    const before = await app.metric('TaskDuration');
    const s = await app.metric('ScriptDuration');
    const l = await app.metric('LayoutDuration') + await app.metric('RecalcStyleDuration');
    await open(app, subject);
    works.push([await app.metric('TaskDuration') - before, await app.metric('ScriptDuration') - s, await app.metric('LayoutDuration') + await app.metric('RecalcStyleDuration') - l].map(x => Math.round(x * 1000)));
    await close(app, subject);
  }
  console.log(starts.map(s => [s.bytes, Math.round(s.time)]), works);
  await app.devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  const heap = async () => {
    await app.devtools.send('HeapProfiler.collectGarbage');
    return [await app.metric('JSHeapUsedSize'), await app.metric('Nodes'), await app.metric('JSEventListeners')];
  };
  console.log(await heap());
  for (let i = 0; i < 50; i++) { await open(app, subject); await close(app, subject); }
  console.log(await heap());
  await app.close();
}

const folder = mkdtempSync(join(tmpdir(), 'bare-'));
execSync(`npx ng build --browser tools/bare/main.ts --index tools/bare/index.html --ts-config tools/bare/tsconfig.json --output-path ${folder}`);
const bare = await startServer({ app: `${folder}/browser` });
const browser = await chromium.launch({ executablePath: findBrowser() });
await measure(browser, { url: bare.url, usable: '#open', open: '#open', opened: 'page-rows', close: 'page-rows ion-back-button' });
await browser.close();
await bare.close();
rmSync(folder, { recursive: true });
