import { RequestFailure, send, TIME_LIMIT } from '#services/http';
import { storedAccessToken } from '#services/session/sessionStore';
import { configConstants } from '#settings/config';

/** Ends the session on the sign-on server. Any answer with a success status means that it worked, and 401 that it has ended already. */
export const requestLogout = () =>
  send(`${configConstants.loginApi}auth/realms/vexa/protocol/openid-connect/logout`, {
    headers: { Authorization: storedAccessToken() ?? '' }, timeout: TIME_LIMIT,
  }).catch(failure => (failure instanceof RequestFailure && failure.status === 401 ? undefined : Promise.reject(failure)));
