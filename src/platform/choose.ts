import { browserPhone } from './browser';
import type { Phone } from './phone';

/** The phone that the app runs on; each form is a file of its own, of which only one is loaded. */
export async function choosePhone(): Promise<Phone> {
  const bridge = (window as { Capacitor?: { isNativePlatform?(): boolean } }).Capacitor;
  if (bridge?.isNativePlatform?.()) {
    return (await import('./device')).devicePhone;
  }
  if (new URLSearchParams(location.search).has('phone')) {
    return (await import('./demo')).startDemoPhone();
  }
  return browserPhone;
}
