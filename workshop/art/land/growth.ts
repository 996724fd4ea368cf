import {
  C,
  along,
  band,
  curve,
  line,
  mix,
  ramp,
  ridge,
  rng,
  wood,
  type Mat,
  type Painting,
  type Points,
  type Pt,
  type Shape,
} from '../kit';

/* What grows: the parts of trees, moss and the grass around the foot of anything that stands on the ground. */

export const leafage = (hex: string, o: Partial<Mat> = {}): Mat => ({
  ramp: ramp(hex, mix(hex, '#14202a', 0.62), mix(hex, '#e6d27a', 0.42)),
  bulge: 1,
  speck: 0.1,
  streak: 0.05,
  rim: 0.1,
  ...o,
});

/** An uneven outline around an ellipse, as of a cloud. */
export function cloud(seed: string, x: number, y: number, rx: number, ry: number, lobes = 7, depth = 0.14): Shape {
  const random = rng(seed);
  const points = Array.from({ length: lobes * 2 }, (_, i) => {
    const angle = (i / lobes) * Math.PI + random() * 0.16;
    const reach = i % 2 ? 1 - depth : 1 + depth * (0.4 + random());
    return [x + Math.cos(angle) * rx * reach, y + Math.sin(angle) * ry * reach];
  });
  return curve(points);
}

export interface Mass {
  x: number;
  y: number;
  rx: number;
  ry: number;
  tone?: number;
  lobes?: number;
}

/** A ball of short, broad leaves, fanned outwards. */
export function leaves(page: Painting, { x, y, rx, ry, tone = 0, lobes = 7 }: Mass, hex: string): void {
  const outline = cloud(`${x}${y}`, x, y, rx, ry, lobes, 0.1);
  const flow = (px: number, py: number) => Math.atan2(py - y + 20, px - x) + 0.5;
  const material = leafage(hex, { tone, round: ry * 0.9 });
  page.fur(outline, material, flow, { n: Math.round((rx * ry) / 11), len: 15, width: 10, edge: 4, curl: 0.6, vary: 0.42 });
}

/** A flame of twigs that all point upwards, or a curtain of them that hangs. */
export function twigs(page: Painting, { x, y, rx, ry, tone = 0, lobes = 6 }: Mass, hex: string, up = true): void {
  const outline = cloud(`${x}${y}`, x, y, rx, ry, lobes, 0.1);
  const flow = (px: number) => (up ? -1.57 + ((px - x) / rx) * 0.7 : 1.57 - ((px - x) / rx) * 0.25);
  const material = leafage(hex, { tone, round: rx * 0.9 });
  page.fur(outline, material, flow, { n: Math.round((rx * ry) / 9), len: 26, width: 7, edge: 4, curl: 0.5, vary: 0.5 });
}

/** A flat pad of needles, fanned upwards. */
export function needles(page: Painting, { x, y, rx, ry, tone = 0, lobes = 6 }: Mass, hex = C.pine): void {
  const outline = cloud(`${x}${y}`, x, y, rx, ry, lobes, 0.12);
  const flow = (px: number, py: number) => Math.atan2((py - y - ry * 0.9) * 1.3, px - x);
  const material = leafage(hex, { tone: 0.05 + tone, round: ry * 1.1 });
  page.fur(outline, material, flow, { n: Math.round((rx * ry) / 16), len: 22, width: 4, edge: 3.5, curl: 0.15, vary: 0.6 });
}

/** Moss that has crept over a surface; it ends where the surface ends. */
export function moss(page: Painting, surface: Shape, x: number, y: number, rx: number, ry: number, hex = C.moss): void {
  page.inside(surface, () => {
    page.glaze(cloud(`under ${x}`, x, y + 5, rx * 1.1, ry * 1.1, 6, 0.24), 0, '#2c2a22', 0.5, 7);
    for (const [dx, dy, size] of [
      [-0.1, 0, 1],
      [0.95, 0.5, 0.4],
      [-0.9, 0.85, 0.34],
      [0.2, 1.5, 0.26],
    ]) {
      const patch = cloud(`moss ${x} ${size}`, x + dx * rx, y + dy * ry, rx * size, ry * size, 5, 0.28);
      const flow = (px: number) => 1.57 + ((px - x) / rx) * 0.6;
      page.fur(patch, leafage(hex, { tone: -0.04 }), flow, {
        n: Math.round(rx * size * 3),
        len: 12,
        width: 6,
        edge: 0,
        vary: 0.5,
      });
    }
  });
}

