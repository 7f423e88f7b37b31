import { inject, Injectable } from '@angular/core';
import { latest } from '#api/answers';
import type { ApiResponse } from '#api/client';
import { getPotentialCustReceptionTask, type PotentialCustomerDetail } from '#api/potential';
import { Dialogs } from '#components/dialogBox';
import { regionChoice } from '#data/regions';
import type { Code } from '#services/codeDictionaries';
import { TransferType } from '#services/codes';
import { localTime, notPast, todayString } from '#services/dates';
import { choose } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { PageStack } from '#services/navigation/pageStack';
import { isDealerConfigOn, storedNationalClueClean } from '#services/session/sessionStore';
import { type AllotType, TransferBox } from './transferBox';

type InvitationTasks = ApiResponse<{ INVITATIONS_RESULT: Code }[]>;

/** Gives a customer to another consultant, or their test drive to another store. */
@Injectable()
export class HandOver {
  /** Asks for the kind of hand-over, and then opens the list of consultants. */
  readonly toAllot = oneAtATime(async ({ POTENTIAL_CUSTOMERS_ID }: Partial<PotentialCustomerDetail>) => {
    if (!POTENTIAL_CUSTOMERS_ID || (this.enableNationalClueClean && !(await this.chooseRegion()))) {
      return;
    }
    await this.loading.during(this.load(POTENTIAL_CUSTOMERS_ID), ''); // the invitation may have been moved while the page was open
    const chosen = await this.dialogs.open<AllotType>(TransferBox, { allotType: this.allotType });
    if (chosen) {
      this.allotType = chosen;
      await this.stack.push('ClueAddressList', {
        pageOfFrom: 'customerDetails', potentialCustomersId: POTENTIAL_CUSTOMERS_ID, allotType: chosen, ...this.region,
      });
    }
  });

  /** Opens the form for a test drive, or the list of another store's test-drive specialists. */
  readonly toTestDrive = oneAtATime(async (newest: () => Promise<Partial<PotentialCustomerDetail>>) => {
    const { POTENTIAL_CUSTOMERS_ID: potentialCustomersId, CUSTOMER_NAME: customerName, MOBILE_PHONE: mobilePhone } = await newest();
    if (!potentialCustomersId) {
      return;
    }
    const own = !isDealerConfigOn('testDriveAllocation') || (await choose('该试驾类型是否为本店试驾？'));
    if (own) {
      // the form expects the customer's name in this field
      await this.stack.push('AddTestDriveRecordPage', { potentialCustomersId, planModelName: customerName, mobilePhone });
    } else if (own === false && (!this.testDriveAllocationAll || (await this.chooseRegion()))) {
      await this.stack.push('ClueAddressList', {
        pageOfFrom: 'testDrive', potentialCustomersId, customerName, mobilePhone, ...this.region,
      });
    }
  });

  private allotType: AllotType = { type: TransferType.direct, time: '', timeDisplay: true };
  /** The last chosen region. Both kinds of hand-over use it. */
  private region: { city?: Code; county?: Code } = {};

  private readonly enableNationalClueClean = storedNationalClueClean() === 'true';
  private readonly testDriveAllocationAll = isDealerConfigOn('testDriveAllocationAll');
  private readonly regions = regionChoice();
  private readonly invitations = latest(getPotentialCustReceptionTask);
  private readonly loading = inject(LoadingService);
  private readonly dialogs = inject(Dialogs);
  private readonly stack = inject(PageStack);

  constructor() {
    if (this.enableNationalClueClean || this.testDriveAllocationAll) {
      void this.regions.load();
    }
  }

  /** Loads the invitation that the customer already has, if any. */
  async load(customerId: Code): Promise<void> {
    const answer = await this.invitations(customerId).catch(() => undefined);
    if (answer) {
      this.allotType = withInvitation(this.allotType, answer);
    }
  }

  private async chooseRegion(): Promise<boolean> {
    const region = await this.regions.choose({ noArea: '不选择' });
    if (region) {
      this.region = { city: region.city.id, county: region.area.id };
    }
    return !!region;
  }
}

/** The date is that of the invitation and then can't be changed, else today. After a refused request the old date stays. */
export function withInvitation(allotType: AllotType, { code, data }: InvitationTasks): AllotType {
  if (code !== 200) {
    return { ...allotType, time: notPast(allotType.time) };
  }
  const time = localTime(data?.[0]?.INVITATIONS_RESULT, 'YYYY-mm-dd');
  return time ? { ...allotType, time, timeDisplay: false } : { ...allotType, time: todayString() };
}
