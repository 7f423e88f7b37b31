import { inject } from '@angular/core';
import { firstDayOfMonthString, todayString } from '#services/dates';
import { FilterDrawer, type FilterResult, type ScreenParamData } from '#services/navigation/filter';

/** The filter of a month's list. The drawer starts with the dates of this month, but only a confirmed filter is sent. */
export function monthFilter(sections: ScreenParamData) {
  const drawer = inject(FilterDrawer);
  let filter: FilterResult | undefined;
  return {
    chosen: () => filter,
    /** Returns the filter if the user confirms it. */
    async open(): Promise<FilterResult | undefined> {
      const { startTime, endTime, followQry } = filter?.screenData ?? {};
      const confirmed = await drawer.openFilter(sections, {
        screenData: { startTime: startTime || firstDayOfMonthString(), endTime: endTime || todayString(), followQry },
        carInfo: sections.brandList ? undefined : filter?.carInfo, // the drawer with brands doesn't keep the vehicle
      });
      filter = confirmed ?? filter;
      return confirmed;
    },
  };
}
