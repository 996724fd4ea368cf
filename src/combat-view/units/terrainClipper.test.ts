/*
 * Checks which part of a pawn stays visible behind nearer land, first with single made-up blocks,
 * then on a generated siege field. Blocks and places are in board units, but the clip path counts
 * from the upper left corner of the pawn's element, so the points tested have to be converted. The
 * polygon subtraction is also tested on its own.
 */
import { expect, test } from 'vitest';
import { buildStandaloneEnvironment } from '../../combat/field/environment';
import { generateBattlefield } from '../../combat/field/generateBattlefield';
import { boardLand } from '../board/cells';
import { hexToPixel } from '../board/hexGeometry';
import { landClipper } from './landClipper';
import { type ClipCell, clipAll, noClip, normalizePolygon, PawnTerrainClipper, subtractPolygon } from './terrainClipper';

const rect = (left: number, top: number, width: number, height: number) => [
  { x: left, y: top },
  { x: left + width, y: top },
  { x: left + width, y: top + height },
  { x: left, y: top + height },
];

/** A block, 100 wide, whose top is drawn `lift` above the ground and whose front falls to it. */
const block = (y: number, lift: number, halfWidth = 50): ClipCell => ({
  key: `0,${y}`,
  y,
  topY: y - lift,
  top: rect(-halfWidth, y - lift - 20, halfWidth * 2, 40),
  faces: [{ ax: -halfWidth, ay: y - lift + 20, bx: halfWidth, by: y - lift + 20, drop: lift }],
});
/**
 * For a unit at 0,0 the element spans x -20 to 20 and y -50 to 10, so a point 20,50 in the clip is
 * 0,0 on the board.
 */
const box = { width: 40, height: 60, offsetY: 10 };
/**
 * Larger than the element at the sides and above, as a picture may stick out of its box.
 */
const drawnAt = ({ x, y }: { readonly x: number; readonly y: number }) => ({
  left: x - 40,
  right: x + 40,
  top: y - 70,
  bottom: y + 8,
});
const clipBehind = (cell: ClipCell, place = { x: 0, y: 0, groundY: 0 }, explored = [cell.key]) =>
  new PawnTerrainClipper([cell], 67.5).getClipPath(place, box, drawnAt(place), new Set(explored));

/** Whether the clip leaves a point of the box; every piece is convex. */
function leaves(clip: string, x: number, y: number): boolean {
  const pieces = clip
    .split('M')
    .slice(1)
    .map((piece) => [...piece.matchAll(/(-?[\d.]+) (-?[\d.]+)/g)].map(([, px, py]) => [Number(px), Number(py)] as const));
  return pieces.some((piece) =>
    piece.every(([ax, ay], i) => {
      const [bx, by] = piece[(i + 1) % piece.length]!;
      // Holds for corners that run clockwise on the screen, as in `rect`; a point on an edge
      // counts as inside.
      return (bx - ax) * (y - ay) - (by - ay) * (x - ax) >= 0;
    }),
  );
}

test('a hill in front cuts off the legs, and nothing else', () => {
  // the top of the block reaches up to y 0, which is 50 down in the box
  const clip = clipBehind(block(60, 40));
  expect(clip).toMatch(/^path\("M.* Z"\)$/);
  // The block is drawn from y 0 down to 80: 49 is y -1 on the board and stays, 51 and 57 are y 1
  // and 7 and go.
  expect([leaves(clip, 20, 49), leaves(clip, 20, 51), leaves(clip, 20, 57)]).toEqual([true, false, false]);
  // beside the block, which is 100 wide
  expect([leaves(clip, 75, 51), leaves(clip, -35, 51)]).toEqual([true, true]);
});

// The first unit is drawn 40 higher, so its picture ends at y -32, above the block's top at 0. The
// second block does overlap the picture on the screen, but its `y` of -10 is behind the unit's
// ground at 0.
test.each([
  ['land as high as the unit’s own', block(60, 40), { x: 0, y: -40, groundY: 0 }],
  ['land behind it', block(-10, 100), undefined],
  ['land far to the side', block(60, 40), { x: 500, y: 0, groundY: 0 }],
])('%s cuts nobody', (_, cell, place) => expect(clipBehind(cell, place)).toBe(noClip));

test('unexplored land cuts nobody', () => expect(clipBehind(block(60, 40), undefined, [])).toBe(noClip));

test('a hole leaves pieces around it whose areas add up; a polygon inside the cutter is gone, one that only touches it is kept', () => {
  const subject = rect(0, 0, 10, 10);
  const area = (polygon: readonly { x: number; y: number }[]) => {
    const sum = polygon.reduce((total, { x, y }, i) => {
      const next = polygon[(i + 1) % polygon.length]!;
      return total + x * next.y - next.x * y;
    }, 0);
    return Math.abs(sum / 2);
  };
  // The hole runs the other way round, so `normalizePolygon` has to cope with either direction.
  // 100 less 4 leaves 96.
  const ring = subtractPolygon(subject, normalizePolygon(rect(4, 4, 2, 2).toReversed()));
  expect(ring.length).toBeGreaterThan(1);
  expect(ring.reduce((sum, piece) => sum + area(piece), 0)).toBeCloseTo(96);
  expect(subtractPolygon(subject, normalizePolygon(rect(-1, -1, 12, 12)))).toEqual([]);
  expect(subtractPolygon(subject, normalizePolygon(rect(10, 0, 5, 5)))).toEqual([subject]);
});

test('an element whose every part is covered is hidden whole', () => {
  // The top alone covers the element and the picture, so no faces are needed; `y` 10 puts it in
  // front of the unit.
  const wall: ClipCell = { key: 'wall', y: 10, topY: -200, top: rect(-200, -200, 400, 400), faces: [] };
  expect(clipBehind(wall)).toBe(clipAll);
});

test('a unit in the open gate of a raided stronghold is seen down to the knees', () => {
  const terrainGrid = generateBattlefield({ encounterKind: 'SIEGE', environment: buildStandaloneEnvironment('PLAINS') });
  const { x, y } = hexToPixel({ q: 3, r: 0 });
  const place = { x, y, groundY: y };
  const clip = landClipper(boardLand({ terrainGrid })).getClipPath(place, box, drawnAt(place), new Set(terrainGrid.keys()));
  // Board heights 10 above the unit's ground and 7 below it, in the middle of the element.
  expect([leaves(clip, 20, 40), leaves(clip, 20, 57)]).toEqual([true, false]);
});
