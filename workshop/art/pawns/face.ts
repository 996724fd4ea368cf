/*
 * Builds a head from a set of optional numbers, with defaults that give a plain living face. head
 * runs the steps from back to front, with one set of skin tones and one Place function that widens
 * the jaw and lengthens the chin. Modelled light comes from the reliefs gathered in features,
 * while lids, nose, lips and wrinkles are ink on top. The outline returned by skull clips the
 * marks of a face and is drawn last, before the beard. The exported helpers at the end return such
 * marks, ready to be put into a Face.
 */
import { C, band, bump, clamp, curve, hairRamp, lerp, line, mix, oval, ramp, readPoints, ridge, rng, skin, step } from '../kit';
import type { Painting, Points, Pt, Relief, Shape } from '../kit';

/**
 * One parametric face in three-quarter view. Every head shares its measures, so hair, helmets and beards always fit:
 * skull top y 26, hairline 80, brows 175, eyes 208, mouth 334, chin 402; ears x 95, nose x 297, right edge x 398.
 */
export interface Face {
  /**
   * Shadow and warm tones are mixed from this colour, so one value recolours the whole head;
   * without it the common skin colour is used.
   */
  skin?: string;
  /** Widths: temples and cheeks 0.9 to 1.06, jaw 0.8 to 1.2. */
  cheeks?: number;
  jaw?: number;
  /** The chin lies this much lower (-14 to 22). */
  long?: number;
  /**
   * A factor on the width of the neck about x 260.
   */
  neck?: number;
  /**
   * A factor on the size of the ear, measured from its root so that it stays attached.
   */
  ears?: number;
  /** How deep the cheeks are: below 0 they are full. */
  hollow?: number;
  /** Brows: weight, colour, anger. */
  brow?: number;
  browHex?: string;
  /**
   * Raises the outer end and lowers the inner one. Above 5, and the default is 6, two frown lines
   * appear between the brows.
   */
  browTilt?: number;
  /** Opening of the eyes, weight of the lids, slant. */
  eye?: number;
  lid?: number;
  slant?: number;
  /** Nose: width 0.75 to 1.6, length, sideways bend, hook. */
  nose?: number;
  /**
   * Added to the height of the tip and nostrils, so a positive value makes the nose longer.
   */
  noseLen?: number;
  bend?: number;
  hook?: number;
  /** Corners of the mouth (below 0 they hang), lips 0.7 to 1.4, one corner pulled up. */
  mouth?: number;
  /**
   * Must not be 0, as the width of the mouth is found by dividing by it.
   */
  lips?: number;
  smirk?: number;
  /** Lines of age, 0 to 1. */
  age?: number;
  /** Shadow of shaved hair on the skull. */
  scalp?: string;
  scalpAlpha?: number;
  beard?: Beard;
  /** What sets this face apart: scars, stains, a cloth over an eye. */
  marks?: (page: Painting, place: Place) => void;
  /** A fallen man's eyes are shut and his mouth is open; one who walks again stares and bares his teeth. */
  dead?: 'fallen' | 'walking';
}
export interface Beard {
  hex: string;
  /** How far it hangs below the chin. */
  len?: number;
  /** 0 a goatee, 1 from ear to ear; below 0 none. */
  full?: number;
  /**
   * A factor on thickness; 0 leaves the moustache out.
   */
  moustache?: number;
  /**
   * Lowers the ends of the moustache by this much.
   */
  droop?: number;
}
/** Moves a point of the model face to where this face has it. */
export type Place = (x: number, y: number, corner?: number) => Pt;

const AXIS = 272;
/**
 * Width is scaled about x 272, by cheeks down to y 230 and passing over to jaw by y 360. The shift
 * of the chin grows from y 280 to 400. With jaw 0.8 and long 10, the point 372,400 goes to
 * 352,410.
 */
function placeOn({ cheeks = 1, jaw = 1, long = 0 }: Face): Place {
  return (x, y, corner = 0) => {
    const width = lerp(cheeks, jaw, step(230, 360, y));
    return [AXIS + (x - AXIS) * width, y + long * step(280, 400, y), corner];
  };
}

