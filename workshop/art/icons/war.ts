/*
 * Paints war gear, each picture being a Part: a function that draws on the page it is handed. Some
 * are ready Parts, others are factories that take colours, metals or switches first and return
 * one. Later calls paint over earlier ones, and much of the code relies on that order to hide ends
 * and joints. Coordinates lie around 0,0 in the middle of the picture, with y growing downwards.
 * No Part here keeps state between calls, so one can be drawn repeatedly.
 */
import { C, band, cloth, curve, leather, line, mix, oval, poly, readPoints, ridge, stone, wood } from '../kit';
import type { Painting, Pt, Shape } from '../kit';
import { lacquered, metals, type Metal } from '../arms/metals';
import { cloudHook, whirl } from '../arms/ornaments';
import { rivet, tassel } from '../arms/parts';
import { boss, face, rim, shapes, wicker } from '../arms/shields';
import { EVEN, around, fill, flat, type Part } from './stage';

const { bronze, iron, gold } = metals;

/** A round lacquered shield. */
export const shield =
  (hex: string = C.cinnabar, hooks: string = C.gold): Part =>
  (page) => {
    const shape = shapes.round(186);
    // An empty hooks string is falsy, so the && skips the whirl and leaves the lacquer plain.
    face(page, shape, lacquered(hex), () => hooks && whirl(page, 0, 0, 76, 150, 6, hooks, 26));
    rim(page, shape, 34, bronze.body(), 10, gold);
    boss(page, 56, bronze);
  };

export const rattanShield: Part = (page) => {
  wicker(page, 186, 6, C.ochre);
  boss(page, 44, iron);
};

/** A foot soldier's shield, taller than wide. */
export const towerShield =
  (hex: string = C.azurite, hooks: string = C.bone): Part =>
  (page) =>
    page.within([0, 0], [0, 0], 0.9, () => {
      face(page, shapes.tower, lacquered(hex), () => {
        for (const side of [-1, 1] as const) {
          cloudHook(page, side * 62, -116, 74, hooks, side, 22);
          // The lower hooks turn the opposite way to the upper ones. A plain -side would have the
          // type number, while this ternary keeps the literal 1 or -1.
          cloudHook(page, side * 62, 118, 74, hooks, side === 1 ? -1 : 1, 22);
        }
      });
      rim(page, shapes.tower, 28, bronze.body(), 0);
      boss(page, 46, bronze);
    });

/** Anything, broken in two along a jagged line from top to bottom. */
export const broken =
  (part: Part, gap = 26, lean = 0.12): Part =>
  (page) => {
    // The 1 marks each point as a corner, which keeps the crack jagged instead of letting it be
    // treated as a smooth run.
    const crack = readPoints('14,-260 -26,-150 30,-84 -22,-10 26,70 -14,140 20,260').map(([x, y]): Pt => [x, y, 1]);
    for (const side of [-1, 1]) {
      // Both halves are built on the same crack and differ only in the side they reach out to, so
      // their torn edges match. The outer edge at 300 must stay beyond the widest part, or that
      // part would be cut off there too.
      const half: Shape = { closed: true, p: [...crack, [side * 300, 260, 1], [side * 300, -260, 1]] };
      page.g.save();
      // With the default gap of 26 one half moves 26 left and the other 26 right, and both sink by
      // 5.2. The absolute value keeps them sinking even for a negative gap.
      page.g.translate(side * gap, Math.abs(gap) * 0.2);
      page.g.rotate(side * lean);
      // The whole part is painted once per half and cut to that half, so it has to look the same
      // each time it runs.
      page.inside(half, () => part(page));
      // From here on ink lands only where something is already painted, so the crack line cannot
      // spill onto the empty ground. The restore below ends this mode together with the shift and
      // the lean, before the other half starts.
      page.g.globalCompositeOperation = 'source-atop';
      page.ink({ p: crack, closed: false }, 19, { head: 1, tail: 1 });
      page.g.restore();
    }
  };

/**
 * The body outline that the cuirass and the breastplate share. Their belts, plates and rivets have
 * coordinates of their own, so a change here needs a look at both.
 */
const trunk = curve(
  `
    -64,-176! -128,-168 -190,-112! -176,-40! -128,-60 -122,20 -116,66 -148,176! -74,194 0,198 74,194
    148,176! 116,66 122,20 128,-60 176,-40! 190,-112! 128,-168 64,-176! 40,-138 0,-124 -40,-138
  `,
);

