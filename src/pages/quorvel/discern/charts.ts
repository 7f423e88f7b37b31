import { linkedSignal, Signal } from '@angular/core';
import type { BarSeriesOption, EChartsOption, PieSeriesOption } from 'echarts';
import type { Code } from '#services/codeDictionaries';
import { dottedTooltip, GREY, plot, type TooltipHead } from '#services/reports/chartsService';

// Without rows these functions return null, and `chart-box` says that there is no data.

type Option = EChartsOption | null;

const label = { color: GREY, fontSize: 9 };
const axis = { axisTick: { show: false }, axisLine: { show: true, lineStyle: { color: GREY } }, splitLine: { show: false } };
const legend = { top: '1%', itemWidth: 20, itemHeight: 8 };


const downwards = (from: string, to: string) =>
  ({ type: 'linear' as const, x: 0, y: 0, x2: 0, y2: 1, colorStops: [{ offset: 0, color: from }, { offset: 1, color: to }] });

/** The value for a bar. A missing figure is 0. */
const amount = (value: unknown) => Number(value) || 0;

/** The value for a line. A missing figure is `NaN`, which leaves a gap. */
export const point = (value: unknown) => parseFloat(String(value));

/** Shows the points as dots if one has no neighbours, since no line would show that one. */
function line(values: unknown[]) {
  const data = values.map(point);
  const isMissing = (i: number) => Number.isNaN(data[i] ?? NaN);
  return { type: 'line' as const, smooth: true, data, showSymbol: data.some((_, i) => !isMissing(i) && isMissing(i - 1) && isMissing(i + 1)) };
}

/** The height in rem of a chart with a bar for each row. Without rows the last height stays. */
export function heightFor(rows: () => { length: number } | undefined, rest: number, row = 1.4, first = 14): Signal<number> {
  return linkedSignal<number, number>({
    source: () => rows()?.length ?? 0,
    computation: (count, before) => (count ? row * count + rest : (before?.value ?? first)),
  });
}

const AREAS: Record<string, [string, string]> = {
  '#45A4FF': ['rgb(180, 218, 255)', 'rgb(240, 250, 255)'],
  '#2ED8C5': ['rgb(180, 242, 235)', 'rgb(240, 253, 251)'],
  '#7FD422': ['rgb(230, 255, 200)', 'rgb(240, 255, 230)'],
  '#FFA649': ['rgb(255, 230, 90)', 'rgb(255, 250, 220)'],
};

/** Smooth lines over filled areas. */
export function areaLines(labels: string[], series: { name: string; color: string; values: unknown[] }[]): Option {
  return labels.length ? {
    tooltip: dottedTooltip(series),
    legend: { ...legend, data: series.map(({ name }) => name) },
    grid: plot(34, '0%', '1%', '4%'),
    xAxis: { type: 'category', data: labels, ...axis, axisLabel: { ...label, margin: 8, interval: labels.length > 12 ? 1 : 0, hideOverlap: true, textMargin: 0 } },
    yAxis: { type: 'value', ...axis, axisLabel: { ...label, margin: 4 } },
    series: series.map(({ name, color, values }) => ({
      ...line(values), name, color, areaStyle: { opacity: 0.8, color: downwards(...AREAS[color]) },
    })),
  } : null;
}

/** Counts as bars, and a percentage as a line with its own axis. */
export function monthBars(rows: { month?: Code | null; count: unknown; rate: unknown }[]): Option {
  const series = [
    { color: '#485CC7', values: rows.map(({ count }) => count) },
    { color: '#45A4FF', unit: '%', values: rows.map(({ rate }) => rate) },
  ];
  return rows.length ? {
    tooltip: dottedTooltip(series),
    legend: { ...legend, data: ['开票', '完成率'] },
    grid: plot(34, '0%', '0%', '4%'),
    xAxis: { type: 'category', data: rows.map(({ month }) => (month ? `${month}月` : '')), ...axis, axisLabel: { ...label, interval: 0 } },
    yAxis: [
      { type: 'value', ...axis, axisLabel: label },
      { type: 'value', ...axis, axisLabel: { ...label, formatter: '{value} %' } },
    ],
    series: [
      { type: 'bar', name: '开票', barWidth: 10, color: series[0].color, data: series[0].values.map(amount) },
      {
        ...line(series[1].values), name: '完成率', yAxisIndex: 1, color: series[1].color,
        areaStyle: { opacity: 0.8, color: downwards(...AREAS['#45A4FF']) },
      },
    ],
  } : null;
}

