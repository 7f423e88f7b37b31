import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { type FaceRecord, getFaceRecords } from '#api/reception';
import { ListBody } from '#components/listBody';
import { PullRefresh } from '#components/pullRefresh';
import { SalesToolbar } from '#components/salesToolbar';
import { pagedList } from '#data/pagedList';
import { type Code, sameCode } from '#services/codeDictionaries';
import { oneATap } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';

interface FaceUpdateParams {
  faceArrs?: FaceRecord[];
  /** The stored face of the customer with whom the visitor is linked. */
  linkedCustomerFaceUrl?: string;
  primaryFaceRecordId?: Code;
  faceInitUrl?: string;
}

/** Lets the user choose which faces belong to a visit, and which of them is the customer's. */
@Component({
  selector: 'page-FaceUpdate',
  templateUrl: './faceUpdate.html',
  styleUrl: './faceUpdate.scss',
  imports: [IonContent, IonHeader, ListBody, PullRefresh, SalesToolbar],
})
export class FaceUpdate {
  readonly params = pageParams<FaceUpdateParams>();
  private readonly stack = inject(PageStack);

  protected readonly linkedCustomerFaceUrl = this.params.linkedCustomerFaceUrl;
  private readonly faceArrs = signal(this.params.faceArrs ?? []);
  /** Without the linked customer's face, which is shown separately. */
  protected readonly faces = computed(() =>
    this.faceArrs().filter(({ faceImageUrl }) => !this.linkedCustomerFaceUrl || faceImageUrl !== this.linkedCustomerFaceUrl));
  protected readonly mark = signal({ id: this.params.primaryFaceRecordId ?? '', url: this.params.faceInitUrl ?? '' });

  protected readonly untreated = pagedList<FaceRecord>(pageNo => getFaceRecords({ status: 0, pageNo, pageSize: 40 }), { ends: 'empty' });
  /** Faces that the user has removed, the latest first. They can be added again. */
  private readonly removed = signal<FaceRecord[]>([]);
  protected readonly offer = computed(() => {
    const offered = new Map([...this.removed(), ...this.untreated.rows()].map(face => [String(face.id), face]));
    this.faceArrs().forEach(({ id }) => offered.delete(String(id)));
    return [...offered.values()];
  });

  constructor() {
    const hadFaces = this.faceArrs().length > 0;
    this.stack.guard(() => {
      const mayLeave = !hadFaces || this.faceArrs().length > 0;
      if (!mayLeave) {
        toast.warn('至少需要留一张人脸', 2000);
      }
      return mayLeave;
    });
    this.untreated.reload();
  }

  ionViewWillLeave(): void {
    const { id: primaryFaceRecordId, url: faceInitUrl } = this.mark();
    this.stack.handBack({ faceArrs: this.faceArrs(), faceInitUrl, primaryFaceRecordId, checkItem: '' });
  }

  protected isMarked({ id }: FaceRecord): boolean {
    return !this.linkedCustomerFaceUrl && String(this.mark().id) === String(id);
  }

  protected tagOf(face: FaceRecord): string {
    return this.isMarked(face) ? '客户' : this.linkedCustomerFaceUrl || this.mark().id ? '随行' : '标记';
  }

  protected isKnown({ status }: FaceRecord): boolean {
    return sameCode(status, 2);
  }

  protected readonly faceLess = oneATap((face: FaceRecord) => {
    this.faceArrs.update(faces => faces.filter(other => other !== face));
    this.removed.update(faces => [face, ...faces]);
    if (String(this.mark().id) === String(face.id)) {
      this.mark.set({ id: '', url: '' });
    }
  });

  protected readonly faceAdd = oneATap((face: FaceRecord) => this.faceArrs.update(faces => [...faces, face]));

  protected setCostomer({ id, faceImageUrl }: FaceRecord): void {
    if (!this.linkedCustomerFaceUrl) {
      this.mark.set({ id, url: faceImageUrl });
    }
  }

  protected finish(): void {
    void this.stack.back();
  }
}
