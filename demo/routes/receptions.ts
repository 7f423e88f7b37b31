import { randomUUID } from 'node:crypto';
import { genderLabel } from '#services/codeDictionaries';
import { FollowUpWay, Gender } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, now } from '../clock.ts';
import { pageOf } from '../paging.ts';
import type { Customer, Face, Reception } from '../records.ts';
import { visitScopeOf } from '../scope.ts';
import { openLevels } from '../seed/customers.ts';
import { arrive } from '../seed/receptions.ts';
import { addCustomer, isUnfinished, openInvitation } from '../steps.ts';
import { genderOf, modelOf, nameOf, type World } from '../world.ts';

const isTime = (text = '') => /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(text) && !Number.isNaN(Date.parse(text));

/** Turns visits into the records that the app gets. */
export function visitRecords(world: World) {
  const facesOf = ({ id }: Reception) => world.faces.filter(({ visit }) => visit === id);
  const customerOf = ({ linked, customer }: Reception) => world.customers.find(({ id }) => id === (linked || customer));

  function recordOf(visit: Reception) {
    const customer = customerOf(visit);
    const own = customer?.consultant === visit.consultant ? customer : undefined;
    const model = modelOf(world, customer ?? {});
    const faces = facesOf(visit);
    const left = visit.leftAt ?? visit.frontLeftAt;
    const minutes = left ? Math.max(Math.floor((Date.parse(left) - Date.parse(visit.arrivedAt)) / 60_000), 0) : 0;
    return {
      id: visit.id, arrivalTime: visit.arrivedAt, purpose: visit.purpose, accompanyingNumber: visit.persons, remark: visit.remark,
      receptionResult: visit.result ?? null, followerId: visit.consultant ?? null, followerName: nameOf(world, visit.consultant),
      duration: left && `${Math.floor(minutes / 60)}小时${minutes % 60}分`, frontLeaveTime: visit.frontLeftAt, leaveTime: visit.leftAt,
      linkedCustomerId: visit.linked, linkedCustomerName: visit.linked && customer?.name, customerSource: visit.linked && '1',
      passengerArrivalTimes: visit.first ? 1 : 2, inviteId: visit.invitation, faceGroup: faces.length ? { id: `V${visit.id}` } : null,
      customerIntent: model && {
        intentBrandId: model.brandId, intentSeriesId: model.seriesId, intentModelId: model.id, intentModelName: model.name,
      },
      passenger: {
        id: `P${visit.id}`, name: visit.name || null, mobileNo: visit.phone || null, wechatId: visit.wechat ?? customer?.wechat,
        gender: visit.gender ?? genderOf(customer ?? visit), age: visit.age ?? customer?.age,
        ageRange: visit.ageRange, faceId: visit.ownFace, potentialCustomerId: own?.id, customerType: customer?.source,
        faceImageUrl: (faces.find(({ id }) => id === visit.ownFace) ?? faces[0])?.picture,
      },
    };
  }

  return { customerOf, recordOf };
}

