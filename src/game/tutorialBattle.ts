import type { CombatStartOptions } from '../combat/result/handOver';
import type { BattleResult } from '../combat/result/types';
import type { WorldEntity } from '../world/types';
import type { Game } from './gameStore';
import { tutorialConfig, tutorialEnemyId } from './tutorialConfig';
import { createTutorialLoot } from './tutorialWorld';

/** The fight in which fighting is taught: the same for everybody, and nobody is lost in it. */

export const isLesson = ({ id }: WorldEntity, { tutorial }: Game): boolean => tutorial !== null && id === tutorialEnemyId;

export const lessonOptions: CombatStartOptions = {
  disableScaling: true,
  forcedTier: tutorialConfig.enemyForcedTier,
  customEnemyType: tutorialConfig.enemyType,
  customEnemyName: tutorialConfig.enemyName,
  forcedVariantId: tutorialConfig.enemyForcedVariantId || undefined,
};

/** The world as it was before the fight, to begin it anew. */
export function keepCheckpoint({ tutorial, party, tiles, camps, entities }: Game, entity: WorldEntity): Partial<Game> {
  return { tutorial: tutorial && { ...tutorial, checkpoint: { world: { party, tiles, camps, entities }, entity } } };
}

/** What the pupil has won is settled beforehand; those who fell are on their feet again when the report is closed. */
export const settleLesson = (result: BattleResult): BattleResult => ({
  ...result,
  lootItems: result.victory ? createTutorialLoot() : [],
});

export const forgiveLosses = (result: BattleResult): BattleResult => ({
  ...result,
  casualties: [],
  recoveredItems: [],
  survivors: result.survivors.map((survivor) => ({ ...survivor, cheatedDeath: false })),
});
