import type { SalesDict } from '#api/lookups';
import type { Tab } from '#components/listTabs';
import type { Option } from '#services/codeDictionaries';
import { sameDayLastMonth, sameDayNextMonth, todayString } from '#services/dates';
import { orderDictionaries } from '#services/orderDictionaries';
import { hasLicence, isInstalment, isPerson, type Sale } from './sale';

interface Base {
  label: string;
  field: keyof Sale;
  required?: boolean;
  /** Shown while there is no value. */
  hint?: string;
  /** The row shows only if this returns true. */
  when?(sale: Sale): boolean;
}

interface TextEntry extends Base {
  kind: 'text';
  type?: 'tel' | 'number';
  maxlength?: number;
  fixed?: boolean;
}

interface Chips extends Base {
  kind: 'chips';
  options: Option[];
}

export interface CodeEntry extends Base {
  kind: 'code';
  /** This is also the name of the list with the choices. */
  field: keyof SalesDict;
}

export interface RegionEntry extends Base {
  kind: 'region';
  /** The fields of province, city and county. */
  parts: [keyof Sale, keyof Sale, keyof Sale];
}

export interface DateEntry extends Base {
  kind: 'date';
  min(): string;
  max(): string;
}

export interface ShownRow extends Base {
  /** `pick` leaves the choice to the page. `link` looks like a link, but does nothing. */
  kind: 'show' | 'link' | 'pick' | 'papers' | 'note';
  /** Shown instead of the value. */
  text?: string;
  /** The hint shows while this field is empty, not the row's own one. */
  hintBy?: keyof Sale;
}

export type SaleRow = TextEntry | Chips | CodeEntry | RegionEntry | DateEntry | ShownRow;

export interface SaleTab extends Tab {
  groups: SaleRow[][];
}

const auto = { kind: 'show', hint: '自动录入' } as const;
const vehicleData = { ...auto, required: true };
const code = { kind: 'code', hint: '选择' } as const;
const text = { kind: 'text' } as const;
const amount = { kind: 'text', type: 'number' } as const;
const ofLoan = { when: isInstalment };

/** The tabs of the form. If the sale already `exists`, its car can't be changed, but the type of the buyer's certificate can. */
export const saleTabs = (exists = false): SaleTab[] => [
  {
    label: '客户信息',
    groups: [
      [
        { label: '姓名', field: 'cusName', kind: 'text', required: true, hint: '必填' },
        { label: '性别', field: 'gender', kind: 'chips', required: true, options: orderDictionaries.buyerGenderList, when: sale => exists || !hasLicence(sale) },
        { label: '性别', field: 'gender', kind: 'show', required: true, text: '单位', when: sale => !exists && hasLicence(sale) },
        { label: '手机号', field: 'phone', kind: 'text', type: 'tel', maxlength: 11, required: true, hint: '必填', fixed: true },
      ],
      [
        { label: '证件类型', field: 'ctCode', kind: exists ? 'pick' : 'link', required: true, hint: '选择' },
        { label: '证件图片', field: 'positivePicture', kind: 'papers', required: true },
        { label: '证件号码', field: 'identity', kind: 'text', required: true, hint: '必填' },
        { label: '证件省市县区', field: 'province', kind: 'region', parts: ['province', 'city', 'county'], required: true, hint: '必填' },
        { label: '证件详细地址', field: 'address', kind: 'text', required: true, hint: '必填' },
        {
          label: '居住省市县区', field: 'nowProvince', kind: 'region', parts: ['nowProvince', 'nowCity', 'nowCounty'], required: true,
          hint: exists ? '选择' : '必填',
        },
        { label: '居住详细地址', field: 'addressInfo', kind: 'text', required: true, hint: '录入' },
        {
          label: '出生年月日', field: 'cusBirthday', kind: 'date', required: true, hint: '选择', min: () => '1940-01-01', max: todayString,
          when: isPerson,
        },
      ],
      [
        { label: '职业', field: 'profession', ...code },
        { label: '行业', field: 'trade', ...code },
        { label: '家庭状况', field: 'familyStatus', ...code },
        { label: '文化水平', field: 'eduLevel', ...code },
        { label: '微信号', field: 'wechat', kind: 'text' },
        { label: '邮政编码', field: 'postCode', kind: 'text', type: 'tel', maxlength: 6 },
      ],
      [
        { label: '桐桐邦ID', field: 'ttbId', ...auto },
        { label: '桐桐邦注册手机号', field: 'ttbPhone', ...auto, hintBy: exists ? 'ttbPhone' : 'ttbId' },
        { label: '桐桐邦昵称', field: 'ttbNickName', ...auto },
      ],
    ],
  },
  {
    label: '车辆信息',
    groups: [[
      { label: 'VIN', field: 'vin', kind: exists ? 'link' : 'pick', required: true, hint: '选择' },
      { label: '物料号', field: 'vsn', ...vehicleData },
      { label: '车系', field: 'seriesName', ...vehicleData },
      { label: '车型配置', field: 'vehicleConfig', kind: 'link', required: true, hint: '选择' },
      { label: '型号', field: 'vehicleTypeName', ...vehicleData },
      { label: '颜色', field: 'color', kind: 'link', required: true, hint: '选择' },
      { label: '发动机号', field: 'engineNumber', ...vehicleData },
      { label: '合格证号', field: 'qualifiedNumber', ...vehicleData },
      { label: '制造日期', field: 'madeDate', ...vehicleData },
      { label: '基地代码', field: 'baseCode', ...vehicleData },
      { label: '车型代码', field: 'modelCode', ...vehicleData },
      { label: '座位数', field: 'seating', ...vehicleData },
      { label: '排量', field: 'displacement', ...vehicleData },
    ]],
  },
  {
    label: '其他信息',
    groups: [
      [
        { label: '车辆用途', field: 'vehicleUse', kind: 'chips', required: true, options: orderDictionaries.vehicleUseList },
        { label: '车辆用途明细', field: 'vehicleUseDetail', ...code, required: true },
        { label: '使用性质', field: 'useNature', ...code, required: true },
        { label: '购买类型', field: 'buyTypes', ...code, required: true },
        { label: '支付方式', field: 'payTypes', kind: 'chips', required: true, options: orderDictionaries.purchaseModeList },
        { label: '交强险', field: 'insurance', ...code, required: true },
        { label: '首付金额', field: 'firstPayAmount', ...amount, ...ofLoan, required: true },
        { label: '首付比例', field: 'ratio', ...code, ...ofLoan, required: true },
        { label: '贷款期限', field: 'loanTerm', ...code, ...ofLoan, required: true },
        { label: '贷款方式', field: 'loanMethods', ...code, ...ofLoan, required: true },
        { label: '贷款金额', field: 'loanAmount', ...(exists ? text : amount), ...ofLoan },
        { label: '手续费', field: 'serviceCharge', ...(exists ? text : amount), ...ofLoan },
        { label: '开票日期', field: 'dateOfIssue', kind: 'date', required: true, hint: '选择', min: sameDayLastMonth, max: todayString },
        { label: '车辆价格', field: 'vehiclePrice', ...amount, required: true },
        { label: '费用合计', field: 'totalCost', ...amount, required: true },
      ],
      [
        { label: '集团车', field: 'groupVehicle', ...code },
        { label: '交车日期', field: 'confirmedDate', kind: 'date', hint: '选择', min: sameDayLastMonth, max: sameDayNextMonth },
        { label: '精品', field: 'boutique', kind: 'text' },
      ],
      [{ label: '备注', field: 'remark', kind: 'note', hint: '输入内容' }],
    ],
  },
];
