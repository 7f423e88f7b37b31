import { progressOf, tagsOf } from './clueLabels';

const at = '2024-05-06 10:00:00';

it.each([
  [{ clueStatusStr: '已清洗', saleMan: 7001, empMan: '林禾', custDistributionDateStr: at }, `已分配(顾问:林禾${at})`],
  [{ clueStatusStr: '已清洗', saleMan: '7001' }, ''],
  [{ clueStatusStr: '已清洗', empMan: '林禾', custDistributionDateStr: at }, `未分配(${at})`],
  [{ clueStatusStr: '已清洗', custDistributionDateStr: null! }, '未分配()'],
  [{ clueStatusStr: '待清洗', contactByDateStr: at, issuedDateStr: '' }, at],
  [{ clueStatusStr: '待认领', contactByDateStr: '', issuedDateStr: at }, at],
  [{ clueStatusStr: '其他', contactByDateStr: at }, undefined],
])('tells of %o: %s', (clue, text) => {
  expect(progressOf({ id: 1, ...clue }).text).toBe(text);
});

it.each([
  ['0', 70001006, ['厂发', '有效']], [1, '70001003', ['自建', '无效']], ['1', 70001010, ['自建', '待定']], ['0', 70001001, ['厂发']], [null!, null!, []],
])('tags type %s in state %s', (clueType, clueStatus, tags) => {
  expect(tagsOf({ id: 1, clueType, clueStatus })).toEqual(tags);
});
