import type { ItemInstance } from '../../data/items/types';

export type StrongholdRank = 'OUTPOST' | 'FORT' | 'CASTLE' | 'STRONGHOLD';

/** Only an active stronghold works: it earns, strengthens the band and can be raided. */
export type StrongholdStatus = 'CONTESTED' | 'ACTIVE' | 'UPGRADING' | 'UNDER_SIEGE' | 'RELOCATING';

export type RaidPhase = 'NONE' | 'WARNING' | 'MARCHING' | 'RAIDING' | 'RAIDED';

/** The contracts in which the band defends a stronghold: when it is new, when it is extended, and when it is besieged. */
export type StrongholdDefense = 'FOUNDATION_DEFENSE' | 'UPGRADE_DEFENSE' | 'RAID_DEFENSE';
export type StrongholdAction = StrongholdDefense | 'PATROL' | 'CARAVAN' | 'RAID_ASSAULT' | 'GARRISON_GUARD';

/** The band's base on the world map. */
export interface Stronghold {
  readonly id: string;
  readonly name: string;
  readonly x: number;
  readonly y: number;
  readonly rank: StrongholdRank;
  /** The rank as a number, from 1. */
  readonly level: number;
  /** What it becomes once its extension is defended. */
  readonly pendingRank: StrongholdRank | null;
  readonly status: StrongholdStatus;
  readonly underSiege: boolean;

  readonly establishedDay: number;
  readonly lastVisitedDay?: number;
  /** The last day on which it was seen at work. */
  readonly lastYieldDay: number;
  readonly lastEconomyDay: number;

  readonly buildingLevels: Readonly<Record<string, number>>;
  /** 1 to 100. */
  readonly integrity: number;
  /** Members stationed here. */
  readonly garrison: number;
  readonly storageInventory: readonly ItemInstance[];
  readonly storedFood: number;
  readonly storedMedicine: number;
  readonly storedRepairSupplies: number;

  readonly roadLevel: number;
  readonly linkedCityIds: readonly string[];
  /** Caravans are under way to them. */
  readonly pendingCaravanCityIds: readonly string[];
  /** Their roads were lost when the stronghold moved. */
  readonly interruptedLinkedCityIds: readonly string[];

  /** No raid is announced before this day. */
  readonly nextRaidDay: number;
  readonly raidPhase: RaidPhase;
  readonly raidSourceCampId?: string;
  readonly raidEntityId?: string;
  readonly raidWarningDay?: number;
  readonly raidDepartureDay?: number;
  /** The day on which the looting ends. */
  readonly raidDeadlineDay?: number;
  /** The day on which a looted stronghold has recovered by itself. */
  readonly raidedUntilDay?: number;
  /** The guard lost in this raid and comes back only after it. */
  readonly raidDefenderDefeated: boolean;
  readonly guardEntityId?: string;
  readonly guardRespawnDay?: number;

  readonly relocationTargetX?: number;
  readonly relocationTargetY?: number;
  readonly relocationStartedDay?: number;
  readonly relocationCompleteDay?: number;
  readonly relocationDistance?: number;
}
