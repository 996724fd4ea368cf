/*
 * Leads battles through the game store from their start to the closed result, with a made-up
 * outcome in place of the fighting. A test sets up a band, starts a battle, hands an outcome to
 * endCombat and then looks at the view, the band and the map. The store is shared by all tests, so
 * it is reset before each one. The suites cover battles of the game master, battles on the map,
 * and battles that are prepared before the player has decided.
 */
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest';
import type { CombatHandOver } from '../combat/engine/outcome';
import { customBattle } from '../gm/battles';
import { applyGmRichPreset } from '../gm/richBand';
import { weaponMechanicsTest } from '../gm/rosterTests';
import { makeMercenary, makeParty } from '../people/testPeople';
import { makeTiles } from '../world/testWorld';
import { cancelCombat, closeBattleResult, combatHostOf, endCombat, startCombat } from './battle';
import { startGmBattle, startRosterTestBattle } from './battleGm';
import { gameStore, resetToMainMenu, update } from './gameStore';
import { buildSavePayload, saveToSlot } from './saving';
import { closePage, stubPage } from './testGame';
import { foreseeBattle } from './upcomingBattle';

const game = () => gameStore.getState();
/**
 * Naming the terrain spares these tests a map. The last suite leaves it out and therefore sets
 * tiles.
 */
const plains = { terrainTypeOverride: 'PLAINS' };

/** An outcome in which all members but the first fall, and the last one has killed all enemies. */
function fight(victory = true): CombatHandOver {
  // Needs a running battle: endCombat clears combatState, so this has to be called before it.
  const { units } = game().combatState!;
  const side = (team: string) => units.filter((unit) => unit.team === team);
  // A band of one loses nobody, and its only member gets all the kills.
  const playerUnits = side('PLAYER').map((unit, i) => (i === 0 ? unit : { ...unit, hp: 0, isDead: true }));
  return {
    victory,
    isRetreat: false,
    playerUnits,
    enemyUnits: side('ENEMY').map((unit) => ({ ...unit, isDead: true, killedBy: playerUnits.at(-1)?.id })),
    rounds: 3,
  };
}

let kept: Map<string, string>;

beforeEach(() => {
  kept = stubPage();
  resetToMainMenu();
  // The panel starts open so that the tests can tell a battle that closes it from a refusal that
  // leaves it open.
  update(() => ({ gmPanelOpen: true }));
});
afterAll(closePage);

describe('a battle of the game master', () => {
  it('without a running game leads from the menu to the result and back, and keeps the band for the next', () => {
    update(() => ({ party: applyGmRichPreset(makeParty()) }));
    startGmBattle(customBattle(game().party, 'BANDIT', 1, plains));
    expect(game()).toMatchObject({ view: 'COMBAT', gmPanelOpen: false });
    endCombat(fight());
    expect(game()).toMatchObject({ view: 'BATTLE_RESULT', combatState: null });
    closeBattleResult([]);
    expect(game()).toMatchObject({ view: 'MAIN_MENU', battleResult: null, battleHandOver: null });
    // The first member survives fight(), so the band can't end up empty.
    expect(game().party.mercenaries.length).toBeGreaterThan(0);
  });

  it('is refused without a member who can fight, and leaves the panel open', () => {
    // No band is set here: after the reset there is nobody who could fight.
    startGmBattle(customBattle(game().party, 'BANDIT', 1, plains));
    expect(game()).toMatchObject({
      view: 'MAIN_MENU',
      gmPanelOpen: true,
      toastText: '当前没有可出战成员，请先调整阵型或等待休战结束',
    });
  });

  it('that is only a trial costs neither supplies nor lives', () => {
    const party = makeParty({
      mercenaries: [0, 1].map((slot) => makeMercenary({ id: `m${slot}`, formationIndex: slot })),
      medicine: 9,
    });
    update(() => ({ party, isGameActive: true, view: 'WORLD_MAP' }));
    startGmBattle(customBattle(party, 'BANDIT', 1, { ...plains, preserveParty: true }));
    // Spends medicine, loses the second member and accepts the loot, all things that would change
    // the band in a real battle.
    combatHostOf(game())!.onSpend('medicine', 4);
    endCombat(fight());
    closeBattleResult(game().battleResult!.lootItems);
    expect(game()).toMatchObject({ view: 'WORLD_MAP', timeScale: 0 });
    // The very same object, which is stricter than equal contents: the party wasn't even replaced
    // by a copy.
    expect(game().party).toBe(party);
  });

  it('between two test rosters doesn’t change the band', () => {
    const party = makeParty({ mercenaries: [makeMercenary()] });
    update(() => ({ party }));
    startRosterTestBattle(weaponMechanicsTest, 'PLAINS');
    endCombat(fight());
    // Members of the test roster do fall in fight(), but they aren't the band's own and don't
    // count as its losses.
    expect(game().battleResult!.casualties).toEqual([]);
    closeBattleResult([]);
    expect(game().party.mercenaries).toEqual(party.mercenaries);
  });
});

