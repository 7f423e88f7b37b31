import { authenticateIdCard } from '#api/salesApi';

/**
 * Has the back end verify the user by a picture of the ID card's portrait side (base64 text). Answers whether it has;
 * of a failure the request client has told what there is to tell.
 */
export async function verifyIdCard(picture: string): Promise<boolean> {
  const answer = await authenticateIdCard('front', encodeURIComponent(picture)).catch(() => undefined);
  if (Number(answer?.code) !== 200) {
    return false;
  }
  const number = answer?.data?.words_result?.['公民身份号码']?.words;
  if (number) {
    localStorage.setItem('idNUm', number);
  }
  return true;
}
