import { randomUUID } from 'node:crypto';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day } from '../clock.ts';
import { employeeOf, ownCustomerOf } from '../scope.ts';
import type { World } from '../world.ts';

/** Test drives that are given to a specialist as tasks. */
export function testDrives(api: Api, world: World) {
  const specialistOf = (id?: string) => employeeOf(world, id, ['sales_testdrive']).unionId;

  function addTask(ask: Ask) {
    const { potentialCustomersId, customerName, mobilePhone, taskDate = '', driveAttachId, driverVin, flowId } = textsOf(ask.body);
    const customer = potentialCustomersId ? ownCustomerOf(world, ask, potentialCustomersId) : undefined;
    const specialist = specialistOf(driveAttachId);
    const date = taskDate.slice(0, 10).replaceAll('/', '-');
    if (!customerName || !/^1\d{10}$/.test(mobilePhone ?? '')) {
      return refuse(400, '请填写姓名和11位手机号');
    }
    if (!/^\d{4}-\d\d-\d\d$/.test(date) || date < day()) {
      return refuse(400, '请选择有效的试驾时间');
    }
    const id = randomUUID();
    world.testDrives.push({
      id, store: customer?.store ?? ask.store.code, consultant: ask.person.unionId, customer: customer?.id, name: customerName,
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
