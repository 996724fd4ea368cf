import { findCity, findNearest } from '../../world/sim/places';
import { distanceToQuestAnchor, matchesQuestTargetName, questTargetRebindMaxDistance } from '../../world/sim/quarry';
import type { City, Party, WorldEntity } from '../../world/types';

/** He could be the one whom the contract names. A hunt doesn't lead far from where it was given. */
export function isHuntTargetCandidate(entity: WorldEntity, party: Party, cities: readonly City[]): boolean {
  const { activeQuest: quest } = party;
  if (!quest || !matchesQuestTargetName(quest, entity)) return false;
  if (quest.type === 'SIEGE') return true;
  const sourceCity = findCity(cities, quest.sourceCityId);
  const distance = distanceToQuestAnchor(entity, sourceCity ? { sourceCity } : { partyPosition: party });
  return distance !== null && distance <= questTargetRebindMaxDistance;
}

/** Whom the band's contract is about, if he is anywhere in the world: the map marks him, the compass points at him. */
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
