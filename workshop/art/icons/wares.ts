/*
 * Paints trade goods and raw materials as Parts, functions that draw on the page handed to them.
 * Goods that come in kinds are made by factories taking a colour, a metal or a switch. Each
 * picture is built from back to front, and where a surface is patterned, the marks are clipped to
 * its shape. Repeated pieces such as bars, bowls and shards come from small local helpers that
 * take a position, so one shape serves several places.
 */
import { C, band, cloth, curve, leather, line, mix, oval, poly, ridge, stone, wood, type Pt } from '../kit';
import { metals, type Metal } from '../arms/metals';
import { sack } from './food';
import { around, fill, flat, put, type Part } from './stage';

// What is traded, and what other things are made of.

const { iron, gold } = metals;

/** A bolt of brocade, its end unrolled. */
export const brocade: Part = (page) => {
  const sheet = curve('-150,-10! 150,-60! 196,120! 110,150 40,130 -40,170 -110,160!');
  page.form(sheet, cloth('#c24a34', { line: 15, relief: [ridge(12, 16, '0,-30 20,150'), ridge(-12, 16, '90,-40 120,130')] }));
  page.inside(sheet, () => {
    // The centres of the flowers on the cloth. Petals that cross its edge are cut by the clip.
    const flowers: Pt[] = [
      [-76, 76],
      [10, 46],
      [100, 24],
      [-30, 134],
      [62, 110],
      [150, 86],
    ];
    for (const [x, y] of flowers) {
      for (let i = 0; i < 5; i++) {
        // The step of 1.257 is a fifth of a full turn, which spaces the five petals evenly.
        const [px, py] = around(x, y, 19, i * 1.257);
        fill(page, oval(px, py, 12), C.gold);
      }
      fill(page, oval(x, y, 9), C.azurite);
    }
  });
  // The roll goes on after the sheet and covers its upper edge, so the cloth seems to come out
  // from under it.
  page.form(band(line('-170,-40 160,-104'), 104), cloth('#a93a28', { line: 16, bulge: 1 }));
  page.form(oval(164, -104, 34, 54, -0.2), flat(C.gold, { line: 14 }));
  page.ink({ ...oval(164, -104, 16, 28, -0.2), closed: false }, 12);
  page.inlay(line('-84,-110 -66,0'), 30, C.azurite);
};

/** White salt heaped in a basket. */
export const salt: Part = (page) => {
  page.form(curve('-150,20 -90,-80 -20,-160 30,-150 100,-70 150,20'), flat('#e9e4d8', { line: 15, speck: 0.5, streak: 0.1 }));
  // The basket front is painted over the foot of the heap, so the salt appears to sit inside.
  page.form(curve('-180,0! 0,34 180,0! 160,130 120,180! -120,180! -160,130'), wood(C.ochre, { line: 16, streak: 0.6 }));
  for (const y of [60, 104, 146])
    page.ink(line([-166 + y * 0.2, y - 16], [0, y + 10], [166 - y * 0.2, y - 16]), 12, { alpha: 0.7 });
  for (const x of [-110, -56, 0, 56, 110]) page.ink(line([x, 30], [x * 0.84, 176]), 10, { alpha: 0.6 });
};

/** Bars of metal, laid across each other. */
export const ingots =
  (metal: Metal = iron, count = 3): Part =>
  (page) => {
    const bar = (x: number, y: number, tone: number) => {
      page.form(poly([x - 116, y + 44], [x - 84, y - 30], [x + 84, y - 30], [x + 116, y + 44]), metal.body({ line: 15, tone }));
      // The upper face starts on the very points where the front face ends, 84 to each side at y -
      // 30, so the two share an edge.
      page.form(
        poly([x - 84, y - 30], [x - 66, y - 66], [x + 66, y - 66], [x + 84, y - 30]),
        metal.edge({ line: 13, tone: 0.14 }),
      );
    };
    // Only a count of 1 changes the picture, to a single enlarged bar. Any other number gives the
    // pile of three below.
    if (count === 1) return put(() => bar(0, 10, 0), { scale: 1.6 })(page);
    bar(-84, 120, -0.04);
    bar(88, 116, -0.02);
    // Last, so that it lies on the other two: its foot reaches y 42, while their tops are at 54
    // and 50.
    bar(0, -2, 0.03);
  };

