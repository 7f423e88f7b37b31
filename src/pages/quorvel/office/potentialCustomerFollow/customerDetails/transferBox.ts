import { Component, computed, model } from '@angular/core';
import { DialogBox } from '#components/dialogBox';
import { PickRow } from '#components/formRow';
import { options } from '#services/codeDictionaries';
import { TransferType } from '#services/codes';
import { todayString } from '#services/dates';
import { pickDate } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';

/** The user's choices for handing over a customer. */
export interface AllotType {
  /** A `TransferType`. */
  type: number;
  /** The invitation date, "YYYY-MM-DD". */
  time: string;
  /** Whether the date can be changed: not if the customer already has an invitation. */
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

  protected readonly types = options([TransferType.direct, '直接调拨'], [TransferType.byInvitation, '邀约调拨']);
  protected readonly isDirect = computed(() => this.allotType().type === TransferType.direct);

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
    if (type === TransferType.byInvitation && !time) {
      toast.warn('请选择时间！');
    } else {
      close(this.allotType());
    }
  }
}
