/*
 * Paints ground cover, one picture to a page: grass, weeds, stones, soil, ruts, dead wood and
 * snow. Plants seen from the side rise from roots low on the page, often through tuft, which fans
 * out blades from the outside in. Ground seen from above spreads about (256, 256), often through
 * stretch, which picks places and hands each stroke a strength that falls towards the rim. The
 * page is all they share, as canvas and as source of chance. Later strokes cover earlier ones, so
 * the order of calls is the order of depth.
 */
import { C, NOISE, band, clamp, curve, line, mix, ramp, stone, tex, wood, type Painting, type Pt, type Shape } from '../kit';
import { cloud, snow, snowLoad } from './growth';

/*
 * Small things on the ground. They carry its grain, but no ink: ink belongs to what can be met or climbed. Most are shown 30 to 60
 * pixels wide, so every stroke is broad.
 */

interface Tuft {
  x: number;
  y: number;
  blades: number;
  /**
   * Height of an upright blade before chance scales it by 0.75 to 1.15. At fan 1 a blade keeps 58
   * percent of it, so 300 becomes 174.
   */
  tall: number;
  spread: number;
  width: number;
  /**
   * Dark to light: outer blades take from the front of the list, inner ones from its end. tuft
   * adds chance to the index and caps it: with 17 blades and four colours the last one reaches
   * 3.76 plus up to 0.9, which would overrun the list.
   */
  colours: string[];
  /** How far the tips hang over. */
  droop?: number;
}

/** Blades from one root, the outer ones lower: seen from the side. */
function tuft(page: Painting, { x, y, blades, tall, spread, width, colours, droop = 0.25 }: Tuft): void {
  // Sides run evenly from -1 to 1 and are then sorted by distance from the middle, so that inner
  // blades are painted last and cover the outer ones. It takes at least two blades: a single one
  // would divide 0 by 0.
  const order = Array.from({ length: blades }, (_, i) => (i / (blades - 1)) * 2 - 1).sort((a, b) => Math.abs(b) - Math.abs(a));
  for (const [i, side] of order.entries()) {
    const fan = side + (page.rnd() - 0.5) * 0.3;
    const height = tall * (1 - Math.abs(fan) * 0.42) * (0.75 + page.rnd() * 0.4);
    // At fan 1 and droop 0.25 the tip ends at 0.75 of the height, still above the middle point at
    // 0.66. A droop beyond 0.34 would make the outermost blades bend back down.
    const tip = [x + fan * spread, y - height + Math.abs(fan) * droop * height];
    const way = line([x + fan * spread * 0.14, y], [x + fan * spread * 0.5, y - height * 0.66], tip);
    // the further in, the lighter
    const hex = colours[Math.min(colours.length - 1, Math.floor((i / blades) * colours.length + page.rnd() * 0.9))];
    page.ink(way, width * (0.8 + page.rnd() * 0.4), { hex, alpha: 1, head: 0.7, tail: 0.04, rough: 0 });
  }
}

const straw = ['#5f5f34', '#7c7843', '#98905a', '#a89e68'];
const weeds = ['#33492a', '#48603a', '#5f7544', '#768450'];
const rootShade = (page: Painting, rx: number, y = 440): Painting => page.shadow(256, y, rx, 22, 0.26);

export function dryGrass(page: Painting): void {
  rootShade(page, 120);
  tuft(page, { x: 170, y: 430, blades: 9, tall: 190, spread: 120, width: 15, colours: straw });
  tuft(page, { x: 366, y: 436, blades: 7, tall: 150, spread: 90, width: 15, colours: straw });
  // The tallest tuft comes last and stands lowest on the page, so it is in front of the two at its
  // sides.
  tuft(page, { x: 274, y: 444, blades: 17, tall: 300, spread: 170, width: 17, colours: straw });
}

