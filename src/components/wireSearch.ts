import { inject, signal } from '@angular/core';
import { PageStack } from '#services/navigation/pageStack';

export interface SearchOptions {
  /** Runs before "取消" reloads, to reset what else the page filters by. */
  onCancel?: () => void;
  /** The user chooses rows, and a reload would drop the choice: so "取消" only reloads what was searched. */
  choosing?: boolean;
}

export type Search = ReturnType<typeof wireSearch>;

/** What is searched: one list, or several under tabs. */
interface Searched {
  reload(keyword: string): void;
  forget(): void;
}

/** Connects a `sales-search` with what it searches. The same text isn't searched for twice, but "取消" always reloads. Create it in a field. */
export function wireSearch(searched: Searched | ((keyword: string) => void), { onCancel, choosing }: SearchOptions = {}) {
  const apply = typeof searched === 'function' ? searched : searched.reload;
  const page = inject(PageStack);
  let keyword: string | undefined = '';
  const search = (text: string) => {
    const wanted = text.trim();
    if (wanted !== keyword) {
      keyword = wanted;
      apply(wanted);
    }
  };
  /**
   * Ends the search without a request. Rows and box still show it, but the next load goes without the keyword, and the next report of
   * the box searches even if the text is the same.
   */
  const forget = () => {
    if (keyword) {
      keyword = undefined;
    }
    if (typeof searched !== 'function') {
      searched.forget();
    }
  };
  return {
    /** Whether the box is open. Then no indicator may show, since it would take the focus from the box. */
    isOpen: signal(false),
    search,
    forget,
    /** For `ionViewWillEnter`: a visit to another page ends the search, a night doesn't, though the page is entered anew after it. */
    enter: () => page.atRest() || forget(),
    cancel() {
      onCancel?.();
      if (!choosing) {
        keyword = undefined;
      }
      search('');
    },
  };
}
