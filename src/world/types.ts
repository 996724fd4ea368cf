import type { CampChampion, CombatEnvironment } from '../combat/types';
import type { DifficultyId } from '../data/difficulty';
import type { cityTypes } from '../data/items/fields';
import type { GemInstance, ItemInstance } from '../data/items/types';
import type { EventState } from '../events/types';
import type { Mercenary, PartyInventory } from '../people/types';
import type { CampaignState, RouteId } from './campaign/types';
import type { QuestType } from './gen/contractTables';
import type { CrisisManager } from './sim/crisisTypes';
import type { RaidPhase, StrongholdAction, StrongholdDefense } from './stronghold/types';

/** The player's war band. */
export interface Party {
  readonly x: number;
  readonly y: number;
  readonly targetX: number | null;
  readonly targetY: number | null;
  /** Days since the start of the game, which is day 1; the fraction is the time of day. */
  readonly day: number;
  readonly gold: number;
  readonly food: number;
  readonly medicine: number;
  readonly repairSupplies: number;
  readonly reputation: number;
  readonly moraleModifier: number;

  readonly mercenaries: readonly Mercenary[];
  readonly inventory: PartyInventory;
  readonly inventoryUpgradeLevel?: number;
  readonly inventoryRepairQueueItemIds?: readonly string[];
  readonly unlockedBlueprintIds?: readonly string[];
  readonly discoveredAffixIds?: readonly string[];
  /** By blueprint: the seed from which its forgings are drawn, and how many there were. */
  readonly forgeRecipeSeeds?: Readonly<Record<string, number>>;
  readonly forgeRecipeCounts?: Readonly<Record<string, number>>;
  readonly gemMaterialCounts: Readonly<Record<string, number>>;
  readonly gemInventory: readonly GemInstance[];
  readonly discoveredGemRecipeKeys: readonly string[];
  readonly gemSocketMigrationVersion?: number;

  readonly activeQuest: Quest | null;
  readonly difficulty: DifficultyId;
  readonly originId?: string;
  readonly originName?: string;
  readonly maxRosterSize?: number;
  readonly maxDeploySize?: number;
  /** Absent: every background may be recruited. */
  readonly maxRecruitTier?: number;
  readonly protagonistDeath?: boolean;
  readonly protagonistId?: string;

  readonly battleXpMultiplier?: number;
  readonly recruitCostMultiplier?: number;
  readonly marketBuyPriceMultiplier?: number;
  readonly marketSellPriceMultiplier?: number;
  readonly worldMoveSpeedMultiplier?: number;
  readonly dailyFoodConsumptionMultiplier?: number;
  readonly moraleGainMultiplier?: number;

  /** Whole days: haggling and cooking ahead succeed once a day. */
  readonly lastBargainDay?: number;
  readonly lastMealPreparedDay?: number;

  readonly shownTips?: readonly string[];
  readonly nationState: NationState;
  readonly campaignState: CampaignState;
  readonly crisisManager: CrisisManager;
  readonly ambitionState: AmbitionState;
  readonly eventState: EventState;
}

/** The band's current goal, and the deeds that goals count. */
export interface AmbitionState {
  readonly currentAmbition: {
    readonly id: string;
    readonly name: string;
    readonly description: string;
    readonly type: string;
    readonly reputationReward: number;
    readonly goldReward: number;
  } | null;
  readonly completedIds: readonly string[];
  readonly lastCancelledIds: readonly string[];
  readonly nextSelectionDay: number;
  readonly noAmbitionUntilDay: number;
  readonly totalCompleted: number;
  readonly battlesWon: number;
  readonly citiesVisited: readonly string[];
  /** How often in a row each ambition was available but not offered. */
  readonly pityCounters: Readonly<Record<string, number>>;
  readonly contractsCompleted: number;
  readonly campsDestroyed: number;
}

/** A contract of a city's board; the band holds one at a time. */
export interface Quest {
  readonly id: string;
  readonly type: QuestType;
  readonly title: string;
  readonly description: string;
  /** 1 to 3. */
  readonly difficulty: number;
  readonly rewardGold: number;
  readonly rewardReputation?: number;
  readonly rewardItem?: ItemInstance | null;
  readonly rewardAccessory?: ItemInstance | null;
  readonly isCompleted: boolean;
  readonly daysLeft: number;
  /** The least reputation with which a band can take it. */
  readonly requiredReputation?: number;

  readonly sourceCityId?: string;
  /** The nation whose relation to the band improves with it. */
  readonly issuerNationId?: string;
  readonly enemyNationId?: string;
  readonly targetEntityId?: string;
  readonly targetEntityName?: string;
  readonly targetEnemyType?: string;
  readonly targetWorldAIType?: string;
  readonly targetCityId?: string;
  readonly targetCityName?: string;
  readonly targetCampId?: string;

