import { inject, InjectionToken, SecurityContext, signal } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { phone } from '#platform/phone';
import { appConfig } from '#settings/config';
import * as calendar from '../calendar';
import { todayString } from '../dates';
import { tell } from '../dialogs/ask';
import { AppEvents } from '../events';
import { compareVersions } from '../session/appVersion';
import { clearSession, storedCurrentUser } from '../session/sessionStore';
import * as chartData from './chartData';
import * as reportFilters from './reportFilters';
import * as reportLookups from './reportLookups';
import { equals, reportRows } from './reportQuery';

/** A setting that the report service keeps for the app. */
interface ReportSetting {
  Code: string;
  Value: string;
}

interface ReportVersion {
  AppVersion?: string;
  AppUpdateUrl?: string;
}

/** The methods that don't belong to one of the families below. */
class CommonMembers {
  private readonly events = inject(AppEvents);
  private readonly sanitizer = inject(DomSanitizer);

  /** The address of a signature picture. */
  readonly signUrl = signal<string | null>('');

  /** Removes scripts from markup, so that a page can show it. */
  assembleHTML(markup: string): string {
    return this.sanitizer.sanitize(SecurityContext.HTML, markup) ?? '';
  }

  showAlert(title: string, subTitle: string): void {
    void tell(subTitle, { title, yes: 'OK' });
  }

  /** 1234567.891 becomes "1,234,567.89". */
  numberToString(n: number): string {
    return n.toFixed(2).replace(/\B(?=(\d{3})+\.)/g, ',');
  }

  CompareVersion(a: string, b: string): { hasNewVersion: boolean; level?: number; diff?: number; updateForce?: boolean } {
    const diff = compareVersions(a, b);
    if (diff <= 0) {
      return { hasNewVersion: false };
    }
    const own = b.split('.');
    const level = a.split('.').findIndex((part, i) => Number(part) !== Number(own[i]));
    return { hasNewVersion: true, level, diff, updateForce: level < 2 };
  }

  getAppVersion(callback: (version: ReportVersion) => void): void {
    void this.reportVersion('ReportAppVersionAndroid').then(callback);
  }

  getAppVersionIos(callback: (version: ReportVersion) => void): void {
    void this.reportVersion('ReportAppVersionIos').then(callback);
  }

  IsNeedUpdateApp(callback: (hasNewVersion: boolean, updateUrl?: string) => void): void {
    const compare = ({ AppVersion, AppUpdateUrl }: ReportVersion) =>
      callback(!!AppVersion && this.CompareVersion(AppVersion, appConfig.nativeApp.version).hasNewVersion, AppUpdateUrl);
    if (phone.kind === 'ios') {
      this.getAppVersionIos(compare);
    } else {
      this.getAppVersion(compare);
    }
  }

  /** Sends a report user whom the report service no longer knows back to the sign-in page. */
  async setClearUserInfo(): Promise<void> {
    const user = storedCurrentUser<reportFilters.ReportUser>();
    if (!user) {
      return;
    }
    const rows = await reportRows('SysUserOwnView', [`Id eq ${Number(user.Id)}`]);
    if (rows?.length === 0 && (await tell('用户信息过期，请重新登录。', { title: '检测到用户信息过期', yes: '确认', closable: false }))) {
      clearSession();
      this.events.publish('loginRoot');
    }
  }

  IsClearUserInfo(): Promise<void> {
    return this.setClearUserInfo();
  }

  /** On the day that the report service names, removes the keys that it names from local storage. */
  async setClearSession(): Promise<void> {
    const [day] = await this.reportSettings([equals('Code', 'ClearSessionDate')]);
    if (day?.Value === todayString()) {
      await this.ClearSessionApp();
    }
  }

  IsClearSessionApp(): Promise<void> {
    return this.setClearSession();
  }

  ClearSessionApp(): Promise<void> {
    return this.getClearSessionName();
  }

  async getClearSessionName(): Promise<void> {
    const [names] = await this.reportSettings([equals('Code', 'ClearSessionName')]);
    // every key is followed by a comma
    names?.Value.split(',').slice(0, -1).forEach(key => localStorage.removeItem(key));
  }

  private async reportVersion(code: string): Promise<ReportVersion> {
    const settings = await this.reportSettings([`(${equals('Code', code)} or ${equals('Code', 'ReportAppUpdateUrl')})`]);
    const valueOf = (name: string) => settings.find(({ Code }) => Code === name)?.Value;
    return { AppVersion: valueOf(code), AppUpdateUrl: valueOf('ReportAppUpdateUrl') };
  }

  private async reportSettings(conditions: string[]): Promise<ReportSetting[]> {
    return (await reportRows<ReportSetting>('SysConfig', [...conditions, 'IsDeleted eq false'])) ?? [];
  }
}

/** Dates, chart data, and the report service's filters and look-ups as one service. Nothing in the app calls it. */
export const CommonService = new InjectionToken('CommonService', {
  factory: () => Object.assign(new CommonMembers(), calendar, chartData, reportFilters, reportLookups),
});
