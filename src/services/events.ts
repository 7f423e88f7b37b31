import { DestroyRef, inject, Injectable } from '@angular/core';

/** The app's own events and what each carries. */
export interface AppEventMap {
  // the root page
  loginRoot: void;
  tabsRoot: void;
  startRoot: void;
  // the push alias and the SIP call account
  deleteAlias: void;
  setAccount: void;
  unRegisterSIP: void;
  // the tab frame
  getTabs: void;
  hideTabs: void;
  showTabs: void;
  showTucaoAlert: void;
  showTabFloatButton: void;
  hideTabFloatButton: void;
  showInsuranceFloatButton: void;
  hideInsuranceFloatButton: void;
  showChatBadge: void;
  hideChatBadge: void;
  // published by the tab frame at each change of tab
  setSearchFalse: void;
  initSearchList: void;
  // single pages
  hideSettingFloatButton: void;
  reloadNotePage: void;
  // the progress bar of the page header; nothing in the app publishes these two
  showProgress: { received: number; total: number };
  hideProgress: void;
}

/** The app's publish/subscribe bus. Events aren't kept: a listener gets only what is published after it was added. */
@Injectable({ providedIn: 'root' })
export class AppEvents {
  private readonly listeners = new Map<keyof AppEventMap, Set<(payload: never) => void>>();

  publish<K extends keyof AppEventMap>(name: K, ...[payload]: AppEventMap[K] extends void ? [] : [AppEventMap[K]]): void {
    for (const listener of [...(this.listeners.get(name) ?? [])]) {
      listener(payload as never);
    }
  }

  /** Listens until the page, component or service that calls this is destroyed. Call it in a constructor or a field. */
  on<K extends keyof AppEventMap>(name: K, listener: (payload: AppEventMap[K]) => void): void {
    const listeners = this.listeners.get(name) ?? new Set();
    this.listeners.set(name, listeners.add(listener));
    inject(DestroyRef).onDestroy(() => listeners.delete(listener));
  }
}
