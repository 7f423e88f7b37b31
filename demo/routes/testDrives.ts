import { randomUUID } from 'node:crypto';
import { isValidIdNumber } from '#services/checks';
import { sameCode } from '#services/codeDictionaries';
import { RoleType, TestDriveStatus, TestDriveTask, TestDriveType } from '#services/codes';
import { refuse, Reply, textsOf, type Api, type Ask } from '../api.ts';
import { day, dayOf, now } from '../clock.ts';
import { pageOf } from '../paging.ts';
import type { TestDrive } from '../records.ts';
import { employeeOf, ownCustomerOf, scopeOf } from '../scope.ts';
import { isUnfinished } from '../steps.ts';
import { modelOf, nameOf, type World } from '../world.ts';
import { yesNo } from './customers.ts';

const { toSign, signed, driving, ended, rated, cancelled } = TestDriveStatus;

/** Whether the task of a drive can still be changed. */
const isOpen = (drive: TestDrive) => !drive.cancelled && (!drive.status || drive.status === toSign || drive.status === signed);

/** Test drives: registered, signed for by the customer, driven, rated; some are given to a specialist as tasks. */
export function testDrives(api: Api, world: World) {
  const specialistOf = (id?: string) => employeeOf(world, id, ['sales_testdrive']).unionId;
  const carOf = (vin?: string) => world.cars.find(car => car.vin === vin);

  /** Finds a test drive that the user has arranged or has to carry out. */
  function own({ person }: Ask, isMeant: (drive: TestDrive) => boolean): TestDrive {
    const drive = world.testDrives.find(isMeant) ?? refuse(404, '没有找到该试驾');
    return [drive.consultant, drive.specialist].includes(person.unionId) || person.roles[drive.store]?.includes('sales_manager')
      ? drive : refuse(403, '该试驾由其他顾问安排');
  }

  /** Changes a test drive and moves it to the top, also in the list of steps for customers. */
  function change(drive: TestDrive, values: Partial<TestDrive>) {
    Object.assign(drive, values);
    world.testDrives = [drive, ...world.testDrives.filter(other => other !== drive)];
  }

  /** Reads the form's data, and refuses invalid ones. */
  function formOf(ask: Ask, sent: ReturnType<typeof textsOf>): Partial<TestDrive> {
    const { type, customerName: name, mobilePhone: phone = '', driverVin: vin, potentialCustomersId, flowId: visit } = sent;
    const drives = type === TestDriveType.drives;
    const number = drives ? sent.driveNo : sent.idNo;
    const papers = drives ? [sent.fileId3, sent.fileId4] : [sent.fileId1, sent.fileId2];
    if (!name || !/^1[2-9]\d{9}$/.test(phone) || !Object.values<string>(TestDriveType).includes(type ?? '')) {
      return refuse(400, '请填写试驾类型、姓名和11位手机号');
    }
    if (!world.fleet.some(car => car.vin === vin && car.store === ask.store.code)) {
      return refuse(400, '请选择本店的试驾车');
    }
    if ((drives || number) && !isValidIdNumber(number ?? '')) {
      return refuse(400, '证件号码不正确');
    }
    if (drives && papers.some(paper => !paper)) {
      return refuse(400, '请上传驾驶证');
    }
    const known = world.customers.find(customer => customer.phone === phone && customer.consultant === ask.person.unionId);
    return { type: Number(type), name, phone, vin, number, papers, visit, customer: potentialCustomersId || known?.id };
  }

  api.post('/api/v1/testDriving', ask => {
    const sent = textsOf(ask.body);
    const task = sent.taskId ? own(ask, drive => drive.task === sent.taskId) : undefined;
    if (task?.status || task?.cancelled) {
      return refuse(409, '该试驾任务已填写或已取消');
    }
    const form = formOf(ask, sent);
    if (form.customer && form.customer !== task?.customer) {
      ownCustomerOf(world, ask, form.customer);
    }
    const drive: TestDrive = task ?? {
      id: randomUUID(), task: randomUUID(), store: ask.store.code, consultant: ask.person.unionId, name: '', phone: '',
      startAt: now(), createdAt: now(),
    };
    change(drive, { ...form, status: toSign, createdAt: now() });
    const visit = world.receptions.find(({ id, store }) => id === form.visit && store === drive.store);
    if (visit && isUnfinished(visit)) {
      visit.result = 3;
    }
    return new Reply({ success: true, data: drive.id });
  });

  api.post('/api/v1/testDriving/update', ask => {
    const sent = textsOf(ask.body);
    const drive = own(ask, ({ id }) => id === sent.testPlanId);
    if (drive.status !== toSign && drive.status !== signed) {
      return refuse(409, '试驾已开始或已取消，不能修改');
    }
    change(drive, { ...formOf(ask, sent), status: toSign }); // the customer has to sign the changed data again
    return new Reply({ success: true });
  });

  function addTask(ask: Ask) {
    const { potentialCustomersId, customerName, mobilePhone, taskDate, driveAttachId, driverVin, flowId, dealer } = textsOf(ask.body);
    const customer = potentialCustomersId ? ownCustomerOf(world, ask, potentialCustomersId) : undefined;
    const specialist = specialistOf(driveAttachId);
    const store = world.stores.find(({ code }) => code === dealer)?.code ?? customer?.store ?? ask.store.code;
    if (!customerName || !/^1\d{10}$/.test(mobilePhone ?? '')) {
      return refuse(400, '请填写姓名和11位手机号');
    }
    if (driverVin && !world.fleet.some(({ vin }) => vin === driverVin)) {
      return refuse(400, '没有找到该试驾车');
    }
    const date = dayOf(taskDate) ?? refuse(400, '请选择有效的试驾时间');
    const [id, task] = [randomUUID(), randomUUID()];
    world.testDrives.unshift({
      id, task, store, consultant: ask.person.unionId, customer: customer?.id, name: customerName,
      phone: mobilePhone!, startAt: `${date} 00:00:00`, createdAt: now(), specialist, vin: driverVin, visit: flowId,
    });
    return task;
  }

  api.post('/api/v1/testDriving/task/allocation', addTask);
  api.post('/api/v1/testDriving/new', addTask);

  api.post('/api/v1/testDriving/task/update', ask => {
    const { taskId, driveAttachId, taskDate, taskStatus, cancelReason } = textsOf(ask.body);
    const drive = own(ask, ({ task }) => task === taskId);
    if (!isOpen(drive)) {
      return refuse(409, '试驾已开始或已取消，不能修改');
    }
    if (sameCode(taskStatus, TestDriveTask.cancelled)) {
      change(drive, cancelReason ? { cancelled: true, status: drive.status && cancelled } : refuse(400, '请填写取消原因'));
    } else if (driveAttachId) {
      change(drive, { specialist: specialistOf(driveAttachId) });
    } else {
      change(drive, { startAt: `${dayOf(taskDate) ?? refuse(400, '请选择有效的试驾时间')} 00:00:00` });
    }
  });

  api.get('/api/v1/testDriving/list', ask => {
    const { mark, pageNo, pageSize, roleType, unionId } = ask.query;
    const whose = scopeOf(ask);
    const owner = Number(unionId || ask.person.unionId);
    const isMeant = (drive: TestDrive) => whose(drive) || (roleType !== RoleType.manager && drive.specialist === owner && drive.store === ask.store.code);
    const rows = world.testDrives
      .filter(drive => isMeant(drive) && (drive.startAt >= day()) === (mark === '1'))
      .sort((a, b) => b.createdAt.localeCompare(a.createdAt));
    const { list, total } = pageOf(rows, pageNo, pageSize);
    return { rows: list.map(rowOf), total };
  });

  function rowOf(drive: TestDrive) {
    const { status, startAt, specialist, customer } = drive;
    return {
      ...shared(drive), id: status ? drive.id : undefined, status,
      taskId: drive.task, taskStatus: drive.cancelled ? String(TestDriveTask.cancelled) : isOpen(drive) ? String(TestDriveTask.open) : null,
      isSelf: yesNo(!specialist), assignerId: drive.consultant, driveAttachId: specialist, driveAttachName: nameOf(world, specialist),
      faceImageUrl: world.customers.find(({ id }) => id === customer)?.face ?? (Number(customer) % 3 ? `/pictures/face/${customer}.svg` : ''),
      filmFile: drive.film, mileage: drive.metres,
      [specialist ? 'taskDateStr' : 'planSAtStr']: startAt.slice(0, 10), driveSAtStr: status && startAt.slice(0, 16),
    };
  }

  /** The fields that the list and the record have in common. */
  const shared = ({ type, name, phone, customer, vin }: TestDrive) => ({
    driverType: type ?? null, customerName: name ?? null, phone, potentialCustomersId: customer, driverVin: vin,
    planModelName: modelOf(world, carOf(vin) ?? {})?.name ?? null,
  });

  api.get('/api/v1/testDriving/selectcar', ({ store, query: { vin = '' } }) =>
    world.fleet.filter(car => car.store === store.code && car.vin.includes(vin)).map(({ vin, plate, state, driver }) => {
      const { color, ...car } = carOf(vin)!;
      const model = modelOf(world, car)!;
      return {
        vin, carlicensenumber: plate, carstatus: state, consultant: driver ?? null, carcolor: model.colors.find(({ id }) => id === color)?.name,
        brandcode: model.brandId, carseriescode: model.seriesCode, carseriesname: model.seriesName, cartypecode: model.id, cartypename: model.name,
      };
    }));

  /** Never refuses, since the app ignores this answer. The request that changes the test drive itself does. */
  api.post('/api/v1/testDriving/setcarstatus', ({ store, query, person }) => {
    const car = world.fleet.find(({ vin, store: code }) => vin === query.vin && code === store.code) ?? refuse(404, '没有找到该试驾车');
    if (car.state === 2 || !['0', '1'].includes(query.carstatus)) {
      return refuse(409, '不能更改该试驾车的状态');
    }
    if (car.state !== Number(query.carstatus)) {
      Object.assign(car, { state: Number(query.carstatus), driver: query.carstatus === '1' ? person.name : undefined });
    }
  });

  api.post('/api/v1/testDriving/updateStatus', ask => {
    const { type, testPlanId, filmFile } = textsOf(ask.body);
    const drive = own(ask, ({ id }) => id === testPlanId);
    if (type === '2') {
      if (drive.status !== signed) {
        return refuse(409, drive.status === toSign ? '客户还没有签字' : '该试驾已开始或已结束');
      }
      const isTaken = world.testDrives.some(({ vin, status }) => vin === drive.vin && status === driving);
      if (isTaken || world.fleet.find(({ vin }) => vin === drive.vin)?.state === 2) {
        return refuse(409, '该车正在试驾或维修，请更换试驾车');
      }
      change(drive, { status: driving, startAt: now() });
    } else if (type === '3') {
      if (drive.status !== driving) {
        return refuse(409, '该试驾未开始或已结束');
      }
      change(drive, { status: ended, film: filmFile || drive.film, metres: lengthOf(drive.track) });
    } else {
      return refuse(400, '试驾状态无效');
    }
  });

  api.post('/api/v1/testDriving/saveDriverMsg', ask => {
    const { testPlanId, filmFile } = textsOf(ask.body);
    own(ask, ({ id }) => id === testPlanId).film = filmFile || refuse(400, '没有录音');
  });

  api.post('/api/v2/testDriving/coordinate', ask => {
    const drive = own(ask, ({ id }) => id === textsOf(ask.body).testPlanId);
    const points = Array.isArray(ask.body.originPath) ? ask.body.originPath as NonNullable<TestDrive['track']> : refuse(400, '没有轨迹');
    drive.track = [...(drive.track ?? []), ...points];
  });

  api.get('/api/v1/testDriving/survey/:id', ask => {
    const drive = own(ask, ({ id }) => id === ask.path.id);
    const time = drive.startAt;
    return drive.status !== rated ? [] : [
      { title: '您对本次试驾的总体评价', type: 0, star: 5, text: '非常满意', detail: '顾问讲解很细致', time },
      { title: '试驾车的车况', type: '0', star: 4, text: '满意', detail: null, time },
      { title: '试驾路线', type: 0, star: 3, text: null, detail: '希望有一段高速', time },
      { title: '您还想了解什么', type: 1, detail: '保养费用', time },
    ];
  });

  api.get('/api/v1/testDriving/:id', ask => {
    const drive = own(ask, ({ id }) => id === ask.path.id);
    const { type, number, papers = [], status } = drive;
    const rides = sameCode(type, TestDriveType.rides);
    return {
      ...shared(drive), flowId: drive.visit, [rides ? 'protocolCard' : 'driverCard']: number,
      [rides ? 'fileId1' : 'fileId3']: papers[0], [rides ? 'fileId2' : 'fileId4']: papers[1],
      fileId5: status && status !== toSign && status !== cancelled ? `/pictures/signature/${drive.id}.svg` : undefined,
      createdAtStr: drive.createdAt, dealerName: world.stores.find(({ code }) => code === drive.store)?.name,
      consultantName: nameOf(world, drive.specialist ?? drive.consultant),
    };
  });

  const inState = (state: number) => () =>
    world.testDrives.filter(({ status }) => status === state).map(({ id, name, phone }) => ({ id, text: `${name ?? ''} ${phone}` }));
  const moveTo = (status: number) => (id: string) => change(world.testDrives.find(drive => drive.id === id)!, { status });
  api.step('signDrive', { label: '签署试驾承诺书', open: inState(toSign), happen: moveTo(signed) });
  api.step('survey', { label: '评价试驾', open: inState(ended), happen: moveTo(rated) });
}

/** The length of a track in metres. Some points may have been sent twice. */
function lengthOf(track: TestDrive['track'] = []): number {
  const points = [...new Map(track.map(point => [point.tm, point])).values()].sort((a, b) => Number(a.tm) - Number(b.tm));
  const metres = points.slice(1).map((to, place) => {
    const from = points[place];
    const east = (Number(to.x) - Number(from.x)) * Math.cos((Number(to.y) * Math.PI) / 180);
    return Math.hypot(east, Number(to.y) - Number(from.y)) * 111_195;
  });
  return Math.round(metres.reduce((sum, part) => sum + part, 0));
}
