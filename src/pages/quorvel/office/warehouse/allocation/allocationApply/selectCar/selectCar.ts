import { Component } from '@angular/core';
import { type AllocationOrder, getAllocationOrderVehicles } from '#api/allocation';
import { CarPicker, carPickerParts } from '../../../pickers/carPicker';

@Component({
  selector: 'page-select-car',
  templateUrl: '../../../pickers/carPicker.html',
  styleUrl: '../../../pickers/picker.scss',
  imports: [carPickerParts],
})
export class SelectCarPage extends CarPicker<AllocationOrder> {
  constructor() {
    super({ count: 'apply_count', load: order => getAllocationOrderVehicles(order.allocation_order_no) });
  }
}
