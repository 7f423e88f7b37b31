import type { WorkOrderTypeNode } from '#api/workOrders';
import type { WorkOrder } from '../records.ts';

type Names = string[] | { [name: string]: Names };

const names: Names = {
  车辆质量: {
    动力系统: { 发动机: ['异响', '抖动'], 变速箱: ['顿挫', '漏油'] },
    电子电器: { 中控屏: ['黑屏', '卡顿'], 空调: ['不制冷', '异味'] },
  },
  服务质量: {
    售后服务: { 维修: ['重复维修', '等待过久'], 配件: ['缺货', '价格异议'] },
    销售服务: { 交车: ['延期交车', '资料不全'], 接待: ['承诺未兑现', '无人接待'] },
  },
};

/** The problem types. An id begins with that of the type above it. */
export const workOrderTypes = nodesOf(names);

function nodesOf(below: Names, parentId = ''): WorkOrderTypeNode[] {
  const entries: [string, Names][] = Array.isArray(below) ? below.map(name => [name, []]) : Object.entries(below);
  return entries.map(([name, parts], place) => {
    const id = `${parentId}${place + 1}`;
    return { id, name, parentId, list: nodesOf(parts, id) };
  });
}

const titles: Record<string, string> = {
  11: '行驶中动力系统有异常', 12: '车内电器时好时坏', 21: '维修后问题仍未解决', 22: '提车安排与承诺不符',
};
const customers = ['周既明', '吴语桐', '郑思远', '冯知夏', '陈望舒', '褚云帆', '卫青禾', '蒋亦安', '沈南乔', '韩子墨'];

/** The data of a work order. Open ones lack up to four levels of their problem type. */
export function workOrderDetails(row: number, state: WorkOrder['state'], createdAt: string): Omit<WorkOrder, 'id' | 'store' | 'state'> {
  const type = [0, 1, 2, 3].map(level => ((row >> level) % 2) + 1).join('');
  const lacking = state < 3 && row % 4 !== 3;
  const responded = state > 1 ? { respondedAt: createdAt } : {};
  return {
    createdAt, ...responded, lacking, complaint: row % 2 === 0, title: titles[type.slice(0, 2)],
    type: lacking ? type.slice(0, Math.floor(row / 5) % 5) : type,
    contact: { name: customers[row % customers.length], phone: `1390000${String(row + 1).padStart(4, '0')}`, woman: row % 3 === 0 },
    steps: state > 1 ? [{ at: createdAt, content: '已致电客户，约定到店检查。', files: row % 2 ? [] : [{ url: '/assets/demo/car.jpg' }] }] : [],
  };
}
