/*
 * Paints the upright sides of a raised cell onto the canvas. `drawCellSideFaces` takes the quads
 * that `cellFaces` holds for the cell, adds end faces where a wall runs on unseen, and sends each
 * to the cliff pictures or to `drawPlainFace`; walls are then darkened from the foot. The canvas
 * path is shared state here: `traceFace` leaves the outline as the current path for the fills and
 * the clip that follow, while `line` replaces it. `fade` and `line` are also used for the
 * battlements.
 */
import { hexKey, hexNeighbors } from '../../combat/rules/hex';
import { uiConfig } from '../../data/uiConfig';
import { cellFaces } from './cellFaces';
import type { TerrainRenderCell } from './cells';
import { cliffFaceConfigs, cliffFaceQuad, type CliffFaceQuad } from './cliffFaces';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius as R, heightStep, hexToPixel, hexYScale, traceHex } from './hexGeometry';
import { shade } from './shade';
import { dark, darknessOf } from './twilight';

/* The sides of raised cells: earth on the land, masonry on walls, plain colour elsewhere. */

const rowHeight = uiConfig.combatSiegeWallMasonryRowHeightPx;
const mortarAlpha = uiConfig.combatSiegeWallMasonryMortarAlpha;
const { combatTerrainCliffFillAlpha: fillAlpha, combatTerrainCliffEdgeAlpha: edgeAlpha } = uiConfig;

export function drawCellSideFaces(context: BoardContext, cell: TerrainRenderCell, frame: BoardFrame): void {
  const { land, art, view, explored } = frame;
  const earth = cliffFaceConfigs.get(cell.groundType);
  const isWall = cell.groundType === 'WALL_WALK';
  const ends = isWall ? endsOfWall(cell, frame) : [];
  // A single end face makes all faces of this cell fully dark at the foot. A wall without one
  // takes the darkness at its middle, and other ground takes 0, which `sinkIntoDark` skips.
  const darkness = ends.length > 0 ? 1 : isWall ? darknessOf(explored, cell) : 0;
  for (const face of [...(cellFaces(land).get(cell.key) ?? []), ...ends]) {
    if (earth) art.cliffs.draw(context, view.pictures.get(earth.assetPath), earth, face);
    else drawPlainFace(context, face, cell);
    sinkIntoDark(context, face, darkness);
  }
}

/** Where a wall goes on into an unexplored hex, it gets an end face down to the ground. Without that there would seem to be a hole. */
const endsOfWall = (cell: TerrainRenderCell, { land, explored }: BoardFrame): readonly CliffFaceQuad[] =>
  hexNeighbors(cell.q, cell.r).flatMap((hex) => {
    // The next hex must be a wall walk on the board and still unexplored. Otherwise the result is
    // an empty list, which `flatMap` drops.
    const isUnseen = !explored.has(hexKey(hex)) && land.byKey.get(hexKey(hex))?.groundType === 'WALL_WALK';
    const face = isUnseen && cliffFaceQuad(cell, hexToPixel(hex), cell.groundHeight, R, hexYScale, heightStep, true);
    return face || [];
  });

/** Darkens a wall's face from its foot upwards; its upper edge stays as it is. */
function sinkIntoDark(context: BoardContext, face: CliffFaceQuad, darkness: number): void {
  if (darkness < 0.02) return;
  const { ay, by, drop } = face;
  traceFace(context, face);
  // `y` grows downwards, so the gradient spans from the higher upper corner to the lower foot:
  // with `ay` 10, `by` 20 and `drop` 40 it runs from 10 to 60.
  context.fillStyle = fade(context, Math.min(ay, by), Math.max(ay, by) + drop, dark(0), dark(darkness));
  context.fill();
  // covers the light seams between neighbouring faces
  context.strokeStyle = context.fillStyle;
  context.lineWidth = 2;
  context.stroke();
}

function traceFace(context: BoardContext, { ax, ay, bx, by, drop }: CliffFaceQuad): void {
  context.beginPath();
  context.moveTo(ax, ay);
  context.lineTo(bx, by);
  context.lineTo(bx, by + drop);
  context.lineTo(ax, ay + drop);
  context.closePath();
}

