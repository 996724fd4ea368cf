/*
 * Rates raising the shield. The result is null unless the unit has an intact shield, is not in the
 * wall yet, can pay for the ability and has an enemy within 3 hexes; otherwise 60 is multiplied by
 * one factor per circumstance and handed to `judge`.
 */
import { hexDistance } from '../../rules/hex';
import { getIntactShield } from '../../rules/hitChance';
import type { CombatUnit } from '../../types';
import { canAffordAbility } from '../context';
import { type Behaviour, judge } from './behaviour';

/** Raises the shield when enemies are near, more readily with allies beside it. */
export const shieldWall: Behaviour = (context) => {
  const { unit, enemies, allies, allAbilities, adjacentEnemies, hpPercent } = context;
  if (unit.isShieldWall || !getIntactShield(unit)) return null;
  const ability = allAbilities.find(({ id }) => id === 'SHIELDWALL');
  if (!ability || !canAffordAbility(unit, ability)) return null;
  const countWithin = (units: readonly CombatUnit[], range: number) =>
    units.filter(({ combatPos }) => hexDistance(combatPos, unit.combatPos) <= range).length;
  const threats = countWithin(enemies, 3);
  if (threats === 0) return null;
  // Two threats, one of them adjacent, at 40% HP with one ally within 2 hexes: 60 * 1.4 * 1.3 *
  // 1.4 * 1.1, about 168.
  const score =
    60 *
    (1 + 0.2 * threats) *
    (adjacentEnemies.length > 0 ? 1.3 : 1) *
    (hpPercent < 0.5 ? 1.4 : 1) *
    (1 + 0.1 * countWithin(allies, 2));
  return judge(score, { type: 'SKILL', ability }, context);
};
