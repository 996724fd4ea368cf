/*
 * Keeps a fitting weapon in hand and the crossbow loaded. Both behaviours propose a skill with a
 * set score, or null when nothing needs doing or the ability is missing or too dear. A swap is
 * settled in two steps: first which kind of weapon is wanted, then whether the bag holds one.
 */
import { combatConstants } from '../../../data/combatConstants';
import { isRangedWeapon } from '../../../data/items/labels';
import { hasCrossbow, isCrossbowLoaded } from '../../rules/crossbow';
import { isRangedEngagementBlocked } from '../../rules/zoneOfControl';
import { type AiContext, canAffordAbility } from '../context';
import { getAttackOptions } from '../targets';
import type { Behaviour } from './behaviour';

interface Want {
  readonly ranged: boolean;
  readonly score: number;
}

/** A melee weapon when an enemy is too close for shooting, the ranged one again when he is gone. */
function wantedWeapon(context: AiContext): Want | null {
  const { unit, inZoC, adjacentEnemies } = context;
  const holdsRanged = isRangedWeapon(unit.equipment.mainHand);
  if (inZoC && holdsRanged) {
    // A loaded crossbow stays in hand while there is something to attack with it; the swap waits
    // until the bolt is spent.
    const hasBoltToSpend = hasCrossbow(unit) && isCrossbowLoaded(unit) && getAttackOptions(context).length > 0;
    return hasBoltToSpend ? null : { ranged: false, score: combatConstants.aiRangedSwapToMeleeScore };
  }
  // Units of other types do not go back to a ranged weapon through this branch.
  const isShooter = unit.aiType === 'ARCHER' || unit.aiType === 'SKIRMISHER';
  return isShooter && !inZoC && !holdsRanged && adjacentEnemies.length === 0
    ? { ranged: true, score: combatConstants.aiRangedSwapToRangedScore }
    : null;
}

export const swapWeapon: Behaviour = (context) => {
  const { unit, allAbilities } = context;
  const want = wantedWeapon(context);
  // The bag index is part of the ability's id: a fitting weapon at index 2 is drawn with
  // SWAP_WEAPONS_2. Only the first fitting weapon is tried.
  const place = want ? unit.bag.findIndex((item) => item?.type === 'WEAPON' && isRangedWeapon(item) === want.ranged) : -1;
  const ability = allAbilities.find(({ id }) => id === `SWAP_WEAPONS_${place}`);
  return want && ability && canAffordAbility(unit, ability) ? { score: want.score, action: { type: 'SKILL', ability } } : null;
};

export const reload: Behaviour = ({ unit, state, allAbilities }) => {
  if (!hasCrossbow(unit) || isCrossbowLoaded(unit)) return null;
  const ability = allAbilities.find(({ id }) => id === 'RELOAD');
  return ability && canAffordAbility(unit, ability) && !isRangedEngagementBlocked(unit, ability, state)
    ? { score: 150, action: { type: 'SKILL', ability } }
    : null;
};
