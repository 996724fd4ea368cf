import { useState } from 'react';

/** A unit counts as struck for a moment only; what shows it runs to its end. */
export function useBlow(isHit: boolean): { readonly isShown: boolean; readonly end: () => void } {
  const [wasHit, setWasHit] = useState(false);
  const [isShown, setShown] = useState(false);
  if (isHit !== wasHit) {
    setWasHit(isHit);
    if (isHit) setShown(true);
  }
  return { isShown, end: () => setShown(false) };
}
