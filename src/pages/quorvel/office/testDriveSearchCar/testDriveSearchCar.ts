import { Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { latest } from '#api/answers';
import { getTestDriveCars, type TestDriveCar } from '#api/testDrives';
import { SalesSearch } from '#components/salesSearch';
import { SalesToolbar } from '#components/salesToolbar';
import { wireSearch } from '#components/wireSearch';
import { toast } from '#services/dialogs/toast';
import { PageStack } from '#services/navigation/pageStack';

interface CarState {
  label: string;
  icon: string;
  look?: string;
}

/** Chooses one of the store's free test-drive cars, which the page below finds under `carInfo`. */
@Component({
  selector: 'page-testDriveSearchCar',
  templateUrl: './testDriveSearchCar.html',
  styleUrl: './testDriveSearchCar.scss',
  imports: [IonContent, IonHeader, SalesSearch, SalesToolbar],
})
export class TestDriveSearchCarPage {
  protected readonly states: Record<string, CarState | undefined> = {
    0: { label: '空闲', icon: 'choose2', look: 'free' },
    1: { label: '试驾中', icon: 'choose4', look: 'driven' },
    2: { label: '维修', icon: 'choose4' },
  };
  protected readonly carList = signal<TestDriveCar[]>([]);
  /** A new list shows no mark, though the choice stays. */
  protected readonly marked = signal<TestDriveCar | undefined>(undefined);
  protected readonly search = wireSearch(vin => this.selectCarList(vin));

  private readonly stack = inject(PageStack);
  private readonly cars = latest(getTestDriveCars);

  constructor() {
    this.handBack();
    void this.selectCarList('');
  }

  protected chooseCar(car: TestDriveCar): void {
    if (this.states[car.carstatus ?? '']?.label !== '空闲') {
      toast.warn('此车辆不可选择');
      return;
    }
    this.marked.update(marked => (marked === car ? undefined : car));
    this.handBack(this.marked());
  }

  protected saveSearchCar(): void {
    void this.stack.back();
  }

  /** At once, since the page below reads it before this one is told that it closes. */
  private handBack(car?: TestDriveCar): void {
    const carInfo = car && {
      varietyId: car.brandcode, varietyName: car.brandname, seriesId: car.carseriescode, seriesName: car.carseriesname,
      model: car.cartypecode, modelName: car.cartypename, vin: car.vin,
    };
    this.stack.handBack({ carInfo, isSearchCar: true });
  }

  /** Without a hit the earlier cars stay. */
  private async selectCarList(vin: string): Promise<void> {
    const answer = await this.cars(vin).catch(() => undefined);
    if (answer?.code === 200 && answer?.data?.length) {
      this.carList.set(answer.data);
      this.marked.set(undefined);
    }
  }
}
