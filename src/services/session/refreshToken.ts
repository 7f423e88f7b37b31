import { inject, Injectable } from '@angular/core';
import { configConstants } from '#settings/config';
import { oneAtATime } from '../dialogs/oneAtATime';
import { AppEvents } from '../events';
import { formBody, RequestFailure, send, TIME_LIMIT } from '../http';
import { clearSession, saveAccessToken, saveRefreshToken, storedAccessToken, storedRefreshToken } from './sessionStore';

/** The answer of the sign-on server's token endpoint. */
export interface TokenAnswer {
  access_token?: string;
  refresh_token?: string;
}

export interface TokenClaims {
  unionId: string;
  /** Seconds since 1970. */
  exp: number;
}

/** The claims of an access token, or nothing if the text isn't one. The user's id has too many digits for a number, so it is read as text. */
export function tokenClaims(token: string | null): TokenClaims | undefined {
  try {
    const body = (token ?? '').split('.')[1].replaceAll('-', '+').replaceAll('_', '/');
    return JSON.parse(atob(body).replace(/("unionId"\s*:\s*)(\d+)/, '$1"$2"')) as TokenClaims;
  } catch {
    return undefined;
  }
}

/** The token is renewed once it has no more than three hours left. */
const RENEW_BELOW = 10_800;

@Injectable({ providedIn: 'root' })
export class RefreshTokenProvider {
  private readonly events = inject(AppEvents);

  refreshToken(): void {
    const claims = tokenClaims(storedAccessToken());
    if (!claims) {
      this.endSession();
      return;
    }
    localStorage.setItem('unionId', claims.unionId);
    const left = claims.exp - Math.floor(Date.now() / 1000);
    if (left < 0) {
      this.endSession();
    } else if (left <= RENEW_BELOW) {
      void this.renew(storedRefreshToken() ?? '');
    }
  }

  /** One at a time, since the server may take a refresh token only once. The answer counts only for the session that asked for it. */
  private readonly renew = oneAtATime(async (sent: string) => {
    try {
      const answer = await send<TokenAnswer>(`${configConstants.loginApi}auth/realms/vexa/protocol/openid-connect/token`, {
        method: 'post',
        headers: {
          'Content-Type': 'application/x-www-form-urlencoded',
          Authorization: `Basic ${btoa(`${configConstants.client_id}:${configConstants.client_secret}`)}`,
        },
        body: formBody({ grant_type: 'refresh_token', refresh_token: sent }),
        timeout: TIME_LIMIT,
      });
      if (answer?.access_token && storedRefreshToken() === sent) {
        saveAccessToken(answer.access_token);
        if (answer.refresh_token) {
          saveRefreshToken(answer.refresh_token);
        }
      }
    } catch (failure) {
      // other failures may be over soon, and the token may be valid for hours: the next run tries again
      const refused = failure instanceof RequestFailure && failure.status >= 400 && failure.status < 500;
      if (refused && storedRefreshToken() === sent) {
        this.events.publish('loginRoot');
      }
    }
  });

  private endSession(): void {
    clearSession();
    this.events.publish('loginRoot');
  }
}
