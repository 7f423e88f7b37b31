import { RequestFailure, send, TIME_LIMIT } from '#services/http';
import { storedAccessToken } from '#services/session/sessionStore';
import { configConstants } from '#settings/config';

/** Whether the session has ended: with any answer of success, which need not be a record, and with 401, if it had ended before. */
const hasEnded = ({ status }: RequestFailure) => (status >= 200 && status < 300) || status === 401;

/** Ends the session on the sign-on server. */
export const requestLogout = () =>
  send(`${configConstants.loginApi}auth/realms/vexa/protocol/openid-connect/logout`, {
    headers: { Authorization: storedAccessToken() ?? '' }, timeout: TIME_LIMIT,
  }).catch(failure => (failure instanceof RequestFailure && hasEnded(failure) ? undefined : Promise.reject(failure)));
