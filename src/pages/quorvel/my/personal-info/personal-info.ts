import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { isMale } from '#services/session/sessionStore';
import { OwnRecord } from '../ownRecord';

/** The user's own record, which changes only through the face and identity pages. */
@Component({
  selector: 'page-personal-info',
  templateUrl: './personal-info.html',
  styleUrls: ['../rows.scss', './personal-info.scss'],
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class PersonalInfoPage extends OwnRecord {
  protected readonly gender = isMale(this.personalInfo?.gender) ? '男' : '女';

  protected toAvatar(): void {
    void this.stack.push('PortraitScanPage');
  }

  protected toIdCenter(): void {
    void this.stack.push('IdManagementCenterPage');
  }
}
