/**
 * What players feel, in numbers that hold on any machine: each figure is a time divided by that of a fixed calculation,
 * timed in the same run. A file `bench/NAME.bench.ts` adds its own:
 *
 *     figure('An enemy decides', () => decide(battle));               // timed here
 *     figure('Start to menu', async () => millisecondsItTook());      // a number is taken as the time itself
 */
type Deed = () => unknown;

const figures: { readonly name: string; readonly deed: Deed; readonly rounds: number }[] = [];

export function figure(name: string, deed: Deed, rounds = 15): void {
  figures.push({ name, deed, rounds });
}

const cleanups: Deed[] = [];

/** Runs after the last figure, to close what a figure has opened. */
export function afterwards(deed: Deed): void {
  cleanups.push(deed);
}

const median = (times: readonly number[]): number => times.toSorted((a, b) => a - b)[times.length >> 1]!;

async function timeOf(deed: Deed): Promise<number> {
  const startMs = performance.now();
  const result = await deed();
  return typeof result === 'number' ? result : performance.now() - startMs;
}

/** Numbers, short-lived records and text, about as the game uses them. Never change it: every figure is a multiple of this. */
function yardstick(): void {
  let seed = 1;
  const seen = new Map<string, { readonly value: number }>();
  for (let i = 0; i < 60_000; i++) {
    seed = (Math.imul(seed, 1664525) + 1013904223) >>> 0;
    seen.set(`${seed % 997},${i % 7}`, { value: seed / 2 ** 32 });
  }
  if ([...seen.values()].every(({ value }) => value > 1)) throw new Error('unreachable');
}

/** Figure and yardstick take turns, so that a machine that slows down slows both. */
async function measure(deed: Deed, rounds: number) {
  const times: number[] = [];
  const yards: number[] = [];
  await deed();
  for (let i = 0; i < rounds; i++) {
    yards.push(await timeOf(yardstick));
    times.push(await timeOf(deed));
  }
  return { ms: median(times), ratio: median(times) / median(yards) };
}

/** Prints every figure whose name holds one of the words; all of them without words. */
export async function report(words: readonly string[]): Promise<void> {
  const isMeant = (name: string) => words.some((word) => name.toLowerCase().includes(word.toLowerCase()));
  const wanted = figures.filter(({ name }) => words.length === 0 || isMeant(name));
  if (wanted.length === 0) return console.log(['There is', ...figures.map(({ name }) => name)].join('\n  '));
  try {
    for (let i = 0; i < 20; i++) yardstick();
    for (const { name, deed, rounds } of wanted) {
      const { ms, ratio } = await measure(deed, rounds);
      console.log(`${ratio.toFixed(2).padStart(9)}  ${name} (${ms.toFixed(1)} ms here)`);
    }
  } finally {
    for (const cleanUp of cleanups) await cleanUp();
  }
}
