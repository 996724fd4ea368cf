/*
 * Checks how a stored population is put in order: doubles and orphaned targets go, camps get their
 * limits and missing fields back, and contracts find their targets again. Most results are
 * compared as lists of ids, so the order counts as well as who remains.
 */
import { describe, expect, test } from 'vitest';
import { makeQuest } from '../testWorld';
import type { Quest, WorldEntity } from '../types';
import { normalizeCampRoamers, rebindQuestTarget, sanitizeWorldPopulation } from './sanitise';
import { makeBand, makeCamp, makeEntity, makeWorld } from './testLife';

makeWorld();

const idsOf = (entities: readonly WorldEntity[]) => entities.map(({ id }) => id);
const keep = (entities: readonly WorldEntity[], quest: Quest | null = null) => idsOf(sanitizeWorldPopulation(entities, quest));

test('doubles are removed; of two equal bosses the target of the contract stays', () => {
  const boss = (id: string) => makeEntity({ id, isBossEntity: true, bossId: 'BOSS_SHANKUI' });
  const stored = [makeEntity(), makeEntity(), boss('one'), boss('two')];
  expect(keep(stored)).toEqual(['bandit', 'one']);
  // The contract turns the choice between the bosses round, and its target also moves to the front
  // although it was stored last.
  expect(keep(stored, makeQuest({ type: 'HUNT', targetEntityId: 'two' }))).toEqual(['two', 'bandit']);
});

test('targets without their contract are removed', () => {
  const targets = ['a', 'b'].map((id) => makeEntity({ id, isQuestTarget: true }));
  const hunt = makeQuest({ type: 'HUNT', targetEntityName: '流寇' });
  expect(keep(targets)).toEqual([]);
  expect(keep(targets, { ...hunt, targetEntityId: 'b' })).toEqual(['b']);
  // An id that no party has does not remove the targets: both stay.
  expect(keep(targets, { ...hunt, targetEntityId: 'gone' })).toEqual(['a', 'b']);
});

describe('a camp', () => {
  test('keeps only as many parties as it may have: those near the band, and the target of its contract', () => {
    // The three stand at x 5, 10 and 15, so `near` shares the band's x of 10.
    const roamers = ['far', 'near', 'hunted'].map((id, place) => makeEntity({ id, campId: 'camp-north-4', x: 5 + place * 5 }));
    // The missing `templateIndex` is expected back as 4, the number that ends the camp's id, and
    // the stored cooldown of 2 as 6.
    const old = { ...makeCamp({ id: 'camp-north-4', spawnCooldown: 2 }), templateIndex: undefined };
    const party = makeBand({ x: 10, y: 5 });
    const { entities, camps } = normalizeCampRoamers([old], roamers, party);
    expect([idsOf(entities), camps[0]]).toMatchObject([['near'], { templateIndex: 4, currentAlive: 1, spawnCooldown: 6 }]);
    // Being the target outweighs being near: `hunted` is 5 tiles off on x and still takes the only
    // place.
    const hunter = { ...party, activeQuest: makeQuest({ targetEntityId: 'hunted' }) };
    expect(idsOf(normalizeCampRoamers([old], roamers, hunter).entities)).toEqual(['hunted']);
  });

  test('without a faction takes that of its parties', () => {
    const camps = ['friendly', 'empty'].map((id) => makeCamp({ id, faction: undefined }));
    const friend = makeEntity({ campId: 'friendly', faction: 'NEUTRAL' });
    const { camps: known } = normalizeCampRoamers(camps, [friend], makeBand());
    // A camp without parties has nothing to take a faction from and becomes hostile.
    expect(known.map(({ faction }) => faction)).toEqual(['NEUTRAL', 'HOSTILE']);
  });
});

test('a hunt whose target has another id finds it by its name, unless it is too far away', () => {
  const hunt = makeQuest({ type: 'HUNT', targetEntityName: '流寇', targetEntityId: 'old' });
  const quarry = makeEntity({ id: 'new', isQuestTarget: true });
  const targetFrom = (x: number, quest: Quest = hunt) =>
    rebindQuestTarget(quest, [quarry], { sourceCity: null, partyPosition: { x, y: 5 } }).targetEntityId;
  // At x 21 the quarry is still found; at 22 it is not, and the outdated id is cleared. A siege
  // finds it even from 39.
  expect([targetFrom(21), targetFrom(22), targetFrom(39, { ...hunt, type: 'SIEGE' })]).toEqual(['new', undefined, 'new']);
  // A contract tied to a camp keeps its id, though a party with the right name is close by.
  expect(targetFrom(5, { ...hunt, targetCampId: 'camp' })).toBe('old');
});
