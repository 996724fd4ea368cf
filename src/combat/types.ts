import type { DifficultyId } from '../data/difficulty';
import type { ItemInstance } from '../data/items/types';
import type { Mercenary, MoraleState, Stats } from '../people/types';
import type { TileEnvironment } from '../world/types';
import type { EnemyCompositionUnit } from './setup/compositions';
import type { BloodState } from './engine/blood';
import type { CombatHitRandomState } from './rules/hitRoll';

export interface Hex {
  readonly q: number;
  readonly r: number;
}

export type Team = 'PLAYER' | 'ENEMY';
export type EncounterKind = 'ROAMING' | 'CAMP' | 'BOSS_CAMP' | 'SIEGE';
export type HitLocation = 'HEAD' | 'BODY';
export type DamageTag = 'CUT' | 'PIERCE' | 'BLUNT';

/** One battle. Every change is a new record; the battle's store is the only writer. */
export interface CombatState {
  /** Both sides, the fallen and the escaped too. */
  readonly units: readonly CombatUnit[];
  readonly turnOrder: readonly string[];
  /** The order by initiative before this round's waits moved units. */
  readonly baseTurnOrder?: readonly string[];
  readonly currentUnitIndex: number;
  readonly round: number;
  /** Newest first. */
  readonly combatLog: readonly string[];
  readonly terrainType: string;
  readonly environment?: CombatEnvironment;
  readonly difficulty: DifficultyId;
  readonly terrainSeed?: number;
  /** By hex key "q,r". */
  readonly terrainGrid?: TerrainGrid;
  readonly encounterKind?: EncounterKind;
  readonly campEntityType?: string;
  readonly campId?: string;
  readonly factionTactics?: string;
  readonly siege?: SiegeScenario;
  readonly exploredHexes?: readonly string[];
  readonly hitRandomState?: CombatHitRandomState;
  readonly blood?: BloodState;
  readonly pendingSurroundMoraleEvents?: readonly SurroundMoraleEvent[];

  // The course of the battle
  /** An automatic step (stun, panic, flight) plays this turn instead of the player. Cleared when the turn changes. */
  readonly automaticTurn?: boolean;
  /** The player ordered the general retreat; it can't be taken back. */
  readonly retreatAllActive?: boolean;
  /** The whole enemy side flees, and the player hasn't answered yet whether to chase. No turn goes on before he has. */
  readonly routChoicePending?: boolean;
  readonly routAnnounced?: boolean;
  readonly commanderDeathHandled?: boolean;
  /** Set once; from then on nobody acts and nothing is judged any more. */
  readonly outcome?: BattleOutcome;
}

export interface BattleOutcome {
  readonly victory: boolean;
  readonly isRetreat: boolean;
}

export type TerrainGrid = ReadonlyMap<string, CombatTerrainCell>;

/** One hex: its ground and perhaps an object on it. `type` and `height` are what counts for the rules, the object included. */
export interface CombatTerrainCell {
  readonly type: string;
  readonly height: number;
  readonly groundType: string;
  readonly groundLogicType?: string;
  readonly groundHeight: number;
  readonly objectType?: string;
  readonly objectLayerId?: string;
  readonly multiHexObjectId?: string;
  readonly objectScaleMultiplier?: number;
  readonly objectOffsetXPx?: number;
  readonly objectOffsetYPx?: number;
  readonly objectRotationDeg?: number;
}

/** A person in battle. A flag that is absent is off, a count that is absent is 0. */
export interface CombatUnit extends Mercenary {
  // Side, kind and control
  readonly team: Team;
  readonly aiType?: AiType;
  readonly unitType?: string;
  readonly aiConfig?: readonly string[];
  readonly spawnTier?: number;
  readonly isBossUnit?: boolean;
  readonly isChampion?: boolean;
  readonly championEquipmentLoot?: ItemInstance;
  readonly isAiControlled?: boolean;
  readonly isScenarioUnit?: boolean;
  readonly isCombatStructure?: boolean;
  /** Only `false` takes a unit out of the count that decides victory. */
  readonly countsForTeamRout?: boolean;
  readonly combatRole?: CombatRole;
  readonly linkedScenarioUnitId?: string;
  readonly combatStructureDamageMult?: number;
  readonly combatFootprintOffsets?: readonly Hex[];
  readonly combatImpassableOffsets?: readonly Hex[];
  readonly siegeReserveUntilGateBreached?: boolean;

