import { LruMap } from '../../data/lruMap';
import type { WorldTile } from '../../world/types';
import { ArtImages } from '../art/artImages';
import type { WorldCityLayer } from '../cities/cityLayer';
import { overhangTiles, tilesWithin } from '../frame/paintLand';
import { growWindow, type LandPicture, type TileWindow } from '../mapFrame';
import type { DrawCommand, LayerStats, MapLayer } from '../mapLayer';
import { worldSeedOf } from '../surface/surfaceLayer';
import { worldMapSurfaceSettings as settings } from '../surface/surfaceSettings';
import { getWorldGroundType } from '../surface/terrainPresentation';
import { isForestTile, WorldDetailField } from './detailField';
import { worldDetailRules, type DetailZone } from './detailRules';
import { generateDetailChunk, type DetailPlacement } from './scatterDetails';

export const detailPaths = [...new Set(worldDetailRules.flatMap(({ assetPaths }) => assetPaths))];

/** The zone whose rules draw the ruin or peak of a tile of this type. */
const landmarkZones: Readonly<Record<string, DetailZone>> = { RUINS: 'RUINS', MOUNTAIN: 'MOUNTAIN_CORE' };

/**
 * What grows and lies on the land: grass, trees, ridges, ruins. Drawn into the land picture only.
 * The frame calls, in this order: `setTiles` always; when the picture is painted `prepare`, `drawGround` (then come the roads), `drawObjects`.
 */
export class WorldDetailLayer implements MapLayer {
  readonly mapSize: number;
  readonly #art = new ArtImages(detailPaths.map((assetPath) => ({ assetPath })));
  readonly #chunks = new LruMap<string, readonly DetailPlacement[]>(settings.detailCacheChunks);
  #images: ReadonlyMap<string, HTMLImageElement> = new Map();
  /** By zone: the grounds on which it has pictures. */
  #drawnGrounds: ReadonlyMap<string, ReadonlySet<string>> = new Map();
  #field: WorldDetailField | undefined;
  #seed = 0;
  #visible: readonly DetailPlacement[] = [];

  constructor(mapSize: number) {
    this.mapSize = mapSize;
  }

