/*
 * Plays the world map through its public handlers against the real game store, and checks the
 * state that results. Before each test a small game begins and keepWorldInStep starts the
 * reactions to state changes; afterwards these are stopped and the game goes back to the main
 * menu. Time passes in two ways: live runs frames of the world until a condition holds, while
 * tests about messages and offers move fake timers. Many tests write a situation straight into the
 * store with update and then let handlers or reactions do the rest.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { quietWorld } from '../data/quietWorld';
import { roamingBossDefinitions } from '../combat/setup/roamingBosses';
import { findEventTemplate, instantiateEvent } from '../events/templates';
import { makeMercenary, makeParty } from '../people/testPeople';
import { createCampaignState } from '../world/campaign/campaignState';
import { setWorldMapSize, worldMapSize } from '../world/gen/tiles';
import { makeCity, makeQuest, makeTiles } from '../world/testWorld';
import type { Party, WorldEntity } from '../world/types';
import { closeCamp, enterCity, onOpenInventory, onStableTravel } from './cityUpkeep';
import { canLeaveEncounter, cancelEncounter } from './encounters';
import { beginGame, gameStore, resetToMainMenu, update } from './gameStore';
import { passFrame } from './runWorld';
import { chooseEventOption, finishStoryEvent, onTriggerEvent, payEventRemedy } from './storyHandlers';
import { closeSystemMenu, openSaveDialog, openSystemMenu, closeSaveDialog } from './systemMenu';
import { closePage, stubPage } from './testGame';
import { dismissTip, onTriggerTip } from './tips';
import { showToast } from './toast';
import { abandonQuest, onChooseRoute, onSelectAmbition, onSetTarget, setTimeScale, toggleEncamp } from './worldHandlers';
import { announce, closeAnnouncement, showDailyNotices } from './worldNews';
import { keepWorldInStep } from './worldUpkeep';

/**
 * Reads the store anew on each call. A result that is kept in a variable is a snapshot and doesn't
 * follow later updates.
 */
const game = () => gameStore.getState();
/**
 * Read while the module loads, before beforeAll sets the size to 40, so that afterAll can put the
 * former value back.
 */
const size = worldMapSize;
const town = makeCity({ x: 20, y: 20 });
const soldier = makeMercenary({ formationIndex: 0 });
const band = (own: Partial<Party> = {}): Party => makeParty({ x: 10, y: 10, food: 90, mercenaries: [soldier], ...own });

/** Keeps roaming bosses off the map. */
const bossRespawnCooldowns = Object.fromEntries(roamingBossDefinitions.map(({ bossId }) => [bossId, 999]));

/**
 * The 40 has to agree with setWorldMapSize in beforeAll and with the index that the exploration
 * test calculates.
 */
const begin = (): void =>
  beginGame({ view: 'WORLD_MAP', tiles: makeTiles(40), cities: [town], party: band(), bossRespawnCooldowns });

/**
 * Stands still on the band's own starting tile unless a test says otherwise. Tests that need
 * distance or a pursuit have to override x, y, speed or aiState.
 */
const bandit = (own: Partial<WorldEntity> = {}): WorldEntity => ({
  id: 'b1',
  name: '流寇',
  type: 'BANDIT',
  faction: 'HOSTILE',
  worldAIType: 'BANDIT',
  aiState: 'WANDER',
  x: 10,
  y: 10,
  speed: 0,
  ...own,
});

let stop: () => void;
beforeAll(() => {
  stubPage();
  setWorldMapSize(40);
});
afterAll(async () => {
  setWorldMapSize(size);
  await closePage();
});
beforeEach(() => {
  // A game has to be there before the reactions start. They are stopped before the reset, so the
  // return to the menu is no longer their concern.
  begin();
  stop = keepWorldInStep();
});
afterEach(() => {
  stop();
  resetToMainMenu();
});

/**
 * Gives up silently after 4000 frames of 0.1, so a condition that never comes true doesn't fail
 * here; the expectation after the call has to catch it. The condition is checked before each
 * frame, and if it holds at the start no frame passes.
 */
const live = (isOver: () => boolean): void => {
  for (let frame = 0; frame < 4000 && !isOver(); frame++) passFrame(0.1);
};

