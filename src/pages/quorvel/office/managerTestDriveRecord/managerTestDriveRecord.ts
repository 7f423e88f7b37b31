import { Component, inject } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getTestDriveList, type TestDriveRecord } from '#api/testDrives';
import { FoldSection } from '#components/foldSection';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesToolbar } from '#components/salesToolbar';
import { RoleType } from '#services/codes';
import { AudioPlayerService } from '#services/contact/audio';
import { PageStack } from '#services/navigation/pageStack';
import { storedRole } from '#services/session/sessionStore';
import { DriveRow } from '../testDriveRecord/driveRow';
import { driveSections } from '../testDriveRecord/driveSections';

/** The test drives that the home page counts: a manager's are all of the store, others see their own. They can only be viewed. */
@Component({
  selector: 'page-manager-test-drive-record',
  templateUrl: './managerTestDriveRecord.html',
  imports: [DriveRow, FoldSection, IonContent, IonHeader, ListBody, PullRefresh, SalesToolbar],
})
export class ManagerTestDriveRecordPage {
  private readonly roleType = storedRole() === 'sales_manager' ? RoleType.manager : RoleType.consultant;
  protected readonly drives = driveSections((mark, pageNo) => getTestDriveList(mark, pageNo, 10, this.roleType));

  private readonly stack = inject(PageStack);
  private readonly audio = inject(AudioPlayerService);

  constructor() {
    this.drives.reload();
  }

  ionViewWillLeave(): void {
    this.audio.destoryAudioPlayer();
  }

  protected jumpDetail({ id: testDriveId }: TestDriveRecord): void {
    void this.stack.push('TestDriveDetailPage', { testDriveId });
  }
}
