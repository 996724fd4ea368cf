/*
 * Mixes hex colours by way of OKLab and builds the shading ramps that turn a brightness into a
 * colour. A hex string is decoded to linear light and then to lab, blended there, and brought back
 * to bytes. Ramps are kept once made, so asking again for the same colours costs only a lookup.
 */
import { clamp, lerp } from './numbers';

// Colours are mixed in OKLab, so that pigments stay clean.

type Triple = [number, number, number];
const linear = (c: number) => (c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4);
const gamma = (c: number) => (c <= 0.0031308 ? 12.92 * c : 1.055 * c ** (1 / 2.4) - 0.055);

/**
 * Expects # and six digits. A colour that has been through alpha carries eight and would be
 * misread.
 */
export function lab(hex: string): Triple {
  const n = parseInt(hex.slice(1), 16);
  const r = linear((n >> 16) / 255);
  const g = linear(((n >> 8) & 255) / 255);
  const b = linear((n & 255) / 255);
  const l = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b);
  const m = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b);
  const s = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b);
  return [
    0.2104542553 * l + 0.793617785 * m - 0.0040720468 * s,
    1.9779984951 * l - 2.428592205 * m + 0.4505937099 * s,
    0.0259040371 * l + 0.7827717662 * m - 0.808675766 * s,
  ];
}

export function rgb([L, a, b]: Triple): Triple {
  const l = (L + 0.3963377774 * a + 0.2158037573 * b) ** 3;
  const m = (L - 0.1055613458 * a - 0.0638541728 * b) ** 3;
  const s = (L - 0.0894841775 * a - 1.291485548 * b) ** 3;
  // The inner clamp pulls in colours the screen cannot show, and the outer one guards the byte
  // range.
  const byte = (c: number) => Math.round(255 * clamp(gamma(clamp(c))));
  return [
    byte(4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s),
    byte(-1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s),
    byte(-0.0041960863 * l - 0.7034186147 * m + 1.707614701 * s),
  ];
}

const mixLab = (a: Triple, b: Triple, t: number): Triple => [lerp(a[0], b[0], t), lerp(a[1], b[1], t), lerp(a[2], b[2], t)];
const hexOf = (channels: Triple) => '#' + channels.map((v) => v.toString(16).padStart(2, '0')).join('');

export const mix = (a: string, b: string, t: number): string => hexOf(rgb(mixLab(lab(a), lab(b), t)));
/**
 * Appends the opacity as two digits: 0.5 becomes 128, written 80.
 */
export const alpha = (hex: string, a: number): string =>
  hex +
  Math.round(clamp(a) * 255)
    .toString(16)
    .padStart(2, '0');

/** The pigments. Everything on screen is mixed from these. */
export const C = {
  ink: '#1b1716',
  soot: '#37302d',
  ash: '#77706a',
  bone: '#eadfc6',
  silk: '#d8c7a0',
  hemp: '#b39c74',
  cinnabar: '#b23a26',
  rust: '#7d3a22',
  ochre: '#c58f3c',
  earth: '#7f5d3c',
  leather: '#7b4a2a',
  lacquer: '#35140f',
  malachite: '#4c8468',
  moss: '#6a7a42',
  pine: '#2f4f43',
  azurite: '#35618c',
  indigo: '#2a3850',
  plum: '#5d3247',
  bronze: '#9c7139',
  gold: '#d8a945',
  iron: '#6d7378',
  steel: '#9aa1a3',
  wood: '#8a5f38',
  skin: '#d29f73',
  skinPale: '#dcb48c',
  skinDark: '#b07c50',
  skinDead: '#8f9a80',
};

/** 256 steps of three bytes, from the deepest shade (0) over the pigment (0.5) to the brightest light (1). */
export type Ramp = Uint8Array;
/**
 * Callers with the same key share one array, so writing into a ramp would change it for all of
 * them.
 */
const ramps = new Map<string, Ramp>();

export function ramp(hex: string, shade?: string, light?: string): Ramp {
  const key = `${hex}${shade}${light}`;
  const known = ramps.get(key);
  if (known) return known;
  const base = lab(hex);
  // Without a shade or light of its own, a pigment is drawn towards a dark violet and a warm
  // cream.
  const dark = shade ? lab(shade) : mixLab(base, lab('#2a1a2c'), 0.56);
  const lit = light ? lab(light) : mixLab(base, lab('#fff0cc'), 0.42);
  // Five stops at 0, 0.25, 0.5, 0.75 and 1, with the pigment itself in the middle.
  const stops = [mixLab(dark, lab(C.ink), 0.72), dark, base, lit, mixLab(lit, lab('#fff8e6'), 0.6)];
  const made = new Uint8Array(256 * 3);
  for (let i = 0; i < 256; i++) {
    const t = (i / 255) * 4;
    // At i 255 t is exactly 4; the limit of 3 keeps k + 1 inside the stops, and t - k then gives
    // the last stop in full.
    const k = Math.min(3, t | 0);
    made.set(rgb(mixLab(stops[k], stops[k + 1], t - k)), i * 3);
  }
  ramps.set(key, made);
  return made;
}

/** Where the colour for a value between 0 and 1 begins in a ramp. */
export const rampIndex = (value: number): number => clamp((value * 255) | 0, 0, 255) * 3;
/**
 * A value of 0.5 becomes step 127, whose three bytes start at 381.
 */
export const rampHex = (colours: Ramp, value: number): string => {
  const i = rampIndex(value);
  return hexOf([colours[i], colours[i + 1], colours[i + 2]]);
};

/**
 * Hair shades towards ink and lights towards bone instead of the default violet and cream.
 */
export const hairRamp = (hex: string): Ramp => ramp(hex, mix(hex, C.ink, 0.62), mix(hex, C.bone, 0.34));
