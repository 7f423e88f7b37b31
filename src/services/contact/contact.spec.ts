/*
 * Checks calls, texts and copying against a phone made of mocks, which each test installs with
 * `usePhone` for the platform it needs. The mocks are shared, so their calls are cleared before
 * each test.
 */
import { type Phone, usePhone } from '#platform/phone';
import { contact } from './contact';

const calls = { showCard: vi.fn(), dial: vi.fn(), sms: vi.fn(), copy: vi.fn(async () => {}) };
const outside = { installed: vi.fn(async () => true), launch: vi.fn(async () => {}) };

beforeEach(() => {
  vi.clearAllMocks();
  // The SIP line counts as set up, but `calls` has no `softphone`, so `call` must still fall
  // through to the dialer.
  localStorage.setItem('SIP', '成功');
});

it('calls through the dialer where there is no softphone', async () => {
  usePhone({ kind: 'ios', calls } as unknown as Phone);
  await contact.call({ mobilePhone: '13800000001', gender: 10021003, customerName: undefined });
  expect(calls.showCard).toHaveBeenCalledWith(expect.objectContaining({ gender: '女', customerName: '', age: '' }));
  // `contact` remembers this number for a second, across tests too: another test that dials it at
  // once would see no call.
  expect(calls.dial).toHaveBeenCalledWith('13800000001');
});

it.each([
  ['ios', 'wxwork://'],
  ['android', 'wework://'],
  ['browser', undefined],
])('copies the number for the enterprise chat app on %s', async (kind, address) => {
  usePhone({ kind, calls, outside } as unknown as Phone);
  await contact.workChat('13800000001');
  expect(calls.copy).toHaveBeenCalledWith('13800000001');
  // In the browser `workChat` returns right after copying, so no launch is expected there.
  expect(outside.launch.mock.calls.map((call: unknown[]) => call[1])).toEqual(address ? [address] : []);
});

it('does nothing without a number', async () => {
  usePhone({ kind: 'android', calls, outside } as unknown as Phone);
  await Promise.all([contact.call({ mobilePhone: '' }), contact.workChat(''), contact.copy(undefined)]);
  contact.sms('');
  expect([calls, outside].flatMap(Object.values).some(call => call.mock.calls.length)).toBe(false);
});
