/*
 * Paints pictures of boulders, slabs and snowbound crags, each by a function that gets a page and
 * draws on it at fixed coordinates. Order is depth: the ground shadow goes down first, then the
 * stones from back to front, and grass along the foot comes last. Each stone goes through one
 * shared routine that builds body, planes, strokes and contour. The scenes keep a stone's outline
 * because the axe cuts and moss added afterwards take it as their bounds.
 */
import { C, curve, line, mix, poly, stone, type Mat, type Painting, type Points, type Shape } from '../kit';
import { grassFoot, moss, snowLoad } from './growth';

/* Boulders: hewn by breaks, lit on top. Each stands on the ground near the lower edge of its page. */

const GREY = '#86807a';

/**
 * Planes of one rock share corner points, so no strip of body shows between them. In the great
 * boulder, 120,220 belongs to three facets.
 */
interface Facet {
  /**
   * May run past the outline, since the planes are painted inside it: the great boulder tops out
   * at y 74, while its facets start at y 60.
   */
  at: Points;
  /**
   * Below zero is darker, above zero lighter. The scenes give high tones to planes on top and the
   * lowest to those on the right, so the light stays the same from picture to picture.
   */
  tone: number;
}

/** One rock: its outline, the planes between its breaks, and the breaks as strokes of the brush. Gives the outline back. */
function rock(page: Painting, outline: Shape, facets: Facet[], breaks: Points[], o: Partial<Mat> & { hex?: string } = {}): Shape {
  // The colour is split off because body and planes both need it. Whatever is left in `material`
  // reaches the body alone, so a `tone` passed here does not shift the facets.
  const { hex = GREY, ...material } = o;
  // No line yet: the planes would paint over its inner half. The spread comes last, so a caller's
  // `round` replaces 56.
  page.form(outline, stone(hex, { line: 0, round: 56, ...material }));
  page.inside(outline, () => {
    // Tones are stretched by 1.7, so 0.13 is painted as 0.221 and -0.18 as -0.306. Where facets
    // overlap, the later one wins.
    for (const { at, tone } of facets) page.form(poly(at), stone(hex, { bulge: 0.2, tone: tone * 1.7, line: 0, rim: 0.05 }));
  });
  // Comes after the planes so that it works on them as well as on the body, and before the breaks
  // so that their strokes stay as drawn.
  page.mould(outline, 0.42, { round: 60 });
  page.inside(outline, () => {
    // The breaks mostly follow edges shared by two facets. When a facet's corner moves, move the
    // matching point here too, or the stroke will cross a plane.
    for (const way of breaks) page.ink(line(way), 7, { head: 0.7, tail: 0.05, alpha: 0.82 });
  });
  // Outside the clip, so the stroke keeps its full width on both sides of the edge.
  page.contour(outline, 10);
  return outline;
}

/** Short strokes down a dark plane, as an axe would leave them. */
function axeCuts(page: Painting, inside: Shape, left: number, top: number, right: number, bottom: number, count: number): void {
  // The box is only a rough rectangle and bounds where strokes start. Each runs 30 further down,
  // so a bottom of 390 lets ink reach 420; the outline catches what strays.
  page.inside(inside, () => {
    for (let i = 0; i < count; i++) {
      const x = left + page.rnd() * (right - left);
      const y = top + page.rnd() * (bottom - top);
      page.ink(line([x, y], [x + 3, y + 14], [x + 1, y + 30]), 6, { hex: C.soot, alpha: 0.38, head: 0.9, tail: 0.02 });
    }
  });
}

