import { Component, computed, input, output } from '@angular/core';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import type { Tab } from '#components/listTabs';
import { RegionRow } from '#components/regionRow';
import { TextRow } from '#components/textRow';
import { labelOf, orderDictionaries } from '#services/codeDictionaries';
import { amountOf, isFilled } from '../orderForm/rules';
import { hasLicence, isInstalment, isPerson } from './sale';
import type { SaleForm } from './saleForm';

export const saleTabs: Tab[] = [{ label: '客户信息' }, { label: '车辆信息' }, { label: '其他信息' }];

/** The rows of one tab of a sale. */
@Component({
  selector: 'sale-fields',
  templateUrl: './saleFields.html',
  styleUrl: './saleFields.scss',
  imports: [ChoiceChips, FormRow, PickRow, RegionRow, TextRow],
})
export class SaleFields {
  readonly form = input.required<SaleForm>();
  /** The tab's label. */
  readonly tab = input.required<string>();
  /** Taps on the rows whose choice is the page's matter. Each page has only one of them. */
  readonly pickCertificate = output();
  readonly pickVehicle = output();

  protected readonly certificateType = computed(() => labelOf(orderDictionaries.certificateTypeList, this.form().sale().ctCode));
  protected readonly lists = orderDictionaries;
  protected readonly amountOf = amountOf;
  protected readonly hasLicence = hasLicence;
  protected readonly isInstalment = isInstalment;
  protected readonly isPerson = isPerson;

  protected hintFor(value: unknown): string {
    return isFilled(value) ? '' : '自动录入';
  }
}
