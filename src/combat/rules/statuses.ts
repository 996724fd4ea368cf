/*
 * Decides what a blow does beyond its damage and returns it as new values, which the caller has to
 * store. A wound starts in `createBleedEffect`; from then on each call of `tickBleeding` gives the
 * damage due and the list that must replace the old one. Stagger leaves the unit's own initiative
 * alone and is worked in when the turn order asks for it. A shield block passes through three
 * steps: the reaction is built from the roll, its status is merged into the attacker, and the
 * multiplier is read from him later.
 */
import type { Ability } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { getAiBehaviorConfig, getCreatureConfig } from '../../data/creatures';
import { getWeaponClass, isLonghaftWeapon, isRangedWeapon } from '../../data/items/labels';
import { atLeastOne, clamp } from '../../data/numbers';
import { getPerkEffectValue } from '../../data/perks';
import type { BleedEffect, CombatUnit, ShieldBlockDamageReduction } from '../types';
import { getShieldBlockEffect, resolveUniqueWeaponId, type UniqueEquipmentEffect } from './equipmentEffects';
import { breakHexLink } from './foxLinks';
import { getEffectiveInitiative, type HitChanceBreakdown } from './hitChance';
import { hasPerk } from './perkEffects';
import { isTwoHandedCleaver } from './sweeps';

/* What a blow leaves behind: bleeding wounds, a stagger, a stun, a numbed arm. */

type AbilityRef = Pick<Ability, 'id'> | null | undefined;

const wields = (unit: CombatUnit, weaponClass: string): boolean => getWeaponClass(unit.equipment.mainHand) === weaponClass;

/** The dead and the undead don't bleed. `target` is as it was before the blow. */
const canBleed = (target: CombatUnit, hpDamage: number, threshold: number): boolean =>
  target.unitType !== 'UNDEAD' && hpDamage >= threshold && target.hp - hpDamage > 0;

/**
 * Mastery raises only the damage, while a two-handed cleaver raises both damage and duration. The
 * two damage factors are multiplied together before `atLeastOne` is applied, so rounding can't add
 * up between them.
 */
function createCleaverBleed(attacker: CombatUnit): BleedEffect {
  const isGreat = isTwoHandedCleaver(attacker);
  const mastery = hasPerk(attacker, 'cleaver_mastery') ? combatConstants.cleaverBleedMasteryDamageMult : 1;
  const size = isGreat ? combatConstants.twoHandedCleaverBleedDamageMult : 1;
  const longer = isGreat ? combatConstants.twoHandedCleaverBleedDurationBonus : 0;
  return {
    sourceUnitId: attacker.id,
    damagePerTurn: atLeastOne(combatConstants.cleaverBleedDamagePerTurn * mastery * size),
    remainingTurns: atLeastOne(combatConstants.cleaverBleedDurationTurns + longer),
  };
}

const bleedingBites: readonly string[] = ['BITE', 'BEAST_POUNCE'];

/** The wound that goes on bleeding after this blow, if there is one. */
export function createBleedEffect(
  ability: AbilityRef,
  attacker: CombatUnit,
  target: CombatUnit,
  hpDamage: number,
): BleedEffect | null {
  // A CLEAVE with a cleaver is settled here for good: if the target can't bleed, the result is
  // null and the creature rule below isn't tried.
  if (ability?.id === 'CLEAVE' && wields(attacker, 'cleaver')) {
    return canBleed(target, hpDamage, combatConstants.cleaverBleedHpDamageThreshold) ? createCleaverBleed(attacker) : null;
  }
  // Other blows leave `creature` null, so a beast's bleeding values count only for its bites and
  // pounces.
  const creature = ability && bleedingBites.includes(ability.id) ? getCreatureConfig(attacker) : null;
  // A creature with no bleed damage or no duration causes no wound. This has to be ruled out
  // before `atLeastOne` below, which would turn a zero into a real wound.
  if (!creature || creature.bleedDamagePerTurn <= 0 || creature.bleedDurationTurns <= 0) return null;
  if (!canBleed(target, hpDamage, creature.bleedHpThreshold)) return null;
  return {
    sourceUnitId: attacker.id,
    damagePerTurn: atLeastOne(creature.bleedDamagePerTurn),
    remainingTurns: atLeastOne(creature.bleedDurationTurns),
  };
}

