import { lerp } from '../../data/numbers';
import { requireWithin, settingsTable } from '../../data/table/settings';
import { isPackageFile } from '../../data/packageFiles';
import { latticeNoise } from '../../data/noise';

const texts = settingsTable('world_map_cloud_settings');

/** Lengths are in tiles, times in seconds of the clouds' own clock. */
export const worldCloudSettings = {
  enabled: texts.readConfigBoolean('enabled', true),
  assetPath: texts.readConfigText('assetPath', ''),
  ...requireWithin(
    'world_map_cloud_settings',
    {
      framesPerSecond: [1, 60],
      maxDevicePixelRatio: [0.25, 2],
      maxSprites: [1, 128],
      spacingXTiles: [1, 100],
      spacingYTiles: [1, 100],
      sizeMinTiles: [1, 100],
      sizeMaxTiles: [1, 100],
      alphaMin: [0, 1],
      alphaMax: [0, 1],
      windXTilesPerSecond: [-2, 2],
      windYTilesPerSecond: [-2, 2],
      positionJitter: [0, 1],
      seedSalt: [0, 4294967295],
    },
    'world_map_cloud_settings.csv: invalid ',
  ),
};

const { assetPath, sizeMinTiles, sizeMaxTiles, alphaMin, alphaMax } = worldCloudSettings;
if (!isPackageFile(assetPath) || sizeMaxTiles < sizeMinTiles || alphaMax < alphaMin)
  throw new Error('Invalid world_map_cloud_settings.csv cloud asset or range');

/** The part of the world that the canvas shows, in tile corners and pixels of the page. */
export interface CloudView {
  readonly left: number;
  readonly top: number;
  readonly tileSize: number;
  readonly width: number;
  readonly height: number;
  readonly seed: number;
}

/** One cloud around its middle, in pixels. */
export interface CloudSprite {
  /** Stays the same however far the cloud drifts. */
  readonly key: string;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly alpha: number;
  readonly flipped: boolean;
}

/** Whole numbers whose cells of the lattice reach into a stretch of the world. */
function* cellsWithin(start: number, end: number, spacing: number): Generator<number> {
  for (let cell = Math.floor(start / spacing); cell <= Math.floor(end / spacing); cell++) yield cell;
}

/** The clouds over a view. They lie on a lattice that the wind carries over the world. `aspect`: the picture's height by its width. */
export function computeCloudSprites(view: CloudView, seconds: number, aspect: number, mapSize: number): CloudSprite[] {
  const { left, top, tileSize, width, height, seed } = view;
  if (!(width > 0 && height > 0 && tileSize > 0 && aspect > 0)) return [];
  const { spacingXTiles, spacingYTiles, positionJitter, maxSprites, seedSalt } = worldCloudSettings;
  const windX = seconds * worldCloudSettings.windXTilesPerSecond;
  const windY = seconds * worldCloudSettings.windYTilesPerSecond;
  const [reachX, reachY] = [sizeMaxTiles / 2, (sizeMaxTiles / 2) * aspect];
  const [startX, startY] = [Math.max(0, left) - reachX - windX, Math.max(0, top) - reachY - windY];
  const endX = Math.min(mapSize, left + width / tileSize) + reachX - windX;
  const endY = Math.min(mapSize, top + height / tileSize) + reachY - windY;

  const sprites: CloudSprite[] = [];
  for (const row of cellsWithin(startY, endY, spacingYTiles)) {
    for (const column of cellsWithin(startX, endX, spacingXTiles)) {
      const roll = (salt: number): number => latticeNoise(column, row, seed ^ seedSalt ^ salt);
      const x = ((column + 0.5 + (roll(1) - 0.5) * positionJitter) * spacingXTiles + windX - left) * tileSize;
      const y = ((row + 0.5 + (roll(2) - 0.5) * positionJitter) * spacingYTiles + windY - top) * tileSize;
      const across = lerp(sizeMinTiles, sizeMaxTiles, roll(3)) * tileSize;
      const down = across * aspect;
      if (x + across / 2 < 0 || y + down / 2 < 0 || x - across / 2 > width || y - down / 2 > height) continue;
      const alpha = lerp(alphaMin, alphaMax, roll(4));
      sprites.push({ key: `${column}:${row}`, x, y, width: across, height: down, alpha, flipped: roll(5) < 0.5 });
    }
  }
  const most = Math.floor(maxSprites);
  if (sprites.length <= most) return sprites;
  const fromMiddle = ({ x, y }: CloudSprite): number => Math.hypot(x - width / 2, y - height / 2);
  return sprites.sort((a, b) => fromMiddle(a) - fromMiddle(b)).slice(0, most);
}
