import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getAddressBook } from '#api/messages';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { phone } from '#platform/phone';
import { LetterIndex } from '../letterIndex';
import { contacts } from './contacts';

/** A sample of an address book. It requests the user's, but always shows the same contacts, and its search does nothing. */
@Component({
  selector: 'page-address-book1',
  template: `
    <ion-header>
      <sales-toolbar title="通讯录" backButton="true" />
      <sales-search />
    </ion-header>
    <ion-content [scrollY]="false"><letter-index [groups]="data" /></ion-content>
  `,
  imports: [IonContent, IonHeader, LetterIndex, SalesSearch, SalesToolbar],
})
export class AddressBookPage1 {
  protected readonly data = contacts;

  constructor() {
    void getAddressBook();
  }

  ionViewDidEnter(): void {
    phone.shell.statusBar({ background: '#1C2A3A', content: 'light' });
  }
}
