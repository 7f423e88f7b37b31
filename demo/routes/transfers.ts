/*
 * Runs two flows that bring cars from one dealer to another, over the lists world.allocations and
 * world.moves. A new order locks its cars through claim, receive hands them to the receiving store
 * and unlocks them, and cancel frees those that haven't arrived. An allocation passes audit,
 * departure and receipt; a move is audited by its sender, then by its receiver, and has no
 * departure step. Orders and cars are shared objects changed in place, so the request handlers
 * call turn before they change an order. The steps at the end act for dealers that aren't in
 * world.stores.
 */
import { AllocationStatus, AuditResult, MoveStatus, TransportStatus, VehicleLock } from '#services/codes';
import { refuse, textsOf, type Api, type Ask } from '../api.ts';
import { day, now } from '../clock.ts';
import { pageOf } from '../paging.ts';
import type { Car, Transfer } from '../records.ts';
import { isReceived } from '../seed/transfers.ts';
import { warehouses } from '../seed/vehicles.ts';
import { levelsOf, narrowed, ownStore, warehouseOf } from '../stockScope.ts';
import type { World } from '../world.ts';

/** Allocations and moves of cars between dealers. */
export function transfers(api: Api, world: World) {
  const nameOf = (code: string) => world.dealers.find(dealer => dealer.code === code)?.name ?? null;
  // The VIN must belong to a car in world.cars. The assertion hides a miss, and a caller would
  // then fail on reading or setting a property.
  const carOf = (vin: string) => world.cars.find(car => car.vin === vin)!;

  // Reads the car as it is now, so once a car has been received its row shows the new store and
  // warehouse, even in an old order.
  const describe = (car: Car) => {
    const { brand, promotionNaming, series } = levelsOf(world, car);
    return { vin: car.vin, vsn: `V${car.model}${car.color}`, brand, marketNaming: series, promotionNaming, dealerCode: car.store, warehouseName: car.warehouse };
  };

  api.get('/api/vexa/allocation/dealerInfo', ({ query }) => {
    const others = world.dealers.filter(({ code }) => code !== query.selfDealerCode);
    // The text may match the code or the name, and upper and lower case count as different here.
    // Without a text every other dealer is found.
    const found = others.filter(({ code, name }) => `${code} ${name}`.includes(query.dealerCode ?? ''));
    const { list, total } = pageOf(found, query.pageNum, query.limit);
    return { rows: list.map(({ code, name }) => ({ dealerCode: code, companySimplename: name })), total };
  });

  api.get('/api/vexa/allocation/dealerInfo/one', ask => {
    const code = ownStore(ask, ask.query.dealerCode);
    return { rows: [{ dealerCode: code, companySimplename: nameOf(code) }], total: 1 };
  });

  api.post('/api/vexa/allocation/vin/:store', ({ store, body }) => {
    const fits = narrowed(world, body);
    // Offers just what claim will accept. Claim repeats the test, since another order may take a
    // car between this list and the application.
    const found = world.cars.filter(car => car.store === store.code && car.lock === VehicleLock.free && fits(car));
    const { list, total } = pageOf(found, body.pageNum, body.limit);
    return { data: { rows: list.map(describe), total } };
  });

  /** Handles the requests of the order lists: applies their filter and sorts by time, the newest first. */
  function search(orders: () => Transfer[], rowOf: (order: Transfer) => object, fits: (order: Transfer) => boolean, incoming?: boolean) {
    return (ask: Ask) => {
      const { moveOutCode = '', moveInCode = '', vin = '', applyStart, applyEnd, type } = textsOf(ask.body);
      // Wrapping and flattening accepts one code as well as an array: 'A' and ['A'] both give
      // ['A'].
      const stores = [ask.body.dealerCodes].flat().map(code => ownStore(ask, String(code)));
      // Groups as (incoming ?? (type !== 'out')) ? 'to' : 'from'. A given incoming decides alone;
      // otherwise 'out' looks at the sender, and another or missing type looks at the receiver.
      const side = incoming ?? type !== 'out' ? 'to' : 'from';
      const called = (code: string, text: string) => `${code} ${nameOf(code)}`.toLowerCase().includes(text.toLowerCase());
      // Dates are compared as text, which works because they start with the year. An empty start
      // sorts before every date and '9999' stands in for an empty end, so either bound may be left
      // out. An order without cars is never found, even with an empty VIN, as some() is false for
      // an empty list.
      const found = orders().filter(order =>
        stores.includes(order[side]) && fits(order) && called(order.from, moveOutCode) && called(order.to, moveInCode)
        && order.cars.some(car => car.vin.includes(vin.toUpperCase()))
        && order.appliedAt.slice(0, 10) >= (applyStart || '') && order.appliedAt.slice(0, 10) <= (applyEnd || '9999'));
      const sorted = found.toSorted((one, other) => other.appliedAt.localeCompare(one.appliedAt));
      const { list, total } = pageOf(sorted, ask.body.pageNum, ask.body.limit);
      return { rows: list.map(rowOf), total };
    };
  }

  /** Locks the store's free cars for a new order. */
  function claim(from: string, rows: unknown, lock: number): Car[] {
    // Missing rows become an empty list, which is refused below, and a single row becomes a list
    // of one.
    const wanted = [rows ?? []].flat().map(row => textsOf(row).vin);
    const cars = wanted.map(vin => world.cars.find(car => car.vin === vin && car.store === from && car.lock === VehicleLock.free));
    // One missing car refuses the whole order, and so does a VIN sent twice: two equal VINs make a
    // set of size 1, less than 2. All this is checked before the first lock is set, so a refusal
    // leaves no car locked.
    if (!cars.length || cars.includes(undefined) || new Set(wanted).size < wanted.length) {
      return refuse(409, '所选车辆已被占用或不在本店，请重新选择');
    }
    // Changes the cars in world.cars themselves and returns the same objects, not copies.
    return (cars as Car[]).map(car => Object.assign(car, { lock }));
  }

  // A dealer can't be its own receiver: the sender's code is refused just like an unknown or
  // missing one.
  const receiverOf = (from: string, code?: string) =>
    world.dealers.find(dealer => dealer.code === code && code !== from)?.code ?? refuse(400, '请选择有效的接收经销商');

  // Compares as text, so a number and its text find the same order. The result is the stored
  // order, and changes to it last.
  const find = (orders: Transfer[], no: unknown) => orders.find(order => order.no === String(no)) ?? refuse(404, '没有找到该单据');

  /** Refuses a step unless the user's store may take it, and the order is in the right state. */
  function turn(ask: Ask, store: string, ready: boolean) {
    // The store is checked before the state, so a user of the wrong store gets 403 whatever state
    // the order is in. Callers go on as if all tests had passed, so they rely on refuse to end the
    // request.
    ownStore(ask, store);
    if (store !== ask.store.code) {
      refuse(403, '该单据应由对方门店处理');
    }
    if (!ready) {
      refuse(409, '该单据的状态已变化，请刷新后再试');
    }
  }

  /** Deletes an order and unlocks the cars that haven't arrived. */
  function cancel(ask: Ask, orders: Transfer[], order: Transfer) {
    turn(ask, order.from, !isReceived(order.status));
    // Cars that have arrived belong to the receiver and were unlocked then. A later order may have
    // locked them again, and clearing that lock would let two orders hold one car.
    order.cars.filter(({ received }) => !received).forEach(({ vin }) => (carOf(vin).lock = VehicleLock.free));
    // The order must be the stored object from the same list. For a copy indexOf gives -1, and
    // splice would remove the last order instead.
    orders.splice(orders.indexOf(order), 1);
  }

  // Looks up the car and the warehouse before changing anything, so a refusal there leaves the
  // order as it was.
  function receive(order: Transfer, vin: string | undefined, warehouseName: unknown, done: number) {
    const entry = order.cars.find(car => car.vin === vin) ?? refuse(404, '该单据没有这辆车');
    const warehouse = warehouseOf(warehouseName);
    // A repeated receipt keeps the first warehouse and arrival day, and doesn't disturb a car that
    // the receiver has locked since.
    if (!entry.received) {
      Object.assign(entry, { received: true, warehouse });
      Object.assign(carOf(entry.vin), { store: order.to, warehouse, lock: VehicleLock.free, arrivedAt: day() });
    }
    // With two of three cars received the order keeps its status; the third one sets it to done.
    if (order.cars.every(({ received }) => received)) {
      order.status = done;
    }
  }

  // Strips all but the digits from the time, as in 10:20:30 to 102030, and adds three random
  // decimals: 0.4821 gives 482. These usually tell apart orders made at the same moment.
  const nextNo = (prefix: string) => `${prefix}${now().replace(/\D/g, '')}${String(Math.random()).slice(2, 5)}`;

  // Allocations
  const allocationRow = (order: Transfer) => ({
    allocation_order_no: order.no, moveout_code: order.from, companySimplename: nameOf(order.from), movein_code: order.to,
    inCompanySimplename: nameOf(order.to), link_by: order.linkBy ?? null, link_man_tel: order.linkTel ?? null,
    apply_count: order.cars.length, allocation_type: order.type ?? null, remark: order.remark ?? null,
    allocation_order_status: String(order.status), move_status: order.departed ? TransportStatus.departed : null, apply_at: order.appliedAt,
  });
  // Each key ends a search path, so Pend serves searchPend. Departure is a flag beside the status:
  // Audited and Departed both need an approved order and differ in that flag. Rejected orders
  // appear in All alone.
  const allocationLists: Record<string, (order: Transfer) => boolean> = {
    All: () => true,
    Pend: ({ status }) => status === AllocationStatus.toAudit,
    Audited: ({ status, departed }) => status === AllocationStatus.approved && !departed,
    Departed: ({ status, departed }) => status === AllocationStatus.approved && departed,
    Complete: ({ status }) => status === AllocationStatus.received,
  };
  for (const [name, fits] of Object.entries(allocationLists)) {
    // The list is passed as a function and read anew on each request.
    api.post(`/api/vexa/allocation/search${name}`, search(() => world.allocations, allocationRow, fits));
  }

  api.get('/api/vexa/allocation/vinInfo/:no', ({ path }) =>
    find(world.allocations, path.no).cars.map(({ vin, warehouse, received }) => ({
      ...describe(carOf(vin)), moveStatus: received ? TransportStatus.received : TransportStatus.departed, inWarehouseName: warehouse ?? null,
    })));

  api.get('/api/vexa/allocation/:no', ({ path }) => find(world.allocations, path.no).cars.map(({ vin }) => describe(carOf(vin))));

  api.post('/api/vexa/allocation/apply', ask => {
    const { moveout_code: from = '', movein_code, link_by: linkBy, link_man_tel: linkTel, remark, allocation_type } = textsOf(ask.body);
    turn(ask, from, true);
    // The receiver is checked before claim runs; the other way round, a refused receiver would
    // leave the cars locked without an order.
    const to = receiverOf(from, movein_code);
    const cars = claim(from, ask.body.vehicles, VehicleLock.allocated).map(({ vin }) => ({ vin, received: false }));
    // A missing or unreadable type gives NaN, which becomes undefined, as does 0; '2' is stored as
    // 2.
    world.allocations.push({
      no: nextNo('DB'), from, to, status: AllocationStatus.toAudit, departed: false, type: Number(allocation_type) || undefined, linkBy, linkTel, remark,
      appliedAt: now(), cars,
    });
  });

  api.post('/api/vexa/allocation/outStock', ask => {
    const order = find(world.allocations, ask.body.allocation_order_no);
    // An allocation can depart once, and only after approval. Its status stays approved until all
    // its cars are received.
    turn(ask, order.from, order.status === AllocationStatus.approved && !order.departed);
    order.departed = true;
  });

  api.post('/api/vexa/allocation/cancel', ask => cancel(ask, world.allocations, find(world.allocations, ask.body.allocation_order_no)));

  api.post('/api/vexa/allocation/allocationComplete', ask => {
    const order = find(world.allocations, ask.body.allocationNo);
    const rows = [ask.body.vinList ?? []].flat().map(textsOf);
    const waiting = (vin?: string) => order.cars.some(car => car.vin === vin && !car.received);
    // An empty list needs its own test, because every() accepts it. Part of the cars may be sent,
    // leaving the order open for the rest. A VIN listed twice passes here, and receive skips the
    // second one.
    turn(ask, order.to, order.status === AllocationStatus.approved && order.departed && !!rows.length && rows.every(({ vin }) => waiting(vin)));
    rows.forEach(({ inWarehouseName }) => warehouseOf(inWarehouseName)); // checked first, so that either all cars are received or none
    rows.forEach(({ vin, inWarehouseName }) => receive(order, vin, inWarehouseName, AllocationStatus.received));
  });

  api.step('auditAllocation', {
    label: '审核调拨',
    open: () => offer(world.allocations.filter(({ status }) => status === AllocationStatus.toAudit)),
    values: { [AllocationStatus.approved]: '通过', [AllocationStatus.rejected]: '驳回' },
    // The chosen value is itself the new status, turned from text into a number. A rejection
    // leaves the cars locked; cancel is what frees them.
    happen: (id, value) => void (find(world.allocations, id).status = Number(value)),
  });

  // Moves
  const moveRow = (order: Transfer) => ({
    moveLibOrderNo: order.no, moveOutCode: order.from, companySimplename: nameOf(order.from), moveInCode: order.to,
    inCompanySimplename: nameOf(order.to), linkBy: order.linkBy ?? null, linkManTel: order.linkTel ?? null, remark: order.remark ?? null,
    applyCount: order.cars.length, moveOrderStatus: String(order.status), auditCode: order.from, auditBy: order.outAudit ?? null,
    auditInCode: order.to, auditInBy: order.inAudit ?? null, applyAt: order.appliedAt,
  });
  // OutAudited holds moves that the sender has passed or rejected and the receiver hasn't audited.
  // InAudited holds those the receiver has audited, rejected ones too, until all cars are
  // received. InDeparted simply means approved, as moves have no departure.
  const moveLists: Record<string, (order: Transfer) => boolean> = {
    All: () => true,
    Pend: ({ status }) => status === MoveStatus.applied,
    OutAudited: ({ status, outAudit, inAudit }) => !!outAudit && !inAudit && status !== MoveStatus.applied,
    InAudited: ({ status, inAudit }) => !!inAudit && status !== MoveStatus.received,
    Complete: ({ status }) => status === MoveStatus.received,
    InPend: ({ status }) => status === MoveStatus.inAudit,
    InDeparted: ({ status }) => status === MoveStatus.approved,
    InComplete: ({ status }) => status === MoveStatus.received,
  };
  for (const [name, fits] of Object.entries(moveLists)) {
    api.post(`/api/vexa/moveLib/search${name}`, search(() => world.moves, moveRow, fits));
  }

  api.get('/api/vexa/moveLib/searchVinInfoByNo/:no', ({ path }) => {
    const cars = find(world.moves, path.no).cars.map(({ vin, warehouse }) => ({ ...describe(carOf(vin)), inWarehouseName: warehouse ?? null }));
    // The first car also fills the top fields, so a move needs at least one car. Claim ensures
    // that for new moves by refusing an empty list.
    const [{ vin, warehouseName, inWarehouseName }] = cars;
    return { vin, outWarehouseName: warehouseName, inWarehouseName, data: cars };
  });

  api.post('/api/vexa/moveLib/apply', ask => {
    const { moveOutDealerCode: from = '', moveInDealerCode, linkman: linkBy, linkmanTel: linkTel, remark } = textsOf(ask.body);
    turn(ask, from, true);
    const to = receiverOf(from, moveInDealerCode);
    // The first row's warehouse becomes the planned one for all cars of the move. It is looked up
    // before claim, so a refusal locks nothing.
    const warehouse = warehouseOf(textsOf([ask.body.vehicles ?? []].flat()[0]).inWarehouseName);
    const cars = claim(from, ask.body.vehicles, VehicleLock.moved).map(({ vin }) => ({ vin, warehouse, received: false }));
    world.moves.push({ no: nextNo('YK'), from, to, status: MoveStatus.applied, departed: false, linkBy, linkTel, remark, appliedAt: now(), cars });
  });

  api.post('/api/vexa/moveLib/cancel', ask => cancel(ask, world.moves, find(world.moves, ask.body.moveVehicleNo)));

  api.post('/api/vexa/moveLib/audit', ask => {
    const order = find(world.moves, ask.body.moveVehicleNo);
    const result = Number(ask.body.auditResult);
    // When no audit is due, the receiver's store stands in for the auditor, so that its user is
    // told about the state and others about the wrong store. A missing result becomes NaN, which
    // isn't among the allowed values.
    turn(ask, auditorOf(order) ?? order.to, !!auditorOf(order) && Object.values<number>(AuditResult).includes(result));
    audit(order, result);
  });

  /** The sender audits a move first, then its receiver. */
  const auditorOf = ({ status, from, to }: Transfer) => (status === MoveStatus.applied ? from : status === MoveStatus.inAudit ? to : undefined);

  function audit(order: Transfer, result: number) {
    // Must be read before the status changes below, since it decides both which audit is recorded
    // and which status follows.
    const first = order.status === MoveStatus.applied;
    Object.assign(order, first ? { outAudit: order.from } : { inAudit: order.to });
    // A pass leads from applied to inAudit, and from there to approved. A rejection ends the move
    // at either stage, though the auditor's code is still recorded.
    order.status = result === AuditResult.reject ? MoveStatus.rejected : first ? MoveStatus.inAudit : MoveStatus.approved;
  }

  /** Accepts cars that have already been received: when the page is opened again it sends all of them. */
  api.post('/api/vexa/moveLib/inStock', ask => {
    const order = find(world.moves, ask.body.moveVehicleNo);
    const { vin, warehouseName } = textsOf(ask.body);
    // A received move is let through too; otherwise sending the cars again after the last receipt
    // would fail with 409.
    turn(ask, order.to, order.status === MoveStatus.approved || order.status === MoveStatus.received);
    receive(order, vin, warehouseName, MoveStatus.received);
  });

  // Steps of dealers who don't use this app
  const isForeign = (code?: string) => !!code && !world.stores.some(store => store.code === code);
  // New orders are pushed to the end, so reversing puts them first. toReversed copies, leaving the
  // stored order alone.
  const offer = (orders: Transfer[]) => orders.toReversed().map(({ no, from, to }) => ({ id: no, text: `${no} ${from}→${to}` }));

  api.step('auditMove', {
    label: '对方审核移库',
    // Outside the two audit stages auditorOf gives undefined, which isForeign turns down, so
    // finished moves aren't offered.
    open: () => offer(world.moves.filter(order => isForeign(auditorOf(order)))),
    values: { [AuditResult.pass]: '通过', [AuditResult.reject]: '驳回' },
    happen: (id, value) => audit(find(world.moves, id), Number(value)),
  });

  // Allocations and moves are mixed here and told apart by status alone, as in happen below. This
  // relies on their approved codes being different.
  const arriving = () => [...world.allocations, ...world.moves].filter(({ to, status, departed }) =>
    isForeign(to) && (status === MoveStatus.approved || (status === AllocationStatus.approved && departed)));
  api.step('receiveTransfer', {
    label: '对方收车',
    open: () => offer(arriving()),
    happen(id) {
      // Searches the arriving orders instead of all, so one that has been received or cancelled
      // since it was offered gives 404.
      const order = find(arriving(), id);
      const done = order.status === MoveStatus.approved ? MoveStatus.received : AllocationStatus.received;
      // A car of a move has its planned warehouse; one without a warehouse goes to the first in
      // the list.
      order.cars.forEach(({ vin, warehouse = warehouses[0] }) => receive(order, vin, warehouse, done));
    },
  });
}