describe('on the way', () => {
  test('the band explores the land that it passes, and enters the city to which it was sent', () => {
    // Coordinates are floored, not rounded: 20.7 becomes 20, which is the town's row. Rounding
    // would send the band to 21, past the town.
    onSetTarget(20.4, 20.7);
    expect(game()).toMatchObject({ timeScale: 1, party: { targetX: 20, targetY: 20 } });
    live(() => game().view !== 'WORLD_MAP');
    expect(game()).toMatchObject({ view: 'CITY', currentCity: { id: town.id }, timeScale: 0 });
    // The band walks from (10, 10) to (20, 20), so (15, 15) lies on its way and (35, 5) far off
    // it.
    const isKnown = (x: number, y: number) => game().tiles[y * 40 + x]!.explored;
    expect([isKnown(10, 10), isKnown(15, 15), isKnown(35, 5)]).toEqual([true, true, false]);
  });

  test('a story may come first, and leads into the city', () => {
    const activeEvent = instantiateEvent(findEventTemplate('e1')!, []);
    const eventState = { ...quietWorld.eventState, activeEvent };
    // One step west of the town with a story already active, so that story and arrival fall
    // together and their order shows.
    update(({ party }) => ({ party: { ...party, x: 19, y: 20, eventState } }));
    onSetTarget(20, 20);
    live(() => game().view !== 'WORLD_MAP');
    expect(game()).toMatchObject({ view: 'EVENT', timeScale: 0 });
    // Nothing sends the band on again: closing the story by itself has to complete the arrival
    // that it interrupted.
    finishStoryEvent();
    expect(game()).toMatchObject({ view: 'CITY', currentCity: { id: town.id }, timeScale: 0, story: null });
    expect(game().party.eventState.activeEvent).toBeNull();
  });

  test('a hostile party stops it; walking away leads clear of them', () => {
    // Only 0.3 away, close enough for a single frame to bring about the encounter.
    update(() => ({ entities: [bandit({ x: 10.3 })], timeScale: 2 }));
    passFrame(0.1);
    expect(game()).toMatchObject({ pendingEncounter: { id: 'b1', pendingPlayerInitiated: false }, timeScale: 0 });
    cancelEncounter();
    const { party, pendingEncounter, toastText } = game();
    expect([pendingEncounter, toastText]).toEqual([null, '已取消进入「流寇」，行军已停止']);
    // Measured from where the bandit stood. The band has been moved from 0.3 to 1.1 away, so the
    // next frame doesn't open the same encounter again.
    expect(Math.hypot(party.x - 10.3, party.y - 10)).toBeCloseTo(1.1);
  });

  test('a band that can’t fight isn’t attacked, and is told why it can’t attack', () => {
    // About 0.99 away and fast, so it would catch the band soon if the band could be attacked.
    const hunter = bandit({ x: 10.7, y: 10.7, aiState: 'CHASE', speed: 3, alertRadius: 6, chaseRadius: 12 });
    const campGuard = bandit({ id: 'guard', x: 12, y: 12 });
    const refusal = '当前没有可出战成员，请先调整阵型或等待休战结束';
    // Out of the formation and also unavailable until day 3. The next test differs in just this:
    // its soldier is fit and merely has no place in the formation.
    const resting = { ...soldier, formationIndex: null, unavailableUntilDay: 3 };
    update(({ party }) => ({ entities: [hunter, campGuard], party: { ...party, mercenaries: [resting] } }));
    // The band goes after the guard by id. Time stops once the attack is refused, which is what
    // ends the run.
    onSetTarget(12, 12, campGuard.id);
    live(() => game().timeScale === 0);
    expect(game()).toMatchObject({ pendingEncounter: null, trackedEntityId: null, toastText: refusal });
    // Camping lets the days pass without a march. The hunter is still on the map all the while,
    // and no encounter may come of it.
    toggleEncamp();
    live(() => game().party.day > 3);
    expect(game()).toMatchObject({ pendingEncounter: null, isEncamped: true });
    update(({ party }) => ({ party: { ...party, mercenaries: [soldier] } }));
    // A new order ends the camp and starts time again. Either of the two enemies may be the one
    // that is met, so only the presence of an encounter is checked.
    onSetTarget(12, 12, campGuard.id);
    live(() => game().timeScale === 0);
    expect(game().pendingEncounter).not.toBeNull();
  });

  test('a band with healthy members only in the reserve is attacked, and may leave to fill its formation', () => {
    const hunter = bandit({ x: 10.7, y: 10.7, aiState: 'CHASE', speed: 3, alertRadius: 6, chaseRadius: 12 });
    const mercenaries = [{ ...soldier, formationIndex: null }];
    update(({ party }) => ({ entities: [hunter], party: { ...party, mercenaries }, timeScale: 1 }));
    live(() => game().pendingEncounter !== null);
    // This enemy is hunting and can move, which normally rules out leaving. It works here because
    // nobody stands in the formation; once the soldier does, the last line expects a refusal.
    cancelEncounter();
    expect(game().pendingEncounter).toBeNull();
    update(({ party }) => ({ party: { ...party, mercenaries: [soldier] }, timeScale: 1 }));
    live(() => game().pendingEncounter !== null);
    expect(canLeaveEncounter(game().pendingEncounter, game())).toBe(false);
  });

  test('soldiers who have just fought the band don’t fight again at once, and the band isn’t left waiting for it', () => {
    const army = bandit({ type: 'ARMY', worldAIType: 'ARMY', nationId: 'QIN', x: 12, raidDisengageUntilDay: 1.25 });
    update(() => ({ entities: [army] }));
    // onSetTarget starts a clock that stood still, so the run doesn't end before its first frame.
    // Time stops again on an encounter as well as on a refusal, and the expectations tell the two
    // apart.
    const attack = () => {
      onSetTarget(12, 10, army.id);
      live(() => game().timeScale === 0);
    };
    attack();
    expect(game()).toMatchObject({ pendingEncounter: null, toastText: expect.stringContaining('刚交过手') });
    // Moves the clock to the end of the truce instead of living through it; the same attack must
    // now lead to an encounter.
    update(({ party }) => ({ party: { ...party, day: 1.25 } }));
    attack();
    expect(game().pendingEncounter).toMatchObject({ id: army.id });
  });
});

