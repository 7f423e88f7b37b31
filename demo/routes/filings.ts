/*
 * Lets stores apply for approval of their own site or a warehouse, and lets the maker decide
 * through the auditFiling step. Both kinds of application go through file, which checks the
 * position and keeps at most one filing for each site. A filing waits in toAudit until the step
 * sets its state; until then a new application for the same site is turned away, and afterwards it
 * replaces the old one.
 */
import { FilingStatus } from '#services/codes';
import { refuse, Reply, type Api, type Ask } from '../api.ts';
import { now } from '../clock.ts';
import type { Filing } from '../records.ts';
import { warehouses } from '../seed/vehicles.ts';
import { ownStore, warehouseCode } from '../stockScope.ts';
import type { World } from '../world.ts';

const states: Record<number, string> = {
  [FilingStatus.toAudit]: '待审核', [FilingStatus.rejected]: '已驳回', [FilingStatus.done]: '备案成功',
};

/** Filings of stores and warehouses with their positions, which the maker audits. */
export function filings(api: Api, world: World) {
  // Without a warehouse this finds the store's own filing, since such filings have warehouse
  // undefined.
  const filingOf = (store: string, warehouse?: string) => world.filings.find(row => row.store === store && row.warehouse === warehouse);
  const placeOf = (code: string) => {
    const { city, county } = world.stores.find(store => store.code === code)!;
    return `${city}${county}汽车大道1号`;
  };

  /** Stores a filing. Returns whether an earlier one is still waiting for its audit. */
  function file({ query }: Ask, store: string, longitude?: string, warehouse?: string): boolean {
    // A missing coordinate becomes NaN and an empty one 0; both count as no position. So does a
    // real coordinate of exactly 0.
    if (!Number(longitude) || !Number(query.latitude)) {
      return refuse(400, '没有定位，请到现场申请');
    }
    const earlier = filingOf(store, warehouse);
    // The waiting filing stays untouched, and the new explanation is not stored.
    if (earlier?.state === FilingStatus.toAudit) {
      return true;
    }
    const filed: Filing = { store, warehouse, state: FilingStatus.toAudit, explain: query.applyExplain ?? '', at: now() };
    // Drops the decided filing, if there is one, so that filingOf finds the new one.
    world.filings = [...world.filings.filter(row => row !== earlier), filed];
    return false;
  }

  api.get('/api/vexa/branchesRecord', ask => {
    const store = ownStore(ask, ask.query.dealerCode);
    const filing = filingOf(store);
    return filing && { date: filing.at, auditState: states[filing.state], applyExplain: filing.explain, operateAddress: placeOf(store) };
  });

  api.get('/api/vexa/branchesRecord/confirmBranchesRecordService', ask => {
    const store = ownStore(ask, ask.query.dealerCode);
    // This store is answered with code 300 before anything is filed, so it can't get a filing of
    // its own by this route.
    if (store === 'S04') {
      return new Reply({ code: 300, msg: '中台没有该门店' });
    }
    // This route takes the longitude from the parameter precision, unlike the one for warehouses.
    return file(ask, store, ask.query.precision) ? new Reply({ code: 901, msg: '还有数据未审核' }) : null;
  });

  api.get('/api/vexa/branchesRecord/searchWarehouseService', ask => {
    const store = ownStore(ask, ask.query.dealerCode);
    return warehouses.map((name, row) => {
      // A warehouse without a filing gets null in each of these fields. The defaults also turn the
      // undefined remark of an undecided filing into null.
      const { state = null, explain = null, remark = null, at = null } = filingOf(store, name) ?? {};
      return {
        dealer_code: store, warehouse_code: warehouseCode(store, row), warehouse_name: name, address: row === 2 ? null : placeOf(store),
        apply_explain: explain, audit_state: state && String(state), audit_remark: remark, created_at: at,
      };
    });
  });

  api.get('/api/vexa/branchesRecord/confirmWarehouseService', ask => {
    const store = ownStore(ask, ask.query.dealerCode);
    // Codes are derived from the store and the position in the list, so the name is found by
    // computing them again. Reordering warehouses would change which one a code means.
    const name = warehouses.find((_, row) => warehouseCode(store, row) === ask.query.warehouseCode) ?? refuse(404, '没有找到该仓库');
    return new Reply({ err: file(ask, store, ask.query.longitude, name) ? '该仓库还有申请未审核' : '' });
  });

  // Joins store and warehouse into one text. The list of open filings and happen must both use it,
  // or a chosen filing would not be found again.
  const idOf = ({ store, warehouse = '' }: Filing) => store + warehouse;
  api.step('auditFiling', {
    label: '审核备案',
    open: () => world.filings.filter(({ state }) => state === FilingStatus.toAudit)
      .map(row => ({ id: idOf(row), text: `${row.store} ${row.warehouse ?? '网点'}` })),
    values: { [FilingStatus.done]: '通过', [FilingStatus.rejected]: '驳回' },
    happen(id, value) {
      const filing = world.filings.find(row => idOf(row) === id)!;
      // Values arrive as text because they are object keys, hence the conversion. Approval sets
      // the remark to undefined.
      const state = Number(value);
      Object.assign(filing, { state, remark: state === FilingStatus.rejected ? '定位与地址不符' : undefined });
    },
  });
}
