/*
 * Reads the relief table and turns noise into heights. Rows are parsed and checked when the module
 * loads, so a bad number or a missing "*" row stops the program at once instead of spoiling a
 * battle later. After that a profile is looked up by terrain type, its noise ranks the hexes, and
 * the ranking is cut into bands of height. The blended noise also serves for laying out grounds.
 */
import { numericValue } from '../../data/table/cells';
import { rawRows } from '../../data/table/tables';
import type { RawRow } from '../../data/table/pipeTable';
import { hexValueNoise, mixSeedWithString } from './fieldHash';
import type { HexDisc } from './hexDisc';

/** One field of noise with finer noise mixed in. */
export interface BlendedNoise {
  readonly scale: number;
  readonly detailScale: number;
  /**
   * Part of the finer noise, from 0 to 1: 0.25 mixes three quarters coarse with one quarter fine.
   */
  readonly detailWeight: number;
  /**
   * Added to the battle's seed before it is mixed with a label.
   */
  readonly seedOffset: number;
}

export interface TerrainReliefProfile {
  /** "*" stands for every type that no row names. */
  readonly terrainTypes: readonly string[];
  /** Decides where the grounds of a profile lie. */
  readonly ecology: BlendedNoise;
  /** Decides the heights. */
  readonly relief: BlendedNoise;
  readonly minHeight: number;
  /** Shares of the field, lowest land first, and how far above `minHeight` each lies. */
  readonly heightWeights: readonly number[];
  /**
   * Whole numbers, strictly rising, one for each weight.
   */
  readonly heightLevels: readonly number[];
}

const table = 'combat_terrain_relief.csv';

function parseTerrainReliefRow(row: RawRow): TerrainReliefProfile {
  // An empty cell becomes NaN and is rejected, so it can't pass for 0.
  const readReliefNumber = (column: string): number => {
    const value = row[column] ? numericValue(row[column]) : Number.NaN;
    if (!Number.isFinite(value)) throw new Error(`${table}: invalid ${column} for ${row.terrainTypes}`);
    return value;
  };
  const readNoise = (kind: 'ecology' | 'relief'): BlendedNoise => ({
    scale: readReliefNumber(`${kind}Scale`),
    detailScale: readReliefNumber(`${kind}DetailScale`),
    detailWeight: readReliefNumber(`${kind}DetailWeight`),
    seedOffset: readReliefNumber(`${kind}SeedOffset`),
  });
  // Bad entries aren't reported here; a NaN fails the checks on weights and levels in
  // `isSoundRelief`.
  const numbers = (column: string) => (row[column] ?? '').split(',').map(numericValue);
  const profile = {
    terrainTypes: (row.terrainTypes ?? '').split(',').map((type) => type.trim().toUpperCase()),
    ecology: readNoise('ecology'),
    relief: readNoise('relief'),
    minHeight: readReliefNumber('minHeight'),
    heightWeights: numbers('heightWeights'),
    heightLevels: numbers('heightLevels'),
  };
  if (!isSoundRelief(profile)) throw new Error(`${table}: invalid distribution for ${profile.terrainTypes.join(',')}`);
  return profile;
}

const isSoundNoise = ({ scale, detailScale, detailWeight }: BlendedNoise): boolean =>
  scale > 0 && detailScale > 0 && detailWeight >= 0 && detailWeight <= 1;

/**
 * At least one weight must be positive, because `assignReliefHeights` divides by their sum.
 */
const isSoundRelief = ({ ecology, relief, minHeight, heightWeights, heightLevels }: TerrainReliefProfile): boolean =>
  isSoundNoise(ecology) &&
  isSoundNoise(relief) &&
  Number.isInteger(minHeight) &&
  heightWeights.length === heightLevels.length &&
  heightLevels.every((level, i) => Number.isInteger(level) && level >= 0 && (i === 0 || level > heightLevels[i - 1]!)) &&
  heightWeights.every((weight) => weight >= 0) &&
  heightWeights.some((weight) => weight > 0);

const reliefProfiles = rawRows('combat_terrain_relief').map(parseTerrainReliefRow);
const fallback = reliefProfiles.find(({ terrainTypes }) => terrainTypes.includes('*'));
if (!fallback) throw new Error(`${table}: missing fallback distribution`);

/**
 * The first row that names the type wins; unknown or omitted types get the "*" row.
 */
export const getTerrainReliefProfile = (terrainType = ''): TerrainReliefProfile =>
  reliefProfiles.find(({ terrainTypes }) => terrainTypes.includes(terrainType.trim().toUpperCase())) ?? fallback;

export function buildBlendedNoiseField({ count, q, r }: HexDisc, noise: BlendedNoise, seed: number): Float64Array {
  // A seed of its own keeps the fine noise from repeating the pattern of the coarse one.
  const detailSeed = mixSeedWithString(seed, 'detail');
  return Float64Array.from(
    { length: count },
    (_, place) =>
      hexValueNoise(q[place]!, r[place]!, noise.scale, seed) * (1 - noise.detailWeight) +
      hexValueNoise(q[place]!, r[place]!, noise.detailScale, detailSeed) * noise.detailWeight,
  );
}

/** Low noise gives low land; the bands get exactly their shares of the field. */
export function assignReliefHeights(disc: HexDisc, profile: TerrainReliefProfile, seed: number): Int8Array {
  const { relief, heightWeights, heightLevels, minHeight } = profile;
  const noise = buildBlendedNoiseField(disc, relief, mixSeedWithString(seed + relief.seedOffset, 'relief'));
  // Equal noise is ordered by place, which keeps the ranking fixed.
  const lowestFirst = Array.from(disc.q.keys()).sort((a, b) => noise[a]! - noise[b]! || a - b);
  const total = heightWeights.reduce((sum, weight) => sum + weight, 0);
  // Holds -128 to 127, so `minHeight` plus any level has to fit that range.
  const heights = new Int8Array(disc.count);
  let [weight, start] = [0, 0];
  heightWeights.forEach((share, band) => {
    weight += share;
    // Ends are rounded from the running sum, not band by band, and the last band runs to the end,
    // so no hex is left out. Ten hexes with weights 1, 1, 1 end at 3, 7 and 10, giving bands of 3,
    // 4 and 3.
    const end = band === heightWeights.length - 1 ? disc.count : Math.round((disc.count * weight) / total);
    for (const place of lowestFirst.slice(start, end)) heights[place] = minHeight + heightLevels[band]!;
    start = end;
  });
  return heights;
}
