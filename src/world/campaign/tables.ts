/*
 * Loads the campaign's rows when the module is first imported and keeps them as shared arrays for
 * other modules to search. The schema of a table also gives the type of its rows, so a renamed
 * column shows up as a type error where it is used. An event's type and a route together pick its
 * contract, its resolution and its effect on the map; a route alone picks the finale's stages and
 * its ending. The lookups for a single row take the first match, and give null or undefined when
 * there is none.
 */
import { list, nonZero, number, flag, optionalText, readTable, text, choice, type Field } from '../../data/table/schema';
import { questType } from '../gen/contractTables';
import type { CityState } from '../types';
import type { ByRoute, RouteId } from './types';

/* The tables of the campaign: major events with their contracts and outcomes, and the stages and endings of the finale. */

export const routeIds: readonly RouteId[] = ['QIN', 'FEUDATORY', 'SELF'];
export const routeNames: ByRoute<string> = { QIN: '秦廷', FEUDATORY: '诸侯', SELF: '自立' };

/**
 * Narrows a plain string to RouteId, so chooseCampaignRoute can turn down an unknown id before it
 * is stored as the locked route.
 */
export const isRouteId = (id: string | null | undefined): id is RouteId => routeIds.some((route) => route === id);

/**
 * The Record type demands a label for each CityState, so a state added to the union doesn't
 * compile until it has one here.
 */
export const cityStateLabels: Readonly<Record<CityState, string>> = {
  NORMAL: '安定',
  WAR: '战乱',
  FAMINE: '饥荒',
  PROSPEROUS: '繁荣',
};

export const cityStateLabel = (state: CityState): string => cityStateLabels[state];

const route = (): Field<RouteId> => choice(routeIds, 'SELF');
/**
 * Unlike the labels above, this list isn't checked for completeness by the compiler: a new
 * CityState has to be added here by hand before the tables can use it.
 */
const cityState = (): Field<CityState> => choice(['NORMAL', 'WAR', 'FAMINE', 'PROSPEROUS'], 'NORMAL');
const difficulty = (): Field<number> => number(1, { min: 1, max: 3 });

export const majorEvents = readTable('major_events', {
  id: text(),
  name: text(),
  description: text(),
  hint: text(),
  duration: nonZero(18),
  defaultRoute: route(),
  cityState: cityState(),
  affectedBiomes: list(),
  baseWeight: nonZero(1),
  qinProgressWeight: number(),
  qinInfluenceWeight: number(),
  feudatoryInfluenceWeight: number(),
  selfInfluenceWeight: number(),
});

/**
 * Taken from the schema above, so the columns are declared in one place only.
 */
export type MajorEventConfig = (typeof majorEvents)[number];

/** The contracts of an event, one for each route. */
export const majorEventQuestTemplates = readTable('major_event_quests', {
  eventId: text(),
  routeId: route(),
  questType: questType(),
  title: text(),
  description: text(),
  difficulty: difficulty(),
  rewardGold: number(),
  rewardInfluence: number(),
  rewardQinProgress: number(),
  daysLeft: nonZero(8),
  targetEntityName: optionalText(),
});

export type MajorEventQuestTemplate = (typeof majorEventQuestTemplates)[number];

/**
 * Kept private: other modules reach these rows through findMajorEventResolution.
 */
const majorEventOutcomes = readTable('major_event_outcomes', {
  eventId: text(),
  routeId: route(),
  title: text(),
  description: text(),
  qinProgressDelta: number(),
  winnerInfluenceBonus: number(),
});

export type MajorEventResolution = (typeof majorEventOutcomes)[number];

/** How an event ends for the realm when a route wins it. */
export const findMajorEventResolution = (eventId: string, routeId: RouteId): MajorEventResolution | null =>
  majorEventOutcomes.find((outcome) => outcome.eventId === eventId && outcome.routeId === routeId) ?? null;

/**
 * The event column is called eventType here and eventId in the table above, but both hold the id
 * of a row in majorEvents.
 */
const worldOutcomeEffects = readTable('major_event_world_outcomes', {
  eventType: text(),
  routeId: route(),
  /** The front city changes hands. */
  capture: flag(),
  state: cityState(),
  duration: number(),
  patrol: flag(),
  food: number(),
  medicine: number(),
  repair: number(),
  summary: text(),
});

export type WorldOutcomeEffect = (typeof worldOutcomeEffects)[number];

