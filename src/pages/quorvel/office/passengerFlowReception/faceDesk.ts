import { computed, inject, Injectable, signal } from '@angular/core';
import { deleteFaceRecords, type FaceGroup, type FaceRecord, getFaceGroups, getFaceRecordCount } from '#api/reception';
import { oneOpen } from '#components/foldSection';
import { ticks } from '#components/ticks';
import { figure } from '#data/figure';
import { pagedList } from '#data/pagedList';
import { Submit } from '#data/submit';
import type { Code } from '#services/codeDictionaries';
import { ask } from '#services/dialogs/ask';
import { oneAtATime } from '#services/dialogs/oneAtATime';
import { toast } from '#services/dialogs/toast';
import { storedStore } from '#services/session/sessionStore';

const UNTREATED = 0;
const PROCESSED = 1;

/** The faces that the store's cameras have captured, and the user's selection. */
@Injectable()
export class FaceDesk {
  readonly untreated = groupsOf(UNTREATED);
  readonly processed = groupsOf(PROCESSED);
  readonly untreatedCount = figure(getFaceRecordCount, { counts: data => data?.total != null });
  readonly processedCount = figure(getFaceRecordCount, { counts: data => data?.total != null });
  readonly sections = oneOpen('untreated');
  /** The user is selecting faces. */
  readonly managing = signal(false);

  private readonly cleared = signal<ReadonlySet<Code>>(new Set());
  readonly groups = computed(() => this.untreated.rows()
    .map(group => ({ ...group, faceRecords: facesOf(group).filter(({ id }) => !this.cleared().has(id)), had: facesOf(group).length }))
    .filter(({ faceRecords, had }) => faceRecords.length || !had));
  readonly boxes = ticks({ rows: computed(() => this.groups().flatMap(facesOf)), stale: this.untreated.stale });

  private readonly submit = inject(Submit);

  load(): void {
    this.finish();
    this.untreated.reload();
    this.processed.reload();
    void this.untreatedCount.load({ status: UNTREATED });
    void this.processedCount.load({ status: PROCESSED });
  }

  tap(face: FaceRecord): void {
    this.boxes.set(face, !this.boxes.has(face));
    this.managing.set(this.boxes.rows().length > 0);
  }

  chooseAll(on: boolean): void {
    this.boxes.setAll(on);
    this.managing.set(on);
  }

  finish(): void {
    this.chooseAll(false);
  }

  readonly clear = oneAtATime(async () => {
    const faceRecordIds = this.boxes.rows().map(({ id }) => id);
    if (!faceRecordIds.length) {
      toast.warn('至少选择一个人脸!');
    } else if (await ask('确认选择的人脸不是客户并清除？')) {
      if (!(await this.submit.send(deleteFaceRecords({ faceRecordIds })))) {
        this.untreated.reload();
        return;
      }
      this.cleared.update(held => new Set([...held, ...faceRecordIds]));
      this.boxes.setAll(false);
      if (!this.groups().length) {
        this.untreated.reload();
      }
      toast.success('清除成功');
    }
  });
}

export const facesOf = ({ faceRecords }: FaceGroup): FaceRecord[] => faceRecords ?? [];

const groupsOf = (status: number) => pagedList<FaceGroup>(
  pageNo => getFaceGroups({ storeId: storedStore()?.code, status, pageNo, pageSize: 10 }),
  { id: group => group.id, ends: 'empty' },
);
