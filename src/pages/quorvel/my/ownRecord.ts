import { inject, signal } from '@angular/core';
import { ownPicture, storedMenu, storedUserInfo } from '#services/session/sessionStore';
import { PageStack } from '#services/ways/pageStack';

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
