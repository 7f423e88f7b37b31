import { browserPhone } from './browser';
import type { Phone } from './phone';

/** Finds out what the app runs on, and loads only the file for that form of the phone. */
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
