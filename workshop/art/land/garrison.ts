/*
 * Paints camp gear, from weapon racks and a cart to fires, flags and a timber stage, in page units
 * with y growing downwards. The racks, shield row, spiked trunk and cart share one slanting ground
 * line, and a helper turns a share of it, a height and a sideways step into a page point. Weapons
 * and shields are drawn in coordinates of their own, then moved, scaled and tilted into place.
 * Depth comes from paint order, far to near, so moving a call changes what hides what. Animated
 * pieces take a frame or phase, and a wrapper lays four frames out on one page.
 */
import {
  C,
  along,
  band,
  cloth,
  curve,
  leather,
  lerp,
  line,
  mix,
  oval,
  poly,
  ramp,
  ridge,
  wood,
  type Painting,
  type Pt,
} from '../kit';
import { beak, crescent, spearHead } from '../arms/heads';
import { metals } from '../arms/metals';
import { beastMask, whirl } from '../arms/ornaments';
import { shaft, tassel } from '../arms/parts';
import { boss, face, rim, shapes } from '../arms/shields';
import { cloud } from './growth';
import { beam, masonry } from './masonry';

/*
 * What a garrison leaves standing about. Long things run over two hexes, from the lower left to the upper right of the page; those of the
 * other direction are the same, mirrored. The nearest foot stands at 95 % of the height.
 */

const oak = '#7a5637';
const dark = '#573c29';
type Part = () => unknown;

/** The same picture seen in a mirror. */
export const mirrored =
  (paint: (page: Painting) => unknown) =>
  (page: Painting): void => {
    // Move first, then flip: a point at x lands at w - x, so on a page 512 wide the near end of
    // the line goes from 112 to 400. The transform stays in force after `paint` returns.
    page.g.translate(page.w, 0);
    page.g.scale(-1, 1);
    paint(page);
  };

/** The line on the ground, from its near end at the lower left to its far end. */
const [near, far]: [Pt, Pt] = [
  [112, 440],
  [402, 332],
];
/**
 * `t` runs from 0 at the near end to 1 at the far end, `up` lifts off the ground, and a positive
 * `across` steps towards the viewer, down and to the right. Example: onLine(0.5, 100, 20) starts
 * from (257, 386) and gives (268, 298). Callers also pass `t` a little outside 0 to 1 for
 * overhangs, which relies on `lerp` going on past its ends.
 */
const onLine = (t: number, up = 0, across = 0): Pt => [
  lerp(near[0], far[0], t) + across * 0.55,
  lerp(near[1], far[1], t) + across * 0.6 - up,
];
const lineShadow = (page: Painting, depth = 40): void => {
  // Five faint patches overlap into one slanting shadow. `depth` changes their height and not
  // their width: 40 gives 28, 60 gives 42. Callers paint it first, so that everything stands on
  // it.
  for (const t of [0.05, 0.28, 0.5, 0.72, 0.95]) {
    const [x, y] = onLine(t);
    page.shadow(x, y + 8, 96, depth * 0.7, 0.16);
  }
};

/** Anything from the armoury, its foot on the ground at (x, y). */
function standing(page: Painting, [x, y]: Pt, scale: number, lean: number, paint: Part): void {
  page.within([0, 0], [x, y], scale, () => {
    // The turn comes before the shift, so the piece tilts about its foot and not about its middle.
    // The shift brings y = 216 of the weapon's own drawing onto the ground point. At scale 0.47 a
    // tip at -508 then ends (508 + 216) * 0.47, about 340 units, from the foot.
    page.turn(lean);
    page.g.translate(0, -216);
    paint();
  });
}

/**
 * Draws upright around x = 0, with the tip at -508 and the shaft down to 206. `standing` counts on
 * these measures to put the foot on the ground.
 */
type Weapon = (page: Painting) => void;
const spear: Weapon = (page) => {
  shaft(page, -370, 206, { foot: metals.iron, width: 26 });
  spearHead(page, { tip: -508, length: 138, half: 42, metal: metals.iron });
  tassel(page, 0, -326, 74, 30, C.cinnabar);
};
const halberd: Weapon = (page) => {
  shaft(page, -370, 206, { hex: dark, foot: metals.bronze, width: 26 });
  spearHead(page, { tip: -508, length: 128, half: 32, metal: metals.bronze });
  beak(page, -352, 142, metals.bronze, { neck: 80, tang: 40 });
};
const moonHalberd: Weapon = (page) => {
  shaft(page, -370, 206, { hex: mix(C.wood, C.cinnabar, 0.4), foot: metals.iron, width: 26 });
  spearHead(page, { tip: -508, length: 134, half: 36, metal: metals.steel });
  crescent(page, -330, 1, 92, 66, metals.steel);
};
/**
 * Spears alternate with the heavier arms, so no two neighbours in a rack or cart are alike. Both
 * users pick indexes 0 to 5.
 */
