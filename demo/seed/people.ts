import type { Dealer, Person, Role, Store } from '../records.ts';
import { idNumber } from './random.ts';

const ordinary = { directStore: false, enableNationalClueClean: false, deliveryRange: 0, asksForGroupCars: false };

export const stores: Store[] = [
  {
    ...ordinary, code: 'S01', name: '青禾店', city: '青禾市', county: '溪桥区',
    on: ['hasFaceFlow', 'enableReceptionAssign', 'testDriveAllocation'], deliveryRange: 1, asksForGroupCars: true,
  },
  {
    ...ordinary, code: 'S02', name: '云汀店', city: '云汀市', county: '汀南区',
    on: ['enableReceptionAssign', 'testDriveAllocation', 'testDriveAllocationAll'],
    directStore: true, enableNationalClueClean: true, deliveryRange: 2,
  },
  { ...ordinary, code: 'S03', name: '北屿店', city: '北屿市', county: '屿东区', on: ['franchiseStore', 'hasFaceFlow'] },
  { ...ordinary, code: 'S04', name: '松汀店', city: '北屿市', county: '松汀县', on: [] },
];

const posts: [Role, string][] = [
  ['sales_manager', '销售经理'],
  ['passenger_entertain', '前台接待'],
  ['sales_delivery', '交车专员'],
  ['insurance_director', '保险主管'],
  ['insurance_commissioner', '保险专员'],
  ['quorvel_clue_clean', '线索专员'],
  ['sales_testdrive', '试驾专员'],
  ['sales_vehicle', '销售顾问'],
  ['GROUPCAR_CUSTOMER_CONSULTANT', '大客户顾问'],
];

function person(unionId: number, name: string, gender: '男' | '女', roles: Person['roles'], more: Partial<Person> = {}): Person {
  const held = Object.values(roles)[0] ?? [];
  return {
    unionId, name, roles, password: 'demo', phone: `1380000${unionId}`, woman: gender === '女', status: '1',
    idCard: idNumber('19900101', unionId, gender), post: posts.find(([role]) => held.includes(role))?.[1] ?? '销售顾问',
    picture: `/pictures/face/${unionId}.svg`,
    idCardAuth: true, faceCollect: true, needFaceMatch: false, guideRead: false, seen: {}, ...more,
  };
}

/** The demo accounts, with a note on what each can be used for. */
export const accounts: Person[] = [
  person(7001, '林禾', '女', at('S01 S02 S03 S04', 'sales_vehicle'), { account: 'consultant' }),
  person(7002, '周岚', '女', {
    ...at('S01 S02', 'sales_manager', 'sales_vehicle'),
    ...at('S03', 'sales_vehicle'),
    ...at('S04', 'sales_manager', 'passenger_entertain'),
  }, { account: 'manager' }),
  person(7003, '何渡', '男', at('S01', 'sales_manager'), { account: 'director' }),
  person(7004, '许沅', '女', at('S01 S02 S03', 'passenger_entertain'), { account: 'frontdesk' }),
  person(7005, '孟舟', '男', at('S01', 'passenger_entertain', 'sales_vehicle'), { account: 'host' }),
  person(7006, '高屿', '男', at('S01 S02', 'sales_delivery'), { account: 'delivery' }),
  person(7007, '乔黎', '女', at('S01', 'insurance_commissioner'), { account: 'insurer' }),
  person(7008, '方棣', '男', at('S01', 'insurance_director'), { account: 'insurehead' }),
  person(7009, '叶汀', '女', at('S01 S02', 'quorvel_clue_clean', 'quorvel_clue_invite', 'sales_vehicle'), { account: 'leads' }),
  person(7010, '江苇', '男', at('S01 S02 S03', 'sales_testdrive', 'sales_vehicle'), { account: 'testdrive' }),
  person(7011, '柏苒', '女', at('S01', 'sales_vehicle'), { account: 'newcomer', picture: '', idCardAuth: false, faceCollect: false }),
  person(7012, '秦莳', '女', at('S01', 'sales_vehicle'), { account: 'facecheck', needFaceMatch: true }),
  person(7013, '罗溪', '男', at('S01', 'sales_vehicle'), { account: 'limited', status: '4' }),
];

function at(codes: string, ...roles: Role[]): Person['roles'] {
  return Object.fromEntries(codes.split(' ').map(code => [code, roles]));
}

/** Ten more in each store, who never sign in. */
const crew: Role[] = [
  'sales_vehicle', 'sales_vehicle', 'sales_vehicle',
  'sales_delivery', 'sales_delivery', 'sales_delivery',
  'sales_testdrive', 'sales_testdrive',
  'GROUPCAR_CUSTOMER_CONSULTANT', 'GROUPCAR_CUSTOMER_CONSULTANT',
];
const crewNames = [
  '沈芷 韩澈 陆苓 严松 唐桉 薛桐 程野 姜禾 卢溯 傅宁',
  '苏槿 白川 秦淮 钟岳 于澜 贺青 戴萱 丁汶 康佑 岑楠',
  '顾榆 田牧 宋湄 莫恒 文绮 侯亭 黎昕 左岸 章栩 易安',
  '俞蓝 冯朔 庄瑶 龙霁 温言 石磊 洪霏 柯远 毛桦 盛夏',
];

export const people: Person[] = [
  ...accounts,
  ...stores.flatMap(({ code }, row) =>
    crewNames[row].split(' ').map((name, column) =>
      person(7100 + row * 10 + column, name, column % 2 ? '男' : '女', at(code, crew[column])))),
];

/** A store's consultants. The first one has the longest lists. */
export const consultantsOf = (code: string) => people.filter(({ roles }) => roles[code]?.includes('sales_vehicle'));

/**
 * The owners for the records of one kind, one for each record. In S01 the first consultant gets `count` records, in other stores
 * a quarter of that. The second consultant gets a quarter of the first one's, and all others get one.
 */
export function owners(count: number): { store: string; consultant: number }[] {
  return stores.flatMap(({ code }) => {
    const own = code === 'S01' ? count : Math.ceil(count / 4);
    const shares = [own, Math.ceil(own / 4)];
    return consultantsOf(code).flatMap(({ unionId }, row) =>
      Array.from({ length: shares[row] ?? 1 }, () => ({ store: code, consultant: unionId })));
  });
}

const places = '晴川 石桥 望岭 柳泉 白沙 长滩 松岗 云梯 南浦 新塘'.split(' ');

/** The stores, and 40 dealers elsewhere. */
export const dealers: Dealer[] = [
  ...stores.map(({ code, name }) => ({ code, name })),
  ...Array.from({ length: 40 }, (_, row) => ({ code: `D${101 + row}`, name: `${places[row % 10]}${'一二三四'[Math.floor(row / 10)]}店` })),
];
