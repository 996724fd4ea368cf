/*
 * Works out what a blow that has already hit will do, and returns it as a record for others to
 * show and apply. A weapon roll is multiplied by the attacker's factors, then a hit location and a
 * critical are rolled, the armour there takes its wear, and whatever goes through is reduced to
 * the final HP loss. Gates leave this path right after the weapon roll. Random draws come in a
 * fixed order (base damage, location, critical), which matters to callers that record or replay
 * them.
 */
import { getGemEffect } from '../../crafting/gems';
import { combatConstants } from '../../data/combatConstants';
import { getAiBehaviorConfig, getCreatureConfig } from '../../data/creatures';
import { clamp } from '../../data/numbers';
import { getPerkEffectValue } from '../../data/perks';
import type { MoraleState } from '../../people/types';
import { getArmorDamage, getArmorPen, getsOneHandedNoShieldBonus, rollBaseDamage } from '../rules/damageRolls';
import { getDevourStageInfo } from '../rules/devour';
import {
  getUnitAffixTotals,
  isTwoHandedMelee,
  resolveUniqueWeaponId,
  twoHandedDamageTakenMultiplier,
} from '../rules/equipmentEffects';
import { unitFootprintDistance } from '../rules/footprint';
import { getMoraleEffects } from '../rules/morale';
import {
  checkNineLives,
  getBattleForgedMult,
  getDuelistArmorIgnore,
  getExecutionerMult,
  getIndomitableMult,
  getKillingFrenzyMult,
  getNimbleDamageMult,
  getOverwhelmAttackMult,
  getThrowingMasteryMult,
  hasHeadHunter,
  hasPerk,
  hasSteelBrow,
} from '../rules/perkEffects';
import { getShieldBlockDamageMult } from '../rules/statuses';
import { getCleaverChainDamageMult, isTwoHandedCleaver } from '../rules/sweeps';
import { getWeaponMasteryEffects } from '../rules/weaponMastery';
import type { BattleRandom, CombatUnit, HitLocation } from '../types';

/** What one blow that has hit does to its target. Whole numbers throughout: every factor is applied by itself and rounded down. */
export interface DamageResult {
  readonly abilityId?: string;
  readonly hitLocation: HitLocation;
  /** The target is a ram: texts don't name a head or body. */
  readonly isWithoutParts?: boolean;
  /** The rolled damage times all of `attackerFactors`, before armour. */
  readonly baseDamage: number;
  /**
   * The weapon roll alone, before any factor.
   */
  readonly baseDamageRoll: number;
  readonly baseDamageRange: readonly [number, number];
  /** Durability that the struck piece really lost. */
  readonly armorDamageDealt: number;
  /**
   * Not capped at the HP the target has left, so it may exceed them.
   */
  readonly hpDamageDealt: number;
  /** What the armour that is left soaked up. */
  readonly armorDirectDamageMitigated: number;
  /**
   * Armour and HP together: 12 durability and 5 HP make 17.
   */
  readonly totalEffectiveDamage: number;
  /**
   * True when this very blow used up the last durability; a piece that was already broken doesn't
   * count.
   */
  readonly armorDestroyed: boolean;
  /**
   * Equal to the old value when the armour was bypassed, and both are 0 when there is no piece.
   */
  readonly newArmorDurability: number;
  readonly oldArmorDurability: number;
  /**
   * Either a headshot or a lucky roll; the two are not added up.
   */
  readonly isCritical: boolean;
  /**
   * A forecast, as nothing has been applied yet. It takes a pending rescue into account.
   */
  readonly willKill: boolean;
  /** The struck piece; null when there is none or the blow went past it. */
  readonly armorType: 'HELMET' | 'ARMOR' | null;
  /**
   * Roll and threshold are absent when the location was forced or given by a perk, as no draw is
   * made then.
   */
  readonly hitLocationRoll?: number;
  readonly hitLocationThreshold?: number;
  readonly isStructureDamage?: boolean;
  readonly structureDamageMult?: number;
}

