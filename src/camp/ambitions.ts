/*
 * Runs the cycle of the band's goals, from the offer through the choice to giving up or payment.
 * The table's rules are read once, with their condition texts turned into functions. When
 * shouldOfferAmbition holds, offerAmbitionChoices picks the choices, and the chosen goal is kept
 * in the party's ambition state until it is cancelled or payAmbitionReward finds it reached.
 * Nothing is changed in place: each step returns a new state or party, which the caller has to
 * store. Chance enters through the rng argument, so that a seeded source gives repeatable results.
 */
import { getIncomeMultiplier } from '../data/difficulty';
import { isWarBanner, warBannerAmbitionId, warBannerItemId, weaponTemplates } from '../data/items/catalogue';
import { itemsOfParty } from '../data/items/ownedItems';
import { shuffled, type RandomSource } from '../data/random';
import { flag, indexById, number, optionalNumber, readTable, text } from '../data/table/schema';
import { createItemInstanceId, instanceFromTemplate } from '../crafting/itemInstances';
import type { AmbitionState, Party } from '../world/types';
import {
  parseAmbitionAvailableCondition,
  parseAmbitionCompleteCondition,
  parseAmbitionProgressFormat,
} from './ambitionConditions';

/* Goals that the band sets itself. It has one at a time, and giving it up costs morale. */

const goldByDifficulty = [50, 100, 200];

/**
 * Missing gold is filled in by difficulty: 1 gives 50, 2 gives 100 and 3 gives 200. The lookup
 * relies on difficulty being one of these three. A goldReward of 0 in the table is kept, since
 * only a missing one is replaced.
 */
export const ambitionRules = readTable('ambitions', {
  id: text(),
  name: text(),
  description: text(),
  type: text(),
  reputationReward: number(100),
  goldReward: optionalNumber(),
  stage: number(1),
  difficulty: number(1, { min: 1, max: 3 }),
  completeCondition: text(),
  availableCondition: text(),
  progressFormat: text(),
  /** An available goal that was left out of so many offers comes first in the next; 0 switches that off. */
  pityMaxMisses: number(),
  forceOfferWhenAvailable: flag(),
}).map(({ completeCondition, availableCondition, progressFormat, ...rule }) => ({
  ...rule,
  goldReward: rule.goldReward ?? goldByDifficulty[rule.difficulty - 1]!,
  checkComplete: parseAmbitionCompleteCondition(completeCondition),
  checkAvailable: parseAmbitionAvailableCondition(availableCondition),
  getProgress: parseAmbitionProgressFormat(progressFormat),
}));

export type AmbitionRule = (typeof ambitionRules)[number];
export type ChosenAmbition = NonNullable<AmbitionState['currentAmbition']>;

const rulesById = indexById(ambitionRules);

interface AmbitionTypeInfo {
  readonly name: string;
  /** The name of a sign in the style kit. */
  readonly icon: string;
}

const typeInfos: Readonly<Record<string, AmbitionTypeInfo>> = {
  COMBAT: { name: '武功', icon: 'blade' },
  ECONOMY: { name: '财富', icon: 'coin' },
  TEAM: { name: '人才', icon: 'people' },
  EQUIPMENT: { name: '军备', icon: 'shield' },
  EXPLORATION: { name: '壮游', icon: 'eye' },
  DIPLOMACY: { name: '外交', icon: 'banner' },
};

/**
 * A type that typeInfos doesn't list still gets a name and an icon, so it can be shown.
 */
export const ambitionTypeInfo = (type: string): AmbitionTypeInfo => typeInfos[type] ?? { name: '其他', icon: 'slips' };

/**
 * Reached goals stay out for good, a goal given up only until the next choice empties
 * lastCancelledIds. The conditions look at the whole party, so the result can change with gold or
 * the day while the ambition state stays the same.
 */
export function availableAmbitions(party: Party): AmbitionRule[] {
  const { completedIds, lastCancelledIds } = party.ambitionState;
  return ambitionRules.filter(
    ({ id, checkAvailable }) => !completedIds.includes(id) && !lastCancelledIds.includes(id) && checkAvailable(party),
  );
}

/** A young band is offered small goals first. */
export function ambitionStage(party: Party): 1 | 2 | 3 {
  // Completed goals or days are each enough to move up, so a band without any goal reached is at
  // stage 2 from day 20. Stage 3 has to be tested first, because six goals would also pass the
  // test for stage 2.
  const { totalCompleted } = party.ambitionState;
  if (totalCompleted >= 6 || party.day > 50) return 3;
  return totalCompleted >= 3 || party.day >= 20 ? 2 : 1;
}

