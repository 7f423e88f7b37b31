import { UserGender } from '#services/codes';
import { refuse, type Api } from '../api.ts';
import { menuOf } from '../menu.ts';
import type { World } from '../world.ts';

/** The data that the app loads at the sign-in and keeps during the session. */
export function session(api: Api, world: World) {
  api.get('/api/v1/user/stores', ({ person }) =>
    Object.keys(person.roles).map((code, index) => ({
      code, name: world.stores.find(store => store.code === code)?.name, level: '1', select: index === 0,
    })));

  api.get('/api/v1/user', ({ person, store }) => ({
    unionId: person.unionId, name: person.name, tel: person.phone, icon: person.picture, gender: person.woman ? UserGender.female : UserGender.male,
    idCard: person.idCard, postName: person.post, wxNickName: person.name, status: person.status,
    dealerName: store.name, dealerCode: store.code,
  }));

  api.post('/api/v1/person/dealer/:store/menus', ({ person, store, query }) =>
    query.resource === 'guideManual' ? { readGuideManual: person.guideRead } : menuOf(person, store));

  api.put('/api/v1/menu/resource/guideManual/actions/click', ({ person }) => {
    person.guideRead = true;
  });

  api.get('/api/v1/rongyun/token', ({ person }) => `demo-${person.unionId}`);

  api.get('/api/v1/user/permission', ({ roles }) =>
    (roles.includes('sales_manager') ? [{ actionCode: 'quorvel_potential_allot' }] : []));

  api.get('/api/v1/dealer/config/:store', ({ store, query }) => {
    const name = query.configName;
    return name === 'directStore' || name === 'enableNationalClueClean' ? String(store[name]) : refuse(404, `没有这个配置：${name}`);
  });

  api.get('/api/v1/getAllocation', ({ person, query }) => {
    const store = world.stores.find(({ code }) => code === query.dealerCode && person.roles[code]);
    return store ? store.deliveryRange : refuse(403, '您不在该门店任职');
  });
}
