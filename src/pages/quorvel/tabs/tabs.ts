import { AfterViewInit, ChangeDetectorRef, Component, computed, DestroyRef, inject, signal, viewChildren } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonNav, ModalController } from '@ionic/angular';
import { latest } from '#api/answers';
import { getMenuResource, getTotalUpWallDatas, getUnReadFeedbackCount, getUnReadMessageCount } from '#api/workbench';
import { FloatButton, FloatButtonState, InsuranceFloatButton } from '#components/floatButton';
import { figure } from '#data/figure';
import { MessageType } from '#services/codes';
import { AppEvents } from '#services/events';
import { Navigation } from '#services/navigation/navigation';
import { type PageName, PageStack } from '#services/navigation/pageStack';
import { StackHost } from '#services/navigation/stackHost';
import { TabService } from '#services/navigation/tabService';
import { FeedbackDay } from '#services/session/feedbackDay';
import { storedAccessToken, storedMenu, storedRole, storedStore, storedUserInfo } from '#services/session/sessionStore';
import { TucaoAlert } from './tucaoAlert';

interface Tab {
  title: string;
  icon: string;
  page: PageName;
}

export const TABS: Tab[] = [
  { title: '首页', icon: 'home', page: 'HomePage' },
  { title: '办公', icon: 'office', page: 'SOfficePage' },
  { title: '洞察', icon: 'discern', page: 'DiscernPage' },
  { title: '聊天', icon: 'chat', page: 'ChatPage' },
  { title: '我的', icon: 'mine', page: 'MyPage' },
];
const MINE = TABS.length - 1;

/** The message types whose unread counts make the badge of the chat tab. */
const UNREAD = [
  () => getUnReadMessageCount(MessageType.system),
  () => getUnReadMessageCount(MessageType.business),
  () => getUnReadFeedbackCount(MessageType.usingFeedback),
  () => getUnReadFeedbackCount(MessageType.buyingFeedback),
];

const mayEnter = () => !!storedAccessToken() && !!storedUserInfo();

/** The frame of everything a signed-in user does: the tabs, each with a page stack of its own. */
@Component({
  selector: 'page-s-tabs',
  templateUrl: './tabs.html',
  styleUrl: './tabs.scss',
  imports: [FloatButton, InsuranceFloatButton, IonNav, StackHost],
  host: { '[class.bar-hidden]': 'barHidden()' },
})
export class STabsPage implements AfterViewInit {
  protected readonly tabs = TABS;
  /** The names of the menu's top entries. */
  protected readonly offered = signal<string[]>([]);
  protected readonly selected = signal(-1);
  /** The tabs that have been selected so far, in that order. Only these have a page stack. */
  protected readonly opened = signal<number[]>([]);
  protected readonly barHidden = signal(false);
  protected readonly onSubPage = computed(() => (this.stack.inner()?.depth() ?? 0) > 1);

  protected readonly chatUnRead = signal(false);
  protected readonly floatBtnFlag = signal(localStorage.getItem('floatBtnFlag') === 'open');
  protected readonly insuranceFloatButtonFlag = signal(false);

  protected readonly tabService = inject(TabService);
  protected readonly floatButton = inject(FloatButtonState);
  private readonly stack = inject(PageStack);
  private readonly navigation = inject(Navigation);
  private readonly modals = inject(ModalController);
  private readonly life = inject(DestroyRef);
  private readonly events = inject(AppEvents);
  private readonly view = inject(ChangeDetectorRef);
  private readonly stacks = viewChildren(StackHost);
  private readonly guideState = latest(getMenuResource);
  private readonly unread = UNREAD.map(count => figure(count));
  private readonly feedbackWall = figure(getTotalUpWallDatas);
  private versionLook?: ReturnType<typeof setTimeout>;
  /** Whether another page covers the tabs. Still true while the user comes back from it. */
  private covered = false;

  constructor() {
    const { events } = this;
    if (!storedMenu()) {
      events.publish('loginRoot');
    }
    this.tabService.tabChange.pipe(takeUntilDestroyed()).subscribe(index => this.changeTab(index));
    this.tabService.onFirst = () => this.selected() === this.firstOffered();
    this.getTabs();
    this.setRole();
    events.on('getTabs', () => {
      this.getTabs();
      this.setRole(true);
    });
    events.on('hideTabs', () => this.barHidden.set(true));
    events.on('showTabs', () => this.barHidden.set(false));
    events.on('showTabFloatButton', () => this.floatBtnFlag.set(true));
    events.on('hideTabFloatButton', () => this.floatBtnFlag.set(false));
    events.on('showTucaoAlert', () => void this.showTucaoAlert());
    events.on('showInsuranceFloatButton', () => this.insuranceFloatButtonFlag.set(true));
    events.on('hideInsuranceFloatButton', () => this.insuranceFloatButtonFlag.set(false));
    events.on('showChatBadge', () => this.chatUnRead.set(true));
    events.on('hideChatBadge', () => this.chatUnRead.set(false));
    this.life.onDestroy(() => (this.tabService.onFirst = () => false));
    inject(FeedbackDay).runPending();
  }

