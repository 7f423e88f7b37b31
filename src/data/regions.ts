import { getOutsideRegions } from '#api/leads';
import { getRegions } from '#api/lookups';
import { pickRegion, type RegionChoice } from '#services/dialogs/pickers';
import { storedStore } from '#services/session/sessionStore';
import { figure, whenNeeded } from './figure';

const outsideRegions = () => getOutsideRegions(storedStore()?.code ?? '');

/**
 * Lets the user choose a region; with `outside` from those outside the store's own area. Create it in a field of the page. `load` gets the
 * regions ahead of time.
 */
export function regionChoice({ outside }: { outside?: boolean } = {}) {
  const regions = figure(outside ? outsideRegions : getRegions);
  const needed = whenNeeded(regions);
  return {
    load: regions.load,
    async choose(options: Parameters<typeof pickRegion>[1]): Promise<RegionChoice | undefined> {
      const tree = await needed();
      return tree && pickRegion(tree, options);
    },
  };
}
