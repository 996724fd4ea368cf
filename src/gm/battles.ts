import type { CombatStartOptions } from '../combat/result/handOver';
import { enemyCompositions } from '../combat/setup/compositions';
import { roamingBossDefinitions } from '../combat/setup/roamingBosses';
import { bossCampDefinitions } from '../data/bossCamps';
import { clamp } from '../data/numbers';
import type { Party, WorldEntity } from '../world/types';

/* Battles against any enemy that the game master chooses. It is made for the battle and never enters the world. */

export interface GmBattle {
  readonly entity: WorldEntity;
  readonly options: CombatStartOptions;
}

type Place = Pick<Party, 'x' | 'y'>;

export const entityTypeLabels: Readonly<Record<string, string>> = {
  BANDIT: '匪徒',
  BEAST: '野兽',
  ARMY: '军士',
  QIN_ARMY: '秦军',
  FEUDATORY_ARMY: '诸侯军',
  LOCAL_FORCE: '地方势力',
  NOMAD: '游骑',
  CULT: '教团',
  TRADER: '商队',
  UNDEAD: '亡灵',
  QUEST_TARGET: '任务目标',
};

export const makeEnemy = (
  { x, y }: Place,
  kind: string,
  own: Pick<WorldEntity, 'name' | 'type' | 'worldAIType'> & Partial<WorldEntity>,
): WorldEntity => ({ id: `gm-${kind}-${Date.now()}`, faction: 'HOSTILE', x, y, speed: 0, aiState: 'IDLE', ...own });

/** The enemy is as strong as its table says, whatever the day, the difficulty and the band. The world stays as it is after the battle. */
const fixedBattle = (tier: number, options: CombatStartOptions): CombatStartOptions => ({
  ...options,
  disableScaling: true,
  forcedTier: tier,
  keepWorldEntity: true,
});

/** Types without a party of their own at this tier fight as bandits. */
export function customBattle(place: Place, wantedType: string, tier: number, options: CombatStartOptions = {}): GmBattle {
  const isWritten = (enemyCompositions.get(wantedType)?.[clamp(tier, 0, 3)] ?? []).length > 0;
  const type = isWritten ? wantedType : 'BANDIT';
  const name = options.customEnemyName ?? `GM-自定义-${entityTypeLabels[type] ?? type}-阶段${tier}`;
  return {
    entity: makeEnemy(place, 'custom', { name, type, worldAIType: 'BANDIT' }),
    options: fixedBattle(tier, { ...options, customEnemyType: type, customEnemyName: name }),
  };
}

/** With the camp's own leader and treasures; the camp on the map stays as it is. */
export function legendaryCampBattle(
  place: Place,
  campId: string,
  tier: number,
  options: CombatStartOptions = {},
): GmBattle | null {
  const camp = bossCampDefinitions.find(({ id }) => id === campId);
  if (!camp?.bossCompositionKey) return null;
  const name = `GM-传奇营地-${camp.name}-阶段${tier}`;
  const { bossCompositionKey, uniqueLootIds } = camp;
  return {
    entity: makeEnemy(place, `legendary-camp-${campId}`, {
      name,
      type: 'BANDIT',
      worldAIType: 'BOSS_CAMP',
      isBossEntity: true,
      bossCompositionKey,
    }),
    options: fixedBattle(tier, {
      ...options,
      customEnemyType: 'BANDIT',
      customEnemyName: name,
      encounterKindOverride: 'BOSS_CAMP',
      campEntityTypeOverride: 'BANDIT',
      bossLootIdsOverride: uniqueLootIds,
      suppressBossWorldSettlement: true,
    }),
  };
}

export function bossBattle(
  place: Place,
  compositionKey: string,
  tier: number,
  options: CombatStartOptions = {},
): GmBattle | null {
  const boss = roamingBossDefinitions.find((candidate) => candidate.compositionKey === compositionKey);
  if (!boss) return null;
  const name = `GM-Boss-${boss.name || compositionKey}-阶段${tier}`;
  const { bossId, entityType: type, worldAIType } = boss;
  return {
    entity: makeEnemy(place, 'boss', { name, type, worldAIType, isBossEntity: true, bossCompositionKey: compositionKey, bossId }),
    options: fixedBattle(tier, { ...options, customEnemyType: type, customEnemyName: name }),
  };
}
