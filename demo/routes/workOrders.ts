/*
 * Serves a store's customer work orders and moves them from state 1 (waiting) through 2 (followed
 * up) to 3 (closed). Handlers for a single order fetch it with orderOf, which also checks the
 * store, and change that stored object in place. A response leads from 1 to 2, and follow-ups are
 * accepted only in state 2, where they may close the order. Completing the problem type is
 * separate and depends on the lacking flag. Lists and details share rowOf, and some of its values
 * vary with the id.
 */
import { isValidMobileNumber } from '#services/checks';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { now } from '../clock.ts';
import { pageOf } from '../paging.ts';
import type { WorkOrder } from '../records.ts';
import { workOrderTypes } from '../seed/workOrders.ts';
import { genderOf, type World } from '../world.ts';

/**
 * Pads the id to six digits: 42 gives GD000042. The keyword search looks at this code too.
 */
const codeOf = ({ id }: WorkOrder) => `GD${String(id).padStart(6, '0')}`;
const stateNames = { 1: '待处理', 2: '跟进中', 3: '已关闭' };

/** The ids of a problem type on all its levels. */
const levelsOf = (type: string) => [...type].map((_, level) => type.slice(0, level + 1));

/**
 * Walks down the tree one character at a time, so '123' looks for '1', then '12' in its list, then
 * '123'. After a miss all deeper names are undefined, which join writes as empty parts: a type of
 * four levels with just the first known gives 'Name---'.
 */
function typeText(type: string): string {
  let nodes = workOrderTypes;
  return levelsOf(type).map(level => {
    const found = nodes.find(({ id }) => id === level);
    nodes = found?.list ?? [];
    return found?.name;
  }).join('-');
}

