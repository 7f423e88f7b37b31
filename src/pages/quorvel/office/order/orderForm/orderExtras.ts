import { Component, computed, inject, input, signal } from '@angular/core';
import { DialogBox, Dialogs } from '#components/dialogBox';
import { PickRow } from '#components/formRow';
import { RowButton } from '#components/rowButton';
import { askText } from '#services/dialogs/ask';
import { oneATap, oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOne } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import type { OrderForm } from './orderForm';
import { type Extra, type ExtraList, extraLists, totalOf } from './rules';

/** What direct stores sell with a car: extras, offers, services and a special discount. */
@Component({ selector: 'order-extras', templateUrl: './orderExtras.html', styleUrl: './orderExtras.scss', imports: [RowButton] })
export class OrderExtras {
  readonly form = input.required<OrderForm>();

  private readonly dialogs = inject(Dialogs);
  protected readonly special = computed(() => Number(this.form().record().otherOffers) || 0);
  protected readonly sections = computed(() =>
    extraLists.map(list => {
      const extras: Extra[] = this.form().record()[list.field] ?? [];
      return {
        list, total: totalOf(extras, list),
        rows: extras.map(extra => ({ name: extra[list.name], type: extra.type, date: extra.date, price: extra[list.price] })),
      };
    }));

  protected readonly add = oneAtATime(async (list: ExtraList) => {
    const extra = await this.dialogs.open<Extra>(ExtraBox, { list, form: this.form() });
    if (extra) {
      this.form().change({ [list.field]: [...(this.form().record()[list.field] ?? []), extra] });
    }
  });

  protected readonly remove = oneATap(({ field }: ExtraList, position: number) => {
    const extras: Extra[] = this.form().record()[field] ?? [];
    this.form().change({ [field]: extras.filter((_, place) => place !== position) });
  });

  protected readonly addSpecial = oneAtATime(async () => {
    const amount = await askText('', { title: '特殊优惠', type: 'number', placeholder: '添加', closable: false });
    if (amount !== undefined) {
      this.form().change({ otherOffers: Number(amount) || 0 });
    }
  });
}

/** A dialog for choosing one of the extras that the store offers. */
@Component({
  selector: 'extra-box',
  template: `
    <dialog-box [title]="list().boxTitle" (yes)="$event(chosen())">
      <pick-row label="名称" [value]="chosen()?.[list().name]" (click)="pick()" />
      <p>价格<span>{{ chosen()?.[list().price] }}</span></p>
    </dialog-box>
  `,
  styles: 'p { display: flex; justify-content: space-between; margin: 0; padding: var(--gap); color: var(--text-soft); }',
  imports: [DialogBox, PickRow],
})
class ExtraBox {
  readonly list = input.required<ExtraList>();
  readonly form = input.required<OrderForm>();
  protected readonly chosen = signal<Extra | undefined>(undefined);

  protected async pick(): Promise<void> {
    const offered: Extra[] = await this.form().extras[this.list().field]();
    if (!offered.length) {
      toast.warn('无数据');
      return;
    }
    this.chosen.set((await pickOne(offered, extra => extra[this.list().name], this.chosen())) ?? this.chosen());
  }
}
