import { computed, signal } from '@angular/core';
import type { ApiResponse } from '#api/client';
import {
  getColorNames, getPromotionNamings, getStockSorts, getVehiclePlatformCodes, getVehicleTypeNames, quotedList, type VehicleLevels,
} from '#api/stock';
import type { Code } from '#services/codeDictionaries';

export interface VehicleFilterOption {
  code: string;
  text: string;
  checked: boolean;
}

export interface Level {
  label: string;
  /** Shown while there are no options, because nothing is ticked on the level above. */
  hint: string;
  /** Loads the options. `above` is the quoted list of what is ticked on the level above. */
  load(above: string): Promise<ApiResponse<{ data: Record<string, Code>[] } | null>>;
  code: string;
  text?: string;
}

const LEVELS: Level[] = [
  { label: '分类', hint: '', load: getStockSorts, code: 'code_id', text: 'code_cn_desc' },
  { label: '平台', hint: '请先选择分类～', load: getVehiclePlatformCodes, code: 'vehiclePlatformCode' },
  { label: '命名', hint: '请先选择平台～', load: getPromotionNamings, code: 'promotionNaming' },
  { label: '车型', hint: '请先选择命名～', load: getVehicleTypeNames, code: 'vehicleTypeName' },
  { label: '颜色', hint: '请先选择车型～', load: getColorNames, code: 'colorName' },
];

export const noLevels: VehicleLevels = { sorts: '', vehiclePlatformCodes: '', promotionNamings: '', vehicleTypeNames: '', colorNames: '' };

/** The options of the filter's levels. Those of each level depend on the ticks of the level above. */
export function vehicleLevels(levels = LEVELS) {
  const options = signal<VehicleFilterOption[][]>(levels.map(() => []));
  const ticked = (level: number) => (options()[level] ?? []).filter(({ checked }) => checked).map(({ code }) => code);

  /** For each level the ticks above for which a request is pending. */
  const awaited: (string | undefined)[] = [];

  /** Loads the options of a level and empties the levels below. If the ticks above have changed before the answer comes, it is dropped. */
  async function fill(level: number): Promise<void> {
    const { load, code, text = code } = levels[level];
    const asked = quotedList(ticked(level - 1));
    awaited[level] = asked;
    const answer = await load(asked).catch(() => undefined);
    if (awaited[level] === asked) {
      awaited[level] = undefined;
    }
    const entries = answer?.data?.data;
    if (entries && asked === quotedList(ticked(level - 1))) {
      const named = entries.filter(entry => entry[code]);
      const served = named.map(entry => ({ code: String(entry[code]), text: String(entry[text] || entry[code]), checked: false }));
      options.update(held => held.map((own, index) => (index < level ? own : index === level ? served : [])));
    }
  }

  return {
    levels: computed(() => levels.map((level, index) => ({ ...level, options: options()[index] }))),
    fill,
    /** Loads the options again if that has failed. */
    async refill(level: number): Promise<void> {
      if (awaited[level] === undefined && !options()[level].length && (!level || ticked(level - 1).length)) {
        await fill(level);
      }
    },
    /** If no tick is left on a level, the levels below stay as they are. */
    async toggle(level: number, option: VehicleFilterOption): Promise<void> {
      const flipped = options()[level].map(other => (other === option ? { ...other, checked: !other.checked } : other));
      options.update(held => held.map((list, place) => (place === level ? flipped : list)));
      if (level + 1 < levels.length && ticked(level).length) {
        await fill(level + 1);
      }
    },
    clear() {
      options.update(([first, ...below]) => [first.map(option => ({ ...option, checked: false })), ...below.map(() => [])]);
    },
    read(): VehicleLevels {
      const [vehiclePlatformCodes, promotionNamings, vehicleTypeNames, colorNames] = [1, 2, 3, 4].map(level => quotedList(ticked(level)));
      return { sorts: ticked(0).join(), vehiclePlatformCodes, promotionNamings, vehicleTypeNames, colorNames };
    },
  };
}
