/*
 * Paints what sits on or hangs from a shaft: axes, hammers, clubs, chains and rods, spear points,
 * dagger-axes and bindings. The shaft runs along x 0 and y grows downwards, so a blade that looks
 * left has negative x. The larger blades are built as an outline, filled with metal, given edge
 * and pattern clipped to that outline, and finished with glint and contour. Parts whose roots must
 * be hidden are painted before what covers them, so the order inside a function matters. No state
 * is kept between calls except what is on the page.
 */
import {
  C,
  band,
  curve,
  leather,
  line,
  oval,
  placed,
  rect,
  ridge,
  stone,
  type Mat,
  type Painting,
  type Points,
  type Pt,
  type Shape,
} from '../kit';
import { twoEdged } from './blades';
import { metals, type Metal } from './metals';
import { collar, rivet, spindle } from './parts';

// What sits on a shaft. `y` is the middle of the socket.

type Part = (page: Painting) => unknown;

interface AxeHead {
  y: number;
  metal: Metal;
  /** From the shaft to the edge. */
  reach: number;
  /** How far the edge rises above and falls below the socket. */
  up: number;
  down: number;
  /** Its neck: half the height where it leaves the shaft. */
  neck?: number;
  /**
   * Left out, it is 'poll'; 'none' matches no branch below and leaves the back bare.
   */
  back?: 'none' | 'poll' | 'spike' | 'blade';
  /** Painted on the cheek, between shaft and edge. */
  face?: Part;
  /**
   * For an edge of another metal than the cheek; it colours the ground strip and the glint, and is
   * `metal` if left out.
   */
  edge?: Metal;
  /**
   * Width of the sleeve round the shaft, 42 if left out. Poll and spike start at x 12, so it has
   * to stay above 24 to cover their roots.
   */
  socket?: number;
}

/**
 * Widths are shares of `reach`, heights are plain distances from `y`. Side 1 looks to the left.
 * `neck` must have the same default here as in `axeHead`, which fits the socket and the back to
 * it.
 */
const axeBlade = (side: 1 | -1, { y, reach, up, down, neck = 28 }: AxeHead) => {
  const at = (x: number, dy: number, corner = 0): Pt => [-side * x * reach, y + dy, corner];
  const edge = [at(0.74, -up, 1), at(0.93, -up * 0.52), at(1, (down - up) * 0.3), at(0.95, down * 0.5), at(0.7, down, 1)];
  const outline = [
    at(0, -neck, 1),
    at(0.34, -neck - 3),
    at(0.56, -up * 0.62),
    ...edge,
    at(0.5, down * 0.6),
    at(0.32, neck + 2),
    at(0, neck, 1),
  ];
  // Mirroring turns the outline the other way round, so the back blade's points are reversed to
  // keep the same direction. The edge is a separate list without corner marks and keeps running
  // from top to bottom.
  return { outline: curve(side > 0 ? outline : outline.reverse()), edge: line(...edge.map(([x, py]) => [x, py])) };
};

/** An axe head whose edge looks to the left, away from the bearer's face. */
export function axeHead(page: Painting, head: AxeHead): void {
  const { y, metal, reach, neck = 28, back = 'poll', face, edge: ground = metal, socket = 42 } = head;
  const cheek = (side: 1 | -1, look: AxeHead) => {
    const { outline, edge } = axeBlade(side, look);
    page.form(outline, metal.body({ line: 8, bulge: 0.5, round: 26 }));
    page.inside(outline, () => {
      // The picture belongs to the main blade, so a back blade stays plain. It is painted before
      // the ground edge, which covers whatever reaches too far out.
      if (side > 0) face?.(page);
      // The strip is centred on the edge and its outer half is clipped away. With reach 100 it is
      // 36 wide and 18 of that remain.
      page.form(band(edge, look.reach * 0.36, false), ground.edge({ tone: 0.14, patina: 0.1 }));
      // A copy of the edge, shrunk a little and moved 0.19 of the reach towards the shaft, so that
      // it marks the inner border of the ground strip.
      page.ink(placed(edge, side * look.reach * 0.19, 0, 0.94, 0, -side * look.reach, y), 4.5, { hex: metal.cut, alpha: 0.8 });
    });
    page.glint(
      outline,
      edge,
      [
        [0.3, 15],
        [0.4, 6],
      ],
      ground.polish,
      ground.shine,
    );
    page.contour(outline, 8);
  };
  // A smaller copy of the whole head on the other side: reach 100, up 60 and down 80 become 42,
  // 33.6 and 44.8. The neck keeps its size, so it still fits the socket.
  if (back === 'blade') cheek(-1, { ...head, reach: reach * 0.42, up: head.up * 0.56, down: head.down * 0.56 });
  if (back === 'poll')
    page.form(
      curve([
        [12, y - neck, 1],
        [44, y - neck + 2],
        [52, y],
        [44, y + neck - 2],
        [12, y + neck, 1],
      ]),
      metal.body({ line: 7 }),
    );
  if (back === 'spike')
    page.form(
      curve([
        [12, y - 18, 1],
        [50, y - 12],
        [88, y + 6, 1],
        [50, y + 14],
        [12, y + 18, 1],
      ]),
      metal.body({ line: 7 }),
    );
  cheek(1, head);
  // The socket comes after blade and back because both begin behind it. It stands out 14 beyond
  // the neck above and below.
  page.form(band(line([0, y - neck - 14], [0, y + neck + 14]), socket), metal.body({ line: 7 }));
  for (const dy of [-neck - 2, neck + 2])
    page.ink(line([-socket / 2 + 3, y + dy], [0, y + dy + 3], [socket / 2 - 3, y + dy]), 5, { hex: metal.cut });
}

