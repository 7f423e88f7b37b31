import { afterRenderEffect, Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { AutoHeight } from '#components/autoHeight';
import { SalesToolbar } from '#components/salesToolbar';
import { type PictureSource, Pictures } from '#data/pictures';
import { type ChatMessageData, NO_UPLOAD_TOKEN, NOT_BUILT_IN, phone } from '#platform/phone';
import { askIm, emojiList } from '#services/contact/imService';
import { formatDateByPattern } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams } from '#services/navigation/pageStack';
import { ownPicture } from '#services/session/sessionStore';
import { chatEntries, type ChatEntry, historyEntries } from './chatRows';
import { compress } from './compress';

interface DetailsParams {
  name?: string;
  /** The partner's id in the messaging service. */
  targetId: string;
  avatar?: string;
}

const EXTRA = '{"sourceChannel":3}';

/** A private chat with a customer who uses the community app. */
@Component({
  selector: 'page-details',
  templateUrl: './details.html',
  styleUrl: './details.scss',
  imports: [AutoHeight, IonContent, IonFooter, IonHeader, SalesToolbar],
})
export class DetailsPage {
  readonly params = pageParams<DetailsParams>();
  protected readonly avatar = ownPicture();
  protected readonly emojiList = emojiList();
  protected readonly sayingText = signal('');
  protected readonly showMoreFlag = signal(false);
  protected readonly sendType = signal<'more' | 'emoji'>('more');
  protected readonly mesList = computed(() => chatEntries(this.history(), this.sent()));

  private readonly history = signal<ChatEntry[]>([]);
  private readonly sent = signal<ChatEntry[]>([]);
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly box = viewChild.required(AutoHeight);
  private readonly pictures = inject(Pictures);

  constructor() {
    afterRenderEffect(() => {
      this.sayingText();
      this.box().fit();
    });
    void this.getMessages();
  }

  protected send(): void {
    const text = this.sayingText();
    if (text) {
      this.sayingText.set('');
      void this.conversationSend('RC:TxtMsg', text, async () => ({ content: text, extra: EXTRA }));
    }
  }

  /** While the user composes Chinese characters, Enter belongs to the input method. Some browsers show that only by the key code 229. */
  protected enter(event: Event): void {
    const { isComposing, keyCode } = event as KeyboardEvent;
    if (!isComposing && keyCode !== 229) {
      event.preventDefault();
      this.send();
    }
  }

  protected type(text: string): void {
    this.sayingText.set(text);
    this.scrollBotm();
  }

  protected addEmoji(emoji: string): void {
    this.sayingText.update(text => text + emoji);
  }

  protected togglePanel(type: 'more' | 'emoji'): void {
    const isSwitch = this.showMoreFlag() && this.sendType() !== type;
    this.sendType.set(type);
    if (!isSwitch) {
      this.showMoreFlag.update(open => !open);
      this.scrollBotm();
    }
  }

  protected hideMore(): void {
    if (this.showMoreFlag()) {
      this.showMoreFlag.set(false);
      this.scrollBotm();
    }
  }

  /** The next picture can be chosen while this one is still on its way. */
  protected readonly choosePicture = oneAtATime(async (from: PictureSource) => {
    const picture = await this.pictures.take(from, { width: Infinity, quality: 90 });
    void this.sendPicture(picture);
  });

  protected callPhotoviewer(event: Event, address: string): void {
    event.stopPropagation();
    phone.camera.view([address], 0, true);
  }

  protected onFocus(): void {
    this.hideMore();
    this.scrollBotm();
  }

  private async sendPicture(picture?: string): Promise<void> {
    if (picture) {
      await this.conversationSend('RC:ImgMsg', `data:image/jpeg;base64,${picture}`, async () => {
        const content = await compress(picture);
        const imageUri = await askIm(client => client.uploadImage(picture));
        return imageUri ? { content, imageUri, extra: EXTRA } : Promise.reject(new Error('没有图片地址'));
      });
    }
    this.hideMore();
  }

  /** Position 0 is the end of the list, where the newest row is. */
  private scrollBotm(): void {
    this.list().nativeElement.scrollTop = 0;
  }

  private async getMessages(): Promise<void> {
    const answer = await askIm(client => client.history(this.params.targetId ?? '', 0, 50)).catch(() => undefined);
    this.history.set(historyEntries(answer?.list ?? []));
  }

  /** The row shows at once. If sending fails, it stays and says so. */
  private async conversationSend(type: string, message: string, contentOf: () => Promise<ChatMessageData['content']>): Promise<void> {
    const row: ChatEntry = { type, message, mine: true, time: formatDateByPattern(new Date(), 'HH:MM') };
    const mark = (outcome: Partial<ChatEntry>) => this.sent.update(rows => rows.map(other => (other === row ? { ...row, ...outcome } : other)));
    this.sent.update(rows => [...rows, row]);
    this.scrollBotm();
    try {
      const content = await contentOf();
      const { id } = await askIm(client => client.send(this.params.targetId ?? '', type, content));
      mark({ id });
    } catch (failure) {
      mark({ failed: true });
      const { code } = Object(failure) as { code?: number };
      toast.error(code === NOT_BUILT_IN ? failure : code === NO_UPLOAD_TOKEN ? '获取上传 token 失败' : '发送失败');
    }
  }
}
