import { TestBed } from '@angular/core/testing';
import type { CarInfo } from '#services/navigation/filter';
import { Navigation } from '#services/navigation/navigation';
import { PageStack } from '#services/navigation/pageStack';
import { OrderForm } from './orderForm';

const card = { number: '910101199205162028', address: '东屿省青禾市溪桥路8号', name: '宁溪', sex: '女' };
const region = { provRegionName: '东屿省', cityRegionName: '青禾市', areaRegionName: '溪桥区' };

const params: { carInfo?: CarInfo } = {};
let words: Partial<typeof card> = card;
let findRegion: () => void;

beforeEach(() => {
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: { params } }, { provide: Navigation, useValue: {} }] });
  vi.stubGlobal('fetch', async (url: string) => {
    if (url.includes('/region/')) {
      await new Promise<void>(resolve => (findRegion = resolve));
      return Response.json({ code: 200, data: { region, tmpAddress: '溪桥路8号' } });
    }
    return Response.json({ code: 200, data: { result: words } });
  });
});

afterEach(() => {
  words = card;
  vi.unstubAllGlobals();
  localStorage.clear();
});

it.each([
  { entered: undefined, expected: { address: '溪桥路8号', province: '东屿省', county: '溪桥区' } },
  { entered: '北屿路1号', expected: { address: '北屿路1号', province: '北屿省' } },
])('a region found late for the address on a card, with $entered entered meanwhile', async ({ entered, expected }) => {
  const form = TestBed.runInInjectionContext(() => new OrderForm('newOrder'));
  form.show({ ctCode: 20051000, province: '北屿省' });
  const recognised = vi.fn();
  void form.recognise('picture').then(recognised);
  const read = { identity: card.number, cusBirthday: '1992-05-16', address: card.address };
  await vi.waitFor(() => expect(form.record()).toMatchObject(read));
  if (entered) {
    form.set({ address: entered });
  }
  await new Promise(resolve => setTimeout(resolve, 20));
  expect(recognised).not.toHaveBeenCalled(); // the indicator stays until then
  findRegion();
  await vi.waitFor(() => expect(recognised).toHaveBeenCalled());
  expect(form.record()).toMatchObject({ ...expected, gender: '10021002' });
});

it('a vehicle that was picked is taken over once: the colour chosen for it stays', () => {
  const form = TestBed.runInInjectionContext(() => new OrderForm('order'));
  form.show({ model: '1', modelName: '川越', color: '黑', seriesName: '川越' });
  params.carInfo = { model: '2', modelName: '岚风', seriesName: '岚风' };
  form.takeVehicle();
  expect(form.record()).toEqual({ model: '2', modelName: '岚风', color: '', seriesName: '川越' });
  form.set({ color: '白' });
  form.takeVehicle();
  expect(form.record().color).toBe('白');
});

it('an agreement edits the order that it is drawn up for', () => {
  const order = TestBed.runInInjectionContext(() => new OrderForm('order'));
  const agreement = TestBed.runInInjectionContext(() => new OrderForm('agreement', order));
  order.show({});
  params.carInfo = { model: '2', modelName: '岚风', seriesCode: 'QL2' };
  agreement.takeVehicle();
  expect([order.record().modelName, order.series()]).toEqual(['岚风', 'QL2']);
});

it.each(['newOrder', 'order', 'agreement'] as const)('what cannot be read off a card replaces nothing (%s)', async kind => {
  const form = TestBed.runInInjectionContext(() => new OrderForm(kind));
  const entered = { ctCode: 20051000, cusName: '宁溪', gender: '10021001', identity: '1', cusBirthday: '1990-01-01', address: '溪桥路8号' };
  form.show(entered);
  words = {};
  await form.recognise('picture');
  expect(form.record()).toEqual(entered);
  words = { number: card.number };
  await form.recognise('picture');
  expect(form.record()).toMatchObject({ ...entered, identity: card.number, cusBirthday: kind === 'newOrder' ? '1992-05-16' : entered.cusBirthday });
});
