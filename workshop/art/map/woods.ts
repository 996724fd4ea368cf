/*
 * Paints the map's trees and low plants, and the waves of sand. Single trees are a trunk with
 * crowns over it, all standing on one shared foot point, and a group places three of them on one
 * page by that point. The other plants and the dunes are painted directly, with their ground line
 * as a share of the page's height or at fixed places. Blades, blossoms and thorn tips draw from
 * the page's own random numbers, so an added draw changes the ones after it.
 */
import { C, line, mix, path2d, ramp, type Mat, type Painting, type Pt } from '../kit';
import { cloud, grassFoot, snowLoad, trunk, type Mass } from '../land/growth';
import { stain, stand } from './ground';

/*
 * Trees of the world map. Thousands stand side by side, each picture a small group: quiet within, clear in its outline, its shade never as
 * dark as ink, so that a forest is a mass and not a thousand trees.
 */

export const greens = {
  pine: mix(C.pine, C.malachite, 0.6),
  cold: mix(C.pine, '#6f9094', 0.5),
  /** Of all leaves on the map. */
  leaf: mix(C.moss, C.malachite, 0.4),
};

/**
 * The options are spread last, so a crown's own tone and roundness are added and could also
 * replace the defaults.
 */
const foliage = (hex: string, o: Partial<Mat> = {}): Mat => ({
  ramp: ramp(hex, mix(hex, '#1d3038', 0.5), mix(hex, '#d9cf86', 0.34)),
  bulge: 0.62,
  speck: 0.06,
  rim: 0.08,
  ...o,
});

/** A crown or a part of one, brushed outwards from below its middle. */
function crown(page: Painting, { x, y, rx, ry, tone = 0, lobes = 7 }: Mass, hex: string, sharp = false, edge = 4): void {
  // Strands point away from a root 0.7 of the half height below the middle. Straight above the
  // root the angle is -90 degrees, which is up on a canvas; at the sides the strands lean
  // outwards.
  const flow = (px: number, py: number) => Math.atan2((py - y - ry * 0.7) * 1.2, px - x);
  const strands = sharp ? { len: 22, width: 6, curl: 0.15 } : { len: 18, width: 12, curl: 0.6 };
  page.fur(cloud(`${page.name} ${x} ${y}`, x, y, rx, ry, lobes, 0.1), foliage(hex, { tone, round: ry }), flow, {
    n: Math.round((rx * ry) / 18),
    edge,
    vary: 0.28,
    ...strands,
  });
}

/**
 * The trunks below start at this point, and stand gets it as the point to put on the ground. Move
 * it only together with the trunk paths.
 */
export const FOOT: Pt = [256, 474];

export function pine(page: Painting): void {
  trunk(page, '256,474 260,400 254,330', [34, 26, 20], '#74503a');
  // From the lowest tier to the top, so that each tier overlaps the one below it. The added 24
  // keeps the small top from becoming flat: width 92 gives height 51.6, width 32 still gives 33.6.
  for (const [x, y, rx, tone] of [
    [252, 380, 92, -0.07],
    [262, 310, 82, -0.04],
    [250, 240, 68, -0.01],
    [258, 172, 52, 0.02],
    [254, 108, 32, 0.04],
  ])
    crown(page, { x, y, rx, ry: rx * 0.3 + 24, tone, lobes: 6 }, greens.pine, true);
}

/** A tree with a round crown. */
export const leafTree =
  (hex: string) =>
  (page: Painting): void => {
    trunk(page, '256,474 258,380 254,300', [38, 28, 24], C.earth);
    crown(page, { x: 330, y: 300, rx: 92, ry: 74, tone: -0.07 }, hex);
    crown(page, { x: 180, y: 306, rx: 94, ry: 76, tone: -0.04 }, hex);
    // The middle crown comes last and covers the inner edges of the two side crowns.
    crown(page, { x: 256, y: 214, rx: 118, ry: 98, tone: 0.02 }, hex);
  };

/** A fir whose boughs carry snow. */
function snowyPine(page: Painting): void {
  trunk(page, '256,474 258,410', [34, 28], '#6a5140');
  for (const [x, y, rx, tone] of [
    [252, 392, 100, -0.04],
    [262, 318, 88, -0.02],
    [250, 244, 72, 0],
    [258, 174, 54, 0.02],
    [254, 108, 32, 0.04],
  ]) {
    crown(page, { x, y, rx, ry: rx * 0.3 + 24, tone, lobes: 6 }, greens.cold, true);
    // The snow is laid in the same round as its bough, so that the next tier up is painted over
    // it. Laid after the loop, all snow would lie in front of all boughs.
    snowLoad(
      page,
      [
        [x - rx * 0.86, y + 10],
        [x - rx * 0.1, y - 12],
        [x + rx * 0.82, y + 6],
      ],
      rx * 0.2 + 16,
      0,
    );
  }
}

