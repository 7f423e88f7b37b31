import { Component, inject, input, signal } from '@angular/core';
import type { ApiResponse } from '#api/client';
import { DialogBox, Dialogs } from '#components/dialogBox';
import { Submit } from '#data/submit';
import { Whereabouts } from '#data/whereabouts';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';

const UNKNOWN_STORE = 300;

type Send = (remark: string, longitude: number, latitude: number) => Promise<ApiResponse>;

/** A dialog that files something with an explanation and the phone's position. The text stays until it has been filed. */
export class Filing {
  readonly here = new Whereabouts();
  readonly remark = signal('');
  private readonly dialogs = inject(Dialogs);
  private readonly submit = inject(Submit);

  /** `reload` loads what the page shows, whatever comes back. */
  async open(send: Send, reload: () => void): Promise<void> {
    await this.dialogs.open(FilingBox, { remark: this.remark, file: () => this.file(send, reload) });
  }

  private async file(send: Send, reload: () => void): Promise<boolean> {
    const { longitude, latitude } = this.here;
    if (!longitude || !latitude) {
      toast.warn(`${longitude ? '纬度' : '经度'}：0,值不正确，请重新加载`);
      this.here.refresh();
      return false;
    }
    const request = send(this.remark(), longitude, latitude);
    if (!(await this.submit.send(request, { refusal: code => (code === UNKNOWN_STORE ? 'error' : 'warn'), always: true, reload }))) {
      return false;
    }
    toast.success('操作成功！', 1500, true);
    this.remark.set('');
    return true;
  }
}

@Component({
  selector: 'filing-box',
  template: `
    <dialog-box title="申请" (yes)="confirm($event)">
      <textarea #text rows="5" placeholder="输入内容" [value]="remark()()" (input)="remark().set(text.value)"></textarea>
    </dialog-box>
  `,
  styles: `
    textarea {
      display: block; width: calc(100% - 2 * var(--gap)); margin: 0 var(--gap) var(--gap); padding: var(--gap-small); border: 0; outline: 0;
      border-radius: var(--radius-small); background: var(--ground); color: inherit; font: inherit; resize: none;
    }
  `,
  imports: [DialogBox],
})
class FilingBox {
  readonly remark = input.required<Filing['remark']>();
  readonly file = input.required<() => Promise<boolean>>();

  protected readonly confirm = oneAtATime(async (close: (answer: boolean) => void) => {
    if (await this.file()()) {
      close(true);
    }
  });
}
