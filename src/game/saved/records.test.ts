/*
 * Checks what the readers make of damaged and outdated data. A case takes a sound thing from a
 * maker function, spoils a few of its fields, and expects either undefined or the repaired result.
 * `makeWorld` has to run first, as parties and camps are read against its map.
 */
import { describe, expect, test } from 'vitest';
import { makeMercenary, makeRoll } from '../../people/testPeople';
import { makeCamp, makeEntity, makeWorld, smallMap } from '../../world/sim/testLife';
import { makeQuest } from '../../world/testWorld';
import { member, person } from './people';
import { camp, entity, quest } from './world';

/** Sets the size of the map, to which coordinates are clamped. */
makeWorld();

describe('a party on the map', () => {
  test.each<[string, unknown]>([
    ['no record at all', null],
    ['no place', { ...makeEntity(), x: null }],
    ['no name', makeEntity({ name: ' ' })],
    ['a kind that no longer exists', makeEntity({ type: 'DRAGON' })],
    ['no faction', makeEntity({ faction: undefined })],
    ['no behaviour', makeEntity({ worldAIType: undefined })],
  ])('with %s is left out', (_, stored) => {
    expect(entity(stored)).toBeUndefined();
  });

  test('that stood beyond the edge is moved back, has its home there, and gets its present name', () => {
    // The trailing blank goes before the name is replaced, 'there' isn't a number and becomes
    // null, and the missing homeX is taken from x after it was moved.
    const stored = { ...makeEntity({ x: smallMap, name: '太平道妖人 ' }), homeX: undefined, targetX: 'there' };
    const edge = smallMap - 0.001;
    expect(entity(stored)).toMatchObject({ x: edge, homeX: edge, targetX: null, name: '方术邪徒' });
  });
});

describe('a camp', () => {
  // The last row is marked as a boss, so it is looked up in the boss table, where its id isn't
  // found.
  test.each<[string, unknown]>([
    ['in no region', { ...makeCamp(), region: 'EAST' }],
    ['without a name', makeCamp({ namePool: [' '] })],
    ['of a boss who no longer exists', makeCamp({ id: 'boss_nobody', isBoss: true })],
  ])('%s is left out', (_, stored) => {
    expect(camp(stored)).toBeUndefined();
  });

  test('may hold its numbers as texts; that of a beaten boss has been rewarded', () => {
    expect(camp({ ...makeCamp(), maxAlive: '3', lastSpawnDay: '12' })).toMatchObject({ maxAlive: 3, lastSpawnDay: 12 });
    // The saved cooldown of 3 loses to the 28 of the table, and the missing name is filled in from
    // there.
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

test('a contract of an old save names its enemies as they are called now', () => {
  expect(quest(makeQuest({ title: '清剿黄巾余党' }))).toMatchObject({ title: '清剿游荡乱军' });
});

describe('a person', () => {
  // The first 105 comes from rounding 104.5. In the last two rows nothing can be read, and 105 is
  // the default worked out for this person.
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

  test('of the band whose level-ups were never counted has all of them open', () => {
    expect(member({ ...makeMercenary({ level: 4 }), pendingLevelUps: undefined })!.pendingLevelUps).toBe(3);
    expect(member(makeMercenary({ level: 4 }))!.pendingLevelUps).toBe(0);
  });

  test('keeps only level-ups whose stats exist, and rolls that are complete', () => {
    // { hp: 3 } lacks seven figures. The first allocation has no known stat left and is dropped
    // despite its sound roll; the second keeps 'hp', and its roll is filled up with 0.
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
