import { Component, computed, ElementRef, input, linkedSignal, viewChild, viewChildren } from '@angular/core';

export interface Contact {
  name: string;
  /** The address of a picture, if there is one. */
  avatar?: string;
}

export interface ContactGroup {
  title: string;
  items: Contact[];
}

/** Contacts in groups, with a bar of letters that scrolls to them and marks the present one. For an `ion-content` that doesn't scroll. */
@Component({
  selector: 'letter-index',
  template: `
    <div #list class="list ion-content-scroll-host" (scroll)="follow()">
      @for (group of groups(); track group.title) {
        <section #section>
          <h2 [id]="group.title">{{ group.title }}</h2>
          @for (contact of group.items; track $index) {
            <div class="contact">
              @if (contact.avatar) {
                <img [src]="contact.avatar" alt="" />
              }
              <span>{{ contact.name || '未命名' }}</span>
            </div>
          }
        </section>
      }
    </div>
    @if (fixedTitle()) {
      <div class="title" aria-hidden="true">{{ fixedTitle() }}</div>
    }
    <nav>
      @for (letter of shortcutList(); track letter) {
        <button type="button" [attr.aria-current]="letter === fixedTitle()" (click)="toggleCurrentIndex($index)"><i>{{ letter }}</i></button>
      }
    </nav>
  `,
  styles: `
    :host { display: block; position: relative; height: 100%; }
    .list { position: relative; height: 100%; overflow: hidden auto; }
    h2, .title { height: 2.4rem; margin: 0; padding: 0 var(--gap); background: var(--ground); color: var(--text-soft); line-height: 2.4rem; }
    h2 { font-size: var(--size-body); font-weight: 400; }
    .title { position: absolute; top: 0; right: 0; left: 0; }
    .contact { display: flex; gap: var(--gap); align-items: center; min-height: var(--touch); padding: var(--gap-small) 3.2rem var(--gap-small) var(--gap); background: var(--card); }
    .contact:not(:last-child) { border-bottom: 1px solid var(--line); }
    img { flex: none; width: 2.88rem; height: 2.88rem; border-radius: 50%; }
    span { overflow: hidden; text-overflow: ellipsis; white-space: nowrap; }
    nav { display: flex; position: absolute; top: 53%; right: 0; flex-direction: column; max-height: 94%; transform: translate(0, -50%); }
    button { flex: 0 1 1.76rem; width: 2.8rem; min-height: 0; font-size: min(var(--size-small), 3vh); }
    i { display: grid; place-items: center; width: 1.6rem; height: 1.6rem; margin: -0.8rem auto; border-radius: 50%; font-style: normal; }
    [aria-current='true'] i { background: var(--accent); color: #fff; }
  `,
})
export class LetterIndex {
  readonly groups = input.required<ContactGroup[]>();

  protected readonly shortcutList = computed(() => this.groups().map(({ title }) => [...title][0]));
  /** The group at the top. */
  protected readonly fixedTitle = linkedSignal(() => this.shortcutList()[0]);
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly sections = viewChildren<ElementRef<HTMLElement>>('section');

  protected follow(): void {
    const top = Math.ceil(this.list().nativeElement.scrollTop);
    const place = this.sections().filter(({ nativeElement }) => nativeElement.offsetTop <= top).length - 1;
    this.fixedTitle.set(this.shortcutList()[Math.max(place, 0)]);
  }

  /** The title changes with scrolling, since the last groups may be too short to reach the top. */
  protected toggleCurrentIndex(place: number): void {
    this.list().nativeElement.scrollTo({ top: this.sections()[place].nativeElement.offsetTop, behavior: 'smooth' });
  }
}
