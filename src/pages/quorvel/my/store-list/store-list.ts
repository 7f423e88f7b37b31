import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { refuse } from '#api/answers';
import { SalesToolbar } from '#components/salesToolbar';
import { enterStore } from '#data/session';
import { Whereabouts } from '#data/whereabouts';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { type StoreEntry, storedStore, storedStoreList } from '#services/session/sessionStore';

/** The stores in which the user works. A tap selects one. */
@Component({
  selector: 'page-store-list',
  templateUrl: './store-list.html',
  styleUrls: ['../rows.scss', './store-list.scss'],
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class StoreListPage {
  readonly params = pageParams<{ storeId?: string }>();
  private readonly stack = inject(PageStack);
  protected readonly storeList = storedStoreList() ?? [];
  protected readonly storeId = signal(this.params.storeId ?? storedStore()?.code);
  /** Whether the page can be left: not while a change of store is pending. */
  protected readonly canback = signal(true);

  private readonly here = new Whereabouts();
  private readonly events = inject(AppEvents);
  private switched = false;

  constructor() {
    this.stack.guard(() => this.canback());
  }

  ionViewWillEnter(): void {
    this.here.refresh();
  }

  protected async change(store: StoreEntry): Promise<void> {
    if (this.switched) {
      return;
    }
    this.canback.set(false);
    this.storeId.set(store.code);
    const answer = await enterStore(store, this.here).catch(() => null);
    if (answer === undefined) {
      return; // the user has tapped another store meanwhile
    }
    this.canback.set(true);
    if (!answer || refuse(answer, 'error')) {
      this.storeId.set(storedStore()?.code);
      if (!answer) {
        toast.error('切换门店失败');
      }
      return;
    }
    this.switched = true;
    toast.success('已切换');
    this.events.publish('getTabs');
    await this.stack.closeAfter(1500);
  }
}
