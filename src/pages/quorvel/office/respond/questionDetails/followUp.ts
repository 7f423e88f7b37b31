import { dropEmptyFields } from '#api/records';
import type { WorkOrderDetails, WorkOrderFile, WorkOrderProcessBody, WorkOrderReplenishBody, WorkOrderTypeNode } from '#api/workOrders';
import { type Code, options, sameCode } from '#services/codeDictionaries';
import type { Wheel } from '#services/dialogs/wheels';

export const stateOptions = options(['1', '跟进中'], ['2', '已完成'], ['3', '已回传']);

export const maintainOptions = [
  '已维修-重复维修', '已维修-首次维修', '等待维修', '已进站不同意维修方案', '维修产生新故障', '未产生维修争议',
];

/** The number of levels that the tree of problem types has. */
const LEVELS = 4;

export interface FollowUp {
  /** Id and name of the problem type. */
  qType: Code;
  qTypeName: string;
  /** State of the repair. */
  maintain: string;
  state: string;
  stateName: string;
  link_man: string;
  link_tel: string;
  content: string;
  files: WorkOrderFile[];
}

/** What a work order still lacks, besides the follow-up. */
export interface Lacks {
  supplement: boolean;
  /** The user has to choose the problem type. Not if all its levels are already set. */
  type: boolean;
  maintain: boolean;
}

export function lacksOf({ workTypeIds, tempname }: WorkOrderDetails, isNeedReplenish?: Code | null): Lacks {
  const supplement = sameCode(isNeedReplenish, 1);
  return { supplement, type: supplement && (workTypeIds?.length ?? 0) < LEVELS, maintain: supplement && tempname === '投诉工单' };
}

export const newFollowUp = ({ workTypeIds }: WorkOrderDetails): FollowUp => ({
  qType: workTypeIds?.[LEVELS - 1] ?? '', qTypeName: '', maintain: '', state: '', stateName: '', link_man: '', link_tel: '', content: '', files: [],
});

export const isComplete = (form: FollowUp, lacks: Lacks) =>
  !!(form.state && form.link_man && form.link_tel && form.content)
  && (!lacks.supplement || form.qType !== '') && (!lacks.maintain || !!form.maintain);

/**
 * The wheels for choosing a problem type, one for each level that isn't set yet. They are empty if the tree lacks a type that is set,
 * and offer the last one that is set if there are none below it.
 */
export function typeWheels(tree: WorkOrderTypeNode[], preset: readonly Code[] = []): Wheel<WorkOrderTypeNode>[] {
  const first = preset.reduce((nodes, type) => {
    const set = nodes.filter(({ id }) => sameCode(id, type));
    return set[0]?.list?.length ? set[0].list : set;
  }, tree);
  const below: Wheel<WorkOrderTypeNode> = before => before.at(-1)?.list ?? [];
  return [() => first, ...Array<typeof below>(LEVELS - 1 - preset.length).fill(below)];
}

export const processBody = (order: WorkOrderDetails, { state, link_man, link_tel, content, files }: FollowUp): WorkOrderProcessBody => ({
  work_id: order.id, state, link_man, link_tel, content, files, need_help: '2', sale_code: order.sale_code,
  create_user: order.dealer_system, quality_content: '',
});

export const replenishBody = (
  { id, carTypeIds, sale_code, title }: WorkOrderDetails, { qType, maintain }: FollowUp, userId?: string,
): WorkOrderReplenishBody => dropEmptyFields({ id, carTypeId: carTypeIds?.join(','), maintain, sale_code, title, userId, workTypeId: qType });
