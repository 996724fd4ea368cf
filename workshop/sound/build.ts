/*
 * Makes the requested sounds, measures the finished MP3 files and reports which of them miss their
 * targets. The code runs from top to bottom as soon as it is loaded: arguments, effects, music,
 * then the table and the removal of the scratch folder. Sounds are encoded, measured, corrected in
 * level and encoded again. Both loops add to the counter bad, which decides the exit code, and
 * gather their table lines in rows and notes.
 */
import { AUDIO, CHECKS, SCRATCH } from './folders';
import { execFileSync, spawnSync } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { SR, gain, peak, type Sound } from './synth';
import { effects, makeEffect } from './effects';
import { limit, pieces, proof, render, roll } from './music';
import { look, misses, read, sheet, type Seen, type Want } from './measure';
import { readArguments } from '../options';

/** Loud enough for the low volumes at which the game plays it under the sounds of a battle. */
const MUSIC_LUFS = -13;
const BITRATE = { effect: '128k', music: '128k' };
const HELP = `npm run sound [word …]   makes all sounds (about three minutes), or those whose name contains a word
npm run sound -- --mix   how loud each effect is in play, on a phone too, and when

Writes public/audio/, and to workshop/tmp/sound/ the table of targets and results and the pictures.`;
const { values, words, explain } = readArguments(HELP, ['mix']);
// Ends the program before a sound is made or a folder created; the mix module is loaded only for
// this switch.
if (values.mix) {
  const { printMix } = await import('./mix');
  await printMix(words);
  process.exit();
}
/**
 * Without words everything is wanted. A word matches anywhere in a name, so metal_hit picks
 * sfx_metal_hit_1 and sfx_metal_hit_2.
 */
const wanted = (name: string) => !words.length || words.some((w) => name.includes(w));
if (![...Object.keys(effects), ...pieces.map(({ name }) => name)].some(wanted))
  explain(`No sound is called ${words.join(' or ')}.`);
mkdirSync(`${AUDIO}/sfx`, { recursive: true });
mkdirSync(CHECKS, { recursive: true });

/**
 * Interleaves the channels: with two sides, sample 5 goes to raw[10] and raw[11]. The sides must
 * be equally long, as the first one sets the size.
 */
function encode(file: string, sides: Sound[], bitrate: string): void {
  const raw = new Float32Array(sides[0].length * sides.length);
  sides.forEach((x, c) => x.forEach((v, i) => (raw[i * sides.length + c] = v)));
  // Raw samples carry no header, so format, rate and channel count have to be given before the
  // input. The option write_xing makes the tag that encodeLoop edits afterwards.
  execFileSync(
    'ffmpeg',
    [
      '-y',
      '-v',
      'error',
      '-f',
      'f32le',
      '-ar',
      `${SR}`,
      '-ac',
      `${sides.length}`,
      '-i',
      '-',
      '-c:a',
      'libmp3lame',
      '-b:a',
      bitrate,
      '-map_metadata',
      '-1',
      '-id3v2_version',
      '0',
      '-write_xing',
      '1',
      '-fflags',
      '+bitexact',
      '-flags:a',
      '+bitexact',
      file,
    ],
    { input: Buffer.from(raw.buffer) },
  );
}

/** An MP3 that repeats without a seam. The encoder also gets what comes before and after the loop, so that its blocks
 *  overlap with real music; then the file's own note of how much to skip at both ends (LAME tag) is enlarged by that. */
function encodeLoop(file: string, sides: Sound[], bitrate: string): void {
  const n = sides[0].length,
    more = 2304;
  // The index wraps round: output sample 0 is x[n - 2304], sample 2304 is x[0], and the end
  // repeats the first 2304 samples. The loop must be at least 2304 samples long, or the index
  // would turn negative.
  encode(
    file,
    sides.map((x) => Float64Array.from({ length: n + 2 * more }, (_, i) => x[(i - more + n) % n])),
    bitrate,
  );
  const b = readFileSync(file);
  const tag = b.indexOf('Info');
  const at = tag + 141;
  // Three bytes hold two counts of 12 bits, front and back. Bytes 24 04 80 in hex mean 576 and
  // 1152, which become 2880 and 3456 after the addition.
  const front = ((b[at] << 4) | (b[at + 1] >> 4)) + more,
    back = (((b[at + 1] & 15) << 8) | b[at + 2]) + more;
  // 4095 is the most that 12 bits can hold. A tag that was not found gives -1 and also stops here,
  // before the file is changed.
  if (tag < 0 || front > 4095 || back > 4095) throw new Error('no room in the tag');
  b.set([front >> 4, ((front & 15) << 4) | (back >> 8), back & 255], at);
  let crc = 0; // over everything in front of it
  // A CRC-16, lowest bit first. It has to follow the change above, because the three edited bytes
  // lie inside the range it covers.
  for (const byte of b.subarray(0, tag + 154)) {
    crc ^= byte;
    for (let k = 0; k < 8; k++) crc = crc & 1 ? (crc >> 1) ^ 0xa001 : crc >> 1;
  }
  b.writeUInt16BE(crc, tag + 154);
  writeFileSync(file, b);
}

