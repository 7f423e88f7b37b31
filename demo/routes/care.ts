import { followUpChannelOptions, intentLevelLabel, sameCode, satisfactionOptions } from '#services/codeDictionaries';
import { FollowUpWay } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, now } from '../clock.ts';
import { pageOf } from '../paging.ts';
import type { CareTask } from '../records.ts';
import { scopeOf } from '../scope.ts';
import { openStage } from '../steps.ts';
import { genderOf, modelOf, nameOf, type World } from '../world.ts';
import { sourceCodes } from './customers.ts';

/** The codes of contact ways that the form saves, and those of the history. */
const ways: Record<string, number> = {
  [FollowUpWay.call]: 1, [FollowUpWay.customersApp]: 2, [FollowUpWay.chat]: 3, [FollowUpWay.textMessage]: 4,
};

const tips = [
  '感谢客户选择我们，确认车辆使用是否顺手，提醒首次保养的里程和时间。',
  '询问一周来的用车感受，解答功能疑问，邀请客户加入车主群。',
  '提醒首保时间，帮客户预约工位；问一问油耗和噪音是否正常。',
  '提前一个月告知续保优惠，带上去年的保单对比方案。',
];

/** Looking after those who have bought a car. */
export function care(api: Api, world: World) {
  const buyerOf = ({ customer }: CareTask) => world.customers.find(({ id }) => id === customer)!;
  const carOf = ({ vin }: CareTask) => modelOf(world, world.cars.find(car => car.vin === vin) ?? {});

  /** Which tasks each list has, by its `timeType`. The list of all tasks sends none. */
  const lists: Record<string, (task: CareTask) => boolean> = {
    today: task => (openStage(task)?.dueOn ?? '9') <= day(),
    tomorrow: task => openStage(task)?.dueOn === day(1),
  };

  const list = (isMeant: (ask: Ask) => (task: CareTask) => boolean) => (ask: Ask) => {
    const { contentQry = '', pageNum, pageSize } = ask.query;
    const whose = scopeOf({ ...ask, query: { unionId: ask.path.user } });
    const rows = world.careTasks.filter(task => {
      const { name, phone } = buyerOf(task);
      return whose(task) && isMeant(ask)(task) && `${name} ${phone} ${carOf(task)?.name}`.includes(contentQry);
    });
    return pageOf(rows.map(rowOf), pageNum, pageSize);
  };

  /** Every eighth task lacks most of its fields. */
  function rowOf(task: CareTask) {
    const buyer = buyerOf(task);
    const stage = openStage(task) ?? task.stages[3];
    const isBare = Number(task.id) % 8 === 5;
    return {
      vin: task.vin, custmName: buyer.name, GENDER: genderOf(buyer), mobilePhone: buyer.phone,
      vehicleConfig: isBare ? null : carOf(task)?.name, consultantName: isBare ? null : nameOf(world, task.consultant),
      careTaskGenerateTime: isBare ? null : `${stage.dueOn < day() ? stage.dueOn : day()} 08:00:00`, taskType: task.stages.indexOf(stage) + 1,
    };
  }

  api.get('/api/v1/customer-cares/task/unionId/:user', list(({ query: { timeType = '' } }) =>
    (Object.hasOwn(lists, timeType) ? lists[timeType] : refuse(400, '没有这个列表'))));
  api.get('/api/v1/customer-cares/task/unionId/:user/withoutTaskType', list(() => () => true));

  api.get('/api/v1/customer-cares/task/:vin', ask => {
    const task = world.careTasks.find(({ vin }) => vin === ask.path.vin) ?? refuse(404, '没有找到该关怀任务');
    if (task.store !== ask.store.code || (task.consultant !== ask.person.unionId && !ask.roles.includes('sales_manager'))) {
      return refuse(403, '该客户由其他顾问关怀');
    }
    const buyer = buyerOf(task);
    const [model, current, gender, level] = [carOf(task), openStage(task), genderOf(buyer), intentLevelLabel(buyer.level)];
    return {
      id: task.id, custmName: buyer.name, gender, age: buyer.age, intentLevelName: level, mobilePhone: buyer.phone,
      consultantName: nameOf(world, task.consultant), modelNumber: model?.seriesName, vehicleConfig: model?.name, canCare: !!current,
      careInfos: task.records.map(({ at, way, stage, satisfied, material, comment }) => ({
        createTime: at, communicationWay: way, materialUrl: material, custmEvaluate: satisfied, taskType: stage + 1, comment,
      })).reverse(),
      careStageInfos: task.stages.map((stage, place) => ({
        taskStatus: stage.status, isCurrentStage: stage === current, custmCareTip: tips[place],
      })),
      CUSTOMER_NAME: buyer.name, MOBILE_PHONE: buyer.phone, GENDER: gender, CONSULTANT_NAME: nameOf(world, task.consultant),
      CUSTOMER_FROM: sourceCodes[buyer.source], PLAN_ACTION_DATE: current?.dueOn,
      INTENT_LEVEL_NAME: level, MODEL_NAME: model?.name,
    };
  });

  api.post('/api/v1/customer-cares', ask => {
    const { custmTaskId, communicationWay = '', careResult = '', custmEvaluate = '', materialUrl, comment = '' } = textsOf(ask.body);
    const task = world.careTasks.find(({ id }) => id === custmTaskId) ?? refuse(404, '没有找到该关怀任务');
    if (task.consultant !== ask.person.unionId) {
      return refuse(403, '该客户由其他顾问关怀');
    }
    const stage = openStage(task) ?? refuse(409, '该客户的关怀已全部完成');
    if (!followUpChannelOptions.some(({ id }) => id === communicationWay) || !['0', '1'].includes(careResult)
      || !satisfactionOptions.some(({ id }) => id === custmEvaluate)) {
      return refuse(400, '请选择沟通方式、关怀结果和客户评价');
    }
    if ((!sameCode(communicationWay, FollowUpWay.call) && !materialUrl) || (['0', '1'].includes(custmEvaluate) && !comment)) {
      return refuse(400, '请上传图片并填写备注');
    }
    task.records.push({
      at: now(), way: ways[communicationWay], stage: task.stages.indexOf(stage), satisfied: custmEvaluate, material: materialUrl, comment,
    });
    stage.status = careResult === '1' ? 3 : 2;
  });
}
