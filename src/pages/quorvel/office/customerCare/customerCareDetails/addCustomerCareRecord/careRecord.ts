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

/** What was written shows in a picture; of a call there is none. */
export const needsPicture = ({ contactCode }: CareForm) => !sameCode(contactCode, FollowUpWay.call);

/** Somebody who is unhappy, or can't be reached, needs a word on why. */
export const needsRemarks = ({ evaluation }: CareForm) => evaluation?.id === '0' || evaluation?.id === '1';

export const isComplete = (form: CareForm) =>
  !!form.contactCode && !!form.careResult && !!form.evaluation
  && (!needsPicture(form) || !!form.positivePicture) && (!needsRemarks(form) || !!form.remarks.trim());
