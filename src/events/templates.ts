/*
 * Joins the tables of stories, slots, choices and effects into templates. Slots and choices find
 * their story by its id, and effects find their choice by story, choice and branch together. The
 * list is built at the first request and then shared by all who ask. A template becomes a running
 * event once it is paired with a cast.
 */
import { choice, flag, from, integer, number, optionalText, readTable, text, type Field } from '../data/table/schema';
import { parseEventCheck, parseEventEffect, parseSlotConditions, splitEventList } from './cells';
import { parseEventConditions } from './conditions';
import type { EventInstance, EventParticipant, EventTemplate } from './types';

/* Every story that can be told, put together from its tables. */

const parsed = <T>(parse: (cell: string) => T): Field<T> => ({ read: (cell) => parse(cell ?? '') });

const eventSchema = {
  id: text(),
  category: choice(['WORLD', 'CITY', 'CAMP', 'CONTRACT', 'CRISIS', 'GREAT_POWER'], 'WORLD'),
  trigger: choice(['WORLD_TRAVEL', 'CITY_ENTER', 'POST_BATTLE', 'CAMP'], 'WORLD_TRAVEL'),
  title: text(),
  description: text(),
  weight: number(1),
  cooldownDays: number(5),
  oneShot: flag(),
  conditions: parsed(parseEventConditions),
  followups: parsed(splitEventList),
};

/**
 * The strategy is free text here; its meaning is looked up only when the slot is cast.
 */
const slotSchema = {
  eventId: text(),
  slotId: text('primary'),
  required: flag(true),
  strategy: text('random'),
  conditions: parsed(parseSlotConditions),
  excludeSlots: parsed(splitEventList),
};

/**
 * The id is taken from the column by which the rows of effects name their choice, so the two must
 * agree.
 */
const choiceSchema = {
  eventId: text(),
  id: from('choiceId', text()),
  order: integer(),
  text: text(),
  consequenceText: text(),
  successText: optionalText(),
  failText: optionalText(),
  check: parsed(parseEventCheck),
  nextEventId: optionalText(),
};

/**
 * Effects of the base branch apply whatever the check brings; those of success or fail are added
 * to them. A row with any other branch is picked up by nobody.
 */
const effectSchema = { eventId: text(), choiceId: text(), branch: text('base'), scope: text(), effect: text() };

const leastChoices = 2;

export function buildEventTemplates(): EventTemplate[] {
  const slots = readTable('event_slots', slotSchema);
  // Sorting once is enough, because the filter for each story keeps the order.
  const choices = readTable('event_choices', choiceSchema).sort((a, b) => a.order - b.order);
  const effects = readTable('event_effects', effectSchema);

  // An effect that can't be parsed comes back as null and drops out of the list.
  const effectsOf = (eventId: string, choiceId: string, branch: string) =>
    effects
      .filter((row) => row.eventId === eventId && row.choiceId === choiceId && row.branch === branch)
      .flatMap(({ scope, effect }) => parseEventEffect(scope, effect) ?? []);

  // A story that fails the last filter is gone for every caller: it can be neither rolled nor
  // forced by its id.
  return readTable('events', eventSchema)
    .map((event) => ({
      ...event,
      participants: slots.filter(({ eventId }) => eventId === event.id),
      choices: choices
        .filter(({ eventId }) => eventId === event.id)
        .map(({ eventId, ...option }) => ({
          ...option,
          effects: effectsOf(eventId, option.id, 'base'),
          onSuccessEffects: effectsOf(eventId, option.id, 'success'),
          onFailEffects: effectsOf(eventId, option.id, 'fail'),
        })),
    }))
    .filter((event) => event.participants.length > 0 && event.choices.length >= leastChoices);
}

let templates: readonly EventTemplate[] | undefined;

/**
 * All callers hold the same array and the same templates, so nobody may change them.
 */
export const getEventTemplates = (): readonly EventTemplate[] => (templates ??= buildEventTemplates());

export const findEventTemplate = (eventId: string): EventTemplate | undefined =>
  getEventTemplates().find(({ id }) => id === eventId);

/**
 * Conditions, weight and followups stay behind in the template; whoever ends the story needs them
 * from there.
 */
export const instantiateEvent = (
  { id, title, description, category, trigger, choices }: EventTemplate,
  participants: readonly EventParticipant[],
): EventInstance => ({ id, title, description, category, trigger, choices, participants });
