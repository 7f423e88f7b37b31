import { countRow, rateRow, shareText } from './bars';

const read = ({ bars, lines }: ReturnType<typeof countRow>) =>
  [bars.map(({ width }) => Math.round(width)).join(), lines.map(({ mark, title, value }) => `${mark} ${title} ${String(value ?? '')}`).join()];

it.each([
  ['nothing yet', countRow('', undefined), '0,0', 'diamond 目标 ,green 实际达成 ,light 任务缺口 '],
  ['a rate that was left out', rateRow('', null), '0', 'diamond 目标 ,green 实际达成 ,light 任务缺口 '],
  ['half of a goal', countRow('', { goal: 10, achieve: 5, progressGoal: 6, taskGap: 5 }), '60,50', 'diamond 目标 10,blue 实际达成 5,orange 进度目标 6,light 任务缺口 5'],
  ['an exceeded goal', countRow('', { goal: 10, achieve: 12, progressGoal: 0, taskGap: -2 }), '0,100', 'diamond 目标 10,green 实际达成 12,light 任务超额 -2'],
  ['a goal of 0', countRow('', { goal: 0, achieve: 6, progressGoal: 0, taskGap: -6 }), '0,0', 'diamond 目标 0,green 实际达成 6,light 任务超额 -6'],
  ['a rate', rateRow('', { goal: 20, achieve: 5, goalFormat: '20%', achieveFormat: '5%', taskGap: 15 }), '25', 'diamond 目标 20%,green 实际达成 5%,light 任务缺口 15'],
])('draws %s', (_what, row, widths, lines) => {
  expect(read(row)).toEqual([widths, lines]);
});

it('writes the share without the noise of fractions', () => {
  expect([0.3, 0.07, 0.29, 0, undefined].map(shareText)).toEqual(['30%', '7%', '29%', '', '']);
});
