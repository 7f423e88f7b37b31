import { options } from '#services/codeDictionaries'; // not a relative path, since the demo's server loads this file without a bundler

export const vehicleLockStates = options(
  [30081001, '发运锁定'], [30081002, '正常锁定'], [30081003, '销售出库锁定'], [30081004, '质损锁定'], [30081005, '调拨锁定'],
  [30081006, '移库锁定'], [30081007, '展车锁定'], [30081008, '试驾锁定'], [30081009, '加装车锁定'], [30081010, '实销锁定'],
  [30081011, '异常锁定'], [30081012, '盘点锁定'], [30081013, '业务锁定'],
);

/** The states that a user may give a vehicle. */
export const settableLockStates = options(
  [30081002, '正常锁定'], [30081007, '展车锁定'], [30081009, '加装车锁定'], [30081013, '业务锁定'],
);
