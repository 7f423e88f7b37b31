import { refuse, textsOf, type Ask } from './api.ts';
import type { Car } from './records.ts';
import { brands, warehouses } from './seed/vehicles.ts';
import { modelOf, type World } from './world.ts';

/** Checks a store's code: the user must work there. */
export const ownStore = ({ person }: Ask, code: unknown): string =>
  (Object.hasOwn(person.roles, String(code)) ? String(code) : refuse(403, '您不在该门店任职'));

export const warehouseCode = (store: string, row: number) => `${store}-${row + 1}`;

export function warehouseOf(name: unknown): string {
  return warehouses.find(own => own === name) ?? refuse(400, `该门店没有仓库：${String(name ?? '')}`);
}

/** Splits 'A','B' or A,B into a list. */
export const listed = (text = '') => text.split(',').map(entry => entry.trim().replace(/^'|'$/g, '').replaceAll("''", "'")).filter(entry => entry);

/** The values of a car on the five levels of the vehicle filter. */
export function levelsOf(world: World, car: Pick<Car, 'model' | 'color'>) {
  const { id, name, seriesCode, seriesName, brandId, colors } = modelOf(world, car)!;
  return {
    sort: String(brandId), brand: brands.find(brand => brand.id === brandId)!.name, platform: seriesCode, series: seriesName,
    promotionNaming: name, typeName: `${seriesCode}-${id}`, color: colors.find(color => color.id === car.color)?.name ?? '',
  };
}

/** Returns a function that checks whether a car passes the filter and the search of a request. */
export function narrowed(world: World, asked: object): (car: Car) => boolean {
  const { sorts, vehiclePlatformCodes, promotionNamings, vehicleTypeNames, colorNames, vin = '' } = textsOf(asked);
  const allows = (list: string | undefined, value: string) => !list || listed(list).includes(value);
  return car => {
    const levels = levelsOf(world, car);
    return car.vin.toLowerCase().includes(vin.toLowerCase()) && allows(sorts, levels.sort) && allows(vehiclePlatformCodes, levels.platform)
      && allows(promotionNamings, levels.promotionNaming) && allows(vehicleTypeNames, levels.typeName) && allows(colorNames, levels.color);
  };
}
