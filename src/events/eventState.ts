/*
 * Rebuilds a usable event state from a stored record that may be absent or incomplete, putting a
 * default wherever a field has the wrong shape.
 */
import type { EventInstance, EventState } from './types';

/** Long before any game. */
const never = -999;

/** A stored record: its fields may hold anything. */
type Stored<T> = { readonly [K in keyof T]?: unknown };

/**
 * `Number.isFinite` converts nothing, so the text "5" is refused like NaN.
 */
const isDay = (value: unknown): value is number => Number.isFinite(value);
const textsOf = (value: unknown): readonly string[] => (Array.isArray(value) ? (value as string[]) : []);

const isStory = (value: unknown): value is EventInstance => {
  const story = value as Stored<EventInstance> | null | undefined;
  // Only the two lists are tested; their entries and the story's other fields are taken as they
  // are.
  return Array.isArray(story?.participants) && Array.isArray(story.choices);
};

export function normalizeEventState(stored?: Stored<EventState> | null): EventState {
  const { lastEventDay, cooldownUntilDay, seenIds, lastSeenById, chainFlags, activeEvent } = stored ?? {};
  return {
    lastEventDay: isDay(lastEventDay) ? lastEventDay : never,
    cooldownUntilDay: isDay(cooldownUntilDay) ? cooldownUntilDay : 0,
    seenIds: textsOf(seenIds),
    lastSeenById: (lastSeenById ?? {}) as EventState['lastSeenById'],
    chainFlags: textsOf(chainFlags),
    activeEvent: isStory(activeEvent) ? activeEvent : null,
  };
}
