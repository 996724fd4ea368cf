/*
 * Paints small hex-shaped canvases to stand in for missing pictures. `ProceduralHexes` keeps one
 * canvas per type and variant; a new one is clipped to the hex and handed to the type's entry in
 * `patterns`, which draws around the centre with the small helpers below. Randomness comes solely
 * from a generator seeded by battle, type and variant. The number and order of `next()` calls are
 * therefore part of each drawing: adding, removing or swapping one changes all that follows it.
 */
import type { RandomSource } from '../../data/random';
import { combatTerrainTypes } from '../../data/terrainTypes';
import { drawnHexRadius } from './hexGeometry';

/* Simple drawings for ground and objects whose pictures are missing. The same seed always draws the same. */

const side = Math.ceil(2 * drawnHexRadius) + 4;
/**
 * The centre of the square canvas in both directions. With a radius of 43 the side is 90 and the
 * centre 45, which leaves 2 pixels beyond the left and right corners.
 */
const c = side / 2;
const R = drawnHexRadius;
const variantCount = 3;

type Context = CanvasRenderingContext2D;
type Pattern = (context: Context, next: RandomSource, variant: number) => void;
type Place = readonly [x: number, y: number];

/**
 * On an empty path the first `lineTo` only sets the starting point, so no `moveTo` is needed. The
 * caller chooses colour and width with `pen` beforehand; `shape` and `spot` bring their own fill.
 */
function line(context: Context, points: readonly Place[]): void {
  context.beginPath();
  for (const [x, y] of points) context.lineTo(x, y);
  context.stroke();
}

function shape(context: Context, fill: string, points: readonly Place[]): void {
  context.fillStyle = fill;
  context.beginPath();
  for (const [x, y] of points) context.lineTo(x, y);
  context.closePath();
  context.fill();
}

function spot(context: Context, fill: string, x: number, y: number, radiusX: number, radiusY = radiusX, turn = 0): void {
  context.fillStyle = fill;
  context.beginPath();
  context.ellipse(x, y, radiusX, radiusY, turn, 0, Math.PI * 2);
  context.fill();
}

/**
 * Angles are given in multiples of π and run clockwise, as y grows downwards. 1.5 is straight up,
 * so 1.1 to 1.9 is an arch open at the bottom.
 */
function arc(context: Context, x: number, y: number, radius: number, from: number, to: number): void {
  context.beginPath();
  context.arc(x, y, radius, from * Math.PI, to * Math.PI);
  context.stroke();
}

/**
 * `over` is a control point: it pulls the curve towards itself, but the curve doesn't pass through
 * it.
 */
function bow(context: Context, from: Place, over: Place, to: Place): void {
  context.beginPath();
  context.moveTo(...from);
  context.quadraticCurveTo(...over, ...to);
  context.stroke();
}

function pen(context: Context, color: string, width: number): void {
  context.strokeStyle = color;
  context.lineWidth = width;
}

/** Any other generator would change what each seed draws. */
function drawingRandom(seed: number): RandomSource {
  let state = seed;
  return () => {
    // The mask keeps 31 bits, so results lie between 0 and 1. Seed 1 gives 1103527590, or about
    // 0.514. Large products exceed what a number holds exactly and are rounded before the mask;
    // exact integer multiplication would therefore give other drawings.
    state = (state * 1103515245 + 12345) & 0x7fffffff;
    return state / 0x7fffffff;
  };
}

/**
 * Width and height are whole spans in radii: 1.4 reaches 0.7 radii to either side of the centre.
 * It takes two random numbers, x first.
 */
const somewhere = (next: RandomSource, width: number, height: number): Place => [
  c + (next() - 0.5) * width * R,
  c + (next() - 0.5) * height * R,
];

const each = (count: number, draw: (index: number) => void): void => {
  for (let index = 0; index < count; index++) draw(index);
};

