import { Phone, usePhone } from '#platform/phone';
import { connectIm, disconnectIm } from './imService';

/** The client is connected as the user of the connection that came about last. */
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

/** What hangs for a user comes about now. */
async function comesAbout(token: string): Promise<void> {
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

afterEach(() => vi.useRealTimers());

it('replaces a connection of the user before that comes about late', async () => {
  const first = connectIm('first');
  await vi.advanceTimersByTimeAsync(0);
  const second = connectIm('second');
  await comesAbout('second');
  expect(await second).toBe(true);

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

it('connects the present user though the connection before never closes', async () => {
  disconnect.mockReturnValue(new Promise(() => {}));
  const first = connectIm('first');
  const second = connectIm('second');
  await vi.advanceTimersByTimeAsync(2000);
  await comesAbout('second');
  expect(await second).toBe(true);
  expect(await first).toBe(false);
  expect(Object.keys(pending)).toEqual(['second']);
});