// ---------------------------------------------------------------- hammers and clubs

/** A block across the shaft, with a thicker ring at each face. */
export function blockHead(
  page: Painting,
  y: number,
  half: number,
  height: number,
  m: (o?: Partial<Mat>) => Mat,
  caps?: Metal,
): void {
  // The faces bulge by 3, while top and bottom are drawn in at the middle: a height of 100
  // measures 86 over the shaft.
  const block = curve([
    [-half, y - height / 2, 1],
    [0, y - height * 0.43],
    [half, y - height / 2, 1],
    [half + 3, y],
    [half, y + height / 2, 1],
    [0, y + height * 0.43],
    [-half, y + height / 2, 1],
    [-half - 3, y],
  ]);
  page.form(block, m({ line: 9 }));
  // Without `caps` the list is empty and no rings are painted, which is why the `!` below holds.
  for (const side of caps ? [-1, 1] : []) {
    // A ring 26 wide that stands 5 out over the face: with half 60 it runs from 39 to 65, and it
    // is 0.12 of the height taller than the block.
    const cap = rect(side * (half - 8) - 13, y - height * 0.56, 26, height * 1.12);
    page.form(cap, caps!.body({ line: 7 }));
  }
}

/** A river stone, lashed crosswise. */
export function stoneHead(page: Painting, y: number): void {
  const rock = curve([
    [-78, y - 30],
    [-40, y - 56],
    [26, y - 52],
    [70, y - 34],
    [80, y + 12],
    [48, y + 46],
    [-18, y + 50],
    [-70, y + 34],
    [-88, y],
  ]);
  page.form(
    rock,
    stone(C.ash, {
      line: 9,
      relief: [ridge(-10, 8, [30, y - 50], [44, y - 10], [70, y + 10]), ridge(8, 12, [-70, y - 10], [-40, y - 30], [0, y - 30])],
    }),
  );
  // The clip is the rock enlarged by 0.08 round its middle, so the lashings stick out a little
  // past the stone and seem to pass round it.
  page.inside(placed(rock, 0, 0, 1.08, 0, 0, y), () => {
    // Two strips lean one way and two the other; the second pair is painted over the first, which
    // makes the crossing.
    for (const [from, to] of [
      [-34, 26],
      [-20, 40],
      [30, -30],
      [44, -16],
    ])
      page.form(band(line([from, y - 60], [(from + to) / 2, y], [to, y + 58]), 11), leather(C.hemp, { line: 5 }));
  });
}

