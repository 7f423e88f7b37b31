import { Component, DestroyRef, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { updateTestDriveStatus, uploadTestDriveRecording } from '#api/testDrives';
import { SalesToolbar } from '#components/salesToolbar';
import { type DriveRecording, dropRecording, keepRecording, recordDrive } from '#data/driveRecordings';
import { type LocationFix, phone, type Stop } from '#platform/phone';
import type { Code } from '#services/codeDictionaries';
import { ask } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { checkPermission, drivingOptions } from '#services/location';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { atEnd } from '#services/restart';
import { markCar } from '../testDriveRecord/markCar';
import { DriveTrack } from './driveTrack';
import { LiveMap } from './liveMap';

const REPORT_PERIOD = 30_000;

const isGood = ({ code, longitude, latitude }: LocationFix) => Number(code) === 200 && longitude != null && latitude != null;

/** Runs during a test drive: records the talk, shows the car on a map and sends its track, until the user ends the drive. */
@Component({
  selector: 'page-gaodelocation',
  templateUrl: './gaodelocation.html',
  styleUrl: './gaodelocation.scss',
  imports: [IonContent, IonHeader, LiveMap, SalesToolbar],
})
export class GaodelocationPage {
  readonly params = pageParams<{ testDriveId?: Code; vin?: string | null }>();
  protected readonly start = signal<LocationFix | undefined>(undefined);
  protected readonly position = signal<LocationFix | undefined>(undefined);

  private readonly stack = inject(PageStack);
  private readonly loading = inject(LoadingService);
  private readonly life = inject(DestroyRef);
  private readonly track = new DriveTrack(this.params.testDriveId);
  private readonly recorder = recordDrive(this.params.testDriveId);
  private recording?: Promise<DriveRecording | undefined>;
  private stopTracking: Stop = () => {};
  private reports?: ReturnType<typeof setInterval>;
  /** The page can be left without a question, since the user has already tried to end the drive. */
  private canLeaveFlag = false;

  constructor() {
    this.stack.guard(() => {
      if (!this.canLeaveFlag) {
        void this.endDrive('是否结束试驾?');
      }
      return this.canLeaveFlag;
    });
    phone.shell.keepAwake(true);
    void checkPermission();
    void this.createMap();

    // Also after a forced sign-out. The recording can then be uploaded from the list of test drives.
    atEnd(() => this.stopRecord());
    this.life.onDestroy(() => {
      this.stopTracking();
      clearInterval(this.reports);
      phone.shell.keepAwake(false);
    });
  }

  protected readonly endDrive = oneAtATime(async (question: string) => {
    if (await ask(question, { no: '否', yes: '是' })) {
      const ended = await this.loading.during(this.updateTestStatus(), '上传轨迹及录音...');
      if (ended) {
        await this.stack.closeAfter(0);
      }
    }
  });

  /** If the phone has no position at the start, the drive has no track. */
  private async createMap(): Promise<void> {
    const fix = await phone.location.fix(drivingOptions).catch(() => undefined);
    if (!fix || !isGood(fix) || this.life.destroyed) {
      return;
    }
    this.start.set(fix);
    this.stopTracking = phone.location.watch(drivingOptions, next => this.watchLoaction(next));
    this.reports = setInterval(() => void this.track.postLoc(), REPORT_PERIOD);
  }

  private watchLoaction(fix: LocationFix): void {
    if (isGood(fix)) {
      this.position.set(fix);
      this.track.add(fix);
    }
  }

  /** Returns nothing if the user hasn't allowed the microphone. */
  private stopRecord(): Promise<DriveRecording | undefined> {
    this.recording ??= this.recorder.stop().then(
      recording => {
        keepRecording(this.params.testDriveId, recording);
        return recording;
      },
      () => undefined,
    );
    return this.recording;
  }

  /** Ends the drive. Returns whether the server has answered: if not, the page stays open. */
  private async updateTestStatus(): Promise<boolean> {
    const { testDriveId: testPlanId, vin } = this.params;
    const recording = await this.stopRecord();
    await this.track.postLoc();
    const filmFile = recording && (await uploadTestDriveRecording(recording.uri).catch(() => undefined));
    if (recording && !filmFile) {
      toast.error('上传录音失败，请稍后在试驾列表上传');
    }
    if (this.life.destroyed) {
      return false; // the user was signed out meanwhile
    }
    await markCar({ id: testPlanId, driverVin: vin }, 0).catch(() => undefined);
    const answer = await updateTestDriveStatus({ type: 3, testPlanId, filmFile }).catch(() => undefined);
    clearInterval(this.reports);
    this.canLeaveFlag = true;
    if (answer?.code !== 200) {
      toast.error('请稍后在列表页结束试驾');
      return !!answer;
    }
    if (recording && filmFile) {
      dropRecording(testPlanId, recording);
    }
    toast.success('完成试驾');
    return true;
  }
}
