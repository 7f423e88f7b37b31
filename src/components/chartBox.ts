import { Component, DestroyRef, effect, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import type { EChartsOption, EChartsType } from 'echarts';

/**
 * Draws a chart, once it has been scrolled into view. It fills its container and is transparent, so that charts can lie on top of
 * each other.
 */
@Component({
  selector: 'chart-box',
  template: `
    <div #plot class="plot"></div>
    @if (option() === null) {
      <p>暂无数据</p>
    }
  `,
  styles: `
    :host { display: block; position: relative; width: 100%; height: 100%; }
    .plot { position: absolute; inset: 0; }
    p { position: absolute; inset: 0; display: grid; place-content: center; margin: 0; color: var(--text-faint); }
  `,
})
export class ChartBox {
  /** Null if there is no data, which the box then says; undefined while that isn't known yet, so the box stays blank. */
  readonly option = input<EChartsOption | null>();

  private readonly plot = viewChild.required<ElementRef<HTMLElement>>('plot');
  private readonly chart = signal<EChartsType | undefined>(undefined);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const life = inject(DestroyRef);

    const size = new ResizeObserver(() => {
      const chart = this.chart();
      // a hidden page has no size, and the first report only repeats the present one
      if (chart && host.clientWidth && (chart.getWidth() !== host.clientWidth || chart.getHeight() !== host.clientHeight)) {
        chart.resize();
      }
    });
    const sight = new IntersectionObserver(async places => {
      if (!places.some(place => place.isIntersecting)) {
        return;
      }
      const { init } = await import('./chartLibrary'); // if that fails, scrolling it into view again is another try
      sight.disconnect();
      if (!life.destroyed && !this.chart()) {
        this.chart.set(init(this.plot().nativeElement));
        size.observe(host);
      }
    });
    sight.observe(host);
    life.onDestroy(() => {
      sight.disconnect();
      size.disconnect();
      this.chart()?.dispose();
    });

    effect(() => {
      const option = this.option();
      if (option) {
        this.chart()?.setOption(option, true);
      } else {
        this.chart()?.clear();
      }
    });
  }
}
