import { Component, computed, DestroyRef, inject, linkedSignal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { PullRefresh } from '#components/pullRefresh';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import type { ListControl, Refreshable } from '#data/pagedList';
import { ChatTimePipe } from '#pipes/times';
import { phone } from '#platform/phone';
import { imClient } from '#services/contact/imService';
import { toast } from '#services/dialogs/toast';
import { AppEvents } from '#services/events';
import { PageStack } from '#services/navigation/pageStack';
import { IdentityGate } from '#services/session/identityGate';
import { type Channel, channels } from './channels';
import { ChatRow } from './chatRow';
import { type ConversationEntry, conversations } from './conversations';

/** All messages to the user: from the back end, and from customers in the community app. */
@Component({
  selector: 'page-chat',
  templateUrl: './chat.html',
  imports: [ChatRow, ChatTimePipe, IonContent, IonHeader, PullRefresh, SalesSearch, SalesToolbar],
  providers: [IdentityGate],
})
export class ChatPage implements Refreshable {
  protected readonly channels = channels();
  /** Whether to offer the softphone's own screen. */
  protected readonly hasCalls = phone.kind === 'android' && localStorage.getItem('SIP') === '成功';
  protected readonly searchList = computed(() => search(this.conversations.rows(), this.term()));

  private readonly conversations = conversations();
  /** The text of the open search box. Any change of the conversations resets it, so that they all show again. */
  private readonly term = linkedSignal<ConversationEntry[], string | undefined>({ source: this.conversations.rows, computation: () => undefined });
  private readonly gate = inject(IdentityGate);
  private readonly stack = inject(PageStack);
  private readonly events = inject(AppEvents);

  constructor() {
    this.events.on('initSearchList', () => this.term.set(undefined));
    inject(DestroyRef).onDestroy(imClient().onMessage(message => void this.conversations.receive(message)));
  }

  ionViewWillEnter(): void {
    this.gate.hasPermission();
    this.loadChannels();
    void this.conversations.complete();
  }

  ionViewDidEnter(): void {
    this.gate.verify();
  }

  refresh(control: ListControl): void {
    void this.conversations.load();
    this.loadChannels();
    setTimeout(() => control.complete(true), 1000);
  }

  /** After two quick taps only the first page opens: the other messages stay unread. */
  protected async open(channel: Channel): Promise<void> {
    if (await channel.open(this.stack)) {
      channel.markRead();
      this.getCountSum();
    }
  }

  protected callLinePhone(): void {
    phone.calls.softphone?.open().catch(failure => toast.error(failure));
  }

  protected toChat({ name, targetId, avatar }: ConversationEntry): void {
    this.gate.withIdCard(() => void this.stack.push('DetailsPage', { name, targetId, avatar }));
  }

  protected searchFocus(term: string): void {
    this.events.publish('hideTabs');
    if (!term) {
      this.term.set('');
    }
  }

  protected toSearch(term: string): void {
    this.events.publish('hideTabs');
    this.term.set(term);
  }

  protected searchCancel(): void {
    this.events.publish('showTabs');
    setTimeout(() => this.term.set(undefined), 100);
  }

  private loadChannels(): void {
    this.channels.forEach(channel => void this.count(channel));
    this.channels.forEach(channel => void channel.loadLatest());
  }

  private async count({ unread }: Channel): Promise<void> {
    await unread.load();
    if (!unread.failed()) {
      this.getCountSum();
    }
  }

  private getCountSum(): void {
    const isUnread = this.channels.some(({ unread }) => Number(unread()?.count) > 0);
    this.events.publish(isUnread ? 'showChatBadge' : 'hideChatBadge');
  }
}

/** Searches only the latest message of each chat. Without a term it returns all chats, with blanks alone none. */
function search(rows: ConversationEntry[], term?: string): ConversationEntry[] {
  return term === undefined ? rows : rows.filter(({ message }) => term.trim() && message.toLowerCase().includes(term.toLowerCase()));
}
