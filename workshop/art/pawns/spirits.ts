/*
 * Paints legendary beasts and a small flame onto a shared page, layer by layer: what is painted
 * later covers what is already there. The beasts therefore begin with far wings, tails or limbs,
 * go on to the trunk and end with near parts and faces, so the order of calls is part of the
 * picture. Helpers for feathers, horns, teeth and skulls take paths or points in page coordinates,
 * with y growing downwards. Several painters build their material with a local function that fixes
 * the colour and varies the tone, which is lower for far limbs.
 */
import {
  C,
  alpha,
  along,
  band,
  bronze,
  bump,
  cloth,
  curve,
  lerp,
  line,
  mix,
  oval,
  poly,
  ramp,
  readPoints,
  ridge,
  skin,
  stone,
} from '../kit';
import type { Mat, Painting, Points, Pt, Shape } from '../kit';
import { clawedHand, coat, furLimb, patchOver, paw, tiger, tigerHead, type Cat } from './beasts';

// Monsters of legend. Feet at y 440; the top of the page stays free for the largest, since a pawn's canvas would cut it off.

const tooth = (page: Painting, x: number, y: number, height: number, half = 7) =>
  page.form(poly([x - half, y], [x, y + height], [x + half, y]), cloth(C.bone, { line: 4 }));

/** A wing of long feathers, fanned from the shoulder, with short ones over their roots. */
function wing(page: Painting, root: Pt, tips: Points, hex: string, tone: number): void {
  // The order of the tips matters: the first one also sets the course of the wing's bone, so a
  // reversed list would move the bone to the other side of the fan.
  const ends = readPoints(tips);
  const feather = (end: Pt, i: number, widths: number[], shade: number) => {
    // The middle of the axis is moved left and up to bow the feather. The lift shrinks by 3 per
    // feather, from 20 for the first to 5 for the sixth; from the eighth on it would sag instead.
    const axis = line(root, [lerp(root[0], end[0], 0.5) - 12, lerp(root[1], end[1], 0.5) - 20 + i * 3], end);
    const dir = Math.atan2(end[1] - root[1], end[0] - root[0]);
    page.form(band(axis, widths, false), cloth(mix(hex, C.ink, shade), { line: 8, tone, streak: 0.3, dir }));
    page.ink(axis, 4, { alpha: 0.55 });
    // Barbs sit on the outer half, at 0.5, 0.61, 0.72, 0.83 and 0.94. They run 15 back towards the
    // root at 0.7 radians to the feather: if it points right, from [x, y] to about [x - 11.5, y +
    // 9.7].
    for (let t = 0.5; t < 0.95; t += 0.11) {
      const { x, y } = along(axis, t);
      page.ink(line([x, y], [x - Math.cos(dir - 0.7) * 15, y - Math.sin(dir - 0.7) * 15]), 4, { alpha: 0.5 });
    }
  };
  ends.forEach((end, i) => feather(end, i, [16, 36, 46, 40, 4], i % 2 ? 0 : 0.16));
  // The short feathers end 52 percent of the way to the same tips. They must come second to hide
  // the narrow roots where the long ones crowd together.
  ends.forEach(([x, y], i) => feather([lerp(root[0], x, 0.52), lerp(root[1], y, 0.52) - 4], i, [22, 40, 34, 6], 0.34));
  const [x, y] = ends[0];
  // The bone goes over both layers and ends at 62 percent of the first feather, a little beyond
  // the short one.
  const bone = line(
    root,
    [lerp(root[0], x, 0.3) - 10, lerp(root[1], y, 0.3) - 6],
    [lerp(root[0], x, 0.62), lerp(root[1], y, 0.62)],
  );
  page.form(band(bone, [46, 34, 10], false), cloth(mix(hex, C.ink, 0.45), { line: 8, tone }));
}

/**
 * The path has to run from base to tip, because the band narrows along it from the full width to
 * 2.
 */
