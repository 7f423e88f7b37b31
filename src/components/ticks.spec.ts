import { signal } from '@angular/core';
import { ticks } from './ticks';

it('ticks go with their rows, and "全选" takes only those held that can be ticked', () => {
  const rowsOf = (...ids: number[]) => ids.map(id => ({ id }));
  const list = signal(rowsOf(1, 2, 3));
  const boxes = ticks(list, ({ id }) => id !== 2);
  const ticked = () => boxes.rows().map(({ id }) => id);

  boxes.set(list()[2], true);
  boxes.set(list()[0], true);
  expect(ticked()).toEqual([1, 3]);
  boxes.set(list()[0], false);
  expect(ticked()).toEqual([3]);

  boxes.setAll(true);
  list.update(rows => [...rows, ...rowsOf(4)]);
  expect(ticked()).toEqual([1, 3]);
  list.set(rowsOf(1, 3));
  expect(ticked()).toEqual([]);
  boxes.setAll(true);
  boxes.setAll(false);
  expect(ticked()).toEqual([]);
});
