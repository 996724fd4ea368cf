import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Track } from './musicPlayer';

const world: Track = { source: '/world.mp3', seconds: 160 };
const battle: Track = { source: '/battle.mp3', seconds: 100 };

/** The files that play now, and the requests that wait for an answer. */
let sounding: string[];
let answers: { readonly path: string; readonly give: (isThere: boolean) => void }[];

class StandInContext {
  readonly currentTime = 0;
  resume = async () => {};
  createGain = () => ({
    gain: { value: 1, setValueAtTime() {}, linearRampToValueAtTime() {}, cancelScheduledValues() {} },
    connect: (next: unknown) => next,
  });
  createBufferSource = () => {
    const source = {
      buffer: { path: '' },
      connect: (next: unknown) => next,
      start: () => sounding.push(source.buffer.path),
      // Takes effect at once, whatever time is passed, so the fade-out of the old track doesn't
      // show in `sounding`.
      stop: () => sounding.splice(sounding.indexOf(source.buffer.path), 1),
    };
    return source;
  };
  /**
   * The duration of 1 is shorter than both tracks, so the player leaves the loop points unset.
   */
  decodeAudioData = async (path: string) => ({ path, duration: 1 });
}

beforeEach(() => {
  [sounding, answers] = [[], []];
  // The player keeps its context and the wanted and playing tracks in module variables, which
  // would otherwise carry over into the next test.
  vi.resetModules();
  vi.useFakeTimers();
  vi.stubGlobal('AudioContext', StandInContext);
  vi.stubGlobal(
    'fetch',
    (path: string) =>
      new Promise((resolve) => {
        answers.push({ path, give: (ok) => resolve({ ok, arrayBuffer: async () => path }) });
      }),
  );
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const answerAll = async (isThere = true) => {
  await vi.advanceTimersByTimeAsync(0);
  // The first advance lets the player get as far as its requests; the one after this line lets the
  // answers be decoded and started.
  for (const { give } of answers.splice(0)) give(isThere);
  await vi.advanceTimersByTimeAsync(0);
};

test('only one track plays, even when another one is wanted while files load', async () => {
  const { playMusic } = await import('./musicPlayer');
  // Both loads of the first track finish while it is wanted, but the second finds it playing and
  // must not start it again.
  for (const track of [world, battle, world]) playMusic(track);
  await answerAll();
  expect(sounding).toEqual([world.source]);
  playMusic(battle);
  await vi.advanceTimersByTimeAsync(0);
  // The old track goes on until the new file has arrived.
  expect(sounding).toEqual([world.source]);
  await answerAll();
  expect(sounding).toEqual([battle.source]);
});

test('music that could not be loaded is requested again', async () => {
  const { playMusic } = await import('./musicPlayer');
  playMusic(world);
  await answerAll(false);
  // Moves the clock past the pause before the retry, so that a second request is there to be
  // answered.
  await vi.advanceTimersByTimeAsync(5000);
  await answerAll();
  expect(sounding).toEqual([world.source]);
});
