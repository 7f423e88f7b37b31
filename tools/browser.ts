import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The first one is the quickest, since it can't open windows. */
const names = ['chromium-headless-shell', 'chromium', 'google-chrome', 'google-chrome-stable', 'chromium-browser'];

/** Finds the machine's Chromium or Chrome. If there is none, Playwright uses the browser that it has downloaded. */
export function findBrowser(): string | undefined {
  const folders = (process.env['PATH'] ?? '').split(delimiter);
  return process.env['CHROME_PATH'] ?? names.flatMap(name => folders.map(folder => join(folder, name))).find(file => existsSync(file));
}

/** The command that installs a browser for the tests, for machines without one. */
export function browserInstallation(): string {
  const debian = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');
  return debian
    ? 'apt-get update && apt-get install --yes --no-install-recommends chromium-headless-shell fonts-wqy-zenhei'
    : 'npx playwright install chromium';
}
