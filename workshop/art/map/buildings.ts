/*
 * Paints small buildings and camp furniture straight onto a Painting, sized by the numbers passed
 * in. `hall` is the base: it returns the height of its ridge, `tiered` feeds that back in as the
 * foot of the next storey, and `tower` sets a hall on a shaft of earth. The other painters work
 * alone, save that `yurt` borrows `archway` for its door. Later strokes cover earlier ones, so the
 * order inside each function decides what overlaps what.
 */
import {
  C,
  band,
  cloth,
  curve,
  lerp,
  line,
  mix,
  oval,
  poly,
  ramp,
  stone,
  wood,
  type Mat,
  type Painting,
  type Pt,
  type Shape,
} from '../kit';

/* What men build, as small as the world map shows it. Everything stands on the middle of its foot, (x, y); put the rear things first. */

export const LOAM = '#b08d5e';
export const SLATE = '#5d6468';
const THATCH = '#b3914f';

const even = { head: 1, tail: 1 };

/**
 * How a hall looks. A missing `high` or `rise` follows the hall's width, so a bare call scales as
 * a whole, while a fixed value stays the same for each storey of a tier.
 */
export interface House {
  /**
   * Wins over `thatched` for the colour; straw still changes the shape and the strokes.
   */
  roof?: string;
  wall?: string;
  /** Of the wall. */
  high?: number;
  /** Of the roof. */
  rise?: number;
  width?: number;
  /** An upper storey has no door. */
  upper?: boolean;
  /** Straw instead of tiles. */
  thatched?: boolean;
}

/** A hall under a swept roof, `wide` from eave to eave. Returns the height of its ridge. */
export function hall(page: Painting, x: number, y: number, wide: number, look: House = {}): number {
  // The foot is at y, the eave `high` above it and the ridge `rise` above that. With wide 100 and
  // no look, the eave is at y - 20 and the ridge at y - 50.
  const { thatched = false, upper = false, high = wide * 0.2, rise = wide * 0.3, width = 4 } = look;
  const { wall = '#c2a67c', roof = thatched ? THATCH : SLATE } = look;
  const eave = y - high;
  const top = eave - rise;
  const half = wide * 0.4;
  // The wall starts 4 above the eave so that the roof, painted later, covers its upper edge.
  const front = poly([x - half, eave - 4], [x + half, eave - 4], [x + half, y], [x - half, y]);
  page.form(front, cloth(wall, { line: width, bulge: 0.2, tone: -0.06 }));
  const posts = Math.max(2, Math.round(wide / 26));
  // The bound is inclusive, so there is one post more than `posts` and both corners get one: wide
  // 112 gives 4 spans and 5 posts.
  for (let i = 0; i <= posts; i++) {
    const at = x - half + (2 * half * i) / posts;
    page.ink(line([at, eave], [at, y]), Math.max(2.4, wide * 0.035), { hex: thatched ? C.earth : C.rust, ...even });
  }
  if (!upper) page.ink(line([x, eave + 3], [x, y]), wide * 0.11, even);

  const sweep = thatched ? 0.5 : 0.54;
  const ridge = thatched ? 0.26 : 0.3;
  // One slope from ridge to eave, mirrored by `way`. Both slopes share these points so that the
  // roof stays symmetrical.
  const side = (way: 1 | -1): Pt[] => [
    [x + way * wide * ridge, top, 1],
    [x + way * wide * (thatched ? 0.4 : 0.37), top + rise * (thatched ? 0.5 : 0.6)],
    [x + way * wide * sweep, eave - (thatched ? -3 : 2), 1],
    [x + way * wide * 0.3, eave + rise * 0.16],
  ];
  // Down the right slope, across the sagging eave and up the left one. The second side must be
  // reversed, or the outline would cross itself.
  const shape = curve([...side(1), [x, eave + rise * 0.2], ...side(-1).toReversed()]);
  page.form(shape, stone(roof, { line: 0, bulge: 0.5, speck: 0.12, round: rise * 0.5, streak: thatched ? 0.4 : 0.1, dir: 1.57 }));
  const rows = Math.max(5, Math.round(wide / 11));
  page.inside(shape, () => {
    // Skips both ends, where the contour runs. Wide 112 gives 10 rows and so 9 strokes, with k
    // from -0.8 to 0.8, fanning out from ridge to eave.
    for (let i = 1; i < rows; i++) {
      const k = (i / rows) * 2 - 1;
      const way = line(
        [x + k * wide * ridge, top],
        [x + k * wide * 0.37, top + rise * 0.6],
        [x + k * wide * 0.5, eave + rise * 0.2],
      );
      page.ink(way, Math.max(1.4, width * 0.5), {
        hex: mix(roof, C.ink, 0.66),
        alpha: thatched ? 0.4 : 0.72,
        head: 0.8,
        tail: 0.9,
      });
    }
    // Shade on the right end. The stroke is broader than the roof that is left there, so it has to
    // stay within the clip of `inside`.
    page.glaze(line([x + wide * 0.46, top], [x + wide * 0.46, eave + 8]), wide * 0.3, C.ink, 0.28, 8);
  });
  // The roof was formed without a line, so its outline comes now, over the ends of the tile
  // strokes.
  page.contour(shape, width * 1.15);
  const comb = band(
    line([x - wide * (ridge + 0.03), top - 3], [x, top + 2], [x + wide * (ridge + 0.03), top - 3]),
    Math.max(4.5, wide * 0.055),
  );
  page.form(comb, stone(mix(roof, C.ink, 0.3), { line: width * 0.8 }));
  // The ridge without the comb, whose ends rise a little above it.
  return top;
}