function horn(page: Painting, path: Points, width: number): void {
  const axis = line(path);
  page.form(band(axis, [width, width * 0.75, 2], false), cloth(C.silk, { line: 8, tone: -0.06, streak: 0.2 }));
  // Rings at 0.1, 0.24, 0.38, 0.52 and 0.66 leave the point of the horn plain.
  for (let t = 0.1; t < 0.7; t += 0.14) {
    const { x, y, dir } = along(axis, t);
    // Half the length of a ring, measured along the normal of the axis. With a width of 32 it
    // falls from 11.5 at the first ring to 4.4 at the last, following the taper.
    const half = width * 0.4 * (1 - t);
    page.ink(
      line([x - Math.sin(dir) * half, y + Math.cos(dir) * half], [x + Math.sin(dir) * half, y - Math.cos(dir) * half]),
      4,
      { alpha: 0.7 },
    );
  }
}

/** 穷奇: a tiger with wings and horns that eats the righteous. */
export function qiongqi(page: Painting): void {
  const hide: Cat = { hex: '#93392a', belly: C.silk, stripe: '#1f1416' };
  page.measure([256, 440], [262, 440], 0.84);
  // One wing goes down before the tiger and the other after it, so the body stands between the
  // two.
  wing(page, [300, 170], '330,6 270,10 210,26 158,56 118,100', C.indigo, -0.14);
  tiger(page, hide);
  wing(page, [270, 190], '236,8 174,12 112,34 58,74 18,128 0,184', C.azurite, 0);
  // Fur in the hide's own colour covers the root of the near wing at 270,190, so the feathers seem
  // to grow out of the coat.
  patchOver(page, '236,170 290,160 320,196 300,236 250,232', coat(hide.hex), 2.4, 30, 260);
  // The head is painted between the two horns: it can cover the base of this one, while the second
  // stands in front of it.
  horn(page, '436,104 462,64 452,22', 26);
  tigerHead(page, hide, '#e0c23a');
  horn(page, '392,106 400,54 366,12', 32);
  page.fur(curve('336,140 372,110 392,160 380,240 350,290 316,250 308,190'), coat('#5b221c', { bulge: 0.5 }), () => 2.4, {
    n: 360,
    len: 40,
    width: 8,
    edge: 0,
  });
}

/**
 * The tails are paths from root to tip, painted in the order given, so a later one lies over an
 * earlier one.
 */
interface Fox {
  hex: string;
  tails: Points[];
  tip: string;
}

