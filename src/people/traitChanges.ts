import { sumTraitModifiers, traitsById, type TraitModifiers } from '../data/traits';
import { personStats, shiftStat } from './mercenary';
import type { Mercenary } from './types';

/** The version from which a member's stats are known to carry the modifiers of the traits. */
const currentTraitStatsVersion = 1;

const withTraitStatsVersion = (member: Mercenary): Mercenary =>
  member.traitStatsVersion === currentTraitStatsVersion ? member : { ...member, traitStatsVersion: currentTraitStatsVersion };

/** `times` -1 takes the modifiers off again. */
const applyTraitModifiers = (member: Mercenary, modifiers: TraitModifiers, times: 1 | -1 = 1): Mercenary =>
  withTraitStatsVersion(
    personStats.reduce((person, { stat, modifier }) => shiftStat(person, stat, times * modifiers[modifier]), member),
  );

/** A trait that the catalogue doesn't know is carried without effect. */
const modifiersOf = (traitId: string): TraitModifiers => sumTraitModifiers([traitId]);

export function addTrait(member: Mercenary, traitId: string | null | undefined): Mercenary {
  if (!traitId || member.traits.includes(traitId)) return withTraitStatsVersion(member);
  return applyTraitModifiers({ ...member, traits: [...member.traits, traitId] }, modifiersOf(traitId));
}

export function removeTrait(member: Mercenary, traitId: string | null | undefined): Mercenary {
  if (!traitId || !member.traits.includes(traitId)) return withTraitStatsVersion(member);
  return applyTraitModifiers({ ...member, traits: member.traits.filter((trait) => trait !== traitId) }, modifiersOf(traitId), -1);
}

export const isPositiveTrait = (traitId: string): boolean => traitsById.get(traitId)?.type === 'positive';
