import { version } from '../../package.json';
import { deployment } from './deployment';
import { otherApps } from './otherApps';

/** The app's settings, fixed when it is built. Hosts, keys and secrets come from the deployment. */
export const appConfig = {
  mode: deployment.mode,
  mock: false,
  /** Sends the stored `backendTestTag` with the main client's requests. */
  backend_test_tag: false,
  client_id: 'quorvel',
  client_secret: deployment.client_secret,
  client_id_phone: 'quorvel_phone',
  client_secret_phone: deployment.client_secret_phone,
  client_id_face: 'quorvel_face',
  client_secret_face: deployment.client_secret_face,
  client_id_flash: 'quorvel_flash',
  client_secret_flash: deployment.client_secret_flash,
  app_id_flash_android: deployment.app_id_flash_android,
  app_key_flash_android: deployment.app_key_flash_android,
  app_id_flash_ios: deployment.app_id_flash_ios,
  app_key_flash_ios: deployment.app_key_flash_ios,
  /** Root of the sign-on server. */
  loginApi: deployment.loginApi,
  /** Root of the API. */
  baseUrl: deployment.baseUrl,
  mockedBaseUrl: deployment.mockedBaseUrl,
  reportApiUrl: deployment.reportApiUrl,
  reportOdataUrl: deployment.reportOdataUrl,
  reportVexaApiUrl: deployment.reportVexaApiUrl,
  reportVexaApiUrl2: deployment.reportVexaApiUrl2,
  endpoint: 'api/',
  defaultOnly: true,
  RYKey: deployment.RYKey,
  sipHost: deployment.sipHost,
  mapTiles: deployment.mapTiles,
  siteInspectionUrl: deployment.siteInspectionUrl,
  errorReportAddress: deployment.errorReportAddress,
  nativeApp: {
    id: 'com.vexa.newQuorvel',
    version,
    push: { APP_KEY: deployment.pushKey },
    location: { ANDROID_API_KEY: deployment.locationKeyAndroid, IOS_API_KEY: deployment.locationKeyIos },
    oneTap: { ANDROID_APP_KEY: deployment.app_id_flash_android, IOS_APP_KEY: deployment.app_id_flash_ios },
  },
  OTA_DEPLOYMENT_KEY: { android: deployment.updateKeyAndroid, ios: deployment.updateKeyIos },
  androidttbId: otherApps.community.androidPackage,
  downloadPage: deployment.downloadPage,
  communityHost: deployment.mode === 'prod' ? deployment.communityHost.prod : deployment.communityHost.test,
  couponPage: deployment.mode === 'prod' ? deployment.couponPage.prod : deployment.couponPage.test,
  operationGuide: deployment.operationGuide,
  insurancePartner: deployment.mode === 'prod' ? deployment.insurancePartner.prod : deployment.insurancePartner.test,
  leadSounds: deployment.leadSounds,
  samples: deployment.samples,
  academyEntryCourseId: deployment.academyEntryCourseId,
} as const;

const {
  client_id, client_secret, client_id_phone, client_secret_phone, client_id_face, client_secret_face,
  client_id_flash, client_secret_flash, app_id_flash_android, app_key_flash_android, app_id_flash_ios,
  app_key_flash_ios, loginApi, reportApiUrl, reportOdataUrl, baseUrl, androidttbId, backend_test_tag,
} = appConfig;

export const configConstants = {
  client_id, client_secret, client_id_phone, client_secret_phone, client_id_face, client_secret_face,
  client_id_flash, client_secret_flash, app_id_flash_android, app_key_flash_android, app_id_flash_ios,
  app_key_flash_ios, loginApi, reportApiUrl, reportOdataUrl, baseUrl, androidttbId, backend_test_tag,
} as const;
