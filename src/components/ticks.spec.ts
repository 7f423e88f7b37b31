import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TickBox, ticks } from './ticks';

it('ticks go with their rows, and "全选" takes only those held that can be ticked', () => {
  const rowsOf = (...ids: number[]) => ids.map(id => ({ id }));
  const list = signal(rowsOf(1, 2, 3));
  const stale = signal(false);
  const boxes = ticks({ rows: list, stale }, ({ id }) => id !== 2);
  const ticked = () => boxes.rows().map(({ id }) => id);

  boxes.set(list()[2], true);
  boxes.set(list()[0], true);
  expect(ticked()).toEqual([1, 3]);
  boxes.set(list()[0], false);
  expect(ticked()).toEqual([3]);

  boxes.setAll(true);
  expect([ticked(), boxes.all()]).toEqual([[1, 3], true]);
  stale.set(true);
  expect([ticked(), boxes.all(), boxes.has(list()[0])]).toEqual([[], false, false]);
  stale.set(false);
  list.update(rows => [...rows, ...rowsOf(4)]);
  expect([ticked(), boxes.all()]).toEqual([[1, 3], false]);
  list.set(rowsOf(1, 3));
  expect(ticked()).toEqual([]);
  boxes.setAll(true);
  boxes.setAll(false);
  expect(ticked()).toEqual([]);
});

it('"全选" stays unticked where no row can be ticked', async () => {
  @Component({ template: '<tick-box [checked]="boxes.all()" (checkedChange)="boxes.setAll($event)" />', imports: [TickBox] })
  class Page {
    protected readonly boxes = ticks({ rows: signal([{}]) }, () => false);
  }
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  const box: HTMLInputElement = fixture.nativeElement.querySelector('input');
  box.click();
  await vi.waitFor(() => expect(box.checked).toBe(false));
});
