import { Injectable } from '@angular/core';
import { onPhone, phone } from '#platform/phone';

// Nothing in the app calls these two services: it asks `phone` itself.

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
