/*
 * Checks what the trailer films are planned from: the road graph, points along a path, the shared
 * start of the three routes, the siege ring and the texts in the tables. Small maps are written by
 * hand through land, which fills everything unnamed with plains; only the junction test runs on a
 * generated world, seeded so that it comes out the same each time. The siege tests use the real
 * presets and slots, so their expected coordinates depend on the table data.
 */
import { describe, expect, it, test } from 'vitest';
import { gmTrailerRoutePresets } from '../data/presets';
import { stringSeededRandom } from '../data/random';
import { findEventTemplate } from '../events/templates';
import { generatePreviewWorld } from '../world/gen/worldLayouts';
import { distanceBetween } from '../world/sim/places';
import { makeCity } from '../world/testWorld';
import type { RoadDirection, WorldTile } from '../world/types';
import { buildRoadGraph, findRoadRoutes } from './roadGraph';
import { placeBeside, pointAlongPolyline, revealTilesAlong } from './trailerPath';
import { planTrailerJunction } from './trailerRoute';
import { findSiegeRingCenter, planTrailerSiegeRing } from './trailerSiege';
import { gmTrailerRouteSequences, gmTrailerSiegePresets, gmTrailerSiegeRingSlots } from './trailers';

const side = 30;

/** Plains, but for what is written: C a city, R a road that tells where it leads, r one that doesn't. */
function land(written: Readonly<Record<string, string>>): WorldTile[] {
  // Tiles come row by row, so index 35 is x 5, y 1. The siege search takes the map's side from the
  // number of tiles, which is why the land must stay square.
  return Array.from({ length: side * side }, (_, index) => {
    const [x, y] = [index % side, Math.floor(index / side)];
    // 'R south' splits into the kind R and the ways ['south']. A tile that isn't written gives an
    // empty kind, which becomes plains below.
    const [kind, ...ways] = (written[`${x},${y}`] ?? '').split(' ');
    const type = kind === 'C' ? 'CITY' : kind ? 'ROAD' : 'PLAINS';
    // Spreading false adds nothing, so an r tile has no roadConnections key at all, rather than an
    // empty list.
    return { x, y, type, height: 0, explored: false, ...(kind === 'R' && { roadConnections: ways as RoadDirection[] }) };
  });
}

describe('the roads', () => {
  it('lead where they say, and into every city beside them', () => {
    const graph = buildRoadGraph(
      land({ '1,1': 'C', '2,2': 'r', '3,2': 'r', '1,2': 'R south', '1,3': 'r', '0,3': 'R north' }),
      side,
    );
    const neighbours = Object.fromEntries([...graph].map(([key, node]) => [key, node.neighbours]));
    // The city links to both roads that touch it, even the diagonal one at 2,2. The two r tiles at
    // 2,2 and 3,2 lie side by side yet stay unlinked, and the road at 0,3 points north at plains,
    // so it leads nowhere. The link from 1,2 to 1,3 counts both ways although only 1,2 names it.
    expect(neighbours).toEqual({
      '1,1': ['1,2', '2,2'],
      '2,2': ['1,1'],
      '3,2': [],
      '1,2': ['1,1', '1,3'],
      '1,3': ['1,2'],
      '0,3': [],
    });
  });

  it('are followed from a little short of the wished length to a little beyond it', () => {
    const row = Object.fromEntries(Array.from({ length: 20 }, (_, x) => [`${x},5`, 'R east']));
    const graph = buildRoadGraph(land(row), side);
    const routes = findRoadRoutes(graph, graph.get('0,5')!, '1,5', 8, 10);
    expect(routes.map(({ distance }) => distance)).toEqual([7, 8, 9, 10, 11, 12]);
    // The start is one of the points, so a distance of 7 has eight of them.
    expect(routes[0]!.points.map(({ x }) => x)).toEqual([0, 1, 2, 3, 4, 5, 6, 7]);
  });
});

test('places beside a way', () => {
  // The doubled first point makes a stretch of no length, which must not upset the direction. The
  // whole path is 8 long: 6 along it is 4 east and 2 south. Beside means to the right of the
  // march, so south while heading east and west while heading south; a distance of 99 stops at the
  // end.
  const path = [
    { x: 0, y: 0 },
    { x: 0, y: 0 },
    { x: 4, y: 0 },
    { x: 4, y: 4 },
  ];
  expect(pointAlongPolyline(path, 6).point).toEqual({ x: 4, y: 2 });
  expect(placeBeside(path, 1, 1)).toEqual({ x: 1, y: 1 });
  expect(placeBeside(path, 99, 1)).toEqual({ x: 3, y: 4 });
  const march = [
    { x: 5, y: 5 },
    { x: 8, y: 5 },
  ];
  const seen = revealTilesAlong(land({}), march, 1).filter(({ explored }) => explored);
  // Three rows over the four columns from 5 to 8, plus the one tile beyond each end; the corners
  // there are farther off than 1.
  expect(seen).toHaveLength(3 * 4 + 2);
});

