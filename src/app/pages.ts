/*
 * Maps page names to functions that load their modules, and builds from that table the list of
 * entries with address, priority and loader. Building the list loads no page by itself: a page
 * class is obtained when an entry's `load` runs, either for a single page or through `loadAll`,
 * which goes through the whole list in two rounds. Each successful `load` also records the class
 * in a shared weak map, and `nameOf` reads that map to get from a class back to its name. A class
 * is therefore unknown to `nameOf` until its entry has been loaded once.
 */
import { Type } from '@angular/core';
import * as home from '#pages/quorvel/home/home';
import * as signIn from '#pages/quorvel/s-login/s-login';
import * as tabs from '#pages/quorvel/tabs/tabs';
import type { PageName } from '#services/navigation/pageStack';

/**
 * All pages by name. Each module exports its page under that name. The pages of the first view are part of the main bundle, since
 * loading them one after another would delay it.
 */
export const modules = {
  // pages/quorvel/
  ChatPage: () => import('#pages/quorvel/chat/chat'),
  // The import sits inside a function, so the module is fetched when the loader is called and not
  // when this table is evaluated. The path is written out as a literal because a bundler has to
  // see it to split the page into its own chunk; a path put together from the name at run time
  // would not give it that.
  DiscernPage: () => import('#pages/quorvel/discern/discern'),
  // Hands out the namespace that the static import at the top has already brought in. The `async`
  // wrapper gives it the same promise shape as the `import()` entries, so `load` needs no special
  // case for it.
  HomePage: async () => home,
  MyPage: () => import('#pages/quorvel/my/my'),
  // The general rule would turn this name into "sOffice". The entry in `SEGMENTS` replaces that
  // with "office".
  SOfficePage: () => import('#pages/quorvel/office/office'),
  RegisterPage: () => import('#pages/quorvel/register/register'),
  // Without its entry in `SEGMENTS` the address would be "sTabs" instead of "tabs". Changing this
  // to `import()` while the static import stays would not move the page out of the main bundle.
  STabsPage: async () => tabs,
  // Its address "s-login" comes from `SEGMENTS`, as lowering the first letter and cutting "Page"
  // would give "sLogin".
  SLoginPage: async () => signIn,
  // pages/quorvel/chat/
  AddressBookPage1: () => import('#pages/quorvel/chat/addressBook1/addressBook1'),
  // Here "Page" ends the name and is cut, which gives "addressBook". In `AddressBookPage1` the
  // digit stands last, so nothing would be cut and the result would be "addressBookPage1"; that is
  // why `SEGMENTS` sets "addressBook1" for it.
  AddressBookPage: () => import('#pages/quorvel/chat/addressBook/addressBook'),
  BusinessNoticePage: () => import('#pages/quorvel/chat/businessNotice/businessNotice'),
  DetailsPage: () => import('#pages/quorvel/chat/details/details'),
  MessageListPage: () => import('#pages/quorvel/chat/messageList/messageList'),
  // The address "problemFeeback" is derived from this key, so the spelling counts: renaming the
  // key changes the address too, and the module has to export its class under the new name.
  ProblemFeebackPage: () => import('#pages/quorvel/chat/problemFeeback/problemFeeback'),
  TongClubPage: () => import('#pages/quorvel/chat/tongClub/tongClub'),
  TestDriveOrderPage: () => import('#pages/quorvel/chat/testDriveOrder/testDriveOrder'),
  SystemMessagePage: () => import('#pages/quorvel/chat/systemMessage/systemMessage'),
  // pages/quorvel/discern/
  ConsultantListPage: () => import('#pages/quorvel/discern/consultantList/consultantList'),
  SalesFunnelPage: () => import('#pages/quorvel/discern/salesFunnel/salesFunnel'),
  // pages/quorvel/discern/salesFunnel/
  FunnelFilterPage: () => import('#pages/quorvel/discern/salesFunnel/funnelFilter/funnelFilter'),
  // pages/quorvel/home/
  DemoPage: () => import('#pages/quorvel/home/demo/demo'),
  // Loaded on demand although it is listed in `HIGH`: the priority only puts it in the first round
  // of `loadAll` and doesn't make it part of the main bundle.
  StartPage: () => import('#pages/quorvel/home/start/start'),
  TransitionDemoPage: () => import('#pages/quorvel/home/transitionDemo/transitionDemo'),
  // pages/quorvel/home/demo/
  CallPage: () => import('#pages/quorvel/home/demo/call/call'),
  // pages/quorvel/my/
  BussinessCardPage: () => import('#pages/quorvel/my/bussiness-card/bussiness-card'),
  EnterpriseWechatPage: () => import('#pages/quorvel/my/enterpriseWechat/enterpriseWechat'),
  FeedbackPage: () => import('#pages/quorvel/my/feedback/feedback'),
  // Addresses with hyphens can't come from the general rule, which changes only the first letter
  // and the ending and would give "idCardCenter". A page with such an address needs its own line
  // in `SEGMENTS`.
  IdCardCenterPage: () => import('#pages/quorvel/my/id-card-center/id-card-center'),
  IdManagementCenterPage: () => import('#pages/quorvel/my/id-management-center/id-management-center'),
  PersonalInfoPage: () => import('#pages/quorvel/my/personal-info/personal-info'),
  PortraitScanPage: () => import('#pages/quorvel/my/portrait-scan/portrait-scan'),
  ScanWriteOffPage: () => import('#pages/quorvel/my/scan-write-off/scan-write-off'),
  PhotographPage: () => import('#pages/quorvel/my/photograph/photograph'),
  SettingPage: () => import('#pages/quorvel/my/setting/setting'),
  StoreListPage: () => import('#pages/quorvel/my/store-list/store-list'),
  VersionPage: () => import('#pages/quorvel/my/version/version'),
  // pages/quorvel/my/bussiness-card/
  SharePage: () => import('#pages/quorvel/my/bussiness-card/share/share'),
  // pages/quorvel/my/feedback/
  FbStoreListPage: () => import('#pages/quorvel/my/feedback/fb-store-list'),
  // This module lies directly in the feedback folder, without a folder of its own. The import path
  // has no influence on the address, which is looked up or derived from the key alone.
  GoodFeedbackPage: () => import('#pages/quorvel/my/feedback/good-feedback'),
  MyFeedbackPage: () => import('#pages/quorvel/my/feedback/my-feedback'),
  OptimizePage: () => import('#pages/quorvel/my/feedback/optimize'),
  // pages/quorvel/my/version/
  VersionHistoryPage: () => import('#pages/quorvel/my/version/version-history/version-history'),
  // pages/quorvel/office/
  ActualSalesPage: () => import('#pages/quorvel/office/actualSales/actualSales'),
  AddTestDriveRecordPage: () => import('#pages/quorvel/office/addTestDriveRecord/addTestDriveRecord'),
  ChoosePhotoPage: () => import('#pages/quorvel/office/choosePhoto/choosePhoto'),
  AuditingDetailPage: () => import('#pages/quorvel/office/auditingDetail/auditingDetail'),
  // A key without the ending "Page" is allowed: the replacement then finds nothing to cut and the
  // address is "clueClaim".
  ClueClaim: () => import('#pages/quorvel/office/clueClaim/clueClaim'),
  CluesIntoPage: () => import('#pages/quorvel/office/cluesInto/cluesInto'),
  ClueWashPage: () => import('#pages/quorvel/office/clueWash/clueWash'),
  CompositeScorePage: () => import('#pages/quorvel/office/compositeScore/compositeScore'),
  CustomerCarePage: () => import('#pages/quorvel/office/customerCare/customerCare'),
  DefeatModelPage: () => import('#pages/quorvel/office/defeatModel/defeatModel'),
  DeliveryPicturePage: () => import('#pages/quorvel/office/deliveryPicture/deliveryPicture'),
  DemandAnalysiisPage: () => import('#pages/quorvel/office/demandAnalysiis/demandAnalysiis'),
  FailAuditPage: () => import('#pages/quorvel/office/failAudit/failAudit'),
  InsurancePage: () => import('#pages/quorvel/office/insurance/insurance'),
  GaodelocationPage: () => import('#pages/quorvel/office/gaodelocation/gaodelocation'),
  InvitationsToShopPage: () => import('#pages/quorvel/office/invitationsToShop/invitationsToShop'),
  KpiRankPage: () => import('#pages/quorvel/office/kpiRank/kpiRank'),
  ManagerTestDriveRecordPage: () => import('#pages/quorvel/office/managerTestDriveRecord/managerTestDriveRecord'),
  ManageViewPage: () => import('#pages/quorvel/office/manageView/manageView'),
  MarketingFunnelPage: () => import('#pages/quorvel/office/marketingFunnel/marketingFunnel'),
  ModelSelectionPage: () => import('#pages/quorvel/office/modelSelection/modelSelection'),
  // Belongs to the first round of `loadAll`, while the similarly named `OnlineOrderPage` is left
  // for the second. `HIGH` compares whole names, so neither entry affects the other.
  OnlineOrderListPage: () => import('#pages/quorvel/office/onlineOrderList/onlineOrderList'),
  OrderPage: () => import('#pages/quorvel/office/order/order/order'),
  // `HIGH` has to list this page exactly as it is keyed here, without "Page" at the end.
  PassengerFlowReception: () => import('#pages/quorvel/office/passengerFlowReception/passengerFlowReception'),
  PotentialCustomerFollowPage: () => import('#pages/quorvel/office/potentialCustomerFollow/potentialCustomerFollow'),
  QuotedPage: () => import('#pages/quorvel/office/quoted/quoted'),
  RelevanceCustomerPage: () => import('#pages/quorvel/office/relevanceCustomer/relevanceCustomer'),
  RepeatConsultantPage: () => import('#pages/quorvel/office/repeatConsultant/repeatConsultant'),
  SalesAuditPage: () => import('#pages/quorvel/office/salesAudit/salesAudit'),
  RespondPage: () => import('#pages/quorvel/office/respond/respond'),
  ScreenViewPage: () => import('#pages/quorvel/office/screenView/screenView'),
  SignaturePage: () => import('#pages/quorvel/office/signature/signature'),
  TargetManagePage: () => import('#pages/quorvel/office/target-manage/target-manage'),
  TestDriveCommentPage: () => import('#pages/quorvel/office/testDriveComment/testDriveComment'),
  TestDriveDetailPage: () => import('#pages/quorvel/office/testDriveDetail/testDriveDetail'),
  TestDriveRecordPage: () => import('#pages/quorvel/office/testDriveRecord/testDriveRecord'),
  TestDriveSearchCarPage: () => import('#pages/quorvel/office/testDriveSearchCar/testDriveSearchCar'),
  // pages/quorvel/office/clueWash/
  ClueAddressList: () => import('#pages/quorvel/office/clueWash/clueAddressList/clueAddressList'),
  ClueFollowRecord: () => import('#pages/quorvel/office/clueWash/clueFollowRecord/clueFollowRecord'),
  SneakDistributePage: () => import('#pages/quorvel/office/clueWash/sneakDistribute/sneakDistribute'),
  // pages/quorvel/office/cluesInto/
  CreateCluePage: () => import('#pages/quorvel/office/cluesInto/createClue/createClue'),
  // pages/quorvel/office/customerCare/
  CustomerCareDetailsPage: () => import('#pages/quorvel/office/customerCare/customerCareDetails/customerCareDetails'),
  // pages/quorvel/office/customerCare/customerCareDetails/
  AddCustomerCareRecordPage: () => import('#pages/quorvel/office/customerCare/customerCareDetails/addCustomerCareRecord/addCustomerCareRecord'),
  // pages/quorvel/office/deliveryPicture/
  BindCustomerPage: () => import('#pages/quorvel/office/deliveryPicture/bindCustomer/bindCustomer'),
  PictureInfoPage: () => import('#pages/quorvel/office/deliveryPicture/pictureInfo/pictureInfo'),
  // pages/quorvel/office/insurance/
  OfflineGuaranteePage: () => import('#pages/quorvel/office/insurance/offlineGuarantee/offlineGuarantee'),
  // pages/quorvel/office/kpiRank/
  KpiExplainPage: () => import('#pages/quorvel/office/kpiRank/kpiExplain/kpiExplain'),
  // pages/quorvel/office/monthProgress/
  MpCluePage: () => import('#pages/quorvel/office/monthProgress/mpClue/mpClue'),
  MpOrderPage: () => import('#pages/quorvel/office/monthProgress/mpOrder/mpOrder'),
  MpFailAuditPage: () => import('#pages/quorvel/office/monthProgress/mpFailAudit/mpFailAudit'),
  MpPassengerFlowReceptionPage: () => import('#pages/quorvel/office/monthProgress/mpPassengerFlowReception/mpPassengerFlowReception'),
  MpPotentialCustomerPage: () => import('#pages/quorvel/office/monthProgress/mpPotentialCustomer/mpPotentialCustomer'),
  MpSalesAuditPage: () => import('#pages/quorvel/office/monthProgress/mpSalesAudit/mpSalesAudit'),
  // pages/quorvel/office/order/
  BuyCarOpinonPage: () => import('#pages/quorvel/office/order/buyCarOpinon/buyCarOpinon'),
  CarInfoPage: () => import('#pages/quorvel/office/order/carInfo/carInfo'),
  ActualSalesInfoPage: () => import('#pages/quorvel/office/order/actualSalesInfo/actualSalesInfo'),
  CreateOrderPage: () => import('#pages/quorvel/office/order/createOrder/createOrder'),
  DeliveryConfirmationPage: () => import('#pages/quorvel/office/order/deliveryConfirmation/deliveryConfirmation'),
  DeliveryPersonPage: () => import('#pages/quorvel/office/order/deliveryPerson/deliveryPerson'),
  DeliveryTaskPage: () => import('#pages/quorvel/office/order/deliveryTask/deliveryTask'),
  OnlineOrderPage: () => import('#pages/quorvel/office/order/onlineOrder/onlineOrder'),
  OrderAgreementPage: () => import('#pages/quorvel/office/order/orderAgreement/orderAgreement'),
  OrderByStagesPage: () => import('#pages/quorvel/office/order/orderByStages/orderByStages'),
  PurchaseContractPage: () => import('#pages/quorvel/office/order/purchaseContract/purchaseContract'),
  // Gives the address "orderDetails". A further key `OrderDetails` would give the same one, since
  // the ending "Page" is dropped, so two keys must not differ in that ending alone.
  OrderDetailsPage: () => import('#pages/quorvel/office/order/orderDetails/orderDetails'),
  // The general rule lowers just the first letter and would give "vIN", hence the entry "VIN" in
  // `SEGMENTS`.
  VINPage: () => import('#pages/quorvel/office/order/VIN/VIN'),
  // pages/quorvel/office/order/orderByStages/
  StageProressPage: () => import('#pages/quorvel/office/order/orderByStages/stageProress/stageProress'),
  ShotFapiaoPage: () => import('#pages/quorvel/office/order/orderByStages/shotFapiao/shotFapiao'),
  UploadFapiaoPage: () => import('#pages/quorvel/office/order/orderByStages/uploadFapiao/uploadFapiao'),
  // pages/quorvel/office/passengerFlowReception/
  AddressList: () => import('#pages/quorvel/office/passengerFlowReception/addressList/addressList'),
  CreatePotential: () => import('#pages/quorvel/office/passengerFlowReception/createPotential/createPotential'),
  FlowDetails: () => import('#pages/quorvel/office/passengerFlowReception/flowDetails/flowDetails'),
  HistoryPassengerPage: () => import('#pages/quorvel/office/passengerFlowReception/historyPassenger/historyPassenger'),
  ReceptionWaysPage: () => import('#pages/quorvel/office/passengerFlowReception/receptionWays/receptionWays'),
  // pages/quorvel/office/passengerFlowReception/flowDetails/
  FaceUpdate: () => import('#pages/quorvel/office/passengerFlowReception/flowDetails/faceUpdate/faceUpdate'),
  // pages/quorvel/office/potentialCustomerFollow/
  CustomerDetails: () => import('#pages/quorvel/office/potentialCustomerFollow/customerDetails/customerDetails'),
  // pages/quorvel/office/potentialCustomerFollow/customerDetails/
  AddRecord: () => import('#pages/quorvel/office/potentialCustomerFollow/customerDetails/addRecord/addRecord'),
  CustomerPortrail: () => import('#pages/quorvel/office/potentialCustomerFollow/customerDetails/customerPortrail/customerPortrail'),
  EditPotential: () => import('#pages/quorvel/office/potentialCustomerFollow/customerDetails/editPotential/editPotential'),
  FollowRecord: () => import('#pages/quorvel/office/potentialCustomerFollow/customerDetails/followRecord/followRecord'),
  WechatRecordPage: () => import('#pages/quorvel/office/potentialCustomerFollow/customerDetails/wechatRecord/wechatRecord'),
  // pages/quorvel/office/potentialCustomerFollow/customerDetails/editPotential/
  PotentialDetails: () => import('#pages/quorvel/office/potentialCustomerFollow/customerDetails/editPotential/potentialDetails/potentialDetails'),
  // pages/quorvel/office/respond/
  QuestionHistoryPage: () => import('#pages/quorvel/office/respond/questionHistory/questionHistory'),
  QuestionDetailsPage: () => import('#pages/quorvel/office/respond/questionDetails/questionDetails'),
  // pages/quorvel/office/warehouse/
  BranchesRecordPage: () => import('#pages/quorvel/office/warehouse/branchesRecord/branchesRecord'),
  StockViewPage: () => import('#pages/quorvel/office/warehouse/stockView/stockView'),
  WarehouseRecordsPage: () => import('#pages/quorvel/office/warehouse/warehouseRecords/warehouseRecords'),
  WaybillOrderPage: () => import('#pages/quorvel/office/warehouse/waybillOrder/waybillOrder'),
  // pages/quorvel/office/warehouse/stockView/
  StockViewDetailPage: () => import('#pages/quorvel/office/warehouse/stockView/stockViewDetail/stockViewDetail'),
  // pages/quorvel/office/warehouse/allocation/
  AllocationApplyPage: () => import('#pages/quorvel/office/warehouse/allocation/allocationApply/allocationApply'),
  AllocationCompletePage: () => import('#pages/quorvel/office/warehouse/allocation/allocationComplete/allocationComplete'),
  AllocationSearchPage: () => import('#pages/quorvel/office/warehouse/allocation/allocationSearch/allocationSearch'),
  // pages/quorvel/office/warehouse/allocation/allocationApply/
  SelectCarPage: () => import('#pages/quorvel/office/warehouse/allocation/allocationApply/selectCar/selectCar'),
  SelectDealerPage: () => import('#pages/quorvel/office/warehouse/allocation/allocationApply/selectDealer/selectDealer'),
  // pages/quorvel/office/warehouse/allocation/allocationComplete/
  CompleteDetailPage: () => import('#pages/quorvel/office/warehouse/allocation/allocationComplete/completeDetail/completeDetail'),
  // pages/quorvel/office/warehouse/moveLib/
  MoveLibApplyPage: () => import('#pages/quorvel/office/warehouse/moveLib/moveLibApply/moveLibApply'),
  MoveLibCompletePage: () => import('#pages/quorvel/office/warehouse/moveLib/moveLibComplete/moveLibComplete'),
  MoveLibSearchPage: () => import('#pages/quorvel/office/warehouse/moveLib/moveLibSearch/moveLibSearch'),
  // pages/quorvel/office/warehouse/moveLib/moveLibApply/
  MoveSelectCarPage: () => import('#pages/quorvel/office/warehouse/moveLib/moveLibApply/moveSelectCar/moveSelectCar'),
  // Addresses don't contain the folders above a page. Only the prefix in the name keeps
  // "moveSelectDealer" apart from the "selectDealer" of the allocation pages.
  MoveSelectDealerPage: () => import('#pages/quorvel/office/warehouse/moveLib/moveLibApply/moveSelectDealer/moveSelectDealer'),
  // pages/quorvel/office/warehouse/moveLib/moveLibComplete/
  MoveCompleteDetailPage: () => import('#pages/quorvel/office/warehouse/moveLib/moveLibComplete/moveCompleteDetail/movecCompleteDetail'),
  // pages/quorvel/s-login/
  FaceLoginPage: () => import('#pages/quorvel/s-login/face-login/face-login'),
};

