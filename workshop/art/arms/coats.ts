/*
 * Dresses a standing figure in robes, plate coats, shoulder guards, belts and ornaments, at
 * coordinates fixed to the torso. Outline builders return shapes, and painters lay material,
 * relief and edging on them. Later paint covers earlier paint, so the order of calls decides what
 * is seen: a robe goes down as lining, sleeves, then body, with one `look` object feeding both the
 * sleeves and the outline. Paired parts are written as distances from the axis and mirrored, the
 * far side first. Plated pieces share one routine that lays backing, plates, shading and contour
 * in that order.
 */
import { C, along, band, bump, cloth, curve, leather, lerp, line, mix, oval, readPoints, ridge } from '../kit';
import type { Mat, Painting, Points, Pt, Relief, Shape } from '../kit';
import { metals, type Metal } from './metals';
import { tassel } from './parts';

// Everything is in the measures of the torso: axis x 264, shoulders y 128, belt y 352, hands at x 71 and 457 from y 350
// down. What is worn covers the shirt (hem y 430) and its sleeves, and leaves fists and forearms alone.

const AXIS = 264;
const both = (paint: (side: -1 | 1) => void) => {
  // the far side first: the man is turned to the right
  paint(1);
  // Side -1 has the smaller x and comes last, so its paint ends on top wherever the two halves
  // overlap. A `return` inside the callback ends one side, not both.
  paint(-1);
};
/**
 * Here x is a distance from the axis, not a place on the page: 140,168 becomes 124,168 for side -1
 * and 404,168 for side 1. The points keep their order, so one side runs round the other way;
 * whoever joins two sides into one outline must reverse one of them.
 */
const sided = (side: -1 | 1, points: Points): Pt[] =>
  readPoints(points).map(([x, y, corner]) => [AXIS + side * x, y, corner ?? 0]);

/** The back of a collar, seen through the neck's opening; the neck lies over it. */
function lining(page: Painting, hex: string): void {
  const opening = curve('192,122 200,82 266,58 332,82 342,122 304,152 268,164 230,152');
  page.form(opening, cloth(mix(hex, C.ink, 0.5), { line: 8, bulge: 0 }));
  page.form(band(line('196,120 203,82 266,60 329,82 339,120'), [12, 17, 17, 17, 12]), cloth(hex, { line: 6.5 }));
}

interface Cut {
  /** Where the skirt ends, and half its width there. */
  hem: number;
  /**
   * Left out, it is 138 in `trunk` and `platedTrunk` but 146 in `gown`.
   */
  flare?: number;
  /** How much wider than the shirt it is all over. */
  thick?: number;
  /** Small steps along the hem, for what is torn or frayed. */
  frayed?: number;
}

/** The outline of what is worn round the body: neck, shoulders, waist, skirt. */
export function trunk({ hem, flare = 138, thick = 0, frayed = 0 }: Cut): Shape {
  // One flank from neck to hem. Below the waist an extra point eases the cloth outwards: with
  // thick 0, flare 138 and hem 480 it stands 128.1 from the axis at y 396. The hem point is a
  // corner, so the skirt ends in a sharp angle.
  const side = (s: -1 | 1): Pt[] =>
    sided(s, [
      [60, 106],
      [110 + thick * 0.4, 124],
      [142 + thick, 172],
      [130 + thick, 250],
      [120 + thick, 330],
      [lerp(120 + thick, flare, 0.45), lerp(340, hem, 0.4)],
      [flare, hem, 1],
    ]);
  // Both versions run from left to right, because they continue from the foot of the left flank.
  // Torn cloth gets nine corners on a sagging arc, odd ones raised by `frayed` and even ones
  // lowered by 0.6 of it; with flare 138 they lie between x 141.3 and 386.7. A value of 0 gives
  // the smooth hem.
  const bottom: Pt[] = frayed
    ? Array.from({ length: 9 }, (_, i) => [
        AXIS - flare + ((i + 0.5) / 9) * flare * 2,
        hem + 14 * Math.sin(((i + 0.5) / 9) * Math.PI) + (i % 2 ? -frayed : frayed * 0.6),
        1,
      ])
    : [
        [AXIS - flare * 0.5, hem + 13],
        [AXIS, hem + 18],
        [AXIS + flare * 0.5, hem + 12],
      ];
  // One closed round: down the left flank, along the hem, up the right flank (hence the reverse),
  // then back along the neckline from right to left. Any other order would make the outline cross
  // itself.
  return curve([...side(-1), ...bottom, ...side(1).reverse(), [300, 148], [268, 164], [236, 150]]);
}

