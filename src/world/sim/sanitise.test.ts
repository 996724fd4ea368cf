import { describe, expect, test } from 'vitest';
import { makeQuest } from '../testWorld';
import type { Quest, WorldEntity } from '../types';
import { normalizeCampRoamers, normalizeQuestTexts, rebindQuestTarget, sanitizeCamp, sanitizeWorldPopulation } from './sanitise';
import { makeBand, makeCamp, makeEntity, makeWorld, smallMap } from './testLife';

makeWorld();

const load = (entities: unknown, camps: unknown = [], activeQuest: Quest | null = null) =>
  sanitizeWorldPopulation({ entities, camps, activeQuest });

const idsOf = (entities: readonly WorldEntity[]) => entities.map(({ id }) => id);

describe('entities of old saves', () => {
  test.each<[string, unknown]>([
    ['nothing', null],
    ['no place', { ...makeEntity(), x: '12' }],
    ['no name', { ...makeEntity(), name: ' ' }],
    ['an unknown kind', makeEntity({ type: 'DRAGON' })],
    ['no mind', { ...makeEntity(), worldAIType: undefined }],
  ])('%s is left out', (_, stored) => {
    expect(load([stored, makeEntity({ id: 'sound' })])).toMatchObject({ entities: [{ id: 'sound' }], removedEntityCount: 1 });
  });

  test('who walked off the map is back, under today’s name', () => {
    const stored = { ...makeEntity({ x: smallMap, name: '太平道妖人 ' }), homeX: undefined, targetX: 'there' };
    expect(load([stored]).entities[0]).toMatchObject({
      x: smallMap - 0.001,
      homeX: smallMap - 0.001,
      targetX: null,
      name: '方术邪徒',
    });
    expect(load('rubbish', undefined)).toEqual({ entities: [], camps: [], removedEntityCount: 0 });
  });

  test('everybody is there once; of two legends the hunted one stays', () => {
    const legend = (id: string) => makeEntity({ id, isBossEntity: true, bossId: 'BOSS_SHANKUI' });
    const stored = [makeEntity(), makeEntity(), legend('one'), legend('two')];
    expect(idsOf(load(stored).entities)).toEqual(['bandit', 'one']);
    const hunt = makeQuest({ type: 'HUNT', targetEntityId: 'two' });
    expect(idsOf(load(stored, [], hunt).entities)).toEqual(['two', 'bandit']);
  });

  test('targets go with their contracts', () => {
    const targets = ['a', 'b'].map((id) => makeEntity({ id, isQuestTarget: true }));
    const hunt = makeQuest({ type: 'HUNT', targetEntityName: '流寇' });
    expect(idsOf(load(targets).entities)).toEqual([]);
    expect(idsOf(load(targets, [], { ...hunt, targetEntityId: 'b' }).entities)).toEqual(['b']);
    expect(idsOf(load(targets, [], { ...hunt, targetEntityId: 'gone' }).entities)).toEqual(['a', 'b']);
  });
});

describe('camps of old saves', () => {
  test.each<[string, unknown]>([
    ['in no region', { ...makeCamp(), region: 'EAST' }],
    ['of nobody', makeCamp({ namePool: [' '] })],
    ['of a legend that is no more', makeCamp({ id: 'boss_nobody', isBoss: true })],
  ])('a camp %s is left out', (_, stored) => {
    expect(sanitizeCamp(stored as object)).toBeNull();
  });

  test('numbers may be texts; a beaten legend has been paid for', () => {
    expect(sanitizeCamp({ ...makeCamp(), maxAlive: '3', lastSpawnDay: '12' })).toMatchObject({ maxAlive: 3, lastSpawnDay: 12 });
    const stored = { ...makeCamp({ id: 'boss_forge', isBoss: true, destroyed: true }), spawnCooldown: 3 };
    expect(sanitizeCamp(stored)).toMatchObject({ destroyed: false, cleared: true, clearRewardClaimed: true, spawnCooldown: 28 });
  });

  test('each has as many people out as it may: those near the band, and whom it hunts', () => {
    const roamers = ['far', 'near', 'hunted'].map((id, place) => makeEntity({ id, campId: 'camp-north-4', x: 5 + place * 5 }));
    const old = { ...makeCamp({ id: 'camp-north-4', spawnCooldown: 2 }), templateIndex: undefined };
    const party = makeBand({ x: 10, y: 5 });
    const { entities, camps } = normalizeCampRoamers([old], roamers, party);
    expect([idsOf(entities), camps[0]]).toMatchObject([['near'], { templateIndex: 4, currentAlive: 1, spawnCooldown: 6 }]);
    const hunter = { ...party, activeQuest: makeQuest({ targetEntityId: 'hunted' }) };
    expect(idsOf(normalizeCampRoamers([old], roamers, hunter).entities)).toEqual(['hunted']);
  });
});

test('a hunt finds its quarry again, if it is not too far', () => {
  const hunt = makeQuest({ type: 'HUNT', targetEntityName: '流寇', targetEntityId: 'old' });
  const quarry = makeEntity({ id: 'new', isQuestTarget: true });
  const targetFrom = (x: number, quest: Quest = hunt) =>
    rebindQuestTarget(quest, [quarry], { sourceCity: null, partyPosition: { x, y: 5 } }).targetEntityId;
  expect([targetFrom(21), targetFrom(22), targetFrom(39, { ...hunt, type: 'SIEGE' })]).toEqual(['new', undefined, 'new']);
  expect(targetFrom(5, { ...hunt, targetCampId: 'camp' })).toBe('old');
});

test('contracts of old times speak today’s language', () => {
  expect(normalizeQuestTexts(makeQuest({ title: '清剿黄巾余党' })).title).toBe('清剿游荡乱军');
  expect(normalizeQuestTexts(null)).toBeNull();
});
