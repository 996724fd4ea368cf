/*
 * Paints icons of ornaments, dress and tokens of rank, and a mountain. Those that vary are
 * functions that take a material, colours or another Part and return a Part; pendant, for one,
 * hangs any stone it is given on its cord. A material passed in is copied with a new outline width
 * rather than changed, so one can serve several icons. As the shapes overlap, their order is part
 * of the picture: cords and backs first, fittings and highlights last.
 */
import { C, band, cloth, curve, leather, line, mix, oval, poly, ridge, type Mat, type Pt } from '../kit';
import { jade, lacquered, metals } from '../arms/metals';
import { cloudHook } from '../arms/ornaments';
import { tassel } from '../arms/parts';
import { around, fill, flat, put, type Part } from './stage';

// What is worn for luck or rank, and stones.

const { bronze, gold } = metals;

/** The disc of heaven: jade with a round hole. */
export const bi =
  (m: Mat = jade({ line: 16 })): Part =>
  (page) => {
    page.form(oval(0, 0, 176, 174), m);
    // The counts suit the radii: 16 knobs on a ring of 136 are about 53 units apart, 11 on a ring
    // of 100 about 57.
    for (const [r, count] of [
      [136, 16],
      [100, 11],
    ])
      for (let i = 0; i < count; i++) {
        // 6.283 is a full turn in radians. Adding r merely gives the two rings different starting
        // angles, so their knobs do not line up.
        const [x, y] = around(0, 0, r, (i / count) * 6.283 + r);
        page.form(oval(x, y, 13, 12), { ...m, line: 6, tone: 0.08 });
      }
    // The hole is a dark disc painted on the jade, so nothing behind the icon shows through it.
    page.form(oval(0, 0, 58, 57), flat(C.ink, { line: 14, bulge: 0 }));
  };

/** A stone on a cord, with beads and a tassel. */
export const pendant =
  (stone: Part, cord: string = C.cinnabar, scale = 0.62): Part =>
  (page) => {
    page.inlay(line('-50,-204 -20,-150 0,-110 20,-150 50,-204'), 20, cord);
    tassel(page, 0, 96, 104, 40, cord);
    // At the default scale a stone 204 units high on either side of its centre ends at about y
    // -130 and 122. The two beads painted afterwards cover those ends; a larger scale would push
    // the stone out beyond them.
    put(stone, { y: -4, scale })(page);
    page.form(oval(0, 108, 24, 22), gold.body({ line: 11 }));
    page.form(oval(0, -118, 22, 20), gold.body({ line: 11 }));
  };

/** A jade plaque in the shape of a curled dragon. */
export const dragonJade =
  (m: Mat): Part =>
  (page) => {
    // Nine widths go with the nine points: the body swells from 60 at the head to 92 and thins to
    // 24 at the tail. A point added to the line needs a width as well.
    page.form(
      band(
        line('60,-150 -60,-170 -150,-90 -150,50 -60,150 70,150 150,60 120,-30 40,-40'),
        [60, 84, 90, 92, 90, 84, 70, 56, 24],
        false,
      ),
      { ...m, line: 16 },
    );
    fill(page, oval(50, -152, 13), C.ink);
    for (const points of ['-130,-60 -96,-40', '-140,10 -96,10', '-110,90 -70,66', '-20,170 -14,124', '70,166 60,120'])
      page.ink(line(points), 11, { alpha: 0.6 });
  };

export const feather =
  (hex: string = C.bone, tip: string = C.azurite): Part =>
  (page) => {
    const vane = curve('130,-200! 150,-90 90,50 -50,150! -90,120 -100,20 -20,-110 60,-180');
    page.form(vane, flat(hex, { line: 15, streak: 0.5 }));
    page.inside(vane, () => page.glaze(oval(120, -170, 110), 0, tip, 0.9, 30));
    // Repeats the outline after the coloured tip, which was painted over its inner side.
    page.contour(vane, 14);
    // The shaft is drawn outside the confinement because the quill goes on to -150,204, beyond the
    // end of the vane.
    page.ink(line('110,-170 30,-20 -60,110 -150,204'), 17, { head: 0.3, tail: 0.8 });
    for (const [x, y] of [
      [84, -40],
      [30, 40],
      [-44, -40],
      [20, -120],
    ])
      page.ink(line([x, y], [x - 34, y + 34]), 9, { alpha: 0.6 });
  };

