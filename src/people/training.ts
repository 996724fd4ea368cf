/*
 * Lets one member teach another for gold. A quote works out price, experience and the chance of
 * passing on a trait from the two people alone; the blocker adds the state of the party and the
 * day. The lesson itself asks the blocker first, then builds a new party in which the gold is
 * paid, the trainee has grown and both are on cooldown. The party passed in is not changed.
 */
import { requireNumbers } from '../data/table/settings';
import type { Party } from '../world/types';
import { gainExperience } from './levels';
import { unavailabilityReason } from './roster';
import { addTrait, isPositiveTrait } from './traitChanges';
import type { Mercenary } from './types';

/* A member of a higher level teaches one of a lower level, for gold. */

const trainingConfig = requireNumbers(
  'training_config',
  [
    'cooldownDays',
    'costBase',
    'costMentorLevel',
    'costTraineeLevel',
    'costPerTraineeTrait',
    'xpGapLinear',
    'xpGapQuadratic',
    'xpGapMax',
    'traitChanceBase',
    'traitChancePerMentorLevel',
    'traitChanceCap',
  ],
  'Invalid training config: ',
);

export interface TrainingQuote {
  readonly cost: number;
  /** Experience for the trainee. */
  readonly xp: number;
  readonly cooldownDays: number;
  readonly inheritChance: number;
  /**
   * Positive traits of the mentor that the trainee lacks. At most one is passed on in a lesson.
   */
  readonly candidateTraitIds: readonly string[];
}

/**
 * A member without a stored day has no cooldown. On the day itself it is over.
 */
const isInTrainingCooldown = ({ trainingCooldownUntilDay: until = 0 }: Mercenary, day: number): boolean => day < until;

/**
 * The day is rounded down, so on day 11.9 a cooldown until 15 shows 4 days, not 3.1.
 */
const trainingCooldownDaysLeft = ({ trainingCooldownUntilDay: until = 0 }: Mercenary, day: number): number =>
  Math.max(0, until - Math.floor(day));

export function trainingCooldownLabel(member: Mercenary, day: number): string | null {
  if (!isInTrainingCooldown(member, day)) return null;
  const days = trainingCooldownDaysLeft(member, day);
  return days > 0 ? `训练冷却 ${days} 天` : '训练冷却';
}

export function getTrainingQuote(mentor: Mercenary, trainee: Mercenary): TrainingQuote {
  const config = trainingConfig;
  // Never negative, so a trainee of the same or a higher level gains no experience.
  const gap = Math.max(0, mentor.level - trainee.level);
  return {
    cost:
      config.costBase +
      mentor.level * config.costMentorLevel +
      trainee.level * config.costTraineeLevel +
      trainee.traits.length * config.costPerTraineeTrait,
    xp: Math.min(config.xpGapMax, Math.floor(config.xpGapQuadratic * gap * gap + config.xpGapLinear * gap)),
    cooldownDays: config.cooldownDays,
    inheritChance: Math.min(config.traitChanceCap, config.traitChanceBase + mentor.level * config.traitChancePerMentorLevel),
    candidateTraitIds: mentor.traits.filter((trait) => !trainee.traits.includes(trait) && isPositiveTrait(trait)),
  };
}

type Person = Mercenary | null | undefined;

/** Why this training can't take place, in the words shown to the player; null when it can. */
export function getTrainingBlocker(party: Party, mentor: Person, trainee: Person, day: number): string | null {
  // This has to come first, since the later checks read both people.
  if (!mentor || !trainee) return '未选择导师或学员';
  if (mentor.id === trainee.id) return '导师和学员不能为同一人';
  const both = [mentor, trainee];
  const absent = both.find((member) => unavailabilityReason(member, day));
  if (absent) return `${absent.name} 当前处于${unavailabilityReason(absent, day)}`;
  const tired = both.find((member) => isInTrainingCooldown(member, day));
  if (tired) return `${tired.name} 正在训练冷却中`;
  // Gold equal to the price is enough.
  return party.gold < getTrainingQuote(mentor, trainee).cost ? '金币不足' : null;
}

export interface TrainingResult {
  readonly nextParty: Party;
  /**
   * Null when the roll fails or there is no trait to pass on.
   */
  readonly inheritedTraitId: string | null;
  /**
   * The quote as it stood before the lesson, so its levels and traits are the old ones.
   */
  readonly preview: TrainingQuote;
  readonly traineeLevelsGained: number;
}

/** Throws the refusal that `getTrainingBlocker` gives. */
export function trainMercenary(party: Party, mentorId: string, traineeId: string, day: number): TrainingResult {
  const mentor = party.mercenaries.find(({ id }) => id === mentorId);
  const trainee = party.mercenaries.find(({ id }) => id === traineeId);
  // An unknown id gives undefined, which the blocker refuses. That is why both can be taken as
  // present below.
  const refusal = getTrainingBlocker(party, mentor, trainee, day);
  if (refusal) throw new Error(refusal);
  return train(party, mentor!, trainee!, day);
}

/**
 * Checks nothing itself and relies on the caller having asked the blocker.
 */
function train(party: Party, mentor: Mercenary, trainee: Mercenary, day: number): TrainingResult {
  const preview = getTrainingQuote(mentor, trainee);
  const inheritedTraitId = rollInheritedTrait(preview);
  const { char: taught, levelsGained } = gainExperience(trainee, preview.xp);
  // Counted from the start of the day: a lesson on day 11.9 with 4 days of cooldown ends on day
  // 15.
  const trainingCooldownUntilDay = Math.floor(day) + preview.cooldownDays;
  // The keys are the very objects from the party's list, because the lookup below goes by
  // identity. Copies would not be found, and the gold would be paid for nothing. The cooldown is
  // spread last so that it replaces the old one.
  const after = new Map([
    [mentor, { ...mentor, trainingCooldownUntilDay }],
    [trainee, { ...addTrait(taught, inheritedTraitId), trainingCooldownUntilDay }],
  ]);
  const nextParty = {
    ...party,
    gold: party.gold - preview.cost,
    mercenaries: party.mercenaries.map((member) => after.get(member) ?? member),
  };
  return { nextParty, inheritedTraitId, preview, traineeLevelsGained: levelsGained };
}

function rollInheritedTrait({ candidateTraitIds, inheritChance }: TrainingQuote): string | null {
  // Without candidates no random number is drawn. A chance of 0 never succeeds, as even a draw of
  // 0 fails the comparison.
  if (candidateTraitIds.length === 0 || Math.random() >= inheritChance) return null;
  // The draw is below 1, so the index stays in the list: 0.5 with three candidates gives 1.
  return candidateTraitIds[Math.floor(Math.random() * candidateTraitIds.length)] ?? null;
}