/** Loaded first once the app has started. */
const HIGH: PageName[] = [
  'SLoginPage', 'StartPage', 'STabsPage', 'HomePage', 'SOfficePage', 'DiscernPage', 'ChatPage', 'MyPage',
  'PotentialCustomerFollowPage', 'PassengerFlowReception', 'OnlineOrderListPage', 'MpCluePage',
  'MpPotentialCustomerPage', 'MpPassengerFlowReceptionPage',
];

/** Addresses that can't be derived from the name. */
const SEGMENTS: Partial<Record<PageName, string>> = {
  BussinessCardPage: 'bussiness-card',
  GoodFeedbackPage: 'good-feedback',
  MyFeedbackPage: 'my-feedback',
  IdCardCenterPage: 'id-card-center',
  IdManagementCenterPage: 'id-management-center',
  PersonalInfoPage: 'personal-info',
  PortraitScanPage: 'portrait-scan',
  ScanWriteOffPage: 'scan-write-off',
  StoreListPage: 'store-list',
  VersionHistoryPage: 'version-history',
  TargetManagePage: 'target-manage',
  FaceLoginPage: 'face-login',
  SLoginPage: 's-login',
  SOfficePage: 'office',
  STabsPage: 'tabs',
  VINPage: 'VIN',
  AddressBookPage1: 'addressBook1',
  MoveCompleteDetailPage: 'movecCompleteDetail',
};

