/*
 * Rates targets and attacks for a computer-controlled unit and picks the one with the highest
 * score. A target's score starts from its threat, changes with distance and company, and then
 * passes through the side's tactic. The attack options narrow enemies and abilities down to what
 * is possible from the present hex; the attack search multiplies the target's score by factors for
 * hitting and killing, then adds the ability's bonus. The search for someone to pursue uses the
 * same scores but needs no possible attack. Scores and options are remembered by context, so both
 * searches judge the same situation.
 */
import type { Ability } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { getCreatureConfig } from '../../data/creatures';
import { getWeaponClass } from '../../data/items/labels';
import { clamp } from '../../data/numbers';
import { remembered } from '../../data/remember';
import { hasLanding } from '../move/landing';
import { abilityRange } from '../rules/abilityCosts';
import { isActiveUnit, unitFootprintDistance } from '../rules/footprint';
import { canReachAcrossHeight, hexDistance } from '../rules/hex';
import {
  canTargetWithAbility,
  computeSurroundBonus,
  getIntactShield,
  getSweepHitPenalty,
  isRangedAttack,
  reachWeaponAdjacentPenalty,
} from '../rules/hitChance';
import { analyzeLineOfFire, findObstructionCandidates, getSightBlockers } from '../rules/lineOfFire';
import { getMoraleIndex } from '../rules/morale';
import { getNetDefenseFactor } from '../rules/nets';
import { isSiegeGateShut } from '../rules/siegeRam';
import { getSweepAiBonus } from '../rules/sweeps';
import { isRangedEngagementBlocked } from '../rules/zoneOfControl';
import type { CombatState, CombatUnit } from '../types';
import { findBest } from './best';
import { type AiContext, canAffordAbility, isActionBlocked } from './context';

/* How much a target is worth to a unit, and which attacks the unit can make from its hex. */

// Estimates of the chance to hit, simpler than the battle's own calculation

const handicap = (target: CombatUnit): ((defense: number) => number) => {
  const factor = getNetDefenseFactor(target);
  // Each defence is rounded down by itself, not their sum: with a factor of 0.5, two defences of
  // 15 count 7 + 7 = 14, not 15.
  return (defense) => Math.floor(defense * factor);
};

const clampChance = (chance: number): number => clamp(chance, 5, 95);

/**
 * The distance matters only for the penalty of reach weapons. Callers that have already measured
 * it pass it in.
 */
export function estimateMeleeHitChance(
  attacker: CombatUnit,
  target: CombatUnit,
  state: CombatState,
  ability: Ability,
  distance = unitFootprintDistance(attacker, target),
): number {
  const hampered = handicap(target);
  const shield = getIntactShield(target);
  // The shield wall counts only with an intact shield. The limits apply to the finished sum, so a
  // large bonus can still make up for a large penalty before the result is cut to 5 or 95.
  return clampChance(
    attacker.stats.meleeSkill -
      hampered(target.stats.meleeDefense) +
      (attacker.equipment.mainHand?.hitChanceMod ?? 0) -
      hampered(shield?.defenseBonus ?? 0) -
      (shield && target.isShieldWall ? hampered(combatConstants.shieldWallDefenseBonus) : 0) +
      computeSurroundBonus(attacker, target, state) +
      reachWeaponAdjacentPenalty(attacker, ability, distance) -
      getSweepHitPenalty(ability),
  );
}

/** 0 without a clear view. Units and objects in the way may lower it below the usual minimum. */
export function estimateRangedHitChance(attacker: CombatUnit, target: CombatUnit, state: CombatState): number {
  const hampered = handicap(target);
  const fire = analyzeLineOfFire(attacker, target, state);
  if (fire.sightBlocked) return 0;
  const chance =
    attacker.stats.rangedSkill -
    hampered(target.stats.rangedDefense) +
    (attacker.equipment.mainHand?.hitChanceMod ?? 0) -
    hampered(getIntactShield(target)?.rangedBonus ?? 0);
  // The obstruction applies after the limits: a chance of 60 with a block chance of 0.25 becomes
  // 45, and 5 with 0.5 becomes 2.
  return Math.max(0, Math.floor(clampChance(chance) * (1 - fire.obstructionBlockChance)));
}

