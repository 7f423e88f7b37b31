import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { thisMonth } from '../clock.ts';
import { coreKpis, type Whose } from '../figures.ts';
import { amountOf } from '../seed/insight.ts';
import type { World } from '../world.ts';

/** The core rate of each ranking. */
const core: Record<string, string> = {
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
    const drives = (whose: Whose) => world.testDrives.filter(drive => whose(drive) && drive.status && drive.startAt.startsWith(thisMonth()));
    const total = (low: number, high: number) => (whose: Whose): [number, number] =>
      [drives(whose).reduce((sum, { id }) => sum + amountOf(low, high, id, high), 0), drives(whose).length];
    switch (ask.path.kpi) {
      case 'test-drive-rate-rank':
        return ranking(ask, whose => {
          const visitors = world.customers.filter(row => whose(row) && row.firstVisitAt?.startsWith(thisMonth()));
          return [visitors.filter(({ id }) => drives(whose).some(({ customer }) => customer === id)).length, visitors.length];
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
    const count = (name: string, whole: number) => {
      const goal = Math.round(amountOf(whole, whole * 2, code, name) * part);
      const achieve = Math.round((goal * amountOf(35, name === 'orders' ? 140 : 90, code, kind, name)) / 100);
      return { goal, achieve, progressGoal: Math.round(goal * 0.6), taskGap: goal - achieve };
    };
    const ratio = (name: string, whole: number) => {
      const goal = amountOf(whole, whole * 2, code, name) + 0.5;
      const achieve = amountOf(whole / 2, whole * 2, code, kind, name);
      return { goal, achieve, goalFormat: `${goal}%`, achieveFormat: `${achieve}%`, taskGap: goal - achieve };
    };
    const own = {
      total: {
        arriveStoreNum: count('visits', 160), potentialNum: count('customers', 240),
        totalClueNumAndArriveStoreNaturallyNum: count('all', 400), potentialCloseDealRate: ratio('customers', 10),
      },
      offline: {
        arriveStoreNaturallyWithRecordingNum: { goal: 0, achieve: 6, progressGoal: 0, taskGap: -6 },
        passengerFlowWhoArriveStoreNaturallyNum: count('walkIns', 120), arriveStoreNaturallyWithRecordingRate: ratio('recorded', 40),
      },
      online: {
        totalClueNum: count('leads', 300), effectiveClueNum: count('valid', 200), firstArriveStoreWithClueNum: count('leadVisits', 80),
        firstArriveStoreWithClueRate: ratio('leadVisits', 20), clueEffectiveRate: ratio('valid', 30),
      },
    }[kind];
    return { saleOnlineProportion: share, closeDealNum: count('deals', 40), orderNum: count('orders', 50), closeDealRate: ratio('deals', 15), ...own };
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