  /** Absent means STANDARD: a city's ordinary contract. */
  readonly questGroup?: 'STANDARD' | 'MAJOR_EVENT' | 'FINALE' | 'STRONGHOLD';
  readonly routeId?: RouteId;
  readonly majorEventId?: string;
  readonly finaleStageId?: string;
  readonly autoTurnInOnComplete?: boolean;
  /** It never expires, whatever `daysLeft` says. */
  readonly noDeadline?: boolean;
  readonly strongholdId?: string;
  readonly strongholdAction?: StrongholdDefense;
  readonly rewardInfluence?: number;
  readonly rewardQinProgress?: number;
  /** The finale's hard fights. */
  readonly checkpointType?: 'BREAKPOINT' | 'FINAL_BOSS';
  readonly preparationHint?: string;
  readonly failureConsequence?: string;
  readonly failureInfluenceLoss?: number;
  readonly failureQinProgressDelta?: number;
  readonly failureDaysPenalty?: number;
  readonly failureStrongholdIntegrityLoss?: number;

  readonly siegeTier?: number;
  readonly siegeEnemyType?: string;
  readonly siegeAllyType?: string;
  readonly siegeCommanderName?: string;
  readonly siegeCaptureCity?: boolean;
  readonly siegeCaptureNationId?: string;
  readonly siegeDefenderRouteId?: RouteId;

  readonly patrolArrived?: boolean;
  readonly patrolTargetX?: number;
  readonly patrolTargetY?: number;
  readonly patrolTargetName?: string;
  readonly patrolRadius?: number;
  readonly patrolKillsRequired?: number;
  readonly patrolKillsDone?: number;
}

/** As much of a contract as the battle of a siege needs. */
export type SiegeOrder = Pick<Quest, 'id'> & Partial<Quest>;

export type Climate = 'COLD' | 'TEMPERATE' | 'WET' | 'ARID';
export type Vegetation = 'OPEN' | 'FOREST';
export type Relief = 'FLAT' | 'HILLS' | 'MOUNTAIN';

export interface TileEnvironment {
  readonly version: number;
  readonly biome: string;
  readonly climate: Climate;
  readonly groundType: string;
  readonly vegetation: Vegetation;
  readonly relief: Relief;
  readonly elevation: number;
  readonly moisture: number;
  readonly legacy?: boolean;
  readonly inferred?: boolean;
}

export type RoadDirection = 'north' | 'northEast' | 'east' | 'southEast' | 'south' | 'southWest' | 'west' | 'northWest';

export interface WorldTile {
  readonly x: number;
  readonly y: number;
  /** PLAINS, FOREST, MOUNTAIN, SWAMP, SNOW, DESERT, ROAD or CITY; RUINS only in old saves. */
  readonly type: string;
  /** 0 to 3. */
  readonly height: number;
  readonly explored: boolean;
  readonly environment?: TileEnvironment;
  /** Where roads leave the tile, clockwise from the north. */
  readonly roadConnections?: readonly RoadDirection[];
  /** The nearest city. */
  readonly territoryCityId?: string;
  /** Only on the first tile. */
  readonly worldGeneration?: { readonly version: number; readonly seed: number };
}

export type CityState = 'NORMAL' | 'WAR' | 'FAMINE' | 'PROSPEROUS';

export type CityType = (typeof cityTypes)[number];

export interface City {
  readonly id: string;
  readonly name: string;
  readonly x: number;
  readonly y: number;
  readonly type: CityType;
  /** The nation that it belonged to at first; absent in worlds without nations. */
  readonly originalNationId?: string;
  readonly isNationCapital?: boolean;
  /** Who holds it today: a nation, SELF, or a local power. */
  readonly faction: string;
  readonly state: CityState;
  readonly biome: string;
  readonly facilities: readonly string[];
  readonly recruits: readonly Mercenary[];
  readonly market: readonly ItemInstance[];
  readonly quests: readonly Quest[];
  readonly lastMarketRefreshDay: number;
  readonly lastRecruitRefreshDay: number;
  readonly lastQuestRefreshDay: number;
  readonly priceModifier: number;
  /** Major events that have already changed it. */
  readonly appliedWorldOutcomeIds?: readonly string[];
  /** The state that the last of them gives it until `untilDay`. */
  readonly campaignCityEffect?: {
    readonly state: CityState;
    readonly untilDay: number;
    readonly sourceId: string;
  };
}

/** Where the seven nations lie: as in history, or shuffled. */
export type WorldLayoutId = 'CLASSIC' | 'RANDOM';

export interface GeneratedWorld {
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
  readonly seed: number;
}

/** The world that a new game offers and, once accepted, plays. */
export interface PreviewWorld extends GeneratedWorld {
  readonly layout: WorldLayoutId;
  /** Tiles a side. */
  readonly size: number;
}

