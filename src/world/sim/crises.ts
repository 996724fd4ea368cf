/*
 * Decides when a crisis begins, how it grows from day to day, and what it does to cities and food.
 * `tickCrisisManager` is the daily entry: it counts down a respite, then tries a chained crisis,
 * advances the running one or draws for a new one. The functions change nothing in place but
 * return a new manager, with an announcement if there is something to tell. Kinds, chains and
 * texts come from data tables, and chance comes from the `rng` passed in, so a fixed source makes
 * a run repeatable.
 */
import { difficultySettings, type DifficultyId } from '../../data/difficulty';
import { pickWithRng, type RandomSource } from '../../data/random';
import { choice, integer, number, optionalNumber, readTable, text, type RecordOf } from '../../data/table/schema';
import { questType } from '../gen/contractTables';
import type { City, CityState } from '../types';
import type { Crisis, CrisisAnnouncement, CrisisKind, CrisisManager, CrisisPhase } from './crisisTypes';
import { addMandate, crisisConfig } from './mandate';
import { randomBetween } from './places';

export * from './crisisTypes';
export * from './mandate';

/* Crises: war, invasion, drought, plague and uprising. There is one at a time, which begins in one biome and spreads to the others. */

const kinds: readonly CrisisKind[] = ['WAR', 'NOMAD_INVASION', 'DROUGHT', 'PLAGUE', 'CULT_UPRISING'];
const kind = () => choice(kinds, 'WAR');

/**
 * The two severities are fractions here and become 0 to 100 when a biome is reached: 0.7 is stored
 * as 70. A food multiplier of 1 means no extra need.
 */
const typeSchema = {
  type: kind(),
  name: text(),
  /** It can begin only while the mandate of heaven is no higher than this. */
  mandateThreshold: number(),
  durationMin: number(),
  durationMax: number(),
  originBiome: text(),
  spreadSeverity: number(),
  globalSeverity: number(),
  foodConsumptionMult: number(1),
  cityState: choice<CityState>(['WAR', 'FAMINE'], 'WAR'),
};

export type CrisisType = RecordOf<typeof typeSchema>;

/**
 * Each of the `kinds` needs a row, because `startCrisis` and `pickCrisisType` read this map
 * without a check. If two rows share a type, the later one counts.
 */
export const crisisTypes: ReadonlyMap<string, CrisisType> = new Map(
  readTable('crisis_types', typeSchema).map((row) => [row.type, row]),
);

/** What may follow a crisis: another one, or a gain of mandate. */
const crisisChains = readTable('crisis_chains', {
  fromCrisis: text(),
  toCrisis: text(),
  probability: number(),
  mandateBonus: number(),
});

const crisisAnnouncements: readonly CrisisAnnouncement[] = readTable('crisis_phase_texts', {
  crisisType: kind(),
  phase: choice<CrisisAnnouncement['phase']>(['ACTIVE', 'SPREADING', 'CLIMAX', 'FADING', 'ENDED'], 'ACTIVE'),
  title: text(),
  description: text(),
  effectSummary: text(),
  hint: text(),
});

/**
 * The first matching row wins. A phase without a text gives null, and the crisis then goes on
 * without an announcement.
 */
export const findCrisisAnnouncement = (type: string, phase: CrisisAnnouncement['phase']): CrisisAnnouncement | null =>
  crisisAnnouncements.find((row) => row.crisisType === type && row.phase === phase) ?? null;

const questSchema = {
  id: text(),
  crisisType: kind(),
  title: text(),
  description: text(),
  type: questType(),
  difficulty: integer(1),
  rewardGold: number(),
  rewardMandate: number(5),
  daysLimit: integer(),
  interventionProgress: optionalNumber(),
};

export type CrisisQuest = RecordOf<typeof questSchema>;

const crisisQuests: readonly CrisisQuest[] = readTable('crisis_quests', questSchema);

export const crisisQuestsOfType = (type: string): CrisisQuest[] => crisisQuests.filter(({ crisisType }) => crisisType === type);

/**
 * A null announcement doesn't mean that nothing happened: the manager may still have aged or
 * gained mandate.
 */
