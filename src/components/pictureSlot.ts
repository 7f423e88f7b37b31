import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { Pictures, PictureSource, type UploadOptions } from '#data/pictures';
import { phone, type PictureOptions } from '#platform/phone';
import { oneATap, oneAtATime } from '#services/dialogs/oneAtATime';

/**
 * A place for one picture of a record. A tap takes or chooses a picture, which shows once it is uploaded. Another tap replaces it or,
 * with `viewer`, shows it large. `drawing` is an example of what belongs there; such a slot fills the width.
 */
@Component({
  selector: 'picture-slot',
  template: `
    <button type="button" [attr.aria-label]="(address() && shows() ? '查看' : '上传') + (caption() || '图片')" (click)="tap()">
      @if (address() || drawing(); as picture) {
        <img [src]="picture" alt="" />
      } @else {
        ＋
      }
    </button>
    @if (caption()) {
      <small>{{ caption() }}</small>
    }
    @if (address() && removable()) {
      <button type="button" class="remove" aria-label="删除图片" (click)="remove()">✕</button>
    }
  `,
  styles: `
    :host { display: block; position: relative; width: 6.4rem; height: 6.4rem; }
    button { width: 100%; height: 100%; border-radius: var(--radius-small); background: var(--ground); color: var(--text-faint); font-size: 2.4rem; }
    img { display: block; width: 100%; height: 100%; border-radius: inherit; object-fit: cover; }
    :host(.wide) { flex: 1; width: auto; min-width: 0; height: auto; color: var(--text-soft); text-align: center; }
    :host(.wide) button:first-child { height: auto; aspect-ratio: 8 / 5; }
    .remove {
      position: absolute; top: -0.64rem; right: -0.64rem; width: 2.4rem; height: 2.4rem; border-radius: 50%;
      background: var(--shade); color: #fff; font-size: var(--size-body);
    }
  `,
  host: { '[class.wide]': '!!drawing()' },
})
export class PictureSlot {
  readonly address = input<string | null | undefined>('');
  /** The page holds the pictures: the slot only ever shows what the page has made of this. */
  readonly addressChange = output<string>();
  readonly from = input<PictureSource>('ask');
  readonly options = input<PictureOptions>();
  readonly upload = input<UploadOptions>();
  readonly viewer = input(false, { transform: booleanAttribute });
  /** All pictures that the viewer shows, this one among them. */
  readonly album = input<readonly string[]>();
  /** The picture can be viewed, but not replaced. */
  readonly fixed = input(false, { transform: booleanAttribute });
  readonly drawing = input('');
  readonly caption = input('');
  readonly removable = input(false, { transform: booleanAttribute });
  /** Gets a new picture (base64) while it is uploaded, for example to read its text. */
  readonly read = input<(picture: string) => Promise<unknown>>();

  protected readonly shows = computed(() => this.viewer() || this.fixed());
  private readonly pictures = inject(Pictures);

  protected tap(): void {
    const address = this.address();
    if (address && this.shows()) {
      const album = [...(this.album() ?? [address])];
      phone.camera.view(album, album.indexOf(address));
    } else if (!this.fixed()) {
      void this.choose();
    }
  }

  private readonly choose = oneAtATime(async () => {
    const picture = await this.pictures.take(this.from(), this.options());
    const address = picture && (await this.pictures.upload(picture, { ...this.upload(), meanwhile: this.read()?.(picture) }));
    if (address) {
      this.addressChange.emit(address);
    }
  });

  protected readonly remove = oneATap(() => this.addressChange.emit(''));
}
