import { Component } from '@angular/core';
import { underAnyCode } from '#api/answers';
import { type MoveOrder, searchMoveVinInfoByNo } from '#api/moves';
import { CarPicker, carPickerParts } from '../../../pickers/carPicker';

@Component({
  selector: 'page-move-select-car',
  templateUrl: '../../../pickers/carPicker.html',
  styleUrl: '../../../pickers/picker.scss',
  imports: [carPickerParts],
})
export class MoveSelectCarPage extends CarPicker<MoveOrder> {
  constructor() {
    super({ count: 'applyCount', load: order => underAnyCode(searchMoveVinInfoByNo(order.moveLibOrderNo)), nested: true, moving: true });
  }
}