interface Sleeves {
  /**
   * Goes in full to the outer corner of the sleeve's end and by 0.6 to the inner one: 20 puts them
   * 238 and 140 from the axis, while the shoulder stays where it is.
   */
  wide?: number;
  /** Where they end: 322 covers the shirt; below 345 they would hide the fists. */
  to?: number;
  cuff?: string;
}
/**
 * The folds are fixed to the arm and do not follow `wide` or `to`; the longest run down to y 330,
 * just past the default end of the sleeve.
 */
const drape = (side: -1 | 1): Relief[] => [
  ridge(14, 11, ...sided(side, '140,168 178,240 192,330')),
  ridge(-12, 9, ...sided(side, '118,180 158,250 166,330')),
  ridge(-8, 7, ...sided(side, '206,262 186,282 158,272')),
];

/**
 * The material comes as a function because relief and tone differ by side and have to be merged
 * into the caller's cloth or hide here. Paint the sleeves before the body: their inner edge lies
 * under the trunk, which has to cover it.
 */
export function sleeves(page: Painting, m: (o: Partial<Mat>) => Mat, { wide = 0, to = 326, cuff }: Sleeves = {}): void {
  both((side) => {
    const outline = curve(
      sided(side, [
        [72, 122],
        [134, 130],
        [182 + wide * 0.3, 174],
        [210 + wide * 0.6, 246],
        [218 + wide, to, 1],
        [188, to + 13],
        [152 - wide * 0.6, to + 4, 1],
        [144, 268],
        [104, 214],
      ]),
    );
    page.form(outline, m({ line: 9, relief: drape(side), tone: side > 0 ? -0.05 : 0.02 }));
    if (!cuff) return;
    // Retraces the sleeve's end 8 or 9 higher, so that the strip, 22 wide, straddles it. Whoever
    // moves the three end points of the outline has to move these too.
    const edge = line(
      ...sided(side, [
        [217 + wide, to - 8],
        [186, to + 4],
        [153 - wide * 0.6, to - 5],
      ]),
    );
    page.form(band(edge, 22), cloth(cuff, { line: 6 }));
  });
}

/**
 * Five folds fan out from y 372, just under the belt, with the sign of their height alternating. A
 * share of 0.7 starts 67.2 from the axis and, with flare 146, ends 102.2 from it, 6 past the hem.
 * The hem has to lie well below 372 to give them any length.
 */
const skirtFolds = (hem: number, flare: number): Relief[] =>
  [-0.72, -0.36, 0, 0.34, 0.7].map((share, i) =>
    ridge(
      i % 2 ? 14 : -13,
      10,
      [AXIS + share * 96, 372],
      [AXIS + share * flare * 0.96, (372 + hem) / 2],
      [AXIS + share * flare, hem + 6],
    ),
  );

interface Gown extends Cut, Sleeves {
  hex: string;
  /** A strip along the hem. */
  trim?: string;
  /** Padding: seams that pull the cloth in. */
  quilted?: boolean;
  m?: Partial<Mat>;
}

/** A robe from neck to hem with its sleeves: worn alone, or seen around armour. */
export function gown(page: Painting, look: Gown): void {
  const { hex, hem, flare = 146, trim, quilted, m, thick = 0 } = look;
  lining(page, hex);
  // What the painters set is spread last and wins over `look.m`. Sleeves and body both set line
  // and relief, so those two cannot be changed through `m`.
  const fabric = (o: Partial<Mat>) => cloth(hex, { ...m, ...o });
  sleeves(page, fabric, look);
  // The flare is handed on by name: `trunk` alone would fall back to 138, while folds, seams and
  // trim here reckon with 146.
  const shape = trunk({ ...look, flare });
  const folds = [
    ridge(16, 13, '196,190 210,270 198,340'),
    ridge(-12, 10, '340,180 326,270 336,340'),
    ridge(9, 12, '286,230 276,290 284,340'),
    ...skirtFolds(hem, flare),
  ];
  // Each x is the distance from the axis at y 250. At the hem it is scaled by flare / 112, so with
  // flare 146 the outermost seam lands 143.4 from the axis, just inside the corner of the skirt.
  // The stitches further down use the same numbers; change both together, or the thread leaves its
  // groove.
  const seams = [-110, -66, -22, 22, 66, 110].map((x) =>
    ridge(-12, 7, [AXIS + x * 0.9, 130], [AXIS + x, 250], [AXIS + x * 0.96, 344], [AXIS + (x * flare) / 112, hem + 10]),
  );
  page.form(shape, fabric({ line: 9, round: 80, relief: quilted ? seams : folds }));
  page.inside(shape, () => {
    if (quilted)
      for (const x of [-110, -66, -22, 22, 66, 110])
        stitches(
          page,
          line([AXIS + x * 0.9, 140], [AXIS + x, 250], [AXIS + x * 0.96, 344], [AXIS + (x * flare) / 112, hem + 10]),
          mix(hex, C.bone, 0.4),
        );
    // The strip starts and ends 8 beyond the skirt and is cut off by the shape, so it meets the
    // side edges without a gap.
    if (trim) {
      const edge = line(
        [AXIS - flare - 8, hem - 14],
        [AXIS - flare * 0.5, hem - 1],
        [AXIS, hem + 4],
        [AXIS + flare * 0.5, hem - 2],
        [AXIS + flare + 8, hem - 14],
      );
      page.form(band(edge, 30), cloth(trim, { line: 6.5 }));
    }
  });
  // Trim and stitches were painted right up to the edge and cover part of the line drawn with the
  // form, so the contour is laid on again.
  page.contour(shape, 9);
  if (thick) page.mould(shape, 0.35, { round: 60 });
}

