import type { PurchaseContractRecord } from '#api/contracts';
import type { Option } from '#services/codeDictionaries';
import { orderDictionaries } from '#services/orderDictionaries';
import { type Choice, isInstalment, isPaidInFull, isSigned } from './contract';

interface Base {
  label: string;
  field: Exclude<keyof PurchaseContractRecord, 'otherService'>;
  required?: boolean;
  /** Shown while there is no value. */
  hint?: string;
  /** The row shows only if this returns true. */
  when?(contract: PurchaseContractRecord): boolean;
  /** The row is disabled if this returns true. */
  fixed?(contract: PurchaseContractRecord): boolean;
}

export interface TextEntry extends Base {
  kind: 'text' | 'number';
}

interface ShownRow extends Base {
  kind: 'show';
}

export interface Chips extends Base {
  kind: 'chips';
  options: Option[];
}

export interface ChoiceEntry extends Base {
  kind: 'choice';
  field: Choice;
}

export interface DateEntry extends Base {
  kind: 'date';
  field: 'birth' | 'expirationDate' | 'receivedDate';
}

export type ContractRow = TextEntry | ShownRow | Chips | ChoiceEntry | DateEntry;

const ofOrder = { kind: 'show', required: true, hint: '必填' } as const;
const choice = { kind: 'choice', required: true } as const;
const date = { kind: 'date', required: true } as const;
const amount = { kind: 'number', required: true } as const;

export const contractRows: ContractRow[][] = [
  [
    { label: '姓名', field: 'cusName', ...ofOrder },
    { label: '性别', field: 'gender', kind: 'chips', required: true, options: orderDictionaries.buyerGenderList, fixed: () => true },
    { label: '手机号', field: 'phone', ...ofOrder },
  ],
  [
    { label: '证件号码', field: 'certificateNo', ...ofOrder },
    { label: '证件详细地址', field: 'address', ...ofOrder },
    { label: '出生年月日', field: 'birth', ...date },
    { label: '职业', field: 'profession', ...choice },
  ],
  [
    { label: '购买类型', field: 'purchasePattern', ...choice },
    { label: 'VIN', field: 'vin', ...ofOrder },
    { label: '车型配置', field: 'vehicleConfig', ...ofOrder },
    { label: '型号', field: 'modelName', ...ofOrder },
    { label: '颜色', field: 'color', kind: 'show' },
    { label: '台数', field: 'numberVehicle', ...amount, hint: '必填' },
  ],
  [{ label: '上牌服务费', field: 'servieFee', kind: 'number' }],
  [
    { label: '应付款合计', field: 'totalAmountPayable', ...amount },
    { label: '二手车置换评估价格', field: 'secondPrice', kind: 'number' },
    { label: '二手车置换后新车应付款合计', field: 'afterSecondTotal', kind: 'number' },
  ],
  [
    { label: '支付渠道', field: 'payment', ...choice },
    { label: '支付方式', field: 'paytype', kind: 'chips', required: true, options: orderDictionaries.purchaseModeList },
    { label: '全款方式', field: 'paytimes', ...choice, when: isPaidInFull },
    { label: '全款合计', field: 'total', ...amount, when: isPaidInFull },
    { label: '分期签约机构', field: 'installmentOrg', ...choice, when: isInstalment },
    { label: '分期期限', field: 'loanTerm', ...choice, when: isInstalment },
    { label: '分期定金', field: 'downPayment', ...amount, when: isInstalment },
    { label: '分期首付款', field: 'firstPayAmount', ...amount, when: isInstalment, fixed: isSigned },
    { label: '还款截止日期', field: 'expirationDate', ...date, when: isInstalment },
    { label: '到账日期', field: 'receivedDate', ...date },
    { label: '收银员', field: 'cashier', kind: 'text', required: true },
  ],
];
