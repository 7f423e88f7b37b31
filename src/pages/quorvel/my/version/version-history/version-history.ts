import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';

/** What is new in the app. */
@Component({
  selector: 'page-version-history',
  template: `
    <ion-header><sales-toolbar title="功能介绍" backButton="true" /></ion-header>
    <ion-content>
      <div class="rows">
        @for (line of history; track line) {
          <p class="row">{{ line }}</p>
        }
      </div>
    </ion-content>
  `,
  styleUrl: '../../rows.scss',
  styles: 'p { margin: 0; }',
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class VersionHistoryPage {
  protected readonly history = ['1. 个人码可以生成图片，分享给好友或朋友圈', '2. 字体大小、提示音和悬浮按钮可以在“通用”中设置'];
}
