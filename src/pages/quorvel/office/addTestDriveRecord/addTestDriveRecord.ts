import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import type { SigningCode } from '#api/orders';
import {
  createTestDrive, getTestDrive, getTestDriveWxAcode, recognizeDrivingLicense, type SavedTestDrive, updateTestDrive,
} from '#api/testDrives';
import { CodeMask } from '#components/codeMask';
import { FormRow, PickRow } from '#components/formRow';
import { firstLoad, LoadState } from '#components/loadState';
import { PictureSlot } from '#components/pictureSlot';
import { SalesToolbar } from '#components/salesToolbar';
import { TextRow } from '#components/textRow';
import { changeIn } from '#data/changeIn';
import { regionChoice } from '#data/regions';
import { getDate24Hours } from '#services/calendar';
import { options, sameCode } from '#services/codeDictionaries';
import { TestDriveType, YesNo } from '#services/codes';
import { ask } from '#services/dialogs/ask';
import { LoadingService } from '#services/dialogs/loading';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { pickOption } from '#services/dialogs/pickers';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack, takeOnce } from '#services/navigation/pageStack';
import { storedStore, storedUserInfo } from '#services/session/sessionStore';
import { type Commitment, CommitmentLetter } from '../testDriveRecord/commitmentLetter';
import { typeLabel } from '../testDriveRecord/driveRules';
import { bodyOf, type DriveFormParams, faultOf, isDrive, newDrive, paperOf, readDrive } from './driveForm';

const types = options([TestDriveType.drives, '试乘试驾'], [TestDriveType.rides, '试乘']);
const FAILURE = '服务器内部错误';

/** Registers a test drive, which the customer then signs for, or gives it to a specialist. */
@Component({
  selector: 'page-add-test-drive-record',
  templateUrl: './addTestDriveRecord.html',
  imports: [CommitmentLetter, FormRow, IonContent, IonHeader, LoadState, PickRow, PictureSlot, SalesToolbar, TextRow],
})
export class AddTestDriveRecordPage {
  readonly params = pageParams<DriveFormParams>();
  private readonly stack = inject(PageStack);
  private readonly loading = inject(LoadingService);
  private readonly mask = inject(CodeMask);
  private readonly regions = regionChoice();

  protected readonly formData = signal(newDrive(this.params));
  protected readonly change = changeIn(this.formData);
  protected readonly distributes = !!this.params.isCurrentTestDrive;
  protected readonly drives = computed(() => isDrive(this.formData()));
  protected readonly typeText = computed(() => typeLabel(this.formData().type));
  protected readonly paper = computed(() => paperOf(this.formData()));
  protected readonly fault = computed(() => faultOf(this.formData(), this.distributes));
  /** The form as it was loaded. What it knew about the customer can't be changed, only missing data can be filled in. */
  private readonly known = signal(this.formData());
  protected readonly nameIsFixed = computed(() => !!this.known().customerName && !!this.known().potentialCustomersId);
  protected readonly phoneIsFixed = computed(() => {
    const { taskId, isSelf, driveAttachName } = this.params;
    const { mobilePhone, potentialCustomersId } = this.known();
    return !!mobilePhone && !!(potentialCustomersId || taskId || (sameCode(isSelf, YesNo.no) && driveAttachName));
  });
  protected readonly pictureOptions = { width: 3000, quality: 90 };

  private readonly user = storedUserInfo();
  private readonly time = getDate24Hours();
  protected readonly letter = computed((): Commitment => {
    const { customerName, mobilePhone, driverLicense: number, model, driverVin: vin } = this.formData();
    const consultant = this.params.taskId ? this.params.driveAttachName : this.user?.name;
    return { customerName, mobilePhone, paper: this.paper(), number, dealer: storedStore()?.name, model, vin, time: this.time, consultant };
  });

  /** The test drive as it was last loaded or saved, as JSON. Empty if the server doesn't have it yet. */
  private saved = '';
  protected readonly record = firstLoad(async refuse => {
    const { testDriveId, flowData } = this.params;
    if (!testDriveId || flowData) {
      return true;
    }
    const answer = await getTestDrive(testDriveId);
    if (refuse(answer, 'error') || !answer.data) {
      return false;
    }
    this.change({ ...readDrive(answer.data), testPlanId: testDriveId });
    this.known.set(this.formData());
    this.keep();
    return true;
  });

  constructor() {
    if (this.params.isBackTo) {
      this.stack.backPosition = this.stack.positionUnder('FlowDetails');
    }
    if (this.distributes) {
      void this.regions.load();
    }
  }

  ionViewWillEnter(): void {
    const car = takeOnce(this.params, 'carInfo');
    if (car) {
      this.change({ driverVin: car.vin, model: car.modelName });
    }
  }

  protected async pickType(): Promise<void> {
    const type = await pickOption(types, this.formData().type);
    if (type) {
      this.change({ type: type.id });
    }
  }

  protected toSearchCar(): void {
    void this.stack.push('TestDriveSearchCarPage');
  }

  /** Reads name and number from the picture of the paper's front. */
  protected readonly recognise = async (picture: string): Promise<void> => {
    const { code, data } = await recognizeDrivingLicense(encodeURIComponent(picture), `${Date.now()}.jpg`);
    const { name, number } = (code === 200 && data?.result) || {};
    if (name) {
      this.change({ customerName: name, ...(number && { driverLicense: number }) });
    }
  };

  protected readonly save = oneAtATime(async () => {
    if (this.isFaulty()) {
      return;
    }
    const changed = this.saved !== JSON.stringify(bodyOf(this.formData()));
    if (!(await ask(changed ? '是否保存？' : '是否签署？', { no: '否', yes: '是' }))) {
      return;
    }
    const answer = await this.loading.during(this.prepareSigning(changed), '获取数据中...');
    if (answer) {
      await this.mask.sign(this.stack, answer.data?.base64);
    }
  });

  protected readonly distribute = oneAtATime(async () => {
    const region = this.isFaulty() ? undefined : await this.regions.choose({ noArea: '不选择' });
    if (region) {
      const { city, area } = region;
      await this.stack.push('ClueAddressList', { data: bodyOf(this.formData()), pageOfFrom: 'testDriveAdd', city: city.id, county: area.id });
    }
  });

  private isFaulty(): boolean {
    const fault = this.fault();
    if (fault) {
      toast.warn(fault);
    }
    return !!fault;
  }

  /** Saves the changes and asks for the signing code. Failures are shown here. */
  private async prepareSigning(changed: boolean): Promise<ApiResponse<SigningCode> | undefined> {
    try {
      if (changed && !(await this.store())) {
        return undefined;
      }
      const answer = await getTestDriveWxAcode(this.formData().testPlanId!);
      return refuse(answer, 'error') ? undefined : answer;
    } catch {
      toast.error(FAILURE);
      return undefined;
    }
  }

  /** Creates or updates the test drive. The form keeps the new id, so that the next save doesn't create another one. */
  private async store(): Promise<boolean> {
    const { testPlanId, ...drive } = bodyOf(this.formData());
    const answer: SavedTestDrive = await (testPlanId ? updateTestDrive({ testPlanId, ...drive }) : createTestDrive(drive));
    if (!answer.success) {
      toast.error(answer.msg || (testPlanId ? '修改失败' : '新增失败'));
      return false;
    }
    this.change({ testPlanId: testPlanId ?? answer.data });
    this.keep();
    return true;
  }

  private keep(): void {
    this.saved = JSON.stringify(bodyOf(this.formData()));
  }
}
