/*
 * Holds the tutorial's settings and turns them into its contract and its enemy. Texts, places and
 * rewards come from the settings, while the ids are constants, because other modules recognise the
 * city, the contract, the enemy and the archer by comparing them. Both factories build a new
 * object on each call, and the contract refers to the city by id and to the enemy by name.
 */
import { difficultyIds } from '../data/difficulty';
import { cityTypes } from '../data/items/fields';
import { clamp } from '../data/numbers';
import { choice, list, number, text, type Field } from '../data/table/schema';
import { readSettings } from '../data/table/settings';
import { standingAt } from '../world/sim/places';
import type { City, Quest, WorldEntity } from '../world/types';

/* The settings of the tutorial's world, with its contract and its enemy. */

const contractDifficulty: Field<number> = { read: (cell) => clamp(Math.round(number(1).read(cell)), 1, 3) };

/**
 * `questDifficulty` is rounded before it is limited, so 2.6 becomes 3, and 7 becomes 3 as well.
 * `questType` allows just HUNT, because `isTutorialHunt` accepts no other type.
 */
export const tutorialConfig = readSettings('tutorial_config', {
  difficulty: choice(difficultyIds, 'EASY'),
  startX: number(2),
  startY: number(8),
  cityX: number(6),
  cityY: number(8),
  enemyX: number(11),
  enemyY: number(8),
  gold: number(600),
  food: number(120),
  medicine: number(40),
  repairSupplies: number(50),
  cityName: text('教学城镇'),
  cityFaction: text('魏'),
  cityBiome: text('CENTRAL_PLAINS'),
  cityState: choice<City['state']>(['NORMAL', 'WAR', 'FAMINE', 'PROSPEROUS'], 'NORMAL'),
  cityType: choice<City['type']>(cityTypes, 'TOWN'),
  cityFacilities: list(),
  leaderName: text('子安'),
  leaderBg: text('FARMER'),
  leaderFormationIndex: number(0),
  leaderWeaponId: text('w_sword_1'),
  allyOneName: text('季梁'),
  allyOneBg: text('LABORER'),
  allyOneFormationIndex: number(1),
  allyOneWeaponId: text('w_spear_1'),
  allyTwoName: text('阿武'),
  allyTwoBg: text('WOODCUTTER'),
  allyTwoFormationIndex: number(9),
  allyTwoWeaponId: text('w_bow_1'),
  allyTwoHeadId: text('tk_head_neck_recruit'),
  recruitBackgrounds: list(),
  questType: choice<Quest['type']>(['HUNT'], 'HUNT'),
  questTitle: text('酒馆委托'),
  questDescription: text('镇外有敌人骚扰商路，去把他们处理掉。'),
  questDifficulty: contractDifficulty,
  questRewardGold: number(300),
  questDaysLeft: number(5),
  enemyName: text('流寇哨队'),
  enemyType: text('BANDIT'),
  enemyForcedVariantId: text(),
  enemyWorldAIType: text('BANDIT'),
  enemyAlertRadius: number(4),
  enemyChaseRadius: number(6),
  enemyForcedTier: number(0),
  battleLootItemIds: list(),
  summaryTitle: text('新手教程完成'),
  summaryLines: list(),
});

/**
 * The city in the tutorial's world has to carry this id: hunts count for the tutorial by their
 * `sourceCityId`.
 */
export const tutorialCityId = 'tutorial-city';
export const tutorialQuestId = 'tutorial-quest';
/**
 * Gives a battle the tutorial's rules while a tutorial is running. `sendEnemy` also removes an
 * earlier entity with this id before it adds a new one.
 */
export const tutorialEnemyId = 'tutorial-enemy';
/**
 * FORMATION_CHANGE is skipped once this member's formation index is 9 or more, or when the member
 * is gone.
 */
export const tutorialArcherId = 'tutorial-party-2';
/** The first place of the formation's second row. */
export const secondRow = 9;

/**
 * Sets no `targetEntityId`, since the enemy joins the map when the contract is taken. Whoever
 * activates the contract has to add that link.
 */
export function createTutorialQuest(): Quest {
  const { questType, questTitle, questDescription, questDifficulty, questRewardGold, questDaysLeft, enemyName } = tutorialConfig;
  return {
    id: tutorialQuestId,
    type: questType,
    title: questTitle,
    description: questDescription,
    difficulty: questDifficulty,
    rewardGold: questRewardGold,
    sourceCityId: tutorialCityId,
    targetEntityName: enemyName,
    isCompleted: false,
    daysLeft: questDaysLeft,
  };
}

/** Waits where it stands: the band has to walk up to it. */
export function createTutorialEnemy(): WorldEntity {
  const { enemyName, enemyType, enemyX, enemyY, enemyWorldAIType, enemyAlertRadius, enemyChaseRadius } = tutorialConfig;
  return {
    id: tutorialEnemyId,
    name: enemyName,
    type: enemyType,
    faction: 'HOSTILE',
    ...standingAt({ x: enemyX, y: enemyY }),
    speed: 0,
    aiState: 'IDLE',
    worldAIType: enemyWorldAIType,
    alertRadius: enemyAlertRadius,
    chaseRadius: enemyChaseRadius,
    isQuestTarget: true,
  };
}
