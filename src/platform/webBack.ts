import { closeTopLayer } from './layers';

/** For how many presses the first tap provides. */
const PRESSES = 8;

/** The presses after which the browser shows what it showed before the app. */
const pressesLeft = (): number | undefined => history.state?.pressesLeft;

/**
 * Has the browser's own back button, or its gesture, do what a phone's button does. Browsers pass over entries of their history that no
 * tap has led to, so taps add those for the next presses. Firefox also passes over entries on which nothing was tapped: so each tap adds
 * one, up to a limit, since browsers keep only some fifty.
 */
export function onBrowserBack(press: () => void): void {
  let before = pressesLeft() ?? 0;
  history.replaceState({ pressesLeft: before }, '');
  addEventListener('click', () => {
    const enough = Math.min(Math.max(before + 1, PRESSES), 2 * PRESSES);
    while (before < enough) {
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