/** A great boulder with a smaller one leaning on it. */
export function boulderPair(page: Painting): void {
  page.shadow(250, 424, 206, 40, 0.42);
  // Painted before the great stone, which then covers its left side: this outline starts at x 330,
  // the other reaches x 394.
  const small = curve('330,264! 378,218 432,228! 480,300 490,388! 430,434 330,430!');
  rock(
    page,
    small,
    [
      { at: '318,250 372,210 430,226 400,300 330,320', tone: 0.1 },
      { at: '430,226 500,300 500,440 410,440 400,300', tone: -0.14 },
    ],
    ['400,300 412,370 404,420', '332,318 400,300 432,230'],
  );
  const great = curve('30,350! 52,250 96,150! 170,84 248,74! 330,126 372,210! 394,320 386,410! 290,450 150,446 56,414!');
  rock(
    page,
    great,
    [
      { at: '96,150 170,70 250,60 300,150 210,210 120,220', tone: 0.13 },
      { at: '20,440 30,350 96,150 120,220 130,460', tone: 0.03 },
      { at: '120,220 210,210 240,330 200,460 126,460', tone: -0.03 },
      { at: '210,210 300,150 340,290 300,460 200,460 240,330', tone: -0.11 },
      { at: '250,60 400,100 400,460 300,460 340,290 300,150', tone: -0.18 },
    ],
    ['98,152 122,220 116,290', '122,220 208,210 296,152', '210,212 240,328 216,400', '298,152 338,288 312,390'],
  );
  axeCuts(page, great, 230, 180, 370, 390, 26);
  moss(page, great, 150, 112, 66, 22);
  moss(page, great, 70, 404, 50, 20);
  // This moss is laid after the great stone, and the small outline also takes in the part hidden
  // behind it. Keep the patch to the right of x 394, or it would show on the great stone.
  moss(page, small, 424, 236, 42, 14);
  grassFoot(page, '36,416 160,446 300,450 480,420', 12);
}

/** A tall stone like a finger, split from top to foot. */
export function standingStone(page: Painting): void {
  page.shadow(258, 426, 170, 36, 0.42);
  // The lump goes first because the finger, which starts at x 150, stands in front of its right
  // part.
  const lump = curve('92,430! 84,376 116,342! 166,338 204,372! 214,430! 150,446');
  rock(page, lump, [{ at: '80,340 170,330 190,372 120,390 84,380', tone: 0.1 }], ['92,384 128,386 186,368']);
  const finger = curve('158,424! 150,300 176,180! 190,92 238,34! 286,30 316,84! 322,170 352,258! 372,352 366,428! 270,452');
  rock(
    page,
    finger,
    [
      { at: '186,100 236,20 300,20 322,90 268,120 214,116', tone: 0.14 },
      { at: '140,460 150,300 186,100 214,116 208,260 226,460', tone: 0.04 },
      { at: '214,116 268,120 284,270 262,460 222,460 208,260', tone: -0.05 },
      { at: '268,120 322,84 390,340 380,470 262,460 284,270', tone: -0.17 },
    ],
    ['188,102 214,116 268,120 318,88', '214,118 208,256 224,352', '268,122 284,268 264,400 270,440', '284,268 322,262 350,262'],
  );
  axeCuts(page, finger, 276, 150, 350, 400, 22);
  moss(page, finger, 214, 74, 34, 26);
  moss(page, finger, 176, 392, 36, 30);
  moss(page, lump, 120, 350, 44, 12);
  grassFoot(page, '86,432 180,448 300,450 388,428', 11);
}

/** Flat slabs lying on each other, as a cliff breaks. */
export function layeredSlabs(page: Painting): void {
  page.shadow(256, 420, 214, 40, 0.42);
  // Only the top gets a plane, at 0.13 × 1.7 = 0.221. The front stays bare body at -0.07, and the
  // lip stroke marks where the two meet.
  const slab = (way: string, top: string, lip: string, hex: string) => {
    const shape = curve(way);
    rock(page, shape, [{ at: top, tone: 0.13 }], [lip], { hex, tone: -0.07, round: 34 });
    return shape;
  };
  const low = slab(
    '22,372! 40,320 96,300! 250,286 420,300! 486,340 492,396! 400,440 220,450 60,424!',
    '22,366 40,310 100,290 420,290 494,344 380,366 180,372',
    '28,368 180,374 380,366 488,344',
    '#7f776f',
  );
  // Cut before the next slab is laid, so that slab covers whatever it overlaps. The box starts at
  // y 380, just under the lip, which keeps the strokes on the front.
  axeCuts(page, low, 60, 380, 470, 420, 20);
  const middle = slab(
    '84,300! 92,244 150,220! 300,200 410,226! 446,262 438,318! 330,344 160,346!',
    '84,292 92,236 150,210 300,190 412,220 446,262 330,280 180,284',
    '88,288 180,286 330,280 442,262',
    GREY,
  );
  axeCuts(page, middle, 120, 292, 420, 320, 14);
  const top = slab(
    '112,232! 104,186 150,150! 236,118 306,140! 350,176 344,226! 236,256!',
    '100,222 96,180 150,140 240,104 310,134 352,178 260,192 160,206',
    '108,206 160,206 260,192 348,180',
    '#8d877e',
  );
  moss(page, top, 220, 142, 56, 16);
  moss(page, low, 90, 308, 70, 18);
  moss(page, middle, 404, 236, 44, 14);
  grassFoot(page, '30,420 160,448 320,450 488,412', 12);
}