const arms: readonly Weapon[] = [spear, halberd, spear, moonHalberd, spear, halberd, spear];

/** Two trestles and the bars between them. */
function trestles(page: Painting, height: number, bars: number[], paint?: Part): void {
  // The far trestle comes first and complete. Of the near one only the back leg is painted here;
  // its front leg waits until the end, so that whatever `paint` adds stands between the two.
  for (const t of [0.97, 0.03]) {
    beam(page, onLine(t, 0, -26), onLine(t, height), 17, dark, 6);
    if (t > 0.5) beam(page, onLine(t, 0, 30), onLine(t, height + 12), 19, oak, 6);
  }
  for (const up of bars) beam(page, onLine(-0.06, up), onLine(1.06, up), 17, oak, 6);
  paint?.();
  beam(page, onLine(0.03, 0, 30), onLine(0.03, height + 12), 19, oak, 6);
}

/** Spears and halberds leaning in a rack. */
export function weaponRack(page: Painting): void {
  lineShadow(page);
  trestles(page, 150, [140], () => {
    // From far to near, so a closer weapon covers the one behind it. `t` goes from 0.88 down to
    // 0.12, and the lean cycles through 0.04, 0.01 and -0.02 to keep the row from looking stiff.
    for (let i = 5; i >= 0; i--) {
      const t = 0.12 + (i / 5) * 0.76;
      standing(page, onLine(t, 0, 14), 0.47, 0.04 - (i % 3) * 0.03, () => arms[i](page));
    }
    // This bar crosses in front of the shafts and holds them in. It belongs inside the callback,
    // because the near front leg still has to cover it.
    beam(page, onLine(0, 96, 14), onLine(1, 96, 14), 15, oak, 6);
  });
}

const shieldColours = [C.cinnabar, mix(C.azurite, C.soot, 0.2), C.lacquer];
/**
 * Painted around (0, 0), so the caller places it by its centre and not by a foot. The boss goes on
 * last, over face and ornament.
 */
function towerShield(page: Painting, hex: string): void {
  face(page, shapes.tower, { ...leather(hex, { wear: 0.4 }), gloss: 0.3 });
  rim(page, shapes.tower, 26, metals.darkBronze.body());
  whirl(page, 0, 0, 46, 104, 5, C.ochre, 17);
  boss(page, 36, metals.bronze);
}
function roundShield(page: Painting, hex: string): void {
  const shape = shapes.round(150);
  face(page, shape, leather(hex, { wear: 0.5 }));
  rim(page, shape, 28, metals.bronze.body());
  whirl(page, 0, 0, 52, 108, 5, C.ochre, 17);
  boss(page, 40, metals.bronze);
}

/** Round shields hung on a rail. */
export function shieldRack(page: Painting): void {
  lineShadow(page);
  // The bars at 176 and 60 are painted before the callback, so the shields, centred 108 up and a
  // step nearer the viewer, hang in front of them.
  trestles(page, 180, [176, 60], () => {
    for (const [i, t] of [0.84, 0.5, 0.16].entries())
      page.within([0, 0], onLine(t, 108, 20), 0.42, () => roundShield(page, shieldColours[i]));
  });
}

/** Tower shields planted in a row, spears behind them. */
export function shieldWall(page: Painting): void {
  lineShadow(page);
  // The spears stand 26 behind the line and are all painted before the first shield, so the
  // shields hide their lower parts. Even ones lean one way, odd ones the other.
  for (let i = 4; i >= 0; i--) standing(page, onLine(0.06 + i * 0.22, 0, -26), 0.46, (i % 2 ? 1 : -1) * 0.05, () => spear(page));
  for (let i = 3; i >= 0; i--)
    page.within([0, 0], onLine(0.08 + i * 0.28, 78, 16), 0.4, () => {
      // Tilt and colour both change with each shield. The remainder by 2 uses the first two
      // colours and leaves the third to the round shields.
      page.turn((i % 2 ? 1 : -1) * 0.03);
      towerShield(page, shieldColours[(i + 1) % 2]);
    });
}

