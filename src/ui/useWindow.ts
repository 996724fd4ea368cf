import { useEffect, useLayoutEffect, useRef, useState, useSyncExternalStore, type RefObject } from 'react';

/** Whatever lies over everything else until it is answered or left: nothing below it can be pressed or reached with the Tab key. */

const open = new Set<HTMLElement>();
let covered: readonly Element[] = [];

const onlookers = new Set<() => void>();
const lookOn = (onChange: () => void): (() => void) => {
  onlookers.add(onChange);
  return () => void onlookers.delete(onChange);
};

/** Whether the player has something to answer before he can read what stands on the screen itself. */
export const useIsWindowOpen = (): boolean => useSyncExternalStore(lookOn, () => open.size > 0);

/** The one that is painted last. */
const topmost = (): HTMLElement | undefined =>
  [...open].toSorted((a, b) => (a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING ? 1 : -1))[0];

/** The root screen's own children are layers, each over those before it. Within its layer a window lies over all the rest. */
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
  // what is already out of reach has its own reason
  covered = top ? restBelow(top).filter((element) => !element.hasAttribute('inert')) : [];
  for (const element of covered) element.setAttribute('inert', '');
  for (const onChange of onlookers) onChange();
}

/** To be put on the element of the window. Escape dismisses the topmost one, if it may be left without an answer. */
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
    // before anybody below hears of the key
    window.addEventListener('keydown', escape, { capture: true });
    return () => window.removeEventListener('keydown', escape, { capture: true });
  }, [onDismiss]);
  return element;
}
