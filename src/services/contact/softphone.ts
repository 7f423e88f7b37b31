/*
 * Registers the store's extension with the softphone and gives it up again. `setAccount` reads the
 * session, fetches the extension, registers it, and only then stores `SIP` and starts the service;
 * `unRegisterSIP` takes these back. The session is compared again after the fetch and after the
 * registration.
 */
import { phone, type Softphone } from '#platform/phone';
import { appConfig } from '#settings/config';
import { storedStore, storedUserInfo } from '../session/sessionStore';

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
  // another user may sign on before a step has ended
  const isStill = () => storedStore()?.code === store.code && storedUserInfo()?.tel === user.tel;
  const extension = await getSipExtension(softphone, store.code, user.tel);
  if (!extension?.exten || !isStill()) {
    return;
  }
  const account = { extension: extension.exten, password: extension.pass, server: `${extension.fsurl}:${extension.fsport}` };
  // The refusal that says the account is logged on already counts as success. The text must match
  // exactly; with another wording `SIP` stays unset.
  const accepted = await softphone.setAccount(account).then(() => true, (refusal: Error) => refusal.message === '已经登录过了');
  if (accepted && !isStill()) {
    // The line was registered for the former user, so it goes first. The new round reads the
    // session afresh and ends at once if nobody is signed on.
    await unRegisterSIP();
    await setAccount();
  } else if (accepted) {
    localStorage.setItem('SIP', '成功');
    softphone.startService();
  }
}

function getSipExtension(softphone: Softphone, salecode: string, key: string): Promise<Extension | undefined> {
  return softphone
    .get(`${appConfig.sipHost}dov_edure/api/Extension/extens-get`, { salecode, key })
    .then(answer => (JSON.parse(answer) as { query?: Extension }).query)
    .catch(() => undefined);
}

export async function unRegisterSIP(): Promise<void> {
  const { softphone } = phone.calls;
  const done = await softphone?.unregister().then(() => true, () => false);
  // If unregistering fails, the service and the `SIP` mark both stay.
  if (softphone && done) {
    softphone.stopService();
    localStorage.removeItem('SIP');
  }
}