interface Tones {
  hex: string;
  dark: string;
  warm: string;
}

function neck(page: Painting, { neck: width = 1 }: Face, { hex, dark }: Tones): void {
  // Only the sides follow the width. The three points at the base stay put, so the neck meets a
  // collar in the same place on any man.
  const at = (x: number, y: number, corner = 0) => [260 + (x - 260) * width, y, corner];
  page.form(
    curve([
      at(176, 330, 1),
      at(180, 400),
      at(172, 440),
      [206, 482],
      [258, 506],
      [312, 482],
      at(342, 440),
      at(338, 400),
      at(344, 330, 1),
    ]),
    skin(hex, {
      tone: -0.06,
      bulge: 0.7,
      line: 10,
      relief: [ridge(7, 14, '190,370 220,440 250,505'), ridge(5, 12, '330,380 302,440 272,505')],
    }),
  );
  // The shadow that the jaw throws on the neck, clipped so that it does not spread beyond.
  page.inside(curve('150,330 150,420 230,452 300,446 370,400 370,330'), () => {
    page.glaze(oval(262, 350, 130, 84), 0, dark, 0.62, 16);
  });
}

function ear(page: Painting, { ears = 1 }: Face, place: Place, { hex, dark }: Tones): void {
  // Scaled about 132,236 first and then moved with the face. With ears 1.2 the outermost point
  // goes from x 94 to 86.4, while the root hardly moves.
  const at = (x: number, y: number) => place(132 + (x - 132) * ears, 236 + (y - 236) * ears);
  page.form(
    curve([at(140, 196), at(112, 184), at(94, 206), at(100, 250), at(118, 288), at(140, 286)]),
    skin(hex, { bulge: 0.5, line: 10 }),
  );
  page.ink(line(at(128, 204), at(110, 206), at(112, 236), at(124, 262)), 6, { hex: dark, alpha: 0.8 });
}

/**
 * Collects the swellings and hollows that skull hands to the skin material; negative strengths
 * sink, as in the eye sockets. Place returns a corner flag as its third value, and the slices drop
 * it, since bump would otherwise take it for the next measure.
 */
function features({ age = 0, hollow = 0.15, nose = 1, noseLen = 0, bend = 0, hook = 0 }: Face, place: Place): Relief[] {
  const browBone = 9 + 5 * age;
  const relief = [
    bump(-13, 214, 206, 34, 17),
    bump(-14, 338, 206, 27, 17),
    ridge(browBone, 10, place(166, 184), place(214, 170), place(262, 184)),
    ridge(browBone, 10, place(306, 184), place(344, 170), place(376, 182)),
    {
      at: line([284, 178], [290 + bend + hook, 226], [297 - bend * 0.6, 272 + noseLen]),
      w: 13 * nose,
      h: 17 + hook * 0.4,
      even: true,
    },
    bump(13, 297 - bend * 0.6, 276 + noseLen, 16 * nose, 13),
    bump(6, 272, 286 + noseLen, 10 * nose, 9),
    bump(5, 318, 285 + noseLen, 8 * nose, 9),
    bump(3 + 5 * hollow, ...(place(190, 250).slice(0, 2) as [number, number]), 40, 28),
    bump(3 + 4 * hollow, ...(place(362, 250).slice(0, 2) as [number, number]), 22, 24),
    bump(8, 290, 326, 42, 26),
    bump(12, ...(place(288, 384).slice(0, 2) as [number, number]), 30, 18),
    bump(-6, 290, 360, 28, 7),
    ridge(-2 - 6 * age, 9, place(258, 280), place(238, 304), place(232, 336)),
    ridge(-2 - 5 * age, 8, place(328, 280), place(344, 302), place(346, 332)),
  ];
  // Hollow is negative here, so both products turn positive and puff the cheeks out: -0.5 gives
  // swellings of 6 and 5.
  if (hollow < 0) relief.push(bump(-12 * hollow, 176, 316, 36, 34), bump(-10 * hollow, 366, 312, 22, 30));
  // The furrows of the brow are modelled from age 0.3 on; wrinkles adds ink to them only above
  // 0.5.
  const lines = age > 0.3 ? 3 : 0;
  for (let i = 0; i < lines; i++)
    relief.push({ at: line([190 + i * 6, 96 + i * 24], [270, 88 + i * 25], [350 - i * 4, 98 + i * 24]), w: 5, h: -5 * age });
  return relief;
}

