import type { Code } from '#services/codeDictionaries';
import { type SessionMenu, type StoreEntry, storedStore, type UserInfo } from '#services/session/sessionStore';
import { get, path, post } from './client';
import type { RecognisedWords } from './lookups';

export const getUserInfo = () => get<UserInfo>('api/v1/user');

export const getUserStores = () => get<StoreEntry[]>('api/v1/user/stores');

/** What the user may see in a store. */
export const getDealerMenus = (
  dealerCode: string, latitude: number | null, longitude: number | null, udid: string, roleCode?: string,
) => {
  const url = path`api/v1/person/dealer/${dealerCode}/menus?latitude=${latitude}&longitude=${longitude}&udid=${udid}`;
  return post<SessionMenu>(roleCode ? url + path`&roleCode=${roleCode}` : url, { dealerCode });
};

export const getDirectStoreConfig = (dealerCode: string) =>
  get<string | boolean>(path`api/v1/dealer/config/${dealerCode}`, { configName: 'directStore' });

/** Whether a store, by default the selected one, washes leads for the whole country. */
export const getNationalClueCleanConfig = (dealerCode = storedStore()?.code) =>
  get<string | boolean>(path`api/v1/dealer/config/${dealerCode}`, { configName: 'enableNationalClueClean' });

export const getDeliveryRange = (dealerCode: string) => get<Code>('api/v1/getAllocation', { dealerCode });

/** Verifies the user by the portrait side of the ID card. */
export const authenticateIdCard = (idCardSide: string, imageOfBase64Encode: string) =>
  post<RecognisedWords>('api/v1/person/idcard/_auth', { idCardSide, imageOfBase64Encode });

/** Stores the user's face picture. */
export const collectFace = (imgOfBase64: string, recommendedNameSuffix: string) =>
  post('api/v1/face/collect', { imgOfBase64, recommendedNameSuffix });

/** Compares the user's stored picture with a live one. */
export const matchFace = (imageUrl: string, imageBase64: string) => {
  const now = Date.now();
  const face = (image: string, image_type: string, position: number) => ({
    face_type: 'LIVE',
    height: 300,
    image,
    image_type,
    liveness_control: 'NONE',
    quality_control: 'NONE',
    recommendedNameSuffix: `${now}${position}.jpg`,
    width: 300,
  });
  return post('api/v1/face/match', { faceMatchDtoList: [face(imageUrl, 'URL', 1), face(imageBase64, 'BASE64', 2)] });
};

export const getOnlineOrderPlatformList = () => get<{ name: string }[]>('api/v1/onlineOrder/platformList');

/** Token for the quoting page of the insurance partner. */
export const getInsuranceAccessToken = () => get<{ accessToken?: string }>('api/v1/getAccessToken');
