import { Component, model } from '@angular/core';
import { DialogBox } from '#components/dialogBox';
import { PickRow } from '#components/formRow';
import { todayString } from '#services/dates';
import { pickDate } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';

export const DIRECT = 10041001;
export const BY_INVITATION = 10041002;

/** How a customer is handed over. */
export interface AllotType {
  type: typeof DIRECT | typeof BY_INVITATION;
  /** The invitation date, "YYYY-MM-DD". */
  time: string;
  /** The date isn't fixed by an invitation that the customer already has. */
  timeDisplay: boolean;
}

@Component({
  selector: 'transfer-box',
  templateUrl: './transferBox.html',
  styleUrl: './transferBox.scss',
  imports: [DialogBox, PickRow],
})
export class TransferBox {
  readonly allotType = model.required<AllotType>();

  protected readonly types = [{ type: DIRECT, label: '直接调拨' }, { type: BY_INVITATION, label: '邀约调拨' }] as const;
  protected readonly DIRECT = DIRECT;

  protected choose(type: AllotType['type']): void {
    this.allotType.update(allot => ({ ...allot, type }));
  }

  protected async pickTime(): Promise<void> {
    const time = await pickDate({ value: this.allotType().time, min: todayString() });
    if (time) {
      this.allotType.update(allot => ({ ...allot, time }));
    }
  }

  protected confirm(close: (answer: AllotType) => void): void {
    const { type, time } = this.allotType();
    if (type === BY_INVITATION && !time) {
      toast.warn('请选择时间！');
    } else {
      close(this.allotType());
    }
  }
}
