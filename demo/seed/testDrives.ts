import { TestDriveStatus, TestDriveType, VehicleLock } from '#services/codes';
import { day } from '../clock.ts';
import type { FleetCar, Owned, TestDrive } from '../records.ts';
import { followedUpBy } from './customers.ts';
import { owners, people, stores } from './people.ts';
import { idNumber, randomFrom } from './random.ts';
import { cars, models, newCar } from './vehicles.ts';

const random = randomFrom(11);

/** Eight cars in the first store, four in each of the others: most are free, some are being driven, one is in the workshop. */
export const fleet: FleetCar[] = stores.flatMap(({ code }) => {
  const states = code === 'S01' ? [0, 0, 1, 0, 1, 2, 0, 0] : [0, 1, 0, 2];
  return states.map((state, row) => {
    const car = newCar(code, models[(row * 5) % models.length], VehicleLock.testDrive, 60 + row);
    cars.push(car);
    return { vin: car.vin, store: code, plate: `东A·T${code.slice(1)}0${row + 1}`, state };
  });
});

const { toSign, signed, driving, ended, rated, cancelled } = TestDriveStatus;

/** The states of a consultant's test drives today. Undefined is a task that the specialist hasn't begun. */
const today = [signed, toSign, driving, ended, undefined, rated, signed, cancelled];
const before = [ended, rated, ended, rated, cancelled];

const rows = new Map<string, number>();

function driveOf(owner: Owned, isToday: boolean): Omit<TestDrive, 'id' | 'task'> {
  const key = `${owner.store} ${owner.consultant} ${isToday}`;
  const row = rows.get(key) ?? 0;
  rows.set(key, row + 1);

  const { id: customer, name, phone, createdAt: knownSince } = followedUpBy(owner, row);
  const planned = isToday ? today[row % today.length] : before[row % before.length];
  const ownCars = fleet.filter(({ store }) => store === owner.store);
  const taken = planned === driving && row < today.length ? ownCars.find(({ state, driver }) => state === 1 && !driver) : undefined;
  const status = planned === driving && !taken ? ended : planned;
  if (taken) {
    taken.driver = people.find(({ unionId }) => unionId === owner.consultant)!.name;
  }
  const startAt = isToday ? random.moment(0) : random.since(knownSince, day());
  const isOver = status === ended || status === rated;
  const rides = row % 4 === 3;
  const specialists = people.filter(({ roles }) => roles[owner.store]?.includes('sales_testdrive'));
  return {
    ...owner, customer, name, phone, status, startAt, createdAt: status ? startAt : `${day(-1)} 17:30:00`,
    specialist: !status || row % today.length === 6 ? specialists[row % specialists.length].unionId : undefined,
    ...(status && {
      type: Number(rides ? TestDriveType.rides : TestDriveType.drives),
      vin: (taken ?? ownCars.filter(({ state }) => state === 0)[row % 2]).vin,
      number: idNumber('19920516', 400 + row, '女'),
      papers: rides ? [] : ['/assets/demo/licence.jpg', '/assets/demo/licence.jpg'],
    }),
    ...(isOver && { metres: row % 5 === 3 ? undefined : 2000 + random.below(15_000), film: row % 3 ? '/assets/demo/recording.m4a' : undefined }),
  };
}

export const testDrives: TestDrive[] = [...owners(8).map(owner => driveOf(owner, true)), ...owners(90).map(owner => driveOf(owner, false))]
  .map((drive, index) => ({ id: String(900_001 + index), task: String(950_001 + index), ...drive }));

/** A test drive with only the required fields, far down in the list of past ones. */
Object.assign(testDrives.findLast(({ store, consultant }) => store === 'S01' && consultant === 7001)!, { customer: undefined, name: undefined, type: undefined, vin: undefined, number: undefined, papers: [] });
