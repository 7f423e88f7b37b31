import { VehicleLock } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, daysBetween, epochOf, monthPassed, now, thisMonth } from '../clock.ts';
import { coreKpis, customerIn, happened, isIn, type Counted, type Happened, type Within } from '../figures.ts';
import type { Car } from '../records.ts';
import { allSeries, amountOf, channels, manageSystem, platforms, salesGoal } from '../seed/insight.ts';
import { brands, warehouses } from '../seed/vehicles.ts';
import { levelsOf } from '../stockScope.ts';
import { createWorld, modelOf, type World } from '../world.ts';

/** The stores, series and channels that a figure includes. */
interface Scope {
  stores: string[];
  series: string[];
  /** The names of their third level. */
  channels: string[];
}

const root = '/api/v1/store-operation-kpi';
const listOf = (text: unknown) => String(text ?? '').split(',').filter(entry => entry);
const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0);
const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0);
const monthNumber = (month: string) => Number(month.slice(5));
/** Months up to this one, such as "2027-01". */
const lastMonths = (count = 12) => Array.from({ length: count }, (_, i) =>
  new Date(Date.UTC(Number(day().slice(0, 4)), monthNumber(thisMonth()) - count + i)).toJSON().slice(0, 7));
const monthsOfYear = () => lastMonths(monthNumber(thisMonth()));
const signed = (rate: number) => `${rate > 0 ? '+' : ''}${rate}%`;

const lastDays = (count: number, from = day(1 - count)): Within => time => !!time && time >= from;
/** The records as they were at the start. Their last thirty days stand for a usual month, since they don't go back for long. */
const [before, usualMonth] = [createWorld(), lastDays(30)];

