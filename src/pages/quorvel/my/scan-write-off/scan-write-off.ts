import { Component, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { FormRow } from '#components/formRow';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { phone } from '#platform/phone';

/** The draft of a form that writes a coupon off: it sends nothing yet. */
@Component({
  selector: 'page-scan-write-off',
  templateUrl: './scan-write-off.html',
  styleUrl: './scan-write-off.scss',
  imports: [FormRow, IonContent, IonHeader, SalesToolbar, TextRow],
})
export class ScanWriteOffPage {
  protected readonly scanCode = signal('');
  protected readonly orderNumber = signal('');
  /** What the coupon will tell. */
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
