/*
 * Shows a calendar in a modal sheet and resolves with the chosen days. Events of the calendar keep
 * the heading on the visible month and enable the confirm button. That button dismisses the modal
 * with the range as one text, "first/last", which is split into the returned pair; closing the
 * sheet otherwise gives `undefined`. The `open` flag keeps a second sheet from opening over the
 * first.
 */
import { modalController } from '@ionic/core/components';
import { defineCustomElement } from '@ionic/core/components/ion-modal.js';
import { el } from '#platform/layers';
import { todayString } from '../dates';
import { modalTransitions } from '../navigation/modalTransitions';

/**
 * These rules live in the sheet's shadow root, where the app's ordinary style rules don't reach;
 * only inherited values such as `--gap` do. The calendar has shadow roots of its own, so its inner
 * elements can be styled only through `::part`.
 */
const style = `
  :host { display: block !important; padding: 0 var(--gap); background: var(--card); }
  .bar { display: grid; grid-template-columns: 1fr auto 1fr; align-items: center; font-size: var(--size-large); }
  button { min-width: var(--touch); min-height: var(--touch); border: 0; background: none; color: var(--accent); font: inherit; }
  .close { justify-self: start; color: var(--text-soft); }
  .done { justify-self: end; }
  .done:disabled { color: var(--text-faint); }
  calendar-range { display: block; inline-size: 100%; }
  calendar-range::part(header) { font-size: var(--size-large); }
  calendar-range::part(button) { min-width: 44px; min-height: 44px; border: 0; background: none; color: var(--accent); font-size: var(--size-title); }
  calendar-month { --color-accent: #485cc7; --color-text-on-accent: #fff; display: block; inline-size: 100%; }
  calendar-month::part(table) { width: 100%; }
  calendar-month::part(button) { width: 100%; height: 44px; font: inherit; }
`;

/**
 * Cuts by position, so it takes a plain day as well as a full ISO time: "2024-05-06" becomes "2024
 * 年 05 月".
 */
const monthOf = (day: string) => `${day.slice(0, 4)} 年 ${day.slice(5, 7)} 月`;

let open = false;

/** Lets the user choose one day or the first and the last of several, "YYYY-MM-DD", up to today. */
export async function pickDays(): Promise<[string, string] | undefined> {
  if (open) {
    return undefined; // a second tap on what opened it
  }
  // Set before the first wait, so that a tap during the import already finds it. The `finally`
  // below clears it even if the import or the modal fails; otherwise the calendar couldn't be
  // opened again.
  open = true;
  try {
    await import('cally');
    defineCustomElement();
    const heading = el('span', { slot: 'heading' }, monthOf(todayString()));
    const calendar = el('calendar-range' as 'div', {}, el('span', { slot: 'previous', ariaLabel: '上个月' }, '‹'), heading,
      el('span', { slot: 'next', ariaLabel: '下个月' }, '›'),
      // without this the month would show twice
      el('calendar-month' as 'div', {}, el('span', { slot: 'heading' }))) as HTMLElement & { value?: string; tentative?: string };
    calendar.addEventListener('focusday', event => (heading.textContent = monthOf((event as CustomEvent<Date>).detail.toISOString())));
    // by default the calendar takes today's date from UTC
    const attributes = { locale: 'zh-CN', today: todayString(), max: todayString(), 'first-day-of-week': '7', 'format-weekday': 'narrow' };
    Object.entries(attributes).forEach(([name, value]) => calendar.setAttribute(name, value));
    const done = el('button', {
      className: 'done', disabled: true,
      // After one tap the range has only its start, held in `tentative`, and counts as a single
      // day: "2024-05-06/2024-05-06". After the second tap `value` holds both ends. `modal` is
      // assigned further down, but this runs only on a click.
      onclick: () => void modal.dismiss(calendar.tentative ? `${calendar.tentative}/${calendar.tentative}` : calendar.value),
    }, '确定');
    // One tapped day is enough to confirm. Until then the button is disabled, so it can't return
    // an empty range.
    calendar.addEventListener('rangestart', () => (done.disabled = false));
    const sheet = el('div');
    const modal = await modalController.create({
      component: sheet, cssClass: 'sales-calendar',
      enterAnimation: modalTransitions['modal-from-bottom-enter'], leaveAnimation: modalTransitions['modal-from-bottom-leave'],
    });
    // The modal was given the empty sheet; it is filled before `present`, so that it comes in
    // complete.
    sheet.attachShadow({ mode: 'open' }).append(
      el('style', { textContent: style }),
      el('div', { className: 'bar' },
        el('button', { className: 'close', ariaLabel: '关闭', onclick: () => void modal.dismiss() }, '✕'),
        '请选择日期',
        done),
      calendar,
    );
    await modal.present();
    // Resolves as the sheet begins to close, so the caller needn't wait for the animation.
    const { data } = await modal.onWillDismiss<string>();
    return data ? (data.split('/') as [string, string]) : undefined;
  } finally {
    open = false;
  }
}
