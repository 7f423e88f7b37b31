import type { MessageOptions } from '#api/messages';
import { MessageType } from '#services/codes';
import { day, epochOf, timeOf } from '../clock.ts';
import type { Customer, Feedback, Message, Role } from '../records.ts';
import { aboutCustomer, customers } from './customers.ts';
import { accounts, people } from './people.ts';
import { randomFrom } from './random.ts';
import { inStores, rows } from './service.ts';
import { models } from './vehicles.ts';

const random = randomFrom(8);

const customersOf = (unionId: number, store = Object.keys(people.find(person => person.unionId === unionId)!.roles)[0]) => {
  const own = customers.filter(customer => customer.consultant === unionId && customer.name);
  return own.length ? own : customers.filter(customer => customer.store === store && customer.name);
};

/** The message formats that each role gets. Everybody gets those about work orders (1). */
const told: Partial<Record<Role, number[]>> = { sales_vehicle: [7, 6, 4, 2], sales_manager: [5, 3], sales_delivery: [7] };

/** The options of each format. Consultants also get the progress of their delivery tasks. */
function systemOptions(format: number, deliversCars: boolean, customer: Customer, createTime: number, row: number): MessageOptions {
  const about = aboutCustomer(customer);
  const others: MessageOptions[] = [
    { no: `GD${20260 + row}`, status: row % 3 + 1, note: row % 2 ? '' : '请在三天内处理' },
    { ...about, operatorName: '周岚' },
    { ...about, consultantName: '林禾' },
    { ...about, operatorName: '周岚', remark: '客户仍有意向，请继续跟进', customerId: customer.id },
    { ...about, consultantName: '林禾' },
    { ...about, operatorName: '周岚' },
  ];
  return format < 7 ? { createTime, ...others[format - 1] } : {
    status: deliversCars ? '2' : row ? '0' : '1', customerName: customer.name, mobilePhone: customer.phone, salesName: '林禾', consignorName: '高屿',
    consignorTime: createTime + 86_400_000, receiveTime: createTime, cancleTime: createTime, reason: '客户改期提车',
  };
}

function noticeOptions(format: number, createTime: number, row: number): MessageOptions {
  if (format > 1) {
    return { month: '2026年11月', humanEffectLevel: row % 3 ? 'A' : '', hint: row % 2 ? '坚持学习可以提升等级' : '' };
  }
  const no = `GD${30260 + row}`;
  return {
    createTime, no, status: row % 7 + 1, workOrderType: row % 4 ? 1002 : '1001', workOrderName: row % 4 ? '客户回访' : '展厅检核', note: row % 3 ? '' : '请按时完成',
    url: row % 4 ? `/pages/workOrder.html#/order?no=${no}` : '/pages/workOrder.html',
  };
}

/** The newest three messages are 60 and 61 seconds apart, since the app shows a time only after more than a minute. */
const start = Date.now();
const newest = [0, 60_000, 121_000].map(ago => timeOf(start - ago));
const sentAt = (row: number) => newest[row] ?? random.recent(1);

/** One message has only a title. */
export const messages: Message[] = accounts
  .flatMap(({ unionId: to, roles: byStore }) => {
    const own = customersOf(to);
    const roles = Object.values(byStore).flat();
    const formats = [...new Set([1, ...roles.flatMap(role => told[role] ?? [])])].sort((a, b) => b - a);
    return [
      ...rows(14, row => {
        const createdAt = sentAt(row);
        const format = formats[row % formats.length];
        const options = row === 9 ? undefined : systemOptions(format, roles.includes('sales_delivery'), own[row % own.length], epochOf(createdAt), row);
        return { to, type: MessageType.system, createdAt, format, options };
      }),
      ...rows(12, row => {
        const createdAt = sentAt(row);
        const format = [1, 1, 11, 12][row % 4];
        return { to, type: MessageType.business, createdAt, format, options: noticeOptions(format, epochOf(createdAt), row) };
      }),
    ];
  })
  .map((message, row) => ({ id: String(row + 1), ...message }));

const said: Record<string, string[]> = {
  [MessageType.usingFeedback]: ['低速时方向盘有轻微异响，需要到店检查吗？', '车机升级后蓝牙连不上手机。', '保养后胎压灯亮了，请帮忙看一下。'],
  [MessageType.buyingFeedback]: ['想了解置换补贴的具体流程。', '订车后多久可以提车？', '希望周末可以安排试驾。'],
};

/** The app asks only for what was written this year. */
const earliest = `${[`${day().slice(0, 4)}-01-01`, day(-89)].sort()[1]} 00:00:00`;

/** Some lack optional fields. */
export const feedback: Feedback[] = inStores(50, (store, row) => ({
  store, type: row % 2 ? MessageType.usingFeedback : MessageType.buyingFeedback,
})).map((entry, row) => {
  const createdAt = random.since(earliest);
  const writers = customers.filter(({ store, name }) => store === entry.store && name);
  const writer = writers[row % writers.length];
  const model = models.find(({ id }) => id === writer.model);
  return {
    ...entry, id: String(row + 1), createdAt, nickname: row % 9 === 8 ? null : writer.name, mobile: writer.phone,
    series: model?.seriesName, model: model?.name.replace(`${model.seriesName} `, ''),
    text: row % 11 === 10 ? undefined : said[entry.type][row % 3],
    pictures: row % 3 ? [] : ['/assets/demo/licence.jpg', '/pictures/course/1.svg', '/pictures/course/2.svg'],
    replies: row % 4 > 1 ? [] : [
      { createDate: createdAt, createUserName: '客户服务中心', followSourceType: 1, content: '已转门店处理，请尽快联系客户。' },
      { createDate: createdAt, createUserName: writer.name, followSourceType: '2', content: '好的，等待回复。' },
    ],
  };
});