/** Simples tied for drying. */
export const herbs: Part = (page) => {
  // From the outside in, so that the upright middle leaf lies on top.
  for (const [x, turn, hex] of [
    [-90, -0.62, '#6f9a52'],
    [90, 0.62, '#8fb560'],
    [-44, -0.28, '#8fb560'],
    [44, 0.28, '#6f9a52'],
    [0, 0, '#a6c76e'],
  ] as const) {
    // Turns a point of an upright leaf about x,-60, so that one outline serves all five. For the
    // leaf at x 90 with turn 0.62, the tip 0,-140 lands near 171,-174. The third value marks the
    // sharp tip and foot.
    const at = (dx: number, dy: number, corner = 0): Pt => [
      x + dx * Math.cos(turn) - dy * Math.sin(turn),
      -60 + dx * Math.sin(turn) + dy * Math.cos(turn),
      corner,
    ];
    page.form(
      curve([at(0, -140, 1), at(40, -60), at(20, 60), at(0, 90, 1), at(-20, 60), at(-40, -60)]),
      flat(hex, { line: 13, streak: 0.4 }),
    );
    page.ink(line(at(0, -100), at(0, 70)), 8, { alpha: 0.6 });
  }
  for (const x of [-60, -24, 14, 54])
    page.ink(line([x * 0.4, 40], [x, 190]), 30).ink(line([x * 0.4, 40], [x, 186]), 14, { hex: C.ochre, alpha: 1 });
  page.form(band(line('-64,66 0,78 64,66'), 50), cloth(C.cinnabar, { line: 13 }));
};

/** A man-shaped root, worth its weight in silver. */
export const ginseng: Part = (page) => {
  const root = flat('#d9b278', { line: 14, streak: 0.5 });
  // Legs and arms come before the body, which hides their thick ends. Each tapers from 54 to 8,
  // and all share the body's material, so the root looks like one piece.
  for (const points of ['-20,60 -70,130 -110,200', '26,60 60,130 120,190', '-50,-10 -120,30 -180,20', '50,-10 120,10 176,60'])
    page.form(band(line(points), [54, 36, 8], false), root);
  page.form(curve('-30,-100! 30,-100! 66,-40 60,50 30,96 -30,96 -60,50 -66,-40'), root);
  for (const y of [-50, -10, 34]) page.ink(line([-50, y], [0, y + 10], [34, y + 2]), 9, { alpha: 0.6 });
  for (const turn of [-0.9, 0, 0.9]) {
    // Taking off a quarter turn makes turn 0 point straight up, to 0,-178. The leaf tilts by the
    // same turn, so its long axis points away from the crown.
    const [x, y] = around(0, -100, 78, turn - Math.PI / 2);
    page.form(oval(x, y, 34, 52, turn), flat('#6f9a52', { line: 13, streak: 0.3 }));
  }
  for (const [x, y] of [
    [-14, -176],
    [16, -184],
    [2, -160],
  ])
    page.form(oval(x, y, 17), flat(C.cinnabar, { line: 9 }));
};

/** A flayed skin, spread out. */
export const pelt =
  (hex: string, furry: boolean): Part =>
  (page) => {
    // One outline for both kinds; the furry switch decides only how it is filled and marked.
    const points = `
        -40,-196 40,-196 60,-130! 150,-180! 186,-120 110,-60 100,60 180,130! 140,190 70,130! 20,150 0,204!
        -20,150 -70,130! -140,190 -180,130! -100,60 -110,-60 -186,-120 -150,-180! -60,-130!
      `;
    if (furry)
      page.fur(curve(points), flat(hex, { line: 0, bulge: 0.8 }), (x, y) => Math.atan2(y + 60, x * 1.4), {
        n: 700,
        len: 36,
        width: 12,
        edge: 8,
      });
    else {
      page.form(curve(points), leather(hex, { line: 16, wear: 0.7 }));
      page.ink(line('0,-150 0,140'), 10, { alpha: 0.4 });
      for (const [x, y] of [
        [-150, -140],
        [150, -140],
        [-140, 150],
        [140, 150],
      ])
        fill(page, oval(x, y, 11), C.ink);
    }
  };

/** Tea pressed into a brick, with its leaves. */
export const tea: Part = (page) => {
  page.form(curve('-160,-20 -60,-130 60,-150 160,-40! 120,40 -120,60'), flat('#5f7f46', { line: 14, speck: 0.6, streak: 0.5 }));
  page.form(poly('-180,0 60,-40 180,20 180,130 -60,190 -180,110'), flat('#5b4a30', { line: 16, speck: 0.5, bulge: 0.3 }));
  // These lines split the single brick outline into three faces that meet at -56,80.
  page.ink(line('-176,6 -56,80 176,24'), 12).ink(line('-56,80 -60,186'), 12);
  page.form(poly('-20,90 100,62 100,120 -20,150'), flat(C.cinnabar, { line: 11, bulge: 0.2 }));
  for (const [x, y, turn] of [
    [-60, -90, -0.8],
    [30, -120, 0.5],
  ])
    page.form(oval(x, y, 24, 62, turn), flat('#93b862', { line: 12, streak: 0.3 }));
};