const SKULL = readPoints(`248,26 336,46 388,112 396,176 388,214 393,252 380,312 346,370 308,402 262,402 206,374 156,318 132,250
  120,190 116,122 160,54`);

function skull(page: Painting, face: Face, place: Place, { hex, dark, warm }: Tones): Shape {
  const { hollow = 0.15, scalp = C.ink, scalpAlpha = 0.66 } = face;
  // Points above y 130 stay as they are, so the crown has the same shape on every face and hair
  // and helmets fit whatever the cheeks and jaw.
  const outline = curve(SKULL.map(([x, y]) => (y < 130 ? [x, y] : place(x, y))));
  page.form(outline, skin(hex, { bulge: 0.62, round: 92, relief: features(face, place), line: 0 }));
  page.inside(outline, () => {
    // With the default hollow of 0.15 the shadow in the cheeks has a strength of 0.075.
    const depth = 0.5 * clamp(hollow);
    page.glaze(line(place(146, 262), place(184, 296), place(214, 330), place(222, 366)), 40, dark, depth, 15);
    page.glaze(line(place(392, 262), place(372, 296), place(352, 326), place(346, 360)), 26, dark, depth, 12);
    page.glaze(oval(184, 272, 34, 22), 0, warm, 0.3, 18);
    page.glaze(oval(362, 268, 20, 20), 0, warm, 0.26, 14);
    page.glaze(oval(298, 280, 18, 12), 0, warm, 0.34, 10);
    // shaved scalp, so that no hair style shows a bare gap
    const shaved = curve('90,10 420,10 420,150 384,170 372,118 300,80 220,86 176,122 168,176! 150,196 146,244 90,240');
    page.glaze(shaved, 0, scalp, scalpAlpha, 4);
  });
  return outline;
}

/**
 * The side tells which way the outer corner lies: 214, 32, -1 gives an inner corner at x 246 and
 * an outer one at 182. The eyes do not go through Place, so they keep their position on any face.
 */
function eye(page: Painting, face: Face, [cx, width, side]: readonly [number, number, -1 | 1], { hex, dark }: Tones): void {
  const { eye: open = 1, lid = 0, slant = 0, age = 0, dead } = face;
  const cy = 208;
  const inner = cx - side * width;
  const outer = cx + side * width;
  const up = 10.5 * open;
  const low = 8.5 * open;
  const almond = curve([
    [inner, cy + 5, 1],
    [cx - side * 10, cy - up + 1],
    [cx + side * 12, cy - up + 1],
    [outer, cy - 3, 1],
    [cx + side * 8, cy + low],
    [cx - side * 14, cy + low],
  ]);
  page.glaze(oval(cx, cy - 4, width + 8, 18), 0, dark, 0.38, 9);
  // Shut eyes need a lid, a lash line and a crease, nothing more; returning here keeps the iris
  // and the open lashes away.
  if (dead === 'fallen') {
    const shut = line([inner, cy + 2], [cx, cy + 9], [outer, cy]);
    page.form(almond, skin(hex, { tone: -0.06, line: 0 }));
    page
      .ink(shut, 8, { head: 0.5, tail: 0.4 })
      .ink(line([inner, cy - up], [cx, cy - up - 4], [outer, cy - up]), 4, { hex: dark, alpha: 0.6 });
    return;
  }
  page.form(almond, { ...skin(mix(C.bone, hex, 0.22)), bulge: 0.2, line: 0, rim: 0.1 });
  // The clip lets the lids cut off the top and bottom of the iris. It sits 5 to the right in both
  // eyes, which turns the gaze that way.
  page.inside(almond, () => {
    // Reached only by one who walks again, as the fallen has returned above: a tiny dark dot
    // without an iris makes the stare.
    if (dead) page.form(oval(cx + 5, cy - 1, 4), { ramp: ramp(C.soot), bulge: 0, line: 0 });
    else {
      page.form(oval(cx + 5, cy - 1, 12.5, 13), { ramp: ramp('#3b2415'), bulge: 0.3, line: 0 });
      page.form(oval(cx + 5, cy - 1, 7, 7.5), { ramp: ramp(C.ink), bulge: 0, line: 0 });
    }
    page.ink(line([inner, cy - up + 1], [cx, cy - up - 2 + lid * 6], [outer, cy - up + 4]), 9 + lid * 4, {
      hex: dark,
      alpha: 0.75,
    });
    page.form(oval(cx + 1, cy - 5, 2.8), { ramp: ramp(C.bone), bulge: 0, line: 0, tone: 0.3 });
  });
  const lash: Pt[] = [
    [inner - side * 3, cy + 7],
    [cx - side * 14, cy - up + 1],
    [cx + side * 10, cy - up - 1],
    [outer + side * 8, cy - 4 - slant],
  ];
  // Outside the clip, because the lashes run beyond both corners of the eye.
  page.ink(line(...lash), 9.5, { head: 0.35, tail: 0.3 });
  page.ink(line([cx - side * 14, cy + low + 1], [cx + side * 10, cy + low + 1], [outer + side, cy - 1]), 4, {
    hex: dark,
    alpha: 0.85,
  });
  if (lid || age > 0.3)
    page.ink(line([inner, cy - up - 4], [cx, cy - up - 10], [outer + side * 8, cy - up - 2]), 4, { hex: dark, alpha: 0.6 });
  if (age > 0.3)
    page.ink(line([inner + side * 4, cy + 20], [cx, cy + 25], [outer, cy + 16]), 4.5, { hex: dark, alpha: 0.6 * age });
}