export function stitches(page: Painting, path: Shape, hex: string, step = 17, width = 4.4): void {
  // The length is estimated from the number of points in the path, not measured, so `step` is
  // approximate. A path of 102 points counts as 306 and gets 18 stitches at step 17. Short paths
  // still get 3.
  const length = path.p.length * 3;
  const count = Math.max(3, Math.round(length / step));
  for (let i = 0; i < count; i++) {
    // A stitch fills 0.2 to 0.72 of its share of the path; the rest is the gap to the next.
    const [a, b] = [along(path, (i + 0.2) / count), along(path, (i + 0.72) / count)];
    page.ink(line([a.x, a.y], [b.x, b.y]), width, { hex, alpha: 0.8, head: 0.9, tail: 0.9 });
  }
}

export function patch(page: Painting, x: number, y: number, size: number, hex: string, turn = 0.1): void {
  // Turns the corner by about `turn` radians without sine and cosine, which is close enough for
  // small angles. With size 40 and turn 0.1, the first corner lands at x - 18, y - 22 instead of x
  // - 20, y - 20.
  const corner = (dx: number, dy: number): Pt => [x + dx * size - dy * size * turn, y + dy * size + dx * size * turn, 1];
  page.form(
    curve([corner(-0.5, -0.5), corner(0.5, -0.44), corner(0.46, 0.5), corner(-0.52, 0.44)]),
    cloth(hex, { line: 5, bulge: 0.3 }),
  );
  // One stitch for each side of the patch, running from 1.2 to 0.8 of its place so that it crosses
  // the edge. At size 40 the left one goes from x - 24 to x - 16, over the edge near x - 20.
  for (const [a, b] of [
    [-0.5, -0.2],
    [0.5, 0.1],
    [-0.1, -0.5],
    [0.1, 0.5],
  ])
    page.ink(line([x + a * size * 1.2, y + b * size * 1.2], [x + a * size * 0.8, y + b * size * 0.8]), 4.5, {
      hex: C.bone,
      alpha: 0.75,
    });
}

// ---------------------------------------------------------------- plates

export interface Plates {
  m: Mat;
  lace?: string;
  rows: number;
  cols: number;
  /** 0.3 for plates, 0.5 and more for fish scales. */
  corner?: number;
  lap?: number;
  backing?: string;
}

/**
 * `top` and `bottom` guide the first and last row and may reach past `shape`, since the plates are
 * clipped to it. The shading has to follow the plates, so that it rounds the whole surface and not
 * just the backing, and the contour closes the edge last.
 */
const plated = (page: Painting, shape: Shape, top: Shape, bottom: Shape, plates: Plates, wrap: number, body: number): void => {
  const { m, lace, rows, cols, corner, lap, backing = C.lacquer } = plates;
  page.form(shape, leather(backing, { line: 9 }));
  page.inside(shape, () => page.lamellar(top, bottom, rows, cols, m, { lace, corner, lap, wrap }));
  page.mould(shape, 0.8, { round: body, bulge: 0.9 }).contour(shape, 9);
};

