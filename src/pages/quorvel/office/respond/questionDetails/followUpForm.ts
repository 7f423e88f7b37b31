import { Component, computed, inject, input, linkedSignal, OnInit, signal } from '@angular/core';
import type { ApiResponse } from '#api/client';
import {
  getWorkOrderMultilevel, processWorkOrder, replenishWorkOrder, type WorkOrderDetails, type WorkOrderTypeNode,
} from '#api/workOrders';
import { FormRow, PickRow } from '#components/formRow';
import { PictureSlot } from '#components/pictureSlot';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { Submit } from '#data/submit';
import { isValidMobileNumber } from '#services/checks';
import type { Code } from '#services/codeDictionaries';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOne } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { turnWheels } from '#services/dialogs/wheels';
import { PageStack } from '#services/navigation/pageStack';
import { storedUserInfo } from '#services/session/sessionStore';
import {
  isComplete, lacksOf, maintainOptions, newFollowUp, processBody, replenishBody, stateOptions, typeWheels,
} from './followUp';

/** The form for a follow-up of a work order, with rows for data that the work order still lacks. The button is on the page. */
@Component({
  selector: 'follow-up-form',
  templateUrl: './followUpForm.html',
  styles: ':host { display: block; } section { margin-top: var(--gap); }',
  imports: [FormRow, PickRow, PictureSlot, TextRow],
})
export class FollowUpForm implements OnInit {
  readonly order = input.required<WorkOrderDetails>();
  readonly isNeedReplenish = input<Code | null>();

  protected readonly formData = linkedSignal(() => newFollowUp(this.order()));
  protected readonly change = changeIn(this.formData);
  protected readonly lacks = computed(() => lacksOf(this.order(), this.isNeedReplenish()));
  readonly complete = computed(() => isComplete(this.formData(), this.lacks()));
  /** The follow-up has been saved. It is not sent again, and its fields are disabled. */
  protected readonly processed = signal(false);
  protected readonly replenished = signal(false);

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private types: WorkOrderTypeNode[] = [];
  private chosen: WorkOrderTypeNode[] = [];

  ngOnInit(): void {
    if (this.lacks().type) {
      void this._multilevel(getWorkOrderMultilevel().catch(() => undefined));
    }
  }

  /** Loads the problem types again if they are missing. */
  protected readonly getQTypeName = oneAtATime(async () => {
    if (!this.types.length) {
      await this._multilevel(this.submit.send(getWorkOrderMultilevel()));
    }
    const wheels = typeWheels(this.types, this.order().workTypeIds ?? []);
    const selected = this.types.length ? await turnWheels(wheels, { text: ({ name }) => name, start: this.chosen }) : undefined;
    const chosen = selected?.filter(type => !!type); // a branch may have fewer levels than there are wheels
    const type = chosen?.at(-1);
    if (chosen && type) {
      this.chosen = chosen;
      this.change({ qType: type.id, qTypeName: chosen.map(({ name }) => name).join(' ') });
    }
  });

  protected async pickerState(): Promise<void> {
    const state = await pickOne(stateOptions, ({ value }) => value, stateOptions.find(({ id }) => id === this.formData().state));
    if (state) {
      this.change({ state: state.id, stateName: state.value });
    }
  }

  protected async pickerMaintain(): Promise<void> {
    const maintain = await pickOne(maintainOptions, text => text, this.formData().maintain || undefined);
    if (maintain) {
      this.change({ maintain });
    }
  }

  protected setPicture(url?: string | null): void {
    const name = String(Date.now());
    this.change({ files: url ? [{ create_user: storedUserInfo()?.name ?? '', file_type: 0, name, url }] : [] });
  }

  readonly commit = oneAtATime(async () => {
    if (!this.complete()) {
      return;
    }
    if (!isValidMobileNumber(this.formData().link_tel)) {
      toast.warn('请输入正确的手机号码');
      return;
    }
    await Promise.all([this._workProcess(), this._workerOderReplenish()]);
    if (this.processed() && (this.replenished() || !this.lacks().supplement)) {
      toast.success('提交成功');
      await this.stack.closeAfter(0);
    }
  });

  /** Checks the code, since a refusal can have `data`, too, which isn't the tree. */
  private async _multilevel(asked: Promise<ApiResponse<WorkOrderTypeNode[]> | undefined>): Promise<void> {
    const answer = await asked;
    this.types = (answer?.code === 200 && answer?.data) || [];
  }

  private async _workProcess(): Promise<void> {
    if (!this.processed()) {
      this.processed.set(!!(await this.submit.send(processWorkOrder(processBody(this.order(), this.formData())))));
    }
  }

  private async _workerOderReplenish(): Promise<void> {
    if (this.lacks().supplement && !this.replenished()) {
      const body = replenishBody(this.order(), this.formData(), storedUserInfo()?.name);
      this.replenished.set(!!(await this.submit.send(replenishWorkOrder(body))));
    }
  }
}
