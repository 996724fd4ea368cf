import {
  equipItem,
  equipRefusal,
  gemOverflowQuestion,
  naturalSlotOf,
  putInBag,
  takeFromBag,
  unequipSlot,
} from '../../camp/equip';
import { findPartyItem, toggleItemLockInParty } from '../../data/items/ownedItems';
import type { EquipmentSlot, ItemInstance } from '../../data/items/types';
import { askPlayer } from '../../game/questions';
import { onTutorialEvent } from '../../game/tutorialEvents';
import { attempt, camp, member, party, show } from './campState';

/* What presses and drops do with the gear of the chosen member. */

export async function putOn(slot: EquipmentSlot, itemId: string): Promise<void> {
  const wearer = member();
  const item = findPartyItem(party(), itemId);
  if (!wearer || !item) return;
  const question = equipRefusal(wearer, slot, item) ? undefined : gemOverflowQuestion(wearer, slot, item);
  if (question && !(await askPlayer(question))) return;
  if (!attempt((band) => equipItem(band, wearer.id, slot, itemId))) return;
  show({ heldItemId: null, slot, detail: { id: itemId }, hovered: null });
  onTutorialEvent('EQUIP_ITEM');
}

/** Puts an item into the slot for its kind. Does nothing with items that can't be worn. */
export function putOnWhereItFits(item: ItemInstance): void {
  const slot = naturalSlotOf(item);
  if (slot) void putOn(slot, item.id);
}

/** The item that was just put into the stash. Its id may have changed on the way. */
const lastStowed = () => ({ id: party().inventory.at(-1)!.id });

/** Puts the picked item there. Without one, the first press shows the item in the slot and the second takes it off. */
export function pressSlot(slot: EquipmentSlot): void {
  const { heldItemId, slot: chosen } = camp();
  const wearer = member();
  const worn = wearer?.equipment[slot];
  if (heldItemId) return void putOn(slot, heldItemId);
  if (!wearer || !worn) return show({ slot });
  if (slot !== chosen) return show({ slot, detail: { id: worn.id }, hovered: null });
  if (attempt((band) => unequipSlot(band, wearer.id, slot))) show({ slot: null, detail: lastStowed(), hovered: null });
}

export function packInBag(place: number, itemId: string): void {
  const wearer = member();
  if (wearer && attempt((band) => putInBag(band, wearer.id, place, itemId)))
    show({ heldItemId: null, detail: { id: itemId }, hovered: null });
}

export function pressBag(place: number): void {
  const { heldItemId } = camp();
  const wearer = member();
  if (heldItemId) return packInBag(place, heldItemId);
  if (!wearer?.bag[place]) return;
  if (attempt((band) => takeFromBag(band, wearer.id, place))) show({ detail: lastStowed(), hovered: null });
}

export const toggleLock = ({ id }: ItemInstance): void => void attempt((band) => toggleItemLockInParty(band, id));
