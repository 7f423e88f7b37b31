import { provideBrowserGlobalErrorListeners, ErrorHandler } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideIonicAngular } from '@ionic/angular';
import { pages } from './app/pages';
import { RootComponent } from './app/root';
import { choosePhone } from './platform/choose';
import { usePhone } from './platform/phone';
import { ReportingErrorHandler } from './services/errorReports';
import { PageTable } from './services/pageStack';

const table: PageTable = { load: name => pages.find(page => page.name === name)?.load() };

void choosePhone().then(phone => {
  usePhone(phone);
  return bootstrapApplication(RootComponent, {
    providers: [
      provideIonicAngular({ mode: 'ios', backButtonText: '', useSetInputAPI: true, hardwareBackButton: false }),
      provideBrowserGlobalErrorListeners(),
      { provide: ErrorHandler, useClass: ReportingErrorHandler },
      { provide: PageTable, useValue: table },
    ],
  });
});
