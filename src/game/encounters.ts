import { getCombatRefusal } from '../combat/result/startCombat';
import { stepAside } from '../world/sim/encounters';
import type { WorldEntity } from '../world/types';
import { startCombat } from './battle';
import { gameStore, update, type Game } from './gameStore';
import { showToast } from './toast';
import { tutorialEnemyId } from './tutorialConfig';

/* What the player can do when another party meets the band: attack, or leave where that is possible. */

const isTutorialEnemy = ({ id }: WorldEntity, gameMode: Game['gameMode']): boolean =>
  gameMode === 'TUTORIAL' && id === tutorialEnemyId;

/** Parties that never leave their place can't keep the band from leaving. */
const canPursue = ({ aiState, speed = 0 }: WorldEntity): boolean => aiState === 'CHASE' && speed > 0;

/** A band that is hunted down must fight, unless its formation is empty: then the player has to leave and fill it first. */
export function canLeaveEncounter(entity: WorldEntity | null, { party, gameMode }: Pick<Game, 'party' | 'gameMode'>): boolean {
  if (!entity) return false;
  if (getCombatRefusal(party) !== null) return true;
  if (isTutorialEnemy(entity, gameMode)) return false;
  return entity.pendingPlayerInitiated === true || !canPursue(entity);
}

export function attackEncounter(): void {
  const { pendingEncounter } = gameStore.getState();
  if (pendingEncounter) startCombat(pendingEncounter);
}

export function cancelEncounter(): void {
  const game = gameStore.getState();
  const { pendingEncounter: entity } = game;
  if (!entity) return;
  if (!canLeaveEncounter(entity, game)) {
    return showToast(entity.aiState === 'CHASE' ? '退路已断，唯有一战' : '教学遭遇需要完成后才能继续');
  }
  update(({ party }) => ({ pendingEncounter: null, timeScale: 0, party: stepAside(party, entity) }));
  showToast(`已取消进入「${entity.name}」，行军已停止`);
}
