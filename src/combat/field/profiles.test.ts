/*
 * Checks which profile and camp layout a battle gets, using the game's own tables, so edits to
 * those tables can change the results.
 */
import { expect, test } from 'vitest';
import { pickBattleLayoutShape, selectBattleTerrainProfile } from './profiles';

// Each row gives the arguments, the expected profile, and a terrain its list must contain; "*"
// shows that a catch-all profile was chosen.
test.each([
  [['FOREST', 'ROAMING'], 'ROAMING_FOREST', 'FOREST'],
  [['CITY', 'ROAMING'], 'ROAMING_PLAINS', 'PLAINS'],
  [['FOREST', 'CAMP', 'BANDIT'], 'CAMP_ORGANIZED', 'FOREST'],
  [['CITY', 'CAMP', 'BANDIT'], 'CAMP_ORGANIZED', '*'],
  // beasts led like bandits: the order of the table decides
  [['CITY', 'CAMP', 'BEAST', 'BANDIT'], 'CAMP_ORGANIZED', '*'],
  [['SNOW', 'BOSS_CAMP', 'UNDEAD'], 'CAMP_NATURAL', 'SNOW'],
  [['SNOW', 'SIEGE', 'QIN_ARMY'], 'SIEGE_FORTIFIED', '*'],
])('%j is fought on %s', (battle, profileId, terrain) => {
  const profile = selectBattleTerrainProfile(...(battle as [string]));
  expect([profile.profileId, profile.terrainType]).toEqual([profileId, expect.arrayContaining([terrain])]);
});

test('camps of people are laid out in five ways, beasts and roads in none', () => {
  const layouts = Array.from({ length: 300 }, (_, seed) => pickBattleLayoutShape('CAMP_ORGANIZED', 'CAMP', 'BANDIT', seed));
  // With 300 seeds each shape has ample chance to occur; an undefined layout would count as a
  // further value.
  expect(new Set(layouts.map((layout) => layout?.shape)).size).toBe(5);
  expect(pickBattleLayoutShape('CAMP_NATURAL', 'CAMP', 'BEAST')).toBeUndefined();
  expect(pickBattleLayoutShape('ROAMING_PLAINS', 'ROAMING')).toBeUndefined();
});
