import { randomUUID } from 'node:crypto';
import type { DeliveryPictureRecord } from '#api/audits';
import { FollowUpWay, IntentLevel, PotentialStatus, RoleType } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { now } from '../clock.ts';
import { tell } from '../messages.ts';
import { pageOf } from '../paging.ts';
import type { DeliveryPhoto, Sale } from '../records.ts';
import { checkedSale, isComplete, isFound, orderOfSale, recordOf, saleRow, servedSale } from '../sales.ts';
import { scopeOf } from '../scope.ts';
import { aboutCustomer } from '../seed/customers.ts';
import { waitingPolicy } from '../seed/insurance.ts';
import { addCareTask } from '../steps.ts';
import { nameOf, type World } from '../world.ts';

/** Sales up to the audit by the store's manager, and the photos of hand-overs. */
export function sales(api: Api, world: World) {
  photos(api, world);

  /** Managers only see sales that wait for the audit. Consultants also see rejected ones. */
  api.get('/api/v1/actualSales/getActualSales', ask => {
    const { actualStatus, keyword = '', page, pageSize, roleType } = ask.query;
    const whose = scopeOf(ask);
    const audits = actualStatus === '1' ? ['passed'] : roleType === RoleType.manager ? ['waiting'] : ['waiting', 'rejected'];
    const found = world.sales.filter(sale => whose(sale) && audits.includes(sale.audit) && isFound(world, sale, keyword));
    return pageOf(found.sort((a, b) => b.createdAt.localeCompare(a.createdAt)).map(sale => saleRow(world, sale)), page, pageSize);
  });

  /** Finds a sale of the user, or of a store that the user manages. */
  function saleOf({ person }: Ask, number: unknown): Sale {
    const sale = world.sales.find(({ actualNo }) => actualNo === number) ?? refuse(404, '没有找到该实销');
    const isTheirs = person.roles[sale.store] && (sale.consultant === person.unionId || person.roles[sale.store].includes('sales_manager'));
    return isTheirs ? sale : refuse(403, '该实销由其他顾问负责');
  }

  api.get('/api/v1/actualSales/getActualSalesInfo', ask => servedSale(world, saleOf(ask, ask.query.actualNo)));

  api.get('/api/v1/actualSales/getRejectReason', ask => saleOf(ask, ask.query.actualNo).change?.reason ?? refuse(404, '没有驳回原因'));

  /** Missing fields are deleted, since the app doesn't send empty ones. Fields that the form never sends stay. */
  api.post('/api/v1/actualSales/updateActualSales', ask => {
    const sale = saleOf(ask, ask.body.actualNo);
    if (sale.audit === 'passed') {
      return refuse(409, '该实销已审核，不能修改');
    }
    if (ask.body.vin !== sale.vin) {
      return refuse(409, '车辆已变化，请重新打开');
    }
    const { vehicleTypeName, colorSimple } = recordOf(world, sale);
    const record = checkedSale(ask);
    Object.assign(sale, { record: { vehicleTypeName, colorSimple, ...record }, audit: 'waiting' });
    orderOfSale(world, sale).invoiced = !!record.dateOfIssue;
  });

  api.post('/api/v1/actualSales/auditActual', ask => {
    const sale = saleOf(ask, ask.body.actualNo);
    if (!ask.person.roles[sale.store].includes('sales_manager')) {
      return refuse(403, '只有销售经理可以审核');
    }
    if (sale.audit !== 'waiting') {
      return refuse(409, '该实销已审核，请刷新');
    }
    if (String(ask.body.checkResult) !== '1') {
      sale.audit = 'rejected';
      return '已驳回';
    }
    if (!isComplete(recordOf(world, sale))) {
      return refuse(409, '请先完善实销信息');
    }
    pass(sale, ask.person.name);
    return '审核通过';
  });

  function pass(sale: Sale, operatorName: string): void {
    const { customer, consultant } = sale;
    const buyer = world.customers.find(({ id }) => id === customer)!;
    Object.assign(sale, { audit: 'passed', auditedAt: now() });
    orderOfSale(world, sale).tab = '2';
    Object.assign(buyer, { level: IntentLevel.delivered, state: PotentialStatus.closed, followOn: undefined });
    world.followUps.push({
      id: randomUUID(), customer, consultant: consultant!, at: now(), way: FollowUpWay.sale, level: IntentLevel.delivered, remark: '', more: {}, pictures: [],
    });
    tell(world, consultant!, 6, { ...aboutCustomer(buyer), operatorName });
    addCareTask(world, sale);
    world.policies.unshift(waitingPolicy(sale));
  }
}

