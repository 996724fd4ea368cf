import { indexById, number, readTable, text } from './table/schema';

const biomes = readTable('biomes', {
  id: text(),
  name: text(),
  /** The band of the map, as shares of its height from the north. */
  yRangeMin: number(),
  yRangeMax: number(),
  baseTemperature: number(),
  baseMoisture: number(),
});

/** A band of land and weather across the world. */
export type Biome = (typeof biomes)[number];

export const biomesById: ReadonlyMap<string, Biome> = indexById(biomes);
/** North to south. */
export const biomesByLatitude: readonly Biome[] = [...biomes].sort((a, b) => a.yRangeMin - b.yRangeMin);

/** A row on the border belongs to the southern band. */
export function biomeForLatitude(y: number, mapSize: number): string {
  const share = Math.max(0, y) / Math.max(1, mapSize);
  return (biomesByLatitude.find(({ yRangeMax }) => yRangeMax > share) ?? biomesByLatitude.at(-1)!).id;
}
