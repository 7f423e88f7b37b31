import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { ApiResponse } from '#api/client';
import { type BoutiqueItem, type DeliverySheet, getDeliveryByOrderNo, pushDeliveryPdf, requestSign, saveDelivery } from '#api/delivery';
import { getNewDict } from '#api/lookups';
import { getOrderInfo } from '#api/orders';
import { CodeMask } from '#components/codeMask';
import { Dialogs } from '#components/dialogBox';
import { FormRow } from '#components/formRow';
import { firstLoad, LoadState } from '#components/loadState';
import { PictureSlot } from '#components/pictureSlot';
import { RowButton } from '#components/rowButton';
import { SalesToolbar } from '#components/salesToolbar';
import { TickBox } from '#components/ticks';
import { changeIn } from '#data/changeIn';
import { sharedRecord } from '#data/sharedRecord';
import { Submit } from '#data/submit';
import { Whereabouts } from '#data/whereabouts';
import { sameCode } from '#services/codeDictionaries';
import { oneATap, oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedRecord, storedRole, storedUserInfo } from '#services/session/sessionStore';
import { isSigned, SignatureCard } from '../signature/signatureCard';
import { AccessoryBox } from './accessoryBox';
import {
  checklistNames, keyOf, locksOf, newSheet, pushProblem, readSheet, sentSheet, type Sheet, type SheetOrder, totalOf, withState,
  withThreePictures,
} from './sheet';

interface DeliveryConfirmationParams {
  item: SheetOrder;
  /** The sheet can be viewed, but not changed. */
  canNotEdit?: boolean;
}

/** The delivery sheet: what was handed over with a car. The customer signs it on their own phone, and gets it in the customers' app. */
@Component({
  selector: 'page-delivery-confirmation',
  templateUrl: './deliveryConfirmation.html',
  styleUrl: './deliveryConfirmation.scss',
  imports: [FormRow, IonContent, IonHeader, LoadState, PictureSlot, RowButton, SalesToolbar, SignatureCard, TickBox],
})
export class DeliveryConfirmationPage {
  readonly params = pageParams<DeliveryConfirmationParams>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly dialogs = inject(Dialogs);
  private readonly mask = inject(CodeMask);
  private readonly here = new Whereabouts();
  /** As the list had it, which may be a while ago. */
  private readonly row = { ...this.params.item };
  private readonly isManager = storedRole() === 'sales_manager';
  private readonly isLookedAt = !!this.params.canNotEdit;
  private saved = false;
  private pushedAt = 0;

  protected readonly sheet = signal<Sheet>({ pictures: [], ticked: [] });
  protected readonly change = changeIn(this.sheet);
  private readonly order = computed(() => withState(this.row, this.sheet()));
  protected readonly locks = computed(() => locksOf(this.order(), this.isManager, this.isLookedAt));
  protected readonly signed = computed(() => isSigned(this.sheet()));
  protected readonly canSave = computed(() => !this.signed() && !this.isManager && !this.isLookedAt);
  /** Up to three slots: one for each picture, and one for the next. A finished sheet has a single one, which opens all pictures. */
  protected readonly slots = computed(() => [0, 1, 2].slice(0, this.locks().accessories ? 1 : this.sheet().pictures.length + 1));
  protected readonly checklists = computed(() => checklistNames.filter(name => this.sheet()[name]?.length));
  protected readonly keyOf = keyOf;
  protected readonly totalOf = totalOf;
  protected readonly head: { label: string; field: 'custName' | 'phone' | 'vin' | 'vehicleConfig' | 'modelName' | 'color' | 'displacement' | 'seating' }[] = [
    { label: '姓名', field: 'custName' },
    { label: '手机号', field: 'phone' },
    { label: 'VIN', field: 'vin' },
    { label: '车型配置', field: 'vehicleConfig' },
    { label: '车型', field: 'modelName' },
    { label: '颜色', field: 'color' },
    { label: '排量', field: 'displacement' },
    { label: '座位数', field: 'seating' },
  ];

