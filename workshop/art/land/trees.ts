/*
 * Paints one battlefield tree to a page, from back to front. Each tree first shifts the canvas
 * down, then lays wood and foliage in layers: what comes before the trunk stands behind it, what
 * comes after hangs in front. The shift is not undone here, so a tree expects a page whose origin
 * has not been moved yet. Tones mostly rise from the early, shaded masses to the late, upper ones,
 * which gives the crown its depth.
 */
import { C, curve, mix, type Painting, type Pt } from '../kit';
import { bough, grassFoot, leafage, leaves, needles, snowLoad, trunk, twigs, type Mass } from './growth';

/* Trees of the battlefield, painted with the trunk's foot at (256, 471); crowns are narrower than a hex so that those behind can be seen. */

/** Moves a tree down to the shadow that the board lays under it, about the page's lower edge. */
const onItsShadow = ({ g }: Painting): void => g.translate(0, 18);

/**
 * Paints in the order of the list, so a later mass covers an earlier one where they overlap.
 */
const grown = (page: Painting, masses: Mass[], hex: string): void => masses.forEach((mass) => leaves(page, mass, hex));

/** An old pagoda tree: one broad crown in three storeys. */
export function pagodaTree(page: Painting): void {
  onItsShadow(page);
  bough(page, '250,392 186,330 150,290', [24, 18, 12], C.earth);
  bough(page, '258,384 316,330 356,286', [24, 18, 12], C.earth);
  trunk(page, '255,474 262,400 250,300', [56, 38, 40], C.earth);
  // The storeys are listed from the bottom up, so each one overlaps the storey below. Tone climbs
  // with them from -0.13 to 0.05, as if light fell from above.
  grown(
    page,
    [
      { x: 342, y: 270, rx: 84, ry: 56, tone: -0.12 },
      { x: 166, y: 276, rx: 88, ry: 58, tone: -0.08 },
      { x: 254, y: 300, rx: 82, ry: 48, tone: -0.13 },
      { x: 356, y: 186, rx: 84, ry: 66, tone: -0.04 },
      { x: 152, y: 190, rx: 88, ry: 68 },
      { x: 260, y: 208, rx: 94, ry: 66 },
      { x: 250, y: 104, rx: 110, ry: 76, tone: 0.05 },
    ],
    C.moss,
  );
  // Comes last, so that the grass hides the cut end of the trunk.
  grassFoot(page, '176,478 256,492 336,478', 6);
}

/** A crooked red pine: pads of needles with air between them. */
export function redPine(page: Painting): void {
  const red = '#7a4c38';
  onItsShadow(page);
  // These two pads go in before the trunk and are darker, so they read as the far side of the
  // tree.
  needles(page, { x: 334, y: 196, rx: 74, ry: 27, tone: -0.1 });
  needles(page, { x: 176, y: 262, rx: 76, ry: 28, tone: -0.1 });
  trunk(page, '254,474 266,400 236,320 266,240 254,150 270,70', [46, 36, 30, 24, 18, 10], red);
  bough(page, '242,330 186,318 142,328', [16, 11, 6], red);
  bough(page, '246,300 318,300 372,312', [16, 11, 6], red);
  bough(page, '258,200 206,182 170,186', [14, 10, 6], red);
  bough(page, '258,160 308,142 338,146', [13, 9, 6], red);
  // This pad and the next sit on the ends of the two lowest boughs, as (136, 320) does on (142,
  // 328). Moving a bough means moving its pad as well.
  needles(page, { x: 136, y: 320, rx: 78, ry: 31 });
  needles(page, { x: 380, y: 302, rx: 80, ry: 32 });
  needles(page, { x: 244, y: 268, rx: 70, ry: 26, tone: -0.02 });
  needles(page, { x: 170, y: 178, rx: 78, ry: 30, tone: 0.02 });
  needles(page, { x: 342, y: 130, rx: 70, ry: 28 });
  needles(page, { x: 264, y: 66, rx: 82, ry: 36, tone: 0.04 });
  grassFoot(page, '176,478 256,492 336,478', 6);
}

