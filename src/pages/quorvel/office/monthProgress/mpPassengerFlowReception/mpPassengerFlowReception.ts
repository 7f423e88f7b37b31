import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getReceptionOfCurrentMonth, getReceptionOfCurrentMonthCount, type MonthReception } from '#api/month';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { ReceptionRow } from '#components/reception/receptionRow';
import { resultLabel } from '#components/reception/visits';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { figure } from '#data/figure';
import { pagedList } from '#data/pagedList';
import { sameCode } from '#services/codeDictionaries';
import { type FilterResult, wholeDays } from '#services/navigation/filter';
import { PageStack } from '#services/navigation/pageStack';
import { monthFilter } from '../monthFilter';
import { whoseVisits } from '../whose';
import { linesOf } from './visitLines';

/** The visits to the showroom of this month, with their results. */
@Component({
  selector: 'mp_passenger_flow_reception',
  templateUrl: './mpPassengerFlowReception.html',
  styleUrl: '../list.scss',
  imports: [IonContent, IonHeader, ListBody, PullRefresh, ReceptionRow, SalesSearch, SalesToolbar],
})
export class MpPassengerFlowReceptionPage {
  private readonly stack = inject(PageStack);
  protected readonly filter = monthFilter({
    dateName: '日期', consultant: true, consultantLabel: '接待顾问', purpose: true, isInvited: true, passengerArrivalTimes: true,
  }, () => this.data.reload());
  protected readonly count = figure(getReceptionOfCurrentMonthCount);
  protected readonly data = pagedList<MonthReception, FilterResult | undefined>((pageNo, keyword, filter) => {
    const query = { ...queryOf(filter), keyword };
    const searches = !!keyword && pageNo === 1;
    if (pageNo === 1) {
      void this.count.load(query, searches);
    }
    return getReceptionOfCurrentMonth({ ...query, pageNo }, searches);
  }, { ends: 'empty', filter: this.filter.chosen });
  protected readonly search = wireSearch(this.data);
  protected readonly linesOf = linesOf;

  constructor() {
    this.data.reload();
  }

  /** In this list also the result, not only the purpose, can mark a visit as invalid. */
  protected resultOf({ receptionResult }: MonthReception): string | undefined {
    return sameCode(receptionResult, -1) ? '无效' : resultLabel({ receptionResult });
  }

  protected toDetails(flow: MonthReception): void {
    void this.stack.push('FlowDetails', { type: 'detail', flow, status: 2 });
  }
}

function queryOf({ screenData }: Partial<FilterResult> = {}) {
  const [arrivalTimeStart = '', arrivalTimeEnd = ''] = screenData ? wholeDays(screenData) : [];
  const invited = screenData?.isInvitedCheckArr ?? [];
  return {
    arrivalTimeStart,
    arrivalTimeEnd,
    consultantIds: whoseVisits(screenData?.consultantArr),
    purpose: String(screenData?.purposeCheckArr ?? ''),
    isInvited: invited.length === 1 ? invited[0] : ('' as const),
    passengerArrivalTimes: String(screenData?.passengerArrivalTimesCheckArr ?? ''),
  };
}
