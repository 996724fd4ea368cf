import { pickWithRng, type RandomSource } from '../../data/random';
import { choice, readTable, text } from '../../data/table/schema';
import type { City, PreviewWorld, WorldLayoutId } from '../types';
import { generateWorld } from './generateWorld';
import type { Origin } from './origins';
import { defaultWorldMapSize, setWorldMapSize } from './tiles';

/* The choice of a world and of the city in which the band begins. */

export const worldLayouts = readTable('world_layouts', {
  id: choice<WorldLayoutId>(['CLASSIC', 'RANDOM'], 'CLASSIC'),
  label: text(),
  description: text(),
});

export interface WorldSetupSelection {
  readonly map: PreviewWorld;
  readonly startCityId: string;
}

export interface PreviewWishes {
  readonly seed?: number;
  readonly rng?: RandomSource;
}

/** Gives another world at every call, unless `wishes` names a seed. */
export function generatePreviewWorld(layout: WorldLayoutId, wishes: PreviewWishes = {}): PreviewWorld {
  const size = defaultWorldMapSize;
  setWorldMapSize(size);
  return { ...generateWorld({ ...wishes, size, layout }), layout, size };
}

/** As much of an origin as the choice depends on. */
export type Beginning = Pick<Origin, 'startBiomePool'>;

export const eligibleStartCities = ({ startBiomePool }: Beginning, { cities }: Pick<PreviewWorld, 'cities'>): readonly City[] =>
  startBiomePool.length === 0 ? cities : cities.filter(({ biome }) => startBiomePool.includes(biome));

/** The city chosen before if it is still allowed, else a random one. */
export function pickStartCity(
  origin: Beginning,
  map: PreviewWorld,
  keepId?: string,
  rng: RandomSource = Math.random,
): City | null {
  const eligible = eligibleStartCities(origin, map);
  return eligible.find(({ id }) => id === keepId) ?? pickWithRng(eligible, rng) ?? null;
}

const isWithin = (value: number, size: number): boolean => Number.isInteger(value) && value >= 0 && value < size;

/** Before a new game is built on it. Throws what is wrong with the selection. */
export function validateWorldSetupSelection(
  origin: Beginning,
  selection: WorldSetupSelection | null | undefined,
): { readonly map: PreviewWorld; readonly startCity: City } {
  const { map, startCityId } = selection ?? {};
  if (!map || !Number.isInteger(map.size) || map.size < 1) throw new Error('地图尺寸无效，请重新生成地图。');
  const { size, tiles, cities } = map;
  if (!Array.isArray(tiles) || tiles.length !== size * size) throw new Error('地图地形不完整，请重新生成地图。');
  if (tiles.some((tile, index) => tile?.x !== index % size || tile.y !== Math.floor(index / size))) {
    throw new Error('地图地形坐标无效，请重新生成地图。');
  }
  const startCity = cities.find(({ id }) => id === startCityId);
  if (!startCity) throw new Error('所选落脚城池已失效，请重新选择。');
  if (!eligibleStartCities(origin, map).includes(startCity)) {
    throw new Error('所选落脚城池不符合当前起源的区域限制，请重新选择。');
  }
  if (!isWithin(startCity.x, size) || !isWithin(startCity.y, size)) throw new Error('所选落脚城池坐标无效，请重新生成地图。');
  return { map, startCity };
}
