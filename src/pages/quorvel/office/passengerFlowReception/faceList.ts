import { Component, inject } from '@angular/core';
import type { FaceGroup } from '#api/reception';
import { FoldSection } from '#components/foldSection';
import { ListBody } from '#components/listBody';
import { TickBox } from '#components/ticks';
import { sameCode } from '#services/codeDictionaries';
import { FaceDesk, facesOf } from './faceDesk';

/** The faces, grouped by arrival: first those that nobody has received yet, then the others. */
@Component({
  selector: 'face-list',
  templateUrl: './faceList.html',
  styleUrl: './faceList.scss',
  imports: [FoldSection, ListBody, TickBox],
})
export class FaceList {
  protected readonly desk = inject(FaceDesk);
  protected readonly facesOf = facesOf;

  protected isDone({ groupStatus }: FaceGroup): boolean {
    return sameCode(groupStatus, -1) || sameCode(groupStatus, 2);
  }
}
