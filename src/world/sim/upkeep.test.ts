/*
 * Checks what half a day of upkeep does to a band's food, morale, hit points, supplies and gear.
 * The helpers build the band and run the whole upkeep with a fixed random number, so the results
 * can be compared exactly.
 */
import { describe, expect, test } from 'vitest';
import { instanceFromTemplate } from '../../crafting/itemInstances';
import { equipmentTemplatesById } from '../../data/items/catalogue';
import { emptyEquipment } from '../../data/items/labels';
import type { ItemInstance } from '../../data/items/types';
import { makeMercenary } from '../../people/testPeople';
import type { Mercenary } from '../../people/types';
import type { Party } from '../types';
import { createCrisisManager, startCrisis } from './crises';
import { makeBand } from './testLife';
import { applyHalfDayUpkeep } from './upkeep';

const halfDay = (own: Partial<Party>, isEncamped = false, halfDays = 1) =>
  applyHalfDayUpkeep(makeBand(own), halfDays, isEncamped, () => 0);

const people = (count: number, own: Partial<Mercenary> = {}) =>
  Array.from({ length: count }, (_, place) => makeMercenary({ id: `m${place}`, ...own }));

describe('food', () => {
  const { crisisManager } = startCrisis(createCrisisManager(), 'DROUGHT', 'NORMAL', 1);

  // Each row starts with 20 food. Three members need 4.5, rounded up to 5, which leaves 15. Four
  // need 6, but 9 in the drought, and 3 with the origin's 0.5.
  test.each<[string, Partial<Party>, number]>([
    ['three members eat 1.5 each, rounded up', { mercenaries: people(3) }, 15],
    ['two thrifty cooks save no more than one', { mercenaries: people(2, { perks: ['bg_supply_save'] }) }, 18],
    ['members stationed in a stronghold eat nothing', { mercenaries: people(2, { stationedStrongholdId: 's' }) }, 20],
    ['in a drought everybody needs more', { mercenaries: people(4), crisisManager }, 11],
    ['an origin can lower it', { mercenaries: people(4), dailyFoodConsumptionMultiplier: 0.5 }, 17],
  ])('%s', (_, own, left) => {
    expect(halfDay({ food: 20, ...own }).food).toBe(left);
  });

  test('a band without enough of it loses morale and hit points', () => {
    // One member needs 1.5, rounded up to 2, which takes the last of the food. Nothing left counts
    // as starving, even though this meal was complete.
    const { food, moraleModifier, mercenaries } = halfDay({ food: 2, mercenaries: people(1, { hp: 30 }) });
    expect([food, moraleModifier, mercenaries[0]!.hp]).toEqual([0, -1, 28]);
  });
});

describe('repairs', () => {
  const worn = (id: string): ItemInstance => ({
    ...instanceFromTemplate(equipmentTemplatesById.get('w_sword_1')!, id),
    id,
    durability: 5,
    maxDurability: 40,
  });
  // Worn weapons in roster order, then the inventory in its own order, queued or not.
  const durabilities = ({ mercenaries, inventory }: Party) => [
    ...mercenaries.map(({ equipment }) => equipment.mainHand!.durability),
    ...inventory.map(({ durability }) => durability),
  ];
  const craftsman = { perks: ['bg_craft_save'], backgroundCraftReady: true };
  const swordsmen = (own: Partial<Mercenary> = {}) =>
    ['a', 'b'].map((id) => makeMercenary({ id, equipment: { ...emptyEquipment, mainHand: worn(id) }, ...own }));

  test('worn gear comes first, then the queue, as long as there are supplies', () => {
    const band = {
      repairSupplies: 10,
      mercenaries: swordsmen(),
      inventory: [worn('c'), worn('d')],
      inventoryRepairQueueItemIds: ['d', 'gone'],
    };
    const after = halfDay(band);
    // Each repair takes 3 supplies and gives 10 points, so a, b and the queued d leave 1 of 10.
    expect([...durabilities(after), after.repairSupplies]).toEqual([15, 15, 5, 15, 1]);
    // The id without an item is dropped, while d stays because 15 of 40 is still damaged.
    expect(after.inventoryRepairQueueItemIds).toEqual(['d']);
    // Camp doubles the points of a repair, not its cost.
    expect(durabilities(halfDay(band, true))).toEqual([25, 25, 5, 25]);
  });

  test('a craftsman makes only the first one after a battle cheaper', () => {
    const after = halfDay({ repairSupplies: 3, mercenaries: swordsmen(craftsman) });
    // The first repair costs 1, and the 2 supplies left can't pay the usual 3 for the second.
    expect([...durabilities(after), after.repairSupplies]).toEqual([15, 5, 2]);
    // One cheap repair uses up the readiness of both, or the second craftsman would bring another.
    expect(after.mercenaries.map(({ backgroundCraftReady }) => backgroundCraftReady)).toEqual([false, false]);
  });
});