/** A coat of plates. */
export const cuirass =
  (metal: Metal = bronze, lace: string = C.cinnabar, rows = 5): Part =>
  (page) => {
    page.form(trunk, leather(C.lacquer, { line: 15 }));
    page.inside(trunk, () => {
      // The guide lines for the plates start above the dip of the neck and end below the hem, so
      // the rows run past the outline and the clip trims them to it.
      page.lamellar(line('-170,-150 0,-150 170,-150'), line('-160,190 0,204 160,190'), rows, 6, metal.body({ line: 9 }), {
        wrap: 0.3,
      });
      page.mould(trunk, 0.9, { round: 70 });
    });
    page.form(band(line('-124,62 0,76 124,62'), 36), leather(lace, { line: 12 }));
    page.form(band(line('-62,-176 -40,-140 0,-124 40,-140 62,-176'), 24), cloth(lace, { line: 10 }));
    // The outline is drawn again at the width it had at first, because the plates were painted
    // right up to it.
    page.contour(trunk, 15);
  };

/** One large piece of armour, for icons that tell what happens to it. */
export const breastplate =
  (metal: Metal = iron): Part =>
  (page) => {
    page.form(
      trunk,
      metal.body({
        line: 16,
        round: 60,
        relief: [ridge(-16, 14, '-112,-30 -60,6 0,-6 60,6 112,-30'), ridge(14, 18, '0,-110 0,60')],
      }),
    );
    page.form(band(line('-120,66 0,80 120,66'), 34), leather(C.rust, { line: 12 }));
    // The two loops give four rivets, at 98 to the left and right and at heights -120 and 126.
    for (const side of [-1, 1]) for (const y of [-120, 126]) rivet(page, side * 98, y, 13, gold);
  };

interface HelmetLook {
  metal?: Metal;
  /**
   * Leaving this out gives a cinnabar plume, while an empty string gives a helmet without one.
   */
  plume?: string;
  trim?: Metal;
}
export const helmet =
  ({ metal = iron, plume = C.cinnabar, trim = bronze }: HelmetLook = {}): Part =>
  (page) => {
    // The plume comes before the bowl, which then covers its roots.
    if (plume) {
      const hang = (a: string) => line(a);
      page.lock([hang('0,-140 -40,-206 -120,-200 -190,-110'), hang('4,-136 -20,-160 -90,-150 -140,-70')], 22, 17, plume, {
        edge: 10,
        lo: 0.26,
        hi: 0.62,
        shine: [0.2, 0.6],
      });
    }
    const flap = curve('-158,36! -176,120 -150,190! -84,196 -60,170! -70,90 -66,40!');
    const far = curve('158,36! 176,120 150,190! 84,196 60,170! 70,90 66,40!');
    // The flaps are mirror images and go on before the bowl and the brow band, which cover their
    // upper edges. Comparing the shape with flap tells which side is being drawn.
    for (const shape of [flap, far]) {
      page.form(shape, leather(C.lacquer, { line: 14 }));
      page.inside(shape, () =>
        page.lamellar(
          line([shape === flap ? -170 : 60, 50], [shape === flap ? -60 : 170, 50]),
          line([shape === flap ? -180 : 56, 200], [shape === flap ? -56 : 180, 200]),
          3,
          2,
          metal.body({ line: 9 }),
          { wrap: 0 },
        ),
      );
      page.contour(shape, 14);
    }
    page.form(
      curve('-166,44! -160,-40 -110,-116 -30,-150 0,-156 30,-150 110,-116 160,-40 166,44! 0,20'),
      metal.body({
        line: 15,
        relief: [ridge(14, 12, '0,-150 0,10'), ridge(10, 10, '-60,-130 -96,10'), ridge(10, 10, '60,-130 96,10')],
      }),
    );
    // The band follows the lower edge of the bowl and covers it, together with the tops of the
    // flaps.
    page.form(band(line('-172,40 -80,16 0,10 80,16 172,40'), 42), trim.body({ line: 13 }));
    page.form(curve('-26,-140! -14,-176 0,-196 14,-176 26,-140!'), trim.body({ line: 12 }));
  };