/** What an event's end does to the city that was fought over. */
export const findMajorEventOutcome = (outcome: {
  /**
   * Asks for just these two fields, so a whole WorldOutcome can be passed as it is.
   */
  readonly eventType: string;
  readonly routeId: RouteId;
}): WorldOutcomeEffect | undefined =>
  worldOutcomeEffects.find(({ eventType, routeId }) => eventType === outcome.eventType && routeId === outcome.routeId);

/**
 * 0 stands for no tier and becomes undefined; other numbers are held within 1 to 3, so 5 gives 3
 * and -2 gives 1. The test for 0 has to come first, or the clamp would turn it into 1.
 */
const toSiegeTier = (tier: number): number | undefined => (tier === 0 ? undefined : Math.min(3, Math.max(1, tier)));

/** The stages of each route's finale. */
export const routeStages = readTable('route_stages', {
  routeId: route(),
  stageId: text(),
  /** Its place in the route, from 1. */
  stageIndex: nonZero(1),
  questType: questType(),
  title: text(),
  description: text(),
  difficulty: difficulty(),
  rewardGold: number(),
  rewardInfluence: number(),
  rewardQinProgress: number(),
  daysLeft: nonZero(10),
  targetEntityName: optionalText(),
  autoTurnInOnComplete: flag(),
  checkpointType: choice<'BREAKPOINT' | 'FINAL_BOSS' | ''>(['BREAKPOINT', 'FINAL_BOSS'], ''),
  preparationHint: text(),
  failureConsequence: text(),
  failureInfluenceLoss: number(),
  failureQinProgressDelta: number(),
  failureDaysPenalty: number(),
  failureStrongholdIntegrityLoss: number(),
  /** Which of the enemy's cities a siege is for, counted from 0. */
  targetCitySlot: number(0, { min: 0 }),
  siegeTier: number(),
  siegeEnemyType: optionalText(),
  siegeAllyType: optionalText(),
  siegeCommanderName: optionalText(),
  siegeDefenderRouteId: choice<RouteId | ''>(routeIds, ''),
}).map((stage) => ({
  ...stage,
  checkpointType: stage.checkpointType || undefined,
  siegeTier: toSiegeTier(stage.siegeTier),
  siegeCommanderName: stage.siegeCommanderName ?? stage.targetEntityName,
  siegeDefenderRouteId: stage.siegeDefenderRouteId || undefined,
}));

/**
 * Describes the rows after the map step above: there siegeTier, checkpointType and
 * siegeDefenderRouteId can be undefined, and a siege without a commander of its own has taken over
 * targetEntityName.
 */
export type RouteStage = (typeof routeStages)[number];

/**
 * filter makes a new array, so sorting it in place leaves the shared routeStages in table order. A
 * route without rows gives an empty array.
 */
export const getRouteStages = (routeId: RouteId): readonly RouteStage[] =>
  routeStages.filter((stage) => stage.routeId === routeId).sort((one, other) => one.stageIndex - other.stageIndex);

export const routeEndings = readTable('route_endings', { routeId: route(), title: text(), description: text() });

export type RouteEnding = (typeof routeEndings)[number];

/**
 * Undefined when the route has no row, so callers need a fallback even though the tests ask for an
 * ending for each route.
 */
export const getRouteEnding = (routeId: RouteId): RouteEnding | undefined =>
  routeEndings.find((ending) => ending.routeId === routeId);

/** How the map names and colours the cities of factions that aren't nations. */
export const factionLabels = new Map(
  readTable(
    'faction_labels',
    {
      faction: text(),
      label: text(),
      prefix: text(),
      labelColor: text('#e2c89a'),
      minimapColor: text('#d4a855'),
    },
    ['faction'],
  )
    .map((row) => ({ ...row, faction: row.faction.toUpperCase(), label: row.label || row.faction }))
    .map((row) => [row.faction, row]),
);

/** The names of ambushers on the roads of each biome. */
export const raiderNamesByBiome = readTable('raider_names', { biome: text(), enemyName: text(), weight: number(0, { min: 0 }) }, [
  'biome',
  'enemyName',
  'weight',
]).filter(({ weight }) => weight > 0);

/** The texts of contracts against each nation's army. */
export const nationQuestTemplates = readTable('nation_quest_templates', {
  nationId: text(),
  enemyType: text(),
  worldAIType: text(),
  targetName: text(),
  huntTitle: text(),
  patrolTitle: text(),
  huntDescription: text(),
  patrolDescription: text(),
  preparationHint: text(),
});

/**
 * resolveQuestTargetKind looks a row up by targetName and armiesInReach by nationId. Both take the
 * first match, so a second row with the same value stays hidden from them.
 */
export type NationQuestTemplate = (typeof nationQuestTemplates)[number];