/** Storeys under roofs of their own, each narrower than the one below. */
export function tiered(page: Painting, x: number, y: number, widths: readonly number[], look: House = {}): number {
  // Each storey sinks 5 into the roof below, so no gap shows between them. Without widths the
  // result is simply y.
  return widths.reduce((foot, wide, i) => hall(page, x, foot + (i ? 5 : 0), wide, { ...look, upper: i > 0 || look.upper }), y);
}

const loam = (o: Partial<Mat> = {}): Mat => stone(LOAM, { speck: 0.14, streak: 0.14, dir: 0.03, bulge: 0.2, ...o });

interface Wall {
  /**
   * Measured straight down from the crown, so the foot runs parallel to the crown even on a slope.
   */
  high: number;
  tone?: number;
  width?: number;
}

/** A wall of rammed earth between two points of its crown, with battlements. */
export function rampart(page: Painting, from: Pt, to: Pt, { high, tone = 0, width = 4.5 }: Wall): void {
  page.form(poly(from, to, [to[0], to[1] + high], [from[0], from[1] + high]), loam({ line: width, tone }));
  // Seams of the rammed layers, 12 apart and none within 4 of the foot: a height of 50 gets them
  // at 12, 24 and 36.
  for (let down = 12; down < high - 4; down += 12)
    page.ink(line([from[0], from[1] + down], [to[0], to[1] + down]), 1.8, { hex: '#5b4029', alpha: 0.35, ...even });
  // About one merlon every 17, but at least 3. A wall of 452 gets 27, some 16.7 apart; each is 10
  // wide, and the half step in `k` keeps them off the ends.
  const merlons = Math.max(3, Math.round(Math.hypot(to[0] - from[0], to[1] - from[1]) / 17));
  for (let i = 0; i < merlons; i++) {
    const k = (i + 0.5) / merlons;
    const [x, y] = [lerp(from[0], to[0], k), lerp(from[1], to[1], k)];
    page.form(
      poly([x - 5, y - 9], [x + 5, y - 9], [x + 5, y + 3], [x - 5, y + 3]),
      loam({ line: width * 0.6, tone: tone + 0.08 }),
    );
  }
}

