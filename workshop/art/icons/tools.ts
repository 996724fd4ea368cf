/*
 * Paints working tools and household things as parts for an icon, drawn about (0, 0) with y
 * growing downwards. Depth comes from the order of calls alone: what is painted later covers what
 * came before, so shafts and ropes tend to come first, and the heads, rims and bindings that hide
 * their ends follow. Most exports are ready parts that take a page, while anvil and seal must be
 * called first, as anvil() or seal(), to give one. Things with two like halves are mirrored by a
 * loop over -1 and 1.
 */
import { C, band, cloth, curve, leather, line, mix, oval, poly, ridge, stone, wood, type Pt } from '../kit';
import { metals, type Metal } from '../arms/metals';
import { rivet } from '../arms/parts';
import { EVEN, fill, flat, put, type Part } from './stage';

// What people work with.

const { bronze, iron, steel, gold, rustyIron } = metals;
/**
 * Gives a part, not a painted shaft, hence the second call with the page where it is used. The
 * points are the middle line; width is measured across it.
 */
const pole =
  (points: string, width = 34, hex: string = C.wood): Part =>
  (page) =>
    page.form(band(line(points), width), wood(hex, { line: 13 }));

/**
 * The shaft goes first, so that the iron covers its upper end at (-70, -140).
 */
export const hoe: Part = (page) => {
  pole('110,204 -70,-140')(page);
  page.form(curve('-120,-196! -20,-176 -40,-110! -90,-96 -150,-40 -190,20! -204,-60 -180,-150'), iron.body({ line: 14 }));
};

export const pick: Part = (page) => {
  pole('96,204 -20,-110', 38)(page);
  page.form(
    curve('-204,30! -170,-90 -70,-176 40,-190 140,-150 204,-76! 120,-100 40,-120 -40,-106 -130,-50'),
    iron.body({ line: 15 }),
  );
  // Painted last, because this binding has to lie over both shaft and iron where they cross,
  // around (-20, -110).
  page.form(band(line('-56,-166 10,-80'), 62), bronze.body({ line: 13 }));
};

/**
 * The grip is at the top and the blade at the bottom. The shaft ends at (0, 20), just inside the
 * blade's outline, so the joint is hidden.
 */
export const shovel: Part = (page) => {
  pole('120,-204 0,20', 36)(page);
  page.form(band(line('78,-206 166,-160'), 38), wood(C.wood, { line: 13 }));
  page.form(
    curve('-40,-20! 70,40! 60,130 -20,196 -120,200! -150,100 -116,20'),
    iron.body({ line: 15, relief: [ridge(-14, 14, '6,30 -60,150')] }),
  );
};

export const saw: Part = (page) => {
  // Fifteen points 26 apart, from x -186 to 178: even ones lie at y 60, odd ones at 96, which
  // makes seven teeth pointing down. They are reversed below because the back of the blade runs
  // left to right and the outline must return right to left.
  const teeth: Pt[] = Array.from({ length: 15 }, (_, i): Pt => [-186 + i * 26, i % 2 ? 96 : 60, 1]);
  page.form(curve([[-196, 10, 1], [196, 10, 1], ...teeth.toReversed()]), steel.edge({ line: 12, tone: 0.04 }));
  // The posts lean in slightly, from x 184 at the foot to about 180 at the top, and cover the ends
  // of the blade.
  for (const x of [-184, 184]) page.form(band(line([x, 90], [x * 0.98, -150]), 38), wood(C.wood, { line: 13 }));
  page.form(band(line('-180,-50 180,-50'), 32), wood(C.wood, { line: 12 }));
  page.inlay(line('-184,-140 0,-128 184,-140'), 24, C.hemp);
};

/** A mason's chisel and his mallet. */
export const chisel: Part = (page) => {
  page.form(curve('-190,60! -60,-10 90,20 190,90! 180,200! -180,200!'), stone(C.ash, { line: 15 }));
  page.form(poly('-34,-120 34,-130 26,40 -14,84 -44,44'), steel.body({ line: 13 }));
  page.form(band(line('0,-204 -2,-116'), 62), wood(C.wood, { line: 13 }));
  // The second crack starts at (-10, 84), beside the chisel's tip at (-14, 84); move them
  // together.
  for (const points of ['-60,110 -20,96 10,130', '-10,84 40,60']) page.ink(line(points), 13, { alpha: 0.8 });
};

/**
 * With `hot` false the part stops after the bare iron.
 */
