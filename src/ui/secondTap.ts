import type { MouseEvent as ReactMouseEvent } from 'react';

/** Two taps in this time on one spot are one wish. */
const doubleTapMs = 400;
const spotPx = 30;

/** A second tap means the thing that the first one touched, even if something has slid over it since. */
export function onSecondTap(first: ReactMouseEvent, deed: () => void): void {
  // a key that is held down presses again and again
  if (first.detail === 0) return;
  const decide = (second: MouseEvent): void => {
    if (second.timeStamp - first.timeStamp >= doubleTapMs) return;
    if (Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) > spotPx) return;
    second.stopPropagation();
    deed();
  };
  window.addEventListener('click', decide, { capture: true, once: true });
}

/** For a press that puts other keys in its own place: its second tap isn't meant for them. */
export const swallowSecondTap = (first: ReactMouseEvent): void => onSecondTap(first, () => {});
