import { inject, signal } from '@angular/core';
import { PageStack } from '#services/navigation/pageStack';
import { ownPicture, storedMenu, storedUserInfo } from '#services/session/sessionStore';

/** The user's data for pages that show it. It is read again whenever the page enters, since another page may have changed it. */
export abstract class OwnRecord {
  protected readonly personalInfo = storedUserInfo();
  protected readonly avatar = signal(ownPicture());
  protected readonly menu = signal(storedMenu());
  protected readonly stack = inject(PageStack);

  ionViewWillEnter(): void {
    this.avatar.set(ownPicture());
  }

  ionViewDidEnter(): void {
    this.menu.set(storedMenu());
  }
}