  // Position and the turn's resources
  readonly combatPos: Hex;
  readonly currentAP: number;
  readonly movedThisTurn?: boolean;
  readonly waitCount?: number;
  readonly freeSwapUsed?: boolean;
  readonly hasUsedFreeAttack?: boolean;
  readonly crossbowLoaded?: boolean;
  readonly surroundMaxAdjacentEnemiesThisRound?: number;

  // Stances and statuses. A new one has to be ended in one of these functions:
  // - at the start of a round, for all units: `clearRoundFlags`, `beginRound`; `tickQingqiuStatuses` for charms and bonds
  // - whenever its unit gets the turn, also again after a wait: `giveTurn`; `openTurn` for what may cost the unit its turn
  // - at the start of the unit's turn, once a round: `beginTurn`; `bleedAtTurnStart`, which stores the round it ran in
  // - at the end of the unit's turn: `passTurn`
  readonly isShieldWall?: boolean;
  readonly isHalberdWall?: boolean;
  readonly isRiposte?: boolean;
  readonly isDead?: boolean;
  readonly hasEscaped?: boolean;
  readonly killedBy?: string;
  readonly fatalInjuryContext?: FatalInjuryContext;
  readonly corpseRemoved?: boolean;
  readonly decapitated?: boolean;
  readonly bleedingEffects?: readonly BleedEffect[];
  readonly bleedingProcessedRound?: number;
  readonly nettedTurns?: number;
  readonly netEscapeAttempts?: number;
  readonly stunnedTurns?: number;
  readonly staggeredUntilRound?: number;
  readonly tauntedById?: string;
  /** Only in old records, from before `tauntedById`. */
  readonly taunting?: boolean;
  readonly grabbedTurns?: number;
  readonly regenBlockedTurns?: number;
  readonly monsterRegenProcessedRound?: number;
  readonly gorgeStacks?: number;
  readonly terrorCooldownTurns?: number;
  readonly shieldBlockDamageReduction?: ShieldBlockDamageReduction;
  readonly injuryBaseStats?: Stats;
  readonly injuryBaseMaxFatigue?: number;

  // Perks, backgrounds and bosses
  readonly fastAdaptationStacks?: number;
  readonly overwhelmStacks?: number;
  readonly killingFrenzyTurns?: number;
  readonly berserkTriggeredThisRound?: boolean;
  readonly adrenalineActive?: boolean;
  readonly isIndomitable?: boolean;
  readonly nineLivesUsed?: boolean;
  readonly colossusApplied?: boolean;
  readonly headHunterActive?: boolean;
  readonly reachAdvantageBonus?: number;
  readonly twoHandedCleaverChainHits?: number;
  readonly backgroundBorrowedPerkId?: string;
  readonly backgroundStudyUsed?: boolean;
  readonly backgroundSteadyUsed?: boolean;
  readonly backgroundReadTargetId?: string;
  readonly backgroundEmergencyTriggered?: boolean;
  readonly backgroundEmergencyFootwork?: boolean;
  readonly backgroundNetUsedRound?: number;
  readonly backgroundFieldRepairUsed?: boolean;
  readonly backgroundFieldMedicalUsed?: boolean;
  readonly backgroundMedicalSuppressedInjuryId?: string;
  readonly qingqiuCharmTurns?: number;
  readonly qingqiuCharmSourceId?: string;
  readonly qingqiuCharmCooldownTurns?: number;
  readonly qingqiuOriginalTeam?: Team;
  readonly qingqiuHexTurns?: number;
  readonly qingqiuHexSourceId?: string;
  readonly qingqiuHexTargetId?: string;
  readonly qingqiuHexCooldownTurns?: number;
  readonly qiongqiLastLeapRound?: number;
  readonly qiongqiVulnerableTurns?: number;
  readonly qiongqiWingLeapUsed?: boolean;
  readonly qiongqiWingMomentumTurns?: number;

  // The war banner
  readonly isBannerman?: boolean;
  readonly bannerAuraActive?: boolean;
}

export type AiType = 'BANDIT' | 'ARCHER' | 'SKIRMISHER' | 'BERSERKER' | 'ARMY' | 'TANK' | 'BEAST' | 'GHOST';

export type CombatRole = 'SIEGE_GATE' | 'SIEGE_RAM' | 'SIEGE_ENGINEER' | 'SIEGE_ALLY' | 'SIEGE_COMMANDER' | 'SIEGE_WALL_DEFENDER';

