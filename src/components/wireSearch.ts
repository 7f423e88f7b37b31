export interface SearchOptions {
  /** A focus searches for the text that still stands in the box. */
  resendOnFocus?: boolean;
  /** "取消" loads again even where nothing was searched for. */
  alwaysOnCancel?: boolean;
  /** The text isn't trimmed. */
  raw?: boolean;
  /** The text that the page searches for at first, though the box is empty. */
  start?: string;
}

export type Search = ReturnType<typeof wireSearch>;

/** Decides which reports of a `sales-search`, to which it is given, start a search. */
export function wireSearch(apply: (keyword: string) => void, options: SearchOptions = {}) {
  let keyword = options.start ?? '';
  const search = (text: string, always = false) => {
    const wanted = options.raw ? text : text.trim();
    if (always || wanted !== keyword) {
      keyword = wanted;
      apply(wanted);
    }
  };
  return {
    /** The page has dropped the search by itself. */
    forget: () => (keyword = ''),
    focus: (text: string) => (options.resendOnFocus || !text) && search(text),
    search: (text: string) => search(text),
    cancel: () => search('', options.alwaysOnCancel),
  };
}
