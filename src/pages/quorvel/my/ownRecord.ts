import { inject, signal } from '@angular/core';
import { PageStack } from '#services/navigation/pageStack';
import { ownPicture, storedMenu, storedUserInfo } from '#services/session/sessionStore';

/** What the pages about the user show, read anew when a page above has changed it. */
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
