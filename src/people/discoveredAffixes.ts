import { affixesById } from '../data/items/affixes';
import { itemsOfParty } from '../data/items/ownedItems';
import type { Party } from '../world/types';

/** Every affix on gear that the band has ever owned. A piece's main affix is part of its blueprint and doesn't count. */
export function collectDiscoveredAffixIds(
  party: Pick<Party, 'discoveredAffixIds' | 'inventory' | 'mercenaries'>,
): readonly string[] {
  const known = (party.discoveredAffixIds ?? []).filter((id) => affixesById.has(id));
  const owned = itemsOfParty(party).flatMap(({ affixes = [] }) => affixes.map(({ id }) => id));
  return [...new Set([...known, ...owned])];
}
