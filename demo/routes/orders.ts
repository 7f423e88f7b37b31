import { randomUUID } from 'node:crypto';
import type { OrderAgreement, OrderRecord } from '#api/orders';
import { isValidMobileNumber } from '#services/checks';
import { FollowUpWay, IntentLevel, VehicleLock } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, epochOf, now } from '../clock.ts';
import { openTaskOf } from '../deliveries.ts';
import { buyerStep, findOrders, openOrderOf, orderOf, orderRecord, orderRow, orderStep, ownOrderOf } from '../orders.ts';
import { pageOf } from '../paging.ts';
import { codePicture } from '../pictures.ts';
import type { Order, Owned } from '../records.ts';
import { customerOf, openCustomerOf, scopeOf } from '../scope.ts';
import { signaturePicture } from '../seed/customers.ts';
import { extras, offers, services } from '../seed/orders.ts';
import { ownStore } from '../stockScope.ts';
import { genderOf, modelOf, type World } from '../world.ts';

/** The customers' orders, their agreements and what is paid for them. */
export function orders(api: Api, world: World) {
  api.get('/api/v1/getOrders', ask => {
    const { store, roles, query } = ask;
    const whose = query.consultant && roles.includes('sales_manager') ? (row: Owned) => row.store === store.code : scopeOf(ask);
    return pageOf(findOrders(world, whose, query).map(order => orderRow(world, order)), query.page, query.pageSize);
  });

  for (const path of ['getOrderInfo', 'getOrderInfoApp']) {
    api.get(`/api/v1/${path}`, ask => {
      const record = orderRecord(world, orderOf(world, ask, ask.query.orderNo));
      return { ...record, payTypes: record.payMode, vehiclePrice: record.buyTotal }; // the form of the sale starts with these
    });
  }

  /** Checks a sent order. It may be incomplete, but what it contains must be valid. */
  function checked({ body }: Ask, store: string, path: string): OrderRecord {
    const { cusName, phone, model, buyTotal } = textsOf(body);
    if (world.stores.some(({ code, directStore }) => code === store && directStore !== path.endsWith('App'))) {
      return refuse(400, '请求与门店类型不符');
    }
    if (!cusName || !isValidMobileNumber(phone)) {
      return refuse(400, '请填写姓名和手机号');
    }
    if (model && !world.models.some(({ id }) => id === model)) {
      return refuse(400, '没有找到该车型');
    }
    return Number(buyTotal || 0) >= 0 ? (body as OrderRecord) : refuse(400, '购车金额无效');
  }

  for (const path of ['updateOrder', 'updateOrderApp']) {
    api.post(`/api/v1/${path}`, ask => {
      const order = openOrderOf(world, ask, ask.body.orderNo);
      order.record = { ...order.record, ...checked(ask, order.store, path) };
    });
  }

  for (const path of ['createOrder', 'createOrderApp']) {
    api.post(`/api/v1/${path}`, ask => {
      const customer = openCustomerOf(world, ask, textsOf(ask.body).customerId);
      const record = checked(ask, customer.store, path);
      if (record.oldSoNo) {
        const number = record.oldSoNo;
        if (!world.shopOrders.some(order => order.number === number && order.customer === customer.id)) {
          return refuse(404, '没有找到该在线订单');
        }
        if (isUsed(number)) {
          return refuse(409, '该在线订单已创建过订单');
        }
      }
      const orderNo = `SO${String(world.orders.length + 1).padStart(8, '0')}`;
      const { id, store, consultant, level } = customer;
      const mgPrice = record.mgPrice || modelOf(world, { model: String(record.model) })?.price;
      world.orders.push({
        orderNo, store, consultant, customer: id, tab: '0', createdAt: now(), record: { ...record, mgPrice, unionId: ask.person.unionId },
        paid: false, invoiced: false, sheet: 0, assigned: false,
      });
      world.followUps.push({
        id: randomUUID(), customer: id, consultant, at: now(), way: FollowUpWay.order, level: IntentLevel.ordered, remark: '', more: {}, pictures: [],
      });
      const formerLevel = level === IntentLevel.ordered ? customer.formerLevel : level;
      Object.assign(customer, { level: IntentLevel.ordered, formerLevel, followOn: undefined });
      return { orderNo };
    });
  }

  const isUsed = (number: string) => world.orders.some(({ record, tab }) => record.oldSoNo === number && tab !== '3');

  api.post('/api/v1/cancelOrder', ask => {
    const order = openOrderOf(world, ask, ask.body.orderNo);
    const car = world.cars.find(({ vin }) => vin === order.vin);
    if (car) {
      car.lock = VehicleLock.free;
      world.sales.splice(0, Infinity, ...world.sales.filter(({ actualNo }) => actualNo !== order.orderNo));
    }
    Object.assign(openTaskOf(world, order) ?? {}, { state: '2' });
    Object.assign(order, { tab: '3', vin: undefined });
    const customer = world.customers.find(({ id }) => id === order.customer);
    if (customer?.level === IntentLevel.ordered && !world.orders.some(other => other.customer === customer.id && other.tab !== '3')) {
      Object.assign(customer, { level: customer.formerLevel ?? IntentLevel.a, followOn: day(1) });
    }
  });

  api.get('/api/v1/storeLogicAdjustment', ask => {
    const { id, store } = customerOf(world, ask, ask.query.id);
    return Number(id) % 2 ? store : '';
  });

  payments(api, world);
  agreements(api, world);

  api.get('/api/v1/getSmpsOrderListInfo', ask => {
    const { potentialCustomerId, offset, limit, keyword = '', showAll } = ask.query;
    const { id, name, woman, phone } = customerOf(world, ask, potentialCustomerId);
    const found = world.shopOrders.filter(({ customer, number, series }) =>
      customer === id && (showAll === 'true' || !isUsed(number)) && `${number} ${series}`.includes(keyword));
    const { list, total } = pageOf(found, Number(offset) + 1, limit);
    return {
      total,
      rows: list.map(({ number, series, price, createdAt }) => ({
        E_SHOP_ORDER_NO: number, CUSTNAME: name, GENDER: genderOf({ woman }), TEL: phone, SERIES: series, TOTAL_PRICE: price,
        CREATED_AT: epochOf(createdAt),
      })),
    };
  });

  api.get('/api/v1/user/ttbClientToken', ({ person }) => `demo-community-${person.unionId}`);
}

