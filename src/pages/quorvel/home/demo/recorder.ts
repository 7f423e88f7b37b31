import { DestroyRef, inject } from '@angular/core';
import { phone } from '#platform/phone';

/** Makes one recording at a time, and keeps it until the next one or until the page closes. */
export function recorder() {
  let running: ReturnType<typeof phone.sound.record> | undefined;
  let kept: Promise<{ uri: string }> | undefined;

  async function stop(): Promise<void> {
    kept = running?.stop() ?? kept;
    running = undefined;
    await kept;
  }

  async function clear(): Promise<void> {
    await stop();
    const old = await kept;
    kept = undefined;
    if (old) {
      await phone.files.remove(old.uri);
    }
  }
  inject(DestroyRef).onDestroy(() => void clear().catch(() => undefined));

  return {
    stop,
    async start() {
      await clear().catch(() => (kept = undefined));
      running = phone.sound.record();
    },
    async file(): Promise<Blob | undefined> {
      await stop();
      return kept && phone.files.read((await kept).uri);
    },
  };
}
