import { Component, computed } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getTestDrive } from '#api/testDrives';
import { FormRow } from '#components/formRow';
import { LoadState } from '#components/loadState';
import { PictureSlot } from '#components/pictureSlot';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import type { Code } from '#services/codeDictionaries';
import { pageParams } from '#services/navigation/pageStack';
import { paperOf, readDrive } from '../addTestDriveRecord/driveForm';
import { type Commitment, CommitmentLetter } from '../testDriveRecord/commitmentLetter';
import { typeLabel } from '../testDriveRecord/driveRules';

/** A test drive as it was registered and signed for. */
@Component({
  selector: 'page-test-drive-detail',
  templateUrl: './testDriveDetail.html',
  imports: [CommitmentLetter, FormRow, IonContent, IonHeader, LoadState, PictureSlot, SalesToolbar],
})
export class TestDriveDetailPage {
  readonly params = pageParams<{ testDriveId?: Code }>();
  protected readonly served = figure(getTestDrive, { counts: data => data });
  protected readonly record = computed(() => readDrive(this.served() ?? {}));
  protected readonly typeText = computed(() => typeLabel(this.record().type));
  protected readonly paper = computed(() => paperOf(this.record()));
  protected readonly letter = computed((): Commitment => {
    const { customerName, mobilePhone, driverLicense: number, model, driverVin: vin } = this.record();
    const { dealerName: dealer, createdAtStr: time, consultantName: consultant, fileId5: signature } = this.served() ?? {};
    return { customerName, mobilePhone, paper: this.paper(), number, dealer, model, vin, time, consultant, signature };
  });

  ionViewWillEnter(): void {
    if (this.params.testDriveId) {
      void this.served.load(this.params.testDriveId);
    }
  }
}