/** A fox that stands lightly, its tails a fan behind it. */
export function fox(page: Painting, { hex, tails, tip }: Fox): void {
  const fur = (tone = 0, changes: Partial<Mat> = {}) => coat(hex, { tone, ...changes });
  // The path runs from the body to the paw and needs at least two points: the dark sock is glazed
  // along its last stretch, and the paw is set on its last point, over the sock.
  const leg = (points: Points, widths: number[], tone: number) => {
    furLimb(page, points, widths, fur(tone), 12);
    const path = readPoints(points);
    page.glaze(line(path.at(-2)!, path.at(-1)!), 34, '#2a1d1c', 0.75, 14);
    paw(page, path.at(-1)!, coat('#3a2a28', { tone }), 0.75);
  };
  for (const [i, path] of tails.entries()) {
    const axis = line(path);
    const tail = band(axis, [16, 44, 62, 50, 4], false);
    // One direction, taken at 0.7 of the length, serves the whole tail. The sine turns it by up to
    // 0.3 radians from place to place, so the hairs are not all parallel.
    const { dir } = along(axis, 0.7);
    // The tone climbs from tail to tail to keep neighbours apart. With seven tails it goes from
    // -0.1 in steps of 0.02 up to 0.02.
    page.fur(tail, fur(-0.1 + (i / tails.length) * 0.14), (x, y) => dir + Math.sin((x + y) / 60) * 0.3, {
      n: 260,
      len: 26,
      width: 6,
    });
    const end = along(axis, 0.98);
    page.glaze(line([along(axis, 0.74).x, along(axis, 0.74).y], [end.x, end.y]), 74, tip, 0.85, 16);
  }
  // These two legs are the far ones: they precede the trunk, which covers their upper ends. The
  // near pair follows after it.
  leg('206,300 220,356 208,394 216,428', [50, 30, 17, 15], -0.18);
  leg('352,300 366,360 372,428', [40, 24, 16], -0.18);
  const trunk = curve('156,262 188,226 250,226 316,204 364,206 390,244 374,300 324,322 262,304 204,316 166,304');
  // The fox looks to the right, so its hair has to lie to the left: an angle of π - 0.25 points
  // left and slightly down.
  page.fur(
    trunk,
    fur(0.02, { round: 54, relief: [bump(18, 334, 256, 34, 40), bump(16, 192, 268, 32, 36)] }),
    () => Math.PI - 0.25,
    { n: 1200, len: 24, width: 5.5 },
  );
  page.glaze(line('250,312 330,322 376,290'), 34, C.bone, 0.8, 14);
  leg('180,290 192,346 172,390 180,430', [58, 38, 19, 17], 0);
  leg('332,300 340,360 334,432', [46, 28, 18], 0.02);
  // The two patches cover the tops of the near legs, at 180,290 and 332,300, where the limbs would
  // otherwise end visibly on the trunk.
  patchOver(page, '162,250 200,244 222,276 210,318 172,316 154,284', fur(0.03), 1.9, 22, 260);
  patchOver(page, '312,236 348,232 366,266 354,312 320,314 304,274', fur(0.03), 1.9, 22, 260);

  // The far ear comes before the head, which hides its base; the near ear is added after the head.
  page.form(curve('402,140 420,74! 440,116 440,150'), fur(-0.14, { line: 8 }));
  const head = curve('350,184 368,140 404,124 436,140 458,170 494,192 502,204 488,216 452,218 420,232 384,258 356,236');
  page.fur(
    head,
    fur(0.06, { round: 34, relief: [bump(8, 414, 156, 18, 12), ridge(6, 8, '440,172 468,188 492,200')] }),
    () => Math.PI - 0.5,
    { n: 420, len: 14, width: 4.5 },
  );
  page.inside(head, () => page.glaze(line('400,240 440,216 492,212'), 26, C.bone, 0.95, 8));
  page.ink(line('494,208 456,212 428,206'), 6);
  page.form(oval(498, 198, 9, 8), { ramp: ramp(C.ink), bulge: 0.8, line: 4 });
  page.form(curve('412,172! 428,164 446,174! 430,182'), { ramp: ramp(C.gold, C.ochre, '#ffe9a8'), tone: 0.14, line: 4 });
  page.form(oval(431, 173, 3.5, 6), { ramp: ramp(C.ink), bulge: 0, line: 0 });
  page.ink(line('404,168 428,158 452,172'), 6.5).inlay(line('408,150 420,140 432,146'), 9, C.cinnabar);
  page.form(curve('368,148 366,66! 400,104 410,136'), fur(0.02, { line: 8 }));
  page.form(curve('378,138 377,92! 394,112 400,132'), skin(mix(C.plum, C.skin, 0.4), { line: 0 }));
  // The pale ruff overlaps the back of the head and the front of the trunk, so it has to wait for
  // both to hide the seam.
  page.fur(curve('342,184 372,178 384,220 376,276 344,290 324,246'), coat(mix(hex, C.bone, 0.55), { bulge: 0.5 }), () => 1.9, {
    n: 260,
    len: 30,
    width: 6,
    edge: 0,
  });
}

/** Foxfire: a cold flame that draws the eye. */
export function foxfire(page: Painting, [x, y]: Pt, size: number): void {
  // Offsets from the centre, multiplied by the size. The outlines and the glow's radius scale with
  // it, while the blur of 16 and the line of 7 stay the same.
  const at = (dx: number, dy: number, corner = 0): Pt => [x + dx * size, y + dy * size, corner];
  // Saving and restoring keeps the blur and the fill colour from reaching whatever is painted
  // next.
  page.g.save();
  page.g.filter = 'blur(16px)';
  page.g.fillStyle = alpha('#7fb6c4', 0.5);
  page.g.beginPath();
  // An end angle of 7 is more than 2π, which the canvas draws as one full circle.
  page.g.arc(x, y, 44 * size, 0, 7);
  page.g.fill();
  page.g.restore();
  page.form(
    curve([at(0, 34), at(-26, 16), at(-20, -14), at(-4, -50, 1), at(6, -22), at(22, -32, 1), at(26, 10)]),
    cloth(C.azurite, { line: 7, tone: 0.1 }),
  );
  page.form(curve([at(0, 26), at(-14, 12), at(-6, -14), at(2, -28, 1), at(14, 8)]), cloth('#a9d0cf', { line: 0, tone: 0.1 }));
}

