import type { ApiResponse } from '#api/client';
import { vehicleLevels } from './vehicleLevels';

type Served = { data: Record<string, string | number>[] } | null;

/** Five levels whose answers come when the test says so. */
function fakeLevels() {
  const asked: { level: number; above: string; answer(...codes: string[]): Promise<void> }[] = [];
  const filter = vehicleLevels([0, 1, 2, 3, 4].map(level => ({
    label: String(level), hint: '', code: 'code',
    load: above => new Promise<ApiResponse<Served>>(resolve => asked.push({
      level, above,
      async answer(...codes) {
        resolve({ code: 200, msg: '', data: codes.length ? { data: codes.map(code => ({ code: Number(code) || code })) } : null });
        await new Promise(done => setTimeout(done));
      },
    })),
  })));
  const toggle = (level: number, code: string) =>
    void filter.toggle(level, filter.levels()[level].options.find(option => option.code === code)!);
  const shown = () => filter.levels().map(({ options }) => options.map(({ code, checked }) => (checked ? `[${code}]` : code)).join(''));
  return { asked, filter, toggle, shown };
}

it('each level offers what the ticks above allow, and empties those below', async () => {
  const { asked, filter, toggle, shown } = fakeLevels();
  void filter.fill(0);
  await asked[0].answer('A', '7');
  toggle(0, 'A');
  await asked[1].answer("o'p", 'q');
  toggle(1, "o'p");
  await asked[2].answer('x');
  toggle(2, 'x');
  await asked[3].answer();
  expect(shown()).toEqual(['[A]7', "[o'p]q", '[x]', '', '']);
  toggle(0, '7');
  expect(asked.map(({ level, above }) => [level, above])).toEqual([[0, ''], [1, "'A'"], [2, "'o''p'"], [3, "'x'"], [1, "'A','7'"]]);
  expect(filter.read()).toEqual({
    sorts: 'A,7', vehiclePlatformCodes: "'o''p'", promotionNamings: "'x'", vehicleTypeNames: '', colorNames: '',
  });
  await asked[4].answer('r');
  expect(shown()).toEqual(['[A][7]', 'r', '', '', '']);
  filter.clear();
  expect(shown()).toEqual(['A7', '', '', '', '']);
});

it('an answer for ticks that are gone is dropped; the last tick leaves the levels below', async () => {
  const { asked, filter, toggle, shown } = fakeLevels();
  void filter.fill(0);
  await asked[0].answer('A', 'B');
  toggle(0, 'A');
  toggle(0, 'B');
  await asked[2].answer('ab');
  await asked[1].answer('a');
  expect(shown()).toEqual(['[A][B]', 'ab', '', '', '']);
  toggle(0, 'A');
  toggle(0, 'B');
  await asked[3].answer('b');
  expect(asked).toHaveLength(4);
  expect(shown()).toEqual(['AB', 'ab', '', '', '']);
});

it('a level that could not be had is asked for again once it is opened', async () => {
  const { asked, filter, toggle } = fakeLevels();
  void filter.fill(0);
  void filter.refill(0); // it is still on its way
  await asked[0].answer();
  void filter.refill(0);
  await asked[1].answer('A');
  void filter.refill(0);
  void filter.refill(1); // waits for a tick above
  toggle(0, 'A');
  await asked[2].answer();
  void filter.refill(1);
  expect(asked.map(({ level }) => level)).toEqual([0, 0, 1, 1]);
});
