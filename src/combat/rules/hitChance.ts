/*
 * Works out the chance of one attack as a record of named terms plus the figures derived from
 * them. `calculateHitChance` first settles whether the attack is ranged, since that picks skill,
 * defence and shield values and drops the melee-only terms. It then joins what `offenceOf` knows
 * of the attacker and `defenceOf` of the target with the terms that need both units or the
 * battlefield. The sum is capped, raised by guarantees and lastly lowered by a penalty that must
 * come after the cap; that order decides the result. Nothing here rolls dice or changes a unit.
 */
import type { Ability } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { getAiBehaviorConfig, getCreatureConfig } from '../../data/creatures';
import { getDifficultyHitChanceModifier } from '../../data/difficulty';
import { getWeaponClass, isLonghaftWeapon, isRangedWeapon } from '../../data/items/labels';
import { clamp } from '../../data/numbers';
import { getPerkEffectValue } from '../../data/perks';
import { remembered } from '../../data/remember';
import type { CombatState, CombatUnit } from '../types';
import { getUnitAffixTotals, resolveUniqueWeaponId } from './equipmentEffects';
import { isActiveUnit, unitFootprintDistance } from './footprint';
import { canStepBetweenHexes, hexDistance } from './hex';
import {
  getAnticipationBonus,
  getBackstabberSurroundMult,
  getDodgeDefenseBonus,
  getFastAdaptationBonus,
  getIntactShield,
  getLoneWolfMult,
  getShieldExpertBonus,
  hasAllyWithin,
  hasUnderdog,
  isLoneWolfActive,
} from './hitPerks';
import { getMoraleEffects } from './moraleStates';
import { getNetDefenseFactor } from './nets';
import { hasPerk } from './perkEffects';
import { hasMainHandMastery, hasWeaponMastery } from './weaponMastery';

export * from './hitPerks';

/** Every term of a chance to hit, in percent points, as the preview lists them. */
export interface HitChanceBreakdown {
  /**
   * The chance to use for the roll, with cap, guarantees and late penalty all applied.
   */
  readonly final: number;
  /** The chance if the target's shield gave nothing. It tells a blow stopped by the shield from a plain miss. */
  readonly chanceWithoutShield: number;
  /**
   * The plain sum, which may be negative or above 100. Use it to compare the effect of single
   * terms.
   */
  readonly rawFinal: number;
  /**
   * `rawFinal` held within the common limits and nothing more. `final` isn't computed from it, so
   * the two differ for a gate, a guaranteed minimum or a late penalty.
   */
  readonly cappedFinal: number;
  /** After the minimum of a unique weapon and the certain hit on a gate, before `postClampHitPenalty`. */
  readonly guaranteedFinal: number;
  /**
   * Already contained in `abilityHitPenalty`; adding both would count it twice.
   */
  readonly postClampHitPenalty: number;
  readonly baseSkill: number;
  /** All of the target's own defence; `dodgeDef` is a part of it, listed again for display. */
  readonly targetDefense: number;
  /**
   * Taken before the net factor that `targetDefense` applies to the whole sum, so on a netted
   * target its real share is smaller.
   */
  readonly dodgeDef: number;
  readonly uniqueDefBonus: number;
  readonly weaponMod: number;
  readonly moraleMod: number;
  readonly shieldDef: number;
  /**
   * Kept apart from `shieldDef` because attacks that ignore the shield still meet the wall.
   */
  readonly shieldWallDef: number;
  readonly heightMod: number;
  readonly surroundBonus: number;
  readonly beastPackAuraBonus: number;
  readonly adaptationBonus: number;
  /** From perks of the attacker's background. */
  readonly backgroundBonus: number;
  readonly extraHitMod: number;
  /**
   * Penalties are positive numbers that the sum subtracts, whereas fields ending in `Mod` carry
   * their own sign.
   */
  readonly abilityHitPenalty: number;
  readonly abilityHitBonus: number;
  readonly uniqueHitBonus: number;
  readonly masteryHitPenalty: number;
  readonly difficultyMod: number;
  readonly terrainMod: number;
  readonly distancePenalty: number;
  /**
   * Subtracted as given, for melee as well as ranged attacks, so the caller decides when cover
   * counts.
   */
  readonly coverPenalty: number;
}

/**
 * Missing fields count as 0. The `atk` value adds to the attacker's chance, the `def` values are
 * taken off it.
 */
