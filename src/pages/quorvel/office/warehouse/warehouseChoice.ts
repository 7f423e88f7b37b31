import { inject } from '@angular/core';
import { getDealerWarehouses } from '#api/stock';
import { figure } from '#data/figure';
import { LoadingService } from '#services/dialogs/loading';
import { pickOne } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';

/** Lets the user choose one of a dealer's warehouses. Returns its name, which is all that orders store. */
export function warehouseChoice() {
  const loading = inject(LoadingService);
  const warehouses = figure(getDealerWarehouses);
  const named = () => (warehouses() ?? []).filter(({ warehouseName }) => warehouseName);
  return {
    /** Loads them ahead of time. */
    load: warehouses.load,
    async pick(dealerCode: string): Promise<string | undefined> {
      if (!named().length) {
        await loading.during(warehouses.load(dealerCode));
      }
      if (!named().length) {
        toast.warn(warehouses.failed() ? '加载失败' : '没有可选择的仓库');
        return undefined;
      }
      return (await pickOne(named(), ({ warehouseName }) => warehouseName))?.warehouseName;
    },
  };
}
