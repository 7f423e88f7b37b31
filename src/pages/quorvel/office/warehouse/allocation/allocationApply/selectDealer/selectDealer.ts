import { Component } from '@angular/core';
import { DealerPicker, dealerPickerParts } from '../../../pickers/dealerPicker';

@Component({
  selector: 'page-select-dealer',
  templateUrl: '../../../pickers/dealerPicker.html',
  styleUrl: '../../../pickers/picker.scss',
  imports: [dealerPickerParts],
})
export class SelectDealerPage extends DealerPicker {
  constructor() {
    super({ type: 'allocation', field: 'movein_code', missing: '请选择调入经销商' });
  }
}
