/*
 * Decides at each occasion whether a story begins, which one, and who is in it. A roll passes the
 * running story, the cooldown and the chance in turn, and only then filters the templates, draws
 * one by weight and casts it. A forced start skips all of that but the running story and the cast.
 * Nothing is stored here: both ways hand back an event with a state, and the caller has to keep
 * that state for cooldowns and resumption to work.
 */
import { pickWeighted, type RandomSource } from '../data/random';
import { getDeployableMembers } from '../people/roster';
import type { Mercenary } from '../people/types';
import type { EventMoment, EventTriggerContext } from './conditions';
import { fillEventSlots } from './participants';
import { findEventTemplate, getEventTemplates, instantiateEvent } from './templates';
import type { EventInstance, EventParticipant, EventState, EventTemplate, EventTrigger } from './types';

export type { EventTriggerContext } from './conditions';

/* Whether a story begins, and which. */

const chanceByTrigger: Readonly<Record<Exclude<EventTrigger, 'WORLD_TRAVEL'>, number>> = {
  CITY_ENTER: 0.35,
  POST_BATTLE: 0.4,
  CAMP: 0.35,
};

/** On the road stories grow likelier with every quiet day after the second. */
const roadChance = { base: 0.25, quietDays: 2, perDay: 0.1, most: 0.6 };

/**
 * Whole days are counted, and a last day below zero counts as day 0. With the last story on day
 * 10.7 and the party at day 15.2, 5 days have passed, 3 of them beyond the quiet two, which gives
 * 0.55. One more day reaches the limit.
 */
export function eventTriggerChance({ trigger, party }: EventTriggerContext, { lastEventDay }: EventState): number {
  if (trigger !== 'WORLD_TRAVEL') return chanceByTrigger[trigger];
  const quietDays = Math.floor(party.day) - Math.max(0, Math.floor(lastEventDay));
  return Math.min(roadChance.most, roadChance.base + roadChance.perDay * Math.max(0, quietDays - roadChance.quietDays));
}

/** After the start of any story. */
const eventGlobalCooldownDays = 1.5;

/** On the road only members in the formation take part; elsewhere the whole band does. */
export const eligibleEventParty = ({ trigger, party }: EventTriggerContext): readonly Mercenary[] =>
  trigger === 'WORLD_TRAVEL' ? getDeployableMembers(party.mercenaries, party.day) : party.mercenaries;

const momentOf = (context: EventTriggerContext, { chainFlags }: EventState): EventMoment => ({
  ...context,
  members: eligibleEventParty(context),
  flags: chainFlags,
});

export const eventConditionsMet = ({ conditions }: EventTemplate, moment: EventMoment): boolean =>
  conditions.every((holds) => holds(moment));

const isInCrisis = ({ party }: EventTriggerContext): boolean => party.crisisManager.activeCrisis !== null;

/**
 * The wait runs from the day stored when the story ended and includes its last moment. A story
 * that was never seen has no day, which differs from one seen on day 0.
 */
function isDue({ id, oneShot, cooldownDays }: EventTemplate, day: number, { seenIds, lastSeenById }: EventState): boolean {
  const lastSeenDay = lastSeenById[id];
  return !(oneShot && seenIds.includes(id)) && (lastSeenDay === undefined || day >= lastSeenDay + cooldownDays);
}

/**
 * The trial cast comes last, since it is the costliest test and may use up draws. Its result is
 * thrown away; only whether it succeeded counts.
 */
const isCandidate = (template: EventTemplate, moment: EventMoment, state: EventState, rng: RandomSource): boolean =>
  template.trigger === moment.trigger &&
  isDue(template, moment.party.day, state) &&
  (template.category !== 'CRISIS' || isInCrisis(moment)) &&
  eventConditionsMet(template, moment) &&
  fillEventSlots(template, moment.members, rng) !== null;

/** How much likelier stories of these categories are than others of the same weight. */
const categoryFactors: Readonly<Partial<Record<EventTemplate['category'], number>>> = { CRISIS: 2, GREAT_POWER: 1.25 };

/**
 * The factor multiplies the story's own weight, so a great power's story of weight 2 counts as
 * 2.5.
 */
export const pickWeightedEvent = (candidates: readonly EventTemplate[], rng: RandomSource): EventTemplate | null =>
  pickWeighted(candidates, ({ weight, category }) => weight * (categoryFactors[category] ?? 1), rng);

export interface StoryStart {
  readonly event: EventInstance | null;
  readonly state: EventState;
}

/**
 * Sets the general cooldown only. The story is not marked as seen here; that happens when its
 * outcome is recorded, which also clears the active event.
 */
function begin(template: EventTemplate, participants: readonly EventParticipant[], day: number, state: EventState): StoryStart {
  const event = instantiateEvent(template, participants);
  const cooldownUntilDay = day + eventGlobalCooldownDays;
  return { event, state: { ...state, activeEvent: event, lastEventDay: day, cooldownUntilDay } };
}

/** One a day at most. A story that was interrupted, by a saved game for instance, goes on at the next occasion. */
export function rollStoryEvent(context: EventTriggerContext, state: EventState, rng: RandomSource = Math.random): StoryStart {
  const { day } = context.party;
  const nothing = { event: null, state };
  if (state.activeEvent) return { event: state.activeEvent, state };
  // Both tests are needed: a cooldown may be over while the whole day is still the same, and it
  // may also reach past midnight.
  if (day < state.cooldownUntilDay || Math.floor(day) === Math.floor(state.lastEventDay)) return nothing;
  // A failed roll leaves the state as it was, so the next occasion on the same day may roll again.
  if (rng() > eventTriggerChance(context, state)) return nothing;

  const moment = momentOf(context, state);
  const candidates = getEventTemplates().filter((template) => isCandidate(template, moment, state, rng));
  const template = pickWeightedEvent(candidates, rng);
  // The cast is drawn afresh and may differ from the trial. If the new draws leave a required part
  // empty, no story begins and no cooldown starts.
  const participants = template && fillEventSlots(template, moment.members, rng);
  return participants ? begin(template, participants, day, state) : nothing;
}

export interface ForcedStart extends StoryStart {
  readonly error?: string;
}

/** Begins a story whatever the day, its conditions and chance say. Only its slots must find their members. */
export function forceStoryEvent(
  eventId: string,
  context: EventTriggerContext,
  state: EventState,
  rng: RandomSource = Math.random,
): ForcedStart {
  // Here the error comes together with the running event, so a caller can't take an error to mean
  // that there is no event.
  if (state.activeEvent) return { event: state.activeEvent, state, error: '当前已有事件正在进行。' };
  const template = findEventTemplate(eventId);
  if (!template) return { event: null, state, error: `未找到事件：${eventId}` };
  // The rule of the road still holds: with that trigger only members in the formation can be cast.
  const participants = fillEventSlots(template, eligibleEventParty(context), rng);
  return participants
    ? begin(template, participants, context.party.day, state)
    : { event: null, state, error: '当前队伍不满足该事件需要的角色条件，无法强制触发。' };
}
