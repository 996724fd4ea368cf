/*
 * Paints the ground, roads, landmarks and buildings of one picture. The surface's answer decides
 * how: if it draws continuous ground, details and road strokes build on that; otherwise each tile
 * gets its own picture, or a procedural one where none can be drawn. Tiles beyond the picture's
 * edge are visited too, so that what reaches over from them isn't cut off where separately painted
 * blocks meet.
 */
import { findWorldTileAt } from '../../data/tileEnvironment';
import { worldMapSize } from '../../world/gen/tiles';
import type { WorldTile } from '../../world/types';
import { paintProceduralTile } from '../art/proceduralTiles';
import { drawTerrainOverlaySprite, drawTileImage, roadConnectionsOf } from '../art/tileImages';
import { growWindow, type LandPicture, type ScreenPoint, type TileWindow } from '../mapFrame';
import type { MapLayers } from '../mapView';
import { drawRoadOverlayPieces } from '../roads/roadPieces';
import { drawRoadStrokes } from '../roads/roadStrokes';

/** How far, in tiles, the picture of one tile may reach into others. */
export const overhangTiles = 2;

/** From the ground up: the same tiles look the same in every picture. */
export function paintLand(picture: LandPicture, tiles: readonly WorldTile[], layers: MapLayers): void {
  const { surface, details, cities } = layers;
  const isContinuous = surface?.draw(picture) ?? false;
  if (isContinuous) {
    details?.prepare(picture, picture.tileSize);
    details?.drawGround(picture, cities);
  }
  paintTiles(picture, tiles, layers, isContinuous);
  // Strokes need continuous ground; if they can't be drawn, the roads are laid tile by tile
  // instead.
  const hasStrokes =
    isContinuous && drawRoadStrokes(picture, tiles, worldMapSize, surface?.roadTexture, cities?.layouts, cities?.attachments);
  if (!hasStrokes) paintRoadTiles(picture, tiles, layers);

  // Buildings come as commands, not yet drawn, so that the details can take them in with their own
  // objects. Without details they are drawn by rising y, and southern ones cover those behind.
  const buildings = cities?.objectCommands(picture) ?? [];
  if (isContinuous && details) {
    const drawLandmark = (tile: WorldTile): void =>
      drawTerrainOverlaySprite(picture.context, layers.tiles, tile, cornerOf(picture, tile), picture.tileSize);
    details.drawObjects(picture, drawLandmark, cities, buildings);
  } else for (const { draw } of buildings.toSorted((a, b) => a.y - b.y)) draw();
}

/**
 * May be negative: in a picture starting at tile 8 with tiles of 40, tile 7 begins at -40 and only
 * its overhang shows.
 */
const cornerOf = ({ startX, startY, tileSize }: LandPicture, { x, y }: WorldTile): ScreenPoint => ({
  x: (x - startX) * tileSize,
  y: (y - startY) * tileSize,
});

/** On continuous ground, only towns and ruins without a picture of their own still need that of a tile. */
function paintTiles(picture: LandPicture, tiles: readonly WorldTile[], layers: MapLayers, isContinuous: boolean): void {
  const { details, cities } = layers;
  const isCovered = (tile: WorldTile): boolean => {
    // A city with art needs no tile even where the ground isn't continuous; one without art needs
    // it everywhere.
    if (tile.type === 'CITY') return cities?.hasCityArtAt(tile.x, tile.y) ?? false;
    return isContinuous && (tile.type !== 'RUINS' || details?.handlesLandmark(tile) === true);
  };
  for (const tile of tilesWithin(growWindow(picture, overhangTiles), tiles)) {
    if (isCovered(tile)) continue;
    const corner = cornerOf(picture, tile);
    const connections = roadConnectionsOf(tiles, tile, worldMapSize);
    if (!drawTileImage(picture.context, layers.tiles, tile, corner, picture.tileSize, { connections, asGround: true }))
      paintProceduralTile(picture.context, tile, corner, picture.tileSize, connections);
  }
}

function paintRoadTiles(picture: LandPicture, tiles: readonly WorldTile[], layers: MapLayers): void {
  const { context, tileSize } = picture;
  for (const tile of tilesWithin(growWindow(picture, overhangTiles), tiles)) {
    const connections = roadConnectionsOf(tiles, tile, worldMapSize);
    if (!connections) continue;
    const corner = cornerOf(picture, tile);
    // Each way of drawing is tried only if the one before it failed, with the procedural road as
    // the last resort.
    const isDrawn =
      drawRoadOverlayPieces(context, layers.roadPieces, tile, corner, tileSize, connections) ||
      drawTileImage(context, layers.tiles, tile, corner, tileSize, { connections });
    if (!isDrawn) paintProceduralTile(context, tile, corner, tileSize, connections);
  }
}

/** Row by row from the north. */
export function* tilesWithin({ startX, startY, endX, endY }: TileWindow, tiles: readonly WorldTile[]): Generator<WorldTile> {
  // Both ends belong to the window, so an end before its start yields nothing. Places without a
  // tile are skipped.
  for (let y = startY; y <= endY; y++) {
    for (let x = startX; x <= endX; x++) {
      const tile = findWorldTileAt(tiles, x, y, worldMapSize);
      if (tile) yield tile;
    }
  }
}
