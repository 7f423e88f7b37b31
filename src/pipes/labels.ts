import { Pipe, PipeTransform } from '@angular/core';
import type { Code } from '#api/shared/records';
import { labelOf, options } from '#services/codeDictionaries';
import { vehicleLockStates } from '#services/vehicleLockStates';

type Given = Code | null | undefined;

const paymentTypes = options(['20121001', '全款'], ['20121002', '分期']);
const certificateTypes = options(
  ['20051000', '身份证'], ['20051006', '港澳台同胞证'], ['20051009', '营业执照'], ['20051003', '其他'],
);
const instalmentStatuses = options(
  ['00', '未提交'], ['01', '审核中'], ['02', '审核未通过'], ['03', '审核通过，不可签约'], ['04', '审核通过，可签约'], ['05', '已签约，待放款'],
  ['06', '已放款'], ['09', '已取消'], ['10', '改良待完善'], ['11', '放款资料待完善'],
);
const careTaskTypes = options([1, '购车1天后关怀'], [2, '购车7天后关怀'], [3, '首保关怀'], [4, '首年续保关怀']);

@Pipe({ name: 'paymentTypePipe' })
export class PaymentTypePipe implements PipeTransform {
  transform(code: Given): string | undefined {
    return labelOf(paymentTypes, code);
  }
}

@Pipe({ name: 'certificateTypePipe' })
export class CertificateTypePipe implements PipeTransform {
  transform(code: Given): string | undefined {
    return labelOf(certificateTypes, code);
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
  transform(text: string | null | undefined, start: number, end: number): string {
    return text?.slice(start, end) ?? '';
  }
}
