import { options } from './codeDictionaries';

/** The fixed choices of orders and sales, in the order in which they are offered. */
export const orderDictionaries = {
  paymentChannelList: options(['14101001', '线上支付'], ['14101002', '线下支付']),
  certificateTypeList: options(['20051000', '身份证'], ['20051006', '港澳台同胞证'], ['20051009', '营业执照'], ['20051003', '其他']),
  purchaseModeList: options(['20121001', '全款'], ['20121002', '分期']),
  buyerGenderList: options(['10021001', '男'], ['10021002', '女'], ['10021003', '单位']),
  vehicleUseList: options(['15111001', '商用'], ['15111002', '家用']),
};
