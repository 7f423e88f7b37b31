/*
 * Plays out races between users on one messaging client, whose connections open only when a test
 * says so. `connect` leaves a function in `pending` under the token, and `comesAbout` calls it;
 * `connected` then shows who holds the client. Timers are fake, so the waiting limits of
 * `imService` pass only when a test advances them.
 */
import { Phone, usePhone } from '#platform/phone';
import { askIm, connectIm, disconnectIm } from './imService';

/** Whose connection the client has: that of the one that opened last. */
let connected = '';
let pending: Record<string, () => void>;
const disconnect = vi.fn<() => Promise<void>>();

function connect(token: string): Promise<string> {
  return new Promise(resolve => {
    pending[token] = () => {
      connected = token;
      resolve(token);
    };
  });
}

/** Lets a user's pending connection open. */
async function comesAbout(token: string): Promise<void> {
  // Lets `connectIm` get past closing the old connection; before that, `connect` hasn't been
  // called and `pending` has no entry.
  await vi.advanceTimersByTimeAsync(0);
  pending[token]();
  await vi.advanceTimersByTimeAsync(0);
}

beforeEach(() => {
  vi.useFakeTimers();
  connected = '';
  pending = {};
  disconnect.mockReset().mockImplementation(async () => void (connected = ''));
  usePhone({ messaging: { connect, disconnect } } as unknown as Phone);
});

afterEach(() => {
  vi.useRealTimers();
  localStorage.clear();
});

it('replaces a connection of the user before that comes about late', async () => {
  const first = connectIm('first');
  await vi.advanceTimersByTimeAsync(0);
  const second = connectIm('second');
  await comesAbout('second');
  expect(await second).toBe(true);

  // The late opening takes the client from the second user, so `stays` connects `second` anew.
  // That puts a fresh entry in `pending`, which has to open as well.
  await comesAbout('first');
  expect(await first).toBe(false);
  await comesAbout('second');
  expect(connected).toBe('second');
});

it('ends a connection that comes about after its user has signed out', async () => {
  void connectIm('first');
  await vi.advanceTimersByTimeAsync(0);
  await disconnectIm();
  await comesAbout('first');
  expect(connected).toBe('');
});

it('waits no longer than a quarter of a minute for a connection that is never answered', async () => {
  const first = connectIm('first');
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await first).toBe(false);
});

it('connects the present user though the connection before never closes', async () => {
  // Closing is given up after 2000 ms. By then `second` is the present token, so the first call
  // ends without ever connecting, and `pending` holds one key.
  disconnect.mockReturnValue(new Promise(() => {}));
  const first = connectIm('first');
  const second = connectIm('second');
  await vi.advanceTimersByTimeAsync(2000);
  await comesAbout('second');
  expect(await second).toBe(true);
  expect(await first).toBe(false);
  expect(Object.keys(pending)).toEqual(['second']);
});

describe('once somebody else has signed in', () => {
  // The user's name also serves as the messaging token, so the connection made for 7001 is found
  // under `pending['7001']`.
  const signIn = (user: string) => ['unionId', 'access_token', 'RYToken'].forEach(key => localStorage.setItem(key, user));
  const goesOn = vi.fn();

  beforeEach(() => {
    signIn('7001');
    goesOn.mockReset();
  });

  it.each([
    ['an uploaded picture is not sent', () => 'its address'],
    ['a message that failed is not tried again', () => Promise.reject({ code: 30001 })],
  ])('%s', async (_what, answer) => {
    const ask = vi.fn(() => new Promise(resolve => setTimeout(resolve, 100)).then(answer));
    // `goesOn` stands for both outcomes: after a change of user the promise must neither resolve
    // nor reject.
    void askIm(ask).then(goesOn, goesOn);
    signIn('7002');
    await vi.advanceTimersByTimeAsync(200);
    expect(ask).toHaveBeenCalledTimes(1);
    expect(goesOn).not.toHaveBeenCalled();
  });

  it('a connection that was made for a message carries none', async () => {
    const ask = vi.fn(() => Promise.reject({ code: 30001 }));
    void askIm(ask).then(goesOn, goesOn);
    await vi.advanceTimersByTimeAsync(0);
    signIn('7002');
    // The connection itself succeeds, as `connectIm` still has 7001 as present; the request must
    // be held back because the stored user is now 7002.
    await comesAbout('7001');
    expect(ask).toHaveBeenCalledTimes(1);
    expect(goesOn).not.toHaveBeenCalled();
  });
});
