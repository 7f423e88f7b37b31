import { Component, computed, input, linkedSignal } from '@angular/core';
import type { CustomerStage } from '#api/potential';

/** 1 pending, 2 current, 3 passed. */
export type StageState = 1 | 2 | 3;

const FLAGS = ['orderNumsFlag', 'peiCheFlag', 'heTongFlag', 'kaiPiaoFlag', 'jiaoCheFlag'] as const;
const ticks = { 1: 'assets/sales-icon/choose2.png', 2: 'assets/sales-icon/choose1.png', 3: 'assets/sales-icon/choose-finish.png' };

/** The state of each checkpoint. The current one is the last whose flag is set. Without any flag it returns nothing. */
export function checkpointStates(stage: CustomerStage): StageState[] | undefined {
  const current = FLAGS.map(flag => !!stage[flag]).lastIndexOf(true);
  return current < 0 ? undefined : FLAGS.map((_, position) => (position < current ? 3 : position === current ? 2 : 1));
}

/** The progress of a sale: counters for contacts, and the checkpoints of the order. */
@Component({ selector: 'customer-stages', templateUrl: './stages.html', styleUrl: './stages.scss' })
export class CustomerStages {
  readonly stage = input<CustomerStage>();

  protected readonly counters = computed(() => {
    const stage = this.stage();
    return [
      { label: '跟进', count: stage?.factActionListTotal, reached: stage?.factActionListTotalFlag },
      { label: '到店', count: stage?.daoDianNums, reached: stage?.daoDianNumsFlag },
      { label: '试驾', count: stage?.testdriveNumber, reached: stage?.testdriveNumberFlag },
      { label: '报价', count: stage?.baojiaNums, reached: stage?.baojiaNumsFlag },
    ];
  });

  protected readonly checkpoints = computed(() =>
    ['订单', '配车', '合同', '开票', '交车'].map((label, position) => {
      const state = this.states()[position];
      return { label, tick: ticks[state], current: state === 2 };
    }),
  );

  private readonly states = linkedSignal<CustomerStage | undefined, StageState[]>({
    source: this.stage,
    computation: (stage, before) => checkpointStates(stage ?? {}) ?? before?.value ?? [1, 1, 1, 1, 1],
  });
}
