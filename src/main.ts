import { ErrorHandler, provideBrowserGlobalErrorListeners, Type } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { ModalController } from '@ionic/angular';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { initialize } from '@ionic/core/components';
import { nameOf, type PageEntry, pages } from '#app/pages';
import { RootComponent } from '#app/root';
import { choosePhone } from '#platform/choose';
import { usePhone } from '#platform/phone';
import { ask } from '#services/dialogs/ask';
import { ReportingErrorHandler } from '#services/errorReports';
import { PageTable } from '#services/navigation/stackHost';
import { onRestart, restart } from '#services/restart';

/** Given to Ionic by hand: its own provider function would load Angular's router, which the page stacks don't need. */
const uiKit = { mode: 'ios' as const, backButtonText: '', useSetInputAPI: true, hardwareBackButton: false };
document.documentElement.classList.add('ion-ce');
initialize(uiKit);

/** When the user agrees, this loads the page again. Only if that fails, too, the app restarts, since open forms are lost then. */
async function loadAgain(page: PageEntry, failure: unknown): Promise<Type<unknown>> {
  if (await ask('网络异常，是否重新打开应用？')) {
    try {
      return await page.load();
    } catch {
      await restart();
    }
  }
  throw failure;
}

const table: PageTable = {
  load: name => {
    const page = pages.find(entry => entry.name === name);
    return page?.load().catch(failure => loadAgain(page, failure));
  },
  nameOf,
};

void choosePhone().then(async phone => {
  usePhone(phone);
  const app = await bootstrapApplication(RootComponent, {
    providers: [
      { provide: ConfigToken, useValue: uiKit },
      AngularDelegate,
      ModalController,
      provideBrowserGlobalErrorListeners(),
      { provide: ErrorHandler, useClass: ReportingErrorHandler },
      { provide: PageTable, useValue: table },
    ],
  });
  onRestart(() => app.destroy());
});
