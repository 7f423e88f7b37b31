import { chipsOf, demandLabels, type Lable, removeDuplicatesLabel, userLabels } from './chips';

const sources: Record<string, Lable> = {
  labels: { QLN_DEFINE_USERLABEL: ['旅行'] },
  demand: { ls_deman_label: ['旅行', '分期'] },
  tags: { wechat_label: ['旅行'] },
};

it.each([
  [['labels', 'demand', 'tags'], 'wechat_label'],
  [['labels', 'tags', 'demand'], 'ls_deman_label'],
  [['demand', 'tags', 'labels'], 'QLN_DEFINE_USERLABEL'],
] as const)('a text of all sources stays in one of them: %s', (order, keeper) => {
  const lable = order.reduce<Lable>((held, source) => removeDuplicatesLabel({ ...held, ...sources[source] }), {});
  expect(lable[keeper]).toContain('旅行');
  expect(chipsOf(lable).filter(chip => chip === '旅行')).toHaveLength(1);
  expect(chipsOf(lable)).toContain('分期');
});

it('shows no chip for a label without a name', () => {
  expect(chipsOf({ QLN_DEFINE_USERLABEL: ['', '旅行'], wechat_label: [null as unknown as string] })).toEqual(['旅行']);
});

it('names a series once that the customer looked at most in every way', () => {
  const focus = (clicks: string, stay: string, total?: string) => chipsOf(userLabels({
    TTB_FOCUS_CARSERIES: {
      THIRTY_DAYS_MAXIMUM_CLICKTIMES_CARSERIES: clicks,
      THIRTY_DAYS_MAXIMUM_LENGTH_OF_SINGLESTAY_CARSERIES: stay,
      THIRTY_DAYS_MAXIMUM_LENGTH_OF_TOTALSTAY_CARSERIES: total,
    },
  }));
  expect(focus('岚影', '岚影', '岚影')).toEqual(['关注 岚影']);
  expect(focus('', '岚风')).toEqual(['关注 岚风']);
});

it('turns a demand analysis into chips', () => {
  expect(demandLabels({
    PURCHASE_USER_NAME: '家人', PLAN_PURCHASE_TIME: '2026-05-01', VEHICLE_USE_NAME: '上下班,长途', WHETHER_LOCAL_LICENSING_NAME: '否', AGE_NAME: '',
  })).toEqual(['家人使用', '计划2026-05-01购车', '上下班', '长途', '非本地上牌']);
});
