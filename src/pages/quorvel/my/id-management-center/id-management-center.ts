import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '#components/salesToolbar';
import { OwnRecord } from '../ownRecord';

/** The user's identity card, and the steps that verify the user. */
@Component({
  selector: 'page-id-management-center',
  templateUrl: './id-management-center.html',
  styleUrls: ['../rows.scss', './id-management-center.scss'],
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class IdManagementCenterPage extends OwnRecord {
  protected toIdCenter(): void {
    void this.stack.push('IdCardCenterPage');
  }

  protected toPortraitScan(): void {
    void this.stack.push('PortraitScanPage');
  }
}