export interface TerrainHitModifiers {
  readonly atkMeleeAtkMod?: number;
  readonly defRangedDefMod?: number;
  readonly defMeleeDefMod?: number;
}

/**
 * The parts of the battle that the terms read, so a preview needs no full combat state.
 */
export type HitState = Pick<CombatState, 'units' | 'difficulty' | 'siege' | 'terrainGrid'>;
type AbilityId = Pick<Ability, 'id'> | null | undefined;

const heightBonus = 10;
/**
 * `max` limits the bonus before the backstabber's factor, not after it.
 */
const surround = { perAlly: 5, max: 25 };
const distance = { pointBlank: 25, freeUpTo: 2, perHex: 8, max: 32 };
const uniqueWeapons = { floorId: 'w_unique_chunjun', floor: 75, guardId: 'w_unique_zhanlu', guardUnhurt: 15, guardHurt: 10 };
const uniqueSkillHitBonus = 25;

const isMadeWithRangedWeapon = remembered((unit: Pick<CombatUnit, 'equipment'>) => isRangedWeapon(unit.equipment.mainHand));

/**
 * Apart from the rock, the weapon decides and not the ability: whatever is done with a ranged
 * weapon in the main hand counts as a shot.
 */
export const isRangedAttack = (unit: Pick<CombatUnit, 'equipment'>, ability?: AbilityId): boolean =>
  ability?.id === 'ROCK_THROW' || isMadeWithRangedWeapon(unit);

/** A gate can be struck, but neither taunted nor netted. */
export const canTargetWithAbility = (
  _unit: CombatUnit,
  target: Pick<CombatUnit, 'combatRole'>,
  ability: Pick<Ability, 'type'>,
): boolean => target.combatRole !== 'SIEGE_GATE' || ability.type === 'ATTACK';

// The attacker

/** The attacker's terms that don't depend on the target. */
const offenceOf = remembered((unit: CombatUnit) => {
  const { mainHand } = unit.equipment;
  // These terms must depend on this unit alone. Whether `reading` applies depends on the target
  // too, so only its size is kept here and `backgroundBonus` decides.
  return {
    weaponId: resolveUniqueWeaponId(mainHand),
    ignoresShields: getWeaponClass(mainHand) === 'flail',
    weaponMod: mainHand?.hitChanceMod ?? 0,
    moraleMod: getMoraleEffects(unit.morale).hitChanceMod,
    adaptationBonus: getFastAdaptationBonus(unit),
    feint: hasPerk(unit, 'bg_trick_feint') ? getPerkEffectValue('bg_trick_feint', 'hitBonus') : 0,
    reading: hasPerk(unit, 'bg_soldier_read') ? getPerkEffectValue('bg_soldier_read', 'hitBonus') : 0,
  };
});

/**
 * The lone wolf's factor is applied to the skill only, before any other term, and rounded down: 50
 * at a factor of 1.15 gives 57.
 */
function baseSkillOf(attacker: CombatUnit, state: HitState, isRanged: boolean): number {
  const skill = isRanged ? attacker.stats.rangedSkill : attacker.stats.meleeSkill;
  return isLoneWolfActive(attacker, state) ? Math.floor(skill * getLoneWolfMult()) : skill;
}

function backgroundBonus(attacker: CombatUnit, target: CombatUnit): number {
  const { feint, reading } = offenceOf(attacker);
  // `feint` counts against everybody, `reading` only against the one target whose id the attacker
  // has noted.
  return feint + (attacker.backgroundReadTargetId === target.id ? reading : 0);
}

// The target's defence

/** The defence that a unit lacks for some turns after a leap. */
export function vulnerabilityOf(unit: CombatUnit): number {
  if ((unit.qiongqiVulnerableTurns ?? 0) <= 0) return 0;
  // A creature's own penalty goes before the common one, and a configured 0 is kept. The result is
  // positive; `defenceOf` subtracts it.
  return getAiBehaviorConfig(unit)?.vulnerableDefensePenalty ?? combatConstants.qiongqiVulnerableDefensePenalty;
}

/**
 * Adds a rounded-down share of the defence: 20 with 15 % parry becomes 23. A share of 0 or less
 * changes nothing.
 */
