import { Injectable } from '@angular/core';
import { type Code, type Option, options, sameCode } from '../codeDictionaries';
import { todayString } from '../dates';
import { turnWheels, type Wheel } from './wheels';

export interface Province {
  provRegionId: Code;
  provRegionName: string;
  citylist?: City[] | null;
}

export interface City {
  cityRegionId: Code;
  cityRegionName: string;
  arealist?: Area[] | null;
}

export interface Area {
  areaRegionId?: Code;
  areaRegionName: string;
}

/** Lets the user choose one of several entries. Returns the entry, not its text, since texts may repeat. */
export async function pickOne<T>(entries: readonly T[], text: (entry: T) => string | null | undefined, chosen?: T): Promise<T | undefined> {
  return (await turnWheels([() => entries], { text, start: [chosen] }))?.[0];
}

/** Lets the user choose one of several options. `chosen` is the code that the record has. */
export const pickOption = <Id extends Code>(entries: readonly Option<Id>[], chosen?: Code | null): Promise<Option<Id> | undefined> =>
  pickOne(entries, ({ value }) => value, entries.find(({ id }) => sameCode(chosen, id)));

/** Lets the user choose a date; all dates are "YYYY-MM-DD". */
export async function pickDate(o: { value?: string; min?: string; max?: string } = {}): Promise<string | undefined> {
  const min = o.min || '1900-01-01';
  const latest = o.max?.slice(0, 10) || `${new Date().getFullYear() + 10}-12-31`;
  const max = latest < min ? min : latest;
  const [, start] = [min, String(o.value || todayString()).slice(0, 10), max].sort();
  const [first, last, shown] = [min, max, start].map(date => date.split('-').map(Number));
  const parts: Wheel<number> = before => {
    const [year, month] = before;
    const begins = (date: number[]) => before.every((part, i) => part === date[i]);
    const low = begins(first) ? first[before.length] : 1;
    const high = begins(last) ? last[before.length] : month ? new Date(year, month, 0).getDate() : 12;
    return Array.from({ length: high - low + 1 }, (_, i) => low + i);
  };
  const date = await turnWheels([parts, parts, parts], { text: twoDigits, start: shown, yes: '确定' });
  return date?.map(twoDigits).join('-');
}

/** Lets the user choose a time of the day, "HH:MM", not before the minimum. */
export async function pickTime(o: { value?: string; min?: string } = {}): Promise<string | undefined> {
  const [minHour, minMinute] = (o.min || '00:00').split(':').map(Number);
  const start = [o.value || '', o.min || '00:00'].sort()[1].split(':').map(Number);
  const from = (low: number, end: number) => Array.from({ length: end - low }, (_, i) => low + i);
  const time = await turnWheels<number>(
    [() => from(minHour, 24), ([hour]) => from(hour === minHour ? minMinute : 0, 60)],
    { text: twoDigits, start, yes: '确定' },
  );
  return time?.map(twoDigits).join(':');
}

const twoDigits = (part?: number) => String(part).padStart(2, '0');

/** A part that wasn't chosen has an empty id. Its name is empty, too, or the text of the entry that stands for "none". */
export type RegionChoice = Record<'province' | 'city' | 'area', Option<Code>>;

interface Region extends Option<Code> {
  parts?: Region[];
}

/**
 * Lets the user choose a province, its city and area. With `noArea` each city's areas begin with an entry of
 * that text, with `noProvince` the provinces do. `start` is an earlier choice.
 */
export async function pickRegion(
  tree: Province[], o: { noArea?: string; noProvince?: string; start?: RegionChoice } = {},
): Promise<RegionChoice | undefined> {
  const none = (text: string | undefined, id: 0 | '') => (text === undefined ? [] : options([id, text]));
  const provinces: Region[] = tree.map(({ provRegionId, provRegionName, citylist }) => ({
    id: provRegionId,
    value: provRegionName,
    parts: citylist?.map(({ cityRegionId, cityRegionName, arealist }) => ({
      id: cityRegionId,
      value: cityRegionName,
      parts: [...none(o.noArea, ''), ...(arealist ?? []).map(area => ({ id: area.areaRegionId ?? '', value: area.areaRegionName ?? '' }))],
    })),
  }));
  const all = tree.length ? [...none(o.noProvince, 0), ...provinces] : [];
  const parts: Wheel<Region> = before => before.at(-1)?.parts ?? [];
  const choice = await turnWheels([() => all, parts, parts], {
    text: region => region.value,
    start: o.start && [o.start.province, o.start.city, o.start.area],
  });
  if (!choice?.[0]) {
    return undefined;
  }
  const [province, city, area] = choice.map(region => ({ id: region?.id ?? '', value: region?.value ?? '' }));
  return { province, city, area };
}

interface PickerOption {
  text: unknown;
  value: unknown;
}

interface PickerColumn {
  name: string;
  options: PickerOption[];
  selectedIndex: number;
}

/** Pickers over lists of any form. Only a sample page uses one; all others use `pickOne`. */
@Injectable({ providedIn: 'root' })
export class PickerService {
  /** With `returnWholeItem` the callback gets the chosen entry of the list itself. */
  openPicker<T>(list: T[], callback: (entry: T) => void, valueKey: string | null, textKey: string | null, returnWholeItem: true): void;
  openPicker(list: unknown[], callback: (option: PickerOption) => void, valueKey?: string | null, textKey?: string | null): void;
  openPicker(
    list: unknown[], callback: (chosen: never) => void, valueKey?: string | null, textKey?: string | null, returnWholeItem?: boolean,
  ): void {
    const columns = this.getColumns(list, valueKey, textKey);
    void this.open(columns, ([chosen]) => callback((returnWholeItem ? list[columns[0].options.indexOf(chosen)] : chosen) as never));
  }

  openPicker2(
    columns: unknown[][], columnCount: number, selectedIndexes: number[] | undefined, callback: (texts: unknown[]) => void,
  ): void {
    void this.open(this.getColumns2(columns, columnCount, selectedIndexes), chosen => callback(chosen.map(option => option.text)));
  }

  /** The pickers close themselves. */
  closePicker(): void {}

  indexOf(list: { value: unknown }[], text: unknown): number {
    return list.findIndex(({ value }) => String(value) === String(text));
  }

  getColumns(list: unknown[], valueKey?: string | null, textKey?: string | null): PickerColumn[] {
    return [{ name: 'col-0', options: this.getColumnOptions(list, valueKey, textKey), selectedIndex: 0 }];
  }

  getColumns2(columns: unknown[][], columnCount: number, selectedIndexes: number[] = []): PickerColumn[] {
    return columns.slice(0, columnCount).map((list, i) => ({
      name: `col-${i}`,
      options: this.getColumnOptions(list),
      selectedIndex: selectedIndexes[i] ?? 0,
    }));
  }

  getColumnOptions(list: unknown[], valueKey?: string | null, textKey?: string | null): PickerOption[] {
    return list.map((entry, position) => {
      const record = Object(entry) as Record<string, unknown>;
      return {
        value: record['id'] || (valueKey ? record[valueKey] : position),
        text: record['value'] || (textKey ? record[textKey] : entry),
      };
    });
  }

  private async open(columns: PickerColumn[], callback: (chosen: PickerOption[]) => void): Promise<void> {
    const chosen = await turnWheels(
      columns.map(({ options }) => () => options),
      { text: option => String(option.text ?? ''), start: columns.map(({ options, selectedIndex }) => options[selectedIndex]) },
    );
    if (chosen?.every(option => !!option)) {
      callback(chosen);
    }
  }
}
