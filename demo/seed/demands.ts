import type { RequirementAnalysis, RequirementAnalysisDict } from '#api/potential';
import { day } from '../clock.ts';

const list = (...labels: string[]) => labels.map((codeCnDesc, index) => ({ codeId: String(index + 1), codeCnDesc }));

/** The groups of the demand analysis. Some codes are part of others, so the app must compare whole codes. */
export const demandDict: RequirementAnalysisDict = {
  purchaseDecisionMarker: list('本人', '配偶', '父母', '公司'),
  purchaseUser: list('本人', '配偶', '父母', '子女', '公司'),
  buyBudget: list('10万以下', '10-15万', '15-20万', '20万以上'),
  planPurchaseMode: list('全款', '分期', '置换'),
  purchaseType: list('首次购车', '增购', '换购'),
  vehicleUse: list('上下班代步', '接送孩子', '商务接待', '长途自驾', '拉货', '网约车'),
  testDriveDemand: list('需要试驾', '不需要试驾'),
  refitDemandProducts: list('贴膜', '脚垫', '行车记录仪', '座套', '行李架', '不需要'),
  age: list('25岁以下', '26-35岁', '36-45岁', '46岁以上'),
  whetherLocalLicensing: list('是', '否'),
  importantConcerns: list('价格', '外观', '动力', '油耗', '空间', '安全', '舒适', '智能配置', '保值率', '售后服务', '品牌'),
};

/** Every third customer has an analysis. One code in it is no longer in the dictionary. */
export function demandOf(row: number, age: number): RequirementAnalysis | undefined {
  return row % 3 ? undefined : {
    purchaseDecisionMarker: '1', purchaseUser: String(1 + (row % 4)), existingModels: row % 2 ? '' : '旧款岚风', compareModels: '远澜-澜山',
    buyBudget: String(1 + (row % 4)), planPurchaseTime: row % 2 ? day(30) : '', planPurchaseMode: '2', purchaseType: row % 2 ? '1' : '3',
    vehicleUse: '1,4', testDriveDemand: '1', refitDemandProducts: '',
    age: String(1 + [25, 35, 45].filter(limit => age > limit).length), whetherLocalLicensing: String(1 + (row % 2)),
    importantConcerns: row ? '10,11' : '10,99',
  };
}