/** A head that grows round the top of the shaft like a melon, with `ribs` standing out. */
export function melonHead(
  page: Painting,
  y: number,
  half: number,
  height: number,
  ribs: number,
  metal: Metal,
  between?: string,
): void {
  const melon = spindle([
    [half * 0.4, y - height / 2, 1],
    [half * 0.9, y - height * 0.3],
    [half, y],
    [half * 0.86, y + height * 0.32],
    [half * 0.42, y + height / 2, 1],
  ]);
  page.form(melon, metal.body({ line: 9, round: half * 0.7 }));
  page.inside(melon, () => {
    for (let i = 0; i < ribs; i++) {
      // Evenly spaced angles seen from the front, so the lines crowd towards the sides. Six of
      // them with half 40 lie at about 10, 28 and 39 on either side of the middle.
      const x = Math.sin(((i + 0.5) / ribs - 0.5) * Math.PI) * half;
      // The ends draw in to 0.42, close to the melon's own width at top and bottom, so the lines
      // follow its swelling.
      const path = line([x * 0.42, y - height / 2], [x, y], [x * 0.42, y + height / 2]);
      page.ink(path, 7, { hex: between ?? metal.cut, head: 0.8, tail: 0.8 });
      // The light line lies 6 to the left of the groove and makes the rib beside it stand out.
      page.ink(placed(path, -6, 0, 1, 0, 0, 0), 3.4, { hex: metal.shine, alpha: 0.7 });
    }
  });
  // Shading after the grooves, so that it darkens them too; the contour then restores the edge
  // they were clipped at.
  page.mould(melon, 0.7, { round: half * 0.7 }).contour(melon, 9);
}

/** A club's thick end from `top` to `foot`. */
export const clubShape = (top: number, foot: number, thick: number, thin: number): Shape =>
  spindle([
    [thick * 0.7, top, 1],
    [thick, top + 18],
    [thick * 0.96, top + (foot - top) * 0.5],
    [thin, foot, 1],
  ]);

/** Studs in rows on a round head; every other row is shifted. */
export function studs(page: Painting, rows: number[], half: number, count: number, r: number, metal: Metal): void {
  for (const [i, y] of rows.entries())
    for (let k = 0; k < count; k++) {
      // With a count of 5, even rows run from -0.5 to 0.39 and odd ones from -0.39 to 0.5. The
      // 0.92 keeps the outermost stud just inside the outline.
      const place = (k + (i % 2 ? 0.5 : 0)) / (count - 0.5) - 0.5;
      rivet(page, Math.sin(place * Math.PI * 0.92) * half, y, r, metal);
    }
}

/** Wolf's teeth: spikes that stand out at both sides and look at you in the middle. */
export function spikes(page: Painting, rows: number[], half: number, length: number, metal: Metal): void {
  const tooth = (x: number, y: number, dx: number, dy: number) => {
    const wide = 11;
    // The base, 22 wide, is laid across the direction in which the tooth points: upright for teeth
    // at the sides, level for those in the middle. Without this a side tooth would be a sliver.
    const turned = Math.abs(dx) > Math.abs(dy);
    const [wx, wy] = turned ? [0, wide] : [wide, 0];
    page.form(
      curve([
        [x - wx, y - wy, 1],
        [x + dx, y + dy, 1],
        [x + wx, y + wy, 1],
      ]),
      metal.body({ line: 5, tone: 0.1 }),
    );
  };
  for (const y of rows) {
    // Rooted 4 inside the outline, so that no gap shows between tooth and head.
    tooth(-half + 4, y, -length, -8);
    tooth(half - 4, y, length, -8);
  }
  // Middle teeth stand between the rows, base 24 below a row and point at its height, one and two
  // by turns. The last row gets none, since they would hang below it; `rows` therefore has to run
  // from top to bottom.
  for (const [i, y] of rows.entries()) {
    if (i === rows.length - 1) continue;
    for (const x of i % 2 ? [-half * 0.5, half * 0.5] : [0]) tooth(x, y + 24, 0, -24);
  }
}

// ---------------------------------------------------------------- chains

/** Links along a path. */
export function chain(page: Painting, path: Shape, count: number, metal: Metal, r = 9): void {
  for (let i = 0; i < count; i++) {
    const t = (i + 0.5) / count;
    // Picks the nearest stored point of the path, so the links are spread by number of points, not
    // by length. With 61 points and 10 links, the first sits at point 3 and the last at 57.
    const k = Math.round(t * (path.p.length - 1));
    const [x, y] = path.p[k];
    // The direction is taken from two points back. At the very first point there is nothing
    // behind, both differences are 0 and the link lies level.
    const [px, py] = path.p[Math.max(0, k - 2)];
    const dir = Math.atan2(y - py, x - px);
    // Odd links are seen from the edge and even ones from the front; the latter get a dark hole
    // below.
    const link = i % 2 ? oval(x, y, r * 1.15, r * 0.5, dir) : oval(x, y, r * 1.2, r * 0.86, dir);
    page.form(link, metal.body({ line: 5 }));
    if (i % 2 === 0) page.form(oval(x, y, r * 0.5, r * 0.28, dir), leather(C.ink, { line: 0 }));
  }
}

