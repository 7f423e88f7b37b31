import { day, later, now } from '../clock.ts';
import type { Face, Reception } from '../records.ts';
import { customers, invitations, newContact, receptions } from './customers.ts';
import { randomFrom } from './random.ts';

const random = randomFrom(19);

export const faces: Face[] = [];

let seen = 0;

/** Adds the faces of people who come in together. `known` are those of customers. */
export function arrive(list: Face[], store: string, at: string, count: number, known: { id: string; woman: boolean; age?: number }[] = []): Face[] {
  const arrival = `G${seen}`;
  const group = Array.from({ length: count }, (_, row): Face => {
    const number = 600_001 + seen++;
    const { id: customer, woman = number % 2 === 0, age = 20 + ((number * 7) % 45) } = known[row] ?? {};
    return { id: String(number), store, arrival, at, picture: `/pictures/face/${customer ?? number}.svg`, woman, age, times: 1 + (number % 3), customer };
  });
  list.push(...group);
  return group;
}

const purposes: Record<number, number> = { 7: 2, 8: 8 };

receptions.forEach((visit, row) => {
  const { result = 0, arrivedAt, store } = visit;
  Object.assign(visit, { purpose: purposes[result] ?? 1, persons: 1 + (row % 3), remark: row % 4 ? '' : '想看看新能源车' });
  const assignedAt = later(arrivedAt, row % 7 === 3 ? -95 : 2 + (row % 75)); // some arrivals were corrected afterwards
  visit.assignedAt = assignedAt < now() ? assignedAt : now();
  if (result && arrivedAt < day()) {
    visit.leftAt = visit.frontLeftAt = later(arrivedAt, 20 + ((row * 7) % 95));
  }
  if (row % 5 === 4 && (store === 'S01' || store === 'S03')) {
    const known = customers.filter(({ id }) => id === visit.customer);
    const group = arrive(faces, store, arrivedAt, 1 + (row % 4), known);
    group.forEach(face => (face.visit = visit.id));
    visit.ownFace = known.length ? group[0].id : undefined;
  }
});

/** Special cases: results that only the maker's system sets, visitors without a consultant, and one without any data. */
const unusual: Partial<Reception>[] = [
  { result: 1 }, { result: 4 }, { result: -2 }, { purpose: -1, remark: '送快递' },
  { consultant: undefined }, { consultant: undefined }, { consultant: undefined },
  { consultant: undefined, name: '', phone: '', persons: undefined, purpose: undefined, gender: '' },
];
['S01', 'S02'].forEach(store => unusual.forEach(more => {
  receptions.push({
    id: String(800_001 + receptions.length), store, consultant: 7001, ...newContact(), arrivedAt: random.moment(0), first: true, purpose: 1, persons: 1,
    ...more,
  });
}));

/** One visitor was invited. */
const invitation = invitations.find(({ consultant, store, at, state }) =>
  consultant === 7001 && store === 'S01' && at.startsWith(day()) && state === '待接待');
const guest = receptions.find(({ store, consultant, arrivedAt, result }) =>
  store === 'S01' && consultant === 7001 && arrivedAt.startsWith(day()) && !result);
if (guest && invitation) {
  guest.invitation = invitation.id;
}

for (const [store, count] of [['S01', 12], ['S03', 6]] as const) {
  for (let row = 0; row < count; row++) {
    arrive(faces, store, random.moment(0), 1 + (row % 4), row % 4 === 1 ? [customers[row]] : []);
  }
}
