/*
 * Runs a seeded world step by step for a number of days, checks it after every step and reports
 * what happened and which rules broke. Each turn of the loop lets the band act, advances the
 * world, checks the result against the state just before the advance, and then lets the band
 * answer the events. Events go into a tally that is emptied with each monthly report, while
 * breaches are kept for the whole run and decide the exit code. Contracts can also be tried on
 * chosen days, with their own source of random numbers.
 */
import { difficultyIds } from '../data/difficulty';
import { optionalChoice } from '../data/items/fields';
import { stringSeededRandom } from '../data/random';
import { number, text } from '../data/table/schema';
import { worldLayouts } from '../world/gen/worldLayouts';
import { advanceWorld, type World, type WorldEvent } from '../world/sim/worldLoop';
import { tryContracts } from './contractTrials';
import { foundWorld, playOn } from './livingWorld';
import { readOptions } from './options';
import { watchTowns } from './townWatch';
import { findBreaches } from './worldBreaches';

const layoutIds = worldLayouts.map(({ id }) => id);

const given = readOptions(
  `
Lets the world live without a page, and names every rule that it breaks.

npm run year -- --seed 1                    a year around a band that camps
npm run year -- --seed 1 --roam --days 90   the band takes contracts and fights whoever it meets
npm run year -- --contracts 6 --days 120    every sixth day each contract on offer is tried in a copy of the world
npm run year -- --trace                     everything there is to tell

--difficulty   ${difficultyIds.join(' ')}
--layout       ${layoutIds.join(' ')}
`,
  {
    seed: text('1'),
    days: number(365),
    contracts: number(),
    difficulty: optionalChoice(difficultyIds),
    layout: optionalChoice(layoutIds),
  },
  ['roam', 'trace'],
);

/**
 * This source drives the founding, the band and the advance. It is separate from the one put in
 * place of `Math.random`, so draws from one don't shift the other.
 */
const rng = stringSeededRandom(`year ${given.seed}`);
// some rules call Math.random by default; seeded, it gives the same year for the same seed
Math.random = stringSeededRandom(`elsewhere ${given.seed}`);
/**
 * With 90 days the loop runs until day 91.
 */
const lastDay = 1 + given.days;

/** How often each kind of event happened this month. */
let happened = new Map<string, number>();
const count = (what: string): void => void happened.set(what, (happened.get(what) ?? 0) + 1);
/**
 * Keyed by the whole line, so "gold is -1" and "gold is -2" count as two broken rules.
 */
const breaches = new Map<string, number>();

/**
 * Only the first occurrence is printed; repeats just raise the count, or a lasting breach would
 * fill the screen at every step.
 */
function noteBreach(breach: string, { party }: World): void {
  if (!breaches.has(breach)) console.log(`  ${party.day.toFixed(2)}  BROKEN RULE: ${breach}`);
  breaches.set(breach, (breaches.get(breach) ?? 0) + 1);
}

/**
 * There is no default case: the return type makes the compiler object when an event type has no
 * line here.
 */
const lineOf = (event: WorldEvent): string => {
  switch (event.type) {
    case 'toast':
    case 'refusal':
      return event.text;
    case 'notices':
      return event.texts.join('；');
    case 'crisis':
    case 'campaign':
      return `${event.announcement.title}：${event.announcement.effectSummary}`;
    case 'encounter':
      return `遭遇 ${event.entity.name}`;
    case 'cityReached':
      return `抵达 ${event.city.name}`;
    case 'strongholdReached':
      return `抵达据点 ${event.strongholdId}`;
    case 'dayOnTheRoad':
      return `在途 ${event.biome}`;
    case 'clash':
      return `${event.winner.name} 击溃 ${event.loser.name}`;
  }
};

/**
 * News is printed even without the trace, and is therefore left out of the monthly tally.
 */
const isNews = ({ type }: WorldEvent): boolean => type === 'crisis' || type === 'campaign' || type === 'notices';

/**
 * Also starts a new tally, so a second call in the same month would show no events.
 */