export function tallDryGrass(page: Painting): void {
  rootShade(page, 150);
  tuft(page, { x: 140, y: 430, blades: 7, tall: 210, spread: 110, width: 18, colours: straw });
  tuft(page, { x: 360, y: 434, blades: 7, tall: 240, spread: 120, width: 18, colours: straw });
  tuft(page, { x: 250, y: 446, blades: 10, tall: 330, spread: 130, width: 20, colours: straw, droop: 0.1 });
  // Short thick strokes at fixed places, up among the ends of the blades. They follow the tufts so
  // that no blade crosses them.
  for (const [x, y] of [
    [232, 126],
    [296, 150],
    [190, 176],
  ])
    page.ink(line([x, y + 46], [x + 4, y + 18], [x + 14, y - 8]), 26, { hex: '#8c7748', alpha: 1, head: 0.4, tail: 0.2 });
}

/** Broad leaves close to the ground. */
export function lowWeeds(page: Painting): void {
  rootShade(page, 170, 420);
  for (const [x, y, size] of [
    [150, 400, 0.8],
    [372, 404, 0.9],
    [258, 426, 1.2],
  ])
    for (const side of [-1, 0.95, -0.74, 0.66, -0.42, 0.36, -0.08]) {
      // The flatter a leaf leans, the lower its tip: at size 1 side -1 rises 60 and side -0.08
      // rises about 143. The sides are listed from the outside in, so upright leaves cover flat
      // ones.
      const [tipX, tipY] = [x + side * 130 * size, y - (150 - Math.abs(side) * 90) * size];
      const leaf = line([x, y], [(x + tipX) / 2, (y + tipY) / 2 - 26 * size], [tipX, tipY]);
      // The factor stays below 3 to keep the index inside the list: side -1 gives 1 and side -0.08
      // gives 1 + floor(2.67) = 3. The darkest green is left out.
      const hex = weeds[1 + Math.floor((1 - Math.abs(side)) * 2.9)];
      page.ink(leaf, 32 * size, { hex, alpha: 1, head: 0.25, tail: 0.08, rough: 0.1 });
      // A narrow pale stroke on the same path as the leaf makes its midrib.
      page.ink(leaf, 7 * size, { hex: '#8d9a62', alpha: 0.6, head: 0.3, tail: 0.05 });
    }
}

/** Cut stalks in short rows. */
export function stubble(page: Painting): void {
  page.shadow(256, 408, 190, 30, 0.16);
  for (let i = 0; i < 22; i++) {
    // Neighbours fall into different rows, 30 apart. The row also picks the colour, lighter
    // towards the front: row 2 plus the chance step gives 3, the last entry of straw, so a fourth
    // row would need a longer list.
    const row = i % 3;
    const x = 70 + (i / 21) * 370 + (page.rnd() - 0.5) * 30;
    const y = 372 + row * 30 + (page.rnd() - 0.5) * 10;
    const tall = 80 + page.rnd() * 70;
    const lean = (page.rnd() - 0.5) * 44;
    const hex = straw[row + (page.rnd() < 0.4 ? 1 : 0)];
    page.ink(line([x, y], [x + lean * 0.5, y - tall * 0.6], [x + lean, y - tall]), 17, {
      hex,
      alpha: 1,
      head: 0.8,
      tail: 0.5,
      rough: 0,
    });
  }
}

/** Strokes that thin out towards the rim of a stretch of ground: it has no edge. */
function stretch(
  page: Painting,
  area: { rx: number; ry: number; turn?: number },
  count: number,
  stroke: (x: number, y: number, depth: number) => void,
): void {
  // count is the number of tries, not of strokes: places whose depth comes out at 0.04 or less are
  // dropped.
  const { rx, ry, turn = 0 } = area;
  const shift = page.rnd() * 400;
  for (let i = 0; i < count; i++) {
    // The square root spreads the places evenly over the ellipse; a plain random reach would crowd
    // them in the middle.
    const [angle, reach] = [page.rnd() * 6.283, Math.sqrt(page.rnd())];
    const [u, v] = [Math.cos(angle) * reach * rx, Math.sin(angle) * reach * ry];
    const x = 256 + u * Math.cos(turn) - v * Math.sin(turn);
    const y = 256 + u * Math.sin(turn) + v * Math.cos(turn);
    // Noise is added to the fall-off, so the rim is ragged rather than a clean ellipse, and the
    // random shift gives each call another piece of it. Without noise, a reach of 0.5 leaves a
    // depth of 0.5, which times 2.2 is already 1.1 before clamping: the fading stays near the rim.
    const depth = 1 - reach + tex(NOISE.soft, x * 1.4 + shift, y * 1.4) * 0.55;
    if (depth > 0.04) stroke(x, y, clamp(depth * 2.2));
  }
}

