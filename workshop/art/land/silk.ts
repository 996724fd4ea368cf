import { NOISE, clamp, lerp, mix, ramp, rampIndex, tex, type Painting } from '../kit';
import { settle } from './grounds';

/** Each ground is a few washes that lie side by side in large stains. */
export const washes = {
  plains: [
    ['#d8c294', '#cdb684'],
    ['#bcb981', '#a9ad74'],
    ['#d2bb8b', '#c3b07e'],
    ['#b3b47b', '#c2b985'],
  ],
  forest: [
    ['#9aa56c', '#87975f'],
    ['#a8ab72', '#929d66'],
  ],
  mountain: [
    ['#c4a673', '#b39a6d'],
    ['#a9a27b', '#b7a577'],
  ],
  wetland: [
    ['#8fb0a0', '#7ba092'],
    ['#a3b795', '#8baa99'],
  ],
  snow: [
    ['#e8e3d2', '#dcdccf'],
    ['#dde0d9', '#e9e6da'],
  ],
  desert: [
    ['#dfbf84', '#d2ae70'],
    ['#d4b179', '#e0c48f'],
  ],
} satisfies Record<string, readonly [hex: string, second: string][]>;

/**
 * The land of the world map: thin washes on silk. The game lays each texture out mirrored side by side, and seen from afar it becomes a
 * single colour: so there are only clouds of pigment, nothing that the eye could find again.
 */
export function silkWash(page: Painting, hex: string, second: string, depth = 0.025): void {
  const { width, height } = page.c;
  const [shiftX, shiftY] = [page.rnd() * 500, page.rnd() * 500];
  const [one, two] = [ramp(hex), ramp(second)];
  const image = page.g.createImageData(width, height);
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const [u, v] = [x / 2 + shiftX, y / 2 + shiftY];
      const pool = tex(NOISE.soft, u, v) + tex(NOISE.rough, u, v) * 0.12;
      // pigment gathers at the edge of a wash
      const rim = Math.exp(-((pool - 0.25) ** 2) * 40) * 0.02;
      const k = rampIndex(0.5 + tex(NOISE.soft, u + 170, v + 60) * depth - rim);
      const share = clamp(0.5 + pool * 0.7);
      const i = (y * width + x) * 4;
      for (let c = 0; c < 3; c++) image.data[i + c] = lerp(one[k + c], two[k + c], share);
      image.data[i + 3] = 255;
    }
  page.g.putImageData(image, 0, 0);
  settle(page, mix(hex, second, 0.5), 0);
}

/** Threads over and under each other, as light and shade on a transparent page: it is laid over all that is painted on the silk. */
export function weave(page: Painting, strength = 0.075): void {
  const { width, height } = page.c;
  const image = page.g.createImageData(width, height);
  // the file is half as fine as the page
  const threadAt = (x: number, y: number): boolean => ((x >> 1) + (y >> 1)) % 2 === 0;
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      // whole steps, so that the last thread meets the first
      const slub = tex(NOISE.streak, x >> 1, (y >> 1) * 2) + tex(NOISE.streak, y >> 1, (x >> 1) * 2);
      const light = (threadAt(x, y) ? 0.5 : -0.5) * 0.8 + slub * 0.45;
      const i = (y * width + x) * 4;
      image.data.fill(light > 0 ? 255 : 30, i, i + 3);
      image.data[i + 3] = clamp(Math.abs(light) * strength) * 255;
    }
  page.g.putImageData(image, 0, 0);
}
