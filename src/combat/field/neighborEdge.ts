/*
 * Ranks hexes by how far they reach towards the neighbour, lets noise fray the border, and keeps
 * the outermost up to a quota. The set is empty if there is no neighbour, it is too weak, or the
 * climate doesn't allow it.
 */
import { clamp } from '../../data/numbers';
import type { CombatEnvironment } from '../types';
import type { ClimateProfile, CombatLandscape } from './climate';
import { toFieldAxes } from './fieldAxes';
import { noiseOver } from './fieldNoise';
import type { HexDisc } from './hexDisc';

/** Hexes at the side of the field that already belong to the neighbouring land. */
export function selectNeighborEdgeCells(
  disc: HexDisc,
  environment: CombatEnvironment,
  climate: ClimateProfile,
  landscape: CombatLandscape,
  seed: number,
): ReadonlySet<number> {
  const { neighbor } = environment;
  const { neighborMinStrength, neighborEdgeStart, neighborMaxPct, neighborNoiseWidth, ecologyScale } = landscape;
  const side = neighbor && toFieldAxes(environment, neighbor.dx, neighbor.dy);
  if (!side || neighbor.strength < neighborMinStrength || !climate.allowedNeighborClimates.includes(neighbor.climate))
    return new Set();
  const edge = noiseOver(disc, ecologyScale, seed, 'edge');
  const distances = Array.from(disc.x, (x, place) => Math.hypot(x, disc.y[place]!));
  const radius = distances.reduce((most, distance) => Math.max(most, distance), 1);
  const outwards = Float64Array.from(disc.x, (x, place) => (x * side.x + disc.y[place]! * side.y) / radius);
  // Noise of 0.5 leaves the border at `neighborEdgeStart`; with a width of 0.2, noise of 1 moves
  // it 0.1 outwards.
  const outermostFirst = Array.from(disc.q.keys())
    .filter((place) => outwards[place]! > neighborEdgeStart + (edge(place) - 0.5) * neighborNoiseWidth)
    .sort((a, b) => outwards[b]! - outwards[a]! || a - b);
  // With 100 hexes, a maximum of 0.3 and strength 0.5, at most 15 remain.
  return new Set(outermostFirst.slice(0, Math.floor(disc.count * clamp(neighborMaxPct * neighbor.strength, 0, 1))));
}
