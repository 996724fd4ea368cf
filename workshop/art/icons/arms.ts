/*
 * Turns the painters of a fighter's arms into icon parts, with sizes chosen for a small picture.
 * Most exports are functions: they take metal and colours, fill in defaults, and return a part
 * that paints once it gets a page. `arrow` and `crossbow` are parts already and are used without a
 * call. Inside a part the order of calls is the order of layers: shafts come first, and heads,
 * caps and wraps then cover their ends.
 */
import { C, band, curve, leather, line, mix, oval, wood, type Painting, type Pt, type Shape } from '../kit';
import { grips, guards, outlines, pommels, sabre, sword as swordOf } from '../arms/blades';
import { bow as bowOf, crossbow as crossbowOf } from '../arms/bows';
import { axeHead, beak, blockHead, chain, melonHead, spearHead, spikes } from '../arms/heads';
import { lacquered, metals, type Metal } from '../arms/metals';
import { shaft, tassel } from '../arms/parts';
import { EVEN, type Part } from './stage';

// Arms as icons show them: the same parts as in a fighter's hand, but short and stout. All stand with their tip up.

const { bronze, steel, iron, gold } = metals;

/** Arms are painted with the fist at (0, 0): this brings their middle there. */
const centred =
  (middle: number, scale: number, paint: Part): Part =>
  (page) =>
    page.within([0, middle], [0, 0], scale, () => paint(page));

/**
 * Both may be left out, and each weapon has its own defaults: a hammer is iron, a mace bronze.
 * `hilt` does not colour the same thing everywhere: on a spear it is the tassel, on a javelin the
 * leather wrap.
 */
interface Look {
  metal?: Metal;
  hilt?: string;
}
interface BladeLook extends Look {
  /**
   * Metal of the guard and the pommel; the blade keeps `metal`.
   */
  fittings?: Metal;
  /** Cast or cut into the blade. */
  pattern?: (tip: number, outline: Shape) => (page: Painting) => unknown;
  /**
   * Width of the blade, from which the guard takes its own size.
   */
  width?: number;
}

/**
 * The guard grows with the blade: a width of 82 gives 41 + 25 = 66. A pattern switches the midrib
 * off, so that the two don't compete for the middle of the blade.
 */
export const sword = ({ metal = steel, hilt = C.cinnabar, fittings = gold, pattern, width = 82 }: BladeLook = {}): Part =>
  centred(-112, 0.98, (page) =>
    swordOf(page, {
      length: 262,
      width,
      metal,
      pattern,
      midrib: !pattern,
      guard: guards.wings(fittings, width * 0.5 + 25),
      grip: grips.cord(hilt, 60, 36),
      pommel: pommels.disc(fittings, 32),
    }),
  );

/**
 * The blade is much shorter than the sword's, so the scale goes up: 168 × 1.16 is about 195 units,
 * against 262 × 0.98, about 257.
 */
export const dagger = ({ metal = steel, hilt = C.soot }: Look = {}): Part =>
  centred(-70, 1.16, (page) =>
    swordOf(page, {
      length: 168,
      width: 72,
      metal,
      outline: outlines.waisted,
      guard: guards.bar(gold, 50),
      grip: grips.cord(hilt, 62, 36),
      pommel: pommels.ring(gold, 26),
    }),
  );

/**
 * Guard and pommel are fixed in bronze, so `metal` changes the blade alone.
 */
export const cleaver = ({ metal = steel, hilt = C.leather }: Look = {}): Part =>
  centred(-112, 0.98, (page) =>
    sabre(page, {
      length: 258,
      width: 96,
      belly: 0.16,
      tip: 'slant',
      metal,
      guard: guards.bar(bronze, 46),
      grip: grips.cord(hilt, 60, 36),
      pommel: pommels.ring(bronze, 30),
    }),
  );

