/*
 * Paints icons of body parts, faces and masks as layers of shapes. An export is either a Part,
 * which paints on the page it is handed, or a function that takes colours or other options and
 * returns one, so claw must be called before it can paint. Coordinates centre on 0,0 with y
 * growing downwards, and outlines reach about 200 units from there. Order matters: later shapes
 * lie over earlier ones, which is how roots and joins are hidden. A shape that also confines other
 * strokes is kept in a constant for both page.form and page.inside.
 */
import { C, band, bump, cloth, curve, leather, line, mix, oval, placed, ridge, skin, wood } from '../kit';
import type { Mat, Painting, Pt } from '../kit';
import { lacquered, metals } from '../arms/metals';
import { beastMask } from '../arms/ornaments';
import { head as paintHead, type Face } from '../pawns/face';
import { rolledFaces } from '../pawns/faces';
import { hairstyles } from '../pawns/hairstyles';
import { around, fill, flat, put, type Part } from './stage';

/**
 * The options are spread after the default, so a caller's own line replaces the 13, as in captive,
 * where the small hands get 11.
 */
const flesh = (o: Partial<Mat> = {}) => skin(C.skin, { line: 13, ...o });
const sleeve = (page: Painting, points: Pt[], width: number, hex: string) =>
  page.form(band(line(...points), width), cloth(hex, { line: 13 }));

/** Clenched, seen from the front, in a bracer. */
export const fist: Part = (page) => {
  // The sleeve goes first because its upper end at y 96 must vanish under the fist, which reaches
  // down to about 122.
  sleeve(
    page,
    [
      [12, 96],
      [20, 204],
    ],
    138,
    C.azurite,
  );
  page.form(curve('-128,-30 -120,-96 -60,-128 40,-132 116,-108 138,-40 128,56 84,118 -50,122 -112,70'), flesh());
  // The distance of i from 1.4 sets the fingers on a shallow arch: i = 1 gives y -72 + 0.4 * 8 =
  // -68.8, the highest, and i = 3 gives -59.2. The relief repeats the term so that a knuckle stays
  // on its finger; change both together.
  for (const [i, x] of [-92, -30, 34, 96].entries())
    page.form(
      oval(x, -72 + Math.abs(i - 1.4) * 8, 37, 62),
      flesh({ relief: [bump(12, x, -104 + Math.abs(i - 1.4) * 8, 20, 14)] }),
    );
  page.form(band(line('-124,-4 -92,46 -10,52 54,26'), [58, 66, 62, 52], false), flesh());
  page.form(band(line('-56,116 14,124 84,112'), 42), leather(C.leather, { line: 12 }));
};

/** Four fingers and a thumb, grasping downwards from above. */
export const claw =
  (hex: string = C.skinDark, nails: string = C.bone): Part =>
  (page) => {
    const m = skin(hex, { line: 13 });
    // The second text repeats the last point of the path and places the nail. Change both
    // together, or the nail comes off its finger.
    const fingers: [string, string][] = [
      ['-74,-40 -152,20 -156,110 -118,160', '-118,160'],
      ['-34,-20 -62,70 -56,150 -40,190', '-40,190'],
      ['22,-20 36,70 42,150 38,190', '38,190'],
      ['70,-40 128,30 134,110 112,162', '112,162'],
    ];
    page.form(band(line('8,-206 4,-110'), [112, 132]), m);
    page.form(curve('-88,-120 -30,-146 50,-144 100,-112 108,-30 60,20 -40,24 -98,-34'), m);
    for (const [path, end] of fingers) {
      page.form(band(line(path), [66, 62, 56, 38], false), m);
      const [x, y] = end.split(',').map(Number);
      // A share of x draws the nail's point towards the middle on either side: from -118 it goes
      // to -99.12, from 112 to 94.08.
      const lean = x * 0.16;
      page.form(
        curve([
          [x - 20, y - 8, 1],
          [x + 20, y - 8, 1],
          [x - lean, y + 44, 1],
        ]),
        flat(nails, { line: 9 }),
      );
    }
    page.form(band(line('-84,-96 -166,-70 -190,-6'), [70, 62, 36], false), m);
  };

