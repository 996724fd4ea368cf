import type { MouseEvent as ReactMouseEvent } from 'react';

/** Two taps within this time and distance are a double tap. */
const doubleTapMs = 400;
const spotPx = 30;

export type Tap = Pick<MouseEvent, 'timeStamp' | 'clientX' | 'clientY'>;

export const isSecondTap = (first: Tap, second: Tap): boolean =>
  second.timeStamp - first.timeStamp < doubleTapMs &&
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) <= spotPx;

/** Calls `deed` if a second tap follows the first one, even if something else has moved under the finger meanwhile. */
export function onSecondTap(first: ReactMouseEvent, deed: () => void): void {
  // `detail` is 0 for clicks by the keyboard, which repeat while a key is held down
  if (first.detail === 0) return;
  const decide = (second: MouseEvent): void => {
    if (!isSecondTap(first, second)) return;
    second.stopPropagation();
    deed();
  };
  window.addEventListener('click', decide, { capture: true, once: true });
}
