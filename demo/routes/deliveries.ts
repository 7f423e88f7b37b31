/*
 * Takes a car's handover from assignment to a signed delivery sheet, and shows buyers' reviews. A
 * task starts in state '3', becomes '0' or '1' when accepted, '1' when the buyer signs and '2'
 * when cancelled. Meanwhile order.sheet goes from 2 (saved) to 3 (signed) to 1 (pushed), with the
 * PDF address set before the push. The two paths meet in the order: signing completes its open
 * task, and accepting a task looks at the sheet. Tasks, sheets and orders all live in the shared
 * world.
 */
import { randomUUID } from 'node:crypto';
import type { DeliveryMission, DeliverySheetBody } from '#api/delivery';
import type { MessageOptions } from '#api/messages';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, dayOf, epochOf } from '../clock.ts';
import { checklistsOf, deliveredOrderOf, openTaskOf, servedSheet, storedSheet } from '../deliveries.ts';
import { tell } from '../messages.ts';
import { buyerStep, orderOf, orderRow, orderStep } from '../orders.ts';
import { pageOf } from '../paging.ts';
import { codePicture } from '../pictures.ts';
import type { DeliveryTask, Order } from '../records.ts';
import { employeeOf, storeFor } from '../scope.ts';
import { signaturePicture } from '../seed/customers.ts';
import { modelOf, nameOf, type World } from '../world.ts';

/** Deliveries of cars to their buyers: tasks, delivery sheets and reviews. */
export function deliveries(api: Api, world: World) {
  sheets(api, world);
  tasks(api, world);

  /** Without a VIN it returns the first review. */
  api.get('/api/v1/showBuyCarComment', ({ person, query }) => {
    // The empty array makes both names undefined when no review matches, which leads to the null
    // reply below.
    const [vin, review] = Object.entries(world.reviews).find(([vin]) => !query.vin || vin === query.vin) ?? [];
    // Without the test of vin, a missing review would match the first order that has no VIN yet.
    const order = world.orders.find(order => vin && order.vin === vin);
    if (!review || !order) {
      return null;
    }
    // The right to see a review depends on having roles in the order's store, whichever store is
    // selected at the moment.
    const store = person.roles[order.store] ? world.stores.find(({ code }) => code === order.store)! : refuse(403, '该客户不属于您的门店');
    const { cusName: username, phone, identity: cardId } = order.record;
    // The details of the review are spread last, so a field stored there replaces the one derived
    // from the order.
    return {
      ...review,
      details: {
        username, phone, cardId, dealerName: store.name, dealerCode: store.code, carType: modelOf(world, { model: String(order.record.model) })?.name, vin,
        invoiceTime: order.createdAt.slice(0, 10), advisor: nameOf(world, order.consultant), commentInvitationTime: order.createdAt, ...review.details,
      },
    };
  });
}

