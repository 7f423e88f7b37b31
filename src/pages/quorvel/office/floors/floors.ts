import type { PlainPage } from '#services/navigation/pageStack';
import type { MenuEntry } from '#services/session/sessionStore';

/** In the manager view a sales manager can only view records; in the personal view they work as a consultant. */
export type View = 'manager' | 'personal';

interface Item {
  label: string;
  /** The item's code in the user's menu. Without one the menu is searched for the label. */
  code?: string;
  /** The only view that has the item. By default both have it. */
  only?: View;
  /** Also shows in the manager view if the menu doesn't contain it. */
  always?: true;
  /** In the manager view the entry always shows, and opens the team view of this area in place of the page. */
  menuType?: string;
}

export interface Entry extends Item {
  icon: string;
  /** The code of the entry's count, if it differs from the one in the menu. */
  badge?: string;
  /** The page that a tap opens. Entries without one are handled by the office page itself. */
  page?: PlainPage;
  /** Hidden for users with the status "4". */
  notStatus4?: true;
}

interface Floor extends Item {
  entries: Entry[];
  /** Shows even if it has no entries in the menu. */
  bare?: true;
}

const FLOORS: Floor[] = [
  {
    label: '潜客管理',
    entries: [
      { label: '线索认领', code: 'clueCollation', page: 'ClueClaim', only: 'personal', icon: 'assets/sales-icon/claim-icon.png' },
      { label: '线索转化', code: 'clueTransformation', page: 'CluesIntoPage', menuType: 'CLUE_WASH', icon: 'assets/sales-icon/clues_into.png' },
      {
        label: '潜客跟进', code: 'potentialFollow', page: 'PotentialCustomerFollowPage', menuType: 'POTENTIAL_CUSTOMER',
        icon: 'assets/sales-icon/latent_customer_follow_up.png',
      },
      {
        label: '客流接待', code: 'passengerFlow', page: 'PassengerFlowReception', menuType: 'PASSENGER_FLOW_RECEPTION', notStatus4: true,
        icon: 'assets/sales-icon/passenger_flow_reception.png',
      },
      {
        label: '邀约到店', code: 'InvitationToStore', page: 'InvitationsToShopPage', menuType: 'INVITATIONS_TO_SHOP',
        icon: 'assets/sales-icon/to_shop.png',
      },
      {
        label: '试乘试驾', code: 'testDrive', page: 'TestDriveRecordPage', menuType: 'TEST_DRIVE_RECORD',
        icon: 'assets/sales-icon/test-drive-icon.png',
      },
      { label: '战败审核', code: 'defeatCheck', page: 'FailAuditPage', only: 'personal', icon: 'assets/sales-icon/fail-reviewed.png' },
      {
        label: '撞单审核', code: 'orderConflictCheck', page: 'RepeatConsultantPage', only: 'personal',
        icon: 'assets/sales-icon/collision-sheet-reviewed.png',
      },
      { label: '线上订单', code: 'onlineOrder', page: 'OnlineOrderListPage', only: 'personal', icon: 'assets/sales-icon/onlinOrder-icon.png' },
    ],
  },
  {
    label: '销售管理',
    entries: [
      { label: '订单任务', code: 'order', page: 'OrderPage', menuType: 'ORDER', notStatus4: true, icon: 'assets/sales-icon/order1.png' },
      {
        label: '实销', badge: 'deal', page: 'ActualSalesPage', menuType: 'ACTUAL_SALES', notStatus4: true,
        icon: 'assets/sales-icon/deal.png',
      },
      {
        label: '实销审核', badge: 'actualSalesCheck', page: 'SalesAuditPage', only: 'personal',
        icon: 'assets/sales-icon/actual-sales-reviewed.png',
      },
      {
        label: '客户关怀', badge: 'customerCare', page: 'CustomerCarePage', menuType: 'CUSTOMER_TASK',
        icon: 'assets/sales-icon/customerCare.png',
      },
      { label: '车型介绍', code: 'carIntroduce', only: 'personal', icon: 'assets/sales-icon/car-icon.png' },
      {
        label: '交车照片', code: 'delivery_picture', page: 'DeliveryPicturePage', only: 'personal',
        icon: 'assets/sales-icon/deliveryPicture.png',
      },
      { label: '保险出单', code: 'insurance_issue', page: 'InsurancePage', always: true, icon: 'assets/sales-icon/insurance-icon.png' },
      { label: '现场检核', code: 'site_inspection', only: 'personal', icon: 'assets/sales-icon/site-inspection-icon.png' },
      {
        label: '分期订单', code: 'orderByStages', page: 'OrderByStagesPage', only: 'personal',
        icon: 'assets/sales-icon/order-by-stages-icon.png',
      },
      { label: '交车任务', code: 'deliveryTask', page: 'DeliveryTaskPage', only: 'personal', icon: 'assets/sales-icon/delivery-icon.png' },
      { label: '目标管理', code: 'targetManage', page: 'TargetManagePage', icon: 'assets/sales-icon/target-manage.png' },
      { label: '用户响应', code: 'userRespond', page: 'RespondPage', icon: 'assets/sales-icon/feedback-icon.png' },
    ],
  },
  { label: '能力评估', code: 'coreKpi', only: 'personal', entries: [] },
  {
    label: '车辆管理',
    code: 'carManagement',
    always: true,
    entries: [
      { label: '调拨管理', code: 'vehicleTransferModule', page: 'AllocationSearchPage', icon: 'assets/car-manage-icon/diaobo.png' },
      { label: '移库管理', code: 'movelibManagement', page: 'MoveLibSearchPage', icon: 'assets/car-manage-icon/yiku.png' },
      { label: '库存管理', code: 'InventoryManagement', page: 'StockViewPage', icon: 'assets/car-manage-icon/kucun.png' },
      { label: '厂发收车', code: 'vehicleCollectionManagement', page: 'WaybillOrderPage', icon: 'assets/car-manage-icon/shouche.png' },
      {
        label: '调拨收车', code: 'transferVehicleCollection', page: 'AllocationCompletePage',
        icon: 'assets/car-manage-icon/diaoboshouche.png',
      },
      { label: '移库收车', code: 'movelibVehicleCollection', page: 'MoveLibCompletePage', icon: 'assets/car-manage-icon/yikushouche.png' },
      { label: '网点备案', code: 'recordedLocations', page: 'BranchesRecordPage', icon: 'assets/car-manage-icon/wangdianbeian.png' },
      { label: '仓库备案', code: 'recordedWarehouse', page: 'WarehouseRecordsPage', icon: 'assets/car-manage-icon/cangkubeian.png' },
    ],
  },
  {
    label: '人员管理',
    bare: true,
    only: 'manager',
    entries: [{ label: 'KPI', page: 'KpiRankPage', always: true, icon: 'assets/sales-icon/kpi.png' }],
  },
  { label: '学习记录', bare: true, only: 'personal', entries: [] },
];

/** The floors of a view, with the entries that the user's menu has below "办公". */
export function floorsOf(menu: MenuEntry[], view: View, status?: string) {
  const isShown = ({ only = view, always, menuType }: Item, granted: boolean) =>
    only === view && (granted || (view === 'manager' && !!(always ?? menuType)));
  return FLOORS.flatMap(floor => {
    const nodes = menu.filter(grants(floor)).filter(node => floor.bare || node.submenu?.length);
    const submenu = nodes.flatMap(node => node.submenu ?? []);
    const entries = floor.entries.filter(entry =>
      isShown(entry, submenu.some(grants(entry))) && !(entry.notStatus4 && status === '4'));
    return isShown(floor, nodes.length > 0) ? [{ label: floor.label, submenu, entries }] : [];
  });
}

const grants = ({ label, code }: Item) => (node: MenuEntry) => (code ? node.menuCode === code : node.menuName === label);
