import { areaLines, monthBars, shareRings } from './charts';

interface Drawn {
  tooltip: { formatter: (points: object[]) => HTMLElement[] };
  series: { data: unknown[]; showSymbol?: boolean; stillShowZeroSum?: boolean }[];
}

it('a missing figure leaves a gap in a line, and its place in the tooltip empty', () => {
  const trend = areaLines(['1月', '2月', '3月', '4月'], [{ name: '线索', color: '#45A4FF', values: [0, null, 5, 6] }]) as unknown as Drawn;
  const months = monthBars([{ month: 1, count: 3, rate: '40' }, { month: 2, count: 0, rate: 'NaN' }, { month: 3, count: 4, rate: undefined }]) as unknown as Drawn;
  expect([trend.series[0], months.series[1]].map(({ data }) => data)).toEqual([[0, NaN, 5, 6], [40, NaN, NaN]]);
  const told = [0, 1, 2].map(dataIndex => months.tooltip.formatter([{ name: '', dataIndex, seriesIndex: 1, seriesName: '完成率' }])[1].textContent);
  expect(told).toEqual(['完成率：40%', '完成率：', '完成率：']);
});

it('a point between two gaps is marked, since no line shows it', () => {
  const isMarked = (...values: unknown[]) =>
    (areaLines(values.map(String), [{ name: '', color: '#45A4FF', values }]) as unknown as Drawn).series[0].showSymbol;
  expect([isMarked(1), isMarked(1, 2), isMarked(1, 2, null), isMarked(1, 2, null, 3)]).toEqual([true, false, false, true]);
});

it('shares of nothing have no part of the rings', () => {
  expect((shareRings([]) as unknown as Drawn).series.every(({ stillShowZeroSum }) => stillShowZeroSum === false)).toBe(true);
});
