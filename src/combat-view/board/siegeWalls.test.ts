/*
 * Checks the battlements and the gate by counting and locating the pictures they draw, without a
 * real canvas. `paint` hands a drawing function a fake context and a small frame built on the
 * shared `land`, then returns the noted `drawImage` calls.
 */
import { describe, expect, test, vi } from 'vitest';
import type { CombatTerrainCell, CombatUnit, SiegeScenario } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { boardLand } from './cells';
import type { BoardContext, BoardFrame } from './frame';
import { hexToPixel } from './hexGeometry';
import { drawSiegeGateImage, drawWallBattlements } from './siegeWalls';

const cell = (type: string, groundHeight = 0): CombatTerrainCell => ({
  type,
  groundType: type,
  height: groundHeight,
  groundHeight,
});
/**
 * A wall walk in the middle with a level wall, stairs, a street and mud around it. Its two other
 * neighbours are left out on purpose, to stand for the edge of the field.
 */
const land = boardLand({
  siege: {} as SiegeScenario,
  terrainGrid: new Map([
    ['0,0', cell('WALL_WALK', 2)],
    ['0,1', cell('WALL_WALK', 2)],
    ['1,0', cell('CITY_STAIRS', 1)],
    ['1,-1', cell('CITY_STREET')],
    ['-1,0', cell('SIEGE_MUD')],
  ]),
});

/** Notes which pictures are drawn, and where. */
function paint(draw: (context: BoardContext, frame: BoardFrame) => void, frame: Partial<BoardFrame> = {}) {
  const drawn: { readonly path: string; readonly left: number; readonly top: number }[] = [];
  const context = {
    ...Object.fromEntries(['save', 'restore', 'transform'].map((name) => [name, vi.fn<() => void>()])),
    drawImage: ({ path }: { path: string }, left: number, top: number) => drawn.push({ path, left, top }),
  } as unknown as BoardContext;
  // Every path yields a picture, so the shapes drawn without one don't come into play here.
  const pictures = { get: (path: string) => ({ path, naturalWidth: 100, naturalHeight: 50 }) };
  draw(context, {
    land,
    view: { pictures },
    visible: new Set(),
    explored: new Set(land.byKey.keys()),
    ...frame,
  } as unknown as BoardFrame);
  return drawn;
}

test('battlements stand over every lower neighbour, also beyond the field, but not where stairs come up', () => {
  const runs = paint((context, frame) => drawWallBattlements(context, land.byKey.get('0,0')!, frame));
  // Street, mud and the two absent hexes make 4. The level wall is not lower, and the stairs are
  // left open.
  expect(runs).toHaveLength(4);
});

describe('the gate', () => {
  const gateAt = (changes: Partial<CombatUnit> = {}, visible: readonly string[] = ['0,0']) => {
    const unit = { id: 'gate', combatPos: { q: 0, r: 0 }, isDead: false, ...changes } as CombatUnit;
    return paint(drawSiegeGateImage, { gate: { unit, ...hexToPixel(unit.combatPos) }, visible: new Set(visible) });
  };

  test('is drawn closed or breached, and only while one of its hexes is visible', () => {
    expect(gateAt().map(({ path }) => path)).toEqual([uiConfig.combatSiegeBorderGateClosedAssetPath]);
    expect(gateAt({ isDead: true }).map(({ path }) => path)).toEqual([uiConfig.combatSiegeBorderGateBreachedAssetPath]);
    // Seeing the wall next to the gate is not enough.
    expect(gateAt({}, ['0,1'])).toEqual([]);
  });

  test('stands as high as the ground under it', () => {
    // The gate's hex is a wall walk, so the extra visual height of walls is added to its 2 levels.
    const lift = (2 + uiConfig.combatSiegeWallVisualExtraHeight) * uiConfig.combatTerrainHeightMultiplier;
    // -242 and -332 follow from the gate's sizes and offsets in `uiConfig` and must be adapted
    // when those change. The list also has to hold exactly one picture, as the gate is not on
    // turn.
    expect(gateAt()).toMatchObject([{ left: -242, top: -lift - 332 }]);
  });
});
