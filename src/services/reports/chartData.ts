import { getMongthAllDays } from '../calendar';
import { type Code, monthLabels, sameCode, weekDayLabels } from '../codeDictionaries';
import { daysSinceMonday } from '../dates';

// Nothing in the app calls these functions.

/** A row of figures. The fields with the series and the label have any name: the caller gives it. */
export interface ChartRow {
  [field: string]: unknown;
  Amount?: number;
  Amount2?: number;
  lineAmount?: number;
  colorIndex?: number;
  pullDate?: string;
}

export interface ChartSeries {
  name: string;
  data: number[];
}

export interface ChartData<Series = ChartSeries> {
  legendArray: string[];
  xAxisArray: Code[];
  seriesArray: Series[];
}

/** Bars with two percentage lines. */
export interface BarLineSeries {
  /** The first line. */
  name: string;
  data: number[];
  /** The bars. */
  name2: string;
  data2: number[];
  /** The second line. */
  nameLine: string;
  dataLine: number[];
  /** One index for each bar. */
  colorIndex: number[];
}

type Period = 'day' | 'week' | 'month' | 'year';

const distinct = (rows: ChartRow[], field: string) => [...new Set(rows.map(row => row[field] as Code))];
const twoDigits = (day: number) => String(day).padStart(2, '0');

/** The rows by key. Whole numbers come first, rising, then the other keys as they appear. */
export function groupbyData<Row>(rows: Row[], keyOf: (row: Row) => unknown): Record<string, Row[]> {
  const groups = Object.create(null) as Record<string, Row[]>;
  for (const row of rows) {
    (groups[String(keyOf(row))] ??= []).push(row);
  }
  return groups;
}

/** One series for each value of the series field, with a figure for every label. */
export function groupForChartData(rows: ChartRow[], seriesField: string, labelField: string): ChartData {
  const groups = groupbyData(rows, row => row[seriesField]);
  const labels = distinct(rows, labelField).sort();
  return {
    legendArray: Object.keys(groups),
    xAxisArray: labels,
    seriesArray: Object.entries(groups).map(([name, group]) => ({
      name,
      data: labels.map(label => group.find(row => row[labelField] === label)?.Amount ?? 0),
    })),
  };
}

/** The same for all labels of a period. A series starts with zeros up to its first date. */
export function groupForChartDataSort(rows: ChartRow[], seriesField: string, labelField: string, period: Period = 'day'): ChartData {
  const groups = groupbyData(rows, row => row[seriesField]);
  const labels = distinct(rows, labelField);
  labels.push(...getFullData(period).filter(label => !labels.some(present => sameCode(present, label))));
  labels.sort(sortFunctionForChart);
  return {
    legendArray: Object.keys(groups),
    xAxisArray: labels,
    seriesArray: Object.entries(groups).map(([name, group]) => {
      const shown = labels.map(label => group.find(row => row[labelField] === label)).filter(row => row !== undefined);
      const zeros = Array<number>(daysBefore(startDate(shown), period)).fill(0);
      return { name, data: [...zeros, ...shown.map(row => row.Amount ?? 0)] };
    }),
  };
}

/** Labels repeat in a cycle, so the series starts at the row whose date is earlier than the one before it. */
function startDate(rows: ChartRow[]): Date {
  const dates = rows.map(row => new Date(row.pullDate ?? NaN));
  return dates.reduce((start, date, i) => (i > 0 && date < dates[i - 1] ? date : start), dates[0]);
}

function daysBefore(start: Date, period: Period): number {
  // Sunday counts as day 0 here, with no days before it
  const steps = { day: 0, week: start.getDay() && daysSinceMonday(start), month: start.getDate() - 1, year: start.getMonth() };
  return steps[period] || 0;
}

/** One group of bars with two lines, its values in row order. */
export function groupBarForChartDataSort(
  rows: ChartRow[],
  keyField: string,
  labelField: string,
  name = '',
  name2 = '',
  nameLine = '',
): ChartData<BarLineSeries> & { seriesLineArray: never[] } {
  const labels: Code[] = [];
  for (const row of rows) {
    if (!labels.includes(row[keyField] as Code)) {
      labels.push(row[labelField] as Code);
    }
  }
  const values = (field: 'Amount' | 'Amount2' | 'lineAmount' | 'colorIndex') => rows.map(row => row[field] as number);
  const series = {
    name,
    name2,
    nameLine,
    data: values('Amount'),
    data2: values('Amount2'),
    dataLine: values('lineAmount'),
    colorIndex: values('colorIndex').filter(index => index),
  };
  return { legendArray: [], xAxisArray: labels, seriesArray: [series], seriesLineArray: [] };
}

/** All labels of a period; those of a month are the days of the current one. */
export function getFullData(period: Period): string[] {
  switch (period) {
    case 'week':
      return weekDayLabels;
    case 'month':
      return Array.from({ length: getMongthAllDays() }, (_, i) => twoDigits(i + 1));
    case 'year':
      return monthLabels;
    default:
      return [];
  }
}

/** Sets `xAxis` of each row to the label of its date. */
export function fitChartData<Row extends ChartRow>(rows: Row[], dateField: string, period: Period = 'week'): Row[] {
  const labelOf = {
    day: () => undefined,
    week: (date: Date) => weekDayLabels[daysSinceMonday(date)],
    month: (date: Date) => twoDigits(date.getDate()),
    year: (date: Date) => monthLabels[date.getMonth()],
  }[period];
  rows.forEach((row: ChartRow) => (row['xAxis'] = labelOf(new Date(row[dateField] as string))));
  return rows;
}

/** Orders weekdays, months, dates and numbers, each in its own way. */
export function sortFunctionForChart(a: Code, b: Code): number {
  const text = String(a);
  const order = [weekDayLabels, monthLabels].find((_, i) => text.includes('周月'[i]));
  if (order) {
    return order.indexOf(text) - order.indexOf(String(b));
  }
  return /^\d{4}-\d{1,2}-\d{1,2}$/.test(text) ? new Date(a).getTime() - new Date(b).getTime() : Number(a) - Number(b);
}
