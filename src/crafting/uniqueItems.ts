/*
 * Picks unique pieces by weight for markets and champions, and rolls the affixes of two kinds that
 * exclude each other: camp treasures and the loot of ordinary foes. A new piece goes from the
 * candidates through the weighted pick to `instantiateUniqueDrop`, which adds affixes and then
 * sockets. The `ensure` functions deal with pieces that already exist and seed their own source
 * from rule version, template and id. Each roll writes `affixSource`, by which the piece's kind is
 * known later. A piece that needs no roll comes back as the same object.
 */
import { affixesById, affixRulesByItemType, enemyLootAffixRulesByItemType, type AffixRule } from '../data/items/affixes';
import { equipmentTemplatesById, isPlayerObtainable, isWarBanner } from '../data/items/catalogue';
import { cityType } from '../data/items/fields';
import { weaponSuitsAiType } from '../data/items/labels';
import { isEquipmentItem } from '../data/items/locks';
import type { ItemInstance, ItemTemplate } from '../data/items/types';
import { createSeededRandom, fnv1aHash, pickWeighted, type RandomSource } from '../data/random';
import { integer, list, number, readTable, text } from '../data/table/schema';
import type { City } from '../world/types';
import { rollAffixesWithGuarantee } from './affixes';
import { instanceFromTemplate } from './itemInstances';
import { assignSockets } from './sockets';

/* One-of-a-kind pieces: who may carry or sell them, and the bonuses they bear. */

const atLeastZero = number(0, { min: 0 });

/**
 * A weight of 0 keeps the piece from that purpose. An empty `championAITypes` admits every AI
 * type.
 */
const uniqueItemRules = readTable(
  'unique_item_rules',
  {
    itemId: text(),
    marketWeight: atLeastZero,
    championWeight: atLeastZero,
    marketBaseBuyPrice: atLeastZero,
    championAITypes: list(),
  },
  ['itemId'],
);

export type UniqueItemRule = (typeof uniqueItemRules)[number];

/** The treasures of the legendary camps are the pieces that have a rule. */
const legendaryCampIds: ReadonlySet<string> = new Set(uniqueItemRules.map(({ itemId }) => itemId));

/** Loot of ordinary foes; the prefix of its id marks the pieces of older saves. */
export function isEnemyLootUnique(item: ItemInstance): boolean {
  // A stored camp source rules the piece out, even if its id starts with `loot-`.
  const mayBe =
    item.rarity === 'UNIQUE' &&
    !item.forgedFromBlueprintId &&
    item.affixSource !== 'LEGENDARY_CAMP' &&
    enemyLootAffixRulesByItemType.has(item.type);
  // An id such as `loot-sword-1` counts, while `loot-unique-1` needs the stored source to be taken
  // for loot.
  const isOldLoot = item.id.startsWith('loot-') && !item.id.startsWith('loot-unique-');
  return mayBe && (item.affixSource === 'ENEMY_LOOT' || isOldLoot);
}

/**
 * The guaranteed number comes even if every roll against `successChance` fails.
 */
const rollFor = (rule: AffixRule, rng: RandomSource) =>
  rollAffixesWithGuarantee(rule, rule.guaranteedAffixCount, rng, rule.successChance);

/** Once there, the affixes of such a piece are never rolled again. */
export function applyEnemyLootAffixes(item: ItemInstance, rng: RandomSource): ItemInstance {
  const rule = enemyLootAffixRulesByItemType.get(item.type);
  // A main affix alone is enough to leave the piece untouched.
  const hasAffixes = Boolean(item.mainAffix) || (item.affixes ?? []).length > 0;
  if (!rule || hasAffixes || !isEnemyLootUnique(item)) return item;
  return { ...item, affixes: rollFor(rule, rng), affixSource: 'ENEMY_LOOT', enemyLootAffixRuleVersion: rule.version };
}

/** The same piece gets the same affixes on every load. */
const seededBy = (...parts: (string | number)[]): RandomSource => createSeededRandom(fnv1aHash(parts.join('|')));

/**
 * A newer rule version does not roll these again, unlike those of the camps: it only changes the
 * seed for pieces that have no affixes yet. The fallback of 1 has no effect, as a type without a
 * rule is returned unchanged.
 */
export function ensureEnemyLootAffixes(item: ItemInstance): ItemInstance {
  const version = enemyLootAffixRulesByItemType.get(item.type)?.version ?? 1;
  return applyEnemyLootAffixes(item, seededBy(`enemy-loot-affix-v${version}`, item.templateId ?? '', item.id));
}

/**
 * The template id is tried first, so a piece is still known after its own id has changed. The own
 * id helps where the item carries the table's id itself.
 */
const campUniqueId = ({ templateId, id }: ItemInstance): string | undefined =>
  [templateId, id].find((candidate) => candidate !== undefined && legendaryCampIds.has(candidate));

/**
 * A forged piece or ordinary loot may share the template of a treasure, yet it is not one.
 */
export const isLegendaryCampUnique = (item: ItemInstance): boolean =>
  campUniqueId(item) !== undefined && !item.forgedFromBlueprintId && !isEnemyLootUnique(item);

/** Replaces whatever affixes the piece has. */
function applyLegendaryCampAffixes(item: ItemInstance, rng: RandomSource): ItemInstance {
  const rule = affixRulesByItemType.get(item.type);
  if (!rule || !isLegendaryCampUnique(item)) return item;
  // The main affix has to go. `isLegendaryCampAffixCurrent` accepts none, so a piece that kept it
  // would be rolled again on every load.
  const { mainAffix: _replaced, ...rest } = item;
  return { ...rest, affixes: rollFor(rule, rng), affixSource: 'LEGENDARY_CAMP', legendaryAffixRuleVersion: rule.version };
}

