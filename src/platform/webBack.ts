import { closeTopLayer } from './layers';

/** How many presses a tap provides for. */
const PRESSES = 8;

/** The presses after which the browser shows what it showed before the app. */
const pressesLeft = (): number | undefined => history.state?.pressesLeft;

/**
 * Has the browser's own back button, or its gesture, do what a phone's button does. Browsers pass over entries of their history that no
 * tap has led to, so each tap adds those for the next presses.
 */
export function onBrowserBack(press: () => void): void {
  let before = pressesLeft() ?? 0;
  history.replaceState({ pressesLeft: before }, '');
  addEventListener('click', () => {
    while (before < PRESSES) {
      history.pushState({ pressesLeft: ++before }, '');
    }
  }, true);
  addEventListener('popstate', () => {
    const now = pressesLeft() ?? before; // an address that the user has typed has none
    const isBack = now < before;
    before = now;
    if (isBack && !closeTopLayer()) {
      press();
    }
  });
}

/**
 * Shows what the browser showed before the app. It goes to the app's first entry, which counts as another press, and that one goes on from
 * there. If nothing was before the app, the next press is the browser's own, which closes the app.
 */
export const leaveApp = () => history.go(-(pressesLeft() || 1));