const patterns: Readonly<Record<string, Pattern>> = {
  PLAINS: (context, next) =>
    each(12, () => {
      const [x, y] = somewhere(next, 1.4, 1.2);
      // Blades of one tuft share its root position; a random number below 0.5 gives two of them.
      // They grow upwards, so their tips have the smaller y.
      each(2 + Math.floor(next() * 2), () => {
        pen(context, `rgba(80, 145, 50, ${0.3 + 0.25 * next()})`, 1);
        const from: Place = [x + 3 * (next() - 0.5), y];
        const over: Place = [x + 6 * (next() - 0.5), y - 5 - 4 * next()];
        bow(context, from, over, [x + 5 * (next() - 0.5), y - 9 - 5 * next()]);
      });
    }),

  FOREST: (context, next) => {
    each(16, () => {
      const [x, y] = somewhere(next, 1.35, 1.1);
      const fill = `rgba(35, 110, 45, ${0.22 + 0.18 * next()})`;
      spot(context, fill, x, y, 3 + 4 * next(), 1.8 + 3 * next(), next() * Math.PI);
    });
    each(5, () => {
      const [x, y] = somewhere(next, 1.15, 0.9);
      pen(context, `rgba(95, 70, 35, ${0.18 + 0.12 * next()})`, 1.2);
      bow(context, [x - 5, y + 2], [x, y - 2 - 3 * next()], [x + 6, y + 1]);
    });
  },

  HILLS: (context, next) => {
    // The arches get smaller and lower: radii 17, 14 and 11, with centres 2, 10 and 18 below the
    // middle, shifted left, right and left.
    each(3, (i) => {
      pen(context, `rgba(120, 100, 60, ${0.3 + 0.15 * next()})`, 1.5);
      arc(context, c + (i % 2 === 0 ? -3 : 3), c + 2 + 8 * i, 17 - 3 * i, 1.1, 1.9);
    });
    pen(context, 'rgba(140, 115, 70, 0.3)', 2);
    arc(context, c, c + 8, 14, 1.15, 1.85);
  },

  // Uses neither random numbers nor the variant, so all columns look the same. The snow must
  // follow the rock that it lies on; 9 below the peak the rock is about 5.3 wide to each side, so
  // the cap's 5 stays within it.
  MOUNTAIN: (context) => {
    shape(context, 'rgba(100, 100, 115, 0.55)', [
      [c, c - 14],
      [c - 13, c + 8],
      [c + 13, c + 8],
    ]);
    shape(context, 'rgba(225, 235, 245, 0.5)', [
      [c, c - 14],
      [c - 5, c - 5],
      [c + 5, c - 5],
    ]);
    shape(context, 'rgba(85, 85, 100, 0.4)', [
      [c - 9, c - 5],
      [c - 18, c + 8],
      [c, c + 8],
    ]);
  },

  SWAMP: (context, next, variant) => {
    pen(context, 'rgba(70, 145, 125, 0.3)', 1.2);
    each(3, (wave) => {
      const points: Place[] = [];
      // The variant shifts the phase of the waves, so neighbouring columns differ in more than
      // their reeds.
      for (let t = -18; t <= 18; t += 2) points.push([c + t, c - 6 + 8 * wave + 2.5 * Math.sin(0.4 * t + wave + variant)]);
      line(context, points);
    });
    // All three offsets are drawn from the generator before the first reed is painted. Their
    // ranges don't overlap, which keeps the reeds apart.
    for (const offset of [-7 + 2 * next(), 3 + 2 * next(), 11 + 2 * next()]) {
      pen(context, 'rgba(65, 110, 85, 0.4)', 1.5);
      line(context, [
        [c + offset, c + 8],
        [c + offset, c - 3],
      ]);
      spot(context, 'rgba(95, 75, 50, 0.4)', c + offset, c - 5, 1.5, 3.5);
    }
  },

  SNOW: (context, next) => {
    const flakes = [
      [c, c - 2, 8],
      [c - 11 + 4 * next(), c + 7, 5],
      [c + 10 + 3 * next(), c + 5, 6],
    ] as const;
    for (const [x, y, radius] of flakes) {
      pen(context, `rgba(160, 185, 220, ${0.3 + 0.15 * next()})`, 1);
      // Three lines through the centre, 60° apart, make six arms. The barb sits only on the end
      // that `angle` points to, 0.55 of the way out.
      each(3, (arm) => {
        const angle = (arm * Math.PI) / 3;
        const [dx, dy] = [Math.cos(angle) * radius, Math.sin(angle) * radius];
        line(context, [
          [x - dx, y - dy],
          [x + dx, y + dy],
        ]);
        const [barbX, barbY] = [x + 0.55 * dx, y + 0.55 * dy];
        const turned = angle + Math.PI / 4;
        line(context, [
          [barbX, barbY],
          [barbX + 0.35 * radius * Math.cos(turned), barbY + 0.35 * radius * Math.sin(turned)],
        ]);
      });
    }
  },

  DESERT: (context, next) => {
    pen(context, 'rgba(165, 125, 65, 0.3)', 1.5);
    each(3, (i) => arc(context, c + (i % 2 === 0 ? -5 : 5), c + 4 + 9 * i, 20, 1.2, 1.8));
    // The opacity is taken before the place here, the other way round than in `FOREST`; making
    // them alike would move every pebble.
    each(8, () => {
      const fill = `rgba(120, 82, 38, ${0.18 + 0.12 * next()})`;
      const [x, y] = somewhere(next, 1.2, 1);
      spot(context, fill, x, y, 1.2 + 1.8 * next(), 0.8 + next(), next() * Math.PI);
    });
  },

  BOULDER: (context) => {
    spot(context, 'rgba(30, 30, 38, 0.5)', c + 1, c + 4, 16, 12);
    spot(context, 'rgba(100, 100, 115, 0.85)', c, c + 1, 15, 12);
    spot(context, 'rgba(145, 145, 165, 0.6)', c - 3, c - 3, 9, 7, -0.3);
    spot(context, 'rgba(55, 55, 65, 0.5)', c + 5, c + 6, 8, 5, 0.2);
    pen(context, 'rgba(45, 45, 55, 0.7)', 1.2);
    line(context, [
      [c - 6, c - 4],
      [c + 1, c],
      [c + 7, c - 2],
    ]);
    line(context, [
      [c - 2, c + 2],
      [c + 4, c + 5],
    ]);
  },

  LARGE_TREE: (context) => {
    // The trunk comes first because the crown overlaps it: the crown's main disc reaches 11 below
    // the centre, the trunk 14.
    context.fillStyle = 'rgba(55, 35, 15, 0.85)';
    context.fillRect(c - 4, c, 8, 14);
    pen(context, 'rgba(50, 30, 10, 0.7)', 2.5);
    line(context, [
      [c - 4, c + 13],
      [c - 10, c + 16],
    ]);
    line(context, [
      [c + 4, c + 13],
      [c + 9, c + 16],
    ]);
    spot(context, 'rgba(5, 30, 10, 0.5)', c + 1, c - 4, 17);
    spot(context, 'rgba(15, 65, 25, 0.85)', c, c - 5, 16);
    spot(context, 'rgba(35, 100, 45, 0.45)', c - 4, c - 8, 9);
  },

  RUINS_WALL: (context) => {
    context.fillStyle = 'rgba(30, 25, 18, 0.4)';
    context.fillRect(c - 13, c - 3, 26, 14);
    context.fillStyle = 'rgba(90, 78, 60, 0.85)';
    context.fillRect(c - 12, c - 4, 24, 13);
    pen(context, 'rgba(50, 42, 30, 0.6)', 1);
    each(3, (course) => {
      const y = c - 4 + 4.5 * course;
      line(context, [
        [c - 12, y],
        [c + 12, y],
      ]);
      // Joints are 8 apart, and the middle course starts 6 further right, so that its joints don't
      // line up with those above and below.
      for (let x = c - 12 + (course % 2 === 0 ? 0 : 6); x < c + 12; x += 8) {
        line(context, [
          [x, y],
          [x, y + 4.5],
        ]);
      }
    });
    shape(context, 'rgba(90, 78, 60, 0.85)', [
      [c - 12, c - 4],
      [c - 10, c - 8],
      [c - 6, c - 5],
      [c - 2, c - 10],
      [c + 2, c - 6],
      [c + 6, c - 9],
      [c + 10, c - 5],
      [c + 12, c - 4],
    ]);
    pen(context, 'rgba(50, 42, 30, 0.5)', 1);
    line(context, [
      [c - 10, c - 7],
      [c - 6, c - 5],
      [c - 2, c - 9],
    ]);
  },

  FENCE: (context) => {
    const wood = 'rgba(110, 88, 50, 0.75)';
    pen(context, wood, 2);
    for (const y of [c - 2, c + 4]) {
      line(context, [
        [c - 15, y],
        [c + 15, y],
      ]);
    }
    each(5, (post) => {
      // Posts stand at -14, -7, 0, 7 and 14 from the centre, so the rails, which reach 15, stick
      // out a little at both ends.
      const x = c + 7 * (post - 2);
      pen(context, wood, 3);
      line(context, [
        [x, c + 8],
        [x, c - 6],
      ]);
      shape(context, wood, [
        [x - 2, c - 6],
        [x, c - 10],
        [x + 2, c - 6],
      ]);
    });
  },
};

