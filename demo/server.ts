import { existsSync } from 'node:fs';
import { networkInterfaces } from 'node:os';
import { join } from 'node:path';
import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { createApi, readBody, type Step } from './api.ts';
import { createControl } from './control.ts';
import { filesOf } from './files.ts';
import { outsideRoutes } from './outside.ts';
import { createPhones } from './phone.ts';
import { pictureRoutes } from './pictures.ts';
import { academy } from './routes/academy.ts';
import { care } from './routes/care.ts';
import { collisions } from './routes/collisions.ts';
import { contracts } from './routes/contracts.ts';
import { customers } from './routes/customers.ts';
import { defeats } from './routes/defeats.ts';
import { deliveries } from './routes/deliveries.ts';
import { employees } from './routes/employees.ts';
import { filings } from './routes/filings.ts';
import { followUps } from './routes/followUps.ts';
import { identity } from './routes/identity.ts';
import { insight } from './routes/insight.ts';
import { insurance } from './routes/insurance.ts';
import { invitations } from './routes/invitations.ts';
import { leads } from './routes/leads.ts';
import { lookups } from './routes/lookups.ts';
import { messages } from './routes/messages.ts';
import { month } from './routes/month.ts';
import { my } from './routes/my.ts';
import { matching } from './routes/matching.ts';
import { orders } from './routes/orders.ts';
import { performance } from './routes/performance.ts';
import { profiles } from './routes/profiles.ts';
import { receptions } from './routes/receptions.ts';
import { sales } from './routes/sales.ts';
import { session } from './routes/session.ts';
import { signing } from './routes/signing.ts';
import { stock } from './routes/stock.ts';
import { testDrives } from './routes/testDrives.ts';
import { transfers } from './routes/transfers.ts';
import { workbench } from './routes/workbench.ts';
import { workOrders } from './routes/workOrders.ts';
import { accounts } from './seed/people.ts';
import { createSignOn } from './signOn.ts';
import { createWorld } from './world.ts';

export interface ServerOptions {
  /** 0 takes a free one. */
  port?: number;
  mode?: 'uat' | 'prod' | 'sit';
  /** Folder of the built app. */
  app?: string;
}

const here = import.meta.dirname;

/** This machine's address for phones in the same network. */
const network = Object.values(networkInterfaces()).flat().find(address => address?.family === 'IPv4' && !address.internal)?.address;

/** Larger than any real upload: a recording of an hour takes less. */
const LARGEST = 100 * 2 ** 20;

const numbers = Object.fromEntries(accounts.map(({ account, phone }) => [account, phone]));

const areas = [
  session,
  identity,
  lookups,
  workbench,
  academy,
  stock,
  transfers,
  filings,
  customers,
  profiles,
  followUps,
  employees,
  receptions,
  testDrives,
  signing,
  leads,
  insight,
  orders,
  contracts,
  matching,
  deliveries,
  insurance,
  sales,
  defeats,
  performance,
  collisions,
  invitations,
  care,
  my,
  messages,
  month,
  workOrders,
];

/** Serves the built app with a demo world of its own. */
export async function startServer({ port = 0, mode = 'uat', app = join(here, '../dist') }: ServerOptions = {}) {
  if (!existsSync(join(app, 'index.html'))) {
    throw new Error('There is no built app to serve: npm run build');
  }
  const world = createWorld();
  const phones = createPhones(world);
  const signOn = createSignOn(world, phones);
  const steps = new Map<string, Step>();
  const control = createControl(steps);
  control.routes.put('/tokenLife', async c => {
    signOn.tokenLife = Number((await readBody(c.req.raw)).seconds);
    return c.json(null);
  });
  const api = createApi(world, signOn.userOf, areas, steps);

  const site = new Hono();
  site.use(bodyLimit({ maxSize: LARGEST }));
  site.route('/demo/phone', phones.routes);
  site.route('/demo', control.routes);
  site.use(control.intercept);
  site.route('/sso', signOn.routes);
  site.route('/assistant', api);
  site.route('/pictures', pictureRoutes(world, network));
  site.route('/', outsideRoutes(world, signOn.userOf));
  site.get('/frame/*', filesOf(join(here, 'frame'), '/frame'));
  site.get('*', filesOf(app, '', page =>
    page.replace('<html', `<html data-mode="${mode}"`)
      .replace('<head>', `<head><script src="/frame/start.js" data-numbers='${JSON.stringify(numbers)}'></script>`)));

  return new Promise<{ url: string; networkUrl?: string; close(): Promise<void> }>((resolve, reject) => {
    const server = serve({ fetch: site.fetch, port }, info =>
      resolve({
        url: `http://localhost:${info.port}/`,
        networkUrl: network && `http://${network}:${info.port}/`,
        close: () => new Promise(closed => {
          server.close(() => closed());
          if ('closeAllConnections' in server) {
            server.closeAllConnections();
          }
        }),
      }));
    server.once('error', reject);
  });
}
