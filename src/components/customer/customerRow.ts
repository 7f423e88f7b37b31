import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import { type Code, sameCode } from '#services/codeDictionaries';
import { YesNo } from '#services/codes';
import { GenderIcon, LevelBadge } from './customerMarks';

type Given = Code | null | undefined;

/**
 * A customer in a list. What the page puts into it goes to its place: a `tick-box`, a picture or a `header` before the name, elements
 * with the attribute `beside` after the phone number, lines (`p`) and a `footer` below, buttons in an `aside`. Taps on controls don't
 * open the row.
 */
@Component({
  selector: 'customer-row',
  templateUrl: './customerRow.html',
  styleUrls: ['../rowCard.scss', './customerRow.scss'],
  imports: [GenderIcon, LevelBadge],
})
export class CustomerRow {
  readonly name = input.required<string | null | undefined>();
  readonly phone = input<string | null | undefined>('');
  readonly gender = input<Given>();
  readonly level = input<Given>();
  readonly star = input<Given>();
  /** The shops in which the customer has ordered, joined by ",". */
  readonly orders = input<string | null | undefined>();
  readonly groupCar = input<Given>();
  readonly stamp = input<'done' | 'invited'>();
  /** A tap opens nothing. */
  readonly still = input(false, { transform: booleanAttribute });

  readonly open = output();

  protected readonly isStar = computed(() => sameCode(this.star(), YesNo.yes));
  protected readonly labels = computed(() => [
    ...(this.orders() || '').split(',').filter(Boolean).map(channel =>
      channel === '桐桐邦' ? { text: '桐桐邦订单客户', kind: 'tag ttb' } : { text: '新恒川订单客户', kind: 'tag xhcn' }),
    ...(sameCode(this.groupCar(), YesNo.yes) ? [{ text: '集团车客户', kind: 'tag group_car' }] : []),
  ]);
}
