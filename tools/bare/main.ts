import { Component, inject } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { IonApp, IonBackButton, IonButtons, IonContent, IonHeader, IonItem, IonList, IonNav, IonTitle, IonToolbar, provideIonicAngular } from '@ionic/angular';

/** A page with nothing but the UI kit, to which the benchmark compares the app. */
@Component({
  selector: 'page-rows',
  template: `
    <ion-header><ion-toolbar><ion-buttons slot="start"><ion-back-button /></ion-buttons><ion-title>Rows</ion-title></ion-toolbar></ion-header>
    <ion-content><ion-list>@for (row of rows; track row) {<ion-item>{{ row }}</ion-item>}</ion-list></ion-content>`,
  imports: [IonHeader, IonToolbar, IonButtons, IonBackButton, IonTitle, IonContent, IonList, IonItem],
})
class RowsPage {
  protected readonly rows = Array.from({ length: location.hash === '#rows' ? 1000 : 10 }, (_, row) => `Row ${row}`);
}

@Component({
  selector: 'page-first',
  template: `
    <ion-header><ion-toolbar><ion-title>First</ion-title></ion-toolbar></ion-header>
    <ion-content><button id="open" (click)="open()">Open</button></ion-content>`,
  imports: [IonHeader, IonToolbar, IonTitle, IonContent],
})
class FirstPage {
  private readonly nav = inject(IonNav);

  open() {
    void this.nav.push(RowsPage);
  }
}

@Component({ selector: 'app-root', template: '<ion-app><ion-nav [root]="first" /></ion-app>', imports: [IonApp, IonNav] })
class Root {
  protected readonly first = FirstPage;
}

void bootstrapApplication(Root, { providers: [provideIonicAngular({ mode: 'ios' })] });
