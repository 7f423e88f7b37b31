import { pagedList } from './pagedList';
import { tabbedLists } from './tabbedLists';

it('loads a fresh tab only when it is selected, with the search in force', () => {
  const asked: string[] = [];
  const list = (name: string) => pagedList<void>((_page, keyword) => {
    asked.push(`${name} ${keyword}`);
    return new Promise(() => {});
  });
  const lists = tabbedLists([{ label: '今日', list: list('today') }, { label: '全部', list: list('all'), fresh: true }]);
  lists.reload();
  lists.reload('张');
  lists.select(lists.tabs[1]);
  lists.reload('');
  lists.select(lists.tabs[0]);
  lists.reload();
  expect(asked).toEqual(['today ', 'today 张', 'all 张', 'today ', 'all ', 'today ']);
});
