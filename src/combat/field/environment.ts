/*
 * Settles where an encounter is fought and what the land is like there. The data table is read and
 * checked once while the module loads, so a bad entry throws on import and not in the middle of a
 * game. For a battle, forced and pending environments come first; otherwise the encounter kind
 * picks a point, the point is clamped to a tile, and the tile supplies ground, road direction and
 * neighbouring land. The label and the seed roll draw on the same table values.
 */
import { clamp } from '../../data/numbers';
import { numericValue } from '../../data/table/cells';
import { rawRows } from '../../data/table/tables';
import { findWorldTileAt, tileEnvironment, worldEnvironmentConfig } from '../../data/tileEnvironment';
import type { Camp, Climate, Party, Relief, TileEnvironment, Vegetation, WorldEntity, WorldTile } from '../../world/types';
import type { CombatEnvironment, EncounterKind, EncounterOptions, EnvironmentNeighbor } from '../types';

/* The environment of an encounter, read off the world map, or a standard one for battles without a place on the map. */

const table = 'combat_environment_context.csv';
/**
 * Rows keep their order, which later becomes the order of the standalone terrain types. A repeated
 * key takes its last value.
 */
const cells = new Map(rawRows('combat_environment_context').map(({ key, value }) => [key!, value]));

/**
 * An empty cell counts as missing, so no caller gets an empty text.
 */
function readText(key: string): string {
  const text = cells.get(key);
  if (!text) throw new Error(`${table}: missing ${key}`);
  return text;
}

/**
 * Both checks in use refuse NaN, so text that doesn't yield a number can't slip through as one.
 */
function readNumber(key: string, isSound: (value: number) => boolean): number {
  const value = numericValue(readText(key));
  if (!isSound(value)) throw new Error(`${table}: invalid ${key}`);
  return value;
}

const isShare = (value: number): boolean => value >= 0 && value <= 1;

/**
 * These words are also the ends of table keys: COLD is looked up as `formatCOLD`. A new word here
 * needs its row in the table, or loading fails.
 */
export const climates: readonly Climate[] = ['COLD', 'TEMPERATE', 'WET', 'ARID'];
const grounds = ['PLAINS', 'FOREST', 'MOUNTAIN', 'SWAMP', 'SNOW', 'DESERT'] as const;
export const vegetations: readonly Vegetation[] = ['OPEN', 'FOREST'];
export const reliefs: readonly Relief[] = ['FLAT', 'HILLS', 'MOUNTAIN'];

type Ground = (typeof grounds)[number];

/**
 * The cast holds because `readText` throws for a missing text, so every key in the list ends up
 * with one.
 */
const textsOf = <K extends string>(prefix: string, keys: readonly K[]) =>
  Object.fromEntries(keys.map((key) => [key, readText(prefix + key)])) as Record<K, string>;

/**
 * Relief has no name for FLAT, since the label leaves flat land out. The seed maximum must be at
 * least 1 to leave the roll a value to return.
 */
const context = {
  neighborStrengthPerSide: readNumber('neighborStrengthPerSide', isShare),
  neighborMaxStrength: readNumber('neighborMaxStrength', isShare),
  terrainSeedMaximum: readNumber('terrainSeedMaximum', (value) => Number.isSafeInteger(value) && value >= 1),
  legacyStandaloneTerrainTypes: readText('legacyStandaloneTerrainTypes').split(';'),
  separator: ` ${readText('formatSeparator')} `,
  road: readText('formatRoad'),
  neighbor: readText('formatNeighbor'),
  reliefNames: textsOf('formatRelief', ['HILLS', 'MOUNTAIN']),
  climateNames: textsOf('format', climates),
  groundNames: textsOf('format', grounds),
};

/**
 * Splits a row such as `climate;biome;ground;vegetation;relief;elevation;moisture;road`. The road
 * field may be left off and then means false. The position (0, 0) and the eastward approach only
 * fill the fields that a battle without a place on the map can't supply.
 */