/** A round boulder split in two by frost, grass in the cleft. */
export function splitBoulder(page: Painting): void {
  page.shadow(256, 424, 204, 40, 0.42);
  const right = curve('284,440! 274,330 300,216! 336,150 398,150! 456,196 484,280! 492,372 470,424! 380,450');
  rock(
    page,
    right,
    [
      { at: '296,216 336,140 400,140 450,200 380,240 318,250', tone: 0.12 },
      { at: '318,250 380,240 400,350 370,470 290,460 270,330', tone: -0.05 },
      { at: '380,240 460,190 510,300 500,460 370,470 400,350', tone: -0.16 },
    ],
    ['300,220 320,250 380,240 452,200', '380,242 400,348 374,430'],
  );
  axeCuts(page, right, 390, 250, 480, 400, 14);
  // The halves do not overlap: at y 440 this one ends at x 252 and the right one begins at x 284.
  // That gap is the cleft.
  const left = curve('26,400! 22,300 62,206! 118,126 190,110! 238,120 246,196! 230,300 252,440! 140,450 60,432!');
  rock(
    page,
    left,
    [
      { at: '62,206 118,110 200,96 250,130 190,200 104,232', tone: 0.14 },
      { at: '10,460 20,300 62,206 104,232 120,340 96,460', tone: 0.04 },
      { at: '104,232 190,200 200,330 170,460 96,460 120,340', tone: -0.04 },
      { at: '190,200 256,120 256,460 170,460 200,330', tone: -0.16 },
    ],
    ['64,208 104,232 190,200 244,136', '104,234 120,338 100,410', '190,202 200,328 178,420'],
  );
  axeCuts(page, left, 196, 200, 244, 410, 12);
  moss(page, left, 106, 146, 56, 24);
  moss(page, right, 420, 176, 44, 18);
  // A short tuft of its own, from x 240 to 284, fills the foot of the cleft before the long row
  // goes across both halves.
  grassFoot(page, '240,440 262,452 284,444', 3, 44);
  grassFoot(page, '34,428 150,450 360,452 480,424', 11);
}

/** Three stones fallen together, none of them large. */
export function fallenStones(page: Painting): void {
  page.shadow(256, 420, 212, 40, 0.42);
  // The back stone ends at y 370, while the two in front reach y 452 and hide its foot, so it has
  // to be painted first.
  const back = curve('160,330! 170,226 226,168! 290,140 340,172! 376,240 384,330! 270,370');
  rock(
    page,
    back,
    [
      { at: '166,236 226,156 292,130 344,166 290,222 214,240', tone: 0.13 },
      { at: '290,222 344,166 400,330 300,380', tone: -0.15 },
    ],
    ['170,234 214,240 290,222 340,172', '290,224 302,330'],
  );
  const left = curve('22,416! 28,330 78,284! 140,262 196,290! 234,350 232,430! 140,452 60,440!');
  rock(
    page,
    left,
    [
      { at: '28,340 78,274 142,250 200,286 150,330 80,350', tone: 0.12 },
      { at: '150,330 200,286 246,360 240,470 160,470', tone: -0.14 },
    ],
    ['32,340 80,350 150,330 196,292', '150,332 162,420'],
    { hex: '#7f776f' },
  );
  const right = curve('236,432! 246,350 300,308! 366,270 430,296! 484,340 490,412! 420,446 310,452!');
  rock(
    page,
    right,
    [
      { at: '246,356 300,296 368,258 436,290 370,338 306,362', tone: 0.13 },
      { at: '306,362 370,338 390,460 300,470', tone: -0.04 },
      { at: '370,338 436,290 510,400 490,470 390,460', tone: -0.16 },
    ],
    ['250,356 306,362 370,338 432,296', '306,364 312,430', '370,340 388,430'],
  );
  axeCuts(page, right, 390, 340, 470, 410, 10);
  moss(page, back, 262, 158, 54, 16);
  moss(page, left, 84, 288, 46, 16);
  moss(page, right, 400, 292, 50, 16);
  grassFoot(page, '30,426 160,450 330,454 486,420', 12);
}

