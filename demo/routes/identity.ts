/*
 * Answers the requests for identity checks and the recognition of papers with fixed sample data.
 * Each route first passes its picture through pictureIn, and an unreadable one ends the request
 * before anything changes. The routes under person and face then update the user's own flags,
 * while the others just return the sample text in the shape that their caller expects.
 */
import { refuse, type Api } from '../api.ts';
import { keepPicture, readPicture } from '../pictures.ts';
import type { World } from '../world.ts';

/** The text on the demo phone's sample ID card. */
const sampleCard = { name: '宁溪', sex: '女', number: '910101199205162028', address: '东屿省青禾市溪桥路8号' };

/** The user's own identity, and the recognition of papers. */
export function identity(api: Api, world: World) {
  const pictureIn = (text: unknown) => readPicture(text) ?? refuse(400, '照片无法识别，请重新拍摄');

  api.post('/api/v1/person/idcard/_auth', ({ person, body }) => {
    // The picture only has to be readable; the number returned doesn't depend on it.
    pictureIn(body.imageOfBase64Encode);
    person.idCardAuth = true;
    return { words_result: { 公民身份号码: { words: sampleCard.number } } };
  });

  api.post('/api/v1/face/collect', ({ person, body }) => {
    // The stored picture is set before the flag, so a refused picture leaves faceCollect as it
    // was.
    person.picture = keepPicture(world, pictureIn(body.imgOfBase64));
    person.faceCollect = true;
  });

  api.post('/api/v1/face/match', ({ person, body }) => {
    const faces = body.faceMatchDtoList as { image?: string }[] | undefined;
    // Only the second entry of the list is read. A missing list or entry gives undefined instead
    // of an exception at this point.
    pictureIn(faces?.[1]?.image);
    person.needFaceMatch = false;
  });

  api.post('/api/v1/HK-Macau-exitentrypermit', ({ body }) => {
    pictureIn(body.image);
    const { name, sex, address } = sampleCard;
    const words = { 公民身份号码: 'H01234567', 姓名: name, 性别: sex, 住址: address };
    // Wraps each text in an object, so 姓名 becomes { words: name }, the same form as in the reply
    // of the ID card route above.
    return { words_result: Object.fromEntries(Object.entries(words).map(([caption, text]) => [caption, { words: text }])) };
  });

  api.post('/api/v1/hw/idcard', ({ body }) => {
    pictureIn(body.imageOfBase64Encode);
    return { result: sampleCard };
  });

  api.post('/api/v1/hw/driving_license', ({ body }) => {
    pictureIn(body.image);
    return { result: { name: sampleCard.name, number: sampleCard.number } };
  });
}
