import { appConfig } from '../app/config';
import { phone } from '../platform/phone';
import { storedStore, storedUserInfo } from './sessionStore';

interface Extension {
  exten: string;
  pass: string;
  fsurl: string;
  fsport: string | number;
}

/** Sets up the store's SIP call account (Android). Pages offer calls over it while `SIP` is stored. */
export async function setAccount(): Promise<void> {
  const { softphone } = phone.calls;
  const store = storedStore();
  const user = storedUserInfo();
  if (!softphone || !store || !user) {
    return;
  }
  const answer = await softphone.get(`${appConfig.sipHost}dov_edure/api/Extension/extens-get`, { salecode: store.code, key: user.tel });
  const { query } = JSON.parse(answer) as { query?: Extension };
  if (!query?.exten) {
    return;
  }
  const account = { extension: query.exten, password: query.pass, server: `${query.fsurl}:${query.fsport}` };
  await softphone.setAccount(account).catch((refusal: Error) => {
    if (refusal.message !== '已经登录过了') {
      throw refusal;
    }
  });
  localStorage.setItem('SIP', '成功');
  softphone.startService();
}

export async function unregisterAccount(): Promise<void> {
  const { softphone } = phone.calls;
  if (softphone) {
    await softphone.unregister();
    softphone.stopService();
    localStorage.removeItem('SIP');
  }
}
