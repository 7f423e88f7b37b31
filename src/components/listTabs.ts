import { Component, ElementRef, inject, input, model, Signal } from '@angular/core';

export interface Tab {
  label: string;
  list?: { total: Signal<number | undefined> };
  uncounted?: boolean;
}

/** The tabs above a list. While a tab's list has rows, their number follows the label. */
@Component({
  selector: 'list-tabs',
  template: `
    @for (tab of tabs(); track tab) {
      <button type="button" role="tab" [attr.aria-selected]="tab === shown()" (click)="select(tab)">
        {{ tab.label }}
        @if (!tab.uncounted && tab.list?.total(); as total) {
          <small>{{ total }}</small>
        }
      </button>
    }
  `,
  styleUrl: './listTabs.scss',
  host: { role: 'tablist' },
})
export class ListTabs<T extends Tab> {
  readonly tabs = input.required<readonly T[]>();
  readonly shown = model.required<T>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected select(tab: T): void {
    if (tab !== this.shown()) {
      void this.element.closest('.ion-page')?.querySelector('ion-content')?.scrollToTop();
      this.shown.set(tab);
    }
  }
}
