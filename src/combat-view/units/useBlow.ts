import { useEffect, useState } from 'react';

/** As long as flash and shake of pawns.css. Out of sight nothing moves, so their own end can't be waited for. */
const blowMs = 400;

/** A unit counts as struck for a moment only; what shows it runs to its end. */
export function useBlow(isHit: boolean): boolean {
  const [wasHit, setWasHit] = useState(false);
  const [isShown, setShown] = useState(false);
  if (isHit !== wasHit) {
    setWasHit(isHit);
    if (isHit) setShown(true);
  }
  useEffect(() => {
    if (!isShown) return undefined;
    const timer = setTimeout(() => setShown(false), blowMs);
    return () => clearTimeout(timer);
  }, [isShown]);
  return isShown;
}
