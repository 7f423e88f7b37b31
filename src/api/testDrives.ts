import { post } from './client';
import type { IdCard } from './lookups';

export const recognizeDrivingLicense = (image: string, recommendedNameSuffix: string, idCardSide = 'front') =>
  post<{ result?: Pick<IdCard, 'name' | 'number'> }>('/api/v1/hw/driving_license', { image, recommendedNameSuffix, idCardSide });