/** A coat of plates round the body. */
export function platedTrunk(page: Painting, cut: Cut, plates: Plates): void {
  const { hem, flare = 138, thick = 0 } = cut;
  // The grid has to be wider than the trunk at the chest as well as at the hem, or bare backing
  // would show at the sides. With flare 138 and thick 10 it is 160, against a chest of 152.
  const wide = Math.max(flare, 150 + thick);
  const top = line([AXIS - wide, 122], [AXIS - wide * 0.5, 142], [AXIS + 2, 156], [AXIS + wide * 0.5, 142], [AXIS + wide, 122]);
  const bottom = line(
    [AXIS - wide - 4, hem - 6],
    [AXIS - wide * 0.5, hem + 8],
    [AXIS, hem + 13],
    [AXIS + wide * 0.5, hem + 7],
    [AXIS + wide + 4, hem - 8],
  );
  plated(page, trunk(cut), top, bottom, plates, 0.8, 110);
}

interface Guards {
  /** How far they reach down and out. */
  to?: number;
  out?: number;
  /**
   * A string is the colour of a cloth strip; a Metal makes a metal one. `trimmed` tells them apart
   * by their type.
   */
  trim?: Metal | string;
}

/**
 * `out` works more strongly further down (0.5, 0.8, then 1), so the guard swings away from the arm
 * while its top stays on the shoulder. With to 300 and out 6, the lower outer corner is 226 from
 * the axis at y 288.
 */
const guardShape = (side: -1 | 1, to: number, out: number) =>
  curve(
    sided(side, [
      [62, 112, 1],
      [116, 116],
      [178 + out * 0.5, 146],
      [207 + out * 0.8, lerp(146, to, 0.44)],
      [220 + out, to - 12, 1],
      [188, to + 10],
      [130, to, 1],
      [112, lerp(166, to, 0.5)],
      [84, 164],
    ]),
  );

const trimmed = (page: Painting, edge: Shape, trim: Metal | string, width = 18) =>
  page.form(band(edge, width), typeof trim === 'string' ? cloth(trim, { line: 6 }) : trim.body({ line: 6 }));

/** Guards of plates that hang over the upper arms. */
export function platedShoulders(page: Painting, plates: Plates, { to = 300, out = 6, trim }: Guards = {}): void {
  both((side) => {
    const shape = guardShape(side, to, out);
    // The dark glaze goes down before the guard. After it, it would dim the plates instead of the
    // sleeve beneath them.
    page.glaze(shape, 0, C.ink, 0.5, 14);
    const top = line(
      ...sided(side, [
        [60, 104],
        [150, 120],
        [214 + out, 192],
      ]),
    );
    const bottom = line(
      ...sided(side, [
        [118, to - 2],
        [176, to + 16],
        [234 + out, to - 14],
      ]),
    );
    plated(page, shape, top, bottom, plates, 0.3, 60);
    if (trim)
      trimmed(
        page,
        line(
          ...sided(side, [
            [221 + out, to - 16],
            [188, to + 5],
            [131, to - 4],
          ]),
        ),
        trim,
      );
  });
}

/** Guards of one piece: leather, or metal in `bands` that slide over each other. */
export function capShoulders(
  page: Painting,
  m: (o?: Partial<Mat>) => Mat,
  { to = 236, out = 6, trim, bands = 1 }: Guards & { bands?: number } = {},
): void {
  both((side) => {
    // Counts down so that the lowest band is painted first and the ones above overlap it.
    for (let i = bands - 1; i >= 0; i--) {
      // Feet lie 40 apart and end at `to`: three bands with to 236 stop at 156, 196 and 236. A
      // single band takes the share 1, which avoids dividing 0 by 0.
      const foot = lerp(to - (bands - 1) * 40, to, bands > 1 ? i / (bands - 1) : 1);
      const shape = guardShape(side, foot, out + i * 2);
      page.glaze(shape, 0, C.ink, 0.4, 12);
      page.form(shape, m({ line: 9, round: 40, tone: side > 0 ? -0.05 : 0 }));
      if (trim)
        trimmed(
          page,
          line(
            ...sided(side, [
              [216 + out, foot - 16],
              [186, foot + 3],
              [131, foot - 6],
            ]),
          ),
          trim,
          15,
        );
    }
  });
}

/** Straps that hold a vest or breastplate at the shoulders. */
export const straps = (page: Painting, m: Mat, width = 40) =>
  both((side) => page.form(band(line(...sided(side, '76,110 92,146 90,190')), width), m));

