import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import { FormRow, PickRow } from '#components/formRow';
import { TextRow } from '#components/textRow';
import { isValidMobileNumber } from '#services/checks';
import type { OrderKind } from './orderKinds';

/** The sender and the receiver of an order, and the contact person. */
@Component({
  selector: 'order-parties',
  template: `
    @let shown = summary();
    <form-row [label]="kind().out" [required]="apply()"><output>{{ shown.outCode }}</output></form-row>
    <form-row [label]="kind().out + '名称'" [required]="apply()"><output>{{ shown.outName }}</output></form-row>
    @if (apply()) {
      <pick-row [label]="kind().in" required [value]="shown.inCode" (click)="receiver.emit()" />
    } @else {
      <form-row [label]="kind().in"><output>{{ shown.inCode }}</output></form-row>
    }
    <form-row [label]="kind().in + '名称'" [required]="apply()"><output>{{ shown.inName }}</output></form-row>
    @if (editable()) {
      <text-row label="联系人" [value]="shown.linkBy" (valueChange)="linkByChange.emit($event ?? '')" />
      <text-row
        label="联系人电话"
        type="tel"
        [maxlength]="phoneLength()"
        [value]="shown.linkTel"
        (valueChange)="linkTelChange.emit($event ?? '')"
      />
    } @else {
      <form-row label="联系人"><output>{{ shown.linkBy }}</output></form-row>
      <form-row label="联系人电话"><output>{{ shown.linkTel }}</output></form-row>
    }
  `,
  styles: ':host { display: block; }',
  imports: [FormRow, PickRow, TextRow],
})
export class OrderParties<Order> {
  readonly kind = input.required<OrderKind<Order>>();
  readonly order = input.required<Order>();
  /** The order is new: its receiver can be chosen. */
  readonly apply = input(false, { transform: booleanAttribute });
  /** The contact can be typed. */
  readonly editable = input(false, { transform: booleanAttribute });
  readonly phoneLength = input<number>();

  readonly receiver = output();
  readonly linkByChange = output<string>();
  readonly linkTelChange = output<string>();

  protected readonly summary = computed(() => this.kind().read(this.order()));
}

/** The number is optional, and the server may leave it out. */
export const isPhoneOrEmpty = (text: string | null | undefined) => !text || isValidMobileNumber(text);
