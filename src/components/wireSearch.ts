export interface SearchOptions {
  /** A focus searches for the text that still stands in the box. */
  resendOnFocus?: boolean;
  /** "取消" loads again even where nothing was searched for. */
  alwaysOnCancel?: boolean;
  /** What else "取消" ends, before it loads. */
  onCancel?: () => void;
  /** The text isn't trimmed. */
  raw?: boolean;
  /** The text that the page searches for at first, though the box is empty. */
  start?: string;
  /** The first focus loads, too, though nothing has been searched for. */
  onFirstFocus?: boolean;
}

export type Search = ReturnType<typeof wireSearch>;

/** What is searched: one list, or several under tabs. */
interface Searched {
  reload(keyword: string): void;
  forget(): void;
}

/** Decides which reports of a `sales-search`, to which it is given, start a search in a list or what else `apply` does. */
export function wireSearch(searched: Searched | ((keyword: string) => void), options: SearchOptions = {}) {
  const apply = typeof searched === 'function' ? searched : searched.reload;
  let keyword = options.onFirstFocus ? undefined : (options.start ?? '');
  const search = (text: string, always = false) => {
    const wanted = options.raw ? text : text.trim();
    if (always || wanted !== keyword) {
      keyword = wanted;
      apply(wanted);
    }
  };
  return {
    /**
     * The search is over, though rows and box still show it: what loads the list goes without it, and the next text that
     * the box reports loads, be it the same.
     */
    forget() {
      keyword &&= undefined;
      if (typeof searched !== 'function') {
        searched.forget();
      }
    },
    focus: (text: string) => (options.resendOnFocus || !text) && search(text),
    search: (text: string) => search(text),
    cancel() {
      options.onCancel?.();
      search('', options.alwaysOnCancel);
    },
  };
}
