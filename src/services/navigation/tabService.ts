import { Injectable, signal } from '@angular/core';
import { Subject } from 'rxjs';

/** Badges of the tab bar, and changes of tab that pages ask for. */
@Injectable({ providedIn: 'root' })
export class TabService {
  /** Shown on the tab "我的". */
  readonly mineBadge = signal(0);
  /** The dot on the personal page's entry of the operation guide. */
  readonly operationBadge = signal(false);
  /** Whether the first tab that the bar offers is selected: from there the back button leaves the app. */
  onFirst = () => false;
  /** The page that the app's address names. The tab frame begins with the tab whose first page it is. */
  addressed?: string;
  /** The tab frame selects the tab with this index. */
  readonly tabChange = new Subject<number>();

  changeTabInContainerPage(index: number): void {
    this.tabChange.next(index);
  }
}