function parseStandalone(terrainType: string): CombatEnvironment {
  const complaint = `${table}: invalid standalone${terrainType}`;
  const fields = readText(`standalone${terrainType}`).split(';');
  const [climate, biome = '', groundType, vegetation, relief, elevationText, moistureText, road = 'false'] = fields;
  // Returns the word from the list, not the field, which is what narrows a plain string to the
  // union type without a cast.
  const oneOf = <T extends string>(words: readonly T[], field: string | undefined): T => {
    const word = words.find((candidate) => candidate === field);
    if (!word) throw new Error(complaint);
    return word;
  };
  const [elevation, moisture] = [numericValue(elevationText), numericValue(moistureText)];
  const environment = {
    version: worldEnvironmentConfig('environment_version'),
    biome,
    climate: oneOf(climates, climate),
    groundType: oneOf(grounds, groundType),
    vegetation: oneOf(vegetations, vegetation),
    relief: oneOf(reliefs, relief),
    elevation,
    moisture,
    worldX: 0,
    worldY: 0,
    onRoad: oneOf(['true', 'false'], road) === 'true',
    approachX: 1,
    approachY: 0,
  };
  if (!isShare(elevation) || !isShare(moisture)) throw new Error(`${complaint} climate values`);
  return environment;
}

/**
 * Must stay below the word lists and `cells`, which parsing uses at once. A row `standaloneSWAMP`
 * is stored as SWAMP.
 */
const standaloneEnvironments: ReadonlyMap<string, CombatEnvironment> = new Map(
  [...cells.keys()]
    .filter((key) => key.startsWith('standalone'))
    .map((key) => key.slice('standalone'.length))
    .map((terrainType) => [terrainType, parseStandalone(terrainType)]),
);

/** The terrain types that battles without a place on the map can have. */
export const standaloneTerrainTypes: readonly string[] = [...standaloneEnvironments.keys()];

/**
 * Hands out the stored object itself, so callers share it and must spread it into a new one to
 * change a field.
 */
export function buildStandaloneEnvironment(terrainType: string): CombatEnvironment {
  const environment = standaloneEnvironments.get(terrainType);
  if (!environment) throw new Error(`${table}: missing standalone${terrainType}`);
  return environment;
}

/** Battles forced onto one of these grounds of a city have no environment. */
export const isLegacyStandaloneTerrainType = (terrainType = ''): boolean =>
  context.legacyStandaloneTerrainTypes.includes(terrainType);

/**
 * Keeps the diagonal vectors at length 1, so that dot products of any two directions can be
 * compared.
 */
const diagonal = Math.SQRT1_2;
/**
 * y grows southwards, as on the world map. The clockwise order also decides which direction of a
 * pair is `from`.
 */
const roadConnectionVectors: Readonly<Record<string, readonly [number, number]>> = {
  north: [0, -1],
  northEast: [diagonal, -diagonal],
  east: [1, 0],
  southEast: [diagonal, diagonal],
  south: [0, 1],
  southWest: [-diagonal, diagonal],
  west: [-1, 0],
  northWest: [-diagonal, -diagonal],
};

type RoadDirection = Pick<CombatEnvironment, 'roadDirectionX' | 'roadDirectionY'>;

/** Along the two connections that lie most opposite each other, always eastwards, or south. */
export function getTileRoadDirection(tile: WorldTile | undefined): RoadDirection {
  if (tile?.type !== 'ROAD') return {};
  const connections: readonly string[] = tile.roadConnections ?? [];
  // Walks the fixed table and not the tile's own list, so the order of the connections, repeats
  // and unknown names make no difference.
  const vectors = Object.entries(roadConnectionVectors)
    .filter(([direction]) => connections.includes(direction))
    .map(([, vector]) => vector);
  // Each pair once: three connections give three pairs, and a single one gives none.
  const pairs = vectors.flatMap((from, i) => vectors.slice(i + 1).map((to) => ({ from, to })));
  if (pairs.length === 0) return {};
  // The cosine of the angle between the two: −1 for opposite directions, 0 for a right angle.
  const alike = ({ from, to }: (typeof pairs)[number]) => from[0] * to[0] + from[1] * to[1];
  // The lowest cosine wins, and the earlier pair on a tie. At a junction of north, east and south,
  // that is north with south.
  const { from, to } = pairs.reduce((best, pair) => (alike(pair) < alike(best) ? pair : best));
  // A bend is cut straight across: north (0, −1) and east (1, 0) give (1, 1), which becomes about
  // (0.71, 0.71).
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
  // A negative length turns the vector round in the division below. It can't be 0, because the two
  // directions of a pair differ.
  const length = Math.hypot(dx, dy) * (dx < 0 || (dx === 0 && dy < 0) ? -1 : 1);
  // Adding 0 turns −0 into 0.
  return { roadDirectionX: dx / length + 0, roadDirectionY: dy / length + 0 };
}

