import { Whereabouts } from '#api/session';

/** Where vehicles are received: at 0 until the phone answers, and nowhere if it answers without a position. */
export class ReceiptPlace extends Whereabouts {
  get position(): { longitude?: number; latitude?: number } {
    return { longitude: this.longitude ?? undefined, latitude: this.latitude ?? undefined };
  }

  protected override moveTo({ latitude = null, longitude = null }: Partial<Whereabouts>): void {
    Object.assign(this, { latitude, longitude });
  }
}

/** The way in which the app receives vehicles. */
export const RECEIPT_MODE = 30141001;
