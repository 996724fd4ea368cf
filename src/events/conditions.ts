/*
 * Turns a condition cell into tests of the moment at which a story might begin.
 * `parseEventConditions` looks up a parser for each key; the parser reads the wanted value once
 * and returns a function that can be asked about many moments. The tests come back as a list, and
 * joining their answers is left to the caller.
 */
import type { Mercenary } from '../people/types';
import type { City, Party } from '../world/types';
import { parseEventKeyValues, parseEventRange, splitEventList } from './cells';
import type { EventTrigger } from './types';

/* The conditions under which a story may begin. */

export interface EventTriggerContext {
  readonly trigger: EventTrigger;
  readonly party: Party;
  /** The one that is being entered. */
  readonly city?: City | null;
  readonly biome?: string | null;
}

export interface EventMoment extends EventTriggerContext {
  /** Who can take part. */
  readonly members: readonly Mercenary[];
  readonly flags: readonly string[];
}

export type EventCondition = (moment: EventMoment) => boolean;
type ParseCondition = (cell: string) => EventCondition | null;

/** Both ends count. */
const within =
  (read: (moment: EventMoment) => number): ParseCondition =>
  (cell) => {
    // A cell that isn't a range gives null, which drops the condition. "-20-5" lets -20 and 5
    // pass, but not 5.5.
    const range = parseEventRange(cell);
    return range && ((moment) => range[0] <= read(moment) && read(moment) <= range[1]);
  };

const among =
  (read: (moment: EventMoment) => string | null | undefined): ParseCondition =>
  (cell) => {
    const wanted = splitEventList(cell);
    // Outside a city, or without a crisis, the value read becomes an empty text. `splitEventList`
    // leaves no such entry, so the condition fails.
    return (moment) => wanted.includes(read(moment) ?? '');
  };

const flags =
  (hold: (wanted: readonly string[], isSet: (flag: string) => boolean) => boolean): ParseCondition =>
  (cell) => {
    const wanted = splitEventList(cell);
    return (moment) => hold(wanted, (flag) => moment.flags.includes(flag));
  };

/** By their keys in the table. */
const conditionKinds: Readonly<Record<string, ParseCondition>> = {
  day: within(({ party }) => Math.floor(party.day)),
  biome: among(({ biome }) => biome),
  cityState: among(({ city }) => city?.state),
  crisisType: among(({ party }) => party.crisisManager.activeCrisis?.type),
  crisisPhase: among(({ party }) => party.crisisManager.activeCrisis?.phase),
  partySize: within(({ members }) => members.length),
  gold: within(({ party }) => party.gold),
  food: within(({ party }) => party.food),
  medicine: within(({ party }) => party.medicine),
  repair: within(({ party }) => party.repairSupplies),
  morale: within(({ party }) => party.moraleModifier),
  reputation: within(({ party }) => party.reputation),
  mandate: within(({ party }) => party.crisisManager.mandateOfHeaven),
  crisisResolved: within(({ party }) => party.crisisManager.totalCrisisResolved),
  // Compares the whole cell: unlike the `among` conditions, it doesn't split a list at the plus
  // signs.
  questType: (cell) => (moment) => moment.party.activeQuest?.type === cell,
  flagAll: flags((wanted, isSet) => wanted.every(isSet)),
  flagAny: flags((wanted, isSet) => wanted.some(isSet)),
  flagNone: flags((wanted, isSet) => !wanted.some(isSet)),
};

/**
 * Unknown keys and null conditions add nothing, so a misspelt key makes a story less restricted,
 * not impossible.
 */
export const parseEventConditions = (cell: string): EventCondition[] =>
  [...parseEventKeyValues(cell)].flatMap(([key, wanted]) => conditionKinds[key]?.(wanted) ?? []);
