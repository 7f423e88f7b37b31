import { storedUserInfo } from '../../../services/sessionStore';

/** The address of the user's picture, or of the one that stands in for it. */
export function ownPicture(): string {
  const user = storedUserInfo();
  return user?.icon || (isMale(user?.gender) ? 'assets/sales-icon/avatar.png' : 'assets/sales-icon/avatar-girl.png');
}

export const isMale = (gender: unknown) => String(gender) === '1';
