import { isSecondTap } from './secondTap';

interface Press {
  readonly tap: MouseEvent;
  readonly key: Element | null;
  /** Whether it was pressed or expanded before the tap. */
  readonly wasOn: boolean;
  readonly row: Element | null;
}

/** What answers to a press: a button, the map's canvas, or the dark ground around a dialog, which closes it. */
function keyAt({ target }: Event): Element | null {
  if (!(target instanceof Element)) return null;
  return target.closest('button, a, [role="button"]') ?? (target.matches('canvas, .scrim') ? target : null);
}

const isOn = (key: Element | null): boolean => key?.matches('[aria-pressed="true"], [aria-expanded="true"]') === true;

function pressOf(tap: MouseEvent): Press {
  const key = keyAt(tap);
  return { tap, key, wasOn: isOn(key), row: (key?.closest('li') ?? key)?.parentElement ?? null };
}

/** Whether a tap is the second of two quick ones and would undo the first, or press what only the first has brought under the finger. */
function isStray(tap: MouseEvent, first: Press | null): boolean {
  if (!first?.key || !isSecondTap(first.tap, tap)) return false;
  const key = keyAt(tap);
  if (key === first.key) return isOn(key) !== first.wasOn;
  const { left, right, top, bottom, width } = first.key.getBoundingClientRect();
  const isGone = width === 0;
  // in a list the next entry moves up to where the first was, and may be meant
  if (isGone) return !(key && first.row?.isConnected && first.row.contains(key) && key.className === first.key.className);
  const { clientX: x, clientY: y } = tap;
  return x >= left && x <= right && y >= top && y <= bottom;
}

/**
 * Drops taps that can't be meant: a click on something else than what the finger came down on, and the second of two quick taps where it
 * would undo the first. Returns a function that ends this.
 */
export function dropStrayTaps(): () => void {
  let last: Press | null = null;
  let press: Press | null = null;
  let isDropped = false;
  const listening = new AbortController();
  const on = <Type extends 'pointerdown' | 'pointerup' | 'click'>(
    type: Type,
    listener: (event: WindowEventMap[Type]) => void,
  ): void => window.addEventListener(type, listener, { capture: true, signal: listening.signal });

  on('pointerdown', (event) => {
    press = pressOf(event);
    isDropped = event.pointerType !== 'mouse' && isStray(event, last);
    if (isDropped) event.stopPropagation();
  });
  on('pointerup', (event) => isDropped && event.stopPropagation());
  on('click', (event) => {
    const isByHand = event.detail > 0;
    if (!isByHand || !press) return;
    const { key } = press;
    // a mouse's pointerdown doesn't say yet whether it is the second of two
    isDropped ||= event.detail > 1 && isStray(event, last);
    if (!isDropped) last = { ...press, tap: event };
    // the map acts when the finger is lifted: the click, which comes after that, can land on the scene that the map has opened
    const isElsewhere = key !== null && key !== keyAt(event);
    // in Firefox a screen reader's click looks like one by hand, but no pointer comes down before it
    press = null;
    if (!isDropped && !isElsewhere) return;
    event.preventDefault();
    event.stopPropagation();
  });
  return () => listening.abort();
}
