/*
 * Checks the functions that turn rows of figures into series and labels for charts. Small row sets
 * go through grouping, sorting or labelling, and the whole result is compared, so a changed order
 * or an extra field fails too. The rows come in an awkward order where order matters.
 */
import {
  fitChartData, groupBarForChartDataSort, groupbyData, groupForChartData, groupForChartDataSort, sortFunctionForChart,
} from './chartData';

// The groups have no prototype, so `__proto__` is stored as an ordinary key.
it('puts whole-number keys first and takes any key', () => {
  const rows = ['b', '10', '__proto__', '9', 'b'].map(key => ({ key }));
  expect(Object.entries(groupbyData(rows, row => row.key)).map(([key, { length }]) => [key, length])).toEqual([
    ['9', 1], ['10', 1], ['b', 2], ['__proto__', 1],
  ]);
});

it('gives every series a figure for every label', () => {
  const rows = [
    { s: 'A', x: 'x2', Amount: 2 },
    { s: 'A', x: 'x1', Amount: 1 },
    { s: 'B', x: 'x1', Amount: 3 },
  ];
  // B has no row for x2, so its second figure is 0.
  expect(groupForChartData(rows, 's', 'x')).toEqual({
    legendArray: ['A', 'B'],
    xAxisArray: ['x1', 'x2'],
    seriesArray: [{ name: 'A', data: [1, 2] }, { name: 'B', data: [3, 0] }],
  });
});

it('starts a series of a period at its first date', () => {
  const rows = [
    { s: 'A', x: '周五', Amount: 2, pullDate: '2024-05-03T08:00' },
    { s: 'A', x: '周四', Amount: 1, pullDate: '2024-05-02T08:00' },
  ];
  const { xAxisArray, seriesArray } = groupForChartDataSort(rows, 's', 'x', 'week');
  expect(xAxisArray).toEqual(['周一', '周二', '周三', '周四', '周五', '周六', '周日']);
  // 2 May 2024 is a Thursday, three days after Monday, hence three zeros. Nothing is filled in
  // after the last row, so five figures face seven labels.
  expect(seriesArray).toEqual([{ name: 'A', data: [0, 0, 0, 1, 2] }]);
});

// Plain text order would put 10月 before 9月 and 2024-10-1 before 2024-9-30.
it.each([
  [['周日', '周一'], ['周一', '周日']],
  [['10月', '9月'], ['9月', '10月']],
  [['2024-10-1', '2024-9-30'], ['2024-9-30', '2024-10-1']],
  [['10', '09'], ['09', '10']],
])('sorts %s', (labels, sorted) => {
  expect(labels.sort(sortFunctionForChart)).toEqual(sorted);
});

it('keeps bars, lines and labels in row order', () => {
  const rows = [
    { SortColumn: 1, dname: '甲', Amount: 30, Amount2: 3, lineAmount: 60, colorIndex: 1 },
    { SortColumn: 2, dname: '乙', Amount: 50, Amount2: 5, lineAmount: 60, colorIndex: 4 },
  ];
  expect(groupBarForChartDataSort(rows, 'SortColumn', 'dname', '完成率', '开票数', '时间进度')).toEqual({
    legendArray: [],
    xAxisArray: ['甲', '乙'],
    seriesArray: [{
      name: '完成率', data: [30, 50], name2: '开票数', data2: [3, 5], nameLine: '时间进度', dataLine: [60, 60], colorIndex: [1, 4],
    }],
    seriesLineArray: [],
  });
});

it('labels rows by their date', () => {
  // `fitChartData` writes into the row it gets, so each period needs a fresh one.
  const labels = (['week', 'month', 'year'] as const).map(period => fitChartData([{ day: '2024-05-05T08:00' }], 'day', period));
  expect(labels.map(([row]) => (row as { xAxis?: string }).xAxis)).toEqual(['周日', '05', '5月']);
});
