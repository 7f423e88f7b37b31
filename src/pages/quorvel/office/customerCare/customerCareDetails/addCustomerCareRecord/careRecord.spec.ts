import { satisfactionOptions } from '#services/codeDictionaries';
import { type CareForm, isComplete } from './careRecord';

const [call, chat, app] = ['15161001', '15161007', '15161016'];

it.each<[string, boolean, string, string, Partial<CareForm>]>([
  ['a call with somebody content', true, call, '4', {}],
  ['a call with somebody unhappy', false, call, '1', {}],
  ['a call with somebody unhappy, and why', true, call, '1', { remarks: '胎噪大' }],
  ['a chat without a picture', false, chat, '5', { remarks: '很满意' }],
  ['a chat that nobody answered, with blanks', false, chat, '0', { positivePicture: '/1.jpg', remarks: ' \n' }],
  ['a chat that nobody answered, and why', true, chat, '0', { positivePicture: '/1.jpg', remarks: '未回复' }],
  ['a message in the app with a picture', true, app, '5', { positivePicture: '/1.jpg' }],
  ['no result', false, call, '4', { careResult: '' }],
  ['no way', false, '', '4', { positivePicture: '/1.jpg' }],
  ['no satisfaction', false, call, '2', {}],
])('tells whether a record is complete: %s', (_, complete, contactCode, satisfied, more) => {
  const evaluation = satisfactionOptions.find(({ id }) => id === satisfied);
  expect(isComplete({ contactCode, careResult: '1', evaluation, remarks: '', ...more })).toBe(complete);
});