/**
 * `boulder` chooses the pose of the far arm: lifted with a rock, or hanging empty.
 */
interface Ogre {
  hex: string;
  boulder: boolean;
}

/** 山魁: half ape, half mountain, its face striped like a painted mask. */
export function ogre(page: Painting, { hex, boulder }: Ogre): void {
  const fur = (tone = 0, changes: Partial<Mat> = {}) => coat(hex, { tone, ...changes });
  const hide = skin(mix(C.skinDark, C.soot, 0.45), { line: 8 });
  // The sole lies at y 442 from x - 38 to x + 72, so the foot points right. Three strokes divide
  // its front into four toes.
  const foot = (x: number, tone: number) => {
    page.form(
      curve([
        [x - 40, 412],
        [x + 20, 400],
        [x + 66, 422],
        [x + 72, 442, 1],
        [x - 38, 442, 1],
      ]),
      { ...hide, tone, line: 9 },
    );
    for (const d of [14, 32, 50]) page.ink(line([x + d, 424], [x + d + 5, 440]), 5);
  };
  // The foot precedes its leg, so that the fur of the shin falls over the ankle. The near leg
  // keeps the same order.
  foot(322, -0.12);
  furLimb(page, '310,320 344,360 318,416', [112, 84, 58], fur(-0.18), 24);
  // far arm, lifted with a rock or hanging
  if (boulder) {
    furLimb(page, '340,196 430,200 434,132', [100, 76, 58], fur(-0.16), 26);
    // The rock comes after the arm and before the hand, so the claws close over its lower edge.
    page.form(
      curve('366,108! 380,78 426,66! 474,74 500,104! 496,138 456,152! 392,146'),
      stone('#86807a', { line: 11, round: 40, relief: [ridge(10, 8, '380,100 430,96 470,120')] }),
    );
    clawedHand(page, [430, 138], -0.9, { ...hide, tone: -0.06 }, C.soot, 0.9);
  } else {
    furLimb(page, '338,204 410,262 424,340', [92, 70, 50], fur(-0.16), 24);
    clawedHand(page, [428, 356], 1.3, { ...hide, tone: -0.08 }, C.soot, 0.9);
  }
  const trunk = curve('150,170 206,118 290,112 356,150 380,226 356,310 300,356 210,352 150,300 130,230');
  page.fur(trunk, fur(0.02, { round: 90, relief: [bump(26, 210, 190, 60, 50), bump(20, 320, 200, 40, 46)] }), () => 1.6, {
    n: 1900,
    len: 34,
    width: 7,
  });
  const chest = curve('222,196 280,186 336,200 346,260 310,316 250,314 214,262');
  page.form(chest, {
    ...hide,
    line: 0,
    relief: [ridge(-10, 8, '282,200 284,250 282,306'), ridge(-8, 7, '232,246 282,256 334,246')],
  });
  // A fringe of fur over the upper edge of the bare chest, which has no outline of its own to end
  // it.
  page.fur(curve('222,192 280,180 340,196 330,214 280,204 232,212'), fur(0), () => 1.6, { n: 160, len: 30, width: 6, edge: 0 });
  foot(196, 0);
  furLimb(page, '208,326 170,372 190,416', [126, 98, 64], fur(0), 26);
  page.form(band(line('142,300 250,336 372,296'), 34), cloth(C.rust, { line: 8, streak: 0.2 }));
  page.form(curve('232,326 296,330 286,392! 262,372 240,396!'), cloth(C.rust, { line: 8, streak: 0.2 }));
  // The middle ornament hangs at 332 instead of 314, because the belt sags towards its middle.
  for (const x of [184, 262, 340]) page.form(oval(x, x === 262 ? 332 : 314, 15, 18), cloth(C.bone, { line: 6 }));

  // a mane round the painted face
  const mane = curve('214,132 206,72 246,30 306,18 362,44 384,100 366,160 300,190 240,174');
  // The hair radiates from 300,110, the middle of the face: at 300,30 the angle is -π/2, straight
  // up. The face then covers the centre, where the directions meet.
  page.fur(mane, coat(mix(hex, C.ochre, 0.35), { bulge: 0.6 }), (x, y) => Math.atan2(y - 110, x - 300), {
    n: 760,
    len: 40,
    width: 8,
  });
  const face = curve('258,92 272,54 314,42 352,60 368,100 362,138 344,166 306,174 272,152 256,122');
  page.form(face, { ...hide, line: 9, bulge: 0.7, relief: [ridge(10, 9, '270,86 306,80 350,88'), bump(14, 324, 138, 34, 24)] });
  const brush = { head: 0.6, tail: 0.5 };
  for (const [points, hexOf] of [
    ['276,108 284,132 298,152', C.azurite],
    ['290,102 298,126 308,142', '#5c8db0'],
    ['356,104 354,126 346,146', C.azurite],
  ] as const)
    page.ink(line(points), 13, { hex: hexOf, ...brush });
  page.form(curve('312,88! 332,88! 340,128 330,142 308,140 304,126'), skin(C.cinnabar, { line: 6, tone: 0.06 }));
  for (const x of [288, 350]) {
    page.form(oval(x, 96, 10, 8), { ramp: ramp(C.gold), tone: 0.14, line: 5 });
    page.form(oval(x + 2, 96, 3.5), { ramp: ramp(C.ink), bulge: 0, line: 0 });
  }
  page.ink(line('268,90 292,80 312,92'), 12).ink(line('334,92 350,80 368,90'), 11);
  page.form(curve('282,152! 322,146 352,148! 342,170 312,176 290,170'), { ramp: ramp('#2a1416'), line: 7 });
  // A negative height turns a tooth upwards. These tusks stand on y 170 and reach 144, just past
  // the upper lip; the next pair hangs from 149 to 159.
  for (const x of [294, 344]) tooth(page, x, 170, -26, 6);
  for (const x of [310, 326]) tooth(page, x, 149, 10, 5);

  // near arm
  furLimb(page, '178,196 104,276 96,352', [122, 92, 66], fur(0.05), 30);
  // Covers the top of the near arm at 178,196, so the shoulder joins the trunk without an edge.
  patchOver(page, '140,158 196,146 232,190 210,248 150,250 120,204', fur(0.06), 1.9, 36, 460);
  clawedHand(page, [96, 368], 1.5, hide, C.soot, 1.1);
  for (const [x, y] of [
    [150, 160],
    [182, 140],
    [216, 128],
  ])
    page.fur(oval(x, y, 30, 15, -0.5), coat(C.moss), () => 1.6, { n: 60, len: 14, width: 6, edge: 0 });
}

