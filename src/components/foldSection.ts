import { afterNextRender, booleanAttribute, Component, ElementRef, inject, input, output, signal } from '@angular/core';

/** For parts of a page of which at most one is open. Opening one closes the other. */
export function oneOpen<Part>(first?: Part) {
  const open = signal(first);
  return {
    isOpen: (part: Part) => open() === part,
    toggle: (part: Part) => open.update(shown => (shown === part ? undefined : part)),
  };
}

/**
 * A part of a page with a heading that opens and closes it. The page keeps which one is open.
 * Content with the attribute `beside` stands in the heading.
 */
@Component({
  selector: 'fold-section',
  template: `
    <header>
      <button type="button" [attr.aria-expanded]="open()" (click)="toggle()">
        {{ label() }}{{ total() === undefined ? '' : '（' + total() + '）' }}
        <i></i>
      </button>
      <ng-content select="[beside]" />
    </header>
    @if (open()) {
      <ng-content />
    }
  `,
  styles: `
    :host { display: block; }
    :host(.pinned) { position: sticky; z-index: 2; inset-block: calc(var(--above) * var(--touch)) calc(var(--below) * var(--touch)); box-shadow: 0 -1px var(--line); }
    :host(.pinned:last-child) { box-shadow: 0 -1px var(--line), 0 var(--padding-bottom) var(--card); } /* nothing shows below it */
    header { display: flex; border-bottom: 1px solid var(--line); background: var(--card); }
    button {
      display: flex; flex: 1; gap: var(--gap-small); align-items: center; min-height: var(--touch); padding: 0 var(--gap);
      font-size: var(--size-large); text-align: start;
    }
    i { margin-left: auto; border: solid var(--text-soft); border-width: 0 0.16rem 0.16rem 0; padding: 0.32rem; transform: rotate(45deg); }
    [aria-expanded='true'] i { transform: rotate(225deg); }
  `,
  host: { '[class.pinned]': 'pinned() && !open()' },
})
export class FoldSection {
  readonly label = input.required<string>();
  /** Shown after the label as soon as it is known. */
  readonly total = input<number>();
  readonly open = input.required<boolean>();
  /** Keeps the heading of the closed part in sight. If the user opens it, the page scrolls to the top. */
  readonly pinned = input(false, { transform: booleanAttribute });
  readonly toggled = output();

  private readonly place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    // Pinned headings leave room for those above and below them.
    afterNextRender(() => {
      const sections = [...(this.place.parentElement?.querySelectorAll(':scope > fold-section') ?? [])];
      const above = sections.indexOf(this.place);
      this.place.style.setProperty('--above', String(above));
      this.place.style.setProperty('--below', String(sections.length - 1 - above));
    });
  }

  protected toggle(): void {
    if (this.pinned() && !this.open()) {
      void this.place.closest('ion-content')?.scrollToTop();
    }
    this.toggled.emit();
  }
}
