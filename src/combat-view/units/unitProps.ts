import type { CombatUnit } from '../../combat/types';

/** What every way to show a unit needs to know. */
export interface UnitProps {
  readonly unit: CombatUnit;
  /** It is its turn. */
  readonly isActive: boolean;
  /** A first tap has chosen it as target; a second one strikes. */
  readonly isAttackConfirmed: boolean;
  /** Struck just now. */
  readonly isHit: boolean;
  /** Turns until it acts; absent while `hidesTurnOrder`. */
  readonly turnIndex?: number;
}
