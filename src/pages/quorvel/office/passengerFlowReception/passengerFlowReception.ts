import { Component, inject, signal } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { getReceptionCount, getReceptions, type ReceptionRecord, saveReceptionLeave } from '#api/reception';
import { FoldSection, oneOpen } from '#components/foldSection';
import { ListBody } from '#components/listBody';
import { ListTabs, type Tab } from '#components/listTabs';
import { PullRefresh } from '#components/pullRefresh';
import { ReceptionRow } from '#components/reception/receptionRow';
import { visitLines } from '#components/reception/visits';
import { RowButton } from '#components/rowButton';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { TickBox } from '#components/ticks';
import { wireSearch } from '#components/wireSearch';
import { figure } from '#data/figure';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import { sameCode } from '#services/codeDictionaries';
import { serverTimeToLocal } from '#services/dates';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickTime } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { managerView, type ManagerViewParams } from '#services/navigation/managerView';
import { pageParams, PageStack, type ParamsOf } from '#services/navigation/pageStack';
import { isDealerConfigOn } from '#services/session/sessionStore';
import { FaceDesk } from './faceDesk';
import { FaceList } from './faceList';
import { actionsOf, earliestLeave, labelsOf, leaveRole, receptionMode, type VisitAction } from './modes';

const FACES: Tab = { label: '人脸列表' };
const VISITS: Tab = { label: '客流列表' };

/** The visits to the showroom, with the next steps for each. */
@Component({
  selector: 'page-passenger-flow-reception',
  templateUrl: './passengerFlowReception.html',
  styleUrls: ['./passengerFlowReception.scss', '../../../../components/tickBar.scss', '../../../../components/addBar.scss'],
  imports: [
    FaceList, FoldSection, IonContent, IonFooter, IonHeader, ListBody, ListTabs, PullRefresh, ReceptionRow, RowButton, SalesSearch, SalesToolbar,
    TickBox,
  ],
  providers: [FaceDesk],
})
export class PassengerFlowReception {
  readonly params = pageParams<ManagerViewParams>();
  protected readonly view = managerView(this.params, '客流接待');
  protected readonly flowStatus = receptionMode(isDealerConfigOn('hasFaceFlow'), isDealerConfigOn('enableReceptionAssign'));
  /** Both lists show only in modes in which visits are created from faces. */
  protected readonly tabs = [1, 3].includes(this.flowStatus) ? [FACES, VISITS] : [];
  /** The manager's view is about the visits of a consultant, whatever part the manager has in the reception. */
  protected readonly tab = signal(!this.view.salesManagerFlg && (this.tabs.length || !this.flowStatus) ? FACES : VISITS);
  protected readonly faceTab = FACES;
  protected readonly canAdd = [1, 3, 4, 6].includes(this.flowStatus);

  protected readonly lists = [
    { title: '今日客流', today: true, ...this.listOf(1) },
    { title: '逾期客流', today: false, ...this.listOf(2) },
  ];
  protected readonly visits = this.lists.map(list => list.visits);
  protected readonly search = wireSearch(keyword => this.visits.forEach(list => list.reload(keyword)));
  protected readonly sections = oneOpen(this.lists[0]);

  protected readonly desk = inject(FaceDesk);
  protected readonly visitLines = visitLines;
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  constructor() {
    if (!this.view.salesManagerFlg && !this.flowStatus && !isDealerConfigOn('enableReceptionAssign')) {
      toast.warn('当前的门店配置无前台，请联系管理员！');
    }
  }

  ionViewWillEnter(): void {
    this.visits.forEach(list => list.reload());
    if (isDealerConfigOn('hasFaceFlow')) {
      this.desk.load();
    }
  }

  protected labelsOf(visit: ReceptionRecord, today: boolean) {
    return labelsOf(visit, this.flowStatus, !!this.view.salesManagerFlg, today);
  }

  protected actionsOf(visit: ReceptionRecord): VisitAction[] {
    return this.view.salesManagerFlg ? [] : actionsOf(visit, this.flowStatus);
  }

  protected act(action: VisitAction, flow: ReceptionRecord): void {
    if (action === '离店') {
      void this.checkOut(flow);
    } else if (action === '重新分配') {
      void this.stack.push('AddressList', { id: flow.id });
    } else {
      this.toFlowDetails({ type: 'update', flow, status: 0 });
    }
  }

  /** A visit whose visitor left no data (6) can still be edited, though not by a manager who views somebody else's. */
  protected toDetails(flow: ReceptionRecord): void {
    const { salesManagerFlg } = this.view;
    const type = !salesManagerFlg && sameCode(flow.receptionResult, 6) ? 'update' : 'detail';
    this.toFlowDetails({ type, flow, status: salesManagerFlg ? 2 : 1 });
  }

  protected toAdd(): void {
    this.toFlowDetails({ type: 'add', status: 0 });
  }

  protected faceCreate(): void {
    const faceArrs = this.desk.boxes.rows();
    if (faceArrs.length) {
      this.desk.finish();
      this.toFlowDetails({ type: 'add', status: 0, faceArrs });
    }
  }

  protected toHistory(): void {
    const { unionId: consultantId, salesManagerFlg, title } = this.view;
    void this.stack.push('HistoryPassengerPage', { consultantId, consultantName: salesManagerFlg ? title : '', salesManagerFlg });
  }

  private toFlowDetails(params: ParamsOf<'FlowDetails'>): void {
    void this.stack.push('FlowDetails', { flowStatus: this.flowStatus, ...params });
  }

  /** Records when the visitor left. The day is always that of the arrival, in the store's time zone. */
  private readonly checkOut = oneAtATime(async (flow: ReceptionRecord) => {
    const now = serverTimeToLocal(new Date().toISOString());
    const time = await pickTime({ value: now.slice(11, 16), min: earliestLeave(flow) });
    if (time) {
      const leaveTime = `${(serverTimeToLocal(flow.arrivalTime) || now).split(' ')[0]} ${time}:00`;
      const request = saveReceptionLeave({ recordId: flow.id, leaveTime, roleCode: leaveRole(flow) });
      await this.submit.send(request, { reload: () => this.ionViewWillEnter() });
    }
  });

  private listOf(listType: number) {
    const count = figure(getReceptionCount);
    const visits = pagedList<ReceptionRecord>((pageNo, keyword) => {
      const query = { keyword, unionId: this.view.unionId, pageNo, pageSize: 10, listType, queryCount: false };
      if (pageNo === 1) {
        void count.load(query);
      }
      return getReceptions(query);
    }, { ends: 'short' });
    return { visits, count };
  }
}