describe('a battle on the map', () => {
  // The campId ties him to the camp set up below, whose fate depends on whether its guard is
  // beaten.
  const guard = { id: 'g1', name: '山贼', type: 'BANDIT', x: 0, y: 0, campId: 'c1', isCampGuard: true };
  // With 99 xp this one victory is enough for the next level, which the tests below look for.
  const party = makeParty({
    mercenaries: [makeMercenary({ name: '阿平', formationIndex: 0, xp: 99 })],
    moraleModifier: 1,
    medicine: 9,
  });
  // Runs after the outer reset, so each test here begins in the middle of a battle. Tests that
  // need another band set it and start a second one.
  beforeEach(() => {
    const camp = { id: 'c1', x: 0, y: 0, entityType: 'BANDIT', currentAlive: 2 };
    update(() => ({ party, camps: [camp], entities: [guard], isGameActive: true, view: 'WORLD_MAP' }));
    startCombat(guard, plains);
  });

  it('takes the enemy off the map, and spends the band’s mood and medicine', () => {
    // The guard has left the map, yet the camp still counts 2. The mood of 1 is used up by the
    // start of the battle.
    expect(game()).toMatchObject({ entities: [], camps: [{ currentAlive: 2 }], party: { moraleModifier: 0 } });
    expect(game().battleHandOver).toMatchObject({ defeatedEntityId: 'g1', enemyName: '山贼' });
    combatHostOf(game())!.onSpend('medicine', 4);
    expect(game().party.medicine).toBe(5);
  });

  it('is saved as it was before the first blow', async () => {
    // Saving is asynchronous. Until something is written this gives null, and the poll below tries
    // again.
    const saved = () => JSON.parse(kept.get('corvan_auto_save') ?? 'null');
    // The store has already lost the guard and the mood by now, so finding both shows that the
    // save was taken before the start changed them.
    await expect.poll(saved).toMatchObject({ view: 'WORLD_MAP', entities: [{ id: 'g1' }], party: { moraleModifier: 1 } });
  });

  it('leads back to the map, with the camp destroyed and a level gained', () => {
    // The camp falls as soon as the battle ends, while the won battle and the level are looked for
    // after the result is closed.
    endCombat(fight());
    expect(game()).toMatchObject({ view: 'BATTLE_RESULT', camps: [{ destroyed: true }] });
    closeBattleResult([]);
    expect(game()).toMatchObject({ view: 'WORLD_MAP', timeScale: 0, battleHandOver: null });
    expect(game().party.ambitionState).toMatchObject({ battlesWon: 1, campsDestroyed: 1 });
    expect(game().waitingNews).toContainEqual(expect.objectContaining({ text: '阿平升级，可在营地加点' }));
  });

  it('can’t be undone by a save: there is none before its result is closed, and the player is told why', async () => {
    endCombat(fight());
    // Both ways are shut between the end and the closing: there is no payload to write, and saving
    // to a slot reports failure.
    expect([buildSavePayload(), await saveToSlot(0)]).toEqual([null, false]);
    expect(game().question?.message).toBe('战果尚未结算，结算后才能存档与读档。');
    closeBattleResult([]);
    expect(buildSavePayload()).toMatchObject({ party: { mercenaries: [{ name: '阿平', level: 2 }] } });
    expect(await saveToSlot(0)).toBe(true);
  });

  // The columns are the title, the traits of the second member, his place in the formation (null
  // for the reserve), what befell him, and whom the story should name.
  it.each([
    ['a brave member who has killed an enemy', ['brave'], 1, {}, 'm2'],
    ['no brave member of the reserve', ['brave'], null, {}, undefined],
    ['no brave member who fled', ['brave'], 1, { hasEscaped: true }, undefined],
    ['a craven member of the reserve', ['craven'], null, {}, 'm2'],
    ['no craven member who has killed an enemy', ['craven'], 1, {}, undefined],
  ])('brings a story about %s', (_, traits, formationIndex, fate, named) => {
    const member = makeMercenary({ id: 'm2', traits, formationIndex });
    const mercenaries = [makeMercenary({ formationIndex: 0 }), member];
    update(() => ({ party: { ...party, mercenaries }, entities: [guard], view: 'WORLD_MAP' }));
    startCombat(guard, plains);
    // Units carry the ids of their members. A member of the reserve has no unit, so his fate is
    // not applied to anyone.
    const playerUnits = game()
      .combatState!.units.filter(({ team }) => team === 'PLAYER')
      .map((unit) => (unit.id === member.id ? { ...unit, ...fate } : unit));
    // The first enemy goes to m1 and the others to the second member, even where he fled or stayed
    // in reserve. Those rows show that a kill alone doesn't earn him the story.
    const enemyUnits = fight().enemyUnits.map((unit, i) => ({ ...unit, killedBy: i === 0 ? 'm1' : member.id }));
    // Fixes the chance at a roll that lets a story happen. It is set after the start, so only the
    // end of the battle is affected.
    vi.spyOn(Math, 'random').mockReturnValue(0.1);
    endCombat({ ...fight(), playerUnits, enemyUnits });
    // Restored before the expectation, so that a failure can't leave the fixed roll to later
    // tests.
    vi.restoreAllMocks();
    expect(game().party.eventState.activeEvent?.participants[0]?.characterId).toBe(named);
  });

  it('brings no such story after a defeat', () => {
    // Brave, on the field and credited with every kill: with the same roll as above, only the
    // defeat stands in the way of a story.
    const mercenaries = [makeMercenary({ formationIndex: 0, traits: ['brave'] })];
    update(() => ({ party: { ...party, mercenaries }, entities: [guard], view: 'WORLD_MAP' }));
    startCombat(guard, plains);
    vi.spyOn(Math, 'random').mockReturnValue(0.1);
    endCombat(fight(false));
    vi.restoreAllMocks();
    expect(game().party.eventState.activeEvent).toBeNull();
  });

  it('takes a beaten party off the count of its camp, unless it was the camp’s guard', () => {
    // Fights the guard of the first battle once more as an ordinary party. The count drops from 2
    // to 1 at the start already, not with the victory.
    startCombat({ ...game().battleHandOver!.entity!, isCampGuard: false }, plains);
    expect(game().camps).toMatchObject([{ currentAlive: 1 }]);
  });

  it('ends with the game when the player cancels the loading', () => {
    cancelCombat();
    expect(game()).toMatchObject({ view: 'MAIN_MENU', isGameActive: false });
  });
});

