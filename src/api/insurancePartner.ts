import { appConfig } from '#app/config';
import { ToastService } from '#services/questions/toast';
import { openPage } from '#services/ways/openPage';
import { getInsuranceAccessToken } from './identity';
import { refuse } from './shared/answers';
import { path } from './shared/client';

const toast = new ToastService();

/**
 * Opens the insurance partner's web app: the quick quote, or, with a `vin`, which may be empty, the start page for that car.
 * Nothing opens if the user has gone on by the time the token comes.
 */
export async function openInsurancePartner(isWanted: () => boolean, vin?: string): Promise<void> {
  try {
    const answer = await getInsuranceAccessToken();
    const token = !refuse(answer) && answer.data?.accessToken;
    if (token && isWanted()) {
      const route = vin === undefined ? path`fuzzyQuote?token=${token}` : path`home?token=${token}&vin=${vin}`;
      openPage(`${appConfig.insurancePartner}salesHelper/index.html#/salesHelper/${route}`);
    }
  } catch (failure) {
    toast.error(failure);
  }
}