/** The breastplate: from the collar bones to the waist. */
export const breastShape = (wide = 0, to = 338): Shape =>
  curve([
    [AXIS - 74, 134, 1],
    [AXIS - 112 - wide, 164],
    [AXIS - 122 - wide, 230],
    [AXIS - 106 - wide * 0.8, 300],
    [AXIS - 92, to, 1],
    [AXIS, to + 16],
    [AXIS + 90, to - 2, 1],
    [AXIS + 106 + wide * 0.8, 300],
    [AXIS + 122 + wide, 230],
    [AXIS + 110 + wide, 164],
    [AXIS + 72, 132, 1],
    [AXIS + 38, 168],
    [AXIS + 4, 180],
    [AXIS - 34, 170],
  ]);

/** Muscles as they were beaten into breastplates. */
export const muscles: Relief[] = [
  bump(15, 212, 212, 44, 32),
  bump(15, 318, 210, 42, 32),
  ridge(-12, 9, '266,184 266,250 266,330'),
  ridge(-10, 9, '186,250 222,260 262,248'),
  ridge(-10, 9, '270,248 308,260 346,248'),
  ridge(-7, 8, '206,296 264,306 322,294'),
];

/** Plates on straps that hang from the belt: an own shape for each, so that they can swing. */
export function tassets(count: number, from: number, to: number, flare: number, paint: (shape: Shape, i: number) => void): void {
  // Sorted by distance from the middle, farthest first, so the middle plate ends on top. Five
  // plates are painted in the order 0, 4, 1, 3, 2.
  const order = Array.from({ length: count }, (_, i) => i).sort(
    (a, b) => Math.abs(b - (count - 1) / 2) - Math.abs(a - (count - 1) / 2),
  );
  for (const i of order) {
    // The x of the k-th dividing line: for 4 plates and a half width of 116 they are 148, 206,
    // 264, 322 and 380.
    const at = (k: number, half: number) => AXIS + (k / count - 0.5) * 2 * half;
    // Lets the row sag like the belt it hangs from: with five plates the outer ones drop 4.3 and
    // the middle one 14.
    const drop = 14 * Math.sin(((i + 0.5) / count) * Math.PI);
    // The index still counts from left to right, whatever the painting order. Neighbours overlap
    // by 6 at the top and 2 at the foot, so no gap opens between them.
    paint(
      curve([
        [at(i, 116) - 3, from + drop, 1],
        [at(i + 1, 116) + 3, from + drop, 1],
        [at(i + 1, flare) + 1, to + drop - 8, 1],
        [(at(i, flare) + at(i + 1, flare)) / 2, to + drop + 5],
        [at(i, flare) - 1, to + drop - 8, 1],
      ]),
      i,
    );
  }
}

// ---------------------------------------------------------------- what closes and adorns a coat

export function scarf(page: Painting, hex: string, width = 34): void {
  const folds = ridge(-8, 5, '206,98 226,138 268,166 310,136 328,96');
  page.form(
    band(line('198,92 214,132 268,168 320,132 336,90'), [width * 0.74, width, width * 1.14, width, width * 0.74]),
    cloth(hex, { line: 7, relief: [folds] }),
  );
}

/** A stiff collar of metal or hide that stands up round the neck. */
export const gorget = (page: Painting, m: Mat) => {
  page.form(curve('186,120! 196,88 216,74! 230,116 266,134 304,114 320,72! 338,86 346,116! 318,158 268,180 214,160'), m);
};

export const girdle = (page: Painting, m: Mat, width = 32, y = 352) =>
  page.form(band(line([AXIS - 128, y - 2], [AXIS, y + 18], [AXIS + 128, y - 4]), width), m);

/**
 * The default height suits a girdle at y 352, whose middle hangs at 370; move both together.
 */
export const buckle = (page: Painting, metal: Metal, y = 368, r = 22) => {
  page.form(oval(AXIS + 4, y, r * 1.15, r), metal.body({ line: 7 }));
  page.ink(oval(AXIS + 4, y, r * 0.56, r * 0.46), 4.5, { hex: metal.cut });
};

/** The ends of a sash that hang down in front. */
export function sash(page: Painting, hex: string, to = 470): void {
  // The right end goes first and stops 20 higher, so the longer left one lies over it. Both paths
  // pass y 410, so `to` has to lie well past 430.
  page.form(
    band(line([270, 366], [292, 410], [286, to - 20]), [24, 34, 40]),
    cloth(hex, { line: 7, relief: [ridge(-8, 6, [272, 376], [292, 420], [288, to - 24])] }),
  );
  page.form(
    band(line([262, 366], [258, 410], [244, to]), [24, 34, 42]),
    cloth(hex, { line: 7, relief: [ridge(8, 7, [262, 376], [258, 420], [246, to])] }),
  );
  // The knot comes last because it hides the tops of both ends.
  page.form(oval(266, 368, 24, 20), cloth(hex, { line: 7, bulge: 1 }));
}

