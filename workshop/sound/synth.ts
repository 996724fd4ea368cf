// Small functions that make and shape sound. Everything is mono, 44.1 kHz, and repeatable from a seed.
// A sound is built the way it arises: something strikes, blows or rubs (source), something rings (ring, voice),
// something stands around it (room), and layers are put together with mix().

export const SR = 44100;
export type Sound = Float64Array;
/** A number, or a number that changes with time (seconds from the start of the sound). */
export type Curve = number | ((t: number) => number);
export type Random = () => number;
/** One way a body can vibrate: frequency in Hz, time in seconds to fade by 60 dB, strength. */
export type Mode = { f: number; t60: number; a: number };
/** [starts at second, strength, sound] */
export type Layer = [number, number, Sound];

const TAU = Math.PI * 2;
const at = (c: Curve, t: number) => (typeof c === 'number' ? c : c(t));
export const clamp = (x: number, lo: number, hi: number) => Math.min(hi, Math.max(lo, x));

// ---------------------------------------------------------------- chance and curves

export function random(seed: number): Random {
  let s = seed >>> 0;
  return () => {
    s = (s + 0x6d2b79f5) >>> 0;
    let t = Math.imul(s ^ (s >>> 15), 1 | s);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}
export const between = (r: Random, lo: number, hi: number) => lo + (hi - lo) * r();
export const gauss = (r: Random) => Math.sqrt(-2 * Math.log(1 - r())) * Math.cos(TAU * r());

/** Straight lines through [second, value] points. */
export function line(...p: [number, number][]): (t: number) => number {
  return (t) => {
    if (t <= p[0][0]) return p[0][1];
    for (let i = 1; i < p.length; i++) {
      if (t < p[i][0]) {
        const k = (t - p[i - 1][0]) / (p[i][0] - p[i - 1][0]);
        return p[i - 1][1] + k * (p[i][1] - p[i - 1][1]);
      }
    }
    return p[p.length - 1][1];
  };
}
/** The same for pitches: equal steps in time are equal intervals. */
export function glide(...p: [number, number][]): (t: number) => number {
  const l = line(...p.map(([t, v]): [number, number] => [t, Math.log(v)]));
  return (t) => Math.exp(l(t));
}
/** Fades by 60 dB in t60 seconds. */
export const decay = (t60: number) => (t: number) => Math.exp((-6.91 * t) / t60);
/** Wanders smoothly between -1 and 1, about `hz` turns a second. */
export function wander(r: Random, hz: number): (t: number) => number {
  const v = Array.from({ length: 512 }, () => r() * 2 - 1);
  return (t) => {
    const x = t * hz * 2;
    const i = Math.floor(x);
    const k = (1 - Math.cos((x - i) * Math.PI)) / 2;
    return v[i & 511] * (1 - k) + v[(i + 1) & 511] * k;
  };
}

// ---------------------------------------------------------------- sources

export const silence = (sec: number): Sound => new Float64Array(Math.max(1, Math.round(sec * SR)));

export function noise(sec: number, r: Random): Sound {
  return silence(sec).map(() => r() * 2 - 1);
}

/** The push of one body on another while they touch. Hard things touch briefly (iron 0.1 ms, wood 0.7, flesh 8). */
export function strike(ms: number): Sound {
  const n = Math.max(1, Math.round((ms / 1000) * SR));
  const x = new Float64Array(n);
  let sum = 0;
  for (let i = 0; i < n; i++) sum += x[i] = Math.sin((Math.PI * (i + 0.5)) / n) ** 1.5;
  return x.map((v) => v / sum);
}

/** A train of pushes, `rate` a second, each as long as `ms`; unsteady by `jitter` (0..1). Ratchets, stick and slip. */
export function pushes(sec: number, r: Random, rate: Curve, jitter: number, ms: number, level: Curve = 1): Sound {
  const out = silence(sec);
  const push = strike(ms);
  for (let t = 0; t < sec;) {
    const g = at(level, t) * (1 - jitter * r());
    const i0 = Math.round(t * SR);
    for (let i = 0; i < push.length && i0 + i < out.length; i++) out[i0 + i] += push[i] * g;
    t += (1 + jitter * (r() - 0.5) * 1.6) / at(rate, t);
  }
  return out;
}

/** Many tiny bursts of noise: cloth, grit, fibres. Rate in bursts a second, f in Hz and ms as [from, to]. */
export function grains(
  sec: number,
  r: Random,
  o: { rate: Curve; f: [number, number]; ms: [number, number]; level?: Curve; q?: number },
): Sound {
  const out = silence(sec + 0.05);
  for (let t = 0; t < sec; t += -Math.log(1 - r()) / Math.max(1, at(o.rate, t))) {
    const f = o.f[0] * (o.f[1] / o.f[0]) ** r();
    const len = between(r, o.ms[0], o.ms[1]) / 1000;
    const g = at(o.level ?? 1, t) * 10 ** (-r() * 0.9);
    const burst = shape(filter(noise(len, r), 'band', f, o.q ?? 1.2), (u) => Math.sin((Math.PI * u) / len) ** 2 * g);
    add(out, burst, Math.round(t * SR), 1);
  }
  return out;
}

/** Harmonic tone without aliasing; `tilt` is how harmonics change per octave in dB (-6: each octave half as strong), pitch and tilt may move. */
export function tone(sec: number, f0: Curve, tilt: Curve, top = 9000): Sound {
  const out = silence(sec);
  let phase = 0;
  for (let i = 0; i < out.length; i++) {
    const t = i / SR;
    const f = at(f0, t);
    phase += f / SR;
    phase -= Math.floor(phase);
    const k = at(tilt, t) / 6.0206;
    // all harmonics by turning one pointer: a single sine and cosine a sample
    const c = Math.cos(TAU * phase),
      s = Math.sin(TAU * phase);
    let re = c,
      im = s,
      sum = 0;
    const n = Math.min(90, Math.floor(top / f));
    for (let h = 1; h <= n; h++) {
      const edge = clamp((top / f - h) / 2, 0, 1);
      sum += edge * Math.pow(h, k) * re;
      const x = re * c - im * s;
      im = re * s + im * c;
      re = x;
    }
    out[i] = sum;
  }
  return out;
}

// ---------------------------------------------------------------- shaping

export const shape = (x: Sound, level: Curve): Sound => x.map((v, i) => v * at(level, i / SR));
export const gain = (x: Sound, g: number): Sound => x.map((v) => v * g);
export const cut = (x: Sound, sec: number): Sound => x.slice(0, Math.round(sec * SR));

/** Bounds a sound softly; the more drive, the denser it gets. Keeps its peak near 1. */
export function press(x: Sound, drive: number): Sound {
  const top = peak(x) || 1;
  const k = Math.tanh(drive);
  return x.map((v) => Math.tanh((v / top) * drive) / k);
}

/** A filter whose frequency may move while it works (state variable, so it stays calm). */
export function filter(x: Sound, type: 'low' | 'high' | 'band', freq: Curve, q: Curve = Math.SQRT1_2): Sound {
  const out = new Float64Array(x.length);
  let a = 0,
    b = 0,
    g = 0,
    k = 0,
    d = 0;
  const still = typeof freq === 'number' && typeof q === 'number';
  for (let i = 0; i < x.length; i++) {
    if (i === 0 || (!still && i % 8 === 0)) {
      g = Math.tan((Math.PI * clamp(at(freq, i / SR), 15, SR * 0.45)) / SR);
      k = 1 / at(q, i / SR);
      d = 1 / (1 + g * (g + k));
    }
    const v1 = (a + g * (x[i] - b)) * d;
    const v2 = b + g * v1;
    a = 2 * v1 - a;
    b = 2 * v2 - b;
    out[i] = type === 'low' ? v2 : type === 'band' ? v1 * k : x[i] - k * v1 - v2;
  }
  return out;
}

/** Lets a body ring: every mode is a resonator that the source pushes. */
export function ring(source: Sound, modes: Mode[], sec: number): Sound {
  const n = Math.round(sec * SR);
  const out = new Float64Array(n);
  for (const m of modes) {
    if (m.f > SR * 0.44 || m.f < 15) continue;
    const w = (TAU * m.f) / SR;
    const r = Math.exp(-6.91 / (m.t60 * SR));
    const b1 = 2 * r * Math.cos(w),
      b2 = -r * r,
      g = m.a * Math.sin(w);
    let y1 = 0,
      y2 = 0;
    for (let i = 0; i < n; i++) {
      const y = (i < source.length ? g * source[i] : 0) + b1 * y1 + b2 * y2;
      out[i] += y;
      y2 = y1;
      y1 = y;
    }
  }
  return out;
}

// ---------------------------------------------------------------- bodies

/** Frequencies of a free bar (shaft, beam). */
export const bar = (low: number) => [1, 2.756, 5.404, 8.933, 13.34, 18.64, 24.8].map((k) => k * low);
/** Frequencies of a plate with sides 1 : aspect. */
export function plate(low: number, aspect: number, count = 24): number[] {
  const f: number[] = [];
  for (let m = 1; m < 9; m++) for (let n = 1; n < 9; n++) f.push((low * (m * m + (n * n) / aspect ** 2)) / (1 + 1 / aspect ** 2));
  return f.sort((a, b) => a - b).slice(0, count);
}
/** Frequencies of a blade held by the hilt: bending goes with the square of the number, twisting straight. */
export function blade(low: number): number[] {
  const bend = Array.from({ length: 14 }, (_, n) => low * ((n + 4.5) / 4.5) ** 2);
  const twist = Array.from({ length: 7 }, (_, n) => low * 1.27 * (2 * n + 1));
  return [...bend, ...twist];
}

/** Turns frequencies into modes of a material. `q`: inner quality (wood 15..60, iron 500..2000, bronze 3000);
 *  `hold`: seconds in which grip, lacing or ground would damp it; `tilt`: dB an octave over the lowest mode. */
export function body(
  r: Random,
  freqs: number[],
  o: { q: number; hold: number; tilt?: number; spread?: number; twins?: boolean },
): Mode[] {
  const low = Math.min(...freqs);
  return freqs.flatMap((f0) => {
    const f = f0 * (1 + gauss(r) * (o.spread ?? 0.02));
    const a = between(r, 0.35, 1) * 10 ** (((o.tilt ?? 0) * Math.log2(Math.max(1, f / low))) / 20) * (r() < 0.5 ? -1 : 1);
    const t60 = between(r, 0.75, 1.25) / (1 / o.hold + f / (2.2 * o.q));
    const m = { f, t60, a };
    // nearly equal pairs make the slow beating of real metal
    return o.twins ? [m, { f: f * (1 + between(r, 0.001, 0.005)), t60: t60 * 0.9, a: a * 0.6 }] : [m];
  });
}

/** Air torn by something that swings past. speed: metres a second over time; thick: metres. */
export function swish(sec: number, r: Random, o: { speed: Curve; thick: number; q?: number; parts?: number }): Sound {
  const parts = o.parts ?? 4;
  const out = silence(sec);
  for (let p = 0; p < parts; p++) {
    const reach = 1 - (p / parts) * 0.6; // parts nearer to the hand are slower
    const flow = wander(r, 35);
    const f = (t: number) => ((0.2 * at(o.speed, t) * reach) / o.thick) * (1 + 0.12 * flow(t));
    const raw = noise(sec, r);
    const air = mix(
      [0, 1, filter(filter(raw, 'band', f, o.q ?? 1.6), 'band', f, 0.7)],
      [0, 0.08, filter(raw, 'band', (t) => 2.6 * f(t), 0.35)],
    ); // and a little hiss
    // sound pressure of torn air grows with the third power of speed
    add(
      out,
      shape(air, (t) => ((at(o.speed, t) * reach) / 30) ** 3),
      0,
      1,
    );
  }
  return out;
}

/** Human or animal voice: a tone with breath, sent through the hollows of throat and mouth.
 *  formants: [Hz, width in Hz]; effort: dB an octave (-12 soft, -3 shouted); rough: 0..1. */
export function voice(
  sec: number,
  r: Random,
  o: {
    pitch: Curve;
    formants: [Curve, number][];
    effort?: Curve;
    breath?: Curve;
    rough?: Curve;
    level?: Curve;
    top?: number;
  },
): Sound {
  const slow = wander(r, 5),
    fast = wander(r, 38),
    creak = wander(r, 70);
  const f0 = (t: number) => at(o.pitch, t) * (1 + 0.012 * slow(t) + 0.05 * at(o.rough ?? 0, t) * fast(t));
  let x = tone(sec, f0, o.effort ?? -6, o.top ?? 8000);
  let half = 0;
  const air = noise(sec, r);
  x = x.map((v, i) => {
    const t = i / SR;
    half += f0(t) / 2 / SR;
    const k = at(o.rough ?? 0, t);
    const uneven = 1 - 0.45 * k * (1 + Math.sin(TAU * half)) - 0.35 * k * creak(t);
    const pulse = 0.45 + 0.55 * Math.max(0, Math.cos(TAU * half * 2)); // breath comes in puffs
    return v * uneven + air[i] * at(o.breath ?? 0.1, t) * 2.2 * pulse;
  });
  for (const [f, width] of o.formants) {
    let y1 = 0,
      y2 = 0,
      a = 0,
      b = 0,
      c = 0;
    x = x.map((v, i) => {
      if (i % 16 === 0) {
        c = -Math.exp((-TAU * width) / SR);
        b = 2 * Math.exp((-Math.PI * width) / SR) * Math.cos((TAU * at(f, i / SR)) / SR);
        a = 1 - b - c;
      }
      const y = a * v + b * y1 + c * y2;
      y2 = y1;
      return (y1 = y);
    });
  }
  return shape(radiate(x, 0.94), o.level ?? 1);
}

/** A gong: hundreds of modes; the high ones wake up later, fed by the low ones, and the pitch settles. */
export function gong(sec: number, r: Random, o: { low: number; t60: number; bloom: number; sag: number; count?: number }): Sound {
  const out = silence(sec);
  const n = o.count ?? 130;
  for (let k = 0; k < n; k++) {
    const f = k === 0 ? o.low : o.low * (1 + 0.72 * k ** 0.93 * between(r, 0.97, 1.03));
    if (f > 11000) continue;
    const x = f / o.low;
    const a = (k === 0 ? 0.8 : between(r, 0.25, 1)) * Math.min(1, (x / 3) ** 0.6) * Math.max(1, x / 5) ** -0.5;
    const wake = 0.0015 + o.bloom * (1 - 1 / x) * between(r, 0.6, 1.4) * Math.min(1, x / 8);
    const fade = (o.t60 * between(r, 0.7, 1.2)) / x ** 0.42;
    let phase = r() * TAU;
    for (let i = 0; i < out.length; i++) {
      const t = i / SR;
      phase += (TAU * f * (1 + o.sag * Math.exp(-t / 0.18))) / SR;
      out[i] += a * (1 - Math.exp(-t / wake)) * Math.exp((-6.91 * t) / fade) * Math.sin(phase);
    }
  }
  return out;
}

/** A blown horn: breath pushes lips open, the wave in the tube closes them. Waveguide with a lip valve.
 *  Pitch in Hz (the tube follows it), breath 0..1, brass: how much loud waves steepen on their way. */
export function horn(sec: number, r: Random, o: { pitch: Curve; breath: Curve; brass?: number }): Sound {
  const out = silence(sec);
  const size = 4096;
  const tube = new Float64Array(size);
  const air = filter(noise(sec, r), 'low', 1200);
  let lip = 0,
    speed = 0,
    bell = 0,
    w = 0;
  for (let i = 0; i < out.length; i++) {
    const t = i / SR;
    const f = at(o.pitch, t) * 0.935; // lips pull the note above the tube's own
    const back = SR / f - 1.6; // there and back again, less the delay of the bell filter
    const pos = w - back + size * 2;
    const j = Math.floor(pos),
      k = pos - j;
    const wave = tube[j % size] * (1 - k) + tube[(j + 1) % size] * k;
    // what comes back from the bell is dull: the high part has left
    bell += 0.42 * (wave - bell);
    const inside = bell * 0.93;
    const mouth = at(o.breath, t) * (1 + 0.03 * air[i]);
    const push = mouth - inside;
    // lips: a weight on a spring near the pitch, pushed by the difference of pressure
    const own = TAU * f * 0.98;
    speed += (own * own * (push * 0.9 - lip) - speed * own * 0.35) / SR;
    lip += speed / SR;
    const open = clamp(lip, 0, 1.4);
    const flow = open * Math.sign(push) * Math.sqrt(Math.abs(push));
    tube[w % size] = clamp(inside + flow * 0.55 - mouth * 0.3, -1.6, 1.6);
    out[i] = (wave - bell * 0.6) * at(o.breath, t) ** 1.3;
    w = (w + 1) % size;
  }
  return radiate(filter(steepen(filter(out, 'high', 60), o.brass ?? 0), 'low', 4500), 0.97);
}

/** What leaves an opening: the higher the better (amount near 1: 6 dB an octave). */
export function radiate(x: Sound, amount: number): Sound {
  return x.map((v, i) => v - (i ? amount * x[i - 1] : 0));
}

/** Loud waves run ahead of soft ones and grow steep: the blare of a horn blown hard. */
export function steepen(x: Sound, amount: number): Sound {
  if (!amount) return x;
  const top = peak(x) || 1;
  return x.map((v, i) => {
    const p = clamp(i - 40 + (v / top) * amount, 0, x.length - 2);
    const j = Math.floor(p);
    return x[j] * (1 - (p - j)) + x[j + 1] * (p - j);
  });
}

// ---------------------------------------------------------------- room, layers, finish

function fft(re: Float64Array, im: Float64Array): void {
  const n = re.length;
  for (let i = 1, j = 0; i < n; i++) {
    let bit = n >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i < j) {
      [re[i], re[j]] = [re[j], re[i]];
      [im[i], im[j]] = [im[j], im[i]];
    }
  }
  for (let len = 2; len <= n; len <<= 1) {
    const half = len >> 1;
    for (let k = 0; k < half; k++) {
      const c = Math.cos((-TAU * k) / len),
        s = Math.sin((-TAU * k) / len);
      for (let i = k; i < n; i += len) {
        const j = i + half;
        const xr = re[j] * c - im[j] * s,
          xi = re[j] * s + im[j] * c;
        re[j] = re[i] - xr;
        im[j] = im[i] - xi;
        re[i] += xr;
        im[i] += xi;
      }
    }
  }
}
/** Power spectrum of a piece of sound (length a power of two), with a smooth window. */
export function spectrum(x: ArrayLike<number>, from: number, size: number): Float64Array {
  const re = new Float64Array(size),
    im = new Float64Array(size);
  for (let i = 0; i < size; i++) re[i] = (x[from + i] ?? 0) * (0.5 - 0.5 * Math.cos((TAU * i) / size));
  fft(re, im);
  return re.slice(0, size / 2).map((v, i) => v * v + im[i] * im[i]);
}
export function convolve(x: Sound, h: Sound): Sound {
  const n = 2 ** Math.ceil(Math.log2(x.length + h.length));
  const ar = new Float64Array(n),
    ai = new Float64Array(n);
  ar.set(x);
  ai.set(h); // both at once: one as the real, one as the imaginary part
  fft(ar, ai);
  const pr = new Float64Array(n),
    pi = new Float64Array(n);
  for (let k = 0; k < n; k++) {
    const m = (n - k) % n;
    const xr = (ar[k] + ar[m]) / 2,
      xi = (ai[k] - ai[m]) / 2;
    const hr = (ai[k] + ai[m]) / 2,
      hi = (ar[m] - ar[k]) / 2;
    pr[k] = xr * hr - xi * hi;
    pi[k] = -(xr * hi + xi * hr); // turned around, so that the same transform leads back
  }
  fft(pr, pi);
  return pr.slice(0, x.length + h.length).map((v) => v / n);
}

