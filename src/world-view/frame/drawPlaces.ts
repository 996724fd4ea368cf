/*
 * Puts terrain icons, camps, city names and strongholds on the map. Tile positions go through
 * `toScreen`, and what lies out of view is skipped before its icon or name is made. Where a
 * picture layer is missing or declines to draw, plain icons and default sizes take its place.
 * `drawCamps` needs the set from `campsShownByTheirPeople`, so that set must be built first.
 */
import type { Camp } from '../../world/types';
import { actorSettings } from '../actors/actorSettings';
import { clampMarkerIconScale, drawMarkerIcon, findCampMarkerIcon, findTerrainMarkerIcon } from '../art/markerIcons';
import { isInView, toScreen, type MapFrame, type TileWindow } from '../mapFrame';
import type { MapLayers } from '../mapView';
import { drawStrongholdMarker, drawStrongholdRaidRadius, nameCity } from '../markers/places';
import { partyLettering } from '../names/mapNames';
import { tilesWithin } from './paintLand';
import { getCampMapLabel, isCityLabelVisible, isExplored } from './visibility';

/* What stands still on the map, above the land and the fog. */

export function drawTerrainMarkers(frame: MapFrame, window: TileWindow, { details }: MapLayers): void {
  const { context, icons, game, tileSize } = frame;
  // no icon shows on tiles so small, and there are thousands of them in view
  if (!icons.byTarget.get('TERRAIN')?.some(({ config }) => tileSize >= config.minTileSize)) return;
  for (const tile of tilesWithin(window, game.tiles)) {
    // Ruins that the detail layer takes on get no icon here, or they would show twice.
    if (!tile.explored || (tile.type === 'RUINS' && details?.handlesLandmark(tile))) continue;
    const icon = findTerrainMarkerIcon(icons, tile, tileSize);
    const at = toScreen(frame, tile);
    if (icon && isInView(frame, at, tileSize)) drawMarkerIcon(context, icon, at, tileSize, 0.92);
  }
}

/** `shownByOthers`: camps that `drawEntities` draws in place of their boss or guard. */
export function drawCamps(frame: MapFrame, { actors }: MapLayers, shownByOthers: ReadonlySet<string>, margin: number): void {
  const { context, icons, game, tileSize } = frame;
  const drawCamp = (camp: Camp, label: string): void => {
    const at = toScreen(frame, camp);
    // The view is tested first, so the actors are asked only about camps on screen. A true answer
    // means that picture and label are done; without actors the icon below is used.
    if (!isInView(frame, at, margin) || actors?.drawCamp(frame, camp, at, label)) return;
    const icon = findCampMarkerIcon(icons, camp, tileSize);
    drawMarkerIcon(context, icon, at, tileSize, 0.95);
    frame.names.add({
      lines: [partyLettering(frame, label, actorSettings.campLabel)],
      x: at.x,
      y: at.y + (tileSize * clampMarkerIconScale(icon?.config.iconScale)) / 2,
      rank: actorSettings.labelCampPriority,
      target: { x: camp.x, y: camp.y },
    });
  };
  for (const camp of game.camps) {
    const label = shownByOthers.has(camp.id) ? undefined : getCampMapLabel(camp, game.tiles);
    if (label) drawCamp(camp, label);
  }
}

/** Names stand above the walls of a city, or above its tile where its picture is missing. */
export function nameCities(frame: MapFrame, { cities }: MapLayers): void {
  const { game, tileSize } = frame;
  for (const city of game.cities) {
    const layout = cities?.hasCityArt(city.id) ? cities.layouts.find((one) => one.city.id === city.id) : undefined;
    const { widthTiles, labelOffsetY } = layout?.config ?? { widthTiles: 1, labelOffsetY: -0.5 };
    const at = toScreen(frame, city);
    // The margin is half the city's width, so a city 6 tiles wide at 30 pixels a tile keeps its
    // name until its middle is 90 pixels outside the view.
    if (!isInView(frame, at, (widthTiles / 2) * tileSize) || !isCityLabelVisible(city, game.tiles)) continue;
    nameCity(frame, city, at.x, at.y + labelOffsetY * tileSize);
  }
  cities?.drawAttachmentLabels(frame);
}

export function drawStrongholds(frame: MapFrame): void {
  const { game, tileSize } = frame;
  for (const stronghold of game.party.campaignState.strongholds) {
    if (!isExplored(game.tiles, stronghold)) continue;
    const at = toScreen(frame, stronghold);
    // Drawn before the view is tested, since the circle can reach into view while its middle is
    // outside.
    drawStrongholdRaidRadius(frame, stronghold, at);
    if (isInView(frame, at, 2 * tileSize)) drawStrongholdMarker(frame, stronghold, at);
  }
}
