/*
 * Draws what makes a siege wall look tall: shadows at its foot and rim, battlements along its open
 * edges, and the gate's picture. The edges that carry battlements are worked out for a whole
 * `BoardLand` at once and looked up by cell key. Each edge is then drawn with the battlement
 * picture, or with plain shapes while there is none. `isWallWalkInFront` tells which walls have a
 * larger `y` than the gate and so belong on top of it.
 */
import { getUnitFootprintHexes } from '../../combat/rules/footprint';
import { hexKey, hexNeighbors } from '../../combat/rules/hex';
import type { Hex } from '../../combat/types';
import { remembered } from '../../data/remember';
import { combatTerrainVisualsById } from '../../data/terrainVisuals';
import { uiConfig } from '../../data/uiConfig';
import { isRaisedCityStairs } from './cellFaces';
import type { BoardLand, TerrainRenderCell } from './cells';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius as R, facingEdge, heightStep, hexCorners, hexToPixel, hexYScale } from './hexGeometry';
import { shadeHex } from './hexShade';
import { fade, line } from './raisedFaces';
import { shade } from './shade';
import { darknessOf } from './twilight';

/* A city's walls: their shadows and battlements, and the gate. */

export const isWallWalkInFront = ({ groundType, y }: TerrainRenderCell, gateY: number): boolean =>
  groundType === 'WALL_WALK' && y > gateY;

/**
 * One edge of a wall's top in board pixels, already lifted to the height of that top.
 */
interface Run {
  readonly ax: number;
  readonly ay: number;
  readonly bx: number;
  readonly by: number;
}

/** The edges of each wall walk over lower ground. Battlements stand on all of them, on the city's side too. */
const battlementRuns = remembered((land: BoardLand): ReadonlyMap<string, readonly Run[]> => {
  const walks = land.terrainCells.filter(({ groundType }) => groundType === 'WALL_WALK');
  return new Map(walks.map((cell) => [cell.key, runsOf(land, cell)]));
});

/**
 * Compares the cell with its six neighbours and returns one run for each that lies lower. A wall
 * with level walls all around gets an empty list.
 */
function runsOf({ byKey }: BoardLand, { q, r, x, y, topY, groundHeight }: TerrainRenderCell): Run[] {
  return hexNeighbors(q, r).flatMap((hex) => {
    const neighbour = byKey.get(hexKey(hex));
    // A hex outside the field counts as height 0, so a wall at the border is crowned too. Equal
    // heights give no run.
    const isLower = groundHeight > (neighbour?.groundHeight ?? 0);
    // Raised stairs lead up to the wall, and a battlement there would bar the way.
    if (!isLower || (neighbour && isRaisedCityStairs(neighbour.data))) return [];
    const there = hexToPixel(hex);
    // The direction is taken between the flat positions `y` and `there.y`. Using `topY` would mix
    // in the wall's height and could pick the wrong edge.
    const edge = facingEdge({ x: there.x - x, y: there.y - y }, hexYScale);
    // Edge 5 runs from corner 5 back to corner 0, hence the remainder.
    const [from, to] = [hexCorners[edge]!, hexCorners[(edge + 1) % 6]!];
    return [{ ax: x + R * from.x, ay: topY + R * from.y * hexYScale, bx: x + R * to.x, by: topY + R * to.y * hexYScale }];
  });
}

/**
 * Darkens the ground at a wall's foot and the outer edges of its top. Without that, a wall that runs towards the viewer would look flat.
 */
export function drawWallShadow(context: BoardContext, cell: TerrainRenderCell, { land }: BoardFrame): void {
  const neighbours = hexNeighbors(cell.q, cell.r);
  const heightAt = (hex: Hex): number => land.byKey.get(hexKey(hex))?.groundHeight ?? 0;
  if (cell.groundType === 'WALL_WALK') {
    // Unlike the battlements, this takes in edges above stairs as well.
    const drops = neighbours.filter((hex) => heightAt(hex) < cell.groundHeight);
    return shadeHex(context, cell, drops, '28,19,10', [0.85, 0.22, 0]);
  }
  // Other ground is shaded only towards walls that stand higher than itself.
  const walls = neighbours.filter(
    (hex) => land.byKey.get(hexKey(hex))?.groundType === 'WALL_WALK' && heightAt(hex) > cell.groundHeight,
  );
  shadeHex(context, cell, walls, '16,12,8', [0.74, 0.28, 0]);
}

const battlement = combatTerrainVisualsById.get(uiConfig.combatSiegeWallBattlementLayerId)?.assetPath;

export function drawWallBattlements(context: BoardContext, cell: TerrainRenderCell, { land, view, explored }: BoardFrame): void {
  // Undefined when there is no such picture; each run then falls back to `drawMerlons`.
  const picture = view.pictures.get(battlement);
  context.save();
  // Battlements fade out towards unexplored land instead of being painted dark: at darkness 0.25
  // they keep 0.75 of the current opacity.
  context.globalAlpha *= 1 - darknessOf(explored, cell);
  for (const run of battlementRuns(land).get(cell.key) ?? []) {
    if (picture) drawMerlonPicture(context, picture, run);
    else drawMerlons(context, run, cell.groundTerrain?.darkColor);
  }
  context.restore();
}

