/*
 * Chooses between fighting and feeding. The best adjacent attack is worked out first, but used at
 * once only if the unit is held by an enemy; otherwise a reachable hex beside a corpse comes
 * first, then the attack, then the hunt. Targets and corpse places both gain from allies nearby,
 * so the pack tends to stay together.
 */
import { combatConstants } from '../../../data/combatConstants';
import type { AiBehaviorConfig } from '../../../data/creatures';
import { isCorpse } from '../../rules/footprint';
import { hexCodeOf, hexDistance, hexNeighbors, isInsideBattlefield } from '../../rules/hex';
import type { CombatState, CombatUnit, Hex } from '../../types';
import { findBest } from '../best';
import type { AiContext } from '../context';
import { isHexUnavailable } from '../ground';
import { reachableHexes } from '../reach';
import { findBestAttack } from '../targets';
import { type BossTree, goTo, hunt, strike } from './tree';

/** The devourer and its companions fight enemies beside them, else go to corpses, to eat one when their next turn starts. */
export const taoyan: BossTree = (context, config) => {
  const { inZoC, adjacentEnemies } = context;
  const bias = (target: CombatUnit) => packSupport(target.combatPos, context, config) + weakness(target);
  const attack = strike(findBestAttack(context, { maxDistance: 1, bias }));
  const isHeld = inZoC || adjacentEnemies.length > 0;
  // `||` is needed for the first step, which is false when the unit is not held. A held unit
  // without an attack may still go to a corpse.
  return (isHeld && attack) || goTo(findCorpseApproach(context, config)) || attack || hunt(context, bias);
};

function weakness({ hp, maxHp }: CombatUnit): number {
  // 30% health gives 18, 50% gives 8, and exactly 60% gives nothing.
  const health = hp / maxHp;
  if (health < 0.35) return 18;
  return health < 0.6 ? 8 : 0;
}

/**
 * A radius of 0 switches the bonus off. Otherwise it grows with each ally within the radius of the
 * given hex, not of the unit.
 */
const packSupport = (hex: Hex, { allies }: AiContext, { packSupportRadius }: AiBehaviorConfig): number =>
  packSupportRadius > 0
    ? combatConstants.taoyanCorpseSeekPackBonusPerAlly *
      allies.filter(({ combatPos }) => hexDistance(combatPos, hex) <= packSupportRadius).length
    : 0;

const getCorpses = ({ units }: CombatState): CombatUnit[] => units.filter(isCorpse);

/** A hex beside the best corpse that can be reached this turn. */
function findCorpseApproach(context: AiContext, config: AiBehaviorConfig): Hex | null {
  const { unit, state, enemies, inZoC, hpPercent } = context;
  const { corpseSearchRadius, corpseSeekBias, emergencyHpThreshold } = config;
  const reachable = reachableHexes(context);
  const places = getCorpses(state).flatMap((corpse) => {
    const distance = hexDistance(corpse.combatPos, unit.combatPos);
    // A corpse already beside the unit offers no place to go, so it causes no move.
    if (distance <= 1 || distance > corpseSearchRadius) return [];
    // Reachable hexes are keyed by hex code, so each neighbour is converted before the lookup.
    return hexNeighbors(corpse.combatPos.q, corpse.combatPos.r)
      .filter((hex) => isInsideBattlefield(hex, state) && !isHexUnavailable(hex, state) && reachable.has(hexCodeOf(hex)))
      .map((hex) => ({ hex, distance }));
  });
  const hunger =
    corpseSeekBias +
    (hpPercent <= emergencyHpThreshold ? combatConstants.taoyanCorpseSeekLowHpBonus : 0) -
    (inZoC ? combatConstants.taoyanCorpseSeekZocPenalty : 0);
  const best = findBest(places, ({ hex, distance }) => {
    // An enemy on or beside the place makes it less attractive but does not rule it out.
    const isGuarded = enemies.some(({ combatPos }) => hexDistance(combatPos, hex) <= 1);
    // With a search radius of 6, a corpse 4 hexes away earns the distance bonus twice. The walk is
    // charged by the straight distance to the hex, not by the cost of the path.
    return (
      hunger +
      (corpseSearchRadius - distance) * combatConstants.taoyanCorpseSeekDistanceBonusPerHex +
      packSupport(hex, context, config) -
      hexDistance(unit.combatPos, hex) * combatConstants.taoyanCorpseSeekApproachDistancePenalty -
      (isGuarded ? combatConstants.taoyanCorpseSeekAdjacentEnemyPenalty : 0)
    );
  });
  return best?.choice.hex ?? null;
}
