import { roamingBossesById } from '../../combat/setup/roamingBosses';
import type { Camp, Party, Quest, WorldEntity } from '../types';
import { campTemplates, findTemplateIndex, isCampRoamer } from './camps';
import { isOpen, isPatrolTargetEntity } from './contracts';
import { getNationRule as rule } from './nationTable';
import { distanceBetween } from './places';
import { findQuestTargetEntity, isOpenHuntOrSiege, matchesQuestTargetName, type QuestAnchors } from './quarry';

/* Removes parties that don't belong in a loaded world although their records are sound: doubles, surplus ones, and old targets. */

/** Doubles of a boss are removed after the first, so the one that the band's contract names must come first. */
const moveTargetBossFirst = (entities: readonly WorldEntity[], targetId: string | undefined): readonly WorldEntity[] => {
  const boss = entities.find(({ id, isBossEntity }) => id === targetId && isBossEntity);
  return boss ? [boss, ...entities.filter((entity) => entity !== boss)] : entities;
};

/** Returns a function that is true once for each text, and always for a missing one. */
function firstTime(): (text: string | undefined) => boolean {
  const seen = new Set<string>();
  return (text) => {
    if (!text) return true;
    const isNew = !seen.has(text);
    seen.add(text);
    return isNew;
  };
}

/** In older versions the commanders of the finale were on the map from the first day. */
const isStrayCommander = ({ isBossEntity, isQuestTarget, bossId = '' }: WorldEntity): boolean =>
  isBossEntity === true && !isQuestTarget && roamingBossesById.get(bossId)?.cooldownDays === 0;

/** Whether the party is the target of a contract that is over, or a double of the present target. */
function isStaleTarget(entity: WorldEntity, quest: Quest | null, isTargetPresent: boolean): boolean {
  if (!entity.isQuestTarget || entity.isBossEntity) return false;
  if (isPatrolTargetEntity(quest, entity)) return false;
  if (!isOpen(quest, 'HUNT', 'SIEGE', 'ESCORT')) return true;
  if (!quest.targetEntityId || entity.id === quest.targetEntityId) return false;
  return isTargetPresent || !matchesQuestTargetName(quest, entity);
}

export function sanitizeWorldPopulation(entities: readonly WorldEntity[], quest: Quest | null): readonly WorldEntity[] {
  const isTargetPresent = entities.some(({ id }) => id === quest?.targetEntityId);
  const [isNewId, isNewBoss, isNewRetinue] = [firstTime(), firstTime(), firstTime()];
  return moveTargetBossFirst(entities, quest?.targetEntityId).filter(
    (entity) =>
      isNewId(entity.id) &&
      !isStrayCommander(entity) &&
      (!entity.isBossEntity || (isNewBoss(entity.bossId) && isNewRetinue(entity.bossCompositionKey))) &&
      !isStaleTarget(entity, quest, isTargetPresent),
  );
}

export interface WorldPopulation {
  readonly entities: readonly WorldEntity[];
  readonly camps: readonly Camp[];
}

/** Removes the parties that a camp has in excess, the farthest first but never the contract's target, and counts the others. */
export function normalizeCampRoamers(camps: readonly Camp[], entities: readonly WorldEntity[], party: Party): WorldPopulation {
  const ordinary = new Set(camps.filter(({ isBoss }) => !isBoss).map(({ id }) => id));
  const isTarget = ({ id }: WorldEntity): boolean => id === party.activeQuest?.targetEntityId;
  const roamers = entities
    .filter((entity) => isCampRoamer(entity) && ordinary.has(entity.campId!))
    .toSorted((a, b) => Number(isTarget(b)) - Number(isTarget(a)) || distanceBetween(a, party) - distanceBetween(b, party));

  const outOf = new Map<string, number>();
  const staying = new Set<WorldEntity>();
  for (const roamer of roamers) {
    const count = outOf.get(roamer.campId!) ?? 0;
    const isRoom = staying.size < rule('world_max_roamers') && count < rule('camp_max_roamers');
    if (!isRoom && !isTarget(roamer)) continue;
    staying.add(roamer);
    outOf.set(roamer.campId!, count + 1);
  }
  const surplus = new Set(roamers.filter((roamer) => !staying.has(roamer)));
  const kept = entities.filter((entity) => !surplus.has(entity));
  return { entities: kept, camps: camps.map((camp) => countPeople(camp.isBoss ? camp : modernizeCamp(camp), kept)) };
}

function countPeople(camp: Camp, entities: readonly WorldEntity[]): Camp {
  const people = entities.filter(({ campId, isCampGuard }) => campId === camp.id && !isCampGuard);
  return { ...camp, faction: camp.faction ?? people[0]?.faction ?? 'HOSTILE', currentAlive: people.length };
}

function modernizeCamp(camp: Camp): Camp {
  const { templateIndex, spawnCooldown = 0 } = camp;
  const isOld = templateIndex === undefined;
  return {
    ...camp,
    templateIndex: templateIndex ?? templateIndexOf(camp),
    maxAlive: rule('camp_max_roamers'),
    spawnCooldown: isOld ? spawnCooldown * rule('camp_spawn_cooldown_multiplier') : spawnCooldown,
  };
}

/** Old ids end with the index. */
function templateIndexOf({ id, region, entityType }: Camp): number {
  const named = /-(\d+)$/.exec(id)?.[1];
  return named !== undefined && campTemplates[Number(named)] ? Number(named) : Math.max(0, findTemplateIndex(region, entityType));
}

/** Finds the contract's target again if its id has changed. That of a camp's guard never does. */
export function rebindQuestTarget(quest: Quest, entities: readonly WorldEntity[], anchors: QuestAnchors): Quest {
  if (!isOpenHuntOrSiege(quest) || quest.targetCampId) return quest;
  const targetEntityId = findQuestTargetEntity(quest, entities, anchors)?.id;
  return targetEntityId === quest.targetEntityId ? quest : { ...quest, targetEntityId };
}
