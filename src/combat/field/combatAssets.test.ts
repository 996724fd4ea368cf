/*
 * Covers three stages of getting a battle ready: terrain is prepared on the state, picture paths
 * are collected from that terrain, and the paths are loaded. Collecting throws when the state has
 * no grid, so its test supplies a single cell by hand.
 */
import { expect, test, vi } from 'vitest';
import { battleOf, fighter, foe } from '../testBattle';
import { collectCombatAssets, preloadImages } from './combatAssets';
import { prepareCombatState } from './prepareCombatState';

const bare = battleOf([fighter({ combatPos: { q: 2, r: 0 } }), foe({ combatPos: { q: 3, r: 0 } })], { terrainGrid: undefined });

test('a battle gets its terrain once, and adjacent enemies are counted on it', () => {
  // A seed of 0 is a given seed and has to survive, so it can't be treated as absent.
  const prepared = prepareCombatState({ ...bare, terrainSeed: 0 });
  expect([prepared.terrainSeed, prepared.terrainGrid?.size]).toEqual([0, 721]);
  expect(prepared.units.map((unit) => unit.surroundMaxAdjacentEnemiesThisRound)).toEqual([1, 1]);
  // The same array must come back: preparing twice may not rebuild the units.
  expect(prepareCombatState(prepared).units).toBe(prepared.units);
  expect(prepareCombatState(bare, () => 0.5).terrainSeed).toBe(50000);
});

test('a rock under snow needs both its pictures', () => {
  const cell = {
    type: 'BOULDER',
    height: 2,
    groundType: 'SNOW',
    groundHeight: 0,
    objectType: 'BOULDER',
    objectLayerId: 'BOULDER_02',
  };
  const state = { ...bare, terrainGrid: new Map([['0,0', cell]]) };
  const { terrain, urls } = collectCombatAssets(state, { cliffFaces: new Map(), statusIcons: [], pawnLayers: () => [] });
  expect([...terrain.keys()]).toEqual(expect.arrayContaining(['SNOW_BOULDER_01', 'BOULDER', 'SNOW_04', 'SNOW_DRIFT_01']));
  // The layer id of the cell is no picture id here; the rock's pictures come from its chosen
  // variant and its object type.
  expect(terrain.has('BOULDER_02')).toBe(false);
  expect(new Set(urls).size).toBe(urls.length);
});

test('a picture that is missing costs that picture, a cancelled battle all of them', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const load = async (path: string) => {
    if (path === 'broken') throw new Error('no such picture');
    return path.toUpperCase();
  };
  const progress: number[] = [];
  const signal = new AbortController().signal;
  // Five paths shrink to three, because the empty one and the repeated `a` go before counting.
  const images = await preloadImages(['a', 'broken', '', 'a', 'b'], signal, 2, (done) => progress.push(done), load);
  expect([...images]).toEqual([
    ['a', 'A'],
    ['b', 'B'],
  ]);
  // The broken picture still counts as completed, or progress would stop at 2 of 3.
  expect(progress).toEqual([0, 1, 2, 3]);
  expect(warn).toHaveBeenCalledOnce();
  warn.mockRestore();

  // The signal is aborted from the start, so the promise rejects before `load` is called.
  const cancelled = preloadImages(['a'], AbortSignal.abort(), 2, () => undefined, load);
  await expect(cancelled).rejects.toMatchObject({ name: 'AbortError' });
});
