import { getHireQuote } from '../city/hiring';
import type { Quest } from '../world/types';
import { update, type Game } from './gameStore';
import { createTutorialEnemy, createTutorialQuest, tutorialCityId, tutorialQuestId } from './tutorialConfig';
import { advanceTutorialStep, tutorialSteps } from './tutorialSteps';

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

/** What the lesson itself adds to the world when something is done in it. */
const follows: Partial<Record<TutorialEvent, (game: Game) => Partial<Game>>> = {
  CITY_TAVERN_OPEN: postContract,
  QUEST_ACCEPT: sendEnemy,
};

/** Screens report whatever happens in them; outside the tutorial nobody is told. */
export const onTutorialEvent = (event: TutorialEvent): void =>
  update((game) => {
    if (!game.tutorial) return {};
    const changes = follows[event]?.(game) ?? {};
    const place = skipPointless(advanceTutorialStep(game.tutorial, event), { ...game, ...changes });
    return place === game.tutorial.place ? changes : { ...changes, tutorial: { ...game.tutorial, place } };
  });

const isTutorialContract = (quest: Quest | null): boolean => quest?.id === tutorialQuestId;

/** Any hunt of the town leads to the lesson's enemy. */
const isLessonContract = (quest: Quest | null): quest is Quest => quest?.type === 'HUNT' && quest.sourceCityId === tutorialCityId;

/** Lessons that would wait for ever: the contract is taken already, or all the gold went to the market. */
const isPointless: Partial<Record<TutorialEvent, (game: Game) => boolean>> = {
  QUEST_ACCEPT: ({ party }) => isLessonContract(party.activeQuest),
  RECRUIT_SUCCESS: ({ party, cities }) =>
    cities.every(({ recruits }) => recruits.every((recruit) => !getHireQuote(party, recruit).canHire)),
};

function skipPointless(place: number, game: Game): number {
  const { completeOn } = tutorialSteps[place] ?? {};
  return completeOn && isPointless[completeOn]?.(game) ? skipPointless(place + 1, game) : place;
}

/** It hangs on the town's board until the band has it, and again after the band has given it up, among hunts only. */
function postContract({ cities, currentCity, party }: Game): Partial<Game> {
  if (currentCity?.id !== tutorialCityId) return {};
  const hunts = currentCity.quests.filter(isLessonContract);
  const isPosted = [...hunts, party.activeQuest].some(isTutorialContract);
  if (isPosted && hunts.length === currentCity.quests.length) return {};
  const quests = isPosted ? hunts : [...hunts, createTutorialQuest()];
  return { cities: cities.map((city) => (city.id === tutorialCityId ? { ...city, quests } : city)) };
}

/** Where the pupil finds it, in place of whomever the contract would have sent him after. */
function sendEnemy({ party, entities }: Game): Partial<Game> {
  const { activeQuest: quest } = party;
  if (!isLessonContract(quest)) return {};
  const enemy = createTutorialEnemy();
  return {
    entities: [...entities.filter(({ id }) => id !== quest.targetEntityId && id !== enemy.id), enemy],
    party: { ...party, activeQuest: { ...quest, targetEntityId: enemy.id, targetEntityName: enemy.name } },
  };
}
