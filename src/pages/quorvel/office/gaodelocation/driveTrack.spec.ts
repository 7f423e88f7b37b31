import type { LocationFix } from '#platform/phone';
import { DriveTrack } from './driveTrack';

const fix = (longitude: number): LocationFix => ({ code: 200, longitude, latitude: 30.6 });
let answer: () => Promise<Response>;
let sent: string[][];

beforeEach(() => {
  sent = [];
  localStorage.setItem('storeSelectInfo', '{"code":"S01","level":"1"}');
  vi.stubGlobal('fetch', vi.fn(async (_url: string, { body }: { body: string }) => {
    sent.push(JSON.parse(body).originPath.map(({ x }: { x: string }) => x));
    return answer();
  }));
});

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

it.each<[what: string, answer: () => Promise<Response>, next: string[]]>([
  ['taken', async () => new Response('{"code":"200"}'), ['2']],
  ['taken, without a code', async () => new Response('{}'), ['2']],
  ['refused', async () => new Response('{"code":409}'), ['1', '2']],
  ['without an answer', () => Promise.reject(new TypeError()), ['1', '2']],
])('points that came while others were under way go next: %s', async (_what, first, next) => {
  answer = first;
  const track = new DriveTrack(1);
  await track.postLoc();
  expect(sent).toEqual([]);
  track.add(fix(1));
  const report = track.postLoc();
  track.add(fix(2));
  await report;
  await track.postLoc();
  expect(sent).toEqual([['1'], next]);
});