export interface CrisisResult {
  readonly crisisManager: CrisisManager;
  readonly announcement: CrisisAnnouncement | null;
}

// How they begin

export const crisisDurationMultiplier = (difficulty: DifficultyId): number =>
  (difficultySettings[difficulty] ?? difficultySettings.NORMAL).crisisDurationMult;

/**
 * Doesn't look whether a crisis is running but simply replaces it, so callers have to check first.
 * The daily tick does so by its order of steps.
 */
export function startCrisis(
  manager: CrisisManager,
  type: CrisisKind,
  difficulty: DifficultyId,
  day: number,
  rng: RandomSource = Math.random,
): CrisisResult {
  const { originBiome, durationMin, durationMax } = crisisTypes.get(type)!;
  const length = randomBetween(durationMin, durationMax, rng);
  // The origin counts as fully affected from the first day. The drawn length is scaled by
  // difficulty before it is rounded, so `duration` is a whole number of days to compare
  // `daysElapsed` with.
  const activeCrisis: Crisis = {
    id: `crisis-${type}-${day}`,
    type,
    phase: 'ACTIVE',
    originBiome,
    affectedBiomes: [{ biome: originBiome, severity: 100 }],
    startDay: day,
    duration: Math.round(length * crisisDurationMultiplier(difficulty)),
    daysElapsed: 0,
    playerIntervention: 0,
    chainTriggered: false,
  };
  // The kind is recorded at the start, so the history includes the running crisis, while
  // `lastCrisisType` changes only at the end.
  const crisisHistory = [...manager.crisisHistory, type];
  return {
    crisisManager: { ...manager, activeCrisis, crisisHistory, respiteDaysLeft: 0 },
    announcement: findCrisisAnnouncement(type, 'ACTIVE'),
  };
}

/** The last kind is drawn again only when no other is possible. */
export function pickCrisisType(
  mandate: number,
  last: CrisisKind | null,
  rng: RandomSource = Math.random,
): CrisisKind | undefined {
  // A lower mandate lets more kinds pass: with the present table 50 allows only war and drought,
  // and 35 allows all five.
  const possible = kinds.filter((type) => crisisTypes.get(type)!.mandateThreshold >= mandate);
  const others = possible.filter((type) => type !== last);
  return pickWithRng(others.length > 0 ? others : possible, rng);
}

/**
 * Makes up to three decisions by chance, in this order: whether a crisis begins, which kind, and
 * how long it lasts. Null means that none began.
 */
export function tryStartRandomCrisis(
  manager: CrisisManager,
  difficulty: DifficultyId,
  day: number,
  rng: RandomSource = Math.random,
): CrisisResult | null {
  const { mandateOfHeaven: mandate, lastCrisisType } = manager;
  const { crisisTriggerThreshold, crisisHighRiskThreshold, crisisTriggerChanceHigh, crisisTriggerChanceBase } = crisisConfig;
  if (mandate > crisisTriggerThreshold) return null;
  const chance = mandate <= crisisHighRiskThreshold ? crisisTriggerChanceHigh : crisisTriggerChanceBase;
  // Only a draw above the chance prevents the crisis, so with a chance of 0.03 a draw of exactly
  // 0.03 starts one.
  if (rng() > chance) return null;
  const type = pickCrisisType(mandate, lastCrisisType, rng);
  return type ? startCrisis(manager, type, difficulty, day, rng) : null;
}

/** Called when a respite is over: the last crisis may lead to another one, or raise the mandate. */
export function tryStartChainCrisis(
  manager: CrisisManager,
  difficulty: DifficultyId,
  day: number,
  rng: RandomSource = Math.random,
): CrisisResult | null {
  if (!manager.lastCrisisType) return null;
  // Gains of mandate are collected here row by row, so a bonus from an earlier row can lift the
  // mandate above the threshold of a later one.
  let now = manager;
  for (const { toCrisis, probability, mandateBonus } of crisisChains.filter((row) => row.fromCrisis === manager.lastCrisisType)) {
    // A `toCrisis` that names no known type marks a row that only gives mandate. Such a row uses
    // no draw, and a negative bonus counts as 0.
    const next = crisisTypes.get(toCrisis);
    if (!next) now = addMandate(now, Math.max(0, mandateBonus));
    else if (rng() < probability && now.mandateOfHeaven <= next.mandateThreshold)
      return startCrisis(now, next.type, difficulty, day, rng);
  }
  return { crisisManager: now, announcement: null };
}

