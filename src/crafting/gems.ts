/*
 * Answers what a gem is worth, where it fits and what the gems on a wearer add up to, and words
 * all this for the player. Stored gems are measured against the current tables before they count,
 * so an old value in a save has no effect on the totals. Effects are summed over all items first
 * and capped afterwards. The tables are exported again from here, so other modules can import both
 * from one place.
 */
import { isRangedWeapon } from '../data/items/labels';
import type { Equipment, EquipmentSlot, GemInstance, GemQuality, ItemFacts, ItemInstance } from '../data/items/types';
import { remembered } from '../data/remember';
import {
  gemDefinitions,
  gemQualitiesById,
  gemsById,
  gemSlotRules,
  gemValuesByQuality,
  socketableTypes,
  type GemDefinition,
  type GemUnit,
} from './gemTables';

export * from './gemTables';

export const isSocketableItem = (item: Partial<ItemFacts> | null | undefined): boolean => socketableTypes.includes(item?.type);

/**
 * 0 stands for an unknown gem or quality; callers treat it as unusable.
 */
export const gemValue = (gemId: string, quality: GemQuality): number => gemValuesByQuality.get(gemId)?.[quality] ?? 0;

/** A gem worth what the table says today; null for one that the game no longer knows. */
export function normalizeGemInstance(gem: GemInstance | null | undefined): GemInstance | null {
  if (!gem || !gemsById.has(gem.gemId)) return null;
  const value = gemValue(gem.gemId, gem.qualityId);
  if (value <= 0) return null;
  // An unchanged gem is returned as the same object, and a changed one is a copy, so the stored
  // gem isn't edited.
  return value === gem.value ? gem : { ...gem, value };
}

/** Why the gem can't go into the item, in the player's words; null when it fits. */
export function gemFitRefusal(gemId: string, item: Partial<ItemFacts>): string | null {
  const rule = gemSlotRules.get(gemId);
  // A gem without a slot rule and an item that can't hold gems get the same answer.
  if (!rule || !item.type || !isSocketableItem(item)) return '该物品不能镶嵌宝石';
  if (!rule.equipmentSlots.includes(item.type)) return '不适用于这个装备部位';
  // Weapon modes concern weapons alone. Without this exit, an armour piece could be refused for
  // not being ranged.
  if (item.type !== 'WEAPON') return null;
  const ranged = isRangedWeapon(item);
  if (rule.weaponMode === 'MELEE' && ranged) return '斩将仅适用于近战武器';
  if (rule.weaponMode === 'RANGED' && !ranged) return '穿杨仅适用于弓、弩和投掷武器';
  // A weapon without a shield damage figure counts as 0 and is refused. The mode `ANY` passes all
  // three checks.
  if (rule.weaponMode === 'SHIELD_DAMAGE' && !((item.shieldDamage ?? 0) > 0)) return '裂盾仅适用于具有盾牌伤害的武器';
  return null;
}

export const gemFits = (gemId: string, item: Partial<ItemFacts>): boolean => gemFitRefusal(gemId, item) === null;

export interface GemEffectTotal {
  readonly effect: GemDefinition;
  readonly raw: number;
  /** What counts: no more than the effect's cap. */
  readonly effective: number;
  readonly wasted: number;
}

export type GemEffectTotals = ReadonlyMap<string, GemEffectTotal>;

type MaybeItem = ItemInstance | null | undefined;

/** The caps apply to the sum over all the given items. */
export function gemEffectTotalsOfItems(items: readonly MaybeItem[]): GemEffectTotals {
  // Keyed by effect type and not by gem id, so different gems with the same effect add up under
  // one cap.
  const raws = new Map<string, number>();
  for (const socketed of items.filter(isSocketableItem).flatMap((item) => item?.socketedGems ?? [])) {
    const gem = normalizeGemInstance(socketed);
    // A gem that normalises to null ends here and adds nothing.
    const effect = gem && gemsById.get(gem.gemId)?.effectType;
    if (effect) raws.set(effect, (raws.get(effect) ?? 0) + gem.value);
  }
  // Built from the definitions, so effects that nobody wears are present with 0, and the entries
  // follow display order.
  return new Map(
    gemDefinitions.map((effect) => {
      const raw = raws.get(effect.effectType) ?? 0;
      // Gems of 14 and 8 with a cap of 20 give raw 22, effective 20 and wasted 2.
      const effective = Math.min(raw, effect.cap);
      return [effect.effectType, { effect, raw, effective, wasted: raw - effective }];
    }),
  );
}

