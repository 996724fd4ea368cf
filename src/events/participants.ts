/*
 * Casts members of the band into the parts of a story. The slots are walked in their written
 * order, and for each one the members are narrowed by exclusion, by the slot's conditions and by
 * its strategy, until one is left or drawn. The cast grows along the way, so a slot can exclude
 * only those who were cast before it. At the end each member becomes a small record that the story
 * carries with it.
 */
import { getBackground, resolveBackgroundId } from '../data/backgrounds';
import { pickWithRng, type RandomSource } from '../data/random';
import type { Mercenary, StatKey } from '../people/types';
import type { EventParticipant, EventSlot, EventSlotConditions, EventTemplate } from './types';

/* Who plays which part in a story. */

type Members = readonly Mercenary[];

const hasOneOf = (owned: readonly string[], wanted: readonly string[]): boolean => wanted.some((id) => owned.includes(id));

/**
 * A condition that is absent lets everybody pass. One that is present but empty does not: an empty
 * list of required traits suits nobody, while an empty list of forbidden ones rules out nobody.
 */
export function memberMeetsSlotConditions(
  member: Mercenary,
  { requiresTraits, forbidsTraits, requiresBackgrounds, requiresInjuries }: EventSlotConditions,
): boolean {
  const backgroundId = resolveBackgroundId(member);
  return (
    (!requiresTraits || hasOneOf(member.traits, requiresTraits)) &&
    (!forbidsTraits || !hasOneOf(member.traits, forbidsTraits)) &&
    (!requiresBackgrounds || (backgroundId !== null && requiresBackgrounds.includes(backgroundId))) &&
    (!requiresInjuries || hasOneOf(member.traits, requiresInjuries))
  );
}

/** All who share the best value. */
const bestBy =
  (rate: (member: Mercenary) => number) =>
  (members: Members): Members => {
    // Nobody in gives nobody out: the maximum of nothing is -Infinity, and there is no member to
    // keep. The lowest value is found by negation, so resolve 30 and 60 become -30 and -60, and 30
    // wins.
    const best = Math.max(...members.map(rate));
    return members.filter((member) => rate(member) === best);
  };

const highest = (stat: StatKey) => bestBy(({ stats }) => stats[stat]);
const anybody = (members: Members): Members => members;

/** The candidates for a slot; one of them is drawn at random. */
const strategies: Readonly<Record<string, (members: Members) => Members>> = {
  random: anybody,
  highest_resolve: highest('resolve'),
  lowest_resolve: bestBy(({ stats }) => -stats.resolve),
  highest_initiative: highest('initiative'),
  highest_melee: highest('meleeSkill'),
  highest_ranged: highest('rangedSkill'),
  // the slot's conditions have chosen already
  has_trait: anybody,
  has_background: anybody,
  has_injury: anybody,
};

export type Cast = ReadonlyMap<string, Mercenary>;

export function pickSlotMember(slot: EventSlot, members: Members, cast: Cast, rng: RandomSource): Mercenary | undefined {
  // An excluded slot that was left unfilled gives undefined here, which bars nobody.
  const taken = slot.excludeSlots.map((slotId) => cast.get(slotId)?.id);
  const suited = members.filter((member) => !taken.includes(member.id) && memberMeetsSlotConditions(member, slot.conditions));
  // A strategy that the table above doesn't know finds no candidates, so the slot stays empty.
  const candidates = strategies[slot.strategy]?.(suited) ?? [];
  // The generator is asked only when there is a real choice, so the number of draws depends on the
  // band.
  return candidates.length > 1 ? pickWithRng(candidates, rng) : candidates[0];
}

function takePart(slotId: string, member: Mercenary): EventParticipant {
  const { id: characterId, name, background, traits } = member;
  const known = getBackground(member);
  return {
    slotId,
    characterId,
    name,
    background,
    backgroundName: known?.name ?? background,
    icon: known?.icon || '👤',
    traits,
  };
}

/** Null when a part that must be played finds nobody. */
export function fillEventSlots(
  { participants }: Pick<EventTemplate, 'participants'>,
  members: Members,
  rng: RandomSource = Math.random,
): EventParticipant[] | null {
  const cast = new Map<string, Mercenary>();
  for (const slot of participants) {
    const member = pickSlotMember(slot, members, cast, rng);
    if (member) cast.set(slot.slotId, member);
    else if (slot.required) return null;
  }
  // A story whose optional slots all stay empty has no cast either, and counts as one that can't
  // be played.
  return cast.size > 0 ? [...cast].map(([slotId, member]) => takePart(slotId, member)) : null;
}