const bark = (hex: string, o: Partial<Mat> = {}): Mat => wood(hex, { line: 8, speck: 0.2, ...o });

/** A trunk from the ground up, with cracks along its bark and roots that grip the ground. */
export function trunk(page: Painting, way: Points, widths: number[], hex: string): Shape {
  const middle = line(way);
  const [x0, y0] = middle.p[0];
  const width = widths[0];
  const groove = [0.05, 0.3, 0.6, 0.85].map((t) => {
    const { x, y } = along(middle, t);
    return [x + width * 0.12, y];
  });
  page.form(band(middle, widths), bark(hex, { relief: [ridge(-5, 4, ...groove)] }));
  for (let i = 0; i < 18; i++) {
    const { x, y } = along(middle, 0.06 + i * 0.045);
    const dx = ((i % 3) - 1) * width * 0.2;
    page.ink(line([x + dx - 4, y - 8], [x + dx + 1, y], [x + dx - 2, y + 9]), 3.4, { alpha: 0.6 });
  }
  const root = (side: number, reach: number, drop: number, rise: number) => {
    const at = (dx: number, dy: number, corner = 0): Pt => [x0 + side * dx * width, y0 + dy, corner];
    page.form(
      curve([at(0.24, -rise), at(0.56, -rise * 0.4), at(reach, drop, 1), at(reach * 0.5, drop + 5), at(0.04, drop * 0.4)]),
      bark(hex, { line: 5 }),
    );
  };
  root(-1, 1.25, 3, 34);
  root(1, 1.3, 1, 38);
  root(-1, 0.62, 13, 22);
  root(1, 0.5, 14, 16);
  return middle;
}

export const bough = (page: Painting, way: Points, widths: number[], hex: string): Painting =>
  page.form(band(line(way), widths), bark(hex, { line: 6 }));

const blades = ['#46562f', '#6f7d45', '#566737', '#83894f'];
/** Tufts of grass where a thing meets the ground, so that it stands in it. */
export function grassFoot(page: Painting, way: Points, tufts: number, tall = 24, colours = blades): void {
  const ground = line(way);
  for (let i = 0; i < tufts; i++) {
    const { x, y } = along(ground, (i + page.rnd()) / tufts);
    const size = tall * (0.45 + page.rnd() ** 2 * 1.1);
    const lower = y + (page.rnd() - 0.3) * 8;
    for (const fan of [-0.9, 0.8, -0.45, 0.4, 0]) {
      const height = size * (1 - Math.abs(fan) * 0.45) * (0.8 + page.rnd() * 0.4);
      const hex = colours[Math.floor(page.rnd() * colours.length)];
      const lean = fan * size * 0.75;
      page.strand(line([x + fan * 5, lower], [x + lean * 0.4, lower - height * 0.6], [x + lean, lower - height]), 5.5, hex);
    }
  }
}

export const snow: Mat = {
  ramp: ramp('#d9dedd', '#8c9cae', '#fbf6e8'),
  bulge: 0.9,
  streak: 0.03,
  speck: 0.04,
  rim: 0.06,
  ragged: 0.5,
};

/** A load of snow along the top of something, thickest in its middle; its lower edge drips. */
export function snowLoad(page: Painting, way: Points, thickness: number, width = 3.6): void {
  const under = line(way);
  const steps = 9;
  const edge = Array.from({ length: steps }, (_, i) => {
    const { x, y } = along(under, 1 - i / (steps - 1));
    return [x, y + thickness * (i % 2 ? 0.1 + page.rnd() * 0.4 : page.rnd() * 0.14 - 0.08)];
  });
  const top = [0.06, 0.3, 0.55, 0.8, 0.95].map((t) => {
    const { x, y } = along(under, t);
    return [x, y - thickness * (0.35 + 0.8 * Math.sin(t * Math.PI)) * (0.85 + page.rnd() * 0.3)];
  });
  page.form(curve([...top, ...edge]), { ...snow, line: width, ink: C.soot });
}
