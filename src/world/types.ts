import type { CampChampion, CombatEnvironment } from '../combat/types';
import type { DifficultyId } from '../data/difficulty';
import type { GemInstance, ItemInstance } from '../data/items/types';
import type { Mercenary, PartyInventory } from '../people/types';

/** The player's war band. */
export interface Party {
  readonly x: number;
  readonly y: number;
  readonly targetX: number | null;
  readonly targetY: number | null;
  /** The calendar, with its fraction. */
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

  readonly shownTips?: readonly string[];
  readonly eventState?: { readonly activeEvent: { readonly id: string } | null };
}

/** A contract; only one is open at a time. */
export interface Quest {
  readonly id: string;
  readonly type: string;
  readonly title?: string;
  readonly difficulty?: number;
  readonly isCompleted?: boolean;
  readonly questGroup?: string;
  readonly routeId?: 'QIN' | 'FEUDATORY' | 'SELF';
  readonly finaleStageId?: string;
  readonly targetEntityId?: string;
  readonly targetEntityName?: string;
  readonly targetCityId?: string;
  readonly targetCityName?: string;
  readonly targetCampId?: string;
  readonly sourceCityId?: string;
  readonly rewardGold?: number;
  readonly rewardReputation?: number;
  readonly autoTurnInOnComplete?: boolean;
  readonly siegeTier?: number;
  readonly siegeEnemyType?: string;
  readonly siegeCommanderName?: string;
  readonly siegeCaptureCity?: boolean;
  readonly patrolArrived?: boolean;
  readonly patrolTargetX?: number;
  readonly patrolTargetY?: number;
  readonly patrolRadius?: number;
  readonly patrolKillsRequired?: number;
  readonly patrolKillsDone?: number;
}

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

export interface WorldTile {
  readonly x: number;
  readonly y: number;
  readonly type: string;
  readonly height: number;
  readonly explored: boolean;
  readonly environment?: TileEnvironment;
  readonly roadConnections?: readonly string[];
  readonly territoryCityId?: string;
  /** Only on the first tile. */
  readonly worldGeneration?: { readonly version: number; readonly seed: number };
}

export interface City {
  readonly id: string;
  readonly name: string;
  readonly x: number;
  readonly y: number;
  readonly type: 'VILLAGE' | 'TOWN' | 'CAPITAL';
  readonly market?: readonly ItemInstance[];
  readonly recruits?: readonly Mercenary[];
}

/** A party on the world map, other than the player's. */
export interface WorldEntity {
  readonly id: string;
  readonly name: string;
  readonly type: string;
  readonly faction?: string;
  readonly x: number;
  readonly y: number;
  readonly speed?: number;
  readonly aiState?: string;
  readonly worldAIType?: string;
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
  readonly strongholdAction?: string;
  readonly strongholdRaidPhase?: string;
  readonly strongholdRaidDifficulty?: number;
  readonly worldRaidProfileId?: string;
  readonly campaignEventId?: string;
  readonly isGmTrailerMarker?: boolean;
  readonly isGmTrailerSiegeEnemy?: boolean;
  readonly raidDisengageUntilDay?: number;
  readonly pendingCombatEnvironment?: CombatEnvironment;
  readonly pendingCombatTerrainSeed?: number;
  readonly pendingPlayerInitiated?: boolean;
}

export interface Camp {
  readonly id: string;
  readonly x: number;
  readonly y: number;
  readonly entityType: string;
  readonly faction?: string;
  readonly isBoss?: boolean;
  readonly bossCompositionKey?: string;
  readonly uniqueLootIds?: readonly string[];
  readonly currentAlive?: number;
  readonly destroyed?: boolean;
  readonly cleared?: boolean;
  readonly lastSpawnDay?: number;
  readonly clearRewardClaimed?: boolean;
  readonly champion?: CampChampion | null;
  readonly championDiscoveredDay?: number;
}