export const axe = ({ metal = steel, hilt = C.wood }: Look = {}): Part =>
  centred(-90, 0.95, (page) => {
    // The shaft runs from -280 to 110. With its middle taken at -90 and a scale of 0.95 it ends at
    // about -180 and 190 on the icon.
    shaft(page, -280, 110, { hex: hilt, width: 38 });
    // The head's upper measure ends level with the shaft: -196 - 86 = -282, against -280. Change
    // one with the other; `greatAxe` keeps the same match with 122 and -320.
    axeHead(page, { y: -196, metal, reach: 150, up: 86, down: 116, neck: 40, socket: 62 });
  });

export const hammer = ({ metal = iron, hilt = C.wood }: Look = {}): Part =>
  centred(-90, 0.95, (page) => {
    shaft(page, -250, 110, { hex: hilt, width: 40 });
    // Takes the function `metal.body` itself, not its result, and bronze beside it, so `metal`
    // doesn't reach the bronze.
    blockHead(page, -212, 122, 128, metal.body, bronze);
  });

export const mace = ({ metal = bronze, hilt = C.cinnabar }: Look = {}): Part =>
  centred(-90, 0.95, (page) => {
    shaft(page, -200, 110, { hex: hilt, width: 38 });
    // Painted over the shaft, whose end at -200 lies close to the head's -194 and disappears
    // beneath it.
    melonHead(page, -194, 88, 180, 5, metal);
  });

/** A spear's head with a hand's breadth of its shaft. */
export const spear = ({ metal = steel, hilt = C.cinnabar }: Look = {}): Part =>
  centred(-112, 0.98, (page) => {
    // The wood is a fixed mixture. `hilt` goes to the tassel on the next line, which is painted
    // before the head so that the head lies over it.
    shaft(page, -110, 96, { hex: mix(C.wood, C.earth, 0.3), width: 34 });
    tassel(page, 0, -96, 100, 56, hilt);
    spearHead(page, { tip: -318, length: 196, half: 58, metal, socket: bronze });
  });

/**
 * Lies about (0, 0) as it is, from -208 to 204, and so needs no `centred`.
 */
export const arrow: Part = (page) => {
  page.form(band(line([0, -110], [0, 160]), 32), wood(mix(C.wood, C.ochre, 0.3), { line: 12 }));
  // One feather, mirrored by the sign of x.
  for (const side of [-1, 1])
    page.form(
      curve([
        [side * 10, 70, 1],
        [side * 62, 116, 1],
        [side * 62, 204, 1],
        [side * 10, 164, 1],
      ]),
      leather(C.bone, { line: 12, wear: 0 }),
    );
  // Comes last because its back edge, at -106, has to cover the shaft's end at -110.
  page.form(curve('0,-208! 62,-84! 18,-106! -18,-106! -62,-84!'), steel.edge({ line: 13, tone: 0.12 }));
};

/** The dagger-axe, its beak to the left. */
export const dagaxe = ({ metal = bronze, hilt = C.wood }: Look = {}): Part =>
  centred(-100, 0.95, (page) => {
    // Moves the whole weapon 34 to the right, to make room for the beak on the left.
    page.within([0, 0], [34, 0], 1, () => {
      shaft(page, -296, 100, { hex: hilt, width: 38 });
      // The beak is drawn about its own origin, enlarged by 1.3 and set on the shaft at -226; the
      // outer scale of 0.95 then applies as well.
      page.within([0, 0], [0, -226], 1.3, () => beak(page, 0, 150, metal, { neck: 92, tang: 50, hook: true }));
    });
  });