/** 酸与: a snake with four wings, six eyes and three feet, whose cry is fear itself. */
export function suanyu(page: Painting): void {
  const scale = '#4d4a68';
  // The body runs from the tail to the neck. The widths of the band and the rows of scales both
  // rely on that direction.
  const body = line('52,276 76,344 170,374 290,368 346,330 316,282 254,254 244,200 296,150 352,132');
  // Two wings lie behind the body and two more are added once it is finished.
  wing(page, [262, 220], '300,30 250,24 202,40 166,70', C.plum, -0.16);
  wing(page, [262, 252], '110,70 70,112 44,160 36,208', C.plum, -0.12);
  page.form(band(body, [6, 30, 52, 66, 70, 66, 62, 58, 54, 56], false), cloth(scale, { line: 10, bulge: 1, round: 30 }));
  for (let t = 0.08; t < 0.97; t += 0.03) {
    const { x, y, dir } = along(body, t);
    // The rows widen with the tail: half a row is about 6 at 0.08 and reaches its full 26 a third
    // of the way along.
    const half = Math.min(1, t * 3) * 26;
    // A frame that travels with the body: `side` goes across it in half rows, `ahead` goes along
    // it towards the head.
    const at = (side: number, ahead: number): Pt => [
      x - Math.sin(dir) * side * half + Math.cos(dir) * ahead,
      y + Math.cos(dir) * side * half + Math.sin(dir) * ahead,
    ];
    // The middle of the stroke is 7 ahead and its ends 6 behind, so the scales form a V that
    // points to the head.
    page.ink(line(at(-0.9, -6), at(0, 7), at(0.9, -6)), 4.5, { hex: mix(scale, C.ink, 0.6), head: 0.4, tail: 0.4 });
  }
  page.glaze(line('250,262 238,200 290,146'), 26, C.bone, 0.3, 12);
  for (const x of [214, 272, 328]) {
    // A dark stroke 15 wide under an ochre one 9 wide leaves an outline of about 3 on either side.
    page
      .ink(line([x, 376], [x - 8, 408], [x, 432]), 15, { head: 0.9, tail: 0.8 })
      .ink(line([x, 376], [x - 8, 408], [x, 430]), 9, { hex: C.ochre, head: 0.9, tail: 0.8 });
    for (const d of [-20, 0, 22]) page.ink(line([x, 430], [x + d, 440]), 8, { head: 0.9, tail: 0.3 });
  }
  wing(page, [286, 186], '430,22 404,56 396,100 402,146', C.malachite, -0.04);
  wing(page, [254, 232], '60,20 34,66 24,118 34,168 66,214', C.malachite, 0.02);

  // The feathers of the crest start inside the outline of the head, which is painted later and
  // hides their roots.
  const crest: Points[] = ['330,120 300,84 292,40', '344,112 326,70 330,30', '362,110 358,74 372,42'];
  for (const path of crest) page.form(band(line(path), [18, 14, 2], false), cloth(C.cinnabar, { line: 6 }));
  // Lower beak, mouth, head, upper beak: the head covers the back of the open mouth, and the upper
  // beak closes over the head.
  page.form(curve('366,160! 404,172 448,196! 400,202 366,190'), bronze({ line: 8, patina: 0, tone: -0.1 }));
  page.form(curve('370,146 414,152 440,190! 396,186 368,176'), skin('#7a2b2a', { line: 0 }));
  page.form(
    curve('304,150 316,112 356,98 392,112 430,140 470,160! 420,158 380,160 350,186 318,184'),
    cloth(scale, { line: 10, bulge: 0.9, tone: 0.08 }),
  );
  page.form(curve('386,114! 430,134 474,162! 424,158 384,152!'), bronze({ line: 8, patina: 0, tone: 0.05 }));
  for (const [x, y] of [
    [326, 134],
    [344, 120],
    [364, 116],
    [334, 156],
    [352, 142],
    [372, 136],
  ]) {
    page.form(oval(x, y, 7.5, 6.5), { ramp: ramp('#c8e4d4'), tone: 0.16, line: 4 });
    page.form(oval(x + 1.5, y, 2.5), { ramp: ramp(C.ink), bulge: 0, line: 0 });
  }
}

