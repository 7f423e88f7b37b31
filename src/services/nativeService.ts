import { Injectable } from '@angular/core';
import { onPhone, phone } from '#platform/phone';

@Injectable({ providedIn: 'root' })
export class NativeService {
  isMobile = onPhone;
  isIos = () => phone.kind === 'ios';
  isAndroid = () => phone.kind === 'android';
}

@Injectable({ providedIn: 'root' })
export class EnvProvider {
  getPlatform(): string {
    return phone.kind === 'browser' ? '非移动终端' : phone.kind;
  }
}
