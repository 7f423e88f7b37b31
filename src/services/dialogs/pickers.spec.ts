/*
 * Drives the picker sheets as a user would: a test opens one, `turn` moves its wheels and
 * confirms, and the picker's promise or callback shows the result. The sheets are real modals in
 * the document. `turn` therefore waits until one is shown and, after confirming, until it is gone,
 * so that a test opening several in a row doesn't find the previous one.
 */
import { pickDate, PickerService, pickOne, pickRegion, pickTime, type Province } from './pickers';

/** Sheets slide in and out, on a busy machine slowly. */
const patience = { timeout: 10_000 };
// One `turn` can wait twice for 10 seconds, so a test needs more than 20.
vi.setConfig({ testTimeout: 30_000 });

beforeEach(() => vi.stubGlobal('IntersectionObserver', class { observe() {} }));
afterEach(() => vi.unstubAllGlobals());

/** Turns wheels, given by their position, to a text or to the position of an entry, and confirms. A wheel may still be turning. */
async function turn(...turns: [wheel: number, to: string | number, turning?: 'turning'][]): Promise<void> {
  // The wheels sit in a shadow root, which a query on the document doesn't enter.
  const sheet = await vi.waitUntil(() => document.querySelector('ion-modal.show-modal .ion-page')?.shadowRoot, patience);
  for (const [wheel, to, turning] of turns) {
    // Looked up anew in each round, since the entries of one wheel can depend on another.
    const column = sheet.querySelectorAll('ion-picker-column')[wheel];
    const value = typeof to === 'number' ? to : [...column.children].findIndex(option => option.textContent === to);
    if (turning) {
      // A wheel in motion hasn't sent `ionChange` yet; only this class tells which entry it is on,
      // and confirming must still take that one.
      column.children[value].classList.add('option-active');
      continue;
    }
    // The value of an entry is its position in the wheel, not its text.
    column.dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));
  }
  sheet.querySelectorAll('button')[1].click();
  await vi.waitUntil(() => !document.querySelector('ion-modal'), patience);
}

// A day that the new month lacks becomes its last: 31 January turns into 29 February 2024. A date
// outside the bounds moves to the nearer one: 9 March 2022 becomes 2022-05-10, and a start in 2030
// becomes 2024-07-05.
it.each<[value: string, turns: Parameters<typeof turn>, date: string]>([
  ['2024-01-31', [[1, '02']], '2024-02-29'],
  ['2023-03-09', [[0, '2022']], '2022-05-10'],
  ['2023-09-09', [[0, '2024']], '2024-07-05'],
  ['2023-01-04', [[2, '17', 'turning'], [1, '02']], '2023-02-17'],
  ['2030-01-01', [], '2024-07-05'],
  ['2023-09-09', [], '2023-09-09'],
])('keeps %s within its bounds and its month', async (value, turns, date) => {
  const picked = pickDate({ value, min: '2022-05-10', max: '2024-07-05' });
  await turn(...turns);
  expect(await picked).toBe(date);
});

// 08:15 is too early and rises to 09:40 without a turn. Turning only the hour keeps the minutes,
// as from 09:50 to 23:50.
it.each<[value: string, turns: Parameters<typeof turn>, time: string]>([
  ['08:15', [], '09:40'],
  ['10:15', [[0, '09'], [1, '41']], '09:41'],
  ['09:50', [[0, '23']], '23:50'],
])('moves the time %s to one not before 09:40', async (value, turns, time) => {
  const picked = pickTime({ value, min: '09:40' });
  await turn(...turns);
  expect(await picked).toBe(time);
});

it('offers the parts of the chosen region', async () => {
  // The ids show the descent: province 2 has cities 20 and 21, and city 21 has area 210.
  const city = (id: number) => ({
    cityRegionId: id, cityRegionName: `市${id}`, arealist: [{ areaRegionId: id * 10, areaRegionName: `区${id * 10}` }],
  });
  const tree: Province[] = [1, 2].map(id => ({
    provRegionId: id, provRegionName: `省${id}`, citylist: [city(id * 10), city(id * 10 + 1)],
  }));
  const picked = pickRegion(tree, { noArea: '不选择', noProvince: '无意向省市区' });
  await turn([0, '省2'], [1, '市21'], [2, '区210']);
  expect(await picked).toEqual({
    province: { id: 2, value: '省2' }, city: { id: 21, value: '市21' }, area: { id: 210, value: '区210' },
  });
  // An earlier result serves as the start, and confirming without a turn must give it back
  // unchanged.
  const again = pickRegion(tree, { noArea: '不选择', start: await picked });
  await turn();
  expect(await again).toEqual(await picked);

  // Without a start the entry for no province is preselected. It has id 0, while city and area are
  // blank with empty ids.
  const none = pickRegion(tree, { noProvince: '无意向省市区' });
  await turn();
  const blank = { id: '', value: '' };
  expect(await none).toEqual({ province: { id: 0, value: '无意向省市区' }, city: blank, area: blank });

  const bare = pickRegion([{ provRegionId: 1, provRegionName: '省', citylist: [{ cityRegionId: 2, cityRegionName: '市', arealist: null }] }]);
  await turn();
  expect(await bare).toEqual({ province: { id: 1, value: '省' }, city: { id: 2, value: '市' }, area: blank });

  // An empty tree gives `undefined`, even though an entry for no province was asked for.
  const nothing = pickRegion([], { noProvince: '无意向省市区' });
  await turn();
  expect(await nothing).toBeUndefined();
});

it('offers an entry without a name', async () => {
  const picked = pickOne([{ name: null }], ({ name }) => name);
  await turn();
  expect(await picked).toEqual({ name: null });
});

it('returns the chosen one of two entries with the same name', async () => {
  const people = [{ id: 1, value: '林禾' }, { id: 2, value: '林禾' }];
  // Equal names can't be told apart by text, so `toBe` checks that the very object comes back.
  const picked = pickOne(people, person => person.value, people[1]);
  await turn();
  expect(await picked).toBe(people[1]);

  const callback = vi.fn();
  new PickerService().openPicker(people, callback, null, null, true);
  // Goes by position, as the text would find the first of the two.
  await turn([0, 1]);
  expect(callback).toHaveBeenCalledExactlyOnceWith(people[1]);
});

// The named code field wins over `id`, and `id` fills in where it is missing; likewise `value`
// gives the text of an entry without a `name`.
it.each([
  [{ id: 7, value: '甲' }, { value: 7, text: '甲' }],
  [{ id: 0, value: '甲', code: 'A' }, { value: 'A', text: '甲' }],
  [{ code: 'B', name: '乙' }, { value: 'B', text: '乙' }],
])('reads the option %o', (entry, option) => {
  expect(new PickerService().getColumnOptions([entry], 'code', 'name')).toEqual([option]);
});
