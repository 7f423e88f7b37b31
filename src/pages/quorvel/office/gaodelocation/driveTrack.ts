import { saveTestDriveCoordinates, type TrackPoint } from '#api/testDrives';
import type { LocationFix } from '#platform/phone';
import type { Code } from '#services/codeDictionaries';

/** The track of a test drive. It keeps the points until the server has them. */
export class DriveTrack {
  private originPath: TrackPoint[] = [];
  private readonly testPlanId?: Code;

  constructor(testPlanId?: Code) {
    this.testPlanId = testPlanId;
  }

  add({ longitude, latitude }: LocationFix): void {
    this.originPath.push({ x: String(longitude), y: String(latitude), tm: String(Date.now()) });
  }

  /** Sends the points. If that fails, they are sent again with the next ones. */
  async postLoc(): Promise<void> {
    const sent = [...this.originPath];
    if (!sent.length) {
      return;
    }
    const answer = await saveTestDriveCoordinates({ originPath: sent, testPlanId: this.testPlanId }).catch(() => undefined);
    if (answer && (answer.code == null || answer.code === 200)) {
      this.originPath = this.originPath.filter(point => !sent.includes(point));
    }
  }
}
