import { Component, ElementRef, inject, Injectable, input, output, Type, ViewEncapsulation } from '@angular/core';
import { ModalController } from '@ionic/angular';

/** Opens a component whose template is a `dialog-box`, for questions that have controls of their own. */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly modals = inject(ModalController);

  /** Answers what the component dismisses the dialog with; nothing when the user cancels, or taps beside it where that is allowed. */
  async open<T>(component: Type<unknown>, componentProps: object, backdropDismiss = false): Promise<T | undefined> {
    const box = await this.modals.create({ component, componentProps: { ...componentProps }, cssClass: 'dialog', backdropDismiss });
    await box.present();
    return (await box.onWillDismiss<T>()).data;
  }
}

/**
 * For a field of what stands in a layer: closes that layer. A controller would close the topmost one, which may be a picker that
 * is still on its way out.
 */
export function ownLayerCloser(): (answer?: unknown) => void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return answer => void host.closest('ion-modal')?.dismiss(answer);
}

/** The frame of such a question; `yes` carries the function that closes it with an answer. */
@Component({
  selector: 'dialog-box',
  template: `
    <h2>{{ title() }}</h2>
    <ng-content />
    <div class="answers">
      <button type="button" (click)="close()">取消</button>
      <button type="button" (click)="yes.emit(close)">确定</button>
    </div>
  `,
  styleUrl: './dialogBox.scss',
  encapsulation: ViewEncapsulation.None,
})
export class DialogBox {
  readonly title = input('提示');
  readonly yes = output<(answer?: unknown) => void>();
  protected readonly close = ownLayerCloser();
}
