/** Makes an element; texts among its content are shown as they are. */
export function el<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  properties: Partial<HTMLElementTagNameMap[K]> = {},
  ...content: (Node | string)[]
): HTMLElementTagNameMap[K] {
  const element = Object.assign(document.createElement(tag), properties);
  element.append(...content);
  return element;
}

/** The open layers' ways to close them, the topmost last. What the phone itself shows takes a moment. */
const open: (() => unknown)[] = [];

/** Has the hardware back button close something inside the app first; answers the function that ends this. */
export function closeFirst(close: () => unknown): () => void {
  const end = () => {
    if (open.includes(closeOnce)) {
      open.splice(open.indexOf(closeOnce), 1);
    }
  };
  const closeOnce = () => {
    end();
    return close();
  };
  open.push(closeOnce);
  return end;
}

/**
 * Covers the app with a screen of the phone's own, out of reach of the app's styles, and answers the function that closes it.
 * `closed` runs once, whoever closes it.
 */
export function openLayer(name: string, style: string, content: Node[], closed?: () => void): () => void {
  const host = el('div', { role: 'dialog', ariaLabel: name });
  host.style.cssText = 'position: fixed; inset: 0; z-index: 100000; font: 16px/1.5 system-ui, sans-serif';
  host.attachShadow({ mode: 'open' }).append(el('style', { textContent: style }), ...content);
  document.body.append(host);
  const close = () => {
    if (open.includes(close)) {
      open.splice(open.indexOf(close), 1);
      host.remove();
      closed?.();
    }
  };
  open.push(close);
  return close;
}

/** What the hardware back button does first; false when no layer was open. */
export function closeTopLayer(): boolean {
  const close = open.at(-1);
  close?.();
  return !!close;
}

/** Settles once the phone, too, has closed them. */
export async function closeLayers(): Promise<void> {
  await Promise.all(open.toReversed().map(close => close()));
}