type Tree = (page: Painting) => void;
/** One before two, their feet at the share `anchor` of the page's height. */
const group =
  (tree: Tree, anchor: number, shade = '#2d3a2a') =>
  (page: Painting): void => {
    // On a page 512 high the share 0.91 puts the foot at about 466. The two rear trees stand 42
    // and 34 higher and are smaller; the front one stands 4 lower and is painted last.
    const foot = anchor * page.h;
    stain(page, [256, foot - 14], 196, 38, shade, 0.42);
    stand(page, tree, FOOT, [146, foot - 42], 0.74);
    stand(page, tree, FOOT, [366, foot - 34], 0.7, true);
    stand(page, tree, FOOT, [254, foot + 4], 0.92);
  };

export const pines = group(pine, 0.91);
export const broadleaves = group(leafTree(greens.leaf), 0.88);
export const snowPines = group(snowyPine, 0.9, '#5c6b78');
/** One alone, its foot on the lower edge. */
export const lonePine: Tree = (page) => stand(page, snowyPine, FOOT, [256, 502], 1.04);

/** Low bushes. */
export function shrubs(page: Painting): void {
  const foot = 0.72 * page.h;
  stain(page, [256, foot + 2], 190, 34, '#3a3a2a', 0.25);
  const hex = mix(mix(C.moss, C.ochre, 0.2), C.silk, 0.22);
  // The first three bushes end above the foot line; the last two, painted over them at the sides,
  // come down to it.
  for (const [x, up, rx, tone] of [
    [170, 92, 86, -0.05],
    [338, 96, 92, -0.03],
    [252, 84, 104, 0.02],
    [126, 42, 70, 0],
    [384, 40, 72, 0],
  ])
    crown(page, { x, y: foot - up, rx, ry: rx * 0.66, tone, lobes: 5 }, hex, false, 2);
}

/** Blades that fan out from one place. */
function tuft(
  page: Painting,
  [x, y]: Pt,
  tall: number,
  spread: number,
  count: number,
  colours: readonly string[],
  width: number,
): void {
  for (let i = 0; i < count; i++) {
    // Spreads the blades evenly from -1 to 1, with a shift of up to 0.1. The count must be at
    // least 2, because a single blade would divide zero by zero.
    const fan = (i / (count - 1)) * 2 - 1 + (page.rnd() - 0.5) * 0.2;
    // The outermost blades lose about a third of their height; after that each varies between 0.75
    // and 1.15 of it.
    const up = tall * (1 - Math.abs(fan) * 0.35) * (0.75 + page.rnd() * 0.4);
    const way = line([x + fan * spread * 0.25, y], [x + fan * spread * 0.5, y - up * 0.6], [x + fan * spread, y - up]);
    // A wider, half transparent stroke under each blade sets it off from the blades behind.
    page.ink(way, width + 6, { head: 0.7, tail: 0.1, alpha: 0.45 });
    page.strand(way, width, colours[Math.floor(page.rnd() * colours.length)]);
  }
}

const reedGreens = ['#6f8a58', '#87985c', '#a3a160', '#5d7b58'];

export function reeds(page: Painting): void {
  const foot = 0.76 * page.h;
  stain(page, [256, foot], 200, 42, '#3d6068', 0.55);
  // The second number is the distance from the foot line. The clumps run from the rear ones at -26
  // to the front ones at 18, so the front covers the rear.
  for (const [x, y, tall] of [
    [150, -26, 190],
    [360, -24, 200],
    [254, -6, 270],
    [96, 4, 130],
    [412, 6, 140],
    [196, 18, 170],
    [316, 18, 176],
  ])
    tuft(page, [x, foot + y], tall, 62, 7, reedGreens, 12);
  // Here the second number is a y on the page, not a height above the foot, so these stalks keep
  // their tops if the foot line moves.
  for (const [x, top] of [
    [176, 200],
    [262, 84],
    [338, 176],
  ]) {
    page.strand(line([x - 6, foot], [x, (foot + top) / 2], [x + 8, top]), 9, '#8a8a52');
    page.ink(line([x + 3, top + 62], [x + 10, top - 12]), 32, { head: 0.7, tail: 0.5 });
    page.ink(line([x + 3, top + 58], [x + 10, top - 8]), 20, { hex: '#8a5a36', alpha: 1, head: 0.7, tail: 0.5 });
  }
}

