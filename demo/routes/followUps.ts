/*
 * Suggests the next follow-up date and saves the outcome of a follow-up. Saving checks the request
 * against the customer's current action, the visit and the chosen result, and only then changes
 * anything. It updates the customer, closes the visit if there is one, appends a record and gives
 * the customer a new action id. A result of 战败 ends the follow-ups for now and leaves the customer
 * waiting for a manager's audit.
 */
import { randomUUID } from 'node:crypto';
import { followUpChannelOptions } from '#services/codeDictionaries';
import { FollowUpWay, IntentLevel } from '#services/codes';
import { refuse, textsOf, type Api } from '../api.ts';
import { day, dayOf, now } from '../clock.ts';
import { tellManagers } from '../messages.ts';
import type { FollowUp } from '../records.ts';
import { customerOf, openCustomerOf } from '../scope.ts';
import { aboutCustomer, openLevels } from '../seed/customers.ts';
import { invite, isUnfinished } from '../steps.ts';
import { modelOf, type World } from '../world.ts';

/** The most days until the next follow-up, by level. Half as many if the customer is coming to the store. */
const intervals: Record<string, number> = {
  [IntentLevel.n]: 1, [IntentLevel.h]: 2, [IntentLevel.a]: 4, [IntentLevel.b]: 7, [IntentLevel.c]: 15,
};

/** The channels that the user can choose, and a talk in the store. */
const ways = [...followUpChannelOptions.map(({ id }) => id), String(FollowUpWay.visit)];

type Sent = ReturnType<typeof textsOf>;

/** Follow-up records of customers. */
export function followUps(api: Api, world: World) {
  api.get('/api/v1/dealer/configs/key/enableGroupCarCustomers', ({ store }) => [{ config: String(store.asksForGroupCars) }]);

  api.get('/api/v1/nextFollowupDate', ask => {
    customerOf(world, ask, ask.query.potentialCustomerId);
    const { intentLevel, isArrivalStore } = ask.query;
    // Testing for an own key keeps inherited names such as 'toString' from passing as levels.
    const days = Object.hasOwn(intervals, intentLevel) ? intervals[intentLevel] : refuse(400, '意向级别无效');
    // Half an interval is rounded up: 7 days become 4, and 1 day stays 1, so the suggestion is
    // never today.
    return { nextFollowupDate: day(isArrivalStore === 'true' ? Math.ceil(days / 2) : days) };
  });

  api.post('/api/v1/modifyFollowInfo', ask => {
    const sent = textsOf(ask.body);
    const customer = openCustomerOf(world, ask, sent.potentialCustomersId);
    const visit = world.receptions.find(({ id, store }) => id === sent.receptionRecordId && store === customer.store);
    // The question about group cars is put only in stores that ask it, and not when the follow-up
    // belongs to a visit.
    const isAsked = ask.store.asksForGroupCars && !visit;

    // The action id works once, because saving replaces it. Sending the same form twice is
    // therefore refused the second time.
    if (!customer.followOn || sent.id !== customer.action) {
      return refuse(409, '该跟进任务已完成，请返回后重试');
    }
    if (sent.receptionRecordId && (!visit || !isUnfinished(visit))) {
      return refuse(409, '该接待记录不存在或已有结果');
    }
    if (!sent.remarks || !ways.includes(sent.contact ?? '')) {
      return refuse(400, '请填写沟通方式和跟进记录');
    }
    // '1' is refused in any case. Where the question is asked, only '2' passes, so a missing
    // answer is refused too.
    if (sent.groupCarCustomers === '1' || (isAsked && sent.groupCarCustomers !== '2')) {
      return refuse(400, '请选择是否集团车客户，集团车客户须分配给大客户顾问');
    }

    // Validates the fields of the result, so it must run before the first change to the customer;
    // a refusal then leaves no half-saved follow-up.
    const result = resultOf(sent);
    if (sent.followResult === '战败') {
      // The old level is read while the new values are being built, so formerLevel gets the level
      // from before the report.
      Object.assign(customer, { formerLevel: customer.level, level: IntentLevel.defeatToAudit, defeatedAt: now(), followOn: undefined });
      tellManagers(world, customer.store, 3, { ...aboutCustomer(customer), consultantName: ask.person.name });
    } else {
      const { intentionLevel, intentionModel, followDate, arrivalTime } = sent;
      // An empty followDate falls back to the arrival time, which is why this uses || and not ??.
      Object.assign(customer, { level: Number(intentionLevel), model: intentionModel, followOn: followDate || arrivalTime });
    }
    if (sent.followResult === '邀约到店') {
      invite(world, customer, sent.arrivalTime!);
    }
    if (isAsked) {
      customer.groupCar = false;
    }
    if (visit) {
      Object.assign(visit, { result: 5, customer: customer.id });
      // An earlier first visit is kept.
      customer.firstVisitAt ??= visit.arrivedAt;
    }
    // The record takes over the action id, so it must be added before the id is renewed below. Its
    // level is the one just set, not the former one.
    world.followUps.push({
      id: customer.action, customer: customer.id, consultant: ask.person.unionId, at: now(), way: Number(sent.contact),
      level: customer.level, result: sent.followResult, remark: sent.remarks, ...result,
      pictures: Array.isArray(ask.body.dmsFileUrls) ? ask.body.dmsFileUrls.filter(address => typeof address === 'string') : [],
    });
    Object.assign(customer, { action: randomUUID(), followedOn: day() });
  });

  /** The fields that belong to the result. The form also sends those of hidden rows, which are ignored. */
  function resultOf(sent: Sent): Pick<FollowUp, 'more' | 'loseReason' | 'lostTo'> {
    const { followResult, defeatReasonId = '', followDate = '', arrivalTime = '', noArrivalReason } = sent;
    if (followResult === '战败') {
      // Reasons 1001 to 1009 are accepted. For 1004 the car comes from defeatModelVal, for the
      // others from competitorModel.
      return /^100[1-9]$/.test(defeatReasonId)
        ? { more: {}, loseReason: defeatReasonId, lostTo: defeatReasonId === '1004' ? sent.defeatModelVal : sent.competitorModel }
        : refuse(400, '请选择战败原因');
    }
    if (followResult !== '待定' && followResult !== '邀约到店') {
      return refuse(400, '请选择跟进结果');
    }
    if (!openLevels.includes(Number(sent.intentionLevel)) || !modelOf(world, { model: sent.intentionModel })) {
      return refuse(400, '请选择意向级别和意向车型');
    }
    // The level has been checked above, so the interval exists. Level b, for example, allows up to
    // 7 days from today.
    const latest = day(intervals[sent.intentionLevel!]);
    // A result of 待定 needs a date; for an invitation the date is optional and checked only if
    // given. Comparing with dayOf rejects text that isn't a plain day.
    if ((followResult === '待定' || followDate) && (dayOf(followDate) !== followDate || followDate === day() || followDate > latest)) {
      return refuse(400, `下次跟进日期须在明天至${latest}之间`);
    }
    if (followResult === '邀约到店' && (dayOf(arrivalTime) !== arrivalTime || arrivalTime > day(366))) {
      return refuse(400, '请选择有效的预约到店时间');
    }
    return { more: followResult === '待定' && noArrivalReason ? { reason: noArrivalReason } : {} };
  }
}