/** Three bowls of colour. */
export const dyes: Part = (page) => {
  const pot = (x: number, y: number, hex: string) => {
    page.form(
      curve([
        [x - 92, y - 16, 1],
        [x + 92, y - 16, 1],
        [x + 76, y + 60],
        [x + 40, y + 88],
        [x - 40, y + 88],
        [x - 76, y + 60],
      ]),
      stone(mix(C.bone, C.ash, 0.35), { line: 15 }),
    );
    // The dye is as wide as the mouth of the bowl, 92 to each side, and centred on the rim line,
    // so it covers that straight edge.
    page.form(oval(x, y - 16, 92, 40), flat(hex, { line: 14, gloss: 0.5, tone: 0.04 }));
  };
  pot(0, -90, '#3f74b0');
  pot(-98, 60, '#cc3f28');
  pot(98, 64, '#e0a832');
};

/** Spices: pepper, star anise, bark. */
export const spice: Part = (page) => {
  put(sack('#c9a26a', C.malachite), { x: 30, y: -20, scale: 0.78 })(page);
  for (const [x, y, turn] of [
    [120, 150, -0.2],
    [90, 110, 0.1],
  ])
    page.form(band(line([x - 80, y + turn * 80], [x + 76, y - turn * 80]), 40), wood(C.rust, { line: 12 }));
  for (let i = 0; i < 8; i++) {
    // The same angle places and tilts the petal, which makes its long radius of 40 point outwards.
    const [x, y] = around(-104, 110, 58, (i / 8) * 6.28);
    page.form(oval(x, y, 40, 20, (i / 8) * 6.28), flat('#8a4a28', { line: 11 }));
  }
  // The petals reach inwards to 58 - 40 = 18, just under this disc of 20.
  page.form(oval(-104, 110, 20), flat(C.gold, { line: 9 }));
};

/**
 * When a metal is given, hex and mane are not used: the head is cast and the mane becomes plates.
 */
export const horseHead =
  (hex: string = '#8a5030', mane: string = C.ink, metal?: Metal): Part =>
  (page) => {
    const hide = metal ? metal.body({ line: 16, patina: 0.4, tone: 0.03 }) : flat(hex, { line: 16, streak: 0.2 });
    page.form(curve('-10,-150! -4,-206 34,-160 40,-120!'), hide);
    page.form(
      curve(
        '-150,204! -150,70 -110,-50 -40,-140 30,-150 90,-110 140,-20 184,40 190,90 150,118 100,104 50,50 10,40! 20,110 60,204!',
      ),
      hide,
    );
    if (metal)
      for (let i = 0; i < 6; i++)
        page.form(
          band(line([-60 - i * 15, -126 + i * 52], [-120 - i * 12, -140 + i * 56]), 40),
          metal.body({ line: 12, tone: 0.08 }),
        );
    else
      page.lock([line('20,-170 -60,-130 -140,-20 -170,130'), line('0,-140 -50,-70 -90,30 -100,150')], 20, 19, mane, {
        edge: 8,
        lo: 0.24,
        hi: 0.56,
      });
    fill(page, oval(62, -64, 17, 14, 0.5), C.ink);
    fill(page, oval(164, 70, 11, 15, 0.5), C.ink);
    for (const points of ['112,-80 70,40', '50,-134 20,30 90,20 150,-8'])
      page.inlay(line(points), 20, metal ? C.gold : C.cinnabar);
    // The ring covers the place where the two straps cross.
    page.form(oval(84, 18, 18), gold.body({ line: 10 }));
  };

export const bone =
  (hex: string = C.bone): Part =>
  (page) => {
    const m = flat(hex, { line: 15, streak: 0.2 });
    // The points at 0,-164 and 0,166 bite into the ends and part each into two knobs.
    page.form(
      curve(
        `
          -60,-196 -16,-200 0,-164! 30,-204 76,-180 70,-130 30,-90 24,0 30,90 72,130 74,182 30,204 0,166!
          -20,202 -66,190 -70,134 -28,90 -24,0 -30,-90 -72,-130 -80,-170
        `,
      ),
      m,
    );
  };

export const timber: Part = (page) => {
  // The upper row comes first, and each row runs from left to right. A log stretches up and to the
  // right of its cut end, so the next one in its row partly covers it.
  for (const [x, y] of [
    [-60, -76],
    [60, -70],
    [-116, 40],
    [0, 44],
    [116, 46],
  ]) {
    page.form(band(line([x, y], [x + 50, y - 70]), 110), wood('#a8713e', { line: 13 }));
    page.form(oval(x, y, 58, 56), wood('#d6a468', { line: 14 }));
    for (const r of [38, 18]) page.ink({ ...oval(x, y, r), closed: false }, 8, { alpha: 0.6 });
  }
  page.inlay(line('-176,70 -60,116 60,116 176,76'), 28, C.hemp);
};

