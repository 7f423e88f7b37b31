import { Component, DestroyRef, ElementRef, inject, input, model, output, signal, viewChild } from '@angular/core';
import { AppEvents } from '#services/events';
import type { Search } from './wireSearch';

const PAUSE = 800;

/** The search box above a list. It reports the text once the user pauses typing. */
@Component({ selector: 'sales-search', templateUrl: './salesSearch.html', styleUrl: './salesSearch.scss' })
export class SalesSearch {
  readonly placeholder = input('搜索');
  readonly term = model('');
  readonly backColor = input('#fff');
  readonly borderRadius = input('4px');
  /** Gets all that the outputs report, so that the page needs none of them. */
  readonly search = input<Search>();

  readonly outerFocus = output<string>();
  readonly outerSearch = output<string>();
  readonly outerClear = output();
  readonly outerCancel = output();

  protected readonly isSearch = signal(false);
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(AppEvents).on('setSearchFalse', () => this.close());
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
    this.outerFocus.subscribe(text => this.search()?.search(text));
    this.outerSearch.subscribe(text => this.search()?.search(text));
    this.outerClear.subscribe(() => this.search()?.search(''));
    this.outerCancel.subscribe(() => this.search()?.cancel());
  }

  protected open(): void {
    this.show(true);
    this.term.set('');
    setTimeout(() => this.focus(), 100);
  }

  protected type(event: Event): void {
    const text = (event.target as HTMLInputElement).value;
    this.term.set(text);
    if ((event as InputEvent).isComposing && !/android/i.test(navigator.userAgent)) {
      return; // these letters will become Chinese characters; Android marks all letters like that, so there it says nothing
    }
    clearTimeout(this.timer);
    this.timer = setTimeout(() => (this.term() || !text) && this.outerSearch.emit(text), PAUSE); // the page may have emptied the box
  }

  protected clear(): void {
    clearTimeout(this.timer);
    this.term.set('');
    this.focus();
    this.outerClear.emit();
  }

  protected cancel(): void {
    this.close();
    this.term.set('');
    this.outerCancel.emit();
  }

  private close(): void {
    clearTimeout(this.timer);
    this.show(false);
  }

  private show(open: boolean): void {
    this.isSearch.set(open);
    this.search()?.isOpen.set(open);
  }

  private focus(): void {
    this.field()?.nativeElement.focus();
  }
}