/** A soldier's shoe with its toe turned up, and the leg wound with cloth. */
export const boot =
  (hex: string = C.leather): Part =>
  (page) => {
    const wound = curve('-120,-204! 0,-208! 24,-90 10,30 -110,34 -128,-90');
    page.form(wound, cloth(C.hemp, { line: 14 }));
    // The strokes run from x -140 to 40, past both edges of the leg, and need this confinement to
    // stop at its outline.
    page.inside(wound, () => {
      for (const y of [-150, -94, -38]) page.ink(line([-140, y - 24], [-50, y + 8], [40, y - 16]), 13, { alpha: 0.8 });
    });
    const shoe = curve('-136,20! -60,40 20,8! 70,64 140,72 174,20 204,4! 208,84 184,142 100,160! -130,162! -148,90');
    // The caller's colour reaches the upper alone, darkened with soot; sole and ankle band keep
    // their own.
    page.form(shoe, leather(mix(hex, C.soot, 0.35), { line: 15, relief: [ridge(14, 14, '0,50 60,90 150,94')] }));
    page.form(band(line('-134,152 0,158 112,152'), 30), leather(C.hemp, { line: 11 }));
    page.form(band(line('-132,34 -56,54 18,24'), 34), cloth(C.cinnabar, { line: 11 }));
  };

/** The print of a shoe, toes up. */
export const footprint =
  (hex: string = C.bone): Part =>
  (page) => {
    const m = flat(hex, { line: 12, bulge: 0.3, streak: 0.3 });
    page.form(curve('-50,-80 -40,-150 4,-180 48,-152 60,-84 46,-6 28,40! -32,40! -50,-20'), m);
    page.form(curve('-30,72! 28,72! 40,120 24,170 -4,182 -32,168 -42,120'), m);
  };

export const eye =
  (iris: string = C.malachite): Part =>
  (page) => {
    const white = curve('-200,14! -120,-70 0,-104 120,-72 200,0! 120,76 0,104 -120,84');
    page.form(white, flat(C.bone, { line: 20, bulge: 0.5 }));
    page.inside(white, () => {
      page.form(oval(0, -4, 88, 90), flat(iris, { line: 14, gloss: 0.5 }));
      fill(page, oval(0, -4, 42, 44), C.ink);
      fill(page, oval(-24, -36, 20, 16), '#fff6e0');
      page.glaze(line('-200,-20 0,-116 200,-30'), 50, C.ink, 0.5, 18);
    });
    // The outline is drawn again, slightly wider than the form's 20, because the lid's shadow was
    // painted over its inner side.
    page.contour(white, 22);
  };

/** Blue and half shut. */
export const bruisedEye: Part = (page) => {
  const swelling = skin('#84508e', { line: 16, bulge: 0.9 });
  page.form(curve('-200,0 -150,-120 -20,-176 120,-140 200,-20 170,110 40,176 -120,140'), swelling);
  const opening = curve('-156,24! -80,-24 0,-34 90,-20 160,20! 90,84 0,100 -90,84');
  page.form(opening, flat(C.bone, { line: 16, bulge: 0.3 }));
  page.inside(opening, () => {
    // The iris spans y -46 to 86 while the opening begins at about -34, so its top is cut off and
    // the eye looks half shut.
    page.form(oval(0, 20, 62, 66), flat(C.leather, { line: 12 }));
    fill(page, oval(0, 22, 30, 32), C.ink);
    page.ink(line('-150,70 -70,60 -60,84'), 10, { hex: '#c9331f', alpha: 1 });
  });
  page.ink(line('-170,26 -80,-32 0,-44 90,-30 174,22'), 38, { head: 0.4, tail: 0.3 });
  page.ink(line('-110,-86 0,-120 100,-90'), 15, { alpha: 0.6 });
};

/**
 * The jaw is painted before the cranium, so its upper edge at y 80 disappears behind the bone,
 * which comes down to about 106. Sockets and tooth lines are written for one side and mirrored by
 * multiplying x with side.
 */