export const bracer: Part = (page) => {
  page.form(
    curve('-150,-110! -60,-170 80,-180 150,-140! 130,20 90,160! 0,190 -90,170! -130,20'),
    leather(C.rust, { line: 16, wear: 0.7 }),
  );
  // The half widths shrink from 136 to 94 as the leather tapers. A band's left end lies 16 units
  // lower than its right one, which tilts it.
  for (const [y, half] of [
    [-96, 136],
    [30, 116],
    [126, 94],
  ])
    page.form(band(line([-half, y + 10], [0, y + 26], [half, y - 6]), 40), bronze.body({ line: 12 }));
  page.form(oval(0, -30, 46, 44), gold.body({ line: 13 }));
  page.form(oval(0, -32, 22, 20), flat(C.cinnabar, { line: 8, gloss: 0.7 }));
};

/** A girdle of ox sinew, rolled. */
export const girdle: Part = (page) => {
  // The far side of the roll is painted first and darker, so that the front band can lie across
  // it.
  page.form(
    curve('-180,10 -150,-80 0,-120 150,-80 180,10 150,60 0,80 -150,60'),
    leather(mix(C.leather, C.soot, 0.4), { line: 14, bulge: -0.5 }),
  );
  page.form(band(line('-186,0 -140,90 0,130 140,90 186,0'), 104), leather(C.leather, { line: 16, wear: 0.8 }));
  // The offsets of 24 keep both cords within the band, which extends 52 units to either side of
  // its middle.
  for (const y of [-24, 24])
    page.inlay(line([-176, 20 + y], [-136, 92 + y], [0, 130 + y], [136, 92 + y], [176, 20 + y]), 17, C.hemp);
  page.form(poly('-66,66 66,66 66,190 -66,190'), gold.body({ line: 15 }));
  page.form(poly('-28,100 28,100 28,156 -28,156'), flat(C.ink, { line: 10, bulge: 0 }));
};

/** Cord wound round a grip. */
export const gripCord: Part = (page) => {
  page.form(band(line('-110,190 100,-180'), 76), flat(C.soot, { line: 14 }));
  for (let i = 0; i < 7; i++) {
    // The steps of 25 and -44 have the slope of the grip's own line, 210 to -370, so the turns
    // stay on it from -82,140 to 68,-124. Changing the grip means changing these too.
    const [x, y] = [-82 + i * 25, 140 - i * 44];
    page.form(
      band(line([x - 60, y - 12], [x, y + 8], [x + 56, y + 34]), 38),
      cloth(i % 2 ? '#d0543a' : C.cinnabar, { line: 12 }),
    );
  }
  page.inlay(line('120,-80 180,-20 130,60 170,130'), 26, C.cinnabar);
  page.form(oval(112, -200, 50, 36, 0.5), gold.body({ line: 13 }));
};

/** An archer's ring. */
export const thumbRing =
  (m: Mat, mark: string): Part =>
  (page) => {
    // The outline is uneven on purpose of shape: the corner at 204,60 is the lip that juts out on
    // the right.
    page.form(curve('-130,-100 0,-150 130,-100 170,20 204,60! 150,110 90,170 0,186 -90,170 -150,110 -160,10'), {
      ...m,
      line: 16,
    });
    page.form(oval(0, -56, 96, 52), flat(C.ink, { line: 14, bulge: -0.4 }));
    page.inlay(line('-110,70 -40,110 50,110 130,60'), 22, mark);
  };

/** A plate worn over the heart. */
export const heartPlate: Part = (page) => {
  // The straps come before the plate, which covers their lower ends.
  for (const side of [-1, 1]) page.inlay(line([side * 90, -120], [side * 160, -200]), 26, C.cinnabar);
  page.form(curve('-130,-130! 0,-160 130,-130! 156,0 100,120 0,200! -100,120 -156,0'), gold.body({ line: 16 }));
  page.form(curve('-94,-92! 0,-112 94,-92! 110,0 70,92 0,146! -70,92 -110,0'), jade({ line: 13 }));
  for (const side of [-1, 1] as const) cloudHook(page, side * 46, -10, 80, C.bone, side, 18);
};

/** A wing bone with signs burnt into it. */
export const talisman: Part = (page) => {
  page.inlay(line('-40,-204 0,-150 40,-204'), 20, C.cinnabar);
  page.form(
    curve('-60,-150! 60,-150! 120,-60 150,60 90,30! 90,130 30,90! 0,204 -30,90! -90,130 -90,30! -150,60 -120,-60'),
    flat(C.bone, { line: 16, streak: 0.3 }),
  );
  page.ink(line('0,-120 0,60'), 20, { hex: C.cinnabar, alpha: 1 });
  // Six strokes branch from the upright one; their heights lie between its ends at y -120 and 60,
  // so they all touch it.
  for (const side of [-1, 1])
    for (const y of [-84, -30, 20])
      page.ink(line([0, y], [side * 44, y - 20], [side * 70, y + 16]), 16, { hex: C.cinnabar, alpha: 1 });
};

