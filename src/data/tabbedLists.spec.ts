import { TestBed } from '@angular/core/testing';
import { pagedList as createList } from './pagedList';
import { tabbedLists } from './tabbedLists';

const pagedList: typeof createList = (...how) => TestBed.runInInjectionContext(() => createList(...how));

/** Lists that write down what they are asked for. */
function listsOf(asked: string[]) {
  const list = (name: string) => pagedList<void>((_page, keyword) => {
    asked.push(`${name} ${keyword}`);
    return new Promise(() => {});
  });
  return tabbedLists([{ label: '今日', list: list('today') }, { label: '全部', list: list('all'), fresh: true }]);
}

it('loads a fresh tab only when it is selected, with the search in force', () => {
  const asked: string[] = [];
  const lists = listsOf(asked);
  lists.reload();
  lists.reload('张');
  lists.select(lists.tabs[1]);
  lists.reload('');
  lists.select(lists.tabs[0]);
  lists.reload();
  expect(asked).toEqual(['today ', 'today 张', 'all 张', 'today ', 'all ', 'today ']);
});

it('searches where it is told to, and loads without a search that is over', () => {
  const asked: string[] = [];
  const lists = listsOf(asked);
  lists.reloadAll('张');
  lists.tabs[1].list.refresh({ complete() {} });
  lists.forget();
  lists.select(lists.tabs[1]);
  expect(asked).toEqual(['today 张', 'all 张', 'all 张', 'all ']);
});
