import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { path } from '#api/client';
import { PullRefresh } from '#components/pullRefresh';
import { SalesToolbar } from '#components/salesToolbar';
import { TwoWay } from '#components/twoWay';
import type { ListControl, Refreshable } from '#data/pagedList';
import { onPhone, phone } from '#platform/phone';
import { formatDateByPattern } from '#services/dates';
import { ask } from '#services/dialogs/ask';
import { toast } from '#services/dialogs/toast';
import { launch, openPage } from '#services/navigation/openPage';
import { PageStack } from '#services/navigation/pageStack';
import { IdentityGate } from '#services/session/identityGate';
import { staffPicture, storedMenu, storedRole, storedStore, storedUnionId, storedUserInfo } from '#services/session/sessionStore';
import { appConfig } from '#settings/config';
import { otherApps } from '#settings/otherApps';
import { Counts } from './floors/counts';
import { Entry, floorsOf, View } from './floors/floors';
import { KpiRings } from './floors/kpiRings';
import { StudyRecord } from './floors/studyRecord';
import { VehicleFigures } from './floors/vehicleFigures';

/** The customer-community app's store. */
const SHOP = { ios: 'redezaroreze://Shop/shopPageIndexViewController?shopPage=0', android: 'ttb://store.StoreHome' };

/** The office tab: figures, and entries for everything that the user's menu contains. */
@Component({
  selector: 'page-s-office',
  templateUrl: './office.html',
  styleUrl: './office.scss',
  imports: [IonContent, IonHeader, KpiRings, PullRefresh, SalesToolbar, StudyRecord, TwoWay, VehicleFigures],
  providers: [IdentityGate],
})
export class SOfficePage implements Refreshable {
  protected readonly personalInfo = signal(storedUserInfo());
  protected readonly avatar = computed(() => staffPicture(this.personalInfo()));
  /** Compared by content, so that reading the same menu again doesn't redraw the floors. */
  protected readonly menu = signal(storedMenu(), { equal: (a, b) => JSON.stringify(a) === JSON.stringify(b) });
  protected readonly role = signal(storedRole());
  protected readonly view = computed((): View => (this.role() === 'sales_manager' ? 'manager' : 'personal'));
  protected readonly viewSwitchFlg = computed(() => !!this.menu()?.roles?.includes('sales_manager'));
  protected readonly floors = computed(() => {
    const office = this.menu()?.menuList?.find(({ menuName }) => menuName === '办公');
    return floorsOf(office?.submenu ?? [], this.view(), this.status).map(floor => ({ ...floor, key: floor.label + this.subject() }));
  });
  /** Whose vehicles the figures are about. */
  protected readonly navSegment1 = signal('0');
  protected readonly counts = new Counts();
  protected readonly gate = inject(IdentityGate);

  private readonly subject = signal(subjectOfFigures());
  private readonly status = storedUserInfo()?.status;
  private readonly stack = inject(PageStack);
  private readonly kpiRings = viewChild(KpiRings);
  private readonly vehicleFigures = viewChild(VehicleFigures);
  private readonly studyRecord = viewChild(StudyRecord);
  private canToggleFlag = true;

  ionViewWillEnter(): void {
    this.menu.set(storedMenu());
    this.role.set(storedRole());
    const subject = subjectOfFigures();
    if (subject === this.subject()) { // else the floors are created again, and load by themselves
      [this.kpiRings(), this.vehicleFigures(), this.studyRecord()].forEach(part => part?.retry());
    }
    this.subject.set(subject);
    this.personalInfo.set(storedUserInfo());
    this.gate.hasPermission();
    this.loadCounts();
    this.counts.loadWorkOrders();
  }

  ionViewDidEnter(): void {
    this.gate.verify();
  }

  refresh(control: ListControl): void {
    this.personalInfo.set(storedUserInfo());
    this.loadCounts();
    this.kpiRings()?.refresh();
    this.vehicleFigures()?.refresh();
    this.studyRecord()?.refresh();
    setTimeout(() => control.complete(true), 1000);
  }

  protected toggleRole(): void {
    if (!this.canToggleFlag) {
      return;
    }
    this.canToggleFlag = false;
    setTimeout(() => (this.canToggleFlag = true), 1500);
    const personal = storedMenu()?.roles?.filter(role => role !== 'sales_manager').join() ?? '';
    this.role.set(this.view() === 'manager' ? personal : 'sales_manager');
    localStorage.setItem('role', this.role() ?? '');
    if (this.view() === 'manager') {
      toast.success('切换经理视角不可进行业务操作噢', 2000);
    }
    this.loadCounts();
  }

  protected countOf({ badge, code = '' }: Entry): number | undefined {
    return this.gate.permission() || code === 'userRespond' ? this.counts.byCode()[badge ?? code] : undefined;
  }

  protected open(entry: Entry): void {
    this.gate.withIdCard(async () => {
      if (entry.menuType && this.view() === 'manager') {
        await this.stack.push('ManageViewPage', { menuType: entry.menuType });
      } else if (entry.page && (await this.stack.push(entry.page)) && entry.code === 'onlineOrder') {
        this.counts.clearOnlineOrders();
      }
      switch (entry.code) {
        case 'site_inspection':
          this.siteInspection();
          break;
        case 'carIntroduce':
          void this.toModelIntroduction();
          break;
      }
    });
  }

  private loadCounts(): void {
    this.counts.load(this.view());
    if (this.floors().some(({ entries }) => entries.some(({ code }) => code === 'site_inspection'))) {
      this.counts.loadInspections();
    }
  }

  private siteInspection(): void {
    const query = path`?userName=${storedUserInfo()?.name ?? ''}&dealerCode=${storedStore()?.code}&unionId=${storedUnionId()}&app=vrqd`;
    openPage(appConfig.siteInspectionUrl + query, { bridge: 'camera' })?.onExit(() => this.counts.loadInspections());
  }

  private async toModelIntroduction(): Promise<void> {
    if (!onPhone()) {
      return;
    }
    if (!(await phone.outside.installed(otherApps.community).catch(() => false))) {
      toast.warn('请先下载桐桐邦!');
    } else if (await ask('即将跳转桐桐邦，请确认？', { yes: '确认' })) {
      await launch(otherApps.community, phone.kind === 'ios' ? SHOP.ios : SHOP.android);
    }
  }
}

/** If one of these changes, the floors are created again: the store, the month, and whether the user is verified. */
const subjectOfFigures = () => [storedStore()?.code, storedUserInfo()?.idCard, formatDateByPattern(new Date(), 'YYYY-mm')].join();
