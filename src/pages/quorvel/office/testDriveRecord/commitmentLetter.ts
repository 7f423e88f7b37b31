import { Component, computed, input } from '@angular/core';
import { phone } from '#platform/phone';

/** Data for the customer's commitment letter. Unknown fields stay empty in it. */
export interface Commitment {
  customerName?: string | null;
  mobilePhone?: string | null;
  /** The kind of paper whose number is given: driving licence or ID card. */
  paper: string;
  number?: string | null;
  dealer?: string | null;
  model?: string | null;
  vin?: string | null;
  time?: string | null;
  consultant?: string | null;
  /** The address of the signature's picture. */
  signature?: string | null;
}

@Component({
  selector: 'commitment-letter',
  template: `
    <h2>试乘试驾承诺书</h2>
    @for (line of lines(); track $index) {
      <p>{{ line[0] }}：{{ line[1] }}</p>
    }
    <p class="text">本人于【{{ letter().time }}】在【{{ letter().dealer }}】自愿参加该公司举办的试乘试驾活动，特此做出陈述与声明：</p>
    <p class="text">1、本人向公司提供的个人信息真实有效，如有违反，本人将承担因此造成的所有损失；</p>
    <p class="text">2、在试乘试驾过程中，本人将严格遵守国家或地方有关行车驾驶的一切法律和法规要求，并服从公司提出的一切指示。做到安全、文明驾驶、以尽最大努力和善意保护试乘试驾车辆的安全和完好，否则在试乘试驾过程中造成的一切损失，将由本人承担全部责任。</p>
    <p>
      试驾人签名：
      @if (letter().signature; as signature) {
        <button type="button" aria-label="查看签名" (click)="view(signature)"><img [src]="signature" alt="" /></button>
      }
    </p>
    <p>销售代表：{{ letter().consultant }}</p>
    <p>日期：{{ letter().time }}</p>
  `,
  styles: `
    h2 { margin: 0 0 var(--gap); font-size: var(--size-title); text-align: center; }
    p { margin: var(--gap-small) 0 0; overflow-wrap: anywhere; }
    .text { text-indent: 2em; }
    button { vertical-align: middle; }
    img { display: block; height: 4.8rem; }
  `,
  host: { class: 'card', style: 'display: block' },
})
export class CommitmentLetter {
  readonly letter = input.required<Commitment>();

  protected readonly lines = computed(() => {
    const { customerName, mobilePhone, paper, number, dealer, model, vin, time } = this.letter();
    return [
      ['姓名', customerName], ['联系电话', mobilePhone], [`${paper}号`, number], ['经销商名称', dealer], ['车辆型号', model], ['VIN', vin],
      ['试驾时间', time],
    ];
  });

  protected view(picture: string): void {
    phone.camera.view([picture]);
  }
}