// An enemy can't be shaken off only when three things come together: it is chasing, it can move,
// and it wasn't the band that attacked. Each of the other rows takes away at least one of them.
test.each([
  ['that hunts it', { aiState: 'CHASE', speed: 1 }, false],
  ['that never leaves its place', { aiState: 'CHASE', speed: 0 }, true],
  ['that it has attacked itself', { aiState: 'CHASE', speed: 1, pendingPlayerInitiated: true }, true],
  ['that just came by', {}, true],
])('whether the band can leave an enemy %s: %j', (_, enemy, expected) => {
  expect(canLeaveEncounter(bandit(enemy), { party: band(), gameMode: 'STANDARD' })).toBe(expected);
});

test('starting time while the band just stands there tells what makes days pass', () => {
  setTimeScale(2);
  expect(game()).toMatchObject({ timeScale: 2, toastText: '战团未动，日子不走：请行军或扎营' });
  // Cleared by hand, so that the null below proves that no new message came, not that an old one
  // ran out.
  update(() => ({ toastText: null }));
  onSetTarget(20, 20);
  setTimeScale(1);
  expect(game()).toMatchObject({ timeScale: 1, toastText: null });
});

test('the band camps on the spot, but not during an escort', () => {
  toggleEncamp();
  // Camping runs at double speed, and breaking camp stops time rather than going back to an
  // earlier speed.
  expect(game()).toMatchObject({ isEncamped: true, timeScale: 2 });
  toggleEncamp();
  expect(game()).toMatchObject({ isEncamped: false, timeScale: 0 });
  update(({ party }) => ({ party: { ...party, activeQuest: makeQuest({ type: 'ESCORT' }) } }));
  toggleEncamp();
  expect(game()).toMatchObject({ isEncamped: false, toastText: '护送途中不能扎营，商队不会停下来等候。' });
});

