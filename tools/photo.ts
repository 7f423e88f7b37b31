import { mock } from 'node:test';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import sharp from 'sharp';
import { findBrowser } from './browser.ts';

// The demo's records follow the day on which it starts, and the picture is to change only where the app does.
const day = new Date('2026-06-16T10:30+08:00');
mock.timers.enable({ apis: ['Date'], now: day });
const { startServer } = await import('../demo/server.ts');
const { sessionOf } = await import('../e2e/phone.ts');

/** What is tapped before each photo. */
const ways = [[], ['办公', '潜客跟进', '明日'], ['张语冰']];

const server = await startServer();
const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage({
  viewport: { width: 1200, height: 800 },
  deviceScaleFactor: 2,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai',
  storageState: await sessionOf(server.url, 'consultant'),
});
await page.clock.setFixedTime(day);
await page.goto(`${server.url}frame/`, { waitUntil: 'networkidle' });
const app = page.frameLocator('iframe');

/** Waits until nothing changes any more, and the home page's slide show has come to its first picture. */
async function photo(last?: Buffer): Promise<Buffer> {
  const turned = await app.locator('slide-show i:first-child:not(.current):visible').count();
  const next = await page.locator('#phone').screenshot({ omitBackground: true, style: 'body { background: none } main { display: none }' });
  if (last?.equals(next) && !turned) {
    return next;
  }
  await page.waitForTimeout(500);
  return photo(next);
}

const photos: Buffer[] = [];
for (const way of ways) {
  for (const name of way) {
    await app.getByRole('button', { name }).or(app.getByRole('tab', { name })).click();
  }
  photos.push(await photo());
}
await sharp(photos, { join: { across: photos.length, shim: 60, background: '#0000' } })
  .resize(1700)
  .webp({ quality: 80 })
  .toFile(join(import.meta.dirname, 'app.webp'));

await browser.close();
await server.close();
