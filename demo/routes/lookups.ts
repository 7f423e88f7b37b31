import { refuse, type Api } from '../api.ts';
import { keepPicture, readPicture } from '../pictures.ts';
import { platforms } from '../seed/customers.ts';
import { regions } from '../seed/regions.ts';
import type { World } from '../world.ts';

/** What pages of several areas ask for. */
export function lookups(api: Api, world: World) {
  api.get('/api/v1/dealer/employeesNew', ({ query }) => {
    const roles = (query.roles ?? '').split(',');
    const groups = (query.dealerCodes ?? '').split(',').map(dealerCode => ({
      dealerCode,
      info: world.people
        .filter(person => person.roles[dealerCode]?.some(role => roles.includes(role)))
        .map(({ unionId, name, post }) => ({ unionId, userName: name, postName: post, dealerCode })),
    }));
    return query.isContainMe === 'true' ? groups.flatMap(({ info }) => info) : groups;
  });

  api.get('/api/v1/onlineOrder/platformList', () => platforms.map(name => ({ name })));

  api.get('/api/v1/region/regions', () => regions);

  api.get('/api/v1/getAccessToken', ({ person }) => `demo-insurance-${person.unionId}`);

  api.post('/api/v1/files/type/base64/upload', ({ body }) => ({
    objectUrl: keepPicture(world, readPicture(body.content) ?? refuse(400, '图片无法识别')),
  }));
}
