import { inject } from '@angular/core';
import { LoadingService } from '#services/questions/loading';
import { pickRegion, type RegionChoice } from '#services/questions/pickers';
import { ToastService } from '#services/questions/toast';
import { storedStore } from '#services/session/sessionStore';
import { getOutsideRegions } from '../leads';
import { getRegions } from '../lookups';
import { figure } from './figure';

const outsideRegions = () => getOutsideRegions(storedStore()?.code ?? '');

/**
 * Lets the user choose a region, with `outside` one outside the store's own area. A page makes its own, as a field, and may ask
 * for the regions ahead of time.
 */
export function regionChoice({ outside }: { outside?: boolean } = {}) {
  const loading = inject(LoadingService);
  const toast = inject(ToastService);
  const regions = figure(outside ? outsideRegions : getRegions);
  return {
    load: (): Promise<void> => regions.load(),
    async choose(options: Parameters<typeof pickRegion>[1]): Promise<RegionChoice | undefined> {
      if (!regions()) {
        await loading.during(regions.load(), '');
      }
      const tree = regions();
      if (!tree) {
        toast.error('网络异常');
      }
      return tree && pickRegion(tree, options);
    },
  };
}
