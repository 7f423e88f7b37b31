import { TestBed } from '@angular/core/testing';
import { AppEvents } from '#services/events';
import { SalesSearch } from './salesSearch';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

function searchBox() {
  const fixture = TestBed.createComponent(SalesSearch);
  const heard: string[] = [];
  const { outerFocus, outerSearch, outerClear, outerCancel } = fixture.componentInstance;
  outerFocus.subscribe(text => heard.push(`focus ${text}`));
  outerSearch.subscribe(text => heard.push(`search ${text}`));
  outerClear.subscribe(() => heard.push('clear'));
  outerCancel.subscribe(() => heard.push('cancel'));
  document.body.append(fixture.nativeElement);

  const find = <T extends HTMLElement>(selector: string) => fixture.nativeElement.querySelector(selector) as T;
  const wait = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    fixture.detectChanges();
  };
  const tap = (selector: string) => {
    find(selector).click();
    fixture.detectChanges();
  };
  const type = (text: string, event: Event = new InputEvent('input')) => {
    find<HTMLInputElement>('input').value = text;
    find('input').dispatchEvent(event);
    fixture.detectChanges();
  };
  fixture.detectChanges();
  return { fixture, heard, find, wait, tap, type };
}

it('searches once typing has paused', () => {
  const { heard, find, wait, tap, type } = searchBox();
  tap('button');
  wait(100);
  expect(document.activeElement).toBe(find('input'));
  ['恒', '恒川', '恒川汽'].forEach(text => {
    type(text);
    wait(700);
  });
  type('恒川汽che', new InputEvent('input', { isComposing: true }));
  wait(100);
  expect(heard).toEqual(['focus ', 'search 恒川汽']);
  type('');
  wait(800);
  expect(heard.at(-1)).toBe('search ');
});

it.each<[how: string, end: (box: ReturnType<typeof searchBox>) => void, heard: string[], open: boolean]>([
  ['the clear mark', box => box.tap('.clear'), ['clear'], true],
  ['"取消"', box => box.tap('.cancel'), ['cancel'], false],
  ['a change of tab', () => TestBed.inject(AppEvents).publish('setSearchFalse'), [], false],
])('%s drops the waiting search', (_how, end, heard, open) => {
  const box = searchBox();
  box.tap('button');
  box.type('恒川');
  end(box);
  box.wait(2000);
  expect(box.heard.filter(event => !event.startsWith('focus'))).toEqual(heard);
  expect(!!box.find('input')).toBe(open);
});

it('is silent once its page is gone', () => {
  const { fixture, heard, tap, type } = searchBox();
  tap('button');
  type('恒川');
  fixture.destroy();
  vi.advanceTimersByTime(2000);
  expect(heard).toEqual([]);
});
