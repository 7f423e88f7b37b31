import { day } from '../clock.ts';
import type { CareRecord, CareTask, Invitation } from '../records.ts';
import { customers, invitations } from './customers.ts';
import { sales } from './sales.ts';

/** Some invitations have no day yet. */
invitations.forEach((invitation, row) => (invitation.undated = row % 4 === 1));

/** Some customers were won back after a defeat. */
customers.filter(({ followOn }, row) => followOn && row % 7 === 2).forEach(customer => (customer.formerLevel = customer.level));

/** Past invitations of customers who came, and of others who didn't and so have to be followed up. */
const came = customers.filter(({ firstVisitAt }) => firstVisitAt && firstVisitAt < day()).map(customer => ({ customer, at: customer.firstVisitAt! }));
const missed = customers.filter(({ followOn }) => followOn && followOn < day()).filter((_, row) => row % 2)
  .map((customer, row) => ({ customer, at: `${day(-1 - (row % 9))} 10:00:00` }));

invitations.push(...[came, missed].flatMap((earlier, kind) => earlier.map(({ customer, at }, row): Invitation => ({
  id: String(710_001 + kind * 1000 + row), store: customer.store, consultant: customer.consultant, customer: customer.id, at,
  state: kind ? '待接待' : '已到店',
}))));

/** Days from the purchase to each stage. */
export const spans = [1, 7, 60, 335];
/** Days from today to the stage that comes next. */
const due = [0, -1, 0, 1, 0, 9, 0];
const comments = ['客户说用车很顺手', '已提醒首保时间', '', '客户反映胎噪偏大，已约到店检查', '电话未接通，已发短信'];
const materials = ['/assets/demo/recording.m4a', '/assets/demo/car.jpg', '/assets/demo/licence.jpg', undefined, '/assets/demo/car.jpg'];

export const careTasks: CareTask[] = sales.filter(({ audit }) => audit === 'passed').map(({ store, consultant, customer, vin }, row) => {
  const next = row % 8 === 7 ? spans.length : row % 4;
  const stages = spans.map((span, place): CareTask['stages'][number] => ({
    dueOn: day(due[row % due.length] - (spans[next] ?? 400) + span),
    status: place < next ? ((row + place) % 3 ? 3 : 4) : place === next && row % 3 === 0 ? 2 : 1,
  }));
  const records = stages.flatMap(({ status, dueOn }, place): CareRecord[] => {
    const turn = (row + place) % 5;
    return status === 2 || status === 3 ? [{
      at: `${dueOn < day() ? dueOn : day(-1)} 10:${10 + turn}:00`, way: turn + 1, stage: place, satisfied: ['4', '5', '3', '1', '0'][turn],
      material: materials[turn], comment: comments[turn],
    }] : [];
  });
  return { id: String(600_001 + row), store, consultant, customer, vin, stages, records };
});

/** Some buyers use the customers' app. */
customers.filter(({ id }) => careTasks.some(({ customer }) => customer === id)).forEach((buyer, row) => {
  buyer.userId = row % 3 ? buyer.userId : `c-${buyer.id}`;
});

/** Some calls have a picture, not a recording. */
const called = careTasks.flatMap(({ records }) => records).filter(({ way }) => way === 1);
called[1].material = '/assets/demo/car.jpg';
