/*
 * Turns the stored map into typed tiles, cities, contracts, parties and camps. Coordinates pass
 * through `place`, which clamps them to the current map, so its size has to be set before anything
 * here is read. The kind of a party or camp is checked against the tables of the running game, and
 * one that isn't found there is refused or, for a boss camp, replaced. Most readers are plain
 * records; `entity` adds a missing home afterwards, and `camp` first chooses between the readers
 * for boss camps and ordinary ones.
 */
import { enemyCompositions, type EnemyCompositionUnit } from '../../combat/setup/compositions';
import type { AiType, CampChampion } from '../../combat/types';
import { keepRecord } from '../../data/sameRecord';
import { isRecord } from '../../platform/saveSlots';
import type { RouteId } from '../../world/campaign/types';
import { bossCampById, campKinds } from '../../world/sim/camps';
import { minds } from '../../world/sim/entityAi';
import { clampWorldCoord } from '../../world/sim/places';
import type { RaidPhase, StrongholdAction, StrongholdDefense } from '../../world/stronghold/types';
import type {
  Camp,
  CampRegion,
  City,
  CityState,
  CityType,
  Climate,
  MapPoint,
  Quest,
  Relief,
  RoadDirection,
  TileEnvironment,
  Vegetation,
  WorldEntity,
  WorldTile,
} from '../../world/types';
import {
  amount,
  count,
  day,
  every,
  factor,
  filled,
  flag,
  idIn,
  list,
  needed,
  nullable,
  number,
  oneOf,
  or,
  passing,
  record,
  seed,
  some,
  text,
  texts,
  whole,
  type Fields,
  type Reader,
} from './fields';
import { item, person } from './people';

/* Readers for the map in a save: tiles, cities, contracts, parties and camps. */

const somewhere = number(-1e4, 1e4);

/** In older versions parties could walk over the edge of the map, so coordinates are moved back onto it. */
export const place: Reader<number> = (stored) => {
  // A number beyond 10000 either way is refused as damaged rather than moved to the edge. What is
  // left is clamped: a coordinate equal to the size of the map ends 0.001 below it.
  const coordinate = somewhere(stored);
  return coordinate === undefined ? undefined : clampWorldCoord(coordinate);
};

/** Longer names first: the last is part of the others. */
const formerNames = [
  ['黄巾余党', '游荡乱军'],
  ['太平道信徒', '方术邪徒'],
  ['太平道妖人', '方术邪徒'],
  ['太平道', '方术邪徒'],
] as const;

/** A text that may contain former names of enemies. They are replaced by the present ones. */
const naming: Reader<string> = (stored) =>
  text(stored) && formerNames.reduce((now, [former, name]) => now.replaceAll(former, name), stored as string);
const name: Reader<string> = (stored) => naming(filled(stored)?.trim());

const point = record<MapPoint>({ x: needed(place), y: needed(place) });

// Land

const environment = record<TileEnvironment>({
  version: needed(count),
  biome: needed(text),
  climate: needed(oneOf<Climate>({ COLD: 0, TEMPERATE: 0, WET: 0, ARID: 0 })),
  groundType: needed(text),
  vegetation: needed(oneOf<Vegetation>({ OPEN: 0, FOREST: 0 })),
  relief: needed(oneOf<Relief>({ FLAT: 0, HILLS: 0, MOUNTAIN: 0 })),
  elevation: needed(amount),
  moisture: needed(amount),
  legacy: flag,
  inferred: flag,
});

const direction = oneOf<RoadDirection>({
  north: 0,
  northEast: 0,
  east: 0,
  southEast: 0,
  south: 0,
  southWest: 0,
  west: 0,
  northWest: 0,
});

/**
 * Only the coordinates are needed. `readSave` takes the tiles with `every`, so one tile without
 * them costs the whole save, while a damaged environment is just left out.
 */
export const tile = record<WorldTile>({
  x: needed(place),
  y: needed(place),
  type: or(text, 'PLAINS'),
  height: or(whole(0, 9), 0),
  explored: or(flag, false),
  environment,
  roadConnections: list(direction),
  territoryCityId: text,
  worldGeneration: record<NonNullable<WorldTile['worldGeneration']>>({ version: needed(count), seed: needed(seed) }),
});