function brows(page: Painting, { browTilt = 6, brow = 1, browHex = C.ink }: Face, { dark }: Tones): void {
  // A generator of its own, seeded by the page's name, so the brows of a given page come out alike
  // and take no numbers from page.rnd.
  const random = rng(`${page.name} brow`);
  const one = (points: Pt[], width: number) => {
    const stroke = line(...points);
    page.ink(stroke, width * brow, { hex: browHex, head: 0.6, tail: 0.08, alpha: 0.92, rough: 0.3 });
    // The first point is the end next to the nose, so this sign makes the hairs sweep outward: -1
    // for the left brow, 1 for the right.
    const dir = Math.sign(points[2][0] - points[0][0]);
    for (let i = 0; i < 16; i++) {
      // Picks a spot between 4 and 66 percent of the stroke, which keeps loose hairs off its thin
      // outer end and the index within the list.
      const [x, y] = stroke.p[Math.floor((0.04 + random() * 0.62) * (stroke.p.length - 1))];
      page.strand(line([x, y + 4 * brow], [x + dir * 8, y - 5 * brow], [x + dir * 17, y - 5 * brow]), 3.4, browHex, 0.8);
    }
  };
  one(
    [
      [256, 184 + browTilt * 0.7],
      [216, 170],
      [168, 178 - browTilt],
    ],
    17,
  );
  one(
    [
      [308, 184 + browTilt * 0.7],
      [342, 170],
      [380, 178 - browTilt],
    ],
    16,
  );
  if (browTilt <= 5) return;
  page.ink(line('276,176 279,192'), 4.5, { hex: dark, alpha: 0.6 }).ink(line('292,176 291,190'), 4.5, { hex: dark, alpha: 0.5 });
}

/**
 * The tip moves against the bend: 10 shifts the bridge by 10 to the right and the tip by 6 to the
 * left. features uses the same factor of 0.6, and ink and relief part if one is changed alone.
 */
