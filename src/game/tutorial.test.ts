/*
 * Plays the tutorial through the functions that the game itself uses, and checks its fixed world,
 * the steps of its guide, its battle and the highlighting of hints. Each test begins with a
 * stubbed page and a new tutorial. Small helpers then build on one another: visiting the tavern
 * puts the contract on the board, accepting it brings the enemy, and meeting the enemy starts the
 * battle, which a made-up result can end.
 */
import { afterAll, beforeEach, describe, expect, test } from 'vitest';
import { takeContract } from '../city/tavern';
import type { CombatHandOver } from '../combat/engine/outcome';
import type { CombatUnit } from '../combat/types';
import { attackEncounter, canLeaveEncounter } from './encounters';
import { closeBattleResult, combatHostOf, endCombat } from './battle';
import { enterCity } from './cityUpkeep';
import { biomeAt, setWorldMapSize, tileAtCell, worldMapSize } from '../world/gen/tiles';
import { makeQuest } from '../world/testWorld';
import { gameStore, resetToMainMenu, update } from './gameStore';
import { closePage, stubPage } from './testGame';
import { onTriggerTip } from './tips';
import { retryTutorialBattle, startTutorial } from './tutorial';
import { onTutorialEvent } from './tutorialEvents';
import { currentTutorialStep, isTutorialStepBlocked } from './tutorialCurrentStep';
import { isTutorialOver, splitGuideHighlights, tutorialSteps, type TutorialStep } from './tutorialSteps';
import { onCompleteQuest } from './worldHandlers';

/**
 * Functions, not values: updates replace the state, so each check has to read it anew.
 */
const game = () => gameStore.getState();
const step = () => currentTutorialStep(game())?.id;
/**
 * Only moves the guide. Nothing that the skipped steps would have brought about has happened, so a
 * test that needs a contract or a battle must arrange it. An unknown id would give place -1.
 */
const goTo = (id: string) =>
  update(({ tutorial }) => ({ tutorial: { ...tutorial!, place: tutorialSteps.findIndex((each) => each.id === id) } }));

beforeEach(() => {
  stubPage();
  startTutorial();
});
afterAll(closePage);

/**
 * No tip appears in the tutorial, but the trigger still reaches the guide as `CITY_TAVERN_OPEN`.
 */
const visitTavern = () => {
  enterCity(game().cities[0]!);
  onTriggerTip('city_tavern_open');
};

/**
 * The visit must come first, as it puts `tutorial-quest` on the board. `takeContract` returns the
 * changed world, which counts only once it is stored.
 */
const acceptContract = () => {
  visitTavern();
  const { world } = takeContract(game(), game().currentCity!, 'tutorial-quest');
  update(() => world);
  onTriggerTip('quest_first_accept');
};

/**
 * Needs an entity on the map, so its callers accept a contract first.
 */
const meetEnemy = () => {
  update(({ entities }) => ({ view: 'WORLD_MAP', pendingEncounter: entities[0]! }));
  attackEncounter();
};

/** Ends the battle. All members but the first have fallen. */
function endBattle(victory: boolean): void {
  const { units } = game().combatState!;
  const fell = { hp: 0, isDead: true };
  // In a defeat the enemies stay as they are. The first member survives either way, so a victory
  // also tests what becomes of fallen members.
  const ended: CombatHandOver = {
    victory,
    isRetreat: false,
    playerUnits: units.filter(({ team }) => team === 'PLAYER').map((unit, i) => (i === 0 ? unit : { ...unit, ...fell })),
    enemyUnits: units.filter(({ team }) => team === 'ENEMY').map((unit) => (victory ? { ...unit, ...fell } : unit)),
    rounds: 2,
  };
  endCombat(ended);
}

