import type { WorldTile } from '../../world/types';
import { toScreen, type MapFrame } from '../mapFrame';
import { worldMapSurfaceSettings as settings } from '../surface/surfaceSettings';
import { fogAmountAt, fogCloudNoise, fogReachTiles, isNearUnexplored, type KnownLand } from './fogAmount';
import { fogColorAt } from './tileFog';

const samples = settings.fogSamplesPerTile;
const [red, green, blue] = [1, 3, 5].map((place) => Number.parseInt(settings.fogColor.slice(place, place + 2), 16)) as [
  number,
  number,
  number,
];

/**
 * What the player hasn't seen, and what he doesn't see now. A mask of the whole world begins as whole fog and is mended where he learns
 * more; each frame lays it over the map, above a haze that clears around the band.
 */
export class WorldFogLayer {
  readonly #land: KnownLand;
  #mask: HTMLCanvasElement | undefined;
  #tiles: readonly WorldTile[] | undefined;
  /** 1 for each tile whose fog in the mask is out of date. */
  readonly #stale: Uint8Array;
  #staleCount = 0;

  constructor(mapSize: number) {
    this.#land = { mapSize, explored: new Uint8Array(mapSize * mapSize) };
    this.#stale = new Uint8Array(mapSize * mapSize);
  }

  draw(frame: MapFrame): void {
    const { context, tileSize, width, height, game, visionRadius } = frame;
    const band = toScreen(frame, game.party);
    const sight = Math.max(tileSize, visionRadius * tileSize);
    const clear = Math.max(0, sight - settings.fogVisibleFeatherTiles * tileSize);
    const haze = context.createRadialGradient(band.x, band.y, clear, band.x, band.y, sight);
    haze.addColorStop(0, fogColorAt(0));
    haze.addColorStop(1, fogColorAt(settings.fogExploredAlpha));
    context.fillStyle = haze;
    context.fillRect(0, 0, width, height);
    this.#drawMask(frame);
  }

  #drawMask({ context, left, top, tileSize, width, height }: MapFrame): void {
    if (!this.#mask) return;
    const { mapSize } = this.#land;
    // the mask ends at the world's edge, so only the part of the view within it is copied
    const [startX, startY] = [Math.max(0, left), Math.max(0, top)];
    const across = Math.min(mapSize, left + width / tileSize) - startX;
    const down = Math.min(mapSize, top + height / tileSize) - startY;
    if (across <= 0 || down <= 0) return;
    context.imageSmoothingEnabled = true;
    context.drawImage(
      this.#mask,
      startX * samples,
      startY * samples,
      across * samples,
      down * samples,
      (startX - left) * tileSize,
      (startY - top) * tileSize,
      across * tileSize,
      down * tileSize,
    );
  }

  /** Mends the mask until the time is up; returns how many tiles that took: none when it is as it should be. */
  mend(tiles: readonly WorldTile[], untilMs: number): number {
    if (tiles !== this.#tiles) this.#compare(tiles);
    const context = this.#staleCount > 0 && this.#openMask().getContext('2d');
    if (!context) return 0;
    const { mapSize } = this.#land;
    let count = 0;
    for (let place = this.#stale.indexOf(1); place >= 0; place = this.#stale.indexOf(1, place)) {
      count += 1;
      this.#stale[place] = 0;
      this.#paint(context, place % mapSize, Math.floor(place / mapSize));
      if (performance.now() >= untilMs) break;
    }
    this.#staleCount -= count;
    return count;
  }

  #openMask(): HTMLCanvasElement {
    if (this.#mask) return this.#mask;
    this.#mask = document.createElement('canvas');
    this.#mask.width = this.#mask.height = this.#land.mapSize * samples;
    const context = this.#mask.getContext('2d');
    if (!context) return this.#mask;
    context.fillStyle = settings.fogColor;
    context.fillRect(0, 0, this.#mask.width, this.#mask.height);
    return this.#mask;
  }

  #compare(tiles: readonly WorldTile[]): void {
    this.#tiles = tiles;
    const { mapSize, explored } = this.#land;
    for (let place = 0; place < explored.length; place++) {
      const isExplored = tiles[place]?.explored ? 1 : 0;
      if (explored[place] === isExplored) continue;
      explored[place] = isExplored;
      this.#markAround(place % mapSize, Math.floor(place / mapSize));
    }
    this.#staleCount = this.#stale.reduce((sum, mark) => sum + mark, 0);
  }

  #markAround(x: number, y: number): void {
    const { mapSize } = this.#land;
    for (let row = Math.max(0, y - fogReachTiles); row <= Math.min(mapSize - 1, y + fogReachTiles); row++)
      for (let column = Math.max(0, x - fogReachTiles); column <= Math.min(mapSize - 1, x + fogReachTiles); column++)
        this.#stale[row * mapSize + column] = 1;
  }

  #paint(context: CanvasRenderingContext2D, x: number, y: number): void {
    const [left, top] = [x * samples, y * samples];
    const { mapSize, explored } = this.#land;
    context.clearRect(left, top, samples, samples);
    if (explored[y * mapSize + x] === 0) {
      context.fillStyle = settings.fogColor;
      context.fillRect(left, top, samples, samples);
    } else if (isNearUnexplored(this.#land, x, y)) context.putImageData(edgeOfFog(this.#land, x, y), left, top);
  }

  dispose(): void {
    this.#mask = undefined;
    this.#tiles = undefined;
    this.#stale.fill(0);
    this.#staleCount = 0;
    this.#land.explored.fill(0);
  }
}

/** One tile where the fog thins out; half-clear fog has light and shade, like a cloud. */
function edgeOfFog(land: KnownLand, tileX: number, tileY: number): ImageData {
  const { fogCloudScaleTiles: scale, fogCloudTint } = settings;
  const pixels = new ImageData(samples, samples);
  for (let i = 0; i < samples * samples; i++) {
    const x = tileX + ((i % samples) + 0.5) / samples;
    const y = tileY + (Math.floor(i / samples) + 0.5) / samples;
    const amount = fogAmountAt(land, x, y);
    const tint = (fogCloudNoise(x / scale, y / scale) - 0.5) * fogCloudTint * amount * (1 - amount) * 4;
    pixels.data.set([red + tint, green + tint, blue + tint, Math.round(amount * 255)], i * 4);
  }
  return pixels;
}
