import { Component, DestroyRef, inject, Injectable, input, output, signal } from '@angular/core';
import { insurancePartner } from '#data/insurancePartner';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { AppEvents } from '#services/events';
import { PageStack } from '#services/navigation/pageStack';

const LOCK = 2000;
/** A finger that moves by no more pixels than this taps; else it drags. */
const TAP = 8;

/** A handle at the screen's right edge that can be dragged up and down and opens a card. */
@Component({ selector: 'float-card', templateUrl: './floatButton.html', styleUrl: './floatButton.scss' })
export class FloatCard {
  readonly picture = input.required<string>();
  readonly text = input.required<string>();
  readonly jumpFeedBack = output();
  readonly closed = output();

  protected readonly showCubeBtn = signal(false);
  /** Set by dragging. */
  protected readonly buttonTop = signal<number | undefined>(undefined);
  private touch = { y: 0, top: 0 };

  protected grip({ clientY, currentTarget, pointerId }: PointerEvent): void {
    const handle = currentTarget as HTMLElement;
    this.touch = { y: clientY, top: handle.offsetTop };
    handle.setPointerCapture(pointerId);
  }

  protected drag({ clientY, currentTarget, pointerId }: PointerEvent): void {
    const handle = currentTarget as HTMLElement;
    if (handle.hasPointerCapture(pointerId)) {
      const room = handle.offsetParent!.clientHeight - handle.offsetHeight;
      this.buttonTop.set(Math.min(Math.max(this.touch.top + clientY - this.touch.y, 0), room));
    }
  }

  protected btnClick({ clientY, detail }: MouseEvent): void {
    const byKeyboard = !detail;
    this.showCubeBtn.set(byKeyboard || Math.abs(clientY - this.touch.y) <= TAP);
  }

  protected hideMask(): void {
    this.showCubeBtn.set(false);
  }
}

/** Whether the feedback float button may be shown. */
@Injectable({ providedIn: 'root' })
export class FloatButtonState {
  readonly show = signal(true);
  /** The user has closed the button in this run of the app. */
  readonly close = signal(false);
  /** The open feedback pages. While there are any the button is hidden, since it only leads there. */
  private readonly pages = new Set<object>();

  pageEnters(page: object): void {
    this.pages.add(page);
    this.follow();
  }

  pageLeaves(page: object): void {
    if (this.pages.delete(page)) {
      this.follow();
    }
  }

  private follow(): void {
    if (!this.close()) {
      this.show.set(!this.pages.size);
    }
  }
}

/** Leads to the feedback wall. */
@Component({
  selector: 'float-button',
  template: `<float-card picture="assets/icon/talk.png" text="我要“吐槽”" (jumpFeedBack)="jumpFeedBack()" (closed)="close()" />`,
  imports: [FloatCard],
})
export class FloatButton {
  private readonly stack = inject(PageStack);
  private readonly state = inject(FloatButtonState);
  private readonly events = inject(AppEvents);

  protected jumpFeedBack(): void {
    void this.stack.push('GoodFeedbackPage');
  }

  protected close(): void {
    this.state.show.set(false);
    this.state.close.set(true);
    this.events.publish('hideSettingFloatButton');
    localStorage.setItem('floatBtnFlag', 'close');
  }
}

/** Leads to the insurance partner's quick quote. */
@Component({
  selector: 'insurance-float-button',
  template: `<float-card picture="assets/sales-icon/calculator-icon.png" text="模糊报价" (jumpFeedBack)="jumpFeedBack()" (closed)="close()" />`,
  styles: ':host { --start: calc(45% + var(--touch) * 1.2); }', // below the feedback button, in case both show
  imports: [FloatCard],
})
export class InsuranceFloatButton {
  private readonly events = inject(AppEvents);
  private readonly life = inject(DestroyRef);
  private readonly openPartner = insurancePartner(() => !this.life.destroyed);

  protected readonly jumpFeedBack = oneAtATime(async () => {
    const pause = new Promise(resolve => setTimeout(resolve, LOCK));
    await this.openPartner();
    await pause;
  });

  protected close(): void {
    this.events.publish('hideInsuranceFloatButton');
  }
}
