import { intentLevelLabel, labelOf, potentialStatusOptions } from '#services/codeDictionaries';
import { FollowUpWay, YesNo } from '#services/codes';
import { isIn, refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, epochOf } from '../clock.ts';
import type { Whose } from '../figures.ts';
import { pageOf, rowsFrom } from '../paging.ts';
import type { Customer } from '../records.ts';
import { customerOf, scopeOf } from '../scope.ts';
import { userLabels } from '../seed/customers.ts';
import { brands } from '../seed/vehicles.ts';
import { openInvitation } from '../steps.ts';
import { entryOf, genderOf, intentOf, modelOf, nameOf, type World } from '../world.ts';

export const yesNo = (value: boolean) => Number(value ? YesNo.yes : YesNo.no);

export const sourceCodes: Record<string, string> = {
  互联网营销: '15121007', 行销活动: '15121009', 自然到店: '15121006', 客户营销: '15121003',
};

/** Only customers who have been in the store have a face picture. */
const faceOf = ({ id, face, firstVisitAt }: Customer) => firstVisitAt && (face ?? `/pictures/face/${id}.svg`);

/** Leaves out unknown fields. For every fifth customer they are null instead. */
export const served = <T extends object>({ id }: Customer, record: T): T =>
  (Number(id) % 5 ? record : Object.fromEntries(Object.entries(record).map(([name, value]) => [name, value === '' ? null : (value ?? null)]))) as T;

export const midnight = (time: string) => epochOf(`${time.slice(0, 10)} 00:00:00`);

/** The history of a customer and of the lead that they were before, the newest entry first. */
export const historyOf = (world: World, { id, lead }: Customer) =>
  world.followUps.filter(({ customer }) => customer === id || customer === lead).reverse();

/** The customers for a list's query. Choices in it are joined by ",". */
export function findCustomers(world: World, whose: Whose, query: Record<string, string | undefined>): Customer[] {
  const { contentQry = '', brandId, seriesId, modelId, beginTime, endTime, level, isOnlineOrder, followQry } = query;
  return world.customers.filter(customer => {
    const { name, phone, createdAt, shops } = customer;
    const model = modelOf(world, customer);
    return whose(customer) && (name.includes(contentQry) || phone.includes(contentQry))
      && isIn(brandId, model?.brandId) && isIn(seriesId, model?.seriesId) && isIn(modelId, model?.id) && isIn(level, customer.level)
      && (!beginTime || createdAt.slice(0, 10) >= beginTime) && (!endTime || createdAt.slice(0, 10) <= endTime)
      && isIn(isOnlineOrder, yesNo(shops.length > 0))
      && (!followQry || historyOf(world, customer).some(({ remark }) => remark.includes(followQry)));
  });
}

