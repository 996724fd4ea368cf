import { C, curve, line, mix, oval, poly, stone, type Pt } from '../kit';
import { fill, flat, type Part } from './stage';

// Stones as they come from the ground, and as they are cut. The first stone of a gem gives it its cut and body, the
// second its heart: so each of the 21 has its own outline and colours.

export const hues = {
  red: '#c43a2c',
  blue: '#3d78bd',
  black: '#3c3f4c',
  green: '#3f9a86',
  white: '#dfe6e4',
  amber: '#e09a34',
} as const;
export type Hue = keyof typeof hues;

/** Corners of a regular cut, its first corner on top. */
const ring = (count: number, rx: number, ry = rx, shift = 0): Pt[] =>
  Array.from({ length: count }, (_, i): Pt => {
    const a = ((i + shift) / count) * Math.PI * 2 - Math.PI / 2;
    return [Math.cos(a) * rx, Math.sin(a) * ry];
  });
const cuts: Record<Hue, Pt[]> = {
  red: [
    [0, -204],
    [70, -100],
    [128, 0],
    [70, 100],
    [0, 204],
    [-70, 100],
    [-128, 0],
    [-70, -100],
  ],
  blue: ring(12, 184, 182),
  black: ring(8, 196, 194, 0.5),
  green: [
    [0, -204],
    [60, -96],
    [124, 0],
    [150, 84],
    [100, 168],
    [0, 196],
    [-100, 168],
    [-150, 84],
    [-124, 0],
    [-60, -96],
  ],
  white: ring(6, 190, 198),
  amber: ring(14, 146, 198),
};

/** Light from above lies on the upper facets, the lower ones are deep. */
const tones = (side: number) => 0.16 - side * 0.24;

export const cutGem =
  (first: Hue, second: Hue = first): Part =>
  (page) => {
    const outer = cuts[first];
    const inner = outer.map(([x, y]): Pt => [x * 0.56, y * 0.56 - 4]);
    const hex = hues[first];
    page.form(poly(outer), flat(hex, { line: 0, bulge: 0 }));
    for (const [i, from] of outer.entries()) {
      const next = (i + 1) % outer.length;
      const middle = (from[1] + outer[next][1]) / 2 / 200;
      const tone = tones(middle) + (i % 2 ? 0.05 : -0.05);
      page.form(poly(from, outer[next], inner[next], inner[i]), flat(hex, { line: 6, bulge: 0, tone, speck: 0.03 }));
    }
    const heart = second === first ? mix(hex, C.bone, 0.28) : hues[second];
    const table = poly(inner);
    page.form(table, flat(heart, { line: 12, bulge: 0.3, gloss: 0.4, tone: 0.06, speck: 0.03 }));
    page.inside(table, () => fill(page, poly([-120, -130], [40, -130], [-40, 60], [-120, 60]), '#fff8e6', 0.34));
    page.contour(poly(outer), 17);
    page.ink(
      line([outer[outer.length - 1][0] * 0.8, outer[outer.length - 1][1] * 0.8], [outer[0][0] * 0.86, outer[0][1] * 0.84]),
      15,
      { hex: '#fffaf0', alpha: 0.9 },
    );
  };

/** Jade as it is traded: a boulder whose rind was cut open to show what is inside, and a chip of it. */
export const rawJade =
  (hue: Hue): Part =>
  (page) => {
    const hex = hues[hue];
    page.form(
      curve('-186,30 -170,-80 -90,-160 30,-180 140,-120 186,-10 150,110 30,150 -110,130'),
      stone(mix(C.earth, C.ash, 0.4), { line: 17 }),
    );
    const window = poly('-110,-10 -50,-110 60,-120 120,-30 70,70 -50,80');
    page.form(window, flat(hex, { line: 14, bulge: 0.3, gloss: 0.6, tone: 0.05 }));
    page.inside(window, () => {
      fill(page, poly('-110,-10 -50,-110 -10,-116 -70,76 -90,40'), mix(hex, C.bone, 0.6), 0.55);
      page.ink(line('120,-60 40,-20 -10,90'), 12, { hex: mix(hex, C.ink, 0.5), alpha: 0.6 });
    });
    page.form(poly('60,120 130,70 196,120 170,190 90,196'), flat(hex, { line: 14, bulge: 0.4, gloss: 0.5 }));
    page.form(poly('60,120 130,70 150,130 90,196'), flat(mix(hex, C.bone, 0.3), { line: 9, bulge: 0.1 }));
  };

/** Agate: a nodule broken open, its bands like the rings of a tree. */
export const agate: Part = (page) => {
  page.form(
    curve('-180,40 -150,-90 -40,-170 90,-150 176,-50 170,80 70,170 -90,160'),
    stone(mix(hues.red, C.soot, 0.5), { line: 17 }),
  );
  for (const [i, scale] of [0.82, 0.64, 0.46, 0.26].entries())
    page.form(
      curve(
        [
          [-180, 40],
          [-150, -90],
          [-40, -170],
          [90, -150],
          [176, -50],
          [170, 80],
          [70, 170],
          [-90, 160],
        ].map(([x, y]) => [x * scale, y * scale]),
      ),
      flat(i % 2 ? mix(hues.red, C.bone, 0.62) : hues.red, { line: 8, bulge: 0.2, gloss: 0.4 }),
    );
};

/** Turquoise with the dark veins of its rock. */
export const turquoise: Part = (page) => {
  const lump = curve('-176,50 -140,-80 -50,-160 60,-140 100,-60 180,-20 160,100 50,170 -90,160');
  page.form(lump, flat('#4fb0a0', { line: 17, bulge: 0.9, speck: 0.2 }));
  page.inside(lump, () => {
    for (const points of [
      '-180,0 -90,-20 -30,40 60,20 100,80 180,70',
      '-60,-170 -40,-80 -90,-20',
      '-30,40 -40,110 10,180',
      '60,20 70,-60 110,-80',
    ])
      page.ink(line(points), 17, { hex: '#4a3526', alpha: 0.9, head: 0.8, tail: 0.3 });
  });
};

/** Resin that closed over a fly. */
export const amber: Part = (page) => {
  const drop = curve('-10,-196 70,-130 130,-20 150,90 80,176 -60,184 -150,100 -130,-20 -70,-130');
  page.form(drop, flat(hues.amber, { line: 17, bulge: 1, gloss: 0.6 }));
  page.inside(drop, () => page.glaze(oval(20, 90, 100, 70), 0, '#ffe09a', 0.7, 30));
  for (const side of [-1, 1])
    for (const [reach, rise, turn] of [
      [58, 6, 0.34],
      [48, 44, 0.9],
    ])
      page.form(oval(14 + side * reach, 40 + rise, 46, 17, side * turn), flat('#f8e3b0', { line: 8, bulge: 0, alpha: 0.85 }));
  page.form(curve('14,4 28,30 22,80 14,136 6,80 0,30'), flat(C.ink, { line: 0, bulge: 0 }));
  fill(page, oval(14, 6, 17, 15), C.ink);
  page.ink(line('-90,-40 -70,-100 -20,-150'), 26, { hex: '#fff3cf', alpha: 0.9, head: 0.3, tail: 0.3 });
};