// How they go on

const crisisBiomes = ['NORTHERN_TUNDRA', 'CENTRAL_PLAINS', 'SOUTHERN_WETLANDS', 'FAR_SOUTH_DESERT'];

/** Biomes lie from north to south, so the neighbours are those before and after it in the list. */
const crisisBiomeAdjacency = (biome: string): string[] => {
  // Without the check for an unknown biome, its place of -1 would make the first biome in the list
  // its neighbour.
  const place = crisisBiomes.indexOf(biome);
  return place < 0 ? [] : crisisBiomes.filter((_, other) => Math.abs(other - place) === 1);
};

/**
 * Tests the latest phase first, because a progress of 0.95 would pass the lower limits as well.
 * Full intervention gives FADING however young the crisis is.
 */
function phaseOf({ daysElapsed, duration, playerIntervention }: Crisis): CrisisPhase {
  const progress = daysElapsed / duration;
  if (playerIntervention >= 100 || progress >= 0.9) return 'FADING';
  if (progress >= 0.6) return 'CLIMAX';
  return progress >= 0.3 ? 'SPREADING' : 'ACTIVE';
}

/**
 * Returns the same list outside the two growing phases. A biome that is already reached keeps its
 * first severity, even if a later phase would give it another.
 */
function spread({ affectedBiomes, phase }: Crisis, { spreadSeverity, globalSeverity }: CrisisType): Crisis['affectedBiomes'] {
  if (phase !== 'SPREADING' && phase !== 'CLIMAX') return affectedBiomes;
  const next = [...affectedBiomes];
  const reach = (biome: string, severity: number): void => {
    if (!next.some((known) => known.biome === biome)) next.push({ biome, severity: Math.round(severity * 100) });
  };
  // Loops over the old list, not over `next`, so a biome reached today passes the crisis on
  // tomorrow at the earliest.
  for (const { biome } of affectedBiomes) for (const neighbour of crisisBiomeAdjacency(biome)) reach(neighbour, spreadSeverity);
  // Comes after the neighbours, so that these get `spreadSeverity` and only the biomes still left
  // get `globalSeverity`.
  if (phase === 'CLIMAX') for (const biome of crisisBiomes) reach(biome, globalSeverity);
  return next;
}

/**
 * The result may be a fraction. `endCrisis` rounds it after adding its bonus. An unknown
 * difficulty counts as NORMAL.
 */
export function rollCrisisRespite(difficulty: DifficultyId, rng: RandomSource = Math.random): number {
  const { crisisRespiteMin, crisisRespiteMax } = difficultySettings[difficulty] ?? difficultySettings.NORMAL;
  return randomBetween(crisisRespiteMin, crisisRespiteMax, rng);
}

/** Advances the crisis by a day. */
export function advanceCrisis(manager: CrisisManager, difficulty: DifficultyId, rng: RandomSource = Math.random): CrisisResult {
  const { activeCrisis } = manager;
  if (!activeCrisis) return { crisisManager: manager, announcement: null };
  // The day is counted before the phase is worked out, and the phase before the spreading, so a
  // crisis of 20 days is SPREADING and reaches its neighbours on the same sixth day.
  const older = { ...activeCrisis, daysElapsed: activeCrisis.daysElapsed + 1 };
  const phased = { ...older, phase: phaseOf(older) };
  // Compares with the phase of the day before, so each phase is announced once, on its first day.
  const isNewPhase = phased.phase !== activeCrisis.phase;
  const announcement = isNewPhase ? findCrisisAnnouncement(phased.type, phased.phase) : null;
  const isOver = phased.daysElapsed >= phased.duration || phased.playerIntervention >= 100;
  if (isOver) {
    const crisisManager = endCrisis(manager, phased, difficulty, rng);
    // If the kind has no text for its end, the text of a phase that began on this very day is used
    // instead.
    return { crisisManager, announcement: findCrisisAnnouncement(phased.type, 'ENDED') ?? announcement };
  }
  const grown = { ...phased, affectedBiomes: spread(phased, crisisTypes.get(phased.type)!) };
  return { crisisManager: { ...manager, activeCrisis: grown }, announcement };
}

