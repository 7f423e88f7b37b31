/*
 * Drives the push service through a phone made of mocks. `start` builds the service, whose
 * listeners are kept in `received`, `opened` and `message`; a test calls one of them as the phone
 * would, then looks at the mocks or at `localStorage`, where user 7001 is signed in. Timers are
 * fake, so retries and delays pass only when a test advances them.
 */
import { TestBed } from '@angular/core/testing';
import { Phone, usePhone } from '#platform/phone';
import { AppEvents } from '../events';
import { Navigation } from '../navigation/navigation';
import { PushService } from './pushService';

const setAlias = vi.fn<(alias: string) => Promise<string>>();
const deleteAlias = vi.fn(async () => undefined);
const play = vi.fn(() => ({ release: () => undefined }));
const open = vi.fn();
let received: (text: string) => void;
let opened: (message?: string) => void;
let message: (text: string) => void;

function start(kind: Phone['kind'] = 'android', signedIn = true): PushService {
  const push = {
    start: async () => undefined, setAlias, deleteAlias, setBadge: () => undefined,
    onReceived: (listener: typeof received) => (received = listener),
    onOpened: (listener: typeof opened) => (opened = listener),
    onMessage: (listener: typeof message) => (message = listener),
  };
  usePhone({ kind, push, sound: { play } } as unknown as Phone);
  // `home` and the stack's `open` share one mock, so a test that expects no call rules out both
  // ways of opening a page.
  const navigation = { signedIn, settled: async () => ({ open }), home: open };
  TestBed.configureTestingModule({ providers: [{ provide: Navigation, useValue: navigation }] });
  const service = TestBed.inject(PushService);
  service.initJpush();
  return service;
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  localStorage.setItem('access_token', 'token');
  localStorage.setItem('unionId', '7001');
});

afterEach(() => {
  vi.useRealTimers();
  localStorage.clear();
});

describe('the alias', () => {
  it('is tried again while it is still the signed-in user\'s', async () => {
    setAlias.mockRejectedValue(new Error());
    await start().setAlias('7001');
    await vi.advanceTimersByTimeAsync(22_000);
    expect(setAlias).toHaveBeenCalledTimes(2);
    // The second failure has set another retry, due at 44 s. It finds 7002 stored instead of its
    // own alias and gives up.
    localStorage.setItem('unionId', '7002');
    await vi.advanceTimersByTimeAsync(60_000);
    expect(setAlias).toHaveBeenCalledTimes(2);
  });

  it('goes once it is set, if its user has signed out meanwhile', async () => {
    // The sign-out falls between the request and its answer, so `setAlias` first stores `jAlias`
    // and then has to take it back through `deleteAlias`.
    setAlias.mockImplementation(async alias => {
      localStorage.removeItem('unionId');
      return alias;
    });
    await start().setAlias('7001');
    expect(deleteAlias).toHaveBeenCalledOnce();
    expect(localStorage.getItem('jAlias')).toBeNull();
  });

  it('is not tried again once it was deleted', async () => {
    setAlias.mockRejectedValue(new Error());
    const service = start();
    await service.setAlias('7001');
    await service.deleteAlias();
    // 7001 is still stored, so a retry left running would pass its check of the user; only the
    // timer cleared by `deleteAlias` prevents it.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(setAlias).toHaveBeenCalledTimes(1);
  });
});

it.each([
  { text: '您有一条厂发线索', sound: 'factory-lead' },
  { text: '您有一条自建线索', sound: 'self-built-lead' },
  { text: '厂发线索、自建线索', sound: 'factory-lead' },
  { text: '您有一条消息', sound: undefined },
  { text: '厂发线索', flag: 'close', sound: undefined },
  { text: '厂发线索', kind: 'ios' as const, sound: undefined },
])('plays $sound for "$text" ($flag, $kind)', ({ text, flag = 'open', kind, sound }) => {
  localStorage.setItem('soundFlag', flag);
  start(kind);
  received(text);
  // The second notification comes within the 5100 ms in which `canPlayAudio` is false, so one
  // sound is expected for two calls.
  received(text);
  expect(play.mock.calls).toEqual(sound ? [[expect.stringContaining(sound)]] : []);
});

describe('a tapped notification', () => {
  const customer = JSON.stringify({ url: 'CustomerDetails', custId: 123 });

  it('opens its page once in two seconds', async () => {
    start();
    opened(customer);
    // `opened` notes the page and customer before its first wait, so even a tap that follows at
    // once is recognised as the second.
    opened(customer);
    await vi.advanceTimersByTimeAsync(0);
    expect(open.mock.calls).toEqual([['CustomerDetails', { userId: 123 }]]);
    // After 2000 ms `currentPage` is emptied, and the same notification counts as new.
    await vi.advanceTimersByTimeAsync(2000);
    opened(customer);
    await vi.advanceTimersByTimeAsync(0);
    expect(open).toHaveBeenCalledTimes(2);
  });

  it('opens nothing above the sign-in page, even while a token is stored', async () => {
    start('android', false);
    opened(customer);
    // Text that can't be parsed names no page, which would lead to `home` if the user were signed
    // in.
    opened('no JSON');
    await vi.advanceTimersByTimeAsync(0);
    expect(open).not.toHaveBeenCalled();
  });
});

it('signs out when the account was signed in elsewhere', async () => {
  const toSignIn = vi.fn();
  start();
  TestBed.runInInjectionContext(() => TestBed.inject(AppEvents).on('loginRoot', toSignIn));
  localStorage.setItem('soundFlag', 'open');
  message('logout');
  // The session outlasts the message by two seconds, while the notice shows, and is cleared only
  // if the same user is still there.
  expect(localStorage.getItem('access_token')).toBe('token');
  await vi.advanceTimersByTimeAsync(2000);
  expect(toSignIn).toHaveBeenCalledOnce();
  expect(localStorage.getItem('access_token')).toBeNull();
  // Signing out keeps the choice of sounds, so the session can't be ended by emptying the whole of
  // `localStorage`.
  expect(localStorage.getItem('soundFlag')).toBe('open');
});

it('drops a user record that arrives for an earlier user', async () => {
  let answer: (response: Response) => void = () => undefined;
  // Holds the answer back until the test gives it, so that the user can change while the request
  // is under way.
  vi.stubGlobal('fetch', () => new Promise(resolve => (answer = resolve)));
  start();
  message('updateUserStatus');
  localStorage.setItem('unionId', '7002');
  answer(new Response('{"code":200,"data":{"name":"7001"}}'));
  await vi.advanceTimersByTimeAsync(0);
  // The answer is a success with code 200, so only the check of the user keeps the record of 7001
  // from being stored for 7002.
  expect(localStorage.getItem('userInfo')).toBeNull();
  vi.unstubAllGlobals();
});
