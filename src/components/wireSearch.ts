import { inject, signal } from '@angular/core';
import { PageStack } from '#services/navigation/pageStack';

export interface SearchOptions {
  /** A tap into the box searches again for the text that is still in it. */
  resendOnFocus?: boolean;
  /** "取消" reloads even if nothing was searched for. */
  alwaysOnCancel?: boolean;
  /** Runs before "取消" reloads, to reset what else the page filters by. */
  onCancel?: () => void;
  /** Each report of the box searches, even if the text is the same: the rows may have changed. */
  always?: boolean;
  /** The text isn't trimmed. */
  raw?: boolean;
  /** The text that the page has searched for at its start, though the box is empty. */
  start?: string;
  /** The first tap into the box reloads, too, though nothing has been searched for. */
  onFirstFocus?: boolean;
}

export type Search = ReturnType<typeof wireSearch>;

/** What is searched: one list, or several under tabs. */
interface Searched {
  reload(keyword: string): void;
  forget(): void;
}

/** Connects a `sales-search` with what it searches. It leaves out reports of the box that wouldn't change anything. Create it in a field. */
export function wireSearch(searched: Searched | ((keyword: string) => void), options: SearchOptions = {}) {
  const apply = typeof searched === 'function' ? searched : searched.reload;
  const page = inject(PageStack);
  let keyword = options.onFirstFocus ? undefined : (options.start ?? '');
  const search = (text: string, always = options.always) => {
    const wanted = options.raw ? text : text.trim();
    if (always || wanted !== keyword) {
      keyword = wanted;
      apply(wanted);
    }
  };
  const forget = () => {
    keyword &&= undefined;
    if (typeof searched !== 'function') {
      searched.forget();
    }
  };
  return {
    /** Whether the box is open. Then no indicator may show, since it would take the focus from the box. */
    isOpen: signal(false),
    /**
     * Ends the search without a request. Rows and box still show it, but the next load goes without the keyword, and the next report of
     * the box searches even if the text is the same.
     */
    forget,
    /** For `ionViewWillEnter`: a visit to another page ends the search, a night doesn't, though the page is entered anew after it. */
    enter: () => page.atRest() || forget(),
    focus: (text: string) => (options.always || options.resendOnFocus || !text) && search(text),
    search: (text: string) => search(text),
    cancel() {
      options.onCancel?.();
      search('', options.alwaysOnCancel);
    },
  };
}
