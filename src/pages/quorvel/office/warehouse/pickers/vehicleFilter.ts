import { Component, effect, inject, output, signal } from '@angular/core';
import type { VehicleLevels } from '#api/stock';
import { MenuButtons } from '#components/menuButtons';
import { closeFirst } from '#platform/layers';
import { PageStack } from '#services/navigation/pageStack';
import { vehicleLevels } from './vehicleLevels';

/** A filter with five levels, from the class of a vehicle down to its colour. Ticks take effect when the user confirms. */
@Component({
  selector: 'vehicle-filter',
  templateUrl: './vehicleFilter.html',
  styleUrl: './vehicleFilter.scss',
  imports: [MenuButtons],
})
export class VehicleFilter {
  readonly confirmed = output<VehicleLevels>();
  readonly cleared = output();

  protected readonly filter = vehicleLevels();
  /** The level whose options are open. */
  protected readonly shown = signal<number | undefined>(undefined);

  constructor() {
    void this.filter.fill(0);
    const { atRest } = inject(PageStack);
    effect(onCleanup => {
      if (atRest() && this.shown() !== undefined) {
        onCleanup(closeFirst(() => this.shown.set(undefined)));
      }
    });
  }

  protected showOrHide(level: number): void {
    this.shown.update(shown => (shown === level ? undefined : level));
    void this.filter.refill(level);
  }

  protected confirm(): void {
    this.shown.set(undefined);
    this.confirmed.emit(this.filter.read());
  }

  /** The panel stays open. */
  protected reset(): void {
    this.filter.clear();
    this.cleared.emit();
  }
}
