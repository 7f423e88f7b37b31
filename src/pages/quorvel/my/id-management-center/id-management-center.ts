import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '../../../../components/salesToolbar';
import { PageStack } from '../../../../services/pageStack';
import { storedMenu, storedUserInfo } from '../../../../services/sessionStore';
import { ownPicture } from '../ownPicture';

/** The user's identity card, and the steps that verify the user. */
@Component({
  selector: 'page-id-management-center',
  templateUrl: './id-management-center.html',
  styleUrls: ['../rows.scss', './id-management-center.scss'],
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class IdManagementCenterPage {
  protected readonly personalInfo = storedUserInfo();
  protected readonly avatar = signal(ownPicture());
  protected readonly menu = signal(storedMenu());
  private readonly stack = inject(PageStack);

  ionViewWillEnter(): void {
    this.avatar.set(ownPicture());
  }

  ionViewDidEnter(): void {
    this.menu.set(storedMenu());
  }

  protected toIdCenter(): void {
    void this.stack.push('IdCardCenterPage');
  }

  protected toPortraitScan(): void {
    void this.stack.push('PortraitScanPage');
  }
}
