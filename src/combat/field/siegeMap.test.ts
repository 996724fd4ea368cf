/*
 * Checks the siege maps by building whole battlefields and looking at single hexes, and the
 * compound solver by running it on the real tables. The expected coordinates, scores and ids
 * therefore follow the table data: an edit to a map can fail these tests without any change in
 * code. The last test guards the tables themselves against names that the terrain types or visuals
 * don't know.
 */
import { describe, expect, test } from 'vitest';
import { combatTerrainTypes } from '../../data/terrainTypes';
import { combatTerrainVisualsById } from '../../data/terrainVisuals';
import { siegeDeploymentSlots } from '../setup/siegeSlots';
import { buildStandaloneEnvironment } from './environment';
import { generateBattlefield } from './generateBattlefield';
import { solveSiegeCompounds } from './siegeCompounds';
import { compoundLayouts, layoutCells, layoutInstances, layoutObjects, layoutRegions } from './siegeLayouts';
import { getSiegeWallArtPlacements } from './siegeWallArt';

describe('the city map', () => {
  // Built once while the tests are collected and shared by them, so they must only read it.
  const grid = generateBattlefield({ encounterKind: 'SIEGE', gridRange: 17 });

  test('has a gate to break, a wall to stand on and stairs up to it', () => {
    // A full disc of range 17 has 1 + 3 * 17 * 18 = 919 hexes.
    expect(grid.size).toBe(919);
    // toEqual also proves that no object stands in the gateway, since a further defined field
    // would fail it. toMatchObject, used below, ignores other fields.
    expect(grid.get('3,0')).toEqual({ type: 'CITY_STREET', height: 0, groundType: 'CITY_STREET', groundHeight: 0 });
    expect(grid.get('3,1')).toMatchObject({
      type: 'WALL_WALK',
      height: 2,
      objectType: 'CITY_WALL',
      objectLayerId: 'CITY_WALL_HIDDEN',
      multiHexObjectId: 'WALL_LOWER_INNER',
    });
    expect(grid.get('5,-7')).toMatchObject({ height: 1, groundHeight: 1, objectLayerId: 'SIEGE_BORDER_STAIRS_V4' });
    expect(grid.get('5,-6')).toMatchObject({ height: 1, objectLayerId: 'CITY_STAIRS_HIDDEN' });
  });

  test('draws a large object once and closes all its hexes', () => {
    const platform = [...grid.values()].filter((cell) => cell.multiHexObjectId === 'GARRISON_PLATFORM_V2_2X1');
    expect(platform.map((cell) => cell.type)).toEqual(Array.from({ length: 6 }, () => 'CITY_LOW_WALL'));
    // Only the first hex of a footprint carries the picture; the other five have a hidden layer.
    expect(platform.filter((cell) => cell.objectLayerId === 'SIEGE_GARRISON_PLATFORM_V2')).toHaveLength(1);
    for (const key of ['13,-14', '14,-14', '15,-14', '16,-14']) expect(grid.get(key)?.type).toBe('CITY_WALL');
  });

  test('has the ground of the surrounding land outside its walls', () => {
    const inSnow = generateBattlefield({
      encounterKind: 'SIEGE',
      gridRange: 17,
      environment: buildStandaloneEnvironment('SNOW'),
    });
    // The same hex outside the walls is mud by default and snow in a snowy land, while the street
    // inside keeps its type.
    expect([grid.get('0,0')?.type, inSnow.get('0,0')?.type, inSnow.get('8,0')?.type]).toEqual([
      'SIEGE_MUD',
      'SNOW',
      'CITY_STREET',
    ]);
  });

  test('shows its outer wall in sieges only', () => {
    expect(getSiegeWallArtPlacements('SIEGE', 'QIN_ARMY').map(({ slotId }) => slotId)).toEqual(['BOUNDARY_DIAGONAL_WALL_V4']);
    expect(getSiegeWallArtPlacements('ROAMING', 'BANDIT')).toEqual([]);
  });
});

