import { afterRenderEffect, Component, computed, DestroyRef, effect, ElementRef, inject, input, signal, untracked } from '@angular/core';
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
  readonly end = input('没有更多了');

  protected readonly loadmoreText = signal(LOADING);
  protected readonly loading = signal(false);
  protected readonly awaited = computed(() => !this.list().rows().length && this.list().busy() && this.list().more());
  protected readonly isOld = computed(() => isOld(this.list()));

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
  protected async loadMore(control?: HTMLIonInfiniteScrollElement): Promise<void> {
    this.loading.set(true);
    const succeeded = await new Promise(complete => this.list().loadMore({ complete }));
    if (control && !succeeded) {
      this.loadmoreText.set('加载失败！');
      await new Promise(resolve => setTimeout(resolve, 1500));
      this.loadmoreText.set(LOADING);
    }
    this.loading.set(false);
    void control?.complete();
  }
}

/** What scrolls the list: a box of its own, which bears that class, or the page's content. */
async function scrollerOf(body: HTMLElement): Promise<HTMLElement | undefined> {
  return body.closest<HTMLElement>('.ion-content-scroll-host') ?? body.closest('ion-content')?.getScrollElement();
}
