import { inject } from '@angular/core';
import { applyGmacStaging } from '#api/contracts';
import { Pictures } from '#data/pictures';
import { Submit } from '#data/submit';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';

/** Returns a function that uploads a picture (base64) as the invoice of a loan application, and then goes back to the list. */
export function invoiceSender(orignSeqNo = ''): (picture: string) => Promise<void> {
  const stack = inject(PageStack);
  const pictures = inject(Pictures);
  const submit = inject(Submit);
  return async picture => {
    const address = await pictures.upload(picture, { busy: '正在上传发票...', failure: '上传发票失败，请重试！' });
    if (address && (await submit.send(applyGmacStaging(orignSeqNo, address), { refusal: 'warn' }))) {
      toast.success('上传发票成功');
      stack.backPosition = stack.positionOf('OrderByStagesPage'); // for users who go back earlier
      await stack.closeAfter(1500, stack.backPosition);
    }
  };
}
