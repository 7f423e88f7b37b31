import { inject } from '@angular/core';
import { latest, refuse } from '#api/answers';
import { getVehicleInfo, type StockVehicle, type VehicleInfo } from '#api/delivery';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';
import { pageParams, PageStack } from '#services/navigation/pageStack';

/**
 * Returns a function that loads the vehicle which the VIN picker has handed back. Failures are shown here. If the user opens the picker
 * again before the answer comes, it is dropped: the page calls the function after each return.
 */
export function pickedVehicle(): () => Promise<VehicleInfo | undefined> {
  const stack = inject(PageStack);
  const params = pageParams<{ checkedVin?: StockVehicle }>();
  const loading = inject(LoadingService);
  const find = latest((vin: string) => loading.during(getVehicleInfo(vin), ''));
  return async () => {
    const vin = params.checkedVin?.vin;
    const answer = vin ? await find(vin).catch(() => toast.error('网络异常')) : undefined;
    if (!vin || !answer || !stack.onTop || refuse(answer, 'error')) {
      return undefined;
    }
    if (!answer.data) {
      toast.error('没有找到该车辆的信息');
      return undefined;
    }
    return { ...answer.data, vin };
  };
}

/** A vehicle's data under the names that requests use to save them. */
export function savedVehicle(vehicle: Partial<VehicleInfo>) {
  const {
    baseCode, color, colorSimple, engineNumber, madeDate, modelCode, modelNumber, qualifiedNumber, seriesName, vehicleConfig, vin, vsn,
    numberOfSeats: seating, engineCapacity: displacement,
  } = vehicle;
  return {
    baseCode, color, colorSimple, engineNumber, madeDate, modelCode, modelNumber, qualifiedNumber, seriesName, vehicleConfig, vin, vsn,
    seating, displacement,
  };
}
