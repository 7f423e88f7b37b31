import { Whereabouts } from '#data/whereabouts';

/** The position that is sent with a receipt: 0 until the phone reports one, undefined if it can't. */
export class ReceiptPlace extends Whereabouts {
  get position(): { longitude?: number; latitude?: number } {
    return { longitude: this.longitude ?? undefined, latitude: this.latitude ?? undefined };
  }

  protected override moveTo({ latitude = null, longitude = null }: Partial<Whereabouts>): void {
    Object.assign(this, { latitude, longitude });
  }
}

/** Says that the vehicles were received with this app. */
export const RECEIPT_MODE = 30141001;