const withParry = (defense: number, parryPct: number): number =>
  parryPct > 0 ? defense + Math.floor((defense * parryPct) / 100) : defense;

/** The target's terms that don't depend on the attacker. */
const defenceOf = remembered((unit: CombatUnit) => {
  const netFactor = getNetDefenseFactor(unit);
  const parryPct = getUnitAffixTotals(unit).parryBonusPct;
  // Null for a broken shield, which removes the shield values and the wall together.
  const shield = getIntactShield(unit);
  const expertise = getShieldExpertBonus(unit);
  const momentum = (unit.qiongqiWingMomentumTurns ?? 0) > 0 ? combatConstants.qiongqiWingMomentumDefenseBonus : 0;
  // Without that weapon there is no bonus; with it, the first lost hit point already lowers the
  // bonus from 15 to 10.
  const guard =
    resolveUniqueWeaponId(unit.equipment.mainHand) !== uniqueWeapons.guardId
      ? 0
      : unit.hp >= unit.maxHp
        ? uniqueWeapons.guardUnhurt
        : uniqueWeapons.guardHurt;
  // Shield, wall and guard are complete here, each scaled by the net factor and rounded down.
  // `melee`, `ranged` and `stance` are not scaled yet, because `targetDefenseOf` must first add
  // what depends on the allies nearby. `stance` can be negative. A shield without a `rangedBonus`
  // uses its `defenseBonus` against shots.
  return {
    netFactor,
    melee: withParry(unit.stats.meleeDefense, parryPct),
    ranged: withParry(unit.stats.rangedDefense, parryPct),
    dodge: getDodgeDefenseBonus(unit),
    anticipation: getAnticipationBonus(unit),
    stance: (unit.reachAdvantageBonus ?? 0) + momentum - vulnerabilityOf(unit) + getMoraleEffects(unit.morale).defenseMod,
    meleeShield: Math.floor(((shield?.defenseBonus ?? 0) + expertise) * netFactor),
    rangedShield: Math.floor(((shield?.rangedBonus ?? shield?.defenseBonus ?? 0) + expertise) * netFactor),
    shieldWall: shield && unit.isShieldWall ? Math.floor(combatConstants.shieldWallDefenseBonus * netFactor) : 0,
    meleeGuard: Math.floor(guard * netFactor),
  };
});

function targetDefenseOf(target: CombatUnit, state: HitState, isRanged: boolean): number {
  const defence = defenceOf(target);
  const base = isRanged ? defence.ranged : defence.melee;
  // The factor raises only the defence with its parry share; dodge, stance and the rest are added
  // afterwards.
  const own = isLoneWolfActive(target, state) ? Math.floor(base * getLoneWolfMult()) : base;
  const anticipation = isRanged ? defence.anticipation : 0;
  // The net factor comes last and covers the whole sum, with one rounding: a defence of 20 and
  // nothing else at 0.55 gives 11. Rounding each part first could lose further points.
  return Math.floor((own + defence.dodge + anticipation + defence.stance + sideBySideBonus(target, state)) * defence.netFactor);
}

const sideBySideBonus = (target: CombatUnit, state: HitState): number =>
  hasPerk(target, 'bg_formation_together') && hasAllyWithin(target, state, getPerkEffectValue('bg_formation_together', 'range'))
    ? getPerkEffectValue('bg_formation_together', 'defenseBonus')
    : 0;

function shieldDefOf(attacker: CombatUnit, target: CombatUnit, abilityId: string, isRanged: boolean): number {
  // Only the shield's own value goes; the caller takes the shield wall from `defenceOf`
  // regardless.
  if (offenceOf(attacker).ignoresShields || abilityId === 'LEIGONG_THUNDER') return 0;
  const defence = defenceOf(target);
  return isRanged ? defence.rangedShield : defence.meleeShield;
}

// Where they stand