/** The potential customers: their lists and all that the customer's page shows. */
export function customers(api: Api, world: World) {
  const named = (ask: Ask) => customerOf(world, ask, ask.path.id);
  /** Which customers each list has, by its `mark`. */
  const lists: Record<string, (customer: Customer) => boolean> = {
    0: ({ followOn, followedOn }) => followOn === day() || followedOn === day(),
    3: ({ followOn }) => followOn === day(1),
    1: ({ followOn }) => !!followOn && followOn < day(),
    4: () => true,
  };

  api.post('/api/v1/potential/follow/search', ask => {
    const { mark = '', offset, unionId = '', ...query } = textsOf(ask.body);
    const isMeant = Object.hasOwn(lists, mark) ? lists[mark] : refuse(400, '没有这个列表');
    const rows = findCustomers(world, scopeOf({ ...ask, query: { unionId } }), query).filter(isMeant);
    return rowsFrom(rows, rowOf, offset);
  });

  function rowOf(customer: Customer) {
    const model = modelOf(world, customer);
    const isDone = customer.followedOn === day() && customer.followOn !== day();
    return served(customer, {
      POTENTIAL_CUSTOMERS_ID: customer.id, CUSTOMER_NAME: customer.name || null, MOBILE_PHONE: customer.phone,
      STAR_LEVEL: yesNo(customer.starred), ORIGINAL_LEVEL: customer.level, ORDER_SOURCE: customer.shops.join(),
      GROUP_CAR_CUSTOMERS: yesNo(customer.groupCar), SERIES_NAME: model?.seriesName,
      MODEL_NAME: model?.name.replace(`${model.seriesName} `, ''),
      daoDianTag: customer.followOn && customer.followOn < day() ? '未及时跟进' : '', CONSULTANT_NAME: nameOf(world, customer.consultant),
      PLAN_ACTION_DATE: midnight(customer.followOn ?? customer.followedOn ?? customer.createdAt), WC_STR: isDone ? '已完成' : '',
      ZB_STR: labelOf(potentialStatusOptions, customer.state), ORDER_TYPE: customer.orderType,
    });
  }

  api.get('/api/v1/potential/follow/:id/queryCustomerDetailNew', ask => {
    const customer = named(ask);
    const lead = world.leads.find(({ id }) => id === customer.lead);
    return served(customer, {
      POTENTIAL_CUSTOMERS_ID: customer.id, CUSTOMER_NAME: customer.name || null, MOBILE_PHONE: customer.phone,
      GENDER: genderOf(customer), age: customer.age, FACE_INFO: faceOf(customer),
      STAR_LEVEL: yesNo(customer.starred), INTENT_LEVEL: customer.level, INTENT_LEVEL_NAME: intentLevelLabel(customer.level),
      CONSULTANT: customer.consultant, CONSULTANT_NAME: nameOf(world, customer.consultant), CREATED_AT_STR: customer.createdAt,
      THREE_LEVEL_LABEL: customer.channel, CUSTOMER_FROM: sourceCodes[customer.source],
      IS_REPEAT_FLAG: lead && String(lead.repeats.length > 0), CLUE_RECORD_ID: lead?.id, CLUE_TYPE: lead && (lead.fromMaker ? 0 : 1),
      CUSTOMER_BUSINESS_ID: `B${customer.id}`, DEALER_CODE: customer.store, ...intentOf(world, customer), OPEN_ID: customer.wechat,
      PLAN_ACTION_DATE: customer.followOn && midnight(customer.followOn), ACTION_ID: customer.followOn && customer.action,
      ORDER_CONTINUE: customer.locked ? 1 : 0, IS_CONTINUE: customer.followOn ? 0 : 1, GROUP_CAR_CUSTOMERS: yesNo(customer.groupCar),
    });
  });

  api.get('/api/v1/potential/follow/:id/queryCustomerStage', ask => {
    const customer = named(ask);
    const own = <T extends { customer?: string }>(rows: T[]) => rows.filter(row => row.customer === customer.id);
    const history = historyOf(world, customer);
    const visits = own(world.receptions).length;
    const drives = own(world.testDrives).filter(({ status }) => status).length;
    const offers = history.filter(({ way }) => way === FollowUpWay.offer).length;
    const orders = own(world.orders).filter(({ tab }) => tab !== '3');
    return {
      factActionListTotal: history.length, factActionListTotalFlag: history.length > 0,
      daoDianNums: visits, daoDianNumsFlag: visits > 0,
      testdriveNumber: drives, testdriveNumberFlag: drives > 0, baojiaNums: offers, baojiaNumsFlag: offers > 0,
      orderNumsFlag: orders.length > 0, peiCheFlag: orders.some(({ vin }) => vin), heTongFlag: orders.some(({ contract }) => contract),
      kaiPiaoFlag: orders.some(({ invoiced }) => invoiced), jiaoCheFlag: orders.some(({ tab, sheet }) => tab === '2' || sheet === 1 || sheet === 3),
    };
  });

  api.get('/api/v1/potential/follow/:id/queryCustomerFlowRecord', ask => ({
    factActionList: historyOf(world, named(ask)).map(entry => served(named(ask), entryOf(world, entry))),
  }));

  api.get('/api/v1/:lead/getRepeatClueRecord', ({ person, path }) => {
    const lead = world.leads.find(({ id }) => id === path.lead) ?? refuse(404, '没有找到该线索');
    return person.roles[lead.store]
      ? lead.repeats.map(({ at, label }) => ({ CREATED_AT: epochOf(at), CLUE_LABEL: label }))
      : refuse(403, '该线索不属于您的门店');
  });

  api.get('/api/v1/:id/getPotentialCustomerWeChatRecordGroup', ask => {
    const { id, consultant } = named(ask);
    return world.chatRecords.filter(({ customer }) => customer === id).map(({ at, lines, notice }) => ({
      type: notice ? '2' : '1', MSG_TIME: at, ...notice,
      RECORDS: lines?.map(line => ({
        CONSULTANT_NAME: nameOf(world, consultant), SEND_NAME: line.from, CONTENT: line.text, MSG_TIME: line.at,
      })),
    }));
  });

  api.get('/api/v1/:id/getPotentialCustomerTags', ask => named(ask).tags.map(tag_name => ({ tag_name })));

  api.get('/api/v1/:id/getPotentialCustReceptionTask', ask => {
    const open = openInvitation(world, named(ask));
    return open ? [{ INVITATIONS_RESULT: open.at }] : [];
  });

  /** Customers with whom a visitor can be linked. Only the front desk sees those of all consultants. */
  function linkable({ person, store, roles, query }: Ask, matches: (customer: Customer) => boolean): Customer[] {
    const all = query.showAll === '1';
    if (query.storeId !== store.code || (all && !roles.includes('passenger_entertain'))) {
      return refuse(403, '只能关联本店自己的客户');
    }
    return world.customers.filter(customer =>
      customer.store === store.code && (all || customer.consultant === person.unionId) && matches(customer));
  }

  const linkableOf = (customer: Customer) => ({
    id: customer.id, name: customer.name || null, mobileNo: customer.phone, carType: modelOf(world, customer)?.seriesName,
    configName: modelOf(world, customer)?.name, faceImageUrl: faceOf(customer), gender: genderOf(customer), age: customer.age,
    wechatId: customer.wechat,
  });

  api.get('/api/v1/linkableCustomer/search', ask => {
    const { keyword = '', pageNo, pageSize } = ask.query;
    const found = linkable(ask, ({ name, phone, wechat }) => `${name} ${phone} ${wechat ?? ''}`.includes(keyword));
    return pageOf(found, pageNo, pageSize).list.map(linkableOf);
  });

  api.get('/api/v1/linkableCustomer/autoSearch', ask => {
    const found = linkable(ask, ({ phone }) => phone === ask.query.mobileNo);
    return { potentialCount: found.length, potentialList: found.map(linkableOf) };
  });

  const byPhone = ({ person, query }: Ask, phone = query.phone) =>
    world.customers.find(customer => customer.phone === phone && person.roles[customer.store]);

  api.get('/api/v1/potential/getLabel', ask => {
    const customer = byPhone(ask);
    const known = customer ?? world.leads.find(({ phone, store }) => phone === ask.query.phone && ask.person.roles[store]);
    const series = world.models.filter(({ brandId }) => brandId === brands[0].id).map(({ seriesName }) => seriesName);
    const turn = Number(known?.id);
    return known && {
      QLN_DEFINE_USERLABEL: customer ? customer.labels.join() : userLabels[turn % userLabels.length],
      TTB_FOCUS_CARSERIES: (customer ? customer.userId : turn % 3 === 0) && {
        THIRTY_DAYS_MAXIMUM_CLICKTIMES_CARSERIES: series[0],
        THIRTY_DAYS_MAXIMUM_LENGTH_OF_SINGLESTAY_CARSERIES: series[turn % series.length],
        THIRTY_DAYS_MAXIMUM_LENGTH_OF_TOTALSTAY_CARSERIES: series[0],
      },
    };
  });

  api.get('/api/v1/user/info/byTel', ask => byPhone(ask, ask.query.tel)?.userId ?? '');

  api.get('/api/v1/getPotentialCustomerPhoneEncry', ask => {
    const customer = byPhone(ask);
    return customer?.wechat ? `${ask.origin}/pages/portrait.html?customer=${customer.id}` : '';
  });
}
