/*
 * Checks the hex geometry together with the footprint rules built on it. Plain coordinates test
 * distances, codes and the field's edge; two-cell grids test heights; and small groups of units
 * test who occupies, blocks or surrounds a hex. The casts in the helpers allow partial records,
 * since these rules read just a few fields.
 */
import { describe, expect, it } from 'vitest';
import { battleOf, fighter, foe } from '../testBattle';
import type { CombatTerrainCell, SiegeScenario } from '../types';
import {
  countAdjacentEnemies,
  findUnitAtHex,
  getUnitFootprintOffsets,
  unitFootprintDistance,
  unitOccupiesHex,
  updateSurroundCounts,
} from './footprint';
import {
  canMoveAcrossHeight,
  canReachAcrossHeight,
  distanceToBattlefieldEdge,
  hexCode,
  hexDistance,
  hexFromCode,
  isBattlefieldEdgeHex,
  isInsideBattlefield,
} from './hex';

const at = (q: number, r: number) => ({ q, r });
/**
 * Without a second argument the ground is as high as the cell; a higher `height` stands for an
 * object on that ground.
 */
const cell = (height: number, groundHeight = height) => ({ type: 'PLAINS', height, groundHeight }) as CombatTerrainCell;
const siege = (layoutId: SiegeScenario['layoutId']) => ({ layoutId }) as SiegeScenario;

it.each([
  [at(0, 0), at(2, -1), 2],
  [at(0, 0), at(-3, 3), 3],
  [at(4, -2), at(4, -2), 0],
])('from %o to %o it is %d hexes', (from, to, distance) => {
  expect(hexDistance(from, to)).toBe(distance);
});

it('codes of hexes can be read back', () => {
  // For instance (−17, 17) becomes 47 × 128 + 81 = 6097, and dividing by 128 gives back 47 and 81,
  // each 64 too high.
  for (const hex of [at(0, 0), at(-17, 17), at(17, -17), at(-3, 0)]) expect(hexFromCode(hexCode(hex.q, hex.r))).toEqual(hex);
});

it('the field is a hexagon, larger before a walled city', () => {
  const open = battleOf([]);
  expect([at(15, 0), at(0, -15)].every((hex) => isBattlefieldEdgeHex(hex, open))).toBe(true);
  // (8, 8) is outside although neither coordinate passes 15, because their sum of 16 counts too.
  // In the same way (7, 7) lies one step from the edge.
  expect([at(16, 0), at(8, 8)].some((hex) => isInsideBattlefield(hex, open))).toBe(false);
  expect(distanceToBattlefieldEdge(at(7, 7), open)).toBe(1);
  expect(isInsideBattlefield(at(16, 0), battleOf([], { siege: siege('SIEGE_BORDER') }))).toBe(true);
});

describe('heights', () => {
  // Builds a new map each time, because the cells of a grid are indexed once per map and later
  // edits would go unseen.
  const grid = (far: CombatTerrainCell) =>
    new Map([
      ['0,0', cell(1)],
      ['1,0', far],
    ]);
  // Gives the answers in the order strike, then move; the expected pairs below follow it.
  const step = (far: CombatTerrainCell, layout?: SiegeScenario['layoutId']) =>
    [canReachAcrossHeight, canMoveAcrossHeight].map((rule) =>
      rule({ terrainGrid: grid(far), siege: layout && siege(layout) }, at(0, 0), at(1, 0)),
    );

  // The near hex has height 1. In the first row the open field compares it with the ground at 2, a
  // step of 1; the siege compares it with the wall at 5, a step of 4.
  it.each([
    ['the ground under an object counts in the open', cell(5, 2), undefined, [true, true]],
    ['the wall itself counts in a siege', cell(5, 2), 'SIEGE_BORDER', [false, false]],
    ['older siege maps let everyone climb, but not strike', cell(5, 2), 'SIEGE_LEGACY', [false, true]],
    ['one level is a step', cell(0), undefined, [true, true]],
    ['two levels are a wall', cell(3), undefined, [false, false]],
  ] as const)('%s', (_, far, layout, expected) => {
    expect(step(far, layout)).toEqual(expected);
  });

  it('don’t stop shots', () => {
    expect(canReachAcrossHeight({ terrainGrid: grid(cell(9)) }, at(0, 0), at(1, 0), true)).toBe(true);
  });
});

describe('footprints', () => {
  it('drop repeated and invalid offsets', () => {
    // The text turns into NaN, so the whole offset is dropped, while 0.7 is merely cut to 0.
    const broken = { q: 'here' as unknown as number, r: 1 };
    expect(getUnitFootprintOffsets({ combatFootprintOffsets: [at(0, 0), at(0, 0), at(1, 0.7), broken] })).toEqual([
      at(0, 0),
      at(1, 0),
    ]);
    expect(getUnitFootprintOffsets({ combatFootprintOffsets: [broken] })).toEqual([at(0, 0)]);
  });

  it('decide which hexes are occupied and how near a unit is, even when the anchor isn’t one of them', () => {
    // From an anchor at (0, 0) the gate covers (1, 0) and (2, 0), so a foe at (4, 0) is 2 away,
    // not 4.
    const gate = fighter({ combatFootprintOffsets: [at(1, 0), at(2, 0)] });
    expect(unitOccupiesHex(gate, at(0, 0))).toBe(false);
    expect(unitFootprintDistance(gate, foe({ combatPos: at(4, 0) }))).toBe(2);
    expect(findUnitAtHex([gate], at(2, 0))).toBe(gate);
  });
});

it('dead and escaped units are neither found nor counted', () => {
  const centre = fighter();
  const gone = [
    foe({ id: 'dead', combatPos: at(1, 0), isDead: true }),
    foe({ id: 'escaped', combatPos: at(0, 1), hasEscaped: true }),
  ];
  const units = [centre, ...gone, foe({ combatPos: at(-1, 0) })];
  expect(findUnitAtHex(units, at(0, 1))).toBeUndefined();
  expect(countAdjacentEnemies(centre, units)).toBe(1);
  // The two that are gone get 0 without a count, though the centre stands beside them. The centre
  // and the living foe count each other.
  expect(updateSurroundCounts(units, battleOf(units)).map((unit) => unit.surroundMaxAdjacentEnemiesThisRound)).toEqual([
    1, 0, 0, 1,
  ]);
});

it('looks past the first unit on a hex when that one does not fit', () => {
  // Both stand on the same default hex. The index by hex keeps just the first, so finding the
  // second needs the search through the whole list.
  const [first, second] = [fighter({ id: 'first' }), fighter({ id: 'second' })];
  expect(findUnitAtHex([first, second], at(0, 0), (unit) => unit.id === 'second')).toBe(second);
});