test('the older siege has a straight wall with an open gate and high ground behind it', () => {
  const grid = generateBattlefield({ encounterKind: 'SIEGE', siegeLayoutId: 'SIEGE_LEGACY', siegeTier: 2 });
  // The values fit a wall from r -6 to 6: r -7 lies past its end, r 0 is the gate, and the
  // pictures stand at r -4 and 4, as ceil((6 + 1) / 2) = 4.
  expect([-7, -6, -4, -1, 0, 4, 6].map((r) => grid.get(`3,${r}`)?.objectLayerId)).toEqual([
    undefined,
    'CITY_WALL_HIDDEN',
    'CITY_WALL_SPAN_V2',
    'CITY_WALL_HIDDEN',
    undefined,
    'CITY_WALL_SPAN_V2',
    'CITY_WALL_HIDDEN',
  ]);
  expect(grid.get('5,0')).toMatchObject({ type: 'HILLS', height: 2 });
});

describe('compounds', () => {
  const slots = siegeDeploymentSlots.filter(({ layoutId }) => layoutId === 'SIEGE_BORDER');

  test('find the order that suits their places', () => {
    // Objects and compounds go in without a filter by layout, so all their rows must be solvable
    // together. The results are listed in the order of settling, by rising anchorR.
    const solved = solveSiegeCompounds(layoutObjects, compoundLayouts, slots).compounds;
    expect(solved.map(({ compoundId, score }) => [compoundId, score])).toEqual([
      ['NORTH_COMMAND_LINE', 400],
      ['EAST_DRILL_YARD', 400],
      ['CENTRAL_SHIELD_LINE', 200],
      ['SOUTH_LOGISTICS_LINE', 300],
    ]);
    // The keys are sorted as texts, which puts 10 before 5.
    expect(solved[0]!.occupiedKeys).toEqual(['10,-8', '11,-8', '12,-9', '5,-6', '6,-6', '7,-7', '9,-8']);
  });

  test.each([
    ['when they cover a slot of the defenders', { slots: [{ q: 9, r: -4 }] }, 'EAST_DRILL_YARD: 9,-4 overlaps a defender slot'],
    ['when they leave the city', { compound: { qMax: 10 } }, 'NORTH_COMMAND_LINE: 12,-9 leaves the configured city band'],
    [
      'when they are too close to each other',
      { compound: { minOtherCompoundGap: 9 } },
      'EAST_DRILL_YARD: compound gap 3 is below 9',
    ],
    ['when they lack profiles', { compound: { supportSlotProfiles: ['ANY'] } }, /must have equal counts$/],
  ])('are refused %s', (_, change: { slots?: typeof slots | { q: number; r: number }[]; compound?: object }, message) => {
    // The change applies to all compounds, so the message names the first one in settling order
    // that breaks the rule. For the gap this can be the second at the earliest, as the first has
    // no neighbour to be measured against.
    const compounds = compoundLayouts.map((compound) => ({ ...compound, ...change.compound }));
    expect(() => solveSiegeCompounds(layoutObjects, compounds, change.slots ?? slots)).toThrow(message);
  });
});

test('the tables of siege maps name only what exists', () => {
  const grounds = [...layoutRegions, ...layoutCells].map(({ groundType }) => groundType);
  // Boundary walls are left out because their layer ids are looked up among the wall art, not
  // among the terrain visuals.
  const standing = [...layoutInstances, ...layoutObjects].filter(({ logicType }) => logicType !== 'SIEGE_BOUNDARY_WALL');
  const types = [...grounds, ...standing.flatMap(({ logicType, surfaceType }) => [logicType, surfaceType])];
  // Comparing the unknown names with an empty list makes a failure print them.
  expect([...new Set(types)].filter((type) => !combatTerrainTypes.has(type))).toEqual([]);
  expect(standing.filter(({ visualLayerId }) => !combatTerrainVisualsById.has(visualLayerId))).toEqual([]);
});