export interface DamageOptions {
  readonly abilityId?: string;
  /**
   * Absent and 0 both count as 1, so this can't be used to cancel damage.
   */
  readonly damageMult?: number;
  readonly forceHitLocation?: HitLocation;
  /**
   * Makes a difference for one unique weapon, which gets a factor of 1.25.
   */
  readonly isRiposte?: boolean;
  /**
   * Defaults to `Math.random`, which ignores the labels.
   */
  readonly rng?: BattleRandom;
}

const scaled = (damage: number, factor: number): number => Math.floor(damage * factor);
/**
 * Rounds down after each factor, so results can fall below a single multiplication: 9 with 1.5
 * twice gives 13 and then 19, where 9 × 2.25 would give 20. The order of factors can matter for
 * the same reason.
 */
const scaledByAll = (damage: number, factors: readonly number[]): number => factors.reduce(scaled, damage);
/** For damage that a factor may lower, but not to 0. */
const lessened = (damage: number, factor: number): number =>
  factor < 1 && damage > 0 ? Math.max(1, scaled(damage, factor)) : damage;

/**
 * 15 gives 1.15; a negative percentage is treated as 0 and can't lower damage.
 */
const plusPercent = (percent: number): number => 1 + Math.max(0, percent) / 100;

export function calculateDamage(attacker: CombatUnit, target: CombatUnit, options: DamageOptions = {}): DamageResult {
  const rng = options.rng ?? Math.random;
  const roll = rollBaseDamage(attacker.equipment.mainHand, () => rng('damage.base'));
  // Returns before location and critical are drawn, so a blow at a gate uses up no draws beyond
  // the weapon roll.
  if (target.combatRole === 'SIEGE_GATE') return hitStructure(target, roll, options.abilityId);

  // However small the factors, at least 1 goes on to the armour.
  const baseDamage = Math.max(1, scaledByAll(roll.value, attackerFactors(attacker, target, options)));
  // Other structures do go through the armour and critical steps below, but their location is
  // fixed.
  const location = target.isCombatStructure ? noHead : rollHitLocation(attacker, options.forceHitLocation, rng);
  const critical = rollCritical(attacker, target, location.hitLocation, rng);
  const armor = strikeArmor(attacker, target, baseDamage, location.hitLocation, critical, options.abilityId);
  const wound = woundThrough(attacker, target, armor, options.abilityId);

  // A target with a `qingqiuHexTargetId` is not forecast to die, since `applyDamage` can pass its
  // loss on to the bound unit.
  return {
    abilityId: options.abilityId,
    ...location,
    baseDamage,
    baseDamageRoll: roll.value,
    baseDamageRange: [roll.min, roll.max],
    armorDamageDealt: armor.damage,
    ...wound,
    totalEffectiveDamage: armor.damage + wound.hpDamageDealt,
    armorDestroyed: armor.isDestroyed,
    newArmorDurability: armor.left,
    oldArmorDurability: armor.before,
    isCritical: critical.isCritical,
    willKill: !target.qingqiuHexTargetId && isDeadly(target, wound.hpDamageDealt),
    armorType: armor.type,
  };
}

/**
 * Damage that would bring HP to 0 or less isn't deadly if the nine lives perk steps in.
 */
const isDeadly = (target: CombatUnit, damage: number): boolean =>
  target.hp - damage <= 0 && !checkNineLives(target, damage).triggered;

type BaseRoll = ReturnType<typeof rollBaseDamage>;

