import { Component, computed, input, OnInit, signal } from '@angular/core';
import { latest } from '#api/answers';
import { getPotentialCustomerTags, getPotentialLabel, getRequirementAnalysisTags } from '#api/potential';
import type { Code } from '#services/codeDictionaries';
import { chipsOf, demandLabels, type Lable, removeDuplicatesLabel, userLabels } from './chips';

/** What is known of the customer, as chips. It comes from three requests, which answer in any order. */
@Component({
  selector: 'customer-labels',
  template: `
    @for (chip of chips(); track $index) {
      <span>{{ chip }}</span>
    }
  `,
  styles: `
    :host { display: flex; flex-wrap: wrap; gap: var(--gap-small); }
    span {
      padding: 0.16rem var(--gap); border-radius: 1.2rem; background: var(--ground); color: var(--text-soft); overflow-wrap: anywhere;
    }
  `,
})
export class CustomerLabels implements OnInit {
  /** Leads have none. */
  readonly customerId = input<Code>('');
  readonly phone = input<string>();

  protected readonly chips = computed(() => chipsOf(this.lable()));
  private readonly lable = signal<Lable>({});
  private readonly analysis = latest(getRequirementAnalysisTags);
  private readonly tags = latest(getPotentialCustomerTags);

  ngOnInit(): void {
    void this.add(getPotentialLabel(this.phone()), ({ code, data }) =>
      code === 200 && Object.keys(data ?? {}).length ? userLabels(data) : undefined);
  }

  /** Reloads the labels that can change while the customer's page is open. */
  load(): void {
    void this.add(this.analysis(this.customerId()), ({ data }) => ({ ls_deman_label: demandLabels(data ?? {}) }));
    void this.add(this.tags(this.customerId()), ({ data }) => (data ? { wechat_label: data.map(tag => tag.tag_name) } : undefined));
  }

  private async add<T>(asked: Promise<T | undefined>, read: (answer: T) => Lable | undefined): Promise<void> {
    const answer = await asked.catch(() => undefined);
    const labels = answer && read(answer);
    if (labels) {
      this.lable.update(lable => removeDuplicatesLabel({ ...lable, ...labels }));
    }
  }
}
