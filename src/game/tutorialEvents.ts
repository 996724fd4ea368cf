import { gameStore } from './gameStore';

/** What a player does that a teacher waits for. */
export type TutorialEvent =
  | 'ACKNOWLEDGE'
  | 'MAP_PINCH_ZOOM'
  | 'CITY_ENTER'
  | 'CITY_MARKET_OPEN'
  | 'MARKET_BUY_EQUIPMENT'
  | 'CITY_RECRUIT_OPEN'
  | 'RECRUIT_SUCCESS'
  | 'CITY_TAVERN_OPEN'
  | 'QUEST_ACCEPT'
  | 'QUEST_TURN_IN'
  | 'CAMP_OPEN'
  | 'EQUIP_ITEM'
  | 'FORMATION_CHANGE'
  | 'COMBAT_START'
  | 'COMBAT_ZOOM'
  | 'COMBAT_SETTINGS_OPEN'
  | 'COMBAT_CANCEL_ACTION'
  | 'COMBAT_FIRST_MOVE'
  | 'COMBAT_FIRST_ATTACK'
  | 'COMBAT_RANGED_ATTACK'
  | 'COMBAT_MELEE_ATTACK'
  | 'COMBAT_WAIT'
  | 'COMBAT_END_TURN'
  | 'COMBAT_AP_ZERO'
  | 'COMBAT_VICTORY'
  | 'BATTLE_RESULT_CONTINUE'
  | 'BATTLE_LOOT_COMPLETE';

type Listener = (event: TutorialEvent) => void;

const listeners = new Set<Listener>();

/** Screens report whatever happens in them; outside the tutorial nobody is told. */
export function onTutorialEvent(event: TutorialEvent): void {
  if (gameStore.getState().gameMode === 'TUTORIAL') for (const listener of listeners) listener(event);
}

export function listenToPupil(listener: Listener): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}
