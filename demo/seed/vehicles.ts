import { VehicleLock } from '#services/codes';
import { day } from '../clock.ts';
import type { Car, Model } from '../records.ts';
import { dealers, stores } from './people.ts';
import { randomFrom } from './random.ts';

const random = randomFrom(2);

export const brands = [
  { id: 2000000013, name: '青岚' },
  { id: 2000000014, name: '恒川' },
  { id: 2000000015, name: '新恒川' },
  { id: 2000000016, name: '新能源' },
];

/** Brands of other makers, with those of this maker that they compete with. */
export const rivals = [
  { name: '远澜', series: ['澜山', '澜海', '澜川'], brands: [2000000013, 2000000015] },
  { name: '木舟', series: ['木舟 S', '木舟 X'], brands: [2000000013, 2000000014] },
  { name: '云鹿', series: ['云鹿 5', '云鹿 7', '云鹿 9'], brands: [2000000014, 2000000016] },
  { name: '溪石', series: ['溪石 电动版', '溪石 混动版'], brands: [2000000015, 2000000016] },
];

const colors = ['雪山白', '曜石黑', '湖水蓝', '岩石灰'].map((name, index) => ({ id: `80${index + 1}`, name }));

/** 青岚 and 恒川 have two series, the others one. Each series has two models. */
const series: [number, string, string, [string, number][]][] = [
  [0, 'QL1', '岚风', [['岚风 1.5T 舒适型', 99_800], ['岚风 1.5T 豪华型', 113_800]]],
  [0, 'QL2', '岚影', [['岚影 2.0T 两驱版', 139_800], ['岚影 2.0T 四驱版', 159_800]]],
  [1, 'HC1', '川越', [['川越 1.5T 精英型', 89_800], ['川越 1.5T 尊贵型', 104_800]]],
  [1, 'HC2', '川行', [['川行 七座舒适型', 119_800], ['川行 七座豪华型', 134_800]]],
  [2, 'XH1', '川曜', [['川曜 2.0T 先锋版', 149_800], ['川曜 2.0T 旗舰版', 176_800]]],
  [3, 'XN1', '岚电', [['岚电 420 标准版', 129_800], ['岚电 560 长续航版', 155_800]]],
];

export const models: Model[] = series.flatMap(([brand, seriesCode, seriesName, versions], row) =>
  versions.map(([name, price], index) => ({
    id: `30${row + 1}${index + 1}`, name, price, seriesId: `20${row + 1}`, seriesCode, seriesName, brandId: brands[brand].id, colors,
  })));

export const warehouses = ['主仓库', '二号仓库', '展厅仓库'];

let made = 0;

export function newCar(store: string, model: Model, lock: number, daysInStock: number): Car {
  made++;
  return {
    vin: `DEM0${String(made).padStart(13, '0')}`, store, model: model.id, lock,
    color: colors[made % colors.length].id, warehouse: warehouses[made % warehouses.length], arrivedAt: day(-daysInStock),
  };
}

const otherLocks = [VehicleLock.showroom, VehicleLock.refitted, VehicleLock.business];

/** Mostly free cars, a few with other locks, and five that are on their way. */
function stockOf(store: string, count: number): Car[] {
  return Array.from({ length: count }, (_, row) => {
    const lock = row < 5 ? VehicleLock.onTheWay : row % 12 === 5 ? random.oneOf(otherLocks) : VehicleLock.free;
    return newCar(store, models[row % models.length], lock, 5 + random.below(396));
  });
}

export const cars: Car[] = [
  ...stores.flatMap(({ code }) => stockOf(code, code === 'S01' ? 125 : 35)),
  ...dealers.slice(stores.length).flatMap(({ code }) =>
    [1, 2, 3].map(() => newCar(code, random.oneOf(models), VehicleLock.free, 5 + random.below(396)))),
];

/** In each store one free car has the name of another model in its data. */
for (const { code } of stores) {
  cars.findLast(({ store, lock }) => store === code && lock === VehicleLock.free)!.named = models[0].id;
}