test('a contract is given up after a question, and its parties are removed', async () => {
  // Only b1 belongs to the contract; b2 is there to show that other bandits stay. Both are some 20
  // tiles away, out of the band's reach.
  const activeQuest = makeQuest({ targetEntityId: 'b1' });
  update(({ party }) => ({
    party: { ...party, activeQuest, reputation: 2 },
    entities: [bandit({ isQuestTarget: true, x: 30 }), bandit({ id: 'b2', x: 31 })],
    timeScale: 2,
  }));
  // Not awaited yet, because the promise stays open until the question is answered. The question
  // is in the store as soon as the call returns.
  const refused = abandonQuest();
  game().question!.answer(false);
  await refused;
  // The very same object, so a refusal hasn't even rebuilt the contract.
  expect(game().party.activeQuest).toBe(activeQuest);
  const agreed = abandonQuest();
  game().question!.answer(true);
  await agreed;
  // Giving up costs 3 reputation, but 2 - 3 ends at 0, not at -1. Time goes on at 2 although the
  // change to the party stops it in between.
  expect(game()).toMatchObject({ party: { activeQuest: null, reputation: 0 }, entities: [{ id: 'b2' }], timeScale: 2 });
});

test('taverns offer the finale’s first stage as soon as a route is chosen, and again when it was given up', async () => {
  const campaignState = { ...createCampaignState(), pendingRouteChoice: true, pendingFinale: true };
  update(({ party }) => ({ party: { ...party, campaignState } }));
  const chapters = () => game().cities[0]!.quests.map(({ finaleStageId }) => finaleStageId);
  onChooseRoute('QIN');
  expect(game().toastText).toBe('前往任一城邑酒肆接取终局第一环。');
  expect(chapters()).toEqual(['qin_story_1']);
  const [chapter] = game().cities[0]!.quests;
  // Takes the contract by hand: it moves from the tavern to the band, so the list is empty before
  // it is given up. The stage found there afterwards must have been offered anew.
  update(({ party, cities }) => ({ party: { ...party, activeQuest: chapter! }, cities: [{ ...cities[0]!, quests: [] }] }));
  const givenUp = abandonQuest();
  game().question!.answer(true);
  await givenUp;
  expect(chapters()).toEqual(['qin_story_1']);
});

describe('in a story', () => {
  /** Makes a choice whose check fails, in a band with the perk for a remedy. */
  const speakUp = () => {
    const speaker = makeMercenary({ id: 'm2', formationIndex: 1, perks: ['bg_social_remedy'], traits: ['eloquent'] });
    update(({ party }) => ({ party: { ...party, gold: 100, food: 50, mercenaries: [soldier, speaker] }, timeScale: 2 }));
    expect(onTriggerEvent('e33')).toMatch(/^已触发事件/);
    // A high roll makes the check fail. The mock is removed right after the choice, so that
    // nothing later runs on a fixed number.
    const unlucky = vi.spyOn(Math, 'random').mockReturnValue(0.99);
    chooseEventOption(findEventTemplate('e33')!.choices.find(({ id }) => id === 'let_speak')!);
    unlucky.mockRestore();
    // the loss is shown, but not yet taken
    const summary = [{ resourceId: 'gold', amount: -70 }, '士气修正 -12'];
    expect(game()).toMatchObject({ view: 'EVENT', party: { gold: 100 }, story: { result: { summary } } });
  };

  test('a loss can be bought off', () => {
    // The second payment must have no effect. From 100 gold and 50 food the remedy takes 30 and 2,
    // which leaves 70 and 48; paid twice, it would leave 40 and 46. The morale loss of 12 isn't
    // bought off.
    speakUp();
    payEventRemedy();
    payEventRemedy();
    expect(game().party).toMatchObject({ gold: 70, food: 48, moraleModifier: -12 });
    finishStoryEvent();
    // Closing the story takes nothing more: the gold stays at 70, and the speed from before the
    // story returns.
    expect(game()).toMatchObject({ view: 'WORLD_MAP', timeScale: 2, party: { gold: 70, eventState: { seenIds: ['e33'] } } });
  });

  test('or accepted', () => {
    speakUp();
    finishStoryEvent();
    // Without the remedy the announced loss is taken on closing: 100 - 70 = 30 gold, with the food
    // untouched.
    expect(game()).toMatchObject({ view: 'WORLD_MAP', party: { gold: 30, food: 50, moraleModifier: -12 } });
  });
});

