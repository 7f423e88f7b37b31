import type { InsuranceListItem, InsuranceListName } from '#api/insurance';
import { sameCode } from '#services/codeDictionaries';
import { RenewFlag } from '#services/codes';
import { refuse, textsOf, type Api } from '../api.ts';
import { pageOf } from '../paging.ts';
import type { Policy } from '../records.ts';
import { insuranceCompanies } from '../seed/insurance.ts';
import { genderOf, type World } from '../world.ts';

const lists: Record<InsuranceListName, Policy['state']> = {
  getUnfinishedList: 'waiting', getInsuranceList: 'issued', getCancelList: 'cancelled',
};

/** The insurance of the cars that a store has sold. All its employees see the same lists. */
export function insurance(api: Api, world: World) {
  api.get('/api/v1/getAccessToken', ({ person }) => ({ accessToken: `demo-insurance-${person.unionId}` }));

  api.get('/api/v1/getCompany', () => ({ data: insuranceCompanies }));

  function rowOf({ id, orderNo, customer, vin, record }: Policy): InsuranceListItem {
    const buyer = world.customers.find(entry => entry.id === customer)!;
    const { insainCompany, insainCompanyName, issueTime, totalPremium } = record ?? {};
    return { id, orderNo, vin, name: buyer.name, phone: buyer.phone, gender: genderOf(buyer), insainCompany, insainCompanyName, issueTime, totalPremium };
  }

  for (const [list, state] of Object.entries(lists)) {
    api.post(`/api/v1/${list}`, ({ store, body }) => {
      const { keyword = '', page, pageSize } = textsOf(body);
      const rows = world.policies.filter(policy => policy.store === store.code && policy.state === state).map(rowOf);
      return pageOf(rows.filter(({ name, phone, vin, orderNo }) => `${name} ${phone} ${vin} ${orderNo}`.includes(keyword)), page, pageSize);
    });
  }

  api.get('/api/v1/getDetails', ({ store, query: { vin, orderNo } }) => {
    const policy = world.policies.find(entry => entry.orderNo === orderNo && (!vin || entry.vin === vin) && entry.store === store.code);
    return policy?.record ?? refuse(404, '没有找到该车辆的保单');
  });

  api.post('/api/v1/saveInsurance', ({ person, body }) => {
    const { id, vin, renewFlag = '', insainCompany, issueTime, totalPremium } = textsOf(body);
    const policy = world.policies.find(entry => entry.id === id) ?? refuse(404, '没有找到该车辆的出保记录');
    if (!person.roles[policy.store]) {
      return refuse(403, '该车辆不属于您的门店');
    }
    if (policy.state !== 'waiting') {
      return refuse(409, policy.state === 'issued' ? '该车辆已出保' : '该车辆的出保已取消');
    }
    if (!vin || !Object.values(RenewFlag).some(flag => sameCode(renewFlag, flag)) || !issueTime || !totalPremium || !(Number(totalPremium) >= 0)) {
      return refuse(400, '请填写VIN码、新/续保标识、签约时间和总保费');
    }
    const company = insuranceCompanies.find(({ code_id }) => String(code_id) === insainCompany) ?? refuse(400, '没有这家保险公司');
    Object.assign(policy, { vin, state: 'issued', record: { ...body, vin, insainCompanyName: company.code_cn_desc } });
    world.policies = [policy, ...world.policies.filter(entry => entry !== policy)];
  });
}
