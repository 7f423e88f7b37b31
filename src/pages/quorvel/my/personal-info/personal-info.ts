import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { SalesToolbar } from '../../../../components/salesToolbar';
import { PageStack } from '../../../../services/pageStack';
import { storedMenu, storedUserInfo } from '../../../../services/sessionStore';
import { isMale, ownPicture } from '../ownPicture';

/** The user's own record, which changes only through the face and identity pages. */
@Component({
  selector: 'page-personal-info',
  templateUrl: './personal-info.html',
  styleUrls: ['../rows.scss', './personal-info.scss'],
  imports: [IonContent, IonHeader, SalesToolbar],
})
export class PersonalInfoPage {
  protected readonly personalInfo = storedUserInfo();
  protected readonly gender = isMale(this.personalInfo?.gender) ? '男' : '女';
  protected readonly avatar = signal(ownPicture());
  protected readonly menu = signal(storedMenu());
  private readonly stack = inject(PageStack);

  ionViewWillEnter(): void {
    this.avatar.set(ownPicture());
  }

  ionViewDidEnter(): void {
    this.menu.set(storedMenu());
  }

  protected toAvatar(): void {
    void this.stack.push('PortraitScanPage');
  }

  protected toIdCenter(): void {
    void this.stack.push('IdManagementCenterPage');
  }
}
