import { describe, expect, test } from 'vitest';
import { makeMercenary, makeRoll } from '../../people/testPeople';
import { makeCamp, makeEntity, makeWorld, smallMap } from '../../world/sim/testLife';
import { makeQuest } from '../../world/testWorld';
import { member, person } from './people';
import { camp, entity, quest } from './world';

/** Places are read by the size of the map. */
makeWorld();

describe('somebody on the map', () => {
  test.each<[string, unknown]>([
    ['nothing', null],
    ['no place', { ...makeEntity(), x: null }],
    ['no name', makeEntity({ name: ' ' })],
    ['a kind that there is no more', makeEntity({ type: 'DRAGON' })],
    ['no side', makeEntity({ faction: undefined })],
    ['no mind', makeEntity({ worldAIType: undefined })],
  ])('of whom a save knows %s is left out', (_, stored) => {
    expect(entity(stored)).toBeUndefined();
  });

  test('who walked off the map is back on it and at home there, under today’s name', () => {
    const stored = { ...makeEntity({ x: smallMap, name: '太平道妖人 ' }), homeX: undefined, targetX: 'there' };
    const edge = smallMap - 0.001;
    expect(entity(stored)).toMatchObject({ x: edge, homeX: edge, targetX: null, name: '方术邪徒' });
  });
});

describe('a camp', () => {
  test.each<[string, unknown]>([
    ['in no region', { ...makeCamp(), region: 'EAST' }],
    ['of nobody', makeCamp({ namePool: [' '] })],
    ['of a legend that is no more', makeCamp({ id: 'boss_nobody', isBoss: true })],
  ])('%s is left out', (_, stored) => {
    expect(camp(stored)).toBeUndefined();
  });

  test('may hold its numbers as texts; a beaten legend’s has been paid for', () => {
    expect(camp({ ...makeCamp(), maxAlive: '3', lastSpawnDay: '12' })).toMatchObject({ maxAlive: 3, lastSpawnDay: 12 });
    const beaten = { ...makeCamp({ id: 'boss_forge', destroyed: true }), bossName: undefined, spawnCooldown: 3 };
    expect(camp(beaten)).toMatchObject({
      isBoss: true,
      bossName: '铸剑遗址',
      destroyed: false,
      cleared: true,
      clearRewardClaimed: true,
      spawnCooldown: 28,
    });
  });
});

test('a contract of old times speaks of today’s enemies', () => {
  expect(quest(makeQuest({ title: '清剿黄巾余党' }))).toMatchObject({ title: '清剿游荡乱军' });
});

describe('a person', () => {
  test.each([
    [104.5, 105],
    [-3, 0],
    ['12点', 12],
    ['无', 105],
    [undefined, 105],
  ])('with the initiative %s has %s', (initiative, read) => {
    const { stats } = makeMercenary();
    expect(person({ ...makeMercenary(), stats: { ...stats, initiative } })!.stats.initiative).toBe(read);
  });

  test('of the band whose level-ups were never counted has them all before him', () => {
    expect(member({ ...makeMercenary({ level: 4 }), pendingLevelUps: undefined })!.pendingLevelUps).toBe(3);
    expect(member(makeMercenary({ level: 4 }))!.pendingLevelUps).toBe(0);
  });

  test('remembers only level-ups that can be taken back, and gains that are whole', () => {
    const read = member({
      ...makeMercenary(),
      pendingLevelUpRolls: [{ hp: 3 }, makeRoll(2)],
      levelUpAllocations: [
        { selectedStats: ['luck'], roll: makeRoll(1) },
        { selectedStats: ['hp', 'luck'], roll: { hp: 5 } },
      ],
    });
    expect(read).toMatchObject({
      pendingLevelUpRolls: [makeRoll(2)],
      levelUpAllocations: [{ selectedStats: ['hp'], roll: { ...makeRoll(0), hp: 5 } }],
    });
  });
});
