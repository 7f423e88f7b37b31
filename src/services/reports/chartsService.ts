import { Injectable } from '@angular/core';
import type { BarSeriesOption, EChartsOption, LineSeriesOption, PieSeriesOption, TooltipComponentOption } from 'echarts';
import type { Code } from '../codeDictionaries';
import type { BarLineSeries } from './chartData';

export interface PlainSeries {
  name: string;
  /** One value for each category. */
  data: number[];
  color?: string;
  /** Of bars, in pixels. */
  barWidth?: number;
}

export const colorArray = ['#F96363', '#85B0FF', '#85FF8D', '#FFBC85', '#ED85FF', '#61E9F6', '#F6C361', '#85D5FF', '#6176F6'];

export const GREY = '#A2A9B9';

const colorOf = (series: PlainSeries, i: number) => series.color ?? colorArray[i < 9 ? i : (i + 1) % 9];

/** 1500 becomes "1.5k". */
const thousands = (value: number) => (value > 1000 ? `${value / 1000}k` : String(value));

/** The plot area, with the axis labels inside it. */
export const plot = (top: number | string, left = '3%', right = '4%', bottom: number | string = '3%') =>
  ({ top, left, right, bottom, outerBoundsMode: 'same', outerBoundsContain: 'axisLabel' }) as const;

const legend = (names: string[], icon?: string) => ({ data: names, icon, itemWidth: 7, itemHeight: 7, top: 15, left: '9%', right: '9%' });

const gradient = (...colors: string[]) => ({
  type: 'linear' as const,
  x: 0,
  y: 0,
  x2: 1,
  y2: 0,
  colorStops: colors.map((color, i) => ({ offset: i / (colors.length - 1), color })),
});

type Position = Extract<TooltipComponentOption['position'], (...args: never[]) => unknown>;

const aboveTouch: Position = ([x, y], _points, _box, _touched, { contentSize: [width, height] }) =>
  [x - width / 2, y - height - 10];

export interface TooltipSeries {
  color: string;
  unit?: string;
  /** Shown in the tooltip in place of the drawn values, one for each category. */
  values?: unknown[];
}

/** For each category a text that follows its name, and a goal, which gets a line of its own. */
export interface TooltipHead {
  beside?: string[];
  goals?: unknown[];
}

/** A tooltip for all series of a category: its name, then a line with a dot for each series. Texts are escaped. */
export function dottedTooltip(series: TooltipSeries[], { beside, goals }: TooltipHead = {}): EChartsOption['tooltip'] {
  return {
    trigger: 'axis',
    confine: true,
    position: aboveTouch,
    formatter: touched => {
      const points = [touched].flat();
      const [{ name, dataIndex }] = points;
      const unit = series[0]?.unit ?? '';
      return [
        tooltipLine(name + (beside?.[dataIndex] ?? '')),
        ...(goals ? [tooltipLine(`目标：${text(goals[dataIndex], unit)}`, `background: ${GREY}; transform: rotate(45deg) scale(0.7)`)] : []),
        ...points.map((point, i) => {
          const own = series[point.seriesIndex ?? i];
          const value = own.values ? own.values[dataIndex] : point.value;
          return tooltipLine(`${point.seriesName}：${text(value, own.unit)}`, `background: ${own.color}; border-radius: 50%`);
        }),
      ];
    },
  };
}

/** A value that the back end has left out shows nothing, nor does its unit. */
const text = (value: unknown, unit = '') => (['', 'NaN'].includes(String(value ?? '')) ? '' : `${String(value)}${unit}`);

function tooltipLine(content: string, mark?: string): HTMLElement {
  const line = document.createElement('div');
  if (mark) {
    const sign = document.createElement('span');
    sign.style.cssText = `display: inline-block; width: 10px; height: 10px; margin-right: 5px; ${mark}`;
    line.append(sign);
  }
  line.append(content);
  return line;
}

function lines(names: string[], categories: Code[], seriesList: PlainSeries[], legendRoom: boolean, range: object): EChartsOption {
  return {
    tooltip: { trigger: 'axis', confine: true },
    legend: legend(names, 'circle'),
    grid: plot(legendRoom ? 60 : '3%'),
    xAxis: {
      type: 'category',
      boundaryGap: false,
      data: categories,
      axisLine: { show: false },
      axisLabel: { fontSize: 12, interval: 'auto' },
    },
    yAxis: {
      type: 'value',
      axisTick: { show: false },
      axisLine: { show: false },
      axisLabel: { color: GREY, fontSize: 12, formatter: thousands },
      splitLine: { lineStyle: { type: 'dashed', opacity: 0.15 } },
      ...range,
    },
    series: seriesList.map((series, i): LineSeriesOption => ({
      type: 'line',
      name: series.name,
      data: series.data,
      smooth: true,
      showSymbol: false,
      color: colorOf(series, i),
    })),
  };
}