/** Slanted along the edge, but upright. */
function drawMerlonPicture(context: BoardContext, picture: HTMLImageElement, { ax, ay, bx, by }: Run): void {
  // The 1 guards the divisions below against an edge of no length.
  const length = Math.hypot(bx - ax, by - ay) || 1;
  const width = length * uiConfig.combatSiegeWallBattlementAssetScale;
  const height = (width * picture.naturalHeight) / picture.naturalWidth;
  context.save();
  // Moves the origin to the middle of the edge and lets x run along it, while y stays vertical.
  // For an edge from (0, 0) to (30, 40) the length is 50, and a point 25 to the right lands on
  // (30, 40), the edge's end.
  context.transform((bx - ax) / length, (by - ay) / length, 0, 1, (ax + bx) / 2, (ay + by) / 2);
  context.drawImage(picture, -width / 2, uiConfig.combatSiegeWallBattlementAssetOffsetYPx - height, width, height);
  context.restore();
}

/** Without the picture: a parapet, and merlons on it. */
function drawMerlons(context: BoardContext, { ax, ay, bx, by }: Run, dark: string | undefined): void {
  const { combatSiegeWallBattlementCount: count, combatSiegeWallBattlementWidthRatio: widthRatio } = uiConfig;
  const height = uiConfig.combatSiegeWallBattlementHeightPx;
  const base = Math.max(2, 0.45 * uiConfig.combatSiegeWallMasonryRowHeightPx);
  // The point at share `t` of the edge, 0 being its start and 1 its end.
  const at = (t: number) => ({ x: ax + t * (bx - ax), y: ay + t * (by - ay) });

  // Fills one upright block between two shares of the edge, from `rise` above it to `base` below
  // it. `bright` and `dim` are the shade factors at its top and bottom.
  const block = (from: number, to: number, rise: number, bright: number, dim: number): void => {
    const [a, b] = [at(from), at(to)];
    context.beginPath();
    context.moveTo(a.x, a.y + base);
    context.lineTo(b.x, b.y + base);
    context.lineTo(b.x, b.y - rise);
    context.lineTo(a.x, a.y - rise);
    context.closePath();
    context.fillStyle = fade(
      context,
      Math.min(a.y, b.y) - rise,
      Math.max(a.y, b.y) + base,
      shade(dark, bright),
      shade(dark, dim),
    );
    context.fill();
    context.lineWidth = 1;
    context.strokeStyle = shade(dark, 0.34, uiConfig.combatTerrainCliffEdgeAlpha);
    context.stroke();
  };

  // The low parapet goes first and covers the whole edge, so that the merlons stand in front of
  // it.
  block(0, 1, height * uiConfig.combatSiegeWallBattlementBaseHeightRatio, 0.98, 0.58);
  for (let merlon = 0; merlon < count; merlon++) {
    // Each merlon is centred in its equal part of the edge. With a count of 4 and a ratio of 0.5,
    // the first runs from 0.0625 to 0.1875. Half a gap is left at either end, so runs that meet at
    // a corner keep the rhythm.
    const [from, to] = [(merlon + (1 - widthRatio) / 2) / count, (merlon + (1 + widthRatio) / 2) / count];
    block(from, to, height, 1.08, 0.64);
    const [a, b] = [at(from), at(to)];
    context.strokeStyle = shade(dark, 1.2, 0.78);
    line(context, a.x, a.y - height + 1, b.x, b.y - height + 1);
  }
}

/** Must be called after the walls behind the gate are drawn, and before those in front of it. */
export function drawSiegeGateImage(context: BoardContext, { gate, land, visible, view, activeUnit }: BoardFrame): void {
  // One visible hex of the footprint is enough to show the whole gate.
  if (!gate || !getUnitFootprintHexes(gate.unit).some((hex) => visible.has(hexKey(hex)))) return;
  const picture = view.pictures.get(
    gate.unit.isDead ? uiConfig.combatSiegeBorderGateBreachedAssetPath : uiConfig.combatSiegeBorderGateClosedAssetPath,
  );
  const ground = land.byKey.get(hexKey(gate.unit.combatPos));
  if (!picture || ground?.isCutAway) return;

  const { combatSiegeBorderGatePawnWidthPx: width, combatSiegeBorderGatePawnHeightPx: boxHeight } = uiConfig;
  const height = uiConfig.combatSiegeBorderGateImageHeightPx;
  // The anchor is the gate's flat position raised by the ground under it; without a cell there the
  // height counts as 0.
  const anchorY = gate.y - (ground?.groundHeight ?? 0) * heightStep + uiConfig.combatSiegeBorderGateAnchorOffsetYPx;
  // The percentage says how much of the box lies above the anchor: at 100 its bottom is on the
  // anchor, at 50 half of the box hangs below.
  const boxBottom = anchorY + boxHeight * (1 - uiConfig.combatSiegeBorderGateAnchorTranslateYPercent / 100);
  const left = gate.x + uiConfig.combatSiegeBorderGateImageOffsetXPx - width / 2;
  const top = boxBottom - uiConfig.combatSiegeBorderGateImageBottomOffsetPx - height;
  context.drawImage(picture, left, top, width, height);
  if (activeUnit?.id !== gate.unit.id) return;
  // on its turn the gate is a tenth brighter: drawn once more, because older web views have no brightness filter
  context.save();
  // This mode adds colours instead of covering them, so it must not outlast the `restore` below.
  context.globalCompositeOperation = 'lighter';
  context.globalAlpha = 0.1;
  context.drawImage(picture, left, top, width, height);
  context.restore();
}
