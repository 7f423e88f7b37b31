import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import type { Code } from '#services/codeDictionaries';
import { OrderSource } from '#services/codes';
import { GenderIcon } from './customer/customerMarks';

/** The fields of orders and sales that a row shows. Customer and amount have different names in different lists. */
export interface OrderRowData {
  cusName?: string;
  custName?: string;
  name?: string;
  gender?: Code;
  phone?: string;
  orderSource?: Code;
  resource?: string;
  modelName?: string;
  vin?: string;
  isDeliveryFinish?: Code;
  invoiceCode?: Code;
  salesName?: string;
  createTime?: string;
  buyTotal?: number;
  totalCost?: number;
}

const FLAGS: Record<string, string> = { [OrderSource.customersApp]: '桐桐邦订单客户', [OrderSource.shop]: '新恒川订单客户' };
const SHEETS: Record<string, [text: string, kind: string]> = { 1: ['已完成电子交车单', 'soft'], 3: ['已签收电子交车单', 'good'] };
const INVOICES: Record<string, string> = { 0: '未开票', 1: '已开票' };

/** Whether the delivery sheet is signed or completed, so that it can only be viewed. */
export const isSheetDone = ({ isDeliveryFinish }: OrderRowData) => String(isDeliveryFinish) in SHEETS;

/**
 * An order or a sale in a list. The page adds what only its list has: what is marked `head` beside the name and controls
 * beside the vehicle (taps on either don't open the row), lines (`p`) above the consultant's and (`footer`) below it.
 */
@Component({ selector: 'order-row', templateUrl: './orderRow.html', styleUrls: ['./rowCard.scss', './orderRow.scss'], imports: [GenderIcon] })
export class OrderRow {
  readonly order = input.required<OrderRowData>();
  /** The line that names the vehicle. */
  readonly model = input<string | null>();
  /** Shows the vehicle on a coloured ground. */
  readonly modelTag = input(false, { transform: booleanAttribute });
  /** Shown after the consultant's name. */
  readonly time = input<string | null>();
  /** Shows the state of the delivery sheet. */
  readonly sheet = input(false, { transform: booleanAttribute });
  /** Shows whether there is an invoice. */
  readonly invoice = input(false, { transform: booleanAttribute });
  readonly noTotal = input(false, { transform: booleanAttribute });
  /** A tap on the row does nothing. */
  readonly still = input(false, { transform: booleanAttribute });
  /** Label of the car's number. */
  readonly vinLabel = input('VIN：');

  readonly open = output();

  protected readonly name = computed(() => this.order().cusName || this.order().custName || this.order().name);
  protected readonly flag = computed(() => FLAGS[String(this.order().orderSource)]);
  protected readonly vehicle = computed(() => this.model() ?? this.order().modelName);
  protected readonly sheetState = computed(() => SHEETS[String(this.order().isDeliveryFinish)] ?? ['未完成电子交车单', 'bad']);
  protected readonly invoiceState = computed(() => INVOICES[String(this.order().invoiceCode)]);
  protected readonly by = computed(() => [this.order().salesName, this.time() ?? this.order().createTime].filter(Boolean).join('\u00a0\u00a0'));
  protected readonly total = computed(() => (this.noTotal() ? undefined : (this.order().buyTotal ?? this.order().totalCost)));
}