export function tower(page: Painting, x: number, y: number, wide: number, high: number, look: House = {}): void {
  const shaft = curve([
    [x - wide * 0.42, y - high, 1],
    [x + wide * 0.42, y - high, 1],
    [x + wide * 0.52, y, 1],
    [x - wide * 0.52, y, 1],
  ]);
  page.form(shaft, loam({ line: 4.5, bulge: 0.5 }));
  page.ink(line([x, y - high * 0.66], [x, y - high * 0.4]), 4.5, { head: 0.9, tail: 0.9 });
  // The hall sinks 3 into the shaft. `look` is spread last and may override its sizes; a `high` in
  // there is the hall's wall, not the shaft.
  hall(page, x, y - high + 3, wide * 1.25, { high: wide * 0.3, rise: wide * 0.42, upper: true, ...look });
}

/** An arched way through a wall. */
export const archway = (page: Painting, x: number, y: number, wide: number, high: number): Painting =>
  page.form(
    curve([
      [x - wide / 2, y, 1],
      [x - wide / 2, y - high * 0.66],
      [x, y - high],
      [x + wide / 2, y - high * 0.66],
      [x + wide / 2, y, 1],
    ]),
    { ramp: ramp('#2a1c1a'), bulge: 0, line: 4 },
  );

/** A flag on its pole, streaming to the right. */
export function flag(page: Painting, x: number, y: number, high: number, hex: string = C.cinnabar, long = high * 0.62): void {
  page.ink(line([x, y], [x, y - high]), 4.5, even);
  // The depth of the cloth follows its length, not the pole: a length of 96 hangs about 60 deep.
  const [top, foot] = [y - high + 2, y - high + 2 + long * 0.62];
  page.form(
    curve([
      [x + 1, top, 1],
      [x + long * 0.4, top + 5],
      [x + long, top - 1, 1],
      [x + long * 0.8, (top + foot) / 2, 1],
      [x + long, foot + 2, 1],
      [x + long * 0.45, foot + 3],
      [x + 1, foot - 3, 1],
    ]),
    cloth(hex, { line: 3.4, bulge: 0.5 }),
  );
}

/** Trodden earth inside walls. */
export const yard = (page: Painting, shape: Shape, hex = '#b3976a'): Painting =>
  page.form(shape, stone(hex, { line: 0, bulge: 0, speck: 0.1, rim: 0.05 }));

/** Stakes side by side along a way. */
export function stakes(page: Painting, way: Shape, high: number, apart = 12, hex: string = C.wood): void {
  const points = way.p;
  // Starts full so that the first step already places a stake, at the second point of the way.
  let gone = apart;
  for (let i = 1; i < points.length; i++) {
    gone += Math.hypot(points[i][0] - points[i - 1][0], points[i][1] - points[i - 1][1]);
    // At most one stake per point, with the remainder carried on. With points 5 apart and `apart`
    // 12, stakes come at the 1st, 3rd and 5th steps, so the spacing holds only while points lie
    // closer than `apart`.
    if (gone < apart) continue;
    gone -= apart;
    const [x, y] = points[i];
    const top = y - high * (0.88 + page.rnd() * 0.24);
    const half = apart * 0.46;
    page.form(
      poly([x - half, y], [x - half, top + half], [x, top], [x + half, top + half], [x + half, y]),
      wood(hex, { line: 2.8, dir: 1.5, tone: (page.rnd() - 0.5) * 0.14 }),
    );
  }
}

/** A tent like a roof that stands on the ground, its mouth to the south. */
export function tent(page: Painting, x: number, y: number, wide: number, hex: string): void {
  const high = wide * 0.72;
  const body = curve([
    [x, y - high, 1],
    [x + wide * 0.2, y - high * 0.42],
    [x + wide * 0.52, y, 1],
    [x, y + wide * 0.05],
    [x - wide * 0.52, y, 1],
    [x - wide * 0.2, y - high * 0.42],
  ]);
  page.form(body, cloth(hex, { line: 4.5, bulge: 0.6, streak: 0.12 }));
  page.form(
    curve([
      [x, y - high * 0.66, 1],
      [x + wide * 0.13, y + wide * 0.03, 1],
      [x - wide * 0.13, y + wide * 0.03, 1],
    ]),
    { ramp: ramp('#2a1c1a'), bulge: 0, line: 3 },
  );
  for (const side of [-1, 1])
    page.ink(
      line([x + side * wide * 0.02, y - high * 0.9], [x + side * wide * 0.2, y - high * 0.36], [x + side * wide * 0.36, y]),
      2.4,
      {
        alpha: 0.5,
      },
    );
  // The tips of the poles, crossing just under the peak and sticking out above it.
  for (const side of [-1, 1]) page.ink(line([x, y - high + 4], [x + side * wide * 0.08, y - high - wide * 0.08]), 3.6, even);
}