/** A wing bone without signs. */
export const wingBone: Part = (page) => {
  const m = flat(mix(C.bone, C.ochre, 0.16), { line: 14, streak: 0.3 });
  for (const points of ['-40,-70 40,40 90,190', '10,-110 100,0 170,120', '60,-150 150,-70 204,30'])
    page.form(band(line(points), [44, 36, 12], false), m);
  // The long bone follows the three thin ones and hides where they begin along it; the two joints
  // then cover its lower end and its bend.
  page.form(band(line('-170,190 -130,60 -50,-70 60,-150 150,-190'), [72, 50, 62, 50, 22], false), m);
  for (const [x, y, r] of [
    [-166, 182, 48],
    [-46, -76, 44],
  ])
    page.form(oval(x, y, r), m);
  page.ink(line('-120,60 -70,-20'), 13, { hex: C.cinnabar, alpha: 0.9 });
};

/** A bronze mirror, its back, and a comb. */
export const mirrorAndComb: Part = (page) => {
  page.form(oval(-40, -40, 156, 154), bronze.body({ line: 16, round: 18, tone: 0.04 }));
  page.form(oval(-40, -40, 112, 110), flat('#cfd8cf', { line: 12, gloss: 0.8, tone: 0.06 }));
  page.ink(line('-110,-30 -70,-90 0,-110'), 24, { hex: '#ffffff', alpha: 0.7 });
  // Even places are tips at y 202 and odd ones gaps at 130, which gives seven teeth with a tip at
  // both ends. The trailing 1 keeps the points sharp.
  const teeth: Pt[] = Array.from({ length: 13 }, (_, i): Pt => [16 + i * 15, i % 2 ? 130 : 202, 1]);
  // The back of the comb is traced from left to right, so the teeth are joined in reverse to lead
  // back to the start; in their own order the outline would cross itself.
  page.form(
    curve([[10, 110, 1], [30, 50], [104, 30], [180, 50], [200, 110, 1], ...teeth.toReversed()]),
    lacquered(C.cinnabar, { line: 14 }),
  );
  page.inlay(line('44,88 104,70 166,88'), 17, C.gold);
};

/** A light coat, crossed over and tied. */
export const tunic =
  (hex: string = mix(C.hemp, C.bone, 0.3), trim: string = C.azurite): Part =>
  (page) => {
    const m = cloth(hex, { line: 15 });
    page.form(
      curve(
        '-60,-170! -150,-140 -204,40! -130,76! -90,-30! -110,190! 0,204 110,190! 90,-30! 130,76! 204,40! 150,-140 60,-170! 0,-140',
      ),
      { ...m, relief: [ridge(-14, 16, '-40,70 -50,190'), ridge(14, 16, '30,70 40,190')] },
    );
    page.form(band(line('60,-166 0,-60 -76,10'), 36), cloth(trim, { line: 12 }));
    // Painted after the other lapel, so this one lies on top where they cross; the belt then goes
    // over the front.
    page.form(band(line('-60,-166 -20,-100 10,-50'), 36), cloth(trim, { line: 12 }));
    page.form(band(line('-92,36 0,50 92,36'), 46), cloth(trim, { line: 12 }));
    page.form(band(line('-30,56 -40,110 -30,160'), 30), cloth(trim, { line: 11 }));
  };

/** Three peaks. */
export const mountain: Part = (page) => {
  page.form(curve('-60,160! 20,-40 90,-120! 130,-40 204,160!'), flat(mix(C.azurite, C.ash, 0.4), { line: 15, streak: 0.3 }));
  page.form(curve('-204,160! -150,0 -110,-70! -60,0 20,160!'), flat(mix(C.azurite, C.pine, 0.4), { line: 15, streak: 0.3 }));
  // The middle peak follows the two side ones and stands before them. Its summit at 0,-200 is
  // repeated in the snow cap below, so both must move together.
  page.form(
    curve('-130,170! -50,-70 0,-200! 50,-80 130,170!'),
    flat(mix(C.malachite, C.azurite, 0.4), { line: 16, streak: 0.3, relief: [ridge(-20, 18, '0,-170 14,-40 -20,60 10,170')] }),
  );
  page.form(curve('-36,-100! 0,-200! 36,-110! 14,-80 0,-106 -16,-76'), flat(C.bone, { line: 11 }));
  // The pale stroke goes last to veil the feet of the peaks, which end at y 160 and 170.
  page.ink(line('-204,176 -60,160 60,184 204,168'), 30, { hex: C.bone, alpha: 0.9, head: 0.1, tail: 0.1 });
};
