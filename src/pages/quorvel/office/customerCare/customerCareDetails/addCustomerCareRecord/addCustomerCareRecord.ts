import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { saveCustomerCare } from '#api/care';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { PictureSlot } from '#components/pictureSlot';
import { SalesToolbar } from '#components/salesToolbar';
import { changeIn } from '#data/changeIn';
import { Submit } from '#data/submit';
import { type Code, followUpChannelOptions, options, satisfactionOptions } from '#services/codeDictionaries';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOne } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { type CareForm, isComplete, needsPicture, needsRemarks } from './careRecord';

interface AddCustomerCareRecordParams {
  taskId?: Code;
  /** Of the user. */
  userName?: string;
}

/** Records a contact with a buyer. */
@Component({
  selector: 'page-addCustomerCareRecord',
  templateUrl: './addCustomerCareRecord.html',
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, PickRow, PictureSlot, SalesToolbar],
})
export class AddCustomerCareRecordPage {
  readonly params = pageParams<AddCustomerCareRecordParams>();
  protected readonly formData = signal<CareForm>({ contactCode: '', careResult: '', remarks: '' });
  protected readonly change = changeIn(this.formData);
  protected readonly canSave = computed(() => isComplete(this.formData()));
  protected readonly needsPicture = needsPicture;
  protected readonly needsRemarks = needsRemarks;
  protected readonly contactOptions = followUpChannelOptions;
  protected readonly careResultList = options(['1', '完成'], ['0', '继续']);
  protected readonly upload = { busy: '', text: '上传图片失败，请重试！' };

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);

  protected async pickerEvaluation(): Promise<void> {
    const evaluation = await pickOne(satisfactionOptions, ({ value }) => value, this.formData().evaluation);
    if (evaluation) {
      this.change({ evaluation });
    }
  }

  protected readonly save = oneAtATime(async () => {
    if (!this.canSave()) {
      toast.warn('请选择/输入带*号的必填项');
      return;
    }
    this.stack.handBack({ needRefresh: true }); // even if the answer is lost, the server may have saved the record
    if (await this.submit.send(saveCustomerCare(this.body()), { busy: '保存中...', refusal: 'warn', always: true })) {
      toast.success('保存成功！');
      await this.stack.closeAfter(0);
    }
  });

  private body() {
    const { contactCode, careResult, evaluation, positivePicture, remarks } = this.formData();
    const { taskId = '', userName = '' } = this.params;
    return {
      communicationWay: contactCode,
      careResult,
      custmEvaluate: evaluation?.id ?? '',
      materialUrl: positivePicture || undefined,
      comment: remarks.trim(),
      custmTaskId: taskId,
      creator: userName,
    };
  }
}
