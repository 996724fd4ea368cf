/*
 * Draws one value as an icon, a bar and a number, with an optional preview of a cost. A missing
 * value or maximum counts as 0, so an empty equipment slot gives an empty bar reading 0/0.
 */
import type { CSSProperties } from 'react';
import { clamp } from '../../data/numbers';
import { healthColor } from '../../ui/health';

const kinds = {
  helmet: ['helm', '头盔'],
  armour: ['armour', '身甲'],
  hp: ['blood', '生命'],
  fatigue: ['breath', '体力'],
} as const;

interface Props {
  readonly kind: keyof typeof kinds;
  readonly value?: number;
  readonly max?: number;
  /** What an action would take; it is marked off the right end. */
  readonly cost?: number;
}

/**
 * A maximum of 0 gives 0 instead of a division by zero.
 */
export const shareOf = (value: number, max: number): number => (max > 0 ? clamp(value / max, 0, 1) : 0);

/** The icon, bar and number of a value that a battle uses up. */
export function Gauge({ kind, value = 0, max = 0, cost }: Props) {
  const [sign, name] = kinds[kind];
  const share = shareOf(value, max);
  // The loss is later taken from this clamped rest, so it can't exceed what is there: 30 of 100
  // with a cost of 45 leaves 0 and marks 0.3, not 0.45.
  const left = cost === undefined ? value : Math.max(0, value - cost);
  const style = {
    '--v': share,
    '--lose': shareOf(value - left, max),
    ...(kind === 'hp' && { '--c': healthColor(share) }),
  } as CSSProperties;
  return (
    <div
      className={`meter ${kind}`}
      role="meter"
      aria-label={name}
      aria-valuenow={value}
      aria-valuemax={max}
      title={name}
      style={style}
    >
      <i className={`i i-${sign}`} />
      <span className="track" />
      <b className="num">
        {value}
        {cost !== undefined && `→${left}`}
        <small>/{max}</small>
      </b>
    </div>
  );
}