/**
 * Turns the chance into coarse steps, so small differences within a step don't change the choice.
 * Both 50 and 80 give 1, while 49 gives 0.6 and 81 gives 1.3.
 */
export function getHitFactor(chance: number): number {
  if (chance < 20) return 0.2;
  if (chance < 50) return 0.6;
  return chance > 80 ? 1.3 : 1;
}

const bareHandedDamage = 10;

function getAverageWeaponDamage({ equipment: { mainHand } }: Pick<CombatUnit, 'equipment'>): number {
  const damage = mainHand?.damage;
  // The fallback also serves for a main-hand item that has no damage of its own.
  return damage ? (damage[0] + damage[1]) / 2 : bareHandedDamage;
}

/** The factor for an attack that will kill its target, or may. */
export function getKillFactor(attacker: CombatUnit, target: CombatUnit, certain: number, likely: number): number {
  // Armour and the ability used are left out, so this is a rough guess. With damage from 25 to 35
  // the average is 30: a target with 30 hit points gets the certain factor, one with 45 the likely
  // one, one with 46 gets 1.
  const damage = getAverageWeaponDamage(attacker);
  if (target.hp <= damage) return certain;
  return target.hp <= 1.5 * damage ? likely : 1;
}

// The worth of a target

export const isArcher = ({ equipment: { mainHand } }: Pick<CombatUnit, 'equipment'>): boolean => {
  // Throwing weapons don't count, although they too are used from a distance.
  const weaponClass = getWeaponClass(mainHand);
  return weaponClass === 'bow' || weaponClass === 'crossbow';
};

export function getTargetThreat(target: CombatUnit, unit: CombatUnit, state: CombatState): number {
  // Morale indexes 0 and 1 add nothing, and index 3 counts as two steps. A fleeing target gets its
  // own bonus on top of these steps.
  const fear = Math.max(0, getMoraleIndex(target.morale) - 1);
  return (
    (unit.tauntedById === target.id ? combatConstants.tauntThreatBonus : 0) +
    (1 - target.hp / target.maxHp) * combatConstants.aiTargetLowHpThreatMax +
    target.stats.meleeSkill * combatConstants.aiTargetMeleeSkillThreatMult +
    (isArcher(target) ? combatConstants.aiTargetRangedThreatBonus : 0) +
    (getIntactShield(target) ? 0 : combatConstants.aiTargetNoShieldThreatBonus) +
    fear * combatConstants.aiTargetMoraleStepThreatBonus +
    (target.morale === 'FLEEING' ? combatConstants.aiTargetFleeingThreatBonus : 0) +
    computeSurroundBonus(unit, target, state) * combatConstants.aiTargetSurroundBonusMult
  );
}

function rateTarget(target: CombatUnit, context: AiContext): number {
  const { unit, state, enemies, allies, tactics } = context;
  const isNear = (other: CombatUnit) => hexDistance(other.combatPos, target.combatPos) <= 2;
  // The target is at distance 0 from itself, so without the comparison of ids no target would ever
  // be isolated.
  const isIsolated = !enemies.some((enemy) => enemy.id !== target.id && isNear(enemy));
  const score =
    getTargetThreat(target, unit, state) -
    hexDistance(unit.combatPos, target.combatPos) * combatConstants.aiTargetDistancePenaltyPerHex +
    (isIsolated ? combatConstants.aiTargetIsolatedBonus : 0) +
    allies.filter(isNear).length * combatConstants.aiTargetNearbyAllyBonus;
  // The tactic comes last and sees the whole score, bonuses included. A tactic without a target
  // modifier leaves it as it is.
  return tactics.targetModifier?.(target, score, context) ?? score;
}

/**
 * The keys are the unit objects of the context's enemies, so a copy of an enemy isn't found, even
 * with the same id.
 */
const targetScores = remembered(
  (context: AiContext): ReadonlyMap<CombatUnit, number> =>
    new Map(context.enemies.map((enemy) => [enemy, rateTarget(enemy, context)])),
);

