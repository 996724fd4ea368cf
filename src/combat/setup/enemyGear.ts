import { instanceFromTemplate } from '../../crafting/itemInstances';
import type { DifficultyId } from '../../data/difficulty';
import type { GenerationContext } from '../../data/ids';
import { armorTemplates, helmetTemplates, shieldTemplates, weaponTemplates } from '../../data/items/catalogue';
import { getWeaponClass, isRangedWeapon } from '../../data/items/labels';
import type { Bag, Equipment, EquipmentSlot, ItemInstance, ItemTemplate, ItemType, WeaponClass } from '../../data/items/types';
import { clamp } from '../../data/numbers';
import { pickWithRng, type RandomSource } from '../../data/random';
import { list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import { equipmentFatiguePenalty } from '../../people/mercenary';
import type { CombatUnit } from '../types';
import { getEnemyEquipmentBudget, type EquipmentBudgetRule } from './enemyTiers';

/** Dresses an enemy from the catalogue: what his trade carries, as good as the day allows. */

const chance = number(0, { min: 0, max: 1 });
const atLeastZero = number(0, { min: 0 });

const outfitSchema = {
  aiType: text(),
  armorBudgetFactor: number(1, { min: 0 }),
  armorChance: chance,
  armorChancePerTier: chance,
  helmetBudgetFactor: number(1, { min: 0 }),
  helmetChance: chance,
  helmetChancePerTier: chance,
  shieldChance: chance,
  shieldChancePerTier: chance,
  /** For those whose purse buys no weapon of their trade. */
  plainWeaponId: text(),
};

type Outfit = RecordOf<typeof outfitSchema>;

const outfits = new Map(readTable('enemy_outfits', outfitSchema, ['aiType']).map((outfit) => [outfit.aiType, outfit]));

const backupWeaponSchema = {
  aiType: text(),
  backupWeaponClasses: list(),
  backupBudgetRatio: atLeastZero,
  backupBudgetMin: atLeastZero,
  backupChance: number(1, { min: 0, max: 1 }),
};

const backupWeaponRules = new Map(
  readTable('backup_weapon_rules', backupWeaponSchema, ['aiType', 'backupWeaponClasses']).map((rule) => [rule.aiType, rule]),
);

const isOf =
  (...classes: WeaponClass[]) =>
  (weapon: ItemTemplate): boolean =>
    classes.includes(getWeaponClass(weapon)!);

const isShooter = isOf('bow', 'crossbow');
const isJavelin = isOf('throw');
const isDrilled = isOf('sword', 'spear', 'polearm', 'axe', 'hammer', 'cleaver');
const isBrutal = isOf('axe', 'hammer', 'flail', 'cleaver');
const isShieldPartner = isOf('sword', 'spear', 'axe', 'hammer', 'cleaver', 'mace', 'flail');
const isSidearm = isOf('dagger', 'sword', 'cleaver');
const isWieldedClose = ({ twoHanded, range = 1 }: ItemTemplate): boolean => !twoHanded && range <= 1;

const brutalWeaponMinValue = 80;

const suitsTrade: Readonly<Record<string, (weapon: ItemTemplate) => boolean>> = {
  ARCHER: isShooter,
  BANDIT: (weapon) => !isRangedWeapon(weapon),
  ARMY: isDrilled,
  BERSERKER: (weapon) => isBrutal(weapon) && weapon.value >= brutalWeaponMinValue,
  TANK: (weapon) => isShieldPartner(weapon) && !weapon.twoHanded,
  SKIRMISHER: isJavelin,
};

const isCommon = ({ rarity, value }: ItemTemplate): boolean => rarity !== 'UNIQUE' && value > 0;
const commonWeapons = weaponTemplates.filter(isCommon);
const commonShields = shieldTemplates.filter(isCommon);
const commonArmor = armorTemplates.filter(isCommon);
const commonHelmets = helmetTemplates.filter(isCommon);

/** An enemy at the armourer's. */
interface Buyer {
  readonly rng: RandomSource;
  /** The least share of a budget that he spends, where there is something to spend it on. */
  readonly spendRatio: number;
  readonly equipmentTier: number;
}

const worth = (templates: readonly ItemTemplate[], most: number, least = 0): readonly ItemTemplate[] =>
  templates.filter(({ value }) => value >= least && value <= most);

function buy(choices: readonly ItemTemplate[], budget: number, { rng, spendRatio }: Buyer): ItemTemplate | null {
  if (choices.length === 0) return null;
  if (spendRatio === 0) return pickWithRng(choices, rng)!;
  const floor = budget * spendRatio;
  const good = worth(choices, Infinity, floor);
  const wares = good.length > 0 ? good : choices;
  const aim = floor + rng() * Math.max(0, budget - floor);
  const values = wares.map(({ value }) => value);
  const withinAim = values.filter((value) => value <= aim);
  const price = withinAim.length > 0 ? Math.max(...withinAim) : Math.min(...values);
  return pickWithRng(
    wares.filter(({ value }) => value === price),
    rng,
  )!;
}

const maxPieceChance = 0.95;

const happens = ({ rng, equipmentTier }: Buyer, base: number, perTier: number): boolean =>
  rng() < clamp(base + equipmentTier * perTier, 0, maxPieceChance);

function buyWeapon({ aiType, plainWeaponId }: Outfit, purse: number, buyer: Buyer): ItemTemplate | null {
  const affordable = worth(commonWeapons, purse);
  const ofTrade = affordable.filter(suitsTrade[aiType]!);
  const sidearms = () => affordable.filter((weapon) => isSidearm(weapon) && isWieldedClose(weapon));
  const choices = ofTrade.length === 0 && aiType === 'SKIRMISHER' ? sidearms() : ofTrade;
  return buy(choices, purse, buyer) ?? weaponTemplates.find(({ id }) => id === plainWeaponId) ?? null;
}

const isAlwaysShielded = ({ shieldChance }: Outfit): boolean => shieldChance >= 1;

function buyShield(outfit: Outfit, purse: number, buyer: Buyer): ItemTemplate | null {
  const { shieldChance, shieldChancePerTier } = outfit;
  const choices = worth(commonShields, purse);
  if (isAlwaysShielded(outfit)) return buy(choices, purse, buyer) ?? shieldTemplates[0]!;
  return shieldChance > 0 && happens(buyer, shieldChance, shieldChancePerTier) ? buy(choices, purse, buyer) : null;
}

/** The most valuable that the smaller purse for it allows. */
function chooseBackupWeapon(aiType: string, purse: number, { rng }: Buyer): ItemTemplate | null {
  const rule = backupWeaponRules.get(aiType);
  if (!rule || rule.backupChance === 0 || (rule.backupChance < 1 && rng() >= rule.backupChance)) return null;
  const budget = Math.min(purse, Math.max(rule.backupBudgetMin, Math.floor(purse * rule.backupBudgetRatio)));
  const isListed = isOf(...(rule.backupWeaponClasses as WeaponClass[]));
  const choices = worth(commonWeapons, budget).filter((weapon) => isListed(weapon) && isWieldedClose(weapon));
  return [...choices].sort((a, b) => b.value - a.value || (a.id < b.id ? -1 : 1))[0] ?? null;
}

export interface EnemyGear extends Pick<Equipment, 'mainHand' | 'offHand' | 'armor' | 'helmet'> {
  readonly bag: Bag;
}

export interface EnemyGearOptions {
  readonly context: Pick<GenerationContext, 'rng' | 'idFactory'>;
  readonly difficulty?: DifficultyId;
  /** Whoever must be armoured at least this well always gets a piece. */
  readonly minimumArmorValue?: number;
  readonly minimumHelmetValue?: number;
  readonly equipmentBudgetRule?: EquipmentBudgetRule;
}

const emptyBag: Bag = [null, null, null, null];
const noGear: EnemyGear = { mainHand: null, offHand: null, armor: null, helmet: null, bag: emptyBag };

const heavyInfantry = ['ARMY', 'TANK'];
const heavyInfantryMinArmorValue = 80;

/** The off hand may hold a shield beside a two-handed weapon: see `inHands`. */
export function generateEnemyEquipment(
  aiType: string,
  budget: number,
  equipmentTier: number,
  options: EnemyGearOptions,
): EnemyGear {
  const outfit = outfits.get(aiType);
  if (!outfit) return noGear;
  const { context, difficulty = 'NORMAL', minimumArmorValue: leastArmor = 0, minimumHelmetValue: leastHelmet = 0 } = options;
  const rule = options.equipmentBudgetRule ?? getEnemyEquipmentBudget(equipmentTier);
  const buyer: Buyer = { rng: context.rng, spendRatio: rule.minSpendRatioByDifficulty[difficulty], equipmentTier };
  const purse = Math.max(0, Math.floor(budget * rule.weaponBudgetMultiplierByDifficulty[difficulty]));
  const capOf = (pieceBudget: number, factor: number, least: number) =>
    Math.max(least, Math.min(purse, Math.floor(pieceBudget * factor)));
  const buyPiece = (choices: readonly ItemTemplate[], cap: number, isDemanded: boolean, base: number, perTier: number) =>
    choices.length > 0 && (isDemanded || happens(buyer, base, perTier)) ? buy(choices, cap, buyer) : null;

  // Whoever never goes without a shield chooses it first, and his weapon to go with it.
  const firstShield = isAlwaysShielded(outfit) ? buyShield(outfit, purse, buyer) : null;
  const weapon = buyWeapon(outfit, purse, buyer);
  const shield = firstShield ?? buyShield(outfit, purse, buyer);

  const armorCap = capOf(rule.armorBudgetByDifficulty[difficulty], outfit.armorBudgetFactor, leastArmor);
  const isHeavy = heavyInfantry.includes(aiType) && equipmentTier > 0;
  const armorChoices = worth(commonArmor, armorCap, isHeavy ? Math.max(leastArmor, heavyInfantryMinArmorValue) : leastArmor);
  const armor = buyPiece(armorChoices, armorCap, leastArmor > 0, outfit.armorChance, outfit.armorChancePerTier);

  const helmetCap = capOf(rule.helmetBudgetByDifficulty[difficulty], outfit.helmetBudgetFactor, leastHelmet);
  const helmetChoices = worth(commonHelmets, helmetCap, leastHelmet);
  const helmet = buyPiece(helmetChoices, helmetCap, leastHelmet > 0, outfit.helmetChance, outfit.helmetChancePerTier);

  const backup = chooseBackupWeapon(aiType, purse, buyer);
  const own = (template: ItemTemplate | null) => template && enemyItem(template, context);
  return {
    mainHand: own(weapon),
    offHand: own(shield),
    armor: own(armor),
    helmet: own(helmet),
    bag: [own(backup), null, null, null],
  };
}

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

/** Other gear weighs differently. */
export function changeGear(unit: CombatUnit, equipment: Equipment): CombatUnit {
  const relief = equipmentFatiguePenalty(unit.equipment) - equipmentFatiguePenalty(equipment);
  return { ...unit, equipment, maxFatigue: Math.max(0, unit.maxFatigue + relief) };
}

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
