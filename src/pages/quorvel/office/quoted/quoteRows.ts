import type { DeliveryChecklists } from '#api/lookups';
import { type Option, textOptions } from '#services/codeDictionaries';

export interface QuoteRow {
  label: string;
  /** `add` shows a button for adding something, which does nothing. */
  kind: 'text' | 'tel' | 'number' | 'region' | 'model' | 'color' | 'chips' | 'add';
  required?: boolean;
  hint?: string;
  /** The first one is selected by default. */
  choices?: Option<string>[];
}

/** Rows of one kind. An "*" at the end of a label marks it as required, though the quotation can be saved without. */
const rows = (kind: QuoteRow['kind'], ...labels: string[]): QuoteRow[] =>
  labels.map(label => ({ kind, label: label.replace('*', ''), required: label.endsWith('*') }));

/** The only text field whose value is sent. */
export const customerName: QuoteRow = { label: '客户姓名', kind: 'text', required: true };

export const quoteGroups: QuoteRow[][] = [
  [
    ...rows('text', '销售顾问*', '销售经理*'),
    ...rows('tel', '销售顾问电话*', '销售经理电话*'),
    customerName,
    ...rows('tel', '客户电话*'),
    ...rows('region', '客户地址*'),
  ],
  [
    ...rows('model', '车型*'),
    ...rows('color', '车辆颜色*'),
    ...rows('number', '全国统一零售价*'),
    ...rows('text', '桐桐邦活动', '金融补贴', '置换补贴', '合伙人优惠', '其他'),
  ],
  [
    ...rows(
      'number', '车辆损失险', '交强险*', '第三者责任险*', '全车盗抢险(附加险)', '车上责任险(附加险)', '车身划痕(附加险)',
      '玻璃窗单独破碎险(附加险)', '不计免赔额(附加险)',
    ),
    { label: '本项费用预计合计', kind: 'number', hint: '自动录入' },
  ],
  [{ label: '是否置换目前车辆', kind: 'chips', choices: textOptions('否', '是') }],
  rows('add', '客户意向升级配置'),
  [
    ...rows('number', '车辆购置附加税*', '车船税*', '上牌服务费用', '其他'),
    { label: '本项费用预计合计', kind: 'number', required: true, hint: '自动算出' },
  ],
  [{ label: '客户意向方案', kind: 'chips', required: true, choices: textOptions('全款', '分期') }],
  rows('add', '购车礼(赠送)'),
];

/** Lists of papers that the customer needs. They are saved in fields of the delivery sheet's checklists. */
export const papers: { label: string; name: keyof DeliveryChecklists }[] = [
  { label: '分期所需手续', name: 'registryMaterials' },
  { label: '车辆过户所需手续 (个人)', name: 'vehicleAccessories' },
  { label: '车辆过户所需手续 (公户)', name: 'vehicleAppearance' },
];

export const notes = [
  '1、此报价单仅供参考，一切条款以合同为准，法律允许范围内，我公司保留最终解释权。',
  '2、购置税及部分增值服务项目为预估金额。',
  '3、请早日订车，避免库存不足：以上报价单内容有效期为3天（二人车报价有效期5天）；车辆价格以当前销售政策为准，如遇到销售政策变化造成车价变化不另行通知。',
];
