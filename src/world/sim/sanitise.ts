import { enemyCompositions } from '../../combat/setup/compositions';
import { roamingBossesById } from '../../combat/setup/roamingBosses';
import type { Camp, CampRegion, Party, Quest, WorldEntity } from '../types';
import { bossCampById, campTemplates, findTemplateIndex, isCampRoamer } from './camps';
import { campKinds } from './campTables';
import { isOpen, isPatrolTargetEntity } from './contracts';
import { getNationRule as rule } from './nationTable';
import { clampWorldCoord, distanceBetween, homeOf } from './places';
import { findQuestTargetEntity, isOpenHuntOrSiege, matchesQuestTargetName, type QuestAnchors } from './quarry';

/** Saves come from any earlier version, and not always in one piece. What can't be mended is left out; nothing here throws. */

/** A stored record: its fields may hold anything. */
export type Stored<T> = { readonly [K in keyof T]?: unknown };

const isNonEmptyText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== '';
const isFiniteNumber = (value: unknown): value is number => Number.isFinite(value);
const isOneOf =
  <T extends string>(...words: readonly T[]) =>
  (value: unknown): value is T =>
    words.some((word) => word === value);

/** A contract's target may march under no kind's name. */
const isKnownEntityType = (value: unknown): value is string => value === 'QUEST_TARGET' || enemyCompositions.has(value as string);
const isKnownFaction = isOneOf('HOSTILE', 'NEUTRAL', 'ALLY');
const isKnownWorldAIType = (value: unknown): value is string =>
  value === 'ARMY' || value === 'TRADER' || value === 'BOSS_CAMP' || campKinds.has(value as string);
const isKnownCampRegion = isOneOf<CampRegion>('NORTH', 'CENTRAL', 'SOUTH', 'DESERT');

/** Longer names first: the last is part of the others. */
const legacyNameReplacements = [
  ['黄巾余党', '游荡乱军'],
  ['太平道信徒', '方术邪徒'],
  ['太平道妖人', '方术邪徒'],
  ['太平道', '方术邪徒'],
] as const;

export const migrateLegacyNames = (text: string): string =>
  legacyNameReplacements.reduce((now, [old, name]) => now.replaceAll(old, name), text);

const questTexts = [
  'title',
  'description',
  'targetEntityName',
  'patrolTargetName',
  'preparationHint',
  'failureConsequence',
] as const;

export function normalizeQuestTexts<T extends Quest | null>(quest: T): T {
  if (!quest) return quest;
  const renamed = questTexts.flatMap((field) => {
    const text: unknown = quest[field];
    return typeof text === 'string' ? [[field, migrateLegacyNames(text)]] : [];
  });
  return { ...quest, ...Object.fromEntries(renamed) };
}

export const normalizeNamePool = (pool: unknown): string[] =>
  Array.isArray(pool) ? pool.filter(isNonEmptyText).map((name) => migrateLegacyNames(name.trim())) : [];

// Camps

/** Old saves wrote some numbers as text. */
function storedNumber(value: unknown, fallback: number): number {
  const number = value === null || value === '' ? Number.NaN : Number(value);
  return Number.isFinite(number) ? number : fallback;
}

export function sanitizeCamp(stored: Stored<Camp> | null | undefined): Camp | null {
  if (!stored?.id || !isFiniteNumber(stored.x) || !isFiniteNumber(stored.y)) return null;
  const common = {
    ...(stored as Partial<Camp>),
    id: String(stored.id),
    x: clampWorldCoord(stored.x),
    y: clampWorldCoord(stored.y),
    currentAlive: Math.max(0, storedNumber(stored.currentAlive, 0)),
    lastSpawnDay: storedNumber(stored.lastSpawnDay, 0),
  };
  return stored.isBoss ? sanitizeBossCamp(stored, common) : sanitizeOrdinaryCamp(stored, common);
}

type Common = Partial<Camp> & Pick<Camp, 'id' | 'x' | 'y'>;

function sanitizeOrdinaryCamp(stored: Stored<Camp>, common: Common): Camp | null {
  const { region, entityType } = stored;
  const namePool = normalizeNamePool(stored.namePool);
  if (!isKnownCampRegion(region) || !isKnownWorldAIType(entityType) || namePool.length === 0) return null;
  return {
    ...common,
    region,
    entityType,
    namePool,
    maxAlive: Math.max(1, Math.floor(storedNumber(stored.maxAlive, 2))),
    spawnCooldown: Math.max(0, storedNumber(stored.spawnCooldown, 0)),
    destroyed: Boolean(stored.destroyed),
  };
}

