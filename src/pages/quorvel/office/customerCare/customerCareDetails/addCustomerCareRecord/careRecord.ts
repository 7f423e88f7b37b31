import { type Option, sameCode } from '#services/codeDictionaries';
import { FollowUpWay } from '#services/codes';

export interface CareForm {
  contactCode: string;
  /** "1" finished, "0" to be continued. */
  careResult: string;
  evaluation?: Option<string>;
  positivePicture?: string | null;
  remarks: string;
}

/** Everything but a call needs a picture as proof. */
export const needsPicture = ({ contactCode }: CareForm) => !sameCode(contactCode, FollowUpWay.call);

/** Remarks are required if the customer is unhappy or couldn't be reached. */
export const needsRemarks = ({ evaluation }: CareForm) => evaluation?.id === '0' || evaluation?.id === '1';

export const isComplete = (form: CareForm) =>
  !!form.contactCode && !!form.careResult && !!form.evaluation
  && (!needsPicture(form) || !!form.positivePicture) && (!needsRemarks(form) || !!form.remarks.trim());