/**
 * ffmpeg prints the report of this filter on stderr. Only the part from the last Summary on is
 * searched, since progress lines may carry the same labels; a value that is not found becomes NaN.
 */
function loudness(file: string): { lufs: number; top: number; range: number } {
  const text = spawnSync('ffmpeg', ['-nostats', '-i', file, '-af', 'ebur128=peak=true', '-f', 'null', '-'], {
    encoding: 'utf8',
  }).stderr;
  const end = text.slice(text.lastIndexOf('Summary'));
  const num = (r: RegExp) => Number(r.exec(end)?.[1]);
  return { lufs: num(/I:\s+(-?[\d.]+)/), top: num(/Peak:\s+(-?[\d.]+)/), range: num(/LRA:\s+(-?[\d.]+)/) };
}

/**
 * Peak in dB below full scale: 0.5 gives about -6, and silence gives -Infinity.
 */
const top = (x: Sound) => 20 * Math.log10(peak(x));
/**
 * Keeps about three digits: 123.4 becomes 123, 12.34 becomes 12.3 and 1.234 becomes 1.23.
 */
const short = (v: number) => (Math.abs(v) >= 100 ? v.toFixed(0) : Math.abs(v) >= 10 ? v.toFixed(1) : v.toFixed(2));
let bad = 0;

// ---------------------------------------------------------------- effects
const rows: string[] = [];
const seen: [string, Sound][] = [];
for (const name of Object.keys(effects).filter(wanted)) {
  const file = `${AUDIO}/sfx/${name}.mp3`;
  const x = makeEffect(name);
  // An effect with under 23, such as a footstep, aims at a peak of -24 dB.
  const wantedTop = -1 - (effects[name].under ?? 0);
  let g = 10 ** (wantedTop / 20);
  // The gain is corrected by what the encoded file shows: a peak of -1.4 where -1 was wanted
  // multiplies g by 10 ** 0.02, about 1.05. The file that stays comes from the third pass, after
  // two corrections.
  for (let pass = 0; pass < 3; pass++) {
    // the encoder moves the peak a little
    encode(file, [gain(x, g)], BITRATE.effect);
    g *= 10 ** ((wantedTop - top(read(file))) / 20);
  }
  const y = read(file);
  const s = look(y);
  // Adds to the effect's own targets a peak within 0.6 dB of the wanted one and at most 3 ms of
  // silence at the start.
  const want: Want & { top: [number, number]; lead: [number, number] } = {
    ...effects[name].want,
    top: [wantedTop - 0.6, wantedTop + 0.6],
    lead: [0, 3],
  };
  const missed = misses(s, want);
  bad += missed.length;
  seen.push([name, y]);
  // The three measures left out here have columns of their own in the table.
  const cells = (Object.keys(want) as (keyof Seen)[])
    .filter((k) => k !== 'sec' && k !== 'top' && k !== 'lead')
    .map(
      (k) =>
        `${missed.includes(k as keyof Want) ? '**MISSED** ' : ''}${k} ${short(s[k] as number)} (${[(want as Record<string, number | number[]>)[k]].flat().join('..')})`,
    );
  // played at this volume all effects are equally loud; the game then raises what matters
  const even = Math.min(1, 10 ** ((-17 - s.loud) / 20));
  rows.push(
    `| ${name} | ${effects[name].about} | ${s.sec.toFixed(2)} | ${s.top.toFixed(1)} | ${s.lead.toFixed(1)} | ${s.phone.toFixed(1)} | ${even.toFixed(2)} | ${cells.join('; ')} |`,
  );
  console.log(`${missed.length ? 'MISSED ' + missed : 'ok'}  ${name}`);
}
// Twelve effects go on one picture: 30 of them fill files 1 to 3, the last with six.
for (let i = 0; i < seen.length; i += 12) sheet(`${CHECKS}/effects_${i / 12 + 1}.png`, seen.slice(i, i + 12));

