import { getHireQuote } from '../city/hiring';
import type { Quest } from '../world/types';
import { update, type Game } from './gameStore';
import { createTutorialEnemy, createTutorialQuest, tutorialCityId, tutorialQuestId } from './tutorialConfig';
import { advanceTutorialStep, tutorialSteps } from './tutorialSteps';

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
    const changes = follows[event]?.(game) ?? {};
    const place = skipPointless(advanceTutorialStep(game.tutorial, event), { ...game, ...changes });
    return place === game.tutorial.place ? changes : { ...changes, tutorial: { ...game.tutorial, place } };
  });

const isTutorialContract = (quest: Quest | null): boolean => quest?.id === tutorialQuestId;

/** Any hunt from the tutorial's city is used for its battle. */
const isTutorialHunt = (quest: Quest | null): quest is Quest => quest?.type === 'HUNT' && quest.sourceCityId === tutorialCityId;

/** Steps that could never be completed: the band has a contract already, or too little gold to hire anybody. */
const isPointless: Partial<Record<TutorialEvent, (game: Game) => boolean>> = {
  QUEST_ACCEPT: ({ party }) => isTutorialHunt(party.activeQuest),
  RECRUIT_SUCCESS: ({ party, cities }) =>
    cities.every(({ recruits }) => recruits.every((recruit) => !getHireQuote(party, recruit).canHire)),
};

function skipPointless(place: number, game: Game): number {
  const { completeOn } = tutorialSteps[place] ?? {};
  return completeOn && isPointless[completeOn]?.(game) ? skipPointless(place + 1, game) : place;
}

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
