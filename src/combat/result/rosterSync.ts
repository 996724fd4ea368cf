import { equipmentSlotKeys } from '../../data/items/labels';
import type { Equipment, ItemInstance } from '../../data/items/types';
import { itemsOfMember } from '../../people/partyItems';
import type { Mercenary } from '../../people/types';
import type { CombatUnit } from '../types';
import { hasFallen } from './fates';

/* Writes what a battle did to its survivors back to the members of the band. */

type Worn = ReadonlyMap<string, ItemInstance>;

/** By id, and by template for pieces with another id. Nets only by id, because one that was thrown is gone. */
function indexMemberEquipment(unit: CombatUnit): Worn {
  const worn = new Map<string, ItemInstance>();
  for (const item of itemsOfMember(unit)) {
    worn.set(item.id, item);
    if (item.templateId && item.type !== 'NET') worn.set(item.templateId, item);
  }
  return worn;
}

/** The member keeps his piece and takes over its wear. A net that was thrown, lost or torn is gone. */
function syncItemFromCombat(item: ItemInstance | null, worn: Worn): ItemInstance | null {
  if (!item) return null;
  const isNet = item.type === 'NET';
  const match = worn.get(item.id) ?? (isNet ? undefined : worn.get(item.templateId ?? ''));
  if (isNet && (!match || match.durability <= 0)) return null;
  if (!match) return item;
  const { durability, maxDurability, socketBaseMaxDurability } = match;
  return { ...item, durability, maxDurability, socketBaseMaxDurability };
}

function syncMercenaryFromCombat(member: Mercenary, unit: CombatUnit): Mercenary {
  const worn = indexMemberEquipment(unit);
  const equipment = equipmentSlotKeys.map((slot) => [slot, syncItemFromCombat(member.equipment[slot], worn)]);
  return {
    ...member,
    hp: Math.min(member.maxHp, unit.hp),
    fatigue: 0,
    temporaryInjuries: unit.temporaryInjuries ?? [],
    preparedMeal: unit.preparedMeal,
    // The perk makes one repair cheaper after each battle.
    backgroundCraftReady: unit.perks.includes('bg_craft_save') || member.backgroundCraftReady,
    equipment: Object.fromEntries(equipment) as Equipment,
    bag: member.bag.map((item) => syncItemFromCombat(item, worn)),
  };
}

/** The fallen stay as they were until the result is closed. */
export function syncRoster(roster: readonly Mercenary[], playerUnits: readonly CombatUnit[]): readonly Mercenary[] {
  const living = new Map(playerUnits.filter((unit) => !hasFallen(unit)).map((unit) => [unit.id, unit]));
  return roster.map((member) => {
    const unit = living.get(member.id);
    return unit ? syncMercenaryFromCombat(member, unit) : member;
  });
}