export function shouldOfferAmbition(party: Party): boolean {
  const { currentAmbition, nextSelectionDay, noAmbitionUntilDay } = party.ambitionState;
  // Both dates must have come: the pause after the last goal and the rest that the player asked
  // for.
  const isDue = party.day >= nextSelectionDay && party.day >= noAmbitionUntilDay;
  return currentAmbition === null && isDue && availableAmbitions(party).length > 0;
}

export interface AmbitionOffer {
  readonly choices: readonly AmbitionRule[];
  /** Whether the player may also choose no goal: after the first two that he reached. */
  readonly showNoAmbition: boolean;
  /** How often each goal was available but not offered. To be stored as soon as the offer is seen. */
  readonly updatedPityCounters: AmbitionState['pityCounters'];
}

const mostChoices = 3;
/**
 * Each order names all three stages, because byStage passes over goals of a stage that isn't
 * listed. A band at stage 2 gets larger goals before it falls back on those of stage 1.
 */
const stageOrders = { 1: [1, 2, 3], 2: [2, 3, 1], 3: [3, 2, 1] } as const;

/** The band's own stage first, easy goals before hard ones, otherwise by chance. */
const byStage = (party: Party, available: readonly AmbitionRule[], rng: RandomSource): AmbitionRule[] =>
  stageOrders[ambitionStage(party)].flatMap((stage) =>
    shuffled(
      available.filter((rule) => rule.stage === stage),
      rng,
    ).sort((a, b) => a.difficulty - b.difficulty),
  );

export function offerAmbitionChoices(party: Party, rng: RandomSource = Math.random): AmbitionOffer {
  const { pityCounters, totalCompleted } = party.ambitionState;
  const showNoAmbition = totalCompleted >= 2;
  const available = availableAmbitions(party);
  // Without goals to offer, the counters are returned as they are, so nothing counts as a miss.
  if (available.length === 0) return { choices: [], showNoAmbition, updatedPityCounters: pityCounters };

  const missesOf = ({ id }: AmbitionRule): number => pityCounters[id] ?? 0;
  const withPity = available.filter(({ pityMaxMisses }) => pityMaxMisses > 0);
  // In order of priority: forced goals, then those left out often enough, the longest wait first,
  // then everything by stage. With a pityMaxMisses of 2, a goal left out of two offers moves up
  // for the third. A goal can stand here more than once.
  const wanted = [
    ...available.filter(({ forceOfferWhenAvailable }) => forceOfferWhenAvailable),
    ...withPity.filter((rule) => missesOf(rule) >= rule.pityMaxMisses).sort((a, b) => missesOf(b) - missesOf(a)),
    ...byStage(party, available, rng),
  ];
  // Keeps the first goal of each type, which also removes the repeats of a single goal. A forced
  // goal can therefore displace an overdue one of the same type.
  const ofEachType = wanted.filter(({ type }, place) => wanted.findIndex((rule) => rule.type === type) === place);
  // These fill the places that remain when fewer than three types are open: with two types, one of
  // them appears twice if it has another goal.
  const others = available.filter((rule) => !ofEachType.includes(rule));
  const choices = [...ofEachType, ...shuffled(others, rng)].slice(0, mostChoices);
  // An offered goal goes back to 0 and the others gain one. Counts are kept only for goals
  // available at this offer, so a goal that was closed meanwhile starts again from 0.
  const misses = withPity.map((rule) => [rule.id, choices.includes(rule) ? 0 : missesOf(rule) + 1]);
  return { choices, showNoAmbition, updatedPityCounters: Object.fromEntries(misses) };
}

/**
 * Copies the plain values and leaves out the rule's functions. The copy lets a goal still be named
 * after the table has dropped it.
 */
const record = ({ id, name, description, type, reputationReward, goldReward }: AmbitionRule): ChosenAmbition => ({
  id,
  name,
  description,
  type,
  reputationReward,
  goldReward,
});

/**
 * Expects an id from an offer: availability isn't tested here, and a goal still held would be
 * replaced. An id that the table doesn't have returns the same state object.
 */
export function chooseAmbition(party: Party, id: string): AmbitionState {
  const state = party.ambitionState;
  const rule = rulesById.get(id);
  return rule ? { ...state, currentAmbition: record(rule), lastCancelledIds: [] } : state;
}

const restDays = 7;

/**
 * Both dates move to the end of the rest. The goal given up last is forgotten, so it may be
 * offered again afterwards.
 */
export function chooseNoAmbition(party: Party): AmbitionState {
  const until = party.day + restDays;
  const rest = { noAmbitionUntilDay: until, nextSelectionDay: until };
  return { ...party.ambitionState, ...rest, currentAmbition: null, lastCancelledIds: [] };
}