export const anvil =
  (hot = true): Part =>
  (page) => {
    page.form(
      curve(
        `
          -204,-60! -90,-86 150,-86! 190,-60! 176,-10 90,20 60,60 70,110 130,150! 130,196! -120,196! -120,150!
          -60,110 -50,60 -90,20
        `,
      ),
      iron.body({ line: 16 }),
    );
    if (!hot) return;
    // The bar is 52 wide about y -118, so its lower edge comes to about -92 and seems to rest on
    // the face at -86.
    page.form(band(line('-120,-120 140,-116'), 52), flat('#f08a34', { line: 13, tone: 0.08 }));
    page.ink(line('-100,-126 120,-122'), 18, { hex: '#ffe6a0', alpha: 1 });
  };

export const crutch: Part = (page) => {
  pole('-60,204 40,-160', 40)(page);
  page.form(band(line('-70,-176 40,-170 130,-120'), 62), leather(C.leather, { line: 14 }));
  // The grip starts on the shaft, which passes x -4 at y 0, and sticks out to one side.
  page.form(band(line('-8,0 60,30'), 34), wood(C.wood, { line: 12 }));
  page.form(band(line('-24,50 18,66'), 46), cloth(C.hemp, { line: 11 }));
};

/** Baskets on a shoulder pole. */
export const yoke: Part = (page) => {
  // Back to front for either side: ropes, the open mouth, then the front wall, whose sagging upper
  // edge leaves the far rim in sight and hides the rope ends.
  for (const side of [-1, 1]) {
    for (const dx of [-46, 46]) page.inlay(line([side * 136, -106], [side * 136 + dx, 40]), 17, C.hemp);
    page.form(oval(side * 136, 36, 62, 36), flat('#d9b35a', { line: 12, speck: 0.4 }));
    page.form(
      curve([
        [side * 136 - 66, 34, 1],
        [side * 136, 54],
        [side * 136 + 66, 34, 1],
        [side * 136 + 50, 150],
        [side * 136, 166],
        [side * 136 - 50, 150],
      ]),
      wood(C.ochre, { line: 14, streak: 0.6 }),
    );
    for (const y of [80, 116])
      page.ink(line([side * 136 - 56, y], [side * 136, y + 14], [side * 136 + 56, y]), 9, { alpha: 0.7 });
  }
  // One width for each of the five points, thickest in the middle. It follows the loop so that it
  // covers the rope tops: near x 136 the pole is at about y -107, and the ropes begin at -106.
  page.form(band(line('-200,-76 -100,-124 0,-138 100,-124 200,-76'), [26, 40, 44, 40, 26]), wood(C.wood, { line: 14 }));
};

/** The carpenter's square and plumb line, the sign of the Mohists. */
export const square: Part = (page) => {
  page.form(poly('-150,-190 -86,-190 -86,110 190,110 190,176 -150,176'), wood(C.wood, { line: 15 }));
  // Marks 48 apart, long and short in turn: 40 units for even i, 26 for odd. The foot has the same
  // rhythm with 36 and 24.
  for (let i = 0; i < 6; i++) page.ink(line([-148, -150 + i * 48], [i % 2 ? -122 : -108, -150 + i * 48]), 11);
  for (let i = 0; i < 5; i++) page.ink(line([-30 + i * 48, 174], [-30 + i * 48, i % 2 ? 150 : 138]), 11);
  // The cord runs on to y -30 while the bob begins at -40, so no gap shows between them.
  page.inlay(line('60,-200 60,-30'), 15, C.cinnabar);
  page.form(curve('60,-40! 96,-4 92,30 60,76! 28,30 24,-4'), bronze.body({ line: 14 }));
};

/** A brush and a lump of ink. */
export const writingBrush: Part = (page) => {
  page.form(band(line('150,-200 -40,50'), 46), wood(C.ochre, { line: 14 }));
  // The gold collar covers the joint of handle and hair.
  page.form(band(line('-30,36 -60,76'), 56), gold.body({ line: 12 }));
  page.form(curve('-28,92! -92,46! -140,92 -170,196! -80,160'), flat(C.bone, { line: 14, streak: 0.4 }));
  // The outline repeats that of the hair above, so change both together. It keeps the dark oval
  // within the hair, and only the part near the tip is inked.
  page.inside(curve('-28,92! -92,46! -140,92 -170,196! -80,160'), () => fill(page, oval(-160, 180, 66, 58), C.ink, 0.95));
};

/** A seal of state with its beast on top. */
export const seal =
  (metal: Metal = gold): Part =>
  (page) => {
    // The top reaches down to y -30 and the block starts at -40, so the block painted later hides
    // the seam. The dark oval between them reads as an opening.
    page.form(curve('-84,-30! -110,-100 -60,-176 20,-186 90,-140 104,-70 84,-30!'), metal.body({ line: 15 }));
    page.form(oval(0, -96, 34, 30), flat(C.ink, { line: 10, bulge: 0 }));
    page.form(poly('-150,-40 150,-40 166,130 -166,130'), metal.body({ line: 16, tone: 0.03 }));
    page.form(band(line('-168,152 168,152'), 56), flat(C.cinnabar, { line: 14 }));
    page.inlay(line('30,-150 120,-110 190,-20 160,70'), 22, C.azurite);
  };

