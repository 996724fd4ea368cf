/*
 * Builds the cells of a field from the battle's surroundings on the world map and, separately, a
 * list of objects proposed for them. Heights come first, since wet ground and lone trees depend on
 * how low a hex lies. Each place is then given its region and its open-land flags, and the ground
 * layer combines the three into one record. The draft and the object proposals both read those
 * records, so they agree about every hex. Noise and draws derive from the one seed, and the
 * candidates are returned without being placed.
 */
import type { CombatEnvironment, EncounterKind, EnvironmentNeighbor } from '../types';
import { findSparseTreeRule, getClimateProfile, type ClimateProfile, type CombatLandscape } from './climate';
import { getRelativeRoadDirection } from './fieldAxes';
import { draftField, type FieldDraft } from './fieldDraft';
import { hashSeedLabel } from './fieldHash';
import { noiseOver } from './fieldNoise';
import { hexToPlanar, type HexDisc } from './hexDisc';
import { selectNeighborEdgeCells } from './neighborEdge';
import { assignReliefHeights, getTerrainReliefProfile } from './relief';

/** An object proposed for a hex. It is placed only if the rules for objects allow it. */
export interface ObjectCandidate {
  /**
   * Index of the hex in the disc's arrays, not a coordinate.
   */
  readonly place: number;
  readonly objectType: string;
  /** Grounds on which it may stand besides its usual ones. */
  readonly extraGrounds?: readonly string[];
}

export interface NaturalField {
  readonly draft: FieldDraft;
  readonly candidates: readonly ObjectCandidate[];
}

/** The land of a hex, from which its ground and objects are chosen. */
type Country = Pick<CombatEnvironment, 'groundType' | 'relief' | 'moisture'> &
  Pick<EnvironmentNeighbor, 'climate' | 'vegetation'>;

interface Region {
  readonly country: Country;
  readonly climate: ClimateProfile;
}

interface Ground {
  readonly region: Region;
  readonly groundType: string;
  /**
   * Written to the cell as both `type` and `groundLogicType`. It can differ from `groundType`
   * where forest covers the ground or a road crosses it.
   */
  readonly logic: string;
  /** Road, camp or clearing: nothing stands there. */
  readonly isOpen: boolean;
  readonly isForest: boolean;
  /** From 0 for the lowest land of the field to 1 for the highest. */
  readonly relativeHeight: number;
}

/** The land as the world map shows it: its climate, heights, road and forest, and at one edge the neighbouring land. */
export function buildEnvironmentTerrain(
  disc: HexDisc,
  environment: CombatEnvironment,
  landscape: CombatLandscape,
  seed: number,
  kind: EncounterKind,
): NaturalField {
  const heights = reliefOf(disc, environment, seed);
  const regionAt = regionsOf(disc, environment, landscape, seed);
  const open = openLand(disc, environment, landscape, seed, kind);
  const layGround = groundLayer(disc, environment, landscape, seed);
  // The index in `heights.relative` is the place itself, so `grounds` can be looked up by place
  // below.
  const grounds = Array.from(heights.relative, (relativeHeight, place) =>
    layGround(place, regionAt(place), open(place), relativeHeight),
  );

  const draft = draftField(disc, (place) => {
    const { groundType, logic } = grounds[place]!;
    const height = heights.levels[place]!;
    return { type: logic, height, groundType, groundLogicType: logic, groundHeight: height };
  });
  const proposeObject = objectProposer(disc, landscape, seed);
  // Open hexes are dropped before any draw; every other hex yields at most one candidate.
  return { draft, candidates: grounds.flatMap((ground, place) => (ground.isOpen ? [] : proposeObject(place, ground))) };
}

