/*
 * Times writing a founded world as a save, and parsing and restoring it; the figures share the
 * text in raw.
 */
import { stringSeededRandom } from '../src/data/random';
import { parseSave, restoreGame } from '../src/game/loadGame';
import { writeOut } from '../src/game/saving';
import { foundWorld } from '../src/tools/livingWorld';
import { figure } from './figures';

const { tiles, cities, entities, camps, party } = foundWorld({ seed: '1' }, stringSeededRandom('bench'));
const payload = { tiles, cities, entities, camps, party, day: party.day, currentCityId: null, view: 'WORLD_MAP' };
let raw = '';

figure('A save written, some megabytes', async () => {
  raw = await writeOut(payload);
});
figure('A save read and rebuilt', async () => {
  // report can pick this figure alone, so it writes a save itself if the other hasn't left one.
  raw ||= await writeOut(payload);
  restoreGame(parseSave(raw));
});
