/*
 * Buys an enemy's gear within the limits of his tier and difficulty, and puts gear on units.
 * `generateEnemyEquipment` chooses templates through the armourer and only at the end makes items
 * of them. `inHands` turns the result into equipment that can be worn together. `changeGear` and
 * `giveGear` exchange equipment later and keep maximum fatigue in step with it.
 */
import { instanceFromTemplate } from '../../crafting/itemInstances';
import type { DifficultyId } from '../../data/difficulty';
import type { GenerationContext } from '../../data/ids';
import { emptyBag } from '../../data/items/labels';
import type { Bag, Equipment, EquipmentSlot, ItemInstance, ItemTemplate, ItemType } from '../../data/items/types';
import { equipmentFatiguePenalty } from '../../people/mercenary';
import type { CombatUnit } from '../types';
import {
  buyPiece,
  buyShield,
  buyWeapon,
  chooseBackupWeapon,
  commonArmor,
  commonHelmets,
  isAlwaysShielded,
  outfits,
  type Buyer,
} from './armourer';
import { getEnemyEquipmentBudget, type EquipmentBudgetRule } from './enemyTiers';

export interface EnemyGear extends Pick<Equipment, 'mainHand' | 'offHand' | 'armor' | 'helmet'> {
  readonly bag: Bag;
}

export interface EnemyGearOptions {
  readonly context: Pick<GenerationContext, 'rng' | 'idFactory'>;
  readonly difficulty?: DifficultyId;
  /** Above 0, the enemy always gets armour, of at least this value. */
  readonly minimumArmorValue?: number;
  readonly minimumHelmetValue?: number;
  readonly equipmentBudgetRule?: EquipmentBudgetRule;
}

/**
 * One object shared by all who get nothing, so it must not be changed in place.
 */
const noGear: EnemyGear = { mainHand: null, offHand: null, armor: null, helmet: null, bag: emptyBag };

const heavyInfantry = ['ARMY', 'TANK'];
/**
 * Applies from any equipment tier above 0, a fraction such as 0.3 included.
 */
const heavyInfantryMinArmorValue = 80;

/** The gear of an enemy of this kind. The off hand may hold a shield beside a two-handed weapon: see `inHands`. */
export function generateEnemyEquipment(
  aiType: string,
  budget: number,
  equipmentTier: number,
  { context, difficulty = 'NORMAL', minimumArmorValue = 0, minimumHelmetValue = 0, equipmentBudgetRule }: EnemyGearOptions,
): EnemyGear {
  // A type without an outfit, such as a ghost, leaves here before anything is rolled or any id is
  // used.
  const outfit = outfits.get(aiType);
  if (!outfit) return noGear;
  const rule = equipmentBudgetRule ?? getEnemyEquipmentBudget(equipmentTier);
  // A budget of 850 with a multiplier of 0.5 gives a purse of 425. Armour and helmet do not share
  // it: the rule names budgets of their own for them.
  const buyer: Buyer = {
    rng: context.rng,
    purse: Math.max(0, Math.floor(budget * rule.weaponBudgetMultiplierByDifficulty[difficulty])),
    spendRatio: rule.minSpendRatioByDifficulty[difficulty],
    equipmentTier,
  };

  // Enemies who always have a shield get it before their weapon.
  const firstShield = isAlwaysShielded(outfit) ? buyShield(outfit, buyer) : null;
  // All purchases use the same `rng`, so a change in their order can change what a given seed
  // yields.
  const weapon = buyWeapon(outfit, buyer);
  // Also asks again for those who always have a shield, if the first attempt brought none.
  const shield = firstShield ?? buyShield(outfit, buyer);
  const armor = buyPiece(
    commonArmor,
    {
      budget: rule.armorBudgetByDifficulty[difficulty] * outfit.armorBudgetFactor,
      demanded: minimumArmorValue,
      least: heavyInfantry.includes(aiType) && equipmentTier > 0 ? heavyInfantryMinArmorValue : 0,
      chance: outfit.armorChance,
      chancePerTier: outfit.armorChancePerTier,
    },
    buyer,
  );
  const helmet = buyPiece(
    commonHelmets,
    {
      budget: rule.helmetBudgetByDifficulty[difficulty] * outfit.helmetBudgetFactor,
      demanded: minimumHelmetValue,
      chance: outfit.helmetChance,
      chancePerTier: outfit.helmetChancePerTier,
    },
    buyer,
  );
  const backup = chooseBackupWeapon(outfit, buyer);

  // Pieces that were not bought stay null and use up no id.
  const own = (template: ItemTemplate | null) => template && enemyItem(template, context);
  return {
    mainHand: own(weapon),
    offHand: own(shield),
    armor: own(armor),
    helmet: own(helmet),
    bag: [own(backup), null, null, null],
  };
}

/**
 * Two enemies with the same template get separate items, each with an id requested for it.
 */
export const enemyItem = (template: ItemTemplate, { idFactory }: Pick<GenerationContext, 'idFactory'>): ItemInstance =>
  instanceFromTemplate(template, idFactory(`enemy-item-${template.id}`));

/** Worn and held, with nothing beside a two-handed weapon. */
export const inHands = ({ mainHand, offHand, armor, helmet }: Omit<EnemyGear, 'bag'>): Equipment => ({
  mainHand,
  offHand: mainHand?.twoHanded ? null : offHand,
  armor,
  helmet,
  ammo: null,
  accessory: null,
});

/** Maximum fatigue changes with the weight of the gear. */
export function changeGear(unit: CombatUnit, equipment: Equipment): CombatUnit {
  // The old penalty is given back and the new one taken off. From 10 to 16 the relief is −6, and a
  // maximum of 100 falls to 94. Setting `equipment` without this would leave the maximum at odds
  // with the gear.
  const relief = equipmentFatiguePenalty(unit.equipment) - equipmentFatiguePenalty(equipment);
  return { ...unit, equipment, maxFatigue: Math.max(0, unit.maxFatigue + relief) };
}

/**
 * `giveGear` can place only these four types; for others there is no slot to be found here.
 */
const slotOfType: Partial<Record<ItemType, EquipmentSlot>> = {
  WEAPON: 'mainHand',
  ARMOR: 'armor',
  HELMET: 'helmet',
  SHIELD: 'offHand',
};

/** The piece goes where it belongs; a two-handed weapon needs the other hand too. */
export const giveGear = (unit: CombatUnit, item: ItemInstance): CombatUnit =>
  changeGear(unit, {
    ...unit.equipment,
    [slotOfType[item.type]!]: item,
    ...(item.type === 'WEAPON' && item.twoHanded ? { offHand: null } : {}),
  });
