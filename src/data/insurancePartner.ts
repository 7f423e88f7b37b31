import { inject } from '@angular/core';
import { refuse } from '#api/answers';
import { path } from '#api/client';
import { getInsuranceAccessToken } from '#api/identity';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';
import { openPage } from '#services/navigation/openPage';
import { appConfig } from '#settings/config';

/**
 * Opens the insurance partner's web app: the start page for a car with `vin` (also with an empty one), else the quick quote. Create it in a
 * field. Nothing opens if the user has left the page before the token comes.
 */
export function insurancePartner(isWanted: () => boolean): (vin?: string) => Promise<void> {
  const loading = inject(LoadingService);
  return async vin => {
    try {
      const answer = await loading.during(getInsuranceAccessToken(), '');
      const token = !refuse(answer) && answer.data?.accessToken;
      if (token && isWanted()) {
        const route = vin === undefined ? path`fuzzyQuote?token=${token}` : path`home?token=${token}&vin=${vin}`;
        openPage(`${appConfig.insurancePartner}salesHelper/index.html#/salesHelper/${route}`);
      }
    } catch (failure) {
      toast.error(failure);
    }
  };
}
