import { computed, signal } from '@angular/core';
import type { PagedList } from './pagedList';

export interface ListTab<Row> {
  label: string;
  list: PagedList<Row>;
  /** Loads whenever it is selected, and with the other tabs only while it is shown. */
  fresh?: boolean;
  /** The label goes without the list's total. */
  uncounted?: boolean;
}

/** Lists under tabs, of which one is shown. */
export function tabbedLists<Row, Tab extends ListTab<Row> = ListTab<Row>>(tabs: Tab[]) {
  const shown = signal(tabs[0]);
  const current = computed(() => tabs.filter(tab => !tab.fresh || tab === shown()).map(({ list }) => list));
  let keyword = '';
  return {
    tabs,
    shown: shown.asReadonly(),
    /** The lists that load together, such as by a pull. */
    current,
    /** Without a keyword the search in force stays. */
    reload(text = keyword) {
      keyword = text;
      current().forEach(list => list.reload(text));
    },
    /** Also the fresh tabs that aren't shown. */
    reloadAll(text = keyword) {
      keyword = text;
      tabs.forEach(({ list }) => list.reload(text));
    },
    /** Drops the search without a request: what loads from now on goes without it. */
    forget() {
      keyword = '';
      tabs.forEach(({ list }) => list.forget());
    },
    select(tab: Tab) {
      shown.set(tab);
      if (tab.fresh) {
        tab.list.reload(keyword);
      }
    },
  };
}
