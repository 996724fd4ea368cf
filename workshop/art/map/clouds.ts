/*
 * Computes a cloud pixel by pixel: soft puffs add up to a density, noise frays it, and density
 * becomes opacity while the density just above becomes shade.
 */
import { clamp, step, tex, NOISE, type Painting } from '../kit';

/** A bank of cloud as on old scrolls: long, flat-bottomed, bright above, and gone before the page ends. */
export function cloudBank(page: Painting): void {
  const { width, height } = page.c;
  const image = page.g.createImageData(width, height);
  const puffs: readonly (readonly [x: number, y: number, rx: number, ry: number])[] = [
    [0.15, 0.64, 0.11, 0.14],
    [0.27, 0.52, 0.12, 0.22],
    [0.43, 0.42, 0.13, 0.26],
    [0.6, 0.56, 0.12, 0.2],
    [0.73, 0.44, 0.12, 0.22],
    [0.86, 0.62, 0.1, 0.14],
    [0.5, 0.66, 0.4, 0.13],
  ];
  // A puff gives 1 at its centre and about 0.2 at its radius; overlapping puffs add up.
  const dense = (u: number, v: number): number =>
    puffs.reduce((sum, [x, y, rx, ry]) => sum + Math.exp(-(((u - x) / rx) ** 2 + ((v - y) / ry) ** 2) * 1.6), 0);
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const [u, v] = [x / width, y / height];
      const wisps = tex(NOISE.soft, u * 340, v * 230 + 40) * 0.34 + tex(NOISE.rough, u * 260, v * 190) * 0.16;
      const here = dense(u + wisps * 0.03, v + wisps * 0.05) + wisps * 0.6;
      const edge = step(0, 0.12, Math.min(u, 1 - u, v, 1 - v));
      const above = dense(u, v - 0.08);
      // what has more cloud above it lies in shade
      const shade = clamp((above - here) * 0.5 + 0.28);
      const i = (y * width + x) * 4;
      // Full shade turns 246, 240, 224 into 180, 182, 188: blue loses least, so shadows are cool.
      image.data[i] = 246 - shade * 66;
      image.data[i + 1] = 240 - shade * 58;
      image.data[i + 2] = 224 - shade * 36;
      image.data[i + 3] = 255 * step(0.4, 1.5, here) * edge;
    }
  // Replaces the pixels instead of blending, so anything painted earlier is lost.
  page.g.putImageData(image, 0, 0);
}
