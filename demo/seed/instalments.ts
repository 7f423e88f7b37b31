import type { PurchaseContractRecord } from '#api/contracts';
import { PurchaseMode } from '#services/codes';
import { day } from '../clock.ts';
import type { Instalment, Order } from '../records.ts';
import { signaturePicture } from './customers.ts';
import { dictOf } from './deliveries.ts';
import { stores } from './people.ts';
import { orders } from './sales.ts';

export const contractDict = dictOf({
  purchasePattern: '首次购车 增购 置换',
  profession: '企业职员 个体经营 公务员 教师 医生 自由职业',
  payment: '刷卡 银行转账 扫码支付',
  paytimes: '一次付清 定金加尾款',
  installmentOrg: '贷款机构A 贷款机构B',
  loanTerm: '12期 24期 36期 48期 60期',
}, 15_300_001);

/** By code. */
export const instalmentStates: Record<string, string> = {
  '00': '未提交', '01': '审核中', '02': '审核未通过', '03': '审核通过，不可签约', '04': '审核通过，可签约', '05': '已签约，待放款', '06': '已放款',
  '09': '已取消', '10': '改良待完善', '11': '放款资料待完善',
};

const sold = orders.filter(({ tab }) => tab === '2');

/** Three loan applications for each state in the main demo store, one in the others. */
export const instalments: Instalment[] = stores.flatMap(({ code }) =>
  sold.filter(({ store }) => store === code).slice(0, code === 'S01' ? 30 : 10).map(({ orderNo, store }, row) => {
    const round = Math.floor(row / 10);
    const status = ['06', '11', '10', '01', '04', '02', '05', '03', '00', '09'][row % 10];
    return {
      id: `FQ${orderNo.slice(2)}`, store, orderNo, status, lender: round % 2 ? '2' : '1', percent: 20 + 10 * round, months: [36, 12, 60][round],
      invoice: status === '06' && round === 1 ? '/assets/demo/invoice.jpg' : undefined,
    };
  }));

/** The fields of a contract that don't come from the order. The first contracts lack some. */
function termsOf({ record }: Order, row: number, signed: boolean, loan?: Instalment): PurchaseContractRecord {
  const total = Number(record.buyTotal);
  const code = (name: keyof typeof contractDict, place = 0) => contractDict[name][place].codeId;
  return {
    purchasePattern: code('purchasePattern', row % 3), profession: row > 1 || signed ? code('profession', row % 6) : undefined, numberVehicle: 1,
    servieFee: 500, totalAmountPayable: total, payment: code('payment', row % 3), receivedDate: day(3), cashier: '苏芮',
    ...(loan ? {
      paytype: PurchaseMode.instalments, installmentOrg: code('installmentOrg', Number(loan.lender) - 1),
      loanTerm: code('loanTerm', Math.floor(loan.months / 12) - 1), downPayment: 2000, firstPayAmount: (total * loan.percent) / 100, expirationDate: day(loan.months * 30),
    } : { paytype: Number(PurchaseMode.inFull), paytimes: code('paytimes', row % 2), total }),
    otherService: row % 2 ? [{ detail: '代办上牌', number: 1, price: 500, remark: '' }] : [],
    ...(signed && { isSign: '1', signPicture: signaturePicture, confirmTime: day(-2) }),
  };
}

for (const loan of instalments) {
  const order = orders.find(({ orderNo }) => orderNo === loan.orderNo)!;
  order.contract = ['05', '06', '11'].includes(loan.status) ? termsOf(order, 2, true, loan) : undefined;
}

/** A third of the orders with a car have no contract, a third have a signed one. */
orders.filter(({ tab }) => tab === '1').forEach((order, row) => {
  order.contract = row % 3 ? termsOf(order, row, row % 3 === 2) : undefined;
});
