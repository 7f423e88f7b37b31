import type { ClueDetail, ClueWashRecord } from '#api/leads';
import { clueValidityCode, type Code, invalidClueReasonOptions } from '#services/codeDictionaries';
import { ClueValidity, InvalidClueReason } from '#services/codes';
import type { RegionChoice } from '#services/dialogs/pickers';
import type { CarInfo } from '#services/navigation/filter';

/** The lead as it was loaded, with the user's entries. Unlike in `ClueDetail` the ids of brand, series and model have the right names. */
export interface WashForm extends Omit<ClueDetail, 'configId' | 'configName'> {
  clean_result?: string;
  custm_level?: Code;
  modelVal?: string;
  brandId?: Code;
  nextDate?: string;
  expectedNextDate?: string;
  /** The reason's label. */
  invalidReason?: string;
  province?: string;
  city?: string;
  county?: string;
  /** Notes on the call. */
  followResult?: string;
}

export const formOf = (clue: ClueDetail): WashForm => ({
  ...clue,
  brandId: clue.seriesId,
  seriesId: clue.modelId,
  modelId: clue.configId,
  modelVal: clue.configName,
  clean_result: clueValidityCode(clue.cleanResult ?? ''),
  custm_level: clue.intentLevel,
});

export const vehicleFields = ({ modelName = '', model = '', seriesId = '', varietyId = '' }: CarInfo): Partial<WashForm> => ({
  modelVal: modelName, modelId: model, seriesId, brandId: varietyId,
});

export const regionFields = ({ province, city, area }: RegionChoice): Partial<WashForm> => ({
  province: province.value, city: city.value, county: area.value,
});

export const reasonOf = ({ invalidReason }: WashForm) => invalidClueReasonOptions.find(({ value }) => value === invalidReason)?.id ?? '';

/** Which rows show for the chosen result. Hidden ones keep their values, which are saved as well. */
export function shownRows(form: WashForm) {
  const { clean_result: result } = form;
  return {
    custm_level: result === ClueValidity.valid,
    expectedNextDate: result === ClueValidity.valid,
    nextDate: result === ClueValidity.pending,
    retainCapitalAddress: result !== ClueValidity.invalid,
    invalidReason: result === ClueValidity.invalid,
    province: reasonOf(form) === InvalidClueReason.outside,
  };
}

export function isComplete(form: WashForm): boolean {
  const { customerName, gender, clean_result: result } = form;
  const own: Record<string, unknown[]> = {
    [ClueValidity.valid]: [form.custm_level, form.followResult, form.modelVal],
    [ClueValidity.pending]: [],
    [ClueValidity.invalid]: [form.invalidReason, reasonOf(form) !== InvalidClueReason.outside || form.province],
  };
  return !!result && [customerName, gender, ...own[result]].every(Boolean);
}

/** The request needs the consultant's id as a number, unless it is too long for one. */
export const numberOf = (id: string): Code => (id && Number.isSafeInteger(Number(id)) ? Number(id) : id);

export const washRecordOf = (form: WashForm, consultantId: Code): ClueWashRecord => ({
  inviteResult: form.clean_result ?? '',
  clueId: form.id,
  taskType: '70081001',
  remark: form.followResult ?? '',
  level: form.custm_level,
  customerName: form.customerName,
  gender: form.gender,
  brandId: form.brandId,
  seriesId: form.seriesId,
  modelId: form.modelId,
  reason: reasonOf(form),
  inviteInDate: form.clean_result === ClueValidity.pending ? form.nextDate : form.expectedNextDate,
  consultantId,
  intentionProvince: form.province,
  intentionCity: form.city,
  county: form.county,
  intentionDealerCode: form.intentionDealerCode,
  retainCapitalAddress: form.retainCapitalAddress,
});