export function rope(page: Painting, y = 352, hex: string = C.hemp): void {
  const cord = line([AXIS - 128, y - 2], [AXIS, y + 18], [AXIS + 128, y - 4]);
  page.form(band(cord, 20), leather(hex, { line: 6.5, wear: 0.2 }));
  // Slanted strokes give the twist: steps of 0.055 from 0.03 make 18 of them, the last at 0.965.
  for (let t = 0.03; t < 1; t += 0.055) {
    const { x, y: cy } = along(cord, t);
    page.ink(line([x - 5, cy + 9], [x + 5, cy - 9]), 4, { alpha: 0.7 });
  }
  for (const end of ['270,366 290,392 286,430', '262,366 252,396 258,420'])
    page.inlay(line(end), 13, hex, { head: 0.9, tail: 0.9 });
  page.form(oval(266, 368, 17, 15), leather(hex, { line: 6 }));
}

/** Guards on the forearms; the fists stay free. */
export function bracers(page: Painting, m: (o?: Partial<Mat>) => Mat, hex?: string): void {
  both((side) => {
    // The near guard reaches y 346 and the far one 337; both stop short of the fists, which begin
    // at 350.
    const wrist = line(...sided(side, side < 0 ? '196,296 194,322 191,346' : '196,292 194,316 191,337'));
    page.form(band(wrist, [54, 48, 42]), m({ line: 7.5, tone: side > 0 ? -0.05 : 0 }));
    if (!hex) return;
    const { x, y } = along(wrist, 0.92);
    page.form(band(line([x - 23, y - 2], [x, y + 3], [x + 23, y - 2]), 12), cloth(hex, { line: 5 }));
  });
}

/** A polished disc over the heart. */
export function mirrorDisc(page: Painting, x: number, y: number, r: number, metal: Metal, rim: Metal = metals.gold): void {
  page.form(oval(x, y, r, r * 1.02), rim.body({ line: 8 }));
  // The face covers 0.76 of the disc already painted, and what remains is the rim: 9.6 at the
  // sides for a radius of 40.
  const face = oval(x, y, r * 0.76, r * 0.78);
  page.form(face, metal.body({ line: 6, patina: 0, tone: 0.06, bulge: 0.7 }));
  page.glint(
    face,
    line([x, y - r], [x, y + r]),
    [
      [0.4, r * 0.24],
      [0.55, r * 0.1],
    ],
    0.5,
    metal.shine,
  );
}

/**
 * The hairs fan out from the chest at y 230: the angle from there is damped by 0.6 and turned by
 * 0.7 radians. Straight below that point it gives 1.64, almost straight down; level with it on the
 * right, 0.7.
 */
export function furTrim(page: Painting, path: Shape, width: number, hex: string): void {
  const shape = band(path, width, false);
  page.fur(shape, { ...cloth(hex), bulge: 0.9 }, (x, y) => Math.atan2(y - 230, x - AXIS) * 0.6 + 0.7, {
    n: 260,
    len: width * 0.46,
    width: 7,
    edge: 5,
    curl: 0.5,
  });
}

/** Studs over a shape, in rows that follow the body. */
export function studded(page: Painting, shape: Shape, rows: number[], count: number, r: number, metal: Metal, half = 150): void {
  page.inside(shape, () => {
    for (const [i, y] of rows.entries())
      for (let k = 0; k < count; k++) {
        // Runs from -1 to 1, odd rows shifted by half a step. With a count of 5, even rows go from
        // -1 to 0.78 and odd ones from -0.78 to 1, so two rows together are even on both sides.
        const share = ((k + (i % 2 ? 0.5 : 0)) / (count - 0.5)) * 2 - 1;
        // The sine crowds the studs towards the sides, as on a round body seen from the front.
        const x = AXIS + Math.sin(share * 1.4) * half;
        page.form(oval(x, y + 15 * (1 - share * share), r, r * 0.94), metal.body({ line: 4.5, patina: 0.1, tone: 0.08 }));
      }
  });
}

/** Tassels at the shoulders. */
export const shoulderTassels = (page: Painting, hex: string, y = 214, x = 206) =>
  both((side) => tassel(page, AXIS + side * x, y, 70, 16, hex));
