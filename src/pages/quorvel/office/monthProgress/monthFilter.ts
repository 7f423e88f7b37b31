import { inject } from '@angular/core';
import { firstDayOfMonthString, todayString } from '#services/dates';
import { FilterDrawer, type FilterResult, type ScreenParamData } from '#services/navigation/filter';

/** The filter of a month's list. The drawer begins with the month so far, but requests carry no dates until it was confirmed. */
export function monthFilter(sections: ScreenParamData) {
  const drawer = inject(FilterDrawer);
  const [firstDay, today] = [firstDayOfMonthString(), todayString()];
  let filter: FilterResult | undefined;
  return {
    chosen: () => filter,
    /** Answers what was confirmed. */
    async open(): Promise<FilterResult | undefined> {
      const { startTime, endTime, followQry } = filter?.screenData ?? {};
      const confirmed = await drawer.openFilter(sections, {
        screenData: { startTime: startTime || firstDay, endTime: endTime || today, followQry },
        carInfo: sections.brandList ? undefined : filter?.carInfo, // beside the brands the vehicle is chosen anew each time
      });
      filter = confirmed ?? filter;
      return confirmed;
    },
  };
}
