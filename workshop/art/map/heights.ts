import { C, along, curve, line, mix, oval, ridge, rng, stone, type Painting, type Pt } from '../kit';
import { fadeFoot } from './ground';

/* Mountains as the old painters saw them: heads of azurite, flanks of malachite, feet of ochre that fade into the silk. */

export interface Peak {
  /** The middle of its foot. */
  x: number;
  foot: number;
  wide: number;
  high: number;
  /** A crag breaks in ledges; a hill is round. */
  crag?: boolean;
}

export interface Pigments {
  head: string;
  flank: string;
  foot: string;
  /** Of the strokes that shape the rock. */
  stroke: string;
  /** How far the head's colour reaches down, and how strong it is. */
  crown?: number;
}

export const blueGreen: Pigments = {
  head: mix(C.azurite, C.silk, 0.12),
  flank: mix(C.malachite, C.silk, 0.2),
  foot: '#c89a58',
  stroke: '#1d2a2c',
};
export const snowy: Pigments = { head: '#f4f1e6', flank: '#9fb2bb', foot: '#e4e0d2', stroke: '#3c4c5c', crown: 0.96 };
export const greyRock: Pigments = { head: '#8b877c', flank: '#7d796e', foot: '#a58a60', stroke: '#1d2a2c', crown: 0.3 };

/** Half the width (a share of the whole) at each height (a share of the way down); 1 marks a ledge. */
const profiles = {
  crag: [
    [0.09, 0.05, 0],
    [0.15, 0.12, 1],
    [0.16, 0.22, 0],
    [0.21, 0.31, 0],
    [0.27, 0.38, 1],
    [0.29, 0.5, 0],
    [0.35, 0.6, 0],
    [0.42, 0.68, 1],
    [0.45, 0.82, 0],
    [0.56, 1, 1],
  ],
  hill: [
    [0.1, 0.015, 0],
    [0.17, 0.06, 0],
    [0.23, 0.14, 0],
    [0.29, 0.25, 0],
    [0.34, 0.36, 0],
    [0.39, 0.48, 0],
    [0.43, 0.58, 0],
    [0.48, 0.7, 0],
    [0.52, 0.84, 0],
    [0.6, 1, 1],
  ],
};

function peak(
  page: Painting,
  { x, foot, wide, high, crag = false }: Peak,
  pigments: Pigments,
  width: number,
  below: number,
): void {
  const random = rng(`${page.name} ${x}`);
  const stray = (share: number): number => (random() - 0.5) * wide * share;
  const top = foot - high;
  const lean = stray(0.3);
  const side = (way: 1 | -1): Pt[] =>
    profiles[crag ? 'crag' : 'hill'].map(([out, down, corner]) => [
      x + lean * (1 - down) + way * out * wide + stray(crag ? 0.07 : 0.03),
      top + down * high + stray(0.04),
      corner,
    ]);
  const [left, right] = [side(-1), side(1)];
  const summit: Pt = [x + lean, top - high * 0.015];
  const outline = curve([[x - wide * 0.76, below, 1], ...left.toReversed(), summit, ...right, [x + wide * 0.76, below, 1]]);

  const inwards = ([px, py]: Pt, across: number, down = 0): Pt => [px + across * wide, py + down * high];
  const ribs: Pt[][] = [
    [inwards(summit, 0, 0.05), inwards(summit, -0.03, 0.42), [x + wide * 0.05, top + high * 0.95]],
    [left[1], inwards(left[3], 0.07), inwards(left[6], 0.12, 0.1)],
    [left[4], inwards(left[5], 0.08, 0.06), inwards(left[8], 0.1, 0.1)],
    [right[1], inwards(right[3], -0.06, 0.04), inwards(right[6], -0.14, 0.14)],
    [right[4], inwards(right[5], -0.07, 0.06), inwards(right[8], -0.1, 0.1)],
  ];
  const { head, flank, stroke, crown = 0.82 } = pigments;
  const relief = ribs.map((rib) => ridge(wide * 0.075, wide * 0.055, ...rib));
  page.form(
    outline,
    stone(flank, { line: 0, rim: 0.06, round: wide * 0.3, bulge: 0.8, speck: 0.12, streak: 0.1, dir: 1.5, relief }),
  );
  page.inside(outline, () => {
    page.glaze(oval(x + lean, top + high * 0.04, wide * 0.4, high * 0.27), 0, head, crown, wide * 0.13);
    page.glaze(oval(x, foot + high * 0.02, wide * 0.8, high * 0.32), 0, pigments.foot, 0.85, wide * 0.16);
    // one long stroke down each fold, short ones falling from it
    for (const rib of ribs) {
      const way = line(...rib);
      page.ink(way, width * 0.72, { hex: stroke, alpha: 0.72, head: 0.8, tail: 0.05 });
      for (let i = 1; i < 7; i++) {
        const at = along(way, i / 8);
        page.ink(
          line([at.x + 2, at.y], [at.x + wide * 0.035, at.y + high * 0.05], [at.x + wide * 0.04, at.y + high * 0.1]),
          width * 0.5,
          {
            hex: stroke,
            alpha: 0.34,
            head: 0.9,
            tail: 0.02,
          },
        );
      }
    }
  });
  const seen = outline.p.filter(([, py]) => py < foot + high * 0.04);
  page.ink({ closed: false, p: seen }, width, { hex: mix(C.ink, stroke, 0.35), head: 0.1, tail: 0.1 });
}

/** A chain of peaks, those behind first. Its feet are gone at `end`. */
export function range(page: Painting, peaks: readonly Peak[], pigments: Pigments, end: number, width = 4.4): void {
  for (const one of peaks) peak(page, one, pigments, width, end);
  const low = Math.max(...peaks.map(({ foot }) => foot));
  fadeFoot(page, low - (end - low), end);
}

/** Rocks that something is built into: their feet end at FRONT of a camp. */
export const outcrop = (page: Painting, peaks: readonly Peak[], pigments: Pigments): void => range(page, peaks, pigments, 450, 7);

/** A ridge that fills the page from edge to edge: in the game many overlap to one range. */
const chain: readonly Peak[] = [
  { x: 148, foot: 232, wide: 150, high: 150, crag: true },
  { x: 362, foot: 230, wide: 156, high: 172, crag: true },
  { x: 250, foot: 252, wide: 196, high: 234, crag: true },
  { x: 104, foot: 270, wide: 130, high: 112 },
  { x: 408, foot: 268, wide: 130, high: 118 },
  { x: 170, foot: 288, wide: 136, high: 96 },
  { x: 334, foot: 290, wide: 158, high: 116 },
];

export const rockRidge = (page: Painting): void => range(page, chain, blueGreen, 326);
export const snowRidge = (page: Painting): void => range(page, chain, snowy, 332);

/** Peaks of bare rock, alone on their page; their foot is its lower edge. */
export function lonePeaks(page: Painting): void {
  const peaks: readonly Peak[] = [
    { x: 140, foot: 420, wide: 176, high: 250, crag: true },
    { x: 380, foot: 418, wide: 180, high: 290, crag: true },
    { x: 256, foot: 444, wide: 250, high: 412, crag: true },
    { x: 100, foot: 466, wide: 170, high: 150 },
    { x: 404, foot: 468, wide: 186, high: 166 },
    { x: 250, foot: 486, wide: 190, high: 120 },
  ];
  range(page, peaks, blueGreen, 508, 9);
}
