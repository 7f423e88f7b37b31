import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PageStack } from '#services/navigation/pageStack';
import { wireSearch as create } from './wireSearch';

const atRest = signal(true);

const wireSearch: typeof create = (...how) => TestBed.runInInjectionContext(() => create(...how));

beforeEach(() => TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: { atRest } }] }));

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

it('sends the text in the box again after a visit to another page, which ends the search, but not after a night', () => {
  const apply = vi.fn();
  const search = wireSearch(apply, { resendOnFocus: true, alwaysOnCancel: true });
  search.search('张');
  search.enter();
  search.focus('张');
  expect(apply.mock.calls).toEqual([['张']]);
  atRest.set(false);
  search.enter();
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
