import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { refuse } from '#api/answers';
import {
  type BoutiqueItem, type DeliveryCheckItem, type DeliverySheet, getDeliveryByOrderNo, pushDeliveryPdf, requestSign, saveDelivery,
} from '#api/delivery';
import { type DeliveryChecklists, getNewDict } from '#api/lookups';
import { CodeMask } from '#components/codeMask';
import { Dialogs } from '#components/dialogBox';
import { FormRow } from '#components/formRow';
import { firstLoad, LoadState, type Refuse } from '#components/loadState';
import { PictureSlot } from '#components/pictureSlot';
import { RowButton } from '#components/rowButton';
import { SalesToolbar } from '#components/salesToolbar';
import { TickBox } from '#components/ticks';
import { changeIn } from '#data/changeIn';
import { Submit } from '#data/submit';
import { Position } from '#data/whereabouts';
import { sameCode } from '#services/codeDictionaries';
import { oneATap, oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedRecord, storedRole, storedUserInfo } from '#services/session/sessionStore';
import { SignatureCard } from '../signature/signatureCard';
import { AccessoryBox } from './accessoryBox';
import { checklistNames, locksOf, newSheet, pushProblem, sentSheet, type SheetOrder, totalOf } from './sheet';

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
  private readonly here = new Position();
  /** A copy of the order as it was when the page opened. What can be edited doesn't change until the page opens again. */
  private readonly order = { ...this.params.item };
  private readonly isManager = storedRole() === 'sales_manager';
  private readonly isLookedAt = !!this.params.canNotEdit;
  private saved = false;
  private pushedAt = 0;

  protected readonly locks = locksOf(this.order, this.isManager, this.isLookedAt);
  protected readonly sheet = signal<DeliverySheet>({});
  protected readonly change = changeIn(this.sheet);
  /** Text of the push button. Empty until the sheet is loaded, since it may have been pushed already. */
  protected readonly pushText = signal('');
  protected readonly signed = computed(() => sameCode(this.sheet().isSign, '1'));
  protected readonly canSave = computed(() => !this.signed() && !this.isManager && !this.isLookedAt);
  protected readonly pictures = computed(() => (this.sheet().vehiclePictures ?? '').split(',').map(text => text.trim()).filter(Boolean));
  /** Up to three slots: one for each picture, and one for the next. A finished sheet has a single one, which opens all pictures. */
  protected readonly slots = computed(() => [0, 1, 2].slice(0, this.locks.accessories ? 1 : this.pictures().length + 1));
  protected readonly checklists = computed(() => checklistNames.filter(name => this.sheet()[name]?.length));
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

  protected readonly loading = firstLoad(refuse => (sameCode(this.order.isDeliveryFinish, 0) ? this.start(refuse) : this.load(refuse)));

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  ionViewWillLeave(): void {
    this.stack.handBack({ from: this.saved ? 'needRefresh' : '' });
  }

  protected tick(name: keyof DeliveryChecklists, entry: DeliveryCheckItem): void {
    this.change({ [name]: this.sheet()[name]?.map(other => (other === entry ? { ...entry, select: !entry.select } : other)) });
  }

  /** A new picture is added at the end, whichever slot was tapped. */
  protected setPicture(slot: number, address?: string | null): void {
    const pictures = address ? [...this.pictures(), address] : this.pictures().filter((_, place) => place !== slot);
    this.change({ vehiclePictures: pictures.join() });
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
    if (!this.pictures().length) {
      return;
    }
    const { latitude, longitude, known } = this.here;
    const place = known && { counselorLatitude: latitude!, counselorLongitude: longitude! };
    const salesName = this.sheet().salesName || storedUserInfo()?.name;
    const answer = await this.submit.send(saveDelivery(sentSheet({ ...this.sheet(), ...place, salesName })), { refusal: 'warn' });
    if (!answer) {
      return;
    }
    const { item } = this.params;
    if (item && sameCode(item.isDeliveryFinish, 0)) {
      item.isDeliveryFinish = 2; // the user may open the sheet again before the list has reloaded
    }
    this.saved = true;
    await this.mask.sign(this.stack, answer.data?.base64);
  });

  /** Ignores taps for a moment after the last one. */
  protected readonly push = oneAtATime(async () => {
    if (!this.isLookedAt) {
      await Promise.all([this.pushNow(), new Promise(resolve => setTimeout(resolve, 1500))]);
    }
  });

  private async pushNow(): Promise<void> {
    const { orderNo = '' } = this.order;
    const problem = pushProblem(this.order, sameCode(this.sheet().isPushFlag, '1'));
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
        await this.load(refuse).catch(() => undefined);
      }
    }
  }

  private async start(refuse: Refuse): Promise<boolean> {
    const answer = await getNewDict('1', this.order.orderNo);
    if (refuse(answer, 'error') || !answer.data) {
      return false;
    }
    const { latitude = 0, longitude = 0 } = storedRecord<{ latitude?: number; longitude?: number }>('location') ?? {};
    this.sheet.set({ ...newSheet(this.order, answer.data), counselorLatitude: latitude, counselorLongitude: longitude });
    this.pushText.set(this.isManager || this.isLookedAt ? '' : '推送');
    return true;
  }

  private async load(refuse: Refuse): Promise<boolean> {
    const answer = await getDeliveryByOrderNo(this.order.orderNo ?? '');
    if (refuse(answer, 'error')) {
      return false;
    }
    if (!answer.data) {
      return (this.order.isDeliveryFinish ?? '') === '' && this.start(refuse); // the list didn't say whether there is one
    }
    const boutique = answer.data.boutique?.map(item => ({ ...item, number: item.number || 1 }));
    this.sheet.set({ ...answer.data, boutique, orderNo: this.order.orderNo }); // else it would be saved as a quotation
    this.pushText.set(sameCode(answer.data.isPushFlag, '1') ? '已推送' : '推送');
    return true;
  }
}
