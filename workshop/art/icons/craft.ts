/*
 * Draws things of craft, healing and trade as icon parts. Functions such as `scroll`, `leaf`,
 * `gourd` and `coin` take a colour and return a part; the others are parts already, and
 * `medicineJar` builds on `leaf`. Layers follow the order of calls, so cords, lids and marks come
 * after what they lie on. Where an outline also clips or is repeated, both uses have to stay
 * alike.
 */
import { C, band, cloth, curve, line, mix, oval, poly, ridge, stone, wood } from '../kit';
import { metals } from '../arms/metals';
import { fill, flat, put, type Part } from './stage';

const { bronze, iron, gold } = metals;
const clay = (hex: string) => stone(hex, { line: 15, speck: 0.1 });

/** Bamboo slips on two cords, the last turns rolled up. */
export const scroll =
  (hex: string = mix(C.ochre, C.bone, 0.42)): Part =>
  (page) => {
    const slip = (x: number, tone: number) =>
      page.form(band(line([x, -146], [x, 146]), 40), flat(hex, { line: 10, tone, streak: 0.3, bulge: 0.5 }));
    // Seven slips, 41 apart and 40 wide, from -176 to 70. Every other one is 0.05 lighter or
    // darker than its neighbours, so that they don't merge.
    for (let i = 0; i < 7; i++) slip(-176 + i * 41, i % 2 ? 0 : 0.05);
    // Columns of writing with uneven ends that are the same each time: the remainder takes 0, 37,
    // 24 and 11 off the first four, which then end at 74, 37, 50 and 63.
    for (let i = 0; i < 7; i++)
      page.ink(line([-176 + i * 41, -74], [-176 + i * 41, 74 - ((i * 37) % 50)]), 11, { alpha: 0.75, head: 0.6, tail: 0.4 });
    // These cords run to 120, beyond the roll's left edge at 98, so the roll painted next hides
    // their ends.
    for (const y of [-106, 106]) page.inlay(line([-200, y], [0, y + 8], [120, y]), 21, C.cinnabar);
    page.form(band(line([146, -160], [146, 160]), 96), flat(hex, { line: 14, bulge: 1, streak: 0.3 }));
    for (const x of [122, 156]) page.ink(line([x, -150], [x, 150]), 8, { alpha: 0.6 });
    // The cords again, now over the roll: from 96 to 196, just past its edges at 98 and 194.
    for (const y of [-106, 106]) page.form(band(line([96, y], [146, y + 10], [196, y]), 24), cloth(C.cinnabar, { line: 9 }));
  };

export const leaf =
  (hex: string = C.malachite): Part =>
  (page) => {
    const blade = curve('0,-204! 54,-110 72,10 40,110 0,170! -40,110 -72,10 -54,-110');
    page.form(blade, flat(hex, { line: 14, streak: 0.25 }));
    // The middle vein goes on to 204, where the blade ends at 170, and so becomes the stalk.
    page.ink(line('0,-170 6,0 0,204'), 15, { head: 0.2, tail: 0.9 });
    for (const y of [-80, -20, 40, 96])
      for (const side of [-1, 1]) page.ink(line([2, y], [side * 38, y - 36]), 9, { alpha: 0.7 });
  };

export const gourd =
  (hex: string = C.ochre): Part =>
  (page) => {
    // The stalk starts at -150, inside the body's top at -160, so that no gap shows once the body
    // is painted.
    page.form(band(line('0,-150 6,-204'), 46), wood(C.wood, { line: 13 }));
    page.form(
      curve('0,-160 62,-136 82,-74 50,-20 60,10 128,60 130,140 70,196 -70,196 -130,140 -128,60 -60,10 -50,-20 -82,-74 -62,-136'),
      flat(hex, { line: 16, bulge: 1, gloss: 0.4 }),
    );
    // Tied at the waist, where the outline is narrowest, about 50 to each side; the next cord
    // leaves from there down the right flank.
    page.inlay(line('-62,-6 0,12 62,-6'), 32, C.cinnabar);
    page.inlay(line('50,0 110,40 96,120'), 20, C.cinnabar);
  };

/** A pot of salve: its mouth is tied with red cloth, a sprig stands by it. */
export const medicineJar: Part = (page) => {
  // Both leaves go first, to stand behind the jar.
  put(leaf('#7fae5e'), { x: -112, y: -90, turn: -0.6, scale: 0.56 })(page);
  put(leaf('#7fae5e'), { x: 116, y: -96, turn: 0.7, scale: 0.5 })(page);
  page.form(curve('-96,-66! 96,-66! 150,20 144,120 96,190 -96,190 -144,120 -150,20'), clay(mix(C.bone, C.azurite, 0.16)));
  // The cloth hangs over the jar's mouth at -66 and hides that edge. The gold cord follows,
  // because it ties the cloth down.
  page.form(
    curve('-104,-128 -40,-160 40,-160 104,-128 126,-50! 70,-30 40,-50 0,-28 -40,-50 -74,-30 -126,-50!'),
    cloth(C.cinnabar, { line: 15, relief: [ridge(12, 12, '-30,-150 -40,-40'), ridge(-12, 12, '40,-150 50,-40')] }),
  );
  page.inlay(line('-106,-76 0,-62 106,-76'), 24, C.gold);
  page.form(oval(0, 72, 56, 54), flat(C.malachite, { line: 12 }));
  // A stem and two side strokes in bone, drawn on the green disc; on the bare jar they would
  // hardly show.
  page.ink(line('0,110 0,40'), 13, { hex: C.bone, alpha: 1 }).ink(line('-28,64 0,86 28,58'), 12, { hex: C.bone, alpha: 1 });
};

