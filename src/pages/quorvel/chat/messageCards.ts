import type { MessageOptions, MessageRecord } from '#api/messages';
import { type LabelLine, line, type Toned } from '#components/labelLines';
import { EpochMinutePipe, RelativeTimePipe } from '#pipes/times';
import { sameCode } from '#services/codeDictionaries';
import { timeValue } from '#services/dates';
import type { Card } from './messageCard';

type Line = [label: string, key: keyof MessageOptions];

const minute = new EpochMinutePipe();
const relative = new RelativeTimePipe();
const TIMES = ['createTime', 'consignorTime', 'receiveTime', 'cancleTime'];

const CUSTOMER: Line[] = [['潜客名称：', 'customerName'], ['潜客手机号：', 'customerTel']];
const BUYER: Line[] = [['客户名称：', 'customerName'], ['客户手机号：', 'customerTel']];
const RECIPIENT: Line[] = [['用户姓名：', 'customerName'], ['用户手机号：', 'mobilePhone']];

/** The lines of system messages by format. Those of work orders (1) and delivery tasks (7) depend on the state, too. */
const SYSTEM: Record<number, Line[]> = {
  2: [['调拨时间：', 'createTime'], ['调拨人：', 'operatorName'], ...CUSTOMER, ['潜客等级：', 'customerLevel']],
  3: [['申请时间：', 'createTime'], ['顾问名称：', 'consultantName'], ...CUSTOMER],
  4: [['驳回时间：', 'createTime'], ['审核人：', 'operatorName'], ...CUSTOMER, ['备注：', 'remark']],
  5: [['提交时间：', 'createTime'], ['销售顾问：', 'consultantName'], ...BUYER],
  6: [['审核时间：', 'createTime'], ['审核人：', 'operatorName'], ...BUYER],
};

const DELIVERY: Record<string, Line[]> = {
  2: [['预计交车时间：', 'consignorTime'], ['销售顾问：', 'salesName'], ...RECIPIENT],
  1: [['确认时间：', 'receiveTime'], ['交车员：', 'consignorName'], ...RECIPIENT],
  0: [['取消时间：', 'cancleTime'], ['交车员：', 'consignorName'], ...RECIPIENT, ['取消原因：', 'reason']],
};

/** The states of work orders among the notices; the system messages know only the first two. */
const STATES = ['', '未执行', '已关闭', '进行中', '未提交', '待整改', '已提交'];

const lineOf = (options: MessageOptions, [label, key]: Line): LabelLine =>
  line(label, TIMES.includes(key) ? minute.transform(options[key]) : String(options[key] ?? ''));

/** Leaves out lines without a value. */
const filled = (options: MessageOptions, ...lines: Line[]) => lines.map(field => lineOf(options, field)).filter(({ values: [{ text }] }) => text);

function cardOf({ messageTitle: title, messageDescription: text }: MessageRecord, lines: LabelLine[]): Card {
  return { title, text, lines };
}

/** Without `options` only the label shows. */
const stateLine = ({ options }: MessageRecord, text: string, tone: Toned['tone']) => line('工单状态：', ...(options ? [{ text, tone }] : []));

export function systemCard(record: MessageRecord): Card | undefined {
  const options = record.options ?? {};
  const format = Number(record.messageFormat);
  if (format === 1) {
    const status = parseInt(String(options.status));
    return cardOf(record, [
      lineOf(options, ['工单时间：', 'createTime']),
      lineOf(options, ['工单编号：', 'no']),
      stateLine(record, status === 1 || status === 2 ? STATES[status] : '进行中', status < 3 ? 'bad' : 'warn'),
      ...filled(options, ['温馨提示：', 'note']),
    ]);
  }
  const lines = format === 7 ? (DELIVERY[String(options.status)] ?? [['交车员：', 'consignorName'], ...RECIPIENT]) : SYSTEM[format];
  return lines && cardOf(record, lines.map(field => lineOf(options, field)));
}

export const isPhotoOrder = ({ options }: MessageRecord) => sameCode(options?.workOrderType, 1001);

export function noticeCard(record: MessageRecord): Card | undefined {
  const options = record.options ?? {};
  switch (Number(record.messageFormat)) {
    case 1: {
      const status = Number(options.status);
      const isPhoto = isPhotoOrder(record);
      return cardOf(record, [
        ...filled(options, ['工单名称：', 'workOrderName']),
        lineOf(options, [isPhoto ? '下发时间：' : '工单时间：', 'createTime']),
        ...(isPhoto ? [] : filled(options, ['工单编号：', 'no'])),
        stateLine(record, STATES[status] || '一级退回', status === 3 || status === 6 ? 'warn' : 'bad'),
        ...filled(options, ['温馨提示：', 'note']),
      ]);
    }
    case 11:
    case 12:
      return cardOf(record, [lineOf(options, ['评估月份：', 'month']), ...filled(options, ['评估等级：', 'humanEffectLevel'], ['温馨提示：', 'hint'])]);
    default:
      return undefined;
  }
}

export interface MessageRow {
  record: MessageRecord;
  card?: Card;
  /** Empty if the newer message above came within a minute. */
  time: string;
}

export function messageRows(records: MessageRecord[], toCard: (record: MessageRecord) => Card | undefined): MessageRow[] {
  let above = NaN;
  return records.map(record => {
    const createdAt = timeValue(record.createdAt);
    const follows = above - createdAt <= 60_000;
    above = createdAt || above;
    return { record, card: toCard(record), time: follows ? '' : relative.transform(record.createdAt) };
  });
}
