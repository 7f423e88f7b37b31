import { getRepeatClueRecord } from '#api/potential';
import type { Code } from '#services/codeDictionaries';
import { localTime } from '#services/dates';
import { show } from '#services/dialogs/ask';
import type { PageStack } from '#services/navigation/pageStack';

/** Shows the other leads of the same person, if there are any and the user is still on the page. */
export async function showRepeatClues(clueId: Code | null | undefined, page: PageStack): Promise<void> {
  const answer = clueId ? await getRepeatClueRecord(clueId).catch(() => undefined) : undefined;
  if (answer?.data?.length && page.onTop) {
    await show(answer.data.map(clue => `${localTime(clue.CREATED_AT, 'YYYY-mm-dd HH:MM')}\n${clue.CLUE_LABEL ?? ''}`).join('\n\n'));
  }
}
