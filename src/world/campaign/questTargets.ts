import { namedEnemiesByName } from '../../combat/setup/namedEnemies';
import { keepRecord } from '../../data/sameRecord';
import { compareTexts } from '../../data/texts';
import { isPatrolTargetEntity } from '../sim/contracts';
import { findNation } from '../sim/nations';
import { distanceBetween, findCity } from '../sim/places';
import type { City, NationWar, Party, Quest, WorldEntity } from '../types';
import { hasNations } from './majorEvents';
import { nationQuestTemplates, type NationQuestTemplate } from './tables';

/* The enemies of contracts. Those of the campaign are armies of a nation, but never of the one whose city offers the contract. */

export interface TargetKind {
  readonly entityType: string;
  readonly worldAIType: string;
  readonly forcedVariantId?: string;
}

/** The kind of enemy that the contract names, else the one that the tables have for this name. */
export function resolveQuestTargetKind(targetName: string | undefined, quest?: Quest | null): TargetKind {
  const named = namedEnemiesByName.get(targetName ?? '');
  const army = nationQuestTemplates.find((template) => template.targetName === targetName);
  return {
    entityType: quest?.targetEnemyType || named?.enemyType || army?.enemyType || 'BANDIT',
    worldAIType: quest?.targetWorldAIType || named?.worldAIType || army?.worldAIType || 'BANDIT',
    forcedVariantId: named?.forcedVariantId,
  };
}

/** The armies that could be the target, the nearest first. */
function armiesInReach(city: City, cities: readonly City[]): NationQuestTemplate[] {
  const home = findNation(city.faction)?.id;
  const byDistance = (one: City, other: City): number =>
    distanceBetween(city, one) - distanceBetween(city, other) || compareTexts(one.id, other.id);
  const factions = hasNations(cities)
    ? new Set(cities.toSorted(byDistance).map(({ faction }) => faction))
    : new Set(nationQuestTemplates.map(({ nationId }) => nationId));
  return [...factions].flatMap((faction) =>
    faction === home ? [] : (nationQuestTemplates.find(({ nationId }) => nationId === faction) ?? []),
  );
}

/** The tag in brackets at the start of a title. It names the route, so it stays when the title changes. */
const titleTag = (title: string): string => /^【[^】]*】/.exec(title)?.[0] ?? '';

function rewriteFor(army: NationQuestTemplate, quest: Quest, city: City): Partial<Quest> {
  const isPatrol = quest.type === 'PATROL';
  const description = isPatrol ? army.patrolDescription : army.huntDescription;
  return {
    targetEntityName: army.targetName,
    title: titleTag(quest.title) + (isPatrol ? army.patrolTitle : army.huntTitle),
    description: description.replaceAll('{city}', city.name),
    preparationHint: army.preparationHint,
  };
}

const isCampaignFight = ({ questGroup, type }: Quest): boolean =>
  (questGroup === 'MAJOR_EVENT' || questGroup === 'FINALE') && (type === 'HUNT' || type === 'PATROL');

/** Turns a campaign's contract against another army if its own doesn't exist or belongs to this city. Null when there is none. */
export function retargetCampaignQuest(quest: Quest, city: City, cities: readonly City[] = []): Quest | null {
  if (!isCampaignFight(quest)) return quest;
  const { entityType } = resolveQuestTargetKind(quest.targetEntityName);
  if (!nationQuestTemplates.some(({ enemyType }) => enemyType === entityType)) {
    const { enemyNationId, ...unaligned } = quest;
    return enemyNationId ? unaligned : quest;
  }
  const wanted =
    quest.enemyNationId ?? nationQuestTemplates.find(({ targetName }) => targetName === quest.targetEntityName)?.nationId;
  const armies = armiesInReach(city, cities);
  const ofKind = armies.filter(({ enemyType }) => enemyType === entityType);
  const army = ofKind.find(({ nationId }) => nationId === wanted) ?? ofKind[0] ?? armies[0];
  if (!army) return null;
  const isOther = army.enemyType !== entityType || (wanted !== undefined && wanted !== army.nationId);
  return keepRecord<Quest>(quest, {
    ...quest,
    enemyNationId: army.nationId,
    targetEnemyType: army.enemyType,
    targetWorldAIType: army.worldAIType,
    ...(isOther && rewriteFor(army, quest, city)),
  });
}

/** Moves the war that the band joined for the contract to the new enemy. */
function moveWar(party: Party, before: Quest, after: Quest, home: City): Party {
  const { nationState } = party;
  const eventId = before.questGroup === 'FINALE' ? `finale-${before.routeId}` : before.majorEventId;
  const wasAgainstHome = !!before.enemyNationId && before.enemyNationId === findNation(home.faction)?.id;
  if (!wasAgainstHome || after.enemyNationId === before.enemyNationId) return party;
  const isMoved = (war: NationWar): boolean => war.eventId === eventId && war.nationId === before.enemyNationId;
  const wars = nationState.wars.flatMap((war) => {
    if (!isMoved(war)) return war;
    return after.enemyNationId ? { ...war, nationId: after.enemyNationId } : [];
  });
  return { ...party, nationState: { ...nationState, wars } };
}

/** For saves whose active contract was against the very nation that gave it. */
export function retargetActiveCampaignQuest(
  party: Party,
  entities: readonly WorldEntity[],
  cities: readonly City[],
): { readonly party: Party; readonly entities: readonly WorldEntity[] } {
  const { activeQuest: before } = party;
  const home = findCity(cities, before?.sourceCityId);
  const after = before && home && retargetCampaignQuest(before, home, cities);
  if (!before || !home || !after || after === before) return { party, entities };
  const kind = resolveQuestTargetKind(after.targetEntityName, after);
  const isTarget = (entity: WorldEntity): boolean => entity.id === before.targetEntityId || isPatrolTargetEntity(before, entity);
  return {
    party: { ...moveWar(party, before, after, home), activeQuest: after },
    entities: entities.map((entity) =>
      isTarget(entity)
        ? {
            ...entity,
            name: after.targetEntityName ?? entity.name,
            nationId: after.enemyNationId,
            type: kind.entityType,
            worldAIType: kind.worldAIType,
            forcedVariantId: kind.forcedVariantId,
          }
        : entity,
    ),
  };
}