/** Iron rods joined by rings along a path, each `width` thick. */
export function rods(page: Painting, joints: Pt[], width: number, metal: Metal, face?: (from: Pt, to: Pt) => void): void {
  for (let i = 0; i < joints.length - 1; i++) {
    const [a, b] = [joints[i], joints[i + 1]];
    const inner = (t: number): Pt => [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t];
    // A rod leaves 0.12 free at both ends for the rings: between joints 100 apart it runs from 12
    // to 88.
    page.form(band(line(inner(0.12), inner(0.5), inner(0.88)), [width * 0.8, width, width * 0.8]), metal.body({ line: 6 }));
    face?.(inner(0.2), inner(0.8));
  }
  // The rings go over the gaps once the rods are done. The last joint gets none; whatever hangs
  // there is left to the caller.
  for (const [x, y] of joints.slice(0, -1)) page.form(oval(x, y, width * 0.42), metal.body({ line: 5, tone: 0.08 }));
}

// ---------------------------------------------------------------- points

interface SpearHead {
  tip: number;
  /**
   * From the tip to the foot of the blade; the socket goes 34 further.
   */
  length: number;
  /** Half its width at the widest place. */
  half: number;
  metal: Metal;
  kind?: 'leaf' | 'lozenge' | 'needle' | 'barbed' | 'flame';
  pattern?: Part;
  midrib?: boolean;
  socket?: Metal;
}

/**
 * Half widths paired with a share of the length, 0 at the tip and 1 at the foot; a third number 1
 * marks a corner. The foot is 9 to 11 whatever `half` is, so that it fits the socket.
 */
const points: Record<NonNullable<SpearHead['kind']>, (half: number) => [number, number, number?][]> = {
  leaf: (half) => [
    [0, 0, 1],
    [half * 0.7, 0.24],
    [half, 0.5],
    [half * 0.7, 0.76],
    [9, 0.92],
    [9, 1, 1],
  ],
  lozenge: (half) => [
    [0, 0, 1],
    [half * 0.62, 0.3],
    [half, 0.6, 1],
    [11, 0.86],
    [10, 1, 1],
  ],
  needle: (half) => [
    [0, 0, 1],
    [half * 0.6, 0.3],
    [half, 0.72],
    [half * 0.8, 0.86],
    [9, 1, 1],
  ],
  // The list steps back from 0.8 to 0.68 on purpose: on a length of 100 the barbs hang down to 80
  // and their notch lies at 68.
  barbed: (half) => [
    [0, 0, 1],
    [half * 0.5, 0.34],
    [half, 0.8, 1],
    [half * 0.34, 0.68, 1],
    [9, 1, 1],
  ],
  flame: (half) => [
    [0, 0, 1],
    [half * 0.5, 0.2],
    [half, 0.44, 1],
    [half * 0.56, 0.58],
    [half * 0.92, 0.74, 1],
    [11, 0.88],
    [10, 1, 1],
  ],
};

/** A point that looks up; its socket reaches a little further down. */
export function spearHead(page: Painting, look: SpearHead): void {
  const { tip, length, half, metal, kind = 'leaf', pattern, midrib, socket = metal } = look;
  // Turns shares into heights: a leaf with tip at -300 and length 100 is widest at -250.
  const outline = spindle(points[kind](half).map(([w, t, corner]) => [w, tip + t * length, corner ?? 0]));
  const foot = tip + length;
  page.form(
    spindle([
      [11, foot - 20, 1],
      [12, foot],
      [15, foot + 34, 1],
    ]),
    socket.body({ line: 6 }),
  );
  // The blade follows the socket because it has to cover the socket's upper 20; the collar then
  // closes the lower end.
  twoEdged(page, outline, tip, foot - length * 0.06, { metal, pattern, midrib, line: 6.5 });
  collar(page, foot + 30, 34, 13, socket.body({ line: 5 }));
}

