import { Component, inject } from '@angular/core';
import { PageStack } from '#services/navigation/pageStack';

/** The sheet in which the user chooses who gets the picture. */
@Component({ selector: 'page-share', templateUrl: './share.html', styleUrl: './share.scss' })
export class SharePage {
  private readonly stack = inject(PageStack);

  protected wxShare(): void {
    void this.stack.dismiss({ shareTo: '微信好友' });
  }

  protected wxCilrcleShare(): void {
    void this.stack.dismiss({ shareTo: '微信朋友圈' });
  }

  protected cancle(): void {
    void this.stack.dismiss();
  }
}
