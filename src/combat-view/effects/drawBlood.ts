/*
 * Paints blood from the BloodState of a fight: stains that lie on a cell's ground, and short
 * sprays above it. Both drawing functions ask bloodTime when the blow lands and hold the blood
 * back until then. Both return whether the picture is still going to change, which tells the
 * caller if another frame is needed. Nothing is kept between frames, so the same time gives the
 * same picture.
 */
import {
  type BloodBurst,
  type BloodState,
  bloodDecalById,
  combatBloodSettings as settings,
  getBloodGroundRule,
} from '../../combat/engine/blood';
import { hexKey } from '../../combat/rules/hex';
import type { Hex } from '../../combat/types';
import type { TerrainRenderCell } from '../board/cells';
import { drawnHexRadius, hexYScale, traceHex } from '../board/hexGeometry';
import type { Pictures } from '../pictures';

/** When the blow that caused a stain lands; Infinity while it is on its way. */
export type BloodTime = (hex: Hex, bornAt: number) => number;

/** Stains are measured by the width of a cell. */
const cellWidth = 2 * drawnHexRadius;

/** The stains of one cell, flat on its ground. True while one is still to appear or spread. */
export function drawCellBlood(
  context: CanvasRenderingContext2D,
  blood: BloodState | undefined,
  cell: TerrainRenderCell,
  pictures: Pictures,
  now: number,
  bloodTime: BloodTime,
): boolean {
  const stains = settings.enabled ? blood?.cells[cell.key] : undefined;
  const ground = getBloodGroundRule(cell.groundType);
  if (!stains || !ground.enabled) return false;
  let isMoving = false;
  context.save();
  context.beginPath();
  // Traced in board coordinates, so the clip must be set before the origin moves and the y axis is
  // squeezed.
  traceHex(context, cell.x, cell.topY, Math.max(0, drawnHexRadius - settings.clipInsetPx));
  context.clip();
  context.translate(cell.x, cell.topY);
  context.scale(1, hexYScale);
  const opacity = context.globalAlpha * ground.opacityMultiplier;
  for (const stain of stains) {
    const age = now - bloodTime(stain, stain.bornAt);
    const spread = stain.kind === 'pool' ? Math.min(1, age / settings.poolGrowDurationMs) : 1;
    // Noted before the skip below, so a stain whose blow is still on its way (age -Infinity) keeps
    // the frames coming though nothing is drawn.
    isMoving ||= age < 0 || spread < 1;
    const picture = pictures.get(bloodDecalById.get(stain.assetId)?.assetPath);
    if (age < 0 || !picture) continue;
    const size = stain.width * cellWidth * grown(spread);
    context.save();
    context.globalAlpha = opacity * stain.opacity;
    context.translate(stain.offsetX * cellWidth, stain.offsetY * cellWidth);
    // Turned inside the squeezed axes, so the stain looks flat on the ground at whatever angle.
    context.rotate(stain.rotation);
    context.drawImage(picture, -size / 2, -size / 2, size, size);
    context.restore();
  }
  context.restore();
  return isMoving;
}

/**
 * With an initialScale of 0.4, a share of 0 gives 0.4, a half gives 0.7 and 1 gives full size.
 */
const grown = (share: number): number => settings.initialScale + (1 - settings.initialScale) * share;

/** The sprays that fly from fresh wounds. True while one is still to come or under way. */
export function drawBloodBursts(
  context: CanvasRenderingContext2D,
  blood: BloodState | undefined,
  cells: ReadonlyMap<string, TerrainRenderCell>,
  pictures: Pictures,
  now: number,
  bloodTime: BloodTime,
): boolean {
  if (!settings.enabled || !blood) return false;
  let isMoving = false;
  for (const burst of blood.bursts) {
    const cell = cells.get(hexKey(burst));
    const progress = (now - bloodTime(burst, burst.bornAt)) / settings.burstDurationMs;
    // A burst without a cell is passed over and asks for no more frames.
    if (!cell || progress >= 1) continue;
    isMoving = true;
    const picture = pictures.get(bloodDecalById.get(burst.assetId)?.assetPath);
    if (progress >= 0 && picture) drawBurst(context, burst, cell, picture, progress);
  }
  return isMoving;
}

function drawBurst(
  context: CanvasRenderingContext2D,
  { direction, width }: BloodBurst,
  { x, topY }: TerrainRenderCell,
  picture: CanvasImageSource,
  progress: number,
): void {
  // The direction on the ground becomes one on the screen: at a hexYScale of 0.5, 45 degrees turn
  // into about 27.
  const angle = Math.atan2(Math.sin(direction) * hexYScale, Math.cos(direction));
  const travel = settings.burstTravelRatio * progress * cellWidth;
  const size = width * cellWidth * settings.burstScale * grown(progress);
  context.save();
  context.globalAlpha *= settings.burstOpacity * (1 - progress);
  context.translate(x + Math.cos(angle) * travel, topY - cellWidth * settings.burstHeightRatio + Math.sin(angle) * travel);
  context.rotate(angle);
  // burstAnchorX is the share of the picture's width that lies behind the wound; the picture turns
  // about that point.
  context.drawImage(picture, -settings.burstAnchorX * size, -size / 2, size, size);
  context.restore();
}