/** The respite is longer when the band has ended the crisis. */
function endCrisis(manager: CrisisManager, crisis: Crisis, difficulty: DifficultyId, rng: RandomSource): CrisisManager {
  // The bonus depends on the intervention alone, so a crisis that reaches 100 on its last day
  // earns it too.
  const thanks = crisis.playerIntervention >= 100 ? crisisConfig.respiteBonusForIntervention : 0;
  return {
    ...addMandate(manager, crisisConfig.crisisResolveBonus),
    activeCrisis: null,
    totalCrisisResolved: manager.totalCrisisResolved + 1,
    respiteDaysLeft: Math.round(rollCrisisRespite(difficulty, rng) + thanks),
    lastCrisisType: crisis.type,
  };
}

/** Once for every new day: a respite runs out, a crisis goes on, or one breaks out. */
export function tickCrisisManager(
  manager: CrisisManager,
  day: number,
  difficulty: DifficultyId,
  rng: RandomSource = Math.random,
): CrisisResult {
  // The respite has to be counted down first: the chain, the running crisis and the random draw
  // below all depend on what is left of it.
  let now = manager;
  if (now.respiteDaysLeft > 0) {
    now = { ...now, respiteDaysLeft: now.respiteDaysLeft - 1 };
    const chained = now.respiteDaysLeft <= 0 ? tryStartChainCrisis(now, difficulty, day, rng) : null;
    // Returns at once, so that a chained crisis doesn't age on the day it begins.
    if (chained?.crisisManager.activeCrisis) return chained;
    // No crisis followed, but the chain may have raised the mandate, and the draw below must use
    // the raised value.
    now = chained?.crisisManager ?? now;
  }
  if (now.activeCrisis) return advanceCrisis(now, difficulty, rng);
  // On the day a respite reaches 0 without a chained crisis, a random one may already break out.
  const isQuiet = now.respiteDaysLeft > 0;
  return (isQuiet ? null : tryStartRandomCrisis(now, difficulty, day, rng)) ?? { crisisManager: now, announcement: null };
}

export const addCrisisIntervention = (manager: CrisisManager, amount: number): CrisisManager => {
  const { activeCrisis } = manager;
  if (!activeCrisis) return manager;
  // Reaching 100 doesn't end the crisis here. The next `advanceCrisis` does that, gives the reward
  // and announces it.
  const playerIntervention = Math.min(100, activeCrisis.playerIntervention + amount);
  return { ...manager, activeCrisis: { ...activeCrisis, playerIntervention } };
};

// Effects

/** Gives affected cities the state of the crisis, and all others NORMAL. */
export function applyCrisisCityStates(cities: readonly City[], crisis: Crisis | null): readonly City[] {
  // Without a crisis `type` is null and the set is empty, so each city falls back to NORMAL,
  // whatever state it had before.
  const type = crisis && crisisTypes.get(crisis.type);
  const suffering = new Set(crisis?.affectedBiomes.filter(({ severity }) => severity > 0).map(({ biome }) => biome));
  const stateOf = ({ biome }: City): CityState => (type && suffering.has(biome) ? type.cityState : 'NORMAL');
  // When nothing changes, the same array goes back, and otherwise unchanged cities keep their
  // records, so callers can compare by identity.
  if (cities.every((city) => city.state === stateOf(city))) return cities;
  return cities.map((city) => (city.state === stateOf(city) ? city : { ...city, state: stateOf(city) }));
}

/** How much more food the band needs during some crises. Half of the surplus remains while one is fading. */
export function crisisFoodMultiplier(crisis: Crisis | null | undefined): number {
  // With a multiplier of 1.5 the surplus is 0.5: the result is 1.5 at first and 1.25 while fading.
  const type = crisis && crisisTypes.get(crisis.type);
  return type ? 1 + (type.foodConsumptionMult - 1) * (crisis.phase === 'FADING' ? 0.5 : 1) : 1;
}