/** The delivery sheets. */
function sheets(api: Api, world: World) {
  api.get('/api/v1/newGetDict', ask => {
    const { type, orderNo } = ask.query;
    return type === '1' ? checklistsOf(world, orderNo ? orderOf(world, ask, orderNo) : undefined) : refuse(404, '没有这个字典');
  });

  api.get('/api/v1/getDeliveryByOrderNo', ask => servedSheet(world, orderOf(world, ask, ask.query.orderNo)));

  /** Missing fields are deleted, since the app doesn't send empty ones. */
  api.post('/api/v1/saveDelivery', ask => {
    const { orderNo } = ask.body;
    // Without an order number nothing is stored; the reply is just a code picture for an address
    // with a fresh random quotation.
    if (!orderNo) {
      return { base64: codePicture(`${ask.origin}/?quotation=${randomUUID()}`) };
    }
    const order = deliveredOrderOf(world, ask, orderNo);
    // 3 means signed and 1 means pushed. Both lock the sheet, while one in state 2 can still be
    // saved again.
    if (order.sheet === 1 || order.sheet === 3) {
      return refuse(409, '电子交车单已签署，不能修改');
    }
    if (!textsOf(ask.body).vehiclePictures) {
      return refuse(400, '请上传发票照片');
    }
    order.sheet = 2;
    // The whole sheet is replaced, not merged, so a field left out of this request is gone.
    // orderNo comes last so that it agrees with the key, whatever the body holds.
    world.deliverySheets[order.orderNo] = { ...(ask.body as DeliverySheetBody), orderNo: order.orderNo };
    return { base64: codePicture(buyerStep(world, ask, 'signDelivery', order)) };
  });

  // The condition holds only for a saved, unsigned sheet. Signing sets the sheet to 3, so the same
  // order no longer meets it afterwards.
  api.step('signDelivery', orderStep(world, '签署电子交车单', ({ tab, sheet }) => tab !== '3' && sheet === 2, order => {
    Object.assign(storedSheet(world, order)!, { isSign: '1', signPicture: signaturePicture, confirmTime: day() });
    order.sheet = 3;
    // An order may be signed before it has a task; the empty object then takes the assignment and
    // nothing else changes.
    Object.assign(openTaskOf(world, order) ?? {}, { state: '1' });
  }));

  // Gives the order together with its sheet, and refuses unless the buyer has signed. Both the PDF
  // and the push go through here, so neither can come before the signature.
  function signedSheetOf(ask: Ask, orderNo: unknown): [Order, NonNullable<ReturnType<typeof storedSheet>>] {
    const order = deliveredOrderOf(world, ask, orderNo);
    const sheet = storedSheet(world, order);
    return sheet?.isSign === '1' ? [order, sheet] : refuse(409, '客户还没有签署电子交车单');
  }

  api.post('/api/v1/sign', ask => {
    const { type, businessId } = textsOf(ask.body);
    if (type !== 'delivery') {
      return refuse(400, '没有这种文件');
    }
    const [, sheet] = signedSheetOf(ask, businessId);
    // A repeated request keeps the first address.
    sheet.pdfUrl ??= `/pictures/${businessId}.pdf`;
  });

  api.get('/api/v1/pushPdfToTtb', ask => {
    const [order, sheet] = signedSheetOf(ask, ask.query.orderNo);
    if (!sheet.pdfUrl) {
      return refuse(409, '电子交车单还没有生成');
    }
    // The push leaves isSign alone, so signedSheetOf still accepts the order and a repeated push
    // succeeds with the same outcome.
    sheet.isPushFlag = '1';
    order.sheet = 1;
  });
}

