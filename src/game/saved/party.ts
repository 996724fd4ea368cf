/*
 * Builds the reader `party` out of smaller ones, one for each kind of record in the band's save.
 * The reader chosen for a field decides what damage costs: a plain one drops the field, `or` puts
 * in a default, and `needed` gives up the whole record. Such a loss moves outward until a list
 * leaves the entry out, an optional field is dropped or an `or` replaces it. The readers are
 * composed while the module loads, so each must stand above those that use it.
 */
import type { DifficultyId } from '../../data/difficulty';
import { quietWorld } from '../../data/quietWorld';
import type {
  EventCategory,
  EventCheck,
  EventChoice,
  EventEffect,
  EventInstance,
  EventParticipant,
  EventState,
  EventTrigger,
} from '../../events/types';
import type { StoredCampaign } from '../../world/campaign/campaignState';
import type { ByRoute, FinaleState, MajorEvent, WorldOutcome } from '../../world/campaign/types';
import type { Crisis, CrisisKind, CrisisManager, CrisisPhase } from '../../world/sim/crisisTypes';
import type { Stronghold, StrongholdRank, StrongholdStatus } from '../../world/stronghold/types';
import type { AmbitionState, NationState, NationWar, Party, WorldLayoutId } from '../../world/types';
import {
  amount,
  byKey,
  count,
  day,
  every,
  factor,
  flag,
  list,
  needed,
  nullable,
  number,
  oneOf,
  or,
  orIfDamaged,
  record,
  seed,
  text,
  texts,
  whole,
  type Reader,
} from './fields';
import { gem, item, member, statKey } from './people';
import { cityState, phaseOfRaid, place, quest, routeId } from './world';

/* Readers for the band, the nations, the campaign, crises, ambitions and stories in a save. */

const byRoute: Reader<ByRoute<number>> = record({ QIN: or(amount, 0), FEUDATORY: or(amount, 0), SELF: or(amount, 0) });

// Nations

const nationState = record<Partial<NationState>>({
  version: count,
  layout: oneOf<WorldLayoutId>({ CLASSIC: 0, RANDOM: 0 }),
  relations: byKey(amount),
  lastHostileDays: byKey(day),
  lastRecoveryDay: day,
  settledQuestIds: texts,
  wars: list(record<NationWar>({ eventId: needed(text), nationId: needed(text) })),
});

// The campaign

const rank = oneOf<StrongholdRank>({ OUTPOST: 0, FORT: 0, CASTLE: 0, STRONGHOLD: 0 });

/**
 * No field is needed, so a stronghold survives any damage to its fields, and even an empty record
 * is accepted. A garrison of 12.6 is read as 12, while one of 1000 is out of bounds and the field
 * is dropped.
 */
const stronghold = record<Partial<Stronghold>>({
  id: text,
  name: text,
  x: place,
  y: place,
  rank,
  level: whole(1, 99),
  pendingRank: nullable(rank),
  status: oneOf<StrongholdStatus>({ CONTESTED: 0, ACTIVE: 0, UPGRADING: 0, UNDER_SIEGE: 0, RELOCATING: 0 }),
  underSiege: flag,
  establishedDay: day,
  lastVisitedDay: day,
  lastYieldDay: day,
  lastEconomyDay: day,
  buildingLevels: byKey(whole(0, 99)),
  integrity: number(0, 100),
  garrison: whole(0, 999),
  storageInventory: list(item),
  storedFood: count,
  storedMedicine: count,
  storedRepairSupplies: count,
  roadLevel: whole(0, 99),
  linkedCityIds: texts,
  pendingCaravanCityIds: texts,
  interruptedLinkedCityIds: texts,
  nextRaidDay: day,
  raidPhase: phaseOfRaid,
  raidSourceCampId: text,
  raidEntityId: text,
  raidWarningDay: day,
  raidDepartureDay: day,
  raidDeadlineDay: day,
  raidedUntilDay: day,
  raidDefenderDefeated: flag,
  guardEntityId: text,
  guardRespawnDay: day,
  relocationTargetX: place,
  relocationTargetY: place,
  relocationStartedDay: day,
  relocationCompleteDay: day,
  relocationDistance: count,
});

/**
 * Without its kind or its times an event can't run, so it is given up. The fallbacks, such as the
 * three zeros from `byRoute({})`, are made once and shared by all records that lack the field, so
 * they must never be changed in place.
 */
const majorEvent = record<MajorEvent>({
  id: needed(text),
  type: needed(text),
  name: or(text, ''),
  description: or(text, ''),
  hint: or(text, ''),
  startDay: needed(day),
  duration: needed(number(0, 999)),
  daysElapsed: needed(number(0, 999)),
  cityState: or(cityState, 'NORMAL'),
  affectedBiomes: or(texts, []),
  defaultRoute: or(routeId, 'SELF'),
  contributions: or(byRoute, byRoute({})!),
  completedQuestKeys: or(texts, []),
  targetCityId: text,
  defenderNationId: text,
  relatedCityIds: texts,
});