export const skull: Part = (page) => {
  const bone = flat(mix(C.bone, C.silk, 0.4), { line: 15, bulge: 1 });
  page.form(curve('-94,80! -92,160 -54,190 54,190 92,160 94,80!'), bone);
  page.form(curve('-160,-30 -142,-130 -60,-188 60,-188 142,-130 160,-30 134,60 96,96! 60,106 -60,106 -96,96! -134,60'), bone);
  for (const side of [-1, 1]) {
    const socket: Pt[] = [
      [side * 20, 10],
      [side * 40, -20],
      [side * 104, -42],
      [side * 118, 4],
      [side * 92, 44],
      [side * 40, 48],
    ];
    fill(page, curve(socket), C.ink);
    page.ink(line([side * 30, 112], [side * 32, 178]), 12, { head: 0.8, tail: 0.8 });
  }
  fill(page, curve('0,40! 24,84 -24,84'), C.ink);
  page.ink(line('-90,120 0,130 90,120'), 14, { head: 0.7, tail: 0.7 }).ink(line('0,120 0,180'), 11);
};

/** The organ, not the sign: one full mass that leans to its point, with the great vessels. */
export const heart: Part = (page) => {
  const dark = flat(mix(C.cinnabar, C.plum, 0.5), { line: 14 });
  // The vessels come before the body so that it hides their lower ends; two of them start at y
  // -60, well below its upper edge.
  page.form(band(line('64,-60 70,-130 10,-172 -54,-150'), [76, 70, 64, 56]), dark);
  page.form(band(line('10,-140 16,-204'), 50), dark);
  page.form(band(line('-70,-60 -104,-150'), 62), dark);
  const body = curve('-60,-92 30,-104 120,-70 164,0 150,90 96,160 50,198! -40,170 -122,100 -164,10 -140,-62');
  page.form(body, flat(mix(C.cinnabar, '#d8452c', 0.35), { line: 15, gloss: 0.4, bulge: 1 }));
  for (const path of ['40,-90 10,-20 26,60 60,130', '14,-10 -50,30 -70,80', '24,50 80,60 112,40'])
    page.ink(line(path), 15, { hex: mix(C.cinnabar, C.ink, 0.62) });
  page.ink(line('-108,-40 -126,4 -104,50'), 24, { hex: '#ffc9a8', alpha: 0.85, head: 0.4, tail: 0.3 });
};

/** A breastbone with ribs; one of them is broken. */
export const ribs =
  (broken = true): Part =>
  (page) => {
    const bone = flat(C.bone, { line: 14 });
    page.form(band(line('0,-180 0,130'), [54, 40]), bone);
    for (const [i, y] of [-140, -56, 28, 108].entries())
      for (const side of [-1, 1]) {
        // The reach is looked up by row, so the row at y -56 gets 186, the widest. A fifth row
        // needs a fifth reach, or its points become NaN.
        const reach = [150, 186, 178, 140][i];
        const rib: Pt[] = [
          [side * 20, y],
          [side * reach * 0.6, y - 22],
          [side * reach, y + 26],
          [side * reach * 0.86, y + 66],
        ];
        // Just the second rib on the right breaks. Its inner piece ends at x 92 and the outer one
        // starts at x 126, 42 units lower, which leaves a visible step. These points are fixed and
        // do not follow a change of reach.
        if (broken && side > 0 && i === 1) {
          page.form(band(line(rib[0], [92, y - 24]), [42, 34]), bone);
          page.form(band(line([126, y + 18], [186, y + 50], [160, y + 86]), [34, 40, 26]), bone);
        } else page.form(band(line(...rib), [42, 42, 38, 24], false), bone);
      }
  };

/** An open mouth full of teeth. */
export const maw: Part = (page) => {
  const lips = curve('-196,-20! -150,-128 -50,-172 50,-172 150,-128 196,-20! 160,110 60,178 -60,178 -160,110');
  page.form(lips, flat(mix(C.plum, C.ash, 0.35), { line: 15 }));
  const throat = curve('-156,-12 -120,-92 -40,-126 40,-126 120,-92 156,-12 124,84 46,132 -46,132 -124,84');
  page.form(throat, flat(mix(C.cinnabar, C.lacquer, 0.62), { line: 12, bulge: -0.6 }));
  // The tongue reaches down to y 178, far below the throat's edge at about 132, so it has to be
  // painted inside the throat.
  page.inside(throat, () => page.form(oval(0, 116, 86, 62), flat(mix(C.cinnabar, C.skin, 0.25), { line: 10 })));
  // The root is centred on x, y and wide is half its breadth. The sign of long gives the
  // direction: 128 from y -104 puts the point at 24, and -96 from y 112 puts it at 16. The point
  // also shifts 8 per cent of x towards the middle, from 96 to 88.32.
  const tooth = (x: number, y: number, wide: number, long: number) =>
    page.form(
      curve([
        [x - wide, y, 1],
        [x + wide, y, 1],
        [x + wide * 0.2, y + long * 0.6],
        [x - x * 0.08, y + long, 1],
        [x - wide * 0.6, y + long * 0.5],
      ]),
      flat(C.bone, { line: 11 }),
    );
  for (const side of [-1, 1]) {
    tooth(side * 96, -104, 30, 128);
    tooth(side * 82, 112, 26, -96);
    tooth(side * 34, -132, 24, 62);
    tooth(side * 28, 134, 20, -46);
  }
};

