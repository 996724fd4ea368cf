/*
 * Runs gem cutting, gem setting, the migration of old saves and the player's wording against the
 * game's own tables, with nothing mocked. The expected numbers therefore move when the tables are
 * rebalanced. Where a result hangs on chance, a fixed random source is passed in; the parties are
 * small literals that hold just the fields these paths read.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import type { GemInstance } from '../data/items/types';
import type { Mercenary } from '../people/types';
import type { Party } from '../world/types';
import { craftGem, gemCraftFee, getGemCraftQuote, rollGemQuality } from './gemCrafting';
import { formatGemEffectValue, gemDisplayName, gemSlotLabel, groupGemStacks } from './gems';
import { getSocketQuote, socketGem, type SocketTarget } from './socketing';
import { migrateItemSockets, migratePartySockets } from './socketMigration';

const amber = 'gem_mat_amber';
const agate = 'gem_mat_red_agate';

/**
 * The cast hides missing fields: whatever isn't listed here is undefined at run time, so a test
 * that reaches further into the party has to pass it in `own`.
 */
const band = (own: Partial<Party> = {}) =>
  ({
    gold: 500,
    inventory: [],
    mercenaries: [],
    gemMaterialCounts: {},
    gemInventory: [],
    discoveredGemRecipeKeys: [],
    ...own,
  }) as Partial<Party> as Party;

describe('cutting a gem', () => {
  // One stone fails even with plenty of gold, two stones fail at 100 gold, and exactly the fee of
  // 200 is enough, because only less gold than the fee is refused.
  it.each([
    [{ [amber]: 1 }, 500, '宝石材料不足'],
    [{ [amber]: 2 }, 100, '金币不足'],
    [{ [amber]: 2 }, 200, undefined],
  ])('of two ambers, with %o and %d gold: %s', (gemMaterialCounts, gold, reason) => {
    expect(getGemCraftQuote(band({ gemMaterialCounts, gold }), amber, amber)).toMatchObject({ canCraft: !reason, reason });
  });

  it('does not mind the order of the stones', () => {
    const party = band({ gemMaterialCounts: { [amber]: 1, [agate]: 1 } });
    // The whole quotes are equal, owned counts included, because these follow the recipe's order
    // and not that of the arguments.
    expect(getGemCraftQuote(party, amber, agate)).toEqual(getGemCraftQuote(party, agate, amber));
    // A pair without a recipe gives null, which is different from a quote with a refusal.
    expect(getGemCraftQuote(party, amber, 'sand')).toBeNull();
  });

  it('costs stones and gold, and is a discovery only once', () => {
    const party = band({ gemMaterialCounts: { [amber]: 5 } });
    // A draw of 0.99 lands in the last quality. Five ambers less two leave three, and 500 gold
    // less 200 leave 300.
    const first = craftGem(party, amber, amber, 1, () => 0.99);
    expect(first.gem).toMatchObject({ gemId: 'gem_max_hp', qualityId: 'FLAWLESS', value: 14 });
    expect(first.nextParty).toMatchObject({ gold: 300, gemMaterialCounts: { [amber]: 3 }, gemInventory: [first.gem] });
    expect(first.firstDiscovery).toBe(true);
    // Quality and id are left to chance here, as only the discovery flag matters. The call must
    // use `nextParty`, which holds the learnt recipe.
    expect(craftGem(first.nextParty, amber, amber).firstDiscovery).toBe(false);
    expect(() => craftGem(band(), amber, amber)).toThrow('宝石材料不足');
  });

  it('asks a fee by the prices of the city', () => {
    // Both 0 and undefined count as the normal price, whereas -1 is held at zero and makes the cut
    // free.
    expect([0, 1.5, undefined, -1].map(gemCraftFee)).toEqual([200, 300, 200, 0]);
    // A draw of exactly 1 lies outside what `Math.random` gives, yet must still yield the last
    // quality.
    expect([0, 0.5, 0.94, 1].map((draw) => rollGemQuality(() => draw))).toEqual(['ROUGH', 'COMPLETE', 'REFINED', 'FLAWLESS']);
  });
});

const gem = (id: string, gemId: string): GemInstance => ({ id, gemId, qualityId: 'REFINED', value: 3 });

