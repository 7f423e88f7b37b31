import type { FollowUpRecord, WeChatRecordGroup } from '#api/potential';
import {
  clueValidityLabel, type Code, defeatReasonOptions, followUpWayLabel, intentLevelLabel, labelOf, sameCode,
} from '#services/codeDictionaries';
import { FollowUpWay } from '#services/codes';
import { localTime } from '#services/dates';

/** Style classes for the ways of contact that have an icon in the history. */
const icons: Record<string, string> = {
  [FollowUpWay.call]: 'call-icon', [FollowUpWay.textMessage]: 'email-icon', [FollowUpWay.chat]: 'wx-icon', [FollowUpWay.customersApp]: 'mess-icon',
};

/** An entry of a customer's history, from whatever record it comes. */
export interface HistoryEntry {
  day: string;
  time: string;
  by?: string | null;
  type: string;
  icon: string;
  /** With null or an unknown level the mark is empty; if the field is undefined there is no mark. */
  level?: Code | null;
  pictures: string[];
  recording?: { url: string; seconds?: Code };
  lines: (string | null | undefined)[];
}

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
  const { telTime = '', telUrl = '', inviteResult, reason = '' } = extInfo(record.EXT_INFO);
  return {
    day: localTime(record.CREATED_AT_STR, 'mm-dd'),
    time: localTime(record.CREATED_AT_STR, 'HH:MM'),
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

const recordingOf = ({ followType, telUrl: url, telTime: seconds }: FollowUpRow) =>
  sameCode(followType, FollowUpWay.recordedCall) && seconds ? { url, seconds } : undefined;

export function followUpEntry(record: FollowUpRecord): HistoryEntry {
  const row = followUpRow(record);
  const { day, time, CONSULTANT_NAME: by, type, icon, INTENT_LEVEL, EVIDENCE: pictures, FOLLOW_RESULT } = row;
  return {
    day, time, by, type, icon, level: INTENT_LEVEL ?? null, pictures, recording: recordingOf(row),
    lines: [row.inviteResult, FOLLOW_RESULT, FOLLOW_RESULT === '战败' ? row.configName : '', row.LOSE_REASON, row.reason, row.remark],
  };
}

/** Unlike a customer's, a lead's record shows level and vehicle first, then the result. */
export function clueEntry(record: FollowUpRecord): HistoryEntry {
  const row = followUpRow(record);
  const { day, time, type, icon } = row;
  return {
    day, time, type, icon, pictures: [], recording: recordingOf(row),
    lines: [intentLevelLabel(row.INTENT_LEVEL), row.configName, row.remark, row.inviteResult, row.reason],
  };
}

/** The text is JSON with single quotes. Only those at the start or end of a value are replaced, since values may contain some. */
function extInfo(text: string | null | undefined): ExtInfo {
  try {
    return (JSON.parse((text ?? '').replace(/([{[,:\\]\s*)'|'(?=\s*[,:}\]])/g, '$1"')) ?? {}) as ExtInfo;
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
