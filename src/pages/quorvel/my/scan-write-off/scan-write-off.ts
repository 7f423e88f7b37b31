import { Component, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { FormRow } from '#components/formRow';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { phone } from '#platform/phone';

/** A sample of a form for redeeming a coupon. It doesn't send anything yet. */
@Component({
  selector: 'page-scan-write-off',
  templateUrl: './scan-write-off.html',
  styleUrl: './scan-write-off.scss',
  imports: [FormRow, IonContent, IonHeader, SalesToolbar, TextRow],
})
export class ScanWriteOffPage {
  protected readonly scanCode = signal('');
  protected readonly orderNumber = signal('');
  /** Rows for the data of the coupon, still without values. */
  protected readonly fixedRows = [
    { label: '手机号', placeholder: '手机号' },
    { label: '券名', placeholder: '优惠购车券' },
    { label: '发行方', placeholder: '' },
    { label: '可用渠道', placeholder: '购车券' },
  ];

  protected async getScanner(): Promise<void> {
    const code = await phone.camera.scan().catch(failure => console.warn(failure));
    if (code) {
      this.scanCode.set(code);
    }
  }
}
