/*
 * Draws the borders between powers onto the map's canvas. Each frame takes the geometry for the
 * current land, drops paths outside the window, and looks up which border tiles the player knows
 * on both sides. The remaining paths are dashed in tile units, turned into pixels, clipped to
 * those known tiles and stroked. The known tiles are kept between frames in one module-wide entry.
 */
import { findNation } from '../../world/sim/nations';
import type { MapPoint, WorldTile } from '../../world/types';
import type { MapFrame, TileWindow } from '../mapFrame';
import {
  dashBorderPath,
  getNationBorderGeometry,
  pairKey,
  type NationBorderGeometry,
  type NationBorderPath,
} from './borderGeometry';
import { nationBorderSettings as settings } from './borderSettings';
import { offsetPolyline, type Polyline } from './polylines';

/** For each pair of powers, the tiles along their border of which the player knows both sides. */
type BorderCells = ReadonlyMap<string, ReadonlySet<number>>;

let known:
  | { readonly tiles: readonly WorldTile[]; readonly geometry: NationBorderGeometry; readonly cells: BorderCells }
  | undefined;

function knownCells(tiles: readonly WorldTile[], geometry: NationBorderGeometry): BorderCells {
  // Both are compared by identity. Exploring leaves the geometry as it is, so the tiles array has
  // to be a new one for newly explored land to show.
  if (known?.tiles === tiles && known.geometry === geometry) return known.cells;
  const cells = new Map<string, Set<number>>();
  for (const { countries, tile, neighbor } of geometry.edges) {
    if (!tiles[tile]!.explored || !tiles[neighbor]!.explored) continue;
    const key = pairKey(countries);
    if (!cells.has(key)) cells.set(key, new Set());
    cells.get(key)!.add(tile).add(neighbor);
  }
  known = { tiles, geometry, cells };
  return cells;
}

/** Dashed in both colours, each on its own side, with a light seam between; only where the player knows both. */
export function drawNationBorders(frame: MapFrame, window: TileWindow, mapSize: number): void {
  const { context, game, tileSize } = frame;
  // One tile of margin, so that lines just past the edge still get drawn.
  const view = { minX: window.startX - 1, maxX: window.endX + 1, minY: window.startY - 1, maxY: window.endY + 1 };
  const isInWindow = ({ x, y }: MapPoint): boolean => x >= view.minX && x <= view.maxX && y >= view.minY && y <= view.maxY;
  const geometry = getNationBorderGeometry(game.tiles, game.cities, mapSize);
  const paths = geometry.paths.filter(
    ({ bounds }) => bounds.maxX >= view.minX && bounds.minX <= view.maxX && bounds.maxY >= view.minY && bounds.minY <= view.maxY,
  );
  if (paths.length === 0) return;
  const cells = knownCells(game.tiles, geometry);
  if (cells.size === 0) return;

  const toCanvas = ({ x, y }: MapPoint): MapPoint => ({ x: (x - frame.left) * tileSize, y: (y - frame.top) * tileSize });
  const clipTo = (places: ReadonlySet<number>): void => {
    context.beginPath();
    for (const place of places) {
      // Tiles are numbered row by row: on a map 6 wide, place 13 is x = 1, y = 2.
      const corner = { x: place % mapSize, y: Math.floor(place / mapSize) };
      if (!isInWindow(corner)) continue;
      const { x, y } = toCanvas(corner);
      context.rect(x, y, tileSize, tileSize);
    }
    context.clip();
  };

  context.save();
  context.lineJoin = 'round';
  context.lineCap = 'round';
  for (const path of paths) {
    const places = cells.get(pairKey(path.countries));
    if (!places) continue;
    // Dashed before anything is cut to the window, so the pattern doesn't slide along the border
    // as the map moves.
    const dashes = dashBorderPath(path)
      .filter((dash) => dash.some(isInWindow))
      .map((dash) => dash.map(toCanvas));
    if (dashes.length === 0) continue;
    // A clip can only shrink until it is restored; without this pair the next border would be cut
    // to this one's tiles as well.
    context.save();
    clipTo(places);
    strokeBorder(context, path, dashes, tileSize);
    context.restore();
  }
  context.restore();
}

function strokeBorder(
  context: CanvasRenderingContext2D,
  { countries }: NationBorderPath,
  dashes: readonly Polyline[],
  tileSize: number,
): void {
  // Round caps lengthen a dash by half its width at both ends, so the gap limits the band, even
  // below band_min_px. With 10 px tiles, a gap of 0.3 and a ratio of 0.5, the band is at most 1.5
  // px.
  const band = Math.min(
    tileSize * settings.gap_tiles * settings.gap_width_ratio,
    Math.max(settings.band_min_px, Math.min(settings.band_max_px, tileSize * settings.band_tiles)),
  );
  const outline = Math.min(settings.outline_px, band);
  const stroke = (color: string, offset: number, width: number, alpha: number): void => {
    context.strokeStyle = color;
    context.lineWidth = width;
    context.globalAlpha = alpha;
    // one path for all dashes, so that they don't darken where two touch
    context.beginPath();
    for (const dash of dashes) {
      const line = offset === 0 ? dash : offsetPolyline(dash, offset, settings.miter_limit);
      context.moveTo(line[0]!.x, line[0]!.y);
      for (const { x, y } of line.slice(1)) context.lineTo(x, y);
    }
    context.stroke();
  };
  // A positive offset moves to the right of the line, where the first power lies.
  for (const [country, side] of [
    [countries[0], 1],
    [countries[1], -1],
  ] as const) {
    const color = findNation(country)?.color ?? settings.fallback_color;
    // With a band of 4 and an outline of 1, the band covers 0 to 4 px from the border and the
    // outline 0.5 to 1.5.
    stroke(color, (side * band) / 2, band, settings.band_alpha);
    stroke(color, side * outline, outline, settings.outline_alpha);
  }
  // Last, so that it lies on top. No wider than one outline, it just fits between the two.
  stroke(settings.seam_color, 0, Math.min(settings.seam_px, outline), settings.seam_alpha);
}
