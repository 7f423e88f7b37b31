import { execSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from '@playwright/test';
import { startServer } from '../demo/server.ts';
import { sessionOf } from '../e2e/phone.ts';
import { findBrowser } from './browser.ts';

/** The app, or the bare page of the same UI kit that it is compared with. */
interface Subject {
  url: string;
  storageState?: BrowserContextOptions['storageState'];
  /** Selector of an element that shows once the first page can be used. */
  usable: string;
  /** Goes to the page on which `open` is. */
  prepare(page: Page): Promise<void>;
  /** Selectors of the button that opens a page, of that page, and of the button that closes it. */
  open: string;
  opened: string;
  close: string;
  /** Makes the page show 1,000 rows. */
  fill(page: Page): Promise<unknown>;
}

const figures = {
  download: { name: 'download until the first tab can be used', unit: 'kB', aim: '< 250' },
  start: { name: 'time until then *', unit: 'ms', aim: '' },
  ratio: { name: 'the same in bare pages *', unit: '', aim: '< 1.4' },
  work: { name: 'work to open a page *', unit: 'ms', aim: '< 100' },
  dropped: { name: 'frames dropped while 1,000 rows scroll *', unit: '%', aim: '' },
  long: { name: 'tasks over 50 ms meanwhile *', unit: '', aim: '0' },
  memory: { name: 'memory kept after 50 more pages', unit: 'kB', aim: '' },
  nodes: { name: 'page elements kept after them', unit: '', aim: '0' },
};
type Figures = Record<keyof typeof figures, number>;

/** The processor is slowed down by this factor, since phones are slower than this machine. */
const SLOWDOWN = 4;

const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];

/** Starts the subject in a new browser without a cache. */
async function start({ url, storageState, usable }: Subject, slowdown = 1) {
  const context = await browser.newContext({ viewport: { width: 375, height: 812 }, hasTouch: true, storageState });
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  let bytes = 0;
  devtools.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
  await devtools.send('Network.enable');
  await devtools.send('Performance.enable');
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  await page.goto(url, { waitUntil: 'commit' });
  // checked in each frame; the page's clock started with the request for the page
  const shown = await page.waitForFunction(
    selector => document.querySelector(selector)?.checkVisibility({ opacityProperty: true }) && performance.now(), usable,
  );
  return { page, devtools, bytes, time: Number(await shown.jsonValue()) };
}

/** Also waits for everything that loads in the background. */
async function ready(subject: Subject) {
  const { page, devtools } = await start(subject);
  await page.waitForLoadState('networkidle');
  await subject.prepare(page);

  async function metrics(...names: string[]): Promise<number> {
    const { metrics: all } = await devtools.send('Performance.getMetrics');
    return all.filter(({ name }) => names.includes(name)).reduce((sum, { value }) => sum + value, 0);
  }
  async function open() {
    await page.locator(subject.open).click();
    await page.locator(subject.opened).waitFor();
    await page.locator(subject.close).click({ trial: true });
  }
  async function close() {
    await page.locator(subject.close).click();
    await page.locator(subject.opened).waitFor({ state: 'detached' });
  }
  return { page, devtools, metrics, open, close };
}

/** Starts the subjects alternately, so that changes in the machine's load affect both. */
async function measureStarts(subjects: Subject[]): Promise<Pick<Figures, 'download' | 'start' | 'ratio'>[]> {
  const runs = subjects.map((): { bytes: number; time: number }[] => []);
  for (let run = 0; run < 11; run++) {
    for (const [index, subject] of subjects.entries()) {
      const { page, bytes, time } = await start(subject, SLOWDOWN);
      runs[index].push({ bytes, time });
      await page.context().close();
    }
  }
  const times = runs.map(own => median(own.map(run => run.time)));
  return runs.map((own, index) => ({
    download: median(own.map(run => run.bytes)) / 1000, start: times[index], ratio: times[index] / times.at(-1)!,
  }));
}

async function measureOpening(subject: Subject): Promise<Pick<Figures, 'work'>> {
  const { page, devtools, metrics, open, close } = await ready(subject);
  const work = () => metrics('ScriptDuration', 'LayoutDuration', 'RecalcStyleDuration');
  const runs = [];
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  for (let run = 0; run < 11; run++) {
    const before = await work();
    await open();
    runs.push((await work() - before) * 1000);
    await close();
  }
  await page.context().close();
  return { work: median(runs) };
}

