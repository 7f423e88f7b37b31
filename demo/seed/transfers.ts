import { AllocationStatus, FilingStatus, MoveStatus, VehicleLock } from '#services/codes';
import { day } from '../clock.ts';
import type { Filing, Transfer } from '../records.ts';
import { dealers } from './people.ts';
import { randomFrom } from './random.ts';
import { cars, models, warehouses } from './vehicles.ts';

const random = randomFrom(17);

export const isReceived = (status: number) => status === AllocationStatus.received || status === MoveStatus.received;

let made = 0;

/** Creates a new car, so that those in stock stay free. */
function carFor(from: string, to: string, received: boolean, lock: number) {
  made++;
  const vin = `DEM09${String(made).padStart(12, '0')}`;
  const model = models[made % models.length];
  cars.push({
    vin, model: model.id, color: model.colors[made % model.colors.length].id, store: received ? to : from,
    lock: received ? VehicleLock.free : lock, warehouse: warehouses[made % warehouses.length], arrivedAt: day(-5 - random.below(200)),
  });
  return vin;
}

/** Twelve orders from S01 and twelve to it. The first of each has three cars, the second two. */
function transfers(prefix: string, lock: number, states: Partial<Transfer>[]): Transfer[] {
  const partners = ['S02', 'S03', ...dealers.slice(4, 9).map(({ code }) => code), 'S04'];
  return states.flatMap(state => Array.from({ length: 24 }, (_, row): Transfer => {
    const partner = partners[Math.floor(row / 2) % partners.length];
    const [from, to] = row % 2 ? [partner, 'S01'] : ['S01', partner];
    const { status = 0 } = state;
    const received = isReceived(status);
    return {
      no: `${prefix}${status % 10}${state.departed ? 1 : 0}${String(row + 1).padStart(4, '0')}`, from, to, status, departed: false,
      appliedAt: random.moment(row),
      // one in six lacks the optional fields
      ...(row % 12 < 10 && { linkBy: '仓库管理员', linkTel: '13800007990', remark: row % 3 ? '客户急需' : '', type: 30151001 + (row % 2) }),
      cars: Array.from({ length: Math.max(1, 3 - Math.floor(row / 2)) }, () => ({
        vin: carFor(from, to, received, lock), received, warehouse: prefix === 'YK' || received ? warehouses[row % 3] : undefined,
      })),
      ...state,
      ...(state.outAudit && { outAudit: from }),
      ...(state.inAudit && { inAudit: to }),
    };
  }));
}

export const allocations = transfers('DB', VehicleLock.allocated, [
  { status: AllocationStatus.toAudit }, { status: AllocationStatus.rejected }, { status: AllocationStatus.approved },
  { status: AllocationStatus.approved, departed: true }, { status: AllocationStatus.received, departed: true },
]);

export const moves = transfers('YK', VehicleLock.moved, [
  { status: MoveStatus.applied }, { status: MoveStatus.inAudit, outAudit: 'x' }, { status: MoveStatus.rejected, outAudit: 'x' },
  { status: MoveStatus.approved, outAudit: 'x', inAudit: 'x' }, { status: MoveStatus.received, outAudit: 'x', inAudit: 'x' },
]);

export const filings: Filing[] = [
  { store: 'S01', state: FilingStatus.done, explain: '新店开业', at: `${day(-60)} 10:20:00` },
  { store: 'S01', warehouse: warehouses[0], state: FilingStatus.done, explain: '首次备案', at: `${day(-58)} 09:05:00` },
  {
    store: 'S01', warehouse: warehouses[1], state: FilingStatus.rejected, explain: '仓库搬迁', remark: '定位与仓库地址不符，请到现场重新申请',
    at: `${day(-12)} 16:40:00`,
  },
  { store: 'S03', state: FilingStatus.toAudit, explain: '门店搬迁', at: `${day(-1)} 11:00:00` },
];
