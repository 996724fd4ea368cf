/*
 * Reads the tables for climates, landscapes and sparse trees as the module loads, and keeps their
 * checked rows for the lookups below. Each table goes the same way: its number columns are tested
 * in raw form, the rows are parsed by a schema, and then the values are held against their bounds.
 * A bad row throws an error with its id, so the module doesn't load. Later lookups throw when no
 * climate or landscape fits, while a missing tree rule is an ordinary result.
 */
import { pickWeighted } from '../../data/random';
import { numericValue } from '../../data/table/cells';
import { list, number, readTable, text, type RecordOf, type Schema } from '../../data/table/schema';
import { rawRows } from '../../data/table/tables';
import { combatTerrainTypes, isPassableTerrain } from '../../data/terrainTypes';
import type { TileEnvironment } from '../../world/types';
import { hashSeedLabel } from './fieldHash';

/** Tables that shape every field are checked when the game starts, not when the first battle needs them. */
function requireNumberColumns(table: string, columns: readonly string[]): void {
  // The raw cells are tested because an empty one can still be told from a zero there. The text
  // "0" passes and an empty cell doesn't.
  for (const row of rawRows(table)) {
    for (const column of columns) {
      if (!row[column] || !Number.isFinite(numericValue(row[column])))
        throw new Error(`Combat environment ${row.id}: invalid ${column}`);
    }
  }
}

/**
 * Both ends are allowed, and NaN fails both comparisons.
 */
const isShare = (value: number): boolean => value >= 0 && value <= 1;

/**
 * Kept apart from the schema because the names serve twice more: as the columns that must hold
 * numbers and as those that must lie within 0 to 1. A column added here gets both checks.
 */
const climateShares = {
  wetMoistureMin: number(),
  wetThreshold: number(),
  forestThreshold: number(),
  rockThreshold: number(),
  treeDensity: number(),
  rockDensity: number(),
  objectClusterThreshold: number(),
};

const climateGrounds = {
  /** How forest is drawn, and which terrain type it is for the rules. */
  ground: text(),
  logic: text(),
  clearingGround: text(),
  clearingLogic: text(),
  rockGround: text(),
  wetGround: text(),
  wetLogic: text(),
  treeObject: text(),
  roadLogic: text(),
};

const climateSchema = {
  id: text(),
  climate: text(),
  vegetation: text(),
  ...climateGrounds,
  ...climateShares,
  allowedNeighborClimates: list(),
  /** Grounds outside a besieged city that are replaced by those of a clearing. */
  siegeGroundTypes: list(),
};

/** How one climate looks on the battlefield, wooded or open. Thresholds are compared with noise from 0 to 1. */
export type ClimateProfile = RecordOf<typeof climateSchema>;

/**
 * `Object.keys` gives plain strings. The cast keeps the key names of the schema, so that
 * `row[column]` has the type of that group's columns.
 */
const fieldNames = <S extends Schema>(schema: S) => Object.keys(schema) as (keyof S & string)[];

function readClimateProfiles(): readonly ClimateProfile[] {
  requireNumberColumns('combat_climate_profiles', fieldNames(climateShares));
  const profiles = readTable('combat_climate_profiles', climateSchema);
  for (const profile of profiles) {
    const complaint = `Combat environment ${profile.id}: `;
    for (const column of fieldNames(climateShares))
      if (!isShare(profile[column])) throw new Error(`${complaint}${column} outside 0..1`);
    // A ground may be left empty; one that is filled in must be a known terrain type.
    for (const column of fieldNames(climateGrounds))
      if (profile[column] && !combatTerrainTypes.has(profile[column]))
        throw new Error(`${complaint}unknown ${column} ${profile[column]}`);
  }
  return profiles;
}

const climateProfiles = readClimateProfiles();

type Land = Pick<TileEnvironment, 'climate' | 'vegetation'>;

/**
 * Takes plain strings for both parts, so a pair that no row covers can arrive here and is met with
 * an error.
 */
export function getClimateProfile({ climate, vegetation }: { readonly [K in keyof Land]: string }): ClimateProfile {
  const profile = climateProfiles.find((row) => row.climate === climate && row.vegetation === vegetation);
  if (!profile) throw new Error(`Unsupported combat environment: ${climate}/${vegetation}`);
  return profile;
}

/**
 * These names are also the list of required number columns, so a column added here must be filled
 * in for all rows of the table.
 */
const landscapeNumbers = {
  weight: number(),
  /** How fine woods, marsh and rocks are mixed. */
  ecologyScale: number(),
  forestThresholdShift: number(),
  rockThresholdShift: number(),
  wetThresholdShift: number(),
  clearingRadius: number(),
  clearingOffset: number(),
  objectDensityMult: number(),
  neighborMinStrength: number(),
  neighborEdgeStart: number(),
  neighborMaxPct: number(),
  neighborNoiseWidth: number(),
  roadHalfWidth: number(),
  campCenterQ: number(),
  campRadius: number(),
  wetMaxRelativeHeight: number(),
  wetBaseThresholdShift: number(),
  mountainRockThresholdShift: number(),
  minAssaultLanes: number(),
  minLaneSeparation: number(),
};

