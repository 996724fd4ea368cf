// Reads scores written as text, makes them human, plays them through the sound font.
//
// A part is bars between |, every bar full. `A4:2` is the note A4 for two beats, `D3+A3:4` a chord, `r:1` a rest,
// `.` repeats the bar before. p mp mf f set the strength from there on. Signs after the length ornament the note:
//   '  short note before it from the string below    `  the same from above       ^  pressed or blown up into pitch
//   ~  trembles as it lasts                          v  sinks away at the end     %  rolled (quickly repeated)
//   /  swept up to over the strings                  *  doubled an octave lower   !  accent
import { SCRATCH } from './folders';
import { execFileSync } from 'node:child_process';
import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { loudest } from './measure';
import { SR, between, gauss, random, type Random } from './synth';

export type Note = { at: number; len: number; pitch: number; force: number; signs: string };
export type Touch = 'pluck' | 'blow' | 'bow' | 'strike';
export type Part = {
  name: string;
  patch: [bank: number, program: number];
  touch: Touch;
  /** loudness in the mix against the whole, dB; left -1 .. right 1; share of room */
  level: number;
  pan: number;
  room: number;
  /** The font's drums rise by half a half tone from key to key: a pitch is struck on key 2 x pitch - `drumKeys`, so that D sounds D. */
  drumKeys?: number;
  /** lets only this range of Hz pass */
  band?: [number, number];
  text: string;
};
export type Piece = {
  name: string;
  tempo: number;
  beats: number;
  bars: number;
  seed: number;
  mode: (bar: number) => string;
  parts: Part[];
};