async function measureScrolling(subject: Subject): Promise<Pick<Figures, 'dropped' | 'long'>> {
  const { page, devtools, open } = await ready(subject);
  await subject.fill(page);
  await open();
  await page.waitForTimeout(1000);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  const watch = page.evaluate(async () => {
    const frames: number[] = [];
    let long = 0;
    new PerformanceObserver(list => (long += list.getEntries().length)).observe({ type: 'longtask' });
    while (frames.length < 2 || frames.at(-1)! - frames[0] < 4000) {
      frames.push(await new Promise(requestAnimationFrame));
    }
    const due = (frames.at(-1)! - frames[0]) / (1000 / 60);
    return { dropped: Math.max(0, 1 - (frames.length - 1) / due) * 100, long };
  });
  await devtools.send('Input.synthesizeScrollGesture', { x: 180, y: 600, yDistance: -20_000, speed: 5000, gestureSourceType: 'mouse' });
  const result = await watch;
  const scrolled = await page.locator(`${subject.opened} ion-content`).evaluate(async (content: HTMLIonContentElement) => (await content.getScrollElement()).scrollTop);
  if (scrolled < 10_000) {
    throw new Error('The rows did not scroll.');
  }
  await page.context().close();
  return result;
}

async function measureMemory(subject: Subject): Promise<Pick<Figures, 'memory' | 'nodes'>> {
  const { page, devtools, metrics, open, close } = await ready(subject);
  async function openPages(count: number) {
    for (let i = 0; i < count; i++) {
      await open();
      await close();
    }
    await devtools.send('HeapProfiler.collectGarbage');
    return { memory: await metrics('JSHeapUsedSize') / 1000, nodes: await metrics('Nodes') };
  }
  const before = await openPages(10);
  const after = await openPages(50);
  await page.context().close();
  return { memory: after.memory - before.memory, nodes: after.nodes - before.nodes };
}

const folder = mkdtempSync(join(tmpdir(), 'bare-'));
const bareBuild = `--browser tools/bare/main.ts --index tools/bare/index.html --ts-config tools/bare/tsconfig.json --output-path ${folder}`;
execSync(`npx ng build && npx ng build ${bareBuild}`, { cwd: join(import.meta.dirname, '..') });
const servers = [await startServer(), await startServer({ app: join(folder, 'browser') })];
const browser = await chromium.launch({ executablePath: findBrowser() });

const rows = Array.from({ length: 1000 }, (_, row) => ({ consultantId: row, consultantName: `顾问${row}`, amount: row }));
const app: Subject = {
  url: servers[0].url,
  storageState: await sessionOf(servers[0].url, 'manager'),
  usable: 'page-home .tiles button',
  async prepare(page) {
    await page.getByRole('button', { name: '办公' }).click();
    await page.getByRole('switch').click();
  },
  open: 'page-s-office button:has-text("潜客跟进")',
  opened: 'page-manage-view',
  close: 'page-manage-view .back',
  fill: page => page.request.post(`${servers[0].url}demo/answer`, {
    data: { path: '/assistant/api/v1/manageView/getConsultantList', body: { code: 200, data: { list: rows, total: rows.length } } },
  }),
};
const bare: Subject = {
  url: servers[1].url,
  usable: '#open',
  prepare: () => Promise.resolve(),
  open: '#open',
  opened: 'page-rows',
  close: 'page-rows ion-back-button',
  fill: page => page.evaluate(() => (location.hash = 'rows')),
};

const results: Partial<Figures>[] = await measureStarts([app, bare]);
for (const measure of [measureOpening, measureScrolling]) {
  for (const [index, subject] of [app, bare].entries()) {
    Object.assign(results[index], await measure(subject));
  }
}
// These two can run at the same time, since memory doesn't depend on speed.
const kept = await Promise.all([app, bare].map(measureMemory));
kept.forEach((memory, index) => Object.assign(results[index], memory));

const line = (...cells: string[]) => console.log(cells[0].padEnd(46) + cells.slice(1).map(cell => cell.padStart(12)).join(''));
line('', 'app', 'bare page', 'aim');
for (const [key, { name, unit, aim }] of Object.entries(figures)) {
  line(name, ...results.map(result => `${result[key as keyof Figures]!.toFixed(key === 'ratio' ? 1 : 0)} ${unit}`), aim);
}
console.log(`* with the CPU slowed down to 1/${SLOWDOWN}`);

await browser.close();
await Promise.all(servers.map(server => server.close()));
rmSync(folder, { recursive: true });