describe('setting a gem', () => {
  // Its only socket is already filled, so setting another gem has to replace the old one.
  const sword = {
    ...equipmentTemplatesById.get('w_sword_1')!,
    id: 'mine',
    socketCount: 1,
    socketedGems: [gem('old', 'gem_resolve')],
  };
  const wearer = { id: 'm', equipment: { ...emptyEquipment, mainHand: sword } } as Partial<Mercenary> as Mercenary;
  const party = band({ mercenaries: [wearer], gemInventory: [gem('new', 'gem_melee_skill'), gem('far', 'gem_ranged_skill')] });
  const hand: SocketTarget = { kind: 'EQUIPPED', mercenaryId: 'm', slot: 'mainHand' };

  // Every row breaks one condition: an empty slot, a socket index past the single socket 0, a gem
  // the party doesn't own, and a ranged gem for a sword.
  it.each([
    [{ ...hand, slot: 'armor' } as const, 0, 'new', '未找到可镶嵌装备'],
    [hand, 1, 'new', '未找到目标槽位'],
    [hand, 0, 'gone', '未找到成品宝石'],
    [hand, 0, 'far', '穿杨仅适用于弓、弩和投掷武器'],
  ])('is refused at %o, socket %d, gem %s', (target, socket, gemId, reason) => {
    expect(getSocketQuote(party, target, socket, gemId)).toMatchObject({ canSocket: false, reason });
    expect(() => socketGem(party, target, socket, gemId)).toThrow(reason);
  });

  it('destroys the gem that was in the socket', () => {
    // The old gem is reported but doesn't return to the inventory, where only the unused one
    // stays.
    const { nextParty, destroyedGem } = socketGem(party, hand, 0, 'new');
    expect(destroyedGem?.id).toBe('old');
    expect(nextParty.mercenaries[0]!.equipment.mainHand?.socketedGems).toMatchObject([{ id: 'new' }]);
    expect(nextParty.gemInventory.map(({ id }) => id)).toEqual(['far']);
  });
});

it('gives an old save the same sockets on every load, and drops what the game no longer knows', () => {
  // Same kind, different ids: thirty coats are enough to show that socket counts vary between
  // items.
  const coats = Array.from({ length: 30 }, (_, i) => ({ ...equipmentTemplatesById.get('a_scale')!, id: `coat-${i}` }));
  const old = band({
    inventory: coats,
    gemMaterialCounts: { [amber]: 2, sand: 9 },
    gemInventory: [gem('a', 'gem_resolve'), gem('b', 'no_gem')],
    discoveredGemRecipeKeys: [`${amber}|${amber}`, `${amber}|${amber}`, 'x|y'],
  });
  const loaded = migratePartySockets(old, 'loaded');
  // Equal input must give equal output, so neither the clock nor unseeded chance may decide the
  // sockets.
  expect(migratePartySockets(old, 'loaded')).toEqual(loaded);
  // Sockets once given stay, even under another second argument.
  expect(migratePartySockets(loaded, 'elsewhere').inventory).toEqual(loaded.inventory);
  expect(new Set(loaded.inventory.map(({ socketCount }) => socketCount)).size).toBeGreaterThan(1);
  // Zero counts are filtered out first, so the test allows them to remain but not the unknown
  // `sand`.
  expect(Object.values(loaded.gemMaterialCounts).filter((count) => count > 0)).toEqual([2]);
  expect(loaded.gemInventory.map(({ id }) => id)).toEqual(['a']);
  // The repeated key shrinks to one and the key without a recipe goes.
  expect(loaded.discoveredGemRecipeKeys).toEqual([`${amber}|${amber}`]);
  expect(migrateItemSockets(coats[0]!, 'a').socketSource).toBe('DROPPED');
});

it('words gems for the player', () => {
  expect(gemDisplayName(gem('a', 'gem_max_hp'))).toBe('精纯·长生');
  expect(formatGemEffectValue('gem_armor_pen', 3)).toBe('+3 百分点');
  expect(formatGemEffectValue('gem_weapon_damage', 6)).toBe('+6%');
  expect([gemSlotLabel('gem_max_hp'), gemSlotLabel('gem_ranged_skill'), gemSlotLabel('sand')]).toEqual([
    '护甲、头盔',
    '弓、弩、投掷武器',
    '不可镶嵌',
  ]);
  // `a` and `c` join although `b` lies between them, and the stacks keep the order of first
  // appearance.
  const stacks = groupGemStacks([gem('a', 'gem_max_hp'), gem('b', 'gem_resolve'), gem('c', 'gem_max_hp')]);
  expect(stacks.map(({ count, instanceIds }) => [count, instanceIds])).toEqual([
    [2, ['a', 'c']],
    [1, ['b']],
  ]);
});
