import { randomUUID } from 'node:crypto';
import { clueStatusOptions, intentLevelLabel, invalidClueReasonOptions, labelOf, potentialStatusOptions } from '#services/codeDictionaries';
import { isMobileNumber } from '#services/checks';
import { ClueStatus, ClueValidity, FollowUpWay, Gender, InvalidClueReason } from '#services/codes';
import { isIn, refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, dayOf, now } from '../clock.ts';
import type { Whose } from '../figures.ts';
import { rowsFrom } from '../paging.ts';
import type { Customer, Lead } from '../records.ts';
import { employeeOf, leadScopeOf, storeFor } from '../scope.ts';
import { openLevels } from '../seed/customers.ts';
import { regions } from '../seed/regions.ts';
import { brands } from '../seed/vehicles.ts';
import { addCustomer, invite } from '../steps.ts';
import { entryOf, genderOf, modelOf, nameOf, type World } from '../world.ts';
import { consultantRoles } from './employees.ts';

const { unclaimed, toWash, pending, valid, invalid } = ClueStatus;

/** Leads, from the claim to the customer. */
export function leads(api: Api, world: World) {
  /** Records the result of a call. A valid lead becomes a customer of the chosen consultant or, without one, of the user. */
  function wash(ask: Ask, from: number[]) {
    const { person } = ask;
    const sent = textsOf(ask.body);
    const lead = world.leads.find(({ id }) => id === sent.clueId) ?? refuse(404, '没有找到该线索');
    if (lead.consultant !== person.unionId && !person.roles[lead.store]?.includes('sales_manager')) {
      return refuse(403, '该线索由其他顾问清洗');
    }
    if (!from.includes(lead.status)) {
      return refuse(409, '该线索已处理');
    }
    const { inviteResult = '', customerName, inviteInDate, level, remark = '' } = sent;
    const reason = labelOf(invalidClueReasonOptions, sent.reason);
    const results: Record<string, () => void> = {
      [ClueValidity.valid]: () => {
        const to = employeeOf(world, sent.consultantId || String(person.unionId), consultantRoles);
        const store = storeFor(to, lead.store);
        const model = modelOf(world, { model: sent.modelId });
        if (!customerName || !model || !openLevels.includes(Number(level))) {
          return refuse(400, '请填写姓名、意向级别和意向车型');
        }
        if (world.customers.some(customer => customer.store === store && customer.phone === lead.phone)) {
          return refuse(409, '该手机号已有潜客档案');
        }
        const visitOn = inviteInDate && (dayOf(inviteInDate) ?? refuse(400, '请选择有效的预计到店日期'));
        const customer = addCustomer(world, {
          store, consultant: to.unionId, name: customerName, phone: lead.phone, woman: sent.gender === Gender.female, source: '互联网营销',
          channel: lead.channel ?? lead.platform, lead: lead.id, shops: shopsOf(lead), level: Number(level), model: model.id,
        });
        if (visitOn) {
          invite(world, customer, visitOn);
        }
        lead.status = valid;
      },
      [ClueValidity.pending]: () => {
        const contactBy = dayOf(inviteInDate) ?? refuse(400, '请选择有效的下次联系时间');
        Object.assign(lead, { status: pending, contactBy: `${contactBy} 18:00:00` });
      },
      [ClueValidity.invalid]: () => {
        lead.status = reason ? invalid : refuse(400, '请选择无效原因');
      },
    };
    if (sent.reason === InvalidClueReason.outside && inviteResult === ClueValidity.invalid && !sent.intentionProvince) {
      return refuse(400, '请选择实际意向省市');
    }
    (Object.hasOwn(results, inviteResult) ? results[inviteResult] : refuse(400, '请选择清洗结果'))();
    Object.assign(lead, {
      name: customerName, woman: sent.gender === Gender.female, model: sent.modelId || undefined, level: Number(level) || undefined,
      address: sent.retainCapitalAddress,
    });
    world.followUps.push({
      id: randomUUID(), customer: lead.id, consultant: person.unionId, at: now(), way: FollowUpWay.washing, level: Number(level) || undefined,
      remark, more: { inviteResult, ...(reason && { reason }) }, pictures: [],
    });
  }

  api.post('/api/v1/clueFollow', ask => wash(ask, [toWash, pending]));
  api.post('/api/v1/clueActive', ask => wash(ask, [invalid]));

  const customerOf = (lead: Lead) => customerFrom(world, lead);
  const isLate = ({ contactBy }: Lead) => contactBy < now();
  /** Which leads each list has, by its `mark`. */
  const lists: Record<string, (lead: Lead) => boolean> = {
    0: lead => lead.status === toWash && !isLate(lead),
    1: lead => lead.status === pending && !isLate(lead),
    2: lead => (lead.status === toWash || lead.status === pending) && isLate(lead),
    98: ({ status }) => status === valid || status === invalid,
    99: ({ status }) => status === unclaimed,
  };

  api.get('/api/v1/getToFollowClue', ask => {
    const { person, query } = ask;
    const { mark = '', contentQry = '', likeValue = '', clueLable, brandId, beginTime, endTime } = query;
    const isMeant = Object.hasOwn(lists, mark) ? lists[mark] : refuse(400, '没有这个列表');
    const stores = (query.manageStores ?? '').split(',');
    const whose: Whose = mark === '99' ? ({ store }) => !!person.roles[store] : leadScopeOf(world, ask);
    const rows = world.leads.filter(lead => {
      const model = modelOf(world, lead);
      const brand = brands.find(({ id }) => id === model?.brandId);
      const day = lead.createdAt.slice(0, 10);
      return stores.includes(lead.store) && whose(lead) && isMeant(lead)
        && `${lead.name} ${lead.phone}`.includes(contentQry) && `${lead.platform} ${brand?.name}`.includes(likeValue)
        && isIn(clueLable, lead.platform) && isIn(brandId, brand?.id)
        && (!beginTime || day >= beginTime) && (!endTime || day <= endTime);
    });
    return rowsFrom(rows, lead => leadRow(world, lead), query.offset, query.limit);
  });

  api.get('/api/v1/getClueDetail', ({ person, query }) => {
    const lead = world.leads.find(({ id }) => id === query.id) ?? refuse(404, '没有找到该线索');
    if (!person.roles[lead.store]) {
      return refuse(403, '该线索不属于您的门店');
    }
    const model = modelOf(world, lead);
    const customer = customerOf(lead);
    const level = customer?.level ?? lead.level;
    return {
      id: lead.id, customerName: lead.name || null, gender: genderOf(lead), tel: lead.phone, openId: customer?.wechat,
      issuedDate: lead.createdAt, customerIncome: lead.channel ?? lead.platform, custIntent: wishOf(lead),
      cleanResult: { [valid]: '有效', [pending]: '待定', [invalid]: '无效' }[lead.status], intentLevel: level,
      seriesId: model?.brandId, modelId: model?.seriesId, configId: model?.id, configName: model?.name,
      retainCapitalAddress: lead.address, CONSULTANT_NAME: nameOf(world, lead.consultant), CUSTOMER_FROM: lead.platform,
      PLAN_ACTION_DATE: lead.contactBy, INTENT_LEVEL_NAME: intentLevelLabel(level), MODEL_NAME: model?.seriesName,
      listRecord: world.followUps.filter(entry => entry.customer === lead.id || entry.customer === customer?.id)
        .reverse().map(entry => entryOf(world, entry)),
    };
  });

  api.post('/api/v1/getCurDateTime', () => `${day(1)} 18:00:00`);

  api.post('/api/v1/clueAssign', ({ person, body }) => {
    const ids = (textsOf(body).clueIds ?? '').split(',');
    const wanted = ids.map(id => world.leads.find(lead => lead.id === id && person.roles[lead.store]) ?? refuse(404, '没有找到该线索'));
    if (wanted.some(({ status }) => status !== unclaimed)) {
      return refuse(409, '线索已被其他顾问认领');
    }
    wanted.forEach(lead => Object.assign(lead, { consultant: person.unionId, status: toWash, contactBy: `${day(1)} 18:00:00` }));
  });

  /** Adds a lead that a consultant has created. It comes first in the lists. */
  function build(sent: ReturnType<typeof textsOf>, own: Pick<Lead, 'store' | 'consultant' | 'status' | 'channel' | 'level'>) {
    const { mobilePhone: phone = '', customerName: name = '', intentModelId: model } = sent;
    if (!isMobileNumber(phone) || !name || !modelOf(world, { model })) {
      return refuse(400, '请填写姓名、手机号和意向车型');
    }
    if (world.customers.some(customer => customer.store === own.store && customer.phone === phone)) {
      return refuse(409, '该手机号已有潜客档案');
    }
    world.leads.unshift({
      id: String(500_001 + world.leads.length), name, phone, woman: sent.gender === Gender.female, fromMaker: false, platform: '商家自建',
      model, createdAt: now(), contactBy: `${day(1)} 18:00:00`, online: false, repeats: [], address: sent.retainCapitalAddress, ...own,
    });
  }

  api.post('/api/v1/potential/follow/addPotentialCustomerClue', ({ person, store, body }) => {
    const sent = textsOf(body);
    const level = Number(sent.intentLevel);
    if (!openLevels.includes(level) || !sent.threeLevelLable) {
      return refuse(400, '请选择意向级别和客户来源');
    }
    build(sent, { store: store.code, consultant: person.unionId, status: toWash, channel: sent.threeLevelLable, level });
  });

  api.post('/api/v1/addOutsideClue', ({ body }) => {
    const sent = textsOf(body);
    const { intentionCity, county } = sent;
    const there = world.stores.filter(({ city }) => city === intentionCity);
    const store = there.find(entry => entry.county === county) ?? there[0] ?? refuse(404, '该城市没有经销商');
    build(sent, { store: store.code, status: unclaimed, channel: sent.threeLevelLable });
  });

  api.get('/api/v1/region/outside/:store', ({ store }) =>
    regions.map(province => ({ ...province, citylist: province.citylist.filter(city => city.cityRegionName !== store.city) })));

  /** Leads and customers from online shops. Everybody sees those of the whole store. */
  api.get('/api/v1/onlineOrder/list', ({ store, query }) => {
    const rows = world.leads.filter(lead => {
      const customer = customerOf(lead);
      const model = modelOf(world, customer ?? lead);
      const at = lead.createdAt.slice(0, 10);
      const about = [activityOf(lead), nameOf(world, customer?.consultant ?? lead.consultant), lead.name, lead.phone].join(' ');
      return lead.store === store.code && shopsOf(lead, customer).length > 0 && about.includes(query.sourceOrConsultantName ?? '')
        && (!query.beginTime || at >= query.beginTime) && (!query.endTime || at <= query.endTime)
        && isIn(query.platForm, lead.platform) && isIn(query.consultant, customer?.consultant ?? lead.consultant)
        && isIn(query.brandId, model?.brandId) && isIn(query.seriesId, model?.seriesId) && isIn(query.modelId, model?.id)
        && isIn(query.clueStatus, lead.status) && isIn(query.potentialCustomerStatus, customer?.state);
    }).sort((a, b) => b.createdAt.localeCompare(a.createdAt));
    return rowsFrom(rows, onlineRowOf, query.offset);
  });

  function onlineRowOf(lead: Lead) {
    const customer = customerOf(lead);
    const consultant = customer?.consultant ?? lead.consultant;
    return {
      customerName: (customer ?? lead).name || null, gender: lead.woman ? '女' : '男', mobilePhone: lead.phone,
      clueOrPcus: customer ? '潜客' : '线索',
      clueOrPcusStatusName: customer ? labelOf(potentialStatusOptions, customer.state) : labelOf(clueStatusOptions, lead.status),
      lableName: lead.platform, activitySource: activityOf(lead), carTypeName: modelOf(world, customer ?? lead)?.name,
      consultantName: nameOf(world, consultant), pcusTime: customer?.createdAt, clueTime: lead.createdAt,
      clueStatusStr: washStateOf(lead),
      potentialCustomersId: customer?.id, unionId: consultant,
    };
  }
}

