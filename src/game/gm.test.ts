/*
 * Checks the game master's tools on a real running game: trailer scenes on the map, test sieges,
 * jumps into the tutorial and a member's level. One new game is assembled when the module loads,
 * and each test begins again from that same first day with the panel open. The trailer tests then
 * let the world run frame by frame through `live`, while the others read the store right after the
 * call.
 */
import { afterAll, beforeEach, describe, expect, it, test } from 'vitest';
import { gmTrailerRoutePresets } from '../data/presets';
import { gmTrailerSiegePresets } from '../gm/trailers';
import { setMemberLevel } from '../gm/memberTools';
import { maxLevel } from '../people/levels';
import { makeMercenary } from '../people/testPeople';
import { routeIds } from '../world/campaign/tables';
import { startNewGame } from './assembleGame';
import { closeBattleResult, endCombat } from './battle';
import { onGMStartSiegeBattle } from './battleGm';
import { beginGame, gameStore, update } from './gameStore';
import { passFrame } from './runWorld';
import { chooseNewGame, closePage, stubPage } from './testGame';
import { onPrepareWorldTrailerRoute, onPrepareWorldTrailerSiege } from './trailerGm';
import { onJumpToTutorialCheckpoint } from './tutorialGm';
import { tutorialGuideSteps } from './tutorialStageGm';
import { onSetTarget } from './worldHandlers';

const game = () => gameStore.getState();
const chosen = chooseNewGame();
const firstDay = startNewGame(chosen, chosen.world.map, chosen.world.map.cities[0]!);

beforeEach(() => {
  stubPage();
  beginGame({ ...firstDay, view: 'WORLD_MAP', gmPanelOpen: true });
});
afterAll(closePage);

/** Runs the world, and closes everything that would stop its time. */
function live(seconds: number): void {
  // Ten frames of 0.1 make one second, so `live(30)` passes 300 frames.
  for (let frame = 0; frame < seconds * 10; frame++) {
    // Set again before each frame, because a frame may stop time, announce something or change the
    // scene, and the next would then stand still. A pending encounter isn't cleared here.
    update(() => ({ timeScale: 1, announcements: [], view: 'WORLD_MAP' }));
    passFrame(0.1);
  }
}

const strongholdIds = () => game().party.campaignState.strongholds.map(({ id }) => id);

describe('the route of a trailer', () => {
  it('leads the band along its waypoints, and ends at the last', () => {
    expect(onPrepareWorldTrailerRoute('route_feudatory_move')).toBe('共同岔口已就位：诸侯路线 · 会师断秦');
    expect(game()).toMatchObject({ gmPanelOpen: false, timeScale: 0, gmTrailerRoutePresetId: 'route_feudatory_move' });
    expect(game().entities.map(({ name }) => name)).toEqual(expect.arrayContaining(['诸侯会师军', '秦军前锋']));
    const end = game().pendingWaypoints.at(-1)!;
    const near = () => Math.hypot(game().party.x - end.x, game().party.y - end.y);
    // Gives up after 40 seconds, so that a band that is stuck fails the test instead of hanging
    // it.
    for (let patience = 0; patience < 40 && near() > 0.2; patience++) live(1);
    // One more second lets the band reach its target; the guard ends the route only when `targetX`
    // is null.
    live(1);
    expect(near()).toBeLessThan(0.2);
    expect(game()).toMatchObject({ gmTrailerRoutePresetId: null, pendingWaypoints: [] });
  });

  it('always begins at the same place and leaves one stronghold behind', () => {
    // The list is gone through twice, so that each route is also prepared on a map where others
    // have left their traces. One starting place and one stronghold must remain, that of the last
    // preset.
    const starts = [...gmTrailerRoutePresets, ...gmTrailerRoutePresets].map(({ id }) => {
      onPrepareWorldTrailerRoute(id);
      return `${game().party.x},${game().party.y}`;
    });
    expect(new Set(starts).size).toBe(1);
    expect(strongholdIds()).toEqual(['gm-trailer-route-stronghold-route_self_move']);
    // A target picked by hand gives up the route together with its remaining waypoints.
    onSetTarget(5, 5);
    expect(game()).toMatchObject({ gmTrailerRoutePresetId: null, pendingWaypoints: [] });
  });

  it('needs a map', () => {
    update(() => ({ tiles: [] }));
    const before = game();
    expect(onPrepareWorldTrailerRoute('route_qin_move')).toBe('当前地图无法找到符合条件的预告路线');
    expect(onPrepareWorldTrailerSiege('stronghold_encirclement')).toBe('当前地图无法找到能完整容纳包围圈的据点位置');
    // Identity shows that the two refusals put nothing new into the store, not even a toast.
    expect(game()).toBe(before);
  });
});

