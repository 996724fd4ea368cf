import { groundSurfaceConfigs } from '../../combat/field/groundSurfaces';
import { withCellGroundTypes } from '../../combat/field/logicSurfaces';
import { hexKey } from '../../combat/rules/hex';
import type { CombatState, TerrainGrid } from '../../combat/types';
import { combatTerrainVisuals, combatTerrainVisualsById } from '../../data/terrainVisuals';
import type { TerrainRenderCell } from '../board/cells';
import type { BoardContext } from '../board/frame';
import { hexRadius, hexToPixel, hexYScale } from '../board/hexGeometry';
import { combatLoadingConfig } from '../combatLoading';
import type { Pictures } from '../pictures';
import { GroundChunkPool, groundChunkPoolBudget } from './chunkPool';
import { ComposeBudget } from './composeBudget';
import { planGroundRasterDensities, type SurfaceCell } from './densityPlan';
import { drawGrain } from './grain';
import { PavedGround } from './pavedGround';
import { TerrainRasterWorkerClient } from './rasterClient';
import { type GroundSurface, GroundSurfaceCache, type GroundWorkshop } from './surfaceCache';
import { GroundTransitionCache } from './transitionCache';
import { type BlendedHex, HexTransitionField } from './transitionField';
import { groundTransitionSettings } from './transitionSettings';

/** The continuous ground of the battlefield: textures that run on from hex to hex, and blends where two kinds meet. */
export interface Ground {
  /** Opens a frame's budget for composing ground, in milliseconds. */
  beginFrame(budgetMs: number): void;
  /** The battlefield that is to be painted; nothing happens while it is the same. */
  fit(battle: Pick<CombatState, 'terrainGrid' | 'terrainSeed'>): void;
  /** Composes what the whole battlefield still lacks, as far as the budget allows. For the time behind the loading screen. */
  compose(): void;
  /** Draws the ground of one cell; the context must be clipped to the cell's top. False while only a plain sprite can be shown there. */
  draw(context: BoardContext, cell: TerrainRenderCell): boolean;
  /** The least opacity of the grid on this ground. */
  gridAlpha(groundType: string): number;
  /** Something was left for the next frame. */
  readonly isDeferring: boolean;
  /** Called with every piece that the worker delivers. */
  onDelivery: () => void;
  /** The worker still owes pieces. */
  readonly isPending: boolean;
  /** Changes with every piece that the worker delivers. */
  readonly version: number;
  dispose(): void;
}

export function createGround(pictures: Pictures): Ground {
  const budget = new ComposeBudget();
  let land: PaintedLand | undefined;
  const ground: Ground = {
    onDelivery: () => {},
    beginFrame: (budgetMs) => budget.begin(budgetMs),
    fit({ terrainGrid, terrainSeed = 0 }) {
      if (!terrainGrid || terrainGrid === land?.grid) return;
      land?.dispose();
      land = new PaintedLand(pictures, terrainGrid, terrainSeed, budget, () => ground.onDelivery());
    },
    compose: () => land?.compose(),
    draw: (context, cell) => land?.draw(context, cell) ?? false,
    gridAlpha: (groundType) => groundSurfaceConfigs.get(groundType)?.gridAlpha ?? 0,
    get isDeferring() {
      return budget.isDeferring;
    },
    get isPending() {
      return land?.worker?.hasPending() ?? false;
    },
    get version() {
      return land?.worker?.getStats().completed ?? 0;
    },
    dispose: () => land?.dispose(),
  };
  return ground;
}

/** Paints the ground of one battlefield, from its first frame to its last. */
class PaintedLand {
  readonly grid: TerrainGrid;
  readonly worker: TerrainRasterWorkerClient | undefined;
  readonly #needed: readonly SurfaceCell[];
  readonly #surfaces: ReadonlyMap<string, GroundSurface>;
  readonly #transitions: GroundTransitionCache;

  constructor(pictures: Pictures, grid: TerrainGrid, seed: number, budget: ComposeBudget, onDelivery: () => void) {
    this.grid = grid;
    this.worker = combatLoadingConfig.terrainWorkerEnabled ? new TerrainRasterWorkerClient(onDelivery) : undefined;
    const pictureOf = (id: string) => pictures.get(combatTerrainVisualsById.get(id)?.assetPath);
    const configs = [...groundSurfaceConfigs.values()];
    const pool = new GroundChunkPool(groundChunkPoolBudget(configs));
    const workshop: GroundWorkshop = { seed, budget, pool, worker: this.worker, pictureOf };

    const terrain = Array.from(withCellGroundTypes(grid), ([key, { groundType, groundHeight }]) => {
      return [key, { groundType, groundHeight }] as const;
    });
    const field = new HexTransitionField(terrain, [...groundSurfaceConfigs.keys(), ...pavedGroundIds]);
    const blended = groundTransitionSettings.enabled ? [...field.blendedHexes()] : [];
    this.#needed = neededGrounds(field, blended);
    const densities = planGroundRasterDensities(configs, this.#needed, hexRadius, hexYScale);
    this.#surfaces = new Map<string, GroundSurface>([
      ...configs
        .filter(({ groundType }) => densities.has(groundType))
        .map((config) => {
          const { groundType } = config;
          return [groundType, new GroundSurfaceCache(config, densities.get(groundType)!, workshop)] as const;
        }),
      ...pavedGroundIds.map((id) => [id, new PavedGround(id, () => pictureOf(id))] as const),
    ]);
    this.#transitions = new GroundTransitionCache(blended, field, this.#surfaces, groundTransitionSettings, workshop);
  }

  compose(): void {
    for (const { groundType, x, y } of this.#needed) this.#surfaces.get(groundType)?.prepareRegion(x, y, hexYScale);
    this.#transitions.compose();
  }

  draw(context: BoardContext, cell: TerrainRenderCell): boolean {
    const { groundType, x, y, topY } = cell;
    const isDrawn =
      this.#transitions.draw(context, cell) || (this.#surfaces.get(groundType)?.draw(context, x, y, topY, hexYScale) ?? false);
    if (isDrawn && groundSurfaceConfigs.has(groundType)) drawGrain(context, x, topY, hexRadius, hexYScale);
    return isDrawn;
  }

  dispose(): void {
    this.worker?.dispose();
  }
}

/** Streets, courtyards and walls: grounds with a single picture, which has the same id. */
const pavedGroundIds: readonly string[] = combatTerrainVisuals
  .filter(
    ({ id, role, assetPath, logicType }) => role === 'GROUND' && assetPath && logicType === id && !groundSurfaceConfigs.has(id),
  )
  .map(({ id }) => id);

/** Each hex with its own ground, or with all that meet in it. */
function neededGrounds({ terrain }: HexTransitionField, blended: readonly BlendedHex[]): SurfaceCell[] {
  const meeting = new Map(blended.map((hex) => [hexKey(hex), hex.materials]));
  return terrain.flatMap(([key, cell]) => {
    const [q, r] = key.split(',').map(Number) as [number, number];
    const place = hexToPixel({ q, r });
    return (meeting.get(key) ?? [cell.groundType]).map((groundType) => ({ ...place, groundType }));
  });
}
