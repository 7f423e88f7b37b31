import { settableLockStates } from '#services/codeDictionaries';
import { VehicleLock } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, daysBetween, now } from '../clock.ts';
import { stockAges, stockFigures } from '../figures.ts';
import { pageOf } from '../paging.ts';
import type { Car } from '../records.ts';
import { brands, warehouses } from '../seed/vehicles.ts';
import { levelsOf, listed, narrowed, ownStore, warehouseCode, warehouseOf } from '../stockScope.ts';
import type { World } from '../world.ts';

/** The cars of the stores. */
export function stock(api: Api, world: World) {
  /** Which stores a figure includes: the selected one, all of the user's, or all dealers. */
  function storesOf({ person, query }: Ask): (code: string) => boolean {
    if (query.type === '2') {
      return () => true;
    }
    const codes = (query.dealerCode ?? '').split(',');
    return codes.every(code => Object.hasOwn(person.roles, code)) ? code => codes.includes(code) : refuse(403, '您不在该门店任职');
  }
  const asText = (data: object) => JSON.stringify({ resultCode: 200, data });

  api.get('/api/vexa/storeCarExplain/carManagement', ask => asText(stockFigures(world, storesOf(ask))));
  api.get('/api/vexa/storeCarExplain/inStockExplain', ask => asText(stockAges(world, storesOf(ask))));

  const nested = (rows: Record<string, unknown>[]) => ({ data: rows });
  const distinct = (values: string[]) => [...new Set(values)];

  /** The cars in stock for a request: of its stores, and through its filter. */
  function stockOf(ask: Ask, asked: Record<string, unknown>): Car[] {
    const codes = listed(String(asked.dealerCodes ?? '')).map(code => ownStore(ask, code));
    const fits = narrowed(world, asked);
    return world.cars.filter(car => codes.includes(car.store) && car.lock !== VehicleLock.sold && fits(car));
  }

  api.post('/api/vexa/storeCarExplain/inventoryCollect', ask => {
    const wanted = textsOf(ask.body).marketNaming ?? '';
    const cars = stockOf(ask, ask.body);
    const rows = distinct(cars.map(car => levelsOf(world, car).platform)).map(carSystem => {
      const held = cars.filter(car => levelsOf(world, car).platform === carSystem);
      const onTheWay = held.filter(({ lock }) => lock === VehicleLock.onTheWay).length;
      return {
        car_system: carSystem, marketNaming: levelsOf(world, held[0]).series, dealerTransit: onTheWay, dealerWarehouse: held.length - onTheWay,
        extendedInventory: held.filter(car => car.lock !== VehicleLock.onTheWay && ageOf(car) > 120).length, sumData: held.length,
      };
    });
    const { list, total } = pageOf(rows.filter(row => row.marketNaming.includes(wanted)), ask.body.pageNum, ask.body.limit);
    return asText({ rows: list, total });
  });

  api.get('/api/vexa/storeCarExplain/inventoryCollect/detail', ask => {
    const { carSystem, pageNum, limit } = ask.query;
    const held = stockOf(ask, ask.query).filter(car => !carSystem || levelsOf(world, car).platform === carSystem);
    const { list, total } = pageOf(held, pageNum, limit);
    return { resultCode: 200, data: { rows: list.map(detailOf), total } };
  });

  /** Cars that are still on their way have no warehouse. */
  function detailOf(car: Car) {
    const { typeName, promotionNaming, color } = levelsOf(world, car);
    const arrived = car.lock !== VehicleLock.onTheWay;
    const before = (days: number) => day(-daysBetween(car.arrivedAt, now()) - days);
    return {
      vin: car.vin, vsn: `V${car.model}${car.color}`, carType: typeName, colorName: color, promotionNaming,
      warehouseName: arrived ? car.warehouse : null, lockStatus: String(car.lock), libraryAge: arrived ? ageOf(car) : null,
      makeDate: before(30), shipDate: before(12), storeAt: arrived ? car.arrivedAt : null,
    };
  }

  api.get('/api/vexa/storeCarExplain/lockChange', ask => {
    const { vin, newLockStatus, oldLockStatus, dealerCode } = ask.query;
    ownStore(ask, dealerCode);
    const car = world.cars.find(row => row.vin === vin) ?? refuse(404, '没有找到该车辆');
    ownStore(ask, car.store);
    const refused = (errMsg: string) => ({ resultCode: 409, errMsg });
    if (!isSettable(car.lock) || world.orders.some(order => order.vin === vin && order.tab !== '3')) {
      return refused('该车辆已售或已被单据占用，不能修改车辆状况');
    }
    if (!isSettable(Number(newLockStatus)) || Number(oldLockStatus) !== car.lock) {
      return refused('车辆状况已变化，请刷新后再试');
    }
    car.lock = Number(newLockStatus);
    return { resultCode: 200, errMsg: '' };
  });

  api.get('/api/vexa/storeCarExplain/searchSort', () => nested(brands.map(({ id, name }) => ({ code_id: id, code_cn_desc: name }))));

  /** The options of the next level, for the chosen values of this one. */
  function below(level: Level, next: Level, field: string, asked = '') {
    const known = world.models.flatMap(({ id: model, colors }) => colors.map(color => levelsOf(world, { model, color: color.id })));
    const found = known.filter(levels => listed(asked).includes(levels[level])).map(levels => levels[next]);
    return nested(distinct(found).map(value => ({ [field]: value })));
  }
  api.get('/api/vexa/storeCarExplain/vehiclePlatformCode/bySort/:list', ({ path }) =>
    below('sort', 'platform', 'vehiclePlatformCode', path.list));
  api.get('/api/vexa/storeCarExplain/promotionNaming/byVehiclePlatformCode/:list', ({ path }) =>
    below('platform', 'promotionNaming', 'promotionNaming', path.list));
  api.post('/api/vexa/storeCarExplain/vehicleTypeName/byName', ({ body }) =>
    below('promotionNaming', 'typeName', 'vehicleTypeName', textsOf(body).names));
  api.post('/api/vexa/storeCarExplain/searchColorName/byTypeName', ({ body }) =>
    below('typeName', 'color', 'colorName', textsOf(body).vehicleTypeNames));

  api.get('/api/vexa', ({ query }) => {
    const { code } = world.dealers.find(dealer => dealer.code === query.dealerCode) ?? refuse(404, '没有找到该经销商');
    return warehouses.map((warehouseName, row) => ({ warehouseCode: warehouseCode(code, row), warehouseName }));
  });

  const shipped = (store: string, vin?: string) =>
    world.cars.find(car => car.vin === vin && car.store === store && car.lock === VehicleLock.onTheWay) ?? refuse(404, '没有发往本店的这辆车');
  const deliveryOrderOf = ({ vin }: Car) => `FY${vin.slice(-8)}`;

  api.get('/api/vexa/vinInfo', ask => {
    const car = shipped(ownStore(ask, ask.query.dealerCode), ask.query.vin);
    const { platform, color, promotionNaming } = levelsOf(world, car);
    return { vin: car.vin, vehiclePlatformCode: platform, colorName: color, promotionNaming, deliveryOrderNo: deliveryOrderOf(car) };
  });

  api.post('/api/vexa/dealerCode/sign', ask => {
    const { vin, dealerCode, deliveryOrderNo, vehicleStatus, warehouseName } = textsOf(ask.body);
    const car = shipped(ownStore(ask, dealerCode), vin);
    if (deliveryOrderNo !== deliveryOrderOf(car) || !/^3007100[123]$/.test(vehicleStatus ?? '')) {
      return refuse(400, '运单或签收状态不正确');
    }
    Object.assign(car, { warehouse: warehouseOf(warehouseName), lock: VehicleLock.free, arrivedAt: day() });
  });
}

const isSettable = (lock: number) => settableLockStates.some(({ id }) => id === lock);
const ageOf = ({ arrivedAt }: Car) => daysBetween(arrivedAt, now());

type Level = keyof ReturnType<typeof levelsOf>;