/** A trunk stuck full of sharpened stakes. */
export function chevalDeFrise(page: Painting): void {
  lineShadow(page, 60);
  // `side` 1 has its foot nearer the viewer and its tip beyond the line; -1 is the reverse.
  // Halfway along, a stake is 98 up and 6 off the line, which is where the trunk passes, so both
  // kinds seem to go through it.
  const stake = (t: number, side: 1 | -1): void => {
    const [foot, tip] = [onLine(t, 0, side * 62), onLine(t + 0.02, 196, -side * 74)];
    const way = line(foot, tip);
    page.form(
      band(way, [25, 25, 23]),
      wood(side > 0 ? oak : dark, { line: 6, dir: Math.atan2(tip[1] - foot[1], tip[0] - foot[0]) }),
    );
    const { x, y, dir } = along(way, 1);
    // Turns a distance along the stake and one across it into a page point, measured from the tip.
    // The pale point thus follows any slant: it starts 6 back, inside the shaft, and ends 38
    // beyond it.
    const at = (u: number, v: number): Pt => [
      x + Math.cos(dir) * u - Math.sin(dir) * v,
      y + Math.sin(dir) * u + Math.cos(dir) * v,
      1,
    ];
    page.form(curve([at(-6, -12), at(38, 0), at(-6, 12)]), wood('#c19a66', { line: 5, bulge: 0.7 }));
  };
  const places = [0.9, 0.7, 0.5, 0.3, 0.1];
  // These are painted before the trunk, which then covers their middles. The other set follows
  // after the trunk and lies over it.
  for (const t of places) stake(t, -1);
  page.form(
    band(line(onLine(-0.12, 92), onLine(0.5, 96), onLine(1.1, 92)), [46, 44, 40]),
    wood('#6b4a31', { line: 8, dir: -0.36 }),
  );
  // The same point as the near end of the trunk, so the oval of pale wood and its inner ring read
  // as the sawn end.
  const [x, y] = onLine(-0.12, 92);
  page.form(oval(x, y, 15, 23), wood('#b98f5e', { line: 6 }));
  page.ink(oval(x, y, 7, 12), 3, { alpha: 0.6 });
  for (const t of places) {
    stake(t + 0.03, 1);
    // Two cords beside each front stake run from 120 down to 68, a little more than the trunk's
    // thickness, so they seem to wrap round it.
    for (const d of [-0.02, 0.012]) {
      const [from, to] = [onLine(t + 0.05 + d, 120), onLine(t + 0.04 + d, 68)];
      page.form(band(line(from, to), 9), cloth(C.hemp, { line: 3 }));
    }
  }
}

/** A cart that carries the arms of a file of men. */
export function weaponCart(page: Painting): void {
  lineShadow(page, 60);
  const wheel = (t: number, across: number, r: number): void => {
    // The radius doubles as the height of the hub, so the wheel touches the ground whatever its
    // size.
    const [x, y] = onLine(t, r, across);
    page.form(oval(x, y, r * 0.86, r), wood(oak, { line: 8 }));
    page.form(oval(x, y, r * 0.62, r * 0.74), masonry('#2d211c', { line: 5, bulge: 0 }));
    // Four bars through the centre make eight spokes. Their ends stop within the wooden ring, and
    // the iron hub painted afterwards hides the crossing.
    for (let i = 0; i < 4; i++) {
      const way = 0.3 + (i * Math.PI) / 4;
      const [dx, dy] = [Math.cos(way) * r * 0.7, Math.sin(way) * r * 0.82];
      beam(page, [x - dx, y - dy], [x + dx, y + dy], 9, oak, 4);
    }
    page.form(oval(x, y, r * 0.22, r * 0.26), metals.iron.body({ line: 5 }));
  };
  // The far wheel goes under everything else and is a little smaller, 56 against 62. The near one
  // is painted last, over the side board.
  wheel(0.56, -62, 56);
  const floor = [onLine(0, 74, -44), onLine(1, 74, -44), onLine(1, 74, 44), onLine(0, 74, 44)].map(([x, y]) => [x, y, 1]);
  // The draught pole reaches in to t = 0.1, and the floor painted next covers its inner end.
  beam(page, onLine(-0.34, 44, 0), onLine(0.1, 74, 0), 16, oak, 6);
  page.form(poly(floor), wood(oak, { line: 7, dir: -0.36, tone: 0.05 }));
  for (const t of [0.02, 0.98]) beam(page, onLine(t, 74, -40), onLine(t, 190, -40), 15, dark, 6);
  beam(page, onLine(-0.02, 182, -40), onLine(1.02, 182, -40), 15, oak, 6);
  // The feet rest at 78, just above the floor at 74. The near side board, which rises to 118,
  // comes later and hides them.
  for (let i = 5; i >= 0; i--)
    standing(page, onLine(0.12 + i * 0.152, 78, -10), 0.42, -0.03 + (i % 2) * 0.05, () => arms[(i + 1) % 6](page));
  const side = [onLine(0, 74, 44), onLine(1, 74, 44), onLine(1, 118, 44), onLine(0, 118, 44)].map(([x, y]) => [x, y, 1]);
  page.form(poly(side), wood('#6b4a31', { line: 7, dir: -0.36 }));
  for (const t of [0.25, 0.5, 0.75]) page.ink(line(onLine(t, 74, 44), onLine(t, 118, 44)), 4, { alpha: 0.7 });
  wheel(0.56, 60, 62);
}

