import { affixesById } from '../data/items/affixes';
import type { ItemInstance } from '../data/items/types';
import type { Party } from '../world/types';
import { itemsOfMember } from './partyItems';

/** Every affix on gear that the band has ever owned. A piece's main affix is part of its blueprint and doesn't count. */
export function collectDiscoveredAffixIds({
  discoveredAffixIds = [],
  inventory,
  mercenaries,
}: Pick<Party, 'discoveredAffixIds' | 'inventory' | 'mercenaries'>): readonly string[] {
  const owned: readonly ItemInstance[] = [...inventory, ...mercenaries.flatMap(itemsOfMember)];
  const ids = owned.flatMap(({ affixes = [] }) => affixes.map(({ id }) => id));
  return [...new Set([...discoveredAffixIds.filter((id) => affixesById.has(id)), ...ids])];
}