describe('a film of three ways', () => {
  const world = { ...generatePreviewWorld('CLASSIC', { seed: 7, rng: stringSeededRandom('seven') }), camps: [] };

  it('begins where they part clearly, the same place every time', () => {
    const plans = planTrailerJunction(gmTrailerRoutePresets, world)!;
    expect(planTrailerJunction(gmTrailerRoutePresets, world)).toEqual(plans);
    const [road, corridor, wilds] = gmTrailerRoutePresets.map(({ id }) => plans.get(id)!);
    expect([corridor!.start, wilds!.start]).toEqual([road!.start, road!.start]);
    const headings = [road!, corridor!, wilds!].map(({ start, waypoints: [first] }) =>
      Math.atan2(first!.y - start.y, first!.x - start.x),
    );
    // Going through the cosine folds the difference into 0 to 180 degrees, so headings of 350 and
    // 10 degrees are 20 apart, not 340.
    const apart = (a: number, b: number): number => (Math.acos(Math.cos(a - b)) * 180) / Math.PI;
    const [a, b, c] = headings as [number, number, number];
    // the way into the wilds ends on fitting ground near its direction
    expect(apart(a, b)).toBeGreaterThan(54.9);
    expect(Math.min(apart(a, c), apart(b, c))).toBeGreaterThan(40);
  });

  it('needs roads', () =>
    expect(planTrailerJunction(gmTrailerRoutePresets, { tiles: land({}), cities: [], camps: [] })).toBeNull());
});

describe('a besieged stronghold', () => {
  const [preset] = gmTrailerSiegePresets;
  const corner = { x: 0, y: 0 };

  it('stands where the whole ring has room, as near to the band as can be', () => {
    // Both coordinates must keep the margin from the edge, so the nearest fitting tile to the
    // corner lies on the diagonal. That it is 7 and not 6 means the largest radius plus the
    // padding is more than 6 and at most 7.
    expect(findSiegeRingCenter(preset!, gmTrailerSiegeRingSlots, land({}), [], corner)).toEqual({ x: 7, y: 7 });
    const ring = planTrailerSiegeRing(preset!, { tiles: land({}), cities: [] }, corner)!;
    expect(ring.entities.filter(({ hideWorldMapLabel }) => !hideWorldMapLabel).map(({ id }) => id.split('-').at(-1))).toEqual([
      '1',
      '3',
      '5',
      '7',
    ]);
    // The third slot stands due south of the center, so its radius is added to y alone.
    expect(ring.entities[2]).toMatchObject({ x: 7, y: 7 + 4.15, targetX: 7, targetY: 7 });
  });

  it('keeps off a city that some of its armies would have to go around', () => {
    const nearest = { x: 7, y: 7 };
    const capital = makeCity({ x: 13, y: 7, type: 'CAPITAL' });
    // Makes sure that the distance rule alone would allow this tile, so that only the blocked ways
    // can be what rules it out.
    expect(distanceBetween(capital, nearest)).toBeGreaterThan(preset!.minCityDistance);
    expect(findSiegeRingCenter(preset!, gmTrailerSiegeRingSlots, land({}), [capital], corner)).not.toEqual(nearest);
  });

  it('has no place on a map without open ground', () => {
    const swamp = land({}).map((tile) => ({ ...tile, type: 'SWAMP' }));
    expect(planTrailerSiegeRing(preset!, { tiles: swamp, cities: [] }, corner)).toBeNull();
  });
});

test('the choice that a trailer recommends exists in its story', () => {
  const stories = gmTrailerRouteSequences.filter(({ eventId }) => eventId);
  for (const { eventId, presentationLabel, recommendedChoice } of stories) {
    const { title, choices } = findEventTemplate(eventId!)!;
    // The table holds the choice without its closing full stop, while the story's text has it.
    expect([title, choices.map(({ text }) => text)]).toEqual([
      presentationLabel,
      expect.arrayContaining([`${recommendedChoice}。`]),
    ]);
  }
});
