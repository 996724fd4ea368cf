/*
 * Paints the two kinds of settlement, a walled city and a village, from halls, towers and walls of
 * the buildings module. The city goes from the back wall over the governor's seat and the quarters
 * to the side walls, front wall and gate; the village goes from its fields to its gate. That order
 * is what hides the ends and feet of things, so a new piece belongs where its depth puts it.
 * Houses in the city are scattered by a generator seeded with the page's name, while the village
 * is laid out by hand.
 */
import { C, cloth, line, mix, oval, poly, rng, stone, type Painting } from '../kit';
import { archway, flag, hall, LOAM, rampart, SLATE, tiered, tower, yard } from './buildings';
import { stain, stand } from './ground';
import { FOOT, greens, leafTree, pine } from './woods';

/* Settlements. The game puts a little below their middle on the city's tile, and roads reach the gate at 80 % of their height. */

const royal = { roof: C.malachite, wall: C.cinnabar };
const tree = leafTree(greens.leaf);
const loam = (tone = 0) => stone(LOAM, { line: 4.5, tone, speck: 0.14 });

/** Rows of houses on both sides of the middle street, growing towards the viewer. */
function quarters(page: Painting): void {
  const random = rng(page.name);
  // Half of the entries are plain slate, which makes it the commonest roof. The pick below
  // multiplies by 6, so the length of this list and that number must change together.
  const roofs = [SLATE, SLATE, SLATE, mix(SLATE, C.azurite, 0.25), '#8b6a45', '#7c5f43'];
  // `from` is the distance of the first house from the middle line. The first three rows start
  // beyond the seat, whose terrace reaches 97 to either side.
  const rows: readonly (readonly [y: number, count: number, from: number])[] = [
    [180, 2, 110],
    [208, 2, 113],
    [239, 2, 122],
    [271, 3, 66],
    [305, 4, 48],
    [340, 4, 50],
  ];
  for (const [y, count, from] of rows) {
    // Grows from 1 in the rear row to 1.32 at y 340.
    const near = 1 + (y - 180) / 500;
    // From the outside in, so that houses nearer the street overlap their neighbours.
    for (let i = count - 1; i >= 0; i--)
      for (const side of [-1, 1]) {
        // In the last row the outermost plot lies 50 + 3 * 40 * 1.32 = 208.4 from the middle.
        const x = 256 + side * (from + i * 40 * near);
        // Both are drawn for each plot, whether a tree or a house comes of it, so changing the
        // share of trees leaves the later plots as they were. `stray` sets both the shift and the
        // roof.
        const [stray, size] = [random(), random()];
        if (size < 0.12) stand(page, tree, FOOT, [x, y], 0.11 * near);
        else hall(page, x, y + (stray - 0.5) * 7, (38 + size * 9) * near, { roof: roofs[Math.floor(stray * 6)], width: 3 });
      }
  }
}

/** The governor's seat on its terrace: zoomed out, it is what is left to see of a city. */
function seat(page: Painting): void {
  for (const [half, y, high] of [
    [92, 234, 38],
    [78, 214, 24],
  ])
    page.form(
      poly([256 - half, y], [256 + half, y], [256 + half + 5, y + high], [256 - half - 5, y + high]),
      stone('#cdb78d', { line: 4, bulge: 0.25, speck: 0.1 }),
    );
  page.form(poly([240, 214], [272, 214], [280, 270], [232, 270]), stone(C.silk, { line: 3.4, bulge: 0 }));
  for (let i = 1; i < 7; i++)
    page.ink(line([239 - i, 214 + i * 8], [273 + i, 214 + i * 8]), 2, { head: 0.9, tail: 0.9, alpha: 0.65 });
  // The first ridge is at 217 - 26 - 33 = 158, the second storey stands on 163 and ends at 104;
  // the gold knob sits on that.
  const ridge = tiered(page, 256, 217, [162, 112], { ...royal, high: 26, rise: 33, width: 4.4, upper: true });
  page.form(oval(256, ridge - 8, 6, 8), cloth(C.gold, { line: 3 }));
  for (const side of [-1, 1]) {
    hall(page, 256 + side * 62, 260, 46, { ...royal, width: 3.2 });
    stand(page, pine, FOOT, [256 + side * 96, 268], 0.1);
  }
}

