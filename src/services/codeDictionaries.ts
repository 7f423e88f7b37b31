/** A code or id, which some endpoints send as number and others as text. */
export type Code = number | string;

/** A choice of a picker, of chips or of the filter drawer: `value` is shown, `id` is sent. */
export interface Option<Id = Code> {
  id: Id;
  value: string;
}

export const options = <Id>(...rows: [id: Id, value: string][]): Option<Id>[] => rows.map(([id, value]) => ({ id, value }));

/** Options whose texts are sent as they stand. */
export const textOptions = <Text extends string>(...values: Text[]) => options(...values.map((value): [Text, string] => [value, value]));

/** A number equals the text that spells it; two texts must agree letter for letter. */
export function sameCode(code: Code | null | undefined, other: Code): boolean {
  return typeof code === typeof other ? code === other : code != null && code !== '' && Number(code) === Number(other);
}

export const labelOf = (table: Option[], code: Code | null | undefined): string | undefined =>
  table.find(({ id }) => sameCode(code, id))?.value;

export const weekDayLabels = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'];
export const monthLabels = ['1月', '2月', '3月', '4月', '5月', '6月', '7月', '8月', '9月', '10月', '11月', '12月'];

export const followUpChannelOptions = options(
  ['15161001', '电话'], ['15161004', '短信'], ['15161007', '微信'], ['15161016', '桐桐邦'],
);
export const intentLevelOptions = options(
  ['15191005', 'N'], ['15191010', 'H'], ['15191001', 'A'], ['15191002', 'B'], ['15191003', 'C'],
);
export const genderCodeOptions = options(['10021001', '男'], ['10021002', '女']);
export const clueChannelNames = [
  '抖音小风车', '抖音橱窗', '抖音私信', '快手私信', '小红书私信', '视频号后台', '微信小店', '闲鱼私信', '快手后台', '户外广告', '中蓬车',
  '商圈展示', '车展', '行销', '客户拦截', '经销商互联网', '来电咨询', '员工自媒体推广', '基盘客户转介绍', '基盘客户增换购', '员工购车及介绍',
  '商户合作-货拉拉',
];
export const clueValidityOptions = [
  { value: '70021001', text: '有效' },
  { value: '70021004', text: '待定' },
  { value: '70021005', text: '无效' },
];
export const brandOptions = [
  { id: 2000000013, brand: '青岚' },
  { id: 2000000014, brand: '恒川' },
  { id: 2000000015, brand: '新恒川' },
  { id: 2000000016, brand: '新能源' },
];
export const leadPlatformOptions = [
  '汽车之家', '太平洋汽车', '行圆汽车', '17汽车网', '易车', '爱卡汽车', '懂车帝', '厂家分配', '自有平台', '广告投放', '电商平台', '商家自建',
].map(platform => ({ platform }));
export const invalidClueReasonOptions = options(
  ['70071001', '空号'], ['70071002', '无人接听'], ['70071008', '不在可售区域'], ['70071003', '明确无意向'], ['70071004', '已购车'],
  ['70071007', '已进店后留资'], ['70071005', '资源公司'], ['70071009', '二手车评估'], ['70071010', '售后客户咨询'], ['70071006', '其他'],
);
export const defeatReasonOptions = options(
  ['1001', '选择购买其他品牌(品牌喜爱)'], ['1002', '选择购买其他品牌(促销政策)'], ['1003', '选择购买其他品牌(产品配置)'],
  ['1004', '本品他店购买'], ['1005', '客户明确表示不买(4S店位置远)'], ['1006', '客户明确表示不买(取消购车计划)'],
  ['1007', '客户明确表示不买(只考虑二手车)'], ['1008', '客户明确表示不买(考虑异地购车)'], ['1009', '多次联系不上'],
);
export const visitPurposeOptions = options([1, '看车'], [2, '交车'], [8, '办手续'], [-1, '无效']);
export const yesNoOptions = options([true, '是'], [false, '否']);
export const visitCountOptions = options([1, '首次'], [2, '再次']);
export const clueStatusOptions = options(
  [70001001, '待认领'], [70001002, '待清洗'], [70001003, '无效'], [70001006, '有效'], [70001010, '待定'],
);
export const orderStatusOptions = options(['0', '待配车'], ['1', '已配车'], ['2', '已实销'], ['3', '已取消']);
export const keyCustomerOptions = options([10041001, '是'], [10041002, '否']);
export const potentialStatusOptions = options([11011003, '跟进中'], [11011002, '已战败'], [11011001, '已成交']);
export const followUpCountOptions = options([1, '1'], [2, '2'], [3, '3'], [4, '4'], [5, '5'], [6, '>5']);
export const arrivalOptions = options([1, '未到店'], [2, '已到店']);
export const customerSourceOptions = textOptions('行销活动', '自然到店', '客户营销', '互联网营销');
export const recentFollowUpOptions = textOptions('今天', '昨天', '近3日', '近7日');
export const ageBandLabels = ['25岁以下', '26-30岁', '31-35岁', '36-40岁', '41-45岁', '46岁以上'];
export const satisfactionOptions = options(
  ['0', '无法联系'], ['1', '客户不满意'], ['3', '客户一般满意'], ['4', '客户满意'], ['5', '客户十分满意'],
);
/** The same codes as `keyCustomerOptions`, sent as texts. */
export const onlineOrderOptions = options(['10041001', '是'], ['10041002', '否']);