/** A great drum on its stand, the skin towards the near right. */
export function warDrum(page: Painting): void {
  page.shadow(258, 462, 176, 34, 0.4);
  for (const x of [158, 346]) beam(page, [x, 404], [x + (x < 256 ? -30 : 30), 478], 24, dark, 7);
  beam(page, [112, 446], [404, 446], 20, oak, 7);
  const red = mix(C.cinnabar, C.lacquer, 0.2);
  const barrel = curve('128,150! 84,206 78,300 122,384! 190,420 280,428 352,404! 410,330 412,216 366,146! 300,104 196,104');
  page.form(barrel, leather(red, { line: 10, gloss: 0.4, wear: 0.4 }));
  const skin = oval(272, 262, 128, 138);
  // The bronze oval is 12 wider than the skin on all sides. With the skin painted over it, a ring
  // stays visible.
  page.form(oval(272, 262, 140, 150), metals.darkBronze.body({ line: 8 }));
  page.form(skin, leather('#d9c39a', { line: 7, wear: 0.2, bulge: 0.35, round: 40 }));
  page.glaze(oval(276, 274, 54, 56), 0, '#8a6a44', 0.4, 24);
  whirl(page, 272, 262, 74, 112, 6, mix(C.cinnabar, C.ink, 0.15), 11);
  // The 22 studs sit on an ellipse of 134 by 144, halfway between the skin's edge (128 by 138) and
  // the outer edge of the bronze (140 by 150).
  for (let i = 0; i < 22; i++) {
    const way = (i / 22) * 6.283;
    page.form(
      oval(272 + Math.cos(way) * 134, 262 + Math.sin(way) * 144, 6.5),
      metals.bronze.body({ line: 3, patina: 0.1, tone: 0.08 }),
    );
  }
  beastMask(page, 110, 268, 0.44, metals.bronze);
  // Painted after the barrel, so these posts clasp it from the front, while the splayed feet and
  // the cross beam stay behind.
  for (const x of [146, 398]) beam(page, [x, 446], [x, 372], 24, oak, 7);
  for (const [from, to] of [
    [
      [70, 470],
      [166, 414],
    ],
    [
      [92, 486],
      [190, 436],
    ],
  ]) {
    // The beater's head sits slightly past the `to` end and is painted after its stick, covering
    // the tip.
    beam(page, from, to, 11, '#a67c4e', 4.5);
    page.form(oval(to[0] + 6, to[1] - 4, 15, 13), cloth(C.cinnabar, { line: 5 }));
  }
}

/**
 * Indexed by layer, from the dark outer flame to the pale core.
 */
const blaze = [
  ramp('#b0401f', '#6f2416', '#de7a2c'),
  ramp('#dd8a2e', '#b0501f', '#f3c25c'),
  ramp('#f4d483', '#e09a3a', '#fff3cf'),
];