test('the siege of a trailer closes in from all sides, and starts no battle', () => {
  const { id } = gmTrailerSiegePresets[0]!;
  onPrepareWorldTrailerSiege(id);
  // The second call must replace the first siege: 16 enemy parties and one stronghold, not 32 and
  // two.
  expect(onPrepareWorldTrailerSiege(id)).toBe('据点围攻已就位：共 16 路敌军；回地图点 1× 开始合围');
  expect(strongholdIds()).toEqual([`gm-trailer-siege-stronghold-${id}`]);
  live(30);
  const { party, entities, pendingEncounter } = game();
  const ring = entities.filter(({ isGmTrailerSiegeEnemy }) => isGmTrailerSiegeEnemy);
  expect(ring).toHaveLength(16);
  // The farthest of the ring is measured, so all 16 must have come within 1 of the band.
  expect(Math.max(...ring.map(({ x, y }) => Math.hypot(x - party.x, y - party.y)))).toBeLessThan(1);
  expect(pendingEncounter).toBeNull();
});

test.each(routeIds)('a test siege of the route %s begins at once, and doesn’t change the band', (route) => {
  const { party } = game();
  onGMStartSiegeBattle(route);
  expect(game()).toMatchObject({ view: 'COMBAT', gmPanelOpen: false, combatState: { encounterKind: 'SIEGE' } });
  expect(game().battleHandOver!.enemyName).toMatch(/守军$/);
  const { units } = game().combatState!;
  // Everyone falls on both sides and the battle counts as lost, the worst end for a band. The
  // party must still match the one from before the siege.
  const fallen = units.map((unit) => ({ ...unit, hp: 0, isDead: true }));
  const [playerUnits, enemyUnits] = ['PLAYER', 'ENEMY'].map((team) => fallen.filter((unit) => unit.team === team));
  endCombat({ victory: false, isRetreat: false, playerUnits: playerUnits!, enemyUnits: enemyUnits!, rounds: 1 });
  closeBattleResult([]);
  expect(game()).toMatchObject({ view: 'WORLD_MAP', party });
});

describe('the way into the tutorial', () => {
  it.each(tutorialGuideSteps)('leads to $id', ({ id, scene, activePartyMemberId }) => {
    onJumpToTutorialCheckpoint(id);
    const { view, gameMode, tutorial, combatState, gmPanelOpen } = game();
    expect({ view, gameMode, gmPanelOpen }).toEqual({ view: scene, gameMode: 'TUTORIAL', gmPanelOpen: false });
    expect(tutorialGuideSteps[tutorial!.place]!.id).toBe(id);
    // Steps without a battle have no `combatState`, so there both sides must be undefined. In a
    // battle, the member whom the step names must be first in the turn order.
    expect(combatState?.turnOrder[0]).toBe(activePartyMemberId);
  });

  it('gives the band what it would have by then', () => {
    onJumpToTutorialCheckpoint('start_battle');
    const { party, cities } = game();
    const [leader, , archer, recruit] = party.mercenaries;
    const worn = Object.values(leader!.equipment).map((item) => item?.id ?? '');
    expect(worn.some((id) => id.startsWith('tutorial-purchased'))).toBe(true);
    // The archer must stand in place 9, and the hired recruit must be in the band while two others
    // still wait in the city.
    expect([archer!.formationIndex, recruit!.id, cities[0]!.recruits.length]).toEqual([9, 'tutorial-recruit-0', 2]);
    expect(party.activeQuest).toMatchObject({ isCompleted: false, targetEntityId: 'tutorial-enemy' });
  });

  it('is closed to unknown steps', () => {
    onJumpToTutorialCheckpoint('nowhere');
    expect(game()).toMatchObject({ gameMode: 'STANDARD', toastText: '未找到对应的教程调试步骤' });
  });
});

describe('a member whose level is set to', () => {
  const veteran = makeMercenary({ level: 5, xp: 3, perkPoints: 1, pendingLevelUps: 0, pendingLevelUpRolls: [] });

  // From level 5 with one perk point, 8 adds three levels: 1 + 3 = 4 points and three pending
  // level-ups, with xp kept. Going down to 2 leaves neither xp nor points. 99 stops at `maxLevel`
  // and 0 at level 1.
  it.each([
    [8, { level: 8, xp: 3, perkPoints: 4, pendingLevelUps: 3 }],
    [5, { level: 5, xp: 3, perkPoints: 1, pendingLevelUps: 0 }],
    [2, { level: 2, xp: 0, perkPoints: 0, pendingLevelUps: 0 }],
    [99, { level: maxLevel, xp: 0 }],
    [0, { level: 1 }],
  ])('%s', (level, expected) => expect(setMemberLevel(veteran, level)).toMatchObject(expected));
});
