import { refuse } from '#api/answers';
import { authenticateIdCard } from '#api/identity';
import type { PageStack } from '#services/navigation/pageStack';

/**
 * Sends a picture of the ID card's portrait side (base64 text) to verify the user. Returns whether that worked. A refusal is shown here.
 */
export async function verifyIdCard(picture: string): Promise<boolean> {
  const answer = await authenticateIdCard('front', encodeURIComponent(picture));
  if (refuse(answer, 'error')) {
    return false;
  }
  const number = answer.data?.words_result?.['公民身份号码']?.words;
  if (number) {
    localStorage.setItem('idNUm', number);
  }
  return true;
}

/** The page to which a finished verification leads back: the personal information if the user came from there, else the identity centre. */
export const verificationStart = (stack: PageStack) => stack.positionOf('PersonalInfoPage') ?? stack.positionOf('IdManagementCenterPage');
