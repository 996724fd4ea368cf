import { getCellGroundType } from '../../combat/field/logicSurfaces';
import type { CombatState, CombatTerrainCell, TerrainGrid } from '../../combat/types';
import { remembered } from '../../data/remember';
import { type CombatTerrainType, combatTerrainTypes } from '../../data/terrainTypes';
import { uiConfig } from '../../data/uiConfig';
import { drawnHexRadius, heightStep, hexToPixel, type Point } from './hexGeometry';

/** One cell as it is drawn. */
export interface TerrainRenderCell {
  readonly key: string;
  readonly q: number;
  readonly r: number;
  readonly data: CombatTerrainCell;
  /** The centre on flat ground. */
  readonly x: number;
  readonly y: number;
  /** The ground that it is drawn with. */
  readonly groundType: string;
  /** Levels above the plain, cut at the player's view height. */
  readonly groundHeight: number;
  readonly groundTerrain: CombatTerrainType | undefined;
  readonly terrain: CombatTerrainType | undefined;
  /** The centre of its top. */
  readonly topY: number;
  /** Higher than the view height that the player has set: a flat mark is drawn in its place. */
  readonly isCutAway: boolean;
  /** Its object covers several hexes, so it is drawn after the ground of all cells. */
  readonly deferObjectUntilAfterTerrain: boolean;
}

/** The land of a battle as it is drawn, from back to front. */
export interface BoardLand {
  readonly grid: TerrainGrid;
  readonly terrainCells: readonly TerrainRenderCell[];
  readonly byKey: ReadonlyMap<string, TerrainRenderCell>;
  /** The highest level of this land. */
  readonly maxViewHeight: number;
}

const ground = (cell: CombatTerrainCell): string => getCellGroundType(cell) || cell.type;

type Field = Pick<CombatState, 'terrainGrid' | 'siege'>;

/** The wall of a raided stronghold is open where a city has its gate. Drawn higher, it would hide that gap and who fights in it. */
const openWallHeight = 1;

/** A besieged city's wall is drawn higher than it is in the rules. */
function visualHeight(cell: CombatTerrainCell, siege: Field['siege']): number {
  const groundType = ground(cell);
  const height = cell.groundHeight ?? combatTerrainTypes.get(groundType)?.height ?? cell.height ?? 0;
  if (groundType !== 'WALL_WALK') return height;
  return siege ? height + uiConfig.combatSiegeWallVisualExtraHeight : openWallHeight;
}

function sortRenderCells<Cell extends Pick<TerrainRenderCell, 'x' | 'y' | 'groundHeight' | 'key'>>(
  cells: readonly Cell[],
): Cell[] {
  return [...cells].sort(
    (a, b) => a.y - b.y || a.x - b.x || a.groundHeight - b.groundHeight || (a.key < b.key ? -1 : a.key > b.key ? 1 : 0),
  );
}

const lands = remembered((_grid: TerrainGrid) => new Map<number | null, BoardLand>());
const noGrid: TerrainGrid = new Map();

/** The same record as long as land and view height are the same. */
export function boardLand({ terrainGrid: grid = noGrid, siege }: Field, viewHeightCap: number | null = null): BoardLand {
  const known = lands(grid);
  let land = known.get(viewHeightCap);
  if (!land) known.set(viewHeightCap, (land = layOut(grid, siege, viewHeightCap)));
  return land;
}

function layOut(grid: TerrainGrid, siege: Field['siege'], viewHeightCap: number | null): BoardLand {
  const heights = [...grid.values()].map((cell) => visualHeight(cell, siege));
  const maxViewHeight = Math.ceil(heights.reduce((highest, height) => Math.max(highest, height), 0));
  const viewHeight = Math.min(viewHeightCap ?? maxViewHeight, maxViewHeight);
  const cells = [...grid].map(([key, data], place): TerrainRenderCell => {
    const [q, r] = key.split(',').map(Number) as [number, number];
    const { x, y } = hexToPixel({ q, r });
    const groundType = ground(data);
    const height = heights[place]!;
    const groundHeight = Math.min(height, viewHeight);
    const terrain = combatTerrainTypes.get(data.type);
    return {
      key,
      q,
      r,
      data,
      x,
      y,
      groundType,
      groundHeight,
      groundTerrain: combatTerrainTypes.get(groundType) ?? terrain,
      terrain,
      topY: y - groundHeight * heightStep,
      isCutAway: height > viewHeight,
      deferObjectUntilAfterTerrain: data.multiHexObjectId !== undefined,
    };
  });
  const terrainCells = sortRenderCells(cells);
  return { grid, terrainCells, byKey: new Map(terrainCells.map((cell) => [cell.key, cell])), maxViewHeight };
}

/** How far above flat ground a hex is drawn; 0 off the field. */
export const liftAt = ({ byKey }: BoardLand, key: string): number => (byKey.get(key)?.groundHeight ?? 0) * heightStep;

/** Cells so far outside the view still count as in it, since their pictures may reach into it. */
const overscan = 100;

/** The cells of which a part may be in view, from back to front. High ones count even when their foot is below the view. */
export function cellsInView(
  cells: readonly TerrainRenderCell[],
  pan: Point,
  width: number,
  height: number,
): readonly TerrainRenderCell[] {
  const halfWidth = width / 2 + overscan;
  const halfHeight = height / 2 + overscan;
  return cells.filter(({ x, y, groundHeight }) => {
    const lift = Math.max(0, groundHeight) * heightStep;
    return Math.abs(x + pan.x) < halfWidth && y + pan.y > -halfHeight && y + pan.y < halfHeight + lift + drawnHexRadius;
  });
}