/** Each ally of the attacker beside the target raises the chance, unless too large a step in height parts them. */
export function computeSurroundBonus(attacker: CombatUnit, target: CombatUnit, state: Omit<HitState, 'difficulty'>): number {
  // The perk cancels the bonus before anyone is counted, so the backstabber's factor has nothing
  // to multiply.
  if (hasUnderdog(target)) return 0;
  let helpers = 0;
  for (const unit of state.units) {
    // The attacker is left out by id, since he stands in `units` too. The cheap comparisons come
    // first, and the step in height is checked only for active allies right beside the target.
    if (
      unit.team === attacker.team &&
      hexDistance(unit.combatPos, target.combatPos) === 1 &&
      unit.id !== attacker.id &&
      isActiveUnit(unit) &&
      canStepBetweenHexes(state, unit.combatPos, target.combatPos)
    ) {
      helpers += 1;
    }
  }
  if (helpers === 0) return 0;
  const bonus = Math.min(surround.max, helpers * surround.perAlly);
  // The cap has been applied already, so six helpers give min(25, 30) = 25, and a factor of 2
  // makes 50. `Math.max` keeps a factor below 1 from lowering the bonus.
  return Math.floor(bonus * Math.max(1, getBackstabberSurroundMult(attacker)));
}

/**
 * Goes by the item type alone; durability plays no part, unlike in `getIntactShield`.
 */
const carriesShield = ({ equipment }: CombatUnit): boolean => equipment.offHand?.type === 'SHIELD';

/** The target's perk `bg_formation_guard` lowers the bonus while an ally with a shield stands beside him. */
function surroundBonusOf(attacker: CombatUnit, target: CombatUnit, state: HitState): number {
  const bonus = computeSurroundBonus(attacker, target, state);
  // Both must carry a shield, the target and the ally beside him. Testing `bonus > 0` first skips
  // the search when there is nothing to lower.
  const isGuarded =
    bonus > 0 && hasPerk(target, 'bg_formation_guard') && carriesShield(target) && hasAllyWithin(target, state, 1, carriesShield);
  // Stops at 0, so the perk can't turn the ring into a penalty for the attacker.
  return isGuarded ? Math.max(0, bonus - getPerkEffectValue('bg_formation_guard', 'surroundReduction')) : bonus;
}

/**
 * Takes just the list of units and keeps the active ones with a working aura, so each attack has
 * to look through the leaders only.
 */
const packLeaders = remembered((units: readonly CombatUnit[]) =>
  units.flatMap((unit) => {
    const aura = isActiveUnit(unit) ? getCreatureConfig(unit) : null;
    return aura && aura.packAuraRadius > 0 && aura.packAuraHitBonus > 0 ? [{ unit, aura }] : [];
  }),
);

/** The strongest pack leader nearby counts. A leader gets his own bonus too. */
function packAuraBonusOf(attacker: CombatUnit, { units }: HitState): number {
  if (attacker.unitType !== 'BEAST') return 0;
  let best = 0;
  for (const { unit, aura } of packLeaders(units)) {
    // Measured from the leader to the attacker, the limit included. A leader is 0 hexes from
    // himself, so he qualifies when his aura lists his own AI config.
    const leads =
      unit.team === attacker.team &&
      hexDistance(unit.combatPos, attacker.combatPos) <= aura.packAuraRadius &&
      aura.packAuraTargetAiConfigs.some((id) => attacker.aiConfig?.includes(id));
    // The highest bonus wins and nothing is summed: two leaders worth 10 each still give 10.
    if (leads) best = Math.max(best, aura.packAuraHitBonus);
  }
  return best;
}

function distancePenaltyOf(attacker: CombatUnit, target: CombatUnit): number {
  // Uses the units' footprints, so a unit covering several hexes is not judged by one position
  // alone.
  const hexes = unitFootprintDistance(attacker, target);
  if (hexes <= 1) return distance.pointBlank;
  // 2 hexes give 0, 3 give 8, and from 6 hexes on the penalty stays at 32.
  return clamp((hexes - distance.freeUpTo) * distance.perHex, 0, distance.max);
}

function terrainModOf(terrain: TerrainHitModifiers | null | undefined, isRanged: boolean): number {
  if (!terrain) return 0;
  // Ranged attacks look only at the target's ranged modifier, melee attacks at both sides. `0 -`
  // yields a plain 0 where a unary minus would yield -0.
  return isRanged ? 0 - (terrain.defRangedDefMod ?? 0) : (terrain.atkMeleeAtkMod ?? 0) - (terrain.defMeleeDefMod ?? 0);
}

