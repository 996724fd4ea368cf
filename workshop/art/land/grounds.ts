import { C, NOISE, alpha, clamp, lerp, mix, ramp, rampIndex, tex, type Painting } from '../kit';

/*
 * Natural ground. The game rasters it small and without a filter, mirrored side by side: so nothing here is finer than about 24 units,
 * nothing stands out, and the mean colour is exact. Grain belongs to the decorations.
 */

/** Everything is painted over the whole page, whatever its measures. */
interface Dabs {
  count: number;
  length: number;
  width: number;
  /** The direction, and how far a dab may turn from it to either side. Laid mirrored, a common slant would show as diamonds. */
  angle?: number;
  spread: number;
  /** How far a dab may differ from the colour it falls on. */
  vary: number;
  /** Colours that some dabs lean to. */
  hues?: string[];
  lean?: number;
}

const soft = (x: number, y: number, scale = 1): number => tex(NOISE.soft, x * scale, y * scale);

/** Two near pigments that flow into each other; `across` and `down` stretch the clouds. */
export function wash(page: Painting, hex: string, other: string, across: number, down: number, depth = 0.04): void {
  const { width, height } = page.c;
  const [shiftX, shiftY] = [page.rnd() * 500, page.rnd() * 500];
  const [one, two] = [ramp(hex), ramp(other)];
  const image = page.g.createImageData(width, height);
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const [u, v] = [(x / 2) * across + shiftX, (y / 2) * down + shiftY];
      const k = rampIndex(0.5 + soft(u, v, 1.6) * depth);
      const share = clamp(0.5 + soft(u + 300, v) * 0.9);
      const i = (y * width + x) * 4;
      for (let c = 0; c < 3; c++) image.data[i + c] = lerp(one[k + c], two[k + c], share);
      image.data[i + 3] = 255;
    }
  page.g.putImageData(image, 0, 0);
}

/** A soft stroke, tapered at both ends. */
function dab(page: Painting, x: number, y: number, angle: number, length: number, width: number, fill: string, bend = 0): void {
  const { g } = page;
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const at = (u: number, v: number): [number, number] => [x + cos * u - sin * v, y + sin * u + cos * v];
  const half = length / 2;
  g.fillStyle = fill;
  g.beginPath();
  g.moveTo(...at(-half, 0));
  g.quadraticCurveTo(...at(0, bend - width), ...at(half, 0));
  g.quadraticCurveTo(...at(0, bend + width), ...at(-half, 0));
  g.fill();
}

/** Strokes in the colour they fall on, a little lighter or darker: turns clouds of colour into brushwork. */
export function dabs(page: Painting, { count, length, width, angle = 0, spread, vary, hues = [], lean = 0.25 }: Dabs): void {
  const { width: w, height: h } = page.c;
  const pixels = page.g.getImageData(0, 0, w, h).data;
  for (let i = 0; i < count; i++) {
    const [x, y] = [page.rnd() * page.w, page.rnd() * page.h];
    const at = (Math.min(h - 1, (y * 2) | 0) * w + Math.min(w - 1, (x * 2) | 0)) * 4;
    const light = 1 + (page.rnd() - 0.5) * 2 * vary;
    const channels = [0, 1, 2].map((c) => clamp(pixels[at + c] * light, 0, 255) | 0);
    const hue = hues.length && page.rnd() < 0.5 ? hues[Math.floor(page.rnd() * hues.length)] : undefined;
    const hex = `#${channels.map((c) => c.toString(16).padStart(2, '0')).join('')}`;
    const size = 0.6 + page.rnd() * 0.8;
    const way = angle + (page.rnd() - 0.5) * 2 * spread;
    const bend = (page.rnd() - 0.5) * width;
    dab(page, x, y, way, length * size, width * size, alpha(hue ? mix(hex, hue, lean) : hex, 0.5), bend);
  }
}

/** Softens everything and brings the mean colour to exactly this one. */
export function settle(page: Painting, hex: string, blur = 5): void {
  const { g, c } = page;
  const { width, height } = c;
  if (blur) {
    g.save();
    g.resetTransform();
    g.filter = `blur(${blur}px)`;
    g.drawImage(c, 0, 0);
    g.restore();
  }
  const image = g.getImageData(0, 0, width, height);
  const { data } = image;
  const target = [1, 3, 5].map((from) => parseInt(hex.slice(from, from + 2), 16));
  for (let channel = 0; channel < 3; channel++) {
    let sum = 0;
    for (let i = channel; i < data.length; i += 4) sum += data[i];
    const mean = sum / (width * height);
    for (let i = channel; i < data.length; i += 4) data[i] = target[channel] + data[i] - mean;
  }
  for (let i = 3; i < data.length; i += 4) data[i] = 255;
  g.putImageData(image, 0, 0);
}

/** Paints one of the four variants of a ground. */
export type NaturalGround = (page: Painting, hex: string, variant: number) => void;

/** Grass: broad tufts over softer ones. */
export const grass: NaturalGround = (page, hex, variant) => {
  const tall = [1, 0.8, 1.2, 0.9][variant];
  const blades = { angle: -1.57, spread: 0.75, hues: ['#98964f', '#34572c', '#6a7a42'] };
  wash(page, hex, mix(hex, '#7d8440', 0.26), 1.4, 1.6);
  dabs(page, { ...blades, count: 420, length: 110 * tall, width: 34, vary: 0.06, lean: 0.14 });
  dabs(page, { ...blades, count: 900, length: 70 * tall, width: 17, vary: 0.13, lean: 0.2 });
  settle(page, hex);
};