// ---------------------------------------------------------------- music
const notes: string[] = [];
for (const piece of pieces.filter((p) => wanted(p.name))) {
  const file = `${AUDIO}/${piece.name}.mp3`;
  const marks = proof(piece);
  roll(piece, `${CHECKS}/${piece.name}_score.png`);
  let sides = render(piece) as Sound[];
  // Gains build up over the passes, because each starts from the sides limited before. The limiter
  // follows the gain, so a raised signal stays under 10 ** -0.1, about 0.79.
  for (let pass = 0; pass < 3; pass++) {
    encodeLoop(file, sides, BITRATE.music);
    const g = 10 ** ((MUSIC_LUFS - loudness(file).lufs) / 20);
    sides = limit(
      sides.map((x) => gain(x, g)),
      10 ** (-2 / 20),
    );
  }
  // The last pass changed the sides after encoding, so the file is written once more before it is
  // measured.
  encodeLoop(file, sides, BITRATE.music);
  const l = loudness(file);
  const both = read(file, 2);
  const mono = Float64Array.from({ length: both.length / 2 }, (_, i) => (both[2 * i] + both[2 * i + 1]) / 2);
  // the seam: does the signal jump more from last to first sample than it does elsewhere nearby?
  const n = mono.length,
    steps = Array.from({ length: 4001 }, (_, k) => Math.abs(mono[(n - 2000 + k) % n] - mono[(n - 2001 + k) % n]));
  // steps[2000] is the jump from the last sample to the first, mono[0] - mono[n - 1]. A ratio
  // above 1 means that it is larger than the 4000 jumps around it.
  const seam = steps[2000] / Math.max(...steps.filter((_, k) => k !== 2000));
  const s = look(mono);
  let all = 0,
    middle = 0;
  for (const [f, p] of s.spectrum) {
    all += p;
    if (f > 1000 && f < 4000) middle += p;
  }
  // A passed check leaves false, which the filter removes. The marks from proof count as misses
  // just like the measured faults.
  const wrong = [
    n !== sides[0].length && 'length',
    Math.abs(l.lufs - MUSIC_LUFS) > 0.5 && 'loudness',
    l.top > -1 && 'peak',
    seam > 1 && 'seam',
    ...marks,
  ].filter(Boolean);
  bad += wrong.length;
  notes.push(
    `| ${piece.name} | ${(n / SR).toFixed(3)} (${piece.bars} bars, ${n} samples) | ${l.lufs.toFixed(1)} | ${l.top.toFixed(1)} | ${l.range.toFixed(1)} | ${seam.toFixed(2)} | ${((100 * middle) / all).toFixed(0)} % | ${s.phone.toFixed(1)} | ${wrong.join('; ') || 'none'} |`,
  );
  sheet(`${CHECKS}/${piece.name}_sound.png`, [[piece.name, mono]], 1, 1540, 500);
  console.log(`${wrong.length ? 'MISSED ' + wrong : 'ok'}  ${piece.name}`);
}

// Holds only the sounds of this run, so a build limited by words replaces the full table with a
// short one.
writeFileSync(
  `${CHECKS}/table.md`,
  `# Targets and results, measured on the finished files

Words are explained in measure.ts. In brackets: the target. "even" is the volume at which all effects sound equally loud.

| effect | what | s | peak dB | silence ms | lost on a phone dB | even | measured (target) |
| --- | --- | --- | --- | --- | --- | --- | --- |
${rows.join('\n')}

| piece | s | LUFS | peak dB | range LU | seam (under 1: none) | energy 1 to 4 kHz | lost on a phone dB | marks |
| --- | --- | --- | --- | --- | --- | --- | --- | --- |
${notes.join('\n')}
`,
);
rmSync(SCRATCH, { recursive: true, force: true });
console.log(bad ? `${bad} missed` : 'everything meets its targets');
// Setting the code instead of calling process.exit lets pending output finish.
process.exitCode = bad ? 1 : 0;
