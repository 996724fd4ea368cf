/*
 * Turns the codes and numbers of a quest into the words that the tavern's components show. The
 * functions only read the quest. Where a contract has no such trait they return undefined, which
 * the callers use to leave out the element.
 */
import { getPatrolKillsRequired } from '../../../world/gen/contractTables';
import type { Quest } from '../../../world/types';

/* How the tavern describes contracts. */

type Words = Readonly<Record<string, string>>;

const typeLabels: Readonly<Record<Quest['type'], string>> = {
  HUNT: '讨伐',
  ESCORT: '护送',
  PATROL: '巡逻',
  DELIVERY: '运送',
  SIEGE: '攻城',
};
export const questTypeLabel = ({ type }: Quest): string => typeLabels[type];

/** Ordinary contracts have no badge. */
const groupLabels: Words = { FINALE: '终局', MAJOR_EVENT: '天下', STRONGHOLD: '据点' };
export const questGroupLabel = ({ questGroup }: Quest): string | undefined => groupLabels[questGroup ?? ''];

const checkpointLabels: Words = { FINAL_BOSS: '最终决战', BREAKPOINT: '破局强敌' };

const enemyLabels: Words = {
  QIN_ARMY: '秦军',
  FEUDATORY_ARMY: '诸侯军',
  LOCAL_FORCE: '地方势力',
  ARMY: '军士',
  BANDIT: '匪徒',
  NOMAD: '游骑',
  BEAST: '野兽',
  CULT: '教团',
  UNDEAD: '亡灵',
  QUEST_TARGET: '目标敌军',
};

/**
 * An enemy type without a label is shown by its raw code rather than dropped.
 */
const enemyLabel = ({ targetEnemyType: type }: Quest): string | undefined => type && (enemyLabels[type] ?? type);

/** Names the decisive battle of a contract and, after `before`, its enemy. Undefined for ordinary contracts. */
export function checkpointLine(quest: Quest, before: string): string | undefined {
  // The label decides: without one the result is undefined, even if the enemy is known. A
  // FINAL_BOSS against QIN_ARMY, with 敌军： before it, gives 最终决战 · 敌军：秦军.
  const label = checkpointLabels[quest.checkpointType ?? ''];
  const enemy = enemyLabel(quest);
  return label && enemy ? `${label} · ${before}${enemy}` : label;
}

const hardest = 3;

/**
 * Difficulty 2 gives ★★☆. Above 3 the stars simply go on; Math.max is needed because repeat throws
 * on a negative count.
 */
export const starsOf = ({ difficulty }: Quest): string => '★'.repeat(difficulty) + '☆'.repeat(Math.max(0, hardest - difficulty));

export const deadlineOf = ({ noDeadline, daysLeft }: Quest): string | undefined =>
  noDeadline ? undefined : `时限 ${daysLeft} 天`;

/**
 * Only a missing count falls back to the table for the difficulty; a stored 0 is kept.
 */
export const patrolKillsOf = ({ patrolKillsRequired, difficulty }: Quest): number =>
  patrolKillsRequired ?? getPatrolKillsRequired(difficulty);
