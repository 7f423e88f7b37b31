import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { saveDelivery } from '#api/delivery';
import { getNewDict, getVehicleColors } from '#api/lookups';
import { ChoiceChips } from '#components/choiceChips';
import { CodeMask } from '#components/codeMask';
import { FormRow, PickRow } from '#components/formRow';
import { RegionRow } from '#components/regionRow';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { TickBox, ticks } from '#components/ticks';
import { figure, whenNeeded } from '#data/figure';
import { Submit } from '#data/submit';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOne } from '#services/dialogs/pickers';
import type { CarInfo } from '#services/navigation/filter';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { customerName, notes, papers, quoteGroups, type QuoteRow } from './quoteRows';

/** A quotation, which the customer signs on their own phone. */
@Component({
  selector: 'page-quoted',
  templateUrl: './quoted.html',
  styleUrl: './quoted.scss',
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, PickRow, RegionRow, SalesToolbar, TextRow, TickBox],
})
export class QuotedPage {
  /** The vehicle picker writes its result into them. */
  readonly params = pageParams<{ carInfo?: CarInfo }>();
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly mask = inject(CodeMask);
  private readonly colors = figure(getVehicleColors);
  private readonly colorsOf = whenNeeded(this.colors);
  private readonly checklists = figure(getNewDict);

  protected readonly groups = quoteGroups;
  protected readonly papers = papers.map(({ label, name }) => {
    const rows = computed(() => this.checklists()?.[name] ?? []);
    return { label, name, rows, ticks: ticks({ rows }) };
  });
  protected readonly notes = notes;
  protected readonly entries = signal<ReadonlyMap<QuoteRow, string>>(new Map());
  protected readonly car = signal<CarInfo>({});
  protected readonly color = signal<string | undefined>(undefined);

  ionViewWillEnter(): void {
    const { carInfo = {} } = this.params;
    this.car.set(carInfo);
    if (carInfo.model) {
      void this.colors.load(carInfo.model);
    } else {
      this.colors.put(undefined);
    }
    if (!this.checklists()) {
      void this.checklists.load('1');
    }
  }

  protected enter(row: QuoteRow, text: string): void {
    this.entries.update(entries => new Map(entries).set(row, text));
  }

  protected pickModel(): void {
    this.color.set('');
    void this.stack.push('ModelSelectionPage');
  }

  protected readonly pickColor = oneAtATime(async () => {
    const { model } = this.car();
    const colors = model ? await this.colorsOf() : [];
    const chosen = colors && (await pickOne(colors, ({ color }) => color, colors.find(({ color }) => color === this.color())));
    if (chosen) {
      this.color.set(chosen.color);
    }
  });

  /** Ignores taps for a moment after an answer. */
  protected readonly save = oneAtATime(async () => {
    const request = saveDelivery(this.quotation());
    const rest = request.then(() => new Promise(resolve => setTimeout(resolve, 1500)), () => undefined);
    const answer = await this.submit.send(request);
    if (answer) {
      await this.mask.sign(this.stack, answer.data?.base64);
    }
    await rest;
  });

  private quotation() {
    const ticked = this.papers.map(({ name, ticks }) => [name, ticks.rows().map(({ codeId }) => codeId).join()]);
    return {
      color: this.color(), custName: this.entries().get(customerName), model: this.car().model ?? '', ...Object.fromEntries(ticked),
      vehicleFunction: '', vehicleInteriors: '', vehicleWarranty: '',
    };
  }
}
