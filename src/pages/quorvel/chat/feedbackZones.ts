import type { UnifyFeedbackQuery } from '#api/messages';
import { formatDateByPattern } from '#services/dates';
import { storedStore, storedUserInfo } from '#services/session/sessionStore';

export const BUYING = '购车专区';
export const USING = '用车专区';

/** The query for the store's feedback in a zone, from the first day of this year until now. */
export function feedbackIn(zone: unknown): Omit<UnifyFeedbackQuery, 'pageNo' | 'pageSize'> {
  const now = new Date();
  return {
    category: zone === BUYING ? 2 : 3,
    startDate: `${now.getFullYear()}-01-01 00:00:00`,
    endDate: formatDateByPattern(now, 'YYYY-mm-dd HH:MM:SS'),
    dealerCode: storedStore()?.code ?? '',
    tel: storedUserInfo()?.tel ?? '',
  };
}
