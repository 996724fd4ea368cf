/*
 * Picks weapons, shields, armour and helmets from the shared catalogue for one enemy at a time.
 * Table rows found by `aiType` give the chances and fallbacks, and a `Buyer` brings the purse, the
 * tier and the random source. Each purchase first narrows the wares by price and kind, then lets
 * `buy` draw one; the second weapon is the exception and is chosen by value alone. Calls share the
 * buyer's `rng`, so changing their order or adding a draw changes all later gear.
 */
import { armorTemplates, helmetTemplates, shieldTemplates, weaponTemplates } from '../../data/items/catalogue';
import { getWeaponClass, isRangedWeapon } from '../../data/items/labels';
import type { ItemTemplate, WeaponClass } from '../../data/items/types';
import { clamp } from '../../data/numbers';
import { pickWithRng, type RandomSource } from '../../data/random';
import { list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import { compareTexts } from '../../data/texts';

/* Chooses an enemy's gear: what suits his `aiType`, within his budget. */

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
  /** For enemies whose budget buys no suitable weapon. */
  plainWeaponId: text(),
};

export type Outfit = RecordOf<typeof outfitSchema>;

export const outfits: ReadonlyMap<string, Outfit> = new Map(
  readTable('enemy_outfits', outfitSchema, ['aiType']).map((outfit) => [outfit.aiType, outfit]),
);

const backupWeaponSchema = {
  aiType: text(),
  backupWeaponClasses: list(),
  backupBudgetRatio: atLeastZero,
  backupBudgetMin: atLeastZero,
  backupChance: number(1, { min: 0, max: 1 }),
};

/**
 * An `aiType` without a row here gets no second weapon from `chooseBackupWeapon`.
 */
const backupWeaponRules = new Map(
  readTable('backup_weapon_rules', backupWeaponSchema, ['aiType', 'backupWeaponClasses']).map((rule) => [rule.aiType, rule]),
);

/**
 * An item without a weapon class matches nothing, since `includes` finds no undefined in the list;
 * the `!` only satisfies the type checker.
 */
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
/**
 * A weapon without a `range` counts as reaching one hex.
 */
const isWieldedClose = ({ twoHanded, range = 1 }: ItemTemplate): boolean => !twoHanded && range <= 1;

const brutalWeaponMinValue = 80;

/**
 * `buyWeapon` needs an entry for each `aiType` it is given: `filter` throws without a predicate.
 */
const suitsTrade: Readonly<Record<string, (weapon: ItemTemplate) => boolean>> = {
  ARCHER: isShooter,
  BANDIT: (weapon) => !isRangedWeapon(weapon),
  ARMY: isDrilled,
  // A purse under 80 leaves a berserker no choice at all, and he falls back on his outfit's plain
  // weapon.
  BERSERKER: (weapon) => isBrutal(weapon) && weapon.value >= brutalWeaponMinValue,
  TANK: (weapon) => isShieldPartner(weapon) && !weapon.twoHanded,
  SKIRMISHER: isJavelin,
};

/**
 * Keeps unique and worthless pieces out of ordinary purchases. The fallbacks search the full
 * catalogue, so a plain weapon may be one of these.
 */
const isCommon = ({ rarity, value }: ItemTemplate): boolean => rarity !== 'UNIQUE' && value > 0;
const commonWeapons = weaponTemplates.filter(isCommon);
const commonShields = shieldTemplates.filter(isCommon);
export const commonArmor = armorTemplates.filter(isCommon);
export const commonHelmets = helmetTemplates.filter(isCommon);

/** What an enemy can spend on his gear. */
export interface Buyer {
  readonly rng: RandomSource;
  readonly purse: number;
  /** The least share of a budget that he spends, where there is something to spend it on. */
  readonly spendRatio: number;
  readonly equipmentTier: number;
}

/**
 * Both bounds are inclusive.
 */
const worth = (templates: readonly ItemTemplate[], most: number, least = 0): readonly ItemTemplate[] =>
  templates.filter(({ value }) => value >= least && value <= most);

/**
 * Draws an aim between the floor and the purse and takes the dearest price not above it. With a
 * purse of 100, a ratio of 0.6 and prices 50, 70 and 90, the floor is 60 and leaves 70 and 90; a
 * draw of 0.5 aims at 80 and buys at 70, a draw of 0.9 aims at 96 and buys at 90.
 */
