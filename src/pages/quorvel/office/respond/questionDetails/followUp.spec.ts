import type { WorkOrderDetails, WorkOrderTypeNode } from '#api/workOrders';
import { isComplete, lacksOf, newFollowUp, processBody, replenishBody, typeWheels } from './followUp';

const order = (more: Partial<WorkOrderDetails> = {}) =>
  ({ id: 7, title: '异响', tempname: '咨询工单', sale_code: 'S01', dealer_system: 'D', ...more }) as WorkOrderDetails;
const filled = { state: '1', link_man: '林禾', link_tel: '13800000000', content: '已联系' };
const node = (id: number, ...list: WorkOrderTypeNode[]): WorkOrderTypeNode => ({ id, name: `类型${id}`, parentId: 0, list });
const tree = [node(1, node(11, node(111, node(1111), node(1112)), node(112))), node(2, node(21))];

it.each([
  ['no supplement', order(), 2, {}, true],
  ['a missing flag', order(), undefined, {}, true],
  ['a type to choose', order(), '1', {}, false],
  ['a chosen type', order(), 1, { qType: 1111 }, true],
  ['a complaint without the state of its repair', order({ tempname: '投诉工单' }), 1, { qType: 1111 }, false],
  ['a whole complaint', order({ tempname: '投诉工单' }), '1', { qType: 1111, maintain: '等待维修' }, true],
  ['all levels preset', order({ workTypeIds: [1, 11, 111, 1111] }), 1, {}, true],
  ['three levels preset', order({ workTypeIds: [1, 11, 111] }), 1, {}, false],
  ['no result', order(), 2, { content: '' }, false],
])('knows whether a follow-up is complete: %s', (_, of, isNeedReplenish, more, complete) => {
  expect(isComplete({ ...newFollowUp(of), ...filled, ...more }, lacksOf(of, isNeedReplenish))).toBe(complete);
});

it('offers the types below the preset ones, level by level', () => {
  const offers = (...preset: (string | number)[]) => {
    const shown: WorkOrderTypeNode[] = [];
    return typeWheels(tree, preset).map(wheel => {
      const offered = wheel(shown);
      shown.push(offered[0]);
      return offered.map(({ id }) => id);
    });
  };
  expect(offers()).toEqual([[1, 2], [11], [111, 112], [1111, 1112]]);
  expect(offers('1')).toEqual([[11], [111, 112], [1111, 1112]]);
  expect(offers(1, '11', 111)).toEqual([[1111, 1112]]);
  expect(offers(2)).toEqual([[21], [], []]);
  expect(offers(2, 21)).toEqual([[21], []]);
  expect(offers(9, 11)).toEqual([[], []]);
});

it('sends the follow-up whole, and of the supplement only what there is', () => {
  const form = { ...newFollowUp(order()), ...filled, qType: 1111 };
  expect(processBody(order(), form)).toEqual({
    ...filled, work_id: 7, files: [], need_help: '2', sale_code: 'S01', create_user: 'D', quality_content: '',
  });
  expect(replenishBody(order({ carTypeIds: [] }), form, '林禾')).toEqual({
    id: 7, sale_code: 'S01', title: '异响', userId: '林禾', workTypeId: 1111,
  });
  expect(replenishBody(order({ carTypeIds: [3, 4] }), form)).toMatchObject({ carTypeId: '3,4' });
});
