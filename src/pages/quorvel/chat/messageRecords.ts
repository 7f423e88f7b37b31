import { computed } from '@angular/core';
import { type MessageRecord, searchMessageData } from '#api/messages';
import { pagedList } from '#data/pagedList';
import type { Card } from './messageCard';
import { messageRows } from './messageCards';

/** Loads the user's messages of one kind, as cards. */
export function messageRecords(type: string, toCard: (record: MessageRecord) => Card | undefined) {
  const list = pagedList<MessageRecord>(page => searchMessageData(type, page, 10), { first: 0, refusal: 'error' });
  list.reload();
  return { list, rows: computed(() => messageRows(list.rows(), toCard)) };
}
