import { join } from 'node:path';
import { Hono } from 'hono';
import { readBody } from './api.ts';
import { filesOf } from './files.ts';
import { keepPicture, readPicture } from './pictures.ts';
import { melody } from './sounds.ts';
import type { World } from './world.ts';

/** What belongs to others in real life: the web pages that the app opens, the call service, the lead sounds. */
export function outsideRoutes(world: World): Hono {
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
  routes.get('/pages/portraits/:id', c => c.json(world.customers.find(({ id }) => id === c.req.param('id'))?.labels ?? []));
  routes.get('/pages/*', filesOf(pages, '/pages'));
  routes.get('/partner/*', filesOf(join(pages, 'partner'), '/partner'));
  routes.get('/partner-test/*', filesOf(join(pages, 'partner'), '/partner-test'));

  routes.get('/sip/dov_edure/api/Extension/extens-get', c => {
    const { salecode = '', key } = c.req.query();
    const person = world.people.find(({ phone, roles }) => phone === key && Object.hasOwn(roles, salecode));
    return c.json(person ? { query: { exten: String(person.unionId), pass: 'demo', fsurl: 'sip.demo.example', fsport: '5060' } } : {});
  });

  const sound = (path: string, notes: number[]) => {
    const file = melody(notes);
    routes.get(path, c => c.body(file, 200, { 'Content-Type': 'audio/wav' }));
  };
  sound('/sounds/factory-lead.mp3', [523, 659, 784, 1047]);
  sound('/sounds/self-built-lead.mp3', [784, 523, 784]);
  return routes;
}
