import { vi } from 'vitest';
import { stringSeededRandom } from './data/random';
import { defaultWorldMapSize, setWorldMapSize } from './world/gen/tiles';

/** Test files share their modules and their page: each begins as the game does, and draws the same chances in every run. */
vi.useRealTimers();
vi.unstubAllGlobals();
setWorldMapSize(defaultWorldMapSize);
Math.random = stringSeededRandom('test');
// what the game notes for whoever plays with the console open is no news in a test; warnings and errors are
console.info = console.table = () => {};
