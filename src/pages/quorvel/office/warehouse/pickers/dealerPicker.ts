import { inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { type DealerInfoQuery, type DealerInfoRow, getAllocationDealerInfo } from '#api/allocation';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { TickBox } from '#components/ticks';
import { wireSearch } from '#components/wireSearch';
import { pagedList } from '#data/pagedList';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { storedStore } from '#services/session/sessionStore';
import { coverWhile } from '../coverWhile';
import type { OrderParams } from '../orders/orderKinds';

export const dealerPickerParts = [IonContent, IonFooter, IonHeader, ListBody, PullRefresh, SalesSearch, SalesToolbar, TickBox] as const;

interface DealerPickerSetup {
  type: DealerInfoQuery['type'];
  /** The order's field for the receiver's code. */
  field: 'movein_code' | 'moveInCode';
  missing: string;
}

/** Base of the pages that let the user choose the receiver of a new order. */
export abstract class DealerPicker {
  readonly params = pageParams<OrderParams<{ movein_code?: string; moveInCode?: string }>>();
  protected readonly dealers;
  protected readonly search;
  /** Code of the ticked dealer. Starts with that of the order. */
  protected readonly chosen;

  private readonly stack = inject(PageStack);
  private readonly setup: DealerPickerSetup;

  constructor(setup: DealerPickerSetup) {
    this.setup = setup;
    const { type, field } = setup;
    const selfDealerCode = storedStore()?.code ?? '';
    this.dealers = pagedList<DealerInfoRow>(
      (pageNum, dealerCode) => getAllocationDealerInfo({ dealerCode, pageNum, limit: 30, selfDealerCode, type }),
      { refusal: 'warn' },
    );
    this.search = wireSearch(this.dealers);
    this.chosen = signal(this.params.formData?.[field] ?? '');
    coverWhile(() => this.dealers.busy() && !this.search.isOpen());
    this.dealers.reload();
  }

  protected confirm(): void {
    const dealer = this.dealers.rows().find(({ dealerCode }) => dealerCode && dealerCode === this.chosen());
    if (!dealer) {
      toast.warn(this.setup.missing);
      return;
    }
    const { dealerCode, companySimplename } = dealer;
    this.stack.handBack({ choice: { [this.setup.field]: dealerCode, inCompanySimplename: companySimplename ?? '' } });
    void this.stack.back();
  }
}
