import { wireSearch } from './wireSearch';

it('searches once for each new text', () => {
  const apply = vi.fn();
  const search = wireSearch(apply);
  search.focus('');
  search.search(' 张 ');
  search.search('张');
  search.focus('张');
  search.cancel();
  search.cancel();
  expect(apply.mock.calls).toEqual([['张'], ['']]);
});

it('sends the text in the box again after the page has dropped the search', () => {
  const apply = vi.fn();
  const search = wireSearch(apply, { resendOnFocus: true, alwaysOnCancel: true });
  search.search('张');
  search.forget();
  search.focus('张');
  search.cancel();
  search.cancel();
  expect(apply.mock.calls).toEqual([['张'], ['张'], [''], ['']]);
});

it('loads at the first focus only, where that is wanted', () => {
  const apply = vi.fn();
  const search = wireSearch(apply, { onFirstFocus: true });
  search.focus('');
  search.focus('');
  search.cancel();
  expect(apply.mock.calls).toEqual([['']]);
});
