/*
 * Keeps track of which loot is taken and how much room that leaves. The selection is a set of
 * indexes into `loot`, so the caller must keep that list unchanged; chosen items and used room are
 * derived from it on each render.
 */
import { useMemo, useState } from 'react';
import { returnedEquipment } from '../../combat/result/battleResult';
import { selectLootWithinCapacity } from '../../combat/result/equipmentDrops';
import type { BattleResult } from '../../combat/result/types';
import type { ItemInstance } from '../../data/items/types';
import { getInventoryCapacity, inventorySlotsAfterAdding } from '../../people/inventory';
import type { Party } from '../../world/types';

export interface LootSelection {
  readonly chosen: readonly ItemInstance[];
  /**
   * Counts the stash and the returned gear too, not just the chosen loot.
   */
  readonly used: number;
  readonly capacity: number;
  readonly isChosen: (index: number) => boolean;
  readonly hasRoomFor: (index: number) => boolean;
  readonly toggle: (index: number) => void;
  readonly takeAll: () => void;
  readonly leaveAll: () => void;
}

/** The player's choice of loot. The gear of fallen members returns to the stash first, so its room counts as taken. */
export function useLootChoice(loot: readonly ItemInstance[], party: Party, result: BattleResult): LootSelection {
  // Kept between renders so that `all` below isn't worked out again for every toggle.
  const stowed = useMemo(() => [...party.inventory, ...returnedEquipment(result)], [party.inventory, result]);
  const capacity = getInventoryCapacity(party);
  const all = useMemo(() => selectLootWithinCapacity(loot, stowed, capacity), [loot, stowed, capacity]);
  // Starts with everything that was selected to fit. Later changes of `all` don't touch the
  // player's choice.
  const [selected, setSelected] = useState(all);

  const chosen = loot.filter((_, index) => selected.has(index));
  const hasRoomFor = (index: number): boolean => inventorySlotsAfterAdding(stowed, [...chosen, loot[index]!]) <= capacity;
  const toggle = (index: number): void => {
    // Builds a new set instead of changing the old one, since React would not notice a change in
    // place. Putting an item back needs no check; taking one without room does nothing.
    const others = [...selected].filter((other) => other !== index);
    if (selected.has(index)) setSelected(new Set(others));
    else if (hasRoomFor(index)) setSelected(new Set([...others, index]));
  };
  return {
    chosen,
    used: inventorySlotsAfterAdding(stowed, chosen),
    capacity,
    isChosen: (index) => selected.has(index),
    hasRoomFor,
    toggle,
    // Replaces the current choice with the initial selection; it doesn't add to what was picked by
    // hand.
    takeAll: () => setSelected(all),
    leaveAll: () => setSelected(new Set()),
  };
}