/** Flames above a basket, each frame another; `size` 1 fills the page. */
function flames(page: Painting, frame: number, size: number): void {
  // A quarter turn per frame: `sway` goes 0, 1, 0, -1 and `turn` goes 1, 0, -1, 0. A fifth frame
  // would equal the first, so the loop closes without a jump.
  const sway = Math.sin((frame / 4) * Math.PI * 2);
  const turn = Math.cos((frame / 4) * Math.PI * 2);
  // Width and height grow with `size`, but `x`, `foot` and `lean` are taken as given, so callers
  // scale the sideways offset themselves. The outer layer alone gets an outline.
  const tongue = (x: number, foot: number, wide: number, tall: number, lean: number, layer: number): void => {
    const [w, h] = [wide * size, tall * size];
    const shape = curve([
      [x - w * 0.8, foot - h * 0.04, 1],
      [x - w, foot - h * 0.3],
      [x - w * 0.42 + lean * 0.3, foot - h * 0.62],
      [x + lean, foot - h, 1],
      [x + w * 0.3 + lean * 0.4, foot - h * 0.66],
      [x + w, foot - h * 0.34],
      [x + w * 0.8, foot - h * 0.04, 1],
      [x, foot + h * 0.06],
    ]);
    page.form(shape, { ramp: blaze[layer], bulge: 0.3, line: layer ? 0 : 6, ink: '#5a1d12', ragged: 0.3, tone: 0.04 });
  };
  // The two side flames move against each other: in frame 1 they are 172 and 112 high, in frame 3
  // 104 and 180, before scaling. Darker layers go first, so the brighter ones lie inside them.
  tongue(256 + 62 * size, 262, 42, 138 + 34 * sway, 18 * turn + 8, 0);
  tongue(256 - 62 * size, 262, 42, 146 - 34 * sway, 14 * turn - 10, 0);
  tongue(256, 266, 74, 214 + 18 * turn, 26 * sway, 0);
  tongue(256 + 46 * size, 262, 26, 92 + 26 * sway, 14 * turn + 4, 1);
  tongue(256 - 44 * size, 262, 26, 96 - 26 * sway, 10 * turn - 6, 1);
  tongue(256, 266, 48, 148 + 14 * turn, 20 * sway, 1);
  tongue(256 + 4 * turn, 266, 28, 92 + 14 * sway, 12 * sway, 2);
  for (let i = 0; i < 3; i++) {
    // The sparks are a third of a climb apart, and the remainder sends one that has reached the
    // top back to the bottom. The first stands at 0, 0.25, 0.5 and 0.75 in the four frames,
    // shrinking as it rises.
    const rise = (frame / 4 + i / 3) % 1;
    const spark = oval(256 + (i - 1) * 56 * size + sway * 16, 170 - rise * 140 * size, 5 - rise * 3);
    page.form(spark, { ramp: blaze[1], line: 0, tone: 0.1 });
  }
}

/** A bronze basket of coals on three legs. */
function fireBasket(page: Painting, frame: number, size: number): void {
  page.shadow(256, 474, 128, 24, 0.4);
  const bronze = metals.darkBronze;
  // The third leg, at the back: it comes first, so that the bowl covers its upper end. The other
  // two are painted last, in front.
  page.form(band(line([256, 330], [256, 430], [250, 462]), [20, 16, 18]), bronze.body({ line: 7, tone: -0.12 }));
  page.form(oval(256, 252, 108, 40), masonry('#2a1a16', { line: 6 }));
  flames(page, frame, size);
  for (let i = 0; i < 9; i++) {
    const x = 176 + i * 20;
    const coal = cloud(`coal ${i}`, x, 262 + Math.sin((i / 8) * Math.PI) * 10, 15, 12, 4, 0.14);
    // Every third coal glows, and the glow moves with the frame: coals 0, 3 and 6 in frame 0, then
    // 2, 5 and 8 in frame 1. The bowl and its rim follow, hiding the lower halves.
    page.form(coal, { ramp: (i + frame) % 3 ? ramp('#3a2521') : blaze[0], bulge: 0.9, line: 4 });
  }
  const bowl = curve('146,256! 158,312 200,352 256,360 312,352 354,312 366,256! 330,282 256,292 182,282');
  page.form(bowl, bronze.body({ line: 8 }));
  page.form(band(line('142,252 190,278 256,288 322,278 370,252'), [15, 17, 15]), metals.bronze.body({ line: 6 }));
  beastMask(page, 256, 322, 0.4, metals.bronze);
  for (const side of [-1, 1]) {
    const leg = line([256 + side * 74, 330], [256 + side * 94, 410], [256 + side * 112, 482]);
    page.form(band(leg, [24, 17, 22]), bronze.body({ line: 7 }));
  }
}
export const brazier = (page: Painting): void => fireBasket(page, 0, 0.8);

