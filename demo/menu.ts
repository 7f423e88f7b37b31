import type { Person, Role, Store, Switch } from './records.ts';

interface Entry {
  menuName: string;
  menuCode: string;
  submenu: Entry[];
}

const entry = (menuName: string, menuCode: string, ...submenu: Entry[]): Entry => ({ menuName, menuCode, submenu });

const kpis = [
  ['新增潜客成交率', 'potentialCloseDealRate'],
  ['新增到店成交率', 'closeDealRate'],
  ['新增线索到店率', 'firstArriveStoreWithClueRate'],
  ['新增线索有效率', 'clueEffectiveRate'],
  ['自然到店留档率', 'arriveStoreNaturallyWithRecordingRate'],
];

/** All entries. This is the menu of a sales manager. */
const tree: Entry[] = [
  entry('首页', 'home',
    entry('当月进展', 'monthProgress',
      entry('线索', 'monthlyclue'),
      entry('潜客', 'monthlypotential'),
      entry('客流', 'monthlyPassenger'),
      entry('试驾', 'monthlytestDrive'),
      entry('订单', 'monthlyOrder'),
      entry('成交', 'monthlySales'),
      entry('战败', 'monthlydefeatCheck')),
    entry('川桐学社', 'academy')),
  entry('办公', 'office',
    entry('潜客管理', 'potentialManagement',
      entry('线索认领', 'clueCollation'),
      entry('线索转化', 'clueTransformation'),
      entry('潜客跟进', 'potentialFollow'),
      entry('客流接待', 'passengerFlow'),
      entry('邀约到店', 'InvitationToStore'),
      entry('试乘试驾', 'testDrive'),
      entry('战败审核', 'defeatCheck'),
      entry('撞单审核', 'orderConflictCheck'),
      entry('线上订单', 'onlineOrder')),
    entry('销售管理', 'salesManagement',
      entry('订单任务', 'order'),
      entry('实销', 'deal'),
      entry('实销审核', 'actualSalesCheck'),
      entry('客户关怀', 'customerCare'),
      entry('车型介绍', 'carIntroduce'),
      entry('交车照片', 'delivery_picture'),
      entry('保险出单', 'insurance_issue'),
      entry('现场检核', 'site_inspection'),
      entry('分期订单', 'orderByStages'),
      entry('交车任务', 'deliveryTask'),
      entry('目标管理', 'targetManage'),
      entry('用户响应', 'userRespond')),
    entry('能力评估', 'coreKpi', ...kpis.map(([name, code]) => entry(name, code))),
    entry('车辆管理', 'carManagement',
      entry('调拨管理', 'vehicleTransferModule'),
      entry('移库管理', 'movelibManagement'),
      entry('库存管理', 'InventoryManagement'),
      entry('厂发收车', 'vehicleCollectionManagement'),
      entry('调拨收车', 'transferVehicleCollection'),
      entry('移库收车', 'movelibVehicleCollection'),
      entry('网点备案', 'recordedLocations'),
      entry('仓库备案', 'recordedWarehouse')),
    entry('人员管理', 'personManagement',
      entry('核心指标', 'coreKpi', ...kpis.map(([name, code]) => entry(name, `${code}Rank`))),
      entry('二级指标', '2ndKpi',
        entry('首客试驾率', 'testDriveRate'),
        entry('平均试驾时长', 'avgTestDriveDuration'),
        entry('平均试驾里程', 'avgTestDriveMileage'))),
    entry('学习记录', 'studyRecord')),
  entry('洞察', 'discern'),
  entry('聊天', 'chat'),
];

const managersOnly = ['defeatCheck', 'orderConflictCheck', 'actualSalesCheck', 'targetManage'];

/** The entries of users who are neither manager nor consultant. Groups without entries are left out. */
const few: Partial<Record<Role, string[]>> = {
  passenger_entertain: ['monthlyPassenger', 'passengerFlow', 'discern', 'chat'],
  sales_delivery: ['passengerFlow', 'deliveryTask', 'chat'],
  insurance_commissioner: ['insurance_issue', 'chat'],
  insurance_director: ['insurance_issue', 'chat'],
};

function only(entries: Entry[], codes: string[]): Entry[] {
  return entries
    .map(node => ({ ...node, submenu: only(node.submenu, codes) }))
    .filter(node => node.submenu.length || codes.includes(node.menuCode));
}

function without(entries: Entry[], codes: string[]): Entry[] {
  return entries.filter(node => !codes.includes(node.menuCode)).map(node => ({ ...node, submenu: without(node.submenu, codes) }));
}

function entriesOf(person: Person, roles: Role[]): Entry[] {
  const hidden = person.status === '4' ? ['personManagement'] : [];
  if (roles.includes('sales_manager')) {
    return without(tree, hidden);
  }
  if (roles.includes('sales_vehicle')) {
    return without(tree, [...managersOnly, ...hidden]);
  }
  return only(tree, roles.flatMap(role => few[role] ?? []));
}

const switches: Switch[] = ['franchiseStore', 'hasFaceFlow', 'enableReceptionAssign', 'testDriveAllocation', 'testDriveAllocationAll'];

/** The menu record of a person in a store. */
export function menuOf(person: Person, store: Store) {
  const roles = person.roles[store.code];
  const { idCardAuth, faceCollect, needFaceMatch } = person;
  return {
    roles,
    menuList: entriesOf(person, roles),
    dealerConfigs: switches.map(configName => ({ configName, configValue: String(store.on.includes(configName)) })),
    idCardAuth,
    faceCollect,
    needFaceMatch,
    personInfoComplete: idCardAuth && faceCollect,
  };
}
