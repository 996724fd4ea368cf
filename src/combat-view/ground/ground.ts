import type { TerrainRenderCell } from '../board/cells';
import type { BoardContext } from '../board/frame';
import type { BattleView } from '../battleView';

/** The continuous ground of the battlefield: textures that run on from hex to hex, and blends where two kinds meet. */
export interface Ground {
  /** Opens a frame's budget for composing blends, in milliseconds. */
  beginFrame(budgetMs: number): void;
  /** The whole battlefield, whenever its cells are others: blends and raster densities are fitted to it. */
  fit(cells: readonly TerrainRenderCell[]): void;
  /** The top of one cell; the context is clipped to it. False when there is only the plain sprite to show. */
  draw(context: BoardContext, cell: TerrainRenderCell): boolean;
  /** How dark the grid lies on this ground, at least. */
  gridAlpha(groundType: string): number;
  /** Something was left for the next frame. */
  readonly isDeferring: boolean;
  /** The worker still owes pieces; it asks for a new frame with each. */
  readonly isPending: boolean;
  /** Changes with every piece that the worker delivers. */
  readonly version: number;
  dispose(): void;
}

export function createGround(_view: BattleView): Ground {
  return {
    beginFrame: () => {},
    fit: () => {},
    draw: () => false,
    gridAlpha: () => 0,
    isDeferring: false,
    isPending: false,
    version: 0,
    dispose: () => {},
  };
}
