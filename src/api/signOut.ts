import { send } from '#services/http';
import { storedAccessToken } from '#services/session/sessionStore';
import { configConstants } from '#settings/config';

/** Ends the session on the sign-on server. Any answer with a success status means that it worked. */
export const requestLogout = () =>
  send(`${configConstants.loginApi}auth/realms/vexa/protocol/openid-connect/logout`, { headers: { Authorization: storedAccessToken() ?? '' } });