/** The four frames of an animation in one picture, left to right and then down. */
export const frames =
  (paint: (page: Painting, frame: number) => void) =>
  (page: Painting): void => {
    for (let frame = 0; frame < 4; frame++) {
      // The remainder picks the column and the shift picks the row. On a 512 page the corners are
      // (0, 0), (256, 0), (0, 256) and (256, 256).
      const corner: Pt = [((frame % 2) * page.w) / 2, ((frame >> 1) * page.h) / 2];
      // Each frame is painted as a full 512 page at half size. The clip keeps shadows and flames
      // from spilling into the neighbouring frame.
      page.within([0, 0], corner, 0.5, () => page.inside(poly([0, 0], [512, 0], [512, 512], [0, 512]), () => paint(page, frame)));
    }
  };
export const burningBrazier = frames((page, frame) => fireBasket(page, frame, 1));

/**
 * Measures are in page units. Phases 0 and 1 give the same outline, so steps of a quarter make a
 * closed loop.
 */
interface Flag {
  /** The upper corner at the pole, length and height. */
  at: Pt;
  long: number;
  tall: number;
  hex: string;
  /** How far the wave has run along the cloth, 0 to 1. */
  phase?: number;
  tails?: boolean;
}

/** A cloth in the wind, fixed to a pole at its left. */
function flag(page: Painting, { at: [x0, y0], long, tall, hex, phase = 0, tails = false }: Flag): void {
  // `t` runs from the pole to the free end and `down` from the upper to the lower edge. The swing
  // is multiplied by `t`, so the cloth stays still at the pole and moves up to 13 % of its height
  // at the free end, where it also sags by a tenth.
  const wave = (t: number, down: number): Pt => {
    const swing = Math.sin((t * 1.25 - phase + down * 0.08) * Math.PI * 2) * t * tall * 0.13;
    return [x0 + t * long * (1 - 0.05 * Math.cos((t - phase) * 6.283)), y0 + down * tall + swing + t * tall * 0.1];
  };
  const edge = (down: number, back = false): Pt[] => {
    const points = Array.from({ length: 9 }, (_, i) => wave(i / 8, down));
    return back ? points.reverse() : points;
  };
  // The lower edge is reversed so that the outline runs round the cloth instead of crossing
  // itself.
  const [upper, lower] = [edge(0), edge(1, true)];
  // Marks the four ends as corners; the points between them stay smooth.
  for (const row of [upper, lower]) for (const i of [0, 8]) row[i] = [...row[i], 1];
  // One point set back to 0.74 of the length, between the end of the upper edge and the start of
  // the lower, cuts the swallowtail. Without tails the list is empty and the end stays whole.
  const notch: Pt[] = tails ? [[...wave(0.74, 0.5), 1]] : [];
  const shape = curve([...upper, ...notch, ...lower]);
  const folds = [0.2, 0.45, 0.7, 0.92].map((t, i) =>
    ridge(
      (i % 2 ? -1 : 1) * 11,
      12,
      wave(t + phase * 0.12, 0.02),
      wave(t + phase * 0.12 + 0.03, 0.5),
      wave(t + phase * 0.12, 0.98),
    ),
  );
  page.form(shape, cloth(hex, { line: 8, relief: folds, round: 40 }));
  page.inside(shape, () => {
    // The stripes come from the same wave as the outline, so they bend with the cloth.
    for (const down of [0.1, 0.9]) page.ink(line(...edge(down)), 11, { hex: C.ochre, alpha: 0.9, head: 0.9, tail: 0.9 });
    const [x, y] = wave(0.4, 0.5);
    for (const r of [tall * 0.21, tall * 0.09])
      page.ink(oval(x, y, r * 0.92, r), tall * 0.055, { hex: C.ochre, alpha: 0.9, head: 1, tail: 1 });
  });
}

