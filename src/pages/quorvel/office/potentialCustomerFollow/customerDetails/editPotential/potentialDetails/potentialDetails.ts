import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { ProfileDetails } from '#api/potential';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { type Code, options, textOptions } from '#services/codeDictionaries';
import { turnWheels, type Wheel } from '#services/dialogs/wheels';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { dependentColumns, type Region } from './regions';

interface PotentialDetailsParams {
  /** Missing while the customer is still being created. */
  id?: Code | null;
  potentialDetailsData?: ProfileDetails | null;
}

/** The order of the fields matters: the page that opened this one compares the record as JSON. */
const noDetails: ProfileDetails = {
  familyCon: '', postName: '', availCar: '', availCarColor: '', availCarYear: '', availCarmile: '', isUsedCar: '0', competitor: '',
  showPoint: '', avocation: '', province: '', city: '', district: '', address: '',
};
const focusLabels = ['价格', '外形', '动力', '安装', '舒适', '操纵性', '质保', '贷款', '保险', '其他'];

/** Optional details of a customer. They are handed back to the page that opened this one, which saves them. */
@Component({
  selector: 'page-potentialDetails',
  templateUrl: './potentialDetails.html',
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, PickRow, SalesToolbar, TextRow],
})
export class PotentialDetails {
  readonly params = pageParams<PotentialDetailsParams>();
  protected readonly isUsedCarArr = options(['0', '否'], ['1', '是']);
  protected readonly focusList = textOptions(...focusLabels);

  /** The parameter in which the opener expects the details. */
  private readonly result = this.params.id == null ? 'potentialDetails' : 'potentialDetailsData';
  private readonly stack = inject(PageStack);

  protected readonly formData = signal({ ...noDetails, ...this.params.potentialDetailsData });
  protected readonly change = changeIn(this.formData);
  protected readonly isUsedCar = computed(() => (String(this.formData().isUsedCar) === '1' ? '1' : '0'));
  protected readonly focus = signal(focusLabels.filter(label => this.formData().showPoint?.split(',').includes(label)));
  /** Stored regions that aren't in the table show unchanged. */
  protected readonly addr = computed(() =>
    regionsOf(this.formData()).map((value, column) => findRegion(column, value)?.text ?? value).join(' ').trim());
  /** The details that the opener has. It gets others only if something has changed. */
  private held = this.params.potentialDetailsData && JSON.stringify(this.details());

  ionViewWillLeave(): void {
    const details = this.details();
    if (JSON.stringify(details) !== this.held) {
      this.held = JSON.stringify(details);
      this.stack.handBack({ [this.result]: details });
    }
  }

  protected async pickAddr(): Promise<void> {
    const wheels = dependentColumns.map((regions): Wheel<Region> => before =>
      regions.filter(({ parentVal }) => parentVal === before.at(-1)?.value));
    const start = regionsOf(this.formData()).map((value, column) => findRegion(column, value));
    const chosen = await turnWheels(wheels, { text: ({ text }) => text, start });
    if (chosen) {
      const [province, city, district] = chosen.map(region => region?.value);
      this.change({ province, city, district });
    }
  }

  private details(): ProfileDetails {
    const [province, city, district] = regionsOf(this.formData());
    return { ...this.formData(), isUsedCar: this.isUsedCar(), showPoint: this.focus().join(), province, city, district };
  }
}

const regionsOf = ({ province, city, district }: ProfileDetails) => [province ?? '', city ?? '', district ?? ''];
const findRegion = (column: number, value: string) => dependentColumns[column].find(region => region.value === value);