/** Linen wound up, its end hanging with a stain. */
export const linenRoll: Part = (page) => {
  const linen = cloth(C.bone, { line: 15, streak: 0.2 });
  page.form(curve('20,40! 110,60 190,110! 196,196! 100,170 30,130 -60,120!'), linen);
  // Clips with the same outline as the hanging end above, so the stain stops at the linen's edge.
  // Change both curves together.
  page.inside(curve('20,40! 110,60 190,110! 196,196! 100,170 30,130 -60,120!'), () =>
    page.glaze(oval(134, 130, 44, 30, 0.4), 0, '#b5281a', 1, 8),
  );
  // The roll covers the start of the hanging end, which therefore seems to come from beneath it.
  page.form(curve('-150,-70! 60,-190! 150,-60 130,70! -50,190! '), linen);
  page.form(oval(-98, 62, 92, 134, -0.24), flat(mix(C.bone, C.silk, 0.3), { line: 15 }));
  // Two turns of cloth as smaller copies of the end face, about 61 by 88 and 29 by 43, with its
  // middle and tilt. They are left open, so they read as a winding and not as closed rings.
  for (const r of [0.66, 0.32])
    page.ink({ ...oval(-98, 62, 92 * r, 134 * r, -0.24), closed: false }, 13, { head: 0.9, tail: 0.5, alpha: 0.8 });
  page.ink(line('-20,-110 60,-20 70,110'), 11, { alpha: 0.5 });
};

/** Water drips from the upper vessel into the lower. */
export const waterClock: Part = (page) => {
  // One bronze for both vessels, so that they look like a pair.
  const m = bronze.body({ line: 15, patina: 0.35, tone: 0.05 });
  page.form(curve('-150,-176! 150,-176! 130,-90 66,-40 24,-20! 18,10! -18,10! -24,-20! -66,-40 -130,-90'), m);
  page.form(band(line('-166,-182 0,-176 166,-182'), 38), gold.body({ line: 13 }));
  // The drop hangs between the spout, which ends at 10, and the water. Its tip at 86 dips below
  // the water's far edge at 82, and the water is painted over it.
  page.form(curve('0,16! 26,58 16,86 -16,86 -26,58'), flat('#8fd0e6', { line: 10, gloss: 0.6 }));
  page.form(oval(0, 108, 130, 26), flat('#5fa9c8', { line: 12, bulge: 0.2 }));
  // Painted after the water, so that the vessel's front rim hides the near edge of the surface.
  page.form(curve('-146,106! 0,132 146,106! 138,160 104,200! -104,200! -138,160'), m);
};

export const coin =
  (hex?: string): Part =>
  (page) => {
    // Without a colour the coin is bronze; with one it becomes a flat token of the same shape.
    const m = hex ? flat(hex, { line: 16 }) : bronze.body({ line: 16, round: 20 });
    page.form(oval(0, 0, 178, 176), m);
    page.ink({ ...oval(0, 0, 140, 138), closed: false }, 13, { alpha: 0.7, head: 1, tail: 1 });
    page.form(poly('-52,-52 52,-52 52,52 -52,52'), flat(C.ink, { line: 12, bulge: 0 }));
  };

/** Armour plates and the needle that laces them. */
export const mending: Part = (page) => {
  // The lower row goes first, so that the upper one overlaps it like scales: upper plates reach
  // down to 32, lower ones begin at -14.
  for (const row of [1, 0])
    for (const column of [0, 1, 2]) {
      // Columns are 92 apart and plates 96 wide, so neighbours overlap by 4 and no gap shows.
      const [x, y] = [-118 + column * 92, -40 + row * 96];
      page.form(
        curve([
          [x - 48, y - 70, 1],
          [x + 48, y - 70, 1],
          [x + 46, y + 40],
          [x, y + 72],
          [x - 46, y + 40],
        ]),
        iron.body({ line: 13, tone: row * -0.04 }),
      );
      // Laced plate by plate: the lower laces run from 6 to 52, and the upper row, painted later,
      // covers their tops.
      for (const side of [-1, 1])
        page.ink(line([x + side * 18, y - 50], [x + side * 18, y - 4]), 18, { hex: C.cinnabar, alpha: 1 });
    }
  page.inlay(line('66,60 130,130 180,70 150,-40 90,-96'), 22, C.cinnabar);
  // The needle lies over the end of the cord, and its eye is set on top last.
  page.form(curve('-66,-196! 20,-150 118,-60 112,-44 96,-46 0,-120!'), flat(C.bone, { line: 13 }));
  fill(page, oval(92, -66, 10, 7, 0.7), C.ink);
};
