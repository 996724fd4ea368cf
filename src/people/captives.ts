/*
 * Turns beaten enemies into items that carry a whole person, and later turns such an item back
 * into a member of the band. takeCaptives rolls a number, draws that many enemies by weight and
 * lets buildCaptiveItem generate, adjust, strip and price a person for each. Because the finished
 * Mercenary travels inside the item, recruiting only takes the item out of the inventory and
 * enlists him. A recruitment or release that can't go ahead returns the given party with an error.
 */
import type { CombatUnit } from '../combat/types';
import { backgroundsById, enemyBackgroundsById } from '../data/backgrounds';
import { createGenerationContext, type GenerationContext } from '../data/ids';
import { emptyBag, emptyEquipment } from '../data/items/labels';
import { withoutInventoryItems } from '../data/items/ownedItems';
import type { ItemInstance, Rarity } from '../data/items/types';
import { clamp } from '../data/numbers';
import { pickWeighted, type RandomSource } from '../data/random';
import type { Party } from '../world/types';
import {
  captiveBackgroundMappings,
  captiveCountChances,
  captiveSettings,
  captiveStatAdjustments,
  capturableUnitTypes,
} from './captiveTables';
import { enlist } from './enlist';
import { generateMercenary } from './generation';
import { applyStatDelta, getValuationStat } from './mercenary';
import { isRosterFull } from './roster';
import type { CaptiveInfo, CaptiveStatAdjustment, Mercenary } from './types';
import { getMercenarySellValue } from './wages';

/* A beaten enemy, carried as an item until he is taken into the band, let go or sold. */

/** Only a band of one origin takes captives. */
const isCaptiveOrigin = (originId?: string): boolean => Boolean(originId) && originId === captiveSettings.originId;

const isCapturableUnit = ({ unitType = '' }: CombatUnit): boolean => capturableUnitTypes.has(unitType.trim());

export function takeCaptives(
  enemies: readonly CombatUnit[],
  originId: string | undefined,
  rng: RandomSource = Math.random,
): ItemInstance[] {
  if (!isCaptiveOrigin(originId)) return [];
  // One context serves the whole battle, so all captives get their ids from the same factory and
  // their draws from the same source.
  const context = createGenerationContext({ rng });
  // The filter makes a new array, so removing candidates below leaves the caller's enemies alone.
  // The number is rolled from this list, so units that can't be captured don't raise it.
  const candidates = enemies.filter(isCapturableUnit);
  const captives: ItemInstance[] = [];
  for (let left = rollCaptiveCount(candidates.length, rng); left > 0; left--) {
    const taken = pickWeighted(candidates, captiveSourceWeight, rng);
    // The roll may ask for more captives than there are candidates; the loop then ends early with
    // those already taken.
    if (!taken) break;
    // Without this the same enemy could be drawn again and be captured twice.
    candidates.splice(candidates.indexOf(taken), 1);
    captives.push(buildCaptiveItem(taken, context));
  }
  return captives;
}

export function rollCaptiveCount(enemyCount: number, rng: RandomSource): number {
  const row = captiveCountChances.find(
    ({ minEnemyCount, maxEnemyCount }) => enemyCount >= minEnemyCount && enemyCount <= maxEnemyCount,
  );
  // Returns before the random source is used, so a count outside all rows costs no draw.
  if (!row) return 0;
  // Scales the draw to the sum of the weights. With weights 1, 2 and 1, a draw of 0.5 gives a roll
  // of 2, which is not below 1 but is below 3, so one captive.
  const roll = rng() * (row.none + row.one + row.two);
  if (roll < row.none) return 0;
  return roll < row.none + row.one ? 1 : Math.min(2, Math.floor(captiveSettings.maxCaptives));
}

/**
 * A negative or missing tier counts as 0; a tier of 3 adds three times the tier weight, and a boss
 * adds his bonus on top.
 */
const captiveSourceWeight = ({ spawnTier = 0, isBossUnit }: CombatUnit): number =>
  captiveSettings.sourceBaseWeight +
  Math.max(0, spawnTier) * captiveSettings.sourceTierWeight +
  (isBossUnit ? captiveSettings.sourceBossBonus : 0);

/**
 * A Map keeps the last value set for a key, so the reversal lets the first listed of several
 * backgrounds with the same name win.
 */
const enemyIdsByName = new Map([...enemyBackgroundsById.values()].reverse().map(({ id, name }) => [name, id]));

/**
 * A known id goes before the name; where neither is known the result is undefined, which only a
 * "*" row can match.
 */
const resolveEnemyBackgroundId = ({ backgroundId, background }: CombatUnit): string | undefined =>
  enemyBackgroundsById.has(backgroundId) ? backgroundId : enemyIdsByName.get(background);

const anyone = '*';

/** The background that an enemy gets as a captive. Of the rows that fit him, only those with the most conditions count. */
export function pickCaptiveBackground(unit: CombatUnit, rng: RandomSource): string {
  // Must stay in the same order as the keys below, since each key is compared with the fact at its
  // own position.
  const facts = [resolveEnemyBackgroundId(unit), unit.aiType, unit.unitType];
  const fitting = captiveBackgroundMappings
    .map((row) => ({ ...row, keys: [row.sourceBackgroundId, row.aiType, row.unitType] }))
    .filter(({ keys }) => keys.every((key, i) => key === anyone || key === facts[i]))
    .map((row) => ({ ...row, specificity: row.keys.filter((key) => key !== anyone).length }));
  // A row that names both background and AI type has 2 conditions and shuts out a row that names
  // only the AI type, however heavy that one is. Weights decide only among equals. If nothing
  // fits, the maximum is -Infinity, the list is empty, and the fallback below applies.
  const highest = Math.max(...fitting.map(({ specificity }) => specificity));
  const picked = pickWeighted(
    fitting.filter(({ specificity }) => specificity === highest),
    ({ weight }) => weight,
    rng,
  );
  return picked && backgroundsById.has(picked.targetBackgroundId) ? picked.targetBackgroundId : 'REFUGEE';
}