/**
 * Passed as `hex`, so it tints both the body and the planes of a snowy rock.
 */
const cold = mix(GREY, '#6d7c8c', 0.3);
const frostedGrass = ['#8b8a72', '#a39f88', '#77766a'];

/** A boulder under a thick cap of snow. */
export function snowyBoulder(page: Painting): void {
  page.shadow(256, 424, 204, 36, 0.3);
  const shape = curve('30,408! 40,300 84,214! 150,140 250,128! 350,140 420,208! 474,300 484,402! 380,440 150,444!');
  rock(
    page,
    shape,
    [
      { at: '10,460 40,300 84,214 150,260 160,460', tone: 0.02 },
      { at: '150,260 300,270 320,460 160,460', tone: -0.05 },
      { at: '300,270 420,208 500,400 490,470 320,460', tone: -0.15 },
    ],
    ['150,262 160,400', '300,270 322,420'],
    { hex: cold },
  );
  axeCuts(page, shape, 330, 280, 460, 400, 16);
  // The cap lies over the upper part of the stone, which is why no facet above lightens the top.
  // It must follow the rock and its cuts.
  snowLoad(page, '52,262 150,226 256,206 360,222 446,262', 98, 6);
  snowLoad(page, '14,432 110,448 220,440', 22, 0);
  // Starts at x 196 while the drift before it ends at x 220, so the two overlap and leave no bare
  // gap at the foot.
  snowLoad(page, '196,444 330,452 500,428', 24, 0);
  grassFoot(page, '40,426 80,430', 1, 30, frostedGrass);
}

/** Two pointed stones out of the snow. */
export function snowyCrags(page: Painting): void {
  page.shadow(256, 424, 200, 36, 0.3);
  const left = curve('54,424! 62,330 108,250! 150,190 196,178! 244,220 262,330! 262,434! 150,444');
  rock(
    page,
    left,
    [
      { at: '40,460 62,330 108,250 150,270 140,460', tone: 0.03 },
      { at: '150,270 210,260 280,440 250,470 140,460', tone: -0.13 },
    ],
    ['150,270 142,390', '152,270 212,262'],
    { hex: cold },
  );
  // The left crag gets its snow before the right one is painted. The right crag stands in front
  // and starts at x 196, while this snow runs to x 256; laid later, it would cover the nearer
  // stone.
  snowLoad(page, '76,282 140,240 200,222 256,280', 60, 5);
  const right = curve('196,432! 214,300 250,190! 284,96 330,72! 378,110 408,220! 452,320 462,422! 340,448');
  rock(
    page,
    right,
    [
      { at: '190,460 214,300 260,170 300,210 290,460', tone: 0.03 },
      { at: '300,210 350,200 376,460 290,460', tone: -0.05 },
      { at: '350,200 400,190 480,420 470,470 376,460', tone: -0.17 },
    ],
    ['300,210 290,330 296,420', '350,202 376,330 368,420'],
    { hex: cold },
  );
  axeCuts(page, right, 370, 220, 440, 400, 14);
  snowLoad(page, '240,206 290,152 340,128 402,192', 76, 6);
  snowLoad(page, '24,434 120,450 240,442', 22, 0);
  snowLoad(page, '220,446 350,454 490,430', 24, 0);
  grassFoot(page, '440,424 470,420', 1, 30, frostedGrass);
}