/**
 * One page as seen by code that needs its address or class without knowing where its module lies.
 */
export interface PageEntry {
  name: PageName;
  /** The page's address within the app. */
  segment: string;
  /**
   * Decides the round of `loadAll` in which the page is loaded. It has no effect on a direct call
   * of `load`.
   */
  priority: 'high' | 'low';
  /**
   * Resolves to the page class itself, not to its module, and rejects if the module can't be
   * loaded. It may be called repeatedly: a module that has been loaded is not evaluated again, so
   * the same class comes back.
   */
  load(): Promise<Type<unknown>>;
}

/** The compiler sees here whether each module exports its page under the name that it has in the table. */
const loaders: { [Name in PageName]: () => Promise<Record<Name, Type<unknown>>> } = modules;
/**
 * Filled by `load` alone. The keys are held weakly, so an entry here doesn't keep a class in
 * memory.
 */
const names = new WeakMap<Type<unknown>, PageName>();
/**
 * Returns undefined for a class whose `load` has not finished, even if its module is already in
 * the main bundle, and for a class that is no page of this table.
 */
export const nameOf = (page: Type<unknown>) => names.get(page);

/**
 * `Object.keys` returns plain strings, hence the cast. The entries keep the order of the table.
 * For example, `KpiRankPage` has no entry in `SEGMENTS` and isn't in `HIGH`, so it becomes the
 * segment "kpiRank" with the priority "low".
 */
