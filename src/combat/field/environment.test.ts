/*
 * Exercises how an encounter's surroundings are derived: which tile or override decides the
 * ground, which neighbouring land shows, how a road's direction is found, and which kind of
 * encounter an enemy leads to. The small letter maps are square because the map size is taken from
 * the root of the tile count. Expected names, strengths and seeds come from the real data table,
 * so changing that table can change these results.
 */
import { describe, expect, test } from 'vitest';
import type { Camp, RoadDirection, TileEnvironment, WorldEntity, WorldTile } from '../../world/types';
import {
  buildCombatEnvironment,
  buildStandaloneEnvironment,
  formatCombatEnvironmentLabel,
  getTileRoadDirection,
  resolveEncounterKind,
  rollCombatTerrainSeed,
} from './environment';

const foe = (given: Partial<WorldEntity> = {}): WorldEntity => ({
  id: 'foe',
  name: '山贼',
  type: 'BANDIT',
  x: 1,
  y: 1,
  ...given,
});
const camp: Camp = { id: 'camp', x: 2, y: 2, entityType: 'BANDIT' };
/**
 * Speed 0 together with this AI type makes a guard; the camp id then ties it to `camp`.
 */
const guard = foe({ campId: 'camp', speed: 0, worldAIType: 'BOSS_CAMP' });

const plains: TileEnvironment = buildStandaloneEnvironment('PLAINS');
const lands: Readonly<Record<string, TileEnvironment>> = {
  '.': plains,
  f: { ...plains, vegetation: 'FOREST' },
  s: buildStandaloneEnvironment('SWAMP'),
};

/** One letter a tile. */
const world = (...rows: readonly string[]): WorldTile[] =>
  rows.flatMap((row, y) =>
    [...row].map((land, x) => ({ x, y, type: 'PLAINS', height: 0, explored: true, environment: lands[land]! })),
  );

describe('the ground of an encounter', () => {
  // The centre is plains, with forest to the north, swamp to the east and west, and more plains to
  // the south.
  const tiles = world('.f.', 's.s', '...');

  test('is the tile under it, with the neighbour that lies on most sides', () => {
    // The party's 1.5 is floored to tile 1. The enemy is 3 tiles straight south, so the approach
    // is (0, 3) / 3 = (0, 1).
    const environment = buildCombatEnvironment({ x: 1.5, y: 1.5 }, tiles, [], foe({ x: 1.5, y: 4.5 }));
    expect(environment).toMatchObject({ worldX: 1, worldY: 1, approachX: 0, approachY: 1, onRoad: false });
    // Swamp wins with two sides against one for forest. Its direction is east, the first of its
    // two sides to be looked at.
    expect(environment.neighbor).toEqual({
      groundType: 'SWAMP',
      climate: 'WET',
      vegetation: 'OPEN',
      dx: 1,
      dy: 0,
      strength: 0.32,
    });
  });

  test('is what was forced, then what was settled before, unless the fight is elsewhere', () => {
    const pending = buildStandaloneEnvironment('SNOW');
    const forced = buildStandaloneEnvironment('DESERT');
    const entity = foe({ pendingCombatEnvironment: pending });
    const party = { x: 1, y: 1 };
    const groundFor = (options: Parameters<typeof buildCombatEnvironment>[4]) =>
      buildCombatEnvironment(party, tiles, [], entity, options).groundType;
    expect(groundFor({ terrainTypeOverride: 'SWAMP', combatEnvironmentOverride: forced })).toBe('SWAMP');
    expect(groundFor({ combatEnvironmentOverride: forced })).toBe('DESERT');
    expect(groundFor({})).toBe('SNOW');
    // A given location sets the pending environment aside. (99, −4) is clamped to (2, 0) on this
    // map of 3 by 3, which is plains.
    expect(groundFor({ combatLocation: { x: 99, y: -4 } })).toBe('PLAINS');
    expect(() => groundFor({ combatLocation: { x: Number.NaN, y: 0 } })).toThrow('finite encounter coordinates');
  });

  test('lies under the camp that is defended', () => {
    // Neither the party's tile (0, 0) nor the guard's (1, 1) is used.
    expect(buildCombatEnvironment({ x: 0, y: 0 }, tiles, [camp], guard)).toMatchObject({ worldX: 2, worldY: 2 });
  });
});

test.each<[RoadDirection[], object]>([
  [['north', 'south'], { roadDirectionX: 0, roadDirectionY: 1 }],
  [['west', 'east'], { roadDirectionX: 1, roadDirectionY: 0 }],
  [['north'], {}],
])('a road to %j', (roadConnections, direction) => {
  // West and east are the case that needs turning round: the raw difference points west, and
  // flipping it would leave −0 for y, which `toEqual` tells apart from 0. A single connection
  // forms no pair and so gives no direction.
  expect(getTileRoadDirection({ x: 0, y: 0, type: 'ROAD', height: 0, explored: true, roadConnections })).toEqual(direction);
});

test('enemies who stand still at a camp are fought there', () => {
  expect(resolveEncounterKind(guard, [camp])).toBe('CAMP');
  expect(resolveEncounterKind(guard, [{ ...camp, isBoss: true }])).toBe('BOSS_CAMP');
  expect(resolveEncounterKind({ ...guard, speed: 1 }, [camp])).toBe('ROAMING');
  expect(resolveEncounterKind(guard, [camp], 'SIEGE')).toBe('SIEGE');
});

test('raiders are fought in a siege once they loot, and in the open on their way', () => {
  // These raiders carry a siege kind the whole time; only the raid phase decides whether it
  // counts. Without a camp id, they fall back to roaming while they march.
  const raiders = { ...guard, campId: undefined, strongholdAction: 'RAID_ASSAULT', combatEncounterKind: 'SIEGE' } as const;
  expect(resolveEncounterKind({ ...raiders, speed: 0.6, strongholdRaidPhase: 'MARCHING' }, [camp])).toBe('ROAMING');
  expect(resolveEncounterKind({ ...raiders, strongholdRaidPhase: 'RAIDING' }, [camp])).toBe('SIEGE');
});

test.each([
  ['PLAINS', {}, '温带 · 草原'],
  ['MOUNTAIN', {}, '温带 · 山地'],
  ['FOREST_SNOW', { relief: 'HILLS', onRoad: true } as const, '寒地 · 雪原 · 林地 · 丘陵 · 道路'],
])('the label of %s names its climate, ground and special features', (land, given, label) => {
  expect(formatCombatEnvironmentLabel({ ...buildStandaloneEnvironment(land), ...given })).toBe(label);
});

test('a battlefield seed is never 0', () => {
  // With a maximum of 2147483646, the highest draw is floored to 2147483645 before 1 is added, so
  // both ends of the range are reached.
  expect([rollCombatTerrainSeed(() => 0), rollCombatTerrainSeed(() => 0.9999999999)]).toEqual([1, 2147483646]);
});