/** An old cypress: a twisted flame, tall and narrow, one dead branch at its side. */
export function cypress(page: Painting): void {
  const grey = '#77604a';
  const green = mix(C.pine, C.moss, 0.42);
  onItsShadow(page);
  // The dead branch goes before the trunk, which covers its root. Its tip at x 366 stays bare,
  // because the foliage beside it ends at 302 + 46 = 348.
  bough(page, '250,372 330,326 372,262 366,214', [18, 13, 8, 4], grey);
  bough(page, '350,300 396,292 414,270', [9, 7, 3], grey);
  trunk(page, '256,474 244,410 266,340 250,250', [64, 46, 38, 26], grey);
  for (const mass of [
    { x: 312, y: 300, rx: 48, ry: 64, tone: -0.12 },
    { x: 190, y: 306, rx: 50, ry: 66, tone: -0.09 },
    { x: 252, y: 284, rx: 56, ry: 74, tone: -0.05 },
    { x: 302, y: 214, rx: 46, ry: 72, tone: -0.03 },
    { x: 206, y: 204, rx: 50, ry: 78, tone: 0 },
    { x: 262, y: 140, rx: 50, ry: 84, tone: 0.03 },
    { x: 240, y: 72, rx: 28, ry: 56, tone: 0.06 },
  ])
    twigs(page, mass, green);
  grassFoot(page, '176,478 256,492 336,478', 6);
}

/** A wind-bent elm: the trunk leans, the crown hangs over to one side, the other is bare. */
export function bentElm(page: Painting): void {
  const brown = '#6d5138';
  const green = mix(C.moss, C.ochre, 0.16);
  onItsShadow(page);
  // The bare side: these boughs reach x 456, while the crown painted later ends at 320 + 72 = 392,
  // so their ends stay free of leaves.
  bough(page, '296,268 380,232 424,176 428,132', [17, 12, 7, 3], brown);
  bough(page, '386,226 436,222 456,204', [8, 6, 3], brown);
  trunk(page, '258,474 248,404 290,330 284,236 226,168', [50, 38, 34, 26, 18], brown);
  bough(page, '284,300 216,276 150,262', [18, 14, 8], brown);
  grown(
    page,
    [
      { x: 236, y: 262, rx: 76, ry: 40, tone: -0.13, lobes: 6 },
      { x: 130, y: 262, rx: 80, ry: 46, tone: -0.07, lobes: 6 },
      { x: 320, y: 172, rx: 72, ry: 48, tone: -0.06, lobes: 6 },
      { x: 172, y: 176, rx: 96, ry: 58, lobes: 7 },
      { x: 262, y: 104, rx: 92, ry: 56, tone: 0.05, lobes: 7 },
    ],
    green,
  );
  grassFoot(page, '176,478 256,492 336,478', 6);
}

/** A weeping willow: a low crown, and curtains of twigs that hang around the trunk. */
export function willow(page: Painting): void {
  const brown = '#66533c';
  const green = mix(C.moss, C.malachite, 0.22);
  // Used twice, once before the trunk for dark curtains behind it and once after for those in
  // front, so that the trunk stands inside the tree.
  const hang = (masses: Mass[]) => masses.forEach((mass) => twigs(page, mass, green, false));
  onItsShadow(page);
  hang([
    { x: 190, y: 226, rx: 34, ry: 92, tone: -0.16 },
    { x: 330, y: 222, rx: 34, ry: 96, tone: -0.18 },
  ]);
  trunk(page, '256,474 268,396 244,310 256,150', [54, 42, 34, 28], brown);
  bough(page, '250,314 206,256 160,170', [20, 14, 8], brown);
  bough(page, '254,290 312,236 352,160', [20, 14, 8], brown);
  hang([
    { x: 404, y: 232, rx: 36, ry: 120, tone: -0.08 },
    { x: 104, y: 238, rx: 36, ry: 124, tone: -0.07 },
    { x: 354, y: 196, rx: 34, ry: 96, tone: -0.03 },
    { x: 156, y: 204, rx: 36, ry: 104, tone: -0.02 },
    { x: 256, y: 150, rx: 44, ry: 66, tone: -0.05 },
    { x: 304, y: 166, rx: 32, ry: 84 },
    { x: 208, y: 164, rx: 32, ry: 80, tone: 0.01 },
  ]);
  // The crown goes over the curtains and hides their upper ends: the one at x 354 starts at 196 -
  // 96 = 100, inside the mass that spans 78 to 166.
  grown(
    page,
    [
      { x: 356, y: 122, rx: 70, ry: 44 },
      { x: 154, y: 126, rx: 74, ry: 46, tone: 0.01 },
      { x: 256, y: 82, rx: 104, ry: 56, tone: 0.05 },
    ],
    green,
  );
  grassFoot(page, '176,478 256,492 336,478', 6);
}

