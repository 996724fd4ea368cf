/*
 * Follows a captive from the won battle to the end of his stay: who is taken, which background and
 * stats he gets, what he sells for, and how he joins the band or leaves. Enemies are mercenaries
 * dressed up by anEnemy, and chances are either fixed numbers or seeded, so each outcome can be
 * foretold. The expected numbers come from the real captive tables and change with them.
 */
import { describe, expect, it, test } from 'vitest';
import type { CombatUnit } from '../combat/types';
import { stringSeededRandom } from '../data/random';
import {
  applyCaptiveStatAdjustments,
  buildCaptiveItem,
  itemSaleValue,
  pickCaptiveBackground,
  recruitCaptive,
  releaseCaptive,
  rollCaptiveCount,
  takeCaptives,
} from './captives';
import { enlist } from './enlist';
import { generateMercenary } from './generation';
import { itemsOfMember } from './partyItems';
import { makeMercenary, makeParty } from './testPeople';

const anEnemy = (own: Partial<CombatUnit> = {}): CombatUnit => ({
  ...makeMercenary({ backgroundId: 'ENEMY_BANDIT', background: '山贼' }),
  team: 'ENEMY',
  unitType: 'HUMANOID',
  aiType: 'BANDIT',
  combatPos: { q: 0, r: 0 },
  currentAP: 9,
  ...own,
});

const enemies = (count: number, own: Partial<CombatUnit> = {}) =>
  Array.from({ length: count }, (_, i) => anEnemy({ id: `e${i}`, ...own }));

describe('after a won battle', () => {
  it('only the riders of the steppe take prisoners, and only people', () => {
    // Stands in for the random source and fails the test when called. The wrong origin returns
    // before any roll; with beasts alone there are no candidates, and a count of 0 fits no row, so
    // nothing is drawn either.
    const neverAsked = () => expect.fail('no chance should be drawn');
    expect(takeCaptives(enemies(13), 'NOBLE_HEIR', neverAsked)).toEqual([]);
    expect(takeCaptives(enemies(13, { unitType: 'BEAST' }), 'NOMAD_RIDER', neverAsked)).toEqual([]);
  });

  it('takes nobody twice', () => {
    for (let seed = 0; seed < 30; seed++) {
      const taken = takeCaptives(enemies(13, { name: '山贼' }), 'NOMAD_RIDER', stringSeededRandom(`${seed}`));
      expect(taken.length).toBeGreaterThan(0);
      expect(new Set(taken.map(({ captive }) => captive!.character.id)).size).toBe(taken.length);
    }
    expect(takeCaptives(enemies(1), 'NOMAD_RIDER', () => 0.99)).toHaveLength(1);
  });

  // With 3 beaten, none or one is taken. With 13, even a draw of 0 gives one, so the chance of
  // none must be 0 there. For 1000 no row fits, which gives 0 whatever the draw.
  test.each([
    [3, 0.34, 0],
    [3, 0.999, 1],
    [13, 0, 1],
    [13, 0.66, 2],
    [1000, 0.5, 0],
  ])('%s beaten and a draw of %s give %s', (beaten, draw, count) => {
    expect(rollCaptiveCount(beaten, () => draw)).toBe(count);
  });
});

describe('a captive', () => {
  test.each([
    [{ backgroundId: 'ENEMY_HUNTER', aiType: 'ARCHER' }, ['HUNTER', 'SCOUT']],
    [{ backgroundId: '', background: '狂徒', aiType: 'BERSERKER' }, ['FARMER', 'REFUGEE']],
  ] as const)('of %j gets a background that fits', (own, backgrounds) => {
    // A hundred even draws from 0 to 0.99 sweep the whole weighted choice, so every background
    // with more than a sliver of the weight turns up, and the list must match exactly.
    const drawn = Array.from({ length: 100 }, (_, i) => pickCaptiveBackground(anEnemy(own), () => i / 100));
    expect([...new Set(drawn)].sort()).toEqual(backgrounds);
  });

  it('shows what the enemy was good at', () => {
    const { maxHp, maxFatigue, stats } = { maxHp: 40, maxFatigue: 105, stats: { ...makeMercenary().stats, meleeSkill: 75 } };
    // These values, like the fatigue of 105, lead to no adjustment. Zeros are filtered out, which
    // leaves just the two stats expected below.
    const levelled = { ...stats, resolve: 45, rangedSkill: 45, meleeDefense: 5, rangedDefense: 5 };
    const { character, adjustments } = applyCaptiveStatAdjustments(
      makeMercenary(),
      anEnemy({ maxHp, maxFatigue, stats: levelled }),
    );
    expect(adjustments.map(({ targetStat, value }) => [targetStat, value])).toEqual([
      ['maxHp', -2],
      ['meleeSkill', 2],
    ]);
    // The loss of 2 on maxHp lowers hp along with it, so the captive is not left with more health
    // than his maximum.
    expect(character).toMatchObject({ hp: 58, maxHp: 58, stats: { meleeSkill: 54 } });
  });

  it('comes without gear and costs what he is worth today', () => {
    const item = buildCaptiveItem(anEnemy({ name: '独眼' }));
    expect(itemsOfMember(item.captive!.character)).toEqual([]);
    expect(item.name).toBe(`俘虏-${item.captive!.character.name}`);
    // Only the person's hire cost is raised while the item's stored value stays the same, so a
    // higher price proves that the sale looks at the person.
    const pricier = { ...item, captive: { ...item.captive!, character: { ...item.captive!.character, hireCost: 9000 } } };
    expect(itemSaleValue(pricier)).toBeGreaterThan(itemSaleValue(item));
  });

  it('joins the band, or goes home, once', () => {
    const item = buildCaptiveItem(anEnemy());
    // Has the same id as the captive and already holds the first place, so joining must hand out a
    // new id and the next place.
    const namesake = makeMercenary({ id: item.captive!.character.id, formationIndex: 0 });
    const party = makeParty({ inventory: [item], inventoryRepairQueueItemIds: [item.id], mercenaries: [namesake] });
    const { party: joined, recruited } = recruitCaptive(party, item.id);
    expect(joined).toMatchObject({ inventory: [], inventoryRepairQueueItemIds: [] });
    expect(recruited).toMatchObject({ formationIndex: 1, name: item.captive!.character.name });
    expect(recruited!.id).not.toBe(namesake.id);
    // The captive left the inventory on joining, so a second try finds nobody and returns the
    // party as it was.
    expect(recruitCaptive(joined, item.id)).toEqual({ party: joined, error: '未找到俘虏' });
    expect(recruitCaptive({ ...party, maxRosterSize: 1 }, item.id).error).toBe('随行人数已达上限');
    expect(releaseCaptive(party, item.id).party.inventory).toEqual([]);
  });
});

test('everything that a new band wears has an id of its own', () => {
  const refugees = Array.from({ length: 12 }, (_, i) => generateMercenary(`m${i}`, { backgroundId: 'HUNTER' }));
  // Each enlisting gets the party left by the one before; that is how the places run from 0 to 11
  // without a gap.
  const { mercenaries } = refugees.reduce((party, refugee) => enlist(party, refugee).party, makeParty());
  const ids = mercenaries.flatMap(itemsOfMember).map(({ id }) => id);
  expect(new Set(ids).size).toBe(ids.length);
  expect(mercenaries.map(({ formationIndex }) => formationIndex)).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]);
});
