/*
 * Checks how a game is begun, saved, loaded and brought up to date. A save goes from the store
 * through `buildSavePayload` and `writeOut` to text, and back through `parseSave`, `restoreGame`
 * and `beginGame`. The new game is made once, through the real preparation, and each test restarts
 * from it with empty storage. The self-saving tests run on a faked clock, and those for old saves
 * change a fresh payload into an older shape before loading it.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { armorTemplates, weaponTemplates } from '../data/items/catalogue';
import type { ItemInstance } from '../data/items/types';
import { makeMercenary } from '../people/testPeople';
import { worldMapSize } from '../world/gen/tiles';
import { makeHold, makeLord } from '../world/stronghold/testStronghold';
import type { Party } from '../world/types';
import { autoSave, keepSaving } from './autoSaving';
import { beginGame, gameStore, resetToMainMenu, update } from './gameStore';
import { loadAutoSave, loadFromSlot } from './loading';
import { parseSave, restoreGame } from './loadGame';
import { beginWith, prepareNewGameMap } from './newGame';
import { normalizeSavedItem } from './savedItems';
import { passFrame } from './runWorld';
import { buildSavePayload, saveToSlot, writeOut } from './saving';
import { chooseNewGame, closePage, stubPage } from './testGame';

const game = () => gameStore.getState();
/**
 * Reads the party as it would be written to a save, not as the store holds it.
 */
const savedParty = () => buildSavePayload()!.party;

let kept: Map<string, string>;
let firstDay: ReturnType<typeof game>;

beforeAll(async () => {
  kept = stubPage();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await beginWith(chooseNewGame());
  firstDay = game();
});
afterAll(closePage);
beforeEach(() => {
  // Empties the map instead of replacing it, because the stubbed page goes on using this very one.
  kept.clear();
  beginGame({ ...firstDay, view: 'WORLD_MAP' });
});

describe('a new game', () => {
  test('begins with what was chosen, in the city that was chosen', () => {
    const { party, cities } = firstDay;
    const [start] = cities;
    expect(firstDay).toMatchObject({ view: 'INTRO_STORY', isGameActive: true, timeScale: 0, pendingNewGameSelection: null });
    expect(party).toMatchObject({ x: start!.x, y: start!.y, day: 1, difficulty: 'HARD', medicine: 40, repairSupplies: 50 });
    expect(party.mercenaries.map(({ name }) => name)).toEqual(['孙膑', '庞涓']);
    expect(firstDay.introduction!.lines.slice(-3)).toEqual([
      '',
      `你们来到了${start!.name}，决定在此暂歇整顿。`,
      '新的征途，即将开始……',
    ]);
  });

  test('that can’t be made shows an error, and can be tried again', async () => {
    resetToMainMenu();
    // The start city is on no map, so the preparation must fail, leave its error in the store and
    // begin no game.
    await beginWith(chooseNewGame({ world: { ...chooseNewGame().world, startCityId: 'nowhere' } }));
    expect(game()).toMatchObject({ mapPreparationStatus: 'error', isGameActive: false });
    // `prepareNewGameMap` takes no arguments: it works on the selection in the store, so a good
    // one is put there before the second try.
    update(() => ({ pendingNewGameSelection: chooseNewGame() }));
    await prepareNewGameMap();
    expect(game()).toMatchObject({ view: 'INTRO_STORY', mapPreparationStatus: null });
  });

  test('is cancelled by the return to the menu', async () => {
    resetToMainMenu();
    // Not awaited yet, so that the return to the menu falls into the middle of the preparation.
    // Its late end must not begin a game.
    const preparing = beginWith(chooseNewGame());
    resetToMainMenu();
    await preparing;
    expect(game()).toMatchObject({ view: 'MAIN_MENU', mapPreparationStatus: null, isGameActive: false });
  });
});

