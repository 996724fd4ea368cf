import { hexKey, hexNeighbors } from '../../combat/rules/hex';
import type { CombatTerrainCell } from '../../combat/types';
import { remembered } from '../../data/remember';
import type { BoardLand, TerrainRenderCell } from './cells';
import { cliffFaceConfigs, cliffFaceQuad, type CliffFaceQuad } from './cliffFaces';
import { drawnHexRadius, heightStep, hexToPixel, hexYScale } from './hexGeometry';

/** Stairs that lead up to a wall walk. On their side the wall has neither a face nor battlements. */
export function isRaisedCityStairs({ type, groundType, objectType, groundHeight, height }: CombatTerrainCell): boolean {
  return [type, groundType, objectType].includes('CITY_STAIRS') && (groundHeight ?? height ?? 0) > 0;
}

/** The faces that a cell shows towards lower neighbours, in the order of its neighbours. The field's edge has none: it lies in the dark. */
function facesOf({ byKey }: BoardLand, cell: TerrainRenderCell): readonly CliffFaceQuad[] {
  const isWall = cell.groundType === 'WALL_WALK';
  return hexNeighbors(cell.q, cell.r).flatMap((hex) => {
    const neighbour = byKey.get(hexKey(hex));
    if (!neighbour || (isWall && isRaisedCityStairs(neighbour.data))) return [];
    const drop = cell.groundHeight - neighbour.groundHeight;
    const isTall = isWall || cliffFaceConfigs.has(cell.groundType);
    return cliffFaceQuad(cell, hexToPixel(hex), drop, drawnHexRadius, hexYScale, heightStep, isTall) ?? [];
  });
}

/** All faces of the land by cell key. The board paints them, and figures behind them are clipped by them. */
export const cellFaces = remembered(
  (land: BoardLand): ReadonlyMap<string, readonly CliffFaceQuad[]> =>
    new Map(land.terrainCells.map((cell) => [cell.key, facesOf(land, cell)])),
);