/**
 * Only the route is indispensable. Stages count from 1, so a stored index of 0 is out of bounds
 * and becomes 1.
 */
const finaleState = record<FinaleState>({
  routeId: needed(routeId),
  currentStageIndex: or(whole(1, 99), 1),
  completedStageIds: or(texts, []),
  failedStageIds: or(texts, []),
  capturedCityIds: or(texts, []),
  resolved: or(flag, false),
  failurePressure: amount,
  endingTitle: text,
  endingDescription: text,
});

/**
 * Damage stays local: an unreadable major event costs only `activeMajorEvent`, and an outcome
 * without its city only that entry of the list. A stored null is kept, whereas a damaged value
 * leaves the field missing.
 */
const campaignState = record<StoredCampaign>({
  qinProgress: number(0, 100),
  eventSeed: number(1, Number.MAX_SAFE_INTEGER),
  nextEventDay: day,
  eventIndex: count,
  routeInfluence: byRoute,
  lockedRoute: nullable(routeId),
  activeMajorEvent: nullable(majorEvent),
  majorEventHistory: texts,
  worldOutcomes: list(
    record<WorldOutcome>({
      id: needed(text),
      eventType: needed(text),
      routeId: needed(routeId),
      cityId: needed(text),
      nationId: needed(text),
      day: needed(day),
    }),
  ),
  strongholds: list(stronghold),
  activeStrongholdId: nullable(text),
  stronghold: nullable(stronghold),
  finalPhaseStarted: flag,
  finaleState: nullable(finaleState),
  pendingRouteChoice: flag,
  pendingFinale: flag,
  suggestedRoute: routeId,
});

// Crises. One of an unknown kind is dropped, because it would never end.

const crisisKind = oneOf<CrisisKind>({ WAR: 0, NOMAD_INVASION: 0, DROUGHT: 0, PLAGUE: 0, CULT_UPRISING: 0 });

/**
 * An area without its name or severity is left out, and the crisis goes on with the others. A
 * duration stored as the text "12" is read as the number 12.
 */
const crisis = record<Crisis>({
  id: needed(text),
  type: needed(crisisKind),
  phase: or(oneOf<CrisisPhase>({ ACTIVE: 0, SPREADING: 0, CLIMAX: 0, FADING: 0 }), 'ACTIVE'),
  originBiome: or(text, ''),
  affectedBiomes: or(
    list(record<Crisis['affectedBiomes'][number]>({ biome: needed(text), severity: needed(number(0, 999)) })),
    [],
  ),
  startDay: needed(day),
  duration: needed(number(0, 999)),
  daysElapsed: needed(number(0, 999)),
  playerIntervention: or(amount, 0),
  chainTriggered: or(flag, false),
});

/**
 * An unreadable crisis becomes null and the manager stays. Without a sound `mandateOfHeaven`
 * between 0 and 100, however, the whole manager is dropped from the party.
 */
const crisisManager = record<CrisisManager>({
  activeCrisis: or(nullable(crisis), null),
  mandateOfHeaven: needed(number(0, 100)),
  crisisHistory: or(list(crisisKind), []),
  totalCrisisResolved: or(count, 0),
  respiteDaysLeft: or(number(0, 1e5), 0),
  lastCrisisType: or(nullable(crisisKind), null),
});

// Ambitions and stories

const ambitionState = record<AmbitionState>({
  currentAmbition: or(
    nullable(
      record<NonNullable<AmbitionState['currentAmbition']>>({
        id: needed(text),
        name: or(text, ''),
        description: or(text, ''),
        type: needed(text),
        reputationReward: or(count, 0),
        goldReward: or(count, 0),
      }),
    ),
    null,
  ),
  completedIds: or(texts, []),
  lastCancelledIds: or(texts, []),
  nextSelectionDay: or(day, 1),
  noAmbitionUntilDay: or(day, 0),
  totalCompleted: or(count, 0),
  battlesWon: or(count, 0),
  citiesVisited: or(texts, []),
  pityCounters: or(byKey(count), {}),
  contractsCompleted: or(count, 0),
  campsDestroyed: or(count, 0),
});

/**
 * An effect without scope or type is left out alone. A damaged amount is removed, but its effect
 * stays.
 */
const effects = list(
  record<EventEffect>({
    scope: needed(text),
    type: needed(text),
    amount,
    statKey: text,
    textValue: text,
    textValue2: text,
    textValue3: text,
    textValue4: text,
    numValue2: amount,
    numValue3: amount,
  }),
);

