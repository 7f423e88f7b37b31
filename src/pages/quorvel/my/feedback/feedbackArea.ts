import { DestroyRef, Directive, inject } from '@angular/core';
import { PageStack } from '#services/ways/pageStack';
import { FloatButtonState } from '#services/ways/screen';

/** What the feedback pages have in common. */
@Directive()
export abstract class FeedbackArea {
  protected readonly stack = inject(PageStack);
  private readonly floatButton = inject(FloatButtonState);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.ionViewWillLeave()); // with the whole stack, no page is told that it leaves
  }

  ionViewWillEnter(): void {
    this.floatButton.pageEnters(this);
  }

  ionViewWillLeave(): void {
    this.floatButton.pageLeaves(this);
  }

  protected toMyFeedback(): void {
    void this.stack.push('MyFeedbackPage');
  }
}
