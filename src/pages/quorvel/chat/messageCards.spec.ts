import type { MessageOptions, MessageRecord } from '#api/messages';
import { messageRows, noticeCard, systemCard } from './messageCards';

const record = (messageFormat: unknown, options?: MessageOptions, createdAt = 0) =>
  ({ messageFormat, messageTitle: 'title', messageDescription: 'text', createdAt, options }) as MessageRecord;
const createTime = new Date(2026, 4, 12, 9, 5).getTime();
const customer = { customerName: '陈禾', customerTel: '138', mobilePhone: '139' };

/** The lines of a card as they are read. */
const read = (card: ReturnType<typeof systemCard>) =>
  card?.lines.map(({ label, values }) => label + values.map(({ text, tone }) => text + (tone ? ` ${tone}` : '')).join(''));

it.each<[format: unknown, options: MessageOptions | undefined, lines: string[] | undefined]>([
  [1, { createTime, no: 'G1', status: 2 }, ['工单时间：2026-05-12 09:05', '工单编号：G1', '工单状态：已关闭 bad']],
  ['1', { status: '3', note: 'tip' }, ['工单时间：', '工单编号：', '工单状态：进行中 warn', '温馨提示：tip']],
  [1, undefined, ['工单时间：', '工单编号：', '工单状态：']],
  [2, { ...customer, customerLevel: 'A' }, ['调拨时间：', '调拨人：', '潜客名称：陈禾', '潜客手机号：138', '潜客等级：A']],
  [4, { createTime, remark: 'no' }, ['驳回时间：2026-05-12 09:05', '审核人：', '潜客名称：', '潜客手机号：', '备注：no']],
  [7, { status: 0, ...customer, reason: 'late' }, ['取消时间：', '交车员：', '用户姓名：陈禾', '用户手机号：139', '取消原因：late']],
  [7, { status: '5', ...customer }, ['交车员：', '用户姓名：陈禾', '用户手机号：139']],
  [8, {}, undefined],
])('a system message of format %s with %j', (format, options, lines) => {
  expect(read(systemCard(record(format, options)))).toEqual(lines);
});

it.each<[format: number, options: MessageOptions | undefined, lines: string[] | undefined]>([
  [1, { workOrderType: '1001', no: 'G1', workOrderName: 'name', status: 6 }, ['工单名称：name', '下发时间：', '工单状态：已提交 warn']],
  [1, { workOrderType: 1002, no: 'G1', note: 'tip' }, ['工单时间：', '工单编号：G1', '工单状态：一级退回 bad', '温馨提示：tip']],
  [1, undefined, ['工单时间：', '工单状态：']],
  [12, { month: '5', humanEffectLevel: 'A' }, ['评估月份：5', '评估等级：A']],
  [2, {}, undefined],
])('a notice of format %s with %j', (format, options, lines) => {
  expect(read(noticeCard(record(format, options)))).toEqual(lines);
});

it('tells the time again only after more than a minute', () => {
  const now = Date.now();
  const records = [now, now - 60_000, 0, now - 121_000].map(createdAt => record(1, {}, createdAt));
  expect(messageRows(records, systemCard).map(({ time }) => !!time)).toEqual([true, false, false, true]);
});
