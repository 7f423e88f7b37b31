import { getTestDriveList, setTestDriveCarStatus, type TestDriveRecord } from '#api/testDrives';
import { sameCode } from '#services/codeDictionaries';
import { RoleType, TestDriveStatus } from '#services/codes';

/**
 * Marks the car of a test drive as taken (1) before the drive starts, or as free (0) before it ends. If somebody else has started, ended or
 * cancelled the drive meanwhile, the car may be the next customer's by now, and stays as it is.
 */
export async function markCar({ id, driverVin }: Pick<TestDriveRecord, 'id' | 'driverVin'>, carstatus: 0 | 1): Promise<void> {
  const today = await getTestDriveList(1, 1, 100, RoleType.consultant).catch(() => undefined);
  const drive = today?.data?.rows?.find(row => id && sameCode(row.id, id));
  if (!drive || sameCode(drive.status, carstatus ? TestDriveStatus.signed : TestDriveStatus.driving)) {
    await setTestDriveCarStatus(drive?.driverVin ?? driverVin ?? '', carstatus);
  }
}
