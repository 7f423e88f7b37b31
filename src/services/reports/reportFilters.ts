import { equals } from './reportQuery';
import { storedCurrentUser } from '../session/sessionStore';

// Nothing in the app calls these functions.

/** The user of the report service. */
export interface ReportUser {
  Id: number;
  Level: string;
  ReferCode: string;
  RealName: string;
}

/** The choices of a report filter, each with what was chosen below it. */
export interface ReportSelection {
  regionalSelectedData?: { Code: string; provinceSelectedData?: { Code: string } };
  systemSelectedData?: {
    Code: string;
    selectedSystemDealerData?: { Code: string; selectedSystemDealerShopData?: { Code: string } };
  };
  carModelSelectedData?: {
    Subdivisionbrand: string;
    carModelMarketSelectedData?: { SubdivisionMarket: string; carModelPlatformSelectedData?: { MarketName: string } };
  };
}

/** Stands for a value that wasn't chosen. */
const ANY = '-1';

export function getFilterUserParams(): { level: string; referCode: string; realName: string } {
  const user = storedCurrentUser<ReportUser>();
  return { level: user?.Level ?? ANY, referCode: user?.ReferCode ?? ANY, realName: user?.RealName ?? ANY };
}

export function getFilterSearchParams(selection: ReportSelection) {
  const market = selection.carModelSelectedData?.carModelMarketSelectedData;
  return {
    ...chosenPlace(selection),
    brand: selection.carModelSelectedData?.Subdivisionbrand ?? ANY,
    SeriesPCode: market?.SubdivisionMarket ?? ANY,
    SeriesCode: market?.carModelPlatformSelectedData?.MarketName ?? ANY,
  };
}

/** The most precise place that was chosen. If there are both, the dealer system counts, not the region. */
function chosenPlace(selection: ReportSelection): { level?: string; referCode?: string } {
  const { regionalSelectedData: region, systemSelectedData: system } = selection;
  const dealer = system?.selectedSystemDealerData;
  const shop = dealer?.selectedSystemDealerShopData;
  const province = region?.provinceSelectedData;
  const chosen = [
    { level: 'Store', place: shop },
    { level: 'Dealer', place: dealer },
    { level: 'System', place: system },
    { level: 'Province', place: province },
    { level: region?.Code === '86' ? 'China' : 'Area', place: region },
  ].find(({ place }) => place);
  return chosen ? { level: chosen.level, referCode: chosen.place?.Code } : {};
}

/** The chosen place, or else the user's own. */
function placeOrOwn(selection: ReportSelection): { level: string; referCode: string } {
  const user = getFilterUserParams();
  const { level = user.level, referCode = user.referCode } = chosenPlace(selection);
  return { level, referCode };
}

export function getFilterParams(selection: ReportSelection): string[] {
  const { level, referCode } = placeOrOwn(selection);
  const own = level === 'Consultant' ? [equals('ReferName', getFilterUserParams().realName)] : [];
  return [equals('Level', level), equals('ReferCode', referCode), ...own];
}

export function getqueryBodyParms(selection: ReportSelection): string {
  const { level, referCode } = placeOrOwn(selection);
  const name = level.toLowerCase();
  const fields: Record<string, string> = { dealer: 'belongDealer', store: 'dealer', consultant: 'area' };
  return `${fields[name] ?? name}Code:${referCode}`;
}

export function getVehParams(selection: ReportSelection): string[] {
  const { brand, SeriesPCode, SeriesCode } = getFilterSearchParams(selection);
  return [brand, SeriesPCode, SeriesCode];
}

export function getFilterVehParams(selection: ReportSelection): string[] {
  const { brand, SeriesPCode, SeriesCode } = getFilterSearchParams(selection);
  return [equals('Brand', brand), equals('SeriesPCode', SeriesPCode), equals('SeriesCode', SeriesCode)];
}
