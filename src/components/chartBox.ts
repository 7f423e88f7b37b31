import { Component, DestroyRef, effect, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import type { EChartsOption, EChartsType } from 'echarts';

/**
 * Draws the options of `ChartsService`, from the moment it is first seen on. It fills its place and is
 * see-through, so that several can lie on top of each other.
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
  /** Null where there is nothing to draw; before that is known the place stays blank. */
  readonly option = input<EChartsOption | null>();

  private readonly plot = viewChild.required<ElementRef<HTMLElement>>('plot');
  private readonly chart = signal<EChartsType | undefined>(undefined);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const life = inject(DestroyRef);

    const size = new ResizeObserver(() => {
      const chart = this.chart();
      // a hidden page has no size; the first report repeats the one it was drawn with
      if (chart && host.clientWidth && (chart.getWidth() !== host.clientWidth || chart.getHeight() !== host.clientHeight)) {
        chart.resize();
      }
    });
    const sight = new IntersectionObserver(async places => {
      if (!places.some(place => place.isIntersecting)) {
        return;
      }
      const { init } = await import('./chartLibrary'); // should that fail, the next sight tries again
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
