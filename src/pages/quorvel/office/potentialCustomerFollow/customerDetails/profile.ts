import { Component, computed, input, output } from '@angular/core';
import type { PotentialCustomerDetail } from '#api/potential';
import { ContactWays, personOf } from '#components/customer/contactWays';
import { sameCode } from '#services/codeDictionaries';

/** Who the customer is, and the ways to reach them. */
@Component({ selector: 'customer-profile', templateUrl: './profile.html', styleUrl: './profile.scss', imports: [ContactWays] })
export class CustomerProfile {
  readonly customer = input.required<Partial<PotentialCustomerDetail>>();
  /** Whether the customer can be marked and contacted. */
  readonly editable = input.required<boolean>();
  readonly star = output();

  protected readonly isMale = computed(() => sameCode(this.customer().GENDER, 10021001));
  protected readonly isStarred = computed(() => sameCode(this.customer().STAR_LEVEL, 10041001));
  protected readonly summary = computed(() => {
    const { age, INTENT_LEVEL_NAME } = this.customer();
    return [this.isMale() ? '男' : '女', age && `${age}岁`, INTENT_LEVEL_NAME].filter(Boolean).join(' | ');
  });
  protected readonly person = computed(() => personOf(this.customer()));
}
