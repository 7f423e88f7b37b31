import type { MessageOptions } from '#api/messages';
import { intentLevelLabel } from '#services/codeDictionaries';
import { ClueStatus, IntentLevel, PotentialStatus, YesNo } from '#services/codes';
import { partners } from '../chats.ts';
import { day, now } from '../clock.ts';
import type { Collision, Contact, Customer, Invitation, Lead, Owned, Reception } from '../records.ts';
import { demandOf } from './demands.ts';
import { consultantsOf, owners, stores } from './people.ts';
import { randomFrom } from './random.ts';
import { models } from './vehicles.ts';

const random = randomFrom(3);
const surnames = [...'赵钱孙李吴郑王冯陈褚卫蒋沈杨朱许何吕施张'];
const givenNames = '一诺 子墨 雨桐 浩然 思远 梓涵 明轩 若溪 嘉木 清扬 书瑶 景行 知夏 亦凡 安然 星野 语冰 怀瑾 南乔 北辰 初晴'.split(' ');
const womensNames = ['一诺', '雨桐', '梓涵', '若溪', '书瑶', '知夏', '语冰', '初晴'];

let contacts = 0;

/** A new person, whose phone number is unique. */
export function newContact(): Contact {
  const serial = contacts++;
  const givenName = givenNames[serial % givenNames.length];
  return {
    name: surnames[serial % surnames.length] + givenName, phone: `1380000${String(serial + 1).padStart(4, '0')}`, woman: womensNames.includes(givenName),
  };
}

/** The signature of all customers. */
export const signaturePicture = '/pictures/signature/1.svg';

/** What messages say about a customer. */
export const aboutCustomer = ({ name, phone, level }: Customer): MessageOptions =>
  ({ customerName: name, customerTel: phone, customerLevel: intentLevelLabel(level) });

export const platforms = ['厂家分配', '自有平台', '广告投放', '电商平台', '商家自建'];
const sources = ['互联网营销', '行销活动', '自然到店', '客户营销'];
const channels: Record<string, string[]> = {
  互联网营销: ['抖音小风车', '经销商互联网', '小红书私信'],
  行销活动: ['车展', '商圈展示', '户外广告'],
  自然到店: ['自然到店'],
  客户营销: ['基盘客户转介绍', '基盘客户增换购'],
};
export const openLevels: number[] = [IntentLevel.n, IntentLevel.h, IntentLevel.a, IntentLevel.b, IntentLevel.c];

/** Two labels are in both lists, since the app must show them only once. */
export const userLabels = ['住在附近', '价格敏感', '关注安全', '有孩家庭', '常跑长途', '科技爱好者'];
const staffTags = ['已加微信', '住在附近', '需带家人看车', '周末到店', '价格敏感'];

const profile = {
  familyCon: '三口之家', postName: '教师', availCar: '旧款岚风', availCarColor: '白色', availCarYear: '6', availCarmile: '82000', isUsedCar: '1',
  competitor: '远澜', showPoint: '动力,价格', avocation: '露营', province: '1', city: '1-1', district: '1-1-1', address: '溪桥路8号',
};

export const leads: Lead[] = [];
export const customers: Customer[] = [];

function addLead(owner: Owned, status: number, contact = newContact(), more: Partial<Lead> = {}): Lead {
  const lead: Lead = {
    id: String(500_001 + leads.length), ...owner, ...contact, status, platform: random.oneOf(platforms), fromMaker: leads.length % 3 > 0,
    model: random.oneOf(models).id, createdAt: random.recent(), contactBy: `${day(1)} 18:00:00`, online: false,
    repeats: [], ...more,
  };
  leads.push(lead);
  return lead;
}

function addCustomers(count: number, status: (row: number) => Partial<Customer>, daysKnown = 0) {
  owners(count).forEach((owner, row) => {
    const contact = newContact();
    const source = sources[row % sources.length];
    const createdAt = random.recent(daysKnown);
    const model = random.oneOf(models).id;
    const lead = source === '互联网营销' ? addLead(owner, ClueStatus.valid, contact, { createdAt, model }).id : undefined;
    const id = String(100_001 + customers.length);
    customers.push({
      id, ...owner, ...contact, lead, source, model, createdAt, channel: channels[source][row % channels[source].length],
      level: openLevels[row % openLevels.length], state: PotentialStatus.inFollowUp, action: `1${id}`, ...marks(customers.length), ...status(row),
    });
  });
}

/** Marks that lists and the customer's page show, spread over tabs and consultants. */
function marks(row: number) {
  const age = 22 + ((row * 7) % 40);
  return {
    starred: row % 6 === 0, groupCar: row % 10 === 7, unit: row % 20 === 7, locked: row % 12 === 11,
    orderType: row % 12 === 9 ? 'Z50' : undefined,
    shops: row % 8 === 3 ? ['桐桐邦'] : row % 8 === 5 ? ['桐桐邦', '恒川商城'] : [],
    age, wechat: row % 3 ? `wx_demo${row}` : undefined,
    profile: row % 2 ? {} : { ...profile }, demand: demandOf(row, age),
    labels: userLabels.filter((_, place) => (row + place) % 3 === 0),
    tags: staffTags.filter((_, place) => (row + place) % 4 === 0),
  };
}

addCustomers(25, () => ({ followOn: day() }), 1);
addCustomers(25, () => ({ followOn: day(1) }));
addCustomers(25, row => ({ followOn: day(-1 - (row % 9)) }), 10);
addCustomers(40, () => ({ level: IntentLevel.ordered }), 20);
addCustomers(25, () => ({ level: IntentLevel.delivered, state: PotentialStatus.closed }), 20);
addCustomers(12, () => ({ level: IntentLevel.defeatToAudit }), 20);
addCustomers(8, () => ({ level: IntentLevel.defeated, state: PotentialStatus.defeated }), 20);

