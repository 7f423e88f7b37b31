import { randomUUID } from 'node:crypto';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { dayOf } from '../clock.ts';
import { employeeOf, ownCustomerOf } from '../scope.ts';
import type { World } from '../world.ts';

/** Test drives that are given to a specialist as tasks. */
export function testDrives(api: Api, world: World) {
  const specialistOf = (id?: string) => employeeOf(world, id, ['sales_testdrive']).unionId;

  function addTask(ask: Ask) {
    const { potentialCustomersId, customerName, mobilePhone, taskDate, driveAttachId, driverVin, flowId, dealer } = textsOf(ask.body);
    const customer = potentialCustomersId ? ownCustomerOf(world, ask, potentialCustomersId) : undefined;
    const specialist = specialistOf(driveAttachId);
    const store = world.stores.find(({ code }) => code === dealer)?.code ?? customer?.store ?? ask.store.code;
    if (!customerName || !/^1\d{10}$/.test(mobilePhone ?? '')) {
      return refuse(400, '请填写姓名和11位手机号');
    }
    if (driverVin && !world.cars.some(({ vin }) => vin === driverVin)) {
      return refuse(400, '没有找到该试驾车');
    }
    const date = dayOf(taskDate) ?? refuse(400, '请选择有效的试驾时间');
    const id = randomUUID();
    world.testDrives.push({
      id, store, consultant: ask.person.unionId, customer: customer?.id, name: customerName,
      phone: mobilePhone!, startAt: `${date} 00:00:00`, specialist, vin: driverVin, visit: flowId,
    });
    return id;
  }

  api.post('/api/v1/testDriving/task/allocation', addTask);
  api.post('/api/v1/testDriving/new', addTask);

  api.post('/api/v1/testDriving/task/update', ask => {
    const { taskId, driveAttachId } = textsOf(ask.body);
    const task = world.testDrives.find(({ id, specialist }) => id === taskId && specialist) ?? refuse(404, '没有找到该试驾任务');
    if (task.status) {
      return refuse(409, '该试驾已开始，不能重新分配');
    }
    const { person } = ask;
    const roles = person.roles[task.store] ?? [];
    if (task.consultant !== person.unionId && task.specialist !== person.unionId && !roles.includes('sales_manager')) {
      return refuse(403, '该试驾任务由其他顾问安排');
    }
    task.specialist = specialistOf(driveAttachId);
  });
}