/** The delivery tasks. */
function tasks(api: Api, world: World) {
  const orderOfTask = ({ orderNo }: DeliveryTask) => world.orders.find(order => order.orderNo === orderNo)!;

  /** An order with its task. Some rows lack the consultant's name or the time. */
  function rowOf(task: DeliveryTask): DeliveryMission {
    const { id, state: consignorCode, consultant: consignorId, at } = task;
    const row = orderRow(world, orderOfTask(task));
    // Id 16 gives 16 % 11 = 5 and so a row with gaps. Tasks created here have a UUID as id, which
    // Number turns into NaN, so their rows are complete.
    const isBare = Number(id) % 11 === 5;
    return {
      ...row, id, consignorCode, consignorId, consignorName: nameOf(world, consignorId)!, consignorTime: isBare ? null! : at.slice(0, 10),
      ...(isBare && { salesName: null!, resource: undefined }),
    };
  }

  api.get('/api/v1/getDeliveryMissionList', ({ person, store, query }) => {
    const { consignorCode, keyword = '', page, pageSize } = query;
    const own = world.deliveryTasks.filter(task => task.consultant === person.unionId && task.store === store.code && task.state === consignorCode);
    // The keyword is matched against finished rows because the name, phone and VIN come from the
    // order, not the task. Paging comes last, so it counts matches only.
    return pageOf(own.map(rowOf).filter(({ cusName, phone, vin, orderNo }) => `${cusName} ${phone} ${vin} ${orderNo}`.includes(keyword)), page, pageSize);
  });

  /** 2 assigned, 1 accepted, 0 cancelled. */
  function tellProgress(task: DeliveryTask, status: '0' | '1' | '2', to: number | undefined, options: MessageOptions) {
    const { record, consultant } = orderOfTask(task);
    // Without a recipient no message is sent, and the change of the task still stands.
    if (to) {
      tell(world, to, 7, {
        status, customerName: record.cusName, mobilePhone: record.phone, salesName: nameOf(world, consultant), consignorName: nameOf(world, task.consultant),
        ...options,
      });
    }
  }

  /** Finds a task of the user. Refuses the request if its state has changed meanwhile. */
  function ownTaskOf({ person, body }: Ask, ...states: DeliveryTask['state'][]): DeliveryTask {
    const { id, consignorCode } = textsOf(body);
    const task = world.deliveryTasks.find(task => task.id === id) ?? refuse(404, '没有找到该交车任务');
    if (task.consultant !== person.unionId) {
      return refuse(403, '该交车任务由其他同事负责');
    }
    // consignorCode is the state that the user saw. If it is '3' but the task is now '0', a
    // cancellation is refused, although it is allowed from both states.
    return states.includes(task.state) && task.state === consignorCode ? task : refuse(409, '该交车任务的状态已变化，请刷新');
  }

  api.post('/api/v1/receiveDeliveryMission', ask => {
    const task = ownTaskOf(ask, '3');
    task.state = [1, 3].includes(orderOfTask(task).sheet) ? '1' : '0'; // buyers may have signed before anybody was to deliver the car
    tellProgress(task, '1', orderOfTask(task).consultant, { receiveTime: Date.now() });
    return '已接受交车任务';
  });

  api.post('/api/v1/updateDeliveryMissionTime', ask => {
    // The left side is evaluated first, so ownership and state are checked before the date. Only
    // the day is kept; the time becomes midnight.
    ownTaskOf(ask, '0').at = `${dayOf(textsOf(ask.body).consignorTime) ?? refuse(400, '请选择有效的交车时间')} 00:00:00`;
    return '修改交车时间成功';
  });

  api.post('/api/v1/cancleDeliveryMissionAfterReceive', ask => {
    const task = ownTaskOf(ask, '3', '0');
    if (!ask.body.reason) {
      return refuse(400, '请输入原因');
    }
    Object.assign(task, { state: '2', reason: ask.body.reason });
    // Frees the order, so that saveDeliveryMission accepts it again.
    orderOfTask(task).assigned = false;
    tellProgress(task, '0', orderOfTask(task).consultant, { cancleTime: Date.now(), reason: String(ask.body.reason) });
    return '取消交车任务成功';
  });

  // Both paths replace the open task by a new one and differ only in what they require: saving
  // needs an order that is not assigned, updating one that is.
  for (const path of ['saveDeliveryMission', 'updateDeliveryMission']) {
    api.post(`/api/v1/${path}`, ask => {
      const { soNo, consignorId, consignorTime = '' } = textsOf(ask.body);
      const order = deliveredOrderOf(world, ask, soNo);
      const isNew = path === 'saveDeliveryMission';
      const former = openTaskOf(world, order);
      // With assigned true, saving gives true === true and is refused, while updating gives false
      // === true and goes on. A completed task blocks both.
      if (isNew === order.assigned || former?.state === '1') {
        return refuse(409, former?.state === '1' ? '该订单已交车' : isNew ? '该订单已分配交车' : '该订单还没有分配交车');
      }
      const person = employeeOf(world, consignorId, ['sales_delivery']);
      // dayOf only checks the text here; the text itself is kept, including a time if it has one.
      const at = dayOf(consignorTime) ? consignorTime : refuse(400, '请选择有效的交车时间');
      // The former task is dropped only after all checks have passed. If there was none, the
      // filter keeps every task.
      world.deliveryTasks = world.deliveryTasks.filter(task => task !== former);
      const store = storeFor(person, order.store);
      // A reassigned delivery starts again at '3', so the new person has to accept it even if the
      // former one already had.
      const task: DeliveryTask = { id: randomUUID(), orderNo: order.orderNo, consultant: person.unionId, store, at, state: '3' };
      world.deliveryTasks.unshift(task);
      // A bare date has ten characters and gets midnight added; a longer text already carries its
      // time.
      tellProgress(task, '2', person.unionId, { consignorTime: epochOf(at.length > 10 ? at : `${at} 00:00:00`) });
      order.assigned = true;
    });
  }
}
