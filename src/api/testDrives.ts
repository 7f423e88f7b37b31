import { post } from './shared/client';
import type { IdCard } from './lookups';

export const recognizeDrivingLicense = (image: string, recommendedNameSuffix: string, idCardSide = 'front') =>
  post<{ result?: Pick<IdCard, 'name' | 'number'> }>('/api/v1/hw/driving_license', { image, recommendedNameSuffix, idCardSide });

/** Gives a test-drive task to another specialist. */
export const updateTestDriveTask = (body: object) => post('api/v1/testDriving/task/update', body);

/** Registers a test drive that a specialist carries out. */
export const createTestDriveNew = (body: object) => post('api/v1/testDriving/new', body);
