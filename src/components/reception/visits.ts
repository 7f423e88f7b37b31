import type { ReceptionRecord } from '#api/reception';
import { labelOf, options, sameCode } from '#services/codeDictionaries';

type Visit = Pick<ReceptionRecord, 'purpose' | 'receptionResult'>;

const results = options(
  [1, '未能建潜'], [2, '已建潜'], [3, '已试乘试驾'], [4, '撞单审核中'], [5, '已跟进'], [6, '未留档'],
);

/** -1 or "-1": the server sends codes as texts, too. */
export const isInvalid = ({ purpose }: Visit) => sameCode(purpose, -1);

/** The visit has no result yet. */
export const isOpen = ({ receptionResult }: Visit) => !Number(receptionResult);

/** The label of a visit's result; some results have none. */
export const resultLabel = (visit: Visit) => (isInvalid(visit) ? '无效' : labelOf(results, visit.receptionResult));

/** The lines of a reception row, each a label and a value. */
export const visitLines = ({ arrivalTime, duration, followerName, passenger }: ReceptionRecord, withSource = false) => [
  ['进店时间：', arrivalTime],
  ['滞店时长：', duration],
  ['接待顾问：', followerName],
  ['客户来源：', withSource ? passenger?.customerType : ''],
];
