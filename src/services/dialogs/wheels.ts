import { modalController } from '@ionic/core/components';
import { defineCustomElement as defineModal } from '@ionic/core/components/ion-modal.js';
import { defineCustomElement as defineOption } from '@ionic/core/components/ion-picker-column-option.js';
import { defineCustomElement as defineColumn } from '@ionic/core/components/ion-picker-column.js';
import { defineCustomElement as definePicker } from '@ionic/core/components/ion-picker.js';
import { el } from '#platform/layers';

/** Returns the entries of a wheel, given what is selected on the wheels before it. */
export type Wheel<T> = (before: T[]) => readonly T[];

export interface WheelOptions<T> {
  text: (entry: T) => string | null | undefined;
  /** What the wheels show at first. */
  start?: (T | undefined)[];
  yes?: string;
}

const modalStyle = `
  align-items: end; --width: 100%; --height: auto; --border-radius: 0; --background: var(--card); --backdrop-opacity: 0.4;
`;
const style = `
  .bar { display: flex; justify-content: space-between; border-bottom: 1px solid var(--line); }
  button { min-width: 4.8rem; min-height: var(--touch); border: 0; background: none; }
  button { color: var(--accent); font: inherit; font-size: var(--size-large); }
  .no { color: var(--text-soft); }
  ion-picker { --highlight-background: var(--ground); margin-bottom: var(--ion-safe-area-bottom, 0); user-select: none; }
  ion-picker-column { flex: 1; min-width: 0; margin: 0 -12px; text-align: center; }
`;

let turning = false;

/**
 * Shows wheels in a sheet at the bottom of the screen. Returns the selected entry of each once the user confirms: `undefined` for
 * a wheel that has none.
 */
export async function turnWheels<T>(wheels: Wheel<T>[], options: WheelOptions<T>): Promise<(T | undefined)[] | undefined> {
  if (turning) {
    return undefined; // a second tap on what opened them
  }
  turning = true;
  try {
    return await showWheels(wheels, options);
  } finally {
    turning = false;
  }
}

async function showWheels<T>(wheels: Wheel<T>[], { text, start = [], yes = '确认' }: WheelOptions<T>): Promise<(T | undefined)[] | undefined> {
  [defineModal, definePicker, defineColumn, defineOption].forEach(define => define());
  const shown = [...start];
  const offers: (readonly T[])[] = [];
  const picker = el('ion-picker', {}, ...wheels.map(() => el('ion-picker-column')));

  function fill(position: number): void {
    if (position === wheels.length) {
      return;
    }
    const [before, offered] = [offers[position], wheels[position](shown.slice(0, position) as T[])];
    if (offered.length !== before?.length || offered.some((entry, value) => entry !== before[value])) {
      replace(position, offered);
    }
    fill(position + 1);
  }

  function replace(position: number, offered: readonly T[]): void {
    // while the user turns a wheel it already shows another entry than in its last event
    const turned = picker.children[position].querySelector<HTMLIonPickerColumnOptionElement>('.option-active');
    shown[position] = nearest(offered, turned ? offers[position][Number(turned.value)] : shown[position], text);
    offers[position] = offered;
    const column = el(
      'ion-picker-column',
      { value: offered.indexOf(shown[position] as T) },
      ...offered.map((entry, value) => option(value, text(entry) ?? '', wheels.length)),
    );
    column.addEventListener('ionChange', ({ detail }) => {
      shown[position] = offered[Number(detail.value)];
      fill(position + 1);
    });
    picker.children[position].replaceWith(column);
  }
  fill(0);

  const sheet = el('div');
  const modal = await modalController.create({ component: sheet });
  modal.style.cssText += modalStyle;
  sheet.attachShadow({ mode: 'open' }).append(
    el('style', { textContent: style }),
    el('div', { className: 'bar' },
      el('button', { className: 'no', onclick: () => void modal.dismiss() }, '取消'),
      el('button', { onclick: () => void modal.dismiss(shown) }, yes)),
    picker,
  );
  await modal.present();
  const { data } = await modal.onWillDismiss<(T | undefined)[]>();
  modal.inert = true; // taps go to the page below while the sheet still slides away
  return data;
}

/** Long names get smaller letters, so that they fit beside the other wheels. */
function option(value: number, text: string, wheels: number): HTMLElement {
  const element = el('ion-picker-column-option', { value }, text);
  element.style.fontSize = `min(var(--size-title), calc((100vw / ${wheels} - 16px) / ${text.length || 1}))`;
  return element;
}

/** What to select after a wheel's entries have changed: the same entry or text, else the last one for a larger number, else the first. */
function nearest<T>(offered: readonly T[], before: T | undefined, text: WheelOptions<T>['text']): T | undefined {
  const last = offered.at(-1);
  if (before === undefined || offered.includes(before)) {
    return before ?? offered[0];
  }
  const same = offered.find(entry => text(entry) === text(before));
  return same ?? (typeof before === 'number' && last !== undefined && before > Number(last) ? last : offered[0]);
}
