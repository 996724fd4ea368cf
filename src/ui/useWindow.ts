import { useEffect, useLayoutEffect, useRef, useState, useSyncExternalStore, type RefObject } from 'react';

/* Windows are elements that cover the screen until they are closed. Nothing below one can be pressed or reached with the Tab key. */

const open = new Set<HTMLElement>();
let covered: readonly Element[] = [];

const listeners = new Set<() => void>();
/** Calls `onChange` whenever a window has opened or closed. Returns a function that ends this. */
export const watchWindows = (onChange: () => void): (() => void) => {
  listeners.add(onChange);
  return () => void listeners.delete(onChange);
};

/** Whether a window covers the screen. */
export const useIsWindowOpen = (): boolean => useSyncExternalStore(watchWindows, () => open.size > 0);

/** The window that is painted over all others. */
const topmost = (): HTMLElement | undefined =>
  [...open].toSorted((a, b) => (a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING ? 1 : -1))[0];

/** What a window covers: the rest of its own layer, and the layers below. Layers are the children of the root screen, the lowest first. */
function restBelow(element: HTMLElement): readonly Element[] {
  const root = document.getElementById('root')!;
  if (!root.contains(element)) return [root];
  const rest: Element[] = [];
  for (let node: Element = element; node.parentElement && node !== root; node = node.parentElement) {
    const siblings = [...node.parentElement.children];
    const isLayer = node.parentElement.parentElement === root;
    rest.push(...(isLayer ? siblings.slice(0, siblings.indexOf(node)) : siblings.filter((other) => other !== node)));
  }
  return rest;
}

function coverRest(): void {
  for (const element of covered) element.removeAttribute('inert');
  const top = topmost();
  // elements that are inert for another reason must stay so when the window closes
  covered = top ? restBelow(top).filter((element) => !element.hasAttribute('inert')) : [];
  for (const element of covered) element.setAttribute('inert', '');
  for (const onChange of listeners) onChange();
}

/** Makes a window of the element that gets the returned ref. Escape calls `onDismiss` of the topmost one. */
export function useWindow<T extends HTMLElement>(onDismiss: (() => void) | null = null): RefObject<T | null> {
  const element = useRef<T>(null);
  const [opener] = useState(() => globalThis.document?.activeElement);
  useLayoutEffect(() => {
    const opened = element.current;
    if (!opened) return undefined;
    open.add(opened);
    coverRest();
    return () => {
      open.delete(opened);
      coverRest();
      if (opener instanceof HTMLElement && opener.isConnected) opener.focus({ preventScroll: true });
    };
  }, [opener]);
  useEffect(() => {
    if (!onDismiss) return undefined;
    const escape = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || element.current !== topmost()) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      onDismiss();
    };
    // captured, so that nothing below the window handles the key
    window.addEventListener('keydown', escape, { capture: true });
    return () => window.removeEventListener('keydown', escape, { capture: true });
  }, [onDismiss]);
  return element;
}
