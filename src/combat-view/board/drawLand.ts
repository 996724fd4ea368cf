/*
 * Paints the land of one frame in layers: the ground picture first, then highlights, remains and
 * objects, then tall objects and battlements, and rings last. With a gate, these layers are
 * divided, so that the gate's image covers what lies behind it and is covered by the wall walks
 * before it. Ground pictures are laid down in pixels of the page and the rest is drawn in board
 * units, so `drawGroundPicture` sets the first transform and leaves the camera's behind for the
 * calls that follow.
 */
import { settingsStore } from '../../platform/settings';
import { behindHills } from './boardArt';
import type { BoardLand, TerrainRenderCell } from './cells';
import type { BoardContext, BoardFrame } from './frame';
import { type BoardSize, GroundPicture } from './groundPicture';
import { drawnHexRadius, traceHex } from './hexGeometry';
import { drawHighlights } from './highlights';
import { drawTerrainObject, isObjectInSight } from './objects';
import { drawActiveUnitRing, drawDeathRings } from './rings';
import { drawSiegeGateImage, drawWallBattlements, isWallWalkInFront } from './siegeWalls';
import { dark } from './twilight';

interface Movement {
  readonly isGroundMoving: boolean;
  readonly areRemainsMoving: boolean;
}

/** Gives the context the camera's transform, so that it draws in board units. */
export function applyCamera(context: BoardContext, { view, zoom }: BoardFrame, { width, height, ratio }: BoardSize): void {
  const { pan } = view.camera;
  const scale = ratio * zoom;
  // Pan is in board units, hence the zoom. With width 800, ratio 2, zoom 1.5 and pan.x 10, board x
  // 0 lands on canvas pixel 2 * (400 + 15) = 830.
  context.setTransform(scale, 0, 0, scale, ratio * (width / 2 + pan.x * zoom), ratio * (height / 2 + pan.y * zoom));
}

/** Everything under the pawns, from the ground up. A city's gate stands between the walls behind it and those before it. */
export class LandPainter {
  readonly #ground = new GroundPicture(true);
  /**
   * Not opaque, because it is laid over the gate and the cells behind: a dark fill would cover
   * them.
   */
  readonly #wallsInFront = new GroundPicture(false);

