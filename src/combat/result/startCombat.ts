import { getWorldRaidProfile } from '../../data/raidProfiles';
import { getDeployableMembers } from '../../people/roster';
import type { Camp, Party, Quest, SiegeOrder, WorldEntity } from '../../world/types';
import { buildCombatState } from '../setup/buildCombatState';
import { refreshCampChampion } from '../setup/champions';
import type { EncounterOptions } from '../types';
import type { CombatStartOptions, Realm, StartedCombat } from './handOver';

/** Why the band can't fight, or null. */
export const getCombatRefusal = ({ mercenaries, day }: Party): string | null =>
  getDeployableMembers(mercenaries, day).length > 0 ? null : '当前没有可出战成员，请先调整阵型或等待休战结束';

/** Every battle starts here. `band` fights in place of the party in battles set up by hand. */
export function startCombat(
  realm: Realm,
  entity: WorldEntity,
  options: CombatStartOptions = {},
  band: Party = realm.party,
): StartedCombat {
  const { party, tiles, entities } = realm;
  const siegeQuest = options.siegeQuest ?? siegeAgainst(party.activeQuest, entity);
  const camps = revealChampion(realm, band, entity);
  const encounter = buildCombatState(band, tiles, camps, entity, {
    ...options,
    questDifficulty:
      options.questDifficulty ?? questDifficultyForEntity(party.activeQuest, entity) ?? entity.strongholdRaidDifficulty,
    forcedVariantId: options.forcedVariantId ?? entity.forcedVariantId,
    ...(siegeQuest && siegeOptions(realm, siegeQuest, options)),
  });

  const isTrial = options.preserveParty === true;
  const staysOnMap = options.keepWorldEntity === true || staysAfterBattle(entity);
  // Only parties that roam count in `currentAlive` of their camp, not its guard.
  const isOut = ({ id }: Camp): boolean => !staysOnMap && !entity.isCampGuard && id === entity.campId;
  return {
    // The party's morale modifier counts for one battle.
    party: isTrial || party.moraleModifier === 0 ? party : { ...party, moraleModifier: 0 },
    camps: camps.some(isOut) ? camps.map((camp) => (isOut(camp) ? loseOne(camp) : camp)) : camps,
    entities: staysOnMap ? entities : entities.filter(({ id }) => id !== entity.id),
    combatState: encounter.combatState,
    battleHandOver: {
      enemyName: encounter.encounterEnemyName,
      entity,
      defeatedEntityId: staysOnMap ? '' : entity.id,
      bossLootIds: encounter.bossLootIds,
      bossCampId: encounter.bossCampId,
      bossId: encounter.bossId,
      preBattleRoster: band.mercenaries,
      preserveParty: isTrial,
      automation: options.automation,
      terrainDebug: options.terrainDebugMode === true,
    },
  };
}

/** Caravans and patrols of nations, and armies that attack a stronghold, stay on the map after the battle. */
const staysAfterBattle = (entity: WorldEntity): boolean =>
  getWorldRaidProfile(entity) !== null || entity.strongholdAction === 'RAID_ASSAULT';

const loseOne = (camp: Camp): Camp => ({ ...camp, currentAlive: Math.max(0, (camp.currentAlive ?? 0) - 1) });

/** Whether a camp has a champion is decided at the latest when it is attacked. */
function revealChampion({ camps, tiles }: Realm, { day, difficulty }: Party, entity: WorldEntity): readonly Camp[] {
  const camp = entity.isCampGuard && camps.find(({ id }) => id === entity.campId);
  if (!camp) return camps;
  const revealed = refreshCampChampion(camp, day, difficulty, tiles[0]?.worldGeneration?.seed ?? 0);
  return revealed === camp ? camps : camps.with(camps.indexOf(camp), revealed);
}

const siegeAgainst = (quest: Quest | null, { id }: WorldEntity): Quest | undefined =>
  quest?.type === 'SIEGE' && quest.targetEntityId === id ? quest : undefined;

/** In a siege, its order names the enemies and the place. */
const siegeOptions = ({ cities }: Realm, siegeQuest: SiegeOrder, given: EncounterOptions): EncounterOptions => ({
  siegeQuest,
  customEnemyType: siegeQuest.siegeEnemyType ?? given.customEnemyType,
  customEnemyName: siegeQuest.targetCityName ? `${siegeQuest.targetCityName}守军` : given.customEnemyName,
  encounterKindOverride: 'SIEGE',
  campEntityTypeOverride: 'SIEGE',
  combatLocation: cities.find(({ id }) => id === siegeQuest.targetCityId),
});

/** The difficulty of the active contract, if the enemy belongs to it. */
function questDifficultyForEntity(quest: Quest | null, entity: WorldEntity): number | undefined {
  if (!quest || quest.isCompleted || (quest.questGroup ?? 'STANDARD') !== 'STANDARD' || entity.isBossEntity) return undefined;
  const isNamed = quest.targetEntityId ? quest.targetEntityId === entity.id : false;
  const isSought =
    entity.isQuestTarget === true &&
    (quest.type === 'PATROL' || !quest.targetEntityName || quest.targetEntityName === entity.name);
  const isAmbush = quest.type === 'ESCORT' && entity.id.startsWith(`escort-ambush-${quest.id}-`);
  return isNamed || isSought || isAmbush ? quest.difficulty : undefined;
}