describe('a save', () => {
  test('that is loaded charges nothing for the days before', async () => {
    update(({ party }) => ({ party: { ...party, day: 40.2, gold: 5000 } }));
    // The loaded game runs at once, so its first frame would already charge for the forty days if
    // they counted as newly passed.
    beginGame({ ...restoreGame(parseSave(await writeOut(buildSavePayload()!))), timeScale: 1, isEncamped: true });
    passFrame(0.1);
    expect(game().party.gold).toBe(5000);
  });

  test('that is loaded and saved again has the same text', async () => {
    const reload = async (raw: string) => {
      beginGame(restoreGame(parseSave(raw)));
      return writeOut(buildSavePayload()!);
    };
    const first = await writeOut(buildSavePayload()!);
    expect(first).toBe(JSON.stringify(buildSavePayload()));
    // the first loading adds fields for which a new game has defaults
    const second = await reload(first);
    expect(JSON.parse(second)).toMatchObject({ tiles: JSON.parse(first).tiles, entities: JSON.parse(first).entities });
    // From the second text on, loading may add nothing more. Both texts are parsed first, so the
    // order of their keys doesn't matter.
    expect(JSON.parse(await reload(second))).toEqual(JSON.parse(second));
  });

  test('is loaded from its slot with time stopped', async () => {
    // A running clock and a tracked party belong to the moment of play: loading must bring back
    // the gold, but neither of these.
    update(({ party }) => ({ party: { ...party, gold: 321 }, timeScale: 2, trackedEntityId: 'somebody' }));
    expect(await saveToSlot(1)).toBe(true);
    resetToMainMenu();
    expect(await loadFromSlot(1)).toBe(true);
    expect(game()).toMatchObject({ view: 'WORLD_MAP', party: { gold: 321 }, timeScale: 0, trackedEntityId: null });
    expect(game()).toMatchObject({ isLoadingSave: false, hasSaveData: true });
    expect(await loadFromSlot(2)).toBe(false);
  });

  test('isn’t made in the menu or the tutorial', async () => {
    update(() => ({ gameMode: 'TUTORIAL' }));
    expect(await saveToSlot(0)).toBe(false);
    resetToMainMenu();
    await autoSave('timer');
    expect(kept.size).toBe(0);
  });

  test('of an earlier moment never replaces a later one', async () => {
    // Left running while the gold changes, so two saves are under way at once. Whichever finishes
    // first, the 77 of the later one must be what is loaded.
    const first = autoSave('timer');
    update(({ party }) => ({ party: { ...party, gold: 77 } }));
    await Promise.all([first, autoSave('combat')]);
    expect(await loadAutoSave()).toBe(true);
    expect(game().party.gold).toBe(77);
  });

  test('for which there is no room leaves the old one, and the player is told', async () => {
    await saveToSlot(0);
    const before = new Map(kept);
    // Refuses a single write and then works again, which is enough to break this one save.
    const refuse = vi.spyOn(localStorage, 'setItem').mockImplementationOnce(() => {
      throw new Error('disk full');
    });
    update(({ party }) => ({ party: { ...party, gold: 1 } }));
    const saving = saveToSlot(0);
    // The question comes up some time after the call, so the test polls for it. The save is
    // awaited only after the answer.
    await expect.poll(() => game().question?.message).toBe('简牍告罄，无法刻录（存档失败）：设备无法写入');
    game().question!.answer(true);
    expect(await saving).toBe(false);
    expect(kept).toEqual(before);
    refuse.mockRestore();
  });

  // The cases go from coarse to fine: text cut off, no record at all, tiles that are numbers,
  // tiles without coordinates, a null among the members, and a city whose x is a finite number but
  // far off any map.
  test.each([
    ['{"tiles":'],
    ['null'],
    ['{"tiles":[1,2,3]}'],
    ['{"tiles":[{},{}],"party":{"mercenaries":[]},"cities":[]}'],
    [`{"tiles":[{"x":0,"y":0}],"party":{"mercenaries":[null],"inventory":[]},"cities":[]}`],
    ['{"tiles":[{"x":0,"y":0}],"party":{"mercenaries":[]},"cities":[{"id":"c","name":"大梁","x":1e308,"y":0}]}'],
  ])('that is damaged (%s) doesn’t change the running game', async (raw) => {
    kept.set('corvan_save_slot_0', raw);
    const [before, size] = [game(), worldMapSize];
    expect(await loadFromSlot(0)).toBe(false);
    expect(game()).toEqual({ ...before, question: game().question });
    expect(game().question!.message).toBe('读档失败：存档已损坏，无法读取。');
    // The map size lives in a module, outside the store, so comparing the game alone wouldn't show
    // that a failed loading had changed it.
    expect(worldMapSize).toBe(size);
  });
});