export function walledCity(page: Painting): void {
  stain(page, [256, 300], 252, 150);
  yard(page, poly([82, 138], [430, 138], [482, 396], [30, 396]));
  rampart(page, [82, 118], [430, 118], { high: 24, tone: -0.12, width: 4 });
  tower(page, 82, 146, 36, 42);
  tower(page, 430, 146, 36, 42);
  page.form(poly([240, 262], [272, 262], [284, 372], [228, 372]), stone('#cbb384', { line: 0, bulge: 0, speck: 0.08 }));
  // Before the quarters, though their first rows stand farther back: those keep clear of it, and
  // the lower rows may overlap its terrace.
  seat(page);
  quarters(page);
  // After the quarters, so that these walls cover the outer ends of the rows.
  for (const side of [-1, 1])
    page.form(
      poly([256 + side * 168, 118], [256 + side * 180, 118], [256 + side * 230, 350], [256 + side * 206, 350]),
      loam(side < 0 ? 0.04 : -0.08),
    );
  // Closes the side walls, which end at its crown, and covers the lower edge of the yard.
  rampart(page, [30, 350], [482, 350], { high: 50 });
  for (const x of [142, 370]) tower(page, x, 402, 40, 62);
  for (const x of [40, 472]) {
    tower(page, x, 404, 50, 78, { ...royal, wall: LOAM });
    flag(page, x, 306, 62);
  }
  page.form(poly([196, 338], [316, 338], [326, 406], [186, 406]), stone(LOAM, { line: 5, speck: 0.14, tone: 0.05 }));
  archway(page, 256, 406, 44, 50);
  tiered(page, 256, 342, [140, 96], { ...royal, high: 22, rise: 27, upper: true, width: 4.4 });
}

/** Thatched houses behind a low wall, their fields beside them. */
export function village(page: Painting): void {
  stain(page, [256, 300], 246, 150);
  fields(page);
  yard(page, oval(256, 296, 176, 104), '#b89a6c');
  const houses: readonly (readonly [x: number, y: number, wide: number, thatched: boolean])[] = [
    [196, 214, 78, true],
    [312, 208, 84, true],
    [250, 236, 96, false],
    [130, 268, 84, true],
    [382, 264, 86, true],
    [196, 316, 92, true],
    [336, 314, 94, true],
    [112, 340, 82, true],
    [408, 338, 80, true],
  ];
  stand(page, tree, FOOT, [146, 222], 0.27);
  stand(page, tree, FOOT, [378, 216], 0.23, true);
  for (const [x, y, wide, thatched] of houses)
    hall(page, x, y, wide, { thatched, width: 4.6, rise: wide * (thatched ? 0.42 : 0.32) });
  stand(page, tree, FOOT, [264, 338], 0.21);
  for (const side of [-1, 1]) {
    const way =
      side < 0 ? line([62, 300], [84, 352], [150, 384], [216, 396]) : line([450, 296], [430, 352], [364, 384], [296, 396]);
    lowWall(page, way.p);
  }
  for (const x of [216, 296]) page.ink(line([x, 404], [x, 340]), 10, { hex: C.rust, head: 1, tail: 1 });
  // The roof of the gate. A wall of only 4 leaves little more than a beam, and the eave at 354
  // covers the tops of the posts, which end at 340.
  hall(page, 256, 358, 112, { thatched: true, high: 4, rise: 24, upper: true, width: 4.4 });
}

function lowWall(page: Painting, points: readonly number[][]): void {
  const crown = points.map(([x, y]) => [x, y - 15]);
  // Reversed so that crown and foot make one ring instead of crossing.
  const foot = points.map(([x, y]) => [x, y]).toReversed();
  page.form({ closed: true, p: [...crown, ...foot] }, loam());
  page.ink({ closed: false, p: crown }, 6, { hex: '#7c5f43', head: 1, tail: 1 });
}

function fields(page: Painting): void {
  const plots: readonly (readonly [corners: string, hex: string])[] = [
    ['176,134 338,134 344,166 170,166', '#c9a857'],
    ['60,150 164,150 148,196 34,196', '#93a05a'],
    ['348,150 452,150 478,196 364,196', '#a9ab62'],
    ['30,204 140,204 118,262 6,262', '#c9a857'],
    ['372,204 482,204 506,262 394,262', '#93a05a'],
  ];
  for (const [corners, hex] of plots) {
    const plot = poly(corners);
    page.form(plot, cloth(hex, { line: 3, bulge: 0, streak: 0.3, ink: '#6b5a35' }));
    // Relies on four corners in the order top left, top right, bottom right, bottom left. Furrows
    // join the left and right edges at equal shares: halfway down the first plot, from (173, 150)
    // to (341, 150).
    const [[ax, ay], [bx, by], [cx, cy], [dx, dy]] = corners.split(' ').map((point) => point.split(',').map(Number));
    for (let i = 1; i < 6; i++) {
      const t = i / 6;
      page.ink(line([ax + (dx - ax) * t, ay + (dy - ay) * t], [bx + (cx - bx) * t, by + (cy - by) * t]), 3, {
        hex: mix(hex, C.pine, 0.6),
        alpha: 0.6,
        head: 0.8,
        tail: 0.8,
      });
    }
  }
}
