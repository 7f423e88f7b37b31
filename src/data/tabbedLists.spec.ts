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

it('searches the shown tab, and the others once they are shown', async () => {
  const asked: string[] = [];
  const list = (name: string, hasNextPage: boolean) => pagedList<string>(async (page, keyword) => {
    asked.push(`${name}${page} ${keyword}`);
    return { code: 200, msg: '', data: { list: [keyword], hasNextPage } };
  }, { more: 'hasNext' });
  const lists = tabbedLists([{ label: '已通过', list: list('a', false) }, { label: '退车中', list: list('b', true) }, { label: '已退车', list: list('c', false) }]);
  const answered = () => new Promise(resolve => setTimeout(resolve));
  const [a, b, c] = lists.tabs;
  lists.reload();
  await answered();
  lists.reloadShown('王');
  lists.reloadShown('');
  expect([b, c].map(tab => tab.list.stale())).toEqual([false, false]);
  lists.reloadShown('张');
  expect(b.list.rows()).toEqual(['']);
  lists.select(b);
  lists.select(c);
  await answered();
  expect([a, b, c].map(tab => tab.list.rows())).toEqual([['张'], ['张'], ['张']]);
  lists.reloadShown('王', a);
  expect(lists.shown()).toBe(a);
  expect(asked).toEqual(['a1 ', 'b1 ', 'c1 ', 'a1 王', 'a1 ', 'a1 张', 'b1 张', 'c1 张', 'a1 王']);
});

it('searches where it is told to, and loads without a search that is over', () => {
  const asked: string[] = [];
  const lists = listsOf(asked);
  lists.reloadAll('张');
  lists.reloadShown('王');
  lists.tabs[1].list.refresh({ complete() {} });
  lists.forget();
  lists.select(lists.tabs[1]);
  expect(asked).toEqual(['today 张', 'all 张', 'today 王', 'all 王', 'all ']);
});