export const mortar: Part = (page) => {
  // Two widths for two points: 72 at the free upper end, 50 where the pestle goes down behind the
  // leaves and the bowl.
  page.form(band(line('150,-196 30,-30'), [72, 50]), wood(C.wood, { line: 14 }));
  page.form(curve('-110,-46 -60,-120 -10,-90 30,-130 90,-40'), flat('#7fae5e', { line: 13, streak: 0.4 }));
  page.form(
    curve('-170,-50! 0,-26 170,-50! 160,60 100,130 76,150! 90,190! -90,190! -76,150! -100,130 -160,60'),
    stone(mix(C.ash, C.bone, 0.3), { line: 16 }),
  );
};

/** A beam with two pans. */
export const scales: Part = (page) => {
  // One material shared by post, foot and beam, so that they look like one piece.
  const m = bronze.body({ line: 12, tone: 0.06 });
  page.form(band(line('0,-196 0,150'), 30), m);
  page.form(curve('-90,196! -70,150 0,136 70,150 90,196!'), m);
  page.form(band(line('-170,-120 0,-150 170,-120'), [20, 34, 20]), m);
  page.form(oval(0, -178, 30), gold.body({ line: 12 }));
  for (const side of [-1, 1]) {
    // Two cords spread from one point of the beam: on the right from x 152 to 92 and 188. They end
    // at y 30, below the pan's rim at 24, so the pan covers their ends.
    for (const dx of [-48, 48]) page.inlay(line([side * 152, -112], [side * 140 + dx, 30]), 13, C.gold);
    page.form(
      curve([
        [side * 140 - 66, 24, 1],
        [side * 140 + 66, 24, 1],
        [side * 140 + 40, 76],
        [side * 140, 88],
        [side * 140 - 40, 76],
      ]),
      gold.body({ line: 13 }),
    );
  }
};

/** A bell of a chime. */
export const bell: Part = (page) => {
  page.form(band(line('-34,-150 -30,-200 30,-200 34,-150'), 24), bronze.body({ line: 12 }));
  page.form(
    curve('-88,-150! 88,-150! 120,0 152,176! 70,140 0,130 -70,140 -152,176! -120,0'),
    bronze.body({ line: 16, patina: 0.4, tone: 0.04 }),
  );
  // The lower row is spread to follow the widening wall: the factor is 1 at y -110 and 1.2 at y
  // -50, which moves 62 to 74.4.
  for (const y of [-110, -50]) for (const x of [-62, -26, 26, 62]) rivet(page, x * (1 + (y + 110) / 300), y, 14, gold);
  page.form(band(line('-112,16 0,30 112,16'), 26), gold.body({ line: 11 }));
};

/** Iron round the neck or the ankle, and its chain. */
export const shackle: Part = (page) => {
  const ring = oval(-40, 30, 128, 120);
  // The stroke of 84 goes first; the steel one of 56 on the same line leaves 14 of it bare on both
  // sides as an outline. The copies with `closed: false` leave `ring` itself unchanged.
  page.ink({ ...ring, closed: false }, 84, EVEN).ink({ ...ring, closed: false }, 56, { ...EVEN, hex: C.steel, alpha: 1 });
  page.ink({ ...oval(-44, 20, 128, 118), closed: false }, 14, { hex: C.bone, alpha: 0.6, head: 0.3, tail: 0.1 });
  page.form(band(line('52,-80 108,-36'), 84), rustyIron.body({ line: 14 }));
  for (const [x, y, turn] of [
    [124, -110, 0.9],
    [166, -166, -0.6],
  ]) {
    const link = { ...oval(x, y, 40, 26, -turn), closed: false };
    page.inlay(link, 36, C.steel, EVEN);
  }
};

/** A hook on a rope, for climbing walls. */
export const grapnel: Part = (page) => {
  page.inlay(line('0,30 60,120 -40,160 -130,130 -150,190'), 34, C.hemp);
  // Three claws that taper from about 40 to 10 at the tip. The oval painted after them hides the
  // place where they and the rope meet.
  for (const points of ['0,-20 -40,-120 -140,-140 -190,-60', '0,-20 40,-120 140,-140 190,-60', '0,0 0,-100 20,-180 70,-200'])
    page.form(band(line(points), [38, 40, 36, 10], false), iron.body({ line: 13 }));
  page.form(oval(0, 16, 40, 36), iron.body({ line: 13 }));
};

