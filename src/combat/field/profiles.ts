/*
 * Reads two tables and chooses from them by the kind of battle. The profile comes first, by a
 * score over terrain and foes; its id then narrows down the layouts, among which weight and seed
 * decide. Names passed in are trimmed and upper-cased before they are compared, while those in the
 * tables are compared as read.
 */
import { pickWeighted } from '../../data/random';
import { choice, integer, list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import { hashCell } from './fieldHash';

/**
 * A part of the whole field between 0 and 1, and 0 where the table gives none.
 */
const share = () => number(0, { min: 0, max: 1 });

const profileSchema = {
  profileId: text(),
  terrainType: list(),
  encounterKinds: list(),
  campEntityTypes: list(),
  /** The ground of all hexes that the others leave. */
  primary: text('PLAINS'),
  secondary: text('PLAINS'),
  secondaryPct: share(),
  tertiary: text('PLAINS'),
  tertiaryPct: share(),
  rare: text('PLAINS'),
  rarePct: share(),
  lowTerrain: text(),
  lowPct: share(),
  objectTypes: list(),
  objectMinPct: share(),
  objectMaxPct: share(),
  largeTreeMinPct: share(),
  largeTreeMaxPct: share(),
};

/** Grounds and objects of a field whose land is not read off the world map. */
export type BattleTerrainProfile = RecordOf<typeof profileSchema>;

const profiles = readTable('battle_terrain_profiles', profileSchema, ['profileId', 'terrainType', 'encounterKinds']);
/**
 * Used when no profile admits the battle; without this row the first of the table serves.
 */
const plainProfile = profiles.find(({ profileId }) => profileId === 'ROAMING_PLAINS') ?? profiles[0]!;

/**
 * A missing or blank value gives the fallback, so callers may leave arguments out.
 */
const word = (value: string | undefined, fallback = ''): string => value?.trim().toUpperCase() || fallback;
export const admits = (names: readonly string[], name: string): boolean => names.includes('*') || names.includes(name);

/** A profile that names the terrain suits better than one that names the camp, and both better than one for all. */
export function selectBattleTerrainProfile(
  terrainType?: string,
  encounterKind?: string,
  campEntityType?: string,
  factionTactics?: string,
): BattleTerrainProfile {
  const terrain = word(terrainType, 'PLAINS');
  const kind = word(encounterKind, 'ROAMING');
  // Entity type and tactics count alike: a profile that names either one matches.
  const foes = [word(campEntityType), word(factionTactics)].filter((type) => type !== '');
  let best: BattleTerrainProfile | undefined;
  let bestScore = -1;
  for (const profile of profiles) {
    const namesFoe = foes.some((type) => profile.campEntityTypes.includes(type));
    if (!admits(profile.encounterKinds, kind) || !admits(profile.terrainType, terrain)) continue;
    // A profile for particular foes is out of the question unless one of them is present.
    if (!namesFoe && !profile.campEntityTypes.includes('*')) continue;
    // Gives 15 for terrain and foe, 10 for terrain alone, 5 for foe alone and 0 for a catch-all.
    // Terrain therefore outweighs the foe.
    const score = (profile.terrainType.includes(terrain) ? 10 : 0) + (namesFoe ? 5 : 0);
    // Strictly greater, so of equal scores the earlier row wins. Starting from -1 lets a score of
    // 0 count.
    if (score > bestScore) [best, bestScore] = [profile, score];
  }
  return best ?? plainProfile;
}

const layoutSchema = {
  layoutId: text(),
  profileIds: list(),
  encounterKinds: list(),
  campEntityTypes: list(),
  weight: number(1, { min: 0 }),
  shape: choice(['OPEN', 'BROKEN_FRONT', 'STAGGERED', 'HALF_RING', 'STRONGPOINT'], 'OPEN'),
  fenceMin: integer(0, { min: 0 }),
  fenceMax: integer(0, { min: 0 }),
  segmentMin: integer(0, { min: 0 }),
  segmentMax: integer(0, { min: 0 }),
  segmentLengthMin: integer(1, { min: 1 }),
  segmentLengthMax: integer(1, { min: 1 }),
  minQ: integer(2),
  maxQ: integer(7),
  minR: integer(-7),
  maxR: integer(7),
  assaultTargetQ: integer(3),
  assaultMaxAbsR: integer(5, { min: 1 }),
  minAssaultLanes: integer(1, { min: 1 }),
  minLaneSeparation: integer(0, { min: 0 }),
  description: text(),
};

/** The fences of an organised camp, and how many lanes into it must stay open. */
export type BattleLayoutShape = RecordOf<typeof layoutSchema>;

const layouts = readTable('battle_layout_shapes', layoutSchema, ['layoutId', 'profileIds', 'encounterKinds']);

/**
 * Returns undefined when no layout suits. The number of suited layouts enters the hash, so adding
 * or removing a row can change the layout that a seed gives.
 */
export function pickBattleLayoutShape(
  profileId: string,
  encounterKind?: string,
  campEntityType?: string,
  seed = 1,
): BattleLayoutShape | undefined {
  const suited = layouts.filter(
    (layout) =>
      admits(layout.profileIds, word(profileId)) &&
      admits(layout.encounterKinds, word(encounterKind, 'ROAMING')) &&
      admits(layout.campEntityTypes, word(campEntityType)) &&
      layout.weight > 0,
  );
  return (
    pickWeighted(
      suited,
      ({ weight }) => weight,
      () => hashCell(seed + 17011, suited.length + 19001, seed),
    ) ?? undefined
  );
}