/** The answer of a place to a clap: a few early echoes, then a tail that grows dull. Its energy is 1. */
export function space(r: Random, o: { sec: number; dark?: number; early?: number }): Sound {
  let h = shape(noise(o.sec * 1.1, r), (t) => decay(o.sec)(t) * clamp(t / 0.02, 0, 1));
  h = filter(h, 'low', (t) => (o.dark ?? 4500) * (0.25 + 0.75 * decay(o.sec)(t)));
  const size = Math.sqrt(h.reduce((s, v) => s + v * v, 0));
  const out = gain(h, 1 / size);
  for (let k = 0; k < (o.early ?? 7); k++) {
    const t = 0.006 + 0.045 * r();
    const i = Math.round(t * SR);
    if (i < out.length) out[i] += (r() < 0.5 ? -1 : 1) * 0.4 * (1 - t / 0.07);
  }
  return filter(out, 'high', 120);
}
/** Puts a sound into a place. wet: share of the echo. The tail may be cut short to keep an effect brief. */
export function room(x: Sound, r: Random, o: { sec: number; wet: number; dark?: number }): Sound {
  return mix([0, 1, x], [0, o.wet, convolve(x, space(r, o))]);
}

export function add(into: Sound, x: Sound, from: number, g: number): void {
  const n = Math.min(x.length, into.length - from);
  for (let i = Math.max(0, -from); i < n; i++) into[from + i] += x[i] * g;
}
export function mix(...layers: Layer[]): Sound {
  const out = new Float64Array(Math.max(...layers.map(([t, , x]) => Math.round(t * SR) + x.length)));
  for (const [t, g, x] of layers) add(out, x, Math.round(t * SR), g);
  return out;
}
export function peak(x: ArrayLike<number>): number {
  let m = 0;
  for (let i = 0; i < x.length; i++) m = Math.max(m, Math.abs(x[i]));
  return m;
}
/** Scales a layer to peak 1, so that the strengths given to mix() mean what they say. */
export const unit = (x: Sound): Sound => gain(x, 1 / (peak(x) || 1));

/** Last step of every effect: no rumble, no silence in front, exact length, soft end, peak 1. */
export function finish(x: Sound, sec: number, fade = 0.25): Sound {
  const y = filter(x, 'high', 35);
  const loud = peak(y) * 0.012;
  let start = y.findIndex((v) => Math.abs(v) > loud);
  start = Math.max(0, start - 8);
  const out = silence(sec);
  out.set(y.subarray(start, Math.min(y.length, start + out.length)));
  const f = Math.min(sec * fade, 0.5);
  return unit(shape(out, (t) => Math.min(1, t / 0.0004) * Math.sin((Math.PI / 2) * clamp((sec - t) / f, 0, 1)) ** 2));
}
