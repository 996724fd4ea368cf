/*
 * Finds the look of what stands on a cell and draws it on the raised top of its hex.
 * `drawTerrainObject` tries the picture first and falls back on a procedural drawing, both placed
 * by the same scale and anchor. `objectFramePeriod` reads the same looks to tell how often
 * animated objects need a new frame.
 */
import { pickObjectVariant } from '../../combat/field/objectVariants';
import type { CombatTerrainCell } from '../../combat/types';
import { remembered } from '../../data/remember';
import { combatTerrainVisualsById, type TerrainVisual } from '../../data/terrainVisuals';
import type { TerrainRenderCell } from './cells';
import { fenceVisuals } from './fences';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius as R } from './hexGeometry';
import { drawTerrainSprite, spriteWidth } from './sprites';
import { dimmed } from './twilight';

/* What stands on the land: trees, rocks, tents, walls. */

const visualById = (id: string | undefined): TerrainVisual | undefined =>
  id === undefined ? undefined : combatTerrainVisualsById.get(id);

/** The look of what stands on a cell; null where nothing does. */
export const objectVisual = remembered(
  (cell: CombatTerrainCell): TerrainVisual | null => visualById(pickObjectVariant(cell)) ?? visualById(cell.objectType) ?? null,
);

/** An object over several hexes counts as seen once any of them was; some can be made out even in the fog. */
export const isTerrainObjectVisible = (
  isExplored: boolean,
  multiHexObjectId: string | undefined,
  exploredObjects: ReadonlySet<string>,
  rendersInFog: boolean,
): boolean => rendersInFog || isExplored || (multiHexObjectId !== undefined && exploredObjects.has(multiHexObjectId));

/**
 * The object's own look decides whether it shows through fog; without a look it doesn't.
 */
export const isObjectInSight = ({ key, data }: TerrainRenderCell, { explored, exploredObjects }: BoardFrame): boolean =>
  isTerrainObjectVisible(explored.has(key), data.multiHexObjectId, exploredObjects, objectVisual(data)?.renderInFog ?? false);

export function drawTerrainObject(context: BoardContext, cell: TerrainRenderCell, frame: BoardFrame): void {
  const { key, q, data, topY, isCutAway } = cell;
  if (!data.objectType || data.objectLayerId === 'CITY_WALL_HIDDEN' || isCutAway) return;
  // A fence's look, found from the whole grid, goes before the look of the object on its own.
  const visual = fenceVisuals(frame.land.grid).get(key) ?? objectVisual(data);
  const x = cell.x + (data.objectOffsetXPx ?? 0);
  const offsetY = (visual?.objectOffsetY ?? 0) + (data.objectOffsetYPx ?? 0);
  // Drawn before the check for lifted objects, so the shadow stays on the land even when the unit
  // layer draws the object itself.
  if (visual?.objectShadow) {
    context.fillStyle = 'rgba(0,0,0,0.28)';
    context.beginPath();
    context.ellipse(x + 2, topY + offsetY + 10, 0.42 * R, 0.18 * R, 0, 0, Math.PI * 2);
    context.fill();
  }
  // it covers a unit, so the unit layer draws it, half transparent
  if (frame.view.liftedObjects.has(key)) return;

  // `||` makes a scale of 0 count as unset, that is 1, while a multiplier of 0 is kept. The floor
  // applies to the product: 0.5 × 0.3 = 0.15 becomes 0.2.
  const scale = Math.max(0.2, (visual?.objectScale || 1) * (data.objectScaleMultiplier ?? 1));
  const anchorX = visual?.objectAnchorX ?? 0.5;
  const anchorY = visual?.objectAnchorY ?? 0.5;
  const look = {
    scale,
    offsetY,
    anchorX,
    anchorY,
    rotationDeg: (visual?.objectRotationDeg ?? 0) + (data.objectRotationDeg ?? 0),
    shearY: visual?.objectProjectionShearY,
    scaleY: visual?.objectProjectionScaleY,
    columns: visual?.animationColumns,
    rows: visual?.animationRows,
    frameDurationMs: visual?.animationFrameDurationMs,
    time: frame.now,
  };
  const picture = frame.view.pictures.get(visual?.assetPath);
  // The width is needed before drawing because `dimmed` is told the span that the sprite covers:
  // from the anchor, `width * anchorX` to the left.
  const width = spriteWidth(scale);
  const lit =
    picture &&
    dimmed(frame, picture, {
      key,
      left: x - width * anchorX,
      width,
      y: cell.y,
      columns: visual?.animationColumns,
    });
  const isDrawn = drawTerrainSprite(context, picture, x, topY, look, lit);
  // Only when no sprite was drawn; the column `q` picks the variant. Types without a drawing end
  // here with nothing but their shadow.
  const drawing = isDrawn ? undefined : frame.art.proceduralHexes.get(data.objectType, q);
  if (!drawing) return;
  const [wide, high] = [drawing.width * scale, drawing.height * scale];
  context.drawImage(drawing, x - wide * anchorX, topY - high * anchorY + offsetY, wide, high);
}

/** Milliseconds between two frames of the fastest animated object, such as a fire or a banner; 0 when nothing is animated. */
export function objectFramePeriod(cells: readonly TerrainRenderCell[]): number {
  // A sheet of one frame or a duration of 0 counts as still. Objects with periods of 120 and 80
  // give 80.
  const periods = cells.flatMap(({ data }) => {
    const visual = objectVisual(data);
    const isAnimated = visual && visual.animationColumns * visual.animationRows > 1 && visual.animationFrameDurationMs > 0;
    return isAnimated ? [visual.animationFrameDurationMs] : [];
  });
  // `Math.min()` without arguments is Infinity, so a board without animation needs its own answer.
  return periods.length > 0 ? Math.min(...periods) : 0;
}