/**
 * Asks the same function that makes the wound, so the answer can't differ from what a blow really
 * does.
 */
export const causesBleed = (ability: AbilityRef, attacker: CombatUnit, target: CombatUnit, hpDamage: number): boolean =>
  createBleedEffect(ability, attacker, target, hpDamage) !== null;

/**
 * A wound needs both turns and damage left; one that lacks either is ignored in the sums and
 * dropped at the next tick.
 */
const bleeds = (effect: BleedEffect): boolean => effect.remainingTurns > 0 && effect.damagePerTurn > 0;
const sumDamage = (effects: readonly BleedEffect[]): number => effects.reduce((sum, effect) => sum + effect.damagePerTurn, 0);

/**
 * Deals one turn of all wounds together. Wounds from several sources add up, and the given list is
 * left as it was.
 */
export function tickBleeding(effects: readonly BleedEffect[]): {
  readonly damage: number;
  readonly remainingEffects: readonly BleedEffect[];
} {
  const active = effects.filter(bleeds);
  // The damage is summed over `active`, not over this list, so a wound with one turn left still
  // hurts before it goes. From wounds of 5 for 2 turns and 7 for 1 turn come 12 damage and one
  // wound of 5 for 1 turn.
  const remainingEffects = active
    .filter((effect) => effect.remainingTurns > 1)
    .map((effect) => ({ ...effect, remainingTurns: effect.remainingTurns - 1 }));
  return { damage: sumDamage(active), remainingEffects };
}

/**
 * The damage that the next tick would deal, without using up a turn. A unit with no list of wounds
 * gives 0.
 */
export const getBleedPerTurn = ({ bleedingEffects = [] }: Pick<CombatUnit, 'bleedingEffects'>): number =>
  sumDamage(bleedingEffects.filter(bleeds));

const staggeringBlows: readonly string[] = ['BASH', 'JINGANG_SHATTER', 'TWO_HANDED_HAMMER_SHATTER'];

/** Only two-handed hammers without a long shaft stagger, and one unique hammer. */
export function appliesHammerStagger(ability: AbilityRef, attacker: CombatUnit): boolean {
  const { mainHand } = attacker.equipment;
  // The long shaft is ruled out before the grip is looked at, so a two-handed hammer of that kind
  // fails here and never reaches the test below.
  if (!ability || !staggeringBlows.includes(ability.id) || !wields(attacker, 'hammer') || isLonghaftWeapon(mainHand))
    return false;
  return mainHand?.twoHanded === true || resolveUniqueWeaponId(mainHand) === 'w_unique_pojun';
}

/** What the turns of this round are ordered by. */
export function getStaggeredInitiative(unit: CombatUnit, round: number): number {
  const initiative = getEffectiveInitiative(unit);
  // The named round is included: `staggeredUntilRound` 4 still slows the unit in round 4, but not
  // in round 5.
  const reels = unit.staggeredUntilRound !== undefined && unit.staggeredUntilRound >= round;
  return reels ? Math.floor(initiative * combatConstants.hammerStaggerInitiativeMult) : initiative;
}

/** The blow adds fatigue. Whether it also stuns is rolled against `getMaceStunChance`. */
export const appliesMaceStun = (ability: AbilityRef, attacker: CombatUnit): boolean =>
  (ability?.id === 'BASH' || ability?.id === 'KNOCK_OUT') && wields(attacker, 'mace');

/**
 * The mastery has a chance of its own that takes the place of the plain one; the two are not
 * added.
 */
export const getMaceStunChance = (attacker: CombatUnit): number =>
  hasPerk(attacker, 'mace_mastery')
    ? getPerkEffectValue('mace_mastery', 'knockOutStunChance', combatConstants.maceKnockOutMasteryStunChance)
    : combatConstants.maceKnockOutStunChance;

/**
 * Stunning itself doesn't ask this, so callers must do so before `stunUnitInList`.
 */
export function canBeStunned(unit: CombatUnit): boolean {
  const behavior = getAiBehaviorConfig(unit);
  // Where a behaviour config exists, it alone decides, even for a boss. Only without one does the
  // boss flag count, and then only while `stunBossImmune` is above zero.
  return behavior ? !behavior.stunImmune : !unit.isBossUnit || combatConstants.stunBossImmune <= 0;
}

