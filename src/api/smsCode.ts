import { send, TIME_LIMIT } from '#services/http';
import { configConstants } from '#settings/config';
import { type ApiResponse, path } from './client';

/** Requests to the sign-on server about codes that it sends by SMS. They need no session. */
function ask<T>(method: string, address: string, client_id: string, body?: object): Promise<ApiResponse<T>> {
  return send(`${configConstants.loginApi}user/api/smsCode/${address}`, { method, headers: { client_id }, body, timeout: TIME_LIMIT });
}

export const requestSmsCode = (phone: string) =>
  ask<{ smsUUID?: string } | null>('get', path`${phone}`, configConstants.client_id_phone);

export const checkSmsCode = (phone: string, smsUUID: string, smsCode: string) =>
  ask('post', path`${phone}/verify`, configConstants.client_id, { smsUUID, smsCode, phone });

/** Sets a new password once the code of the request `smsUUID` has been checked. */
export const updatePassword = (phone: string, smsUUID: string, password: string, againPassword: string) =>
  ask('put', path`updatePassword/${phone}`, configConstants.client_id, { smsUUID, phone, password, againPassword });
