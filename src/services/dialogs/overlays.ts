import { closeLayers } from '#platform/layers';

/** The open modal pages and dialogs, the topmost last. */
const overlays = () => [...document.querySelectorAll<HTMLIonModalElement>('ion-modal, ion-alert, ion-action-sheet, ion-popover')];

export const topOverlay = () => overlays().at(-1);

/** Closes all dialogs and modal pages, or those above an element. Messages that must be answered stay. */
export async function closeOverlays(above: Element = document.documentElement): Promise<void> {
  void closeLayers();
  const isAbove = (overlay: Element) => above.contains(overlay) || above.compareDocumentPosition(overlay) & Node.DOCUMENT_POSITION_FOLLOWING;
  await Promise.all(overlays().filter(overlay => isAbove(overlay) && !overlay.matches('.lasting')).map(async overlay => {
    if (!(await overlay.dismiss())) {
      overlay.addEventListener('didPresent', () => void overlay.dismiss(), { once: true }); // it is still opening
    }
  }));
}
