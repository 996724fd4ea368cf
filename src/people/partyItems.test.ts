/*
 * Checks that members and items keep ids of their own, and that items can be found, replaced and
 * locked by those ids. The fixtures clash on purpose, because generated gear carries the id of its
 * template. Where nothing has to change, the cases compare with `toBe`: callers get the very same
 * object back, not an equal copy.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import { unlockedEquipmentOfRarity } from '../data/items/locks';
import { isRarityAllowedFor } from '../data/items/rarity';
import type { ItemInstance, PendingReforge } from '../data/items/types';
import {
  addItemWithUniqueId,
  collectPartyItemIds,
  findPartyItem,
  reassignEquipmentIds,
  reassignItemId,
  repairMercenaryIds,
  replaceItemEverywhere,
  toggleItemLockInParty,
} from './partyItems';
import { makeMercenary, makeParty } from './testPeople';

const cloth = equipmentTemplatesById.get('a_cloth')!;
/**
 * Unless another armor is passed, the same piece is both worn and in the bag, so even a single
 * member starts with two items under one id.
 */
const dressed = (id: string, armor: ItemInstance = cloth) =>
  makeMercenary({ id, equipment: { ...emptyEquipment, armor }, bag: [cloth, null, null, null] });

describe('the ids of members', () => {
  it('stay as they are in a clean roster', () => {
    const members = [dressed('a'), dressed('b')];
    expect(repairMercenaryIds(members)).toBe(members);
  });

  it('are repaired where two clash or one is missing, the first keeping his', () => {
    // The number in a new id is the place in the roster, not a count of repairs. An empty id has
    // nothing to build on and gets the prefix `merc`.
    const ids = repairMercenaryIds([dressed('a'), dressed('a'), dressed('')]).map(({ id }) => id);
    expect(ids[0]).toBe('a');
    expect(ids[1]).toMatch(/^a-repair-1-/);
    expect(ids[2]).toMatch(/^merc-repair-2-/);
  });
});

describe('the ids of items', () => {
  it('avoid those in use, whatever the factory makes', () => {
    const used = new Set(['x', 'x-2']);
    // The factory insists on `x`, and `x-2` is taken too, so the suffix climbs to 3. The new id
    // must also enter `used`, or the next item could receive it again.
    expect(reassignItemId(cloth, used, 'any', () => 'x')).toMatchObject({ id: 'x-3', templateId: 'a_cloth' });
    expect(used.has('x-3')).toBe(true);
    // A blank id from the factory is not accepted; one is built from the template and the given
    // label instead.
    expect(reassignItemId(cloth, used, 'any', () => ' ').id).toMatch(/^a_cloth-any-\d+-/);
  });

  it('become unique when people in equal coats join', () => {
    const first = reassignEquipmentIds(makeParty(), dressed('a'));
    const party = makeParty({ mercenaries: [first] });
    const second = reassignEquipmentIds(party, dressed('b'));
    // Two members with a coat and a bagged piece each make four ids. The second call has to see
    // the first member in `party`, since it avoids only the ids found there.
    expect(collectPartyItemIds({ ...party, mercenaries: [first, second] }).size).toBe(4);
  });

  it('are kept on the way into the inventory, unless a member wears their double', () => {
    const wearer = dressed('a');
    expect(addItemWithUniqueId([], cloth, [])).toMatchObject({ reassignedId: false, item: { id: 'a_cloth' } });
    expect(addItemWithUniqueId([cloth], cloth, []).reassignedId).toBe(true);
    // The inventory is empty here, so the clash comes from the worn piece alone.
    expect(addItemWithUniqueId([], cloth, [wearer]).reassignedId).toBe(true);
  });
});

it('finds and replaces an item wherever it is', () => {
  const coat = { ...cloth, id: 'mine' };
  const party = makeParty({ mercenaries: [dressed('a', coat), dressed('b')] });
  const mended = { ...coat, durability: 1 };
  const after = replaceItemEverywhere(party, 'mine', mended);
  expect(findPartyItem(party, 'mine')).toBe(coat);
  expect(findPartyItem(after, 'mine')).toBe(mended);
  // The member who doesn't have the item keeps his identity.
  expect(after.mercenaries[1]).toBe(party.mercenaries[1]);
});

describe('a lock', () => {
  // Looks for the key, not its value, so a leftover `isLocked: false` would count as locked. The
  // inventory comes first, then the first member's armor.
  const lockedIds = ({ mercenaries, inventory }: ReturnType<typeof makeParty>) =>
    [...inventory, mercenaries[0]!.equipment.armor!].map((item) => 'isLocked' in item);

  it('works on pieces that a member wears, and leaves no field behind when it is taken off', () => {
    const party = makeParty({ mercenaries: [dressed('a', { ...cloth, id: 'worn' })], inventory: [cloth] });
    const locked = toggleItemLockInParty(party, 'worn');
    expect(lockedIds(locked)).toEqual([false, true]);
    expect(toggleItemLockInParty(locked, 'worn')).toEqual(party);
    expect(toggleItemLockInParty(party, 'nobody has it')).toBe(party);
  });

  it('keeps pieces from being sold or melted in bulk', () => {
    const blade = { ...cloth, rarity: 'RARE' } as const;
    // Of the four rare pieces only the plain one may be offered: the second is locked, the third
    // has a reforge pending and the fourth is an accessory.
    const inventory = [
      blade,
      { ...blade, isLocked: true },
      { ...blade, pendingReforge: {} as PendingReforge },
      { ...blade, type: 'ACCESSORY' },
      cloth,
    ] as const;
    expect(unlockedEquipmentOfRarity({ inventory }, 'RARE')).toEqual([blade]);
    expect(unlockedEquipmentOfRarity({ inventory }, 'COMMON')).toEqual([cloth]);
    expect([isRarityAllowedFor('SALVAGE', 'UNIQUE'), isRarityAllowedFor('SELL', 'UNIQUE')]).toEqual([false, true]);
  });
});
