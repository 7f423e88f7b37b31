import { Component, ElementRef, inject, Injectable, input, output, Type, ViewEncapsulation } from '@angular/core';
import { ModalController } from '@ionic/angular';

/** Opens dialogs that need more than texts and buttons. Each is a component with a `dialog-box` as its template. */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly modals = inject(ModalController);

  /** Returns the component's result, or `undefined` if the user cancels. With `backdropDismiss` a tap outside cancels, too. */
  async open<T>(component: Type<unknown>, componentProps: object, backdropDismiss = false): Promise<T | undefined> {
    const box = await this.modals.create({ component, componentProps: { ...componentProps }, cssClass: 'dialog', backdropDismiss });
    await box.present();
    return (await box.onWillDismiss<T>()).data;
  }
}

/**
 * Returns a function that closes the modal in which the component stands. Ionic's controller closes the topmost modal instead, which may
 * be a picker that is still closing. Call this in a field.
 */
export function ownLayerCloser(): (answer?: unknown) => void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return answer => void host.closest('ion-modal')?.dismiss(answer);
}

/** Title and buttons of a dialog. `yes` passes on the function that closes the dialog with a result. */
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
