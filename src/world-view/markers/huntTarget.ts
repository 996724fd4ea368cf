import type { City, Party, WorldEntity } from '../../world/types';

/** Whom the band's contract is about, if he is anywhere in the world: the map marks him, the compass points at him. */
export function findHuntTarget(
  { activeQuest }: Party,
  entities: readonly WorldEntity[],
  _cities: readonly City[],
): WorldEntity | undefined {
  return activeQuest?.targetEntityId ? entities.find(({ id }) => id === activeQuest.targetEntityId) : undefined;
}
