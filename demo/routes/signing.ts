import { refuse, textsOf, type Api } from '../api.ts';
import { codePicture, stepAddress } from '../pictures.ts';

/** What a customer does with the code of each kind of record, by the `type` that asks for it. */
const signed: Record<string, string> = { 1: 'signDrive' };

/** The codes with which customers sign on phones of their own. */
export function signing(api: Api) {
  api.post('/api/third/weChat/getwxAcode', ask => {
    const { type = '', id = '' } = textsOf(ask.body);
    const step = Object.hasOwn(signed, type) ? signed[type] : refuse(400, '没有这种签字码');
    return { base64: codePicture(stepAddress(ask, step, id)) };
  });
}