/** Some weapons that reach 2 hexes hit worse at 1 hex, unless their bearer has mastered them. */
export function reachWeaponAdjacentPenalty(
  unit: CombatUnit,
  ability: Pick<Ability, 'id' | 'type' | 'range'>,
  hexes: number,
): number {
  const { mainHand } = unit.equipment;
  const [min, max] = ability.range;
  // The penalty needs an `ATTACK` that reaches both 1 hex and farther, made at exactly 1 hex with
  // a melee weapon. An ability for 1 hex only, or one that can't be used that close, is exempt.
  if (!mainHand || hexes !== 1 || min > 1 || max <= 1 || ability.type !== 'ATTACK' || isRangedAttack(unit, ability)) return 0;
  // Long-hafted weapons ask for polearm mastery, whatever other class the weapon has.
  const isMastered = isLonghaftWeapon(mainHand) ? hasWeaponMastery(unit, 'polearm') : hasMainHandMastery(unit);
  // The weapon's number is negative, such as -15, and meant to be added. `calculateHitChance`
  // doesn't call this function, so the caller has to pass the result in, for instance within
  // `extraHitMod`.
  return isMastered ? 0 : (mainHand.adjacentHitPenalty ?? 0);
}

// The ability

const sweepHitPenalties: Readonly<Record<string, number>> = {
  TAIE_SWEEP: combatConstants.taieSweepHitPenalty,
  PANGU_CLEAVE: combatConstants.panguCleaveHitPenalty,
  BAWANG_SWEEP: combatConstants.bawangSweepHitPenalty,
  TWO_HANDED_AXE_SWEEP: combatConstants.twoHandedAxeSweepHitPenalty,
  TWO_HANDED_HAMMER_SHATTER: combatConstants.twoHandedHammerShatterHitPenalty,
  TWO_HANDED_FLAIL_SWEEP: combatConstants.twoHandedFlailSweepHitPenalty,
};
/**
 * Exempt from the whole distance penalty, the one at point-blank range included.
 */
const neverTooFar = new Set(['YANGYOUJI_SNIPE', 'FEILIAN_THROW']);
const unerringSkills = new Set(['MOYE_SHADOW', 'YANGYOUJI_SNIPE']);

/**
 * No ability, or one missing from the table, costs nothing.
 */
export const getSweepHitPenalty = (ability: AbilityId): number => (ability ? (sweepHitPenalties[ability.id] ?? 0) : 0);

function getKnockBackHitBonus(unit: CombatUnit, ability: AbilityId): number {
  if (ability?.id !== 'KNOCK_BACK') return 0;
  const expertise = hasPerk(unit, 'shield_expert') ? getPerkEffectValue('shield_expert', 'knockBackHitBonus') : 0;
  return combatConstants.knockBackHitBonus + expertise;
}

/**
 * Comes on top of the sweep's own penalty: 5 + 40 = 45 without sword mastery, 5 with it.
 */
const masteryHitPenaltyOf = (attacker: CombatUnit, abilityId: string): number =>
  abilityId === 'TAIE_SWEEP' && !hasWeaponMastery(attacker, 'sword') ? combatConstants.taieSweepNoMasteryHitPenalty : 0;

// The sum

const capChance = (chance: number): number => clamp(chance, combatConstants.minHitChance, combatConstants.maxHitChance);

/**
 * A new term must be added here as well as to the record, or it would be shown without counting.
 * `dodgeDef` is left out because `targetDefense` contains it. The last line takes the late penalty
 * out again: for a rock 10 - 10 = 0, so it isn't charged before the cap.
 */
const sumOfTerms = (terms: HitChanceBreakdown): number =>
  terms.baseSkill +
  terms.weaponMod +
  terms.moraleMod +
  terms.adaptationBonus +
  terms.backgroundBonus +
  terms.difficultyMod +
  terms.heightMod +
  terms.surroundBonus +
  terms.beastPackAuraBonus +
  terms.terrainMod +
  terms.extraHitMod +
  terms.abilityHitBonus +
  terms.uniqueHitBonus -
  terms.targetDefense -
  terms.uniqueDefBonus -
  terms.shieldDef -
  terms.shieldWallDef -
  terms.distancePenalty -
  terms.coverPenalty -
  terms.masteryHitPenalty -
  (terms.abilityHitPenalty - terms.postClampHitPenalty);

