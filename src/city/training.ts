/*
 * Checks whether one member can train another in this city, and then carries the training out.
 * startTraining repeats the check of getTrainingRefusal before it calls trainMercenary, so a
 * refused pair stops with an error and the party stays as it was.
 */
import { refuse } from '../data/refusals';
import { traitsById } from '../data/traits';
import { findMember } from '../people/members';
import { getTrainingBlocker, trainMercenary } from '../people/training';
import type { City, Party } from '../world/types';
import { hasFacility } from './facilities';

/* Training is possible only in a city with a training ground. */

type MemberId = string | null;

/**
 * Undefined means that training may start.
 */
export function getTrainingRefusal(city: City, party: Party, mentorId: MemberId, traineeId: MemberId): string | undefined {
  if (!hasFacility(city, 'TRAINING')) return '当前城市没有训练场';
  return getTrainingBlocker(party, findMember(party, mentorId), findMember(party, traineeId), party.day) ?? undefined;
}

export interface TrainingOutcome {
  readonly nextParty: Party;
  readonly message: string;
}

/** Throws the refusal. */
export function startTraining(city: City, party: Party, mentorId: string, traineeId: string): TrainingOutcome {
  refuse(getTrainingRefusal(city, party, mentorId, traineeId));
  const { nextParty, preview, traineeLevelsGained, inheritedTraitId } = trainMercenary(party, mentorId, traineeId, party.day);
  // Parts that don't apply are falsy and get filtered out: without a level or a trait gained, only
  // the sentence about experience remains.
  const news = [
    `${findMember(party, traineeId)!.name} 获得 ${preview.xp} 训练经验`,
    traineeLevelsGained > 0 && `连升 ${traineeLevelsGained} 级`,
    inheritedTraitId && `领悟特质「${traitsById.get(inheritedTraitId)?.name ?? inheritedTraitId}」`,
  ];
  return { nextParty, message: news.filter(Boolean).join('，') };
}