export interface BleedEffect {
  readonly sourceUnitId: string;
  readonly damagePerTurn: number;
  readonly remainingTurns: number;
}

export interface ShieldBlockDamageReduction {
  readonly effectId: string;
  readonly name: string;
  readonly damageMultiplier: number;
  readonly remainingTurns: number;
}

export interface FatalInjuryContext {
  readonly hitLocation: HitLocation;
  readonly damageTag: DamageTag;
  readonly abilityId?: string;
}

/** A surround check waiting to be shown. */
export interface SurroundMoraleEvent {
  readonly id: string;
  readonly sourceUnitId: string;
  readonly sourceUnitName: string;
  readonly targetUnitId: string;
  readonly targetUnitName: string;
  readonly adjacentEnemyCount: number;
  readonly adjacentAllyCount: number;
  readonly previousMorale: MoraleState;
  readonly newMorale: MoraleState;
  readonly success: boolean;
  readonly roll: number;
  readonly randomRoll: number;
  readonly difficulty: number;
  readonly isChain: boolean;
}

export interface SiegeScenario {
  readonly routeId: 'QIN' | 'FEUDATORY' | 'SELF';
  readonly stageId: string;
  readonly tier: number;
  readonly gateUnitId: string;
  readonly ramUnitId: string;
  readonly engineerUnitIds: readonly string[];
  readonly allyUnitIds: readonly string[];
  /** Empty when nobody defends. */
  readonly commanderUnitId: string;
  readonly ramDamage: number;
  readonly ramAdvanceDistance: number;
  readonly requiredEngineers: number;
  readonly commanderMoraleDifficultyMod: number;
  readonly layoutId: 'SIEGE_BORDER' | 'SIEGE_LEGACY';
}

/** The ground a battle is fought on, read off the world tile under it. */
export interface CombatEnvironment extends TileEnvironment {
  readonly worldX: number;
  readonly worldY: number;
  readonly onRoad: boolean;
  readonly roadDirectionX?: number;
  readonly roadDirectionY?: number;
  readonly approachX: number;
  readonly approachY: number;
  readonly neighbor?: EnvironmentNeighbor;
}

export interface EnvironmentNeighbor {
  readonly groundType: string;
  readonly climate: string;
  readonly vegetation: string;
  readonly dx: number;
  readonly dy: number;
  readonly strength: number;
}

/** What `buildCombatState` returns: the battle, and what is needed to settle it afterwards. */
export interface CombatEncounter {
  readonly combatState: CombatState;
  readonly encounterEnemyName: string;
  readonly encounterEnemyType: string;
  readonly bossLootIds: readonly string[];
  readonly bossCampId: string;
  readonly bossId: string;
  readonly tier: number;
}

export interface EncounterOptions {
  readonly rng?: () => number;
  readonly now?: () => number;
  readonly idFactory?: (prefix: string) => string;
  readonly forcedDay?: number;
  /** A fixed battle: no scaling by day, difficulty, contract, camp or boss. */
  readonly disableScaling?: boolean;
  readonly forcedTier?: number;
  readonly customEnemyType?: string;
  readonly customEnemyName?: string;
  readonly forcedEnemyWeaponId?: string;
  readonly forcedVariantId?: string;
  readonly questDifficulty?: number;
  readonly encounterKindOverride?: string;
  readonly campEntityTypeOverride?: string;
  readonly terrainTypeOverride?: string;
  readonly terrainSeedOverride?: number;
  readonly combatEnvironmentOverride?: CombatEnvironment;
  readonly combatLocation?: { readonly x: number; readonly y: number };
  readonly mapSize?: number;
  readonly bossLootIdsOverride?: readonly string[];
  readonly suppressBossWorldSettlement?: boolean;
  readonly siegeQuest?: import('../world/types').SiegeOrder;
  readonly openingMode?: string;
  readonly playerAiOverrides?: ReadonlyMap<string, AiType>;
}

/** A named elite guard that a camp may have. */
export interface CampChampion {
  readonly name: string;
  readonly composition: EnemyCompositionUnit;
  readonly equipment: ItemInstance;
  readonly extraPerkIds: readonly string[];
  readonly hpMultiplier: number;
  readonly hitMultiplier: number;
  readonly defenseMultiplier: number;
}

/** Draws one labelled fraction in [0, 1); every draw of a battle goes through one of these. */
export type BattleRandom = (label: string) => number;
