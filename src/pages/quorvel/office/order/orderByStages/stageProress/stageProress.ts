import { Component } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { InstalmentApplication } from '#api/contracts';
import { SalesToolbar } from '#components/salesToolbar';
import { InstalmentStatusPipe } from '#pipes/labels';
import { pageParams } from '#services/navigation/pageStack';
import { hasTitle, stepsOf } from '../stages';

/** How far a loan application has come, and what was applied for. */
@Component({
  selector: 'page-stage-proress',
  templateUrl: './stageProress.html',
  styleUrl: './stageProress.scss',
  imports: [InstalmentStatusPipe, IonContent, IonHeader, SalesToolbar],
})
export class StageProressPage {
  readonly params = pageParams<{ stageDetails: InstalmentApplication }>();
  protected readonly application: Partial<InstalmentApplication> = this.params.stageDetails ?? {};
  protected readonly named = hasTitle(this.application.status);
  protected readonly steps = stepsOf(this.application.status);
}
