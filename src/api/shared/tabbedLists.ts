import { signal } from '@angular/core';
import type { PagedList } from './pagedList';

export interface ListTab<Row> {
  label: string;
  list: PagedList<Row>;
  /** Loads whenever it is selected, and not before. */
  fresh?: boolean;
  /** The label goes without the list's total. */
  uncounted?: boolean;
}

/** Lists under tabs, of which one is shown. */
export function tabbedLists<Row>(tabs: ListTab<Row>[]) {
  const shown = signal(tabs[0]);
  let keyword = '';
  return {
    tabs,
    shown: shown.asReadonly(),
    /** Without a keyword the one in force stays. */
    reload(text = keyword) {
      keyword = text;
      tabs.filter(tab => !tab.fresh || tab === shown()).forEach(({ list }) => list.reload(text));
    },
    select(tab: ListTab<Row>) {
      shown.set(tab);
      if (tab.fresh) {
        tab.list.reload(keyword);
      }
    },
  };
}
