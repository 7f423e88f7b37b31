import { afterRenderEffect, booleanAttribute, Component, computed, DestroyRef, effect, ElementRef, inject, input, signal, untracked } from '@angular/core';
import { IonInfiniteScroll, IonInfiniteScrollContent } from '@ionic/angular';
import { isOld, type PagedList } from '#data/pagedList';

/** Pixels at most that a page leaves above its list. */
const MARGIN = 16;
const LOADING = '加载中...';

/** The rows of a list, which the page puts in, and what follows them: load more, the end or the note that there are none. */
@Component({
  selector: 'list-body',
  templateUrl: './listBody.html',
  styleUrl: './listBody.scss',
  imports: [IonInfiniteScroll, IonInfiniteScrollContent],
  host: { '[class.passing]': 'list().busy() && list().rows().length' },
})
export class ListBody {
  readonly list = input.required<PagedList<unknown>>();
  readonly empty = input('暂无记录~');
  /** On a page that can't be pulled, a list that failed is asked for again by a tap. */
  readonly unpulled = input(false, { transform: booleanAttribute });
  readonly end = input('没有更多了');
  /** How far before the end the next page is asked for. */
  readonly threshold = input('100px');
  /** A failed load more says so. */
  readonly tellFailure = input(false, { transform: booleanAttribute });

  protected readonly loadmoreText = signal(LOADING);
  protected readonly loading = signal(false);
  protected readonly awaited = computed(() => !this.list().rows().length && this.list().busy() && this.list().more());
  protected readonly note = computed(() => (this.unpulled() && this.list().failed() ? '' : this.empty()));
  /** Also after a failed first load, but not while it is under way. */
  protected readonly hasNone = computed(() => !this.list().rows().length && !this.awaited());

  protected readonly isOld = computed(() => isOld(this.list()) && this.list().rows().length > 0);

  constructor() {
    const body = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const inSight = signal(false);
    const sight = new IntersectionObserver(changes => inSight.set(!!changes.at(-1)?.isIntersecting));
    sight.observe(body);
    inject(DestroyRef).onDestroy(() => sight.disconnect());
    // A new list shows from its start, under the heading of the section that holds it.
    effect(async () => {
      if (this.list().busy() && untracked(inSight)) {
        const scroll = await scrollerOf(body);
        const start = body.closest('fold-section') ?? body;
        const above = scroll ? scroll.getBoundingClientRect().top - start.getBoundingClientRect().top : 0;
        if (above > 0) {
          scroll?.scrollBy(0, -above - MARGIN);
        }
      }
    });
    // Load more waits for scrolling, which rows that don't fill the screen never allow; after a failure the user decides.
    afterRenderEffect(async () => {
      const list = this.list();
      if (inSight() && list.rows().length && list.more() && !list.failed()) {
        const content = await scrollerOf(body);
        if (content?.clientHeight && content.scrollHeight <= content.clientHeight) {
          list.loadMore({ complete() {} });
        }
      }
    });
  }

  /** Without the control, which waits for scrolling, the user has asked for what a failure left out. */
  protected loadMore(control?: HTMLIonInfiniteScrollElement): void {
    this.loading.set(true);
    this.list().loadMore({
      complete: succeeded => {
        const end = () => {
          this.loading.set(false);
          this.loadmoreText.set(LOADING);
          void control?.complete();
        };
        if (control && !succeeded && this.tellFailure()) {
          this.loadmoreText.set('加载失败！');
          setTimeout(end, 1500);
        } else {
          end();
        }
      },
    });
  }
}

/** What scrolls the list: a box of its own, which bears that class, or the page's content. */
async function scrollerOf(body: HTMLElement): Promise<HTMLElement | undefined> {
  return body.closest<HTMLElement>('.ion-content-scroll-host') ?? body.closest('ion-content')?.getScrollElement();
}