/** Work orders from customers, and the store's follow-ups. */
export function workOrders(api: Api, world: World) {
  // Returns the stored order, so changes by the callers last. An unknown id gives 404 and another
  // store's order 403.
  function orderOf({ store }: Ask, id: unknown): WorkOrder {
    const found = world.workOrders.find(order => order.id === String(id)) ?? refuse(404, '没有找到该工单');
    return found.store === store.code ? found : refuse(403, '该工单不属于您的门店');
  }

  /** Every ninth work order lacks its title, type and customer's name. */
  function rowOf(order: WorkOrder) {
    const isBare = Number(order.id) % 9 === 0;
    // The flag for a lacking type is the text '1' for odd ids and the number 1 for even ones, so
    // readers must accept both. The phone number is present even in bare rows.
    return {
      id: order.id, code: codeOf(order), title: isBare ? null : order.title, workTypes: isBare ? null : typeText(order.type),
      contacts_tel: order.contact.phone, gender: isBare ? null : genderOf(order.contact), create_time: order.createdAt,
      isNeedReplenish: order.lacking ? (Number(order.id) % 2 ? '1' : 1) : null, name: isBare ? null : order.contact.name,
    };
  }

  function list({ store, body }: Ask, nameField: string, state?: unknown) {
    const { keyword = '' } = textsOf(body);
    // The filter makes a new array, so the sort doesn't reorder world.workOrders. Without a state,
    // orders in all states are listed; without a keyword, all texts match.
    const found = world.workOrders
      .filter(order => order.store === store.code && (!state || order.state === Number(state))
        && `${codeOf(order)} ${order.title} ${order.contact.name} ${order.contact.phone}`.includes(keyword))
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt));
    const page = pageOf(found, body.page, body.size);
    // The two lists name the customer's field differently, so name is taken out of the row and put
    // back under nameField.
    return { ...page, list: page.list.map(rowOf).map(({ name, ...row }) => ({ ...row, [nameField]: name })) };
  }

  api.post('/api/v1/workOrder/workerOderTabulation', ask =>
    ([1, 2, 3].includes(Number(ask.body.response_state)) ? list(ask, 'contacts_name', ask.body.response_state) : refuse(400, '没有这个状态')));
  api.post('/api/v1/workOrder/workerOrderWorkSaleList', ask => list(ask, 'contacts'));

  api.get('/api/v1/workOrder/workResponse', ask => {
    const order = orderOf(ask, ask.query.id);
    // An order can be responded to once, which keeps the first response time.
    if (order.state !== 1) {
      return refuse(409, '该工单已响应');
    }
    order.state = 2;
    order.respondedAt = now();
  });

  api.get('/api/v1/workOrder/workLoad', ask => {
    const order = orderOf(ask, ask.query.id);
    const { name, ...row } = rowOf(order);
    const number = Number(order.id);
    const files = ['/assets/demo/car.jpg', '/assets/demo/licence.jpg', '/sounds/factory-lead.mp3', '/assets/demo/film.mp4'];
    // Many fields follow the number. For 7 the plate ends in 10007, the car types are [11, 12],
    // files are present and restartNum is 1; for 6 the types and files are null and restartNum is
    // 0.
    return {
      ...row, contacts_name: name, carTypes: '岚风 1.5T 舒适型', carTypeIds: number % 2 ? [11, 12] : null, car_number: `青A${String(10_000 + number)}`,
      car_vin: `LDEMO${String(number).padStart(12, '0')}`, tempname: order.complaint ? '投诉工单' : '咨询工单',
      state_name: stateNames[order.state], workTypeIds: order.type ? levelsOf(order.type) : null,
      content: `<p>客户来电：<b>${order.title}</b>，希望门店尽快联系。</p><p>参见<a href="${ask.origin}/pages/guide.html">处理规范</a></p>`,
      files: number % 3 ? files.map(url => ({ url })) : null,
      sale_isresponse: order.respondedAt ? '1' : '0', sale_response: order.respondedAt, restartNum: number % 3, iskefusupply: '1',
      processList: order.steps.map(({ at, content, files }) => ({ update_time: at, content, files })),
      turnRecordsList: [{
        flow_type: 1, flow_name: '客服中心', code: null, receive_name: ask.store.name, receive_code: order.store, create_time: order.createdAt,
      }],
      sale_code: order.store, dealer_system: 'demo',
    };
  });

  api.post('/api/v1/workOrder/workerOrderReplyRecord', ask => {
    // Besides the creation time, this call brings the check that the order belongs to the store.
    const { createdAt } = orderOf(ask, ask.body.id);
    const file = (path: string) => `<audio controls src="${ask.origin}${path}"></audio>`;
    return pageOf([
      { create_user: '客服小乔', create_time: createdAt, content: `<p>客户补充了录音和照片。</p>${file('/sounds/factory-lead.mp3')}${file('/assets/demo/car.jpg')}` },
      { create_user: '客服小乔', create_time: createdAt, content: `<p>现场照片见<a href="${ask.origin}/assets/demo/licence.jpg">附件</a></p>` },
      { create_user: null, create_time: createdAt, content: null },
    ], ask.body.page, ask.body.size);
  });

  api.get('/api/v1/workOrder/multilevel', () => workOrderTypes);

  api.post('/api/v1/workOrder/workProcess', ask => {
    const order = orderOf(ask, ask.body.work_id);
    const { state = '', link_man, link_tel, content } = textsOf(ask.body);
    // The form is checked before the order's state, so an incomplete form gives 400 even if the
    // order is closed.
    if (!['1', '2', '3'].includes(state) || !link_man || !isValidMobileNumber(link_tel) || !content) {
      return refuse(400, '请填写处理状态、负责人、联系电话和处理结果');
    }
    if (order.state !== 2) {
      return refuse(409, order.state === 1 ? '请先响应该工单' : '该工单已关闭');
    }
    // Files that aren't an array are stored as an empty list, so each new step has one to read.
    order.steps.push({ at: now(), content, files: Array.isArray(ask.body.files) ? ask.body.files : [] });
    // The sent state isn't the order's own: '1' keeps the order in state 2, while '2' and '3' both
    // close it.
    order.state = state === '1' ? 2 : 3;
  });

  /** The app sends this together with a follow-up, which may close the work order first. */
  api.post('/api/v1/workOrder/workerOderReplenish', ask => {
    // The order's state isn't tested, because the follow-up sent alongside may already have closed
    // it.
    const order = orderOf(ask, ask.body.id);
    const { workTypeId = '', maintain } = textsOf(ask.body);
    if (!order.lacking) {
      return refuse(409, '该工单已补充');
    }
    // The type needs all four levels, must continue the one already stored, and must be named on
    // each level. An unknown last level gives 'A-B-C-', whose split has an empty part and is
    // refused.
    if (workTypeId.length !== 4 || !workTypeId.startsWith(order.type) || typeText(workTypeId).split('-').includes('')) {
      return refuse(400, '请选择该工单的问题类型');
    }
    if (order.complaint && !maintain) {
      return refuse(400, '请选择维修状态');
    }
    order.type = workTypeId;
    order.lacking = false;
  });
}
