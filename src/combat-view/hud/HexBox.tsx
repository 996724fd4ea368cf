import './hexBox.css';
import type { ReactNode } from 'react';
import { activeUnit } from '../../combat/engine/units';
import type { CombatState, CombatUnit } from '../../combat/types';
import { TouchGuard } from '../TouchGuard';
import { useClearPlace } from './useClearPlace';

interface Props {
  readonly className: string;
  readonly places: readonly string[];
  readonly state: CombatState;
  readonly unit: CombatUnit | undefined;
  /** The unit can be opened from here, so the box takes taps; otherwise they go through it to the board. */
  readonly opensUnit: boolean;
  readonly children: ReactNode;
}

/** The box with facts about a hex and the unit on it. */
export function HexBox({ className, places, state, unit, opensUnit, children }: Props) {
  const box = useClearPlace<HTMLDivElement>(places, [unit, activeUnit(state)]);
  return opensUnit ? (
    <TouchGuard ref={box} name="hex-unit-detail" className={className}>
      {children}
    </TouchGuard>
  ) : (
    <div ref={box} className={`${className} see-through`}>
      {children}
    </div>
  );
}