describe('in a city', () => {
  test('the way to the camp leads back to the market', () => {
    enterCity(town);
    onOpenInventory();
    closeCamp();
    // The return target is used up by closing, otherwise the next visit to the camp, which starts
    // from the map, would end in the city too.
    expect(game()).toMatchObject({ view: 'CITY', cityEntrySubView: 'MARKET', campReturnTarget: 'WORLD_MAP' });
    update(() => ({ view: 'CAMP' }));
    closeCamp();
    expect(game().view).toBe('WORLD_MAP');
  });

  test('a refused ride returns its reason and changes nothing', () => {
    enterCity(town);
    const before = game();
    expect(onStableTravel('nowhere')).toBe('未找到目的地');
    expect(onStableTravel(town.id)).not.toMatch(/^已抵达/);
    // Compares identity, not content: even an update that writes equal values would replace the
    // state object and fail here.
    expect(game()).toBe(before);
  });

  test('an escort is done when the band arrives, even if the caravan lags behind', () => {
    const activeQuest = makeQuest({ type: 'ESCORT', targetEntityId: 'b1', targetCityId: town.id });
    // Still at (10, 10) while the band enters the town at (20, 20). The contract must count as
    // fulfilled, and the caravan leaves the map.
    const caravan = bandit({ type: 'TRADER', faction: 'NEUTRAL', isQuestTarget: true });
    update(({ party }) => ({ party: { ...party, activeQuest }, entities: [caravan] }));
    enterCity(town);
    expect(game()).toMatchObject({ party: { activeQuest: { isCompleted: true } }, entities: [] });
  });
});

describe('news', () => {
  test('are read one after the other while time stands', () => {
    update(() => ({ timeScale: 2 }));
    for (const title of ['一', '二']) announce({ title, description: '', effectSummary: '', hint: '' });
    expect(game()).toMatchObject({ timeScale: 0, announcements: [{ title: '一' }, { title: '二' }] });
    closeAnnouncement();
    expect(game().announcements).toMatchObject([{ title: '二' }]);
  });

  test('of one day stand together, each once', () => {
    // 3.2 and 3.9 both belong to day 3, so the second call adds to the first. The repeated notice
    // is dropped, and the inner full stop gives way to the separator. Day 4 begins a new text.
    showDailyNotices(['甲。', '乙'], 3.2);
    showDailyNotices(['乙', '丙。'], 3.9);
    expect(game().toastText).toBe('甲；乙；丙。');
    showDailyNotices(['甲'], 4);
    expect(game().toastText).toBe('甲');
  });

  test('waits until the answer to an action has had its time, and then gets its own', () => {
    // Fake timers have to be in place before the first message, or its end would be scheduled on
    // the real clock.
    vi.useFakeTimers();
    onSelectAmbition('gather_500_gold');
    const sell = (name: string) => {
      // Enough for the ambition of 500 gold, so its fulfilment is news that competes with the
      // message of the sale.
      update(({ party }) => ({ party: { ...party, gold: 600 } }));
      showToast(`出售了 ${name}`, 2000);
    };
    const lines: (string | null)[] = [];
    const listen = (ms: number) => {
      vi.advanceTimersByTime(ms);
      lines.push(game().toastText);
    };
    // The samples fall at 1900, 2100, 3100, 5000, 5200, 9000, 9200 and 13400 ms. The sale at 0
    // holds the screen for its 2000 ms, then the fulfilment follows. The second sale at 3100
    // interrupts it, and after that the fulfilment gets its full time again: it is still there at
    // 9000 and gone at 9200. Only then comes the caravan, which had been waiting since 1900.
    sell('短剑');
    listen(1900);
    showDailyNotices(['商队抵达'], 3);
    listen(200);
    listen(1000);
    sell('长矛');
    listen(1900);
    listen(200);
    listen(3800);
    listen(200);
    listen(4200);
    const fulfilled = '目标达成「小有积蓄」！声望 +100，金币 +50';
    expect(lines).toEqual(['出售了 短剑', fulfilled, fulfilled, '出售了 长矛', fulfilled, fulfilled, '商队抵达', null]);
    vi.useRealTimers();
  });

  test('tips are shown once in a game, one at a time', () => {
    // One id comes twice and must be queued once. The intro was already waiting from the start of
    // the game, which is why it leads the list.
    for (const id of ['city_market_open', 'city_tavern_open', 'city_market_open', 'combat_wait']) onTriggerTip(id);
    const ids = () => game().tips.map(({ id }) => id);
    expect(ids()).toEqual(['world_map_intro', 'city_market_open', 'city_tavern_open']);
    dismissTip();
    dismissTip();
    expect(ids()).toEqual(['city_tavern_open']);
    // A tip that wasn't queued must not be noted as shown either.
    expect(game().party.shownTips).not.toContain('combat_wait');
  });

  test('the tip about enemies comes with the first enemy, not with a caravan of a neutral nation', () => {
    const caravan = bandit({ type: 'TRADER', faction: 'NEUTRAL', worldAIType: 'TRADER', nationId: 'ZHAO' });
    // The order matters: shown tips stay noted, so once the bandit has set off the warning, any
    // later entry would read true as well.
    const areWarned = [caravan, null, bandit()].map((pendingEncounter) => {
      update(() => ({ pendingEncounter }));
      return game().party.shownTips?.includes('world_map_enemy_nearby');
    });
    expect(areWarned).toEqual([false, false, true]);
  });

  test('a tip disappears with its scene, and may be shown again', () => {
    for (const id of ['world_map_enemy_nearby', 'quest_first_accept']) onTriggerTip(id);
    update(() => ({ view: 'CAMP' }));
    // The tips of the map go when the scene changes and also lose their note as shown. The one
    // about contracts isn't tied to the map and stays, while opening the camp adds its own.
    expect(game().tips.map(({ id }) => id)).toEqual(['quest_first_accept', 'squad_first_open']);
    expect(game().party.shownTips).toEqual(['quest_first_accept', 'squad_first_open']);
  });
});

