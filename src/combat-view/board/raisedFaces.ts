import type { TerrainRenderCell } from './cells';
import type { BoardContext, BoardFrame } from './frame';

/** The faces of a raised cell towards its lower neighbours. */
export function drawCellSideFaces(_context: BoardContext, _cell: TerrainRenderCell, _frame: BoardFrame): void {}

/** The masonry top of a wall walk whose picture is missing. */
export function drawWallMasonry(_context: BoardContext, _cell: TerrainRenderCell): void {}

export function drawWallBattlements(_context: BoardContext, _cell: TerrainRenderCell, _frame: BoardFrame): void {}

/** The city gate, between the walls behind it and those in front. */
export function drawSiegeGateImage(_context: BoardContext, _frame: BoardFrame): void {}

export function splitCellsAroundGate(cells: readonly TerrainRenderCell[], gateY: number) {
  return { rear: cells.filter(({ y }) => y <= gateY), foreground: cells.filter(({ y }) => y > gateY) };
}

export const isWallWalkInFront = ({ groundType, y }: TerrainRenderCell, gateY: number): boolean =>
  groundType === 'WALL_WALK' && y > gateY;
