import { vi } from 'vitest';
import { stringSeededRandom } from '../data/random';
import { makeMercenary } from '../people/testPeople';
import { originsById } from '../world/gen/origins';
import { generatePreviewWorld } from '../world/gen/worldLayouts';
import type { PreviewWorld } from '../world/types';
import { autoSave } from './autoSaving';
import { resetToMainMenu } from './gameStore';
import type { NewGameSelection } from './newGame';

/* For tests: stand-ins for a browser's storage, frames and document, and the choices for a new game. */

export function stubPage(): Map<string, string> {
  const kept = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => void kept.set(key, text),
    removeItem: (key: string) => void kept.delete(key),
  });
  // `setTimeout` returns the handle that `clearTimeout` takes, so a cancelled frame never runs.
  vi.stubGlobal('requestAnimationFrame', (run: (now: number) => void) => setTimeout(() => run(performance.now())));
  vi.stubGlobal('cancelAnimationFrame', clearTimeout);
  vi.stubGlobal('document', new EventTarget());
  return kept;
}

/** Ends the game, and the page once nothing is being saved any more. */
export async function closePage(): Promise<void> {
  // Under fake timers a save that waits for a timer would never end, nor would this function.
  vi.useRealTimers();
  resetToMainMenu();
  await autoSave('leaving');
  vi.unstubAllGlobals();
}

let map: PreviewWorld | undefined;

export function chooseNewGame(own: Partial<NewGameSelection> = {}): NewGameSelection {
  // Made once and shared by later calls, so a test must not change it in place.
  map ??= generatePreviewWorld('CLASSIC', { seed: 7, rng: stringSeededRandom('seven') });
  const roster = ['孙膑', '庞涓'].map((name, slot) => makeMercenary({ id: `m${slot}`, name, formationIndex: slot }));
  return {
    origin: originsById.get('BLANK_SLATE')!,
    name: '孙膑',
    roster,
    difficulty: 'HARD',
    world: { map, startCityId: map.cities[0]!.id },
    ...own,
  };
}
