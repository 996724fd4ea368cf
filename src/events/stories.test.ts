/*
 * Tells every story to one band and takes each of its choices, then checks the world that comes
 * out and the texts that go with it. The templates are read and the stories begun while the tests
 * are still being collected, because the lists of cases are made from them. Party and world are
 * built once and shared; each case starts from them again and compares its result with the
 * untouched world.
 */
import { describe, expect, test } from 'vitest';
import { enemyCompositions } from '../combat/setup/compositions';
import { migratePartySockets } from '../crafting/socketMigration';
import { rawRows } from '../data/table/tables';
import { traitsById } from '../data/traits';
import { makeMercenary } from '../people/testPeople';
import { findBreaches } from '../tools/worldBreaches';
import { createCrisisManager, startCrisis } from '../world/sim/crises';
import { cityAt, makeBand, makeWorld } from '../world/sim/testLife';
import { applyEventEffects } from './effects';
import { resolveEventChoice } from './outcomes';
import { getEventTemplates } from './templates';
import { castSize, givePasts } from './testCast';
import { forceStoryEvent } from './trigger';
import type { EventChoice, EventInstance } from './types';

/* The stories as they are written: each is told to a band in which every part finds somebody. */

const members = Array.from({ length: castSize }, (_, place) => makeMercenary({ id: `m${place}`, name: `成员${place}` }));
const { crisisManager } = startCrisis(createCrisisManager(), 'WAR', 'NORMAL', 5, () => 0.5);
const cities = [cityAt('安邑', 8, 20), cityAt('大梁', 30, 20)];
const stores = { food: 60, medicine: 20, repairSupplies: 20, reputation: 20 };
const party = makeBand({ x: 12, y: 20, day: 5, ...stores, mercenaries: givePasts(members), crisisManager });
const world = makeWorld({ cities, party, timeScale: 1 });

const templates = getEventTemplates();
/**
 * Each story starts from the same event state, so none stands in the way of the next. If a story
 * found no cast, the event would be null and collection itself would break, before any case ran.
 */
const tell = (eventId: string): EventInstance =>
  forceStoryEvent(eventId, { trigger: 'WORLD_TRAVEL', party }, party.eventState, () => 0.5).event!;

/**
 * The one draw serves both the pick of a random member and the check, while the effects get a
 * steady 0.5. That keeps every case repeatable.
 */
const takeChoice = (event: EventInstance, choice: EventChoice, draw: number) => {
  const outcome = resolveEventChoice(choice, party, event.participants, () => draw);
  const scene = { event, checkMemberId: outcome.targetId, rng: () => 0.5 };
  return { ...outcome, ...applyEventEffects(world, outcome.effects, scene) };
};

// The builder drops stories without slots or with too few choices, and without a word. Comparing
// with the raw rows brings such a loss to light.
test('every story and every choice in the tables is read', () => {
  expect(templates.map(({ id }) => id).toSorted()).toEqual(
    rawRows('events')
      .map(({ id }) => id!)
      .toSorted(),
  );
  // The count also falls short when a choice names a story that doesn't exist.
  expect(templates.flatMap(({ choices }) => choices)).toHaveLength(rawRows('event_choices').length);
});

describe.each(templates.map(({ id, title }) => [id, title]))('%s %s', (id) => {
  const event = tell(id);
  // The chance of a check is kept between 0.05 and 0.95, so a draw of 0 always succeeds and 0.99
  // always fails. A choice without a check always succeeds and needs one case only.
  const cases = event.choices.flatMap((choice) =>
    (choice.check ? [0, 0.99] : [0]).map((draw) => [choice.id, draw, choice] as const),
  );

  test.each(cases)('%s (%d) leaves a sound world and says what happened', (_, draw, choice) => {
    const { success, resultText, effects, summary, pendingCombat, world: after } = takeChoice(event, choice, draw);
    expect(success).toBe(draw === 0);
    expect(findBreaches(after, world)).toEqual([]);
    expect(after.party.mercenaries.flatMap(({ traits }) => traits).filter((trait) => !traitsById.has(trait))).toEqual([]);
    // Undefined stands for a choice that leads to no fight.
    expect([undefined, ...enemyCompositions.keys()]).toContain(pendingCombat?.type);
    // what it gives is worth the same after the game is loaded
    expect(migratePartySockets(after.party).inventory).toEqual(after.party.inventory);

    // flags, and traits that a member already has or never had, add no line to the summary
    const silent = effects.filter(({ type }) => /Trait|Flag/.test(type));
    // Five effects of which two are silent need at least three lines; more are allowed.
    expect(summary.length).toBeGreaterThanOrEqual(effects.length - silent.length);
    const slots = event.participants.map(({ slotId }) => `{${slotId}}`);
    // A placeholder whose slot has no participant would be shown to the player with its braces.
    const named = [event.description, choice.text, resultText].join('').match(/\{[^}]*\}/g) ?? [];
    expect(named.filter((slot) => !slots.includes(slot))).toEqual([]);
    expect(JSON.stringify([summary, after.party.activeQuest, pendingCombat])).not.toMatch(/\{(primary|secondary)/);
  });
});
