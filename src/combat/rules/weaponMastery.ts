/*
 * Tells which masteries apply to the weapon in a unit's main hand and what they bring. A mastery
 * applies when the weapon belongs to the class and the unit has the perk for it. The answers are
 * worked out once and kept for each equipment object, and the exported functions that ask about
 * the weapon in hand all read that one record. Equipment and perks must therefore be replaced by
 * new objects when they change; an edit in place would leave the old answer standing.
 */
import { getWeaponMasteryClasses } from '../../data/items/labels';
import type { Equipment, WeaponClass } from '../../data/items/types';
import { getPerkEffectValue } from '../../data/perks';
import type { Equipped } from './equipmentEffects';
import { hasPerk, type Learned } from './perkEffects';

/**
 * The ids can't be put together from the class name, as `throw` goes with `throwing_mastery`.
 */
export const weaponMasteryPerkIds: Readonly<Record<WeaponClass, string>> = {
  sword: 'sword_mastery',
  spear: 'spear_mastery',
  polearm: 'polearm_mastery',
  axe: 'axe_mastery',
  hammer: 'hammer_mastery',
  mace: 'mace_mastery',
  flail: 'flail_mastery',
  cleaver: 'cleaver_mastery',
  dagger: 'dagger_mastery',
  bow: 'bow_mastery',
  crossbow: 'crossbow_mastery',
  throw: 'throwing_mastery',
};

/** What mastering the weapon in hand gives. A field is absent where it gives nothing. */
export interface WeaponMasteryEffects {
  /** The most action points that an attack costs. */
  readonly reducedApCost?: number;
  readonly daggerAttackApReduction?: number;
  /**
   * The perk table holds a number; anything above 0 means true.
   */
  readonly ignoreEnemyZoC?: boolean;
  readonly bowRangeBonus?: number;
  readonly crossbowArmorPenBonus?: number;
  readonly hammerArmorDmgBonus?: number;
  readonly splitShieldDamageMult?: number;
}

/**
 * Classes without an entry give no special effect, but mastering them still counts towards the
 * lower fatigue.
 */
const masteryEffects: Partial<Record<WeaponClass, WeaponMasteryEffects>> = {
  polearm: { reducedApCost: getPerkEffectValue('polearm_mastery', 'attackApCap') },
  dagger: {
    daggerAttackApReduction: getPerkEffectValue('dagger_mastery', 'attackApReduce'),
    ignoreEnemyZoC: getPerkEffectValue('dagger_mastery', 'ignoreEnemyZoC') > 0,
  },
  bow: { bowRangeBonus: getPerkEffectValue('bow_mastery', 'rangeBonus') },
  crossbow: { crossbowArmorPenBonus: getPerkEffectValue('crossbow_mastery', 'armorPenBonus') },
  hammer: { hammerArmorDmgBonus: getPerkEffectValue('hammer_mastery', 'armorDmgBonus') },
  axe: { splitShieldDamageMult: getPerkEffectValue('axe_mastery', 'splitShieldDamageMult') },
};

type Fighter = Learned & Equipped;

/**
 * Asks only about the perk, not about what the unit is holding.
 */
export const hasWeaponMastery = (unit: Learned, weaponClass: WeaponClass): boolean =>
  hasPerk(unit, weaponMasteryPerkIds[weaponClass]);

interface Mastery {
  /**
   * Kept to notice a new perk list, which is compared by identity and not by content.
   */
  readonly perks: Learned['perks'];
  /**
   * Their number is the exponent of the fatigue factor: none gives 1, two apply the factor twice.
   */
  readonly classes: readonly WeaponClass[];
  readonly effects: WeaponMasteryEffects;
}

/**
 * Held weakly, so an entry can go once its equipment is no longer used.
 */
const masteries = new WeakMap<Equipment, Mastery>();

function readMastery(unit: Fighter): Mastery {
  const classes = getWeaponMasteryClasses(unit.equipment.mainHand).filter((weaponClass) => hasWeaponMastery(unit, weaponClass));
  // Merges the effects of all mastered classes. `Object.assign` skips classes without an entry,
  // and a later class would win if two set the same field.
  const effects: WeaponMasteryEffects = Object.assign({}, ...classes.map((weaponClass) => masteryEffects[weaponClass]));
  return { perks: unit.perks, classes, effects };
}

/** Remembered by equipment and perks, because the search for the best attack asks thousands of times. */
function masteryOf(unit: Fighter): Mastery {
  const known = masteries.get(unit.equipment);
  // There is one record per equipment object; other perks make it be worked out again and
  // overwritten.
  if (known && known.perks === unit.perks) return known;
  const mastery = readMastery(unit);
  masteries.set(unit.equipment, mastery);
  return mastery;
}

export const getWeaponMasteryEffects = (unit: Fighter): WeaponMasteryEffects => masteryOf(unit).effects;

export const hasMainHandMastery = (unit: Fighter): boolean => masteryOf(unit).classes.length > 0;

/** A long-hafted weapon can be mastered twice, as an axe (for example) and as a polearm. Both lower the fatigue. */
export const getMasteryAttackFatigueMult = (unit: Fighter): number =>
  getPerkEffectValue('weapon_mastery', 'attackFatigueMult') ** masteryOf(unit).classes.length;
