import { type CallCard, phone } from '#platform/phone';
import { otherApps } from '#settings/otherApps';
import { type Code, sameCode } from '../codeDictionaries';
import { Gender } from '../codes';
import { ask } from '../dialogs/ask';
import { toast } from '../dialogs/toast';
import { openApp } from '../navigation/openPage';

/** Somebody to call, as the call card shows them; `gender` is the code. */
export type Person = Partial<Omit<CallCard, 'age' | 'gender'>> & { age?: Code; gender?: Code };

/** The last number given to the phone's dialer, so that a second tap doesn't call it again. */
let dialled = { number: '', at: 0 };

/** Reaches a customer over the phone's own services. Without a number nothing happens. */
export const contact = {
  /** Calls over the store's SIP line where it is set up, else with the phone's dialer, below a card that shows the person. */
  async call(person: Person, number = person.mobilePhone): Promise<void> {
    const { calls } = phone;
    if (!number) {
      return;
    }
    if (calls.softphone && localStorage.getItem('SIP') === '成功') {
      if (await ask(`开始呼叫${number}?`, { yes: '确认' })) {
        await calls.softphone.dial(number).catch(failure => toast.error(failure));
      }
      return;
    }
    if (number === dialled.number && Date.now() - dialled.at < 1000) {
      return;
    }
    dialled = { number, at: Date.now() };
    calls.showCard({
      mobilePhone: person.mobilePhone ?? '',
      customerName: person.customerName ?? '',
      age: String(person.age ?? ''),
      gender: sameCode(person.gender, Gender.male) ? '男' : '女',
      consultantName: person.consultantName ?? '',
      source: person.source ?? '',
      createdTime: person.createdTime ?? '',
      intentLevel: person.intentLevel ?? '',
      modelName: person.modelName ?? '',
    });
    calls.dial(number);
  },

  sms(number: string | undefined): void {
    if (number) {
      phone.calls.sms(number);
    }
  },

  /** Opens the enterprise chat app, where the user finds the customer by the number that is copied here. */
  async workChat(number: string | undefined): Promise<void> {
    if (!number) {
      return;
    }
    await phone.calls.copy(number).catch(() => {});
    if (phone.kind === 'browser') {
      return;
    }
    if (!(await openApp(otherApps.workChat, phone.kind === 'ios' ? 'wxwork://' : 'wework://'))) {
      toast.warn('请先下载企业微信!');
    }
  },

  async copy(text: string | undefined): Promise<void> {
    if (text) {
      await phone.calls.copy(text).then(() => toast.success('复制成功', 1500, true), () => toast.error('复制失败'));
    }
  },
};
