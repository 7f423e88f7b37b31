import { signal } from '@angular/core';
import { phone } from '#platform/phone';
import type { Code } from '#services/codeDictionaries';
import { storedRecord } from '#services/session/sessionStore';

/** A voice recording that is still on the phone. */
export interface DriveRecording {
  /** Its full path, which ends in the name. */
  uri: string;
  name: string;
}

const keyOf = (testDriveId?: Code) => `testDriveAudio${testDriveId}`;
const RUNNING = 'recordedTestDrive';
const changes = signal(0);

/** The recording of a test drive that hasn't been uploaded yet. It outlasts the session. Templates that read it follow its changes. */
export function keptRecording(testDriveId?: Code): DriveRecording | null {
  changes();
  return testDriveId == null ? null : storedRecord<DriveRecording>(keyOf(testDriveId));
}

export function recordDrive(testDriveId: Code | undefined): ReturnType<typeof phone.sound.record> {
  localStorage.setItem(RUNNING, String(testDriveId));
  return phone.sound.record();
}

/** Where memory is short, an iPhone loads the app anew during a drive. What was recorded until then can still be uploaded. */
export async function keepLeftRecording(): Promise<void> {
  const testDriveId = localStorage.getItem(RUNNING);
  localStorage.removeItem(RUNNING);
  const recording = await phone.sound.left;
  if (testDriveId && recording) {
    keepRecording(testDriveId, recording);
  }
}

export function keepRecording(testDriveId: Code | undefined, { uri, name }: DriveRecording): void {
  localStorage.setItem(keyOf(testDriveId), JSON.stringify({ uri, name }));
  localStorage.removeItem(RUNNING);
  changes.update(count => count + 1);
}

/** Call this once the recording is uploaded or lost. */
export function dropRecording(testDriveId: Code | undefined, { uri }: DriveRecording): void {
  phone.files.remove(uri).catch(() => {});
  localStorage.removeItem(keyOf(testDriveId));
  changes.update(count => count + 1);
}
