import { Component, inject, input, signal } from '@angular/core';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';
import { CameraPreview, takePreview } from './cameraPreview';

/** A camera for papers, which fills a page's content. It asks for a confirmation if the user leaves the page without a picture. */
@Component({
  selector: 'paper-camera',
  template: `
    @if (showCamera()) {
      <camera-preview camera="rear" />
    }
    <div class="aim">
      <p><img src="assets/sales-icon/warn-icon.png" alt="" />{{ hint() }}</p>
      <div class="frame"></div>
    </div>
    <div class="panel">
      <img [src]="picture() || drawing()" [alt]="hint()" />
      <button type="button" class="main-button" (click)="shoot()">确认拍摄</button>
      @if (note()) {
        <small>{{ note() }}</small>
      }
    </div>
  `,
  styleUrl: './paperCamera.scss',
  imports: [CameraPreview],
})
export class PaperCamera {
  readonly hint = input.required<string>();
  /** Shown until there is a picture. */
  readonly drawing = input.required<string>();
  readonly note = input('');
  /** Gets each picture (base64). The next one can be taken once the returned promise has settled. */
  readonly use = input.required<(picture: string) => Promise<void>>();

  protected readonly picture = signal('');
  private readonly stack = inject(PageStack);
  protected readonly showCamera = this.stack.atRest;

  constructor() {
    this.stack.guard(() => !!this.picture() || ask('拍摄尚未完成，确定退出吗？', { no: '暂不退出' }));
  }

  protected readonly shoot = oneAtATime(async () => {
    const picture = await takePreview({ width: 960, height: 1280, quality: 85 }).catch(failure => toast.error(failure));
    if (picture && this.showCamera()) {
      this.picture.set(`data:image/jpeg;base64,${picture}`);
      await this.use()(picture);
    }
  });
}
