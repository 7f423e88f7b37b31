import type { ContractDict, InstalmentApplication, PurchaseContractRecord, ServedContract } from '#api/contracts';
import { isValidMobileNumber } from '#services/checks';
import { PurchaseMode } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day } from '../clock.ts';
import { buyerStep, orderOf, orderRecord, orderRow, orderStep, ownOrderOf } from '../orders.ts';
import { pageOf } from '../paging.ts';
import { codePicture, stepAddress } from '../pictures.ts';
import type { Instalment, Order } from '../records.ts';
import { signaturePicture } from '../seed/customers.ts';
import { contractDict, instalmentStates } from '../seed/instalments.ts';
import { ownStore } from '../stockScope.ts';
import type { World } from '../world.ts';

const required = ['profession', 'purchasePattern', 'numberVehicle', 'totalAmountPayable', 'payment', 'paytype', 'receivedDate', 'cashier'];
const terms: Record<string, string[]> = {
  [PurchaseMode.inFull]: ['paytimes', 'total'],
  [PurchaseMode.instalments]: ['installmentOrg', 'loanTerm', 'downPayment', 'firstPayAmount', 'expirationDate'],
};

/** Purchase contracts, which customers sign on their own phones, and applications for loans. */
export function contracts(api: Api, world: World) {
  api.get('/api/v1/getContractDict', () => contractDict);

  api.get('/api/v1/getContractByOrderNo', ask => {
    const order = orderOf(world, ask, ask.query.orderNo);
    return order.contract ? served(order) : null;
  });
  api.get('/api/v1/getPurchaseContractByOrderNo', ask => served(orderOf(world, ask, instalmentOf(ask, ask.query.orignSeqNo).orderNo)));

  /** Adds the labels to the codes. */
  function served(order: Order): ServedContract {
    const { identity: certificateNo, cusBirthday: birth, payMode: paytype, ...record } = orderRecord(world, order);
    const { orderNo, salesName, cusName, gender, phone, address, vin, vehicleConfig, model, modelName, color } = record;
    const contract: PurchaseContractRecord = {
      orderNo, salesName, cusName, gender, phone, certificateNo, address, birth, vin, vehicleConfig, model, modelName, color, paytype, ...order.contract,
    };
    const labelled = Object.entries(contractDict).map(([name, entries]) => {
      const entry = entries.find(({ codeId }) => String(codeId) === String(contract[name as keyof ContractDict]));
      return [name, entry && { code: entry.codeId, name: entry.codeCnDesc }];
    });
    return { ...contract, ...Object.fromEntries(labelled) };
  }

  api.post('/api/v1/saveVehicleContract', ask => {
    const { orderNo } = ask.body;
    const waiting = world.instalments.find(loan => loan.orderNo === orderNo && loan.status === '11');
    const order = waiting ? orderOf(world, ask, orderNo) : ownOrderOf(world, ask, orderNo);
    if (order.contract?.isSign === '1' && !waiting) {
      return refuse(409, '购车合同已签署，不能修改');
    }
    const given = textsOf(ask.body);
    if (![...required, ...(terms[given.paytype ?? ''] ?? ['paytype'])].every(field => given[field]) || !isValidMobileNumber(given.phone)) {
      return refuse(400, '请完善购车合同');
    }
    order.contract = { ...(ask.body as PurchaseContractRecord), isSign: '0', signPicture: undefined, confirmTime: undefined };
    if (waiting) {
      waiting.status = '05';
    }
    return { base64: codePicture(buyerStep(world, ask, 'signContract', order)) };
  });

  api.step('signContract', orderStep(world, '签署购车合同', ({ tab, contract }) => tab !== '3' && contract && contract.isSign !== '1', order =>
    Object.assign(order.contract!, { isSign: '1', signPicture: signaturePicture, confirmTime: day() })));

  api.post('/api/v1/getInstallmentList', ask => {
    const { pageNum, pageSize, dealerCode } = ask.body;
    const own = ownStore(ask, dealerCode);
    const { list, total } = pageOf(world.instalments.filter(({ store }) => store === own), pageNum, pageSize);
    return { total, rows: list.map(loan => applicationOf(ask, loan)) };
  });

  /** Every third application lacks some fields, since lenders leave them out. */
  function applicationOf(ask: Ask, loan: Instalment): InstalmentApplication {
    const { id, orderNo, status, lender, percent, months, invoice } = loan;
    const { cusName, phone, vin, modelName, vehicleConfig, buyTotal } = orderRow(world, orderOf(world, ask, orderNo));
    const downPayment = Math.round((buyTotal * percent) / 100);
    const financeAmount = buyTotal - downPayment;
    return {
      orignSeqNo: id, status, applicantName: cusName, applicantMobile: phone, vin: vin!, platformType: lender, percentDwpay: percent, term: months,
      ...(months !== 60 && { vehicleModel: modelName, vehicleBrand: vehicleConfig, loanPlanType: '等额本息' }),
      isBill: status === '06' ? (invoice ? '2' : '1') : undefined, goUrl: status === '10' ? stepAddress(ask, 'completeLoan', id) : undefined,
      vehiclePrice: buyTotal, financeAmount, downPayment, contractInterestRate: 4.5,
      monthPayment: Math.round((100 * financeAmount * (1 + (0.045 * months) / 12)) / months) / 100,
    };
  }

  function instalmentOf({ person }: Ask, id: unknown): Instalment {
    const found = world.instalments.find(loan => loan.id === id) ?? refuse(404, '没有找到该分期申请');
    return person.roles[found.store] ? found : refuse(403, '该分期申请不属于您的门店');
  }

  api.post('/api/v1/gmacStagingApply', ask => {
    const { orignSeqNo, downloadUrl = '' } = textsOf(ask.body);
    const loan = instalmentOf(ask, orignSeqNo);
    if (loan.status !== '06') {
      return refuse(409, '尚未放款，不能上传发票');
    }
    if (loan.invoice) {
      return refuse(409, '发票已上传');
    }
    loan.invoice = world.uploads.has(downloadUrl.replace('/pictures/', '')) ? downloadUrl : refuse(400, '没有收到发票图片');
  });

  const loans = (status?: string) => world.instalments.filter(loan => !status || loan.status === status)
    .map(({ id, orderNo }) => ({ id, text: `${world.orders.find(order => order.orderNo === orderNo)?.record.cusName} ${id}` }));
  const move = (id: string, status = '') =>
    Object.assign(world.instalments.find(loan => loan.id === id)!, { status, invoice: undefined });
  api.step('loan', { label: '处理分期申请', values: instalmentStates, open: () => loans(), happen: move });
  api.step('completeLoan', { label: '完善分期申请', open: () => loans('10'), happen: id => move(id, '01') });
}
