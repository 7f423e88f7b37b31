import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PageStack } from '#services/navigation/pageStack';
import { wireSearch as create } from './wireSearch';

const atRest = signal(true);

const wireSearch: typeof create = (...how) => TestBed.runInInjectionContext(() => create(...how));

beforeEach(() => TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: { atRest } }] }));

it.each([[false, ['张', '', '']], [true, ['张', '']]])(
  'searches once for each new text, and once more when the user cancels, unless that drops a choice (%s)', (choosing, texts) => {
    const apply = vi.fn();
    const search = wireSearch(apply, { choosing });
    search.search('');
    search.search(' 张 ');
    search.search('张');
    search.cancel();
    search.cancel();
    expect(apply.mock.calls.flat()).toEqual(texts);
  },
);

it('sends the text in the box again after a visit to another page, which ends the search, but not after a night', () => {
  const apply = vi.fn();
  const search = wireSearch(apply);
  search.search('张');
  search.enter();
  search.search('张');
  expect(apply.mock.calls).toEqual([['张']]);
  atRest.set(false);
  search.enter();
  search.search('张');
  search.enter();
  search.cancel(); // the rows are still those of the search
  expect(apply.mock.calls).toEqual([['张'], ['张'], ['']]);
});
