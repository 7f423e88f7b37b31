import type { PotentialFollowInfo, ProfileDetails, RequirementAnalysisDict } from '#api/potential';
import { Gender, YesNo } from '#services/codes';
import { refuse, textsOf, type Api } from '../api.ts';
import { customerOf, openCustomerOf, ownCustomerOf } from '../scope.ts';
import { openLevels } from '../seed/customers.ts';
import { demandDict } from '../seed/demands.ts';
import { genderOf, intentOf, type World } from '../world.ts';

/** The details of a profile have other names when they are saved than when they are read. */
const details: Record<keyof ProfileDetails, keyof PotentialFollowInfo> = {
  familyCon: 'FAMILY_CON', postName: 'POST_NAME', availCar: 'AVAIL_CAR', availCarColor: 'AVAIL_CARCOLOR', availCarYear: 'AVAIL_CARYEAR',
  availCarmile: 'AVAIL_CARMILE', isUsedCar: 'IS_USED_CAR', competitor: 'COMPETITOR', showPoint: 'SHOW_POINT', avocation: 'AVOCATION',
  province: 'PROVINCE', city: 'CITY', district: 'DISTRICT', address: 'ADDRESS',
};
const detailNames = Object.keys(details) as (keyof ProfileDetails)[];
const demandGroups = Object.keys(demandDict) as (keyof RequirementAnalysisDict)[];

/** Profiles, labels and demand analyses of potential customers. */
export function profiles(api: Api, world: World) {
  api.get('/api/v1/potential/follow/info', ask => {
    const customer = customerOf(world, ask, ask.query.userId);
    return {
      CUSTOMER_NAME: customer.name, GENDER: genderOf(customer), OPEN_ID: customer.wechat, MOBILE_PHONE: customer.phone,
      INTENT_LEVEL: customer.level, THREE_LEVEL_LABEL: customer.channel, ...intentOf(world, customer),
      ...Object.fromEntries(detailNames.map(name => [details[name], customer.profile[name]])),
    };
  });

  api.post('/api/v1/potential/follow/:id/updatePotentialCustomer', ask => {
    const customer = openCustomerOf(world, ask, ask.path.id);
    const { customerName, mobilePhone, openId, gender, intentLevel } = textsOf(ask.body);
    const { intentBrandId, intentSeriesId, intentModelId } = textsOf((ask.body.intentList as unknown[] | undefined)?.[0]);
    const model = world.models.find(({ id }) => id === intentModelId);
    if (!customerName || !/^1\d{10}$/.test(mobilePhone ?? '')) {
      return refuse(400, '请填写姓名和11位手机号');
    }
    if (model?.seriesId !== intentSeriesId || String(model?.brandId) !== intentBrandId) {
      return refuse(400, '意向车型与品牌、车系不符');
    }
    if (customer.orderType === 'Z50' && mobilePhone !== customer.phone) {
      return refuse(409, '该客户的手机号不能修改');
    }
    if (world.customers.some(other => other !== customer && other.store === customer.store && other.phone === mobilePhone)) {
      return refuse(409, '该手机号已有潜客档案');
    }
    if (![...openLevels, customer.level].includes(Number(intentLevel)) || (gender && !Object.values<string>(Gender).includes(gender))) {
      return refuse(400, '意向级别或性别无效');
    }
    Object.assign(customer, { name: customerName, phone: mobilePhone, wechat: openId ?? customer.wechat, model: intentModelId });
    if (gender) {
      Object.assign(customer, { woman: gender === Gender.female, unit: gender === Gender.unit });
    }
    // Customers who have ordered, are lost or have their car have special levels, which the form must not change.
    if (openLevels.includes(customer.level)) {
      customer.level = Number(intentLevel);
    }
    detailNames.filter(name => name in ask.body).forEach(name => (customer.profile[name] = String(ask.body[name] ?? '')));
  });

  api.post('/api/v1/potential/updateStarLevel', ask => {
    const { potentialCustomerId, starLevel } = textsOf(ask.body);
    const customer = openCustomerOf(world, ask, potentialCustomerId);
    if (starLevel !== YesNo.yes && starLevel !== YesNo.no) {
      return refuse(400, '星标状态无效');
    }
    customer.starred = starLevel === YesNo.yes;
  });

  api.get('/api/v1/:id/getRequirementAnalysis', ask => customerOf(world, ask, ask.path.id).demand);

  api.get('/api/v1/:id/getRequirementAnalysisTags', ask => {
    const { demand } = customerOf(world, ask, ask.path.id);
    const labelsOf = (group: keyof RequirementAnalysisDict) => {
      const codes = String(demand?.[group] ?? '').split(',');
      return demandDict[group].filter(({ codeId }) => codes.includes(String(codeId))).map(({ codeCnDesc }) => codeCnDesc).join();
    };
    const nameOf = (group: string) => `${group.replace('Marker', 'Maker').replace(/[A-Z]/g, letter => `_${letter}`).toUpperCase()}_NAME`;
    return demand && {
      ...Object.fromEntries(demandGroups.map(group => [nameOf(group), labelsOf(group)])),
      existingModels: demand.existingModels, compareModels: demand.compareModels, PLAN_PURCHASE_TIME: demand.planPurchaseTime,
    };
  });

  api.post('/api/v1/saveRequirementAnalysis', ask => {
    const sent = textsOf(ask.body);
    const customer = ownCustomerOf(world, ask, sent.potentialCustomersId);
    for (const group of demandGroups) {
      const known = [...demandDict[group].map(({ codeId }) => codeId), ...String(customer.demand?.[group] ?? '').split(',')];
      if (sent[group]?.split(',').some(code => code && !known.includes(code))) {
        return refuse(400, '有选项已失效，请重新选择');
      }
    }
    customer.demand = sent;
  });
}
