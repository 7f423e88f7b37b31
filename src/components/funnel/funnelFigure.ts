import { booleanAttribute, Component, input } from '@angular/core';
import type { FunnelStage } from './stages';

/** A marketing funnel: a bar for each stage, with the rates to the next stage below it. */
@Component({
  selector: 'funnel-figure',
  templateUrl: './funnelFigure.html',
  styleUrl: './funnelFigure.scss',
  host: { '[class.slow]': 'slow()' },
})
export class FunnelFigure {
  readonly stages = input.required<FunnelStage[]>();
  /** The bars are empty until the figures come, and then grow. */
  readonly waiting = input(false);
  /** The look of the insight page. */
  readonly slow = input(false, { transform: booleanAttribute });
}

/** Tells the colours of the two sides. */
@Component({
  selector: 'funnel-legend',
  template: '<span>线上部分<i class="online"></i></span><span>线下部分<i class="offline"></i></span>',
  styles: `
    :host { display: flex; gap: var(--gap); align-items: center; color: var(--text-soft); white-space: nowrap; }
    i { display: inline-block; width: 0.64rem; height: 0.64rem; margin-left: 0.32rem; border-radius: 50%; background: #4d9fff; }
    :host(.slow) .online { background: #2dd7c4; }
    :host(.slow) span { display: flex; flex-direction: row-reverse; gap: 0.32rem; align-items: center; }
    .offline { background: #fecc07; }
  `,
})
export class FunnelLegend {}