function buy(choices: readonly ItemTemplate[], purse: number, { rng, spendRatio }: Buyer): ItemTemplate | null {
  if (choices.length === 0) return null;
  if (spendRatio === 0) return pickWithRng(choices, rng)!;
  const dearest = Math.max(...choices.map(({ value }) => value));
  // With prices up to 90 and a ratio of 0.6, a purse of 200 has a floor of 120, which no piece
  // reaches. The choice is then among pieces worth 54 to 90.
  const floor = purse * spendRatio;
  // A budget above all prices buys any of the dearer pieces. If it bought the dearest, all rich enemies would carry the same.
  if (floor > dearest) return pickWithRng(worth(choices, dearest, dearest * spendRatio), rng)!;
  // The floor is at most `dearest` here, so at least one piece remains.
  const wares = worth(choices, dearest, floor);
  const aim = floor + rng() * (purse - floor);
  const values = wares.map(({ value }) => value);
  const withinAim = values.filter((value) => value <= aim);
  // An aim below the cheapest remaining piece buys that piece: 64 against 70 and 90 gives 70.
  const price = withinAim.length > 0 ? Math.max(...withinAim) : Math.min(...values);
  return pickWithRng(
    wares.filter(({ value }) => value === price),
    rng,
  )!;
}

const maxPieceChance = 0.95;

/**
 * A base of 0.5 with 0.2 per tier would be 1.1 at tier 3 and is cut to 0.95, so even the highest
 * tiers can miss out.
 */
const happens = ({ rng, equipmentTier }: Buyer, base: number, perTier: number): boolean =>
  rng() < clamp(base + equipmentTier * perTier, 0, maxPieceChance);

export function buyWeapon({ aiType, plainWeaponId }: Outfit, buyer: Buyer): ItemTemplate | null {
  const affordable = worth(commonWeapons, buyer.purse);
  const ofTrade = affordable.filter(suitsTrade[aiType]!);
  const sidearms = () => affordable.filter((weapon) => isSidearm(weapon) && isWieldedClose(weapon));
  // A skirmisher who can't afford a javelin takes a one-handed sidearm before the plain weapon is
  // considered.
  const choices = ofTrade.length === 0 && aiType === 'SKIRMISHER' ? sidearms() : ofTrade;
  // The plain weapon is looked up by id alone, so it is handed out even if it costs more than the
  // purse.
  return buy(choices, buyer.purse, buyer) ?? weaponTemplates.find(({ id }) => id === plainWeaponId) ?? null;
}

/**
 * Such an outfit skips the roll and with it the 0.95 cap; `buyShield` then falls back on the first
 * shield of the catalogue if the purse buys none.
 */
export const isAlwaysShielded = ({ shieldChance }: Outfit): boolean => shieldChance >= 1;

export function buyShield(outfit: Outfit, buyer: Buyer): ItemTemplate | null {
  const { shieldChance, shieldChancePerTier } = outfit;
  const { purse } = buyer;
  const choices = worth(commonShields, purse);
  if (isAlwaysShielded(outfit)) return buy(choices, purse, buyer) ?? shieldTemplates[0]!;
  // A base chance of 0 draws no random number, and the tier can't raise it.
  return shieldChance > 0 && happens(buyer, shieldChance, shieldChancePerTier) ? buy(choices, purse, buyer) : null;
}

interface PieceWish {
  readonly budget: number;
  /** The least value of the piece, even beyond the budget. Above 0, the enemy always gets one. */
  readonly demanded: number;
  /**
   * Narrows the choice from below but, unlike `demanded`, doesn't raise the cap.
   */
  readonly least?: number;
  readonly chance: number;
  readonly chancePerTier: number;
}

/** Armour or a helmet. */
export function buyPiece(wares: readonly ItemTemplate[], wish: PieceWish, buyer: Buyer): ItemTemplate | null {
  const { budget, demanded, least = 0, chance, chancePerTier } = wish;
  // With a purse of 100 and a budget of 80.5 the cap is 80; a demanded value of 120 lifts it to
  // 120, beyond the purse.
  const cap = Math.max(demanded, Math.min(buyer.purse, Math.floor(budget)));
  const choices = worth(wares, cap, Math.max(demanded, least));
  const isBought = choices.length > 0 && (demanded > 0 || happens(buyer, chance, chancePerTier));
  // The cap stands in for the purse, so the spend ratio applies to this piece's budget and not to
  // all the money.
  return isBought ? buy(choices, cap, buyer) : null;
}

/** The most valuable weapon within the smaller budget for a second one. */
export function chooseBackupWeapon({ aiType }: Outfit, { purse, rng }: Buyer): ItemTemplate | null {
  const rule = backupWeaponRules.get(aiType);
  // Chances of 0 and 1 are settled without a draw.
  if (!rule || rule.backupChance === 0 || (rule.backupChance < 1 && rng() >= rule.backupChance)) return null;
  // With a ratio of 0.3 and a minimum of 50, a purse of 100 gives 50 and a purse of 40 gives 40.
  const budget = Math.min(purse, Math.max(rule.backupBudgetMin, Math.floor(purse * rule.backupBudgetRatio)));
  const isListed = isOf(...(rule.backupWeaponClasses as WeaponClass[]));
  const choices = worth(commonWeapons, budget).filter((weapon) => isListed(weapon) && isWieldedClose(weapon));
  // Equal values are settled by id, so the result doesn't depend on the order of the catalogue.
  return [...choices].sort((a, b) => b.value - a.value || compareTexts(a.id, b.id))[0] ?? null;
}
