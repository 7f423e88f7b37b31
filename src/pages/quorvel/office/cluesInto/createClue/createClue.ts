import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { addOutsideClue, addPotentialCustomerClue } from '#api/leads';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { ListTabs } from '#components/listTabs';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { regionChoice } from '#data/regions';
import { Submit } from '#data/submit';
import { isMobileNumber } from '#services/checks';
import { clueChannelNames, genderCodeOptions, intentLevelOptions } from '#services/codeDictionaries';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOne } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import type { CarInfo } from '#services/navigation/filter';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { type ClueForm, isComplete, outsideClueOf, regionFields, storeClueOf, vehicleFields } from './clueForm';

/** Creates a lead, either for this store or for the dealers of another city. */
@Component({
  selector: 'page-create-clue',
  templateUrl: './createClue.html',
  styleUrl: './createClue.scss',
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, ListTabs, PickRow, SalesToolbar, TextRow],
})
export class CreateCluePage {
  readonly params = pageParams<{ carInfo?: CarInfo }>();
  /** Each segment has a form of its own. */
  protected readonly segments = [
    { label: '本店线索', kind: 'store' as const, notice: '用于记录未到店客户线索，已到店客户请通过客流记录', form: signal<ClueForm>({}) },
    { label: '异地线索', kind: 'outside' as const, notice: '异地线索自动分享至意向城市经销商', form: signal<ClueForm>({}) },
  ];
  protected readonly navSegment = signal(this.segments[0]);
  protected readonly formData = computed(() => this.navSegment().form());
  protected readonly ready = computed(() => isComplete(this.formData(), this.navSegment().kind));
  protected readonly region = computed(() => {
    const { province, city, county } = this.formData();
    return [province, city, county].filter(Boolean).join(' ');
  });
  protected readonly genderOptions = genderCodeOptions;
  protected readonly intentionLevelOptions = intentLevelOptions;

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly regions = regionChoice({ outside: true });

  constructor() {
    void this.regions.load();
  }

  ionViewWillEnter(): void {
    const vehicle = takeOnce(this.params, 'carInfo');
    if (vehicle) {
      this.change(vehicleFields(vehicle));
    }
  }

  protected change(values: ClueForm): void {
    this.navSegment().form.update(form => ({ ...form, ...values }));
  }

  protected pickerCar(): void {
    void this.stack.push('ModelSelectionPage');
  }

  protected async pickerSource(): Promise<void> {
    const customerSource = await pickOne(clueChannelNames, name => name, this.formData().customerSource);
    if (customerSource) {
      this.change({ customerSource });
    }
  }

  protected async pickRegion(): Promise<void> {
    const region = await this.regions.choose({ noArea: '' });
    if (region) {
      this.change(regionFields(region));
    }
  }

  protected readonly save = oneAtATime(async () => {
    const form = this.formData();
    if (!isMobileNumber(form.phone)) {
      toast.warn('手机号格式不正确请重新输入!');
      return;
    }
    if (!this.ready()) {
      return;
    }
    const request = this.navSegment().kind === 'store' ? addPotentialCustomerClue(storeClueOf(form)) : addOutsideClue(outsideClueOf(form));
    const answer = await this.submit.send(request);
    if (answer) {
      toast.success(answer.msg);
      await this.stack.closeAfter(0, this.stack.positionOf('ClueClaim'));
    }
  });
}
