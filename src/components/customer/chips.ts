import type { CustomerLabelInfo, RequirementAnalysisTags } from '#api/potential';

/** The labels of a customer by the source that they come from. A source that hasn't answered yet is absent. */
export interface Lable {
  QLN_DEFINE_USERLABEL?: string[];
  /** The series that the customer looked at most in the community app. */
  focusSeries?: string[];
  ls_deman_label?: string[];
  wechat_label?: string[];
}

export function userLabels({ QLN_DEFINE_USERLABEL, TTB_FOCUS_CARSERIES: focus }: CustomerLabelInfo): Lable {
  const series = [
    focus?.THIRTY_DAYS_MAXIMUM_CLICKTIMES_CARSERIES,
    focus?.THIRTY_DAYS_MAXIMUM_LENGTH_OF_SINGLESTAY_CARSERIES,
    focus?.THIRTY_DAYS_MAXIMUM_LENGTH_OF_TOTALSTAY_CARSERIES,
  ];
  return { QLN_DEFINE_USERLABEL: parts(QLN_DEFINE_USERLABEL), focusSeries: [...new Set(series.filter(name => !!name))] as string[] };
}

const parts = (text: string | null | undefined) => (text ? text.split(',') : []);

export function demandLabels(analysis: RequirementAnalysisTags): string[] {
  const chip = (text: string | null | undefined, before = '', after = '') => (text ? [before + text + after] : []);
  const { WHETHER_LOCAL_LICENSING_NAME: local } = analysis;
  return [
    ...chip(analysis.PURCHASE_DECISION_MAKER_NAME, '', '决策'),
    ...chip(analysis.PURCHASE_USER_NAME, '', '使用'),
    ...chip(analysis.existingModels, '现有'),
    ...chip(analysis.compareModels, '对比'),
    ...chip(analysis.BUY_BUDGET_NAME, '预算'),
    ...chip(analysis.PLAN_PURCHASE_TIME, '计划', '购车'),
    ...chip(analysis.PLAN_PURCHASE_MODE_NAME),
    ...chip(analysis.PURCHASE_TYPE_NAME),
    ...parts(analysis.VEHICLE_USE_NAME),
    ...chip(analysis.TEST_DRIVE_DEMAND_NAME),
    ...parts(analysis.REFIT_DEMAND_PRODUCTS_NAME),
    ...chip(analysis.AGE_NAME),
    ...chip(local === '是' ? '本地上牌' : local === '否' ? '非本地上牌' : ''),
    ...parts(analysis.IMPORTANT_CONCERNS_NAME),
  ];
}

/** Removes texts that two sources have from one of them. They only come back with that source's next answer. */
export function removeDuplicatesLabel({ focusSeries, ...lable }: Lable): Lable {
  const without = (texts?: string[], others: string[] = []) => texts?.filter(text => !others.includes(text));
  const wechat_label = without(lable.wechat_label, lable.QLN_DEFINE_USERLABEL);
  return {
    focusSeries,
    wechat_label,
    QLN_DEFINE_USERLABEL: without(lable.QLN_DEFINE_USERLABEL, lable.ls_deman_label),
    ls_deman_label: without(lable.ls_deman_label, wechat_label),
  };
}

export const chipsOf = ({ QLN_DEFINE_USERLABEL = [], focusSeries = [], ls_deman_label = [], wechat_label = [] }: Lable) =>
  [...QLN_DEFINE_USERLABEL, ...focusSeries.map(series => `关注 ${series}`), ...ls_deman_label, ...wechat_label].filter(Boolean);
