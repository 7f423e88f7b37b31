import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The first one has no windows of its own, which makes it the quickest. */
const names = ['chromium-headless-shell', 'chromium', 'google-chrome', 'google-chrome-stable', 'chromium-browser'];

/** The machine's own Chromium or Chrome; without one, Playwright takes the browser that it has downloaded. */
export function findBrowser(): string | undefined {
  const folders = (process.env['PATH'] ?? '').split(delimiter);
  return process.env['CHROME_PATH'] ?? names.flatMap(name => folders.map(folder => join(folder, name))).find(file => existsSync(file));
}

/** What installs a browser for the tests, where the machine has none. */
export function browserInstallation(): string {
  const debian = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');
  return debian
    ? 'apt-get update && apt-get install --yes --no-install-recommends chromium-headless-shell fonts-wqy-zenhei'
    : 'npx playwright install chromium';
}
