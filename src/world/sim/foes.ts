import { getCombatRefusal } from '../../combat/result/startCombat';
import { isMemberUnavailable } from '../../people/roster';
import type { MapPoint, Party, WorldEntity } from '../types';
import { distanceBetween } from './places';
import type { World } from './world';

/* Which parties on the map the band can fight, and why some of them not at the moment. */

const encounterDistance = 0.6;

/** Traders and neutral soldiers pass by, unless the band goes for them. */
function isOpponent(entity: WorldEntity, party: Party, trackedEntityId: string | null): boolean {
  const { id, type, faction, nationId, strongholdId, strongholdAction, isQuestTarget } = entity;
  if (strongholdId && strongholdAction !== 'RAID_ASSAULT') return false;
  if (type === 'TRADER' && (isQuestTarget || id === party.activeQuest?.targetEntityId)) return false;
  return (nationId !== undefined && id === trackedEntityId) || (type !== 'TRADER' && faction === 'HOSTILE');
}

/** Healthy people in the reserve count: a band can't hide by leaving its formation empty. */
const isDefenceless = ({ mercenaries, day }: Party): boolean => mercenaries.every((member) => isMemberUnavailable(member, day));

/** Why there is no fight with an opponent at the moment, or null. */
function getTruceReason({ name, raidDisengageUntilDay = 0 }: WorldEntity, party: Party): string | null {
  if (party.day < raidDisengageUntilDay) return `「${name}」刚交过手，行军或扎营片刻后方可再战`;
  return isDefenceless(party) ? getCombatRefusal(party) : null;
}

export const isEngageableOnContact = (entity: WorldEntity, party: Party, trackedEntityId: string | null): boolean =>
  isOpponent(entity, party, trackedEntityId) && getTruceReason(entity, party) === null;

/** The game master's figures for trailers never fight. */
const isBesideBand = (entity: WorldEntity, party: Party): boolean =>
  distanceBetween(entity, party) < encounterDistance && !entity.isGmTrailerMarker && !entity.isGmTrailerSiegeEnemy;

export const isMeeting = (entity: WorldEntity, { party, trackedEntityId }: World): boolean =>
  isBesideBand(entity, party) && isEngageableOnContact(entity, party, trackedEntityId);

/** Why the band, arrived where it was sent, doesn't fight the opponent who stands there; null without one. */
export function findTruceReason({ entities, party, trackedEntityId }: World): string | null {
  const opponent = entities.find((entity) => isBesideBand(entity, party) && isOpponent(entity, party, trackedEntityId));
  return opponent ? getTruceReason(opponent, party) : null;
}

/** As enemies see it: infinite while everybody in the band is resting or guards a stronghold, so that nobody hunts it then. */
export const distanceToBand = (entity: MapPoint, party: Party): number =>
  isDefenceless(party) ? Infinity : distanceBetween(entity, party);
