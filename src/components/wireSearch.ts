export interface SearchOptions {
  /** A focus searches for the text that still stands in the box. */
  resendOnFocus?: boolean;
  /** "取消" loads again even where nothing was searched for. */
  alwaysOnCancel?: boolean;
  /** The text isn't trimmed. */
  raw?: boolean;
}

/** Decides which reports of a `sales-search` start a search. Each function belongs to the output of its name. */
export function wireSearch(apply: (keyword: string) => void, options: SearchOptions = {}) {
  let keyword = '';
  const search = (text: string, always = false) => {
    const wanted = options.raw ? text : text.trim();
    if (always || wanted !== keyword) {
      keyword = wanted;
      apply(wanted);
    }
  };
  return {
    /** The text in force, for lists that load later. */
    get keyword() {
      return keyword;
    },
    /** The page has dropped the search by itself. */
    forget: () => (keyword = ''),
    focus: (text: string) => (options.resendOnFocus || !text) && search(text),
    search: (text: string) => search(text),
    cancel: () => search('', options.alwaysOnCancel),
  };
}