function bars(
  names: string[],
  categories: Code[],
  seriesList: PlainSeries[],
  overlapping = false,
  verticalLabels = false,
  scrolling = false,
  legendRoom = true,
): EChartsOption {
  const count = Math.max(...seriesList.map(({ data }) => data.length));
  const visible = count > 5 ? (100 / count) * 5 : 100;
  return {
    tooltip: { trigger: 'axis', confine: true, axisPointer: { type: 'shadow' } },
    legend: legend(names),
    grid: plot(legendRoom ? 60 : '3%'),
    xAxis: {
      type: 'category',
      data: categories,
      axisLabel: verticalLabels ? { formatter: (label: string) => [...label].join('\n') } : {},
    },
    yAxis: { type: 'value' },
    dataZoom: scrolling ? [{ type: 'inside', start: 1, end: visible, zoomOnMouseWheel: false, moveOnMouseMove: true }] : [],
    series: seriesList.map((series, i): BarSeriesOption => ({
      type: 'bar',
      name: series.name,
      data: series.data,
      barWidth: series.barWidth ?? 15,
      barGap: overlapping ? '-100%' : '30%',
      barCategoryGap: 10,
      color: colorOf(series, i),
    })),
  };
}

/** Fills each bar by its colour index, which counts from 1; without a fill it keeps the library's colour. */
const filledBy = (indexes: number[], fills: BarFill[]) => ({
  color: ({ dataIndex, color }: { dataIndex: number; color?: unknown }) => fills[indexes[dataIndex] - 1] ?? (color as string),
});

type BarFill = string | ReturnType<typeof gradient>;

const INVOICE_FILLS: BarFill[] = [
  gradient('#A0CCFF', '#4D9FFF'),
  gradient('#7E95E5', '#485CC7'),
  '#85FF8D',
  gradient('#83bff6', '#188df0', '#188df0'),
];

const percentAxis = { type: 'value', min: 0, max: 100, splitLine: { lineStyle: { type: 'dashed', opacity: 0.15 } } } as const;

/** From this amount on a ring counts in units of 10,000. */
const LARGE = 10_000_000;

// The texts in a ring's centre; the library puts in the value for {c} and its share for {d}.
const amount = (done: number) => (done >= LARGE ? '{c}万' : '{c}');
const amountOverShare = (done: number, share = '{d}%') => `${amount(done)}\n{small|${share}}`;
const amountAs = (template: string | undefined, done: number) => (done < LARGE && template) || amountOverShare(done);

/** A ring of what is left and what is done. */
function ring(
  colors: string[], remaining: number | undefined, done: number, label: string, look: PieSeriesOption, small = 11,
): EChartsOption {
  const inUnits = (value?: number) => (value !== undefined && done >= LARGE ? Math.round(value / 10_000) : value);
  // if both are 0 the library would draw two halves
  const left = remaining || done ? remaining : 1;
  const centre = {
    // the track under a ring hides its done slice
    show: colors[1] !== 'transparent',
    position: 'center',
    fontSize: 18,
    formatter: label,
    rich: { small: { fontSize: small } },
  } as const;
  return {
    legend: { data: [] },
    color: colors,
    series: [{
      type: 'pie',
      silent: true,
      selectedOffset: 0,
      label: { show: false },
      labelLine: { show: false },
      data: [{ name: '未完成', value: inUnits(left) }, { name: '已完成', value: inUnits(done), label: centre }],
      ...look,
    }],
  };
}

/**
 * Turns figures into options for `<chart-box>`. The app calls only
 * `getBarOnLineChart`, `getSizePieOptions` and `getCircleChartOptions`.
 */
@Injectable({ providedIn: 'root' })
export class ChartsService {
  readonly colorArray = colorArray;

  /** Smooth lines over categories. */
  getLineOptions(names: string[], categories: Code[], seriesList: PlainSeries[], legendRoom = true): EChartsOption {
    return lines(names, categories, seriesList, legendRoom, { minInterval: 1, boundaryGap: [0, '10%'] });
  }

  /** The same with a value axis that fits the data. */
  getServiceLineOptions(names: string[], categories: Code[], seriesList: PlainSeries[], legendRoom = true): EChartsOption {
    return lines(names, categories, seriesList, legendRoom, {
      min: ({ min }: { min: number }) => (min > 1 ? Math.floor(min) - 1 : 0),
      max: ({ max }: { max: number }) => Math.floor(max) + 1,
    });
  }

  /** Vertical bars; `scrolling` shows about five categories at a time. */
  readonly getBarOptions = bars;
  readonly getBarOptionsTotal = bars;

