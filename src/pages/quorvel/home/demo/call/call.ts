import { Component, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { phone } from '#platform/phone';
import { ask } from '#services/dialogs/ask';
import { toast } from '#services/dialogs/toast';

/** Tries the line of the softphone. */
@Component({
  selector: 'page-call',
  template: `
    <ion-header><sales-toolbar title="大客服通话" backButton="true" /></ion-header>
    <ion-content>
      <text-row label="号码" required type="tel" placeholder="请输入对方号码/电话" [value]="mobile()" (valueChange)="mobile.set($event)" />
      <button type="button" class="main-button save ready" (click)="callSIP()">呼叫</button>
    </ion-content>
  `,
  imports: [IonContent, IonHeader, SalesToolbar, TextRow],
})
export class CallPage {
  /** A text, since a number would lose the 0 or + at its start. */
  protected readonly mobile = signal('');


  protected async callSIP(): Promise<void> {
    const mobile = this.mobile().trim();
    if (localStorage.getItem('SIP') === '失败') {
      toast.warn('大客服通话插件初始化失败');
    } else if (!mobile || mobile === '0') {
      toast.warn('请输入呼叫号码');
    } else if (await ask(`开始呼叫${mobile}?`, { yes: '确认' })) {
      await phone.calls.softphone?.dial(mobile).catch(failure => toast.error(failure));
    }
  }
}