/** A great flag that streams to the right of its pole. */
export const banner =
  (hex: string = C.cinnabar, sign: string = C.gold): Part =>
  (page) => {
    page.form(band(line('-128,-170 -124,206'), 28), wood(C.wood, { line: 12 }));
    page.form(curve('-128,-212! -100,-176 -128,-150! -156,-176'), gold.body({ line: 11 }));
    // The edge at the pole starts at x -122, within the width of the pole, so that no gap shows
    // between wood and cloth.
    const sheet = curve('-122,-148! -40,-168 40,-128 120,-152 196,-138! 160,-70 196,10! 120,4 40,32 -40,-2 -122,18!');
    page.form(
      sheet,
      cloth(hex, {
        line: 15,
        relief: [ridge(22, 22, '-30,-160 -34,0'), ridge(-20, 20, '46,-130 44,30'), ridge(18, 18, '122,-150 118,0')],
      }),
    );
    // The clip keeps the sign on the cloth should it be moved or the sheet reshaped.
    page.inside(sheet, () => page.inlay(line('-70,-64 -30,-104 20,-78 14,-36 -20,-42 -8,-66'), 26, sign));
    tassel(page, -96, 22, 96, 26, sign);
  };

/** The small three-cornered flag that goes with an order. */
export const pennon =
  (hex: string = C.gold, edge: string = C.cinnabar): Part =>
  (page) => {
    page.form(band(line('-120,-196 -120,206'), 26), wood(C.wood, { line: 12 }));
    const sheet = poly('-112,-180 196,-60 -112,70');
    page.form(sheet, cloth(edge, { line: 15 }));
    // The border is simply what this smaller triangle leaves uncovered: 6 units along the pole,
    // but 100 at the tip, where 96 stands against 196.
    page.form(poly('-106,-122 96,-58 -106,14'), cloth(hex, { line: 9 }));
    // Painted last and centred on the upper end of the pole, to cap it.
    page.form(oval(-120, -196, 24), gold.body({ line: 10 }));
  };

/** An ox horn bound with bronze, its mouth to the upper right. */
export const horn: Part = (page) => {
  const path = line('-176,40 -130,120 -30,144 70,92 130,-20 150,-110');
  // One width for each of the six points of the path, so the horn swells from 30 at the narrow end
  // to 132 at the mouth. Adding a point to the path calls for another width.
  page.form(band(path, [30, 58, 82, 102, 118, 132]), flat(mix(C.bone, C.ochre, 0.34), { line: 15, streak: 0.3, bulge: 1 }));
  page.form(oval(154, -118, 72, 34, 0.2), flat(C.ink, { line: 13, bulge: 0 }));
  // The same oval as the dark mouth, opened so that it is stroked as a line. A head and tail of 1
  // keep the full width where the stroke begins and ends.
  page.ink({ ...oval(154, -118, 72, 34, 0.2), closed: false }, 22, { hex: C.gold, alpha: 1, head: 1, tail: 1 });
  for (const [points, width] of [
    ['-64,96 -84,168', 26],
    ['78,40 140,92', 28],
  ] as const)
    page.form(band(line(points), width), gold.body({ line: 11 }));
  page.form(band(line('-196,20 -168,54'), 44), gold.body({ line: 11 }));
  // The cord hangs between the lower ends of the two gold bands.
  page.inlay(line('-66,160 -30,206 60,196 116,100'), 18, C.cinnabar);
};

export const drum: Part = (page) => {
  page.form(curve('-170,-84! -196,20 -150,150! 0,190 150,150! 196,20 170,-84!'), lacquered(C.cinnabar, { line: 15 }));
  // The rows sag with the round of the barrel. For y -34 the middle rivet sits at -34 + 26 = -8,
  // and those at x 138 sit at -8 - 27.6 = -35.6.
  for (const y of [-34, 116]) for (const x of [-138, -70, 0, 70, 138]) rivet(page, x, y + 26 - Math.abs(x) * 0.2, 13, gold);
  page.form(oval(0, -88, 172, 66), flat(C.bone, { line: 15 }));
  page.form(oval(0, -84, 60, 22), flat(C.cinnabar, { line: 0, bulge: 0 }));
  for (const [a, b] of [
    ['-150,-200', '-24,-96'],
    ['150,-204', '34,-92'],
  ] as const) {
    page.form(band(line(`${a} ${b}`), 24), wood(C.wood, { line: 11 }));
    // The tip is read back from the string that drew the stick, so the padded head stays on its
    // end when the points change.
    const [x, y] = readPoints(b)[0];
    page.form(oval(x, y, 25, 23), cloth(C.bone, { line: 11 }));
  }
};

/** The gong that calls back an army. */
export const gong: Part = (page) => {
  page.inlay(line('-96,-120 0,-200 96,-120'), 22, C.cinnabar);
  // Three ovals share one centre and shrink, so what stays visible of the larger two are rings.
  page.form(oval(0, 26, 172, 170), bronze.body({ line: 16, round: 22 }));
  page.form(oval(0, 26, 120, 118), gold.body({ line: 12, round: 30, tone: -0.08 }));
  page.form(oval(0, 26, 52, 50), gold.body({ line: 11, tone: 0.12 }));
  page.form(band(line('196,200 96,92'), 30), wood(C.wood, { line: 12 }));
  page.form(oval(82, 76, 42, 38, 0.7), cloth(C.cinnabar, { line: 13 }));
};