  load(onChange: () => void): void {
    this.#art.load(() => {
      if (this.#art.getStats().pending > 0) return;
      this.#images = new Map(this.#art.all.flatMap(({ config, image }) => (image ? [[config.assetPath, image] as const] : [])));
      this.#drawnGrounds = this.#findDrawnGrounds();
      onChange();
    });
  }

  #findDrawnGrounds(): Map<string, Set<string>> {
    const drawn = new Map<string, Set<string>>();
    for (const { zone, grounds, assetPaths } of worldDetailRules)
      if (assetPaths.some((path) => this.#images.has(path))) drawn.set(zone, new Set([...(drawn.get(zone) ?? []), ...grounds]));
    return drawn;
  }

  /** `hasChanged`: the land itself has changed; false when only more of it became known. */
  setTiles(tiles: readonly WorldTile[], hasChanged: boolean): void {
    if (this.#field && !hasChanged) return;
    this.#field = new WorldDetailField(tiles, this.mapSize);
    this.#seed = worldSeedOf(tiles);
    this.#chunks.trim(0);
    this.#visible = [];
  }

  /** Collects what `drawGround` and `drawObjects` will draw in this window, with things outside it that reach in. */
  prepare(window: TileWindow, tileSize: number): void {
    const { detailBleedTiles, detailChunkTiles: size } = settings;
    const { startX, startY, endX, endY } = growWindow(window, detailBleedTiles);
    const visible: DetailPlacement[] = [];
    for (let row = Math.floor(Math.max(0, startY) / size); row * size <= Math.min(this.mapSize - 1, endY); row++)
      for (let column = Math.floor(Math.max(0, startX) / size); column * size <= Math.min(this.mapSize - 1, endX); column++)
        for (const placement of this.#chunkAt(column, row, tileSize))
          if (this.#reachesInto(window, placement)) visible.push(placement);
    this.#visible = visible;
  }

  #reachesInto({ startX, startY, endX, endY }: TileWindow, { rule, path, x, y, size, angle }: DetailPlacement): boolean {
    const image = this.#images.get(path);
    if (!image) return false;
    const height = (size * image.naturalHeight) / image.naturalWidth;
    const [cos, sin] = [Math.abs(Math.cos(angle)), Math.abs(Math.sin(angle))];
    const aside = (size / 2) * cos + height * sin;
    // a turned picture may reach its whole height up or down
    const up = height * (angle === 0 ? rule.anchorY : 1) * cos + (size / 2) * sin;
    const down = height * (angle === 0 ? 1 - rule.anchorY : 1) * cos + (size / 2) * sin;
    return x + aside >= startX && x - aside <= endX + 1 && y + down >= startY && y - up <= endY + 1;
  }

  /** Fewer rules apply to small tiles, so the key of a chunk names its rules too. */
  #chunkAt(column: number, row: number, tileSize: number): readonly DetailPlacement[] {
    if (!this.#field || this.#images.size === 0) return [];
    const rules = worldDetailRules.filter(({ minTilePx }) => tileSize > minTilePx);
    const key = [column, row, ...rules.map(({ id }) => id)].join(':');
    let chunk = this.#chunks.get(key);
    if (!chunk) {
      chunk = generateDetailChunk(this.#field, this.#seed, column, row, rules);
      this.#chunks.set(key, chunk);
    }
    return chunk;
  }

  #placementsOn(layer: 'GROUND' | 'OBJECT', cities: WorldCityLayer | null): DetailPlacement[] {
    return this.#visible.filter(
      ({ rule, x, y, size }) =>
        rule.layer === layer && !cities?.excludesDetail({ x: x - 0.5, y: y - 0.5 }, size * rule.footprintRatio),
    );
  }

  drawGround(picture: LandPicture, cities: WorldCityLayer | null): void {
    const lying = this.#placementsOn('GROUND', cities).sort((a, b) => a.rule.order - b.rule.order || a.y - b.y);
    lying.forEach(this.#brush(picture));
  }

  /** Everything that stands, from back to front: details, the buildings in `commands`, and `drawLandmark` for tiles that have no details. */
  drawObjects(
    picture: LandPicture,
    drawLandmark: (tile: WorldTile) => void,
    cities: WorldCityLayer | null,
    commands: readonly DrawCommand[],
  ): void {
    const draw = this.#brush(picture);
    const own = this.#placementsOn('OBJECT', cities).map((placement) => ({ y: placement.y, draw: () => draw(placement) }));
    const landmarks = [...tilesWithin(growWindow(picture, overhangTiles), this.#field?.tiles ?? [])]
      .filter((tile) => !this.handlesLandmark(tile) && !cities?.excludesLandmark(tile))
      .map((tile) => ({ y: tile.y + 1, draw: () => drawLandmark(tile) }));
    for (const thing of [...own, ...commands, ...landmarks].sort((a, b) => a.y - b.y)) thing.draw();
  }

  /** Sets and resets the context itself: `save` and `restore` are too slow for thousands of things. */
  #brush({ context, startX, startY, tileSize }: LandPicture): (placement: DetailPlacement) => void {
    const { a: ratio, e: left, f: top } = context.getTransform();
    return ({ rule, path, x, y, size, alpha, angle, flipped }) => {
      const image = this.#images.get(path);
      if (!image) return;
      const width = tileSize * size;
      const height = (width * image.naturalHeight) / image.naturalWidth;
      const [cos, sin] = [Math.cos(angle) * ratio, Math.sin(angle) * ratio];
      const side = flipped ? -1 : 1;
      const foot = { x: left + (x - startX) * tileSize * ratio, y: top + (y - startY) * tileSize * ratio };
      context.setTransform(side * cos, side * sin, -sin, cos, foot.x, foot.y);
      context.globalAlpha = alpha * Math.min(1, (tileSize - rule.minTilePx) / settings.detailFadeTilePx);
      context.drawImage(image, -width / 2, -height * rule.anchorY, width, height);
      context.setTransform(ratio, 0, 0, ratio, left, top);
      context.globalAlpha = 1;
    };
  }

  #hasPictures(zone: DetailZone, tile: WorldTile): boolean {
    return this.#drawnGrounds.get(zone)?.has(getWorldGroundType(tile)) ?? false;
  }

  /** Whether this layer draws the tile's trees, peak or ruin. Other code must then leave them out. */
  handlesLandmark(tile: WorldTile): boolean {
    const zone = isForestTile(tile) ? 'FOREST' : landmarkZones[tile.type];
    return zone !== undefined && this.#hasPictures(zone, tile);
  }

  getStats(): LayerStats {
    return this.#art.getStats();
  }

  dispose(): void {
    this.#art.dispose();
    this.#field = undefined;
    this.#visible = [];
  }
}
