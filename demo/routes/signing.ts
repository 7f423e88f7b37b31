import { refuse, textsOf, type Api } from '../api.ts';
import { codePicture, stepAddress } from '../pictures.ts';

/** The step that follows when a customer scans a signing code, by the `type` of the record. */
const signed: Record<string, string> = { 1: 'signDrive' };

/** The codes that customers scan to sign on their own phones. */
export function signing(api: Api) {
  api.post('/api/third/weChat/getwxAcode', ask => {
    const { type = '', id = '' } = textsOf(ask.body);
    const step = Object.hasOwn(signed, type) ? signed[type] : refuse(400, '没有这种签字码');
    return { base64: codePicture(stepAddress(ask, step, id)) };
  });
}
