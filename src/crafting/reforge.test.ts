/*
 * Exercises quotes, refusals, the waiting result and the listing against the real item tables. The
 * fixtures fill in just the party and mercenary fields that these cases need and cast the rest.
 * Fees are checked to the coin, because the forged piece has a fixed base value. Rolled affixes
 * and sockets are checked by what must hold for them, such as lower bounds or equality between two
 * runs.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById, materialItemsById } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import { countMaterial } from '../data/items/stacks';
import type { Equipment, ItemAffix, ItemInstance } from '../data/items/types';
import type { Mercenary } from '../people/types';
import type { Party } from '../world/types';
import { getReforgeQuote, listReforgeableItems, previewPendingReforge, resolvePendingReforge, startReforge } from './reforge';
import { instantiateUniqueDrop } from './uniqueItems';

const affix = (id: string): ItemAffix => ({ id, name: id, value: 5, valueType: 'percent', tag: 'offense', description: '' });
const sword = equipmentTemplatesById.get('w_sword_3')!;
/**
 * With a base value of 1000 the fee starts at 1000 × 0.5 × 0.2 = 100, so the expected fees below
 * read almost like percentages.
 */
const forged: ItemInstance = {
  ...sword,
  id: 'blade',
  templateId: sword.id,
  forgedFromBlueprintId: 'bp_pofeng_jian',
  affixes: [affix('crit_rate'), affix('crit_dmg')],
  rarity: 'EPIC',
  socketCount: 1,
  socketedGems: [null],
  socketBaseValue: 1000,
};
const gem = { id: 'g', gemId: 'gem_melee_skill', qualityId: 'ROUGH', value: 1 } as const;
/**
 * The piece is made with a random source fixed at 0, and then its affixes are replaced by the
 * first few of four known ones, so that the keep choices can name them.
 */
const unique = (templateId: string, affixCount = 4): ItemInstance => ({
  ...instantiateUniqueDrop(equipmentTemplatesById.get(templateId)!, `my-${templateId}`, () => 0),
  affixes: ['crit_rate', 'crit_dmg', 'armor_pen', 'hp_bonus'].slice(0, affixCount).map(affix),
});
const meteor = (stackCount: number): ItemInstance => ({ ...materialItemsById.get('meteor_iron')!, stackCount });
const member = (equipment: Partial<Equipment>, bag: (ItemInstance | null)[] = []) =>
  ({ id: 'm', name: '石勇', equipment: { ...emptyEquipment, ...equipment }, bag }) as unknown as Mercenary;
/**
 * The fixed eventSeed gives the rolls something steady to start from. Fields in `own` win over the
 * defaults.
 */
const band = (inventory: ItemInstance[], own: Partial<Party> = {}): Party =>
  ({ gold: 5000, inventory, mercenaries: [], campaignState: { eventSeed: 7 }, ...own }) as unknown as Party;

const nothing = { preserveSockets: false, preservedAffixIds: [] };
/**
 * Names more affixes than a piece may have; the surplus is ignored when the choices are settled.
 */
const everything = { preserveSockets: true, preservedAffixIds: ['crit_rate', 'crit_dmg', 'armor_pen', 'hp_bonus'] };

describe('what reforging costs', () => {
  // Sockets and one affix give 100 × (1 + 0.5 + 0.75) = 225, rounded to 230. The cheap piece would
  // start at 20 and is lifted to the minimum of 50. The gem adds the socket surcharge although
  // nothing was to be kept, and the affix that the piece lacks adds nothing.
  it.each([
    ['nothing kept', forged, nothing, 1, 100],
    ['sockets and an affix', forged, { preserveSockets: true, preservedAffixIds: ['crit_dmg'] }, 1, 230],
    ['in a dear city', forged, nothing, 1.2, 120],
    ['an affix that it lacks', forged, { ...nothing, preservedAffixIds: ['gold_bonus'] }, 1, 100],
    ['a cheap piece', { ...forged, socketBaseValue: 200 }, nothing, 1, 50],
    ['a gem keeps its socket', { ...forged, socketedGems: [gem] }, nothing, 1, 150],
  ])('%s', (_, item, choices, price, fee) => {
    expect(getReforgeQuote(band([item]), 'blade', choices, price)).toMatchObject({ fee, canStart: true, materialCost: 0 });
  });

  // The gold case has 99 against a fee of 100. The last two parties own no material either, but
  // keeping everything is checked earlier, so its message must come out. The two wordings differ
  // by whether the piece can have sockets.
  it.each<[string, ItemInstance[], typeof everything, Partial<Party>]>([
    ['玄髓晶不足', [unique('w_unique_moye')], { ...nothing, preservedAffixIds: [] }, {}],
    ['金币不足', [forged], { ...nothing, preservedAffixIds: [] }, { gold: 99 }],
    ['宝石槽和可重铸词条已全部保留', [unique('h_unique_huben')], everything, {}],
    ['可重铸词条已全部保留', [unique('s_unique_xuanwu')], everything, {}],
  ])('is refused: %s', (reason, items, choices, own) => {
    const party = band(items, own);
    expect(getReforgeQuote(party, items[0]!.id, choices, 1)).toMatchObject({ reason, canStart: false });
    // Starting must fail with the same text that the quote gave.
    expect(() => startReforge(party, items[0]!.id, choices, 1)).toThrow(reason);
  });

  it('has no price for plain gear', () => {
    expect(getReforgeQuote(band([{ ...sword }]), sword.id, nothing, 1)).toBeNull();
  });
});

