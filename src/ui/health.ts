import type { CSSProperties } from 'react';

/** Of a person, by how much of it is left. */
export const healthColor = (share: number): string =>
  share > 0.5 ? 'var(--health)' : share > 0.25 ? 'var(--health-low)' : 'var(--health-dire)';

/** Fills and colours a `.meter.hp`. */
export const healthMeter = (hp: number, maxHp: number): CSSProperties => {
  const share = hp / maxHp;
  return { '--v': share, '--c': healthColor(share) } as CSSProperties;
};
