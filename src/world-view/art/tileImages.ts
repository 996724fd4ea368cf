import { number, readTable, text, type RecordOf } from '../../data/table/schema';
import { getRoadConnections, type RoadConnections } from '../../world/gen/roadTiles';
import type { WorldTile } from '../../world/types';
import type { ScreenPoint } from '../mapFrame';
import { worldMapSurfaceSettings as settings } from '../surface/surfaceSettings';
import { getTerrainPresentation, worldTerrainOverlays } from '../surface/terrainPresentation';
import { latticeNoise } from '../../data/noise';
import { ArtImages, type WorldArtImage } from './artImages';
import { drawRotatedImage } from './drawRotatedImage';
import { tileHash } from './tileHash';

/* Pictures of single tiles, and of what stands on one. They are used where the continuous ground or a city's own picture is missing. */

const tileSchema = {
  terrainId: text(),
  variant: text('default'),
  assetPath: text(),
  /** Of a road: the sides that it joins, as `NS`. */
  roadMask: text(),
  rotationDeg: number(),
};

export type TileArt = RecordOf<typeof tileSchema>;
type TileImage = WorldArtImage<TileArt>;

export const worldTileArt: readonly TileArt[] = readTable('world_map_tiles', tileSchema, ['terrainId', 'assetPath']);

export class TileImageSet extends ArtImages<TileArt> {
  readonly byTerrain = new Map<string, TileImage[]>();
  readonly byRoadMask = new Map<string, TileImage>();

  constructor(records = worldTileArt) {
    super(records);
    for (const art of this.all) {
      const { terrainId, roadMask } = art.config;
      this.byTerrain.set(terrainId, [...(this.byTerrain.get(terrainId) ?? []), art]);
      if (terrainId === 'ROAD' && roadMask) this.byRoadMask.set(roadMask, art);
    }
  }
}

/** Roads of one end look straight, those of three or four ends are crossings; diagonals have no pictures. */
export function roadMaskKey({ north, east, south, west }: RoadConnections): string {
  const sides = [north && 'N', east && 'E', south && 'S', west && 'W'].filter(Boolean).join('');
  if (sides.length === 2) return sides;
  if (sides.length !== 1) return 'NESW';
  return sides === 'N' || sides === 'S' ? 'NS' : 'EW';
}

/** Always the same one for the same tile. */
export function pickTileImage(set: TileImageSet, tile: WorldTile, connections?: RoadConnections): TileImage | undefined {
  const variants = set.byTerrain.get(tile.type);
  if (tile.type === 'ROAD')
    return set.byRoadMask.get(connections ? roadMaskKey(connections) : 'NESW') ?? set.byRoadMask.get('NESW') ?? variants?.[0];
  return variants?.[Math.floor(tileHash(tile.x, tile.y, 991) * variants.length)];
}

/** One pixel larger than the tile, so that neighbours leave no gap. */
const bleed = 1;

/** The tile's picture with its north-west corner at `corner`; `asGround`: the ground under it, and what stands on that. */
export function drawTileImage(
  context: CanvasRenderingContext2D,
  set: TileImageSet,
  tile: WorldTile,
  corner: ScreenPoint,
  tileSize: number,
  { connections, asGround = false }: { readonly connections?: RoadConnections; readonly asGround?: boolean } = {},
): boolean {
  const { baseType, overlayId, overlayScale = 1, overlayOffsetY = 0 } = getTerrainPresentation(tile);
  const art = pickTileImage(set, asGround ? { ...tile, type: baseType } : tile, connections);
  const size = tileSize + bleed;
  const middle = { x: corner.x + size / 2, y: corner.y + size / 2 };
  context.imageSmoothingQuality = 'high';
  if (!art || !drawRotatedImage(context, art, middle, size, size, art.config.rotationDeg)) return false;

  const overlay = asGround && overlayId ? set.byTerrain.get(overlayId)?.[0] : undefined;
  if (overlay?.image) {
    const height = size * overlayScale;
    drawRotatedImage(
      context,
      overlay,
      { ...middle, y: middle.y + size * overlayOffsetY },
      height * aspectOf(overlay.image),
      height,
      0,
    );
  }
  return true;
}

const aspectOf = ({ naturalWidth, naturalHeight }: HTMLImageElement): number => naturalWidth / naturalHeight;

/** The tree, peak or ruin of one tile, its foot on the tile's lower edge. Place and size vary a little from tile to tile. */
export function drawTerrainOverlaySprite(
  context: CanvasRenderingContext2D,
  set: TileImageSet,
  tile: WorldTile,
  corner: ScreenPoint,
  tileSize: number,
): void {
  const own = getTerrainPresentation(tile);
  const overlay = own.overlayId
    ? { overlayId: own.overlayId, scale: own.overlayScale!, offsetY: own.overlayOffsetY! }
    : worldTerrainOverlays.get(tile.type);
  const image = overlay && set.byTerrain.get(overlay.overlayId)?.[0]?.image;
  if (!image) return;
  const stray = (salt: number): number => (latticeNoise(tile.x, tile.y, salt) - 0.5) * 2;
  const height = tileSize * overlay.scale * (1 + stray(719) * settings.objectScaleJitter);
  const width = height * aspectOf(image);
  const x = corner.x + (tileSize - width) / 2 + stray(727) * settings.objectJitterTiles * tileSize;
  const y = corner.y + tileSize - height + (overlay.offsetY + stray(733) * settings.objectJitterTiles) * tileSize;
  context.drawImage(image, x, y, width, height);
}

export const roadConnectionsOf = (tiles: readonly WorldTile[], { type, x, y }: WorldTile, mapSize: number) =>
  type === 'ROAD' ? getRoadConnections(tiles, x, y, mapSize) : undefined;