/**
 * Just these three slots are read; gems in any other slot add nothing. The result must depend on
 * the equipment alone, since that is all that `remembered` is handed.
 */
const totalsOfEquipment = remembered(({ mainHand, armor, helmet }: Equipment) =>
  gemEffectTotalsOfItems([mainHand, armor, helmet]),
);

interface Wearer {
  readonly equipment: Equipment;
}

export const getGemEffectTotals = (wearer: Wearer): GemEffectTotals => totalsOfEquipment(wearer.equipment);

/**
 * An effect type that no gem defines gives 0, so callers needn't check for it.
 */
export const getGemEffect = (wearer: Wearer, effectType: string): number =>
  getGemEffectTotals(wearer).get(effectType)?.effective ?? 0;

/** The gem effects that would exceed their cap if the item were put on, in display order. */
export const wastedGemEffectsIfEquipped = (wearer: Wearer, slot: EquipmentSlot, item: ItemInstance): GemEffectTotal[] =>
  [...getGemEffectTotals({ equipment: { ...wearer.equipment, [slot]: item } }).values()].filter(({ wasted }) => wasted > 0);

export interface GemStack {
  readonly gem: GemInstance;
  readonly count: number;
  readonly instanceIds: readonly string[];
}

/**
 * Gems stack when id, quality and value all agree; the same gem with a different stored value gets
 * a stack of its own. The first gem stands for its stack, and setting an existing key again keeps
 * its place, so stacks stay in order of first appearance.
 */
export function groupGemStacks(gems: readonly GemInstance[]): GemStack[] {
  const stacks = new Map<string, GemStack>();
  for (const gem of gems) {
    const kind = [gem.gemId, gem.qualityId, gem.value].join('|');
    const instanceIds = [...(stacks.get(kind)?.instanceIds ?? []), gem.id];
    stacks.set(kind, { gem: stacks.get(kind)?.gem ?? gem, count: instanceIds.length, instanceIds });
  }
  return [...stacks.values()];
}

export const sumStackCounts = (stacks: readonly GemStack[]): number => stacks.reduce((sum, { count }) => sum + count, 0);

const unitSuffixes: Readonly<Record<GemUnit, string>> = { FLAT: '', PERCENT: '%', PERCENTAGE_POINT: ' 百分点' };

export const formatGemEffectValue = (gemId: string, amount: number): string =>
  `+${amount}${unitSuffixes[gemsById.get(gemId)?.unit ?? 'FLAT']}`;

/**
 * An unknown gem gives an empty label, whereas `formatGemEffectValue` would write the bare number.
 */
export function gemCapLabel(gemId: string): string {
  const gem = gemsById.get(gemId);
  return gem ? formatGemEffectValue(gemId, gem.cap) : '';
}

/**
 * Falls back to the id, so a quality that is no longer in the table can still be shown.
 */
export const gemQualityName = (quality: string): string => gemQualitiesById.get(quality)?.name ?? quality;

export const gemDisplayName = ({ gemId, qualityId }: Pick<GemInstance, 'gemId' | 'qualityId'>): string =>
  `${gemQualityName(qualityId)}·${gemsById.get(gemId)?.name ?? gemId}`;

/** The names of all gems in these items; empty when there are none. */
export const socketedGemNames = (items: readonly MaybeItem[]): string =>
  groupGemStacks(items.flatMap((item) => item?.socketedGems?.filter((gem) => gem !== null) ?? []))
    .map(({ gem, count }) => gemDisplayName(gem) + (count > 1 ? ` x${count}` : ''))
    .join('、');

/**
 * `ANY` is left out on purpose of the lookup in `gemSlotLabel`, which then lists the equipment
 * slots instead.
 */
const modeLabels: Readonly<Record<string, string>> = {
  MELEE: '近战武器',
  RANGED: '弓、弩、投掷武器',
  SHIELD_DAMAGE: '具有盾牌伤害的武器',
};
const slotLabels: Readonly<Record<string, string>> = { WEAPON: '武器', ARMOR: '护甲', HELMET: '头盔' };

export function gemSlotLabel(gemId: string): string {
  const rule = gemSlotRules.get(gemId);
  if (!rule) return '不可镶嵌';
  // A weapon mode replaces the whole slot list: a ranged gem reads as bows, crossbows and throwing
  // weapons, not as weapons in general.
  return modeLabels[rule.weaponMode] ?? rule.equipmentSlots.map((slot) => slotLabels[slot] ?? slot).join('、');
}