describe('a battle that is set up while the player still decides', () => {
  const enemy = { id: 'e1', name: '山贼', type: 'BANDIT', x: 0, y: 0 };
  const party = makeParty({ mercenaries: [makeMercenary({ formationIndex: 0 })] });
  // Each test gets the same party and enemy objects in a fresh state, with tiles from which the
  // terrain can be taken.
  beforeEach(() => update(() => ({ party, tiles: makeTiles(3), entities: [enemy], isGameActive: true, view: 'WORLD_MAP' })));

  it('changes nothing, and is the one that he then fights', () => {
    const before = game();
    const foreseen = foreseeBattle(enemy);
    // The same state object, so foreseeing a battle wrote nothing to the store.
    expect(game()).toBe(before);
    startCombat(enemy);
    expect(game()).toMatchObject({ view: 'COMBAT', entities: [] });
    // Identity matters here: the player meets exactly the units that were foreseen, not a second
    // setup that may differ.
    expect(game().combatState).toBe(foreseen);
  });

  it('is set up anew when the band has changed, and when it is fought once more', () => {
    const foreseen = foreseeBattle(enemy);
    const mercenaries = [0, 1].map((slot) => makeMercenary({ id: `m${slot}`, formationIndex: slot }));
    // Replaces the party after the battle was prepared, which makes the prepared one outdated
    // although the enemy is the same.
    update(() => ({ party: { ...party, mercenaries } }));
    startCombat(enemy);
    const first = game().combatState!;
    expect(first).not.toBe(foreseen);
    // Both members are there, so the new setup used the band as it is now and not the single
    // member foreseen.
    expect(first.units.filter(({ team }) => team === 'PLAYER')).toHaveLength(2);
    // The same enemy again: a setup serves one fight, and the next one gets its own.
    startCombat(enemy);
    expect(game().combatState).not.toBe(first);
  });
});
