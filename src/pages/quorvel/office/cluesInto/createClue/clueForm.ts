import type { OutsideClueBody, StoreClueBody } from '#api/leads';
import type { Code } from '#services/codeDictionaries';
import { ClueType } from '#services/codes';
import type { RegionChoice } from '#services/dialogs/pickers';
import type { CarInfo } from '#services/navigation/filter';
import { storedStore, storedUnionId, storedUserInfo } from '#services/session/sessionStore';

/** What the user has entered; a field is missing until it is set. */
export interface ClueForm {
  uname?: string;
  phone?: string;
  wx?: string;
  gender?: string;
  intentionModelVal?: string;
  intentionModel?: Code;
  intentionSeries?: Code;
  intentionBrand?: Code;
  intentionLevel?: string;
  customerSource?: string;
  province?: string;
  city?: string;
  county?: string;
  retainCapitalAddress?: string;
  remarks?: string;
}

const NEEDED: Record<'store' | 'outside', (keyof ClueForm)[]> = {
  store: ['uname', 'gender', 'phone', 'intentionLevel', 'intentionModelVal', 'customerSource'],
  outside: ['uname', 'phone', 'intentionModelVal', 'province'],
};

export const isComplete = (form: ClueForm, kind: keyof typeof NEEDED): boolean => NEEDED[kind].every(field => form[field]);

export const vehicleFields = ({ modelName = '', model = '', seriesId = '', varietyId = '' }: CarInfo): ClueForm => ({
  intentionModelVal: modelName, intentionModel: model, intentionSeries: seriesId, intentionBrand: varietyId,
});

export const regionFields = ({ province, city, area }: RegionChoice): ClueForm => ({
  province: province.value, city: city.value, county: area.value,
});

/** The fields that both kinds of leads have. */
const clueOf = (form: ClueForm) => ({
  mobilePhone: form.phone ?? '',
  remark: form.remarks,
  clueType: ClueType.selfBuilt,
  customerName: form.uname ?? '',
  gender: form.gender,
  oneLevelLable: '商家自建',
  twoLevelLable: '商家自建',
  intentBrandId: form.intentionBrand ?? '',
  intentSeriesId: form.intentionSeries ?? '',
  intentModelId: form.intentionModel ?? '',
  assignedConsultantId: storedUnionId(),
  retainCapitalAddress: form.retainCapitalAddress,
});

export const storeClueOf = (form: ClueForm): StoreClueBody => ({
  ...clueOf(form),
  threeLevelLable: form.customerSource ?? '',
  intentLevel: form.intentionLevel ?? '',
  openId: form.wx,
});

export const outsideClueOf = (form: ClueForm): OutsideClueBody => ({
  ...clueOf(form),
  threeLevelLable: '异地分享',
  dealerCode: storedStore()?.code ?? '',
  intentionProvince: form.province ?? '',
  intentionCity: form.city ?? '',
  county: form.county ?? '',
  outsideCreater: storedUserInfo()?.name ?? '',
});
