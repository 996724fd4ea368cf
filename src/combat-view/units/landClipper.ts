/*
 * Builds a land's clipper from the cells that rise above its lowest ground. Each is passed on as
 * its hexagonal top, flattened by hexYScale at the height of topY, together with its side faces.
 */
import { remembered } from '../../data/remember';
import { cellFaces } from '../board/cellFaces';
import type { BoardLand } from '../board/cells';
import { drawnHexRadius, hexCorners, hexRadius, hexYScale } from '../board/hexGeometry';
import { type ClipCell, PawnTerrainClipper } from './terrainClipper';

const columnWidth = hexRadius * 1.5;

/** Only cells above the lowest level can cover a figure. */
export const landClipper = remembered((land: BoardLand): PawnTerrainClipper => {
  const { terrainCells } = land;
  const faces = cellFaces(land);
  // Cut-away cells still count here. Ground heights 0, 0 and 2 leave one raised cell; a flat land
  // leaves none.
  const lowest = Math.min(...terrainCells.map(({ groundHeight }) => groundHeight));
  const raised = terrainCells.filter(({ isCutAway, groundHeight }) => !isCutAway && groundHeight > lowest);
  return new PawnTerrainClipper(
    raised.map(({ key, x, y, topY }): ClipCell => ({
      key,
      y,
      topY,
      top: hexCorners.map((corner) => ({ x: x + drawnHexRadius * corner.x, y: topY + drawnHexRadius * corner.y * hexYScale })),
      faces: faces.get(key) ?? [],
    })),
    columnWidth,
  );
});
