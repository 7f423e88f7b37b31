import { ClueStatus, ClueValidity, FollowUpWay, IntentLevel } from '#services/codes';
import type { ChatRecord, Customer, FollowUp } from '../records.ts';
import { bareCustomer, customers, leads } from './customers.ts';
import { people } from './people.ts';
import { randomFrom } from './random.ts';

const random = randomFrom(6);

const remarks = [
  '客户对外观很满意，想了解落地价', '电话未细聊，约晚上再联系', '已发配置表和报价单', '家人周末有空，想一起来看车',
  '在对比其他品牌，关注保养费用', '客户说"再等等"，月底有活动时再联系', '想试驾后再定颜色',
];
const reasons = ['已核实购车需求', '客户要求下午联系', "客户说'改天再说'"];

const { call, chat, recordedCall, visit, textMessage, offer, customersApp, washing } = FollowUpWay;
const ways: number[] = [call, chat, recordedCall, visit, textMessage, offer, customersApp];

function entryOf(customer: Customer, place: number, at: string) {
  const possible = customer.firstVisitAt && customer.firstVisitAt <= at ? ways : ways.filter(way => way !== visit);
  const way = customer.lead && place === 0 ? washing : possible[(Number(customer.id) + place) % possible.length];
  return {
    way, level: customer.level, remark: random.oneOf(remarks), result: way === washing ? undefined : '待定',
    more: {
      ...(way === washing && { inviteResult: ClueValidity.valid, reason: random.oneOf(reasons) }),
      ...(way === recordedCall && { telTime: 15 + random.below(300), telUrl: '/assets/demo/recording.m4a' }),
    },
    pictures: way === visit ? ['/assets/demo/car.jpg', '/assets/demo/licence.jpg'].slice(0, 1 + (place % 2)) : [],
  };
}

/** The last entry of customers who are no longer followed up, by state. */
const endings: Record<number, Partial<FollowUp>> = {
  [IntentLevel.defeated]: { way: call, result: '战败', loseReason: '1001', lostTo: '远澜-澜山', remark: '已在其他品牌店交了定金' },
  [IntentLevel.defeatToAudit]: { way: call, result: '战败', loseReason: '1006', remark: '今年不打算买车了' },
  [IntentLevel.ordered]: { way: FollowUpWay.order, result: undefined, remark: '', more: {} },
  [IntentLevel.delivered]: { way: FollowUpWay.sale, result: undefined, remark: '', more: {} },
};

export const followUps: FollowUp[] = customers.flatMap((customer, row) => {
  const times = Array.from({ length: customer === bareCustomer ? 0 : 1 + (row % 6) }, () => random.since(customer.createdAt, customer.followOn)).sort();
  const last = times.at(-1);
  Object.assign(customer, { followedOn: last?.slice(0, 10), defeatedAt: endings[customer.level]?.loseReason && last });
  return times.map((at, place) => ({
    id: `2${customer.id}${place}`, customer: customer.id, consultant: customer.consultant, at, ...entryOf(customer, place, at),
    ...(place === times.length - 1 && endings[customer.level]),
  }));
});

/** Chats, with some notices between them. */
export const chatRecords: ChatRecord[] = customers.filter((customer, row) => row % 4 === 0 && customer !== bareCustomer).flatMap((customer, row) => {
  const consultant = people.find(({ unionId }) => unionId === customer.consultant)!.name;
  const days = Array.from({ length: 1 + (row % 3) }, () => random.since(customer.createdAt, customer.followOn)).sort().reverse();
  return days.map((at, place): ChatRecord =>
    (place === 1
      ? { customer: customer.id, at, notice: { title: '客户动态', content: `${customer.name}浏览了活动页面` } }
      : { customer: customer.id, at, lines: linesOf(at, customer.name, consultant) }));
});

function linesOf(at: string, customer: string, consultant: string) {
  const talk = [
    [customer, '您好，请问现在订车多久能提？'], [consultant, '您好，现车三天内可以提，订车大约两周。'], [customer, '好的，我和家人商量一下'],
  ];
  return talk.map(([from, text]) => ({ from, text, at }));
}

customers.forEach((customer, row) => {
  const came = leads.find(({ id }) => id === customer.lead);
  if (came && row % 3 === 0) {
    came.repeats = ['询价', '预约试驾'].map(wish => ({ at: random.since(came.createdAt), label: `${came.platform}-${wish}` }));
  }
});

/** Pending leads have been called before, invalid ones have their reason. */
const calls: Record<number, object> = {
  [ClueStatus.pending]: { inviteResult: ClueValidity.pending, reason: "客户说'改天再说'" },
  [ClueStatus.invalid]: { inviteResult: ClueValidity.invalid, reason: '无人接听' },
};
leads.filter(({ status }) => calls[status]).forEach((lead, row) => {
  const entry = { customer: lead.id, consultant: lead.consultant!, level: IntentLevel.b, pictures: [], remark: random.oneOf(remarks) };
  const at = random.since(lead.createdAt);
  followUps.push(
    { ...entry, id: `3${lead.id}0`, at, way: recordedCall, more: { telTime: 20 + (row % 90), telUrl: '/assets/demo/recording.m4a' } },
    { ...entry, id: `3${lead.id}1`, at, way: washing, more: { ...calls[lead.status] } },
  );
});
leads.filter(({ status }) => status === ClueStatus.toWash).forEach((lead, row) => {
  if (row % 2 === 0) {
    lead.repeats = [{ at: random.since(lead.createdAt), label: `${lead.platform}-询价` }];
  }
});