const STEP: Record<string, number> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };
const FORCE: Record<string, number> = { pp: 40, p: 54, mp: 68, mf: 82, f: 98, ff: 112 };
export const midi = (name: string) => {
  const m = /^([A-G])(b|#)?(\d)$/.exec(name);
  if (!m) throw new Error(`no such note: ${name}`);
  return 12 * (Number(m[3]) + 1) + STEP[m[1]] + (m[2] === '#' ? 1 : m[2] === 'b' ? -1 : 0);
};

/** Text to notes, in beats. Complains about every bar that is not full. */
export function parse(part: Part, piece: Piece): Note[] {
  const notes: Note[] = [];
  let force = FORCE.mf,
    last = '';
  const bars = part.text
    .split('|')
    .map((s) => s.trim())
    .filter(Boolean)
    .flatMap((s) => {
      const m = /^(\d+)x (.*)$/s.exec(s); // `4x r:4` is four such bars
      return m ? Array<string>(Number(m[1])).fill(m[2]) : [s];
    });
  if (bars.length !== piece.bars) throw new Error(`${piece.name}, ${part.name}: ${bars.length} bars instead of ${piece.bars}`);
  bars.forEach((raw, b) => {
    const bar = raw === '.' ? last : raw;
    last = bar;
    let at = b * piece.beats;
    for (const word of bar.split(/\s+/)) {
      if (word in FORCE) {
        force = FORCE[word];
        continue;
      }
      const m = /^([^:]+):([\d.]+)(.*)$/.exec(word);
      if (!m) throw new Error(`${piece.name}, ${part.name}, bar ${b + 1}: cannot read "${word}"`);
      const len = Number(m[2]);
      if (m[1] !== 'r') for (const n of m[1].split('+')) notes.push({ at, len, pitch: midi(n), force, signs: m[3] });
      at += len;
    }
    if (Math.abs(at - (b + 1) * piece.beats) > 1e-6)
      throw new Error(`${piece.name}, ${part.name}, bar ${b + 1} lasts ${at - b * piece.beats} beats`);
  });
  return notes;
}

/** The next string of the mode, up or down. */
function neighbour(pitch: number, way: 1 | -1, mode: string): number {
  const tones = mode.split(' ').map((t) => midi(t + 4) % 12);
  let p = pitch;
  do p += way;
  while (!tones.includes(((p % 12) + 12) % 12));
  return p;
}

type Event = [ms: number, bytes: number[]];
/** One pitch within a breath, a bow stroke or a plucked note; seconds from the first bar. */
type Tone = { t: number; len: number; pitch: number; force: number; signs: string; grace?: number; joined: boolean };
export const LEAD = 2; // seconds before the first bar, for what begins early
const BEND = 12; // half tones that a bend can reach

/** Notes to a MIDI file of one part. Every note has its own channel in turn, so that bends touch it alone.
 *  volume: dB by which single pitches are corrected. */
function file(part: Part, piece: Piece, notes: Note[], r: Random, volume: Map<number, number>): Buffer {
  const sec = 60 / piece.tempo;
  const events: Event[] = [];
  const put = (t: number, ...bytes: number[]) => events.push([Math.max(0, Math.round((LEAD + t) * 1000)), bytes]);
  const drums = part.patch[0] === 128;
  const channels = drums ? [9] : [0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 13, 14, 15];
  let turn = 0;
  for (const c of channels) {
    if (!drums) put(-LEAD, 0xb0 | c, 0, part.patch[0]);
    put(-LEAD, 0xc0 | c, part.patch[1]);
    for (const [k, v] of [
      [101, 0],
      [100, 0],
      [6, BEND],
      [38, 0],
      [7, 100],
      [10, 64],
      [91, 0],
      [93, 0],
    ])
      put(-LEAD, 0xb0 | c, k, v);
  }
  const bend = (t: number, c: number, half: number) => {
    const v = Math.max(0, Math.min(16383, Math.round(8192 + (half / BEND) * 8191)));
    put(t, 0xe0 | c, v & 127, v >> 7);
  };
  const level = (t: number, c: number, g: number) => put(t, 0xb0 | c, 11, Math.max(1, Math.min(127, Math.round(120 * g))));
  const right = (pitch: number) => 10 ** ((volume.get(pitch) ?? 0) / 40);

  /** Struck or plucked: the string is pressed up into pitch (^) or trembles while it fades (~). */
  const hit = (t: number, len: number, pitch: number, force: number, signs = '') => {
    const c = channels[turn++ % channels.length];
    if (!drums) {
      put(t - 0.001, 0xb0 | c, 7, Math.min(127, Math.round(90 * right(pitch))));
      level(t - 0.001, c, 1);
      const rise = signs.includes('^') ? 2 : 0,
        depth = signs.includes('~') ? 0.3 : 0,
        speed = between(r, 4.6, 5.4);
      bend(t - 0.002, c, -rise);
      if (rise || depth)
        for (let u = 0.012; u < Math.min(len, 4); u += 0.014) {
          const way = Math.min(1, Math.max(0, (u - 0.03) / 0.17)) ** 0.7;
          bend(
            t + u,
            c,
            rise * (way - 1) + depth * Math.min(1, u / 0.25) * Math.exp(-u / 1.1) * Math.sin(2 * Math.PI * speed * u),
          );
        }
    }
    const key = part.drumKeys === undefined ? pitch : 2 * pitch - part.drumKeys;
    put(t, 0x90 | c, key, Math.max(12, Math.min(124, Math.round(force))));
    put(t + len, 0x80 | c, key, 0);
  };

  /** Blown or bowed: several pitches in one breath, joined by small slides; swells and lets go, never a block of sound. */
  const sing = (tones: Tone[]) => {
    const c = channels[turn++ % channels.length],
      first = tones[0],
      last = tones[tones.length - 1];
    const blown = part.touch === 'blow',
      depth = blown ? 0.28 : 0.16,
      speed = between(r, 4.6, 5.4),
      off = gauss(r) * 0.03;
    put(first.t - 0.003, 0xb0 | c, 7, 90);
    tones.forEach((n, k) => {
      const from = k ? tones[k - 1].pitch - first.pitch : n.signs.includes('^') ? -0.7 : 0,
        to = n.pitch - first.pitch;
      const start = k ? 0.86 : blown ? 0.6 : 0.74,
        end = n !== last ? 0.86 : n.joined ? 0.76 : n.len > 1.2 ? 0.42 : 0.66;
      const force = (n.force / first.force) * right(n.pitch);
      for (let u = k ? 0 : -0.002; u < n.len; u += 0.014) {
        const x = Math.max(0, u / n.len),
          way = Math.min(1, Math.max(0, u / (k ? 0.05 : 0.12)));
        let half = off + from + (to - from) * way * way * (3 - 2 * way);
        if (n.grace !== undefined && u < 0.08) half = off + n.grace - first.pitch;
        if (n.signs.includes('~'))
          half += depth * Math.min(1, Math.max(0, x - 0.22) / 0.4) * Math.sin(2 * Math.PI * speed * (u + 0.12 * x * x));
        if (n.signs.includes('v') && x > 0.72) half -= 1.1 * ((x - 0.72) / 0.28) ** 1.6;
        bend(n.t + u, c, half);
        const top = blown ? 0.35 : 0.5;
        level(
          n.t + u,
          c,
          force *
            (x < top
              ? start + (1 - start) * Math.sin((Math.PI / 2) * (x / top))
              : 1 - (1 - end) * ((x - top) / (1 - top)) ** 1.7),
        );
      }
    });
    put(first.t, 0x90 | c, first.pitch, Math.max(12, Math.min(124, Math.round(first.force))));
    put(last.t + last.len, 0x80 | c, first.pitch, 0);
  };

  const late = { pluck: 0.011, blow: 0.016, bow: 0.02, strike: 0.006 }[part.touch];
  let breath: Tone[] = [];
  notes.forEach((n, i) => {
    const mode = piece.mode(Math.floor(n.at / piece.beats) + 1);
    const has = (s: string) => n.signs.includes(s);
    const beat = n.at % piece.beats;
    // small random delays keep the playing from sounding mechanical; the first beat of a bar strays half as far
    const t = n.at * sec + gauss(r) * late * (beat === 0 ? 0.5 : 1);
    const force = n.force + (beat === 0 ? 5 : beat % 1 === 0 ? 0 : -5) + (has('!') ? 16 : 0) + gauss(r) * 3.5;
    const grace = has("'") ? neighbour(n.pitch, -1, mode) : has('`') ? neighbour(n.pitch, 1, mode) : undefined;
    const next = notes.find((m) => m.at > n.at + 1e-6);
    const joined = next !== undefined && Math.abs(next.at - n.at - n.len) < 1e-6;

    if (part.touch === 'bow')
      return sing([{ t, len: n.len * sec * (joined ? 1.02 : 0.97), pitch: n.pitch, force, signs: n.signs, grace, joined }]);
    if (part.touch === 'blow') {
      // what starts on a strong beat is tongued, the rest flows on in the same breath
      const before = breath[breath.length - 1];
      const flows =
        before &&
        Math.abs(before.t + before.len - t) < 0.08 &&
        beat % 2 !== 0 &&
        !has('!') &&
        Math.abs(n.pitch - breath[0].pitch) < 10;
      if (!flows) {
        if (before) sing(breath);
        breath = [];
      } else before.len = t - before.t;
      breath.push({ t, len: n.len * sec * (joined ? 1 : 0.94), pitch: n.pitch, force, signs: n.signs, grace, joined });
      if (i === notes.length - 1) sing(breath);
      return;
    }

    const len = n.len * sec + (part.touch === 'pluck' ? 1.6 : 0); // strings ring on
    const t1 = t + notes.filter((m, j) => j < i && m.at === n.at).length * (part.touch === 'pluck' ? 0.028 : 0); // chords from below
    if (has('%')) {
      const times = Math.round((n.len * sec) / 0.092);
      for (let k = 0; k < times; k++) {
        const x = k / times;
        hit(
          t1 + x * n.len * sec + gauss(r) * 0.005,
          k === times - 1 ? 1.8 : 0.16,
          n.pitch,
          force * (0.6 + 0.34 * Math.sin(Math.PI * Math.min(1, 0.12 + x))) + gauss(r) * 3,
        );
      }
      return;
    }
    if (grace !== undefined) hit(t1 - 0.085, 0.1, grace, force * 0.78);
    if (has('/')) {
      const run: number[] = [];
      for (let p = n.pitch; run.length < 7;) run.push((p = neighbour(p, -1, mode)));
      run.reverse().forEach((p, k) => hit(t1 - (7 - k) * 0.058 - 0.02 * Math.sin(k), 0.9, p, force * (0.42 + 0.05 * k)));
    }
    if (has('*')) hit(t1 - 0.02, len, n.pitch - 12, force * 0.82);
    hit(t1, len, n.pitch, force, n.signs);
  });
  put(piece.bars * piece.beats * sec + 7, 0xb0, 7, 100); // time to fade

  const rank = (b: number[]) => ((b[0] & 0xf0) === 0x80 ? 0 : (b[0] & 0xf0) === 0x90 ? 2 : 1);
  events.sort((a, b) => a[0] - b[0] || rank(a[1]) - rank(b[1]));
  const size = (n: number): number[] => (n < 128 ? [n] : [...size(n >> 7).map((v) => v | 128), n & 127]);
  const track: number[] = [0, 0xff, 0x51, 3, 0x0f, 0x42, 0x40]; // a beat of one second with 1000 ticks: times are milliseconds
  let now = 0;
  for (const [ms, bytes] of events) {
    track.push(...size(ms - now), ...bytes);
    now = ms;
  }
  track.push(0, 0xff, 0x2f, 0);
  const head = Buffer.from([
    0x4d,
    0x54,
    0x68,
    0x64,
    0,
    0,
    0,
    6,
    0,
    0,
    0,
    1,
    1000 >> 8,
    1000 & 255,
    0x4d,
    0x54,
    0x72,
    0x6b,
    0,
    0,
    0,
    0,
  ]);
  head.writeUInt32BE(track.length, 18);
  return Buffer.concat([head, Buffer.from(track)]);
}

export const FONT = '/usr/share/sounds/sf2/FluidR3_GM.sf2';

/** Plays one part, dry: [left, right], starting LEAD seconds before the first bar. */
export function play(part: Part, piece: Piece): [Float64Array, Float64Array] {
  const notes = parse(part, piece);
  return perform(
    part,
    file(
      part,
      piece,
      notes,
      random(piece.seed + part.name.length * 131 + part.patch[1]),
      part.touch === 'strike' ? new Map() : evened(part, notes),
    ),
  );
}

/** The font's notes are not equally loud (up to 6 dB from one to the next). Plays each once and tells what to add. */
function evened(part: Part, notes: Note[]): Map<number, number> {
  const pitches = [...new Set(notes.map((n) => n.pitch))].sort((a, b) => a - b);
  const scale = pitches.map((pitch, i) => ({ at: i * 4, len: 2, pitch, force: 80, signs: '' }));
  const piece: Piece = { name: '', tempo: 120, beats: 4, bars: pitches.length, seed: 1, mode: () => 'C', parts: [] };
  const [l, r] = perform(part, file(part, piece, scale, random(1), new Map()));
  const loud = pitches.map((_, i) => {
    const from = Math.round((LEAD + i * 2 - 0.1) * SR);
    return loudest(l.slice(from, from + SR).map((v, k) => v + r[from + k]));
  });
  if (loud.some((v) => !(v > -70))) throw new Error(`${part.name}: the font has no sound for a pitch`);
  const middle = [...loud].sort((a, b) => a - b)[loud.length >> 1];
  return new Map(pitches.map((p, i) => [p, Math.max(-6, Math.min(5, middle - loud[i]))]));
}

function perform(part: Part, score: Buffer): [Float64Array, Float64Array] {
  if (!existsSync(FONT)) throw new Error('music needs: apt-get install -y fluidsynth fluid-soundfont-gm');
  mkdirSync(SCRATCH, { recursive: true });
  const name = `${SCRATCH}/${part.name.replace(/\W/g, '')}`;
  writeFileSync(`${name}.mid`, score);
  execFileSync(
    'fluidsynth',
    [
      '-ni',
      '-q',
      '-R',
      '0',
      '-C',
      '0',
      '-g',
      '0.5',
      '-r',
      `${SR}`,
      '-o',
      'synth.polyphony=512',
      '-O',
      'float',
      '-T',
      'wav',
      '-F',
      `${name}.wav`,
      FONT,
      `${name}.mid`,
    ],
    { stdio: 'ignore' },
  );
  const raw = execFileSync('ffmpeg', ['-v', 'error', '-i', `${name}.wav`, '-f', 'f32le', '-'], { maxBuffer: 1 << 30 });
  const x = new Float32Array(raw.buffer.slice(raw.byteOffset, raw.byteOffset + raw.byteLength));
  const l = new Float64Array(x.length / 2),
    r = new Float64Array(x.length / 2);
  for (let i = 0; i < l.length; i++) {
    l[i] = x[2 * i];
    r[i] = x[2 * i + 1];
  }
  return [l, r];
}
