import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { now } from '../clock.ts';
import { rowsFrom } from '../paging.ts';
import type { Collision } from '../records.ts';
import { handOver } from '../steps.ts';
import { modelOf, nameOf, type World } from '../world.ts';
import { yesNo } from './customers.ts';

/** Customers whom two consultants claim, for the store's managers to decide. */
export function collisions(api: Api, world: World) {
  function own({ store, roles }: Ask): Collision[] {
    return roles.includes('sales_manager')
      ? world.collisions.filter(collision => collision.store === store.code) : refuse(403, '只有销售经理可以审核撞单');
  }
  const customerOf = ({ customer: id }: Collision) => world.customers.find(customer => customer.id === id)!;

  api.get('/api/v1/qryPotentailCollisionList', ask => {
    const { mark, offset, limit, contentQry = '' } = ask.query;
    const rows = own(ask).filter(collision => {
      const { name, phone } = customerOf(collision);
      return !!collision.decision === (mark === '1') && `${name} ${phone}`.includes(contentQry);
    });
    return rowsFrom(rows, rowOf, offset, limit);
  });

  function rowOf(collision: Collision) {
    const { id, name, phone, level, model } = customerOf(collision);
    return {
      ID: collision.id, POTENTIAL_CUSTOMERS_ID: id, CUSTOMER_NAME: name, MOBILE_PHONE: phone, CONFIG_NAME: modelOf(world, { model })?.name,
      INITAIL_LEVEL: level, OLD_CONSULTANT: collision.consultant, OLD_CONSULTANT_NAME: nameOf(world, collision.consultant),
      CURR_CONSULTANT: collision.rival, CURR_CONSULTANT_NAME: nameOf(world, collision.rival), CREATED_AT_STR: collision.createdAt,
      PROCESSED_DATE_STR: collision.decidedAt, PROCESSED_STATUS: collision.decision,
    };
  }

  api.post('/api/v1/checkPotentailCollision', ask => {
    const { consultant, id } = textsOf(ask.body);
    const collision = own(ask).find(entry => entry.id === id) ?? refuse(404, '没有找到该撞单');
    if (collision.decision) {
      return refuse(409, '该撞单已审核');
    }
    const isNew = consultant === String(collision.rival);
    if (!isNew && consultant !== String(collision.consultant)) {
      return refuse(400, '请选择两位顾问之一');
    }
    Object.assign(collision, { decision: yesNo(isNew), decidedAt: now() });
    const visit = world.receptions.find(({ id }) => id === collision.visit);
    Object.assign(visit ?? {}, isNew ? { result: 2, customer: collision.customer } : { result: 1 });
    if (isNew) {
      handOver(world, customerOf(collision), collision.store, collision.rival);
    }
  });
}