const pole = (page: Painting, x: number, top: number, foot: number, thick = 16): void => {
  page.form(
    band(line([x, foot], [x + 2, (top + foot) / 2], [x, top]), [thick, thick * 0.94, thick * 0.8]),
    wood(oak, { line: 6, dir: 1.57 }),
  );
};
const poleHead = (page: Painting, x: number, top: number): void => {
  // The blade ends at its own y = 0, which lands on the top of the pole; at this scale it rises
  // about 40 units above it. Paint it after the pole.
  page.within([0, 0], [x, top], 0.42, () => {
    spearHead(page, { tip: -96, length: 96, half: 34, metal: metals.bronze });
    tassel(page, 0, 28, 80, 30, mix(C.cinnabar, C.ink, 0.2));
  });
};

/** A tall banner in a heavy stone foot. */
function banner(page: Painting, phase: number): void {
  page.shadow(150, 476, 100, 22, 0.4);
  // The cloth comes before the pole, so the pole hides its fixed edge. The straps then go round
  // both, and the stone foot covers the pole's lower end.
  flag(page, { at: [150, 74], long: 322, tall: 206, hex: C.cinnabar, phase, tails: true });
  pole(page, 150, 54, 470, 18);
  poleHead(page, 150, 56);
  for (const y of [86, 172, 262]) page.form(band(line([137, y], [163, y + 3]), 11), leather(C.leather, { line: 4 }));
  page.form(curve('92,470! 104,440 130,430! 170,430! 196,440 208,470! 150,488'), masonry('#857c70', { line: 7, bulge: 0.9 }));
}
export const standingBanner = (page: Painting): void => banner(page, 0);
export const wavingBanner = frames((page, frame) => banner(page, frame / 4));

/** A small flag of the guard, weighted with a stone. */
export function guardFlag(page: Painting): void {
  page.shadow(154, 476, 90, 20, 0.4);
  flag(page, { at: [154, 92], long: 262, tall: 168, hex: mix(C.azurite, C.soot, 0.15), phase: 0.3 });
  pole(page, 154, 66, 472, 17);
  poleHead(page, 154, 68);
  // Painted after the pole, so that the stones heap over its foot.
  for (const [x, y, r] of [
    [124, 464, 24],
    [186, 468, 22],
    [154, 480, 20],
  ])
    page.form(cloud(`weight ${x}`, x, y, r * 1.2, r * 0.8, 4, 0.1), masonry('#857c70', { line: 6, bulge: 0.9 }));
}

/** A flag among spears, bound together at a post. */
export function flagAndSpears(page: Painting): void {
  page.shadow(184, 476, 120, 22, 0.4);
  flag(page, { at: [196, 66], long: 262, tall: 158, hex: C.cinnabar, phase: 0.55, tails: true });
  for (const [x, lean] of [
    [150, -0.13],
    [228, 0.1],
  ])
    standing(page, [x, 470], 0.46, lean, () => spear(page));
  pole(page, 194, 44, 476, 17);
  poleHead(page, 194, 46);
  standing(page, [178, 476], 0.44, -0.03, () => halberd(page));
  // Both cords come last and reach from 132 to 244, wide enough to gather the spears, the pole and
  // the halberd.
  for (const y of [318, 334]) page.form(band(line([132, y + 3], [186, y + 9], [244, y]), 13), cloth(C.hemp, { line: 4.5 }));
}

/** Crossed stakes over a bank of sandbags. */
export function barricade(page: Painting): void {
  page.shadow(256, 366, 206, 34, 0.4);
  const sack = (x: number, y: number): void => {
    const bag = curve([
      [x - 58, y + 4],
      [x - 46, y - 24],
      [x, y - 29],
      [x + 48, y - 23],
      [x + 58, y + 5],
      [x + 42, y + 25],
      [x - 2, y + 28],
      [x - 44, y + 24],
    ]);
    page.form(bag, cloth('#a38c64', { line: 7, tone: (page.rnd() - 0.5) * 0.08 }));
    page.ink(line([x + 38, y - 18], [x + 44, y], [x + 38, y + 18]), 4, { alpha: 0.7 });
  };
  const stake = (foot: Pt, tip: Pt): void => {
    beam(page, foot, tip, 25, oak, 7);
    // A unit vector from foot to tip. The two must differ, or the division by a length of zero
    // would spoil the point.
    const [dx, dy] = [tip[0] - foot[0], tip[1] - foot[1]].map((way) => way / Math.hypot(tip[0] - foot[0], tip[1] - foot[1]));
    const at = (u: number, v: number): Pt => [tip[0] + dx * u - dy * v, tip[1] + dy * u + dx * v, 1];
    page.form(curve([at(-6, -12), at(40, 0), at(-6, 12)]), wood('#c19a66', { line: 5 }));
  };
  // Stakes and sacks alternate in four passes: stakes leaning left, the rear sacks, stakes leaning
  // right, the front sacks. Each row of sacks buries the feet of the stakes before it.
  for (const x of [110, 240, 370]) stake([x + 70, 352], [x - 30, 150]);
  for (const x of [90, 208, 326, 432]) sack(x, 318);
  for (const x of [150, 268, 386]) stake([x - 60, 366], [x + 34, 160]);
  for (const x of [66, 180, 296, 410]) sack(x, 352);
}