/** For one of the context's enemies. */
export const scoreTarget = (target: CombatUnit, context: AiContext): number => targetScores(context).get(target)!;

/** While the gate stands, the besiegers' allies without bows ignore defenders whom they can't reach. */
export function isTargetPursuable(target: CombatUnit, { unit, state, allAbilities }: AiContext): boolean {
  if (unit.combatRole !== 'SIEGE_ALLY' || !isSiegeGateShut(state)) return true;
  // Neither action points nor distance are asked here: having a ranged attack at all is enough to
  // pursue defenders out of reach.
  const canShoot = allAbilities.some((ability) => ability.type === 'ATTACK' && isRangedAttack(unit, ability));
  return canShoot || canReachAcrossHeight(state, unit.combatPos, target.combatPos);
}

// Attacks from where the unit stands

/** A unit beside the target may catch the shot. The computer doesn't shoot if that may be an ally. */
const endangersFriend = (shooter: CombatUnit, target: CombatUnit, { units, terrainGrid }: CombatState): boolean =>
  findObstructionCandidates(shooter, target, units, terrainGrid).some(
    (candidate) => candidate.kind === 'UNIT' && candidate.unit.team === shooter.team,
  );

/** Whether the attack is possible, and makes sense: shots at a gate don't. */
export function canAiUseAttack(attacker: CombatUnit, target: CombatUnit, ability: Ability, state: CombatState): boolean {
  const distance = unitFootprintDistance(attacker, target);
  const [nearest, farthest] = abilityRange(attacker, ability);
  // Both ends of the range are included. The distance is taken between footprints, while the
  // height and sight checks below use the units' combat positions.
  if (distance < nearest || distance > farthest) return false;
  const isRanged = isRangedAttack(attacker, ability);
  const [from, to] = [attacker.combatPos, target.combatPos];
  // Sight, friends in the way and the ban on gates concern ranged attacks only, so a gate can
  // still be struck in melee. A shot at distance 1 needs no check for sight blockers. The landing
  // check rejects abilities that would move someone to a place that isn't free.
  return (
    canTargetWithAbility(attacker, target, ability) &&
    !(isRanged && target.combatRole === 'SIEGE_GATE') &&
    canAffordAbility(attacker, ability) &&
    !isRangedEngagementBlocked(attacker, ability, state) &&
    canReachAcrossHeight(state, from, to, isRanged) &&
    !(isRanged && distance > 1 && getSightBlockers(from, to, state.terrainGrid).length > 0) &&
    !(isRanged && endangersFriend(attacker, target, state)) &&
    hasLanding(attacker, target, ability, state)
  );
}

export interface AttackOption {
  readonly target: CombatUnit;
  readonly ability: Ability;
  /**
   * Between footprints, as in the range check, so that the limits of a search mean the same
   * distance.
   */
  readonly distance: number;
}

/** Everything that the unit could strike now, enemy by enemy. */
export const getAttackOptions = remembered((context: AiContext): readonly AttackOption[] => {
  const { unit, state, enemies, attackAbilities, blockedActions } = context;
  // Blocked actions are filtered here and not in the check above, which knows only the battle and
  // not the context.
  return enemies.flatMap((target) =>
    attackAbilities
      .filter(
        (ability) =>
          canAiUseAttack(unit, target, ability, state) &&
          !isActionBlocked({ type: 'ATTACK', targetUnitId: target.id, ability }, blockedActions),
      )
      .map((ability) => ({ target, ability, distance: unitFootprintDistance(unit, target) })),
  );
});

// What single abilities are good for

type SpecialBonus = (attacker: CombatUnit, target: CombatUnit, ability: Ability, state: CombatState) => number;

const sweepBonus: SpecialBonus = (attacker, target, ability, state) => getSweepAiBonus(attacker, target, ability, state.units);

/**
 * Keyed by ability id. The bonuses are added after the factors for hitting and killing, so a
 * negative one makes an attack less attractive but doesn't rule it out.
 */
