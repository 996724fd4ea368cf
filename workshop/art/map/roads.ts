import { C, alpha, band, line, mix, oval, path2d, stone, type Painting, type Pt, type Shape } from '../kit';
import { cloud } from '../land/growth';

/* Roads in pieces, for maps that don't draw them in one stroke. */

const EARTH = '#dfc995';
/** Of the page: as wide as the game's continuous roads. */
const WIDE = 154;

/** Trodden earth with one soft shoulder around all of it. */
export function trodden(page: Painting, ...shapes: Shape[]): void {
  const { g } = page;
  g.save();
  g.filter = 'blur(14px)';
  g.fillStyle = alpha('#5d4126', 0.5);
  for (const shape of shapes) g.fill(path2d(shape));
  g.restore();
  for (const shape of shapes) page.form(shape, stone(EARTH, { line: 0, bulge: 0, speck: 0.1, streak: 0.08, rim: 0 }));
}

const way = (...points: Pt[]): Shape => band(line(...points), WIDE);
export const northSouth = way([256, -40], [256, 256], [256, 552]);
export const eastWest = way([-40, 256], [256, 256], [552, 256]);

/** From edge to edge around the corner where both meet. */
export function bend(cornerX: number, cornerY: number): Shape {
  const [sideX, sideY] = [cornerX ? -1 : 1, cornerY ? -1 : 1];
  const arc = Array.from({ length: 13 }, (_, i) => {
    const turn = (i / 12) * 1.5708;
    return [cornerX + sideX * Math.sin(turn) * 256, cornerY + sideY * Math.cos(turn) * 256];
  });
  const [first, last] = [arc[0], arc[12]];
  return way([first[0] - sideX * 30, first[1]], ...arc, [last[0], last[1] - sideY * 30]);
}

export const roadStraight = (page: Painting): void => trodden(page, northSouth);
export const roadCurve = (page: Painting): void => trodden(page, bend(512, 512));
export const roadEnd = (page: Painting): void => trodden(page, oval(256, 256, WIDE / 2), way([256, 256], [256, 552]));
export const junction =
  (lobes: number) =>
  (page: Painting): void =>
    trodden(page, cloud(page.name, 256, 256, 214, 210, lobes, 0.05));

/** Ruts and a little gravel: lies on a road, turned any way. */
export function roadWear(page: Painting): void {
  for (const side of [-44, 44])
    for (let i = 0; i < 14; i++) {
      const y = 70 + page.rnd() * 340;
      const x = 256 + side + (page.rnd() - 0.5) * 14;
      page.ink(line([x, y], [x + 4, y + 26], [x, y + 54]), 11, { hex: '#8a6a42', alpha: 0.34, head: 0.2, tail: 0.1 });
    }
  for (let i = 0; i < 16; i++) {
    const [x, y, size] = [170 + page.rnd() * 172, 80 + page.rnd() * 350, 7 + page.rnd() * 8];
    page.form(oval(x, y, size, size * 0.7), stone(mix(EARTH, C.ash, 0.5), { line: 2.4, bulge: 0.8 }));
  }
}