  /** Starts the first tab here already, since `ionViewWillEnter` comes several frames later. */
  ngAfterViewInit(): void {
    if (mayEnter()) {
      void this.select(this.begin());
    }
  }

  async ionViewWillEnter(): Promise<void> {
    if (!mayEnter()) {
      this.events.publish('loginRoot');
      return;
    }
    if (!this.onSubPage()) {
      this.setRole(); // not while a page is open that belongs to the manager view
    }
    const again = this.covered;
    if (again) {
      this.stack.inner()?.tell('ionViewWillEnter');
    }
    await this.navigation.drawn();
    if (this.life.destroyed) {
      return;
    }
    if (!again) {
      void this.feedbackWall.load({ pageNumber: 1, pageSize: 20 });
    }
    void this.countMine();
    this.countUnread();
  }

  ionViewDidEnter(): void {
    if (this.covered) {
      this.stack.inner()?.tell('ionViewDidEnter');
    }
    this.covered = false;
  }

  ionViewWillLeave(): void {
    this.stack.inner()?.tell('ionViewWillLeave');
  }

  ionViewDidLeave(): void {
    this.stack.inner()?.tell('ionViewDidLeave');
    this.covered = true;
  }

  protected isOffered({ title }: Tab, index: number): boolean {
    return index === MINE || this.offered().includes(title);
  }

  protected async select(index: number): Promise<void> {
    if (index === this.selected()) {
      return;
    }
    const last = this.stack.inner();
    last?.tell('ionViewWillLeave');
    last?.tell('ionViewDidLeave');
    this.selected.set(index);
    const next = this.stackOf(index);
    this.stack.inner.set(next);
    this.barHidden.set(false);
    this.events.publish('setSearchFalse');
    this.events.publish('initSearchList');
    if (next.top) {
      next.tell('ionViewWillEnter');
      next.tell('ionViewDidEnter');
    } else {
      await next.start(TABS[index].page, () => this.selected() === index);
    }
  }

  /** Returns a tab's page stack, and creates it at once if there is none yet. */
  private stackOf(index: number): StackHost {
    if (!this.opened().includes(index)) {
      this.opened.update(tabs => [...tabs, index]);
      this.view.detectChanges();
    }
    return this.stacks()[this.opened().indexOf(index)];
  }

  private async showTucaoAlert(): Promise<void> {
    const lists = computed(() => this.feedbackWall()?.list ?? []);
    const alert = await this.modals.create({
      component: TucaoAlert, componentProps: { lists }, cssClass: 'see-through', backdropDismiss: false,
    });
    await alert.present();
    if ((await alert.onDidDismiss()).role === 'open') {
      await this.stack.push('GoodFeedbackPage');
    }
  }

  /** Index 0 stands for the first tab that this user has. */
  private changeTab(index: number): void {
    if (this.isOffered(TABS[index], index)) {
      void this.select(index);
    } else if (index === 0) {
      void this.select(this.firstOffered());
    }
  }

  private begin(): number {
    const named = TABS.findIndex((tab, index) => tab.page === this.tabService.addressed && this.isOffered(tab, index));
    return named < 0 ? this.firstOffered() : named;
  }

  private firstOffered(): number {
    return TABS.findIndex((tab, index) => this.isOffered(tab, index));
  }

  private getTabs(): void {
    this.offered.set((storedMenu()?.menuList ?? []).map(entry => entry.menuName));
  }

  /**
   * A manager starts in the personal view, whose role consists of the user's other roles. After a change of store the manager view stays if
   * the user is a manager there, too. Otherwise the stored role is removed.
   */
  private setRole(elsewhere = false): void {
    const roles = storedMenu()?.roles ?? [];
    const manager = roles.indexOf('sales_manager');
    const looksOn = storedRole() === 'sales_manager';
    if (manager >= 0 && !(elsewhere && looksOn)) {
      localStorage.setItem('role', roles.filter((_, place) => place !== manager).join(','));
    } else if (manager < 0 && (elsewhere || looksOn)) {
      localStorage.removeItem('role');
    }
  }

  /** The badge of "我的" counts the unread guide and a newer version. */
  private async countMine(): Promise<void> {
    const { mineBadge, operationBadge } = this.tabService;
    mineBadge.set(0);
    operationBadge.set(false);
    clearTimeout(this.versionLook);
    this.versionLook = setTimeout(() => {
      if (localStorage.getItem('hasNewVersion') === 'true' && !this.life.destroyed) {
        mineBadge.update(count => count + 1);
      }
    }, 1000);
    const answer = await this.guideState(storedStore()?.code ?? '', '0', 'guideManual').catch(() => undefined);
    if (answer?.data && answer.code === 200 && !answer.data.readGuideManual && !this.life.destroyed) {
      operationBadge.set(true);
      mineBadge.update(count => count + 1);
    }
  }

  private countUnread(): void {
    this.unread.forEach(async count => {
      await count.load();
      if (!count.failed()) {
        this.chatUnRead.set(this.unread.some(other => !!other()?.count));
      }
    });
  }
}
