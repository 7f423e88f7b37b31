import { workOrderAddress } from './workOrderAddress';

it.each([
  ['https://x/order', 'https://x/order?name=A%26B%23'],
  ['https://x/order?no=1', 'https://x/order?no=1&name=A%26B%23'],
  ['https://x/?a=1#/order', 'https://x/?a=1#/order?name=A%26B%23'],
  ['https://x/#/order?no=1', 'https://x/#/order?no=1&name=A%26B%23'],
])('hands values over to %s', (url, address) => {
  expect(workOrderAddress(url, { name: 'A&B#' })).toBe(address);
});
