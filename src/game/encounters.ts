import { getCombatRefusal } from '../combat/result/startCombat';
import { letBandGo } from '../world/sim/encounters';
import { clampWorldCoord, distanceBetween } from '../world/sim/places';
import { clearTarget } from '../world/sim/travel';
import { worldMapSize } from '../world/gen/tiles';
import type { MapPoint, Party, WorldEntity } from '../world/types';
import { startCombat } from './battle';
import { gameStore, update, type Game } from './gameStore';
import { showToast } from './toast';
import { tutorialEnemyId } from './tutorialConfig';

/** Somebody stands in the band's way: fight, or walk away where that is possible. */

const isTutorialEnemy = ({ id }: WorldEntity, gameMode: Game['gameMode']): boolean =>
  gameMode === 'TUTORIAL' && id === tutorialEnemyId;

/** Nobody is cut off by those who never leave their post. */
const canPursue = ({ aiState, speed = 0 }: WorldEntity): boolean => aiState === 'CHASE' && speed > 0;

/** Who is hunted down must fight, unless he has nobody to fight with. */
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
  update(({ party, entities }) => ({
    pendingEncounter: null,
    timeScale: 0,
    party: stepAside(party, entity),
    entities: getCombatRefusal(party) === null ? entities : letBandGo(entities, entity, party.day),
  }));
  showToast(`已取消进入「${entity.name}」，行军已停止`);
}

const awayFrom = (party: MapPoint, entity: MapPoint): MapPoint => {
  const distance = distanceBetween(party, entity);
  if (distance > 0.001) return { x: (party.x - entity.x) / distance, y: (party.y - entity.y) / distance };
  const inland = (coordinate: number): number => (coordinate < worldMapSize / 2 ? 1 : -1) / Math.SQRT2;
  return { x: inland(entity.x), y: inland(entity.y) };
};

const stepDistance = 1.1;
const clearDistance = 0.75;

/** Far enough not to run into each other again at once: away, else to a side, else past them. */
function stepAside(party: Party, entity: WorldEntity): Party {
  const { x, y } = awayFrom(party, entity);
  const directions: readonly MapPoint[] = [
    { x, y },
    { x: -y, y: x },
    { x: y, y: -x },
    { x: -x, y: -y },
    { x: 1, y: 0 },
    { x: -1, y: 0 },
    { x: 0, y: 1 },
    { x: 0, y: -1 },
  ];
  const place = directions
    .map((direction) => ({
      x: clampWorldCoord(entity.x + direction.x * stepDistance),
      y: clampWorldCoord(entity.y + direction.y * stepDistance),
    }))
    .find((point) => distanceBetween(point, entity) > clearDistance);
  return clearTarget({ ...party, ...place });
}
