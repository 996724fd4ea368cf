import type { Quest } from '../world/types';
import { update, type Game } from './gameStore';
import { createTutorialEnemy, createTutorialQuest, tutorialCityId, tutorialQuestId } from './tutorialConfig';
import { currentPlace, isTutorialHunt } from './tutorialCurrentStep';
import { tutorialSteps } from './tutorialSteps';

/** Actions of the player for which steps of the tutorial wait. */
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

/** What the tutorial itself adds to the world after an action. */
const follows: Partial<Record<TutorialEvent, (game: Game) => Partial<Game>>> = {
  CITY_TAVERN_OPEN: postContract,
  QUEST_ACCEPT: sendEnemy,
};

/** Called by the screens in every game. Does nothing outside the tutorial. */
export const onTutorialEvent = (event: TutorialEvent): void =>
  update((game) => {
    if (!game.tutorial) return {};
    const changes = follows[event]?.(game);
    const place = placeAfter(event, game);
    return place === game.tutorial.place ? { ...changes } : { ...changes, tutorial: { ...game.tutorial, place } };
  });

/** Events that happen only once. If one comes before its step, the steps up to it are skipped, because they would wait for ever. */
const unrepeatable: ReadonlySet<TutorialEvent> = new Set([
  'COMBAT_START',
  'COMBAT_VICTORY',
  'BATTLE_RESULT_CONTINUE',
  'BATTLE_LOOT_COMPLETE',
  'QUEST_TURN_IN',
]);

/**
 * The index of the step after an action of the player. An action can make its own step pointless before it is reported: the contract is
 * active before QUEST_ACCEPT comes. So it also completes steps that were skipped on the way to the current one.
 */
function placeAfter(event: TutorialEvent, game: Game): number {
  const { place, checkpoint } = game.tutorial!;
  const done = tutorialSteps.findIndex(({ completeOn }, index) => index >= place && completeOn === event);
  const isExpected = done <= currentPlace(game) || (checkpoint !== null && unrepeatable.has(event));
  return done >= 0 && isExpected ? done + 1 : place;
}

const isTutorialContract = (quest: Quest | null): boolean => quest?.id === tutorialQuestId;

/** Offers the tutorial's contract while the band doesn't have it, and removes contracts other than hunts. */
function postContract({ cities, currentCity, party }: Game): Partial<Game> {
  if (currentCity?.id !== tutorialCityId) return {};
  const hunts = currentCity.quests.filter(isTutorialHunt);
  const isPosted = [...hunts, party.activeQuest].some(isTutorialContract);
  if (isPosted && hunts.length === currentCity.quests.length) return {};
  const quests = isPosted ? hunts : [...hunts, createTutorialQuest()];
  return { cities: cities.map((city) => (city.id === tutorialCityId ? { ...city, quests } : city)) };
}

/** Places the tutorial's enemy on the map, and makes it the target of the contract in place of any other. */
function sendEnemy({ party, entities }: Game): Partial<Game> {
  const { activeQuest: quest } = party;
  if (!isTutorialHunt(quest)) return {};
  const enemy = createTutorialEnemy();
  return {
    entities: [...entities.filter(({ id }) => id !== quest.targetEntityId && id !== enemy.id), enemy],
    party: { ...party, activeQuest: { ...quest, targetEntityId: enemy.id, targetEntityName: enemy.name } },
  };
}