export const boat: Part = (page) => {
  page.form(band(line('110,-204 -30,60'), 24), wood(C.wood, { line: 11 }));
  page.form(curve('-110,20 -100,-70 -10,-120 80,-70 96,20'), wood(C.ochre, { line: 14, streak: 0.6 }));
  // The tops follow the rounded roof: y -100 in the middle and -75 at x -50 and 50, while the feet
  // spread to -60 and 60.
  for (const x of [-50, 0, 50]) page.ink(line([x, -100 + Math.abs(x) * 0.5], [x * 1.2, 16]), 10, { alpha: 0.6 });
  page.form(curve('-204,-30! -100,24 100,24 204,-40! 170,80 110,120 -110,120 -170,80'), wood(C.wood, { line: 16 }));
  // The pairs hold y first, then x. A larger x makes the row shorter at both ends: -170 to 170 for
  // the upper one, -130 to 130 for the lower.
  for (const [y, x] of [
    [150, 0],
    [186, 40],
  ])
    page.ink(line([-170 + x, y], [-90 + x, y - 16], [0 + x, y], [90, y - 16], [170 - x, y]), 20, { hex: '#8fc4dc', alpha: 1 });
};

/** A cauldron over the fire, its ladle in it. */
export const cookPot: Part = (page) => {
  // The flame is drawn about its own (0, 0) and put in place three times. Its tip lands at y 100,
  // behind the pot's bottom at about 130, so the pot must come later.
  for (const x of [-80, 0, 80])
    put((p) => p.form(curve('-36,40! -30,-20 0,-60! 30,-20 36,40!'), flat('#ee8a34', { line: 11 })), { x, y: 160, scale: 1 })(
      page,
    );
  page.form(band(line('60,-40 150,-196'), 30), wood(C.wood, { line: 12 }));
  // The broth covers the ladle's lower end, and the pot's front then covers the near half of the
  // broth.
  page.form(oval(0, -50, 140, 36), flat('#e8d3a0', { line: 13 }));
  page.form(curve('-164,-56! 0,-20 164,-56! 166,50 110,130 -110,130 -166,50'), iron.body({ line: 16 }));
  for (const side of [-1, 1])
    page.form(band(line([side * 160, -20], [side * 200, -10], [side * 170, 40]), 24), iron.body({ line: 11 }));
};

/** A broad blade for bones. */
export const butcherKnife: Part = (page) => {
  page.form(band(line('70,110 170,200'), 54), wood(C.wood, { line: 14 }));
  page.form(poly('-190,-60 -20,-196 120,20 50,134 0,150'), steel.edge({ line: 15, tone: 0.06 }));
  // A strip along the cutting edge, from the left corner to the lower one, sets it off from the
  // rest of the blade.
  page.form(band(line('-182,-54 -6,144'), 34), steel.edge({ tone: 0.22 }));
  page.form(oval(-20, -150, 16), flat(C.ink, { line: 0, bulge: 0 }));
  page.ink(line('-150,-20 -100,10 -96,60'), 30, { hex: '#b5281a', alpha: 1 });
};

export const strawHat: Part = (page) => {
  page.form(
    curve('0,-170! 60,-110 204,60! 120,104 0,120 -120,104 -204,60! -60,-110'),
    wood('#c9a054', { line: 16, streak: 0.5 }),
  );
  for (const points of ['0,-160 -60,0 -130,94', '0,-160 60,0 130,94', '0,-160 0,110']) page.ink(line(points), 11, { alpha: 0.6 });
  // The rings widen with the cone: half the width is about 54 at y -70 and 107 at y 10. The middle
  // point lies 26 lower, so they seem to go round the hat.
  for (const y of [-70, 10]) page.ink(line([-100 - y * 0.66, y], [0, y + 26], [100 + y * 0.66, y]), 11, { alpha: 0.6 });
  page.inlay(line('-90,100 -60,180 20,190 80,104'), 20, C.cinnabar);
};

/** A felt cap with flaps of fur, as the riders of the north wear it. */
export const furHat: Part = (page) => {
  // The angle for a hair at (x, y) points away from (0, 0): at (0, 100) it is a quarter turn,
  // straight down.
  const fur = (points: string) =>
    page.fur(curve(points), flat('#8a6a4a', { line: 0 }), (x, y) => Math.atan2(y, x), { n: 260, len: 40, width: 14, edge: 8 });
  page.form(curve('-110,-40! -84,-140 0,-204! 84,-140 110,-40!'), cloth(C.azurite, { line: 15 }));
  page.form(oval(0, -196, 24), gold.body({ line: 11 }));
  for (const side of [-1, 1]) fur(`${side * 96},-10 ${side * 164},20 ${side * 150},130 ${side * 110},170 ${side * 76},110`);
  // The brow comes last, to cover the lower edge of the cap at y -40 and the tops of both flaps at
  // -10.
  fur('-160,-50 -60,-84 60,-84 160,-50 164,16 60,0 -60,0 -164,16');
};