const customerFrom = (world: World, { id }: Lead) => world.customers.find(({ lead }) => lead === id);

export const washStateOf = ({ status }: Lead) => (status === unclaimed ? '待认领' : status === toWash || status === pending ? '待清洗' : '已清洗');

/** A lead in a list. */
export function leadRow(world: World, lead: Lead) {
  const model = modelOf(world, lead);
  const customer = customerFrom(world, lead);
  return {
    id: lead.id, customerName: lead.name || null, gender: genderOf(lead), tel: lead.phone, clueType: lead.fromMaker ? '0' : '1',
    ORDER_SOURCE: shopsOf(lead, customer).join(), seriesName: model?.seriesName, modelName: model?.name.replace(`${model.seriesName} `, ''),
    clueSource: activityOf(lead), DEALER_CODE: lead.store, contactByDateStr: lead.contactBy,
    to_shop_times: world.receptions.filter(visit => customer && visit.customer === customer.id).length,
    clueStatus: lead.status, clueStatusStr: labelOf(clueStatusOptions, lead.status), saleMan: customer?.consultant,
    empMan: nameOf(world, customer?.consultant), custDistributionDateStr: customer?.createdAt, custIntent: wishOf(lead), time: lead.createdAt,
  };
}

const shopsOf = ({ online }: Lead, customer?: Customer) => customer?.shops ?? (online ? ['桐桐邦', '恒川商城'] : []);
const activityOf = ({ platform }: Lead) => platform && `${platform}购车季`;
const wishOf = ({ id, platform }: Lead) => (platform && Number(id) % 3 ? '希望了解优惠和现车' : '');
