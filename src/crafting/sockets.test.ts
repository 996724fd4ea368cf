/*
 * Checks how items get their sockets, which gems may go into them and what set gems do to
 * durability and to the wearer. The items are real templates from the catalogue, changed by
 * `gear`, so the expected numbers depend on the game's tables as well as on the code. Wherever no
 * draw may happen, `never` is passed as the random source and fails the test when called.
 */
import { describe, expect, it } from 'vitest';
import { armorTemplates, equipmentTemplatesById } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import type { GemInstance, GemQuality, ItemInstance } from '../data/items/types';
import { stringSeededRandom } from '../data/random';
import { gemFitRefusal, getGemEffect, getGemEffectTotals, wastedGemEffectsIfEquipped } from './gems';
import { assignSockets, reduceMaxDurability } from './sockets';

/**
 * The value of 99 is deliberately off: the totals expected below come from the table and take no
 * notice of it.
 */
const gem = (gemId: string, qualityId: GemQuality = 'FLAWLESS'): GemInstance => ({ id: gemId, gemId, qualityId, value: 99 });
const gear = (id: string, changes: Partial<ItemInstance> = {}): ItemInstance => ({
  ...equipmentTemplatesById.get(id)!,
  ...changes,
});
const never = () => expect.unreachable('drawn') as never;

describe('the socket count', () => {
  // 5 is cut to the upper bound of 3. The last piece is raised to 1, the lowest count that has a
  // weight above zero for its rarity.
  it.each([
    ['a_cloth', 5, 3],
    ['a_cloth', 0, 0],
    ['w_unique_moye', 0, 1],
  ])('of %s stored as %d becomes %d without a roll', (id, socketCount, kept) => {
    expect(assignSockets(gear(id, { socketCount }), 'DROPPED', never).socketCount).toBe(kept);
  });

  // The draw is scaled to the sum of the weights, which are then taken off one by one until the
  // rest falls below zero. So 0.9 gives one socket only while the weight for none is at most nine
  // tenths of the sum.
  it.each([
    [0, 0],
    [0.9, 1],
    [0.995, 2],
  ])('of a common find, drawn at %d, is %d', (draw, count) => {
    expect(assignSockets(gear('a_cloth'), 'DROPPED', () => draw).socketCount).toBe(count);
  });

  it('raises the value once, however often the item is looked over', () => {
    const once = assignSockets(gear('a_cloth', { value: 1000, socketCount: 2 }), 'DROPPED', never);
    // Two sockets at 10 percent each make 1000 into 1200. The second pass starts from the stored
    // base of 1000; from 1200 it would reach 1440.
    expect(once.value).toBe(1200);
    expect(assignSockets(once, 'FORGED', never)).toEqual(once);
  });

  it('is the same for the same seed', () => {
    // One source serves the whole list, so the order of the templates counts too. Each call starts
    // it afresh.
    const counts = (seed: string) => {
      const random = stringSeededRandom(seed);
      return armorTemplates.map((armor) => assignSockets(armor, 'FORGED', random).socketCount);
    };
    expect(counts('甲')).toEqual(counts('甲'));
    // A source that gave every piece the same count would pass the line above, but not this one.
    expect(new Set(counts('甲')).size).toBeGreaterThan(1);
  });

  it('stays unknown to shields', () => {
    const shield = gear('s_round');
    expect(assignSockets(shield, 'DROPPED', never)).toBe(shield);
  });
});

// A null means that the gem fits. The texts matter word for word, as `getSocketQuote` hands them
// on as its reason.
it.each([
  ['gem_ranged_skill', 'w_sword_1', '穿杨仅适用于弓、弩和投掷武器'],
  ['gem_melee_skill', 'w_bow_1', '斩将仅适用于近战武器'],
  ['gem_shield_damage', 'w_sword_1', '裂盾仅适用于具有盾牌伤害的武器'],
  ['gem_shield_damage', 'w_axe_1', null],
  ['gem_max_hp', 'w_sword_1', '不适用于这个装备部位'],
  ['gem_max_hp', 's_round', '该物品不能镶嵌宝石'],
])('%s in %s: %s', (gemId, itemId, refusal) => {
  expect(gemFitRefusal(gemId, gear(itemId))).toBe(refusal);
});

describe('gems at work', () => {
  // The stored count of 3 prevents a roll, so no random source is needed. Sockets without a gem
  // are filled with null.
  const full = (id: string, ...gemIds: string[]) =>
    assignSockets(gear(id, { socketCount: 3, socketedGems: gemIds.map((gemId) => gem(gemId)) }), 'DROPPED');

  it('harden the item up to their cap, and survive blows that ruin it', () => {
    const sword = full('w_sword_1', 'gem_weapon_durability', 'gem_weapon_durability', 'gem_weapon_durability');
    expect(sword.maxDurability).toBe(46);
    // The loss comes off the base and the bonus is applied again. A base of 40 with 15 percent
    // gives 46; 20 less leaves 20, and with the bonus 23, not 26.
    expect(reduceMaxDurability(sword, 20).maxDurability).toBe(23);
    expect(reduceMaxDurability(gear('s_round'), 100)).toMatchObject({ maxDurability: 1, durability: 1 });
  });

  it('are capped over all that is worn, at what the table says they are worth', () => {
    const hides = { armor: full('a_leather', 'gem_max_hp', 'gem_max_hp', 'gem_max_hp'), helmet: full('h_cap', 'gem_max_hp') };
    const wearer = { equipment: { ...emptyEquipment, ...hides } };
    expect(getGemEffect(wearer, 'maxHp')).toBe(40);
    // The four gems add up to 56, of which the cap lets 40 count.
    expect(getGemEffectTotals(wearer).get('maxHp')).toMatchObject({ raw: 56, wasted: 16 });
    expect(getGemEffect({ equipment: emptyEquipment }, 'maxHp')).toBe(0);
    const undressed = { equipment: { ...emptyEquipment, armor: hides.armor } };
    // The 16 is the whole waste once the helmet is on, not just the helmet's share.
    expect(wastedGemEffectsIfEquipped(undressed, 'helmet', hides.helmet).map(({ wasted }) => wasted)).toEqual([16]);
  });

  it('that do not fit, or are unknown, are gone', () => {
    const sword = full('w_sword_1', 'gem_max_hp', 'no_such_gem', 'gem_resolve');
    // The last gem stays in the third socket; the emptied ones before it are not closed up.
    expect(sword.socketedGems?.map((entry) => entry?.gemId ?? null)).toEqual([null, null, 'gem_resolve']);
  });
});