function photos(api: Api, world: World) {
  api.get('/api/v1/normsMarket/getMarketPictures', ask => {
    const { bindStatus, keywords = '', page, pageSize } = ask.query;
    const whose = scopeOf(ask);
    const rows = world.deliveryPhotos.filter(photo => whose(photo) && !!photo.bound === (bindStatus === '1')).map(rowOf);
    return pageOf(rows.filter(row => `${row.cusName} ${row.phone} ${row.vin} ${row.address} ${row.uploader}`.includes(keywords)), page, pageSize);
  });

  function rowOf({ id, picture, consultant, at, address, bound }: DeliveryPhoto): DeliveryPictureRecord {
    const sale = world.sales.find(({ actualNo }) => actualNo === bound?.actualNo);
    const { cusName, phone } = sale ? recordOf(world, sale) : {};
    return {
      id, picture, uploader: nameOf(world, consultant)!, createTime: at, address: address!,
      ...(bound && { cusName, phone, vin: sale?.vin, binder: nameOf(world, bound.by), bindTime: bound.at }),
    };
  }

  function photoOf({ person }: Ask, id: unknown, isBound: boolean): DeliveryPhoto {
    const photo = world.deliveryPhotos.find(photo => photo.id === String(id)) ?? refuse(404, '没有找到该照片');
    if (photo.consultant !== person.unionId && !person.roles[photo.store]?.includes('sales_manager')) {
      return refuse(403, '该照片由其他同事上传');
    }
    return !!photo.bound === isBound ? photo : refuse(409, isBound ? '该照片没有绑定' : '该照片已绑定，请先解绑');
  }

  api.get('/api/v1/normsMarket/deleteMarketPicture', ask => {
    const photo = photoOf(ask, ask.query.id, false);
    world.deliveryPhotos = world.deliveryPhotos.filter(other => other !== photo);
  });

  api.get('/api/v1/normsMarket/unbindPictureToActual', ask => {
    photoOf(ask, ask.query.id, true).bound = undefined;
  });

  /** A sale can only have one photo. */
  const needsPhoto = ({ actualNo }: Sale) => !world.deliveryPhotos.some(({ bound }) => bound?.actualNo === actualNo);

  api.get('/api/v1/normsMarket/getNeedBindActual', ({ store, query }) => {
    const { keywords = '', page, pageSize } = query;
    const found = world.sales.filter(sale => sale.store === store.code && needsPhoto(sale) && isFound(world, sale, keywords));
    return pageOf(found.map(sale => ({ ...saleRow(world, sale), resource: undefined })), page, pageSize);
  });

  api.post('/api/v1/normsMarket/bindPictureToActual', ask => {
    const photo = photoOf(ask, ask.body.id, false);
    const sale = world.sales.find(({ actualNo, store }) => actualNo === ask.body.actualNo && store === photo.store) ?? refuse(404, '没有找到该实销');
    photo.bound = needsPhoto(sale) ? { actualNo: sale.actualNo, by: ask.person.unionId, at: now() } : refuse(409, '该客户已绑定照片');
  });

  api.post('/api/v1/normsMarket/saveUploadPicture', ({ person, store, body }) => {
    const { picture, address, latitude, longitude, remark } = textsOf(body);
    if (!picture || !address || !Number(latitude) || !Number(longitude)) {
      return refuse(400, '请上传照片并获取当前地址');
    }
    world.deliveryPhotos.unshift({
      id: randomUUID(), store: store.code, consultant: person.unionId, at: now(), picture, address, latitude: Number(latitude), longitude: Number(longitude), remark,
    });
  });
}