describe('the tutorial’s world', () => {
  test('has the same people in it every time', () => {
    const people = () =>
      [...game().party.mercenaries, ...game().cities[0]!.recruits].map(({ name, stats, traits }) => [name, stats, traits]);
    const first = people();
    startTutorial();
    expect(people()).toEqual(first);
    // The band comes before the recruits in the list, so the first three names are the band's and
    // the other three people are for hire.
    expect(first.slice(0, 3).map(([name]) => name)).toEqual(['子安', '季梁', '阿翎']);
    expect(first).toHaveLength(6);
  });

  test('lies in the region of its city, also after a game in a smaller world', () => {
    // The size is kept outside the store, so it outlasts a game. The tutorial must set its own:
    // its enemy stands at x 81, which a world of 60 doesn't have.
    setWorldMapSize(60);
    startTutorial();
    const { tiles, party, cities } = game();
    // `worldMapSize` is a live import, so this reads the size set by `startTutorial`, not the 60
    // from above.
    expect(tileAtCell(tiles, cities[0]!.x, cities[0]!.y, worldMapSize)?.type).toBe('CITY');
    expect(biomeAt(tiles, party.x, party.y, worldMapSize)).toBe(cities[0]!.biome);
  });

  test('offers its contract once, and its enemy waits at the end of the road', () => {
    visitTavern();
    // The second visit must not add the contract again.
    visitTavern();
    expect(game().currentCity!.quests.map(({ id }) => id)).toEqual(['tutorial-quest']);
    acceptContract();
    expect(game().entities).toMatchObject([{ id: 'tutorial-enemy', x: 81, y: 78 }]);
    expect(game().party.activeQuest).toMatchObject({ targetEntityId: 'tutorial-enemy' });
    // Even with `pendingPlayerInitiated` set, the band can't leave this encounter.
    expect(canLeaveEncounter({ ...game().entities[0]!, pendingPlayerInitiated: true }, game())).toBe(false);
    visitTavern();
    expect(game().currentCity!.quests).toEqual([]);
  });

  test('goes on with any hunt from its board, and skips steps only after its own battle', () => {
    const other = makeQuest({ id: 'bandits', type: 'HUNT', sourceCityId: 'tutorial-city', targetEntityId: 'somebody' });
    // Of the two quests put on the board the visit keeps the hunt, removes the patrol and adds the
    // tutorial's own contract.
    update(({ cities }) => ({ cities: [{ ...cities[0]!, quests: [other, { ...other, id: 'round', type: 'PATROL' }] }] }));
    visitTavern();
    expect(game().currentCity!.quests.map(({ id }) => id)).toEqual(['bandits', 'tutorial-quest']);
    update(({ party }) => ({ party: { ...party, activeQuest: other } }));
    onTriggerTip('quest_first_accept');
    // The hunt's target was `somebody`; accepting it points it at the tutorial's enemy, so that
    // the later steps still work.
    expect(game().party.activeQuest).toMatchObject({ id: 'bandits', targetEntityId: 'tutorial-enemy' });

    goTo('start_battle');
    // Without a battle the event leaves the guide where it is; once the enemy is met, the same
    // event moves it on.
    onTutorialEvent('COMBAT_VICTORY');
    expect(step()).toBe('start_battle');
    meetEnemy();
    onTutorialEvent('COMBAT_VICTORY');
    expect(step()).toBe('review_battle_result');
  });
});

describe('the guide', () => {
  test('waits for one thing at a time', () => {
    const before = game().tutorial;
    onTutorialEvent('CITY_ENTER');
    // `toBe` compares identity: an event that the step doesn't wait for must not even replace the
    // object.
    expect(game().tutorial).toBe(before);
    onTutorialEvent('MAP_PINCH_ZOOM');
    onTutorialEvent('CITY_ENTER');
    // The repeated event is ignored, as the guide has moved on to `open_market`.
    onTutorialEvent('CITY_ENTER');
    expect(step()).toBe('open_market');
  });

  test('asks for no second contract', () => {
    acceptContract();
    // The guide is set back although the contract is already held. Opening the tavern then has to
    // skip the steps about accepting one.
    goTo('open_tavern');
    onTriggerTip('city_tavern_open');
    expect(step()).toBe('open_camp');
  });

  test('sends a band without its contract back to the tavern', () => {
    acceptContract();
    goTo('start_battle');
    expect(isTutorialStepBlocked(game())).toBe(false);
    update(({ party }) => ({ party: { ...party, activeQuest: null } }));
    // The guide keeps its place and is only marked as blocked, so it can go on from there once a
    // contract is held.
    expect([step(), isTutorialStepBlocked(game())]).toEqual(['start_battle', true]);
  });

  test('skips hiring when the band has too little gold', () => {
    goTo('food_rules');
    update(({ party }) => ({ party: { ...party, gold: 100 } }));
    onTutorialEvent('ACKNOWLEDGE');
    expect(step()).toBe('open_tavern');
  });

  test('skips the other steps of a battle that is already won, and goes on to the end', () => {
    acceptContract();
    // The battle begins while the guide is still at the camp, so it has to catch up with
    // `combat_zoom`, and after the victory with the review of the result.
    goTo('open_camp');
    meetEnemy();
    expect(step()).toBe('combat_zoom');
    endBattle(true);
    expect(step()).toBe('review_battle_result');
    onTutorialEvent('BATTLE_RESULT_CONTINUE');
    onTutorialEvent('BATTLE_LOOT_COMPLETE');
    closeBattleResult(game().battleResult!.lootItems);
    expect(step()).toBe('return_to_quest_city');
    enterCity(game().cities[0]!);
    onTutorialEvent('CITY_ENTER');
    // Reaching the city isn't enough: the tutorial ends only when the quest is handed in.
    expect(isTutorialOver(game())).toBe(false);
    onCompleteQuest();
    expect(isTutorialOver(game())).toBe(true);
  });
});

