import { Component, inject, input, output, signal } from '@angular/core';
import { checkSmsCode, updatePassword } from '#api/smsCode';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { LoginField } from './loginField';
import { SmsCode, SmsCodeFields } from './smsCode';

/** Sets a new password for a user who proves the phone number by an SMS code. */
@Component({
  selector: 'forgotten-password',
  templateUrl: './forgottenPassword.html',
  styleUrl: './form.scss',
  imports: [LoginField, SmsCodeFields],
})
export class ForgottenPassword {
  readonly sms = input.required<SmsCode>();
  readonly done = output();

  protected readonly setNewFlag = signal(false);
  protected readonly newPassword = signal('');
  protected readonly reNewpassword = signal('');
  private readonly loading = inject(LoadingService);

  protected readonly verifySmsCode = oneAtATime(async () => {
    const { phone, smsUUID, verificationCode } = this.sms();
    if (!this.sms().hasPhone()) {
      return;
    }
    if (!verificationCode().trim()) {
      toast.warn('请输入验证码');
      return;
    }
    const { code, msg } = await this.loading.during(checkSmsCode(phone(), smsUUID, verificationCode()), '');
    if (code === 200) {
      this.setNewFlag.set(true);
    } else {
      toast.error(msg);
    }
  });

  protected readonly setNewPsd = oneAtATime(async () => {
    if (this.newPassword() !== this.reNewpassword()) {
      toast.warn('两次输入密码不一致');
      return;
    }
    const { phone, smsUUID } = this.sms();
    const { code, msg } = await this.loading.during(updatePassword(phone(), smsUUID, this.newPassword(), this.reNewpassword()), '');
    if (code !== 200) {
      toast.error(msg);
      return;
    }
    toast.success('修改密码成功');
    await new Promise(resolve => setTimeout(resolve, 1500));
    this.done.emit();
  });
}
