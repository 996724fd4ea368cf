import { curve, line, path2d, type Painting, type Pt, type Shape } from '../kit';
import { cloud } from './growth';

/* Blood on the ground, from above: dark, with a denser rim where it soaks in. No ink: it belongs to the ground. */

const [soaked, fresh] = ['#3d0b0b', '#701811'];

/** All shapes as one stain: first the rims, then what lies inside them, so that they run together. */
function stain(page: Painting, shapes: Shape[]): void {
  const { g } = page;
  const paths = shapes.map(path2d);
  g.lineJoin = 'round';
  g.lineWidth = 9;
  g.strokeStyle = g.fillStyle = soaked;
  for (const path of paths) g.stroke(path);
  for (const path of paths) g.fill(path);
  g.fillStyle = fresh;
  for (const path of paths) g.fill(path);
  for (let i = 0; i < 16; i++) {
    const [x, y, size] = [page.rnd() * 512, page.rnd() * 512, 26 + page.rnd() * 60];
    page.glaze(
      cloud(`${page.name} ${i}`, x, y, size * 1.3, size, 5, 0.3),
      0,
      i % 3 ? '#33090a' : '#a8402c',
      i % 3 ? 0.36 : 0.3,
      16,
    );
  }
}

/** An outline that swells and shrinks slowly, as a liquid spreads. */
function blot(page: Painting, x: number, y: number, size: number, unrest = 0.13, flat = 1): Shape {
  const waves = [2, 3, 5, 8].map((count) => ({
    count,
    start: page.rnd() * 6.28,
    height: (unrest * (0.6 + page.rnd())) / Math.sqrt(count),
  }));
  const points = Array.from({ length: 40 }, (_, i) => {
    const way = (i / 40) * Math.PI * 2;
    const reach = size * waves.reduce((sum, { count, start, height }) => sum + height * Math.sin(way * count + start), 1);
    return [x + Math.cos(way) * reach, y + Math.sin(way) * reach * flat];
  });
  return curve(points);
}

/** A drop that flew in a direction: thick where it struck, with a tail behind it. */
function drop(x: number, y: number, size: number, way: number, tail: number): Shape {
  const [cos, sin] = [Math.cos(way), Math.sin(way)];
  const at = (u: number, v: number, corner = 0): Pt => [x + (cos * u - sin * v) * size, y + (sin * u + cos * v) * size, corner];
  return curve([at(1, 0.1), at(0.5, 0.86), at(-0.5, 0.66), at(-tail, 0.06, 1), at(-0.45, -0.74), at(0.55, -0.82)]);
}

/** A few heavy drops and many small ones around them. */
export function bloodDrops(page: Painting): void {
  const turn = page.rnd() * 6.28;
  const heavy = Array.from({ length: 4 }, (_, i) => {
    const [way, reach] = [turn + i * 1.7, 26 + i * 26];
    return blot(page, 256 + Math.cos(way) * reach, 256 + Math.sin(way) * reach, 48 - i * 7, 0.2);
  });
  const light = Array.from({ length: 22 }, () => {
    const [way, reach] = [page.rnd() * 6.28, 70 + Math.sqrt(page.rnd()) * 132];
    return drop(256 + Math.cos(way) * reach, 256 + Math.sin(way) * reach, 5 + page.rnd() ** 2 * 20, way, 1.1 + page.rnd() * 1.6);
  });
  stain(page, [...heavy, ...light]);
}

/** A spray to the right that begins at 22 % of the width. */
export function bloodSplash(page: Painting): void {
  const [x0, y0] = [113, 256];
  const shapes = [blot(page, x0 + 84, y0, 86, 0.2, 0.5)];
  for (let i = 0; i < 13; i++) {
    const way = (i / 12 - 0.5) * 0.95 + (page.rnd() - 0.5) * 0.1;
    const reach = (170 + page.rnd() * 190) * (1 - Math.abs(way) * 0.6);
    const size = 4 + page.rnd() ** 2 * 13;
    shapes.push(drop(x0 + Math.cos(way) * reach, y0 + Math.sin(way) * reach, size, way, (reach - 80) / size));
  }
  for (let i = 0; i < 26; i++) {
    const way = (page.rnd() - 0.5) * 1.5;
    const reach = 130 + page.rnd() * 250;
    shapes.push(
      drop(x0 + Math.cos(way) * reach, y0 + Math.sin(way) * reach, 4 + page.rnd() ** 2 * 13, way, 1.2 + page.rnd() * 2),
    );
  }
  stain(page, shapes);
}

/** A pool that has run into the ground's hollows. */
export function bloodPool(page: Painting): void {
  const shapes = [blot(page, 256, 256, 190, 0.1)];
  for (let i = 0; i < 9; i++) {
    const way = page.rnd() * 6.28;
    shapes.push(blot(page, 256 + Math.cos(way) * 205, 256 + Math.sin(way) * 205, 6 + page.rnd() * 20, 0.2));
  }
  stain(page, shapes);
  page.glaze(cloud(`${page.name} deep`, 262, 272, 130, 112, 7, 0.12), 0, '#260708', 0.5, 26);
  page.glaze(line([146, 196], [206, 152], [292, 142]), 24, '#c2695a', 0.4, 14);
}
