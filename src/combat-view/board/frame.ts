import type { CombatState, CombatUnit } from '../../combat/types';
import type { BattleUi } from '../battleUi';
import type { BattleView } from '../battleView';
import type { BoardArt } from './boardArt';
import type { BoardLand, TerrainRenderCell } from './cells';

/** What every drawer of one frame may look at. Drawing is in board units: the context carries the camera. */
export interface BoardFrame {
  readonly view: BattleView;
  readonly state: CombatState;
  readonly ui: BattleUi;
  /** The time of the frame, on the clock of `performance.now()`. */
  readonly now: number;
  readonly zoom: number;
  readonly land: BoardLand;
  /** The cells in view, from back to front. */
  readonly cells: readonly TerrainRenderCell[];
  /** Seen at this moment, by hex key. */
  readonly visible: ReadonlySet<string>;
  /** Seen at least once. */
  readonly explored: ReadonlySet<string>;
  /** The objects over several hexes of which at least one hex was seen. */
  readonly exploredObjects: ReadonlySet<string>;
  readonly activeUnit: CombatUnit | undefined;
  readonly isPlayerTurn: boolean;
  readonly art: BoardArt;
  /** The city gate of a border siege, and the middle of its hexes on flat ground. */
  readonly gate: { readonly unit: CombatUnit; readonly x: number; readonly y: number } | null;
}

export type BoardContext = CanvasRenderingContext2D;
