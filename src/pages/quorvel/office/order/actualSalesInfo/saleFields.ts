import { Component, input, output } from '@angular/core';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { RegionRow } from '#components/regionRow';
import { TextRow } from '#components/textRow';
import type { Sale } from './sale';
import type { SaleForm } from './saleForm';
import type { SaleRow } from './saleRows';

/** The rows of one tab of a sale. */
@Component({
  selector: 'sale-fields',
  templateUrl: './saleFields.html',
  styleUrl: './saleFields.scss',
  imports: [ChoiceChips, FormRow, PickRow, RegionRow, TextRow],
})
export class SaleFields {
  readonly form = input.required<SaleForm>();
  readonly groups = input.required<SaleRow[][]>();
  /** Says which fields are disabled in a form that can otherwise be edited. */
  readonly locked = input<(field: keyof Sale) => boolean>(() => false);
  /** A tap on a row of the kind `pick`, which the page handles itself. */
  readonly pick = output();
}
