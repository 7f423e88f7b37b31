import { inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import type { OrderFilter, OrderListQuery } from '#api/allocation';
import type { ApiResponse } from '#api/client';
import { DateRange } from '#components/dateRange';
import { LabelLines, line, type Toned } from '#components/labelLines';
import { ListBody } from '#components/listBody';
import { ListTabs } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { SideMenu } from '#components/sideMenu';
import { pagedList, type PagedListOptions } from '#data/pagedList';
import { type ListTab, tabbedLists } from '#data/tabbedLists';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { coverWhile } from '../coverWhile';
import type { OrderKind } from './orderKinds';

export const orderListParts = [
  DateRange, IonContent, IonFooter, IonHeader, LabelLines, ListBody, ListTabs, PullRefresh, SalesSearch, SalesToolbar, SideMenu,
] as const;

interface OrderTab<Order> {
  label: string;
  load(query: OrderListQuery): Promise<ApiResponse>;
  states(order: Order): Toned[];
}

interface OrderListSetup<Order> {
  title: string;
  kind: OrderKind<Order>;
  /** Sent with the requests of all tabs. */
  type?: OrderListQuery['type'];
  tabs: OrderTab<Order>[];
  /** The search boxes of the side menu. */
  boxes: ('moveOutCode' | 'moveInCode' | 'vin')[];
  /** Opens the page of an order. */
  open(stack: PageStack, order: Order): Promise<boolean>;
  /** Opens the form for a new order. */
  apply?(stack: PageStack): Promise<boolean>;
  read?: PagedListOptions<Order, OrderFilter>['read'];
}

/** Base of the pages that list allocations or moves by their state. */
export abstract class OrderList<Order extends object> {
  readonly params = pageParams<{ changed?: boolean }>();
  protected readonly filter = signal<OrderFilter>({ applyStart: '', applyEnd: '' });
  protected readonly lists;
  protected readonly boxes;

  protected readonly stack = inject(PageStack);
  private readonly dealerCodes = [storedStore()?.code ?? ''];

  protected readonly setup: OrderListSetup<Order>;

  constructor(setup: OrderListSetup<Order>) {
    this.setup = setup;
    const names = { moveOutCode: setup.kind.out, moveInCode: setup.kind.in, vin: 'vin码' };
    this.boxes = setup.boxes.map(field => ({ field, placeholder: `请输入${names[field]}` }));
    this.boxes.forEach(({ field }) => this.change(field, ''));
    this.lists = tabbedLists<Order, ListTab<Order> & OrderTab<Order>>(
      setup.tabs.map(tab => ({ ...tab, list: this.listOf(tab), fresh: true, uncounted: true })),
    );
    coverWhile(() => this.lists.tabs.some(({ list }) => list.busy()));
  }

  /** The first tab always reloads. If the user has sent a change of an order, the selected tab does, too. */
  ionViewWillEnter(): void {
    const changed = takeOnce(this.params, 'changed');
    const [first] = this.lists.tabs;
    first.list.reload();
    if (changed && this.lists.shown() !== first) {
      this.lists.shown().list.reload();
    }
  }

  protected change(field: keyof OrderFilter, value?: string): void {
    this.filter.update(filter => ({ ...filter, [field]: value }));
  }

  protected reset(): void {
    this.filter.update(filter => ({ ...filter, applyStart: '', applyEnd: '' }));
  }

  protected confirm(menu: SideMenu): void {
    const { applyStart, applyEnd } = this.filter();
    if (applyStart && applyEnd && applyStart > applyEnd) {
      toast.warn('开始日期不能大于结束日期', 1500, true);
      return;
    }
    this.lists.shown().list.reload();
    menu.close();
  }

  protected linesOf(order: Order, { states }: OrderTab<Order>) {
    const { what, out, in: into, read } = this.setup.kind;
    const { outCode, outName, inCode, inName, count, applyAt } = read(order);
    return [
      line(`${out}代码`, outCode, outName),
      line(`${into}代码`, inCode, inName),
      line(`${what}车辆`, count === null || count === undefined ? '' : `${count}台`),
      line(`${what}状态`, ...states(order)),
      line(`${what}申请时间`, applyAt),
    ];
  }

  private listOf({ load }: OrderTab<Order>) {
    const { dealerCodes } = this;
    const { type, read } = this.setup;
    return pagedList<Order, OrderFilter>(
      (pageNum, _, filter) => load({ dealerCodes, ...filter, limit: 10, pageNum, type }),
      { filter: () => this.filter(), refusal: 'warn', always: true, read },
    );
  }
}