/**
 * The version alone is not enough: a wrong number of affixes, a duplicate or a tag outside the
 * rule also makes the piece out of date.
 */
export function isLegendaryCampAffixCurrent(item: ItemInstance, rule: AffixRule): boolean {
  const affixes = item.affixes ?? [];
  return (
    item.affixSource === 'LEGENDARY_CAMP' &&
    item.legendaryAffixRuleVersion === rule.version &&
    !item.mainAffix &&
    affixes.length >= rule.guaranteedAffixCount &&
    affixes.length <= rule.affixCount &&
    new Set(affixes.map(({ id }) => id)).size === affixes.length &&
    affixes.every(({ id }) => rule.affixTags.includes(affixesById.get(id)?.tag ?? ''))
  );
}

/** A newer rule rolls the affixes of every such piece again. */
export function ensureLegendaryCampAffixes(item: ItemInstance): ItemInstance {
  const rule = affixRulesByItemType.get(item.type);
  const campId = campUniqueId(item);
  // Forged pieces and ordinary loot can get past this line, but `applyLegendaryCampAffixes`
  // returns them as they are.
  if (!rule || !campId || isLegendaryCampAffixCurrent(item, rule)) return item;
  // With the version in the seed, a newer rule brings a new draw, which then stays the same on
  // each load.
  return applyLegendaryCampAffixes(item, seededBy(`legendary-camp-affix-v${rule.version}`, campId, item.id));
}

export interface UniqueItemCandidate {
  readonly template: ItemTemplate;
  readonly rule: UniqueItemRule;
  /**
   * The market or the champion weight of the rule, depending on the purpose, and above zero.
   */
  readonly weight: number;
}

const canBeGiven = (template: ItemTemplate): boolean =>
  isEquipmentItem(template) && template.rarity === 'UNIQUE' && isPlayerObtainable(template) && !isWarBanner(template);

/**
 * The AI type must be on the rule's list, if there is one. A weapon must also suit that type,
 * while armour and helmets depend on the list alone.
 */
const suitsChampion = (template: ItemTemplate, { championAITypes }: UniqueItemRule, aiType = ''): boolean =>
  (championAITypes.length === 0 || championAITypes.includes(aiType)) &&
  (template.type !== 'WEAPON' || weaponSuitsAiType(aiType, template));

/**
 * Rules whose item is not in the catalogue are passed over. The AI type plays no part for a
 * market.
 */
export function uniqueItemCandidates(purpose: 'MARKET' | 'CHAMPION', aiType?: string): UniqueItemCandidate[] {
  return uniqueItemRules.flatMap((rule) => {
    const template = equipmentTemplatesById.get(rule.itemId);
    const weight = purpose === 'MARKET' ? rule.marketWeight : rule.championWeight;
    if (!template || weight <= 0 || !canBeGiven(template)) return [];
    return purpose === 'MARKET' || suitsChampion(template, rule, aiType) ? [{ template, rule, weight }] : [];
  });
}

/**
 * The result can be null, at which `rollMarketUniqueItems` stops.
 */
export const pickUniqueItemRule = (
  purpose: 'MARKET' | 'CHAMPION',
  rng: RandomSource,
  aiType?: string,
): UniqueItemCandidate | null => pickWeighted(uniqueItemCandidates(purpose, aiType), ({ weight }) => weight, rng);

/**
 * Affixes are drawn before sockets from the same source, so swapping the two would give another
 * piece for the same seed. A template without a camp rule gets sockets but no affixes.
 */
export function instantiateUniqueDrop(template: ItemTemplate, id: string, rng: RandomSource): ItemInstance {
  const fresh = { ...instanceFromTemplate(template, id), durability: template.maxDurability };
  return assignSockets(applyLegendaryCampAffixes(fresh, rng), 'DROPPED', rng);
}

const marketChances = new Map(
  readTable('market_unique_chances', {
    cityType,
    chance: number(0, { min: 0, max: 1 }),
    maxCount: integer(0, { min: 0 }),
  }).map((row) => [row.cityType, row]),
);

export function rollMarketUniqueItems(cityType: City['type'], rng: RandomSource = Math.random): ItemInstance[] {
  // The parameter hides the imported `cityType` here. A city type without a row gets 0 for both
  // and so no pieces.
  const { chance = 0, maxCount = 0 } = marketChances.get(cityType) ?? {};
  // One draw decides for the whole lot, not for each piece. A draw equal to the chance fails: at
  // 0.02 a draw of 0.02 gives nothing and 0.01 passes. Nothing is drawn where chance or count is
  // 0.
  if (maxCount <= 0 || chance <= 0 || rng() >= chance) return [];
  const items: ItemInstance[] = [];
  for (let index = 0; index < maxCount; index++) {
    const picked = pickUniqueItemRule('MARKET', rng);
    if (!picked) break;
    const { template, rule } = picked;
    // The index separates pieces made within the same millisecond. `slice` cuts off the leading
    // `0.` and keeps up to eight characters. This draw comes before those for affixes and sockets,
    // so leaving it out would change them.
    const id = ['market-unique', template.id, Date.now(), index, rng().toString(36).slice(2, 10)].join('-');
    items.push({ ...instantiateUniqueDrop(template, id, rng), marketBaseBuyPrice: rule.marketBaseBuyPrice });
  }
  return items;
}
