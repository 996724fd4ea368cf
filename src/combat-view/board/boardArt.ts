import { hexKey, hexNeighbors } from '../../combat/rules/hex';
import { remembered } from '../../data/remember';
import type { BoardLand, TerrainRenderCell } from './cells';
import { cliffEdgeStrip, cliffFaceConfigs, CliffFaceRenderer, type CliffEdgeStrip, type CliffFaceConfig } from './cliffFaces';
import { type PlacedDecoration, scatterGroundDecorations } from './decorationScatter';
import { drawnHexRadius, heightStep, hexCorners, hexYScale } from './hexGeometry';
import { ProceduralHexes } from './proceduralHex';
import type { DimmedPicture } from './twilight';

/** What painting a battle's land needs again and again: made once, kept as long as the battle. */
export interface BoardArt {
  readonly seed: number;
  readonly cliffs: CliffFaceRenderer;
  readonly proceduralHexes: ProceduralHexes;
  /** Darkened pictures of things near unexplored land, by the key of their cell. */
  readonly dimmed: Map<string, DimmedPicture>;
  readonly decorations: (land: BoardLand) => ReadonlyMap<string, readonly PlacedDecoration[]>;
}

export function createBoardArt(seed: number): BoardArt {
  const scatter = remembered((grid: BoardLand['grid']) => scatterGroundDecorations(grid, seed));
  return {
    seed,
    cliffs: new CliffFaceRenderer(),
    proceduralHexes: new ProceduralHexes(seed),
    dimmed: new Map(),
    decorations: ({ grid }) => scatter(grid),
  };
}

export interface LandStrip extends CliffEdgeStrip {
  readonly config: CliffFaceConfig;
}

const neighboursOf = ({ byKey }: BoardLand, cell: TerrainRenderCell): TerrainRenderCell[] =>
  hexNeighbors(cell.q, cell.r).flatMap((hex) => byKey.get(hexKey(hex)) ?? []);

/** The light and dark edges of every step, by the cell that they lie on. Their colours are those of the higher cell's ground. */
export const cliffStrips = remembered((land: BoardLand): ReadonlyMap<string, readonly LandStrip[]> => {
  const strips = new Map<string, readonly LandStrip[]>();
  for (const cell of land.terrainCells) {
    const own = cliffFaceConfigs.get(cell.groundType);
    if (!own || cell.isCutAway) continue;
    const edges = neighboursOf(land, cell).flatMap((neighbour): LandStrip[] => {
      const theirs = cliffFaceConfigs.get(neighbour.groundType);
      const strip = theirs && !neighbour.isCutAway ? cliffEdgeStrip(cell, neighbour, drawnHexRadius, hexYScale) : null;
      return strip ? [{ ...strip, config: strip.kind === 'rim' ? own : theirs! }] : [];
    });
    if (edges.length > 0) strips.set(cell.key, edges);
  }
  return strips;
});

const covers = remembered((_land: BoardLand) => new Map<string, readonly Path2D[]>());

/** Clips what `draw` draws on a cell, so that it seems to lie behind the higher ground in front of it. */
export function behindHills(context: CanvasRenderingContext2D, cell: TerrainRenderCell, land: BoardLand, draw: () => void): void {
  const hills = hillsInFront(land, cell);
  if (hills.length === 0) return draw();
  context.save();
  for (const hill of hills) context.clip(hill, 'evenodd');
  draw();
  context.restore();
}

/** For each piece of higher ground in front of a cell, a clip path that leaves that piece out. */
function hillsInFront(land: BoardLand, cell: TerrainRenderCell): readonly Path2D[] {
  const known = covers(land);
  let paths = known.get(cell.key);
  if (!paths) {
    const halfHeight = drawnHexRadius * hexYScale;
    paths = land.terrainCells
      .filter(
        ({ groundHeight, x, y, topY }) =>
          groundHeight > cell.groundHeight &&
          y > cell.y &&
          Math.abs(x - cell.x) < 2 * drawnHexRadius &&
          topY - halfHeight < cell.topY + halfHeight,
      )
      .map((hill) => aroundBlock(hill, (hill.groundHeight - cell.groundHeight) * heightStep));
    known.set(cell.key, paths);
  }
  return paths;
}

/** Everything but a raised top and the faces under it. */
function aroundBlock({ x, topY }: TerrainRenderCell, depth: number): Path2D {
  const path = new Path2D();
  path.rect(x - 1000, topY - 1000, 2000, 2000);
  const corner = (index: number, drop: number): void =>
    path.lineTo(x + drawnHexRadius * hexCorners[index]!.x, topY + drawnHexRadius * hexCorners[index]!.y * hexYScale + drop);
  path.moveTo(x + drawnHexRadius, topY);
  for (const index of [0, 1, 2, 3]) corner(index, depth);
  for (const index of [3, 4, 5]) corner(index, 0);
  path.closePath();
  return path;
}
