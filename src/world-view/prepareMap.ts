/*
 * Warms up the world map in two stages: first the picture files are fetched together, then the
 * figures are composed one by one in idle moments.
 */
import { idleMoment } from '../platform/idle';
import { fetchAhead } from '../platform/line';
import { composeFigure } from './actors/actorImage';
import { actorPaths } from './actors/mapActors';
import { unitVisualLayers, unitVisualRules } from './actors/unitVisuals';
import { worldMarkerRules } from './art/markerIcons';
import { cityPaths } from './cities/cityLayer';
import { detailPaths } from './details/detailLayer';
import { weavePath } from './frame/silk';
import { groundPaths } from './surface/surfaceLayer';
import { worldMapSurfaceSettings } from './surface/surfaceSettings';

/** Fetches all pictures that the map waits for, and composes its figures, while the player is still in the prologue. */
export async function prepareMap(): Promise<void> {
  const markers = worldMarkerRules.map(({ assetPath }) => assetPath);
  const land = [...groundPaths, worldMapSurfaceSettings.roadTexture, weavePath, ...detailPaths, ...cityPaths];
  // Tables may name the same picture twice; the set asks for each path once.
  await fetchAhead([...new Set([...land, ...markers, ...actorPaths])]);
  for (const visual of unitVisualRules) {
    await idleMoment();
    // A figure that fails is skipped, so the rest are still composed.
    await composeFigure(unitVisualLayers(visual)).catch(() => {});
  }
}
