/*
 * Runs the art command: it reads the arguments, gathers the known pictures and the strays, narrows
 * them by the words given, and then does one job. The default job paints in child processes and
 * then writes the tables; the other options report on pictures or show them.
 */
import { fork } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { dress, writeCrowd } from './crowd';
import { fileState, pathsInTables, strays, workshop } from './files';
import { loadPictures, type PictureTable } from './pictures';
import { proof } from './proof';
import { writeSheets } from './sheets';
import { writeTables } from './tables';
import type { Painted } from './worker';
import { readArguments } from '../options';

const HELP = `npm run art [word …]           paints all pictures, or those whose path contains a word
npm run art -- --new           only what is missing, or painted but still a stand-in on disk
npm run art -- --proof WORD …  shows pictures at their sizes in play: workshop/tmp/proof.png
npm run art -- --check         lists what is missing and what is still a stand-in: workshop/stand-ins.txt
npm run art -- --sheets WORD … contact sheets of whole families: workshop/sheets/
npm run art -- --dress A+B …   fighters wearing these pictures together: workshop/tmp/dressed.png
npm run art -- --crowd         24 random fighters side by side: workshop/tmp/crowd.png
npm run art -- --tables        writes the tables that follow the art`;

const WORKERS = 3;

/** Paints in a few processes, so that the machine stays usable. */
async function paint(paths: string[]): Promise<void> {
  // A copy, because the workers empty it while the length of paths still decides how much is
  // logged.
  const waiting = [...paths];
  const run = () =>
    new Promise<void>((resolve, reject) => {
      const worker = fork(new URL('./worker.ts', import.meta.url), { execArgv: ['--import', 'tsx'] });
      worker.on('exit', (code) => (code ? reject(new Error('A painter stopped')) : resolve()));
      // A worker pulls its work: every message asks for the next path, and one with a path also
      // reports a finished picture. Nothing is sent before the worker speaks, and with an empty
      // queue it is disconnected so that it can end.
      worker.on('message', ({ path, ms }: Painted) => {
        if (path && paths.length < 40) console.log(`${path}  ${ms} ms`);
        const next = waiting.shift();
        if (next) worker.send(next);
        else worker.disconnect();
      });
    });
  // One worker for every four pictures, up to the limit: 4 start one, 5 start two, 9 or more start
  // three. An empty list starts none and resolves at once.
  await Promise.all(Array.from({ length: Math.min(WORKERS, Math.ceil(paths.length / 4)) }, run));
}

function check(pictures: PictureTable): void {
  const paths = [...new Set([...Object.keys(pictures), ...pathsInTables()])].sort();
  const states = paths.map((path) => ({ path, state: fileState(path), shows: pictures[path]?.shows ?? '' }));
  const open = states.filter(({ state }) => state !== 'painted');
  const lines = open.map(({ path, state, shows }) => `${state.padEnd(8)}  ${path}  ${shows}`);
  writeFileSync(`${workshop}/stand-ins.txt`, `${lines.join('\n')}\n`);
  const count = (state: string) => states.filter((entry) => entry.state === state).length;
  console.log(`${count('painted')} painted, ${count('stand-in')} stand-ins, ${count('missing')} missing: workshop/stand-ins.txt`);
  for (const { path } of open.filter(({ state }) => state === 'missing')) console.log(`missing  ${path}`);
  if (count('missing')) process.exitCode = 1;
}

const { values, words, explain } = readArguments(HELP, ['new', 'proof', 'check', 'sheets', 'crowd', 'dress', 'tables']);
const known = await loadPictures();
const pictures = { ...known, ...strays(known) };
const named = Object.keys(pictures).filter((path) => !words.length || words.some((word) => path.includes(word)));
// With --dress the words are combinations joined by a plus, so they need not match a path.
if (named.length === 0 && !values.dress) explain(`No picture is called ${words.join(' or ')}.`);
const isReal = (path: string) => Boolean(pictures[path].paint ?? pictures[path].svg);
const isNew = (path: string) => {
  const state = fileState(path);
  return state === 'missing' || (state === 'stand-in' && isReal(path));
};

// The first option that matches wins, so --check together with --proof only checks.
if (values.check) check(pictures);
else if (values.proof) await proof(named, pictures);
else if (values.dress) await dress(words, pictures);
else if (values.crowd) await writeCrowd(pictures);
else if (values.sheets) await writeSheets(named);
else {
  if (!values.tables) await paint(values.new ? named.filter(isNew) : named);
  // Runs after painting, and with --tables alone. It gets the known pictures without the strays.
  await writeTables(known);
}
