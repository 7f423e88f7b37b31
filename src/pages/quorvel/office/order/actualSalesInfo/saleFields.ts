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
  /** What can't be changed, though the form can. */
  readonly locked = input<(field: keyof Sale) => boolean>(() => false);
  /** The page chooses a value in its own way. */
  readonly pick = output();
}
