import { randomUUID } from 'node:crypto';
import { invalidClueReasonOptions, labelOf } from '#services/codeDictionaries';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { dayOf, now } from '../clock.ts';
import { employeeOf, storeFor } from '../scope.ts';
import { openLevels } from '../seed/customers.ts';
import { addCustomer, invite } from '../steps.ts';
import { modelOf, type World } from '../world.ts';
import { consultantRoles } from './employees.ts';

const invalid = 70001003;

/** Leads on their way to becoming customers. */
export function leads(api: Api, world: World) {
  /** Records what came of a call; a valid lead becomes a customer of the chosen consultant, or of the user. */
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
      70021001: () => {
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
          store, consultant: to.unionId, name: customerName, phone: lead.phone, woman: sent.gender === '10021002', source: '互联网营销',
          channel: lead.platform, lead: lead.id, level: Number(level), model: model.id,
        });
        if (visitOn) {
          invite(world, customer, visitOn);
        }
        lead.status = 70001006;
      },
      70021004: () => {
        const contactBy = dayOf(inviteInDate) ?? refuse(400, '请选择有效的下次联系时间');
        Object.assign(lead, { status: 70001010, contactBy });
      },
      70021005: () => {
        lead.status = reason ? invalid : refuse(400, '请选择无效原因');
      },
    };
    (Object.hasOwn(results, inviteResult) ? results[inviteResult] : refuse(400, '请选择清洗结果'))();
    world.followUps.push({
      id: randomUUID(), customer: lead.id, consultant: person.unionId, at: now(), way: 15161017, level: Number(level) || undefined,
      remark, more: { inviteResult, ...(reason && { reason }) }, pictures: [],
    });
  }

  api.post('/api/v1/clueFollow', ask => wash(ask, [70001002, 70001010]));
  api.post('/api/v1/clueActive', ask => wash(ask, [invalid]));
}
