import { formatDateByPattern, todayString } from '#services/dates';
import type { ScreenData } from '#services/navigation/filter';

const MONTH = 30 * 86_400_000;

type Range = Pick<ScreenData, 'startTime' | 'endTime' | 'followQry'>;

/** Returns the range to filter by, or a warning. A keyword can only be searched within one month; without dates that is the last one. */
export function rangeToSend({ startTime, endTime, followQry }: Range): Range | string {
  if (!startTime !== !endTime) {
    return '开始日期或结束日期不能为空';
  }
  if (startTime > endTime) {
    return '开始日期不能大于结束日期';
  }
  if (!followQry) {
    return { startTime, endTime, followQry };
  }
  if (Date.parse(endTime) - Date.parse(startTime) > MONTH) {
    return '跟进记录模糊查询只支持一个月内';
  }
  return {
    startTime: startTime || formatDateByPattern(new Date(Date.now() - MONTH), 'YYYY-mm-dd'),
    endTime: endTime || todayString(),
    followQry,
  };
}
