import type { WorldEntity } from '../types';

const roamerTypes = new Set(['BANDIT', 'LOCAL_FORCE', 'NOMAD', 'BEAST', 'CULT', 'QUEST_TARGET', 'UNDEAD']);

/** Nobody's soldiers, out for prey: they fall upon traders, and armies fall upon them. */
export const isHostileRoamer = (entity: WorldEntity): boolean =>
  entity.faction === 'HOSTILE' &&
  roamerTypes.has(entity.type) &&
  entity.worldAIType !== 'BOSS_CAMP' &&
  !entity.isBossEntity &&
  !entity.nationId &&
  !entity.strongholdAction &&
  !entity.isGmTrailerMarker &&
  !entity.isGmTrailerSiegeEnemy;