// Contracts

export const routeId = oneOf<RouteId>({ QIN: 0, FEUDATORY: 0, SELF: 0 });
/**
 * A contract may have only these three actions; a party may have four more, added in
 * `entityFields`.
 */
const defense = { FOUNDATION_DEFENSE: 0, UPGRADE_DEFENSE: 0, RAID_DEFENSE: 0 } satisfies Record<StrongholdDefense, number>;

/**
 * A contract needs only its id and a known type. Title, description and hints go through `naming`,
 * and a new text of that sort should too, or old saves would show the former names.
 */
export const quest = record<Quest>({
  id: needed(text),
  type: needed(oneOf<Quest['type']>({ HUNT: 0, PATROL: 0, DELIVERY: 0, SIEGE: 0, ESCORT: 0 })),
  title: or(naming, '委托'),
  description: or(naming, ''),
  difficulty: or(whole(1, 3), 1),
  rewardGold: or(count, 0),
  rewardReputation: amount,
  rewardItem: nullable(item),
  rewardAccessory: nullable(item),
  isCompleted: or(flag, false),
  daysLeft: or(number(0, 1e6), 7),
  requiredReputation: amount,
  sourceCityId: text,
  issuerNationId: text,
  enemyNationId: text,
  targetEntityId: text,
  targetEntityName: naming,
  targetEnemyType: text,
  targetWorldAIType: text,
  targetCityId: text,
  targetCityName: text,
  targetCampId: text,
  questGroup: oneOf<NonNullable<Quest['questGroup']>>({ STANDARD: 0, MAJOR_EVENT: 0, FINALE: 0, STRONGHOLD: 0 }),
  routeId,
  majorEventId: text,
  finaleStageId: text,
  autoTurnInOnComplete: flag,
  noDeadline: flag,
  strongholdId: text,
  strongholdAction: oneOf<StrongholdDefense>(defense),
  rewardInfluence: amount,
  rewardQinProgress: amount,
  checkpointType: oneOf<NonNullable<Quest['checkpointType']>>({ BREAKPOINT: 0, FINAL_BOSS: 0 }),
  preparationHint: naming,
  failureConsequence: naming,
  failureInfluenceLoss: amount,
  failureQinProgressDelta: amount,
  failureDaysPenalty: amount,
  failureStrongholdIntegrityLoss: amount,
  siegeTier: whole(0, 99),
  siegeEnemyType: text,
  siegeAllyType: text,
  siegeCommanderName: text,
  siegeCaptureCity: flag,
  siegeCaptureNationId: text,
  siegeDefenderRouteId: routeId,
  patrolArrived: flag,
  patrolTargetX: place,
  patrolTargetY: place,
  patrolTargetName: naming,
  patrolRadius: number(0, 999),
  patrolKillsRequired: whole(1, 999),
  patrolKillsDone: whole(0, 999),
});

// Cities

/** Fields that older saves lack. They are worked out from the rest of the city. */
type LateField =
  | 'faction'
  | 'state'
  | 'biome'
  | 'facilities'
  | 'recruits'
  | 'market'
  | 'quests'
  | 'lastMarketRefreshDay'
  | 'lastRecruitRefreshDay'
  | 'lastQuestRefreshDay'
  | 'priceModifier';
/**
 * The late fields are optional here and stay undefined when missing, so that later code can tell a
 * city whose market was never saved from one whose market is empty. They have to be filled in
 * before it can serve as a `City`.
 */
export type SavedCity = Omit<City, LateField> & Partial<Pick<City, LateField>>;

export const cityState = oneOf<CityState>({ NORMAL: 0, WAR: 0, FAMINE: 0, PROSPEROUS: 0 });

/**
 * Only id, name and place are needed, and as with the tiles one city without them fails the save.
 * A damaged recruit, item or contract costs only itself.
 */
