import { day } from '../clock.ts';
import type { Course, Inspection, WallEntry, WorkOrder } from '../records.ts';
import { people, stores } from './people.ts';
import { randomFrom } from './random.ts';
import { workOrderDetails } from './workOrders.ts';

const random = randomFrom(5);

export const rows = <T>(count: number, make: (row: number) => T) => Array.from({ length: count }, (_, row) => make(row));
/** Creates `count` records in the first store, and a quarter of that in each of the others. */
export const inStores = <T>(count: number, make: (store: string, row: number) => T) =>
  stores.flatMap(({ code }) => rows(code === 'S01' ? count : Math.ceil(count / 4), row => make(code, row)));

const workStates = [1, 1, 2, 3, 3] as const;

export const workOrders: WorkOrder[] = inStores(62, (store, row) => ({ store, state: workStates[row % workStates.length] }))
  .map((order, row) => ({ id: String(row + 1), ...order, ...workOrderDetails(row, order.state, random.recent()) }));

export const inspections: Inspection[] = stores.flatMap(({ code }) =>
  ['展厅入口形象', '展车摆放', '试驾车外观'].map((title, row) => ({ id: `${code}-${row + 1}`, store: code, title, done: false })));

const subjects = [
  '需求分析的五个问题', '六方位绕车讲解', '试乘试驾路线设计', '新能源电池常识', '电话邀约话术', '价格谈判与异议处理',
  '金融方案怎么讲', '交车仪式标准流程', '保客转介绍经营', '竞品对比方法', '线索首呼五分钟', '展厅接待礼仪',
  '二手车置换入门', '社群维护实务', '智能座舱演示', '冬季用车关怀',
];

/** Sixteen courses, of which twelve were taken this month. */
export const courses: Course[] = subjects.map((title, row) => ({
  id: `00000000-0000-4000-8000-0000000001${String(row).padStart(2, '0')}`, title,
  description: `约${8 + (row % 5) * 3}分钟，学完即可用在当天的接待中`, picture: `/pictures/course/${row + 1}.svg`,
  comments: 12 + random.below(80), likes: 40 + random.below(300), hot: row % 3 === 0, recommended: row >= 12,
  takenIn: row < 12 ? day().slice(0, 7) : undefined,
}));

const improvements = [
  '潜客列表增加按最近跟进筛选', '试驾协议可以重新发送', '订单详情显示开票状态', '库存页面支持按颜色查找', '客流接待可补录进店时间',
  '消息列表按日期分组', '邀约到店提前一天提醒', '车型介绍增加参数对比', '客户标签可以多选', '交车照片支持一次选多张', '线索电话接通后自动填写时间',
  '保险出单可以按车架号查找', '战败原因增加“暂缓购车”', '分期订单显示当前进度', '库龄超过九十天的车辆标红', '报价单可以直接分享给客户', '扫码查找车辆更快',
  '经理视角显示每位顾问的数量', '线上订单增加渠道名称', '客户关怀可以补充照片', '网点备案记录上次提交时间', '调拨申请可以选择多辆车', '登录后停留在上次的门店',
];

export const wall: WallEntry[] = improvements.map((summary, row) => ({
  summary, status: row % 2 ? '02' : '01',
  authors: people.slice(row, row + 1 + (row % 5)).map(({ name, roles }) => ({
    name, dealerName: stores.find(({ code }) => code in roles)!.name,
  })),
}));