describe('the game saves itself', () => {
  const gain = (gold: number) => update(({ party }) => ({ party: { ...party, gold } }));
  // The gold in the automatic save tells which save lies there. Without one, the text `null` is
  // parsed and the result is undefined.
  const kept = () => JSON.parse(localStorage.getItem('corvan_auto_save') ?? 'null')?.party.gold;
  // Moves the faked clock and also lets promises go on between the timers, which the saving needs.
  const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
  const turnAway = () => {
    // Nobody hides a stubbed page, so the state is set by hand before the event is sent. The
    // second after it gives the save time to finish.
    Object.assign(document, { visibilityState: 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
    return wait(1);
  };
  let stop: () => void;
  let now = Date.now();
  beforeEach(() => {
    // each test begins an hour after the one before, because the module remembers when it last saved
    vi.useFakeTimers({ now: (now += 3_600_000) });
    beginGame({ ...firstDay, party: { ...firstDay.party, gold: 0 }, view: 'WORLD_MAP' });
    // Starts after the game has begun, and returns the function that ends the watch; without that
    // call, its timers would reach into the next test.
    stop = keepSaving();
  });
  afterEach(() => {
    stop();
    vi.useRealTimers();
  });

  test('when it begins, but never over the save of another game', async () => {
    await wait(1);
    expect(kept()).toBe(0);
    stop();
    beginGame(firstDay);
    stop = keepSaving();
    await wait(1);
    expect(kept()).toBe(0);
  });

  // The save at the start holds 0. The next is due at 120 seconds, but the intro lies on screen
  // from 100 to 160, so it comes within two seconds of the return to the map. The two minutes
  // count from that late save: at about 272 seconds nothing new is written, at about 284 the 2 is
  // there.
  test('every two minutes of play, as soon after them as the scene allows', async () => {
    gain(1);
    await wait(100);
    update(() => ({ view: 'INTRO_STORY' }));
    await wait(60);
    expect(kept()).toBe(0);
    update(() => ({ view: 'WORLD_MAP' }));
    await wait(2);
    expect(kept()).toBe(1);
    gain(2);
    await wait(110);
    expect(kept()).toBe(1);
    await wait(12);
    expect(kept()).toBe(2);
  });

  test('when the page is hidden, if the game has changed', async () => {
    gain(3);
    await turnAway();
    expect(kept()).toBe(3);
    // With the save gone, any new writing would be seen. Nothing has changed since the last one,
    // so hiding the page again must leave the place empty.
    localStorage.removeItem('corvan_auto_save');
    await turnAway();
    expect(kept()).toBeUndefined();
    // The clock runs beside the slot work, which might otherwise wait for timers that nobody
    // moves. A game that was just loaded doesn't count as changed either.
    await Promise.all([saveToSlot(0).then(() => loadFromSlot(0)), wait(5)]);
    expect(game().party.gold).toBe(3);
    await turnAway();
    expect(kept()).toBeUndefined();
  });

  test('but over the newer save of another page only when the player agrees', async () => {
    // Writes what another page would leave: the save and its description. The faked time makes it
    // newer than this page's own save.
    const saveElsewhere = (gold: number) => {
      const party = { ...savedParty(), gold };
      localStorage.setItem('corvan_auto_save', JSON.stringify({ ...buildSavePayload(), party }));
      const meta = { slotIndex: -1, timestamp: Date.now(), day: 40, gold, mercCount: 1, leaderName: '李牧', view: 'WORLD_MAP' };
      localStorage.setItem('corvan_auto_save_meta', JSON.stringify(meta));
    };
    await wait(5);
    saveElsewhere(400);
    gain(4);
    // Nobody is there to answer when the page is hidden, so the other save stays and no question
    // is raised.
    await turnAway();
    expect([kept(), game().question]).toEqual([400, null]);
    await wait(125);
    expect(game().question?.message).toContain('李牧 · 第40天');
    game().question!.answer(false);
    // The refusal holds for this foreign save: two more rounds of the timer neither write nor ask
    // again.
    await wait(250);
    expect([kept(), game().question]).toEqual([400, null]);

    saveElsewhere(500);
    await wait(125);
    game().question!.answer(true);
    await wait(5);
    // After the consent the place belongs to this page again, so the next round writes 5 without a
    // question.
    expect(kept()).toBe(4);
    gain(5);
    await wait(125);
    expect(kept()).toBe(5);

    // the game may end while the question is open; the next one still saves itself
    saveElsewhere(600);
    gain(6);
    await wait(125);
    expect(game().question).not.toBeNull();
    resetToMainMenu();
    await wait(1);
    beginGame({ ...firstDay, view: 'WORLD_MAP' });
    gain(7);
    await wait(125);
    expect(kept()).toBe(7);
  });
});

describe('an old save', () => {
  // `change` names the fields of the party that differ in the old save, and `more` those of the
  // payload around it. A field set to undefined disappears in `JSON.stringify`, so it is truly
  // missing when the text is parsed.
  const load = (change: (party: Party) => object, more: object = {}): Party => {
    const payload = { ...buildSavePayload()!, ...more };
    beginGame(restoreGame(parseSave(JSON.stringify({ ...payload, party: { ...payload.party, ...change(payload.party) } }))));
    return savedParty();
  };
  const thing = (id: string, subType: string, effectValue: number) => ({
    id,
    name: id,
    type: 'CONSUMABLE',
    subType,
    effectValue,
  });

  test('with medicine and repair kits as items gets them as supplies', () => {
    const inventory = [thing('old1', 'MEDICINE', 20), thing('old2', 'MEDICINE', 20), thing('old3', 'REPAIR_KIT', 50)];
    const party = load(() => ({ medicine: undefined, repairSupplies: 30, inventory }));
    // Two medicines of 20 make 40 where the save had no such field. For repairs, the 30 in hand
    // and the kit of 50 give 50, not 80.
    expect(party).toMatchObject({ medicine: 40, repairSupplies: 50, inventory: [] });
  });

  test('without difficulty, nations and limits gets them', () => {
    const party = load(() => ({
      difficulty: undefined,
      nationState: undefined,
      maxDeploySize: undefined,
      crisisManager: undefined,
      campaignState: undefined,
    }));
    // The game underneath was begun on HARD, so EASY is what the loading fills in, unlike the
    // NORMAL of the default party.
    expect(party).toMatchObject({ difficulty: 'EASY', maxDeploySize: 12, nationState: { version: expect.any(Number) } });
  });

  test('of a nomad gets today’s speed for nomads', () => {
    // 9 stands for an outdated value. A nomad's is replaced, while the second origin shows that
    // others keep what they saved.
    const party = load(() => ({ originId: 'NOMAD_RIDER', worldMoveSpeedMultiplier: 9 }));
    expect(party.worldMoveSpeedMultiplier).toBeLessThan(9);
    expect(load(() => ({ originId: 'BLANK_SLATE', worldMoveSpeedMultiplier: 9 })).worldMoveSpeedMultiplier).toBe(9);
  });

  test.each([
    [{ view: 'BATTLE_RESULT' }, 'WORLD_MAP'],
    [{ view: 'CAMP' }, 'CAMP'],
    // the band stands in its first city, so that is opened
    [{ view: 'CITY', currentCityId: 'gone' }, 'CITY'],
  ])('made in %j opens on %s', (scene, view) => {
    load(() => ({}), scene);
    expect(game().view).toBe(view);
  });

  test('loses a crisis of an unknown kind, which would never end', () => {
    const activeCrisis = { id: 'c1', type: 'METEOR', phase: 'ACTIVE', startDay: 1, duration: 9, daysElapsed: 1 };
    const party = load(() => ({ crisisManager: { mandateOfHeaven: 12, activeCrisis } }));
    // Just the crisis is dropped; the 12 beside it must survive.
    expect(party.crisisManager).toMatchObject({ mandateOfHeaven: 12, activeCrisis: null });
  });

  test('gets helmets, shields and supplies in its markets, but not in one that was only bought up', () => {
    // Loads a save whose first city has kept only the goods that `isLeft` accepts, and returns the
    // kinds of goods found there afterwards.
    const marketOf = (isLeft: (item: ItemInstance) => boolean) => {
      const [city, ...others] = buildSavePayload()!.cities;
      load(() => ({}), { cities: [{ ...city!, market: city!.market.filter(isLeft) }, ...others] });
      return new Set(game().cities[0]!.market.map(({ type }) => type));
    };
    expect(marketOf(({ type }) => type === 'WEAPON')).toEqual(new Set(['WEAPON', 'HELMET', 'SHIELD', 'CONSUMABLE']));
    // Consumables on sale show that the market already had the newer goods, so its missing helmets
    // and shields were bought and must not come back.
    expect(marketOf(({ type }) => type === 'WEAPON' || type === 'CONSUMABLE')).toEqual(new Set(['WEAPON', 'CONSUMABLE']));
  });

  test('that counts dismissed members in a garrison is corrected', () => {
    const party = load(() => ({ campaignState: makeLord([makeHold({ garrison: 2 })]).campaignState }));
    expect(party.campaignState.strongholds[0]!.garrison).toBe(0);
  });

  test('with a member twice has two members', () => {
    // The copy shares the id of the first. Both members must stay, which works only if one of them
    // gets a new id.
    const party = load(({ mercenaries: [first] }) => ({ mercenaries: [first, { ...first, name: '田忌' }] }));
    expect(new Set(party.mercenaries.map(({ id }) => id)).size).toBe(2);
  });
});

describe('a saved item', () => {
  const [weapon] = weaponTemplates;
  const worn = (own: Partial<ItemInstance> = {}): ItemInstance => ({ ...weapon!, id: 'i1', templateId: weapon!.id, ...own });
  const load = (own: Partial<ItemInstance>) => normalizeSavedItem(worn(own))!;

  test('follows its template, as worn as it was, and doesn’t break by being loaded', () => {
    const whole = weapon!.maxDurability;
    // 30 of 60 is half, so the item gets half of the template's full durability. Price and name
    // come from the template as well.
    expect(load({ maxDurability: 60, durability: 30, value: 1, name: '旧名' })).toMatchObject({
      id: 'i1',
      name: weapon!.name,
      value: weapon!.value,
      maxDurability: whole,
      durability: Math.round(whole / 2),
    });
    // 1 of 9000 would round to 0 with any full durability below 4500, and the item would be
    // broken. It keeps 1; one that was already at 0 stays there.
    expect(load({ maxDurability: 9000, durability: 1 }).durability).toBe(1);
    expect(load({ maxDurability: 9000, durability: 1, socketCount: 0 }).durability).toBe(1);
    expect(load({ durability: 0 }).durability).toBe(0);
  });

  test('is found by type and name when its id is unknown', () => {
    const [armour] = armorTemplates;
    expect(normalizeSavedItem({ ...armour!, id: 'a-77', templateId: 'older' })).toMatchObject({ templateId: armour!.id });
  });

  test('keeps the name of a forged one, and only affixes that exist', () => {
    // The blueprint and the affix are both unknown. The forged name stays all the same, while the
    // affix goes, and with it the whole field instead of an empty list.
    const forged = load({
      forgedFromBlueprintId: 'bp_none',
      name: '断水',
      affixes: [{ id: 'gone', value: 3 }] as unknown as ItemInstance['affixes'],
    });
    expect(forged.name).toBe('断水');
    expect(forged.affixes).toBeUndefined();
  });

  test('that the player can’t own is removed from its slot', () => {
    const touch = worn({ id: 'w_ghost_touch', templateId: 'w_ghost_touch' });
    expect(normalizeSavedItem(touch)).toBeNull();
    const ghost = makeMercenary({ equipment: { ...makeMercenary().equipment, mainHand: touch } });
    // The same item goes through a whole loading, to show that the null leaves an empty hand and
    // not a missing member.
    beginGame(
      restoreGame(parseSave(JSON.stringify({ ...buildSavePayload()!, party: { ...savedParty(), mercenaries: [ghost] } }))),
    );
    expect(savedParty().mercenaries[0]!.equipment.mainHand).toBeNull();
  });
});
