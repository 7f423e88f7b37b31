import { Component, computed, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getAddressBook } from '#api/messages';
import { SalesToolbar } from '#components/salesToolbar';
import { figure } from '#data/figure';
import { phone } from '#platform/phone';
import { LetterIndex } from '../letterIndex';
import { breedOf, groupsOf, search } from './breeds';

/** The user's customers by their initials. */
@Component({
  selector: 'page-address-book',
  template: `
    <ion-header>
      <sales-toolbar title="通讯录" backButton="true" />
      <div class="search">
        <input #field placeholder="搜索" enterkeyhint="search" [value]="text()" (input)="text.set(field.value)" />
        @if (text()) {
          <button type="button" aria-label="清除" (click)="text.set('')"><img src="assets/sales-icon/icon-clear-search.png" alt="" /></button>
        }
      </div>
    </ion-header>
    <ion-content [scrollY]="false">
      @if (groups().length || !entries()) {
        <letter-index [groups]="groups()" />
      } @else {
        <div class="empty none">暂无记录~</div>
      }
    </ion-content>
  `,
  styles: `
    .search { position: relative; padding: 0 var(--gap-small) var(--gap-small); background: var(--header); }
    input {
      width: 100%; height: 2.88rem; padding: 0 3.52rem 0 var(--gap); border: 0; border-radius: 4px; outline: none; background: var(--card);
      color: var(--text); font: inherit; font-size: var(--size-body);
    }
    button { position: absolute; top: 0; right: var(--gap-small); width: 3.52rem; height: 2.88rem; }
    img { width: 1.28rem; }
  `,
  imports: [IonContent, IonHeader, LetterIndex, SalesToolbar],
})
export class AddressBookPage {
  protected readonly text = signal('');
  protected readonly groups = computed(() => groupsOf(search(this.breedsTotal(), this.text())));

  protected readonly entries = figure(getAddressBook, { counts: data => data });
  private readonly breedsTotal = computed(() => (this.entries() ?? []).map(breedOf));

  constructor() {
    void this.entries.load();
  }

  ionViewDidEnter(): void {
    phone.shell.statusBar({ background: '#1C2A3A', content: 'light' });
  }
}
