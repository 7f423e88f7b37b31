import { appConfig } from '#settings/config';
import { PlainRequest, RequestFailure, send } from '../http';
import { storedReportToken } from '../session/sessionStore';

/** Sends a request to the report service with its token, or to an absolute address without. Nothing in the app needs it. */
export async function reportInterceptor<T>(address: string, request: PlainRequest = {}): Promise<T> {
  const absolute = address.startsWith('http');
  const root = /^odata\/db/i.test(address) ? appConfig.reportOdataUrl : appConfig.reportApiUrl;
  const signed = { ...request, headers: { ...request.headers, Authorization: `Bearer ${storedReportToken() ?? ''}` } };
  try {
    return await send<T>(absolute ? address : root + address, absolute ? request : signed);
  } catch (failure) {
    if (failure instanceof RequestFailure && failure.status === 0) {
      const message = '网络异常，请检查网络';
      Object.assign(failure, { message, Message: message });
    }
    throw failure;
  }
}