test('a band has to leave a city whose nation becomes its enemy, and is told why', () => {
  const city = { ...town, faction: 'CHU' };
  // The band is put inside first and the relation spoiled in a second update, so that it is the
  // change of relation that drives it out.
  update(() => ({ cities: [city], view: 'CITY', currentCity: city }));
  update(({ party }) => ({ party: { ...party, nationState: { ...party.nationState, relations: { CHU: -100 } } } }));
  expect(game()).toMatchObject({ view: 'WORLD_MAP', currentCity: null });
  const refusal = [{ text: '楚国拒绝战团入城，停战后可恢复往来。' }];
  expect(game().waitingNews).toMatchObject(refusal);
  // Emptied so that the refusal found below can only come from the second attempt to enter.
  update(() => ({ waitingNews: [] }));
  // as a ride by stable does
  enterCity(city);
  expect(game()).toMatchObject({ view: 'WORLD_MAP', waitingNews: refusal });
});

test('an ambition is offered once the band has come to rest, and never while a route must be chosen', () => {
  vi.useFakeTimers();
  update(() => ({ isEncamped: true, timeScale: 1 }));
  vi.advanceTimersByTime(2000);
  expect(game().ambitionChoiceOpen).toBe(false);
  update(() => ({ isEncamped: false, timeScale: 0 }));
  const campaignState = { ...createCampaignState(), pendingRouteChoice: true };
  // No timer moves between coming to rest and this update, so the offer can't slip in before the
  // route has to be chosen.
  update(({ party }) => ({ party: { ...party, campaignState } }));
  vi.advanceTimersByTime(2000);
  expect(game().ambitionChoiceOpen).toBe(false);
  update(({ party }) => ({ party: { ...party, campaignState: createCampaignState() } }));
  // Measures the pause from the moment when nothing stands in the way: no offer yet after 700 ms,
  // but one after 900.
  vi.advanceTimersByTime(700);
  expect(game().ambitionChoiceOpen).toBe(false);
  vi.advanceTimersByTime(200);
  expect(game().ambitionChoiceOpen).toBe(true);
  vi.useRealTimers();
});

test('the world waits until the save dialog that the menu led to is closed', () => {
  update(() => ({ timeScale: 2 }));
  openSystemMenu();
  openSaveDialog();
  // The menu closes while the dialog is still open, so closing it must not start time. Speed 2 has
  // to survive until the dialog itself is closed.
  closeSystemMenu();
  expect(game()).toMatchObject({ timeScale: 0, saveDialogMode: 'SAVE' });
  closeSaveDialog();
  expect(game().timeScale).toBe(2);
});
