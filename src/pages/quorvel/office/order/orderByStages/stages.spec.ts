import type { InstalmentApplication } from '#api/contracts';
import { rowOf, stepsOf } from './stages';

it.each<[string | number | undefined, string, string | undefined, string]>([
  ['00', 'bad', undefined, '-----'],
  [1, 'warn', undefined, 'a----'],
  ['02', 'bad', undefined, 'af---'],
  ['03', 'good', undefined, 'aa---'],
  ['04', 'good', undefined, 'aaa--'],
  ['05', '', undefined, 'aaaa-'],
  [6, '', 'invoice', 'aaaaa'],
  ['09', 'bad', undefined, '-----'],
  ['10', '', 'page', '-----'],
  ['11', '', 'contract', '-----'],
  [undefined, '', undefined, '-----'],
])('an application in state %s looks "%s", asks for %s and has come as far as %s', (status, look, due, reached) => {
  const application = { status, isBill: 1 } as InstalmentApplication;
  expect(rowOf(application)).toMatchObject({ look, lender: '百信银行' });
  expect(rowOf(application).due).toBe(due);
  const steps = stepsOf(status);
  expect(steps.map(({ picture }) => /-(a|f)\w+\.png/.exec(picture)?.[1] ?? '-').join('')).toBe(reached);
  expect(steps.map(({ over }) => over)).toEqual([...reached].map(step => step !== '-'));
});
