import { TransferType } from '#services/codes';
import { lastDayOfNextYear, todayString } from '#services/dates';
import { withInvitation } from './handOver';

const held = { type: TransferType.direct, time: lastDayOfNextYear(), timeDisplay: false };
const answer = (code: number, ...times: string[]) => ({ code, msg: '', data: times.map(INVITATIONS_RESULT => ({ INVITATIONS_RESULT })) });

it.each([
  ['an invitation fixes its date', { ...held, timeDisplay: true }, answer(200, '2026-04-01 10:00:00'), '2026-04-01', false],
  ['without one the date is today', { ...held, timeDisplay: true }, answer(200), todayString(), true],
  ['a refused request keeps the date', held, answer(500), held.time, false],
  ['a refused request moves a day that has passed', { ...held, time: '2026-03-10' }, answer(500), todayString(), false],
  ['a refused request without a date', { ...held, time: '' }, answer(500), todayString(), false],
])('%s', (_, allotType, tasks, time, timeDisplay) => {
  expect(withInvitation(allotType, tasks)).toEqual({ type: TransferType.direct, time, timeDisplay });
});
