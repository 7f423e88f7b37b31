import { Injectable } from '@angular/core';
import { LocationFix, phone } from '#platform/phone';
import { toast } from './dialogs/toast';

const ANDROID = {
  locationMode: 1, gpsFirst: false, HttpTimeOut: 30000, interval: 2000, needAddress: true, onceLocation: false,
  onceLocationLatest: false, locationProtocol: 2, sensorEnable: false, wifiScan: true, locationCacheEnable: true,
};
const IOS = {
  desiredAccuracy: 4, pausesLocationUpdatesAutomatically: 'YES', allowsBackgroundLocationUpdates: 'NO',
  locationTimeout: 10, reGeocodeTimeout: 5, locatingWithReGeocode: 'YES',
};

export const fixOptions = { androidOption: ANDROID, iosOption: IOS };

/** For following a drive, also while another app is in front. */
export const drivingOptions = {
  androidOption: { ...ANDROID, gpsFirst: true },
  iosOption: { desiredAccuracy: 3, pausesLocationUpdatesAutomatically: 'NO', allowsBackgroundLocationUpdates: 'YES' },
};

/** The phone's position, and the last good one. */
@Injectable({ providedIn: 'root' })
export class LocationService {
  location: Partial<LocationFix> = {};

  /**
   * Returns the present position, else the last good one, else an empty record. In a plain browser the
   * promise stays pending.
   */
  async getLocation(options: Record<string, unknown> = {}): Promise<Partial<LocationFix>> {
    const fix = await phone.location.fix({ androidOption: filled(ANDROID, options), iosOption: filled(IOS, options) });
    if (Number(fix.code) === 200) {
      this.location = fix;
    }
    return this.location;
  }
}

/** On Android the user may have to let the app know the position first. */
export async function checkPermission(): Promise<void> {
  if (phone.kind === 'android' && !(await phone.location.allowed().catch(() => true))) {
    toast.warn('请先允许桐桐助手获取定位权限');
  }
}

/** Adds the defaults. An option that is false, 0 or empty counts as missing. */
function filled(defaults: object, options: Record<string, unknown>): object {
  return Object.fromEntries(Object.entries(defaults).map(([name, value]) => [name, options[name] || value]));
}