/** A round felt tent of the steppe. */
export function yurt(page: Painting, x: number, y: number, wide: number, hex = '#d9ccb0', bindingHex: string = C.azurite): void {
  const high = wide * 0.62;
  const body = curve([
    [x - wide / 2, y, 1],
    [x - wide / 2, y - high * 0.5, 1],
    [x - wide * 0.3, y - high * 0.82],
    [x, y - high],
    [x + wide * 0.3, y - high * 0.82],
    [x + wide / 2, y - high * 0.5, 1],
    [x + wide / 2, y, 1],
    [x, y + wide * 0.07],
  ]);
  page.form(body, cloth(hex, { line: 4.5, bulge: 0.8, streak: 0.1 }));
  // Clipped to the felt. Both bindings sag in the middle by as much as the foot does, which makes
  // the wall look round.
  page.inside(body, () => {
    for (const down of [0.5, 0.2])
      page.inlay(
        line([x - wide / 2, y - high * down], [x, y - high * down + wide * 0.07], [x + wide / 2, y - high * down]),
        wide * 0.07,
        bindingHex,
        even,
      );
  });
  page.form(oval(x, y - high, wide * 0.1, wide * 0.04), cloth(C.earth, { line: 3 }));
  archway(page, x, y + wide * 0.06, wide * 0.2, high * 0.52);
}

/** Smoke that the wind takes to the right. */
export function smoke(page: Painting, x: number, y: number, high: number, hex = '#6f6a66'): void {
  const { g } = page;
  // Blur and alpha must not leak into what is painted next, hence the save and restore.
  g.save();
  g.filter = 'blur(7px)';
  for (let i = 0; i < 9; i++) {
    const t = i / 8;
    // The drift grows with the square of t, so smoke leaves almost upright and bends over higher
    // up.
    const [cx, cy] = [x + t * t * high * 0.5 + Math.sin(t * 9) * high * 0.05, y - t * high];
    g.globalAlpha = 0.5 * (1 - t) + 0.06;
    g.fillStyle = hex;
    g.beginPath();
    g.ellipse(cx, cy, 5 + t * high * 0.2, 5 + t * high * 0.13, 0, 0, 7);
    g.fill();
  }
  g.restore();
}

/** An open fire and its light. */
export function fire(page: Painting, x: number, y: number, size: number): void {
  const { g } = page;
  const glow = g.createRadialGradient(x, y - size * 0.4, 0, x, y - size * 0.4, size * 2.2);
  glow.addColorStop(0, '#f6b04a90');
  glow.addColorStop(1, '#f6b04a00');
  g.fillStyle = glow;
  // The square reaches 2.3 sizes from the centre of a glow that ends at 2.2, so its edges never
  // show.
  g.fillRect(x - size * 2.3, y - size * 2.7, size * 4.6, size * 4.6);
  for (const side of [-1, 1])
    page.ink(line([x - side * size * 0.6, y + size * 0.14], [x + side * size * 0.5, y - size * 0.1]), size * 0.24, {
      hex: C.rust,
      ...even,
    });
  // Scales about the foot, so both flames share one base: at size 30 the tips stand 45 and 27
  // high. The small one has to come second.
  const flame = (scale: number, hex: string, width: number) =>
    page.form(
      curve([
        [x, y - size * 1.5 * scale, 1],
        [x + size * 0.42 * scale, y - size * 0.66 * scale],
        [x + size * 0.34 * scale, y],
        [x - size * 0.34 * scale, y],
        [x - size * 0.46 * scale, y - size * 0.6 * scale],
      ]),
      cloth(hex, { line: width, bulge: 0.4 }),
    );
  flame(1, '#dd5a2b', 3.4);
  flame(0.6, '#f6c04e', 0);
}
