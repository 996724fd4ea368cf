import { useRef, type MouseEvent } from 'react';

/** Two taps in this time on one spot are one wish. */
const doubleTapMs = 400;
const spotPx = 30;

/** A second tap means the thing that the first one touched, even if something has slid over it since. */
export function useDoubleTap(onDoubleTap: () => void) {
  const first = useRef<MouseEvent>(undefined);
  return {
    begin: (event: MouseEvent): void => {
      first.current = event;
    },
    /** For `onClickCapture` of whatever holds both. */
    catch: (event: MouseEvent): void => {
      const before = first.current;
      first.current = undefined;
      if (!before || event.timeStamp - before.timeStamp >= doubleTapMs) return;
      if (Math.hypot(event.clientX - before.clientX, event.clientY - before.clientY) > spotPx) return;
      event.stopPropagation();
      onDoubleTap();
    },
  };
}
