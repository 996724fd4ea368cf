import { clamp } from '../data/numbers';
import { pickWithRng, type RandomSource } from '../data/random';
import { number, readTable, text, type RecordOf } from '../data/table/schema';
import type { Mercenary } from '../people/types';
import type { Party } from '../world/types';
import type { EventChoice, EventCheck, EventEffect, EventParticipant, EventState, EventTemplate } from './types';

/* The outcome of a choice, and the remedies that spare the band a part of it. */

type Participants = readonly EventParticipant[];

/** The member whom the check itself names: the one in its slot, or the best of the band. */
function findCheckMember(
  { mercenaries }: Pick<Party, 'mercenaries'>,
  { stat, participantSlot, target }: EventCheck,
  participants: Participants,
): Mercenary | undefined {
  const player = participants.find(({ slotId }) => slotId === participantSlot);
  const member = player && mercenaries.find(({ id }) => id === player.characterId);
  if (member || target !== 'highest') return member;
  const best = Math.max(...mercenaries.map(({ stats }) => stats[stat]));
  return mercenaries.find(({ stats }) => stats[stat] === best);
}

/** A check that names nobody is taken by a random member. */
export const pickCheckMember = (
  party: Pick<Party, 'mercenaries'>,
  check: EventCheck,
  participants: Participants,
  rng: RandomSource = Math.random,
): Mercenary | undefined => findCheckMember(party, check, participants) ?? pickWithRng(party.mercenaries, rng);

export function getCheckChance({ stat, difficulty, bonusTraitIds, bonus = 0 }: EventCheck, { stats, traits }: Mercenary): number {
  const help = bonusTraitIds.some((id) => traits.includes(id)) ? bonus : 0;
  return clamp((stats[stat] + help) / Math.max(1, difficulty), 0.05, 0.95);
}

export interface EventChoiceResult {
  readonly success: boolean;
  readonly effects: readonly EventEffect[];
  readonly resultText: string;
  /** Who took the check. */
  readonly targetId?: string;
  readonly nextEventId?: string;
}

export function resolveEventChoice(
  choice: EventChoice,
  party: Pick<Party, 'mercenaries'>,
  participants: Participants,
  rng: RandomSource = Math.random,
): EventChoiceResult {
  const { check, effects, onSuccessEffects, onFailEffects, consequenceText, successText, failText, nextEventId } = choice;
  if (!check) return { success: true, effects, resultText: consequenceText, nextEventId };
  const member = pickCheckMember(party, check, participants, rng);
  const success = member !== undefined && rng() < getCheckChance(check, member);
  return {
    success,
    effects: [...effects, ...(success ? onSuccessEffects : onFailEffects)],
    resultText: (success ? successText : failText) ?? consequenceText,
    targetId: member?.id,
    nextEventId,
  };
}

// Remedies

const remedySchema = { eventId: text(), choiceId: text(), goldCost: number(), foodCost: number(), waiveType: text() };

export type EventRemedy = Pick<RecordOf<typeof remedySchema>, 'goldCost' | 'foodCost' | 'waiveType'>;

const eventChoiceRemedies = readTable('event_choice_remedies', remedySchema);

const remedyPerkId = 'bg_social_remedy';

export const canPayRemedy = ({ gold, food }: Party, { goldCost, foodCost }: EventRemedy): boolean =>
  gold >= goldCost && food >= foodCost;

/** The remedy for a choice, if a member who is present has the perk for it and the band can pay. */
export function findRemedy(party: Party, eventId: string, choiceId: string): EventRemedy | undefined {
  const remedy = eventChoiceRemedies.find((row) => row.eventId === eventId && row.choiceId === choiceId);
  const isKnown = party.mercenaries.some(
    ({ perks, stationedStrongholdId }) => perks.includes(remedyPerkId) && !stationedStrongholdId,
  );
  return remedy && isKnown && canPayRemedy(party, remedy) ? remedy : undefined;
}

/** The effects of the choice, with the cost of the remedy in place of the loss that it waives. */
export function remedyEffects(effects: readonly EventEffect[], remedy: EventRemedy): EventEffect[] {
  const { goldCost, foodCost, waiveType } = remedy;
  const isWaived = ({ scope, type, amount = 0 }: EventEffect): boolean => scope === 'party' && type === waiveType && amount < 0;
  return [
    ...effects.filter((effect) => !isWaived(effect)),
    { scope: 'party', type: 'gold', amount: -goldCost },
    { scope: 'party', type: 'food', amount: -foodCost },
  ];
}

// The end

const changeFlags: Readonly<Record<string, (flags: readonly string[], flag: string) => readonly string[]>> = {
  addFlag: (flags, flag) => (flags.includes(flag) ? flags : [...flags, flag]),
  removeFlag: (flags, flag) => flags.filter((other) => other !== flag),
};

/** Ends the story, and stores which stories it makes possible. */
export function recordEventOutcome(
  state: EventState,
  { id, followups }: Pick<EventTemplate, 'id' | 'followups'>,
  day: number,
  effects: readonly EventEffect[],
  nextEventId?: string,
): EventState {
  const next = [...followups, ...(nextEventId ? [nextEventId] : [])];
  const changes = [...next.map((eventId) => ({ type: 'addFlag', textValue: `followup:${eventId}` })), ...effects];
  return {
    ...state,
    seenIds: state.seenIds.includes(id) ? state.seenIds : [...state.seenIds, id],
    lastSeenById: { ...state.lastSeenById, [id]: day },
    chainFlags: changes.reduce(
      (flags, { type, textValue }) => (textValue && changeFlags[type]?.(flags, textValue)) || flags,
      state.chainFlags,
    ),
    activeEvent: null,
  };
}
