import type { CSSProperties } from 'react';

/** The colour of a person's health; `share` is what is left of it, from 0 to 1. */
export const healthColor = (share: number): string =>
  share > 0.5 ? 'var(--health)' : share > 0.25 ? 'var(--health-low)' : 'var(--health-dire)';

/** Fills and colours a `.meter.hp`. */
export const healthMeter = (hp: number, maxHp: number): CSSProperties => {
  const share = hp / maxHp;
  return { '--v': share, '--c': healthColor(share) } as CSSProperties;
};
