import { inject } from '@angular/core';
import { firstDayOfMonthString, todayString } from '#services/dates';
import { FilterDrawer, type FilterResult, type ScreenParamData } from '#services/navigation/filter';

/**
 * The filter of a month's list, which `reload` loads again once the user has confirmed it. The drawer starts with the dates of this month, but
 * only a confirmed filter is sent.
 */
export function monthFilter(sections: ScreenParamData, reload: (filter: FilterResult) => void) {
  const drawer = inject(FilterDrawer);
  let chosen: FilterResult | undefined;
  return {
    chosen: () => chosen,
    async open(): Promise<void> {
      const { startTime, endTime, followQry } = chosen?.screenData ?? {};
      const confirmed = await drawer.openFilter(sections, {
        screenData: { startTime: startTime || firstDayOfMonthString(), endTime: endTime || todayString(), followQry },
        carInfo: sections.brandList ? undefined : chosen?.carInfo, // the drawer with brands doesn't keep the vehicle
      });
      if (confirmed) {
        chosen = confirmed;
        reload(confirmed);
      }
    },
  };
}
