import type { MouseEvent as ReactMouseEvent } from 'react';

/** Two taps in this time on one spot are one wish. */
const doubleTapMs = 400;
const spotPx = 30;

type Tap = Pick<MouseEvent, 'timeStamp' | 'clientX' | 'clientY'>;

export const isSecondTap = (first: Tap, second: Tap): boolean =>
  second.timeStamp - first.timeStamp < doubleTapMs &&
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) <= spotPx;

/** A second tap means the thing that the first one touched, even if something has slid over it since. */
export function onSecondTap(first: ReactMouseEvent, deed: () => void): void {
  // a key that is held down presses again and again
  if (first.detail === 0) return;
  const decide = (second: MouseEvent): void => {
    if (!isSecondTap(first, second)) return;
    second.stopPropagation();
    deed();
  };
  window.addEventListener('click', decide, { capture: true, once: true });
}