function nose(page: Painting, { nose: width = 1, noseLen: y = 0, bend = 0, hook = 0 }: Face, { dark }: Tones): void {
  const tip = -bend * 0.6;
  const bridge: Pt[] = [
    [306 + bend + hook, 222],
    [316 + tip + hook * 0.5, 258 + y],
    [318 + tip + 4 * width, 280 + y],
    [308 + tip, 292 + y],
  ];
  page.ink(line(...bridge), 7, { hex: dark, head: 0.2, tail: 0.5, alpha: 0.88 });
  page.ink(line([274 + tip - 6 * width, 276 + y], [268 + tip - 7 * width, 288 + y], [276 + tip, 295 + y]), 7, {
    hex: dark,
    alpha: 0.88,
  });
  page.ink(line([277 + tip, 294 + y], [290 + tip, 299 + y], [308 + tip, 293 + y]), 8, { alpha: 0.88, head: 0.5, tail: 0.4 });
}

function mouth(page: Painting, face: Face, { hex, dark }: Tones): void {
  const { mouth: corners = -3, lips = 1, long = 0, smirk = 0, dead } = face;
  // The mouth follows a longer chin by 0.3 of its shift, since it lies above it.
  const y = 334 + long * 0.3;
  // Thin lips make a wider mouth: the factor about x 290 is 1.04 at lips 1 and about 1.13 at 0.7.
  const x = (at: number) => 290 + (at - 290) * (0.84 + 0.2 / lips);
  const right = y - corners - smirk;
  const lip = skin(mix(hex, '#8c3a2c', 0.3 + 0.14 * lips), { bulge: 0.5, line: 0, rim: 0.02 });
  // A dead mouth is an open gap with teeth clipped to it, and the return skips the lips. The
  // fallen shows four upper teeth, the walking one six.
  if (dead) {
    const gap = curve([
      [x(248), y + 2, 1],
      [290, y - 8],
      [x(330), y + 2, 1],
      [x(318), y + 26],
      [290, y + 34],
      [x(262), y + 26],
    ]);
    page.form(gap, { ramp: ramp('#2a1416'), line: 8, bulge: 0.2 });
    page.inside(gap, () => {
      for (let i = 0; i < (dead === 'walking' ? 6 : 4); i++) {
        const left = 258 + i * 12;
        page.form(
          curve([
            [left, y - 10, 1],
            [left + 11, y - 10, 1],
            [left + 10, y + 7],
            [left + 1, y + 7],
          ]),
          skin(C.hemp, { line: 3 }),
        );
        // Lower teeth stand at i 1, 2, 4 and 5; the places 0 and 3 stay empty as gaps.
        if (dead === 'walking' && i % 3)
          page.form(
            curve([
              [left, y + 40, 1],
              [left + 11, y + 40, 1],
              [left + 10, y + 20],
              [left + 1, y + 21],
            ]),
            skin(C.hemp, { line: 3 }),
          );
      }
    });
    return;
  }
  const upper: Pt[] = [
    [x(246), y - corners * 0.7, 1],
    [x(276), y - 8 * lips],
    [290, y - 5 * lips],
    [x(304), y - 8 * lips],
    [x(332), right, 1],
  ];
  page.form(curve([...upper, [x(308), y + 13 * lips], [290, y + 15 * lips], [x(268), y + 12 * lips]]), lip);
  // The line between the lips comes after their colour. A smirk lifts its right end, because y
  // grows downward and the value is subtracted.
  page.ink(line([x(242), y - corners], [x(270), y + 1], [290, y + 3], [x(310), y + 1 - smirk * 0.4], [x(336), right]), 9, {
    head: 0.5,
    tail: 0.35,
  });
  page.ink(line([272, y + 5 + 15 * lips], [290, y + 8 + 15 * lips], [308, y + 4 + 15 * lips]), 5, { hex: dark, alpha: 0.6 });
}

/**
 * Does nothing up to age 0.15. Above that the folds beside the mouth and the crow's feet darken
 * with age, and past 0.5 three furrows follow the lines already modelled on the brow.
 */