/** Ground itself, in clouds: soft at its rim. */
function soil(page: Painting, rx: number, ry: number, turn: number, colours: string[], strength = 0.34): void {
  stretch(page, { rx, ry, turn }, 420, (x, y, depth) => {
    const hex = colours[Math.floor(page.rnd() * colours.length)];
    const length = 60 + page.rnd() * 60;
    // Strokes keep within 0.45 radians of the turn, so the grain of the soil runs along the length
    // of a slanted band. The weak alpha builds up where they overlap.
    const way = turn + (page.rnd() - 0.5) * 0.9;
    const [dx, dy] = [(Math.cos(way) * length) / 2, (Math.sin(way) * length) / 2];
    page.ink(line([x - dx, y - dy], [x, y + (page.rnd() - 0.5) * 14], [x + dx, y + dy]), 34, {
      hex,
      alpha: strength * depth,
      head: 0.2,
    });
  });
}

export function trampledPatch(page: Painting): void {
  soil(page, 236, 200, 0.1, ['#7a6544', '#8d7850', '#665337']);
  // The marks get a smaller ellipse than the soil, which keeps them off its faded rim.
  stretch(page, { rx: 200, ry: 170 }, 34, (x, y, depth) => {
    page.ink(
      curve(
        [
          [x - 17, y],
          [x, y - 10],
          [x + 18, y - 2],
          [x + 2, y + 8],
        ],
        false,
      ),
      22,
      { hex: '#4a3a28', alpha: 0.42 * depth, tail: 0.3 },
    );
  });
}

export function churnedEarth(page: Painting): void {
  soil(page, 240, 196, -0.1, ['#5b4731', '#73593c', '#47382a'], 0.4);
  stretch(page, { rx: 220, ry: 180 }, 110, (x, y, depth) => {
    const size = 16 + page.rnd() * 34;
    // Both lines of a clod share one sag, so they stay parallel. The dark one lies 8 to 11 lower
    // and is painted first, which makes the light one look raised.
    const sag = (page.rnd() - 0.5) * 16;
    const [shade, light] = [
      line([x - size, y + 9], [x, y + 11 + sag], [x + size, y + 8]),
      line([x - size, y], [x, y + sag], [x + size, y]),
    ];
    page.ink(shade, 17, { hex: '#33271d', alpha: 0.5 * depth, head: 0.1 });
    page.ink(light, 15, { hex: page.rnd() < 0.5 ? '#8a6f4c' : '#6f583c', alpha: 0.6 * depth, head: 0.1 });
  });
}

/** Clumps of grass from above: a fan of blades each. */
function grassCover(page: Painting, rx: number, ry: number, turn: number, count: number): void {
  soil(page, rx, ry, turn, ['#3f5b2b', '#587036', '#4a6630'], 0.3);
  stretch(page, { rx: rx * 0.94, ry: ry * 0.94, turn }, count, (x, y, depth) => {
    for (const fan of [-0.8, 0.7, -0.3, 0.25]) {
      // Blades shrink with depth as well as fading: 30 to 50 tall at the rim, 55 to 92 at full
      // depth.
      const tall = (50 + page.rnd() * 34) * (0.6 + depth * 0.5);
      const hex = [...weeds.slice(1), '#8b8e50'][Math.floor(page.rnd() * 4)];
      page.ink(line([x, y], [x + fan * 16, y - tall * 0.6], [x + fan * 42, y - tall]), 17, {
        hex,
        alpha: 0.5 + depth * 0.5,
        tail: 0.03,
        rough: 0,
      });
    }
  });
}
export const grassPatch = (page: Painting): void => grassCover(page, 226, 190, 0, 90);
export const grassBand = (page: Painting): void => grassCover(page, 244, 104, -0.3, 70);

