import type { FollowUpEntry, PotentialCustomerDetail } from '#api/potential';
import { defeatReasonOptions, options } from '#services/codeDictionaries';
import type { CarInfo } from '#services/navigation/filter';

export const groupCarOptions = options([1, '是'], [2, '否']);
export const receptionChannelOptions = options(['15161008', '到店接待']);
export const followResults = options(['待定', '待定'], ['邀约到店', '邀约到店'], ['战败', '战败']);

export const noArrivalReasonOptions = options(
  ['60031001', '4s店位置离的远'], ['60031002', '没时间/在外地'], ['60031003', '优惠活动不够吸引'], ['60031004', '资金没到位'],
  ['60031005', '还在考虑不着急买车'], ['60031006', '其他'],
);
export const reasons = { noArrivalReason: noArrivalReasonOptions, defeatReason: defeatReasonOptions };

/** A new record. After a reception the way of contact is the visit, and the customer isn't a group-car customer. */
export const newEntry = ({ id, potentialCustomersId, receptionRecordId }: Partial<FollowUpEntry>): FollowUpEntry => ({
  id: id ?? null,
  potentialCustomersId: potentialCustomersId ?? null,
  receptionRecordId,
  contact: receptionRecordId ? receptionChannelOptions[0].id : '',
  groupCarCustomers: receptionRecordId ? 2 : '',
  followResult: '',
  intentionLevel: '',
  intentionModel: '',
  defeatModel: '',
  followDate: '',
  arrivalTime: '',
  noArrivalReason: '',
  defeatReason: '',
  remarks: '',
  communicateTime: '',
  dmsFileUrls: [],
});

/** Two rows show this vehicle: the one that the customer wants, and the one that is lost. A choice in either sets both. */
export const vehicleFields = ({ varietyId, seriesId, model, modelName }: CarInfo): Partial<FollowUpEntry> => ({
  intentionBrand: varietyId ?? '',
  intentionSeries: seriesId ?? '',
  intentionModel: model ?? '',
  intentionModelVal: modelName ?? '',
  defeatBrand: varietyId ?? '',
  defeatSeries: seriesId ?? '',
  defeatModel: model ?? '',
  defeatModelVal: modelName ?? '',
});

/** Which rows the form shows. The values of hidden ones are sent as well. */
export function shownRows({ groupCarCustomers, followResult, defeatReasonId = '', receptionRecordId }: FollowUpEntry) {
  const followUp = groupCarCustomers !== 1; // a group-car customer is handed over instead
  const lost = followResult === '战败';
  return {
    followUp,
    intentionLevel: followUp && !lost,
    intentionModel: !lost,
    followDate: followUp && followResult === '待定',
    noArrivalReason: followUp && followResult === '待定' && !receptionRecordId,
    arrivalTime: followUp && followResult === '邀约到店',
    defeatReason: followUp && lost,
    defeatModel: followUp && lost && defeatReasonId === '1004',
    competitorModel: followUp && lost && ['1001', '1002', '1003'].includes(defeatReasonId),
  };
}

const needed: Record<string, (keyof FollowUpEntry)[]> = {
  待定: ['intentionLevel', 'intentionModel', 'followDate'],
  邀约到店: ['intentionLevel', 'intentionModel', 'arrivalTime'],
  战败: ['defeatReason'],
};

/** Whether all fields are filled that the record, or the hand-over, needs. */
export function isComplete(entry: FollowUpEntry): boolean {
  if (entry.groupCarCustomers === 1) {
    return !!entry.intentionModel;
  }
  const always = [entry.contact, entry.groupCarCustomers, entry.followResult, entry.remarks];
  return always.every(value => value) && needed[entry.followResult].every(field => entry[field]);
}

/** The record to send when a group-car customer is handed over. */
export const handOverOf = (customer: Partial<PotentialCustomerDetail>) => ({
  clueType: customer.CLUE_TYPE,
  potentialCustomersId: customer.POTENTIAL_CUSTOMERS_ID,
  customerBusinessId: customer.CUSTOMER_BUSINESS_ID,
  clueRecordId: customer.CLUE_RECORD_ID,
  customersName: customer.CUSTOMER_NAME,
  customersPhone: customer.MOBILE_PHONE,
  linkMan: customer.CUSTOMER_NAME,
  linkManPhone: customer.MOBILE_PHONE,
  customersFromSub: customer.THREE_LEVEL_LABEL,
  dealerCode: customer.DEALER_CODE,
  intentSeriesId: customer.INTENT_SERIES_ID,
  intentModelId: customer.INTENT_MODEL_ID,
  intentPackageId: customer.INTENT_PACKAGE_ID,
});
