import { InvitationStatus } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, dayOf } from '../clock.ts';
import { rowsFrom } from '../paging.ts';
import type { Invitation } from '../records.ts';
import { scopeOf } from '../scope.ts';
import { genderOf, modelOf, nameOf, type World } from '../world.ts';
import { yesNo } from './customers.ts';

/** Invitations to the store and their results. */
export function invitations(api: Api, world: World) {
  const outcomeOf = ({ state, at }: Invitation) => (state === '待接待' && at < day() ? '未到店' : state);

  function rowOf(invitation: Invitation) {
    const { id, customer: invited, at, undated, consultant } = invitation;
    const customer = world.customers.find(other => other.id === invited)!;
    const model = modelOf(world, customer);
    const outcome = outcomeOf(invitation);
    return {
      TASK_ID: id, POTENTIAL_CUSTOMERS_ID: invited, CUSTOMER_NAME: customer.name || null, GENDER: genderOf(customer),
      STAR_LEVEL: yesNo(customer.starred), MOBILE_PHONE: customer.phone, FACT_INTENT_LEVEL: customer.level,
      MODEL_NAME: model?.seriesName, CONFIG_NAME: model?.name.replace(`${model.seriesName} `, ''),
      daoDianNums: world.receptions.filter(visit => visit.customer === invited).length, daoDianTag: outcome,
      IS_ZB_CREATE: customer.formerLevel && customer.followOn ? 1 : 0, WC_STR: undated || outcome !== '待接待' ? '' : '已邀约',
      INVITATIONS_RESULT_STR: undated ? null : at.slice(0, 10), CONSULTANT_NAME: nameOf(world, consultant),
      FACT_ACTION_DATE_STR: customer.followedOn ?? customer.createdAt.slice(0, 10),
    };
  }

  /** Which days each list has, by its `mark`. */
  const lists: Record<string, (at: string) => boolean> = {
    1: at => at.startsWith(day()),
    2: at => at.startsWith(day(1)),
    3: at => at >= day(2),
    4: () => true,
  };

  function listed(ask: Ask): Invitation[] {
    const { mark = '', contentQry = '' } = ask.query;
    const whose = scopeOf(ask);
    const isMeant = Object.hasOwn(lists, mark) ? lists[mark] : refuse(400, '没有这个列表');
    return world.invitations
      .filter(invitation => whose(invitation) && isMeant(invitation.at))
      .filter(({ customer }) => world.customers.some(({ id, name, phone }) => id === customer && `${name} ${phone}`.includes(contentQry)))
      .sort((a, b) => a.at.localeCompare(b.at));
  }

  api.get('/api/v1/receptionTaskList', ask => {
    const rows = listed(ask);
    const page = (of: Invitation[]) => rowsFrom(of, rowOf, ask.query.offset, ask.query.limit);
    const group = (outcome: string) => rows.filter(row => outcomeOf(row) === outcome);
    return ask.query.mark === '4'
      ? { dj: page(group('待接待')), yj: page(group('已到店').reverse()), wd: page(group('未到店').reverse()), qx: page(group('已取消')) }
      : page(rows);
  });

  api.post('/api/v1/updateReceptionTask', ask => {
    const { taskId, invateTime, status } = textsOf(ask.body);
    const invitation = world.invitations.find(({ id }) => id === taskId) ?? refuse(404, '没有找到该邀约任务');
    if (invitation.consultant !== ask.person.unionId) {
      return refuse(403, '该邀约由其他顾问跟进');
    }
    if (outcomeOf(invitation) !== '待接待') {
      return refuse(409, `该邀约${outcomeOf(invitation)}，不能修改`);
    }
    if (status) {
      invitation.state = status === InvitationStatus.cancelled ? '已取消' : refuse(400, '没有这个状态');
    } else {
      const on = dayOf(invateTime) ?? refuse(400, '请选择今天或以后的日期');
      Object.assign(invitation, { at: `${on} ${invitation.at.slice(11)}`, undated: false });
    }
  });
}
