// Measures finished files and draws them, for work on sounds without hearing them.
import { execFileSync } from 'node:child_process';
import { SR, filter, peak, spectrum } from './synth';

/** What a sound should measure like; every range is [from, to]. */
export type Want = {
  sec: number; // length in seconds
  attack?: [number, number]; // ms from the start to the loudest moment
  fade?: [number, number]; // ms from there until it stays 20 dB lower
  bright?: [number, number]; // centre of its energy in Hz, weighed as the ear does
  low?: [number, number]; // share of energy below 250 Hz
  phone?: [number, number]; // dB that are lost on a small loudspeaker (nothing below 300 Hz)
  flat?: [number, number]; // 0 pure tone .. 1 white noise
  pitch?: [number, number]; // median pitch in Hz
  hits?: [number, number]; // separate strikes heard
  peaks?: [number, number]; // partials that stand out of the spectrum
};
/** lead: ms of silence in front; top: peak in dB; loud: loudest 100 ms in dB; spectrum: [Hz, power as heard]. */
export type Seen = Record<keyof Want, number> & { lead: number; top: number; loud: number; spectrum: [number, number][] };

export function read(file: string, channels = 1): Float64Array {
  const raw = execFileSync('ffmpeg', ['-v', 'error', '-i', file, '-ac', `${channels}`, '-ar', `${SR}`, '-f', 'f32le', '-'], {
    maxBuffer: 1 << 29,
  });
  return Float64Array.from(new Float32Array(raw.buffer.slice(raw.byteOffset, raw.byteOffset + raw.byteLength)));
}

const median = (v: number[]) => (v.length ? [...v].sort((a, b) => a - b)[v.length >> 1] : 0);
const db = (p: number) => 10 * Math.log10(p + 1e-12);

/** Loudness of every 5 ms, smoothed over 10. */
export function envelope(x: Float64Array, step = 0.005): number[] {
  const hop = Math.round(step * SR);
  return Array.from({ length: Math.ceil(x.length / hop) }, (_, k) => {
    let s = 0;
    for (let i = k * hop - hop / 2; i < k * hop + 1.5 * hop; i++) s += (x[i | 0] ?? 0) ** 2;
    return Math.sqrt(s / (2 * hop));
  });
}

/** The ear hears low and very high sounds less (A curve, as power). */
export function ear(f: number): number {
  const q = f * f;
  const a = (148693636 * q * q) / ((q + 424.36) * Math.sqrt((q + 11599.29) * (q + 544496.41)) * (q + 148693636));
  return (a * 1.2589) ** 2;
}

/** Loudness as the ear weighs it (K filter), loudest 100 ms, dB. */
export function loudest(x: Float64Array): number {
  const hi = filter(x, 'high', 1500);
  const k = filter(
    x.map((v, i) => v + 0.58 * hi[i]),
    'high',
    60,
  );
  const n = Math.round(0.1 * SR);
  let sum = 0,
    best = 0;
  for (let i = 0; i < k.length; i++) {
    sum += k[i] ** 2 - (i >= n ? k[i - n] ** 2 : 0);
    best = Math.max(best, sum);
  }
  return db(best / n) - 0.7;
}

function pitchOf(x: Float64Array): number {
  const found: number[] = [];
  const n = 2048,
    top = Math.max(...envelope(x));
  for (let from = 0; from + 2 * n < x.length; from += 1024) {
    const e = Math.sqrt(x.subarray(from, from + n).reduce((s, v) => s + v * v, 0) / n);
    if (e < top * 0.25) continue;
    const score = (lag: number) => {
      let ab = 0,
        aa = 0,
        bb = 0;
      for (let i = from; i < from + n; i++) {
        ab += x[i] * x[i + lag];
        aa += x[i] ** 2;
        bb += x[i + lag] ** 2;
      }
      return ab / Math.sqrt(aa * bb + 1e-12);
    };
    const s: number[] = [];
    for (let lag = 0; lag < 700; lag++) s.push(lag < 30 ? 0 : score(lag));
    const best = Math.max(...s);
    if (best < 0.6) continue;
    const lag = s.findIndex((v, i) => v > best * 0.9 && v >= s[i - 1] && v >= s[i + 1]);
    if (lag > 0) found.push(SR / lag);
  }
  return median(found);
}

