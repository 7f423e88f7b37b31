import { randomUUID } from 'node:crypto';
import type { MessageOptions } from '#api/messages';
import { MessageType } from '#services/codes';
import { now } from './clock.ts';
import type { World } from './world.ts';

/** Sends a system message: 2 a customer handed over, 3 a defeat to audit, 4 refused, 5 a sale to audit, 6 passed, 7 a car to deliver. */
export function tell(world: World, to: number, format: 2 | 3 | 4 | 5 | 6 | 7, options: MessageOptions) {
  world.messages.push({ id: randomUUID(), to, type: MessageType.system, createdAt: now(), format, options: { createTime: Date.now(), ...options } });
}

export function tellManagers(world: World, store: string, format: 3 | 5, options: MessageOptions) {
  world.people.filter(({ roles }) => roles[store]?.includes('sales_manager')).forEach(({ unionId }) => tell(world, unionId, format, options));
}