/**
 * North, east, south, west. The order matters for ties and for the side a neighbour is said to lie
 * on.
 */
const sides = [
  { dx: 0, dy: -1 },
  { dx: 1, dy: 0 },
  { dx: 0, dy: 1 },
  { dx: -1, dy: 0 },
];

/**
 * Land that differs only in relief, elevation or moisture has the same key and so doesn't count as
 * another kind.
 */
const environmentKey = ({ groundType, climate, vegetation }: TileEnvironment): string => `${groundType}:${climate}:${vegetation}`;

/** The neighbouring land that shows at the edge of the field: the other kind that lies on most sides. */
function findNeighborInfluence(
  environment: TileEnvironment,
  tiles: readonly WorldTile[],
  x: number,
  y: number,
  mapSize: number,
): EnvironmentNeighbor | undefined {
  const found = new Map<string, Omit<EnvironmentNeighbor, 'strength'> & { count: number }>();
  for (const { dx, dy } of sides) {
    // Sides without a tile add nothing, so an encounter at the edge of the map has fewer sides to
    // count.
    const tile = findWorldTileAt(tiles, x + dx, y + dy, mapSize);
    if (!tile) continue;
    const beside = tileEnvironment(tile, tiles, mapSize);
    const key = environmentKey(beside);
    if (key === environmentKey(environment)) continue;
    const { groundType, climate, vegetation } = beside;
    // The first side where a kind turns up keeps its direction; later sides only raise the count.
    const known = found.get(key) ?? { groundType, climate, vegetation, dx, dy, count: 0 };
    found.set(key, { ...known, count: known.count + 1 });
  }
  if (found.size === 0) return undefined;
  // Only a higher count replaces the leader, so on a tie the kind found first stays.
  const { count, ...neighbor } = [...found.values()].reduce((most, next) => (next.count > most.count ? next : most));
  // Grows with each side up to the cap. If the table sets either value to 0, there is no neighbour
  // at all.
  const strength = Math.min(context.neighborMaxStrength, count * context.neighborStrengthPerSide);
  return strength > 0 ? { ...neighbor, strength } : undefined;
}

const campOf = ({ campId }: WorldEntity, camps: readonly Camp[]): Camp | undefined => camps.find(({ id }) => id === campId);

/** Raiders of a stronghold are fought in a siege while they loot, and in the open while they march. */
const ownEncounterKind = ({ strongholdRaidPhase, combatEncounterKind }: WorldEntity): string | undefined =>
  strongholdRaidPhase === 'MARCHING' ? undefined : combatEncounterKind;

/** Guards who stand still are fought in their camp, all others in the open. */
export function resolveEncounterKind(entity: WorldEntity, camps: readonly Camp[], override?: string): EncounterKind {
  // An empty override counts as none. A kind named by the override or the entity skips the camp
  // checks below.
  const named = override || ownEncounterKind(entity);
  if (named) return named as EncounterKind;
  const camp = campOf(entity, camps);
  // The speed must be exactly 0, so an entity without a speed is not a guard.
  const isGuard = entity.speed === 0 && (entity.worldAIType === 'BOSS_CAMP' || entity.isBossEntity === true);
  if (!camp || !isGuard) return 'ROAMING';
  return camp.isBoss || entity.isBossEntity ? 'BOSS_CAMP' : 'CAMP';
}

type Point = { readonly x: number; readonly y: number };
type Place = Pick<
  EncounterOptions,
  'terrainTypeOverride' | 'combatEnvironmentOverride' | 'combatLocation' | 'mapSize' | 'encounterKindOverride'
>;

/**
 * Raid assaults are settled first and ignore the override: at the enemy while they loot, otherwise
 * at the party. A camp kind can also be forced on an entity without a known camp, which is then
 * fought where it stands.
 */
function locateBattle(party: Point, entity: WorldEntity, camps: readonly Camp[], override?: string): Point {
  if (entity.strongholdAction === 'RAID_ASSAULT') return entity.strongholdRaidPhase === 'RAIDING' ? entity : party;
  const kind = resolveEncounterKind(entity, camps, override);
  if (kind === 'SIEGE') return entity;
  return kind === 'ROAMING' ? party : (campOf(entity, camps) ?? entity);
}

