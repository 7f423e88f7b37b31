import { inject, Injectable } from '@angular/core';
import { onPhone, phone } from '#platform/phone';
import { ask } from '#services/dialogs/ask';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { openApp } from '#services/navigation/openPage';
import { storedAccessToken, storedUnionId, storedUserInfo } from '#services/session/sessionStore';
import { appConfig } from '#settings/config';
import { otherApps } from '#settings/otherApps';
import { CodeMask } from './codeMask';

/** Opens the training academy's own app or, if it isn't installed, shows the QR code from which it can be. */
@Injectable({ providedIn: 'root' })
export class Academy {
  private readonly events = inject(AppEvents);
  private readonly codeMask = inject(CodeMask);

  toStudy(): Promise<void> {
    const course = phone.kind === 'ios' ? `CourseId=${appConfig.academyEntryCourseId}&` : '';
    return this.open(`${course}${user()}&JumpURL=course`);
  }

  toClass({ id }: { id: string }): Promise<void> {
    return this.open(
      phone.kind === 'ios'
        ? `CourseId=${id}&${user()}&JumpURL=course`
        : `CourseId=${id}&Source=kpmzt&${user()}&Name=${storedUserInfo()?.name ?? ''}&JumpURL=course&accessToken=${storedAccessToken()}`,
    );
  }

  toRanking(): Promise<void> {
    return this.open('PERanking');
  }

  /** The link names the user, so it must never be logged. The values aren't encoded, since the academy's app doesn't decode them. */
  private async open(target: string): Promise<void> {
    if (!(await ask('即将跳转川桐学社，请确认？', { yes: '确认' })) || !onPhone()) {
      return;
    }
    const link = `vexa://${target}`;
    if (await openApp(otherApps.academy, link)) {
      return;
    }
    toast.warn('请先下载川桐学社!');
    this.events.publish('hideTabs');
    await this.codeMask.show('assets/sales-icon/academy-qr.jpg');
    this.events.publish('showTabs');
  }
}

const user = () => `CardNo=${storedUserInfo()?.idCard ?? ''}&unionId=${storedUnionId()}`;
