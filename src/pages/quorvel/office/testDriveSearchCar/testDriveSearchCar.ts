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

/** Lets the user choose one of the store's free test-drive cars, and hands it back as `carInfo`. */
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
  /** The marked car. A new list has no mark, but the last choice is still handed back. */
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

  /** Called at each tap, since the page below reads the result before this one's `ionViewWillLeave` runs. */
  private handBack(car?: TestDriveCar): void {
    const carInfo = car && {
      varietyId: car.brandcode, varietyName: car.brandname, seriesId: car.carseriescode, seriesName: car.carseriesname,
      model: car.cartypecode, modelName: car.cartypename, vin: car.vin,
    };
    this.stack.handBack({ carInfo, isSearchCar: true });
  }

  /** If nothing is found, the old list stays. */
  private async selectCarList(vin: string): Promise<void> {
    const answer = await this.cars(vin).catch(() => undefined);
    if (answer?.code === 200 && answer?.data?.length) {
      this.carList.set(answer.data);
      this.marked.set(undefined);
    }
  }
}