function reliefOf(disc: HexDisc, { relief, groundType }: CombatEnvironment, seed: number) {
  // FLAT says nothing about the shape of the land, so the ground type picks the profile instead.
  const profile = getTerrainReliefProfile(relief === 'FLAT' ? groundType : relief);
  const levels = assignReliefHeights(disc, profile, seed);
  const lowest = levels.reduce((low, level) => Math.min(low, level));
  // At least 1, so that a level field gives 0 everywhere instead of dividing by zero. With levels
  // from 1 to 3, level 2 becomes (2 - 1) / 2 = 0.5.
  const span = Math.max(1, levels.reduce((high, level) => Math.max(high, level)) - lowest);
  return { levels, relative: Float64Array.from(levels, (level) => (level - lowest) / span) };
}

/** The battle's own land, and the neighbouring land at the edge of the field. */
function regionsOf(disc: HexDisc, environment: CombatEnvironment, landscape: CombatLandscape, seed: number) {
  const own: Region = { country: environment, climate: getClimateProfile(environment) };
  const edge = selectNeighborEdgeCells(disc, environment, own.climate, landscape, seed);
  if (edge.size === 0) return () => own;
  // The neighbour's values win; whatever it doesn't carry stays as in the battle's own land.
  const country: Country = { ...environment, ...environment.neighbor };
  const beyond: Region = { country, climate: getClimateProfile(country) };
  return (place: number) => (edge.has(place) ? beyond : own);
}

/**
 * Kept as three flags because they differ in effect: road and camp keep wet ground away, a
 * clearing doesn't. Several can hold for one hex.
 */
interface OpenLand {
  readonly isRoad: boolean;
  readonly isCamp: boolean;
  readonly isClearing: boolean;
}

function openLand(
  { x, y }: HexDisc,
  environment: CombatEnvironment,
  landscape: CombatLandscape,
  seed: number,
  kind: EncounterKind,
): (place: number) => OpenLand {
  const { roadHalfWidth, campCenterQ, campRadius, clearingRadius, clearingOffset } = landscape;
  const road = getRelativeRoadDirection(environment);
  const camp = hexToPlanar(campCenterQ, 0);
  const hasCamp = kind === 'CAMP' || kind === 'BOSS_CAMP';
  // Maps a hash between 0 and 1 to an offset on either side of the centre: 0.75 with a
  // `clearingOffset` of 4 gives 0.5 * 4 = 2.
  const shift = (label: string) => (hashSeedLabel(seed, label) * 2 - 1) * clearingOffset;
  const clearing = { x: shift('clearing-x'), y: shift('clearing-y') };
  const distanceTo = (place: number, point: typeof camp) => Math.hypot(x[place]! - point.x, y[place]! - point.y);
  // The road runs through the centre, and the cross product measures how far a hex lies to its
  // side: for direction (1, 0) it is just |y|. The limits of road and camp are inclusive, that of
  // the clearing is not.
  return (place) => ({
    isRoad: environment.onRoad && Math.abs(y[place]! * road.x - x[place]! * road.y) <= roadHalfWidth,
    isCamp: hasCamp && distanceTo(place, camp) <= campRadius,
    isClearing: clearingRadius > 0 && distanceTo(place, clearing) < clearingRadius,
  });
}