/** A long stage of timber from which the garrison is mustered, twice as long as high. */
export function musterStage(page: Painting): void {
  const { w, h } = page;
  // Everything is measured from the page, so the stage scales with it. At 1024 by 512 the rise is
  // about 87, and the deck's front edge lies near y = 343.
  const [left, right, back, front, rise] = [16, w - 16, h * 0.55, h * 0.84, h * 0.17];
  page.shadow(w / 2, front + 8, w * 0.48, 18, 0.42);
  const deck = poly([left + 14, back - rise], [right - 14, back - rise], [right, front - rise], [left, front - rise]);
  const flagAt = (x: number, hex: string, phase: number) =>
    page.within([0, 0], [x, back - rise + 4], 0.3, () => {
      // Brings the pole's foot, y = 300 in its own drawing, onto the given point. That point lies
      // 4 below the deck's back edge, and the deck is painted later, so it hides the foot.
      page.g.translate(0, -300);
      flag(page, { at: [0, 30], long: 190, tall: 124, hex, phase });
      pole(page, 0, 10, 300, 18);
      poleHead(page, 0, 12);
    });
  flagAt(w * 0.1, C.cinnabar, 0.2);
  flagAt(w * 0.86, C.cinnabar, 0.6);
  page.form(deck, wood('#8a6846', { line: 4, dir: 0, bulge: 0.1 }));
  page.inside(deck, () => {
    // Starts and ends 20 outside the deck and lets the clip trim the rest. Each joint keeps its
    // share of the width on the shorter back edge, so the boards draw together with distance.
    for (let x = left - 20; x < right + 20; x += 17) {
      const [top, low] = [lerp(left + 14, right - 14, (x - left) / (right - left)), x];
      page.ink(line([top, back - rise], [low, front - rise]), 2, { alpha: 0.55, head: 0.8, tail: 0.8 });
    }
  });
  const skirt = poly([left, front - rise], [right, front - rise], [right, front], [left, front]);
  page.form(skirt, wood(dark, { line: 4, dir: 0 }));
  page.ink(line([left, front - rise * 0.48], [w / 2, front - rise * 0.5], [right, front - rise * 0.48]), 2.4, { alpha: 0.8 });
  for (let i = 0; i <= 8; i++)
    beam(page, [lerp(left + 5, right - 5, i / 8), front - rise - 2], [lerp(left + 5, right - 5, i / 8), front + 3], 9, oak, 3);
  beam(page, [left - 4, front - rise], [right + 4, front - rise], 8, oak, 3);
  // Three treads from the top down, at 0.74, 0.49 and 0.24 of the rise, each a little wider than
  // the one above, as if nearer the viewer.
  for (let i = 2; i >= 0; i--) {
    const [y, deep] = [front - rise * (0.24 + i * 0.25), 9];
    const [x0, x1] = [w * 0.42 - 2 * (3 - i), w * 0.58 + 2 * (3 - i)];
    page.form(
      poly([x0, y + (2 - i) * 5], [x1, y + (2 - i) * 5], [x1 + 2, y + (2 - i) * 5 + deep], [x0 - 2, y + (2 - i) * 5 + deep]),
      wood('#94704c', { line: 3, dir: 0 }),
    );
  }
  page.within([0, 0], [w * 0.27, front - rise - 16], 0.2, () => {
    // The drum's own point (256, 400) lands on the given spot. Its feet reach 478, so they end
    // (478 - 400) * 0.2, about 16, lower, which is the front edge of the deck.
    page.g.translate(-256, -400);
    warDrum(page);
  });
  page.within([0, 0], [w * 0.7, front - rise - 12], 0.2, () => {
    page.g.translate(-256, -440);
    brazier(page);
  });
}