export function look(x: Float64Array): Seen {
  const top = peak(x);
  const env = envelope(x);
  const max = Math.max(...env);
  const at = env.indexOf(max);
  const last = env.findLastIndex((v) => v > max * 0.1);
  // mean spectrum and its centre
  const size = 1024;
  const mean = new Float64Array(size / 2);
  for (let from = -size / 2; from < x.length; from += size / 2) spectrum(x, from, size).forEach((v, i) => (mean[i] += v));
  const hz = SR / size;
  let sum = 0,
    weighted = 0,
    all = 0,
    under = 0,
    logs = 0,
    lin = 0,
    bins = 0;
  mean.forEach((p, i) => {
    if (i < 1 || i * hz > 16000) return;
    sum += p * ear(i * hz);
    weighted += p * ear(i * hz) * i * hz;
    all += p;
    if (i * hz < 250) under += p;
    if (i * hz > 200 && i * hz < 8000) {
      logs += Math.log(p + 1e-20);
      lin += p;
      bins++;
    }
  });
  // strikes: sudden rises of energy, weighed over bands so that quiet high ones count
  const rises: number[] = [];
  let before: Float64Array | undefined;
  for (let from = -256; from < x.length; from += 256) {
    const s = spectrum(x, from, 512).map((p) => Math.log10(1 + (3e3 * p) / (top * top)));
    rises.push(before ? s.reduce((a, v, i) => a + Math.max(0, v - before![i]), 0) : s.reduce((a, v) => a + v, 0));
    before = s;
  }
  const floor = 0.22 * Math.max(...rises);
  let hits = 0,
    quiet = 99;
  rises.forEach((v, i) => {
    if (v > floor && v >= (rises[i - 1] ?? 0) && v >= (rises[i + 1] ?? 0) && quiet > 4) {
      hits++;
      quiet = 0;
    } else quiet++;
  });
  // partials: narrow peaks 10 dB over their surroundings
  const fine = 8192;
  const s = spectrum(x, Math.round(at * 0.005 * SR), fine);
  let peaks = 0;
  const strongest = Math.max(...s);
  for (let i = 24; i < 2200; i++) {
    if (s[i] < strongest * 1e-5 || s[i] < s[i - 1] || s[i] < s[i + 1]) continue;
    const around = [...s.subarray(i - 20, i + 21)].sort((a, b) => a - b)[20];
    if (s[i] > around * 10) peaks++;
  }
  return {
    sec: x.length / SR,
    lead: (x.findIndex((v) => Math.abs(v) > top * 0.01) / SR) * 1000,
    top: 20 * Math.log10(top),
    attack: at * 5,
    fade: (last - at) * 5,
    bright: weighted / sum,
    low: under / all,
    flat: Math.exp(logs / bins) / (lin / bins),
    spectrum: [...mean].map((p, i): [number, number] => [i * hz, p * ear(i * hz)]),
    pitch: pitchOf(x),
    hits,
    peaks,
    loud: loudest(x),
    phone: loudest(x) - loudest(filter(filter(x, 'high', 300, 0.54), 'high', 300, 1.31)),
  };
}

/** The targets that a sound misses. */
export function misses(seen: Seen, want: Want): (keyof Want)[] {
  const bad: (keyof Want)[] = [];
  for (const [k, v] of Object.entries({ phone: [-3, 9], ...want }) as [keyof Want, number | [number, number]][]) {
    const [lo, hi] = Array.isArray(v) ? v : [v - 0.03, v + 0.03];
    if (seen[k] < lo || seen[k] > hi) bad.push(k);
  }
  return bad;
}

// ---------------------------------------------------------------- pictures

