/*
 * Paints a whole head as a helmet with a face, working from back to front, because later shapes
 * cover earlier ones. Plume and neck go down first, then the neck curtain, the face with its
 * relief and eyes, and last the bowl, brow band, nose piece and knob. One flag picks between
 * painted features with a brush plume and bare metal features with a horsetail; the relief is the
 * same for both.
 */
import { C, bump, curve, line, mix, ramp, ridge, skin, type Mat, type Painting, type Relief } from '../kit';
import { bowlShape, browBand, brush, horsetail, knob, ribs } from './helmets';
import { metals } from './metals';

interface Mask {
  trim: Mat;
  plate: Mat;
  lace: string;
  plume: string;
  /** Brows, beard and lips as on a living face. */
  painted?: boolean;
}

/**
 * Negative heights sink the sockets at y 206, where the eye slits are drawn later, so move both
 * together. The left half is wider (34 against 27) because the head is turned.
 */
const features: Relief[] = [
  bump(-14, 214, 206, 34, 17),
  bump(-14, 338, 206, 27, 17),
  ridge(13, 10, '162,184 214,166 262,186'),
  ridge(13, 10, '306,186 344,166 384,182'),
  { at: line('284,178 291,226 298,274'), w: 14, h: 20, even: true },
  bump(12, 298, 278, 18, 13),
  bump(9, 186, 262, 40, 26),
  bump(9, 364, 260, 22, 24),
  bump(9, 290, 328, 42, 24),
  bump(14, 288, 382, 34, 20),
];

/** A helmet with a face of its own: it stands for the whole head, so neck and eyes belong to it. */
export function maskedHelmet(page: Painting, face: (o?: Partial<Mat>) => Mat, { trim, plate, lace, plume, painted }: Mask): void {
  // The horsetail's roots lie near y -88; the knob, painted last from about y -52 up to -110,
  // hides them.
  if (painted) brush(page, -92, plume, 96, 84);
  else horsetail(page, -96, plume, 1.05);
  page.form(curve('172,330! 178,420 206,486 258,508 314,486 340,420 346,330!'), skin(mix(C.skin, C.ink, 0.3), { line: 10 }));
  // a curtain of plates round the neck
  const curtain = curve(
    '84,150! 52,280 46,412! 104,440 176,430! 190,340 196,200! 360,200! 372,340 366,424! 420,428 452,400! 450,270 422,150!',
  );
  page.form(curtain, { ...plate, line: 10 });
  // The rows run wider than the curtain (x 36 to 464 against 46 to 452), so they must be clipped
  // to it.
  page.inside(curtain, () =>
    page.lamellar(line('80,176 160,190 250,196 350,190 430,176'), line('36,416 130,444 250,450 370,442 464,408'), 5, 11, plate, {
      lace,
      wrap: 0.5,
    }),
  );
  // Shading and outline come after the plates, which cover those of the first form.
  page.mould(curtain, 0.8, { round: 50 }).contour(curtain, 10);

  const visage = curve('136,130! 126,220 140,290 178,350 226,398 268,418 312,410 350,372 386,312 398,240 400,130! 270,110');
  page.form(visage, face({ line: 10, round: 60, relief: features }));
  for (const [x, width, side] of [
    [214, 36, 1],
    [344, 29, -1],
  ]) {
    // `side` mirrors the slit: 214 with width 36 puts the outer corner at x 178 and the inner at
    // 250, 12 units higher.
    const slit = curve([
      [x - side * width, 214, 1],
      [x - side * 8, 197],
      [x + side * width, 202, 1],
      [x + side * 4, 219],
    ]);
    page.form(slit, { ramp: ramp(C.ink), bulge: 0, line: 7 });
    page.ink(line([x - 9, 207], [x + 9, 206]), 7, { hex: C.bone, alpha: 0.8 });
  }
  page.ink(line('272,288 286,296 300,288'), 6);
  if (painted) {
    for (const brow of ['164,186 196,158 260,178', '308,178 344,156 388,178']) page.ink(line(brow), 17, { head: 0.3, tail: 0.7 });
    page
      .ink(line('290,306 250,308 220,326 206,352'), 12, { hex: C.ink, head: 1, tail: 0.1 })
      .ink(line('294,306 326,308 346,322 354,342'), 12, { hex: C.ink, head: 1, tail: 0.1 });
    page.form(curve('252,336! 272,328 290,332 310,328 328,334! 312,352 290,356 268,352'), metals.gold.body({ line: 6 }));
    page.lock([line('262,374 266,420 262,462'), line('316,372 312,420 300,466')], 16, 9, C.soot, { edge: 5, ragged: 0.3 });
  } else {
    // a closed mouth, and slits to breathe through
    page.ink(line('238,352 262,336 290,341 316,335 336,348'), 13, { head: 0.5, tail: 0.5 });
    for (const x of [274, 290, 305]) page.ink(line([x, 360], [x + 1, 388]), 8);
    page
      .ink(line('160,190 214,178 262,200'), 13, { head: 0.4, tail: 0.8 })
      .ink(line('306,200 344,178 386,188'), 13, { head: 0.8, tail: 0.4 });
    for (const path of [
      '150,250 176,260 196,286',
      '160,286 184,298 200,322',
      '390,250 374,262 364,286',
      '380,288 366,300 358,320',
    ])
      page.ink(line(path), 7);
  }
  // The ribs need the bowl's own top (-66) and width (10) to follow its surface.
  page.form(
    bowlShape({ pointed: 0.5, wide: 10, top: -66 }),
    face({ line: 11, round: 70, relief: ribs([-0.74, 0.04, 0.78], 18, -66, 10) }),
  );
  browBand(page, trim, 40, 10);
  page.form(curve('246,96 290,94 288,172 272,200! 256,174'), trim);
  knob(page, -64, painted ? metals.gold : metals.bronze, 46);
}