/** Payments and extras in direct stores. */
function payments(api: Api, world: World) {
  const isDue = ({ store, tab, paid }: Order) => tab === '0' && !paid && world.stores.some(({ code, directStore }) => code === store && directStore);

  function dueOrderOf(ask: Ask, orderNo: unknown): Order {
    const order = openOrderOf(world, ask, orderNo);
    return isDue(order) ? order : refuse(409, order.paid ? '该订单已支付' : '该订单无需在此支付');
  }

  const amountOf = ({ record }: Order) => Number(record.buyTotal ?? 0);

  api.get('/api/v1/payment/payView/:orderNo', ask => ({ awaitPayAmount: amountOf(dueOrderOf(ask, ask.path.orderNo)) }));

  api.post('/api/v1/payment/getPaymentQrCode', ask => {
    const { payWay = '', posType, currentPayAmount } = textsOf(ask.body);
    if (!['WX', 'ALIPAY', 'POS'].includes(payWay) || posType !== (payWay === 'POS' ? '2' : '')) {
      return refuse(400, '支付方式无效');
    }
    const order = dueOrderOf(ask, ask.body.orderNo);
    if (amountOf(order) !== Number(currentPayAmount)) {
      return refuse(409, '待支付金额已变化，请重新打开');
    }
    const qr = codePicture(`${buyerStep(world, ask, 'pay', order)}&way=${payWay}`);
    return payWay === 'POS' ? qr : { qr };
  });

  api.step('pay', orderStep(world, '支付订单', isDue, order => (order.paid = true)));

  const offered = (path: string, list: object[], key: string, isKnown: (name: string) => boolean) =>
    api.post(`/api/v1/payment/${path}`, ask => {
      ownStore(ask, ask.body.dealerCode);
      return isKnown(textsOf(ask.body)[key] ?? '') ? list : [];
    });
  const isModel = (wanted: string) => world.models.some(({ name }) => name === wanted);
  offered('getOptional', extras, 'promotionNaming', isModel);
  offered('getActivityOffers', offers, 'promotionNaming', isModel);
  offered('getServicePackage', services, 'vehicleSeriesCode', code => isModel(code) || world.models.some(({ seriesCode }) => seriesCode === code));
}

/** The agreements for orders, which customers sign on their own phones. */
function agreements(api: Api, world: World) {
  api.get('/api/v1/getAgreementByOrderNo', ask => orderOf(world, ask, ask.query.orderNo).agreement);

  api.post('/api/v1/saveOrderAgreement', ask => {
    const order = ownOrderOf(world, ask, ask.body.orderNo);
    if (order.agreement?.isSign === '1') {
      return refuse(409, '订单协议已签署，不能修改');
    }
    if (!isValidMobileNumber(textsOf(ask.body).phone)) {
      return refuse(400, '请填写手机号');
    }
    const { salesName } = orderRecord(world, order);
    order.agreement = { ...order.agreement, ...(ask.body as OrderAgreement), salesName, isSign: '0', signPicture: undefined, confirmTime: undefined };
    return { base64: codePicture(buyerStep(world, ask, 'signAgreement', order)) };
  });

  api.step('signAgreement', orderStep(world, '签署订单协议', ({ tab, agreement }) => tab !== '3' && agreement && agreement.isSign !== '1', order =>
    Object.assign(order.agreement!, { isSign: '1', signPicture: signaturePicture, confirmTime: day() })));
}
