import { Component, input, linkedSignal } from '@angular/core';
import type { BoutiqueItem } from '#api/delivery';
import { DialogBox } from '#components/dialogBox';
import { FormRow, PickRow } from '#components/formRow';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { lastDayOfNextYear, todayString } from '#services/dates';
import { pickDate, pickOne } from '#services/dialogs/pickers';

/** A dialog for an accessory that is delivered with a car. No field is required. */
@Component({
  selector: 'accessory-box',
  template: `
    @let item = accessory();
    <dialog-box title="精品信息" (yes)="$event(item)">
      <text-row label="名称" [value]="item.name" (valueChange)="change({ name: $event })" />
      <form-row label="数量">
        <button type="button" aria-label="减少" (click)="change({ number: item.number > 1 ? item.number - 1 : 1 })">−</button>
        <b>{{ item.number }}</b>
        <button type="button" aria-label="增加" (click)="change({ number: +item.number + 1 })">＋</button>
      </form-row>
      <text-row label="价格" type="number" [value]="item.price" (valueChange)="setPrice($event)" />
      <pick-row label="类型" [value]="item.type" (click)="pickType()" />
      <pick-row label="安装日期" [value]="item.date" (click)="pickDay()" />
    </dialog-box>
  `,
  styles: `
    form-row button { width: var(--touch); height: var(--touch); border-radius: var(--radius-small); color: var(--accent); font-size: var(--size-title); }
  `,
  imports: [DialogBox, FormRow, PickRow, TextRow],
})
export class AccessoryBox {
  readonly start = input.required<BoutiqueItem>();
  protected readonly accessory = linkedSignal(() => this.start());
  protected readonly change = changeIn(this.accessory);

  protected setPrice(text: string): void {
    this.change({ price: text ? Number(text) : undefined });
  }

  protected async pickType(): Promise<void> {
    const type = await pickOne(['购买', '赠送'], text => text, this.accessory().type);
    if (type) {
      this.change({ type });
    }
  }

  protected async pickDay(): Promise<void> {
    const date = await pickDate({ value: this.accessory().date, min: todayString(), max: lastDayOfNextYear() });
    if (date) {
      this.change({ date });
    }
  }
}
