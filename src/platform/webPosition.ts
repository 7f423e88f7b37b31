import { type PermissionState, WebPlugin } from '@capacitor/core';
import type { LocationFix } from './phone';

const options = { enableHighAccuracy: true, timeout: 10_000, maximumAge: 2_000 };

/** The web view's own position, for a shell without the location plugin. It has no address, so the coordinates are used as one. */
export class WebPosition extends WebPlugin {
  private watch?: number;

  /** Nothing to check here: the web view itself asks the user. */
  async checkPermissions(): Promise<{ location: PermissionState }> {
    return { location: 'granted' };
  }

  getCurrent(): Promise<LocationFix> {
    return new Promise((resolve, reject) => navigator.geolocation.getCurrentPosition(place => resolve(fixOf(place)), reject, options));
  }

  async start(): Promise<void> {
    this.watch ??= navigator.geolocation.watchPosition(place => this.notifyListeners('fix', fixOf(place)), () => {}, options);
  }

  async stop(): Promise<void> {
    navigator.geolocation.clearWatch(this.watch ?? 0);
    this.watch = undefined;
  }
}

function fixOf({ coords: { latitude, longitude } }: GeolocationPosition): LocationFix {
  return { code: 200, latitude, longitude, formattedAddress: `北纬${latitude.toFixed(5)}，东经${longitude.toFixed(5)}` };
}
