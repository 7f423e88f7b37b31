import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';
import { requestSmsCode } from '#api/smsCode';
import { isValidMobileNumber } from '#services/checks';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { LoginField } from './loginField';

/** A phone number and the code sent to it. The sign-in and the forgotten password share them. */
export class SmsCode {
  readonly phone = signal('');
  readonly verificationCode = signal('');
  readonly filled = computed(() => !!this.phone() && !!this.verificationCode());
  /** Seconds until the countdown ends; nothing while none runs. */
  readonly count = signal<number | undefined>(undefined);
  /** Id of the last code that was sent. */
  smsUUID = '';

  private readonly loading = inject(LoadingService);
  private countdown?: ReturnType<typeof setInterval>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearInterval(this.countdown));
  }

  readonly getSmsCode = oneAtATime(async () => {
    if (!this.hasPhone() || this.count()) {
      return;
    }
    const { code, msg, data } = await this.loading.during(requestSmsCode(this.phone()), '');
    if (code !== 200) {
      toast.warn(msg);
      return;
    }
    toast.success('验证码已发送');
    this.smsUUID = data?.smsUUID ?? '';
    this.countDown();
  });

  /** Returns whether the phone number is valid. If not, a message says so. */
  hasPhone(): boolean {
    const good = isValidMobileNumber(this.phone());
    if (!good) {
      toast.warn(this.phone().trim() ? '请输入正确的手机号码' : '请输入手机号码');
    }
    return good;
  }

  private countDown(): void {
    clearInterval(this.countdown);
    this.count.set(60);
    this.countdown = setInterval(() => {
      const left = this.count();
      this.count.set(left ? left - 1 : undefined);
      if (!left) {
        clearInterval(this.countdown);
      }
    }, 1000);
  }
}

@Component({
  selector: 'sms-code',
  template: `
    <login-field type="tel" label="请输入手机号" [maxlength]="11" autocomplete="tel-national" [(value)]="sms().phone">+86</login-field>
    <login-field type="tel" label="请输入验证码" [maxlength]="6" autocomplete="one-time-code" [(value)]="sms().verificationCode">
      <button type="button" (click)="sms().getSmsCode()">
        {{ sms().count() === undefined ? '验证码' : sms().count() + 's' }}
      </button>
    </login-field>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: inherit;
      gap: inherit;
    }

    button {
      flex: none;
      min-width: 5.6rem;
      min-height: var(--touch);
      color: var(--accent);
      text-align: right;
      font-size: var(--size-body);
    }
  `,
  imports: [LoginField],
})
export class SmsCodeFields {
  readonly sms = input.required<SmsCode>();
}
