import { Component, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular';
import { toast } from '#services/dialogs/toast';

/** A form for new users. It sends nothing: administrators create the accounts. */
@Component({ selector: 'page-register', templateUrl: './register.html', styleUrl: './register.scss', imports: [FormField, IonContent] })
export class RegisterPage {
  protected readonly formData = form(signal({ name: '', email: '', tel: '', sid: '', driverId: '' }));

  protected login(): void {
    toast.warn('暂不支持注册，请联系管理员');
  }
}