  /** Horizontal bars with two percentage lines, one of them labelled. */
  getBarOnLineOptionsLeft(_names: string[], categories: Code[], seriesList: BarLineSeries[], legendRoom = true): EChartsOption {
    const highest = Math.max(0, ...seriesList.flatMap(({ data2 }) => data2));
    return {
      tooltip: { trigger: 'axis', confine: true, position: aboveTouch },
      grid: plot(legendRoom ? 60 : '3%'),
      xAxis: [
        { type: 'value', show: false, min: 0, max: Math.floor(highest) + 1 },
        { ...percentAxis, position: 'bottom', axisLabel: { fontSize: 8 } },
        { ...percentAxis, show: false },
      ],
      yAxis: [
        { type: 'category', data: categories, axisLabel: { fontSize: 9 }, axisTick: { show: false } },
        { type: 'category', data: categories, show: false },
        { type: 'category', show: false },
      ],
      series: seriesList.flatMap((series): (BarSeriesOption | LineSeriesOption)[] => [
        {
          type: 'line',
          name: series.name,
          data: series.data,
          stack: 'line',
          xAxisIndex: 1,
          z: 3,
          color: '#675bba',
          label: { show: true, position: 'right', formatter: '{c}%', fontSize: 9, color: '#000' },
        },
        {
          type: 'bar',
          name: series.name2,
          data: series.data2,
          stack: 'bar',
          barWidth: 10,
          itemStyle: filledBy(series.colorIndex, colorArray.slice(0, 4)),
          label: { show: true, position: 'insideLeft', fontSize: 9, color: '#000' },
        },
        {
          type: 'line',
          name: series.nameLine,
          data: series.dataLine,
          stack: 'line2',
          xAxisIndex: 2,
          z: 4,
          smooth: true,
          showSymbol: false,
          color: '#F96363',
        },
      ]),
    };
  }

  /** Horizontal bars with two percentage lines; a row with `Color` 1 has a blue label. */
  getBarOnLineChart(
    _names: string[],
    categories: Code[],
    seriesList: BarLineSeries[],
    legendRoom = true,
    rows: { Color?: Code }[] = [],
  ): EChartsOption {
    const line = { type: 'line', xAxisIndex: 2, showSymbol: categories.length === 1 } as const; // one point makes no line
    return {
      title: { show: !categories.length, text: '暂无数据', left: 'center', top: 'center', textStyle: { color: '#999', fontSize: 16 } },
      tooltip: dottedTooltip([{ color: '#4D9FFF' }, { color: '#7FD422', unit: '%' }, { color: '#FFA649', unit: '%' }]),
      grid: plot(legendRoom ? 60 : 0, '1%', '5%', 0),
      xAxis: [
        {
          type: 'value',
          boundaryGap: [0, '10%'],
          axisLine: { show: false },
          axisLabel: { color: GREY, fontSize: 9, formatter: thousands },
          splitLine: { lineStyle: { type: 'dotted', color: '#F2F4F6' } },
        },
        { type: 'value', show: false, position: 'bottom' },
        { ...percentAxis, show: false },
      ],
      yAxis: {
        type: 'category',
        data: categories,
        axisLine: { show: true, lineStyle: { color: GREY } },
        axisTick: { show: false },
        axisLabel: {
          interval: 0,
          fontSize: 9,
          margin: 4,
          color: (_label, row) => (Number(rows[row ?? 0]?.Color) === 1 ? '#4D9FFF' : GREY),
        },
      },
      series: seriesList.flatMap((series): (BarSeriesOption | LineSeriesOption)[] => [
        {
          type: 'bar',
          name: series.name2,
          data: series.data2,
          stack: 'bar',
          barWidth: 10,
          itemStyle: filledBy(series.colorIndex, INVOICE_FILLS),
          label: { show: true, position: 'right', fontSize: 10, color: GREY },
        },
        { ...line, name: series.name, data: series.data, stack: 'line', z: 3, color: '#7FD422' },
        { ...line, name: series.nameLine, data: series.dataLine, stack: 'line2', z: 4, smooth: true, color: '#FFA649' },
      ]),
    };
  }

  getPieOptions(colors: string[], name: string, remaining: number, done: number, template?: string): EChartsOption {
    return this.targetRing(colors, ['80%', '95%'], name, remaining, done, template, 12);
  }

  getSizePieOptions(colors: string[], radii: string[], name: string, remaining: number, done: number, template?: string): EChartsOption {
    return this.targetRing(colors, radii, name, remaining, done, template);
  }

  /** A counter-clockwise ring with soft corners; type 1 is the wide one. `plain` shows the value without its share. */
  getCircleChartOptions(colors: string[], type: number, remaining: number, done: number, plain = false, template?: string): EChartsOption {
    const shared = remaining < 0 && done ? amountOverShare(done, '100%') : amountAs(template, done);
    return ring(colors, remaining, done, plain ? amount(done) : shared, {
      name: '',
      radius: type === 1 ? ['78%', '100%'] : ['83%', '95%'],
      clockwise: false,
      itemStyle: { borderRadius: 10, borderWidth: 1, borderColor: 'transparent' },
    });
  }

  /** If the target is exceeded nothing is left, and the share makes no sense. */
  private targetRing(
    colors: string[], radius: string[], name: string, remaining: number, done: number, template?: string, small?: number,
  ): EChartsOption {
    const exceeded = remaining < 0;
    const label = exceeded ? amount(done) : amountAs(template, done);
    return ring(colors, exceeded ? undefined : remaining, done, label, { name, radius }, small);
  }
}