function drawPlainFace(context: BoardContext, face: CliffFaceQuad, { groundType, groundTerrain }: TerrainRenderCell): void {
  // Undefined when the cell has no terrain data; `shade` then uses its own default colour.
  const dark = groundTerrain?.darkColor;
  const isWall = groundType === 'WALL_WALK';
  const { ax, ay, bx, by, drop } = face;
  // This one path serves both fills and the clip in `drawCourses`, so nothing may begin another
  // path before that.
  traceFace(context, face);
  // the colours below are half transparent, and nothing is painted behind them yet: without this the face would be black
  context.fillStyle = shade(dark, 0.7);
  context.fill();
  context.fillStyle = isWall
    ? fade(context, Math.min(ay, by), Math.max(ay, by) + drop, shade(dark, 0.82, fillAlpha), shade(dark, 0.42, fillAlpha))
    : shade(dark, 0.42, fillAlpha);
  context.fill();
  if (isWall) drawCourses(context, face, dark);
  // Set only now, because `drawCourses` leaves its own line width and colour behind.
  context.lineWidth = uiConfig.combatTerrainCliffEdgeWidthPx;
  context.strokeStyle = shade(dark, 0.28, edgeAlpha);
  line(context, ax, ay, bx, by);
}

/** Courses of stone along a wall's face. The context's current path must be the outline of the face. */
function drawCourses(context: BoardContext, { ax, ay, bx, by, drop, edgeLength }: CliffFaceQuad, dark?: string): void {
  context.save();
  // The clip stays in force when the first `line` call replaces the path; `restore` lifts it.
  context.clip();
  context.strokeStyle = shade(dark, 0.24, mortarAlpha);
  context.lineWidth = 1;
  // With rows 10 high, an edge 90 long is split into 90 / 18 = 5 stones. A very short edge still
  // gets 2.
  const joints = Math.max(2, Math.round(edgeLength / (rowHeight * 1.8)));
  // Starts at 1, since the upper edge gets its own lines. With rows of 10 and a drop of 35, the
  // courses lie at 10, 20 and 30. The row height must be above 0, or the loop would not end.
  for (let course = 1; course * rowHeight < drop; course++) {
    const depth = course * rowHeight;
    line(context, ax, ay + depth, bx, by + depth);
    // Even courses are moved by half a stone. With 4 stones the joints lie at 0.25, 0.5 and 0.75
    // of the edge, and in the next course at 0.375, 0.625 and 0.875.
    const shift = course % 2 === 0 ? 0.5 : 0;
    for (let joint = 1; joint < joints; joint++) {
      const t = (joint + shift) / joints;
      const [x, y] = [ax + t * (bx - ax), ay + t * (by - ay) + depth];
      if (t < 1) line(context, x, y, x, y + rowHeight);
    }
  }
  context.restore();
  context.lineWidth = Math.max(2, uiConfig.combatTerrainCliffEdgeWidthPx);
  context.strokeStyle = shade(dark, 0.95, edgeAlpha);
  line(context, ax, ay + 1, bx, by + 1);
}

/** The paved top of a wall walk whose picture is missing. */
export function drawWallMasonry(context: BoardContext, { x, topY, groundTerrain }: TerrainRenderCell): void {
  if (!groundTerrain) return;
  const { baseColor, lightColor, darkColor } = groundTerrain;
  const halfHeight = R * hexYScale;
  // The top lies flat, so its rows are squashed like the board, while the stones keep their full
  // length across.
  const courseHeight = rowHeight * hexYScale;
  const brickLength = 3 * rowHeight;
  context.save();
  context.beginPath();
  traceHex(context, x, topY, R + 0.5);
  context.clip();
  context.fillStyle = fade(context, topY - halfHeight, topY + halfHeight, lightColor, baseColor);
  context.fillRect(x - R, topY - halfHeight, 2 * R, 2 * halfHeight);
  context.strokeStyle = shade(darkColor, 0.62, mortarAlpha);
  context.lineWidth = 1;
  for (let course = 0; course * courseHeight <= 2 * halfHeight; course++) {
    const y = topY - halfHeight + course * courseHeight;
    line(context, x - R, y, x + R, y);
    const shift = course % 2 === 0 ? 0 : brickLength / 2;
    for (let joint = x - R + shift; joint <= x + R; joint += brickLength) line(context, joint, y, joint, y + courseHeight);
  }
  context.restore();
}

/**
 * The colour depends on `y` alone. `top` and `bottom` must differ, because a canvas gradient of no
 * length paints nothing.
 */
export function fade(context: BoardContext, top: number, bottom: number, from: string, to: string): CanvasGradient {
  const gradient = context.createLinearGradient(0, top, 0, bottom);
  gradient.addColorStop(0, from);
  gradient.addColorStop(1, to);
  return gradient;
}

export function line(context: BoardContext, ax: number, ay: number, bx: number, by: number): void {
  context.beginPath();
  context.moveTo(ax, ay);
  context.lineTo(bx, by);
  context.stroke();
}
