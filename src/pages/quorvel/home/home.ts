import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { AcademyCourse, getProductListHot, getProgressOfCurrentMonth } from '#api/workbench';
import { Academy } from '#components/academy';
import { CourseRow } from '#components/courseRow';
import { PullRefresh } from '#components/pullRefresh';
import { SalesToolbar } from '#components/salesToolbar';
import { SlideShow } from '#components/slideShow';
import { figure } from '#data/figure';
import type { ListControl, Refreshable } from '#data/pagedList';
import { phone } from '#platform/phone';
import { RoleType } from '#services/codes';
import { formatDateByPattern } from '#services/dates';
import { LocationService } from '#services/location';
import { PageStack, type PlainPage } from '#services/navigation/pageStack';
import { FeedbackDay } from '#services/session/feedbackDay';
import { IdentityGate } from '#services/session/identityGate';
import { MenuEntry, storedMenu, storedRole, storedStore } from '#services/session/sessionStore';
import { appConfig } from '#settings/config';

interface Tile {
  /** Shown where the menu has an entry whose name contains it. */
  label: string;
  code: string;
  page: PlainPage;
  /** Shown if the answer lacks the figure. */
  unknown: 0 | '';
}

const TILES: Tile[] = [
  { label: '线索', code: 'monthlyclue', page: 'MpCluePage', unknown: 0 },
  { label: '潜客', code: 'monthlypotential', page: 'MpPotentialCustomerPage', unknown: '' },
  { label: '客流', code: 'monthlyPassenger', page: 'MpPassengerFlowReceptionPage', unknown: 0 },
  { label: '试驾', code: 'monthlytestDrive', page: 'ManagerTestDriveRecordPage', unknown: 0 },
  { label: '订单', code: 'monthlyOrder', page: 'MpOrderPage', unknown: '' },
  { label: '成交', code: 'monthlySales', page: 'MpSalesAuditPage', unknown: '' },
  { label: '战败', code: 'monthlydefeatCheck', page: 'MpFailAuditPage', unknown: '' },
];

/** The counters, in the order in which they are requested. */
const CODES = [
  'monthlypotential', 'monthlyOrder', 'monthlySales', 'monthlydefeatCheck', 'monthlytestDrive', 'monthlyPassenger', 'monthlyclue',
];

/** The month's progress and the academy's hot courses. */
@Component({
  selector: 'page-home',
  templateUrl: './home.html',
  styleUrl: './home.scss',
  imports: [CourseRow, IonContent, IonHeader, PullRefresh, SalesToolbar, SlideShow],
  providers: [IdentityGate],
})
export class HomePage implements Refreshable {
  protected readonly imgList = [1, 2, 3, 4, 5, 6].map(number => `assets/banner/pic${number}.jpg`);
  protected readonly menu = signal<MenuEntry[]>([]);
  protected readonly monthMenu = computed(() => this.menu().find(entry => entry.menuName === '当月进展'));
  protected readonly hasAcademy = computed(() => this.menu().some(entry => entry.menuName === '川桐学社'));
  protected readonly tiles = computed(() =>
    TILES.filter(({ label }) => this.monthMenu()?.submenu?.some(entry => entry.menuName?.includes(label))),
  );
  protected readonly month = signal('');
  /** The month is only given so that the counters of the last one go as soon as it is over. */
  protected readonly state = figure((codes: string, roleType: string, _month: string) => getProgressOfCurrentMonth(codes, roleType));
  protected readonly courses = figure(() => getProductListHot(1, 3));

  protected readonly gate = inject(IdentityGate);
  protected readonly academy = inject(Academy);
  private readonly stack = inject(PageStack);
  private dealerCode?: string;

  constructor() {
    this.readMenu(); // so that the entries show before the page has entered
    void inject(LocationService).getLocation().catch(() => {});
    const feedbackDay = inject(FeedbackDay);
    const check = setTimeout(() => {
      if (!localStorage.getItem('tucaoDay')) {
        feedbackDay.alertTucao();
      }
    }, 1500);
    inject(DestroyRef).onDestroy(() => clearTimeout(check));
  }

  ionViewWillEnter(): void {
    this.readMenu();
    this.getMonthProgressApi();
    const dealerCode = storedStore()?.code;
    if (dealerCode !== this.dealerCode || !this.courses()) {
      this.dealerCode = dealerCode;
      void this.courses.load();
    }
  }

  ionViewDidEnter(): void {
    this.gate.verify();
    phone.shell.statusBar({ background: '#1C2A3A', content: 'light' });
  }

  refresh(control: ListControl): void {
    this.getMonthProgressApi();
    void this.courses.load();
    setTimeout(() => control.complete(true), 1000);
  }

  protected onClickSlide(): void {
    if (appConfig.mode === 'sit') {
      void this.stack.push('DemoPage');
    }
  }

  protected open({ page }: Tile): void {
    this.gate.withIdCard(() => void this.stack.push(page));
  }

  protected toStudy(): void {
    this.gate.withIdCard(() => void this.academy.toStudy());
  }

  protected toClass(course: AcademyCourse): void {
    this.gate.withIdCard(() => void this.academy.toClass(course));
  }

  private readMenu(): void {
    this.menu.set(storedMenu()?.menuList?.find(entry => entry.menuName === '首页')?.submenu ?? []);
    this.gate.hasPermission();
  }

  private getMonthProgressApi(): void {
    this.month.set(formatDateByPattern(new Date(), 'YYYY年mm月'));
    if (this.monthMenu()) {
      const codes = CODES.filter(code => this.tiles().some(tile => tile.code === code));
      void this.state.load(codes.join(), storedRole() === 'sales_manager' ? RoleType.manager : RoleType.consultant, this.month());
    }
  }
}
