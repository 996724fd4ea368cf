import { findCity, findNearest } from '../../world/sim/places';
import { distanceToQuestAnchor, matchesQuestTargetName, questTargetRebindMaxDistance } from '../../world/sim/quarry';
import type { City, Party, WorldEntity } from '../../world/types';

/** Whether a party can be the target of the contract. That of a hunt is never far from the city that gave it. */
export function isHuntTargetCandidate(entity: WorldEntity, party: Party, cities: readonly City[]): boolean {
  const { activeQuest: quest } = party;
  if (!quest || !matchesQuestTargetName(quest, entity)) return false;
  if (quest.type === 'SIEGE') return true;
  const sourceCity = findCity(cities, quest.sourceCityId);
  const distance = distanceToQuestAnchor(entity, sourceCity ? { sourceCity } : { partyPosition: party });
  return distance !== null && distance <= questTargetRebindMaxDistance;
}

/** The party that the band's contract is about, at any distance. The map marks it, and the compass points at it. */
export function findHuntTarget(party: Party, entities: readonly WorldEntity[], cities: readonly City[]): WorldEntity | undefined {
  const { activeQuest: quest } = party;
  if (quest?.type !== 'HUNT' && quest?.type !== 'SIEGE') return undefined;
  const own = quest.targetEntityId ? entities.find(({ id }) => id === quest.targetEntityId) : undefined;
  return (
    own ??
    findNearest(
      entities.filter((entity) => isHuntTargetCandidate(entity, party, cities)),
      party,
    )
  );
}