/** One to two days after the present goal has ended. */
const nextChoiceDay = ({ day }: Party, rng: RandomSource): number => day + 1 + rng();

/**
 * Replaces the list of cancelled goals, so it holds just the latest. It returns the ambition state
 * alone and takes no morale itself. Without a current goal the same state object comes back.
 */
export function cancelAmbition(party: Party, rng: RandomSource = Math.random): AmbitionState {
  const state = party.ambitionState;
  if (!state.currentAmbition) return state;
  const lastCancelledIds = [state.currentAmbition.id];
  return { ...state, currentAmbition: null, lastCancelledIds, nextSelectionDay: nextChoiceDay(party, rng) };
}

export function completeAmbition(party: Party, rng: RandomSource = Math.random): AmbitionState {
  const state = party.ambitionState;
  if (!state.currentAmbition) return state;
  const { id } = state.currentAmbition;
  // A reached goal isn't offered again, so its counter is dropped.
  const { [id]: _reached, ...pityCounters } = state.pityCounters;
  return {
    ...state,
    currentAmbition: null,
    completedIds: [...state.completedIds, id],
    lastCancelledIds: [],
    totalCompleted: state.totalCompleted + 1,
    pityCounters,
    nextSelectionDay: nextChoiceDay(party, rng),
  };
}

/**
 * Undefined when no goal is held, and also when the table no longer has the one that is held. Such
 * a goal never counts as reached and shows no progress, but it can still be cancelled, which needs
 * only its stored copy.
 */
const currentRule = (party: Party): AmbitionRule | undefined => rulesById.get(party.ambitionState.currentAmbition?.id ?? '');

export const isAmbitionComplete = (party: Party): boolean => currentRule(party)?.checkComplete(party) ?? false;

export const ambitionProgressText = (party: Party): string | undefined => currentRule(party)?.getProgress?.(party);

/** The current goal as the table has it today, or as it was chosen if the table no longer has it. */
export function currentAmbitionInfo(party: Party): ChosenAmbition | null {
  // The table comes first, so a changed name or reward also applies to a goal that was chosen
  // before the change.
  const rule = currentRule(party);
  return rule ? record(rule) : party.ambitionState.currentAmbition;
}

export interface AmbitionReward {
  readonly nextParty: Party;
  readonly message: string;
}

/** Adds the war banner, even to a full wagon, unless the band has one. */
function grantWarBanner(party: Party): Party {
  const template = weaponTemplates.find(({ id }) => id === warBannerItemId);
  // Looks through everything the party owns, not just the wagon. Returning the same object
  // matters: payAmbitionReward compares the two parties to tell whether a banner was added.
  if (!template || itemsOfParty(party).some(isWarBanner)) return party;
  const banner = instanceFromTemplate(template, createItemInstanceId(template, 'reward'));
  return { ...party, inventory: [...party.inventory, banner] };
}

/** The gold for a goal at this difficulty. */
export const ambitionGold = (
  { goldReward }: Pick<AmbitionRule, 'goldReward'>,
  { difficulty }: Pick<Party, 'difficulty'>,
): number => Math.floor(goldReward * getIncomeMultiplier(difficulty));

/** Pays the reward when the current goal is reached; null when it isn't. */
export function payAmbitionReward(party: Party, rng: RandomSource = Math.random): AmbitionReward | null {
  const ambition = isAmbitionComplete(party) ? currentAmbitionInfo(party) : null;
  if (!ambition) return null;
  const gold = ambitionGold(ambition, party);
  // Without a multiplier the limit is 1, and a draw from Math.random is always below that; at 0.5
  // about half of the goals cheer the band. Morale is then set to 1, not raised by 1. This draw
  // comes before the one for the next choice, an order on which seeded results depend.
  const isCheered = rng() < (party.moraleGainMultiplier ?? 1);
  const paid: Party = {
    ...party,
    gold: party.gold + gold,
    reputation: party.reputation + ambition.reputationReward,
    moraleModifier: isCheered ? 1 : party.moraleModifier,
    ambitionState: completeAmbition(party, rng),
  };
  const nextParty = ambition.id === warBannerAmbitionId ? grantWarBanner(paid) : paid;
  const news = [
    `目标达成「${ambition.name}」！声望 +${ambition.reputationReward}`,
    gold > 0 && `金币 +${gold}`,
    nextParty !== paid && '获得战团战旗 ×1',
  ];
  // Parts that don't apply are false and are filtered out, so a goal without gold or banner gives
  // just the first sentence.
  return { nextParty, message: news.filter(Boolean).join('，') };
}
