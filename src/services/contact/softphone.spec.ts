/*
 * Runs `setAccount` against a faked softphone and checks what it leaves behind: the stored `SIP`
 * mark, a started service or a released line. The fakes are shared and reset before each test, so
 * each test sets the answers it needs. The store and the user put into `localStorage` stand for
 * the session, and tests change them midway to play a sign-out.
 */
import { Phone, usePhone } from '#platform/phone';
import { setAccount } from './softphone';

const softphone = { get: vi.fn<() => Promise<string>>(), setAccount: vi.fn<() => Promise<void>>(), startService: vi.fn(), stopService: vi.fn(), unregister: vi.fn<() => Promise<void>>() };
const found = '{"query":{"exten":"801","pass":"x","fsurl":"sip.example","fsport":5060}}';

beforeEach(() => {
  // A reset fake returns `undefined`, not a promise, so a test that gets as far as `unregister`
  // must give it an answer first.
  vi.resetAllMocks();
  usePhone({ calls: { softphone } } as unknown as Phone);
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  localStorage.setItem('userInfo', '{"tel":"13800007001"}');
});

afterEach(() => localStorage.clear());

it.each([
  { answer: found, refusal: undefined, stored: '成功' },
  { answer: found, refusal: '已经登录过了', stored: '成功' },
  { answer: found, refusal: '服务器拒绝', stored: null },
  { answer: '{"query":null}', refusal: undefined, stored: null },
  { answer: 'no JSON', refusal: undefined, stored: null },
])('stores $stored after $answer and $refusal', async ({ answer, refusal, stored }) => {
  softphone.get.mockResolvedValue(answer);
  softphone.setAccount.mockImplementation(() => (refusal ? Promise.reject(new Error(refusal)) : Promise.resolve()));
  await setAccount();
  expect(localStorage.getItem('SIP')).toBe(stored);
  expect(softphone.startService).toHaveBeenCalledTimes(stored ? 1 : 0);
});

it('sets up nothing for a user who has signed out meanwhile', async () => {
  softphone.get.mockResolvedValue(found);
  // Runs up to its first wait, so the user ending in 7001 has been read before the next line puts
  // 7002 in their place.
  const settingUp = setAccount();
  localStorage.setItem('userInfo', '{"tel":"13800007002"}');
  await settingUp;
  expect(softphone.setAccount).not.toHaveBeenCalled();
});

it('gives up the line that is registered after its user has signed out', async () => {
  softphone.get.mockResolvedValue(found);
  softphone.unregister.mockResolvedValue();
  // Registration succeeds, but its user is gone by then. The second round of `setAccount` finds no
  // user and stops, hence a single `unregister`.
  softphone.setAccount.mockImplementation(async () => localStorage.removeItem('userInfo'));
  await setAccount();
  expect(softphone.unregister).toHaveBeenCalledOnce();
  expect(localStorage.getItem('SIP')).toBeNull();
});