/** Melee attacks always hit the gate, and one unique sword has a minimum chance, whatever the defence. */
function guaranteed(chance: number, attacker: CombatUnit, target: CombatUnit, isRanged: boolean): number {
  // Returns before the cap, which would cut the 100 down.
  if (!isRanged && target.combatRole === 'SIEGE_GATE') return 100;
  // A minimum, not a fixed value: 30 becomes 75, but 90 stays 90.
  return Math.max(capChance(chance), offenceOf(attacker).weaponId === uniqueWeapons.floorId ? uniqueWeapons.floor : 0);
}

/** `heightDiff` is the attacker's height less the target's; the other modifiers are the caller's to find out. */
export function calculateHitChance(
  attacker: CombatUnit,
  target: CombatUnit,
  state: HitState,
  heightDiff = 0,
  ability: AbilityId = null,
  extraHitMod = 0,
  terrainModifiers: TerrainHitModifiers | null = null,
  coverPenalty = 0,
): HitChanceBreakdown {
  const abilityId = ability?.id ?? '';
  const isRanged = isRangedAttack(attacker, ability);
  const offence = offenceOf(attacker);
  const defence = defenceOf(target);
  // Kept out of the sum so that it lowers even a capped chance: 120 becomes 95 and then 85, where
  // an early penalty would have left 95.
  const postClampHitPenalty = abilityId === 'ROCK_THROW' ? combatConstants.rockThrowHitPenalty : 0;

  // One literal, completed below: copying so large a record costs more than all its terms.
  const breakdown = {
    baseSkill: baseSkillOf(attacker, state, isRanged),
    weaponMod: offence.weaponMod + (abilityId === 'AIMED_SHOT' ? combatConstants.aimedShotHitBonus : 0),
    moraleMod: offence.moraleMod,
    adaptationBonus: offence.adaptationBonus,
    backgroundBonus: isRanged ? 0 : backgroundBonus(attacker, target),
    difficultyMod: getDifficultyHitChanceModifier(state.difficulty, attacker.team),

    targetDefense: targetDefenseOf(target, state, isRanged),
    dodgeDef: defence.dodge,
    uniqueDefBonus: isRanged ? 0 : defence.meleeGuard,
    shieldDef: shieldDefOf(attacker, target, abilityId, isRanged),
    shieldWallDef: defence.shieldWall,

    heightMod: Math.sign(heightDiff) * heightBonus,
    surroundBonus: isRanged ? 0 : surroundBonusOf(attacker, target, state),
    beastPackAuraBonus: isRanged ? 0 : packAuraBonusOf(attacker, state),
    distancePenalty: isRanged && !neverTooFar.has(abilityId) ? distancePenaltyOf(attacker, target) : 0,
    terrainMod: terrainModOf(terrainModifiers, isRanged),
    coverPenalty,
    extraHitMod,

    abilityHitBonus: getKnockBackHitBonus(attacker, ability),
    uniqueHitBonus: unerringSkills.has(abilityId) ? uniqueSkillHitBonus : 0,
    masteryHitPenalty: masteryHitPenaltyOf(attacker, abilityId),
    abilityHitPenalty: getSweepHitPenalty(ability) + postClampHitPenalty,
    postClampHitPenalty,

    rawFinal: 0,
    cappedFinal: 0,
    guaranteedFinal: 0,
    final: 0,
    chanceWithoutShield: 0,
  };

  // The five zeros at the end of the record are placeholders that `sumOfTerms` doesn't read. They
  // must be filled in only after this sum.
  const rawFinal = sumOfTerms(breakdown);
  // Shield and wall are added back to the uncapped sum. With raw 140 and a shield of 15 both
  // chances end at 95, so the shield makes no difference to that blow.
  const unshielded = guaranteed(rawFinal + breakdown.shieldDef + breakdown.shieldWallDef, attacker, target, isRanged);
  breakdown.rawFinal = rawFinal;
  breakdown.cappedFinal = capChance(rawFinal);
  breakdown.guaranteedFinal = guaranteed(rawFinal, attacker, target, isRanged);
  breakdown.final = afterPenalty(breakdown.guaranteedFinal, postClampHitPenalty);
  breakdown.chanceWithoutShield = afterPenalty(unshielded, postClampHitPenalty);
  return breakdown;
}

/**
 * Caps a second time, since the penalty may push the chance below the minimum: 8 - 10 = -2 becomes
 * 5. Without a penalty the chance passes untouched, which preserves the gate's 100.
 */
const afterPenalty = (chance: number, penalty: number): number => (penalty > 0 ? capChance(chance - penalty) : chance);
