import { dropEmptyFields } from './records';

it('drops the fields that hold nothing', () => {
  const record = { a: 0, b: false, c: '', d: '  ', e: null, f: [], g: 'x', h: NaN, i: undefined };
  expect(Object.entries(dropEmptyFields(record))).toEqual([['a', 0], ['b', false], ['g', 'x']]);
});