/**
 * The story reads its choices with `every`, so a single choice without id or text costs the whole
 * story, and `activeEvent` becomes null. Damaged effects don't go that far: they are left out, and
 * the choice stays.
 */
const choice = record<EventChoice>({
  id: needed(text),
  order: or(amount, 0),
  text: needed(text),
  consequenceText: or(text, ''),
  successText: text,
  failText: text,
  check: record<EventCheck>({
    stat: needed(statKey),
    difficulty: needed(amount),
    participantSlot: text,
    target: text,
    bonusTraitIds: or(texts, []),
    bonus: amount,
  }),
  nextEventId: text,
  effects: or(effects, []),
  onSuccessEffects: or(effects, []),
  onFailEffects: or(effects, []),
});

/** An unfinished story, which will be shown before the next one. */
const story = record<EventInstance>({
  id: needed(text),
  title: or(text, ''),
  description: or(text, ''),
  category: needed(oneOf<EventCategory>({ WORLD: 0, CITY: 0, CAMP: 0, CONTRACT: 0, CRISIS: 0, GREAT_POWER: 0 })),
  trigger: needed(oneOf<EventTrigger>({ WORLD_TRAVEL: 0, CITY_ENTER: 0, POST_BATTLE: 0, CAMP: 0 })),
  choices: needed(every(choice)),
  participants: needed(
    every(
      record<EventParticipant>({
        slotId: needed(text),
        characterId: needed(text),
        name: or(text, ''),
        background: or(text, ''),
        backgroundName: or(text, ''),
        icon: or(text, ''),
        traits: or(texts, []),
      }),
    ),
  ),
});

/**
 * Every field has a fallback, so any record gives a complete state. When the open story is lost,
 * the stories already seen are still remembered.
 */
const eventState = record<EventState>({
  lastEventDay: or(day, quietWorld.eventState.lastEventDay),
  cooldownUntilDay: or(day, 0),
  seenIds: or(texts, []),
  lastSeenById: or(byKey(day), {}),
  chainFlags: or(texts, []),
  activeEvent: or(nullable(story), null),
});

/** Older saves lack much of it. */
export type SavedParty = Partial<Omit<Party, 'mercenaries' | 'campaignState' | 'nationState'>> & {
  /**
   * The only field that is certain to be there after reading. Code that takes a `SavedParty` must
   * be ready for any other to be missing.
   */
  readonly mercenaries: Party['mercenaries'];
  readonly campaignState?: StoredCampaign;
  readonly nationState?: Partial<NationState>;
};

/**
 * One unreadable member refuses the whole party: of three members two are left, the lengths
 * differ, `every` gives `undefined`, and `needed` gives up the record. An empty list passes. Items
 * are read with `list`, so a damaged one is merely left out. Gold of -5 is dropped as a field,
 * whereas medicine of -5 becomes 0, and medicine that was never stored stays missing. A field
 * added to `Party` needs its reader here, or this doesn't compile.
 */
export const party = record<SavedParty>({
  x: place,
  y: place,
  targetX: nullable(place),
  targetY: nullable(place),
  day,
  gold: count,
  food: count,
  medicine: orIfDamaged(count, 0),
  repairSupplies: orIfDamaged(count, 0),
  reputation: amount,
  moraleModifier: amount,
  mercenaries: needed(every(member)),
  inventory: list(item),
  inventoryUpgradeLevel: whole(0, 99),
  inventoryRepairQueueItemIds: texts,
  unlockedBlueprintIds: texts,
  discoveredAffixIds: texts,
  forgeRecipeSeeds: byKey(seed),
  forgeRecipeCounts: byKey(count),
  gemMaterialCounts: byKey(count),
  gemInventory: list(gem),
  discoveredGemRecipeKeys: texts,
  gemSocketMigrationVersion: count,
  activeQuest: nullable(quest),
  difficulty: oneOf<DifficultyId>({ EASY: 0, NORMAL: 0, HARD: 0, EXPERT: 0 }),
  originId: text,
  originName: text,
  maxRosterSize: whole(1, 999),
  maxDeploySize: whole(1, 999),
  maxRecruitTier: whole(0, Number.MAX_SAFE_INTEGER),
  protagonistDeath: flag,
  protagonistId: text,
  battleXpMultiplier: factor,
  recruitCostMultiplier: factor,
  marketBuyPriceMultiplier: factor,
  marketSellPriceMultiplier: factor,
  worldMoveSpeedMultiplier: factor,
  dailyFoodConsumptionMultiplier: factor,
  moraleGainMultiplier: factor,
  lastBargainDay: day,
  lastMealPreparedDay: day,
  shownTips: texts,
  nationState,
  campaignState,
  crisisManager,
  ambitionState,
  eventState,
});