/** A cauldron on three legs, the sign of what cannot be moved. */
export const ding =
  (metal: Metal = bronze): Part =>
  (page) => {
    const m = metal.body({ line: 15, patina: 0.3 });
    // Ears and legs come before the belly and the rim, which hide the places where they join.
    // Painted later, they would seem stuck on from outside.
    for (const side of [-1, 1]) {
      page.form(band(line([side * 108, -80], [side * 122, -192], [side * 66, -192], [side * 62, -90]), 32), m);
      page.form(
        curve([
          [side * 132, 60, 1],
          [side * 114, 140],
          [side * 128, 204, 1],
          [side * 66, 204, 1],
          [side * 70, 130],
          [side * 62, 70, 1],
        ]),
        m,
      );
    }
    page.form(curve('-26,90! 26,90! 22,150 32,206! -32,206! -22,150'), m);
    page.form(curve('-160,-60! 160,-60! 164,20 128,90 0,122 -128,90 -164,20'), m);
    // The rim covers both the feet of the ears and the straight upper edge of the belly.
    page.form(band(line('-178,-72 0,-64 178,-72'), 42), metal.body({ line: 13, tone: 0.08 }));
    // Only the right hook is turned round; the middle one, at x 0, faces the same way as the left.
    for (const x of [-86, 0, 86]) cloudHook(page, x, 24, 60, C.gold, x > 0 ? -1 : 1, 18);
  };

/** Rings on straw. */
export const target: Part = (page) => {
  // The order has to run from large to small, since each disc covers the middle of the one before.
  // That leaves rings 46 wide round a centre of 48.
  for (const [r, hex] of [
    [186, C.bone],
    [140, C.cinnabar],
    [94, C.bone],
    [48, C.cinnabar],
  ] as const)
    page.form(oval(0, 0, r, r * 0.99), flat(hex, { line: r > 180 ? 16 : 9, bulge: 0.3, streak: 0.3 }));
};

const cord = (page: Painting, points: Pt[], width: number, hex: string) => page.inlay(line(...points), width, hex, EVEN);

/** A cast net, spread, its weights flying; torn open in the middle if wanted. */
export const net =
  (torn = false, hex: string = mix(C.hemp, C.bone, 0.4)): Part =>
  (page) => {
    const rings = [0, 66, 126, 186];
    const spokes = 9;
    // Odd rings are shifted by half a spoke, so that knots fall between those of the next ring and
    // the strands form diamonds. Knot 0 of ring 1 stands at 0.5 / 9 of a turn, about 0.35, less
    // 1.4, which is -1.05. The sine varies the radius by up to 8 percent.
    const at = (ring: number, i: number): Pt => {
      const a = ((i + (ring % 2) / 2) / spokes) * Math.PI * 2 - 1.4;
      return around(0, 0, rings[ring] * (1 + 0.08 * Math.sin(i * 2.4)), a);
    };
    // Knots 1 to 4 of the inner rings are missing when the net is torn. The outermost ring is
    // exempt, so the hem stays whole.
    const gone = (ring: number, i: number) => torn && ring < 3 && i % spokes > 0 && i % spokes < 5;
    for (let ring = 1; ring < rings.length; ring++)
      for (let i = 0; i < spokes; i++) {
        if (ring === 1) {
          if (!gone(1, i)) cord(page, [[0, 0], at(1, i)], 24, hex);
          continue;
        }
        // A knot hangs from the two knots on either side of it one ring further in. Because of the
        // half shift these are i and i + 1 seen from an odd ring, but i - 1 and i from an even
        // one. Adding spokes before the remainder turns -1 into 8, since % keeps the minus sign.
        // Only the inner knot is tested, so some strands stop loose at the edge of the hole.
        for (const inner of ring % 2 ? [i, i + 1] : [i - 1, i])
          if (!gone(ring - 1, (inner + spokes) % spokes)) cord(page, [at(ring, i), at(ring - 1, inner)], 24, hex);
      }
    const hem = Array.from({ length: spokes + 1 }, (_, i) => at(3, i));
    cord(page, hem, 28, hex);
    for (const [x, y] of hem) page.form(oval(x, y, 20, 19), stone(C.ash, { line: 11 }));
  };