/** Gates have no armour and no head, and take no critical hits. */
function hitStructure(target: CombatUnit, roll: BaseRoll, abilityId: string | undefined): DamageResult {
  const structureDamageMult = Math.max(0, target.combatStructureDamageMult ?? 0.1);
  // With the default of 0.1, a roll of 34 does 3 damage, and a roll of 4 is rounded to 0 and then
  // raised to 1.
  const damage = Math.max(1, Math.round(roll.value * structureDamageMult));
  // None of the attacker's factors are used here, so `baseDamage` is simply the roll.
  return {
    abilityId,
    hitLocation: 'BODY',
    baseDamage: roll.value,
    baseDamageRoll: roll.value,
    baseDamageRange: [roll.min, roll.max],
    armorDamageDealt: 0,
    hpDamageDealt: damage,
    armorDirectDamageMitigated: 0,
    totalEffectiveDamage: damage,
    armorDestroyed: false,
    newArmorDurability: 0,
    oldArmorDurability: 0,
    isCritical: false,
    willKill: target.hp - damage <= 0,
    armorType: null,
    isStructureDamage: true,
    structureDamageMult,
  };
}

/**
 * Ranks for comparing two units' morale; the distance between ranks has no meaning.
 */
const bravery: Readonly<Record<MoraleState, number>> = { FLEEING: 0, BREAKING: 1, WAVERING: 2, STEADY: 3, CONFIDENT: 4 };

function attackerFactors(attacker: CombatUnit, target: CombatUnit, options: DamageOptions): number[] {
  const weapon = attacker.equipment.mainHand;
  // Gives the neutral 1 when the condition or the perk is missing, so each factor can stand in the
  // list unconditionally.
  const perkFactor = (perkId: string, applies: boolean) =>
    applies && hasPerk(attacker, perkId) ? getPerkEffectValue(perkId, 'damageMult', 1) : 1;
  // Each entry is applied in this order with rounding in between, so moving one may shift results
  // by a point. Most entries are 1 when they don't apply.
  return [
    options.damageMult || 1,
    perkFactor('bg_trick_feint', !weapon || (weapon.range ?? 1) <= 1),
    perkFactor('bg_menace_weak', bravery[target.morale] < bravery[attacker.morale]),
    1 + getMoraleEffects(attacker.morale).damageMod / 100,
    (attacker.gorgeStacks ?? 0) > 0 ? getDevourStageInfo(attacker.gorgeStacks).damageMultiplier : 1,
    gripFactor(attacker),
    getCleaverChainDamageMult(attacker, options.abilityId),
    getExecutionerMult(attacker, target),
    getKillingFrenzyMult(attacker),
    getOverwhelmAttackMult(attacker.overwhelmStacks ?? 0),
    getThrowingMasteryMult(attacker, target),
    options.isRiposte && resolveUniqueWeaponId(weapon) === 'w_unique_chunjun' ? 1.25 : 1,
    ...(abilityFactors[options.abilityId ?? '']?.(attacker, target) ?? []),
    executeFactor(attacker, target, options.abilityId),
    vulnerabilityFactor(target),
    plusPercent(getGemEffect(attacker, 'weaponDamagePct')),
    getShieldBlockDamageMult(attacker),
  ];
}

/**
 * The two bonuses exclude each other: a two-handed melee weapon is settled first, and the
 * one-handed bonus is looked at afterwards.
 */
function gripFactor(attacker: CombatUnit): number {
  if (isTwoHandedMelee(attacker.equipment.mainHand)) return combatConstants.twoHandedMeleeDamageMult;
  return getsOneHandedNoShieldBonus(attacker) ? combatConstants.oneHandedMeleeNoShieldDamageMult : 1;
}

/**
 * A unit without maximum HP counts as having a share of 0, which avoids a division by zero.
 */
const hpShare = ({ hp, maxHp }: CombatUnit): number => (maxHp > 0 ? hp / maxHp : 0);

/**
 * Extra factors by ability id; an ability that isn't listed adds none. Each entry gets the units
 * as they are before the blow, so HP conditions don't see its damage.
 */
