import { Component, computed, input, output } from '@angular/core';
import type { PotentialCustomerDetail } from '#api/potential';
import { ContactWays, personOf } from '#components/customer/contactWays';
import { sameCode } from '#services/codeDictionaries';
import { Gender, YesNo } from '#services/codes';

/** Who the customer is, and the ways to reach them. */
@Component({ selector: 'customer-profile', templateUrl: './profile.html', styleUrl: './profile.scss', imports: [ContactWays] })
export class CustomerProfile {
  readonly customer = input.required<Partial<PotentialCustomerDetail>>();
  /** Whether the customer can be marked and contacted. */
  readonly editable = input.required<boolean>();
  readonly star = output();

  protected readonly isMale = computed(() => sameCode(this.customer().GENDER, Gender.male));
  protected readonly isStarred = computed(() => sameCode(this.customer().STAR_LEVEL, YesNo.yes));
  protected readonly summary = computed(() => {
    const { age, INTENT_LEVEL_NAME } = this.customer();
    return [this.isMale() ? '男' : '女', age && `${age}岁`, INTENT_LEVEL_NAME].filter(Boolean).join(' | ');
  });
  protected readonly person = computed(() => personOf(this.customer()));
}