/** A stone from above, half sunk. */
function pebble(page: Painting, x: number, y: number, size: number, fade = 1): void {
  const hex = mix(['#8b8272', '#a39781', '#77706a', '#96896f'][Math.floor(page.rnd() * 4)], C.earth, 0.12);
  const shape = cloud(`pebble ${x} ${y}`, x, y, size * (1 + page.rnd() * 0.3), size * 0.86, 4, 0.09);
  // The alpha is set between save and restore, so a faded stone does not fade whatever is painted
  // next.
  page.g.save();
  page.g.globalAlpha = fade;
  page.shadow(x + 2, y + size * 0.42, size * 1.2, size * 0.9, 0.42);
  page.form(shape, stone(hex, { line: 0, bulge: 1.1, speck: 0.1, rim: 0.3 }));
  page.g.restore();
}

export function pebbles(page: Painting): void {
  // The third number of each point is used here as the size of the stone.
  const lie: Pt[] = [
    [140, 190, 44],
    [236, 150, 26],
    [330, 226, 56],
    [214, 290, 34],
    [112, 322, 24],
    [402, 320, 30],
    [286, 372, 46],
    [176, 400, 24],
  ];
  for (const [x, y, size] of lie) pebble(page, x, y, size);
}

export function scatteredPebbles(page: Painting): void {
  const lie: Pt[] = [
    [250, 220, 62],
    [342, 262, 36],
    [168, 280, 40],
    [282, 322, 28],
    [130, 180, 22],
    [392, 180, 24],
  ];
  for (const [x, y, size] of lie) pebble(page, x, y, size);
}

export function gravelBand(page: Painting): void {
  soil(page, 244, 96, 0.24, ['#857a68', '#9c907a', '#6f6657'], 0.28);
  // Stones keep at least 0.3 of their strength, so the band thins out at its rim by having fewer
  // and fainter stones.
  stretch(page, { rx: 236, ry: 84, turn: 0.24 }, 90, (x, y, depth) => pebble(page, x, y, 9 + page.rnd() * 15, 0.3 + depth * 0.7));
}

/** Mud dried into plates: a crooked honeycomb that fades at its rim. */
export function dryCracks(page: Painting): void {
  soil(page, 220, 190, 0, ['#9c855c', '#84704c'], 0.24);
  const side = 62;
  // Moves a corner of the honeycomb by noise that depends on its place alone. Cells that share a
  // corner therefore move it alike and their cracks meet; a random number here would tear the net
  // apart.
  const corner = (x: number, y: number): Pt => {
    const wander = (shift: number) => tex(NOISE.rough, x * 1.7 + shift, y * 1.7) * 34;
    return [256 + x + wander(0), 256 + y + wander(200), 1];
  };
  for (let column = -3; column <= 3; column++)
    for (let row = -3; row <= 3; row++) {
      // Odd columns sit half a cell lower, as a honeycomb needs. The bit test also works left of
      // the middle: -3 & 1 is 1, where -3 % 2 would be -1.
      const [x, y] = [column * side * 1.5, (row + (column & 1) / 2) * side * 1.732];
      // Each cell draws just its three lower sides, since the upper ones belong to the cells
      // above. All six would paint the shared cracks twice.
      for (const turn of [0, 1, 2]) {
        const [a, b] = [turn, turn + 1].map((k) => corner(x + Math.cos(k * 1.0472) * side, y + Math.sin(k * 1.0472) * side));
        // Strength follows the distance of the first corner from the middle: 114 away gives 0.5 ×
        // 2.6 = 1.3 before clamping, and beyond about 221 the crack is skipped.
        const depth = clamp((1 - Math.hypot(a[0] - 256, a[1] - 256) / 228) * 2.6);
        if (depth < 0.08) continue;
        // The middle may bend at random, because it belongs to this one crack. The pale copy goes
        // 6 lower and first, as a lit lip under the dark gap.
        const middle = [(a[0] + b[0]) / 2 + (page.rnd() - 0.5) * 16, (a[1] + b[1]) / 2 + (page.rnd() - 0.5) * 16];
        const width = 9 + page.rnd() * 6;
        page.ink(line([a[0], a[1] + 6], [middle[0], middle[1] + 6], [b[0], b[1] + 6]), width, {
          hex: '#cdb98f',
          alpha: 0.5 * depth,
        });
        page.ink(line(a, middle, b), width, { hex: '#3a2c1f', alpha: 0.9 * depth, head: 0.8, tail: 0.6 });
      }
    }
}

