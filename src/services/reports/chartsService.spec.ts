/*
 * Checks the chart options as plain objects, without drawing a chart. Options go through `drawn`,
 * which gives them a type with just the fields read here, and formatters inside them are called
 * directly, as the chart library would. The tooltip tests need a DOM, because the formatter
 * returns elements. One service instance serves all tests, since its methods keep no state between
 * calls.
 */
import { ChartsService, dottedTooltip } from './chartsService';

const charts = new ChartsService();

/** The parts of an option that the tests read. */
interface Drawn {
  title: { show: boolean };
  tooltip: { formatter: (points: object[]) => HTMLElement[] };
  dataZoom: { start: number; end: number }[];
  yAxis: { axisLabel: { formatter: (value: number) => string } };
  series: { color: string; showSymbol?: boolean; itemStyle: { color: (bar: object) => unknown }; data: { value?: number; label?: { formatter: string } }[] }[];
}
/**
 * A cast without a check: if an option lacks a part, the test fails where it reads that part.
 */
const drawn = (option: object) => option as Drawn;

/**
 * The slice for what is left comes first in the data, the done slice second; the latter carries
 * the text of the centre.
 */
function ring(option: object): unknown[] {
  const [left, done] = drawn(option).series[0].data;
  return [left.value, done.value, done.label?.formatter];
}

const colors = ['transparent', '#4D9FFF'];
const radii = ['80%', '100%'];

// With both figures 0, the rest becomes 1, so that the ring isn't drawn as two halves. From
// 10,000,000 done, both figures are divided by 10,000 and rounded: 7,654,322 gives 765 and
// 12,345,678 gives 1235, and the caller's template gives way to the one with 万. Past the target,
// the target rings drop the rest and the share, while the soft ring keeps -5 and states 100%.
it.each([
  ['a target', charts.getSizePieOptions(colors, radii, '', 40, 60), [40, 60, '{c}\n{small|{d}%}']],
  ['a target of nothing', charts.getSizePieOptions(colors, radii, '', 0, 0), [1, 0, '{c}\n{small|{d}%}']],
  ['a large amount', charts.getPieOptions(colors, '', 7_654_322, 12_345_678, '{c}'), [765, 1235, '{c}万\n{small|{d}%}']],
  ['a target exceeded', charts.getSizePieOptions(colors, radii, '', -5, 105), [undefined, 105, '{c}']],
  ['a large target exceeded', charts.getSizePieOptions(colors, radii, '', -5, 12_345_678), [undefined, 1235, '{c}万']],
  ['a soft ring exceeded', charts.getCircleChartOptions(colors, 1, -5, 30), [-5, 30, '{c}\n{small|100%}']],
  ['a plain value', charts.getCircleChartOptions(colors, 1, 0, 30, true), [0, 30, '{c}']],
])('draws a ring for %s', (_case, option, expected) => {
  expect(ring(option)).toEqual(expected);
});

it('gives each line a colour of its own', () => {
  const series = Array.from({ length: 10 }, (_, i) => ({ name: `${i}`, data: [1], color: i === 2 ? '#000' : undefined }));
  const { series: lines, yAxis } = drawn(charts.getLineOptions([], ['x'], series));
  // The list has nine colours. Index 9 continues at (9 + 1) % 9 = 1, the second colour, and a
  // series' own colour wins over the list.
  expect([lines[2], lines[8], lines[9]].map(({ color }) => color)).toEqual(['#000', '#6176F6', '#85B0FF']);
  // Shortening starts above 1000, so 1000 itself stays as it is.
  expect([2500, 1000].map(yAxis.axisLabel.formatter)).toEqual(['2.5k', '1000']);
});

// Five bars fit: 100 / 20 * 5 = 25 %. Up to five bars the window reaches to the end.
it.each([[20, 25], [4, 100]])('shows of %i bars those up to %i %%', (count, end) => {
  const series = [{ name: '', data: Array<number>(count).fill(1) }];
  expect(drawn(charts.getBarOptions([], [], series, false, false, true)).dataZoom).toMatchObject([{ start: 1, end }]);
});

describe('bars with lines', () => {
  const group = { name: '完成率', data: [1], name2: '开票数', data2: [1], nameLine: '时间进度', dataLine: [1], colorIndex: [3, 0, 5] };

  it('fill a bar by its index', () => {
    // The two charts order their series differently: here a line comes before the bars, in the
    // other the bars come first.
    const [, left] = drawn(charts.getBarOnLineOptionsLeft([], [], [group])).series;
    const [bars] = drawn(charts.getBarOnLineChart([], [], [group])).series;
    for (const { itemStyle } of [left, bars]) {
      // Index 3 takes the third fill, which is the same in both charts. 0 and 5 lie outside the
      // four fills, so the bar keeps the colour it was given.
      expect([0, 1, 2].map(dataIndex => itemStyle.color({ dataIndex, color: 'own' }))).toEqual(['#85FF8D', 'own', 'own']);
    }
  });

  it('say so when there is nothing to show', () => {
    // The series is passed both times: the categories alone decide.
    expect([[], ['甲']].map(names => drawn(charts.getBarOnLineChart([], names, [group])).title.show)).toEqual([true, false]);
  });

  it('show the rates of a single row as dots', () => {
    const dots = (...names: string[]) => drawn(charts.getBarOnLineChart([], names, [group])).series.map(({ showSymbol }) => showSymbol);
    // The first entry is the bar series, which doesn't set the field.
    expect([dots('甲'), dots('甲', '乙')]).toEqual([[undefined, true, true], [undefined, false, false]]);
  });

  it('show names in the tooltip as text', () => {
    const name = '<img src="x">';
    // Without a `seriesIndex`, a point takes the unit of the series at its own position, so the
    // second gets the percent sign.
    const points = [{ name, seriesName: name, value: 3 }, { name, seriesName: '完成率', value: 50 }];
    const lines = drawn(charts.getBarOnLineChart([], [name], [group])).tooltip.formatter(points);
    expect(lines.map(line => line.textContent)).toEqual([name, `${name}：3`, '完成率：50%']);
    expect(lines.some(line => line.querySelector('img'))).toBe(false);
  });
});

it('heads a tooltip with what the category is measured by, and leaves out what was not served', () => {
  const tooltip = dottedTooltip(
    [{ color: '#000', unit: '%' }, { color: '#fff', unit: '%', values: [7, -5] }],
    { beside: ['', '（12）'], goals: [1, 12.5] },
  );
  const { formatter } = tooltip as Drawn['tooltip'];
  const lines = formatter([{ name: '成交', dataIndex: 1, seriesIndex: 0, seriesName: '达成' }, { dataIndex: 1, seriesIndex: 1, seriesName: '缺口', value: 0 }]);
  // The goal takes the unit of the first series. A missing value drops its unit too, and -5 from
  // `values` replaces the drawn 0.
  expect(lines.map(line => line.textContent)).toEqual(['成交（12）', '目标：12.5%', '达成：', '缺口：-5%']);
});
