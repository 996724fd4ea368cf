import { isSecondTap } from './secondTap';

interface Press {
  readonly tap: MouseEvent;
  readonly key: Element;
  readonly row: Element | null;
  /** What the key says of itself before the tap. */
  readonly state: string;
}

const keyAt = ({ target }: Event): Element | null =>
  target instanceof Element ? target.closest('button, a, [role="button"], canvas, .scrim') : null;

const stateOf = (key: Element): string =>
  ['aria-expanded', 'aria-pressed', 'aria-current'].map((name) => key.getAttribute(name)).join();

function pressOf(tap: MouseEvent, key = keyAt(tap)): Press | null {
  if (!key) return null;
  return { tap, key, row: (key.closest('li') ?? key).parentElement, state: stateOf(key) };
}

function covers(key: Element, { clientX, clientY }: MouseEvent): boolean {
  const { left, right, top, bottom } = key.getBoundingClientRect();
  return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom;
}

/** In a list the next entry moves up under the finger, and may be meant. */
function isNextInRow(next: Element | null, { key, row }: Press): boolean {
  return next !== null && row !== null && row.isConnected && row.contains(next) && next.className === key.className;
}

/** Whether a tap would take back unseen what the one before did, or meets what only that has brought under the finger. */
function isStray(tap: MouseEvent, last: Press): boolean {
  const next = keyAt(tap);
  if (!isSecondTap(last.tap, tap)) return false;
  if (next === last.key) return stateOf(last.key) !== last.state;
  return last.key.isConnected ? covers(last.key, tap) : !isNextInRow(next, last);
}

/** The second tap of an impatient finger decides on nothing that couldn't be seen yet. Returns what ends it. */
export function dropStrayTaps(): () => void {
  let last: Press | null = null;
  let isTouch = false;
  let isDropping = false;
  let touched: Element | null = null;
  // of a mouse the browser itself knows which click is the second of two
  const isStrayNow = (event: MouseEvent): boolean => (isTouch || event.detail > 1) && last !== null && isStray(event, last);
  const listening = new AbortController();
  const on = <Type extends 'pointerdown' | 'pointerup' | 'pointercancel' | 'click'>(
    type: Type,
    listener: (event: WindowEventMap[Type]) => void,
  ): void => window.addEventListener(type, listener, { capture: true, signal: listening.signal });

  on('pointerdown', (event) => {
    isTouch = event.pointerType === 'touch';
    touched = keyAt(event);
    isDropping = isStrayNow(event);
    if (isDropping) event.stopPropagation();
  });
  on('pointerup', (event) => isDropping && event.stopPropagation());
  on('pointercancel', () => (isDropping = false));
  on('click', (event) => {
    // a map acts when the finger leaves it, and may have made way for another scene before the click comes
    const isOfCanvas = isTouch && touched instanceof HTMLCanvasElement && event.target !== touched;
    // a slow page may have changed only while the finger was down
    const isMeant = !isDropping && !isOfCanvas && !isStrayNow(event);
    if (isMeant || isOfCanvas) last = pressOf(event, isOfCanvas ? touched : undefined);
    if (!isMeant) {
      event.preventDefault();
      event.stopPropagation();
    }
    isDropping = false;
  });
  return () => listening.abort();
}
