import { useEffect, useState } from 'react';

/** As long as the animations `unit-shake` and `unit-flash`. They don't run in a hidden page, so their own end can't be waited for. */
const blowMs = 400;

/** True until the animation of a blow has ended. `isHit` may be shorter than that. */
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
