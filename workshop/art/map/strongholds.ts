/*
 * Paints the band's camp at four sizes, each straight onto the page at fixed coordinates around
 * the middle line x 256. Order of statements is depth: ground first, then the rear wall or stakes,
 * the houses, the front wall, and the gate near the end, each covering what lies behind it. Moving
 * a call therefore changes what hides what. The small helpers paint the parts that recur, and
 * later stages reuse them with larger numbers.
 */
import { C, cloth, curve, line, mix, poly, rng, stone, wood, type Painting, type Pt } from '../kit';
import { LOAM, SLATE, archway, fire, flag, hall, rampart, stakes, tent, tiered, tower, yard, type House } from './buildings';
import { clearing, stain, stand } from './ground';
import { timber } from './relics';
import { FOOT, greens, leafTree, pine } from './woods';

/* The band's own ground as it grows: stakes, then earth, then high walls, then a fortress. Its gate lies where a city's does. */

const tree = leafTree(greens.leaf);
/**
 * These two looks are spread into the options of halls and towers. The first serves ordinary
 * houses and most towers; the second marks the keep and gatehouse from the castle on, and the
 * inner and corner towers of the stronghold.
 */
const own = { roof: mix(C.azurite, SLATE, 0.35), wall: '#c2a67c' };
const seat = { roof: C.azurite, wall: C.cinnabar };

/** A watchtower: a platform on four legs. */
function lookout(page: Painting, x: number, y: number, high: number, look: House = {}): void {
  // All measures follow from the height. At 156 the width is about 53, so the legs stand 26.5 from
  // the middle at the foot and lean in to 19 at the top.
  const wide = high * 0.34;
  for (const side of [-1, 1]) timber(page, [x + side * wide * 0.5, y], [x + side * wide * 0.36, y - high], 7);
  // The two braces cross between 0.2 and 0.62 of the height and so stay below the floor at 0.7.
  timber(page, [x - wide * 0.46, y - high * 0.2], [x + wide * 0.4, y - high * 0.62], 4.5);
  timber(page, [x + wide * 0.46, y - high * 0.2], [x - wide * 0.4, y - high * 0.62], 4.5);
  const floor = y - high * 0.7;
  page.form(
    poly([x - wide * 0.62, floor - 20], [x + wide * 0.62, floor - 20], [x + wide * 0.62, floor], [x - wide * 0.62, floor]),
    wood(C.wood, { line: 4, dir: 1.57 }),
  );
  // The caller's look is spread last and wins: the fort's colours replace the defaults, while the
  // thatch and the measures stay.
  hall(page, x, y - high * 0.92, wide * 1.7, { thatched: true, high: 4, rise: wide * 0.62, upper: true, width: 4, ...look });
}

/** Two posts and a beam. */
function timberGate(page: Painting, x: number, y: number, wide: number, high: number): void {
  for (const side of [-1, 1]) timber(page, [x + side * wide * 0.5, y], [x + side * wide * 0.5, y - high], 10);
  timber(page, [x - wide * 0.66, y - high + 6], [x + wide * 0.66, y - high + 6], 9);
}

/** Houses in a row, each a little different. */
function row(page: Painting, xs: readonly number[], y: number, wide: number, look: House = {}): void {
  // Seeded by page and y, so a row keeps its variation when other rows are added or moved. Two
  // rows at the same y on one page would vary alike. A house shifts by up to 3 units and is 0.92
  // to 1.08 times as wide as asked.
  const random = rng(`${page.name} ${y}`);
  for (const x of xs) hall(page, x, y + (random() - 0.5) * 6, wide * (0.92 + random() * 0.16), { width: 3.6, ...own, ...look });
}

/** The walls at both sides of a yard, from the rear to the front. */
function flanks(page: Painting, rear: number, top: number, front: number, foot: number, thick = 14): void {
  // Both distances run from the middle line to the wall's inner edge. The wall is 1.6 times as
  // thick at the front, which brings it nearer: in the fort the left one spans x 112 to 126 at the
  // top and 75.6 to 98 at the foot.
  for (const side of [-1, 1])
    page.form(
      poly(
        [256 + side * rear, top],
        [256 + side * (rear + thick), top],
        [256 + side * (front + thick * 1.6), foot],
        [256 + side * front, foot],
      ),
      stone(LOAM, { line: 4.5, speck: 0.14, tone: side < 0 ? 0.04 : -0.08 }),
    );
}

export function outpost(page: Painting): void {
  stain(page, [256, 326], 216, 112);
  clearing(page, [256, 322], 196, 98, '#b3976a');
  stand(page, pine, FOOT, [104, 266], 0.2);
  stakes(page, line([106, 330], [124, 276], [182, 238], [256, 226], [330, 238], [388, 276], [406, 330]), 58, 15);
  lookout(page, 346, 306, 156);
  hall(page, 236, 304, 132, { thatched: true, width: 5, rise: 52 });
  flag(page, 256, 250, 92, C.azurite);
  tent(page, 158, 344, 92, mix(C.hemp, C.bone, 0.4));
  fire(page, 262, 352, 17);
  // The front stakes come in two runs that stop at x 216 and 296. The gate's posts at 218 and 294
  // stand just inside that gap, so its width and the two runs must change together.
  stakes(page, line([102, 338], [124, 372], [168, 396], [216, 406]), 52, 15);
  stakes(page, line([296, 406], [344, 396], [388, 372], [410, 338]), 52, 15);
  timberGate(page, 256, 410, 76, 74);
}