/** Old saves called a beaten boss's camp destroyed. */
function sanitizeBossCamp(stored: Stored<Camp>, common: Common): Camp | null {
  const definition = bossCampById.get(common.id);
  if (!definition) return null;
  const namePool = normalizeNamePool(stored.namePool);
  const regions = [stored.region, definition.region];
  const hasTreasures = Array.isArray(stored.uniqueLootIds) && stored.uniqueLootIds.length > 0;
  return {
    ...common,
    isBoss: true,
    bossName: isNonEmptyText(stored.bossName) ? stored.bossName : definition.bossName,
    region: regions.find(isKnownCampRegion) ?? 'CENTRAL',
    entityType: isKnownWorldAIType(stored.entityType) ? stored.entityType : 'BANDIT',
    maxAlive: 1,
    namePool: namePool.length > 0 ? namePool : [definition.name],
    uniqueLootIds: hasTreasures ? (stored.uniqueLootIds as string[]) : definition.uniqueLootIds,
    bossCompositionKey: isNonEmptyText(stored.bossCompositionKey) ? stored.bossCompositionKey : definition.bossCompositionKey,
    spawnCooldown: Math.max(0, definition.spawnCooldown),
    destroyed: false,
    cleared: Boolean(stored.cleared || stored.destroyed),
    clearRewardClaimed: Boolean(stored.clearRewardClaimed ?? stored.destroyed),
  };
}

// Entities

function sanitizeEntity(stored: Stored<WorldEntity> | null | undefined): WorldEntity | null {
  if (!stored?.id || !isFiniteNumber(stored.x) || !isFiniteNumber(stored.y) || !isNonEmptyText(stored.name)) return null;
  const isKnown = isKnownEntityType(stored.type) && isKnownFaction(stored.faction) && isKnownWorldAIType(stored.worldAIType);
  if (!isKnown) return null;
  const [x, y] = [clampWorldCoord(stored.x), clampWorldCoord(stored.y)];
  const coordinate = <T>(value: unknown, fallback: T): number | T => (isFiniteNumber(value) ? clampWorldCoord(value) : fallback);
  return {
    ...(stored as unknown as WorldEntity),
    id: String(stored.id),
    name: migrateLegacyNames(stored.name.trim()),
    x,
    y,
    homeX: coordinate(stored.homeX, x),
    homeY: coordinate(stored.homeY, y),
    targetX: coordinate(stored.targetX, null),
    targetY: coordinate(stored.targetY, null),
  };
}

/** Of several bosses the one that the band hunts is the real one. */
const moveTargetBossFirst = (entities: readonly WorldEntity[], targetId: string | undefined): readonly WorldEntity[] => {
  const boss = entities.find(({ id, isBossEntity }) => id === targetId && isBossEntity);
  return boss ? [boss, ...entities.filter((entity) => entity !== boss)] : entities;
};

/** Says yes to each text once. */
function firstTime(): (text: string | undefined) => boolean {
  const seen = new Set<string>();
  return (text) => {
    if (!text) return true;
    const isNew = !seen.has(text);
    seen.add(text);
    return isNew;
  };
}

/** The commanders of the finale once walked the land from the first day. */
const isStrayCommander = ({ isBossEntity, isQuestTarget, bossId = '' }: WorldEntity): boolean =>
  isBossEntity === true && !isQuestTarget && roamingBossesById.get(bossId)?.cooldownDays === 0;

/** Targets of contracts that are over, or of whom there are two. */
function isStaleTarget(entity: WorldEntity, quest: Quest | null, isTargetPresent: boolean): boolean {
  if (!entity.isQuestTarget || entity.isBossEntity) return false;
  const isWanted = isOpenHuntOrSiege(quest) || isOpen(quest, 'ESCORT') || isPatrolTargetEntity(quest, entity);
  if (!isWanted) return true;
  const targetId =
    quest?.type === 'HUNT' || quest?.type === 'SIEGE' || quest?.type === 'ESCORT' ? quest.targetEntityId : undefined;
  if (!targetId || entity.id === targetId) return false;
  return isTargetPresent || !matchesQuestTargetName(quest, entity);
}

