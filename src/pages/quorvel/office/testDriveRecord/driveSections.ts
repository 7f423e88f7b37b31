import type { ApiResponse } from '#api/client';
import type { TestDriveRecord } from '#api/testDrives';
import { oneOpen } from '#components/foldSection';
import { pagedList } from '#data/pagedList';

/** The lists of today's and earlier test drives. At most one of them is open. */
export function driveSections(load: (mark: 0 | 1, pageNo: number) => Promise<ApiResponse>) {
  const listOf = (mark: 0 | 1) => pagedList<TestDriveRecord>(pageNo => load(mark, pageNo), { ends: 'empty' });
  const today = { label: '今日试驾', list: listOf(1), past: false };
  const sections = [today, { label: '历史记录', list: listOf(0), past: true }];
  return {
    sections,
    lists: sections.map(({ list }) => list),
    reload: () => sections.forEach(({ list }) => list.reload()),
    ...oneOpen(today),
  };
}
