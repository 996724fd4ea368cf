/*
 * Writes the contracts on a city's board. A board is first opened with the templates and place
 * names of the city's biome; then the number of contracts, a possible elite contract and the
 * difficulties are rolled. For each difficulty a drafter is picked by weight and writes a draft,
 * seeing the drafts made before it. Only at the end do the drafts get ids, pay and deadlines, by
 * the final difficulty of each. All rolls come from one rng in a fixed order, so moving a step
 * changes the boards that a seed gives.
 */
import { roamingBossNames } from '../../combat/setup/roamingBosses';
import { pickWeighted, pickWithRng, randomIntWithRng, shuffled, type RandomSource } from '../../data/random';
import { integer, list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import type { City, CityType, Quest } from '../types';
import {
  eliteQuestTemplates,
  fillQuestTemplate,
  getPatrolKillsRequired,
  getQuestDaysLeft,
  getQuestReputationReward,
  npcNamesByGroup,
  pickQuestTitle,
  placeNamesByBiome,
  questTextTemplates,
  rollQuestGoldReward,
  rollQuestRewardAccessory,
  rollQuestRewardBlueprint,
  type QuestTextTemplate,
} from './contractTables';

export * from './contractTables';

/* The contracts that a city's tavern offers. */

const weightSchema = { cityType: text(), huntWeight: number(0.45), siegeWeight: number(), eliteChance: number() };
type KindWeights = RecordOf<typeof weightSchema>;

/**
 * If a city type has several rows, the last one counts.
 */
const byCityType = <T extends { readonly cityType: string }>(rows: readonly T[]): ReadonlyMap<string, T> =>
  new Map(rows.map((row) => [row.cityType, row]));

const kindWeights = byCityType(readTable('city_quest_weights', weightSchema));
const questCounts = byCityType(readTable('city_quest_counts', { cityType: text(), min: integer(1), max: integer(1) }));
const difficultyPools = readTable('city_quest_pools', {
  cityType: text(),
  questCount: integer(),
  pool: list(),
  weight: number(1),
});

/**
 * The table must have a row for each city type, or the destructuring throws.
 */
export function rollCityQuestCount(cityType: CityType, rng: RandomSource = Math.random): number {
  const { min, max } = questCounts.get(cityType)!;
  return randomIntWithRng(min, max, rng);
}

/** At least one contract has difficulty 1. */
export function rollQuestDifficulties(count: number, cityType: CityType, rng: RandomSource = Math.random): number[] {
  // Pools are written for an exact number of contracts, so a count without rows gets difficulty 1
  // throughout.
  const rows = difficultyPools.filter((row) => row.cityType === cityType && row.questCount === count);
  const pool = pickWeighted(rows, ({ weight }) => weight, rng)?.pool.map(Number);
  const difficulties = pool ? shuffled(pool, rng) : Array.from({ length: count }, () => 1);
  // Shuffled again, as the 1 would otherwise always come first. A pool of 2 and 3 may come out as
  // 3, 2, turn into 1, 2 and end as 2, 1. The count can be 0 when the elite contract is the only
  // one; with(0, 1) would throw on an empty list.
  return count <= 0 || difficulties.includes(1) ? difficulties : shuffled(difficulties.with(0, 1), rng);
}

type Template = (typeof questTextTemplates)[number];
/**
 * A contract before it has its id, pay and deadline, which generateCityQuests adds.
 */
type Draft = Pick<Quest, 'type' | 'title' | 'description' | 'difficulty'> & Partial<Quest>;

/** What a city's contracts are written from: the templates of its biome for each kind, and the names of places there. */
interface Board {
  readonly biome: string;
  readonly hunts: readonly Template[];
  readonly sieges: readonly Template[];
  readonly patrols: readonly Template[];
  readonly deliveries: readonly Template[];
  readonly places: readonly string[];
  readonly rng: RandomSource;
}

/** As much of a city as its contracts depend on. */
export type BoardSite = Pick<City, 'id' | 'type' | 'biome'>;

const isOrdinary = ({ target }: Template): boolean => !roamingBossNames.has(target);

/** Villages offer no hunts for roaming bosses. */
function openBoard({ type, biome }: BoardSite, rng: RandomSource): Board {
  const of = (questType: string) => questTextTemplates.filter((row) => row.biome === biome && row.questType === questType);
  const hunts = of('HUNT').filter(({ target }) => target !== '');
  return {
    biome,
    hunts: type === 'VILLAGE' ? hunts.filter(isOrdinary) : hunts,
    sieges: of('SIEGE'),
    patrols: of('PATROL'),
    deliveries: of('DELIVERY'),
    places: placeNamesByBiome.get(biome) ?? [],
    rng,
  };
}

/**
 * A group without names adds nobody.
 */
const giversOf = (...groups: string[]): string[] => groups.flatMap((group) => npcNamesByGroup.get(group) ?? []);
const townspeople = giversOf('OFFICIALS', 'MERCHANTS', 'VILLAGERS');
const commanders = giversOf('MILITARY', 'OFFICIALS');

function writeTexts(template: QuestTextTemplate, difficulty: number, { places, rng }: Board, givers = townspeople) {
  // Place and giver are drawn even if the description uses neither, so the wording of a template
  // doesn't shift later rolls.
  const words = { target: template.target, place: pickWithRng(places, rng), npc: pickWithRng(givers, rng) };
  return {
    title: pickQuestTitle(template, difficulty),
    description: fillQuestTemplate(template.description, words),
    difficulty,
  };
}

/**
 * For lists known to have entries; the assertion hides the undefined that an empty one would give.
 */
const pickAny = <T>(list: readonly T[], rng: RandomSource): T => pickWithRng(list, rng)!;

/** The enemy of a patrol or delivery: a roaming boss only where the biome has nobody else. */
function pickHostiles({ hunts, rng }: Board): string {
  const ordinary = hunts.filter(isOrdinary);
  return pickAny(ordinary.length > 0 ? ordinary : hunts, rng).target;
}

/**
 * The third argument holds the drafts written so far; only draftHunt looks at it.
 */
type Drafter = (board: Board, difficulty: number, others: readonly Draft[]) => Draft;

/**
 * A biome may have fewer targets than the board has hunts. The limit ends the search then, and a
 * repeated target is accepted.
 */
const REDRAWS = 10;
const hardest = 3;

/** Draws again, a few times, if another hunt of the board has the same target. Roaming bosses always have the highest difficulty. */
const draftHunt: Drafter = (board, difficulty, others) => {
  // Patrols and deliveries against the same enemy don't count as taken.
  const isTaken = ({ target }: Template) => others.some((quest) => quest.type === 'HUNT' && quest.targetEntityName === target);
  let template = pickAny(board.hunts, board.rng);
  for (let redraws = 0; redraws < REDRAWS && isTaken(template); redraws++) template = pickAny(board.hunts, board.rng);
  // The raised difficulty goes into the draft, so it decides the title here and the pay and
  // deadline later.
  const text = writeTexts(template, isOrdinary(template) ? difficulty : hardest, board);
  return { type: 'HUNT', ...text, targetEntityName: template.target };
};

/**
 * Sieges in other biomes are held by bandits.
 */
const garrisons: Readonly<Record<string, string>> = { CENTRAL_PLAINS: 'ARMY', NORTHERN_TUNDRA: 'NOMAD' };

const draftSiege: Drafter = (board, difficulty) => {
  const template = pickAny(board.sieges, board.rng);
  return {
    type: 'SIEGE',
    ...writeTexts(template, difficulty, board),
    targetEntityName: template.target,
    siegeTier: 1,
    siegeEnemyType: garrisons[board.biome] ?? 'BANDIT',
    siegeAllyType: 'LOCAL_FORCE',
    siegeCommanderName: template.siegeCommanderName || template.target,
    siegeCaptureCity: false,
  };
};

/**
 * The enemy comes from the board's hunts, drawn separately after the text.
 */
const draftPatrol: Drafter = (board, difficulty) => ({
  type: 'PATROL',
  ...writeTexts(pickAny(board.patrols, board.rng), difficulty, board),
  targetEntityName: pickHostiles(board),
  patrolKillsRequired: getPatrolKillsRequired(difficulty),
  patrolKillsDone: 0,
  patrolArrived: false,
});

const draftDelivery: Drafter = (board, difficulty) => ({
  type: 'DELIVERY',
  ...writeTexts(pickAny(board.deliveries, board.rng), difficulty, board),
  targetEntityName: pickHostiles(board),
});

function pickDrafter({ sieges, patrols, deliveries, rng }: Board, { siegeWeight, huntWeight }: KindWeights): Drafter {
  const errands = [...(patrols.length > 0 ? [draftPatrol] : []), ...(deliveries.length > 0 ? [draftDelivery] : [])];
  // One roll decides between siege, hunt and errand. With weights of 0.2 and 0.45, 0.1 gives a
  // siege, 0.5 a hunt and 0.7 an errand. Where there are no siege templates, 0.1 falls through to
  // a hunt; where there are no errands, everything but sieges becomes a hunt. Hunts must therefore
  // never be empty.
  const roll = rng();
  if (sieges.length > 0 && roll < siegeWeight) return draftSiege;
  return errands.length === 0 || roll < siegeWeight + huntWeight ? draftHunt : pickAny(errands, rng);
}

/** A contract that needs reputation; other bands can't read what it is about. */
function draftElite(board: Board): Draft | undefined {
  // Elite escorts are never offered, since no drafter or draft type here handles them.
  const templates = eliteQuestTemplates.filter(({ biome, questType }) => biome === board.biome && questType !== 'ESCORT');
  const template = pickWithRng(templates, board.rng);
  if (!template) return undefined;
  const { questType, target, minDifficulty, requiredReputation } = template;
  // Any kind except a patrol is played as a hunt.
  return {
    type: questType === 'PATROL' ? 'PATROL' : 'HUNT',
    ...writeTexts(template, minDifficulty, board, commanders),
    ...(target && { targetEntityName: target }),
    requiredReputation,
  };
}

export interface BoardOptions {
  readonly day?: number;
  readonly knownBlueprintIds?: readonly string[];
  readonly rng?: RandomSource;
}

/** Contracts are remembered by their ids, so those of later boards carry the day. */
const questId = (cityId: string, day: number, index: number): string =>
  ['q', /\d+$/.exec(cityId)?.[0] ?? 0, index + 1, ...(day > 1 ? [day] : [])].join('-');

export function generateCityQuests(site: BoardSite, options: BoardOptions = {}): Quest[] {
  const { day = 1, knownBlueprintIds = [], rng = Math.random } = options;
  const board = openBoard(site, rng);
  // Hunts are the fallback of pickDrafter and lend their enemies to patrols and deliveries, so
  // there is no board without them. Leaving here also means that nothing has been drawn from the
  // rng.
  if (board.hunts.length === 0 || board.places.length === 0) return [];
  const weights = kindWeights.get(site.type)!;
  const count = rollCityQuestCount(site.type, rng);
  // If the biome has no elite template, the count below isn't reduced and an ordinary contract
  // fills the place.
  const elite = rng() < weights.eliteChance ? draftElite(board) : undefined;

  const drafts: Draft[] = [];
  // The elite contract is one of the count: with 4 rolled, three difficulties are drawn here and
  // the elite makes the fourth.
  for (const difficulty of rollQuestDifficulties(elite ? count - 1 : count, site.type, rng)) {
    drafts.push(pickDrafter(board, weights)(board, difficulty, drafts));
  }
  // Added after the loop, so it stays last and its target doesn't block an ordinary hunt.
  if (elite) drafts.push(elite);

  return drafts.map((draft, index) => {
    const { difficulty } = draft;
    // Compared by identity, as an elite draft has the type HUNT or PATROL and can't be told from
    // its type.
    const pay = draft === elite ? 'ELITE' : draft.type;
    return {
      id: questId(site.id, day, index),
      ...draft,
      rewardGold: rollQuestGoldReward(pay, difficulty, rng),
      rewardReputation: getQuestReputationReward(pay, difficulty),
      rewardItem: rollQuestRewardBlueprint(pay, difficulty, knownBlueprintIds, rng),
      rewardAccessory: rollQuestRewardAccessory(pay, difficulty, rng),
      daysLeft: getQuestDaysLeft(pay, difficulty),
      sourceCityId: site.id,
      isCompleted: false,
    };
  });
}

/**
 * The day goes in after the options, so the ids and lastQuestRefreshDay agree.
 */
export const refreshCityQuests = (city: City, day: number, options: Omit<BoardOptions, 'day'> = {}): City => ({
  ...city,
  quests: generateCityQuests(city, { ...options, day }),
  lastQuestRefreshDay: day,
});
