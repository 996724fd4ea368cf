/*
 * Checks the smithy from quote to finished item, with real blueprints and materials but a party
 * cut down to what forging reads. `getForgeQuote` gives the fee and the reason for a refusal, and
 * `forgeItem` must throw that same reason or return a new party together with the piece. Because a
 * forge is seeded by the party, repeating it from one party gives one result, while passing
 * `nextParty` on gives fresh pieces.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById, materialItemsById } from '../data/items/catalogue';
import { blueprints, blueprintsById } from '../data/items/blueprints';
import { countMaterial } from '../data/items/stacks';
import type { ItemInstance } from '../data/items/types';
import type { Party } from '../world/types';
import { forgeItem, getForgeQuote, listUnlockedBlueprints } from './forge';

const pile = (id: string, stackCount = 99): ItemInstance => ({ ...materialItemsById.get(id)!, id: `pile-${id}`, stackCount });
const cloth = equipmentTemplatesById.get('a_cloth')!;

/** Only the fields of a party that forging reads. */
const smithy = (own: Partial<Party> = {}): Party =>
  ({
    gold: 9000,
    inventory: [...materialItemsById.keys()].map((id) => pile(id)),
    mercenaries: [],
    campaignState: { eventSeed: 7 },
    unlockedBlueprintIds: blueprints.map(({ id }) => id),
    ...own,
  }) as unknown as Party;

describe('the offer of a smith', () => {
  // The ids differ so that these count as 80 separate pieces in the bag.
  const full = Array.from({ length: 80 }, (_, i) => ({ ...cloth, id: `c${i}` }));
  // The order of the reasons matters. The first row also lacks money and materials, and the second
  // lacks materials, yet only the earliest reason is given. The third has exactly the fee of 540,
  // which is enough, so its refusal is about materials.
  it.each<[string, Partial<Party>]>([
    ['图谱未解锁', { unlockedBlueprintIds: [], gold: 0, inventory: [] }],
    ['铜钱不足', { gold: 539, inventory: [] }],
    ['材料不足', { gold: 540, inventory: [pile('steel_ingot', 2), pile('iron_ingot', 2)] }],
    ['背包已满', { inventory: [...full, pile('steel_ingot'), pile('iron_ingot')] }],
  ])('is refused: %s', (reason, own) => {
    const party = smithy(own);
    expect(getForgeQuote(party, 'bp_liuyun_dao', 1.2)).toMatchObject({ fee: 540, reason, canCraft: false });
    expect(() => forgeItem(party, 'bp_liuyun_dao', 1.2)).toThrow(reason);
  });
});

describe('forging', () => {
  it('charges what the quote showed, and makes an item like the plain one of its blueprint', () => {
    const { nextParty, forgedItem } = forgeItem(smithy(), 'bp_hantie_jian', 1);
    const pattern = equipmentTemplatesById.get('w_sword_0')!;
    // The fee is 40: 9000 less 8960. One of the 99 iron ingots goes as well.
    expect(nextParty.gold).toBe(8960);
    expect(countMaterial(nextParty.inventory, 'iron_ingot')).toBe(98);
    expect(nextParty.inventory.at(-1)).toBe(forgedItem);
    expect(forgedItem).toMatchObject({ name: '寒铁剑', rarity: 'COMMON', templateId: 'w_sword_0', socketSource: 'FORGED' });
    expect(forgedItem.socketBaseValue).toBe(pattern.value + 110);
  });

  it('gives the same again from the same save, and another piece the next time', () => {
    const party = smithy();
    const first = forgeItem(party, 'bp_tianxuan_jian', 1);
    // Both calls start from the same `party`, so the random draws must come from its contents and
    // not from a global source.
    expect(forgeItem(party, 'bp_tianxuan_jian', 1).forgedItem).toEqual(first.forgedItem);
    // Each round forges from the party that the last one returned; starting again from `party`
    // would repeat the first piece. The extra gold covers all four fees.
    const pieces = Array.from({ length: 4 }).reduce<{ party: Party; made: ItemInstance[] }>(
      ({ party: band, made }) => {
        const { nextParty, forgedItem } = forgeItem(band, 'bp_tianxuan_jian', 1);
        return { party: nextParty, made: [...made, forgedItem] };
      },
      { party: { ...first.nextParty, gold: 99999 }, made: [first.forgedItem] },
    ).made;
    expect(new Set(pieces.map(({ id }) => id)).size).toBe(5);
    // Asks only for more than one distinct result, since two pieces may roll the same bonuses by
    // chance.
    expect(new Set(pieces.map(({ affixes, socketCount }) => JSON.stringify([affixes, socketCount]))).size).toBeGreaterThan(1);
  });

  it('makes a talisman without bonuses and sockets', () => {
    const { forgedItem, nextParty } = forgeItem(smithy(), 'bp_qiongqi_wing_talisman', 1);
    expect(forgedItem).toMatchObject({ type: 'ACCESSORY', affixes: [] });
    // The count is absent, not 0.
    expect(forgedItem.socketCount).toBeUndefined();
    expect(countMaterial(nextParty.inventory, 'qiongqi_wing_bone')).toBe(98);
  });
});

it('every blueprint can be made', () => {
  // Each blueprint gets a new party, so earlier forges can't use up its gold or materials.
  for (const { id } of blueprints) expect(forgeItem(smithy(), id, 1).forgedItem.forgedFromBlueprintId).toBe(id);
});

it('lists the finest blueprints first', () => {
  // `gone` matches no blueprint and must be left out without an error.
  const party = smithy({ unlockedBlueprintIds: ['bp_hantie_jian', 'gone', 'bp_pofeng_jian', 'bp_tianxuan_jian', 'bp_gebu_jia'] });
  const ids = ['bp_tianxuan_jian', 'bp_pofeng_jian', 'bp_hantie_jian', 'bp_gebu_jia'];
  expect(listUnlockedBlueprints(party)).toEqual(ids.map((id) => blueprintsById.get(id)));
});
