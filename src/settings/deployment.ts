/**
 * The settings of one deployment: its mode, hosts, keys and client secrets. This is the demo's; a build
 * for another deployment puts a file of the same form in its place.
 */
export type Mode = 'prod' | 'uat' | 'sit';

const root = `${location.origin}/`;

export const deployment = {
  /** The demo back end names the mode in the page it serves. */
  mode: (document.documentElement.dataset['mode'] ?? 'uat') as Mode,

  loginApi: `${root}sso/`,
  baseUrl: `${root}assistant/`,
  mockedBaseUrl: `${root}mock/86/`,
  reportApiUrl: `${root}report/`,
  reportOdataUrl: `${root}report/`,
  reportVexaApiUrl: `${root}salemarket/`,
  reportVexaApiUrl2: `${root}test/sale-market/`,
  sipHost: `${root}sip/`,
  siteInspectionUrl: `${root}pages/inspection.html#/workList`,
  errorReportAddress: `${location.protocol}//00000000000000000000000000000000@${location.host}/2`,

  client_secret: '00000000-0000-4000-8000-000000000001',
  client_secret_phone: '00000000-0000-4000-8000-000000000002',
  client_secret_face: '00000000-0000-4000-8000-000000000003',
  client_secret_flash: '00000000-0000-4000-8000-000000000004',
  app_id_flash_android: 'demoand1',
  app_key_flash_android: 'demokeya',
  app_id_flash_ios: 'demoios1',
  app_key_flash_ios: 'demokeyi',
  RYKey: 'demomessaging',
  pushKey: '000000000000000000000000',
  locationKeyAndroid: '00000000000000000000000000000000',
  locationKeyIos: '00000000000000000000000000000000',
  updateKeyAndroid: '00000000000000000000000000000000000000',
  updateKeyIos: '00000000000000000000000000000000000000',

  /** The pictures of the map: `{z}`, `{x}` and `{y}` stand for zoom, column and row. */
  mapTiles: `${root}pages/map/{z}/{x}/{y}.svg`,

  /** Outside pages and files that the app opens or plays. */
  downloadPage: `${root}pages/download.html`,
  /** The course at which the training academy's app opens on iOS. */
  academyEntryCourseId: '3f6c1d7e-52b8-4a90-9e1d-7c04b8a6f215',
  communityHost: { prod: `${root}community/`, test: `${root}community-test/` },
  /** Where a store redeems customers' coupons. */
  couponPage: { prod: `${root}coupons/couponCancellation`, test: `${root}coupons-test/couponCancellation` },
  operationGuide: `${root}pages/guide.html`,
  insurancePartner: { prod: `${root}partner/`, test: `${root}partner-test/` },
  /** What developers try the phone's services with. */
  samples: {
    picture: `${root}assets/demo/car.jpg`, recording: `${root}assets/demo/recording.m4a`, page: `${root}pages/guide.html`,
    uploads: `${root}pages/uploads`,
  },
  leadSounds: { factory: `${root}sounds/factory-lead.mp3`, selfBuilt: `${root}sounds/self-built-lead.mp3` },
};
