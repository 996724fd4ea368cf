import { wastedGemEffectsIfEquipped } from '../crafting/gems';
import { canEquipInSlot, equipmentSlotKeys } from '../data/items/labels';
import { withoutInventoryItems } from '../data/items/ownedItems';
import type { EquipmentSlot, ItemInstance } from '../data/items/types';
import { firstRefusal, refuse } from '../data/refusals';
import { replaceMember, requireMember } from '../people/members';
import { addItemWithUniqueId } from '../people/partyItems';
import type { Mercenary } from '../people/types';
import type { Party } from '../world/types';

/* Gear goes from the wagon onto a member or into his bag, and back. The wagon takes back what comes off even when it is full. */

/** Where a piece belongs when the player doesn't say; undefined for what nobody wears. */
export const naturalSlotOf = (item: ItemInstance): EquipmentSlot | undefined =>
  equipmentSlotKeys.find((slot) => canEquipInSlot({ type: item.type }, slot));

export const equipRefusal = (member: Mercenary, slot: EquipmentSlot, item: ItemInstance): string | undefined =>
  firstRefusal([
    [slot === 'offHand' && member.equipment.mainHand?.twoHanded === true, '主手持双手武器，腾不出副手'],
    [!canEquipInSlot(item, slot, member), '此物不能放在这里'],
  ]);

/** To be asked before a piece is put on whose gems would partly do nothing. */
export function gemOverflowQuestion(member: Mercenary, slot: EquipmentSlot, item: ItemInstance): string | undefined {
  if (slot !== 'mainHand' && slot !== 'armor' && slot !== 'helmet') return undefined;
  const wasted = wastedGemEffectsIfEquipped(member, slot, item);
  if (wasted.length === 0) return undefined;
  const lines = wasted.map(
    ({ effect, raw, wasted: surplus }) => `${effect.name}将累计到${raw}，累计生效上限${effect.cap}，超出${surplus}点不生效`,
  );
  return ['装备后会有宝石效果超过累计生效上限：', ...lines, '', '仍要装备吗？'].join('\n');
}

type MaybeItem = ItemInstance | null | undefined;

export function stowGear(party: Party, items: readonly MaybeItem[]): Party {
  const inventory = items.reduce<readonly ItemInstance[]>(
    (stored, item) => (item ? addItemWithUniqueId(stored, item, party.mercenaries).inventory : stored),
    party.inventory,
  );
  return inventory === party.inventory ? party : { ...party, inventory };
}

function requireItem({ inventory }: Party, itemId: string): ItemInstance {
  const item = inventory.find(({ id }) => id === itemId);
  if (!item) throw new Error('该物品已不在背包中');
  return item;
}

/** Throws the refusal. A two-handed weapon also frees the other hand. */
export function equipItem(party: Party, memberId: string, slot: EquipmentSlot, itemId: string): Party {
  const member = requireMember(party, memberId);
  const item = requireItem(party, itemId);
  refuse(equipRefusal(member, slot, item));
  const { equipment } = member;
  const needsBothHands = slot === 'mainHand' && item.twoHanded === true;
  const changed = { ...equipment, ...(needsBothHands ? { offHand: null } : {}), [slot]: item };
  const worn = withoutInventoryItems(replaceMember(party, { ...member, equipment: changed }), [itemId]);
  return stowGear(worn, [equipment[slot], needsBothHands ? equipment.offHand : null]);
}

export function unequipSlot(party: Party, memberId: string, slot: EquipmentSlot): Party {
  const member = requireMember(party, memberId);
  const bare = { ...member, equipment: { ...member.equipment, [slot]: null } };
  return member.equipment[slot] ? stowGear(replaceMember(party, bare), [member.equipment[slot]]) : party;
}

/** A bag holds only gear that a fighter can change to during a battle. */
export const fitsBag = ({ type }: ItemInstance): boolean => type === 'WEAPON' || type === 'SHIELD' || type === 'NET';

const withBagPlace = (member: Mercenary, place: number, item: ItemInstance | null): Mercenary => ({
  ...member,
  bag: member.bag.with(place, item),
});

/** Throws when the piece doesn't fit a bag. */
export function putInBag(party: Party, memberId: string, place: number, itemId: string): Party {
  const member = requireMember(party, memberId);
  const item = requireItem(party, itemId);
  refuse(fitsBag(item) ? undefined : '背包只能放兵器、盾牌和网具');
  const packed = withoutInventoryItems(replaceMember(party, withBagPlace(member, place, item)), [itemId]);
  return stowGear(packed, [member.bag[place]]);
}

export function takeFromBag(party: Party, memberId: string, place: number): Party {
  const member = requireMember(party, memberId);
  const item = member.bag[place];
  return item ? stowGear(replaceMember(party, withBagPlace(member, place, null)), [item]) : party;
}
