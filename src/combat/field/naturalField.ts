import { clamp } from '../../data/numbers';
import type { CombatEnvironment, CombatTerrainCell, EncounterKind, EnvironmentNeighbor } from '../types';
import {
  findSparseTreeRule,
  getClimateProfile,
  getTerrainReliefProfile,
  type ClimateProfile,
  type CombatLandscape,
} from './climate';
import { getRelativeRoadDirection, toFieldAxes } from './fieldAxes';
import { draftField, type FieldDraft } from './fieldDraft';
import { hashSeedLabel, hexValueNoise, mixSeedWithString } from './fieldHash';
import { hexToPlanar, type HexDisc } from './hexDisc';
import { assignReliefHeights } from './relief';

/** Something that would like to stand on a hex, if the rules for objects let it. */
export interface ObjectCandidate {
  readonly place: number;
  readonly objectType: string;
  /** Grounds that it takes beside its own. */
  readonly extraGrounds?: readonly string[];
}

export interface NaturalField {
  readonly draft: FieldDraft;
  readonly candidates: readonly ObjectCandidate[];
}

/** The battle's own land, or the neighbour's where that spills over. */
type Land = Pick<CombatEnvironment, 'groundType' | 'relief' | 'moisture'> & Pick<EnvironmentNeighbor, 'climate' | 'vegetation'>;

/** Noise of one purpose over the field, 0 to 1. */
type Ecology = (place: number) => number;

function ecologyOf({ q, r }: HexDisc, scale: number, seed: number, label: string): Ecology {
  const labelSeed = mixSeedWithString(seed, label);
  return (place) => hexValueNoise(q[place]!, r[place]!, scale, labelSeed);
}

/** Hexes at the side of the field that already belong to the neighbouring land. */
function selectNeighborEdgeCells(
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
  const edge = ecologyOf(disc, ecologyScale, seed, 'edge');
  const distances = Array.from(disc.x, (x, place) => Math.hypot(x, disc.y[place]!));
  const radius = distances.reduce((most, distance) => Math.max(most, distance), 1);
  const outwards = Float64Array.from(disc.x, (x, place) => (x * side.x + disc.y[place]! * side.y) / radius);
  const outermostFirst = Array.from(disc.q.keys())
    .filter((place) => outwards[place]! > neighborEdgeStart + (edge(place) - 0.5) * neighborNoiseWidth)
    .sort((a, b) => outwards[b]! - outwards[a]! || a - b);
  return new Set(outermostFirst.slice(0, Math.floor(disc.count * clamp(neighborMaxPct * neighbor.strength, 0, 1))));
}

const reliefKey = ({ relief, groundType }: CombatEnvironment): string => (relief === 'FLAT' ? groundType : relief);

