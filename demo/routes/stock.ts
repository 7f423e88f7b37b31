import { refuse, type Api, type Ask } from '../api.ts';
import { stockAges, stockFigures } from '../figures.ts';
import { pageOf } from '../paging.ts';
import type { World } from '../world.ts';

/** The cars of the stores. */
export function stock(api: Api, world: World) {
  /** The stores that a figure is about: this one, those of the user, or all dealers. */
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

  api.get('/api/vexa/allocation/dealerInfo', ({ query }) => {
    const others = world.dealers.filter(({ code }) => code !== query.selfDealerCode);
    const found = others.filter(({ code, name }) => `${code} ${name}`.includes(query.dealerCode ?? ''));
    const { list, total } = pageOf(found, query.pageNum, query.limit);
    return { rows: list.map(({ code, name }) => ({ dealerCode: code, companySimplename: name })), total };
  });
}