  private readonly shared = sharedRecord({
    request: () => this.request(),
    read: readSheet,
    record: this.sheet,
    show: sheet => this.sheet.set(sheet),
    isFinal: isSigned,
    settle: withThreePictures,
  });
  protected readonly loading = firstLoad(refuse => this.shared.load(refuse));
  /** Text of the push button. Empty until the sheet is loaded, since it may have been pushed already. */
  protected readonly pushText = computed(() => {
    const { isNew, isPushFlag } = this.sheet();
    if (!this.loading.loaded() || (isNew && (this.isManager || this.isLookedAt))) {
      return '';
    }
    return sameCode(isPushFlag, '1') ? '已推送' : '推送';
  });

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ from: this.saved ? 'needRefresh' : '' });
  }

  protected tick(key: string, on: boolean): void {
    const others = this.sheet().ticked.filter(other => other !== key);
    this.change({ ticked: on ? [...others, key] : others });
  }

  /** A new picture is added at the end, whichever slot was tapped. */
  protected setPicture(slot: number, address?: string | null): void {
    const { pictures } = this.sheet();
    this.change({ pictures: address ? [...pictures, address] : pictures.filter((_, place) => place !== slot) });
  }

  protected readonly editAccessory = oneAtATime(async (row?: number) => {
    const start = this.sheet().boutique?.[row ?? -1] ?? { number: 1 };
    const accessory = await this.dialogs.open<BoutiqueItem>(AccessoryBox, { start }, true);
    if (accessory) {
      const rows = this.sheet().boutique ?? [];
      this.change({ boutique: row === undefined ? [...rows, accessory] : rows.map((held, place) => (place === row ? accessory : held)) });
    }
  });

  protected readonly removeAccessory = oneATap((row: number) =>
    this.change({ boutique: this.sheet().boutique?.filter((_, place) => place !== row) }));

  protected readonly save = oneAtATime(async () => {
    if (!this.sheet().pictures.length) {
      return;
    }
    const { latitude, longitude, known } = this.here;
    const place = known && { counselorLatitude: latitude!, counselorLongitude: longitude! };
    const answer = await this.shared.save(
      sheet => saveDelivery(sentSheet({ ...sheet, ...place, salesName: sheet.salesName || storedUserInfo()?.name })), { refusal: 'warn' });
    if (answer) {
      this.saved = true;
      await this.mask.sign(this.stack, answer.data?.base64);
    }
  });

  /** Ignores taps for a moment after the last one. */
  protected readonly push = oneAtATime(async () => {
    if (!this.isLookedAt) {
      await Promise.all([this.pushNow(), new Promise(resolve => setTimeout(resolve, 1500))]);
    }
  });

  private async pushNow(): Promise<void> {
    const { orderNo = '' } = this.row;
    const problem = pushProblem(this.order(), sameCode(this.sheet().isPushFlag, '1'));
    if (problem) {
      toast.warn(problem);
    } else if (!this.sheet().pdfUrl) {
      const answer = await this.submit.send(requestSign({ type: 'delivery', businessId: orderNo }));
      if (answer) {
        toast.success(answer.msg);
      }
    } else if (Date.now() < this.pushedAt + 5000) {
      toast.warn('点击频繁，请稍后再试');
    } else {
      this.pushedAt = Date.now();
      if (await this.submit.send(pushDeliveryPdf(orderNo))) {
        toast.success('推送电子交车单成功');
        await this.shared.load().catch(() => undefined);
      }
    }
  }

  /** A sheet is new only if the server has none: a colleague may have begun it since the list was loaded. */
  private async request(): Promise<ApiResponse<DeliverySheet | null>> {
    const { orderNo = '', isDeliveryFinish } = this.row;
    const answer = await getDeliveryByOrderNo(orderNo);
    const wasThere = this.saved || (this.loading.loaded() && !this.sheet().isNew); // then a refusal only means that it can't be had now
    const isBegun = !!Number(isDeliveryFinish) || !!answer.data?.vehiclePictures; // none can be saved without a photo
    if (!wasThere && !isBegun) {
      return this.begin(orderNo);
    }
    return { ...answer, data: answer.data && { ...answer.data, orderNo } }; // without the number it would be saved as a quotation
  }

  private async begin(orderNo: string): Promise<ApiResponse<DeliverySheet | null>> {
    const [order, lists] = await Promise.all([getOrderInfo(orderNo), getNewDict('1', orderNo)]);
    const refused = [order, lists].find(({ code }) => code !== 200);
    if (refused || !lists.data) {
      return { ...(refused ?? lists), data: null };
    }
    const { latitude = 0, longitude = 0 } = storedRecord<{ latitude?: number; longitude?: number }>('location') ?? {};
    const place = { counselorLatitude: latitude, counselorLongitude: longitude };
    return { ...lists, data: { ...newSheet(this.row, order.data ?? {}, lists.data), ...place } };
  }
}
