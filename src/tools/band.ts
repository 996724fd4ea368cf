/*
 * Raises a band of mercenaries fit for a given day, from a random source that the caller supplies.
 * raiseBand deals out the roles, and raiseMember turns each into a fighter: gear, recruit,
 * experience, levels and then perks. Each step builds on the one before, so their order matters.
 * The roles also supply the aiTypes by which the computer plays the members.
 */
import { generateEnemyEquipment, inHands } from '../combat/setup/enemyGear';
import { getEncounterTier, getEquipmentBudgetRule } from '../combat/setup/enemyTiers';
import type { AiType } from '../combat/types';
import { createGenerationContext } from '../data/ids';
import { getWeaponClass } from '../data/items/labels';
import type { RandomSource } from '../data/random';
import { generateMercenary } from '../people/generation';
import { confirmLevelUp, gainExperience, rollLevelUpGains } from '../people/levels';
import { learnPerk } from '../people/perkLearning';
import type { Mercenary, RollKey } from '../people/types';
import { weaponMasteryPerkIds } from '../combat/rules/weaponMastery';
import { bandSizeOn, experienceBy } from './experience';

/** A band as a player may have it on a given day: with the levels and perks of that day, and gear like that of its enemies. */
export interface Band {
  readonly members: readonly Mercenary[];
  /** How the computer plays each of them. */
  readonly aiTypes: ReadonlyMap<string, AiType>;
}

interface Role {
  readonly aiType: AiType;
  readonly growth: readonly RollKey[];
  readonly perks: readonly string[];
}

const tank: Role = {
  aiType: 'TANK',
  growth: ['meleeDefense', 'meleeSkill', 'hp'],
  perks: ['colossus', 'steel_brow', 'shield_expert', 'brawny'],
};
const soldier: Role = {
  aiType: 'ARMY',
  growth: ['meleeSkill', 'meleeDefense', 'hp'],
  perks: ['colossus', 'fortified_mind', 'backstabber'],
};
const archer: Role = {
  aiType: 'ARCHER',
  growth: ['rangedSkill', 'resolve', 'fatigue'],
  perks: ['fast_adaptation', 'bullseye', 'relentless'],
};
const brute: Role = {
  aiType: 'BERSERKER',
  growth: ['meleeSkill', 'hp', 'fatigue'],
  perks: ['colossus', 'executioner', 'relentless'],
};
/**
 * Twelve places, so a larger size still gives twelve members; a size of 4 gives one of each role.
 */
const order = [tank, archer, soldier, brute, tank, soldier, archer, soldier, tank, soldier, archer, brute];

export function raiseBand(day: number, rng: RandomSource, size = bandSizeOn(day)): Band {
  const roles = order.slice(0, size);
  const members = roles.map((role, place) => raiseMember(role, place, day, rng));
  // Ids and roles are matched by index, which holds because members were mapped from roles in
  // order.
  return { members, aiTypes: new Map(members.map(({ id }, place) => [id, roles[place]!.aiType])) };
}

/**
 * All draws share one rng, in the order gear, recruit, level gains, member after member. Another
 * order would give another band for the same seed.
 */
function raiseMember({ aiType, growth, perks }: Role, place: number, day: number, rng: RandomSource): Mercenary {
  const { valueLimit, equipmentTier } = getEncounterTier(day);
  // The clock stands at 0, so that nothing made with this context varies with the time of the run.
  const { bag, ...gear } = generateEnemyEquipment(aiType, valueLimit, equipmentTier, {
    context: createGenerationContext({ rng, now: () => 0 }),
    equipmentBudgetRule: getEquipmentBudgetRule(day),
  });
  const recruit = generateMercenary(`member-${place}`, { rng, formationIndex: place });
  const experienced = gainExperience(recruit, experienceBy(day)).char;
  // Of the pending rolls only the number is kept: each is drawn anew from the recruit's stars and
  // this rng.
  let member: Mercenary = {
    ...experienced,
    equipment: inHands(gear),
    bag,
    pendingLevelUpRolls: experienced.pendingLevelUpRolls.map(() => rollLevelUpGains(recruit.stars, rng)),
  };
  // Ends only because confirmLevelUp uses up pending levels. It comes before the lessons, so
  // learnPerk gets the member with his levels.
  while (member.pendingLevelUps > 0) member = confirmLevelUp(member, growth);
  const weaponClass = getWeaponClass(gear.mainHand);
  const lessons = [...perks, ...(weaponClass ? [weaponMasteryPerkIds[weaponClass]] : [])];
  // reduce also passes an index and the array, so a third parameter added to learnPerk would
  // receive the index.
  const taught = lessons.reduce(learnPerk, member);
  // Set last, since levels and perks can change maxHp.
  return { ...taught, hp: taught.maxHp };
}