export interface Stack {
  name: string;
  color: string;
  values: unknown[];
}

/** A horizontal bar for each row, the first one at the bottom, with all series stacked. Negative values count as 0. */
export function stackedBars(labels: string[], stacks: Stack[], head: TooltipHead, unit?: string): Option {
  return labels.length ? {
    tooltip: { ...dottedTooltip(stacks.map(stack => ({ ...stack, unit })), head), axisPointer: { type: 'shadow' } },
    legend: { ...legend, data: stacks.map(({ name }) => name) },
    grid: plot(40, '1%', '2%', '1%'),
    xAxis: { type: 'value', show: false },
    yAxis: { type: 'category', data: labels, axisTick: { show: false }, axisLine: { show: false }, axisLabel: { ...label, margin: 4, interval: 0 } },
    series: stacks.map(({ name, color, values }, i): BarSeriesOption => ({
      type: 'bar', name, color, stack: 'all', barMaxWidth: 10, emphasis: { focus: 'series' },
      data: values.map(value => Math.max(0, amount(value))),
      itemStyle: i === stacks.length - 1 ? { borderRadius: [0, 5, 5, 0] } : {},
    })),
  } : null;
}

/** A bar for each row with its value at the end. */
export function valueBars(labels: string[], values: unknown[]): Option {
  return labels.length ? {
    tooltip: dottedTooltip([{ color: '#485CC7' }]),
    grid: plot('1%', '1%', '8%', '1%'),
    xAxis: { type: 'value', ...axis, axisLabel: { ...label, margin: 8 } },
    yAxis: { type: 'category', data: labels, ...axis, axisLabel: { ...label, margin: 4, interval: 0 } },
    series: [{
      type: 'bar', name: '数量', barWidth: 10, data: values.map(amount), label: { show: true, position: 'right', fontSize: 10, color: GREY },
      itemStyle: {
        borderRadius: [0, 5, 5, 0],
        color: { type: 'linear', x: 0, y: 0, x2: 1, y2: 1, colorStops: [{ offset: 0, color: '#7E95E5' }, { offset: 1, color: '#485CC7' }] },
      },
    }],
  } : null;
}

export interface Share {
  name: string;
  value: unknown;
  rate: string;
  /** From the outer ring to the inner one. */
  colors: string[];
  textColor: string;
}

/** Three rings that show the same shares, paler towards the middle, and a legend with the figures. */
export function shareRings(shares: Share[]): EChartsOption {
  const radii = [['62%', '86%'], ['48%', '64%'], ['36%', '50%']];
  return {
    legend: {
      type: 'scroll', orient: 'vertical', right: 2, top: 5, bottom: 5, selectedMode: false, itemWidth: 12, itemHeight: 8,
      data: shares.map(({ name, textColor }) => ({ name, textStyle: { color: textColor, fontSize: 10 } })),
      formatter: name => {
        const { value, rate } = shares.find(share => share.name === name) ?? {};
        return `${name}  ${String(value ?? '')}台  ${rate ?? ''}`;
      },
    },
    series: radii.map((radius, ring): PieSeriesOption => ({
      type: 'pie', name: '天数', radius, center: ['24%', '50%'], silent: true, stillShowZeroSum: false, z: 4 - ring, label: { show: false }, labelLine: { show: false },
      itemStyle: { borderRadius: 10, borderWidth: 1, borderColor: 'transparent' },
      data: shares.map(({ name, value, colors }) => ({ name, value: amount(value), itemStyle: { color: colors[ring] } })),
    })),
  };
}
