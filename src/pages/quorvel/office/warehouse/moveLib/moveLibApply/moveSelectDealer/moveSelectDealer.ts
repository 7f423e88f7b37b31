import { Component } from '@angular/core';
import { DealerPicker, dealerPickerParts } from '../../../pickers/dealerPicker';

@Component({
  selector: 'page-move-select-dealer',
  templateUrl: '../../../pickers/dealerPicker.html',
  styleUrl: '../../../pickers/picker.scss',
  imports: [dealerPickerParts],
})
export class MoveSelectDealerPage extends DealerPicker {
  constructor() {
    super({ type: 'moveLib', field: 'moveInCode', missing: '请选择移入经销商' });
  }
}
