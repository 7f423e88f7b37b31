import { phone } from '#platform/phone';
import { appConfig } from '#settings/config';

export interface Credentials {
  /** The fields of the token request, in this order. */
  form: Record<string, string>;
  /** Message for the user if the server refuses them. */
  refusal: string;
}

const { client_id, client_secret } = appConfig;
const none = { grant_type: 'password', username: '', password: '', client_id, client_secret, smsUUID: '', phone: '', smsCode: '' };

export function passwordOf(username: string, password: string): Credentials {
  return { form: { ...none, username, password }, refusal: '用户名或密码输入错误' };
}

export function smsCodeOf(number: string, smsUUID: string, smsCode: string): Credentials {
  const client = { client_id: appConfig.client_id_phone, client_secret: appConfig.client_secret_phone };
  return { form: { ...none, ...client, smsUUID, phone: number, smsCode }, refusal: '验证码不正确或过期！' };
}

/** With a token by which the carrier confirms the phone's number. */
export function oneTapOf(token: string): Credentials {
  const ios = phone.kind === 'ios';
  return {
    form: {
      grant_type: 'password',
      client_id: appConfig.client_id_flash,
      client_secret: appConfig.client_secret_flash,
      token,
      appId: ios ? appConfig.app_id_flash_ios : appConfig.app_id_flash_android,
      appKey: ios ? appConfig.app_key_flash_ios : appConfig.app_key_flash_android,
    },
    refusal: '手机号不存在，请更换登录方式!',
  };
}

export function faceOf(image: string): Credentials {
  return {
    form: { grant_type: 'password', image, client_id: appConfig.client_id_face, client_secret: appConfig.client_secret_face },
    refusal: '人脸验证失败，请使用其他登录方式并更新人脸！',
  };
}
