import type { WorldEntity } from '../types';

const roamerTypes = new Set(['BANDIT', 'LOCAL_FORCE', 'NOMAD', 'BEAST', 'CULT', 'QUEST_TARGET', 'UNDEAD']);

/** Bandits, beasts and the like that serve no nation. They attack traders, and armies attack them. */
export const isHostileRoamer = (entity: WorldEntity): boolean =>
  entity.faction === 'HOSTILE' &&
  roamerTypes.has(entity.type) &&
  entity.worldAIType !== 'BOSS_CAMP' &&
  !entity.isBossEntity &&
  !entity.nationId &&
  !entity.strongholdAction &&
  !entity.isGmTrailerMarker &&
  !entity.isGmTrailerSiegeEnemy;
