import { Pipe, PipeTransform } from '@angular/core';
import { type Code, labelOf, options, orderDictionaries, vehicleLockStates } from '#services/codeDictionaries';

type Given = Code | null | undefined;

const instalmentStatuses = options(
  ['00', '未提交'], ['01', '审核中'], ['02', '审核未通过'], ['03', '审核通过，不可签约'], ['04', '审核通过，可签约'], ['05', '已签约，待放款'],
  ['06', '已放款'], ['09', '已取消'], ['10', '改良待完善'], ['11', '放款资料待完善'],
);
const careTaskTypes = options([1, '购车1天后关怀'], [2, '购车7天后关怀'], [3, '首保关怀'], [4, '首年续保关怀']);

// No template uses the first two pipes.

@Pipe({ name: 'paymentTypePipe' })
export class PaymentTypePipe implements PipeTransform {
  transform(code: Given): string | undefined {
    return labelOf(orderDictionaries.purchaseModeList, code);
  }
}

@Pipe({ name: 'certificateTypePipe' })
export class CertificateTypePipe implements PipeTransform {
  transform(code: Given): string | undefined {
    return labelOf(orderDictionaries.certificateTypeList, code);
  }
}

@Pipe({ name: 'instalmentStatusPipe' })
export class InstalmentStatusPipe implements PipeTransform {
  transform(status: Given): string | undefined {
    return labelOf(instalmentStatuses, status);
  }
}

@Pipe({ name: 'vehicleLockPipe' })
export class VehicleLockPipe implements PipeTransform {
  transform(state: Given): string {
    return labelOf(vehicleLockStates, state) ?? '';
  }
}

@Pipe({ name: 'careTaskTypePipe' })
export class CareTaskTypePipe implements PipeTransform {
  transform(kind: Given): string {
    return labelOf(careTaskTypes, kind) ?? '';
  }
}

/** The characters from `start` up to, but not including, `end`. */
@Pipe({ name: 'sliceTextPipe' })
export class SliceTextPipe implements PipeTransform {
  transform(text: string | number | null | undefined, start: number, end: number): string {
    return String(text ?? '').slice(start, end);
  }
}