describe('the battle', () => {
  beforeEach(() => {
    acceptContract();
    meetEnemy();
  });

  test('is against two bandits, costs no member, and always gives the same loot', () => {
    expect(game().combatState!.units.filter(({ team }) => team === 'ENEMY')).toHaveLength(2);
    endBattle(true);
    const { lootItems, survivors } = game().battleResult!;
    // Fixed ids show that the loot isn't rolled.
    expect(lootItems.map(({ id }) => id)).toEqual(['tutorial-loot-0-w_sword_1', 'tutorial-loot-1-a_cloth']);
    expect(survivors.filter(({ cheatedDeath }) => cheatedDeath)).toEqual([]);
    closeBattleResult(lootItems);
    expect(game()).toMatchObject({ view: 'WORLD_MAP', party: { activeQuest: { isCompleted: true } } });
    // Two of the three fell in `endBattle`, yet none has to rest: a missing day counts as 0.
    expect(game().party.mercenaries.map(({ unavailableUntilDay = 0 }) => unavailableUntilDay)).toEqual([0, 0, 0]);
    expect(game().party.inventory).toHaveLength(2);
  });

  test('tells the archer to step away from enemies, and goes on when she has fallen', () => {
    goTo('combat_ranged_attack');
    const { units } = game().combatState!;
    const [archer, enemy] = [units.find(({ name }) => name === '阿翎')!, units.find(({ team }) => team === 'ENEMY')!];
    // Reports a changed battle to its host, as the combat scene would, and reads the guide. Each
    // change starts from the same `units`, so they don't add up: in the last case the archer is
    // back at her first place, but dead.
    const becomes = (change: Partial<CombatUnit>) => {
      const changed = units.map((unit) => (unit === archer ? { ...unit, ...change } : unit));
      combatHostOf(game())!.onEvents!([], { ...game().combatState!, units: changed });
      return [step(), isTutorialStepBlocked(game())];
    };
    const { q, r } = enemy.combatPos;
    expect(becomes({})).toEqual(['combat_ranged_attack', false]);
    // One less in `q` with the same `r` is a neighbouring hex, too close for the archer's shot.
    expect(becomes({ combatPos: { q: q - 1, r } })).toEqual(['combat_ranged_attack', true]);
    expect(becomes({ hp: 0, isDead: true })).toEqual(['ranged_rules', false]);
  });

  test('can be repeated as often as it is lost', () => {
    // Medicine is used up before each defeat, so the retry has to restore the party, not just
    // reopen the battle. The second round shows that the first left the stored party unspoilt.
    const { party } = game();
    for (let attempt = 0; attempt < 2; attempt++) {
      update((now) => ({ party: { ...now.party, medicine: 0 } }));
      endBattle(false);
      retryTutorialBattle();
      expect(game().view).toBe('COMBAT');
      expect(game().party).toEqual(party);
    }
  });
});

test('outside the tutorial its events change nothing', () => {
  resetToMainMenu();
  onTutorialEvent('MAP_PINCH_ZOOM');
  expect(game().tutorial).toBeNull();
});

describe('hints', () => {
  // Writes each piece as the first three letters of its tone and its text, such as `KEY:酒肆`.
  const parts = (hint: string, keyHighlights: string[], dangerHighlights: string[]) =>
    splitGuideHighlights({ hint, keyHighlights, dangerHighlights }).map(({ text, tone }) => `${tone.slice(0, 3)}:${text}`);

  // In the second case both phrases start at the first character. The dangerous one wins and takes
  // three characters, so only 死 is left and 撤退 isn't marked again.
  test.each([
    ['a word in the middle', parts('去酒肆看看', ['酒肆'], []), ['DEF:去', 'KEY:酒肆', 'DEF:看看']],
    ['of two that begin together the dangerous one', parts('撤退会死', ['撤退'], ['撤退会']), ['DAN:撤退会', 'DEF:死']],
    ['the same word twice', parts('粮粮', ['粮'], []), ['KEY:粮', 'KEY:粮']],
  ])('%s', (_, told, expected) => expect(told).toEqual(expected));

  test.each(tutorialSteps.map((each) => [each.id, each] as const))(
    '%s highlights only words of its hint',
    (_, each: TutorialStep) => {
      // A phrase may come from any of the three hints, so they are searched together.
      const said = each.hint + each.mouseHint + each.firstHint;
      for (const phrase of [...each.keyHighlights, ...each.dangerHighlights]) expect(said).toContain(phrase);
    },
  );
});