const landscapeSchema = { id: text(), vegetation: text(), reliefs: list(), ...landscapeNumbers };

/** A pattern of the land that a battle draws: patches, groves, a clearing. */
export type CombatLandscape = RecordOf<typeof landscapeSchema>;

/**
 * `Math.min` tests five values at once: with 2, 1, 0, 3 and -1 the least is -1, and the row fails.
 * Zero is fine for those five but not for the weight or the scale. The lane count must be whole,
 * so 1.5 is refused. The threshold shifts aren't bounded here and may be negative.
 */
const hasSoundBounds = (row: CombatLandscape): boolean =>
  row.weight > 0 &&
  row.ecologyScale > 0 &&
  row.neighborMaxPct >= 0 &&
  row.neighborMaxPct < 0.5 &&
  row.neighborEdgeStart > 0 &&
  row.neighborEdgeStart < 1 &&
  Math.min(row.neighborMinStrength, row.roadHalfWidth, row.campRadius, row.clearingRadius, row.minLaneSeparation) >= 0 &&
  Number.isInteger(row.minAssaultLanes) &&
  row.minAssaultLanes >= 1;

function readLandscapes(): readonly CombatLandscape[] {
  requireNumberColumns('combat_landscapes', fieldNames(landscapeNumbers));
  const rows = readTable('combat_landscapes', landscapeSchema);
  const unsound = rows.find((row) => !hasSoundBounds(row));
  if (unsound) throw new Error(`Combat landscape ${unsound.id}: invalid bounds`);
  return rows;
}

const landscapes = readLandscapes();

export function pickCombatLandscape(
  { vegetation, relief }: Pick<TileEnvironment, 'vegetation' | 'relief'>,
  seed: number,
): CombatLandscape {
  // A `*` among the reliefs suits any relief; the vegetation has to match exactly.
  const suited = landscapes.filter(
    (row) => row.vegetation === vegetation && (row.reliefs.includes('*') || row.reliefs.includes(relief)),
  );
  // The draw hangs on the seed and a label of its own rather than on a running random source, so
  // other draws made before it don't change the landscape.
  const landscape = pickWeighted(
    suited,
    ({ weight }) => weight,
    () => hashSeedLabel(seed, 'landscape'),
  );
  if (!landscape) throw new Error(`Missing combat landscape for ${vegetation}/${relief}`);
  return landscape;
}

const sparseTreeShares = {
  moistureMin: number(),
  density: number(),
  clusterThreshold: number(),
  /** Of the density, for trees outside the groves. */
  isolatedMultiplier: number(),
  maxRelativeHeight: number(),
};

/**
 * `clusterScale` stays outside the shares because it may exceed 1; it only has to be above 0.
 */
const sparseTreeSchema = {
  id: text(),
  climate: text(),
  reliefs: list(),
  objectType: text(),
  groundTypes: list(),
  clusterScale: number(),
  ...sparseTreeShares,
};

/** Lone trees and small groves on open land. */
export type SparseTreeRule = RecordOf<typeof sparseTreeSchema>;

/**
 * The lengths are tested separately because `every` is true for an empty list, and a rule without
 * reliefs or grounds could never match.
 */
const isSoundTreeRule = (rule: SparseTreeRule): boolean =>
  ['TEMPERATE', 'WET', 'COLD', 'ARID'].includes(rule.climate) &&
  rule.reliefs.length > 0 &&
  rule.reliefs.every((relief) => ['FLAT', 'HILLS', 'MOUNTAIN'].includes(relief)) &&
  combatTerrainTypes.has(rule.objectType) &&
  rule.groundTypes.length > 0 &&
  rule.groundTypes.every(isPassableTerrain) &&
  rule.clusterScale > 0 &&
  fieldNames(sparseTreeShares).every((column) => isShare(rule[column]));

function readSparseTrees(): readonly SparseTreeRule[] {
  // The scale isn't among the shares, so it has to be named here to get the number check.
  requireNumberColumns('sparse_trees', ['clusterScale', ...fieldNames(sparseTreeShares)]);
  const rules = readTable('sparse_trees', sparseTreeSchema);
  const unsound = rules.find((rule) => !isSoundTreeRule(rule));
  if (unsound) throw new Error(`Sparse trees ${unsound.id}: invalid environment or placement rule`);
  return rules;
}

const sparseTrees = readSparseTrees();

/**
 * The first fitting row of the table counts, so where two rules overlap their order decides.
 * Undefined means that no rule covers this ground.
 */
export const findSparseTreeRule = (climate: string, relief: string, groundType: string): SparseTreeRule | undefined =>
  sparseTrees.find((rule) => rule.climate === climate && rule.reliefs.includes(relief) && rule.groundTypes.includes(groundType));