/** The dagger-axe's blade: a beak to the left at `y`, its neck running down the shaft, a tang behind. */
export function beak(
  page: Painting,
  y: number,
  reach: number,
  metal: Metal,
  { neck = 96, tang = 52, hook = false, pattern }: { neck?: number; tang?: number; hook?: boolean; pattern?: Part } = {},
): void {
  // How far the point sinks below `y`: a hooked beak bends down 46, a plain one 20.
  const drop = hook ? 46 : 20;
  const outline: Points = [
    [16, y - 22, 1],
    [-reach * 0.4, y - 26],
    [-reach * 0.86, y - 12 + drop * 0.3],
    [-reach, y + drop, 1],
    [-reach * 0.8, y + drop * 0.5 + 16],
    [-reach * 0.42, y + 14],
    [-34, y + 26],
    [-24, y + neck * 0.6],
    [-20, y + neck, 1],
    [16, y + neck, 1],
  ];
  const shape = curve(outline);
  // A tang of 0 leaves it out. It is painted before the blade, which reaches to x 16 and hides its
  // root at 10.
  if (tang)
    page.form(
      curve([
        [10, y - 16, 1],
        [tang, y - 18, 1],
        [tang + 10, y + 2],
        [tang - 2, y + 18, 1],
        [10, y + 14, 1],
      ]),
      metal.body({ line: 6 }),
    );
  page.form(shape, metal.edge({ tone: 0.04, bulge: 0 }));
  // Follows the lower side of the outline from neck to point. These numbers are written out twice,
  // so a change of shape has to be made in both places.
  const edge = line(
    [-30, y + neck],
    [-34, y + 30],
    [-reach * 0.42, y + 14],
    [-reach * 0.8, y + drop * 0.5 + 16],
    [-reach, y + drop],
  );
  page.inside(shape, () => {
    // Pattern first, so that the ground edge lies over it and stays bright.
    pattern?.(page);
    page.form(band(edge, 24, false), metal.edge({ tone: 0.17 }));
    page.ink(line([10, y - 4], [-reach * 0.4, y - 8], [-reach * 0.9, y + drop * 0.7]), 4.4, { hex: metal.cut, alpha: 0.8 });
  });
  page.glint(
    shape,
    line([0, y], [-reach, y + drop]),
    [
      [0.4, 12],
      [0.52, 5],
    ],
    metal.polish,
    metal.shine,
  );
  page.contour(shape, 7);
  // Three lashings at fixed places, for a neck of 96 at 6, 48 and 84 below `y`. They come after
  // the contour because they are tied over the blade.
  for (const dy of [6, neck * 0.5, neck - 12])
    page.form(band(line([-17, y + dy], [17, y + dy + 2]), 10), leather(C.rust, { line: 4 }));
}

/** A crescent beside the point of a halberd: it turns its hollow to the shaft. */
export function crescent(page: Painting, y: number, side: 1 | -1, reach: number, half: number, metal: Metal): void {
  const at = (x: number, dy: number, corner = 0): Pt => [side * x, y + dy, corner];
  // Two bars carry the moon. They are painted first and run to 0.72 of the reach, past the hollow
  // at 0.68 or less, so the moon hides their ends.
  for (const dy of [-half * 0.3, half * 0.3]) page.form(band(line(at(8, dy), at(reach * 0.72, dy)), 13), metal.body({ line: 6 }));
  // The outer curve goes down and the inner one comes back up: with reach 100 the moon is 32 thick
  // in the middle, from 68 to 100, and its horns draw in to 44.
  const moon = curve([
    at(reach * 0.44, -half, 1),
    at(reach * 0.86, -half * 0.62),
    at(reach, 0),
    at(reach * 0.86, half * 0.62),
    at(reach * 0.44, half, 1),
    at(reach * 0.64, half * 0.5),
    at(reach * 0.68, 0),
    at(reach * 0.64, -half * 0.5),
  ]);
  page.form(moon, metal.edge({ tone: 0.08, line: 7 }));
  page.ink(line(at(reach * 0.72, -half * 0.6), at(reach * 0.84, 0), at(reach * 0.72, half * 0.6)), 4.4, {
    hex: metal.cut,
    alpha: 0.8,
  });
}

/** Leather bands round a shaft. */
export const lashings = (page: Painting, places: number[], width: number, hex: string = C.leather) => {
  for (const y of places)
    page.form(band(line([-width / 2, y - 3], [0, y + 2], [width / 2, y - 2]), 12), leather(hex, { line: 4.5 }));
};

export const ironBound = (page: Painting, places: number[], width = 28, metal: Metal = metals.iron) => {
  for (const y of places) collar(page, y, width, 16, metal.body({ line: 5 }));
};