const abilityFactors: Readonly<Record<string, (attacker: CombatUnit, target: CombatUnit) => readonly number[]>> = {
  GANJIANG_FLAME: (_, target) => [
    combatConstants.ganjiangFlameDamageMult,
    hpShare(target) > 0.5 ? combatConstants.ganjiangFlameHighHpDamageMult : 1,
  ],
  // Mirrors the entry above: at exactly half HP this one gets its bonus and the other doesn't.
  MOYE_SHADOW: (_, target) => [
    combatConstants.moyeShadowDamageMult,
    hpShare(target) <= 0.5 ? combatConstants.moyeShadowLowHpDamageMult : 1,
  ],
  XIANGYU_CAPTURE: () => [combatConstants.xiangyuCaptureDamageMult],
  LEIGONG_THUNDER: () => [combatConstants.leigongThunderDamageMult],
  KNOCK_OUT: () => [combatConstants.maceKnockOutDamageMult],
  // Strictly below the threshold; a target exactly on it takes the ordinary multiplier.
  JINGKE_EXECUTE: (_, target) => [
    hpShare(target) < combatConstants.jingkeExecuteLowHpThreshold
      ? combatConstants.jingkeExecuteLowHpDamageMult
      : combatConstants.jingkeExecuteDamageMult,
  ],
  YANGYOUJI_SNIPE: () => [combatConstants.yangyoujiSnipeDamageMult],
  // Grows with distance: four hexes or more take one multiplier, exactly three another, and
  // anything nearer none.
  FEILIAN_THROW: (attacker, target) => {
    const distance = unitFootprintDistance(attacker, target);
    if (distance >= 4) return [combatConstants.feilianThrowRange4DamageMult];
    return distance === 3 ? [combatConstants.feilianThrowRange3DamageMult] : [];
  },
};

/** Bites of some beasts deal more damage to targets with few HP left. */
function executeFactor(attacker: CombatUnit, target: CombatUnit, abilityId: string | undefined): number {
  if (abilityId !== 'BITE' && abilityId !== 'BEAST_POUNCE') return 1;
  const creature = getCreatureConfig(attacker);
  // A threshold of 0 switches the bonus off. Otherwise a target exactly on the threshold is
  // included.
  const executes = creature && creature.executeHpThreshold > 0 && hpShare(target) <= creature.executeHpThreshold;
  return executes ? creature.executeDamageMult : 1;
}

/**
 * The target's own behaviour settings come first, and the shared constant steps in when they name
 * no multiplier.
 */
const vulnerabilityFactor = (target: CombatUnit): number =>
  (target.qiongqiVulnerableTurns ?? 0) > 0
    ? (getAiBehaviorConfig(target)?.vulnerableDamageMult ?? combatConstants.qiongqiVulnerableDamageMult)
    : 1;

type RolledLocation = Pick<DamageResult, 'hitLocation' | 'isWithoutParts' | 'hitLocationRoll' | 'hitLocationThreshold'>;

/** A ram has no head to aim at. */
const noHead: RolledLocation = { hitLocation: 'BODY', isWithoutParts: true };

function rollHitLocation(attacker: CombatUnit, forced: HitLocation | undefined, rng: BattleRandom): RolledLocation {
  // A forced location wins even over the head hunter perk.
  if (forced) return { hitLocation: forced };
  if (attacker.headHunterActive && hasHeadHunter(attacker)) return { hitLocation: 'HEAD' };
  // A whole number from 1 to 100: a draw of 0.24 gives 25, and a threshold of 25 would then make
  // it a head hit.
  const hitLocationRoll = Math.floor(rng('damage.hitLocation') * 100) + 1;
  // The basic chance is a fraction and is turned into points before the gem's points are added.
  // The cap keeps the threshold within the range of the roll.
  const hitLocationThreshold = Math.min(
    100,
    Math.round(combatConstants.headHitChance * 100 + getGemEffect(attacker, 'headHitPoints')),
  );
  return { hitLocation: hitLocationRoll <= hitLocationThreshold ? 'HEAD' : 'BODY', hitLocationRoll, hitLocationThreshold };
}

interface Critical {
  readonly isHeadshot: boolean;
  readonly isCritical: boolean;
  readonly factor: number;
}