export const city = record<SavedCity>({
  id: needed(text),
  name: needed(text),
  x: needed(place),
  y: needed(place),
  type: or(oneOf<CityType>({ VILLAGE: 0, TOWN: 0, CAPITAL: 0 }), 'TOWN'),
  originalNationId: text,
  isNationCapital: flag,
  faction: text,
  state: cityState,
  biome: text,
  facilities: texts,
  recruits: list(person),
  market: list(item),
  quests: list(quest),
  lastMarketRefreshDay: day,
  lastRecruitRefreshDay: day,
  lastQuestRefreshDay: day,
  priceModifier: factor,
  appliedWorldOutcomeIds: texts,
  campaignCityEffect: record<NonNullable<City['campaignCityEffect']>>({
    state: needed(cityState),
    untilDay: needed(day),
    sourceId: needed(text),
  }),
});

// Parties and camps

const faction = oneOf({ HOSTILE: 0, NEUTRAL: 0, ALLY: 0 });
/** The target of a contract may have the type QUEST_TARGET, for which there is no composition. */
const enemyType: Reader<string> = (stored) => oneOf({ QUEST_TARGET: 0 })(stored) ?? idIn(enemyCompositions)(stored);
/**
 * Either table will do. A key removed from both makes the saved parties and ordinary camps of that
 * kind disappear on loading.
 */
const worldAIType: Reader<string> = (stored) => oneOf(minds)(stored) ?? idIn(campKinds)(stored);

const radius = number(0, 999);
const raidPhase = { NONE: 0, WARNING: 0, MARCHING: 0, RAIDING: 0, RAIDED: 0 } satisfies Record<RaidPhase, number>;
export const phaseOfRaid = oneOf<RaidPhase>(raidPhase);

/**
 * A party that lacks one of the needed fields is dropped alone, as `readSave` takes the parties
 * with `list`. An unreadable target becomes null, whereas a missing home stays undefined for
 * `entity` to fill.
 */
const entityFields = record<WorldEntity>({
  id: needed(filled),
  name: needed(name),
  type: needed(enemyType),
  faction: needed(faction),
  x: needed(place),
  y: needed(place),
  targetX: or(nullable(place), null),
  targetY: or(nullable(place), null),
  homeX: place,
  homeY: place,
  speed: factor,
  strength: number(0, 1e6),
  aiState: text,
  worldAIType: needed(worldAIType),
  alertRadius: radius,
  chaseRadius: radius,
  territoryRadius: radius,
  fleeThreshold: amount,
  wanderCooldown: number(0, 1e5),
  patrolPoints: list(point),
  patrolIndex: whole(0, 1e5),
  // a route with a damaged point is dropped, and found again later
  escortRoute: every(point),
  escortRouteIndex: whole(0, 1e5),
  targetEntityId: text,
  chaseOrigin: point,
  lastSeenPlayerPos: point,
  linkedCityId: text,
  destinationCityId: text,
  nationId: text,
  campId: text,
  isCampGuard: flag,
  isBossEntity: flag,
  bossId: text,
  bossCompositionKey: text,
  isQuestTarget: flag,
  forcedVariantId: text,
  combatEncounterKind: text,
  strongholdId: text,
  strongholdAction: oneOf<StrongholdAction>({ ...defense, PATROL: 0, CARAVAN: 0, RAID_ASSAULT: 0, GARRISON_GUARD: 0 }),
  strongholdRaidPhase: phaseOfRaid,
  strongholdRaidDifficulty: number(0, 999),
  strongholdRaidSourceCampId: text,
  strongholdCaravanPhase: oneOf({ OUTBOUND: 0, RETURNING: 0 }),
  strongholdRewardGold: count,
  strongholdRoadLevel: whole(0, 99),
  worldRaidProfileId: text,
  campaignEventId: text,
  campaignUntilDay: day,
  hideWorldMapLabel: flag,
  isGmTrailerMarker: flag,
  isGmTrailerSiegeEnemy: flag,
  raidDisengageUntilDay: day,
  pendingCombatEnvironment: passing,
  pendingCombatTerrainSeed: passing,
  pendingPlayerInitiated: passing,
});

/** A party without a home gets one at its present place. */
export const entity: Reader<WorldEntity> = (stored) => {
  const found = entityFields(stored);
  // x and y are already clamped here, so the new home lies on the map too. The axes are filled
  // separately, and `??` keeps a home at 0.
  return found && keepRecord<WorldEntity>(found, { ...found, homeX: found.homeX ?? found.x, homeY: found.homeY ?? found.y });
};

