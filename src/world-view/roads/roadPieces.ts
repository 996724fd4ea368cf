/*
 * Draws a tile's road from ready-made pictures. The table of pieces feeds an image set indexed by
 * id; `chooseRoadTileShape` names the pieces and their turns, and the drawing looks them up in
 * that index. Random-looking turns come from the tile's position, so a redraw gives the same road.
 */
import { readTable, text } from '../../data/table/schema';
import type { RoadConnections } from '../../world/gen/roadTiles';
import type { WorldTile } from '../../world/types';
import { ArtImages, type WorldArtImage } from '../art/artImages';
import { drawRotatedImage } from '../art/drawRotatedImage';
import { tileHash } from '../art/tileHash';
import type { ScreenPoint } from '../mapFrame';
import { chooseRoadTileShape } from './roadShapes';

interface RoadPiece {
  readonly assetId: string;
  readonly assetPath: string;
}

export const worldRoadPieces: readonly RoadPiece[] = readTable('world_road_pieces', { assetId: text(), assetPath: text() }, [
  'assetId',
  'assetPath',
]);

export class RoadAssetSet extends ArtImages<RoadPiece> {
  /**
   * Field initialisers run after `super` returns, so `all` can be read here. If an id occurs
   * twice, the later piece wins.
   */
  readonly byId: ReadonlyMap<string, WorldArtImage<RoadPiece>> = new Map(this.all.map((art) => [art.config.assetId, art]));

  constructor(pieces = worldRoadPieces) {
    super(pieces);
  }
}

/** The road of one tile out of pictures, its north-west corner at `corner`; false when one of them is missing. */
export function drawRoadOverlayPieces(
  context: CanvasRenderingContext2D,
  { byId }: RoadAssetSet,
  { x, y }: WorldTile,
  corner: ScreenPoint,
  tileSize: number,
  connections: RoadConnections,
): boolean {
  const { segments, junction } = chooseRoadTileShape(connections);
  // Checked before anything is drawn, so that a false result leaves no half-made road on the
  // canvas.
  if (![...segments, ...(junction ? [junction] : [])].every(({ assetId }) => byId.get(assetId)?.image)) return false;

  // One pixel over the tile, so that neighbours overlap without a seam: 41 for a tile of 40.
  const size = tileSize + 1;
  const middle = { x: corner.x + size / 2, y: corner.y + size / 2 };
  context.imageSmoothingQuality = 'high';
  for (const { assetId, rotationDeg, lengthScale } of segments)
    drawRotatedImage(context, byId.get(assetId), middle, size, size * lengthScale, rotationDeg);
  if (junction) {
    const side = size * junction.scale;
    drawRotatedImage(context, byId.get(junction.assetId), middle, side, side, tileHash(x, y, 1772) * 360);
  }
  // Its own hash number keeps this choice apart from the turns.
  const isRutted = tileHash(x, y, 1773) > 0.76;
  if (isRutted)
    drawRotatedImage(context, byId.get('road_decor_overlay'), middle, 0.72 * size, 0.72 * size, tileHash(x, y, 1774) * 360);
  return true;
}