/** Two ruts, rising at 57 degrees: the board lays them flat and turns them along its roads. */
export function wheelRuts(page: Painting): void {
  const way = (-57 * Math.PI) / 180;
  const [dx, dy] = [Math.cos(way), Math.sin(way)];
  // Turns a place along and across the road into a point on the page: 100 along and 0 across is
  // about (310, 172), up and to the right.
  const at = (along: number, across: number): Pt => [256 + dx * along - dy * across, 256 + dy * along + dx * across];
  for (const side of [-62, 62])
    for (let i = 0; i < 190; i++) {
      const place = (page.rnd() * 2 - 1) * 268;
      const depth = clamp((1 - Math.abs(place) / 268) * 2.4);
      // side also serves as the phase of the wave, so the two ruts do not sway in step.
      const wander = Math.sin(place / 60 + side) * 6;
      const offset = side + wander + (page.rnd() - 0.5) * 34;
      // What is left without side and wander is the random part, at most 17 either way. The inner
      // 12 become the dark rut and the rest, some 29 percent of the strokes, its pale banks.
      const isBank = Math.abs(offset - side - wander) > 12;
      const [hex, strength] = isBank ? ['#a08a62', 0.36] : ['#3b2d20', 0.44];
      const length = 36 + page.rnd() * 36;
      page.ink(line(at(place - length, offset), at(place, offset + 2), at(place + length, offset)), 15, {
        hex,
        alpha: strength * depth,
        head: 0.2,
      });
    }
}

export function deadBranch(page: Painting): void {
  const grey = '#7d6a52';
  // Needs one width for each point. The shadow is the same path moved down by 16 and painted
  // first. The side twigs start inside the width of the main stem, which is painted last and hides
  // their joints.
  const twig = (points: Pt[], widths: number[]): void => {
    const way = line(points);
    page.ink(line(points.map(([x, y]) => [x + 3, y + 16])), widths[0] * 1.1, { hex: '#17141c', alpha: 0.3, tail: 0.1 });
    page.form(band(way, widths), wood(grey, { line: 0, rim: 0.4 }));
  };
  twig(
    [
      [196, 262],
      [160, 190],
      [110, 160],
    ],
    [22, 15, 7],
  );
  twig(
    [
      [300, 250],
      [350, 320],
      [420, 342],
    ],
    [24, 16, 7],
  );
  twig(
    [
      [360, 232],
      [394, 180],
      [446, 160],
    ],
    [17, 12, 6],
  );
  twig(
    [
      [60, 296],
      [170, 262],
      [290, 252],
      [390, 222],
      [470, 228],
    ],
    [40, 36, 30, 20, 8],
  );
}

