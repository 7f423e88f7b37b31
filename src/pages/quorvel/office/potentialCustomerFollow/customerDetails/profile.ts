import { Component, computed, input, output } from '@angular/core';
import type { PotentialCustomerDetail } from '#api/potential';
import { ContactWays } from '#components/customer/contactWays';
import { clueSourceLabel, sameCode } from '#services/codeDictionaries';
import type { Person } from '#services/contact/contact';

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
  protected readonly person = computed((): Person => {
    const customer = this.customer();
    return {
      customerName: customer.CUSTOMER_NAME,
      mobilePhone: customer.MOBILE_PHONE,
      age: customer.age,
      gender: customer.GENDER,
      consultantName: customer.CONSULTANT_NAME,
      source: clueSourceLabel(customer.CUSTOMER_FROM),
      createdTime: String(customer.PLAN_ACTION_DATE ?? ''),
      intentLevel: customer.INTENT_LEVEL_NAME,
      modelName: customer.MODEL_NAME,
    };
  });
}
