import { receptionTimeOf } from './visitLines';

it.each([
  ['2024-05-06 11:25:30', '1小时25分'],
  ['2024-05-06 10:00:59', '0小时0分'],
  ['2024-05-07 10:00:00', '24小时0分'],
  ['2024-05-06 10:00:00', ''],
  ['2024-05-06 09:25:00', ''],
  ['稍后', ''],
  [undefined, ''],
])('a visitor of 10:00, taken over at %s, waited "%s"', (assignTime, text) => {
  expect(receptionTimeOf({ arrivalTime: '2024-05-06 10:00:00', assignTime })).toBe(text);
});
