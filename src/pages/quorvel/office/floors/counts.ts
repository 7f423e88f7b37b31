import { computed } from '@angular/core';
import { getCustomerCareTaskCount, getIconRedDot, getRepairOrderToDo, getWorkOrderTabulationCount, resetUnRead } from '#api/workbench';
import { figure } from '#data/figure';
import { MenuCode, RoleType } from '#services/codes';
import { storedStore } from '#services/session/sessionStore';
import type { View } from './floors';

const CODES = [
  'potentialFollow', 'clueTransformation', 'clueCollation', 'passengerFlow', 'InvitationToStore', 'defeatCheck',
  'orderConflictCheck', 'order', 'deal', 'actualSalesCheck', 'onlineOrder',
].join();

/** The counts that show on the entries. */
export class Counts {
  private readonly redDots = figure(getIconRedDot);
  private readonly careTasks = figure(getCustomerCareTaskCount);
  private readonly inspections = figure(getRepairOrderToDo);
  private readonly workOrders = figure(getWorkOrderTabulationCount);

  readonly byCode = computed((): Record<string, number | undefined> => ({
    ...this.redDots(),
    customerCare: this.careTasks()?.count,
    site_inspection: this.inspections(),
    userRespond: this.workOrders(),
  }));

  load(view: View): void {
    void this.redDots.load(CODES, view === 'manager' ? RoleType.manager : RoleType.consultant);
    void this.careTasks.load(view === 'manager');
  }

  loadInspections(): void {
    void this.inspections.load();
  }

  loadWorkOrders(): void {
    void this.workOrders.load({
      branch_response_state: 0, isintervent: 0, issued: 0, response_state: 1, sale_code: storedStore()?.code ?? '',
      sale_iscomplete: 0, sale_isresponse: 0, warning_level: 0,
    });
  }

  clearOnlineOrders(): void {
    void resetUnRead(MenuCode.onlineOrders).catch(() => {});
    this.redDots.put({ ...this.redDots(), onlineOrder: 0 });
  }
}
