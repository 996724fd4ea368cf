/*
 * Goes down a list and takes the first action that works: bind, charm, bite, approach, wait. The
 * two spells share `cast`, which finds the ability, checks its cost and picks the highest ranked
 * target in range; its null sends the tree on to the next step.
 */
import type { Ability } from '../../../data/abilities';
import { compareTexts } from '../../../data/texts';
import { hexDistance } from '../../rules/hex';
import { getHexLinkTarget } from '../../rules/foxLinks';
import type { CombatUnit } from '../../types';
import { type AiAction, type AiContext, canAffordAbility, wait } from '../context';
import { findBestAttack, findBestPursuitTarget } from '../targets';
import { approach, type BossTree, strike } from './tree';

/** The foxes bind the enemy with the most HP, who then takes the boss's damage, and charm the one with the least resolve. */
export const qingqiu: BossTree = (context, config) => {
  const { unit, enemies, state, adjacentEnemies } = context;
  const { hexAbilityId, hexRange, charmAbilityId, charmRange, preferredRange } = config;
  // One bond at a time: while the link holds, no second target is bound, even with the cooldown
  // over.
  const isBinding = getHexLinkTarget(state, unit) !== null;
  const bind =
    !isBinding && !((unit.qingqiuHexCooldownTurns ?? 0) > 0)
      ? cast(context, hexAbilityId || 'QINGQIU_HEX', hexRange, enemies, ({ maxHp }) => maxHp)
      : null;
  if (bind) return bind;

  // Never the last of them: charmed anew each round he would have no turn, and the battle no end.
  const uncharmed = enemies.length > 1 ? enemies.filter((enemy) => enemy.qingqiuCharmSourceId === undefined) : [];
  // Resolve is negated because `cast` takes the highest rank: a resolve of 20 ranks at -20, ahead
  // of 70 at -70.
  const charm =
    (unit.qingqiuCharmCooldownTurns ?? 0) > 0
      ? null
      : cast(context, charmAbilityId || 'QINGQIU_CHARM', charmRange, uncharmed, ({ stats }) => -stats.resolve);
  if (charm) return charm;

  const bite = adjacentEnemies.length > 0 ? strike(findBestAttack(context, { maxDistance: 1 })) : null;
  if (bite) return bite;
  const prey = findBestPursuitTarget(context);
  // The distance is at least 2, so the fox does not walk up beside its prey even when configured
  // with less.
  return (prey && approach(prey.combatPos, Math.max(2, preferredRange), context)) ?? wait;
};

/**
 * A configured range of 0 falls back to the ability's longest range, and the result is at least 1.
 */
export const spellRange = (configured: number, { range }: Pick<Ability, 'range'>): number => Math.max(1, configured || range[1]);

function cast(
  { unit, allAbilities }: AiContext,
  abilityId: string,
  range: number,
  targets: readonly CombatUnit[],
  rank: (target: CombatUnit) => number,
): AiAction | null {
  const ability = allAbilities.find(({ id }) => id === abilityId);
  if (!ability || !canAffordAbility(unit, ability)) return null;
  const inRange = targets.filter(({ combatPos }) => hexDistance(combatPos, unit.combatPos) <= spellRange(range, ability));
  // Sorting works on the filtered copy, so the context's own list keeps its order. Equal ranks are
  // settled by id, which makes the choice repeatable.
  const [target] = inRange.sort((a, b) => rank(b) - rank(a) || compareTexts(a.id, b.id));
  return target ? { type: 'SKILL', targetUnitId: target.id, ability } : null;
}
