import { inject } from '@angular/core';
import { phone } from '#platform/phone';
import { toast } from '#services/dialogs/toast';
import { LocationService } from '#services/location';

const SWITCHED_OFF = '请先开启手机定位服务';

/** Returns the phone's id, or an empty text if it has none, and stores it for code that can't wait. */
export async function getUniqueDeviceID(): Promise<string> {
  const id = await phone.shell.deviceId().catch(() => '');
  if (id) {
    localStorage.setItem('uniqueDeviceID', id);
  }
  return id;
}

/** Position and id of the phone, which the request for the menu record needs. Create it in a field of the page. */
export class Whereabouts {
  latitude: number | null = 0;
  longitude: number | null = 0;
  udid = localStorage.getItem('uniqueDeviceID') ?? '';
  private readonly service = inject(LocationService);

  get known(): boolean {
    return !!this.latitude && !!this.longitude;
  }

  /** Starts to update both, without waiting. What the phone can't tell stays as it was. */
  refresh(): void {
    this.service.getLocation().then(fix => this.moveTo(fix), () => undefined);
    void getUniqueDeviceID().then(id => (this.udid = id || this.udid));
  }

  /** Also stores the position, for pages that need one as soon as they open. */
  protected moveTo({ latitude = this.latitude, longitude = this.longitude }: Partial<Whereabouts>): void {
    Object.assign(this, { latitude, longitude });
    if (this.known) {
      localStorage.setItem('location', JSON.stringify({ latitude, longitude }));
    }
  }
}

/** On a phone users can only sign on with a position. */
export class PositionGate extends Whereabouts {
  override latitude: number | null = null;
  override longitude: number | null = null;
  private zeroPositions = 0;
  private waiting?: object;

  /**
   * Requests the position if it isn't known, waits up to ten seconds for it and returns whether the user may go on; if not, a message says
   * why. Some phones always report zero, so the third attempt that ends like that passes.
   */
  async pass(noPosition = SWITCHED_OFF): Promise<boolean> {
    const waiting = (this.waiting = {});
    if (!this.known) {
      this.refresh(); // the user may just have switched the location on
    }
    for (let seconds = 0; seconds < 10 && !this.known; seconds++) {
      await new Promise(resolve => setTimeout(resolve, 1000));
      if (this.waiting !== waiting) {
        return false;
      }
    }
    const zero = !this.known && this.latitude !== null && this.longitude !== null;
    if (this.known || (zero && ++this.zeroPositions >= 3)) {
      return true;
    }
    toast.warn(zero ? SWITCHED_OFF : noPosition);
    return false;
  }

  /** Call this when the page is left: a pending `pass` then returns false. */
  close(): void {
    this.waiting = undefined;
  }
}
