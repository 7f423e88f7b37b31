import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { monthPassed } from '../clock.ts';
import { coreKpis, happened, isOnline, type CoreKpi, type Counted, type Whose } from '../figures.ts';
import { amountOf, salesGoal } from '../seed/insight.ts';
import type { World } from '../world.ts';

/** The core rate of each ranking. */
const core: Record<string, CoreKpi> = {
  'potential-close-deal-rate-rank': 'potentialCloseDealRate',
  'close-deal-rate-rank': 'closeDealRate',
  'first-arrive-store-with-clue-rate-rank': 'firstArriveStoreWithClueRate',
  'clue-effective-rate-rank': 'clueEffectiveRate',
  'arrive-store-naturally-with-recording-rate-rank': 'firstArriveStoreNaturallyWithRecordingRate',
};

const kinds = ['total', 'offline', 'online'];

/** The staff's rankings, and the stores' sale goals. */
export function performance(api: Api, world: World) {
  /** Ranks all consultants of the store, also those without a record this month. */
  function ranking({ store }: Ask, partsOf: (whose: Whose) => [number, number], format: (part: number, whole: number) => string) {
    return world.people
      .filter(({ roles }) => roles[store.code]?.includes('sales_vehicle'))
      .map(person => ({ person, parts: partsOf(row => row.store === store.code && row.consultant === person.unionId) }))
      .sort((a, b) => (b.parts[0] / b.parts[1] || 0) - (a.parts[0] / a.parts[1] || 0))
      .map(({ person, parts: [molecule, denominator] }, row) => ({
        rank: row + 1, consultantName: person.name, position: row === 4 ? null : person.post,
        formatRate: format(molecule, denominator), molecule, denominator,
      }));
  }
  const rate = (part: number, whole: number) => `${whole ? Math.round((part / whole) * 100) : 0}%`;
  const average = (part: number, whole: number) => (whole ? (part / whole).toFixed(1) : '0');

  api.post('/api/v1/kpi/core/:kpi', ask => {
    const { kpi } = ask.path;
    const name = Object.hasOwn(core, kpi) ? core[kpi] : refuse(404, '没有这个指标');
    const { timeBegin, timeEnd } = textsOf(ask.body);
    return timeBegin && timeEnd ? ranking(ask, whose => coreKpis(world, whose)[name], rate) : refuse(400, '请选择时间');
  });

  api.post('/api/v1/kpi/2nd/:kpi', ask => {
    const total = (low: number, high: number) => (whose: Whose): [number, number] => {
      const { drives } = happened(world, whose);
      return [drives.reduce((sum, { id }) => sum + amountOf(low, high, id, high), 0), drives.length];
    };
    switch (ask.path.kpi) {
      case 'test-drive-rate-rank':
        return ranking(ask, whose => {
          const { arrived, drives } = happened(world, whose);
          return [arrived.filter(({ id }) => drives.some(({ customer }) => customer === id)).length, arrived.length];
        }, rate);
      case 'avg-test-drive-duration-rank':
        return ranking(ask, total(12, 45), average);
      case 'avg-test-drive-mileage-rank':
        return ranking(ask, total(4, 20), average);
      default:
        return refuse(404, '没有这个指标');
    }
  });

  const shareOf = (store: string) => world.onlineShares[store] ?? 0.3;

  api.get('/api/v1/sale-goals/:kind/:store/dlr', ({ path: { kind }, store: { code } }) => {
    if (!kinds.includes(kind)) {
      return refuse(404, '没有这种目标');
    }
    const share = shareOf(code);
    const part = kind === 'total' ? 1 : kind === 'online' ? share : 1 - share;
    const isMeant = (row: Counted) => row.store === code && (kind === 'total' || isOnline(world, row) === (kind === 'online'));
    const { leads, valid, customers, arrived, walkIns, orders, sold } = happened(world, isMeant);
    const rates = coreKpis(world, isMeant);
    /** What has been achieved, and a goal of so many for each car that is to be sold. */
    const count = ({ length: achieve }: unknown[], perCar: number) => {
      const goal = Math.round(salesGoal([code]) * part * perCar);
      return { goal, achieve, progressGoal: Math.round(goal * monthPassed()), taskGap: goal - achieve };
    };
    const ratio = (name: CoreKpi, goal: number) => {
      const [achieved, whole] = rates[name];
      const achieve = whole ? Math.round((achieved / whole) * 100) : 0;
      return { goal, achieve, goalFormat: `${goal}%`, achieveFormat: `${achieve}%`, taskGap: goal - achieve };
    };
    const own = {
      total: {
        arriveStoreNum: count(arrived, 1.5), potentialNum: count(customers, 3),
        totalClueNumAndArriveStoreNaturallyNum: count([...leads, ...walkIns], 15), potentialCloseDealRate: ratio('potentialCloseDealRate', 20.5),
      },
      offline: {
        arriveStoreNaturallyWithRecordingNum: count(walkIns.filter(({ customer }) => customer), 0),
        passengerFlowWhoArriveStoreNaturallyNum: count(walkIns, 15),
        arriveStoreNaturallyWithRecordingRate: ratio('firstArriveStoreNaturallyWithRecordingRate', 12.5),
      },
      online: {
        totalClueNum: count(leads, 12), effectiveClueNum: count(valid, 3), firstArriveStoreWithClueNum: count(arrived, 1),
        firstArriveStoreWithClueRate: ratio('firstArriveStoreWithClueRate', 24.5), clueEffectiveRate: ratio('clueEffectiveRate', 30.5),
      },
    }[kind];
    return { saleOnlineProportion: share, closeDealNum: count(sold, 1), orderNum: count(orders, 3), closeDealRate: ratio('closeDealRate', 18.5), ...own };
  });

  api.post('/api/v1/dealer/:store/sale-goal-configs', ({ store, roles, body }) => {
    const [, digits] = /^(\d+)%$/.exec(String(body.saleOnlineProportion)) ?? [];
    if (!roles.includes('sales_manager')) {
      return refuse(403, '只有销售经理可以修改占比');
    }
    if (!digits || Number(digits) > 100) {
      return refuse(400, '占比须在0%到100%之间');
    }
    world.onlineShares[store.code] = Number(digits) / 100;
  });

  api.get('/api/v1/sale-goals/:store/list-consultants', ({ store }) =>
    world.people.filter(({ roles }) => roles[store.code]?.includes('sales_vehicle')).map(({ unionId, name, post }) => ({
      dealerCode: store.code, dealerName: store.name, dealerShortName: store.name, postName: post, unionId, userName: name,
    })));
}
