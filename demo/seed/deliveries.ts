import type { PurchaseReview } from '#api/delivery';
import type { ChecklistItem, DeliveryChecklists, DictOption, SalesDict } from '#api/lookups';
import { day } from '../clock.ts';
import type { DeliveryTask } from '../records.ts';
import { people } from './people.ts';
import { orders } from './sales.ts';

/** The choices in the form of a sale, by field. */
const choices: Record<keyof SalesDict, string> = {
  profession: '企业职员 个体经营 公务员 教师 医生 自由职业',
  trade: '制造业 服务业 教育 医疗 金融 交通运输',
  familyStatus: '未婚 已婚无子女 已婚有子女',
  eduLevel: '高中及以下 大专 本科 硕士及以上',
  vehicleUseDetail: '上下班代步 家庭出行 商务接待 营运',
  groupVehicle: '是 否',
  useNature: '非营运 营运 租赁',
  buyTypes: '首次购车 增购 置换',
  insurance: '本店投保 自行投保',
  loanMethods: '银行贷款 厂家金融 信用卡分期',
  loanTerm: '12期 24期 36期 60期',
  ratio: '20% 30% 50% 70%',
};

/** Turns labels into lists of options. Their codes are numbered from `first` on. */
export const dictOf = <Name extends string>(lists: Record<Name, string>, first: number) =>
  Object.fromEntries(Object.entries<string>(lists).map(([name, texts], list) =>
    [name, texts.split(' ').map((codeCnDesc, place) => ({ codeId: first + list * 1000 + place, codeCnDesc }))])) as Record<Name, DictOption[]>;

export const saleDict = dictOf(choices, 15_200_001);

const lists: Record<keyof DeliveryChecklists, [typeName: string, entries: string]> = {
  registryMaterials: ['上牌资料', '购车发票 合格证 车辆一致性证书 临时号牌 交强险保单'],
  vehicleAccessories: ['随车附件', '钥匙两把 用户手册 三角警示牌 反光背心 随车工具'],
  vehicleAppearance: ['外观检查', '漆面无划痕 玻璃无破损 轮胎轮毂完好 灯光正常'],
  vehicleInteriors: ['内饰检查', '座椅清洁无破损 仪表台完好 脚垫齐全'],
  vehicleFunction: ['功能讲解', '灯光雨刮操作 空调与音响 驻车与换挡 定速巡航'],
  vehicleWarranty: ['保修说明', '保修期限与里程 首保时间 24小时救援电话'],
  smartDriving: ['智能驾驶', '车道保持讲解 自动泊车演示'],
  vehicleInternet: ['车联网', '账号绑定 远程控制演示'],
  vehicleExclusive: ['新能源专属', '充电枪与充电卡 家用充电桩预约 电池保养说明'],
};

/** Not every model has the last three. */
export const checklists = Object.fromEntries(Object.entries(lists).map(([name, [typeName, entries]], list) =>
  [name, entries.split(' ').map((codeCnDesc, place): ChecklistItem => ({ typeName, codeId: `${1510 + list}${place + 1}`, codeCnDesc }))],
)) as Required<DeliveryChecklists>;

const matched = orders.filter(({ tab }) => tab === '1' || tab === '2');

/**
 * A task for each order with a delivery person, and cancelled ones for other orders. Some consultants deliver the car themselves.
 */
export const deliveryTasks: DeliveryTask[] = matched.map(({ orderNo, store, consultant, assigned, sheet }, row) => {
  const { unionId } = people.find(({ unionId, roles }) => (row % 5 === 4 ? unionId === consultant : roles[store]?.includes('sales_delivery')))!;
  const state = !assigned ? '2' : sheet === 1 || sheet === 3 ? '1' : row % 3 ? '3' : '0';
  return { id: String(8001 + row), orderNo, consultant: unionId, store, at: `${day((row % 9) + (state === '1' ? -9 : 1))} 10:30:00`, state };
});

const pictures = (...names: string[]) => names.map(name => ({ path: `/assets/demo/${name}.jpg` }));

/** Reviews by VIN. Every third buyer has written none. The others differ in how much they say. */
export const reviews: Record<string, Pick<PurchaseReview, 'data'> & { channel: string; details: Partial<PurchaseReview['details']> }> =
  Object.fromEntries(orders.filter(({ tab, vin }) => tab === '2' && vin).flatMap(({ vin }, row) => (row % 3 === 2 ? [] : [[vin!, row % 3 ? {
    channel: '短信', details: { score: '3', text: '交车等得有点久。' },
  } : {
    channel: '桐桐邦',
    details: {
      score: 5,
      scoreItems: [{ ruleName: '销售服务', score: 5 }, { ruleName: '店面环境', score: '4' }, { ruleName: '交车体验', score: 5 }],
      text: '顾问很耐心，讲解清楚。\n\n交车当天还准备了鲜花，全家都很满意！', images: pictures('car', 'face'),
    },
    data: [{ title: '用车一个月后', text: '油耗比预期低，\n座椅舒服。', images: pictures('car') }, { title: '用车半年后', text: '没有出过毛病。' }],
  }]])));