/** A fir under snow: drooping boughs on both sides, each with its own white load. */
export function snowyFir(page: Painting): void {
  const green = mix(C.pine, '#3d5560', 0.35);
  onItsShadow(page);
  trunk(page, '256,474 260,420 256,300', [44, 36, 28], '#6a5140');
  // Paints one bough with its snow. side is -1 for left and 1 for right, and everything else is
  // mirrored from it.
  const branch = (side: number, y: number, reach: number, droop: number, thick: number, tone: number) => {
    // dx counts in parts of the reach from the middle of the trunk, dy in page units. With side -1
    // and reach 164, a dx of 0.7 lands at 256 - 115 = 141. Slightly negative values cross the
    // trunk, so the two sides close over it.
    const at = (dx: number, dy: number, corner = 0): Pt => [256 + side * dx * reach, y + dy, corner];
    const shape = curve([
      at(-0.16, -thick * 0.9),
      at(0.3, -thick * 0.8 + droop * 0.1),
      at(0.7, -thick * 0.4 + droop * 0.5),
      at(1, droop, 1),
      at(0.66, thick * 0.9 + droop * 0.7),
      at(0.2, thick + droop * 0.4),
      at(-0.14, thick * 0.7),
    ]);
    // The needles point 0.5 radians off level at the trunk and 1 at the tip, so they hang more
    // steeply outwards. On the left the angle is taken from π, which mirrors it.
    const flow = (x: number) => (side > 0 ? 0 : Math.PI) + side * (0.5 + (Math.abs(x - 256) / reach) * 0.5);
    const coat = leafage(green, { tone, round: thick * 1.2 });
    // The number of strokes grows with reach times thickness, which keeps the coat about equally
    // dense: 787 for the lowest bough, 173 for the highest.
    page.fur(shape, coat, flow, { n: Math.round(reach * thick * 0.16), len: 24, width: 4.5, edge: 3.5, curl: 0.2, vary: 0.6 });
    snowLoad(page, [at(-0.1, -thick * 0.1), at(0.36, droop * 0.24), at(0.84, droop * 0.86)], thick * 1.05);
  };
  // Height, reach, droop and thickness, from the bottom up: each storey is painted over the one
  // below it.
  const storeys = [
    [372, 164, 40, 30],
    [316, 148, 38, 30],
    [258, 128, 36, 28],
    [202, 104, 32, 26],
    [148, 80, 28, 24],
    [98, 54, 24, 20],
  ];
  for (const [i, [y, reach, droop, thick]] of storeys.entries()) {
    // The near side alternates, left first. The far bough is painted before it, 12 higher, a
    // little shorter and darker, so the storeys do not look like a mirrored pattern.
    const near = i % 2 ? 1 : -1;
    branch(-near, y - 12, reach * 0.94, droop, thick, -0.08);
    branch(near, y, reach, droop * 1.05, thick, 0);
  }
  needles(page, { x: 257, y: 56, rx: 22, ry: 34, lobes: 4 }, green);
  snowLoad(page, '236,56 256,46 277,58', 24);
  snowLoad(page, '176,482 216,488 250,484', 14, 0);
  snowLoad(page, '246,490 290,492 334,484', 12, 0);
}