/** Three rents, as claws leave them. */
export const rents =
  (hex: string = C.cinnabar, width = 46): Part =>
  (page) => {
    for (const [x, reach] of [
      [-106, 0.84],
      [0, 1],
      [106, 0.8],
    ]) {
      // The reach shortens a cut without narrowing it: at 0.84 the upper tip of the left one lies
      // at -35.44, -157.92, while the breadth in the middle stays width + 28, or 74 by default.
      const cut = curve([
        [x + 84 * reach, -188 * reach, 1],
        [x + 14 + width / 2, 0],
        [x - 84 * reach, 188 * reach, 1],
        [x - 14 - width / 2, 4],
      ]);
      page.form(cut, flat(hex, { line: 13, bulge: 0.4, tone: 0.06 }));
    }
  };

/** A wing that beats upwards to the right. */
export const wing =
  (hex: string = C.cinnabar, tips: string = C.soot): Part =>
  (page) => {
    // The two ends must differ, because their distance is used as a divisor below.
    const feather = (from: Pt, to: Pt, width: number, tone: number) => {
      const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
      const long = Math.hypot(dx, dy);
      // Turns a place on the feather into page coordinates: t runs from 0 at the root to 1 at the
      // tip, and side steps off the shaft at a right angle in units of width. On a feather
      // pointing right, a positive side lies below the shaft.
      const at = (t: number, side: number): Pt => [
        from[0] + dx * t - (dy / long) * side * width,
        from[1] + dy * t + (dx / long) * side * width,
      ];
      const vane = curve([
        at(0, -0.3),
        at(0.5, -0.52),
        at(0.86, -0.4),
        [...at(1, 0.1), 1],
        at(0.8, 0.5),
        at(0.4, 0.5),
        at(0, 0.3),
      ]);
      page.form(vane, flat(hex, { line: 12, streak: 0.35, tone }));
      page.inside(vane, () => page.glaze(oval(to[0], to[1], long * 0.42), 0, tips, 0.85, 26));
    };
    const fan = [1.5, 1.2, 0.9, 0.6, 0.28, -0.04, -0.38];
    // From first to last the root climbs from -120,70 to -48,-62 and the length grows from 168 to
    // 360. The tone alternates between -0.03 and 0.03 so that overlapping neighbours can be told
    // apart.
    for (const [i, angle] of fan.entries()) {
      const reach = 168 + i * 32;
      const from: Pt = [-120 + i * 12, 70 - i * 22];
      feather(from, around(from[0], from[1], reach, angle), 76, -0.03 + (i % 2) * 0.06);
    }
    // The shorter feathers, 104 to 160 long, go over the long ones and are lighter, so the two
    // rows stay distinct.
    for (const [i, angle] of [1.3, 0.9, 0.5, 0.1, -0.3].entries())
      feather([-130 + i * 16, 50 - i * 26], around(-130 + i * 16, 50 - i * 26, 104 + i * 14, angle), 64, 0.1);
    page.form(
      band(line('-166,130 -164,30 -120,-60 -40,-130 80,-176'), [40, 74, 78, 64, 20], false),
      flat(mix(hex, C.bone, 0.2), { line: 14, streak: 0.3 }),
    );
  };

/** The staring mask of old bronzes. */
export const mask =
  (eyes: string = C.cinnabar): Part =>
  (page) => {
    const plate = curve('-168,-120! -90,-150 0,-168 90,-150 168,-120! 176,-10 130,96 70,160 0,176! -70,160 -130,96 -176,-10');
    page.form(plate, metals.darkBronze.body({ line: 15, bulge: 0.7 }));
    // The ornament takes more arguments than a Part does, so it is wrapped in one for put, which
    // gives back a Part; hence the second call.
    put((p) => beastMask(p, 0, -8, 2.55, metals.gold, eyes), {})(page);
  };