function printMonth({ party, entities, camps }: World): void {
  const { day, gold, food, reputation, crisisManager } = party;
  const countOf = (type: string): number => entities.filter((entity) => entity.worldAIType === type).length;
  const people = ['TRADER', 'ARMY', 'BANDIT', 'BEAST', 'NOMAD', 'CULT', 'UNDEAD'].map((type) => `${type} ${countOf(type)}`);
  console.log(
    `\nDay ${Math.floor(day)}: gold ${gold}, food ${food}, reputation ${reputation}, mandate ${crisisManager.mandateOfHeaven.toFixed(1)}`,
  );
  console.log(
    `  ${entities.length} parties (${people.join(', ')}), ${camps.filter(({ destroyed }) => destroyed).length} camps in ashes`,
  );
  const told = [...happened].sort((a, b) => b[1] - a[1]).slice(0, 8);
  if (told.length > 0) console.log(`  ${told.map(([what, times]) => `${what} ×${times}`).join(', ')}`);
  happened = new Map();
}

let trials = 0;

/** The trials draw from a random source of their own, so that the year goes on as it would without them. */
function tryAll(today: World): void {
  // The year's source is kept and put back after the trials with its place in the sequence
  // unchanged.
  const elsewhere = Math.random;
  Math.random = stringSeededRandom(`trials ${today.party.day}`);
  for (const city of today.cities) {
    for (const { title, failure } of tryContracts(today, city, Math.random)) {
      trials++;
      if (failure) noteBreach(`「${title}」 of ${city.name}: ${failure}`, today);
    }
  }
  Math.random = elsewhere;
}

/**
 * From 12.9 to 13.0 is a new day, from 12.1 to 12.9 is not.
 */
const isNewDay = ({ party }: World, before: World): boolean => Math.floor(party.day) > Math.floor(before.party.day);

/** Stops a calendar that stands still: a day takes some fifty steps. */
const mostMoments = given.days * 500;

const findBarredTowns = watchTowns();
let world = foundWorld(given, rng);
const startMs = performance.now();
let checkingMs = 0;
let moments = 0;
// Two ends: the last day, or 500 steps for each day asked for, which is 45000 for 90 days.
while (world.party.day < lastDay && moments < mostMoments) {
  // The band acts before the comparison state is taken, so what it changes here isn't blamed on
  // the advance.
  const before = playOn(world, [], given.roam ?? false, rng);
  const { world: next, events } = advanceWorld(before, 0.1, rng);
  moments++;
  for (const event of events) {
    if (given.trace || isNews(event)) console.log(`  ${next.party.day.toFixed(1)}  ${lineOf(event)}`);
    // Clashes are tallied by the types of winner and loser, toasts by their text, and other events
    // by their type.
    if (event.type === 'clash') count(`${event.winner.type} beats ${event.loser.type}`);
    else if (!isNews(event)) count(event.type === 'toast' ? event.text : event.type);
  }
  const checkMs = performance.now();
  for (const breach of [...findBreaches(next, before), ...findBarredTowns(next)]) noteBreach(breach, next);
  // The new-day test keeps a day from being tried at each of its steps. With `--contracts 6` the
  // trials fall on days 6, 12, 18 and so on.
  if (given.contracts > 0 && isNewDay(next, before) && Math.floor(next.party.day) % given.contracts === 0) tryAll(next);
  checkingMs += performance.now() - checkMs;
  // Crossing a multiple of 30 ends a month, as from 29.9 to 30.0.
  if (Math.floor(next.party.day / 30) > Math.floor(before.party.day / 30)) printMonth(next);
  world = playOn(next, events, given.roam ?? false, rng);
}
if (world.party.day < lastDay) noteBreach('the calendar stands still', world);
// Reports what has happened since the last full month.
printMonth(world);
if (trials > 0) console.log(`\n${trials} contracts tried.`);
/**
 * Leaves out the founding, the checks and the trials, but includes printing.
 */
const ms = performance.now() - startMs - checkingMs;
console.log(`\n${moments} moments in ${Math.round(ms)} ms. ${breaches.size} rules broken.`);
// Setting the code instead of exiting lets pending output finish.
if (breaches.size > 0) process.exitCode = 1;
