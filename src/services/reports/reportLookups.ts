import { getFilterUserParams } from './reportFilters';
import { equals, ReportRow, reportRows } from './reportQuery';
import { StorageService } from '../session/storageService';

type Callback = (rows: ReportRow[] | undefined) => void;

const storage = new StorageService();

// Nothing in the app calls these functions.

/** Calls back with the stored rows. If there are none, or with `force`, it fetches and stores them first. It doesn't report failures. */
function lookUp(key: string, force: boolean, callback: Callback, view: string, conditions: string[] = [], order?: string): void {
  const stored = storage.getObject<ReportRow[]>(key);
  if (stored && !force) {
    callback(stored);
    return;
  }
  reportRows(view, conditions, order).then(
    rows => {
      storage.setObject(key, rows);
      callback(rows);
    },
    () => undefined,
  );
}

const ofUser = () => equals('MarketConsultant', getFilterUserParams().realName);

export function getSysArea(force: boolean, callback: Callback): void {
  const { level, referCode } = getFilterUserParams();
  const conditions = ['Area', 'Consultant'].includes(level) ? [equals('Code', referCode)] : [];
  lookUp('SysArea', force, callback, 'SysAreaView', conditions);
}

export function getSysAreaWithRegion(areaCode: string, force: boolean, callback: Callback): void {
  lookUp(`SysAreaWithRegion_${areaCode}`, force, callback, 'SysRegionWithAreaView', [equals('AreaCode', areaCode)]);
}

export function getSystem(force: boolean, callback: Callback): void {
  const { level, referCode } = getFilterUserParams();
  lookUp('MdmSystemView', force, callback, 'MdmSystemAuthorityView', [equals('ReferCode', referCode), equals('Level', level)]);
}

export function getSystemConsultant(force: boolean, callback: Callback): void {
  lookUp('MdmSystemConsultantView', force, callback, 'MdmSystemConsultantView', [ofUser()]);
}

export function getMdmDealer(systemCode: string, force: boolean, callback: Callback): void {
  lookUp(`MdmDealer_${systemCode}`, force, callback, 'MdmDealerView', [equals('SystemCode', systemCode)]);
}

export function getMdmDealerConsultant(systemCode: string, force: boolean, callback: Callback): void {
  const conditions = [equals('SystemCode', systemCode), ofUser()];
  lookUp(`MdmDealerConsultant_${systemCode}`, force, callback, 'MdmDealerConsultantView', conditions);
}

export function getMdmStore(dealerCode: string, force: boolean, callback: Callback): void {
  lookUp(`getMdmStore_${dealerCode}`, force, callback, 'MdmStoreView', [equals('BelongDealerCode', dealerCode)]);
}

export function getMdmStoreConsultant(dealerCode: string, force: boolean, callback: Callback): void {
  const conditions = [equals('BelongDealerCode', dealerCode), ofUser()];
  lookUp(`getMdmStoreConsultant_${dealerCode}`, force, callback, 'MdmStoreConsultantView', conditions);
}

export function getMdmModelSubdivisionMarketData(force: boolean, callback: Callback): void {
  lookUp('MdmModelSubdivisionBrand', force, callback, 'MdmModelSubdivisionBrandView', [], 'Subdivisionbrand');
}

export function getMdmModelMarketData(brand: string, force: boolean, callback: Callback): void {
  const conditions = [equals('Subdivisionbrand', brand)];
  lookUp(`MdmModelMarketData_${brand}`, force, callback, 'MdmModelSubdivisionMarketView', conditions, 'SubdivisionMarket');
}

export function getMdmModelPlatformData(brand: string, market: string, force: boolean, callback: Callback): void {
  const conditions = [equals('Subdivisionbrand', brand), equals('SubdivisionMarket', market)];
  lookUp(`MdmModelPlatformData_${brand}${market}`, force, callback, 'MdmModelMarketView', conditions, 'MarketName');
}

const ofModel = (market: string, marketName: string, platform: string) =>
  [equals('SubdivisionMarket', market), equals('MarketName', marketName), equals('Platform', platform)];

export function getMdmModelTransmissionData(
  market: string, marketName: string, platform: string, force: boolean, callback: Callback,
): void {
  const key = `MdmModelTransmissionData_${market}${marketName}${platform}`;
  lookUp(key, force, callback, 'MdmModelTransmissionView', ofModel(market, marketName, platform), 'Transmission');
}

export function getMdmModelPedestalData(
  market: string, marketName: string, platform: string, force: boolean, callback: Callback,
): void {
  const key = `MdmModelPedestalData_${market}${marketName}${platform}`;
  lookUp(key, force, callback, 'MdmModelPedestalView', ofModel(market, marketName, platform), 'Pedestal');
}

export function getProductShow(callback: Callback): void {
  lookUp('RptVsProductShowMstView', false, callback, 'RptVsProductShowMstView');
}