/** Buyers who came by themselves decided within days. Without them all rates would be 0 % early in a month. */
const { moment } = randomFrom(9);
customers.filter(({ state, source }) => state === PotentialStatus.closed && source === '自然到店')
  .forEach((buyer, row) => (buyer.createdAt = moment(2 * (row % 6))));

/** Rare cases for the tests. They stand at the end of the day's lists, since the first rows are what a new user sees. */
const [ordinary, namesake, longNamed, withMarkup, bare] = customers.slice(19, 24);
namesake.name = ordinary.name;
longNamed.name = '欧阳司徒上官诸葛慕容皇甫';
withMarkup.name = '<b>周</b>';

/** A customer with only the required fields, who hasn't been called yet. */
export const bareCustomer = bare;
Object.assign(bare, {
  source: '自然到店', profile: {}, labels: [], tags: [],
  lead: undefined, channel: undefined, model: undefined, age: undefined, wechat: undefined, demand: undefined,
});

/** A customer with only a phone number, further down in tomorrow's list. */
customers.filter(({ store, followOn }) => store === 'S01' && followOn === day(1))[7].name = '';

/** The customers who write in their own app. */
partners.forEach((partner, row) => Object.assign(customers[row + 6], { name: partner.name, userId: partner.id }));

stores.forEach(({ code }) =>
  Array.from({ length: code === 'S01' ? 45 : 12 }, (_, row) => addLead({ store: code }, ClueStatus.unclaimed, undefined, { online: row % 9 === 8 })));
owners(25).forEach((owner, row) => addLead(owner, ClueStatus.toWash, undefined, { online: row % 2 === 0 }));
owners(25).forEach((owner, row) => addLead(owner, ClueStatus.pending, undefined, { online: row % 2 === 1 }));
owners(25).forEach((owner, row) =>
  addLead(owner, row % 2 ? ClueStatus.toWash : ClueStatus.pending, undefined, {
    createdAt: random.recent(6), contactBy: `${day(-1 - (row % 5))} 18:00:00`,
  }));
owners(10).forEach(owner => addLead(owner, ClueStatus.invalid));

/** Buyers who have their car already. */
addCustomers(25, () => ({ level: IntentLevel.ordered }), 20);

/** For each state a lead with little more than a phone number. */
for (const status of [ClueStatus.unclaimed, ClueStatus.toWash, ClueStatus.pending, ClueStatus.invalid]) {
  Object.assign(leads.findLast(lead => lead.status === status && lead.store === 'S01' && (!lead.consultant || lead.consultant === 7001))!, {
    name: '', model: undefined, platform: '',
  });
}

/** A customer whom the consultant was already following up before today. */
export function followedUpBy({ store, consultant }: Owned, row: number): Customer {
  const own = customers.filter(customer =>
    customer.store === store && customer.consultant === consultant && customer.followOn && customer.createdAt < day());
  return own[row % own.length];
}

export const collisions: Collision[] = owners(12).map((owner, row) => {
  const { id, createdAt } = followedUpBy(owner, row);
  return {
    id: String(row + 1), ...owner, customer: id, createdAt: random.since(createdAt),
    rival: consultantsOf(owner.store).find(({ unionId }) => unionId !== owner.consultant)!.unionId,
    ...(row % 3 === 0 && { decision: Number(YesNo.no), decidedAt: now() }),
  };
});

/** All customers in follow-up are invited for the day of the next follow-up. If it is overdue, for a later day. */
export const invitations: Invitation[] = customers.flatMap(({ id, store, consultant, followOn }, row) => followOn ? {
  id: String(700_001 + row), store, consultant, customer: id, state: row % 6 === 5 ? '已取消' : '待接待',
  at: `${followOn < day() ? day(4) : followOn} ${10 + (row % 8)}:00:00`,
} : []);

const visitResults = [2, 3, 5, 6, 7, 8];

/** Today's visits, those of earlier days still without a result, those that made a passer-by a customer, and those of the last month that didn't. */
export const receptions: Reception[] = [
  ...owners(10).map((owner, row) =>
    visit(owner, visitorOf(owner, row), random.moment(0), row % 3 ? random.oneOf(visitResults) : undefined)),
  ...owners(12).map((owner, row) => visit(owner, visitorOf(owner, row), random.moment(1 + (row % 6)))),
  ...customers.filter(({ source }) => source === '自然到店').map(customer => visit(customer, customer, customer.createdAt, 2)),
  ...owners(450).map(owner => visit(owner, newContact(), random.moment(1 + random.below(30)), random.oneOf([3, 7, 8]))),
].map((reception, row) => ({ id: String(800_001 + row), ...reception }));

function visitorOf(owner: Owned, row: number): Contact & Partial<Customer> {
  return row % 2 ? followedUpBy(owner, (row - 1) / 2) : newContact();
}

function visit({ store, consultant }: Owned, visitor: Contact & Partial<Customer>, at: string, result?: number): Omit<Reception, 'id'> {
  const { id, name, phone, woman, createdAt = at } = visitor;
  return { store, consultant, name, phone, woman, customer: id, first: true, arrivedAt: createdAt > at ? createdAt : at, result };
}

receptions.toSorted((a, b) => a.arrivedAt.localeCompare(b.arrivedAt)).forEach(reception => {
  const customer = customers.find(({ id }) => id === reception.customer);
  if (customer) {
    reception.first = !customer.firstVisitAt;
    customer.firstVisitAt ??= reception.arrivedAt;
  }
});
