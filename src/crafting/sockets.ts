import type { GemInstance, ItemInstance, ItemType, Rarity, SocketSource } from '../data/items/types';
import { clamp } from '../data/numbers';
import type { RandomSource } from '../data/random';
import { gemEffectTotalsOfItems, gemFits, getGemParam, isSocketableItem, normalizeGemInstance, socketWeightsFor } from './gems';

const MAX_SOCKETS = 3;

export function rollSocketCount(source: SocketSource, rarity: Rarity | undefined, rng: RandomSource): number {
  const weights = socketWeightsFor(source, rarity);
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  if (total <= 0) return 0;
  let rest = clamp(rng(), 0, 0.999999999) * total;
  return Math.max(
    0,
    weights.findIndex((weight) => (rest -= weight) < 0),
  );
}

const minimumSocketCount = (source: SocketSource, rarity: Rarity | undefined): number =>
  Math.max(
    0,
    socketWeightsFor(source, rarity).findIndex((weight) => weight > 0),
  );

/** A stored count is kept within bounds and never rolled again, so the source is drawn from only once in an item's life. */
function socketCountOf(item: ItemInstance, source: SocketSource, rng: RandomSource): number {
  if (item.socketCount === undefined) return rollSocketCount(source, item.rarity, rng);
  return clamp(item.socketCount, minimumSocketCount(source, item.rarity), MAX_SOCKETS);
}

/** The gems by socket. Those that no longer fit, or lost their socket, are gone. */
export function gemsInSockets(item: ItemInstance, count: number): (GemInstance | null)[] {
  return Array.from({ length: count }, (_, socket) => {
    const gem = normalizeGemInstance(item.socketedGems?.[socket]);
    return gem && gemFits(gem.gemId, item) ? gem : null;
  });
}

/** Gives a new item its sockets. An old one keeps its own; its gems and its value follow the present tables. */
export function assignSockets(item: ItemInstance, source: SocketSource, rng: RandomSource = Math.random): ItemInstance {
  if (!isSocketableItem(item)) return item;
  const socketCount = socketCountOf(item, source, rng);
  const socketBaseValue = Math.max(0, item.socketBaseValue ?? item.value ?? 0);
  const surcharge = (socketCount * getGemParam('socketValuePctPerSlot', 10)) / 100;
  return applyDurabilityGems({
    ...item,
    socketCount,
    socketedGems: gemsInSockets(item, socketCount),
    socketSource: item.socketSource ?? source,
    socketBaseValue,
    socketBaseMaxDurability: baseMaxDurability(item),
    value: Math.round(socketBaseValue * (1 + surcharge)),
  });
}

/** Forged pieces have more sockets. They are known by their blueprint's id, which they never lose. */
export const socketSourceOf = (item: Pick<ItemInstance, 'forgedFromBlueprintId'>): SocketSource =>
  item.forgedFromBlueprintId ? 'FORGED' : 'DROPPED';

const durabilityEffects: Partial<Record<ItemType, string>> = {
  WEAPON: 'weaponDurabilityPct',
  ARMOR: 'bodyDurabilityPct',
  HELMET: 'helmetDurabilityPct',
};

const baseMaxDurability = (item: ItemInstance): number =>
  Math.max(1, Math.floor(item.socketBaseMaxDurability ?? item.maxDurability ?? 1));

export function applyDurabilityGems(item: ItemInstance): ItemInstance {
  const effect = durabilityEffects[item.type];
  if (!effect) return item;
  const socketBaseMaxDurability = baseMaxDurability(item);
  const bonus = gemEffectTotalsOfItems([item]).get(effect)?.effective ?? 0;
  const maxDurability = Math.max(1, Math.round(socketBaseMaxDurability * (1 + bonus / 100)));
  return { ...item, socketBaseMaxDurability, maxDurability, durability: clamp(item.durability, 0, maxDurability) };
}

/** For blows that lower the maximum durability for good. */
export function reduceMaxDurability(item: ItemInstance, amount: number): ItemInstance {
  const loss = Math.max(0, Math.floor(amount));
  if (isSocketableItem(item)) {
    return applyDurabilityGems({ ...item, socketBaseMaxDurability: Math.max(1, baseMaxDurability(item) - loss) });
  }
  const maxDurability = Math.max(1, item.maxDurability - loss);
  return { ...item, maxDurability, durability: Math.min(item.durability, maxDurability) };
}