/** How the nations see the band. */
export interface NationState {
  readonly version: number;
  readonly layout: WorldLayoutId;
  /** From -100 to 100; absent: 0. */
  readonly relations: Readonly<Record<string, number>>;
  readonly lastHostileDays: Readonly<Record<string, number>>;
  readonly lastRecoveryDay: number;
  readonly settledQuestIds: readonly string[];
  /** Wars that the band joined, over or not. */
  readonly wars: readonly NationWar[];
}

export interface NationWar {
  /** A major event, or `finale-` and a route. */
  readonly eventId: string;
  readonly nationId: string;
}

/** A point between tiles; whole numbers are the middles of tiles. */
export interface MapPoint {
  readonly x: number;
  readonly y: number;
}

/** What the player must read before time goes on. */
export interface Announcement {
  readonly title: string;
  readonly description: string;
  /** Either of the two may be empty. */
  readonly effectSummary: string;
  readonly hint: string;
}

/** A party on the world map, other than the player's. */
export interface WorldEntity {
  readonly id: string;
  readonly name: string;
  readonly type: string;
  readonly faction?: string;
  readonly x: number;
  readonly y: number;
  readonly targetX?: number | null;
  readonly targetY?: number | null;
  readonly homeX?: number;
  readonly homeY?: number;
  readonly speed?: number;
  readonly strength?: number;
  readonly aiState?: string;
  readonly worldAIType?: string;
  /** In tiles: how far it sees, how far it follows, and how far from its home it hunts. */
  readonly alertRadius?: number;
  readonly chaseRadius?: number;
  readonly territoryRadius?: number;
  readonly fleeThreshold?: number;
  readonly wanderCooldown?: number;
  readonly patrolPoints?: readonly MapPoint[];
  readonly patrolIndex?: number;
  readonly escortRoute?: readonly MapPoint[];
  readonly escortRouteIndex?: number;
  /** The party that it chases; absent while it chases the band. */
  readonly targetEntityId?: string;
  /** Where its chase of the band began. */
  readonly chaseOrigin?: MapPoint;
  readonly lastSeenPlayerPos?: MapPoint;
  readonly linkedCityId?: string;
  readonly destinationCityId?: string;
  readonly nationId?: string;
  readonly campId?: string;
  readonly isCampGuard?: boolean;
  readonly isBossEntity?: boolean;
  readonly bossId?: string;
  readonly bossCompositionKey?: string;
  readonly isQuestTarget?: boolean;
  readonly forcedVariantId?: string;
  readonly combatEncounterKind?: string;
  readonly strongholdId?: string;
  readonly strongholdAction?: StrongholdAction;
  readonly strongholdRaidPhase?: RaidPhase;
  readonly strongholdRaidDifficulty?: number;
  readonly strongholdRaidSourceCampId?: string;
  readonly strongholdCaravanPhase?: 'OUTBOUND' | 'RETURNING';
  /** For a stronghold's caravan: the gold that it will bring home, and the level of its road when it left. */
  readonly strongholdRewardGold?: number;
  readonly strongholdRoadLevel?: number;
  readonly worldRaidProfileId?: string;
  readonly campaignEventId?: string;
  /** Reinforcements go home on this day. */
  readonly campaignUntilDay?: number;
  readonly hideWorldMapLabel?: boolean;
  readonly isGmTrailerMarker?: boolean;
  readonly isGmTrailerSiegeEnemy?: boolean;
  readonly raidDisengageUntilDay?: number;
  readonly pendingCombatEnvironment?: CombatEnvironment;
  readonly pendingCombatTerrainSeed?: number;
  readonly pendingPlayerInitiated?: boolean;
}

export type CampRegion = 'NORTH' | 'CENTRAL' | 'SOUTH' | 'DESERT';

export interface Camp {
  readonly id: string;
  readonly x: number;
  readonly y: number;
  readonly entityType: string;
  readonly faction?: string;
  readonly isBoss?: boolean;
  readonly bossName?: string;
  readonly namePool?: readonly string[];
  /** Its place in `campTemplates`; boss camps have none. */
  readonly templateIndex?: number;
  readonly bossCompositionKey?: string;
  readonly uniqueLootIds?: readonly string[];
  readonly region?: CampRegion;
  /** How many parties it may have on the map at once, and the days between two of them. */
  readonly maxAlive?: number;
  readonly spawnCooldown?: number;
  /** How often it has moved. */
  readonly generation?: number;
  readonly currentAlive?: number;
  readonly destroyed?: boolean;
  readonly cleared?: boolean;
  readonly lastSpawnDay?: number;
  readonly clearRewardClaimed?: boolean;
  readonly champion?: CampChampion | null;
  readonly championDiscoveredDay?: number;
}
