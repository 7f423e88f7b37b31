import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import type { ApiResponse } from '#api/client';
import { getTestDriveCars, type TestDriveCar } from '#api/testDrives';
import { ListBody } from '#components/listBody';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { type PagedList, pagedList } from '#data/pagedList';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';

interface CarState {
  label: string;
  icon: string;
  look?: string;
}

/** Lets the user choose one of the store's free test-drive cars, and hands it back as `carInfo`. */
@Component({
  selector: 'page-testDriveSearchCar',
  templateUrl: './testDriveSearchCar.html',
  styleUrl: './testDriveSearchCar.scss',
  imports: [IonContent, IonHeader, ListBody, SalesSearch, SalesToolbar],
})
export class TestDriveSearchCarPage {
  protected readonly states: Record<string, CarState | undefined> = {
    0: { label: '空闲', icon: 'choose2', look: 'free' },
    1: { label: '试驾中', icon: 'choose4', look: 'driven' },
    2: { label: '维修', icon: 'choose4' },
  };
  protected readonly cars: PagedList<TestDriveCar> = pagedList((_, vin) => this.find(vin), { ends: 'first' });
  /** The marked car. A new list has no mark, but the last choice is still handed back. */
  protected readonly marked = signal<TestDriveCar | undefined>(undefined);
  protected readonly search = wireSearch(this.cars, { choosing: true });

  private readonly stack = inject(PageStack);

  constructor() {
    this.cars.reload();
  }

  ionViewWillLeave(): void {
    const car = this.marked();
    const carInfo = car && {
      varietyId: car.brandcode, varietyName: car.brandname, seriesId: car.carseriescode, seriesName: car.carseriesname,
      model: car.cartypecode, modelName: car.cartypename, vin: car.vin,
    };
    this.stack.handBack({ carInfo, isSearchCar: true });
  }

  protected chooseCar(car: TestDriveCar): void {
    if (this.states[car.carstatus ?? '']?.label !== '空闲') {
      toast.warn('此车辆不可选择');
      return;
    }
    this.marked.update(marked => (marked === car ? undefined : car));
  }

  protected saveSearchCar(): void {
    void this.stack.back();
  }

  /** If nothing is found, the old list stays. */
  private async find(vin: string): Promise<ApiResponse<TestDriveCar[]>> {
    const answer = await getTestDriveCars(vin);
    return answer.data?.length ? answer : { ...answer, data: this.cars.rows() };
  }
}
