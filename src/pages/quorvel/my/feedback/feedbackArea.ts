import { DestroyRef, Directive, inject } from '@angular/core';
import { FloatButtonState } from '#components/floatButton';
import { PageStack } from '#services/navigation/pageStack';

/** What the feedback pages have in common. */
@Directive()
export abstract class FeedbackArea {
  protected readonly stack = inject(PageStack);
  private readonly floatButton = inject(FloatButtonState);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.ionViewWillLeave()); // if the whole stack is destroyed, `ionViewWillLeave` isn't called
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
