import type { SaleGoalCount, SaleGoalRate } from '#api/insight';

export interface GoalRow {
  label: string;
  /** The bars that lie on top of each other, the lowest first. */
  bars: { color: string; width: number }[];
  lines: { mark: string; title: string; value: unknown; color?: string }[];
}

/** The width in percent, at most 100. Without a goal it is 0. */
export function barWidth(value: number | undefined, goal: number | undefined): number {
  const width = (100 * Number(value ?? 0)) / Number(goal ?? 0);
  return Number.isFinite(width) && width > 0 ? Math.min(width, 100) : 0;
}

function gapLine(gap: number | undefined): GoalRow['lines'][0] {
  const exceeded = Number(gap) < 0;
  return { mark: 'light', title: exceeded ? '任务超额' : '任务缺口', value: gap, color: exceeded ? '#7fd422' : '#ff5b5b' };
}

export function countRow(label: string, figure: SaleGoalCount | null | undefined): GoalRow {
  const { goal, achieve, progressGoal, taskGap } = figure ?? ({} as Partial<SaleGoalCount>);
  const due = !!Number(progressGoal);
  return {
    label,
    bars: [{ color: 'orange', width: barWidth(progressGoal, goal) }, { color: 'blue', width: barWidth(achieve, goal) }],
    lines: [
      { mark: 'diamond', title: '目标', value: goal },
      { mark: due ? 'blue' : 'green', title: '实际达成', value: achieve },
      ...(due ? [{ mark: 'orange', title: '进度目标', value: progressGoal }] : []),
      gapLine(taskGap),
    ],
  };
}

export function rateRow(label: string, figure: SaleGoalRate | null | undefined): GoalRow {
  const { goal, achieve, goalFormat, achieveFormat, taskGap } = figure ?? ({} as Partial<SaleGoalRate>);
  return {
    label,
    bars: [{ color: 'green', width: barWidth(achieve, goal) }],
    lines: [{ mark: 'diamond', title: '目标', value: goalFormat }, { mark: 'green', title: '实际达成', value: achieveFormat }, gapLine(taskGap)],
  };
}

/** 0.07 becomes "7%". Without a share the text is empty. */
export const shareText = (share: number | undefined) => (share ? `${Number((share * 100).toFixed(8))}%` : '');
