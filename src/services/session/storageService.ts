import { Injectable } from '@angular/core';
import { storedRecord } from './sessionStore';

/** Texts and JSON records in local storage. Nothing in the app calls it. */
@Injectable({ providedIn: 'root' })
export class StorageService {
  set(key: string, value: string): void {
    localStorage.setItem(key, value);
  }

  get(key: string): string | null {
    const text = localStorage.getItem(key);
    return text === 'undefined' || text === 'null' ? null : text;
  }

  setObject(key: string, value: unknown): void {
    localStorage.setItem(key, value ? JSON.stringify(value) : String(value));
  }

  /** Returns null also if the text isn't JSON. */
  getObject<T>(key: string): T | null {
    return storedRecord<T>(key);
  }

  removeItem(key: string): void {
    localStorage.removeItem(key);
  }

  /** Empties local storage, the device's own settings included. */
  clear(): void {
    localStorage.clear();
  }
}