function wrinkles(page: Painting, { age = 0 }: Face, place: Place, { dark }: Tones): void {
  if (age <= 0.15) return;
  const faint = { hex: dark, alpha: 0.45 + 0.4 * age };
  page.ink(line(place(256, 284), place(236, 306), place(233, 334)), 6, faint);
  page.ink(line(place(330, 284), place(346, 304), place(346, 330)), 6, faint);
  for (let i = 0; i < 3; i++) page.ink(line([170, 206 + i * 8], [152, 202 + i * 13]), 4, { hex: dark, alpha: 0.7 * age });
  const furrows = age > 0.5 ? 3 : 0;
  for (let i = 0; i < furrows; i++)
    page.ink(line([196 + i * 6, 98 + i * 24], [270, 90 + i * 25], [346 - i * 4, 100 + i * 24]), 4.5, {
      hex: dark,
      alpha: 0.6 * age,
    });
}

function whiskers(page: Painting, place: Place, { hex, len = 30, full = 1, moustache = 1, droop = 40 }: Beard): void {
  const colours = hairRamp(hex);
  // A negative full leaves the beard out but still lets the moustache be painted.
  if (full >= 0) {
    const tip = 412 + len;
    // From 0 to 1 the beard spreads outward and climbs: its left root goes from x 236, y 362 to x
    // 150, y 296, before Place moves it with the jaw.
    const left = lerp(236, 150, full);
    const right = lerp(336, 384, full);
    const top = lerp(362, 296, full);
    // The guides run from left to right. Their roots go through Place and follow the face; their
    // tips are plain coordinates, so with the default len the beard ends around y 442 on a long
    // chin as well.
    const guides = [
      line(place(left, top), place(lerp(244, 176, full), 366), [lerp(262, 222, full), tip - 18]),
      line(place(lerp(250, 206, full), lerp(362, 348, full)), place(lerp(256, 216, full), 392), [266, tip]),
      line(place(268, 364), place(268, 396), [284, tip + 12]),
      line(place(312, 364), place(312, 396), [296, tip + 12]),
      line(place(lerp(328, 352, full), lerp(362, 344, full)), place(lerp(324, 350, full), 390), [310, tip]),
      line(place(right, top), place(lerp(332, 374, full), 362), [lerp(316, 342, full), tip - 18]),
    ];
    page.lock(guides, 60 + 40 * full, 9, colours, { lo: 0.12, hi: 0.56, shine: [0.2, 0.6], edge: 5 });
  }
  if (!moustache) return;
  const half = (side: -1 | 1) => {
    const x = (offset: number) => 290 + side * offset;
    const thick = 22 * moustache;
    const outer = line([x(4), 308], [x(32), 316], [x(58), 338], [x(68), 352 + droop]);
    const inner = line([x(3), 308 + thick * 0.7], [x(28), 316 + thick * 0.6], [x(50), 340 + thick * 0.3], [x(58), 350 + droop]);
    page.lock([outer, inner], 14, 8, colours, { lo: 0.16, hi: 0.56, wave: 1, edge: 4, shine: [0.2, 0.6] });
  };
  half(-1);
  half(1);
}

/**
 * Neck and ear go first so that the skull covers their roots. Marks are clipped to the skull and
 * come before the contour, which stays clean above them. The beard is last and unclipped, since it
 * has to hang beyond the chin.
 */
export function head(page: Painting, face: Face): void {
  const hex = face.skin ?? C.skin;
  const tones = { hex, dark: mix(hex, '#3a1a1c', 0.7), warm: mix(hex, '#a83c28', 0.45) };
  const place = placeOn(face);
  neck(page, face, tones);
  ear(page, face, place, tones);
  const outline = skull(page, face, place, tones);
  eye(page, face, [214, 32, -1], tones);
  eye(page, face, [340, 27, 1], tones);
  brows(page, face, tones);
  nose(page, face, tones);
  mouth(page, face, tones);
  wrinkles(page, face, place, tones);
  page.inside(outline, () => face.marks?.(page, place));
  page.contour(outline, 11.5);
  if (face.beard) whiskers(page, place, face.beard);
}

/**
 * Points are given on the model face, and Place moves them, so the same scar sits rightly on a
 * broad or a long face. The pale stroke must follow the wider dark one to leave a rim.
 */
export const scar =
  (points: Points) =>
  (page: Painting, place: Place): void => {
    const path = line(readPoints(points).map(([x, y]) => place(x, y)));
    page.ink(path, 16, { hex: '#7a3a30', alpha: 0.8, head: 0.2 }).ink(path, 7, { hex: '#ecb8a0', alpha: 0.95, head: 0.2 });
  };