function groundLayer(disc: HexDisc, { relief }: CombatEnvironment, landscape: CombatLandscape, seed: number) {
  const noise = (label: string) => noiseOver(disc, landscape.ecologyScale, seed, label);
  const [woods, marsh, rocks] = [noise('forest'), noise('wet'), noise('rock')];
  // The mountain shift is subtracted, so a positive one makes rock more frequent: 0.05 - 0.2 =
  // -0.15 turns a climate threshold of 0.6 into 0.45.
  const rockShift = landscape.rockThresholdShift - (relief === 'MOUNTAIN' ? landscape.mountainRockThresholdShift : 0);

  return (place: number, region: Region, { isRoad, isCamp, isClearing }: OpenLand, relativeHeight: number): Ground => {
    const { country, climate } = region;
    const isOpen = isRoad || isCamp || isClearing;
    const isForest =
      !isOpen && country.vegetation === 'FOREST' && woods(place) > climate.forestThreshold + landscape.forestThresholdShift;
    const isSwamp = country.groundType === 'SWAMP';
    // Swamp skips the moisture test and has its own shift taken off the threshold, but must still
    // lie low enough. Forest isn't excluded, so a hex can be both wet and wooded.
    const isWet =
      climate.wetGround !== '' &&
      !isRoad &&
      !isCamp &&
      (isSwamp || country.moisture >= climate.wetMoistureMin) &&
      relativeHeight <= landscape.wetMaxRelativeHeight &&
      marsh(place) > climate.wetThreshold + landscape.wetThresholdShift - (isSwamp ? landscape.wetBaseThresholdShift : 0);
    const isRocky = !isOpen && !isForest && !isWet && rocks(place) > climate.rockThreshold + rockShift;

    // Wet ground goes before forest, and a wooded wet hex keeps its trees through `wetLogic`. Rock
    // and forest can't meet here, as `isRocky` rules forest out.
    const [groundType, logic] = isWet
      ? [climate.wetGround, isForest ? climate.wetLogic : climate.wetGround]
      : isRocky
        ? [climate.rockGround, climate.rockGround]
        : isForest
          ? [climate.ground, climate.logic]
          : [climate.clearingGround, climate.clearingLogic];
    // A road changes only the logic. Its ground is the clearing ground, because a road hex is
    // never wet, rocky or forest.
    return { region, groundType, logic: isRoad ? climate.roadLogic : logic, isOpen, isForest, relativeHeight };
  };
}

/** Proposes lone trees and groves on open land, else trees and boulders in clusters. */
function objectProposer(disc: HexDisc, { ecologyScale, objectDensityMult }: CombatLandscape, seed: number) {
  const clusters = noiseOver(disc, ecologyScale, seed, 'objects');
  // The hex's key is part of the label, so a draw doesn't depend on the order in which hexes are
  // visited. A chance of 0.3 with a multiplier of 1.5 succeeds for hashes below 0.45.
  const happens = (label: string, place: number, chance: number) =>
    chance > 0 && hashSeedLabel(seed, `${label}:${disc.keys[place]}`) < chance * objectDensityMult;

  function growsAlone(place: number, { region, groundType, relativeHeight }: Ground): ObjectCandidate | undefined {
    const { country } = region;
    if (country.vegetation !== 'OPEN') return undefined;
    const rule = findSparseTreeRule(country.climate, country.relief, groundType);
    if (!rule || country.moisture < rule.moistureMin || relativeHeight > rule.maxRelativeHeight) return undefined;
    // Inside a grove the full density applies, outside it a part: 0.4 with an `isolatedMultiplier`
    // of 0.25 leaves 0.1.
    const isGrove = noiseOver(disc, rule.clusterScale, seed, 'sparse-tree-groves')(place) > rule.clusterThreshold;
    return happens('sparse-tree', place, rule.density * (isGrove ? 1 : rule.isolatedMultiplier))
      ? { place, objectType: rule.objectType, extraGrounds: rule.groundTypes }
      : undefined;
  }

  // A lone tree takes precedence and ignores the cluster noise; boulders and forest trees appear
  // only where that noise exceeds the climate's threshold.
  return (place: number, ground: Ground): readonly ObjectCandidate[] => {
    const lone = growsAlone(place, ground);
    if (lone) return [lone];
    const { region, isForest } = ground;
    const { climate } = region;
    if (clusters(place) <= climate.objectClusterThreshold) return [];
    // A forest hex that misses its tree draw still goes on to the draw for a boulder.
    if (isForest && climate.treeObject && happens('tree', place, climate.treeDensity))
      return [{ place, objectType: climate.treeObject }];
    return happens('rock', place, climate.rockDensity) ? [{ place, objectType: 'BOULDER' }] : [];
  };
}