/**
 * A new stun doesn't add to a running one; the longer of the two stays. With 3 turns left and a
 * new stun of 1, it remains 3. The stances end in either case.
 */
const stunUnit = (unit: CombatUnit): CombatUnit => ({
  ...unit,
  stunnedTurns: Math.max(unit.stunnedTurns ?? 0, atLeastOne(combatConstants.stunDurationTurns)),
  isShieldWall: false,
  isHalberdWall: false,
  isRiposte: false,
});

/** A stun also ends the bond by which the nine-tailed boss passes on its damage. */
export const stunUnitInList = (units: readonly CombatUnit[], unitId: string): readonly CombatUnit[] =>
  breakHexLink(
    units.map((unit) => (unit.id === unitId ? stunUnit(unit) : unit)),
    unitId,
  );

/**
 * The roll is compared with two chances, with and without the shield, and a blow hits when its
 * roll is not above the chance. With 40 and 55, a roll of 50 is the shield's doing, while 60 is a
 * plain miss.
 */
type ShieldTerms = Pick<HitChanceBreakdown, 'shieldDef' | 'shieldWallDef' | 'final' | 'chanceWithoutShield'>;

/** The blow missed, but would have hit if there had been no shield. */
export const isBlockedByShield = (breakdown: ShieldTerms, roll: number): boolean =>
  breakdown.shieldDef + breakdown.shieldWallDef > 0 && breakdown.final < roll && roll <= breakdown.chanceWithoutShield;

/**
 * `status` is the part to be put on the attacker; `effect` is the shield's whole entry, for
 * callers that need more of it.
 */
export interface ShieldBlockReaction {
  readonly effect: UniqueEquipmentEffect;
  readonly status: ShieldBlockDamageReduction;
}

/** Some unique shields weaken an attacker whose blow they stop. */
export function buildShieldBlockReaction(target: CombatUnit, breakdown: ShieldTerms, roll: number): ShieldBlockReaction | null {
  // The shield's effect is looked up only if the shield made the difference. A plain miss gives
  // null, and so does a block by a shield without such an effect.
  const effect = isBlockedByShield(breakdown, roll) ? getShieldBlockEffect(target) : null;
  if (!effect) return null;
  const status = {
    effectId: effect.effectId,
    name: effect.shieldBlockStatusName,
    damageMultiplier: effect.shieldBlockDamageMultiplier,
    remainingTurns: effect.shieldBlockDurationTurns,
  };
  return { effect, status };
}

export function getShieldBlockReaction(
  attacker: CombatUnit,
  target: CombatUnit,
  ability: Pick<Ability, 'id' | 'type'> | null | undefined,
  breakdown: ShieldTerms,
  roll: number,
): ShieldBlockReaction | null {
  // ROCK_THROW has to be named because the weapon check sees only what is in the main hand, not
  // that the ability is a throw. Without an ability there is no reaction either.
  const isHandToHand = ability?.type === 'ATTACK' && ability.id !== 'ROCK_THROW' && !isRangedWeapon(attacker.equipment.mainHand);
  return isHandToHand ? buildShieldBlockReaction(target, breakdown, roll) : null;
}

/** A second one never shortens or weakens the first. */
export function applyShieldBlockStatus(attacker: CombatUnit, { status }: ShieldBlockReaction): CombatUnit {
  // Without an earlier status the new one is compared with itself and goes in unchanged. Otherwise
  // the lower multiplier and the longer duration are kept, each on its own, under the id and name
  // of the new one: 0.9 for 5 turns and 0.8 for fewer give 0.8 for 5.
  const current = attacker.shieldBlockDamageReduction ?? status;
  return {
    ...attacker,
    shieldBlockDamageReduction: {
      ...status,
      damageMultiplier: Math.min(current.damageMultiplier, status.damageMultiplier),
      remainingTurns: Math.max(current.remainingTurns, status.remainingTurns),
    },
  };
}

export function getShieldBlockDamageMult({ shieldBlockDamageReduction: status }: CombatUnit): number {
  // A status that has run out counts as none, and the clamp keeps one from ever raising damage or
  // making it negative.
  return status && status.remainingTurns > 0 ? clamp(status.damageMultiplier, 0, 1) : 1;
}
