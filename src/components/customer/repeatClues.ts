import { getRepeatClueRecord } from '#api/potential';
import type { Code } from '#services/codeDictionaries';
import { localTime } from '#services/dates';
import { show } from '#services/dialogs/ask';
import type { PageStack } from '#services/navigation/pageStack';

/** Lists the leads with which the same person came again, if there are any and the page is still shown. */
export async function showRepeatClues(clueId: Code | null | undefined, page: PageStack): Promise<void> {
  const answer = clueId ? await getRepeatClueRecord(clueId).catch(() => undefined) : undefined;
  if (answer?.data?.length && page.onTop) {
    await show(answer.data.map(clue => `${localTime(clue.CREATED_AT, 'YYYY-mm-dd HH:MM')}\n${clue.CLUE_LABEL ?? ''}`).join('\n\n'));
  }
}
