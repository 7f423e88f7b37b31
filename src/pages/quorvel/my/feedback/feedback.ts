import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader, IonSpinner } from '@ionic/angular';
import { latest } from '#api/answers';
import { getAllFreQues, getFeedBackNumber, getFreQuesById, insertQuestion } from '#api/my';
import { ChoiceChips } from '#components/choiceChips';
import { Dialogs } from '#components/dialogBox';
import { FormRow } from '#components/formRow';
import { ListBody } from '#components/listBody';
import { PictureSlot } from '#components/pictureSlot';
import { SalesToolbar } from '#components/salesToolbar';
import { changeIn } from '#data/changeIn';
import { pagedList } from '#data/pagedList';
import { pageMessages } from '#data/pageMessages';
import { Submit } from '#data/submit';
import { phone } from '#platform/phone';
import type { Code } from '#services/codeDictionaries';
import { versionLabel } from '#services/session/appVersion';
import { storedStore, storedUnionId, storedUserInfo } from '#services/session/sessionStore';
import { AnswerCard, ThanksCard } from './cards';
import { FeedbackArea } from './feedbackArea';
import { feedbackTypes } from './feedbackTypes';

interface FrequentQuestion {
  id: Code;
  question: string;
}

const EMPTY = { questiontype: feedbackTypes[0].id, questiondes: '', imageurl: [] as string[] };

/** Answers to what is often asked, and the form with which users write to the makers of the app. */
@Component({
  selector: 'page-feedback',
  templateUrl: './feedback.html',
  styleUrls: ['../rows.scss', './feedback.scss'],
  imports: [ChoiceChips, FormRow, IonContent, IonHeader, IonSpinner, ListBody, PictureSlot, SalesToolbar],
})
export class FeedbackPage extends FeedbackArea {
  protected readonly types = feedbackTypes;
  protected readonly formData = signal(EMPTY);
  protected readonly change = changeIn(this.formData);
  /** The pictures, and an empty slot for the next one. */
  protected readonly pictures = computed(() => [...this.formData().imageurl, ''].slice(0, 3));
  protected readonly isWait = signal(false);
  protected readonly questionList = pagedList<FrequentQuestion>(page => getAllFreQues(page, 50), { refusal: 'error' });

  private readonly store = storedStore();
  private readonly userInfo = storedUserInfo();
  private readonly unionid = storedUnionId();
  private readonly submit = inject(Submit);
  private readonly dialogs = inject(Dialogs);
  private readonly messages = pageMessages();
  private readonly answerOf = latest(getFreQuesById);

  constructor() {
    super();
    this.questionList.reload();
  }

  protected setPicture(position: number, address?: string | null): void {
    this.change({ imageurl: this.pictures().map((held, place) => (place === position ? (address ?? '') : held)).filter(picture => picture) });
  }

  protected async showAnswer({ id, question }: FrequentQuestion): Promise<void> {
    const answer = await this.answerOf(id).catch(() => this.messages.error('网络异常'));
    if (answer && !this.messages.refuse(answer, 'error') && this.stack.onTop) {
      void this.dialogs.open(AnswerCard, { question, answer: answer.data?.answer, imageaurls: answer.data?.imageaurls }, true);
    }
  }

  protected async confirm(): Promise<void> {
    if (!this.formData().questiondes || this.isWait()) {
      return;
    }
    this.isWait.set(true);
    const sent = await this.submit.send(this.insert());
    this.isWait.set(false);
    if (sent) {
      this.formData.set(EMPTY);
      await this.thank();
    }
  }

  private async insert() {
    const deviceModel = await phone.shell.model().catch(() => '');
    return insertQuestion({
      ...this.formData(),
      dealername: this.store?.name ?? '',
      dealercode: this.store?.code ?? '',
      name: this.userInfo?.name ?? '',
      position: this.userInfo?.postName ?? '',
      phonenumber: this.userInfo?.tel ?? '',
      unionid: this.unionid,
      deviceModel,
      appVersion: versionLabel,
    });
  }

  private async thank(): Promise<void> {
    const answer = await getFeedBackNumber().catch(() => undefined);
    const feedBackNumber = answer?.code === 200 && answer.data?.feedBackNumber;
    if (feedBackNumber && this.stack.onTop) {
      void this.dialogs.open(ThanksCard, { feedBackNumber });
    }
  }
}
