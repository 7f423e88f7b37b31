import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Hono } from 'hono';
import { readBody, textsOf } from './api.ts';
import { now } from './clock.ts';
import { filesOf } from './files.ts';
import { keepPicture, readPicture } from './pictures.ts';
import type { Person } from './records.ts';
import { melody } from './sounds.ts';
import type { World } from './world.ts';

/** Stands in for services of others: the web pages that the app opens, the call service, the sounds of new leads. */
export function outsideRoutes(world: World, userOf: (token?: string) => Person | undefined): Hono {
  const routes = new Hono();
  const pages = join(import.meta.dirname, 'pages');

  routes.get('/pages/inspections', c => {
    const open = world.inspections.filter(({ store, done }) => store === c.req.query('dealerCode') && !done);
    return c.json(open);
  });
  routes.post('/pages/inspections/:id', async c => {
    const inspection = world.inspections.find(({ id }) => id === c.req.param('id'));
    const picture = readPicture((await readBody(c.req.raw)).base64);
    if (!inspection || !picture) {
      return c.body(null, 400);
    }
    inspection.picture = keepPicture(world, picture);
    inspection.done = true;
    return c.body(null, 204);
  });
  routes.post('/pages/uploads', async c => {
    const { file } = await readBody(c.req.raw);
    return c.body(null, file instanceof File && file.size ? 200 : 400);
  });
  routes.get('/pages/portraits/:id', c => c.json(world.customers.find(({ id }) => id === c.req.param('id'))?.labels ?? []));
  routes.get('/pages/*', filesOf(pages, '/pages'));
  routes.get('/partner/*', filesOf(join(pages, 'partner'), '/partner'));
  routes.get('/partner-test/*', filesOf(join(pages, 'partner'), '/partner-test'));
  routes.get('/community/*', filesOf(join(pages, 'community'), '/community'));
  routes.get('/community-test/*', filesOf(join(pages, 'community'), '/community-test'));

  for (const site of ['/coupons', '/coupons-test']) {
    routes.get(`${site}/couponCancellation`, async c => c.html(await readFile(join(pages, 'coupon.html'), 'utf8')));
    routes.post(`${site}/redeem`, async c => {
      const { wtoken, code } = textsOf(await readBody(c.req.raw));
      const coupon = world.coupons.find(entry => entry.code === code);
      if (!userOf(wtoken)) {
        return c.json({ told: '登录已失效，请从桐桐助手重新进入' });
      }
      if (!coupon) {
        return c.json({ told: '没有找到这张优惠券' });
      }
      const told = coupon.redeemedAt ? `已于${coupon.redeemedAt}核销过` : '核销成功';
      coupon.redeemedAt ??= now();
      return c.json({ told, coupon });
    });
  }

  routes.get('/sip/dov_edure/api/Extension/extens-get', c => {
    const { salecode = '', key } = c.req.query();
    const person = world.people.find(({ phone, roles }) => phone === key && Object.hasOwn(roles, salecode));
    return c.json(person ? { query: { exten: String(person.unionId), pass: 'demo', fsurl: 'sip.demo.example', fsport: '5060' } } : {});
  });

  routes.get('/pages/map/:z/:x/:y', c => c.body(mapTile(Number(c.req.param('x')), parseInt(c.req.param('y'))), 200, { 'Content-Type': 'image/svg+xml' }));

  const sound = (path: string, notes: number[]) => {
    const file = melody(notes);
    routes.get(path, c => c.body(file, 200, { 'Content-Type': 'audio/wav' }));
  };
  sound('/sounds/factory-lead.mp3', [523, 659, 784, 1047]);
  sound('/sounds/self-built-lead.mp3', [784, 523, 784]);
  return routes;
}

/** A piece of a town: blocks with streets between them, a park and a pond here and there. */
function mapTile(x: number, y: number): string {
  const blocks = [0, 1, 2, 3].map(place => {
    const [column, row] = [place % 2, place >> 1];
    const fill = ['#ebe7df', '#e6e2d8', '#efebe3', '#cfe5c4', '#ebe7df', '#e6e2d8', '#bcdcf0'][(x * 5 + y * 3 + place * 2) % 7];
    return `<rect x="${8 + column * 128}" y="${8 + row * 128}" width="112" height="112" rx="6" fill="${fill}"/>`;
  });
  const avenue = y % 3 ? '' : '<path fill="#fbe3a1" d="M0 122h256v12H0z"/>';
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256"><path fill="#fff" d="M0 0h256v256H0z"/>${blocks.join('')}${avenue}</svg>`;
}
