import { inject, Injectable, signal } from '@angular/core';
import { ask } from '../dialogs/ask';
import { Navigation } from '../navigation/navigation';
import { PageStack } from '../navigation/pageStack';
import { storedMenu } from './sessionStore';

/**
 * Keeps the entries of a tab's page to users whose identity is verified. A page lists it among its own `providers`,
 * asks `hasPermission` in each `ionViewWillEnter`, `verify` in each `ionViewDidEnter`, and wraps what its entries do in `withIdCard`.
 */
@Injectable()
export class IdentityGate {
  /** The user's personal information was complete when the page was last entered. */
  readonly permission = signal(false);

  private readonly stack = inject(PageStack);
  private readonly navigation = inject(Navigation);

  hasPermission(): void {
    this.permission.set(!!storedMenu()?.personInfoComplete);
  }

  /** Leads the user to the missing step. Call it only once the page has fully entered: before, the user may still be swiping. */
  verify(): void {
    const menu = this.navigation.signedIn ? storedMenu() : null;
    if (menu && !menu.personInfoComplete) {
      void this.needIdCardAuth();
    } else if (menu?.needFaceMatch) {
      void this.stack.push('PortraitScanPage');
    }
  }

  withIdCard(action: () => void): void {
    const menu = storedMenu();
    if (!menu || menu.idCardAuth) {
      action();
    } else {
      void this.needIdCardAuth();
    }
  }

  async needIdCardAuth(): Promise<void> {
    if (await ask('需要完成身份认证才能使用全部功能哟～', { yes: '去认证' })) {
      void this.stack.push('IdManagementCenterPage');
    }
  }
}
