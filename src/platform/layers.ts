/** Creates an element. Markup in texts has no effect. */
export function el<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  properties: Partial<HTMLElementTagNameMap[K]> = {},
  ...content: (Node | string)[]
): HTMLElementTagNameMap[K] {
  const element = Object.assign(document.createElement(tag), properties);
  element.append(...content);
  return element;
}

/** Functions that close the open layers, that of the topmost one last. For a screen of the phone itself they return a promise. */
const open: (() => unknown)[] = [];

/** Makes the hardware back button close something inside the app first. Returns the function that undoes this. */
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
 * Covers the app with a screen that the app's styles don't reach, and returns the function that closes it.
 * `closed` runs once, however the layer is closed. An element with `autofocus` gets the focus until then.
 */
export function openLayer(name: string, style: string, content: Node[], closed?: () => void): () => void {
  const host = el('div', { role: 'dialog', ariaLabel: name });
  host.style.cssText = 'position: fixed; inset: 0; z-index: 100000; font: 16px/1.5 system-ui, sans-serif';
  host.attachShadow({ mode: 'open' }).append(el('style', { textContent: style }), ...content);
  const before = document.activeElement as HTMLElement | null;
  document.body.append(host);
  host.shadowRoot?.querySelector<HTMLElement>('[autofocus]')?.focus();
  const close = () => {
    if (open.includes(close)) {
      open.splice(open.indexOf(close), 1);
      if (document.activeElement === host) {
        before?.focus();
      }
      host.remove();
      closed?.();
    }
  };
  open.push(close);
  return close;
}

/** Closes the topmost layer, for the hardware back button. Returns false if none is open. */
export function closeTopLayer(): boolean {
  const close = open.at(-1);
  close?.();
  return !!close;
}

/** Closes all layers. The promise ends when the phone has closed its own screens, too. */
export async function closeLayers(): Promise<void> {
  await Promise.all([...open].reverse().map(close => close()));
}