/** Stubble on chin, cheeks and lip. */
export const stubble =
  (density = 1, hex: string = C.ink) =>
  (page: Painting, place: Place): void => {
    page.glaze(
      curve([
        place(160, 300),
        place(222, 320),
        [290, 308],
        place(350, 318),
        place(384, 300),
        place(346, 374),
        place(304, 404),
        place(220, 384),
      ]),
      0,
      hex,
      0.26 * density,
      12,
    );
    for (let i = 0; i < 260 * density; i++) {
      const x = 176 + page.rnd() * 196;
      const y = 312 + page.rnd() * 84;
      // Spares an ellipse around the mouth, about 31 wide and 24 high to each side of 290,336.
      // Hairs that land there or off the face are dropped and not drawn again, so fewer appear
      // than the loop has turns.
      const isLip = Math.hypot((x - 290) / 1.3, y - 336) < 24;
      const onFace = Math.hypot((x - 280) / 130, (y - 300) / 96) < 1;
      if (!isLip && onFace) page.strand(line(place(x, y), place(x + 1, y + 8)), 3, hex, 0.5);
    }
  };

/**
 * The count is an upper limit, as pits that fall on the mouth are skipped. That test uses the
 * point after Place, while stubble tests the model point.
 */
export const pocks =
  (count: number) =>
  (page: Painting, place: Place): void => {
    for (let i = 0; i < count; i++) {
      const [x, y] = place(150 + page.rnd() * 226, 232 + page.rnd() * 140);
      if (Math.hypot((x - 290) / 1.3, y - 336) < 26) continue;
      const size = 4 + page.rnd() * 5;
      // The light spot lies lower and is slightly larger, so a bright lower rim remains visible
      // under the dark pit.
      page.glaze(oval(x, y + 2, size + 2, size), 0, '#f0c0a0', 0.5, 2).glaze(oval(x, y, size, size * 0.8), 0, '#6b3028', 0.75, 2);
    }
  };

/** A cloth tied over one eye. */
export const eyeCloth =
  (hex: string, side: -1 | 1 = -1) =>
  (page: Painting): void => {
    const cx = side < 0 ? 212 : 342;
    // The band slopes according to the side: for -1 it runs from y 160 down to 206, for 1 from 192
    // up to 174. The pad over the eye covers its middle.
    page.form(band(line([120, 176 + side * 16], [cx, 204], [392, 190 - side * 16]), 20), {
      ramp: ramp(hex),
      line: 7,
      bulge: 0.6,
      streak: 0.2,
    });
    page.form(
      curve([
        [cx - 40, 186],
        [cx, 176],
        [cx + 38, 186],
        [cx + 34, 220],
        [cx + 4, 240],
        [cx - 32, 226],
      ]),
      { ramp: ramp(hex), line: 9, bulge: 0.8, streak: 0.2 },
    );
  };

/** A soft stain: birthmark, burn, bruise, soot. */
export const stain =
  (x: number, y: number, rx: number, ry: number, hex: string, strength = 0.6, blur = 7) =>
  (page: Painting): void => {
    // Placed by fixed coordinates: unlike scar, it does not follow the jaw or the chin.
    page.glaze(oval(x, y, rx, ry, 0.4), 0, hex, strength, blur);
  };

/** Broad brush strokes of war paint. */
export const paintStrokes =
  (hex: string, ...strokes: Points[]) =>
  (page: Painting, place: Place): void => {
    for (const points of strokes)
      page.ink(line(readPoints(points).map(([x, y]) => place(x, y))), 17, { hex, alpha: 0.78, head: 0.7, tail: 0.3, rough: 0.5 });
  };

/**
 * Joins several marks into the single one that a Face takes. They are painted in the order given,
 * so a later one lies over an earlier one.
 */
export const all =
  (...marks: NonNullable<Face['marks']>[]): NonNullable<Face['marks']> =>
  (page, place) =>
    marks.forEach((mark) => mark(page, place));