type Picture = { w: number; h: number; rgb: Uint8Array };
export const picture = (w: number, h: number): Picture => ({ w, h, rgb: new Uint8Array(w * h * 3) });
export function dot(p: Picture, x: number, y: number, c: number[]): void {
  if (x >= 0 && y >= 0 && x < p.w && y < p.h) p.rgb.set(c, ((y | 0) * p.w + (x | 0)) * 3);
}
const heat = (v: number): number[] =>
  [0, 1, 2].map(
    (i) =>
      255 *
      Math.min(
        1,
        Math.max(0, v * 3 - [0.6, 1.3, 0][i] - (i === 2 ? Math.max(0, v * 5.2 - 1.6) * 0.9 : 0) + (i === 2 && v > 0.85 ? 3 : 0)),
      ),
  );

/** Spectrogram with pitch upwards (50 Hz to 16 kHz, lines at 100, 1000, 10000 Hz; a line every 100 ms), outline below. */
export function spectrogram(p: Picture, x0: number, y0: number, w: number, h: number, x: Float64Array): void {
  const top = peak(x) || 1,
    low = 50,
    high = 16000;
  const sizes = [4096, 2048, 1024, 512];
  for (let c = 0; c < w; c++) {
    const mid = Math.round((c / w) * x.length);
    const s = sizes.map((n) => spectrum(x, mid - n / 2, n));
    for (let r = 0; r < h - 40; r++) {
      const f = low * (high / low) ** (1 - r / (h - 40));
      const k = f < 200 ? 0 : f < 600 ? 1 : f < 2000 ? 2 : 3;
      const n = sizes[k],
        bin = (f / SR) * n;
      const v = s[k][bin | 0] * (1 - (bin % 1)) + s[k][(bin | 0) + 1] * (bin % 1);
      dot(p, x0 + c, y0 + r, heat((db(v / (n * n * top * top)) + 82) / 70));
    }
    let a = 0;
    for (let i = mid; i < mid + x.length / w; i++) a = Math.max(a, Math.abs(x[i | 0] ?? 0) / top);
    for (let r = -a * 18; r <= a * 18; r++) dot(p, x0 + c, y0 + h - 20 + r, [200, 220, 200]);
  }
  for (const f of [100, 1000, 10000])
    for (let c = 0; c < w; c += 4)
      dot(p, x0 + c, y0 + (1 - Math.log(f / low) / Math.log(high / low)) * (h - 40), [120, 120, 120]);
  const tick = x.length / SR > 5 ? 10 : 0.1;
  for (let t = tick; t < x.length / SR; t += tick)
    for (let r = 0; r < h - 40; r += 6) dot(p, x0 + ((t * SR) / x.length) * w, y0 + r, [90, 90, 90]);
}

/** Writes a picture, with labels [x, y, text]. */
export function save(p: Picture, file: string, labels: [number, number, string][] = []): void {
  const text = labels.map(
    ([x, y, t]) => `drawtext=text='${t}':x=${x | 0}:y=${y | 0}:fontsize=13:fontcolor=white:box=1:boxcolor=black@0.5`,
  );
  execFileSync(
    'ffmpeg',
    [
      '-y',
      '-v',
      'error',
      '-f',
      'rawvideo',
      '-pix_fmt',
      'rgb24',
      '-s',
      `${p.w}x${p.h}`,
      '-i',
      '-',
      '-frames:v',
      '1',
      '-vf',
      text.join(',') || 'null',
      file,
    ],
    { input: p.rgb },
  );
}

/** All given sounds as one sheet of spectrograms. */
export function sheet(file: string, sounds: [string, Float64Array][], across = 4, w = 380, h = 260): void {
  const p = picture(across * (w + 6), Math.ceil(sounds.length / across) * (h + 6));
  const spot = (i: number) => [(i % across) * (w + 6), Math.floor(i / across) * (h + 6)];
  sounds.forEach(([, x], i) => spectrogram(p, spot(i)[0], spot(i)[1], w, h, x));
  save(
    p,
    file,
    sounds.map(([n], i) => [spot(i)[0] + 4, spot(i)[1] + 3, n]),
  );
}