/** A battle's ground by the first of: what was forced, what was settled when the encounter arose, the tile under the fight. */
export function buildCombatEnvironment(
  party: Pick<Party, 'x' | 'y'>,
  tiles: readonly WorldTile[],
  camps: readonly Camp[],
  entity: WorldEntity,
  options: Place = {},
): CombatEnvironment {
  if (options.terrainTypeOverride) return buildStandaloneEnvironment(options.terrainTypeOverride);
  if (options.combatEnvironmentOverride) return options.combatEnvironmentOverride;
  // An explicit location means the fight is somewhere other than where the pending ground was
  // settled, so that ground no longer applies.
  if (!options.combatLocation && entity.pendingCombatEnvironment) return entity.pendingCombatEnvironment;

  // Without a given size the map is taken to be square: 9 tiles make 3 by 3. No tiles, or a count
  // that isn't a square number, fails the check below.
  const mapSize = options.mapSize ?? Math.sqrt(tiles.length);
  if (!Number.isInteger(mapSize) || mapSize < 1) throw new Error('Combat environment requires a positive map size.');
  const location = options.combatLocation ?? locateBattle(party, entity, camps, options.encounterKindOverride);
  // Has to come before the clamp, which would turn an infinite coordinate into an ordinary tile at
  // the edge.
  if (!Number.isFinite(location.x) || !Number.isFinite(location.y))
    throw new Error('Combat environment requires finite encounter coordinates.');

  const worldX = clamp(Math.floor(location.x), 0, mapSize - 1);
  const worldY = clamp(Math.floor(location.y), 0, mapSize - 1);
  const tile = findWorldTileAt(tiles, worldX, worldY, mapSize);
  const ground = tileEnvironment(tile, tiles, mapSize);
  const neighbor = findNeighborInfluence(ground, tiles, worldX, worldY, mapSize);
  // Points from the party to the enemy, whatever tile the battle was placed on. If both stand on
  // the same spot, the approach falls back to east.
  const [dx, dy] = [entity.x - party.x, entity.y - party.y];
  const distance = Math.hypot(dx, dy);
  // The tile's land is spread first so that the encounter's own fields win. Road direction and
  // neighbour are absent, not undefined, when there are none.
  return {
    ...ground,
    worldX,
    worldY,
    onRoad: tile?.type === 'ROAD',
    ...getTileRoadDirection(tile),
    approachX: distance > 0 ? dx / distance : 1,
    approachY: distance > 0 ? dy / distance : 0,
    ...(neighbor && { neighbor }),
  };
}

/**
 * Wooded plains go by the name of forest. A ground without a name in the table is shown by its raw
 * id.
 */
function groundName({ groundType, vegetation }: { readonly groundType: string; readonly vegetation: string }): string {
  const shown = vegetation === 'FOREST' && groundType === 'PLAINS' ? 'FOREST' : groundType;
  return context.groundNames[shown as Ground] ?? shown;
}

/** One line for the encounter dialog: 寒地 · 雪原 · 林地 · 丘陵 · 道路. */
export function formatCombatEnvironmentLabel(environment: CombatEnvironment): string {
  const { climate, groundType, vegetation, relief, onRoad, neighbor } = environment;
  // Forest ground and wooded plains are already named as forest, so naming the woods again would
  // repeat the word.
  const hasWoodsOfNote = vegetation === 'FOREST' && groundType !== 'FOREST' && groundType !== 'PLAINS';
  // Parts that don't apply come out false or undefined and are filtered out, so no stray
  // separators are left.
  return [
    context.climateNames[climate],
    groundName(environment),
    hasWoodsOfNote && context.groundNames.FOREST,
    relief !== 'FLAT' && groundType !== 'MOUNTAIN' && context.reliefNames[relief],
    onRoad && context.road,
    neighbor && context.neighbor.replace('{terrain}', groundName(neighbor)),
  ]
    .filter(Boolean)
    .join(context.separator);
}

/** Never 0. It isn't one of the battle's recorded draws, because the battle's state holds the seed. */
export const rollCombatTerrainSeed = (random: () => number = Math.random): number =>
  Math.floor(random() * context.terrainSeedMaximum) + 1;
