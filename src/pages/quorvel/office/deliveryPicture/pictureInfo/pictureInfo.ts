import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { saveUploadPicture } from '#api/audits';
import { dropEmptyFields } from '#api/records';
import { FormRow } from '#components/formRow';
import { PictureSlot } from '#components/pictureSlot';
import { SalesToolbar } from '#components/salesToolbar';
import { Submit } from '#data/submit';
import type { LocationFix } from '#platform/phone';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { checkPermission, LocationService } from '#services/location';
import { PageStack } from '#services/navigation/pageStack';
import { storedUserInfo, storedUnionId } from '#services/session/sessionStore';

/** Takes a photo of a hand-over and adds the place. */
@Component({
  selector: 'page-picture-info',
  templateUrl: './pictureInfo.html',
  imports: [FormRow, IonContent, IonHeader, PictureSlot, SalesToolbar],
})
export class PictureInfoPage {
  private readonly stack = inject(PageStack);
  private readonly submit = inject(Submit);
  private readonly location = inject(LocationService);

  protected readonly picture = signal<string | null | undefined>('');
  protected readonly remark = signal('');
  protected readonly here = signal<Partial<LocationFix>>({});
  protected readonly complete = computed(() => {
    const { formattedAddress, latitude, longitude } = this.here();
    return !!(this.picture() && formattedAddress && latitude && longitude);
  });

  constructor() {
    void checkPermission();
  }

  ionViewWillEnter(): void {
    this.location.getLocation().then(fix => this.here.set(fix), () => undefined);
  }

  protected readonly upload = oneAtATime(async () => {
    if (!this.complete()) {
      return;
    }
    const { formattedAddress: address, latitude, longitude } = this.here();
    const body = dropEmptyFields({
      address, latitude, longitude, picture: this.picture() ?? '', remark: this.remark(), uploader: storedUserInfo()?.name,
      uploaderId: storedUnionId(),
    });
    if (await this.submit.send(saveUploadPicture(body))) {
      toast.success('交车照片上传成功');
      await this.stack.closeAfter(1500);
    }
  });
}
