/*
 * Pins down how a tile's open ways become a road, in three forms: turned picture pieces, a single
 * tile picture, and stroked lines. The first two take connections built by hand, while the strokes
 * are worked out from a small map.
 */
import { expect, test } from 'vitest';
import type { RoadConnections } from '../../world/gen/roadTiles';
import { makeTiles } from '../../world/testWorld';
import type { RoadDirection } from '../../world/types';
import { pickTileImage, TileImageSet } from '../art/tileImages';
import { chooseRoadTileShape } from './roadShapes';
import { getRoadStrokeSegments } from './roadStrokes';

/**
 * Ways not named stay undefined, which `chooseRoadTileShape` reads as no road.
 */
const joined = (...ways: RoadDirection[]): RoadConnections =>
  Object.fromEntries(ways.map((way) => [way, true])) as RoadConnections;

// Ways count clockwise in eighths from north. North and west are 0 and 6, not two apart, so the
// curve starts from west: 6 * 45 + 270 = 540, which is 180 after a full turn.
test.each([
  [['north', 'south'], 'straight', [['road_straight', 0, 1]]],
  [['northEast', 'southWest'], 'straight', [['road_straight', 45, Math.SQRT2]]],
  [['north', 'east'], 'curve', [['road_curve_gentle', 270, 1]]],
  [['east', 'south'], 'curve', [['road_curve_gentle', 0, 1]]],
  [['north', 'west'], 'curve', [['road_curve_gentle', 180, 1]]],
  [['west'], 'endpoint', [['road_end_cap', 90, 1]]],
  [
    ['north', 'northEast'],
    'joined',
    [
      ['road_end_cap', 180, 1],
      ['road_end_cap', 225, Math.SQRT2],
    ],
  ],
  [[], 'isolated', []],
] as const)('a road to %j is %s', (ways, kind, segments) => {
  const shape = chooseRoadTileShape(joined(...ways));
  expect(shape.kind).toBe(kind);
  expect(shape.segments.map(({ assetId, rotationDeg, lengthScale }) => [assetId, rotationDeg, lengthScale])).toEqual(segments);
  expect(shape.junction !== undefined).toBe(kind === 'joined' || kind === 'isolated');
});

test.each([
  [['north', 'east'], 'corner_ne'],
  [['south', 'west'], 'corner_ws'],
  [['west'], 'straight_ew'],
  [['northEast', 'southWest'], 'cross'],
  [['north', 'east', 'west'], 'cross'],
] as const)('the picture of a road to %j is %s', (ways, variant) => {
  const [tile] = makeTiles(1, () => 'ROAD');
  expect(pickTileImage(new TileImageSet(), tile!, joined(...ways))!.config.variant).toBe(variant);
});

// The roads form a cross through the middle tile, index 4. Its stored ways are expected to win
// over what its neighbours suggest: south-east is open although plains lie there.
test('a road bends through its tile, and spreads from the middle where it forks', () => {
  const tiles = makeTiles(3, (x, y) => (x === 1 || y === 1 ? 'ROAD' : 'PLAINS'));
  const withWays = (...roadConnections: RoadDirection[]) => tiles.with(4, { ...tiles[4]!, roadConnections });
  const center = { x: 1.5, y: 1.5 };
  expect(getRoadStrokeSegments(withWays('north', 'southEast'), 3, 1, 1)).toEqual([
    { start: { x: 1.5, y: 1 }, center, end: { x: 2, y: 2 } },
  ]);
  expect(getRoadStrokeSegments(withWays('north', 'east', 'south'), 3, 1, 1)).toHaveLength(3);
  // The corner tile is plains, so it has no strokes.
  expect(getRoadStrokeSegments(tiles, 3, 0, 0)).toEqual([]);
});