/** The land as the world map shows it: its climate, hills, road and woods, and what spills over from next door. */
export function buildEnvironmentTerrain(
  disc: HexDisc,
  environment: CombatEnvironment,
  landscape: CombatLandscape,
  seed: number,
  kind: EncounterKind,
): NaturalField {
  const climate = getClimateProfile(environment);
  const heights = assignReliefHeights(disc, getTerrainReliefProfile(reliefKey(environment)), seed);
  const lowest = heights.reduce((low, height) => Math.min(low, height));
  const span = Math.max(1, heights.reduce((high, height) => Math.max(high, height)) - lowest);

  const edge = selectNeighborEdgeCells(disc, environment, climate, landscape, seed);
  const beyond: Land = edge.size > 0 ? { ...environment, ...environment.neighbor } : environment;
  const beyondClimate = edge.size > 0 ? getClimateProfile(beyond) : climate;

  const noise = (label: string) => ecologyOf(disc, landscape.ecologyScale, seed, label);
  const [forestNoise, wetNoise, rockNoise, objectNoise] = [noise('forest'), noise('wet'), noise('rock'), noise('objects')];
  const mountainShift = environment.relief === 'MOUNTAIN' ? landscape.mountainRockThresholdShift : 0;

  const clearing = {
    x: (hashSeedLabel(seed, 'clearing-x') * 2 - 1) * landscape.clearingOffset,
    y: (hashSeedLabel(seed, 'clearing-y') * 2 - 1) * landscape.clearingOffset,
  };
  const camp = hexToPlanar(landscape.campCenterQ, 0);
  const hasCamp = kind === 'CAMP' || kind === 'BOSS_CAMP';
  const road = getRelativeRoadDirection(environment);
  const distanceTo = (place: number, { x, y }: { x: number; y: number }) => Math.hypot(disc.x[place]! - x, disc.y[place]! - y);

  const candidates: ObjectCandidate[] = [];

  function cellAt(place: number): CombatTerrainCell {
    const isBeyond = edge.has(place);
    const profile = isBeyond ? beyondClimate : climate;
    const land = isBeyond ? beyond : environment;
    const height = heights[place]!;
    const relativeHeight = (height - lowest) / span;

    const isRoad = environment.onRoad && Math.abs(disc.y[place]! * road.x - disc.x[place]! * road.y) <= landscape.roadHalfWidth;
    const isCamp = hasCamp && distanceTo(place, camp) <= landscape.campRadius;
    const isClearing = landscape.clearingRadius > 0 && distanceTo(place, clearing) < landscape.clearingRadius;
    const isOpen = isRoad || isCamp || isClearing;
    const isForest =
      land.vegetation === 'FOREST' && !isOpen && forestNoise(place) > profile.forestThreshold + landscape.forestThresholdShift;
    const isSwamp = land.groundType === 'SWAMP';
    const isWet =
      profile.wetGround !== '' &&
      !isRoad &&
      !isCamp &&
      (isSwamp || land.moisture >= profile.wetMoistureMin) &&
      relativeHeight <= landscape.wetMaxRelativeHeight &&
      wetNoise(place) > profile.wetThreshold + landscape.wetThresholdShift - (isSwamp ? landscape.wetBaseThresholdShift : 0);
    const isRock =
      !isOpen && !isForest && !isWet && rockNoise(place) > profile.rockThreshold + landscape.rockThresholdShift - mountainShift;

    let groundType = isForest ? profile.ground : profile.clearingGround;
    let logic = isForest ? profile.logic : profile.clearingLogic;
    if (isWet) [groundType, logic] = [profile.wetGround, isForest ? profile.wetLogic : profile.wetGround];
    else if (isRock) [groundType, logic] = [profile.rockGround, profile.rockGround];
    if (isRoad) logic = profile.roadLogic;

    if (!isOpen) proposeObject(place, groundType, land, profile, isForest, relativeHeight);
    return { type: logic, height, groundType, groundLogicType: logic, groundHeight: height };
  }

  function proposeObject(
    place: number,
    groundType: string,
    land: Land,
    profile: ClimateProfile,
    isForest: boolean,
    relativeHeight: number,
  ): void {
    const key = disc.keys[place]!;
    const happens = (label: string, chance: number) =>
      chance > 0 && hashSeedLabel(seed, `${label}:${key}`) < chance * landscape.objectDensityMult;
    const lone = land.vegetation === 'OPEN' ? findSparseTreeRule(land.climate, land.relief, groundType) : undefined;
    if (lone && land.moisture >= lone.moistureMin && relativeHeight <= lone.maxRelativeHeight) {
      const isGrove = hexValueNoise(disc.q[place]!, disc.r[place]!, lone.clusterScale, groveSeed) > lone.clusterThreshold;
      if (happens('sparse-tree', lone.density * (isGrove ? 1 : lone.isolatedMultiplier))) {
        candidates.push({ place, objectType: lone.objectType, extraGrounds: lone.groundTypes });
        return;
      }
    }
    if (objectNoise(place) <= profile.objectClusterThreshold) return;
    if (isForest && profile.treeObject && happens('tree', profile.treeDensity))
      candidates.push({ place, objectType: profile.treeObject });
    else if (happens('rock', profile.rockDensity)) candidates.push({ place, objectType: 'BOULDER' });
  }

  const groveSeed = mixSeedWithString(seed, 'sparse-tree-groves');
  const draft = draftField(disc, cellAt);
  return { draft, candidates };
}
