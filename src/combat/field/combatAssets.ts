import { combatTerrainVisuals, combatTerrainVisualsById } from '../../data/terrainVisuals';
import { uiConfig } from '../../data/uiConfig';
import { bloodDecalAssets } from '../engine/blood';
import type { CombatState, CombatUnit } from '../types';
import { groundDecorations, groundSurfaceConfigs } from './groundSurfaces';
import { combatLogicSurfaces, getCellGroundType } from './logicSurfaces';
import { pickObjectVariant } from './objectVariants';
import { getSiegeWallArtPlacements } from './siegeWallArt';

/** Every picture that the first frames of a battle need. */
export interface CombatAssetList {
  /** Pictures that are drawn by id. */
  readonly terrain: ReadonlyMap<string, string>;
  /** The textures that the ground is painted from. */
  readonly grounds: readonly string[];
  /** All paths to load, each once. */
  readonly urls: readonly string[];
  /** The city gate, whole and broken. */
  readonly gates: readonly string[];
  readonly footprint: string;
  readonly ui: readonly string[];
}

/** Pictures that the screens choose, not the rules. */
export interface ScreenPictures {
  readonly cliffFaces: ReadonlyMap<string, { readonly assetId: string; readonly assetPath: string }>;
  readonly statusIcons: readonly string[];
  readonly pawnLayers: (unit: CombatUnit) => readonly string[];
}

export function collectCombatAssets(state: CombatState, screen: ScreenPictures): CombatAssetList {
  if (!state.terrainGrid) throw new Error('Combat terrain must be prepared before collecting assets');
  const terrain = new Map<string, string>();
  const urls = new Set<string>();
  const show = (id: string, path: string | undefined): void => {
    if (!path) return;
    terrain.set(id, path);
    urls.add(path);
  };
  const showVisual = (id: string | undefined): void => {
    if (id) show(id, combatTerrainVisualsById.get(id)?.assetPath);
  };
  const load = (paths: readonly string[]): readonly string[] => {
    const named = paths.filter((path) => path !== '');
    for (const path of named) urls.add(path);
    return named;
  };

  for (const { id, assetPath } of bloodDecalAssets) show(id, assetPath);

  const grounds = new Set<string>();
  const textures = new Set<string>();
  for (const cell of state.terrainGrid.values()) {
    grounds.add(getCellGroundType(cell));
    const marker = combatLogicSurfaces.get(cell.groundLogicType ?? cell.type);
    if (marker?.markerId) show(marker.markerId, marker.markerAssetPath);
    showVisual(pickObjectVariant(cell));
    showVisual(cell.objectType);
  }
  for (const ground of grounds) {
    for (const { id, role, logicType, assetPath } of combatTerrainVisuals) {
      if (role !== 'GROUND' || (id !== ground && logicType !== ground)) continue;
      showVisual(id);
      if (assetPath) textures.add(assetPath);
    }
    groundSurfaceConfigs.get(ground)?.variantIds.forEach(showVisual);
    const cliff = screen.cliffFaces.get(ground);
    if (cliff) show(cliff.assetId, cliff.assetPath);
  }
  for (const { id, groundTypes, assetPath } of groundDecorations)
    if (groundTypes.some((type) => grounds.has(type))) show(id, assetPath);

  for (const unit of state.units) load(screen.pawnLayers(unit));
  const ui = load(screen.statusIcons);
  load(getSiegeWallArtPlacements(state.encounterKind, state.campEntityType).map(({ asset }) => asset.assetPath));
  if (state.siege) showVisual(uiConfig.combatSiegeWallBattlementLayerId);
  const gates = state.siege
    ? load([uiConfig.combatSiegeBorderGateClosedAssetPath, uiConfig.combatSiegeBorderGateBreachedAssetPath])
    : [];
  const [footprint = ''] = load([uiConfig.combatMoveFootprintAssetPath]);
  return { terrain, grounds: [...textures], urls: [...urls], gates, footprint, ui };
}

/** Tells a preparation that was called off from one that failed. */
export function createAbortError(): Error {
  const error = new Error('Combat preparation cancelled');
  error.name = 'AbortError';
  return error;
}

/**
 * Loads pictures side by side. One that can't be had is logged and left out: it costs the battle that picture and nothing more.
 * `loadImage` fails for a broken picture, and when the signal is aborted.
 */
export async function preloadImages<Image>(
  paths: readonly string[],
  signal: AbortSignal,
  concurrency: number,
  onProgress: (completed: number, total: number) => void,
  loadImage: (path: string, signal: AbortSignal) => Promise<Image>,
): Promise<ReadonlyMap<string, Image>> {
  const wanted = [...new Set(paths)].filter((path) => path !== '');
  const images = new Map<string, Image>();
  let completed = 0;
  onProgress(0, wanted.length);

  // All loaders share this iterator, so each takes the next path that is left.
  const queue = wanted.values();
  async function loadOn(): Promise<void> {
    for (const path of queue) {
      if (signal.aborted) throw createAbortError();
      const image = await loadImage(path, signal).catch((error: unknown) => {
        if (!signal.aborted) console.warn(`[CombatLoading] Picture left out: ${path}`, error);
      });
      if (signal.aborted) throw createAbortError();
      if (image !== undefined) images.set(path, image);
      completed += 1;
      onProgress(completed, wanted.length);
    }
  }
  await Promise.all(Array.from({ length: Math.min(Math.max(1, concurrency), wanted.length) }, loadOn));
  return images;
}
