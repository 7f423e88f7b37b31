import type { CareRecord, CareStage } from '#api/care';
import type { HistoryEntry } from '#components/customer/historyRows';
import { CareTaskTypePipe } from '#pipes/labels';
import { contactWayLabel, sameCode, satisfactionLabel } from '#services/codeDictionaries';
import { localTime } from '#services/dates';

const titles = ['购车后1天回访', '购车后7天回访', '首保回访', '首年续保回访'];
const pictures: Record<string, string> = { 2: 'choose3', 3: 'choose-finish', 4: 'close' };

/** The stages of a care task, and the tip for the present one. If the server doesn't send all four, only their titles show. */
export function careStages(served: CareStage[] | null | undefined) {
  const stages = served?.length === titles.length ? served : [];
  const current = stages.map(stage => !!stage?.isCurrentStage).lastIndexOf(true);
  const pictureOf = (stage: CareStage | undefined, place: number) =>
    (place === current && sameCode(stage?.taskStatus, 3) ? 'choose1' : (pictures[String(stage?.taskStatus)] ?? 'choose2'));
  return {
    stages: titles.map((title, place) => ({
      title,
      isCurrent: place === current,
      picture: stages.length ? `assets/sales-icon/${pictureOf(stages[place], place)}.png` : '',
    })),
    tip: current < 0 ? undefined : (stages[current].custmCareTip ?? ''),
  };
}

const icons: Record<string, string> = { 1: 'call-icon', 2: 'email-icon', 3: 'wx-icon', 4: 'mess-icon' };
const careKind = new CareTaskTypePipe();

/** The material of a call is a recording, unless its address is that of a picture. */
export function careEntry({ createTime, communicationWay, materialUrl, taskType, custmEvaluate, comment }: CareRecord): HistoryEntry {
  const url = materialUrl?.trim() ?? '';
  const isRecording = sameCode(communicationWay, 1) && !/\.(jpe?g|png|gif|webp|bmp)([?#]|$)/i.test(url);
  return {
    day: localTime(createTime, 'mm-dd'),
    time: localTime(createTime, 'HH:MM'),
    type: contactWayLabel(communicationWay),
    icon: icons[String(communicationWay)] ?? '',
    pictures: url && !isRecording ? [url] : [],
    recording: url && isRecording ? { url } : undefined,
    lines: [careKind.transform(taskType), satisfactionLabel(custmEvaluate), comment],
  };
}