export const pages: PageEntry[] = (Object.keys(modules) as PageName[]).map(name => ({
  name,
  segment: SEGMENTS[name] ?? name[0].toLowerCase() + name.slice(1).replace(/Page$/, ''),
  priority: HIGH.includes(name) ? 'high' : 'low',
  load: async () => {
    // With `name` being any of the page names, the compiler can't tell which module it gets and
    // would refuse the lookup, so the cast treats the module as if it had all names. The declared
    // type of `loaders` is what guarantees the export.
    const page = ((await loaders[name]()) as Record<PageName, Type<unknown>>)[name];
    // Done before the class is returned, so whoever receives a page from `load` can pass it to
    // `nameOf` at once. Loading again writes the same pair.
    names.set(page, name);
    return page;
  },
}));

/** Loads all page modules in the background, those of priority "high" first. Failures only show when the user opens the page. */
export async function loadAll(): Promise<void> {
  // The order of this array is the order of loading. Its elements are typed as plain strings, so a
  // misspelt priority would compile and simply match no page.
  for (const priority of ['high', 'low']) {
    // The pages of one round load in parallel, and the `await` holds back the "low" round until
    // every "high" page has either loaded or failed. `allSettled` doesn't reject, so one failed
    // page stops neither its own round nor the next; with `Promise.all` the first failure would
    // end the loop.
    await Promise.allSettled(pages.filter(page => page.priority === priority).map(page => page.load()));
  }
}