export function fort(page: Painting): void {
  stain(page, [256, 310], 238, 134);
  yard(page, poly([122, 184], [390, 184], [432, 396], [80, 396]));
  rampart(page, [122, 168], [390, 168], { high: 24, tone: -0.1, width: 4 });
  stand(page, tree, FOOT, [164, 236], 0.2);
  row(page, [204, 308], 236, 70, { thatched: true });
  hall(page, 256, 288, 130, { ...own, width: 4.6 });
  flag(page, 256, 216, 74, C.azurite);
  row(page, [138, 374], 306, 78, { thatched: true });
  row(page, [160, 352], 346, 82);
  // The side walls go over the houses but before the front wall, which is painted across their
  // lower ends.
  flanks(page, 130, 168, 158, 356);
  // In the fort, castle and stronghold alike, the front wall's y and height add up to 402: 352 +
  // 50, 334 + 68, 322 + 80. Keep that sum when changing a height, since moat, towers and gate are
  // placed around this line.
  rampart(page, [78, 352], [434, 352], { high: 50 });
  for (const x of [88, 424]) lookout(page, x, 408, 172, own);
  page.form(poly([206, 336], [306, 336], [314, 406], [198, 406]), stone(LOAM, { line: 5, speck: 0.14, tone: 0.05 }));
  archway(page, 256, 406, 42, 48);
  // The hall sits 6 units below the upper edge of the gate block, so that the two overlap. The
  // larger stages keep the same 6.
  hall(page, 256, 342, 116, { ...own, high: 20, rise: 32, upper: true, width: 4.4 });
}

/** Water before the walls, and the way over it. */
function moat(page: Painting, half: number): void {
  // The water bulges 22 units past the given half width. With 224 it reaches from x 10 to 502, so
  // there is little room left on a page 512 wide.
  const water = curve([
    [256 - half, 400, 1],
    [256 + half, 400, 1],
    [256 + half + 22, 424],
    [256 + half - 20, 436],
    [256, 441],
    [256 - half + 20, 436],
    [256 - half - 22, 424],
  ]);
  page.form(water, cloth('#5f8a92', { line: 4, bulge: 0.1, streak: 0.2 }));
  // These places are fixed and do not grow with the moat. They leave out x 202 to 314, where the
  // bridge lies.
  const ripples: readonly Pt[] = [
    [120, 418],
    [186, 428],
    [330, 428],
    [396, 417],
  ];
  for (const [x, y] of ripples) page.ink(line([x - 16, y], [x + 16, y + 1]), 2.6, { hex: C.bone, alpha: 0.5 });
  page.form(poly([230, 402], [282, 402], [290, 440], [222, 440]), wood(C.wood, { line: 4.5, dir: 0 }));
}

export function castle(page: Painting): void {
  stain(page, [256, 310], 250, 148);
  yard(page, poly([100, 150], [412, 150], [458, 396], [54, 396]));
  rampart(page, [100, 132], [412, 132], { high: 28, tone: -0.12, width: 4 });
  for (const x of [100, 412]) tower(page, x, 164, 36, 50, own);
  row(page, [152, 204, 308, 360], 208, 54);
  tiered(page, 256, 262, [156, 106], { ...seat, high: 28, rise: 36, width: 4.6 });
  row(page, [134, 378], 250, 64);
  row(page, [126, 188, 324, 386], 296, 66);
  row(page, [118, 184, 328, 394], 340, 70);
  flanks(page, 152, 132, 186, 350, 16);
  // The moat comes before the front wall, so that wall, towers and gate stand over its rear edge
  // and over the near end of the bridge.
  moat(page, 196);
  rampart(page, [54, 334], [458, 334], { high: 68 });
  for (const x of [148, 364]) tower(page, x, 404, 42, 84, own);
  // The corner towers come after the wall and the smaller towers, and cover the ends of the wall.
  for (const x of [62, 450]) {
    tower(page, x, 406, 52, 98, own);
    flag(page, x, 290, 56, C.azurite);
  }
  page.form(poly([200, 320], [312, 320], [322, 406], [190, 406]), stone(LOAM, { line: 5, speck: 0.14, tone: 0.05 }));
  archway(page, 256, 406, 46, 54);
  hall(page, 256, 326, 136, { ...seat, high: 24, rise: 38, upper: true, width: 4.6 });
}

export function stronghold(page: Painting): void {
  stain(page, [256, 300], 254, 164);
  yard(page, poly([74, 128], [438, 128], [484, 396], [28, 396]));
  rampart(page, [74, 104], [438, 104], { high: 34, tone: -0.12, width: 4 });
  for (const x of [74, 168, 344, 438]) tower(page, x, 142, 40, 58, own);
  row(page, [122, 174, 338, 390], 196, 52);
  // the inner wall, and the keep behind it
  tiered(page, 256, 226, [190, 142, 96], { ...seat, high: 32, rise: 38, width: 5 });
  // Painted after the keep, so that it hides the keep's foot; its own towers and arch must follow
  // it.
  rampart(page, [128, 226], [384, 226], { high: 44, tone: 0.03 });
  for (const x of [128, 384]) tower(page, x, 274, 42, 70, seat);
  archway(page, 256, 270, 36, 36);
  row(page, [90, 422], 262, 60);
  row(page, [102, 166, 346, 410], 318, 64);
  flanks(page, 170, 104, 208, 346, 18);
  moat(page, 224);
  rampart(page, [28, 322], [484, 322], { high: 80 });
  for (const x of [122, 390]) tower(page, x, 404, 48, 100, own);
  for (const x of [38, 474]) {
    tower(page, x, 406, 58, 118, seat);
    flag(page, x - 4, 266, 60, C.azurite);
  }
  page.form(poly([186, 304], [326, 304], [338, 406], [174, 406]), stone(LOAM, { line: 5, speck: 0.14, tone: 0.05 }));
  archway(page, 256, 406, 52, 62);
  tiered(page, 256, 310, [168, 116], { ...seat, high: 26, rise: 34, upper: true, width: 4.8 });
}
