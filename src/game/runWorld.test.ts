/*
 * Drives the world loop by hand: requested frames are collected in a list, and each test runs as
 * many as it wants. Whether time is moving shows in how many frames the loop goes on requesting,
 * and whether the world has advanced shows in the party's day and position.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { makeMercenary, makeParty } from '../people/testPeople';
import { setWorldMapSize, worldMapSize } from '../world/gen/tiles';
import { makeCity, makeQuest, makeTiles } from '../world/testWorld';
import type { Party } from '../world/types';
import { beginGame, gameStore, resetToMainMenu, update } from './gameStore';
import { runWorld } from './runWorld';
import { closeSystemMenu, openSystemMenu } from './systemMenu';
import { closePage, stubPage } from './testGame';
import { announce, closeAnnouncement } from './worldNews';

const game = () => gameStore.getState();
/**
 * Kept before the map shrinks to 40, so that the old size can be restored at the end.
 */
const size = worldMapSize;

let frames: FrameRequestCallback[] = [];
/** Runs up to `count` frames, as a page would, and returns how many were requested. */
function show(count: number): number {
  let shown = 0;
  // `splice(0)` empties the list before the callbacks run, so a request made by one of them waits
  // for the next round. The added 16 ms give the first frame after a wake-up a gap above 0.
  for (; shown < count && frames.length > 0; shown++) frames.splice(0).forEach((run) => run(performance.now() + 16));
  return shown;
}

let stop: () => void;
beforeAll(() => {
  stubPage();
  // `push` returns the new length, which serves as the handle. It is at least 1, and the loop
  // takes 0 to mean that no frame is pending.
  vi.stubGlobal('requestAnimationFrame', (run: FrameRequestCallback) => frames.push(run));
  vi.stubGlobal('cancelAnimationFrame', () => (frames = []));
  setWorldMapSize(40);
});
afterAll(async () => {
  setWorldMapSize(size);
  await closePage();
});

const begin = (own: Partial<Party> = {}): void => {
  const party = makeParty({ x: 10, y: 10, food: 90, mercenaries: [makeMercenary({ formationIndex: 0 })], ...own });
  beginGame({ view: 'WORLD_MAP', gameMode: 'TUTORIAL', tiles: makeTiles(40), cities: [makeCity({ x: 30, y: 30 })], party });
  stop = runWorld();
};
beforeEach(() => {
  frames = [];
});
afterEach(() => {
  // Stopped first, so that the loop no longer hears of the reset.
  stop();
  resetToMainMenu();
});

test('a world that stands still asks for no frames', () => {
  begin({ targetX: 30, targetY: 10 });
  // Fewer than nine means that the list ran dry: the loop stopped requesting frames by itself.
  expect(show(9)).toBeLessThan(9);
  update(() => ({ timeScale: 1 }));
  expect(show(9)).toBe(9);
  expect(game().party.x).toBeGreaterThan(10);
  update(() => ({ timeScale: 0 }));
  expect(show(9)).toBeLessThan(9);
});

test('an escort sets time going, but not while the player must read something', () => {
  begin({ activeQuest: makeQuest({ type: 'ESCORT', targetCityId: 'city-1' }) });
  // Nobody sets the time scale here. The one frame that runs after the start finds the escort and
  // sets it to 1.
  expect(show(9)).toBe(9);
  expect(game().timeScale).toBe(1);
  const { day } = game().party;
  openSystemMenu();
  show(9);
  expect(game()).toMatchObject({ timeScale: 0, party: { day } });
  closeSystemMenu();
  announce({ title: '捷报', description: '', effectSummary: '', hint: '' });
  show(9);
  expect(game()).toMatchObject({ timeScale: 0, party: { day } });
  closeAnnouncement();
  show(9);
  expect(game().party.day).toBeGreaterThan(day);
});

test('an error skips only the step that threw it, and is reported once', () => {
  const told = vi.fn<(error: Error) => void>();
  vi.stubGlobal('reportError', told);
  begin({ targetX: 30, targetY: 10 });
  // every step that reads the parties throws on this one, in every frame
  update(() => ({ timeScale: 1, entities: [null as never] }));
  // The loop keeps requesting frames and the party keeps moving, although other steps fail in each
  // frame.
  expect(show(9)).toBe(9);
  expect(game().party.x).toBeGreaterThan(10);
  const messages = told.mock.calls.map(([{ message }]) => message);
  expect(messages).toEqual([...new Set(messages)]);
  expect(messages).not.toEqual([]);

  // Unsubscribes before it throws, so it breaks a single update. That error leaves the frame's
  // work, and the loop itself has to catch it.
  const unsubscribe = gameStore.subscribe(() => {
    unsubscribe();
    throw new Error('a listener that breaks once');
  });
  expect(show(9)).toBe(9);
  expect(told.mock.lastCall![0].message).toBe('a listener that breaks once');
});