/** A carved mask with horns and tusks, as it is worn to provoke the foe. */
export const demon: Part = (page) => {
  const red = lacquered(mix(C.cinnabar, '#d8452c', 0.2), { line: 15 });
  // The horns precede the face so that their roots, between y -140 and -96, are covered by the
  // brow.
  for (const side of [-1, 1])
    page.form(
      curve([
        [side * 60, -96, 1],
        [side * 150, -112],
        [side * 186, -204, 1],
        [side * 104, -178],
        [side * 30, -140, 1],
      ]),
      metals.gold.body({ line: 13 }),
    );
  page.form(curve('-146,-96! -70,-136 0,-146 70,-136 146,-96! 156,0 126,76 84,180 0,204 -84,180 -126,76 -156,0'), red);
  page.form(curve('-84,64! 0,84 84,64! 74,150 0,168 -74,150'), flat(C.ink, { line: 10, bulge: 0 }));
  for (const side of [-1, 1]) {
    // Mirrors a point, so the features below are written once for the right side. A corner of 1
    // marks a sharp point, as at the tips of the tusks.
    const at = (x: number, y: number, corner = 0): Pt => [side * x, y, corner];
    page.form(curve([at(22, -6, 1), at(62, -44), at(126, -48, 1), at(108, -6), at(60, 12)]), flat(C.ink, { line: 8, bulge: 0 }));
    page.form(oval(side * 74, -18, 19, 17), metals.gold.body({ line: 0, tone: 0.2 }));
    page.form(band(line(at(8, -52), at(62, -94), at(140, -92)), [46, 44, 16]), metals.gold.body({ line: 12 }));
    page.form(curve([at(78, 70, 1), at(40, 78, 1), at(60, 140, 1)]), flat(C.bone, { line: 9 }));
    page.form(curve([at(36, 164, 1), at(8, 168, 1), at(26, 108, 1)]), flat(C.bone, { line: 9 }));
    page.ink(line(at(118, 36), at(104, 84), at(112, 130)), 13, { hex: mix(C.cinnabar, C.ink, 0.6) });
  }
  // The nose comes last because it hides the inner ends of the brows, which start 8 units from the
  // middle.
  page.form(curve('0,-60! 24,-10 46,34 0,54 -46,34 -24,-10'), lacquered(mix(C.cinnabar, C.bone, 0.1), { line: 12 }));
};

/** A drowned face between long hair, wailing. */
export const ghost: Part = (page) => {
  const hair = '#2a2c36';
  // The long hair is painted before the face and falls behind it; the thinner locks at the end go
  // over its edges. In both sets the pair of guide lines runs from left to right, so the right
  // side swaps their order besides changing the sign of x.
  page.lock([line('-20,-190 -130,-130 -176,30 -150,200'), line('0,-180 -70,-90 -90,60 -70,204')], 26, 17, hair, {
    edge: 9,
    lo: 0.3,
    hi: 0.66,
  });
  page.lock([line('0,-180 70,-90 90,60 70,204'), line('20,-190 130,-130 176,30 150,200')], 26, 17, hair, {
    edge: 9,
    lo: 0.3,
    hi: 0.66,
  });
  const face = curve('0,-150 70,-128 104,-50 92,50 54,150 0,190 -54,150 -92,50 -104,-50 -70,-128');
  page.form(face, flat(mix(C.bone, C.azurite, 0.24), { line: 13, bulge: 0.7 }));
  for (const side of [-1, 1]) {
    page.form(
      curve([
        [side * 16, -36],
        [side * 44, -70],
        [side * 82, -50],
        [side * 76, -8],
        [side * 40, 2],
      ]),
      flat(C.ink, { line: 0, bulge: 0 }),
    );
  }
  page.form(curve('0,30 32,52 40,104 24,156 0,166 -24,156 -40,104 -32,52'), flat(C.ink, { line: 0, bulge: 0 }));
  page.lock([line('-8,-186 -70,-160 -110,-90 -116,0'), line('-4,-176 -50,-140 -78,-90 -92,-20')], 12, 14, hair, {
    edge: 7,
    lo: 0.3,
    hi: 0.7,
  });
  page.lock([line('4,-176 50,-140 78,-90 92,-20'), line('8,-186 70,-160 110,-90 116,0')], 12, 14, hair, {
    edge: 7,
    lo: 0.3,
    hi: 0.7,
  });
};