/** The figures of the insight page and of the marketing funnels. */
export function insight(api: Api, world: World) {
  const allChannels = channels.map(([, , child]) => child);

  const own = ({ person }: Ask, codes: string[]) =>
    (codes.length && codes.every(code => Object.hasOwn(person.roles, code)) ? codes : refuse(403, '您不在该门店任职'));

  function known(names: string[], all: string[], what: string): string[] {
    return names.every(name => all.includes(name)) ? names : refuse(400, `没有这个${what}`);
  }

  function scopeOf(ask: Ask): Scope {
    const { dealerCodes, series, channel } = ask.body;
    const some = (names: string[], all: string[]) => (names.length ? names : all);
    return {
      stores: own(ask, listOf(dealerCodes)),
      series: some(known(listOf(series), allSeries, '车系'), allSeries),
      channels: some(known(listOf(channel), allChannels, '渠道'), allChannels),
    };
  }

  const oneOf = <T>(value: unknown, values: Record<string, T>, what: string): T =>
    (Object.hasOwn(values, String(value)) ? values[String(value)] : refuse(400, `没有这个${what}`));

  /** Sums up a figure over stores and series. */
  const total = ({ stores, series }: Scope, low: number, high: number, ...what: unknown[]) =>
    sum(stores.flatMap(store => series.map(name => amountOf(low, high, store, name, ...what))));

  /** The third level of the channel through which somebody has come. Leads from platforms without channels are collected ones. */
  function channelOf(row: Counted): string {
    const origin = 'platform' in row ? row.id : customerIn(world, row)?.lead;
    const platform = origin ? world.leads.find(({ id }) => id === origin)?.platform : '自然到店';
    const own = channels.filter(([first]) => first === platform);
    return own.length ? own[Number(origin ?? 0) % own.length][2] : '集采线索';
  }

  /** The series that somebody wants. Visitors who haven't said it are spread over all. */
  const seriesOf = (row: Counted) => modelOf(world, 'platform' in row ? row : customerIn(world, row) ?? {})?.seriesName
    ?? allSeries['id' in row ? Number(row.id) % allSeries.length : 0];

  const isWithin = ({ stores, series, channels: names }: Scope) => (row: Counted) =>
    stores.includes(row.store) && series.includes(seriesOf(row)) && names.includes(channelOf(row));

  /** Returns a function that counts something for one of the months up to this one. */
  function monthly(scope: Scope): (what: keyof Happened, month: string) => number {
    const now = happened(world, isWithin(scope));
    const usual = happened(before, isWithin(scope), usualMonth);
    return (what, month) => (month === thisMonth() ? now[what].length : Math.round((usual[what].length * amountOf(80, 140, month)) / 100));
  }

  /** The figures of the funnel. All three funnel pages use them. */
  function funnelOf(scope: Scope, within: Within) {
    const { leads, valid, customers, arrived, walkIns, orders, sold } = happened(world, isWithin(scope), within);
    const rates = coreKpis(world, isWithin(scope), within);
    const rate = ([part, whole]: [number, number]) => (whole ? part / whole : 'Infinity');
    const ordered = customers.filter(({ id }) => world.orders.some(({ customer }) => customer === id));
    return {
      clueNum: leads.length, firstArriveStoreNaturallyNum: walkIns.length, potentialNum: valid.length,
      firstArriveStoreNaturallyWithRecordingNum: rates.firstArriveStoreNaturallyWithRecordingRate[0],
      firstArriveStoreWithClueNum: arrived.filter(({ lead }) => lead).length,
      sendPotentialNum: Math.round(valid.length / 20), receivePotentialNum: Math.round(valid.length / 30),
      orderNum: orders.length, closeOrderNum: sold.length,
      clueEffectiveRate: rate(rates.clueEffectiveRate),
      firstArriveStoreNaturallyWithRecordingRate: rate(rates.firstArriveStoreNaturallyWithRecordingRate),
      firstArriveStoreWithClueRate: rate(rates.firstArriveStoreWithClueRate),
      potentialPlaceOrderRate: rate([ordered.length, customers.length]), potentialCloseOrderRate: rate(rates.potentialCloseDealRate),
      closeOrderRate: rate([orders.filter(({ tab }) => tab === '2').length, orders.length]), closeOrderInStoreRate: rate(rates.closeDealRate),
    };
  }

  api.get(`${root}/getDealerInfo`, ask => {
    const codes = own(ask, listOf(ask.query.dealerCodes));
    const stores = world.stores.filter(({ code }) => codes.includes(code));
    return Object.fromEntries(stores.map(({ city }) => [
      city, stores.filter(store => store.city === city).map(({ code, name }) => ({ dealerCode: code, delaerName: name })),
    ]));
  });

  api.get(`${root}/getSeriesInfo`, () => brands.map(({ id, name }) => {
    const codes = [...new Set(world.models.filter(({ brandId }) => brandId === id).map(({ seriesCode }) => seriesCode))];
    const seriesOf = (platform: string) => codes.filter(code => platforms[code].name === platform)
      .map(code => ({ mName: world.models.find(({ seriesCode }) => seriesCode === code)?.seriesName }));
    return { vehicleLogo: name, vlList: [...new Set(codes.map(code => platforms[code].name))].map(vpName => ({ vpName, mName: seriesOf(vpName) })) };
  }));

  const warehousesOf = (stores: string[]) => stores.flatMap(code =>
    warehouses.map((wname, row) => ({ wname, dealer_code: code, warehouse_code: `${code}-W${row + 1}` })));

  api.get(`${root}/getWarehouseInfo`, ask => warehousesOf(own(ask, listOf(ask.query.dealerCodes))));

  api.post(`${root}/getMonthlyIndex`, ask => {
    const scope = scopeOf(ask);
    const kind = oneOf(ask.body.sellingType, { 1: 'invoiced', 2: 'sold' } as const, '口径');
    const monthTarget = salesGoal(scope.stores, scope.series);
    const countIn = monthly(scope);
    const [today, yesterday] = [day(), day(-1)].map(date => happened(world, isWithin(scope), isIn(date))[kind].length);
    return {
      data: {
        monthTarget, today, todayRate: Math.ceil(monthTarget / 30), yesterday, month: countIn(kind, thisMonth()), monthRate: monthTarget,
        monthTb: signed(total(scope, -2, 3, kind, 'tb')), monthHb: signed(total(scope, -3, 2, kind, 'hb')),
        year: sum(monthsOfYear().map(month => countIn(kind, month))), yearTb: signed(total(scope, -1, 3, kind, 'yearTb')),
      },
    };
  });

  api.post(`${root}/getSeriesInvoicing`, ask => {
    const scope = scopeOf(ask);
    const { invoiced } = happened(world, isWithin(scope));
    return {
      data: scope.series.map((dname, row) => {
        const cnt = invoiced.filter(sale => seriesOf(sale) === dname).length;
        const completionRate = percent(cnt, salesGoal(scope.stores, [dname]));
        return { dname, cnt, completionRate, progress: percent(monthPassed(), 1), Color: (row % 4) + 1 };
      }),
    };
  });

  api.post(`${root}/getTargetComplete`, ask => {
    const scope = scopeOf(ask);
    const countIn = monthly(scope);
    return {
      data: monthsOfYear().map(month => {
        const cnt = countIn('invoiced', month);
        return { invoice_month: monthNumber(month), cnt, rate: percent(cnt, salesGoal(scope.stores, scope.series)) };
      }),
    };
  });

  const daysOf = (car: Car) => daysBetween(car.arrivedAt, now());
  /** Counts cars by how long they have been in stock: up to 60 days, 120, 180, 365, and longer. */
  const byAge = (cars: Car[]) => [-1, 60, 120, 180, 365].map((above, age, limits) =>
    cars.filter(car => daysOf(car) > above && daysOf(car) <= (limits[age + 1] ?? Infinity)).length);

  /** The cars that the user has asked for. Those on their way have no warehouse yet. */
  function stockOf(ask: Ask) {
    const { stores, series } = scopeOf(ask);
    const picked = Array.isArray(ask.body.warehouse) ? ask.body.warehouse.map(textsOf) : refuse(400, '仓库有误');
    const places = warehousesOf(stores).filter(({ warehouse_code }) => picked.some(({ warehouseCode }) => warehouseCode === warehouse_code));
    const cars = world.cars.filter(car => car.lock !== VehicleLock.sold && stores.includes(car.store) && series.includes(levelsOf(world, car).series));
    const arrived = cars.filter(({ lock }) => lock !== VehicleLock.onTheWay);
    return {
      held: picked.length ? arrived.filter(car => places.some(place => place.dealer_code === car.store && place.wname === car.warehouse)) : arrived,
      onTheWay: picked.length ? 0 : cars.length - arrived.length,
    };
  }

  api.post(`${root}/stockDataInfo`, ask => {
    const { held, onTheWay } = stockOf(ask);
    return {
      cnt: held.length + onTheWay, separate: held.filter(({ lock }) => lock !== VehicleLock.free).length, intransit: onTheWay,
      inWarehouse: held.length, inventoryDays: held.length && Math.round(sum(held.map(daysOf)) / held.length),
    };
  });

  api.post(`${root}/stockDataStructure`, ask => {
    const { held } = stockOf(ask);
    const parts = byAge(held).flatMap((cars, age) => [[`section${age + 1}`, cars], [`section${age + 1}Rate`, `${percent(cars, held.length)}%`]]);
    return { ...Object.fromEntries(parts), overAgeRate: `${percent(sum(byAge(held).slice(2)), held.length)}%` };
  });

  api.post(`${root}/stockDataOverageNnalysis`, ask => {
    const { held } = stockOf(ask);
    const nameOf = oneOf(ask.body.type, { 1: (car: Car) => levelsOf(world, car).series, 2: (car: Car) => car.warehouse }, '统计方式');
    return [...new Set(held.map(nameOf))].map(dname => {
      const cars = held.filter(car => nameOf(car) === dname);
      const [, , section3, section4, section5] = byAge(cars);
      const over = section3 + section4 + section5;
      return { dname, section3, section4, section5, section: over, sectionRate: `${percent(over, cars.length)}%` };
    });
  });

  /** What the lines of the trend count. The app numbers them from 1 to 14. */
  const indices: Record<number, (keyof Happened)[]> = {
    1: ['leads', 'valid', 'invalid'], 2: ['customers', 'online', 'offline'], 3: ['visits', 'firstVisits', 'laterVisits'],
    4: ['drives', 'recordedDrives'], 5: ['orders', 'cancelled'], 6: ['sold'],
  };

  api.post(`${root}/getMarketTrend`, ask => {
    const scope = scopeOf(ask);
    const own = oneOf(ask.body.modularType, indices, '指标');
    const countIn = monthly(scope);
    const periods = oneOf(ask.body.dateType, {
      month: lastMonths().map(month => ({ dateType: `${monthNumber(month)}月`, months: [month] })),
      year: [3, 2, 1, 0].map(ago => `${Number(day().slice(0, 4)) - ago}`)
        .map(year => ({ dateType: `${year}年`, months: lastMonths(48).filter(month => month.startsWith(year)) })),
    }, '周期');
    return periods.map(({ dateType, months }) => ({
      dateType, ...Object.fromEntries(own.map((what, row) => [`index${row + 1}`, sum(months.map(month => countIn(what, month)))])),
    }));
  });

  api.post(`${root}/getMarketTrendRatio`, ask => {
    const scope = scopeOf(ask);
    const index = known([String(ask.body.indexType)], Object.values(indices).flat().map((_, place) => String(place + 1)), '指数');
    const ratio = (...what: unknown[]) => signed(amountOf(-20, 30, index, ...what));
    const whole = [scope.stores, scope.series, scope.channels];
    return {
      companyTb: ratio('tb', whole), provinceTb: ratio('tb', 'province'), wholeCountryTb: ratio('tb', 'country'),
      companyHb: ratio('hb', whole), provinceHb: ratio('hb', 'province'), wholeCountryHb: index[0] === '13' ? null : ratio('hb', 'country'),
    };
  });

  api.post(`${root}/mkInfo`, ask => {
    const funnel = funnelOf(scopeOf(ask), oneOf(ask.body.timeType, { 1: isIn(thisMonth()), 2: lastDays(30), 4: lastDays(90) }, '周期'));
    const names = [
      'clueEffectiveRate', 'firstArriveStoreNaturallyWithRecordingRate', 'firstArriveStoreWithClueRate', 'potentialPlaceOrderRate',
      'potentialCloseOrderRate', 'closeOrderRate', 'closeOrderInStoreRate',
    ] as const;
    const rates = names.map(name => [name, funnel[name] === 'Infinity' ? null : `${Math.round(Number(funnel[name]) * 100)}%`]);
    return {
      cluesNum1: funnel.clueNum, cluesNum2: funnel.firstArriveStoreNaturallyNum,
      potentialCustomerNum1: funnel.potentialNum, potentialCustomerNum2: funnel.firstArriveStoreNaturallyWithRecordingNum,
      arriveNum1: funnel.firstArriveStoreWithClueNum, arriveNum2: funnel.firstArriveStoreNaturallyWithRecordingNum,
      orderNum: funnel.orderNum, tradingNum: funnel.closeOrderNum, ...Object.fromEntries(rates),
    };
  });

  api.post(`${root}/getCustomerTrend`, ask => {
    const [D015, D1530, D3060, D60Up] = [3, 2, 2, 1].map((most, age) => total(scopeOf(ask), 0, most, 'follow', age));
    return { cnt: D015 + D1530 + D3060 + D60Up, D015, D1530, D3060, D60Up };
  });

  api.post(`${root}/getCustomerTrendSnapshot`, ask => {
    const scope = scopeOf(ask);
    return lastMonths().map(month => `${monthNumber(month)}月`).map(VERSION => ({
      VERSION, new: total(scope, 2, 6, VERSION, 'new'), FOLLOW: total(scope, 4, 9, VERSION, 'follow'), DEFEAT: total(scope, 0, 3, VERSION, 'lost'),
    }));
  });

  api.post(`${root}/getCustomerDistribution`, ask => {
    const scope = scopeOf(ask);
    const labels = oneOf(ask.body.dtype, {
      1: scope.series, 2: ['1次', '2次', '3次', '4次以上'], 3: ['未到店', '1次', '2次以上'], 4: scope.stores,
      5: world.people.filter(({ roles }) => scope.stores.some(store => roles[store]?.includes('sales_vehicle'))).map(({ name }) => name),
      6: ['N', 'H', 'A', 'B', 'C'],
    }, '分布');
    return labels.map(vname => ({ vname, cnt: total(scope, 1, 5, 'distribution', vname) }));
  });

  api.get('/api/v1/vehicle/brand/listBrandName', () => brands.map(({ id, name }) => ({ brandId: id, brandName: name })));

  const modelsOf = ({ path }: Ask) => world.models.filter(({ brandId }) => String(brandId) === path.brand);

  api.get('/api/v1/vehicle/brand/:brand/series/listClassFiction', ask => {
    const found = new Map(modelsOf(ask).map(({ seriesCode }) => [platforms[seriesCode].id, platforms[seriesCode].name]));
    return [...found].map(([classFictionId, classFictionName]) => ({ classFictionId, classFictionName }));
  });

  api.get('/api/v1/vehicle/brand/:brand/series/:platform/listSeriesName', ask => {
    const found = modelsOf(ask).filter(({ seriesCode }) => platforms[seriesCode].id === ask.path.platform);
    return [...new Map(found.map(({ seriesId, seriesName }) => [seriesId, seriesName]))].map(([seriesId, seriesName]) => ({ seriesId, seriesName }));
  });

  api.post('/api/v1/channels/channel-items', ({ body }) => {
    const chosen = [body.aggregationPlatform, body.platform].filter(name => name);
    const found = channels.filter(names => chosen.every((name, level) => names[level] === name));
    return found.length ? [...new Set(found.map(names => names[chosen.length]))] : refuse(400, '没有这个渠道');
  });

  api.get('/api/v1/dealer-networks/:store/query-manage-system', () => manageSystem);

  /** The days of a range, if it has a start and an end. */
  function daysIn({ timeBegin, timeEnd }: Record<string, string | undefined>): Within {
    if (!epochOf(timeBegin ?? '') || !epochOf(timeEnd ?? '') || timeBegin! > timeEnd!) {
      return refuse(400, '请选择开始和结束日期');
    }
    return time => !!time && time >= timeBegin! && time <= timeEnd!;
  }

  api.post('/api/v1/market-funnel', ask => {
    const body = textsOf(ask.body);
    const platform = oneOf(body.channelType ?? '', {
      '': '', CREATE_BY_DEALER: '商家自建', COLLECT_PLATFORM: '集采平台', PLATFORM_OF_COMPANY: '自有平台', ARRIVE_STORE_NATURALLY: '自然到店',
    }, '渠道');
    const names = channels.filter(([first]) => !platform || first === platform).map(([, , child]) => child);
    return funnelOf({ stores: own(ask, listOf(body.dealerCode)), series: allSeries, channels: names }, daysIn(body));
  });

  api.post('/api/v2/market-funnel', ask => {
    const body = textsOf(ask.body);
    const period = body.timeType === 'normal' ? daysIn(body) : oneOf(body.timeType, {
      currentMonth: isIn(thisMonth()), nearly1Month: lastDays(30), nearly2Month: lastDays(60), nearly3Month: lastDays(90),
    }, '周期');
    if (body.manageSystemCode && body.manageSystemCode !== manageSystem.dealerCode) {
      return refuse(404, '没有这个管理体系');
    }
    const stores = body.manageSystemCode && !body.dealerCode ? world.stores.map(({ code }) => code) : own(ask, listOf(body.dealerCode));
    const cars = world.models.filter(({ brandId, seriesId, seriesCode }) =>
      (!body.brandId || String(brandId) === body.brandId) && (!body.seriesId || seriesId === body.seriesId)
      && (!body.classFictionId || platforms[seriesCode].id === body.classFictionId));
    const chosen = [body.aggregationPlatform, body.platform, body.channel];
    const names = channels.filter(levels => levels.every((name, level) => !chosen[level] || name === chosen[level])).map(([, , child]) => child);
    return funnelOf({ stores, series: [...new Set(cars.map(({ seriesName }) => seriesName))], channels: names }, period);
  });
}
