import { Component, inject, Injectable, input, ViewEncapsulation } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { toast } from '#services/dialogs/toast';
import type { PageStack } from '#services/navigation/pageStack';

/** Shows a QR code on the whole screen, for another phone to scan. */
@Injectable({ providedIn: 'root' })
export class CodeMask {
  private readonly modals = inject(ModalController);

  /** Waits until the user closes the code. Returns true after a tap, which may be anywhere, and false after the back button. */
  async show(image: string, caption = ''): Promise<boolean> {
    const mask = await this.modals.create({ component: CodePicture, componentProps: { image, caption }, cssClass: 'code-mask' });
    await mask.present();
    return !!(await mask.onDidDismiss()).role;
  }

  /** Shows the code by which the customer signs what a page has saved. A tap closes the page as well. */
  async sign(page: PageStack, image: string | undefined): Promise<void> {
    page.typed.clear(); // a notification needn't ask about it
    if (!image) {
      toast.warn('没有收到二维码，请重试');
      return;
    }
    // a notification may have opened another customer's page
    if ((await page.shown()) && (await this.show(image, '扫码打开小程序签字'))) {
      await page.closeAfter(0);
    }
  }
}

@Component({
  selector: 'code-picture',
  template: `
    <img [src]="image()" alt="二维码" />
    @if (caption()) {
      <p>{{ caption() }}</p>
    }
  `,
  styleUrl: './codeMask.scss',
  encapsulation: ViewEncapsulation.None, // the styles also change the modal around the picture
  host: { '(click)': `modals.dismiss(undefined, 'tap')` },
})
class CodePicture {
  readonly image = input.required<string>();
  readonly caption = input('');
  protected readonly modals = inject(ModalController);
}