/** A forearm that ends in a fist, thumb to the left. */
export const arm: Part = (page) => {
  page.form(
    band(line('30,206 34,110 14,10 8,-50'), [150, 146, 112, 84], false),
    flesh({ relief: [ridge(16, 24, '70,150 64,60 30,-20')] }),
  );
  page.form(curve('-76,-90 -66,-168 0,-194 66,-180 92,-120 84,-50 40,-14 -40,-18 -76,-50'), flesh());
  for (const x of [-18, 26, 64]) page.ink(line([x, -176 + x * 0.1], [x + 4, -118]), 12, { head: 0.3, tail: 0.8 });
  // The thumb lies over the hand, and its upper edge at about y -119 meets the finger lines, which
  // stop at -118.
  page.form(band(line('-76,-40 -30,-92 50,-88'), [50, 54, 46], false), flesh());
};

/** A bare leg from the knee down, its foot to the right. */
export const leg: Part = (page) =>
  page.form(
    curve('-96,-200! 20,-204! 34,-120 10,-20 16,70 90,104 160,140 166,184! -70,188! -84,130 -62,40 -100,-70'),
    flesh({ relief: [ridge(16, 26, '-66,-110 -50,-40 -40,40')] }),
  );

/** Someone of the game's own people, from the neck up. */
export const portrait =
  (name: keyof typeof rolledFaces, hair?: keyof typeof hairstyles, changes: Partial<Face> = {}): Part =>
  (page) =>
    page.within([262, 214], [0, 0], 0.98, () => {
      // The changes are spread last and win over the rolled face, which itself stays unaltered
      // because a new object is built. Hair follows the head so that it lies on top; without a
      // hair name none is added here.
      paintHead(page, { ...(rolledFaces[name] as Face), ...changes });
      if (hair) hairstyles[hair](page);
    });

/** Linen wound round a limb. */
export const dressing =
  (path: string, width: number): Part =>
  (page) => {
    const wound = band(line(path), width);
    page.form(wound, cloth(C.bone, { line: 12, streak: 0.2 }));
    page.inside(wound, () => {
      // Both strokes reuse the path of the band, moved by a share of its width: for a width of 100
      // by -22 and 20, well within the half width of 50.
      for (const offset of [-0.22, 0.2]) page.ink(placed(line(path), 0, offset * width), 9, { alpha: 0.5, head: 0.9, tail: 0.9 });
    });
  };

/** A drop that hangs from its point. */
export const drop =
  (hex: string = C.cinnabar): Part =>
  (page) => {
    page.form(
      curve('0,-196! 52,-86 124,20 120,116 62,184 -62,184 -120,116 -124,20 -52,-86'),
      flat(hex, { line: 15, gloss: 0.5, bulge: 1 }),
    );
    page.ink(line('-66,40 -72,90 -42,132'), 28, { hex: mix(hex, C.bone, 0.7), head: 0.4, tail: 0.4, alpha: 1 });
  };

/** A prisoner's head and hands in a wooden collar. */
export const captive: Part = (page) => {
  // The head is shrunk and raised, then painted before the board, so that the neck seems to pass
  // through the collar.
  put(portrait('frontier', 'bandit_messy'), { y: -64, scale: 0.62 })(page);
  page.form(curve('-204,46! 0,34 204,46! 200,150 196,186! 0,196 -196,186!'), wood(C.wood, { line: 16 }));
  page.ink(line('0,40 2,192'), 13, { head: 1, tail: 1 });
  for (const side of [-1, 1]) {
    // The hole is 8 units wider than the hand on either side, which leaves a dark rim around it.
    fill(page, oval(side * 142, 112, 42, 38), C.ink);
    page.form(oval(side * 142, 114, 34, 32), flesh({ line: 11 }));
    for (const x of [-12, 2, 16]) page.ink(line([side * 142 + x, 96], [side * 142 + x, 118]), 8, { alpha: 0.8 });
    page.form(oval(side * 40, 150, 15), metals.iron.body({ line: 10 }));
  }
};