const blown = { ...snow, ramp: ramp('#dfe4e4', '#b3c3d1', '#fdf8ea') };
/** A low heap of blown snow: its back is light, its foot runs out into the ground. */
function heap(page: Painting, outline: Shape): void {
  page.form(outline, { ...blown, bulge: 0.8, round: 60, line: 0 });
  const { g } = page;
  // Erases rather than paints: nothing goes at 292, half at 322, all from 352 down. Whatever else
  // is already on the page below 292 is erased too, so a heap must come before anything that
  // should stay there.
  const fade = g.createLinearGradient(0, 292, 0, 352);
  fade.addColorStop(0, '#0000');
  fade.addColorStop(1, '#000');
  g.save();
  g.globalCompositeOperation = 'destination-out';
  g.fillStyle = fade;
  g.fillRect(0, 292, page.w, page.h);
  g.restore();
}
export function snowDrift(page: Painting): void {
  heap(page, curve('30,350! 104,290 190,232 270,222 352,262 424,314 490,352! 380,366 240,372 120,364'));
}
export function longSnowDrift(page: Painting): void {
  heap(page, curve('14,344! 90,300 150,286 214,252 300,270 356,244 424,290 500,348! 400,362 300,370 200,360 100,360'));
}

export function snowGrass(page: Painting): void {
  page.shadow(256, 440, 110, 18, 0.14);
  const stalks = ['#6d6448', '#8a7d58', '#a1946c'];
  tuft(page, { x: 200, y: 436, blades: 6, tall: 220, spread: 120, width: 20, colours: stalks });
  tuft(page, { x: 296, y: 440, blades: 8, tall: 300, spread: 140, width: 22, colours: stalks });
  // The snow follows the tufts so that it buries their roots, which stand at 436 and 440.
  page.form(curve('130,446! 180,416 250,420 310,410 390,446! 260,462'), { ...blown, line: 0 });
}

export function snowStump(page: Painting): void {
  page.shadow(256, 420, 170, 34, 0.24);
  page.form(
    curve('150,240! 142,330 112,416! 190,430 256,420 320,432 404,414! 366,330 362,240!'),
    wood('#6f543e', { line: 9, dir: 1.57 }),
  );
  for (const x of [190, 250, 312]) page.ink(line([x, 270], [x + 6, 340], [x - 8, 410]), 7, { alpha: 0.55, tail: 0.05 });
  snowLoad(page, '134,262 200,246 256,236 316,246 378,262', 84, 8);
  // Painted last, to cover the lower edge of the stump.
  page.form(curve('70,432! 130,410 200,424 260,412 330,426 400,408 450,434! 256,456'), { ...blown, line: 0 });
}

/** Earth and old grass where the snow has gone; a wet rim around it. */
function thaw(page: Painting, rx: number, ry: number, turn: number): void {
  // Wet rim, earth and growth lie in ever smaller ellipses, so each leaves a border of the one
  // before: for rx 226 they reach about 235, 194 and 158. The pale wash must come first or it
  // would veil the earth.
  soil(page, rx * 1.04, ry * 1.04, turn, ['#a9b4bb', '#b9c2c4'], 0.3);
  soil(page, rx * 0.86, ry * 0.86, turn, ['#8d8670', '#9a927a', '#7d7662'], 0.34);
  stretch(page, { rx: rx * 0.7, ry: ry * 0.7, turn }, 60, (x, y, depth) => {
    const lean = (page.rnd() - 0.5) * 60;
    const hex = ['#8d8560', '#6f7048', '#a39a74'][Math.floor(page.rnd() * 3)];
    page.ink(line([x, y], [x + lean * 0.4, y - 24], [x + lean, y - 44]), 12, { hex, alpha: 0.8 * depth, tail: 0.05 });
  });
  stretch(page, { rx: rx * 0.7, ry: ry * 0.7, turn }, 12, (x, y, depth) => pebble(page, x, y, 9 + page.rnd() * 10, depth));
}
export const thawPatch = (page: Painting): void => thaw(page, 226, 170, 0.1);
export const thawBand = (page: Painting): void => thaw(page, 244, 120, -0.24);