export function flowers(page: Painting): void {
  for (let i = 0; i < 26; i++) {
    const [x, y] = [70 + page.rnd() * 372, 190 + page.rnd() * 200];
    tuft(page, [x, y + 16], 34, 22, 3, ['#7d8f52', '#8f9a5a'], 8);
    // The factor 4 is the number of colours in the list; change both together.
    const hex = ['#c4553c', '#e4d9b6', '#d79b3f', '#8b6aa0'][Math.floor(page.rnd() * 4)];
    page.ink(line([x - 6, y - 20], [x + 6, y - 22]), 17, { alpha: 0.35, head: 1, tail: 1 });
    page.ink(line([x - 5, y - 20], [x + 5, y - 22]), 13, { hex, alpha: 1, head: 1, tail: 1 });
  }
}

/** Thorn bushes of the desert: more wood than leaf. */
export function thorns(page: Painting): void {
  const foot = 0.77 * page.h;
  stain(page, [256, foot], 170, 30, '#6b4a2c', 0.45);
  const bush = (x: number, y: number, size: number): void => {
    for (let i = 0; i < 7; i++) {
      const fan = (i - 3) / 3;
      // The middle branch rises 170 times the size and the outer ones 80, each varied by up to a
      // fifth. At size 1.1 the middle tip is 150 to 224 above the foot.
      const [tipX, tipY] = [x + fan * 120 * size, y - (170 - Math.abs(fan) * 90) * size * (0.8 + page.rnd() * 0.4)];
      const elbow: Pt = [x + fan * 84 * size, y - 84 * size];
      page.ink(line([x + fan * 8, y], elbow, [tipX, tipY]), 12 * size, { hex: '#5b4632', head: 0.9, tail: 0.3 });
      for (const [dx, dy] of [
        [0, 0],
        [-20, 18],
        [16, 24],
      ]) {
        // The broader, fainter stroke goes first and is left as an edge around the leaf painted on
        // it.
        page.ink(line([tipX + dx - 12, tipY + dy], [tipX + dx + 12, tipY + dy - 4]), 25 * size, {
          alpha: 0.6,
          head: 0.8,
          tail: 0.6,
        });
        page.ink(line([tipX + dx - 10, tipY + dy], [tipX + dx + 10, tipY + dy - 4]), 17 * size, {
          hex: i % 2 ? '#8c8a52' : '#a29a5c',
          alpha: 1,
          head: 0.8,
          tail: 0.6,
        });
      }
    }
  };
  bush(158, foot - 26, 0.8);
  bush(352, foot - 18, 0.86);
  bush(250, foot + 8, 1.1);
  grassFoot(
    page,
    [
      [130, foot + 12],
      [256, foot + 22],
      [390, foot + 12],
    ],
    6,
    30,
    ['#9a8450', '#b59a5e'],
  );
}

/** Waves of sand; they lie flat under everything. */
export function duneWaves(page: Painting): void {
  const { g } = page;
  for (const [x, y, long, high] of [
    [200, 226, 300, 44],
    [334, 290, 320, 50],
    [190, 356, 330, 54],
  ]) {
    const crest = line(
      [x - long / 2, y + 8],
      [x - long * 0.22, y - high * 0.6],
      [x + long * 0.1, y - high * 0.5],
      [x + long / 2, y + 10],
    );
    // The shade starts at the crest's height and is fully transparent at the lower edge of the
    // filled shape, so the shape shows no border there. For the first wave it runs from y 199.6 to
    // 270.
    const shade = g.createLinearGradient(0, y - high * 0.6, 0, y + high);
    shade.addColorStop(0, '#9a6a34d0');
    shade.addColorStop(1, '#9a6a3400');
    g.fillStyle = shade;
    g.fill(path2d({ closed: true, p: [...crest.p, [x + long * 0.3, y + high], [x - long * 0.3, y + high]] }));
    page.ink(crest, 8, { hex: '#7a532e', alpha: 0.7, head: 0.05, tail: 0.05 });
    // The same crest moved up by 7 gives a light edge above the dark line.
    page.ink({ closed: false, p: crest.p.map(([px, py]) => [px, py - 7]) }, 8, {
      hex: '#f2dcae',
      alpha: 0.8,
      head: 0.05,
      tail: 0.05,
    });
  }
}