export interface WorldPopulation {
  readonly entities: readonly WorldEntity[];
  readonly camps: readonly Camp[];
}

export interface StoredPopulation {
  readonly entities: unknown;
  readonly camps: unknown;
  readonly activeQuest: Quest | null;
}

export function sanitizeWorldPopulation({
  entities: storedEntities,
  camps: storedCamps,
  activeQuest,
}: StoredPopulation): WorldPopulation & {
  readonly removedEntityCount: number;
} {
  const listOf = (value: unknown): any[] => (Array.isArray(value) ? value : []);
  const sound = listOf(storedEntities).flatMap((stored) => sanitizeEntity(stored) ?? []);
  const isTargetPresent = sound.some(({ id }) => id === activeQuest?.targetEntityId);
  const [isNewId, isNewBoss, isNewRetinue] = [firstTime(), firstTime(), firstTime()];
  const kept = moveTargetBossFirst(sound, activeQuest?.targetEntityId).filter(
    (entity) =>
      isNewId(entity.id) &&
      !isStrayCommander(entity) &&
      (!entity.isBossEntity || (isNewBoss(entity.bossId) && isNewRetinue(entity.bossCompositionKey))) &&
      !isStaleTarget(entity, activeQuest, isTargetPresent),
  );
  const population = callHome(
    kept,
    listOf(storedCamps).flatMap((stored) => sanitizeCamp(stored) ?? []),
  );
  return { ...population, removedEntityCount: Math.max(0, listOf(storedEntities).length - population.entities.length) };
}

const entityKeepPriority = ({ isQuestTarget, isBossEntity, type }: WorldEntity): number =>
  (isQuestTarget ? 100 : 0) + (isBossEntity ? 50 : 0) + (type === 'TRADER' ? 10 : 0);

const compareRoamersForKeep = (a: WorldEntity, b: WorldEntity): number =>
  entityKeepPriority(b) - entityKeepPriority(a) || distanceBetween(a, homeOf(a)) - distanceBetween(b, homeOf(b));

/** No camp has more people out than it may, and each knows how many. */
function callHome(entities: readonly WorldEntity[], camps: readonly Camp[]): WorldPopulation {
  const surplus = new Set<WorldEntity>();
  const counted = camps.map((camp): Camp => {
    const people = entities.filter(({ campId, isCampGuard }) => campId === camp.id && !isCampGuard).sort(compareRoamersForKeep);
    const { maxAlive = 1 } = camp;
    for (const entity of people.slice(maxAlive)) surplus.add(entity);
    const faction = isKnownFaction(camp.faction) ? camp.faction : (people[0]?.faction ?? 'HOSTILE');
    return { ...camp, faction, currentAlive: Math.min(people.length, maxAlive) };
  });
  return { camps: counted, entities: entities.filter((entity) => !surplus.has(entity)) };
}

/** Today's limits, and today's fields for the camps of old saves. Who is near the band stays, and whom it hunts in any case. */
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
  return {
    entities: entities.filter((entity) => !surplus.has(entity)),
    camps: camps.map((camp) => (camp.isBoss ? camp : modernizeCamp(camp, outOf.get(camp.id) ?? 0))),
  };
}

function modernizeCamp(camp: Camp, currentAlive: number): Camp {
  const { templateIndex, spawnCooldown = 0 } = camp;
  const isOld = templateIndex === undefined;
  return {
    ...camp,
    templateIndex: templateIndex ?? templateIndexOf(camp),
    maxAlive: rule('camp_max_roamers'),
    currentAlive,
    spawnCooldown: isOld ? spawnCooldown * rule('camp_spawn_cooldown_multiplier') : spawnCooldown,
  };
}

/** Old ids ended with it. */
function templateIndexOf({ id, region, entityType }: Camp): number {
  const named = /-(\d+)$/.exec(id)?.[1];
  return named !== undefined && campTemplates[Number(named)] ? Number(named) : Math.max(0, findTemplateIndex(region, entityType));
}

/** The open contract and the party that it means find each other again. A camp's guard is always where his camp is. */
export function rebindQuestTarget(quest: Quest, entities: readonly WorldEntity[], anchors: QuestAnchors): Quest {
  if (!isOpenHuntOrSiege(quest) || quest.targetCampId) return quest;
  const targetEntityId = findQuestTargetEntity(quest, entities, anchors)?.id;
  return targetEntityId === quest.targetEntityId ? quest : { ...quest, targetEntityId };
}