/** Floor of a wood: leaves of many years in soft heaps. */
export const litter: NaturalGround = (page, hex, variant) => {
  const size = [1, 1.2, 0.85, 1.1][variant];
  wash(page, hex, mix(hex, '#6c6f3c', 0.36), 1.6, 1.6);
  dabs(page, { count: 420, length: 84 * size, width: 34, spread: 1.6, vary: 0.08, hues: ['#7c7a40', '#a58a4e'] });
  const fallen = [C.ochre, '#8a6a3c', '#77733f', '#b3a468'];
  dabs(page, { count: 800, length: 44 * size, width: 20, spread: 1.6, vary: 0.13, hues: fallen, lean: 0.22 });
  settle(page, hex);
};

/** Stony earth: dry clods, and stones that are only guessed. */
export const scree: NaturalGround = (page, hex, variant) => {
  wash(page, hex, mix(hex, '#8a7a62', 0.4), 1.6, 1.8, 0.04);
  dabs(page, { count: 360, length: 100, width: 40, spread: 0.5, vary: 0.06, hues: ['#6d5a40', '#a08f70'], lean: 0.18 });
  stones(page, [60, 44, 76, 52][variant], [26, 32, 22, 28][variant], hex);
  dabs(page, { count: 420, length: 46, width: 20, spread: 0.9, vary: 0.09 });
  settle(page, hex);
};

/** Rock: planes broken by frost, with earth in the joints. */
export const bareRock: NaturalGround = (page, hex, variant) => {
  const slope = [0.6, 0.9, 0.45, 0.75][variant];
  wash(page, hex, mix(hex, '#7d7a74', 0.4), 1.6, 1.8, 0.05);
  for (const angle of [slope, -slope])
    dabs(page, { count: 170, length: 110, width: 54, angle, spread: 0.2, vary: 0.1, hues: ['#8b8478', '#5b544c'], lean: 0.2 });
  stones(page, 34, 34, hex);
  dabs(page, { count: 260, length: 60, width: 20, spread: 1, vary: 0.1 });
  settle(page, hex);
};

/** Bog: dark peat, dull water standing in its hollows. */
export const bog: NaturalGround = (page, hex, variant) => {
  wash(page, hex, mix(hex, '#3c4a42', 0.5), 1.2, 2, 0.05);
  dabs(page, { count: 300, length: 120, width: 38, spread: 0.3, vary: 0.09, hues: ['#5d6a5c', '#3a3226'], lean: 0.2 });
  for (let i = 0; i < 10 + variant * 2; i++) {
    const [x, y] = [page.rnd() * 512, page.rnd() * 512];
    const length = 70 + page.rnd() * 70;
    dab(page, x, y, 0, length, 32, alpha('#27302e', 0.36));
    dab(page, x, y - 6, 0, length * 0.7, 11, alpha('#8d9a8c', 0.3));
  }
  dabs(page, { count: 420, length: 50, width: 20, spread: 0.9, vary: 0.12, hues: ['#6a6f44'], lean: 0.2 });
  settle(page, hex);
};

/** Snow: low drifts with a cool shade in their lee. */
export const drifts: NaturalGround = (page, hex, variant) => {
  const long = [1, 1.25, 0.85, 1.1][variant];
  const hues = ['#f4f0e4', '#b4c3d2'];
  wash(page, hex, mix(hex, '#bccbd6', 0.4), 1, 1.6, 0.04);
  dabs(page, { count: 260, length: 150 * long, width: 44, spread: 0.16, vary: 0.018, hues, lean: 0.16 });
  dabs(page, { count: 300, length: 84 * long, width: 18, spread: 0.3, vary: 0.025, hues, lean: 0.16 });
  settle(page, hex, 6);
};

/** Sand that the wind has combed. */
export const dunes: NaturalGround = (page, hex, variant) => {
  wash(page, hex, mix(hex, '#a08a62', 0.3), 1.2, 1.6);
  dabs(page, { count: 260, length: 130, width: 44, spread: 0.2, vary: 0.045, hues: ['#a8916a', '#6d5a40'], lean: 0.14 });
  for (let i = 0; i < 60 + variant * 12; i++) {
    const [x, y] = [page.rnd() * 512, page.rnd() * 512];
    const length = 60 + page.rnd() * 70;
    dab(page, x, y, 0, length, 12, alpha('#4d3d2a', 0.2), -8);
    dab(page, x, y - 12, 0, length, 12, alpha('#d8c39a', 0.2), -8);
  }
  dabs(page, { count: 300, length: 60, width: 20, spread: 0.5, vary: 0.05 });
  settle(page, hex, 6);
};

/** Stones sunk into the ground: a light back, a shade beneath. */
function stones(page: Painting, count: number, size: number, hex: string): void {
  for (let i = 0; i < count; i++) {
    const [x, y] = [page.rnd() * page.w, page.rnd() * page.h];
    const length = size * (0.7 + page.rnd() * 0.9);
    const turn = (page.rnd() - 0.5) * 0.7;
    dab(page, x + 2, y + 7, turn, length * 1.5, length * 0.62, alpha('#2e261f', 0.3));
    dab(page, x, y, turn, length * 1.4, length * 0.55, alpha(mix(hex, page.rnd() < 0.5 ? '#b5a88e' : '#7d766c', 0.5), 0.62));
  }
}
