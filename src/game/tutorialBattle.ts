import type { CombatStartOptions } from '../combat/result/handOver';
import type { BattleResult } from '../combat/result/types';
import type { WorldEntity } from '../world/types';
import type { Game } from './gameStore';
import { tutorialConfig, tutorialEnemyId } from './tutorialConfig';
import { createTutorialLoot } from './tutorialWorld';

/* The tutorial's battle. It is the same for every player, and costs no member. */

export const isTutorialBattle = ({ id }: WorldEntity, { tutorial }: Game): boolean => tutorial !== null && id === tutorialEnemyId;

export const tutorialBattleOptions: CombatStartOptions = {
  disableScaling: true,
  forcedTier: tutorialConfig.enemyForcedTier,
  customEnemyType: tutorialConfig.enemyType,
  customEnemyName: tutorialConfig.enemyName,
  forcedVariantId: tutorialConfig.enemyForcedVariantId || undefined,
};

/** Keeps the world as it is before the battle, so that this can be repeated. */
export function keepCheckpoint({ tutorial, party, tiles, camps, entities }: Game, entity: WorldEntity): Partial<Game> {
  return {
    tutorial: tutorial && { ...tutorial, battle: null, checkpoint: { world: { party, tiles, camps, entities }, entity } },
  };
}

/** Replaces the loot by that of the tutorial, and takes back permanent injuries. Fallen members return when the result is closed. */
export const settleTutorialBattle = (result: BattleResult): BattleResult => ({
  ...result,
  lootItems: result.victory ? createTutorialLoot() : [],
  survivors: result.survivors.map((survivor) => ({ ...survivor, cheatedDeath: false })),
});

export const forgiveLosses = (result: BattleResult): BattleResult => ({ ...result, casualties: [], recoveredItems: [] });