function rollCritical(attacker: CombatUnit, target: CombatUnit, location: HitLocation, rng: BattleRandom): Critical {
  const affixes = getUnitAffixTotals(attacker);
  // Points become a fraction, so 8 from affixes and 4 from gems give 0.12.
  const chance = Math.min(1, (affixes.critRatePct + getGemEffect(attacker, 'critChancePoints')) / 100);
  // Drawn even when the chance is 0 or the blow is a headshot anyway, so the number of draws
  // doesn't depend on equipment.
  const isLucky = rng('damage.affixCrit') < chance;
  // The perk takes away the critical but not the location: the helmet is still the piece that is
  // struck.
  const isHeadshot = location === 'HEAD' && !hasSteelBrow(target);
  // The factor is filled in for ordinary hits too, so check `isCritical` or `isHeadshot` before
  // using it.
  return {
    isHeadshot,
    isCritical: isHeadshot || isLucky,
    factor: combatConstants.headshotDamageMult + (affixes.critDamagePct + getGemEffect(attacker, 'critDamagePct')) / 100,
  };
}

interface StruckArmor {
  readonly type: DamageResult['armorType'];
  readonly before: number;
  readonly left: number;
  readonly damage: number;
  /**
   * Stays false for a piece that had no durability left before the blow.
   */
  readonly isDestroyed: boolean;
  /** The blow that goes on to the body. */
  readonly through: number;
  /**
   * False when there was no working armour or the blow went past it; then nothing is soaked up
   * later either.
   */
  readonly protects: boolean;
}

function strikeArmor(
  attacker: CombatUnit,
  target: CombatUnit,
  damage: number,
  location: HitLocation,
  critical: Critical,
  abilityId: string | undefined,
): StruckArmor {
  const piece = location === 'HEAD' ? target.equipment.helmet : target.equipment.armor;
  const before = piece?.durability ?? 0;
  const ignoresArmor = abilityId === 'PUNCTURE';
  const type = piece && !ignoresArmor ? (location === 'HEAD' ? 'HELMET' : 'ARMOR') : null;
  // Missing, broken or bypassed armour lets the whole blow through, with the critical factor on
  // top. A broken piece is still named in `type`, although it takes no wear.
  if (before <= 0 || ignoresArmor) {
    const through = critical.isCritical ? scaled(damage, critical.factor) : damage;
    return { type, before, left: before, damage: 0, isDestroyed: false, through, protects: false };
  }

  // A headshot on a working helmet spends its critical on the helmet's durability instead of on
  // the body.
  const ruinsHelmet = critical.isHeadshot && location === 'HEAD';
  // Wear is adjusted step by step and stays at 1 or more, so a blow on working armour costs it
  // some durability each time.
  let wear = Math.max(1, scaled(damage, armorDamageFactor(attacker, abilityId)));
  wear = lessened(wear, getBattleForgedMult(target));
  if (ruinsHelmet) wear = Math.max(1, scaled(wear, combatConstants.helmetCritDurabilityMult));
  wear = lessened(wear, getIndomitableMult(target));

  // The share that gets past armour that holds. It is taken from the full damage, not from what is
  // left after wear.
  const pierced = scaled(damage, armorPenetration(attacker, abilityId));
  // A lucky critical on the body strengthens just this share; for a headshot on a working helmet
  // the factor is left out here.
  const through = critical.isCritical && !ruinsHelmet ? scaled(pierced, critical.factor) : pierced;
  const left = Math.max(0, before - wear);
  const isDestroyed = left === 0;
  // For example, damage 40 with wear 30 and penetration 0.2 against 25 durability: 8 would pierce,
  // but the piece breaks, so the excess of 15 goes through, and 25 is reported as armour damage.
  return {
    type,
    before,
    left,
    damage: before - left,
    isDestroyed,
    // What broken armour could not stop passes through.
    through: isDestroyed ? Math.max(through, damage - before) : through,
    protects: true,
  };
}

