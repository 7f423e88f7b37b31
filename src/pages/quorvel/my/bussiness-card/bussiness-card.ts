import { Component, DestroyRef, ElementRef, inject, signal, viewChild } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { toPng } from 'html-to-image';
import { SalesToolbar } from '#components/salesToolbar';
import { pageMessages } from '#data/pageMessages';
import { phone } from '#platform/phone';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { askSheet } from '#services/dialogs/sheet';
import { toast } from '#services/dialogs/toast';
import { RequestFailure } from '#services/http';
import { Navigation } from '#services/navigation/navigation';
import { pageParams } from '#services/navigation/pageStack';
import { imageUrlToDataUrl } from '#services/photoCompress';
import { isMale, storedRole, storedStore, storedUserInfo } from '#services/session/sessionStore';
import { enterpriseCodes, type PersonalCode, personalCodes } from './personalCodes';

/** How long to wait for the code to show on the card before the card is turned into a picture. */
const SETTLE = 1000;

/** A card with one of the user's codes, which can be shared as a picture. An iPhone's quick actions open it even if nobody is signed in. */
@Component({
  selector: 'page-bussiness-card',
  templateUrl: './bussiness-card.html',
  styleUrl: './bussiness-card.scss',
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class BussinessCardPage {
  readonly params = pageParams<{ codeType: string }>();
  protected readonly userInfo = storedUserInfo();
  protected readonly role = storedRole() === 'sales_manager' ? '销售经理' : '销售顾问';
  protected readonly store = storedStore()?.name;
  protected readonly isMale = isMale(this.userInfo?.gender);
  protected readonly avatar = signal('');

  protected readonly hasMoreCodes = this.params.codeType === '企微个人码';
  protected readonly code = signal(personalCodes[this.params.codeType ?? '桐桐邦个人码']);
  protected readonly qrCodeUrl = signal<string | undefined>(undefined);
  /** The card as a picture. */
  protected readonly imgData = signal<string | undefined>(undefined);

  private readonly card = viewChild.required<ElementRef<HTMLElement>>('card');
  private readonly navigation = inject(Navigation);
  private readonly messages = pageMessages();
  private loading = new AbortController();

  constructor() {
    void this.load();
    inject(DestroyRef).onDestroy(() => this.loading.abort());
    if (this.userInfo?.icon) {
      void imageUrlToDataUrl(this.userInfo.icon, picture => this.avatar.set(picture));
    }
  }

  protected readonly share2 = oneAtATime(async () => {
    const title = await askSheet(enterpriseCodes.map(code => code.title));
    const chosen = enterpriseCodes.find(code => code.title === title);
    if (chosen) {
      this.code.set(chosen);
      void this.load();
    }
  });

  protected readonly share = oneAtATime(async () => {
    const result: { shareTo: string } | undefined = await this.navigation.openModal('SharePage', {}, 'modal-from-bottom2');
    const picture = this.imgData();
    if (result && picture) {
      const [, data] = picture.split(',');
      await phone.camera.share(data, result.shareTo === '微信好友' ? 'session' : 'timeline').catch(failure => toast.error(failure));
    }
  });

  /** Cancels the loading of the previous code. */
  private async load(): Promise<void> {
    this.loading.abort();
    this.loading = new AbortController();
    const dropped = this.loading.signal;
    this.qrCodeUrl.set(undefined);
    this.imgData.set(undefined);
    const address = await this._getQrcode(this.code(), dropped);
    if (address && !dropped.aborted) {
      this.qrCodeUrl.set(address);
      const picture = await this.html2Img(dropped);
      if (!dropped.aborted) {
        this.imgData.set(picture);
      }
    }
  }

  private async _getQrcode({ ask, missing }: PersonalCode, dropped: AbortSignal): Promise<string | undefined> {
    const answer = await ask().catch(failure => this.tellFailure(failure, dropped));
    if (!answer || dropped.aborted || this.messages.refuse(answer, 'error')) {
      return undefined;
    }
    const address = answer.data;
    if (!address) {
      this.messages.warn(missing);
      return undefined;
    }
    return new Promise(resolve => void imageUrlToDataUrl(address, resolve));
  }

  private async html2Img(dropped: AbortSignal): Promise<string | undefined> {
    await new Promise(resolve => setTimeout(resolve, SETTLE));
    if (dropped.aborted) {
      return undefined;
    }
    const draw = () => toPng(this.card().nativeElement, { style: { margin: '0', borderRadius: '0' } });
    try {
      await draw(); // on iOS the pictures are missing in the first drawing
      return await draw();
    } catch (failure) {
      if (!dropped.aborted) {
        this.messages.error(failure);
      }
      return undefined;
    }
  }

  /** Other failures aren't about the network: without a store, as before a sign-in, no request is sent at all. */
  private tellFailure(failure: unknown, dropped: AbortSignal): void {
    if (this.store && failure instanceof RequestFailure && !dropped.aborted) {
      this.messages.error('网络异常');
    }
  }
}