/** Carries over what the enemy was good or bad at to the newly generated person. */
export function applyCaptiveStatAdjustments(
  newcomer: Mercenary,
  source: CombatUnit,
): { readonly character: Mercenary; readonly adjustments: readonly CaptiveStatAdjustment[] } {
  // Rounds first and clamps afterwards: with a stat of 75, a baseline of 50 and a multiplier of
  // 0.1, 2.5 becomes 3, and a maxAdjust of 2 brings it down to 2. All values are read from the
  // enemy, so no row sees the effect of another.
  const adjustments = captiveStatAdjustments
    .map(({ targetStat, sourceStat, sourceBaseline, multiplier, minAdjust, maxAdjust }) => ({
      targetStat,
      sourceStat,
      value: clamp(Math.round((getValuationStat(source, sourceStat) - sourceBaseline) * multiplier), minAdjust, maxAdjust),
    }))
    .filter(({ value }) => value !== 0);
  const character = adjustments.reduce((person, { targetStat, value }) => applyStatDelta(person, targetStat, value), newcomer);
  return { character, adjustments };
}

export function buildCaptiveItem(unit: CombatUnit, context: GenerationContext = createGenerationContext()): ItemInstance {
  const { rng, idFactory } = context;
  const backgroundId = pickCaptiveBackground(unit, rng);
  const newcomer = generateMercenary(idFactory('captive-merc'), { backgroundId, rng });
  const { character: adjusted, adjustments } = applyCaptiveStatAdjustments(newcomer, unit);
  // Generated people may come with gear; it is taken off here so that a captive brings none into
  // the band.
  const character: Mercenary = { ...adjusted, equipment: emptyEquipment, bag: emptyBag };
  const captive: CaptiveInfo = {
    character,
    sourceName: unit.name,
    sourceBackgroundId: resolveEnemyBackgroundId(unit),
    sourceBackgroundName: unit.background,
    sourceAiType: unit.aiType ?? '',
    sourceUnitType: unit.unitType ?? '',
    sourceTier: unit.spawnTier ?? 0,
    sourceWasBoss: unit.isBossUnit === true,
    statAdjustments: adjustments,
  };
  // Priced after the adjustments, so the enemy's strengths and weaknesses count. The rarity is set
  // from this value once and does not follow later changes.
  const value = getMercenarySellValue(character);
  const durability = Math.max(1, Math.floor(captiveSettings.itemDurability));
  return {
    id: idFactory('captive'),
    templateId: 'captive',
    name: `俘虏-${character.name}`,
    type: 'CAPTIVE',
    value,
    weight: Math.max(0, captiveSettings.itemWeight),
    durability,
    maxDurability: durability,
    description: `一名战后被收押的败兵。收编后成为${character.background}，也可以在市集出售。`,
    rarity: captiveRarity(value),
    captive,
  };
}

/**
 * Both limits are inclusive: 399 is COMMON, 400 UNCOMMON and 800 RARE.
 */
function captiveRarity(value: number): Rarity {
  if (value >= 800) return 'RARE';
  return value >= 400 ? 'UNCOMMON' : 'COMMON';
}

export type CaptiveItem = ItemInstance & { readonly captive: CaptiveInfo };

/**
 * Asks for the person as well as the type, so an item marked CAPTIVE without a character sells at
 * its stored value and can't be recruited.
 */
export const isCaptiveItem = (item: ItemInstance | null | undefined): item is CaptiveItem =>
  item?.type === 'CAPTIVE' && Boolean(item.captive?.character);

/** A captive is worth what he can do today, not what the item said when it was made. */
export const itemSaleValue = (item: ItemInstance): number =>
  isCaptiveItem(item) ? getMercenarySellValue(item.captive.character) : item.value;

const findCaptive = (party: Party, itemId: string): CaptiveItem | undefined =>
  party.inventory.filter(isCaptiveItem).find(({ id }) => id === itemId);

/**
 * Each branch declares the other's field as undefined, so callers can read error on any result and
 * tell the two apart by it.
 */
export type RecruitCaptiveResult =
  | { readonly party: Party; readonly recruited: Mercenary; readonly error?: undefined }
  | { readonly party: Party; readonly recruited?: undefined; readonly error: string };

export function recruitCaptive(party: Party, itemId: string): RecruitCaptiveResult {
  const item = findCaptive(party, itemId);
  if (!item) return { party, error: '未找到俘虏' };
  // Checked before the item is removed, so a full band keeps its captive in the inventory.
  if (isRosterFull(party.mercenaries, party.maxRosterSize)) return { party, error: '随行人数已达上限' };
  // The item goes first and the person joins the party without it, so he is never in both places.
  // Enlisting may give him a new id, so use the returned member rather than the item's character.
  const { party: joined, member } = enlist(withoutInventoryItems(party, [itemId]), item.captive.character);
  return { party: joined, recruited: member };
}

export type ReleaseCaptiveResult =
  | { readonly party: Party; readonly released: true; readonly error?: undefined }
  | { readonly party: Party; readonly released?: undefined; readonly error: string };

/**
 * Looks for a captive first, so the id of any other item gives an error instead of throwing that
 * item away.
 */
export const releaseCaptive = (party: Party, itemId: string): ReleaseCaptiveResult =>
  findCaptive(party, itemId) ? { party: withoutInventoryItems(party, [itemId]), released: true } : { party, error: '未找到俘虏' };