  draw(context: BoardContext, frame: BoardFrame, size: BoardSize): Movement {
    const { land, gate } = frame;
    context.setTransform(1, 0, 0, 1, 0, 0);
    context.fillStyle = dark();
    context.fillRect(0, 0, context.canvas.width, context.canvas.height);

    const { wallsInFront, rest: ground } = partsOf(land, gate?.y ?? Infinity);
    const [front, rest] = split(frame.cells, (cell) => gate !== null && isWallWalkInFront(cell, gate.y));
    let isGroundMoving = drawGroundPicture(context, this.#ground, ground, frame, size);
    let areRemainsMoving = drawContents(context, rest, frame);
    if (gate) {
      // Here y alone decides, for any kind of cell, whereas `front` holds wall walks only. Other
      // cells before the gate thus have their remains painted under its image, but their tall
      // objects over it.
      const [rear, foreground] = split(frame.cells, ({ y }) => y <= gate.y);
      drawTallThings(context, rear, frame);
      drawSiegeGateImage(context, frame);
      // The call stands left of `||`, since otherwise a ground that is still moving would keep the
      // front walls from being drawn.
      isGroundMoving = drawGroundPicture(context, this.#wallsInFront, wallsInFront, frame, size) || isGroundMoving;
      areRemainsMoving = drawContents(context, front, frame) || areRemainsMoving;
      drawTallThings(context, foreground, frame);
    } else {
      drawTallThings(context, frame.cells, frame);
    }
    drawActiveUnitRing(context, frame);
    drawDeathRings(context, frame);
    return { isGroundMoving, areRemainsMoving };
  }
}

interface LandParts {
  readonly gateY: number;
  readonly wallsInFront: readonly TerrainRenderCell[];
  readonly rest: readonly TerrainRenderCell[];
}

const knownParts = new WeakMap<BoardLand, LandParts>();

/** The walls that stand before the city's gate, and everything else. */
function partsOf(land: BoardLand, gateY: number): LandParts {
  const known = knownParts.get(land);
  // Hands back the same arrays while land and gate stay put, as `GroundPicture` requires. Another
  // gateY replaces the entry.
  if (known?.gateY === gateY) return known;
  const [wallsInFront, rest] = split(land.terrainCells, (cell) => isWallWalkInFront(cell, gateY));
  const parts = { gateY, wallsInFront, rest };
  knownParts.set(land, parts);
  return parts;
}

function drawGroundPicture(
  context: BoardContext,
  picture: GroundPicture,
  cells: readonly TerrainRenderCell[],
  frame: BoardFrame,
  size: BoardSize,
): boolean {
  const { land, explored, view } = frame;
  // Compared one by one by identity and place, so the order must stay fixed; one replaced value
  // has the ground painted again.
  const facts = [land, explored, view.pictures.version, view.ground.version, gridFact(frame)];
  context.setTransform(size.ratio, 0, 0, size.ratio, 0, 0);
  const isMoving = picture.draw(context, cells, frame, size, facts);
  applyCamera(context, frame, size);
  return isMoving;
}

/** The grid is drawn only on visible hexes, so while it shows, the ground must be painted again when they change. */
const gridFact = ({ visible }: BoardFrame): unknown => (settingsStore.getState().combatGridVisible ? visible : null);

/** Marks, then blood and the fallen, then objects. */
function drawContents(context: BoardContext, cells: readonly TerrainRenderCell[], frame: BoardFrame): boolean {
  let isMoving = false;
  drawHighlights(context, cells, frame);
  for (const cell of cells) {
    if (!frame.visible.has(cell.key) || cell.isCutAway || !hasRemains(cell, frame)) continue;
    behindHills(context, cell, frame.land, () => {
      context.save();
      context.beginPath();
      traceHex(context, cell.x, cell.topY, drawnHexRadius);
      // Keeps remains inside their hex; the restore lifts the clip before the next cell.
      context.clip();
      isMoving = frame.view.presentation.drawRemains(context, cell, frame) || isMoving;
      context.restore();
    });
  }
  // A loop of its own, so that no remains of a later cell cover an object.
  for (const cell of cells) {
    if (frame.explored.has(cell.key) && !cell.deferObjectUntilAfterTerrain) drawTerrainObject(context, cell, frame);
  }
  return isMoving;
}

const hasRemains = ({ key, q, r }: TerrainRenderCell, { state }: BoardFrame): boolean =>
  (state.blood?.cells[key]?.length ?? 0) > 0 ||
  state.units.some(({ isDead, corpseRemoved, combatPos }) => isDead && !corpseRemoved && combatPos.q === q && combatPos.r === r);

function split<Cell>(cells: readonly Cell[], isFirst: (cell: Cell) => boolean): readonly [readonly Cell[], readonly Cell[]] {
  // Both halves keep the order from back to front. `isFirst` runs twice for each cell, so it must
  // answer the same both times.
  return [cells.filter(isFirst), cells.filter((cell) => !isFirst(cell))];
}

/** Objects over several hexes, and the battlements of walls. */
function drawTallThings(context: BoardContext, cells: readonly TerrainRenderCell[], frame: BoardFrame): void {
  for (const cell of cells) {
    if (cell.deferObjectUntilAfterTerrain && isObjectInSight(cell, frame)) drawTerrainObject(context, cell, frame);
  }
  // Battlements come after all the tall objects of these cells, and so lie over them.
  for (const cell of cells) {
    if (cell.groundType === 'WALL_WALK' && frame.explored.has(cell.key) && !cell.isCutAway)
      drawWallBattlements(context, cell, frame);
  }
}
