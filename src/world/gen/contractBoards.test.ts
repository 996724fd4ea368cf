/*
 * Checks the contract generator by rolling many boards and testing rules that must hold for each
 * of them, whatever the dice say. The boards come from one seeded random stream that the whole
 * suite shares, so a failure can be repeated. Adding, removing or reordering a roll changes the
 * boards that come after it. The last tests use small fixed inputs for ids, titles and
 * descriptions.
 */
import { describe, expect, test } from 'vitest';
import { stringSeededRandom } from '../../data/random';
import { makeCity } from '../testWorld';
import type { CityType, Quest } from '../types';
import {
  eliteQuestTemplates,
  fillQuestTemplate,
  generateCityQuests,
  getQuestRewardRule,
  pickQuestTitle,
  questRewardRules,
  questTextTemplates,
  refreshCityQuests,
} from './contractBoards';

const rng = stringSeededRandom('boards');
const biomes = ['NORTHERN_TUNDRA', 'CENTRAL_PLAINS', 'SOUTHERN_WETLANDS', 'FAR_SOUTH_DESERT'];
/**
 * Makes 320 boards, 80 for each of the four biomes, so that rare cases such as boss hunts and
 * rewards have a fair chance to turn up.
 */
const boardsOf = (type: CityType, knownBlueprintIds: readonly string[] = []): Quest[][] =>
  biomes.flatMap((biome) =>
    Array.from({ length: 80 }, () => generateCityQuests({ id: 'city-12', type, biome }, { knownBlueprintIds, rng })),
  );

const bossNames = ['山魁', '饕魇'];
const isBossHunt = ({ type, targetEntityName }: Quest) => type === 'HUNT' && bossNames.includes(targetEntityName!);

describe.each<[CityType, number, number]>([
  ['VILLAGE', 1, 2],
  ['TOWN', 2, 4],
  ['CAPITAL', 3, 5],
])('the boards of a %s', (type, least, most) => {
  // Rolled while the tests are being collected, before the first of them runs, and shared by the
  // three tests below.
  const boards = boardsOf(type);
  const quests = boards.flat();

  test(`have ${least} to ${most} contracts, one of them for beginners`, () => {
    const counts = boards.map((board) => board.length);
    expect([Math.min(...counts), Math.max(...counts)]).toEqual([least, most]);
    // A boss hunt excuses a board without difficulty 1: the hunt may have been given the
    // beginners' place, and its difficulty is then raised to 3.
    expect(boards.filter((board) => !board.some((quest) => quest.difficulty === 1 || isBossHunt(quest)))).toEqual([]);
    // The ids carry no day here, because boardsOf gives none and the day is then 1.
    expect(boards[0]!.map(({ id }) => id)).toEqual(boards[0]!.map((_, index) => `q-12-${index + 1}`));
  });

  test('pay within the limits of their kind and difficulty', () => {
    for (const { type: kind, difficulty, rewardGold, daysLeft, requiredReputation } of quests) {
      // Only elite drafts set requiredReputation, so its presence tells which contracts were paid
      // by the ELITE rules instead of those of their own type.
      const rule = getQuestRewardRule(requiredReputation === undefined ? kind : 'ELITE', difficulty)!;
      expect([rewardGold >= rule.rewardMin, rewardGold <= rule.rewardMax, daysLeft]).toEqual([true, true, rule.daysLeft]);
    }
  });

  test('have a title, and a description without gaps', () => {
    for (const { title, description } of quests) {
      expect(title).not.toBe('任务');
      expect(description).not.toMatch(/[{}]|undefined/);
    }
  });
});

test('villages have no elite contracts and hunt no roaming bosses; capitals always have one elite contract, the last', () => {
  expect(
    boardsOf('VILLAGE')
      .flat()
      .filter((quest) => quest.requiredReputation || isBossHunt(quest)),
  ).toEqual([]);
  for (const board of boardsOf('CAPITAL')) {
    // Compares a row of flags: a board of four must give false, false, false, true.
    expect(board.map(({ requiredReputation }) => requiredReputation !== undefined)).toEqual(
      board.map((_, i) => i === board.length - 1),
    );
  }
});

test('a hunt for a roaming boss always has the highest difficulty', () => {
  const hunts = boardsOf('TOWN').flat().filter(isBossHunt);
  // Guards the next check, which would pass for an empty list too.
  expect(hunts.length).toBeGreaterThan(0);
  expect(hunts.filter(({ difficulty }) => difficulty !== 3)).toEqual([]);
});

test('the title of a hunt belongs to its target', () => {
  const hunts = boardsOf('CAPITAL')
    .flat()
    .filter(({ type }) => type === 'HUNT');
  // Elite contracts can be hunts as well, so their titles have to be looked up among the elite
  // templates.
  const templates = [...questTextTemplates, ...eliteQuestTemplates];
  const strangers = hunts.filter(
    ({ title, targetEntityName }) =>
      !templates.some((row) => row.target === targetEntityName && [row.title1, row.title2, row.title3].includes(title)),
  );
  expect(strangers).toEqual([]);
});

test('a siege names its commander and enemy; a patrol asks for more kills when harder, and never names a roaming boss', () => {
  const quests = boardsOf('CAPITAL').flat();
  expect(quests.find(({ siegeCommanderName }) => siegeCommanderName?.startsWith('水寨'))).toMatchObject({
    type: 'SIEGE',
    siegeTier: 1,
    siegeEnemyType: 'BANDIT',
    siegeAllyType: 'LOCAL_FORCE',
    siegeCommanderName: '水寨守将·越衡',
    siegeCaptureCity: false,
  });
  // Elite patrols are left out because their drafts set no number of kills.
  const patrols = quests.filter(({ type, requiredReputation }) => type === 'PATROL' && !requiredReputation);
  for (const { difficulty, patrolKillsRequired, targetEntityName } of patrols) {
    expect(patrolKillsRequired).toBe([4, 6, 8][difficulty - 1]);
    expect(bossNames).not.toContain(targetEntityName);
  }
});

test('a blueprint that the band knows is never a reward', () => {
  // Every blueprint that any rule can pay. A band that knows them all leaves nothing to give,
  // while the first check shows that the same boards do pay items otherwise.
  const pools = questRewardRules.flatMap(({ rewardBlueprintPool }) => rewardBlueprintPool);
  expect(
    boardsOf('CAPITAL')
      .flat()
      .some(({ rewardItem }) => rewardItem),
  ).toBe(true);
  expect(
    boardsOf('CAPITAL', pools)
      .flat()
      .some(({ rewardItem }) => rewardItem),
  ).toBe(false);
});

test('contracts of a later board have new ids', () => {
  const { quests, lastQuestRefreshDay } = refreshCityQuests(makeCity({ id: 'city-3' }), 8, { rng });
  // City 3, first contract, day 8.
  expect([quests[0]!.id, lastQuestRefreshDay]).toEqual(['q-3-1-8', 8]);
});

test('a missing title is replaced by another one, a missing word by nothing', () => {
  const titles = { title1: '', title2: '乙', title3: '丙' };
  // Difficulty 1 lacks its own title and takes the second one; difficulties 2 and 3 find theirs at
  // once.
  expect([1, 2, 3].map((difficulty) => pickQuestTitle(titles, difficulty))).toEqual(['乙', '乙', '丙']);
  expect(pickQuestTitle({ title1: '', title2: '', title3: '' }, 2)).toBe('任务');
  expect(fillQuestTemplate('{npc}在{place}，{npc}。{target}', { npc: '甲', place: '乙' })).toBe('甲在乙，甲。');
});