/**
 * The position of a type in this list goes into its seed, so inserting or reordering terrain types
 * changes the drawings of those that move.
 */
const typePlaces = new Map([...combatTerrainTypes.keys()].map((type, place) => [type, place]));

/** A battle's drawings, each made when it is first needed. */
export class ProceduralHexes {
  readonly #seed: number;
  readonly #textures = new Map<string, HTMLCanvasElement | undefined>();

  constructor(seed: number) {
    this.#seed = seed;
  }

  /** Undefined for types that have no drawing. Neighbouring columns look different. */
  get(type: string, q: number): HTMLCanvasElement | undefined {
    // `%` keeps the sign of a negative column, so a second round is needed: -1 gives -1, then 2,
    // while 0 and 1 stay as they are.
    const variant = ((q % variantCount) + variantCount) % variantCount;
    const key = `${type}_${variant}`;
    // Asks with `has`, since undefined is a stored answer too: a type without a drawing is tried
    // once, not on every call.
    if (!this.#textures.has(key)) this.#textures.set(key, this.#draw(type, variant));
    return this.#textures.get(key);
  }

  #draw(type: string, variant: number): HTMLCanvasElement | undefined {
    const pattern: Pattern | undefined = patterns[type];
    const place = typePlaces.get(type);
    const canvas = document.createElement('canvas');
    const context = canvas.getContext('2d');
    if (!context || !pattern) return undefined;
    // Setting the size of a canvas resets its context, so this has to come before the clip.
    canvas.width = side;
    canvas.height = side;
    context.beginPath();
    // The outline is a regular hexagon, without the squash of the board. As a clip it cuts off
    // whatever a pattern draws beyond the hex.
    each(6, (corner) => context.lineTo(c + R * Math.cos((corner * Math.PI) / 3), c + R * Math.sin((corner * Math.PI) / 3)));
    context.closePath();
    context.clip();
    // With battle seed 10, a type in place 2 and variant 1 the generator starts at 10 + 1998 + 77
    // = 2085.
    pattern(context, drawingRandom(this.#seed + 999 * place! + 77 * variant), variant);
    return canvas;
  }
}
