import { refuse } from '#api/answers';
import { authenticateIdCard } from '#api/identity';

/**
 * Has the back end verify the user by a picture of the ID card's portrait side (base64 text). Answers whether it has;
 * a refusal is told here.
 */
export async function verifyIdCard(picture: string): Promise<boolean> {
  const answer = await authenticateIdCard('front', encodeURIComponent(picture)).catch(() => undefined);
  if (!answer || refuse(answer, 'error')) {
    return false;
  }
  const number = answer.data?.words_result?.['公民身份号码']?.words;
  if (number) {
    localStorage.setItem('idNUm', number);
  }
  return true;
}
