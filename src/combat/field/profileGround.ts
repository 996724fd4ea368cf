/*
 * Lays grounds by the shares of a profile, in two ways. For open battles each ground has its own
 * noise and picks among the hexes still free, and heights come from the relief profile. For sieges
 * a single noise ranks all hexes, grounds are cut from both ends of that ranking, and each hex
 * takes the height of its ground. In both, the primary ground fills what is left.
 */
import { clamp } from '../../data/numbers';
import type { CombatTerrainCell } from '../types';
import { bareGround, draftField, terrainHeight, type FieldDraft } from './fieldDraft';
import { layeredCellNoise, mixSeedWithString } from './fieldHash';
import type { HexDisc } from './hexDisc';
import type { BattleTerrainProfile } from './profiles';
import { assignReliefHeights, buildBlendedNoiseField, type TerrainReliefProfile } from './relief';

/** Every ground gets its share of the field, where its own noise is strongest. */
function assignProfileGrounds(
  disc: HexDisc,
  profile: BattleTerrainProfile,
  { ecology }: TerrainReliefProfile,
  seed: number,
): readonly string[] {
  // Summed by ground, because a profile may name the same ground in several roles.
  const counts = new Map<string, number>();
  let remaining = disc.count;
  for (const [ground, share] of [
    [profile.rare, profile.rarePct],
    [profile.tertiary, profile.tertiaryPct],
    [profile.secondary, profile.secondaryPct],
    [profile.lowTerrain, profile.lowPct],
  ] as const) {
    if (!ground) continue;
    // Never more than remains: on 100 hexes, shares of 0.5, 0.4 and 0.3 give 50, 40 and 10.
    const count = clamp(Math.round(disc.count * share), 0, remaining);
    counts.set(ground, (counts.get(ground) ?? 0) + count);
    remaining -= count;
  }

  const grounds: string[] = Array.from({ length: disc.count });
  let free = Array.from(disc.q.keys());
  for (const [ground, count] of counts) {
    // Hexes due to the primary ground can simply stay free, as the free ones receive it at the
    // end.
    if (ground === profile.primary || count === 0) continue;
    const noise = buildBlendedNoiseField(disc, ecology, mixSeedWithString(seed + ecology.seedOffset, `ecology:${ground}`));
    const strongestFirst = free.sort((a, b) => noise[b]! - noise[a]! || a - b);
    for (const place of strongestFirst.slice(0, count)) grounds[place] = ground;
    // Hexes once taken are out of reach for later grounds, so the order of the map decides who
    // chooses first.
    free = strongestFirst.slice(count);
  }
  for (const place of free) grounds[place] = profile.primary;
  return grounds;
}

export function buildNaturalTerrainCells(
  disc: HexDisc,
  profile: BattleTerrainProfile,
  relief: TerrainReliefProfile,
  seed: number,
): FieldDraft {
  const grounds = assignProfileGrounds(disc, profile, relief, seed);
  const heights = assignReliefHeights(disc, relief, seed);
  return draftField(disc, (place) => bareGround(grounds[place]!, heights[place]!));
}

const groundAtItsHeight = (ground: string): CombatTerrainCell => bareGround(ground, terrainHeight(ground));

/** What lies around a fortified city before its map is laid over it: rough ground where the noise is high, low ground where it is low. */
export function assignSiegeProfileGround(disc: HexDisc, profile: BattleTerrainProfile, seed: number): FieldDraft {
  const noise = Float64Array.from({ length: disc.count }, (_, i) => layeredCellNoise(disc.q[i]!, disc.r[i]!, seed));
  const highestFirst = Array.from(disc.q.keys()).sort((a, b) => noise[b]! - noise[a]! || a - b);
  const grounds: string[] = Array.from({ length: disc.count }, () => profile.primary);
  let next = 0;
  for (const [ground, share] of [
    [profile.rare, profile.rarePct],
    [profile.tertiary, profile.tertiaryPct],
    [profile.secondary, profile.secondaryPct],
  ] as const) {
    const end = Math.min(disc.count, next + Math.round(disc.count * share));
    for (; next < end; next++) grounds[highestFirst[next]!] = ground;
  }
  if (profile.lowTerrain) {
    // Low ground is counted from the bottom but never reaches into hexes already given away. With
    // 100 hexes, `next` at 70 and a share of 0.4, it starts at 70 rather than 60 and gets 30.
    const start = Math.max(next, disc.count - Math.round(disc.count * profile.lowPct));
    for (const place of highestFirst.slice(start)) grounds[place] = profile.lowTerrain;
  }
  return draftField(disc, (place) => groundAtItsHeight(grounds[place]!));
}