/** A head of wolf's teeth on a chain. */
export const flail =
  ({ metal = iron, hilt = C.cinnabar }: Look = {}): Part =>
  (page) => {
    // The handle leans and the head hangs to the left, so the places are given directly, without
    // `centred`.
    page.form(band(line('96,196 60,-80'), 38), wood(hilt, { line: 13 }));
    // A cap wider than the handle, 54 against 38, painted over its upper end, where the chain
    // starts.
    page.form(band(line('62,-62 58,-96'), 54), bronze.body({ line: 12 }));
    page.within([0, 0], [0, 0], 1, () => chain(page, line('56,-104 20,-170 -50,-176 -96,-110'), 7, metal, 24));
    page.within([0, 0], [-104, 0], 1.02, () => {
      // Nine tips, 0.698 radians or about 40 degrees apart, which closes the circle. Another count
      // needs another step. The first tip is (104, 0), with its foot at (62.4, 20.8) and (62.4,
      // -20.8).
      const ends: Pt[] = Array.from({ length: 9 }, (_, i) => [Math.cos(i * 0.698) * 104, Math.sin(i * 0.698) * 104]);
      for (const [x, y] of ends)
        page.form(
          curve([
            [x * 0.6 - y * 0.2, y * 0.6 + x * 0.2, 1],
            [x, y, 1],
            [x * 0.6 + y * 0.2, y * 0.6 - x * 0.2, 1],
          ]),
          steel.body({ line: 10 }),
        );
      // Has to follow the spikes: their feet lie about 66 from the centre and vanish under this
      // radius of 72, which leaves 32 of each tip showing.
      page.form(oval(0, 0, 72, 72), metal.body({ line: 13 }));
    });
  };

export const bow =
  (hex: string = C.rust): Part =>
  (page) =>
    page.within([-40, 0], [0, 0], 0.98, () => {
      // The string is painted first, so that the limbs lie over its ends. It stops at 184, a
      // little short of the bow's half length of 190.
      const string = line([-110, -184], [-110, 184]);
      page.inlay(string, 19, C.bone, EVEN);
      bowOf(page, {
        half: 190,
        depth: 126,
        recurve: 36,
        width: 42,
        limb: lacquered(hex),
        grip: C.soot,
        bindings: [C.gold, C.gold],
        tips: lacquered(C.bone),
      });
    });

/** Pointing to the right. */
export const crossbow: Part = (page) =>
  page.within([-30, 0], [0, 0], 1.06, () =>
    crossbowOf(page, {
      span: 158,
      bend: 52,
      thick: 34,
      arms: lacquered(C.rust),
      stock: wood(C.wood),
      metal: bronze,
      bolt: steel,
    }),
  );

export const javelin =
  ({ metal = steel, hilt = C.cinnabar }: Look = {}): Part =>
  (page) => {
    page.form(band(line('0,-60 0,200'), [30, 26]), wood(mix(C.wood, C.ochre, 0.3), { line: 12 }));
    page.within([0, 0], [0, 0], 1, () =>
      spearHead(page, { tip: -206, length: 124, half: 48, metal, kind: 'barbed', socket: bronze }),
    );
    // Wider than the shaft, 40 against 30 at most, so the wrap stands out on both sides.
    page.form(band(line('0,40 0,110'), 40), leather(hilt, { line: 12 }));
  };

/** An axe for two hands. */
export const greatAxe = ({ metal = steel, hilt = C.rust }: Look = {}): Part =>
  centred(-110, 0.95, (page) => {
    // Longer than the common axe's shaft, to go with the taller head: after centring, the top lies
    // at about -200 where that one has -180.
    shaft(page, -320, 110, { hex: hilt, width: 40 });
    axeHead(page, { y: -196, metal, reach: 158, up: 122, down: 134, neck: 44, socket: 60, back: 'blade' });
  });

/** A metal bar, cut through. */
export const bar =
  (from: Pt, to: Pt, width: number, metal: Metal = iron): Part =>
  (page) =>
    page.form(band(line(from, to), width), metal.body({ line: 13 }));

export const wolfMace = ({ metal = iron, hilt = C.wood }: Look = {}): Part =>
  centred(-90, 0.95, (page) => {
    // Starts at -120, so 20 units of it are hidden by the head, which is painted next and reaches
    // down to -100.
    shaft(page, -120, 110, { hex: hilt, width: 38 });
    page.form(band(line([0, -300], [0, -100]), [104, 110, 80]), metal.body({ line: 13 }));
    // The three heights lie inside the head's span of -300 to -100, and the spikes are painted
    // over it.
    page.within([0, 0], [0, 0], 1, () => spikes(page, [-260, -205, -150], 54, 30, steel));
  });
