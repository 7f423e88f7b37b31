import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { getWorkOrderReplyRecords, loadWorkOrder, type WorkOrderDetails } from '#api/workOrders';
import { FoldSection } from '#components/foldSection';
import { FormRow } from '#components/formRow';
import { firstLoad, LoadState, type Refuse } from '#components/loadState';
import { SalesToolbar } from '#components/salesToolbar';
import { phone } from '#platform/phone';
import type { Code } from '#services/codeDictionaries';
import { openPage } from '#services/navigation/openPage';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { FollowUpForm } from './followUpForm';
import { linkIn, mediaOf, readReply, type Reply, urlsOf } from './media';
import { MediaRows } from './mediaRows';
import { customerRows, isClosed, orderRows, responseRows, turnRows } from './workOrderRows';

interface QuestionDetailsParams {
  id: Code;
  /** Shows the form for a follow-up. */
  canFollow?: boolean;
  isNeedReplenish?: Code | null;
}

/** A customer's work order with everything about it. */
@Component({
  selector: 'page-question-details',
  templateUrl: './questionDetails.html',
  styleUrl: './questionDetails.scss',
  imports: [FoldSection, FollowUpForm, FormRow, IonContent, IonHeader, LoadState, MediaRows, SalesToolbar],
})
export class QuestionDetailsPage {
  readonly params = pageParams<QuestionDetailsParams>();
  private readonly id = this.params.id ?? '';
  private readonly stack = inject(PageStack);

  protected readonly formData = signal<WorkOrderDetails | undefined>(undefined);
  protected readonly media = computed(() => mediaOf(this.formData()?.files));
  /** All files of these records are pictures. */
  protected readonly processList = computed(() => (this.formData()?.processList ?? []).map(({ files, ...record }) => (
    { ...record, media: { imgs: urlsOf(files) } })));
  protected readonly replyRecode = signal<Reply[]>([]);
  protected readonly opening = firstLoad(refuse => this._getworkLoad(refuse));
  protected readonly replies = firstLoad(() => this._getReplyRecord());
  protected readonly form = viewChild(FollowUpForm);

  protected readonly showStatus = signal(false);
  protected readonly showProcessList = signal(false);
  protected readonly showReplyRecode = signal(false);
  protected readonly showFlowRecode = signal(false);

  protected readonly isClosed = isClosed;
  protected readonly customerRows = customerRows;
  protected readonly orderRows = orderRows;
  protected readonly responseRows = responseRows;
  protected readonly turnRows = turnRows;

  protected history(): void {
    void this.stack.push('QuestionHistoryPage');
  }

  /** Opens links as outside pages. Without this they would replace the whole app. */
  protected openLink(tap: Event): void {
    const link = (tap.target as Element).closest('a, area');
    if (link) {
      tap.preventDefault();
      openPage(link.getAttribute('href') ?? '');
    }
  }

  protected clickContent(tap: Event, content: string): void {
    tap.preventDefault();
    const picture = linkIn(content);
    if (picture) {
      phone.camera.view([picture]);
    }
  }

  private async _getworkLoad(refuse: Refuse): Promise<boolean> {
    const answer = await loadWorkOrder(this.id).catch(() => undefined);
    if (!answer || refuse(answer, 'error') || !answer.data) {
      return false;
    }
    this.formData.set(answer.data);
    return true;
  }

  private async _getReplyRecord(): Promise<boolean> {
    const answer = await getWorkOrderReplyRecords(this.id).catch(() => undefined);
    this.replyRecode.set((answer?.data?.list ?? []).map(readReply));
    return answer?.code === 200;
  }
}
