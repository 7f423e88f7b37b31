import type { FollowUpRecord, WeChatRecordGroup } from '#api/salesApi';
import type { Code } from '#api/shared/records';
import { clueValidityLabel, defeatReasonOptions, followUpWayLabel, labelOf } from '#services/codeDictionaries';
import { localTime } from '#services/dates';

/** The ways that have a picture in the history, as its styles name them. */
const icons: Record<string, string> = { 15161001: 'call-icon', 15161004: 'email-icon', 15161007: 'wx-icon', 15161016: 'mess-icon' };

interface ExtInfo {
  telTime?: Code;
  telUrl?: string;
  inviteResult?: Code;
  reason?: string;
}

/** A follow-up record as the history shows it. */
export type FollowUpRow = ReturnType<typeof followUpRow>;

export function followUpRow(record: FollowUpRecord) {
  const { FOLLOW_TYPE, INTENT_LEVEL, configName, FOLLOW_RESULT, CONSULTANT_NAME } = record;
  const [date, time = ''] = (record.CREATED_AT_STR ?? '').split(' ');
  const { telTime = '', telUrl = '', inviteResult, reason = '' } = extInfo(record.EXT_INFO);
  return {
    day: date.slice(5),
    time: time.slice(0, 5),
    CONSULTANT_NAME,
    followType: FOLLOW_TYPE,
    type: followUpWayLabel(FOLLOW_TYPE),
    icon: icons[FOLLOW_TYPE] ?? '',
    INTENT_LEVEL,
    configName,
    remark: record.FOLLOW_REMARK,
    telTime,
    telUrl,
    inviteResult: clueValidityLabel(inviteResult) ?? '',
    reason,
    EVIDENCE: (record.EVIDENCE ?? '').replace('[', '').replace(']', '').split(',').map(address => address.trim()).filter(Boolean),
    FOLLOW_RESULT,
    LOSE_REASON: labelOf(defeatReasonOptions, record.LOSE_REASON),
  };
}

/** The text is JSON but for its quotes, which are single ones, like those that a value may hold. */
function extInfo(text: string | null | undefined): ExtInfo {
  try {
    return (JSON.parse((text ?? '').replace(/([{,:\\]\s*)'|'(?=\s*[,:}])/g, '$1"')) ?? {}) as ExtInfo;
  } catch {
    return {};
  }
}

/** A chat with its messages, or a notice with its title and content. */
export interface ChatRow extends Partial<WeChatRecordGroup> {
  day: string;
  time: string;
  CONSULTANT_NAME?: string;
}

export function chatRows(groups: WeChatRecordGroup[]): ChatRow[] {
  return groups.flatMap<ChatRow>(({ type, MSG_TIME, RECORDS, title, content }) => {
    const at = { day: localTime(MSG_TIME, 'mm-dd'), time: localTime(MSG_TIME, 'HH-MM') };
    switch (String(type)) {
      case '1':
        return [{ ...at, type, MSG_TIME, RECORDS, CONSULTANT_NAME: RECORDS?.[0]?.CONSULTANT_NAME ?? '' }];
      case '2':
        return [{ ...at, type, title, content }];
      default:
        return [];
    }
  });
}