/** Visits to the showroom, and the faces that its cameras capture. */
export function receptions(api: Api, world: World) {
  const isFrontDesk = ({ roles }: Ask) => roles.includes('passenger_entertain');
  const { customerOf, recordOf } = visitRecords(world);

  /** Finds a visit that the user may change or, with `looking`, view. */
  function visitOf(ask: Ask, id: string | undefined, looking = false): Reception {
    const visit = world.receptions.find(reception => reception.id === id) ?? refuse(404, '没有找到该客流');
    const may = isFrontDesk(ask) || visit.consultant === ask.person.unionId || (looking && ask.roles.includes('sales_manager'));
    return visit.store === ask.store.code && may ? visit : refuse(403, '该客流由其他顾问接待');
  }

  function unfinished(ask: Ask, id: string | undefined): Reception {
    const visit = visitOf(ask, id);
    return isUnfinished(visit) ? visit : refuse(409, '该客流已有接待结果');
  }

  const lists: Record<string, (visit: Reception) => boolean> = {
    1: ({ arrivedAt }) => arrivedAt.startsWith(day()),
    2: ({ arrivedAt, result }) => arrivedAt < day() && (result === undefined || result === -2),
    3: ({ arrivedAt }) => arrivedAt < day(),
  };

  function listed(ask: Ask): Reception[] {
    const { listType = '', keyword = '' } = ask.query;
    const whose = visitScopeOf(ask);
    const isMeant = Object.hasOwn(lists, listType) ? lists[listType] : refuse(400, '没有这个列表');
    return world.receptions
      .filter(visit => whose(visit) && isMeant(visit) && `${visit.name} ${visit.phone}`.includes(keyword))
      .sort((a, b) => b.arrivedAt.localeCompare(a.arrivedAt));
  }

  api.get('/api/v1/reception', ask => ({ list: pageOf(listed(ask), ask.query.pageNo, ask.query.pageSize).list.map(recordOf) }));
  api.get('/api/v1/receptionCount', ask => ({ total: listed(ask).length }));
  api.get('/api/v1/reception/:id', ask => recordOf(visitOf(ask, ask.path.id, true)));

  /** The consultant who already has the visitor as a customer, if it is somebody else. */
  function rivalOf({ store, person }: Ask, phone?: string) {
    const customer = world.customers.find(other => other.phone === phone && other.store === store.code);
    const exists = !!customer && customer.consultant !== person.unionId;
    return { existPotentialCustomer: exists, potentialConsultantName: exists ? nameOf(world, customer.consultant) : null };
  }

  /** Reads the form's data, and refuses invalid ones. */
  function read(ask: Ask, visit?: Reception): Partial<Reception> {
    const sent = textsOf(ask.body);
    const purpose = Number(sent.purpose || visit?.purpose || 0);
    const ids = Array.isArray(ask.body.faceRecordIds) ? ask.body.faceRecordIds.map(String) : [];
    const result = sent.receptionResult ? Number(sent.receptionResult) : visit?.result;
    if (sent.storeId !== ask.store.code || !isTime(sent.arrivalTime) || sent.arrivalTime! > day(1)) {
      return refuse(400, '门店或进店时间无效');
    }
    if (![0, 1, 2, 8, -1].includes(purpose) || (purpose === -1 && !sent.remark) || (sent.receptionResult && ![6, 7, 8].includes(result!))) {
      return refuse(400, '请填写进店目的和备注');
    }
    if (sent.mobileNo && !/^1\d{10}$/.test(sent.mobileNo)) {
      return refuse(400, '手机号格式不正确');
    }
    const seen = ids.map(id => world.faces.find(face => face.id === id && face.store === ask.store.code) ?? refuse(404, '没有找到该人脸'));
    if (seen.some(face => face.visit && face.visit !== visit?.id)) {
      return refuse(409, '该人脸已属于其他客流');
    }
    const linked = sent.linkedCustomerId || undefined;
    if (linked && !world.customers.some(({ id, store }) => id === linked && store === ask.store.code)) {
      return refuse(404, '没有找到关联的客户');
    }
    return {
      arrivedAt: sent.arrivalTime, purpose: purpose || undefined, persons: Number(sent.accompanyingNumber) || undefined, result,
      name: sent.passengerName, phone: sent.mobileNo, wechat: sent.wechatId, gender: sent.gender, age: sent.age, ageRange: sent.ageRange,
      remark: sent.remark, linked, ownFace: sent.primaryFaceRecordId || undefined,
    };
  }

  function write(ask: Ask, visit: Reception, values: Partial<Reception>): Reception {
    Object.assign(visit, values);
    const ids = (ask.body.faceRecordIds as unknown[] | undefined ?? []).map(String);
    world.faces.forEach(face => {
      if (ids.includes(face.id)) {
        face.visit = visit.id;
      } else if (face.visit === visit.id) {
        face.visit = undefined;
      }
    });
    const customer = customerOf(visit);
    const invitation = customer && openInvitation(world, customer);
    if (invitation?.at.startsWith(day())) {
      invitation.state = '已到店';
      visit.invitation = invitation.id;
    }
    return visit;
  }

  /** The consultant for a new visit. Some stores assign one automatically, in others the front desk does it later. */
  function consultantFor({ person, store, roles }: Ask): number | undefined {
    const isFree = !store.on.includes('hasFaceFlow') && store.on.includes('enableReceptionAssign');
    const free = isFree ? world.people.find(({ roles: held }) => held[store.code]?.includes('sales_vehicle')) : undefined;
    return roles.includes('sales_vehicle') ? person.unionId : free?.unionId;
  }

  function create(ask: Ask) {
    const { uuid } = textsOf(ask.body);
    const before = uuid ? world.receptions.find(visit => visit.uuid === uuid) : undefined;
    if (before) {
      return recordOf(isUnfinished(before) ? write(ask, visitOf(ask, before.id), read(ask, before)) : before);
    }
    if (!isFrontDesk(ask) && !ask.roles.includes('sales_vehicle')) {
      return refuse(403, '您没有接待客流的权限');
    }
    const values = read(ask);
    const visit: Reception = {
      id: String(800_001 + world.receptions.length), store: ask.store.code, consultant: consultantFor(ask), assignedAt: now(), name: '', phone: '', woman: false,
      first: !world.receptions.some(({ phone }) => phone && phone === values.phone), arrivedAt: now(), uuid,
    };
    write(ask, visit, values);
    world.receptions.push(visit);
    return recordOf(visit);
  }

  api.post('/api/v1/reception', create);
  api.post('/api/v1/receptionNew', create);
  api.post('/api/v1/existPotentialCustomer', ask => rivalOf(ask, read(ask).phone));

  api.post('/api/v1/reception/update', ask => {
    const visit = unfinished(ask, String(ask.body.recordId));
    write(ask, visit, read(ask, visit));
    if (!visit.consultant) {
      Object.assign(visit, { consultant: consultantFor(ask), assignedAt: now() });
    }
    return { ...recordOf(visit), ...(isFrontDesk(ask) ? {} : rivalOf(ask, visit.phone)) };
  });

  api.post('/api/v1/reception/leave', ask => {
    const { recordId, leaveTime, roleCode } = textsOf(ask.body);
    const visit = visitOf(ask, recordId);
    if (!ask.roles.some(role => role === roleCode)) {
      return refuse(403, '您没有登记离店的权限');
    }
    if (!isTime(leaveTime) || leaveTime!.slice(0, 16) < visit.arrivedAt.slice(0, 16)) {
      return refuse(400, '离店时间不能早于进店时间');
    }
    visit[roleCode === 'passenger_entertain' ? 'frontLeftAt' : 'leftAt'] = leaveTime;
  });

  api.post('/api/v1/reception/assign', ask => {
    const { recordId, followerId } = textsOf(ask.body);
    const visit = isFrontDesk(ask) ? unfinished(ask, recordId) : refuse(403, '只有前台可以分配客流');
    const to = world.people.find(({ unionId, roles }) => String(unionId) === followerId && roles[visit.store]?.includes('sales_vehicle'));
    visit.consultant = to?.unionId ?? refuse(400, '请选择本店的销售顾问');
    visit.assignedAt = now();
  });

  api.get('/api/v1/existPcusAndOrder', ({ store, query }) => {
    const customer = world.customers.find(({ phone, store: code }) => phone === query.phone && code === store.code);
    return { existPcus: !!customer, existOrder: world.orders.some(order => !!customer && order.customer === customer.id && order.tab !== '3') };
  });

  api.post('/api/v1/potential/follow/addPotentialCustomer', ask => {
    const sent = textsOf(ask.body);
    const visit = unfinished(ask, sent.receptionRecordId);
    if (!sent.name || !sent.remark || !/^1\d{10}$/.test(sent.mobileNo ?? '') || !genderLabel(sent.gender)) {
      return refuse(400, '请填写姓名、性别、手机号和备注');
    }
    if (!openLevels.includes(Number(sent.intentLevel)) || !modelOf(world, { model: sent.intentModelId })) {
      return refuse(400, '请选择意向级别和意向车型');
    }
    const before = world.customers.find(({ phone, store }) => phone === sent.mobileNo && store === visit.store);
    if (before?.consultant === ask.person.unionId) {
      return refuse(409, '该客户已是您的潜客');
    }
    Object.assign(visit, before ? { result: 4 } : { result: 2, customer: customerFrom(ask, visit).id });
    if (before) {
      world.collisions.push({
        id: randomUUID(), store: before.store, consultant: before.consultant, customer: before.id, rival: ask.person.unionId, visit: visit.id,
        createdAt: now(),
      });
    }
  });

  function customerFrom(ask: Ask, visit: Reception): Customer {
    const sent = textsOf(ask.body);
    const customer = addCustomer(world, {
      store: visit.store, consultant: ask.person.unionId, name: sent.name!, phone: sent.mobileNo!, woman: sent.gender === Gender.female,
      source: '自然到店', channel: '自然到店', level: Number(sent.intentLevel), model: sent.intentModelId, firstVisitAt: visit.arrivedAt,
      face: world.faces.find(({ id }) => id === visit.ownFace)?.picture,
      age: Number(sent.age) || undefined, wechat: sent.wechatId || undefined, profile: Object(ask.body.details),
    });
    world.followUps.push({
      id: randomUUID(), customer: customer.id, consultant: customer.consultant, at: now(), way: FollowUpWay.visit, level: customer.level,
      remark: sent.remark!, more: {}, pictures: [],
    });
    return customer;
  }

  // Faces are grouped by their arrival, and once there is a visit by that.

  const groupOf = ({ arrival, visit }: Face) => (visit ? `V${visit}` : arrival);
  const faceOf = (face: Face) => ({
    id: face.id, faceImageUrl: face.picture, gender: genderOf(face), age: face.age, faceArrivalCount: face.times,
    linkedPassenger: face.customer ?? null, status: face.customer ? 2 : face.visit ? 1 : 0,
    primary: world.receptions.some(({ id, ownFace }) => id === face.visit && ownFace === face.id),
  });
  const seen = ({ store, query }: Ask) => world.faces
    .filter(face => face.store === store.code && !!face.visit === (query.status === '1'))
    .sort((a, b) => b.at.localeCompare(a.at));

  function statusOf(group: string): number {
    const visit = world.receptions.find(({ id }) => `V${id}` === group);
    return visit?.purpose === -1 ? -1 : visit?.result ? 2 : visit ? 1 : 0;
  }

  api.get('/api/v1/faceGroup', ask => {
    const faces = seen(ask);
    const groups = pageOf([...new Set(faces.map(groupOf))], ask.query.pageNo, ask.query.pageSize).list;
    return {
      list: groups.map(id => {
        const own = faces.filter(face => groupOf(face) === id);
        return { id, arrivalTime: own[0].at, groupStatus: statusOf(id), faceRecords: own.map(faceOf) };
      }),
    };
  });

  api.get('/api/v1/faceGroup/faceRecord', ({ store, query }) => ({
    list: world.faces.filter(face => face.store === store.code && groupOf(face) === query.faceGroupId).map(faceOf),
  }));

  api.get('/api/v1/faceRecord', ask => ({ list: pageOf(seen(ask), ask.query.pageNo, ask.query.pageSize).list.map(faceOf) }));
  api.get('/api/v1/faceRecord/count', ask => ({ total: seen(ask).length }));

  api.delete('/api/v1/faceRecord', ask => {
    const ids = Array.isArray(ask.body.faceRecordIds) ? ask.body.faceRecordIds.map(String) : [];
    const isMeant = ({ id, store, visit }: Face) => ids.includes(id) && store === ask.store.code && !visit;
    if (!ids.length || world.faces.filter(isMeant).length < ids.length) {
      return refuse(409, '所选人脸已被处理，请刷新');
    }
    world.faces = world.faces.filter(face => !isMeant(face));
  });

  api.step('arrive', {
    label: '客人进店',
    open: () => world.stores.filter(({ on }) => on.includes('hasFaceFlow')).map(({ code, name }) => ({ id: code, text: name })),
    happen: store => void arrive(world.faces, store, now(), 2),
  });
}