/**
 * A guard has no fallbacks, so one gap refuses it, and with it the champion that needs it. The
 * camp itself is kept.
 */
const guard = record<EnemyCompositionUnit>({
  enemyType: needed(text),
  tier: needed(whole(0, 99)),
  variantId: needed(text),
  variantWeight: needed(count),
  name: needed(text),
  bg: needed(text),
  aiType: needed(oneOf<AiType>({ BANDIT: 0, ARCHER: 0, SKIRMISHER: 0, BERSERKER: 0, ARMY: 0, TANK: 0, BEAST: 0, GHOST: 0 })),
  unitType: needed(text),
  aiConfig: needed(texts),
  perkIds: needed(texts),
});

const champion = record<CampChampion>({
  name: needed(text),
  composition: needed(guard),
  equipment: needed(item),
  extraPerkIds: or(texts, []),
  hpMultiplier: or(factor, 1),
  hitMultiplier: or(factor, 1),
  defenseMultiplier: or(factor, 1),
});

const region = oneOf<CampRegion>({ NORTH: 0, CENTRAL: 0, SOUTH: 0, DESERT: 0 });

/**
 * Serves as it stands for ordinary camps and as the base for boss camps, which replace some of the
 * readers. A field made needed here also has to be replaced there if old boss camps may lack it,
 * or they are lost.
 */
const campFields: Fields<Camp> = {
  id: needed(filled),
  x: needed(place),
  y: needed(place),
  entityType: needed(worldAIType),
  faction,
  isBoss: flag,
  bossName: name,
  namePool: needed(some(name)),
  templateIndex: whole(0, 999),
  bossCompositionKey: text,
  uniqueLootIds: texts,
  region: needed(region),
  maxAlive: or(whole(1, 999), 2),
  spawnCooldown: or(number(0, 1e5), 0),
  generation: count,
  currentAlive: or(whole(0, 999), 0),
  destroyed: or(flag, false),
  cleared: flag,
  lastSpawnDay: or(day, 0),
  clearRewardClaimed: flag,
  champion: nullable(champion),
  championDiscoveredDay: day,
};
const ordinaryCamp = record<Camp>(campFields);

/** Missing fields of a boss camp are taken from the tables. Older versions stored a beaten one as destroyed. */
const bossCamp: Reader<Camp> = (stored) => {
  const { id, destroyed } = stored as Partial<Camp>;
  const definition = bossCampById.get(id ?? '');
  return (
    definition &&
    record<Camp>({
      ...campFields,
      // This reader ignores what it is given, as do those for the limit and the cooldown: for a
      // boss camp these follow the present rules, whatever the save says.
      isBoss: () => true,
      entityType: or(worldAIType, 'BANDIT'),
      bossName: or(filled, definition.bossName),
      namePool: or(some(name), [definition.name]),
      bossCompositionKey: or(filled, definition.bossCompositionKey),
      uniqueLootIds: or(some(text), definition.uniqueLootIds),
      region: or(region, definition.region as CampRegion),
      maxAlive: () => 1,
      spawnCooldown: () => definition.spawnCooldown,
      destroyed: () => false,
      // A beaten camp from an older save, { destroyed: true }, comes out as destroyed false,
      // cleared true and its reward claimed. Saved again and reloaded it stays cleared, because
      // `cleared` is then true itself. A readable clearRewardClaimed in the save wins over the one
      // derived from `destroyed`.
      cleared: (cleared) => cleared === true || destroyed === true,
      clearRewardClaimed: or(flag, destroyed === true),
    })(stored)
  );
};

export const camp: Reader<Camp> = (stored) => {
  // Has to come first: reading `isBoss` from null would throw.
  if (!isRecord(stored)) return undefined;
  // The id alone is enough, so a boss camp saved without the mark is still read as one. Marked but
  // unknown, it goes to `bossCamp` as well and is refused there, for want of a definition, instead
  // of becoming an ordinary camp.
  return stored.isBoss === true || idIn(bossCampById)(stored.id) ? bossCamp(stored) : ordinaryCamp(stored);
};
