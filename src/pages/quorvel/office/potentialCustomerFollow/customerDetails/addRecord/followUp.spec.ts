import type { FollowUpEntry } from '#api/potential';
import { isComplete, newEntry, shownRows } from './followUp';

const reception = { receptionRecordId: 5 };

it.each<[Partial<FollowUpEntry>, string]>([
  [{}, 'followUp intentionLevel intentionModel'],
  [{ followResult: '待定' }, 'followUp intentionLevel intentionModel followDate noArrivalReason'],
  [{ followResult: '待定', ...reception }, 'followUp intentionLevel intentionModel followDate'],
  [{ followResult: '邀约到店' }, 'followUp intentionLevel intentionModel arrivalTime'],
  [{ followResult: '战败' }, 'followUp defeatReason'],
  [{ followResult: '战败', defeatReasonId: '1003' }, 'followUp defeatReason competitorModel'],
  [{ followResult: '战败', defeatReasonId: '1004' }, 'followUp defeatReason defeatModel'],
  [{ followResult: '战败', defeatReasonId: '1005' }, 'followUp defeatReason'],
  [{ followResult: '待定', defeatReasonId: '1004', groupCarCustomers: 1 }, 'intentionModel'],
  [{ followResult: '战败', groupCarCustomers: 1 }, ''],
])('%o shows the rows "%s"', (values, rows) => {
  const shown = Object.entries(shownRows({ ...newEntry({}), ...values })).filter(([, isShown]) => isShown);
  expect(shown.map(([row]) => row).join(' ')).toBe(rows);
});

it.each<[string, Partial<FollowUpEntry>]>([
  ['待定', { intentionLevel: '15191010', intentionModel: 'M1', followDate: '2024-05-02' }],
  ['邀约到店', { intentionLevel: '15191010', intentionModel: 'M1', arrivalTime: '2024-05-02' }],
  ['战败', { defeatReason: '本品他店购买' }],
])('the result %s needs its own fields and the four of every record', (followResult, own) => {
  const entry: FollowUpEntry = { ...newEntry({}), contact: '15161001', groupCarCustomers: 2, followResult, remarks: '下周再联系', ...own };
  expect(isComplete(entry)).toBe(true);
  for (const field of ['contact', 'groupCarCustomers', 'followResult', 'remarks', ...Object.keys(own)]) {
    expect(isComplete({ ...entry, [field]: '' }), `without ${field}`).toBe(false);
  }
});

it('a group-car customer needs a vehicle only, a record of a reception is half filled', () => {
  expect([{}, { intentionModel: 'M1' }].map(own => isComplete({ ...newEntry({}), groupCarCustomers: 1, ...own }))).toEqual([false, true]);
  expect(newEntry(reception)).toMatchObject({ id: null, contact: '15161008', groupCarCustomers: 2 });
});