describe('a reforged piece', () => {
  const keep = { preserveSockets: false, preservedAffixIds: ['crit_dmg'] };
  const started = (party: Party) => startReforge(party, 'blade', keep, 1);

  it('waits, locked, with what was kept in it; the old one stays until then', () => {
    const worn = band([], { mercenaries: [member({ mainHand: forged })] });
    const { nextParty, currentItem, candidateItem } = started(worn);
    // Keeping one affix makes 100 × 1.75 = 175, which rounds to 180.
    expect(nextParty.gold).toBe(5000 - 180);
    expect(nextParty.mercenaries[0]!.equipment.mainHand).toBe(currentItem);
    expect(currentItem).toMatchObject({ affixes: forged.affixes, reforgeCount: 1 });
    // It was the second affix of the old piece. Kept affixes go in front of the fresh ones.
    expect(candidateItem.affixes?.[0]).toEqual(affix('crit_dmg'));
    expect(previewPendingReforge(currentItem)).toEqual(candidateItem);
    // There is gold enough for another try, so it is the waiting result that blocks it.
    expect(() => started(nextParty)).toThrow('请先处理当前重铸结果');

    // Both decisions start from the same nextParty, so each sees the result still waiting.
    const kept = resolvePendingReforge(nextParty, 'blade', false);
    expect(kept.resolvedItem).toMatchObject({ affixes: forged.affixes, socketCount: 1 });
    const taken = resolvePendingReforge(nextParty, 'blade', true);
    expect(taken.nextParty.mercenaries[0]!.equipment.mainHand).toEqual(candidateItem);
    expect(() => resolvePendingReforge(taken.nextParty, 'blade', true)).toThrow('没有待处理的重铸结果');
  });

  it('comes out the same from the same save, and otherwise at the next try', () => {
    const party = band([forged], { gold: 99999 });
    expect(started(party).candidateItem).toEqual(started(party).candidateItem);
    const outcomes = new Set<string>();
    let current = party;
    // Each start raises the reforge count, and declining does not lower it, so each turn draws
    // anew from the same piece. Two different outcomes in eight tries are enough.
    for (let turn = 0; turn < 8; turn++) {
      const { nextParty, candidateItem } = started(current);
      outcomes.add(JSON.stringify([candidateItem.affixes, candidateItem.socketCount]));
      current = resolvePendingReforge(nextParty, 'blade', false).nextParty;
    }
    expect(outcomes.size).toBeGreaterThan(1);
  });

  it('never costs a gem, not even one that was set while the result waited', () => {
    const { nextParty } = started(band([{ ...forged, socketCount: 3, socketedGems: [null, null, null] }]));
    // The gem is set after the roll, when the waiting result has already been stored with sockets
    // that were not to be kept.
    const inventory = nextParty.inventory.map((item) => ({ ...item, socketedGems: [null, null, gem] }));
    const { resolvedItem } = resolvePendingReforge({ ...nextParty, inventory }, 'blade', true);
    expect(resolvedItem).toMatchObject({ socketCount: 3, socketedGems: [null, null, gem] });
  });

  it('takes its crystal when it is one of a kind, and keeps its certain bonuses', () => {
    const party = band([unique('w_unique_moye'), meteor(2)]);
    const { nextParty, candidateItem } = startReforge(party, 'my-w_unique_moye', nothing, 1);
    // With nothing kept, just the base cost of one crystal is taken.
    expect(countMaterial(nextParty.inventory, 'meteor_iron')).toBe(1);
    expect(candidateItem.affixes!.length).toBeGreaterThanOrEqual(2);
    expect(candidateItem.socketCount).toBeGreaterThanOrEqual(1);
  });
});

// The plain sword and the empty bag slot must not show up. Both packed entries have the same rank,
// so they stay in the order in which they were collected: wagon first, then the mercenary's bag.
it('lists what waits first, then what is worn', () => {
  const waiting = startReforge(band([forged]), 'blade', nothing, 1).currentItem;
  const worn = { ...forged, id: 'worn' };
  const packed = { ...forged, id: 'packed' };
  const party = band([{ ...sword, id: 'plain' }, packed, waiting], { mercenaries: [member({ mainHand: worn }, [null, packed])] });
  expect(listReforgeableItems(party).map(({ item, locationLabel }) => [item.id, locationLabel])).toEqual([
    ['blade', '背包'],
    ['worn', '石勇·已装备'],
    ['packed', '背包'],
    ['packed', '石勇·行囊'],
  ]);
});
