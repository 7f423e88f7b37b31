import { Component, inject } from '@angular/core';
import { IonContent, IonFooter, IonHeader } from '@ionic/angular';
import { refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import {
  getTestDriveList, saveDriverMsg, type TestDriveRecord, updateTestDriveStatus, updateTestDriveTask, uploadTestDriveRecording,
} from '#api/testDrives';
import { Dialogs } from '#components/dialogBox';
import { DriveDay } from '#components/driveDay';
import { FoldSection } from '#components/foldSection';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { RowButton } from '#components/rowButton';
import { SalesToolbar } from '#components/salesToolbar';
import { dropRecording, keptRecording } from '#data/driveRecordings';
import type { Refreshable } from '#data/pagedList';
import { pageMessages } from '#data/pageMessages';
import { Submit } from '#data/submit';
import { PositionGate } from '#data/whereabouts';
import { onPhone, phone } from '#platform/phone';
import { sameCode } from '#services/codeDictionaries';
import { RoleType, TestDriveTask } from '#services/codes';
import { AudioPlayerService } from '#services/contact/audio';
import { todayString } from '#services/dates';
import { ask, askText, choose } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { managerView, type ManagerViewParams } from '#services/navigation/managerView';
import { pageParams, PageStack } from '#services/navigation/pageStack';
import { isDealerConfigOn, storedUnionId } from '#services/session/sessionStore';
import { DriveRow } from './driveRow';
import { actionsOf, type DriveAction, isToFillIn } from './driveRules';
import { driveSections } from './driveSections';
import { markCar } from './markCar';

const FAILURE = '服务器内部错误';
const UPLOAD_FAILED = '上传录音失败，请稍后再试';

/** A consultant's test drives, with buttons for the next steps. */
@Component({
  selector: 'page-test-drive-record',
  templateUrl: './testDriveRecord.html',
  styleUrl: '../../../../components/addBar.scss',
  imports: [DriveRow, FoldSection, IonContent, IonFooter, IonHeader, ListBody, PullRefresh, RowButton, SalesToolbar],
})
export class TestDriveRecordPage {
  readonly params = pageParams<ManagerViewParams>();
  protected readonly view = managerView(this.params, '试乘试驾');
  protected readonly drives = driveSections((mark, pageNo) => this.load(mark, pageNo));

  /** A pull also requests the position again if it isn't known yet. */
  protected readonly refreshes: Refreshable[] = [...this.drives.lists, {
    refresh: control => {
      if (!this.here.known) {
        this.here.refresh();
      }
      control.complete(true);
    },
  }];

  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly loading = inject(LoadingService);
  private readonly dialogs = inject(Dialogs);
  private readonly messages = pageMessages();
  private readonly audio = inject(AudioPlayerService);
  private readonly here = new PositionGate();
  private readonly viewer = { unionId: storedUnionId(), lookingOn: this.view.salesManagerFlg };
  private taskDate = todayString();
  /** A test drive that started while a notification had opened another page. Its map opens when the user comes back. */
  private unfollowed?: TestDriveRecord;

  constructor() {
    this.here.refresh();
  }

  ionViewWillEnter(): void {
    this.drives.reload();
  }

  ionViewDidEnter(): void {
    if (this.unfollowed) {
      void this.follow(this.unfollowed);
    }
  }

  ionViewWillLeave(): void {
    this.here.close();
    this.audio.destoryAudioPlayer();
  }

  protected readonly taskState = ({ taskStatus }: TestDriveRecord) => (sameCode(taskStatus, TestDriveTask.cancelled) ? '已取消' : '');

  protected readonly actions = (drive: TestDriveRecord) => actionsOf(drive, this.viewer, !!keptRecording(drive.id));

  protected readonly pastActions = ({ id }: TestDriveRecord): DriveAction[] => (keptRecording(id) ? ['上传'] : []);

  protected jumpDetail(drive: TestDriveRecord, isOld: boolean): void {
    const { id: testDriveId, customerName, phone: mobilePhone, potentialCustomersId, taskId, driveAttachName, isSelf } = drive;
    if (!isToFillIn(drive, this.viewer)) {
      void this.stack.push('TestDriveDetailPage', { testDriveId });
    } else if (!isOld) { // else it may have been filled in already
      // the form expects the customer's name in this field
      const customer = { planModelName: customerName, mobilePhone, potentialCustomersId };
      void this.stack.push('AddTestDriveRecordPage', { testDriveId, ...customer, taskId, driveAttachName, isSelf });
    }
  }

  protected readonly addRecord = oneAtATime(async () => {
    const own = !isDealerConfigOn('testDriveAllocation') || (await choose('该试驾类型是否为本店试驾？'));
    await this.stack.push('AddTestDriveRecordPage', own ? {} : { isCurrentTestDrive: true });
  });

  /** Runs one action at a time, also if the taps are on different rows. */
  protected readonly run = oneAtATime(async (action: DriveAction, drive: TestDriveRecord) => {
    await this.steps[action](drive);
  });

  private readonly steps: Record<DriveAction, (drive: TestDriveRecord) => Promise<unknown>> = {
    取消: drive => this.cancelDrive(drive),
    上传: ({ id }) => this.loading.during(this.attachRecording(id!), '上传录音...'),
    重新分配: ({ taskId }) => this.stack.push('ClueAddressList', { pageOfFrom: 'testDriveReassign', taskId }),
    试驾时间: drive => this.changeDay(drive),
    开始: drive => this.startDrive(drive),
    结束: drive => this.endDrive(drive),
  };

  private async startDrive(drive: TestDriveRecord): Promise<void> {
    const located = onPhone() && (this.here.known || (await this.loading.during(this.here.pass('请先允许桐桐助手获取定位权限'))));
    if (located && (await ask('是否开始试乘试驾？', { no: '否', yes: '是' })) && (await this.move(drive, 1))) {
      await this.follow(drive);
    }
  }

  private async follow(drive: TestDriveRecord): Promise<void> {
    const opened = await this.stack.push('GaodelocationPage', { testDriveId: drive.id, vin: drive.driverVin });
    this.unfollowed = opened ? undefined : drive;
  }

  private async endDrive(drive: TestDriveRecord): Promise<void> {
    if (await ask('是否结束试乘试驾？', { no: '否', yes: '是' })) {
      await this.move(drive, 0);
    }
  }

  /** Starts or ends a test drive. */
  private move(drive: TestDriveRecord, carstatus: 0 | 1): Promise<boolean> {
    const type = carstatus ? 2 : 3;
    return this.change(markCar(drive, carstatus).then(() => updateTestDriveStatus({ type, testPlanId: drive.id })));
  }

  private async cancelDrive({ taskId }: TestDriveRecord): Promise<void> {
    const entry = { title: '取消原因', placeholder: '请输入取消原因', yes: '提交', missing: '请填写取消原因' };
    const cancelReason = await askText('', entry);
    if (cancelReason) {
      await this.change(updateTestDriveTask({ taskStatus: TestDriveTask.cancelled, taskId, cancelReason }));
    }
  }

  private async changeDay({ taskId }: TestDriveRecord): Promise<void> {
    const day = await this.dialogs.open<string>(DriveDay, { day: this.taskDate });
    if (day) {
      this.taskDate = day;
      await this.change(updateTestDriveTask({ taskId, taskDate: `${day.replaceAll('-', '/')} 00:00` }), '');
    }
  }

  private async change(request: Promise<ApiResponse>, busy?: string): Promise<boolean> {
    const answer = await this.submit.send(request, { busy, refusal: 'warn', failure: FAILURE, reload: () => this.drives.reload() });
    if (answer) {
      toast.success('操作成功');
    }
    return !!answer;
  }

  /** Uploads a recording that couldn't be uploaded at the end of the test drive. */
  private async attachRecording(testPlanId: NonNullable<TestDriveRecord['id']>): Promise<void> {
    const recording = keptRecording(testPlanId);
    if (!recording) {
      return;
    }
    let filmFile: string;
    try {
      if (!(await phone.files.exists(recording.uri))) {
        toast.error('录音文件已经不存在');
        dropRecording(testPlanId, recording);
        this.drives.reload();
        return;
      }
      filmFile = await uploadTestDriveRecording(recording.uri);
    } catch {
      toast.error(UPLOAD_FAILED);
      return;
    }
    const answer = await saveDriverMsg({ testPlanId, filmFile }).catch(() => undefined);
    if (!answer) {
      toast.error(FAILURE);
    } else if (!refuse(answer, 'warn', { text: '上传失败' })) {
      dropRecording(testPlanId, recording);
      toast.success('上传成功');
    }
  }

  /** Shows a failure only for the pages after the first one. */
  private async load(mark: 0 | 1, pageNo: number): Promise<ApiResponse> {
    const request = getTestDriveList(mark, pageNo, 10, RoleType.consultant, this.view.unionId);
    if (pageNo > 1) {
      request.then(this.messages.refuse, () => this.messages.error(FAILURE));
    }
    return request;
  }
}