function armorPenetration(attacker: CombatUnit, abilityId: string | undefined): number {
  // A sum of fractions: affix and gem points are divided by 100 first. There is no upper limit at
  // this step.
  const penetration =
    getArmorPen(attacker.equipment.mainHand) +
    (getUnitAffixTotals(attacker).armorPenFlat + getGemEffect(attacker, 'armorPenPoints')) / 100 +
    getDuelistArmorIgnore(attacker) +
    (getWeaponMasteryEffects(attacker).crossbowArmorPenBonus ?? 0);
  // For this ability the constant is a lower bound, so better equipment still counts.
  return abilityId === 'TAIE_THRUST' ? Math.max(penetration, combatConstants.taieThrustArmorPen) : penetration;
}

const shattersArmor = (abilityId: string | undefined): boolean =>
  abilityId === 'DESTROY_ARMOR' || abilityId === 'TWO_HANDED_HAMMER_SHATTER';

function armorDamageFactor(attacker: CombatUnit, abilityId: string | undefined): number {
  // The gem's bonus multiplies the weapon's own value: 10 percent on a weapon at 1.2 gives 1.32.
  const factor = getArmorDamage(attacker.equipment.mainHand) * (1 + getGemEffect(attacker, 'armorDamagePct') / 100);
  if (abilityId === 'LONGYA_IRONCUT') return factor * combatConstants.longyaIroncutArmorDmgMult;
  if (!shattersArmor(abilityId)) return factor;
  // Mastery of hammers pays off just for the two shattering abilities, which are the ones that
  // reach this line.
  const mastery = getWeaponMasteryEffects(attacker).hammerArmorDmgBonus ?? 0;
  return factor * combatConstants.hammerDestroyArmorDamageMult * (1 + mastery);
}

type Wound = Pick<DamageResult, 'hpDamageDealt' | 'armorDirectDamageMitigated'>;

function woundThrough(attacker: CombatUnit, target: CombatUnit, armor: StruckArmor, abilityId: string | undefined): Wound {
  let damage = armor.through;
  // Raises the blow before the target's reductions, which then work on the larger number.
  if (abilityId === 'DECAPITATE') damage = scaled(damage, decapitateFactor(attacker, target));
  damage = lessened(damage, getNimbleDamageMult(target));
  damage = lessened(damage, getIndomitableMult(target));

  // Armour that still holds goes on protecting: were the multiplier 0.1, 20 durability left would
  // soak up 2. Broken armour has 0 left and soaks up nothing.
  const soak = armor.protects ? scaled(armor.left, combatConstants.armorDirectDamageMitigationMult) : 0;
  // Limited to the damage at hand, so the record doesn't claim more than was there to stop.
  const armorDirectDamageMitigated = Math.min(damage, soak);
  // If the armour soaked up everything, this stays 0: the minimum of 1 applies to damage above 0.
  damage = lessened(damage - armorDirectDamageMitigated, twoHandedDamageTakenMultiplier(target));
  // The cap comes last, after all reductions, so it limits the final loss and not some value in
  // between.
  if (shattersArmor(abilityId)) damage = Math.min(damage, combatConstants.hammerDestroyArmorHpDamageCap);
  return { hpDamageDealt: Math.max(0, damage), armorDirectDamageMitigated };
}

function decapitateFactor(attacker: CombatUnit, target: CombatUnit): number {
  // The share of HP already lost, kept between 0 and 1. A target with 20 of 80 HP gives 0.75, and
  // if `perMissing` were 1 the factor would be 1.75; at full HP the factor is 1.
  const missing = target.maxHp > 0 ? clamp((target.maxHp - target.hp) / target.maxHp, 0, 1) : 0;
  const perMissing = isTwoHandedCleaver(attacker)
    ? combatConstants.twoHandedCleaverDecapitateMissingHpDamageMult
    : combatConstants.decapitateMissingHpDamageMult;
  return 1 + missing * perMissing;
}
