import { Injectable } from '@angular/core';
import { onPhone, phone } from '#platform/phone';
import { appConfig } from '#settings/config';
import { ask, tell } from '../dialogs/ask';
import { send } from '../http';

export interface LatestVersion {
  latest?: string;
  force?: boolean;
}

/** The latest version that the back end knows; no session is needed. */
export function getLatestAppVersion(): Promise<{ code: number; data: LatestVersion }> {
  return send(`${appConfig.baseUrl}api/app/version/${appConfig.nativeApp.version}`);
}

/** Compares two versions part by part. Returns a number above 0 if `a` is newer. */
export function compareVersions(a: string, b: string): number {
  const parts = b.split('.').map(Number);
  const differences = a.split('.').map((part, index) => Number(part) - parts[index]);
  return differences.find(difference => difference) ?? 0;
}

/** The installed version as users know it: a letter for the app's mode before the number. */
export const versionLabel = appConfig.mode[0] + appConfig.nativeApp.version;

const QUESTION = '发现新版本,是否立即升级？';

/** Looks for a newer version of the app and offers it, or insists on it. The app calls only `detectionUpgrade` and `downloadApp`. */
@Injectable({ providedIn: 'root' })
export class AppVersionService {
  async detectionUpgrade(): Promise<void> {
    const { code, data } = await getLatestAppVersion();
    if (code !== 200 || !data?.latest) {
      return;
    }
    const newer = compareVersions(data.latest.replace('v', ''), appConfig.nativeApp.version) > 0;
    localStorage.setItem('hasNewVersion', String(newer));
    if (data.force ? await tell(QUESTION, { title: '升级', closable: false }) : newer && (await this.offer(false))) {
      this.downloadApp();
    }
  }

  /** Asks only about a forced update, and stores nothing. */
  async getAppVersion(): Promise<void> {
    const { code, data } = await getLatestAppVersion();
    if (code === 200 && data?.force && (await this.offer(true))) {
      this.downloadApp();
    }
  }

  downloadApp(): void {
    this.openUrlByBrowser(appConfig.downloadPage);
  }

  openUrlByBrowser(url: string): void {
    phone.outside.openInSystemBrowser(url);
  }

  isMobile = onPhone;
  isAndroid = () => phone.kind === 'android';
  isIos = () => phone.kind === 'ios';

  /** The version that the installed package reports. */
  getVersionNumber(): Promise<string> {
    return phone.shell.version();
  }

  CompareVersion(a: string, b: string): { hasNewVersion: boolean } {
    return { hasNewVersion: compareVersions(a, b) > 0 };
  }

  private offer(closable: boolean): Promise<boolean> {
    return ask(QUESTION, { title: '升级', closable });
  }
}