const specialBonuses: Readonly<Record<string, SpecialBonus>> = {
  // Grows with the share of hit points lost: 15 left of 60 gives 0.75 of the full score. The test
  // for maxHp avoids a division by zero.
  DECAPITATE: (_attacker, { hp, maxHp }) =>
    maxHp > 0 ? clamp((maxHp - hp) / maxHp, 0, 1) * combatConstants.aiDecapitateMissingHpScore : 0,
  // Missing pieces count as 0, and a single point of durability on either piece earns the full
  // score.
  DESTROY_ARMOR: (_attacker, { equipment: { armor, helmet } }) =>
    (armor?.durability ?? 0) + (helmet?.durability ?? 0) > 0
      ? combatConstants.aiDestroyArmorScore
      : -combatConstants.aiDestroyArmorScore,
  KNOCK_OUT: (attacker, target) => {
    const isImmune = target.isBossUnit && combatConstants.stunBossImmune > 0;
    // A target that an average blow would kill anyway isn't worth stunning, nor is one already
    // stunned.
    const isWorthIt = !isImmune && !((target.stunnedTurns ?? 0) > 0) && target.hp > getAverageWeaponDamage(attacker);
    return isWorthIt ? combatConstants.aiKnockOutScore : -combatConstants.aiKnockOutScore;
  },
  BEAST_SWEEP: (attacker, _target, _ability, { units }) => {
    const beside = units.filter(
      (unit) => unit.team !== attacker.team && isActiveUnit(unit) && hexDistance(unit.combatPos, attacker.combatPos) === 1,
    );
    // The first enemy beside the attacker earns nothing extra: three beside it count twice. With
    // none there, the lower limit keeps the bonus from turning negative.
    return Math.max(0, beside.length - 1) * (getCreatureConfig(attacker)?.sweepAiBonusPerExtraTarget ?? 0);
  },
  TWO_HANDED_AXE_SWEEP: sweepBonus,
  TWO_HANDED_HAMMER_SHATTER: sweepBonus,
  TWO_HANDED_FLAIL_SWEEP: sweepBonus,
};

export const getSpecialAttackBonus: SpecialBonus = (attacker, target, ability, state) =>
  specialBonuses[ability.id]?.(attacker, target, ability, state) ?? 0;

// The best of all

export interface AttackSearch {
  /**
   * Left out, it allows every ability; an empty list allows none.
   */
  readonly abilityIds?: readonly string[];
  readonly minDistance?: number;
  readonly maxDistance?: number;
  /** Added to the score of a target. */
  readonly bias?: (target: CombatUnit) => number;
}

/**
 * The score here is that of the whole attack, not of the target alone.
 */
export interface BestAttack extends AttackOption {
  readonly score: number;
}

/** The best attack from where the unit stands, however bad it is. */
export function findBestAttack(context: AiContext, search: AttackSearch = {}): BestAttack | null {
  const { unit, state } = context;
  const { abilityIds, minDistance = 0, maxDistance = Infinity, bias } = search;
  const options = getAttackOptions(context).filter(
    ({ ability, distance }) => (abilityIds?.includes(ability.id) ?? true) && distance >= minDistance && distance <= maxDistance,
  );
  const best = findBest(options, ({ target, ability, distance }) => {
    const chance = isRangedAttack(unit, ability)
      ? estimateRangedHitChance(unit, target, state)
      : estimateMeleeHitChance(unit, target, state, ability, distance);
    // The factors scale the target's score alone. The ability's bonus and the caller's bias are
    // added unscaled, so they weigh the same however likely the hit is.
    const promise = scoreTarget(target, context) * getHitFactor(chance) * getKillFactor(unit, target, 1.7, 1.25);
    return promise + getSpecialAttackBonus(unit, target, ability, state) + (bias?.(target) ?? 0);
  });
  // With no option left after the filter there is no best choice, and the caller gets null.
  return best && { ...best.choice, score: best.score };
}

/** Whom to go after, wherever he is. */
export const findBestPursuitTarget = (context: AiContext, bias?: (target: CombatUnit) => number): CombatUnit | null =>
  findBest(
    context.enemies.filter((enemy) => isTargetPursuable(enemy, context)),
    (enemy) => scoreTarget(enemy, context) + (bias?.(enemy) ?? 0),
  )?.choice ?? null;
