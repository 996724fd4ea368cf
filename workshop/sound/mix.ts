// How loud each effect is in play: the player's own gains and limiter, rendered in Chromium. `npm run sound -- --mix`
import { readFileSync } from 'node:fs';
import { chromium } from 'playwright-core';
import { findChromium, noChromium } from '../../tools/chromium.mjs';
import { AUDIO } from './folders';
import { loudest } from './measure';
import { SR, filter } from './synth';

/** The default volume, and `sfx_master_multiplier` of csv/audio_mix.csv. */
const volume = 0.55 * 2.2;

/** A sample through the same limiter as `openOutput` in src/combat-view/audio/sfxPlayer.ts has. */
async function renderAsPlayed({
  file,
  gain,
  rate,
  sampleRate,
}: {
  file: string;
  gain: number;
  rate: number;
  sampleRate: number;
}) {
  // Playwright sends this function to the page as source text, so it can use its arguments and
  // browser globals but no constant or import of this module. That is why `sampleRate` is passed
  // in and the sample comes as base64 text.
  const bytes = Uint8Array.from(atob(file), (char) => char.charCodeAt(0));
  const buffer = await new OfflineAudioContext(1, 1, sampleRate).decodeAudioData(bytes.buffer);
  // At rate 0.5 a 1 s sample lasts 2 s, so the context runs 2.3 s; the extra 0.3 s leaves room for
  // the limiter's delay and release.
  const context = new OfflineAudioContext(1, Math.ceil((buffer.duration / rate + 0.3) * sampleRate), sampleRate);
  const source = new AudioBufferSourceNode(context, { buffer, playbackRate: rate });
  const level = new GainNode(context, { gain });
  const limiter = new DynamicsCompressorNode(context, { threshold: -24, knee: 14, ratio: 12, attack: 0.002, release: 0.16 });
  source.connect(level).connect(limiter).connect(context.destination);
  source.start();
  return [...(await context.startRendering()).getChannelData(0)];
}

/** ms from the start to the middle of the loudest 20 ms. */
function loudestMoment(sound: Float64Array): number {
  const span = Math.round(0.02 * SR);
  let sum = 0;
  let best = 0;
  let at = 0;
  sound.forEach((value, i) => {
    // Running sum of squares: the newest sample enters and the one `span` back leaves, so the cost
    // doesn't grow with the window. The strict comparison below keeps the earliest of equal peaks,
    // and silence gives 0.
    sum += value ** 2 - (i >= span ? sound[i - span]! ** 2 : 0);
    if (sum > best) [best, at] = [sum, i - span / 2];
  });
  return (1000 * at) / SR;
}

export async function printMix(words: readonly string[]): Promise<void> {
  const executablePath = await findChromium();
  if (!executablePath) throw new Error(noChromium);
  const browser = await chromium.launch({ executablePath });
  const page = await browser.newPage();
  const [header, ...lines] = readFileSync('csv/combat_sfx.csv', 'utf8').trim().split('\n');
  const columns = header!.split('|');
  const cellOf = (line: string, column: string): string => line.split('|')[columns.indexOf(column)]!;
  const rows: { name: string; loud: number; phone: number; at: number }[] = [];
  for (const line of lines) {
    // The mean stands for the random range: 0.9 to 1.1 is measured at 1.
    const rate = (Number(cellOf(line, 'samplePlaybackRateMin')) + Number(cellOf(line, 'samplePlaybackRateMax'))) / 2;
    for (const path of cellOf(line, 'samplePath').split(',')) {
      const name = `${cellOf(line, 'eventId')} ${path.split('/').at(-1)!.replace('.mp3', '')}`;
      // Without words everything is measured; otherwise one matching word, in the event or the
      // file name, is enough.
      if (words.length > 0 && !words.some((word) => name.includes(word))) continue;
      const file = readFileSync(path.replace('/audio', AUDIO)).toString('base64');
      const gain = volume * Number(cellOf(line, 'sampleGain'));
      const sound = Float64Array.from(await page.evaluate(renderAsPlayed, { file, gain, rate, sampleRate: SR }));
      // Two high-passes in series cut steeply below 300 Hz, much as a small speaker does.
      const phone = filter(filter(sound, 'high', 300), 'high', 300);
      rows.push({ name, loud: loudest(sound), phone: loudest(phone), at: loudestMoment(phone) });
    }
  }
  await browser.close();
  console.log('loudest 100 ms in LUFS: all of it, on a phone, and ms until it is loudest there');
  for (const { name, loud, phone, at } of rows.toSorted((a, b) => b.phone - a.phone))
    console.log(`${loud.toFixed(1).padStart(7)} ${phone.toFixed(1).padStart(7)} ${at.toFixed(0).padStart(5)}  ${name}`);
}
