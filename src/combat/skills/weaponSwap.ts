/*
 * Swaps a weapon, shield or net from the bag into its hand and puts what that hand held into the
 * same bag place. `swapFromBag` works out the new equipment and bag without changing the unit.
 * `refusal` calls it as a trial, and `perform` calls it again on the current unit, counting on a
 * result that is not null.
 */
import type { ItemInstance } from '../../data/items/types';
import { setEquipmentAdjustFatigue } from '../../people/mercenary';
import { apShortageText, weaponSwapSlot } from '../engine/services';
import { payFor } from '../engine/units';
import { isFreeQuickHandsSwap } from '../rules/abilityCosts';
import { crossbowLoadedAfterSwap, isCrossbowLoaded } from '../rules/crossbow';
import { bannerFlagsOf } from '../rules/equipmentEffects';
import type { CombatUnit } from '../types';
import type { Skill } from './skill';

const isOffHand = ({ type }: ItemInstance): boolean => type === 'SHIELD' || type === 'NET';

/**
 * A null place, an empty place and a piece that fits neither hand all give null, so callers need
 * only one check.
 */
const itemToSwap = (unit: CombatUnit, place: number | null): ItemInstance | null => {
  const item = place === null ? null : unit.bag[place];
  return item && (item.type === 'WEAPON' || isOffHand(item)) ? item : null;
};

/** Takes a piece from the bag into the hand it is made for. Null when a hand that has to be freed finds no room in the bag. */
function swapFromBag(unit: CombatUnit, place: number): Pick<CombatUnit, 'equipment' | 'bag'> | null {
  const { equipment, bag } = unit;
  const item = itemToSwap(unit, place);
  if (!item) return null;
  if (isOffHand(item)) return { equipment: { ...equipment, offHand: item }, bag: bag.with(place, equipment.offHand) };
  const swapped = { equipment: { ...equipment, mainHand: item }, bag: bag.with(place, equipment.mainHand) };
  if (!item.twoHanded || !equipment.offHand) return swapped;
  // This searches the bag as it was before the swap, where `place` still holds the incoming
  // weapon, so the result is a different place or -1.
  const emptyPlace = bag.findIndex((packed) => !packed);
  // In a full bag the off-hand piece can still take `place` if the main hand was empty, since
  // nothing was laid there. With the two-hander at 2 and no main weapon, `emptyPlace` is -1 and
  // `room` is 2. With a sword in the main hand, `room` stays -1 and the swap fails.
  const room = emptyPlace < 0 && !equipment.mainHand ? place : emptyPlace;
  if (room < 0) return null;
  return { equipment: { ...swapped.equipment, offHand: null }, bag: swapped.bag.with(room, equipment.offHand) };
}

export const weaponSwap: Skill = {
  refusal: ({ unit, ability, apCost }) => {
    const place = weaponSwapSlot(ability);
    const item = itemToSwap(unit, place);
    if (!item) return `🔀 ${unit.name} 的背包该格已空，无法切换。`;
    if (isOffHand(item) && unit.equipment.mainHand?.twoHanded) return '双手武器无法同时使用副手装备。';
    if (unit.currentAP < apCost) return apShortageText({ name: ability.name, apCost }, unit);
    return swapFromBag(unit, place!) ? null : `🔀 ${unit.name} 的背包已满，放不下副手装备。`;
  },
  perform: ({ battle, unit, ability, apCost, fatigueCost, isComputers }) => {
    const place = weaponSwapSlot(ability)!;
    const isFree = isFreeQuickHandsSwap(unit, ability);
    // Whether the crossbow is loaded is asked of `current`, the unit before the swap, while the
    // banner flags come from the new equipment.
    battle.changeUnit(unit.id, (current) => {
      const { equipment, bag } = swapFromBag(current, place)!;
      const rearmed = setEquipmentAdjustFatigue({ ...current, bag }, equipment);
      return {
        ...payFor(rearmed, apCost, fatigueCost),
        ...bannerFlagsOf(equipment),
        crossbowLoaded: crossbowLoadedAfterSwap(equipment.mainHand, isCrossbowLoaded(current)),
        freeSwapUsed: current.freeSwapUsed || isFree,
        isShieldWall: false,
        isHalberdWall: false,
        isRiposte: false,
      };
    });
    const price = isFree ? '利手·免费' : `${apCost}行动点`;
    // `unit` was read before the swap, so its bag still holds the incoming piece at `place`.
    const line = `🔀 ${unit.name} 切换到「${unit.bag[place]!.name}」`;
    battle.log(isComputers ? `${line}。` : `${line}！（${price}）`, 'skill');
    battle.tell({ type: 'sound', id: 'skill_swap_weapon' });
  },
};
