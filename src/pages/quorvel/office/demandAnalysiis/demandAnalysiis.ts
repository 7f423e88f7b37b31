import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import {
  getRequirementAnalysis, getRequirementAnalysisDict, type RequirementAnalysis, type RequirementAnalysisDict, saveRequirementAnalysis,
} from '#api/potential';
import { ChoiceChips } from '#components/choiceChips';
import { FormRow, PickRow } from '#components/formRow';
import { firstLoad, LoadState } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { sharedRecord } from '#data/sharedRecord';
import type { Code, Option } from '#services/codeDictionaries';
import { localTime } from '#services/dates';
import { pickDate } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';

type Group = keyof RequirementAnalysisDict;

/** A row with a `group` offers options, with `multi` for several choices. One with `text` is a text field, one without either the date. */
interface Row {
  label: string;
  group?: Group;
  multi?: boolean;
  text?: 'existingModels' | 'compareModels';
}

const rows: Row[] = [
  { label: '购车决策人', group: 'purchaseDecisionMarker' },
  { label: '购车使用人', group: 'purchaseUser' },
  { label: '现有车型', text: 'existingModels' },
  { label: '对比车型', text: 'compareModels' },
  { label: '购车预算', group: 'buyBudget' },
  { label: '计划购车时间' },
  { label: '计划购车方式', group: 'planPurchaseMode' },
  { label: '购买类型', group: 'purchaseType' },
  { label: '车辆用途', group: 'vehicleUse', multi: true },
  { label: '试驾需求', group: 'testDriveDemand' },
  { label: '改装及精品需求', group: 'refitDemandProducts', multi: true },
  { label: '年龄', group: 'age' },
  { label: '是否本地上牌', group: 'whetherLocalLicensing' },
  { label: '重要关注点', group: 'importantConcerns', multi: true },
];

/** What a potential customer wants from the purchase. */
@Component({
  selector: 'page-demandAnalysiis',
  templateUrl: './demandAnalysiis.html',
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, LoadState, PickRow, SalesToolbar, TextRow],
})
export class DemandAnalysiisPage {
  readonly params = pageParams<{ potentialCustomersId: Code }>();
  private readonly stack = inject(PageStack);
  private readonly potentialCustomersId = this.params.potentialCustomersId ?? '';

  protected readonly rows = rows;
  protected readonly options = signal<Partial<Record<Group, Option[]>>>({});
  protected readonly formData = signal<RequirementAnalysis>({});
  /** The chosen codes of each group. The record holds them joined by ",". */
  protected readonly chosen = computed(() =>
    Object.fromEntries(Object.entries(this.formData()).map(([field, codes]) => [field, String(codes).split(',')])));
  private readonly shared = sharedRecord({
    request: async () => {
      const answer = await getRequirementAnalysis(this.potentialCustomersId);
      return { ...answer, data: answer.data ?? {} };
    },
    read: stored => this.read(stored),
    record: this.formData,
    show: analysis => this.formData.set(analysis),
  });
  private canPush = true;

  protected readonly analysis = firstLoad(async refuse => {
    const dict = await getRequirementAnalysisDict();
    if (refuse(dict, 'error')) {
      return false;
    }
    this.offer(dict.data ?? {});
    return this.shared.load(refuse);
  });

  protected change<K extends keyof RequirementAnalysis>(field: K, value: RequirementAnalysis[K]): void {
    this.formData.update(form => ({ ...form, [field]: value }));
  }

  protected async pickTime(): Promise<void> {
    const value = this.formData().planPurchaseTime;
    this.change('planPurchaseTime', (await pickDate({ value, min: '2019-01-01' })) ?? value);
  }

  protected async save(): Promise<void> {
    if (!this.canPush) {
      return;
    }
    this.canPush = false;
    setTimeout(() => (this.canPush = true), 1500);
    const { potentialCustomersId } = this;
    const answer = await this.shared.save(analysis => saveRequirementAnalysis({ potentialCustomersId, ...analysis }), { busy: '' });
    if (answer) {
      toast.success(answer.msg);
      await this.stack.closeAfter(1000);
    }
  }

  private offer(dict: Partial<RequirementAnalysisDict>): void {
    const groups = rows.flatMap(({ group }) => group ?? []);
    const optionsOf = (group: Group) => (dict[group] ?? []).map(({ codeId, codeCnDesc }) => ({ id: codeId, value: codeCnDesc }));
    this.options.set(Object.fromEntries(groups.map(group => [group, optionsOf(group)])));
  }

  private read(stored: RequirementAnalysis): RequirementAnalysis {
    const { planPurchaseTime: time } = stored;
    const texts = rows.flatMap(({ text }) => (text ? [[text, stored[text] ?? '']] : []));
    const codes = rows.flatMap(({ group, multi }) =>
      group ? [[group, multi ? inOrder(stored[group], this.options()[group] ?? []) : (stored[group] ?? '')]] : []);
    return { ...Object.fromEntries([...texts, ...codes]), planPurchaseTime: localTime(time, 'YYYY-mm-dd') || (time ?? '') };
  }
}

/** Sorts joined codes by the order of the options. Codes whose option no longer exists stay. */
function inOrder(codes: Code | undefined, options: Option[]): string {
  const place = (code: string) => options.findIndex(({ id }) => String(id) === code);
  return String(codes ?? '').split(',').sort((a, b) => place(a) - place(b)).join();
}