/** A few meshes, close to. */
export const mesh: Part = (page) => {
  const hex = mix(C.hemp, C.bone, 0.5);
  page.inside(shapes.round(204), () => {
    // Each offset gives one cord and its mirror image, and the crossings make the meshes. A cord
    // moves 260 sideways over a height of 400, and the round clip cuts off what lies outside.
    for (const offset of [-200, -66, 68, 202])
      for (const side of [-1, 1]) {
        const ends: Pt[] = [
          [side * (offset - 130), -200],
          [side * (offset + 130), 200],
        ];
        cord(page, ends, 52, hex);
      }
  });
};

/** Rope laid in a knot. */
export const knot =
  (hex: string = C.hemp): Part =>
  (page) => {
    const strands = ['-196,60 -90,70 20,10 60,-70 0,-120 -60,-70 -20,10 90,70 196,60', '-190,130 -80,130 0,84 80,130 190,130'];
    for (const points of strands) {
      const rope = band(line(points), 58);
      page.form(rope, flat(hex, { line: 14, streak: 0.5 }));
      page.inside(rope, () => {
        const way = line(points).p;
        // The twist marks skip six points at each end and then come at every eleventh. A mark is
        // about 81 long against a rope of 58, and the clip trims it to the edges.
        for (let i = 6; i < way.length - 6; i += 11)
          page.ink(line([way[i][0] - 22, way[i][1] - 34], [way[i][0] + 22, way[i][1] + 34]), 8, { alpha: 0.65 });
      });
    }
  };

/** Iron links from the left to the right, the middle one burst if wanted. */
export const chain =
  (burst = false): Part =>
  (page) => {
    for (const [x, turn] of [
      [-150, 0.5],
      [-50, -0.4],
      [50, 0.5],
      [150, -0.4],
    ] as const) {
      // Both links nearest the middle, at -50 and 50, pass this test, so a burst chain keeps the
      // outer two with a gap between them.
      if (burst && Math.abs(x) < 60) continue;
      const link = oval(x, 0, 68, 42, turn);
      page.inlay({ ...link, closed: false }, 46, C.steel, EVEN);
    }
  };

/** Fire that leans with the wind. */
export const flame =
  (outer: string = '#d2552a', inner: string = C.gold): Part =>
  (page) => {
    page.form(
      curve('-10,200 -110,176 -150,80 -110,-20! -90,20 -66,10 -80,-80 -10,-204! 0,-110 60,-70 70,-120! 130,-20 146,90 100,176'),
      flat(outer, { line: 14, bulge: 0.5 }),
    );
    page.form(
      curve('-6,184 -70,160 -82,90 -40,20! -20,60 0,20 -4,-50! 50,20 78,100 56,164'),
      flat(inner, { line: 0, bulge: 0.4 }),
    );
    // The three layers lie inside one another from large to small; this hottest one is a bare fill
    // with no outline.
    fill(page, curve('0,176 -34,150 -26,104 4,66! 34,112 30,154'), '#fff0c0');
  };

export const boulder: Part = (page) =>
  page.form(
    curve('-180,40 -166,-60 -90,-150 20,-170 120,-130 184,-30 176,70 110,150 -40,168 -140,130'),
    stone(C.ash, {
      line: 17,
      relief: [
        ridge(-20, 14, '-60,-150 -30,-50 60,-10 170,-20'),
        ridge(-18, 13, '-30,-50 -80,50 -60,160'),
        ridge(14, 16, '-150,-40 -90,-110 0,-140'),
      ],
    }),
  );

/** Breath as the old painters drew it: a scroll of cloud. */
export const breath =
  (hex: string = mix(C.malachite, C.bone, 0.6)): Part =>
  (page) => {
    // A wide stroke in the default ink lies under a narrower coloured one, and what sticks out
    // forms the outline. At width 62 the colour takes about 41, leaving some 10 on each side. Both
    // use the same head, tail and rough, so that the rim stays even along the taper.
    const stroke = (points: string, width: number) =>
      page
        .ink(line(points), width, { head: 0.5, tail: 0.3, rough: 0.03 })
        .ink(line(points), width * 0.66, { hex, alpha: 1, head: 0.5, tail: 0.3, rough: 0.03 });
    stroke('-190,150 -60,172 70,130 132,30 100,-90 -10,-146 -108,-90 -112,10 -36,66 42,24 34,-44 -16,-46', 62);
    stroke('-176,78 -130,108 -80,104', 44);
    stroke('196,-60 190,50 130,140 50,184', 44);
  };
