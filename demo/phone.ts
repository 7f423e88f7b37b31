import { Hono } from 'hono';
import { streamSSE } from 'hono/streaming';
import type { PhoneEvent } from '#platform/demoControls';
import { VehicleLock } from '#services/codes';
import { readBody } from './api.ts';
import { createChats, type Chats } from './chats.ts';
import { keepPicture, readPicture } from './pictures.ts';
import type { World } from './world.ts';

interface Registration {
  /** Id of the user whose notifications this phone gets. */
  alias: string;
  /** The connections to this phone, one for each browser window. */
  lines: Set<(event: PhoneEvent) => void>;
  /** Events that came while the phone wasn't connected. */
  waiting: PhoneEvent[];
}

const chatCalls: Record<string, (chats: Chats, asked: Record<string, never>) => unknown> = {
  conversations: (chats, { count }) => chats.conversations(count),
  history: (chats, { targetId, before, count }) => chats.history(targetId, before, count),
  send: (chats, { targetId, type, content }) => chats.send(targetId, type, content),
};

/** Plays the phone network, the push service and the messaging service for the demo phones. */
export function createPhones(world: World) {
  const phones = new Map<string, Registration>();
  const chatsByUser = new Map<string, Chats>();
  const routes = new Hono();

  function phoneOf(id: string): Registration {
    const phone = phones.get(id) ?? { alias: '', lines: new Set(), waiting: [] };
    phones.set(id, phone);
    return phone;
  }

  function deliver({ lines, waiting }: Registration, event: PhoneEvent) {
    if (lines.size) {
      lines.forEach(send => send(event));
    } else {
      waiting.push(event);
    }
  }

  /** Sends an event to all phones of a user, except the one with the registration id `except`. */
  function push(unionId: number | string, event: PhoneEvent, except?: string) {
    phones.forEach((phone, id) => phone.alias === String(unionId) && id !== except && deliver(phone, event));
  }

  /** Every demo phone shows every SMS, so that one phone is enough to try all accounts. */
  function pushToNumber(number: string, text: string) {
    const reachable = [...phones.values()].filter(({ lines }) => lines.size);
    reachable.forEach(phone => deliver(phone, { sms: text, to: number }));
    if (!reachable.length) {
      console.log(`SMS to ${number}: ${text}`);
    }
  }

  routes.put('/version', async c => {
    const { latest, force } = await readBody(c.req.raw);
    world.appVersion = { latest: String(latest), force: !!force };
    return c.json(null);
  });

  /** Sample codes for the phone's scanner. */
  routes.get('/codes', c => {
    const vins = (lock: number, name: string) =>
      world.cars.filter(car => car.store === 'S01' && car.lock === lock).slice(0, 3).map(({ vin }) => ({ name, text: vin }));
    const coupons = world.coupons.filter(({ redeemedAt }) => !redeemedAt).map(({ code }) => ({ name: '优惠券', text: code }));
    return c.json([...vins(VehicleLock.onTheWay, '在途车辆'), ...vins(VehicleLock.free, '在库车辆'), ...coupons]);
  });

  routes.post('/chat/:call', async c => {
    const user = world.people.find(({ account, unionId }) => account && c.req.header('Authorization') === `demo-${unionId}`);
    if (!user) {
      return c.json(null, 401);
    }
    const { unionId } = user;
    const asked = await readBody(c.req.raw);
    const call = c.req.param('call');
    if (call === 'connect' || call === 'token') {
      return c.json(String(unionId));
    }
    if (call === 'picture') {
      const picture = readPicture(asked.data);
      return picture ? c.json(keepPicture(world, picture)) : c.json(null, 400);
    }
    const chats = chatsByUser.get(String(unionId)) ?? createChats(message => push(unionId, { chat: message }));
    chatsByUser.set(String(unionId), chats);
    return Object.hasOwn(chatCalls, call) ? c.json(chatCalls[call](chats, asked as Record<string, never>) ?? null) : c.notFound();
  });

  routes.put('/:id/alias', async c => {
    const { alias = '' } = await readBody(c.req.raw);
    phoneOf(c.req.param('id')).alias = String(alias);
    return c.json(alias);
  });

  routes.get('/:id/events', c =>
    streamSSE(c, async stream => {
      const phone = phoneOf(c.req.param('id'));
      const send = (event: PhoneEvent) => void stream.writeSSE({ data: JSON.stringify(event) });
      phone.lines.add(send);
      phone.waiting.splice(0).forEach(send);
      await new Promise<void>(closed => stream.onAbort(closed));
      phone.lines.delete(send);
    }));

  return { routes, push, pushToNumber };
}