/** 饕魇: all mouth, it eats the fallen. */
export function taoyan(page: Painting): void {
  const flesh = mix(C.skinDead, C.skinPale, 0.25);
  // The changes are spread last, so a call can replace the line, streak or speck given here.
  const hide = (tone = 0, changes: Partial<Mat> = {}) => skin(flesh, { tone, line: 10, streak: 0.08, speck: 0.1, ...changes });
  const limb = (points: Points, widths: number[], tone: number) => page.form(band(line(points), widths, false), hide(tone));
  page.measure([256, 440], [256, 440], 0.98);
  limb('340,330 376,390 366,424', [120, 84, 60], -0.12);
  page.form(curve('326,412 390,404 424,440! 322,442!'), hide(-0.14));
  limb('352,200 384,204 446,248 456,316', [30, 92, 68, 50], -0.12);
  clawedHand(page, [460, 334], 1.4, hide(-0.1), C.soot, 1.05);
  // The near leg also comes before the belly, which hangs over both thighs.
  limb('168,330 132,388 146,424', [134, 92, 64], 0.02);
  page.form(curve('100,412 166,404 206,440! 96,442!'), hide(0));
  const belly = curve('126,214 172,132 262,108 352,130 404,214 408,316 350,392 258,408 164,394 108,318');
  page.form(
    belly,
    hide(0, {
      round: 110,
      relief: [ridge(-9, 8, '150,170 200,196 250,190'), ridge(-9, 8, '290,190 340,196 378,172'), bump(10, 150, 330, 30, 40)],
    }),
  );
  for (const [x, y, rx, ry] of [
    [156, 250, 34, 26],
    [372, 250, 26, 24],
    [250, 390, 70, 16],
  ])
    page.glaze(oval(x, y, rx, ry), 0, C.plum, 0.4, 16);

  // the maw, from flank to flank
  const maw = curve('148,262! 200,232 262,224 324,232 380,258! 368,322 320,362 258,372 198,364 158,326');
  page.form(maw, { ramp: ramp('#57161a'), line: 12, bulge: 0.3 });
  page.form(
    curve('196,340 240,312 296,314 336,342 300,366 230,368'),
    skin(C.cinnabar, { line: 7, tone: -0.04, relief: [ridge(-8, 7, '264,316 266,364')] }),
  );
  // The two lines follow the lips, and the teeth are spaced along them; if the maw is reshaped,
  // they have to move with it.
  const upper = line('152,262 200,234 262,226 324,234 376,260');
  const lower = line('164,324 200,358 258,368 318,358 362,322');
  for (let i = 0; i < 9; i++) {
    const above = along(upper, 0.06 + i * 0.11);
    const below = along(lower, 0.08 + i * 0.105);
    // Long and short teeth alternate in opposite step, so a long one faces a short one: 46 above
    // 26 for the first pair, 30 above 38 for the second.
    tooth(page, above.x, above.y - 2, i % 2 ? 30 : 46, 13);
    tooth(page, below.x, below.y + 3, i % 2 ? -38 : -26, 12);
  }
  // The bases of the teeth overlap the rim, so the rim is drawn once more on top.
  page.contour(maw, 12);

  // a small horned head sunk between the shoulders
  horn(page, '330,104 376,84 386,40 356,24', 34);
  horn(page, '214,106 164,92 144,50 168,26', 38);
  // The head covers the bases of both horns, which start just inside its sides.
  page.form(
    curve('216,130 212,80 246,48 290,42 330,66 338,110 320,146 276,158 238,152'),
    hide(0.05, { relief: [ridge(10, 8, '226,96 262,90 322,94')] }),
  );
  for (const x of [252, 306]) {
    page.glaze(oval(x, 104, 24, 16), 0, C.ink, 0.55, 8);
    page.form(oval(x, 104, 11, 8), { ramp: ramp(C.cinnabar, C.rust, '#ffb26a'), tone: 0.16, line: 4 });
  }
  page.ink(line('228,94 254,90 272,104'), 11).ink(line('288,104 306,90 330,94'), 10);
  page.ink(line('252,138 284,130 316,136'), 8).form(curve('276,112 288,112 294,126 272,126'), { ramp: ramp('#2a1416'), line: 4 });

  limb('176,206 140,206 78,256 62,332', [30, 108, 80, 58], 0.04);
  clawedHand(page, [60, 350], 1.6, hide(0.03), C.soot, 1.2);
  // a necklace of skulls
  const cord = line('132,176 190,206 262,216 336,204 392,176');
  page.ink(cord, 9, { head: 1, tail: 1 });
  // The beads hang at 0.14, 0.32, 0.5, 0.68 and 0.86 of the cord. Lowered by 12, a skull still
  // reaches 6 above the cord and hides it there.
  for (let i = 0; i < 5; i++) {
    const { x, y } = along(cord, 0.14 + i * 0.18);
    skullBead(page, x, y + 12);
  }
}

function skullBead(page: Painting, x: number, y: number): void {
  // The two points marked 1 are corners: they give the round skull a flat, square jaw.
  const skull: Shape = curve([
    [x - 15, y - 4],
    [x, y - 18],
    [x + 15, y - 4],
    [x + 9, y + 10],
    [x + 7, y + 18, 1],
    [x - 7, y + 18, 1],
    [x - 9, y + 10],
  ]);
  page.form(skull, cloth(C.bone, { line: 6 }));
  for (const d of [-6, 6]) page.form(oval(x + d, y - 1, 4.5, 5), { ramp: ramp(C.ink), bulge: 0, line: 0 });
}