/** A coil of dried sinew. */
export const sinew: Part = (page) => {
  // The loops shrink and rise from y 20 to -16, which makes the coil look stacked and seen from
  // above.
  for (const [rx, ry, y] of [
    [170, 120, 20],
    [140, 92, 0],
    [108, 64, -16],
  ]) {
    const ring = { ...oval(0, y, rx, ry), closed: false };
    page
      .ink(ring, 48, { head: 1, tail: 1, rough: 0.04 })
      .ink(ring, 26, { hex: '#e3c79a', alpha: 1, head: 1, tail: 1, rough: 0.2 });
  }
  for (const x of [-130, 130]) page.form(band(line([x, -40], [x * 1.12, 70]), 58), cloth(C.cinnabar, { line: 13 }));
  page
    .ink(line('40,130 110,170 190,160'), 42, { head: 1, tail: 0.2 })
    .ink(line('40,130 110,170 186,160'), 22, { hex: '#e3c79a', alpha: 1, head: 1, tail: 0.2 });
};

/** A stone that holds fire. */
export const flint: Part = (page) => {
  page.form(
    curve('-170,70! -120,-70! -20,-150! 90,-130! 170,-20! 150,110! 40,176! -100,160!'),
    stone('#6a3a34', { line: 16, bulge: 0.6 }),
  );
  // The three facets use common corners at -60,40 and 20,-40 and 70,50. Move such a point in all
  // the facets that share it, or a gap opens.
  page.form(poly('-120,-70 -20,-150 20,-40 -60,40'), flat('#e2602e', { line: 11, bulge: 0.3, tone: 0.04 }));
  page.form(poly('20,-40 90,-130 170,-20 70,50'), flat('#b5402a', { line: 11, bulge: 0.3 }));
  page.form(poly('-60,40 20,-40 70,50 40,176 -30,120'), flat('#f0963c', { line: 11, bulge: 0.3 }));
  for (const points of ['-60,40 -170,70', '70,50 150,110']) page.ink(line(points), 12, { hex: '#ffd98a', alpha: 1 });
};

/** Steel folded again and again, its grain like water. */
export const foldedBar: Part = (page) => {
  // Listed from the bottom up. Each step starts 20 further in on the left and 14 on the right, so
  // the bars shrink from 380 to 312, and the tone rises with i.
  for (const [i, y] of [90, 10, -70].entries()) {
    const bar = poly([-190 + i * 20, y + 40], [-130 + i * 20, y - 30], [190 - i * 14, y - 46], [150 - i * 14, y + 30]);
    page.form(bar, metals.black.body({ line: 15, tone: 0.04 * i }));
    page.inside(bar, () => {
      // The grain has the same length for all bars and is left to the clip to shorten.
      for (const dy of [-24, -4, 16])
        page.ink(line([-180, y + dy + 16], [-90, y + dy - 4], [0, y + dy + 12], [90, y + dy - 10], [180, y + dy]), 9, {
          hex: '#c9d6dc',
          alpha: 0.8,
        });
    });
    page.contour(bar, 14);
  }
};

/** Dark crystals with stars in them. */
export const crystals =
  (hex: string, shine: string, rock: string = C.ash): Part =>
  (page) => {
    // Half is half the width at the foot, and the tip moves by the full lean while the shoulders
    // move by 0.6 of it. The tallest shard, with half 62 and lean 8, has its tip at 8,-196 and its
    // shoulders at -57.2,-134 and 66.8,-115.4.
    const shard = (x: number, foot: number, top: number, half: number, lean: number) => {
      const outline = poly(
        [x - half, foot],
        [x - half + lean * 0.6, top + half],
        [x + lean, top],
        [x + half + lean * 0.6, top + half * 1.3],
        [x + half, foot],
      );
      page.form(outline, flat(hex, { line: 14, bulge: 0.2, gloss: 0.6 }));
      page.inside(outline, () =>
        fill(
          page,
          poly([x - half, foot], [x - half + lean * 0.6, top + half], [x + lean, top], [x - half * 0.1, foot]),
          shine,
          0.55,
        ),
      );
      // Drawn again over the edge, which the lighter face has partly covered.
      page.contour(outline, 13);
    };
    shard(-94, 120, -70, 44, -60);
    shard(104, 120, -50, 42, 60);
    shard(0, 130, -196, 62, 8);
    shard(-50, 140, -10, 36, -20);
    shard(62, 140, 16, 34, 20);
    // The rock comes last, because the shards end in flat feet that it has to hide.
    page.form(curve('-170,120! -90,80 0,110 90,84 176,124! 140,180 0,196 -140,180'), stone(rock, { line: 15 }));
  };