/** The fixed choices of orders and sales, in the order in which they are offered. */
export const orderDictionaries = {
  paymentChannelList: options(['14101001', '线上支付'], ['14101002', '线下支付']),
  certificateTypeList: options(['20051000', '身份证'], ['20051006', '港澳台同胞证'], ['20051009', '营业执照'], ['20051003', '其他']),
  purchaseModeList: options(['20121001', '全款'], ['20121002', '分期']),
  buyerGenderList: options(['10021001', '男'], ['10021002', '女'], ['10021003', '单位']),
  vehicleUseList: options(['15111001', '商用'], ['15111002', '家用']),
};

export const vehicleLockStates = options(
  [30081001, '发运锁定'], [30081002, '正常锁定'], [30081003, '销售出库锁定'], [30081004, '质损锁定'], [30081005, '调拨锁定'],
  [30081006, '移库锁定'], [30081007, '展车锁定'], [30081008, '试驾锁定'], [30081009, '加装车锁定'], [30081010, '实销锁定'],
  [30081011, '异常锁定'], [30081012, '盘点锁定'], [30081013, '业务锁定'],
);

/** The states that a user may give a vehicle. */
export const settableLockStates = options(
  [30081002, '正常锁定'], [30081007, '展车锁定'], [30081009, '加装车锁定'], [30081013, '业务锁定'],
);

const clueSources = options(
  ['15121001', '厂家'], ['15121002', '代理'], ['15121003', '保客'], ['15121004', '车展'], ['15121005', '来电'], ['15121006', '自然到店'],
  ['15121007', '网络'], ['15121008', '亲友'], ['15121009', '外拓'], ['15121010', '电销'], ['15121011', '微信'],
);
const intentLevels = options(
  ['15191001', 'A级'], ['15191002', 'B级'], ['15191003', 'C级'], ['15191004', 'D级'], ['15191005', 'N级'], ['15191006', '战败'],
  ['15191007', '战败中'], ['15191008', 'O级'], ['15191010', 'H级'], ['15191011', '已交车'],
);
const followUpWays = options(
  ['15161001', '电话'], ['15161004', '短信'], ['15161007', '微信'], ['15161008', '到店'], ['15161012', '报价'], ['15161014', '试乘试驾'],
  ['15161015', '创建订单'], ['15161016', '桐桐邦'], ['15161017', '线索清洗'], ['15161018', '电话录音'], ['15161019', '实销'],
);
/** Issued by the maker, or built by a consultant. */
const clueTypes = options(['0', '厂发'], ['1', '自建']);
const contactWays = options(['1', '拨打电话'], ['2', '线上沟通'], ['3', '微信'], ['4', '短信'], ['5', '其他']);

const reviewStates = options([1, '已评价'], [0, '未评价']);

type Given = Code | null | undefined;

export const visitPurposeById = (id: Given) => visitPurposeOptions.find(purpose => sameCode(id, purpose.id));
export const genderLabel = (code: Given) => labelOf(genderCodeOptions, code);
export const clueTypeLabel = (type: Given) => labelOf(clueTypes, type) ?? '';
export const clueSourceLabel = (code: Given) => labelOf(clueSources, code) ?? '其他';
export const intentLevelLabel = (code: Given) => labelOf(intentLevels, code);
export const satisfactionLabel = (id: Given) => labelOf(satisfactionOptions, id) ?? '';
export const followUpWayLabel = (code: Given) => labelOf(followUpWays, code) ?? '其他';
export const reviewLabel = (isComment: Given) => labelOf(reviewStates, isComment);
export const contactWayLabel = (way: Given) => labelOf(contactWays, way) ?? ' ';
export const clueValidityLabel = (code: Given) => clueValidityOptions.find(({ value }) => sameCode(code, value))?.text;
export const clueValidityCode = (label: string) => clueValidityOptions.find(({ text }) => text === label)?.value;

/** The age band of whole years; an unknown age has none. */
export function ageBandOf(age: Given): string {
  const years = Number(age === '' ? NaN : (age ?? NaN));
  const upTo = [25, 30, 35, 40, 45, Infinity];
  const band = upTo.findIndex(last => years <= last);
  return band === 0 || years >= upTo[band - 1] + 1 ? ageBandLabels[band] : '';
}
